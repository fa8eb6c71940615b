// A banner that celebrates a day on which all three wishes of the Fip came true. It appears over the page and
// disappears after a few seconds.
#pragma once
#include "rules/save.h"
#include "ui/layout.h"

namespace tuft::kit {

class HappyDayBanner : public Panel {
public:
    HappyDayBanner();
    // Shows the banner. `fip` is the Fip's box in the view, which the banner doesn't cover.
    void show(const Save& save, const Rect& fip);

private:
    void add_contents(const Save& save, Vec2 view_size);
    Timeline::Ticket animation_ = 0;
};

}  // namespace tuft::kit
