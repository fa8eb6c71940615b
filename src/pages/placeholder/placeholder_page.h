// The placeholder page stands in for every page that isn't built yet: it says which, shows the Fip, and knows two ways on.
#pragma once
#include "rules/looks.h"
#include "ui/page.h"

namespace tuft {

class PlaceholderPage : public Page {
public:
    PlaceholderPage();
};

}  // namespace tuft
