// The round sign of a game over its place: plum with a star while it is open.
#pragma once
#include <string_view>

#include "canvas/ctx.h"

namespace tuft::house {

struct Badge {
    bool open = false;
    std::string_view name = {};  // on its plate; none where it is empty
};
void paint_badge(Ctx& c, Vec2 at, double k, const Badge& badge);  // `k` is the size of one screen unit

}  // namespace tuft::house
