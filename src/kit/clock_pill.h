// The clock pill: weekday and time of day as words, the weather as a picture.
#pragma once
#include <memory>
#include <string>

#include "rules/save.h"
#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::kit {

class ClockPill : public Panel {
public:
    ClockPill();  // hidden until its first render

    // Shows the game's time at the real time `now` (Unix milliseconds), and answers its text: "Sat · dusk". Cheap to call often.
    const std::string& show_time(double now, const Save& save);

    std::string key;          // changes with what is shown
    std::string text;
    std::string spoken_text;  // "Saturday, dusk, raining"

private:
    PictureBox* icon_;
    Label* label_;
};
std::unique_ptr<ClockPill> clock_pill();

}  // namespace tuft::kit
