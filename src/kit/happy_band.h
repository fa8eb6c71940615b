// All of the day's wishes have come true: a moment of joy over the whole page.
#pragma once
#include "rules/save.h"
#include "ui/layout.h"

namespace tuft::kit {

class HappyBand : public Panel {
public:
    HappyBand();
    void show(const Save& save);

private:
    Timeline::Ticket showing_ = 0;
};

}  // namespace tuft::kit
