// Below the den while the player looks after the Fip: its three needs with what fills them, the jar of treats, and its mood.
#pragma once
#include <array>

#include "den/panels/style.h"
#include "rules/care.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

// How full something is. It runs to a new value, and can be seen to do so.
class Meter : public Control {
public:
    explicit Meter(Colour colour);
    void set_value(double percent);
    void paint(Ctx& c) override;

private:
    Colour colour_;
    double value_ = 0, shown_ = 0;
    Timeline::Ticket running_ = 0;
};

class CareDock : public Column {
public:
    explicit CareDock(DenPanels& panels);
    void refresh(const Save& save);

private:
    void show_treats(int count);

    Label *title_, *mood_;
    std::array<Meter*, CARE_NEEDS.size()> meters_;
    Flow* jar_;
    Button* treat_;
    int treats_ = -1;  // that the jar shows
};

}  // namespace tuft::den
