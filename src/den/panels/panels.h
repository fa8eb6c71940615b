// What is pressed and read around the den: the Fip's name, the clock, short words over the den, and the way to the house.
//
//     DenPanels& panels = page.add<DenPanels>(desk);
//     panels.stage().add<DenScene>(…);
//     panels.refresh();                   // after every change
#pragma once
#include <string_view>

#include "den/panels/desk.h"
#include "kit/clock_pill.h"
#include "ui/control.h"
#include "ui/widgets.h"

namespace tuft {

class DenPanels : public Control {
public:
    explicit DenPanels(DenDesk& desk);

    // Where the den itself is shown.
    Control& stage() { return *stage_; }
    // Shows what is: the save, and what the desk says of the moment.
    void refresh();
    void toast(std::string_view text);
    // A sheet or a dialog lies over the den: the Fip waits with ideas of its own.
    bool busy() const;

private:
    DenDesk& desk_;
    Label* title_;
    Control* stage_;
    Control* over_;  // what lies on the stage
    kit::ClockPill* clock_;
};

}  // namespace tuft
