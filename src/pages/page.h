// Page: a control that fills the view, one at a time, with operations for an outside driver.
#pragma once
#include <optional>
#include <string_view>

#include "base/json.h"
#include "ui/control.h"

namespace tuft {

class Page : public Control {
public:
    // Does one of the page's operations; nothing where it has none of that name. Every page has `state`.
    virtual std::optional<Json> drive(std::string_view operation, const Json& arguments) = 0;
};

}  // namespace tuft
