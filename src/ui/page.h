// Page: a control that fills the view, such as the den or the shelf. Only one page is shown at a time.
#pragma once
#include "base/operations.h"
#include "ui/control.h"

namespace tuft {

class Page : public Control {
public:
    Operations operations;  // for programs that drive the game; every page has the operation "state"

    // Handles the phone's back button. Returns true if something on this page was closed. Otherwise
    // the game leaves the page.
    virtual bool handle_back_button() { return false; }

    // Returns whether the page moves so slowly at the moment that half the frame rate is enough. It is then used once
    // the player hasn't touched anything for some seconds. Tweens and gliding lists keep the full rate.
    virtual bool allows_half_frame_rate() const { return false; }
};

}  // namespace tuft
