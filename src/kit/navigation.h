// Ways off a page.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "kit/buttons.h"
#include "ui/router.h"

namespace tuft::kit {

// Both answer whether the router took the request.
bool go_to_page(std::string_view page, PageParams params = {});
bool go_back();  // to the house, when the page was opened from there, else to the den

std::string back_label();        // "Back to house" or "Back to den"
std::string short_back_label();  // "House" or "Den"
// Called "denBtn". With den_only it leads to the den wherever the page was opened from.
std::unique_ptr<Button> back_button(bool den_only = false);

}  // namespace tuft::kit
