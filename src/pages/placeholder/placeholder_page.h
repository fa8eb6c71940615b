// The page that the game shows in place of a page that doesn't exist yet. It says which page is missing, shows the
// player's Fip, and has buttons that open two other pages.
#pragma once
#include "rules/looks.h"
#include "ui/page.h"

namespace tuft {

class PlaceholderPage : public Page {
public:
    PlaceholderPage();
};

}  // namespace tuft
