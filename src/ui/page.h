// Page: a control that fills the view, one at a time, with operations for an outside driver.
#pragma once
#include "base/operations.h"
#include "ui/control.h"

namespace tuft {

class Page : public Control {
public:
    Operations operations;  // every page has `state`

    // The phone's back button. True: it has left something that was open on this page; else the page itself is left.
    virtual bool back() { return false; }
};

}  // namespace tuft
