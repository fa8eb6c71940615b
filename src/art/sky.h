// Draws the sky and the weather behind windows and over the garden, and computes the light that they cast into a room.
#pragma once
#include "art/shading.h"
#include "rules/world/weather.h"

namespace tuft {

// ---- windows

// A summer morning, for rooms in which the time never changes.
inline const SkyState SUNNY_SKY = {.top = "#86C4EC", .bottom = "#D4ECF8",
                                   .sun_progress = 0.3, .weather = {.sunny = true}};

// Draws the view from a window: the sky with sun, moon, stars or clouds, the weather, and a garden at the bottom. The
// view fills the whole rectangle. Draw the window's frame afterwards. `t` is a clock in seconds. If `rays` is true, the
// sun has rays like in a picture book.
void draw_sky(Ctx& c, const Rect& glass, const SkyState& sky, double t, bool rays = false);
// Draws a window pane with corners of radius `corner`, and SUNNY_SKY behind it.
void sunny_pane(Ctx& c, const Rect& glass, double corner);
// Draws a sunny_pane with an outline and two crossing bars. `bar` is the width of the bars.
void sunny_window(Ctx& c, const Rect& glass, double corner, double bar = 5);
// Draws two slanting stripes of light on a pane.
void glass_reflection(Ctx& c, const Rect& glass, double alpha = 0.3);

// ---- single parts

// Draw snow and rain that fall over a rectangle. They aren't clipped to it. `t` is a clock in seconds.
void snowfall(Ctx& c, const Rect& within, double t, int flakes, double size = 1);
void rainfall(Ctx& c, const Rect& within, double t, int drops, double size = 1);
void cloud(Ctx& c, Vec2 at, double size, Colour colour = "#FFFFFF");
// Adds a crescent moon to the current path. The crescent is open to the right.
void crescent_path(Ctx& c, Vec2 at, double r);

// ---- light inside the house

struct Daylight {
    Colour colour;
    double alpha = 0;
};
// Returns the light that falls through a window onto the floor.
Daylight window_light(const SkyState& sky);
// Returns how dark it is outside, from 0 by day to 1 at night. The darker it is, the brighter lamps are drawn.
double darkness(const SkyState& sky);
// Returns the colour by which to multiply the picture of a room, so that it looks darker in the evening, but not grey.
Colour time_of_day_tint(const SkyState& sky);

// Returns a key for cached drawings that show the sky. It changes when the sky has visibly changed.
uint64_t sky_key(const SkyState& sky);

// ---- the background

// Fills the view with the patterned background behind the den and the house. `view` is the size of the view. `camera`
// is the point of the world that is shown at the view's upper left corner, and `scale` is the size of one world unit in
// the view. The pattern moves at half the speed of the camera.
void draw_backdrop(Ctx& c, Vec2 view, Vec2 camera, double scale, const SkyState& sky);

}  // namespace tuft
