// Where things are in the garden, for birds and painters alike. All in stage units, 400 wide and 740 high.
#pragma once
#include <array>
#include <string_view>

#include "base/geometry.h"
#include "games/chatter/levels.h"

namespace tuft::chatter {

inline constexpr double SILL_Y = 586;      // the top of the window sill, on which the Fip sits
inline constexpr double GLASS_BOTTOM = 560;     // the lower edge of the window's glass
inline constexpr double FIP_X = 200;

// The branch runs from the tree at the left to its tip at t = 1.
constexpr Vec2 branch_at(double t) {
    const double s = 1 - t;
    return Vec2{84, 214} * (s * s * s) + Vec2{150, 166} * (3 * s * s * t) + Vec2{250, 148} * (3 * s * t * t) + Vec2{362, 158} * (t * t * t);
}
constexpr double branch_width(double t) { return 15 - 9 * t; }
// The height of its upper side at x.
double branch_top(double x);
constexpr Vec2 on_branch(double t) { return branch_at(t) - Vec2{0, branch_width(t) / 2 - 1}; }

// The feeder hangs from the branch.
inline constexpr Vec2 HOOK = branch_at(0.56);
inline constexpr double FEEDER_TOP = HOOK.y + 40, FEEDER_FOOT = HOOK.y + 98;

struct Perch {
    std::string_view id;
    int ground;  // one of Ground; 0 on the window box
    Vec2 at;
    int dir;     // the way a bird faces there
};
// Friends who come back for the end sit on the first ones, too: its card hides none of them.
inline constexpr std::array PERCHES = {
    Perch{"H1", bath, {296, 404}, 1},
    Perch{"H2", bath, {342, 404}, -1},
    Perch{"G1", lawn, {96, 488}, 1},
    Perch{"G2", lawn, {318, 500}, -1},
    Perch{"F1", fence, {150, 297}, 1},
    Perch{"F2", fence, {352, 297}, -1},
    Perch{"F3", fence, {298, 299}, 1},
    Perch{"R1", branch, on_branch(0.24), 1},
    Perch{"R2", branch, on_branch(0.86), -1},
    Perch{"D1", feeder, {HOOK.x - 25, FEEDER_FOOT - 4}, 1},
    Perch{"D2", feeder, {HOOK.x + 25, FEEDER_FOOT - 4}, -1},
};
// Friends sit on the window box.
inline constexpr std::array BOX_PERCHES = {Perch{"W1", 0, {62, 541}, 1}, Perch{"W2", 0, {116, 541}, 1}, Perch{"W3", 0, {286, 541}, -1}, Perch{"W4", 0, {338, 541}, -1}};

}  // namespace tuft::chatter
