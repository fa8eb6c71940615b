// The placeholder page stands in for every page that isn't built yet: it says which, shows the Fip, and knows two ways on.
#pragma once
#include "pages/page.h"
#include "rules/looks.h"

namespace tuft {

class PlaceholderPage : public Page {
public:
    PlaceholderPage();
    std::optional<Json> drive(std::string_view operation, const Json& arguments) override;
};

}  // namespace tuft
