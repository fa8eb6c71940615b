// Small things that the den, the house and many mini-games show: paw prints, speech bubbles, plants, boots and birds.
//
// All functions in this file keep the context's state, but replace its current path. Angles are in radians, clockwise.
#pragma once
#include "art/shading.h"

namespace tuft {

// Fills a paw print that is about 2 r wide. At angle 0, its toes point up.
void paw_print(Ctx& c, Vec2 at, double r, Colour colour, double angle = 0);
// Draws a paw print at the point to which the player has sent the Fip. If the Fip can't go there, set `refused`: the
// paw print is then lilac and shakes. `age` is the number of seconds since the player's tap. The paw print disappears
// when its age reaches `seconds`.
void tap_mark(Ctx& c, Vec2 at, bool refused, double age, double seconds);

// Draws a speech bubble without its text. Its tail points to `tip`, which lies below the box or beside it.
void draw_empty_speech_bubble(Ctx& c, const Rect& box, Vec2 tip, Colour edge = mix(PALETTE.plum, PALETTE.cream, 0.25));

// Draws a drop of water whose round part has the radius r. If `stretch` is above 1, the drop is longer and thinner, for
// drops that fall fast.
void water_drop(Ctx& c, Vec2 at, double r, Colour water, double stretch = 1);

// ---- plants

// Draw a leaf and a feather. Their lower end is at `at`. They point up if `angle` is 0.
void leaf(Ctx& c, Vec2 at, double angle, double length, double width, Colour colour);
void feather(Ctx& c, Vec2 at, double angle, double length, Colour colour);
// Draws a small oval with an outline, but without shading: a petal, or a whole small flower.
void petal(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double line_width = 1.1, double angle = 0);
// Draws an open flower with a round centre.
void blossom(Ctx& c, Vec2 centre, double r, int petals, Colour petal_colour, Colour centre_colour, double angle = 0);

struct Puff {
    Vec2 at;
    double r;
};
// Draws the foliage of a tree or a bush: round puffs of leaves, with a single outline around them all.
void foliage(Ctx& c, std::span<const Puff> puffs, Colour green);

// Draws a flower pot that is `w` wide at its rim. `base` is the middle of its lower edge. Draw the plant before the
// pot, which covers the lower end of the plant.
void pot(Ctx& c, Vec2 base, double w, double h, Colour colour);

// ---- other things

struct Boot {
    double angle = 0, size = 1;
};
// Draws a dotted rubber boot whose toe points right. At size 1, the boot is about 28 units wide. `height` is the
// distance between the ground and the cuff at size 1.
void rubber_boot(Ctx& c, Vec2 heel, double height, Colour rubber, Colour cuff, const Boot& boot = {});

enum class BirdPose : uint8_t { wings_up, wings_down, stands, pecks };
struct Plumage {
    Colour body, wing, breast;
};
inline constexpr Plumage ROSE_BIRD = {PALETTE.rose, PALETTE.rose_deep, PALETTE.cream};
inline constexpr Plumage BLUE_TIT = {PALETTE.sky_deep, "#4F9ACB", PALETTE.butter};
// Draws a plump little bird, about 20 units wide. `at` is the centre of its body. The ground under its feet is 8.5
// units lower. The bird faces right, or left if dir is −1.
void bird(Ctx& c, Vec2 at, BirdPose pose, int dir = 1, const Plumage& plumage = ROSE_BIRD);

}  // namespace tuft
