// The round sign of a game over its place: plum with a star while it is open, pale with a hint at the right hour while it isn't.
#pragma once
#include <string_view>

#include "canvas/ctx.h"

namespace tuft::house {

struct Badge {
    static constexpr double RADIUS = 15;        // of the disc; all sizes are screen units
    static constexpr double PLATE_HEIGHT = 15;  // how high its name plate is
    static constexpr Font FONT = "700 11px Fredoka";

    bool open = false;
    std::string_view hint_icon = {};           // house/art/icons.h
    std::string_view name = {};                // on its plate; none where it is empty
    Rect plate = {};                           // around the middle of the disc
};
void paint_badge(Ctx& c, const Badge& badge);  // around (0, 0)

// From a sign that had to move to the place that it belongs to.
void paint_leader_line(Ctx& c, Vec2 sign, Vec2 home);

}  // namespace tuft::house
