// The display of games in which the human sleeps, or has to fall asleep. It is a card with a bar between two faces of
// the human, one asleep and one awake. A moon below the card shows how much time is left.
//
// The card covers x from 58 to 296 and y from 12 to 50. Before drawing, move the origin to the top of the game's
// display.
#pragma once
#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

// For games in which the player must not wake the human. The bar fills from the sleeping face towards the one that is
// awake.
struct SleepBar {
    HumanLook human = {};
    double wakefulness = 0;     // how near the human is to waking up, 0 to 100
    double warning_level = 75;  // wakefulness at which the human stirs, shown by a line on the bar
    double night_left = 1;      // share of the night that is left: 1 in the evening, 0 in the morning
    bool shows_z = false;       // whether there is a small "z" beside the sleeping face
};
void draw_sleep_bar(Ctx& c, const SleepBar& look);

// For games in which the player helps the human to fall asleep. The bar fills from the face that is awake towards the
// sleeping one.
struct CosyBar {
    HumanLook human = {};
    double cosy = 0;       // how near the human is to falling asleep, 0 to 100
    double song_left = 1;  // share of the lullaby that is left: 1 at its beginning, 0 at its end
    double t = 0;          // animation time in seconds, for the stars that drift along the bar
};
void draw_cosy_bar(Ctx& c, const CosyBar& look);

}  // namespace tuft
