// All of the day's wishes have come true: a moment of joy over the whole page.
#pragma once
#include "rules/save.h"
#include "ui/layout.h"

namespace tuft::kit {

class HappyDayBanner : public Panel {
public:
    HappyDayBanner();
    // The Fip is there in the view: the banner doesn't lie over it.
    void show(const Save& save, const Rect& fip);

private:
    Timeline::Ticket showing_ = 0;
};

}  // namespace tuft::kit
