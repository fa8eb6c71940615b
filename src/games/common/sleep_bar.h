// The display of games that are played while the human sleeps: how near it is to waking, and how much of the night is
// left.
#pragma once
#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

struct SleepBar {
    HumanLook human = {};
    double wakefulness = 0;     // 0 to 100
    double warning_level = 75;  // from here on the human stirs
    double night_left = 1;      // 1 in the evening, 0 in the morning: the moon wanders back along it
    bool shows_z = false;       // a small z beside the sleeping face
};
// Below the display's top line, which is y 0: a card from x 58 to 296, y 12 to 50, and the moon's way below it.
void draw_sleep_bar(Ctx& c, const SleepBar& look);

// The same for a human that is to fall asleep: from the face that is awake to the one that sleeps.
struct CosyBar {
    HumanLook human = {};
    double cosy = 0;       // 0 to 100
    double song_left = 1;  // how much of it is left: the moon wanders back along it
    double t = 0;          // the clock of what glitters
};
void draw_cosy_bar(Ctx& c, const CosyBar& look);

}  // namespace tuft
