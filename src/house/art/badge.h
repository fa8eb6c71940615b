// The round sign above the place of a mini-game. It shows a star while the game is open, and otherwise an icon for what
// the game waits for, such as rain or the night.
#pragma once
#include <string_view>

#include "canvas/ctx.h"

namespace tuft::house {

// All sizes are in view units: badges don't grow when the player zooms in.
struct Badge {
    static constexpr double RADIUS = 15;
    static constexpr double PLATE_HEIGHT = 15;
    static constexpr Font FONT = "700 11px Fredoka";

    bool open = false;
    std::string_view hint_icon = {};  // for a closed game: a name from house/art/icons.h
    std::string_view name = {};       // on the name plate; if empty, there is no plate
    Rect plate = {};                  // the name plate, measured from the middle of the sign
};
// Paints the sign around (0, 0).
void paint_badge(Ctx& c, const Badge& badge);

// Paints a dashed line from a sign that had to make room for others to the place where it belongs. Both points are for
// the middle of the sign.
void paint_leader_line(Ctx& c, Vec2 sign, Vec2 home);

}  // namespace tuft::house
