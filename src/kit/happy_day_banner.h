// A banner that appears when the player has granted all three wishes that the Fip has on a day. It is shown over the
// page, and disappears after a few seconds.
#pragma once
#include "rules/save.h"
#include "ui/layout.h"

namespace tuft::kit {

class HappyDayBanner : public Panel {
public:
    HappyDayBanner();
    // Shows the banner where it doesn't cover the Fip. `fip` is the rectangle that the Fip fills in the view.
    void show(const Save& save, const Rect& fip);

private:
    void add_contents(const Save& save, Vec2 view_size);
    Timeline::Ticket animation_ = 0;
};

}  // namespace tuft::kit
