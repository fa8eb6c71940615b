// Small things that den, house and games all show: bubbles, drops, what grows in pots, what birds leave behind, and the birds.
#pragma once
#include "art/shading.h"

namespace tuft {

// r: half its width. Filled flat, as a mark on something else.
void paw_print(Ctx& c, Vec2 at, double r, Colour colour, double angle = 0);

// A paw print where the player has sent the Fip, or grey and shaking where it can't go; it fades after so many seconds.
void tap_mark(Ctx& c, Vec2 at, bool refused, double age, double seconds);

// What somebody says stands in it, drawn afterwards. Its tail ends at `tip`, below the box or beside it.
void draw_empty_speech_bubble(Ctx& c, const Rect& box, Vec2 tip, Colour edge = mix(PALETTE.plum, PALETTE.cream, 0.25));

// One drop of water, r around its belly; a fast one is long and thin.
void water_drop(Ctx& c, Vec2 at, double r, Colour water, double stretch = 1);

// What grows upward from `at` where it isn't turned.
void leaf(Ctx& c, Vec2 at, double angle, double length, double width, Colour colour);
void feather(Ctx& c, Vec2 at, double angle, double length, Colour colour);
// A petal, a floret: too small for light and shade, so it is a colour in its outline.
void petal(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double line_width = 1.1, double angle = 0);
void blossom(Ctx& c, Vec2 middle, double r, int petals, Colour petal, Colour heart, double angle = 0);
// A tree's crown or a bush: one line around all, and each puff with its own light.
struct Puff {
    Vec2 at;
    double r;
};
void foliage(Ctx& c, std::span<const Puff> puffs, Colour green);

// A flower pot with its rim, `w` wide at the top; `base` is the middle of its bottom. What grows in it is painted before.
void pot(Ctx& c, Vec2 base, double w, double h, Colour colour);

// A dotted rubber boot, some 28 wide, that looks to the right; so high to its cuff.
struct Boot {
    double angle = 0, size = 1;
};
void rubber_boot(Ctx& c, Vec2 heel, double height, Colour rubber, Colour cuff, const Boot& boot = {});

enum class BirdPose : uint8_t { wings_up, wings_down, stands, pecks };
struct Plumage {
    Colour body, wing, breast;
};
inline constexpr Plumage ROSE_BIRD = {PALETTE.rose, PALETTE.rose_deep, PALETTE.cream}, BLUE_TIT = {PALETTE.sky_deep, "#4F9ACB", PALETTE.butter};
// A plump little bird, some 20 wide. `at` is the middle of its body, its feet stand 8.5 below. dir 1 faces right.
void bird(Ctx& c, Vec2 at, BirdPose pose, int dir = 1, const Plumage& plumage = ROSE_BIRD);

}  // namespace tuft
