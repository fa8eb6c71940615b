// A small round panel that shows the weekday and the time of day in words, and the weather as a picture.
#pragma once
#include <memory>
#include <string>

#include "rules/save.h"
#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::kit {

class ClockPill : public Panel {
public:
    ClockPill();  // hidden until show_time is called

    // Shows the time and the weather in the game at the real time `now` (Unix milliseconds). Returns the visible text,
    // such as "Sat · dusk". The tooltip has the same in full words: "Saturday, dusk, raining". It is cheap to call this
    // in every frame.
    const std::string& show_time(double now, const Save& save);

private:
    std::string text_;
    PictureBox* icon_;
    Label* label_;
};
std::unique_ptr<ClockPill> clock_pill();

}  // namespace tuft::kit
