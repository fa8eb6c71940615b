// CareDock: the dock below the den while the player looks after the Fip. It shows how well each of the Fip's three
// needs is met, with a button for each need. It also shows the jar of treats and the Fip's mood.
#pragma once
#include <array>

#include "den/panels/style.h"
#include "rules/care.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

// A bar that shows how well a need is met, from 0 to 100 percent. When the value changes, the bar moves smoothly.
class Meter : public Control {
public:
    explicit Meter(Colour colour);
    void set_value(double percent);
    void paint(Ctx& c) override;

private:
    Colour colour_;
    double value_ = 0;
    double shown_value_ = 0;  // the percentage that is drawn now, while the bar moves to value_
    Timeline::Ticket animation_ = 0;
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
    Button* treat_button_;
    int shown_treats_ = -1;  // the number of treats that the jar shows; −1 before the first time
};

}  // namespace tuft::den
