// Functions and a button for leaving a page.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "kit/buttons.h"
#include "ui/router.h"

namespace tuft::kit {

// Opens another page. Returns false if the router refused: see Router::go.
bool go_to_page(std::string_view page, PageParams params = {});
// Goes back to the house if the page was opened from there, otherwise to the den. Returns false if the router refused.
bool go_back();

// Return the text for a button that calls go_back.
std::string back_label();        // "Back to house" or "Back to den"
std::string short_back_label();  // "House" or "Den"

// Makes a button with the id "denBtn" that calls go_back. If `den_only` is true, the button always leads to the den.
std::unique_ptr<Button> back_button(bool den_only = false);

}  // namespace tuft::kit
