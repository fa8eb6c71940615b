// The display of games in which the human sleeps, or is to fall asleep. It is a card with a bar between the human's two
// faces, asleep and awake, and a moon below it that shows how much time is left.
//
// The card goes from x 58 to 296 and y 12 to 50. Move the origin to the top of the game's display first.
#pragma once
#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

// For games that must not wake the human. The bar fills from the sleeping face to the one that is awake.
struct SleepBar {
    HumanLook human = {};
    double wakefulness = 0;     // 0 to 100: how near the human is to waking up
    double warning_level = 75;  // wakefulness at which the human stirs; a line on the bar
    double night_left = 1;      // 1 in the evening, 0 in the morning
    bool shows_z = false;       // a small z beside the sleeping face
};
void draw_sleep_bar(Ctx& c, const SleepBar& look);

// For games that send the human to sleep. The bar fills from the face that is awake to the sleeping one.
struct CosyBar {
    HumanLook human = {};
    double cosy = 0;       // 0 to 100: how near the human is to falling asleep
    double song_left = 1;  // share of the song that is left, 1 to 0
    double t = 0;          // seconds, for the stars that drift along the bar
};
void draw_cosy_bar(Ctx& c, const CosyBar& look);

}  // namespace tuft
