/*
 * Forwards page changes to the shared router, and builds a back button whose text and action
 * depend on where the router says the page was opened from, unless the button is tied to the den.
 */
#include "kit/navigation.h"

namespace tuft::kit {

bool go_to_page(std::string_view page, PageParams params) { return router().go(page, std::move(params)); }
bool go_back() { return router().go_back(); }
std::string back_label() { return router().back_label(); }
std::string short_back_label() { return router().was_opened_from_house() ? "House" : "Den"; }

std::unique_ptr<Button> back_button(bool den_only) {
    const bool leads_to_house = !den_only && router().was_opened_from_house();
    // The text is fixed here, whereas each press asks the router again.
    auto made = button(leads_to_house ? "House" : "Den", BACK, [den_only] {
        if (den_only) go_to_page("den");
        else go_back();
    });
    made->id = "denBtn";
    made->tooltip = leads_to_house ? "Back to the house" : "Back to the den";
    set_icon(*made, "home", 18);
    return made;
}

}  // namespace tuft::kit
