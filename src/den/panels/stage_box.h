// The frame around the den, and what lies on it: the clock and the zoom.
#pragma once
#include "den/panels/style.h"
#include "rules/save.h"
#include "kit/clock_pill.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class StageBox : public Control {
public:
    explicit StageBox(DenPanels& panels);
    void refresh(const Save& save);

    Control& stage() { return *stage_; }
    void tell_time(const Save& save);
    void flash();
    // In photo mode: the picture grows over this box and what is below it, of any shape then. 0: not at all, 1: over all of it.
    void spread(double share, double below);

protected:
    void arrange() override;

private:
    DenPanels& panels_;
    double spread_ = 0, below_ = 0;
    Control *picture_, *stage_, *flash_;
    kit::ClockPill* clock_;
    Panel* zoom_;
    Button *closer_, *farther_;
};

}  // namespace tuft::den
