// The round sign above the place of a mini-game. It shows a star if the game can be played now. Otherwise, an icon such
// as rain or the moon shows when the game opens.
#pragma once
#include <string_view>

#include "canvas/ctx.h"

namespace tuft::house {

// Describes the look of one sign. All sizes are in view units, so that signs don't grow when the player zooms in.
struct Badge {
    static constexpr double RADIUS = 15;
    static constexpr double PLATE_HEIGHT = 15;
    static constexpr Font FONT = "700 11px Fredoka";

    bool open = false;
    std::string_view opening_icon = {};  // icon of a closed game, one of the names in house/art/icons.h
    std::string_view name = {};       // on the name plate; if empty, there is no plate
    Rect plate = {};                  // area of the name plate, relative to the middle of the sign
};
// Paints the sign around (0, 0).
void paint_badge(Ctx& c, const Badge& badge);

// Paints a dashed line from a sign to the place of its game, for signs that were moved aside. `sign` is the middle of
// the sign, and `home` is where its middle would be if it hadn't been moved.
void paint_leader_line(Ctx& c, Vec2 sign, Vec2 home);

}  // namespace tuft::house
