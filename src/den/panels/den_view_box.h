// The frame around the den, and what lies on it: the clock and the zoom.
#pragma once
#include "den/panels/style.h"
#include "kit/clock_pill.h"
#include "rules/save.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class DenViewBox : public Control {
public:
    explicit DenViewBox(DenPanels& panels);
    void refresh(const Save& save);

    Control& den_view() { return *den_view_; }
    void update_clock(const Save& save);
    void flash();
    // In photo mode: the picture grows over this box and what is below it, of any shape then. 0: not at all, 1: over all of it.
    void enlarge_photo(double share, double below);
    // While a dock of another height comes up, the den's lower edge glides to its new place: 0 at first, 1 when both are there.
    void follow_dock(const Control& dock, double there);

protected:
    void arrange() override;

private:
    DenPanels& panels_;
    double spread_ = 0, below_ = 0;
    Control *picture_, *den_view_, *flash_;
    kit::ClockPill* clock_;
    Panel* zoom_;
    Button *closer_, *farther_;
    const Control* dock_ = nullptr;  // that comes up
    double from_ = 0, there_ = 1;  // how high the den was before; how far it is from there
};

}  // namespace tuft::den
