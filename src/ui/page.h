// Page: a control that fills the view, one at a time, with operations for an outside driver.
#pragma once
#include "base/operations.h"
#include "ui/control.h"

namespace tuft {

class Page : public Control {
public:
    Operations operations;  // every page has `state`

    // The phone's back button. True: it has left something that was open on this page; else the page itself is left.
    virtual bool handle_back_button() { return false; }

    // Whether nothing in its pictures is quick now: then half as many do, once nobody has touched anything for some seconds. Tweens, lists that glide
    // and the like come at full rate all the same.
    virtual bool allows_half_frame_rate() const { return false; }
};

}  // namespace tuft
