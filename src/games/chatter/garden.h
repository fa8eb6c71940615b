// The positions of things in the garden, for the rules and the painters. All are in stage units, 400 wide and 740
// high.
#pragma once
#include <array>
#include <string_view>

#include "base/geometry.h"
#include "games/chatter/levels.h"

namespace tuft::chatter {

inline constexpr double SILL_Y = 586;        // y of the window sill on which the Fip sits
inline constexpr double GLASS_BOTTOM = 560;  // y of the lower edge of the window's glass
inline constexpr double FIP_X = 200;

// ---- the branch ----
// Returns a point on the middle line of the branch. The line is a cubic Bézier curve, which runs from the trunk on the
// left, at t = 0, to the tip, at t = 1.
constexpr Vec2 branch_at(double t) {
    const double s = 1 - t;
    const Vec2 trunk = {84, 214}, control_1 = {150, 166}, control_2 = {250, 148}, tip = {362, 158};
    return trunk * (s * s * s) + control_1 * (3 * s * s * t) + control_2 * (3 * s * t * t) + tip * (t * t * t);
}
constexpr double branch_width(double t) { return 15 - 9 * t; }
// Returns the y of the branch's upper side at x.
double branch_top(double x);
// Returns the position of a bird's feet on the branch. `t` is the same as for branch_at().
constexpr Vec2 on_branch(double t) { return branch_at(t) - Vec2{0, branch_width(t) / 2 - 1}; }

// ---- the feeder, which hangs from the branch ----
inline constexpr Vec2 HOOK = branch_at(0.56);
inline constexpr double FEEDER_TOP = HOOK.y + 40, FEEDER_FOOT = HOOK.y + 98;

// ---- perches ----
// A place for one bird.
struct Perch {
    std::string_view id;
    int kind;  // a `PerchKind` flag, or 0 on the window box
    Vec2 at;   // position of the bird's feet
    int dir;   // 1 if the bird looks to the right, −1 to the left
};
// The perches of visitors. In the closing scene, friends also sit on the first three, which the end card doesn't hide.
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
// The perches of new friends, on the window box.
inline constexpr std::array BOX_PERCHES = {
    Perch{"W1", 0, {62, 541}, 1},
    Perch{"W2", 0, {116, 541}, 1},
    Perch{"W3", 0, {286, 541}, -1},
    Perch{"W4", 0, {338, 541}, -1},
};

}  // namespace tuft::chatter
