// The sky over den and house: sun and moon, clouds, rain and snow, and the garden below.
#pragma once
#include "art/shading.h"
#include "rules/world/weather.h"

namespace tuft {

// A summer's morning, for rooms in which time stands still.
inline const SkyState SUNNY_SKY = {.top = "#86C4EC", .bottom = "#D4ECF8",
                                .sun_progress = 0.3, .weather = {.sunny = true}};

// What is seen through a window with this glass. It fills an upright rectangle: the window's frame is painted over its edges.
// With `rays` a sunny day's sun shines as in a picture book.
void draw_sky(Ctx& c, const Rect& glass, const SkyState& sky, double t, bool rays = false);
// Glass with such a day behind it, its corners rounded.
void sunny_pane(Ctx& c, const Rect& glass, double corner);
// The same with a cross of bars and a line around.
void sunny_window(Ctx& c, const Rect& glass, double corner, double bar = 5);

// Falling snow and rain, cut to the rectangle by whoever needs it cut.
void snowfall(Ctx& c, const Rect& within, double t, int flakes, double size = 1);
void rainfall(Ctx& c, const Rect& within, double t, int drops, double size = 1);

void cloud(Ctx& c, Vec2 at, double size, Colour colour = "#FFFFFF");
// The waning moon, as a path: its horns point to the right.
void crescent_path(Ctx& c, Vec2 at, double r);
// Pale light that slants over glass.
void glass_reflection(Ctx& c, const Rect& glass, double alpha = 0.3);

// The colour and strength of the light that a window throws into its room.
struct Daylight {
    Colour colour;
    double alpha = 0;
};
Daylight window_light(const SkyState& sky);

// 0 by day, 1 at night: how much lamps and glowing things matter.
double darkness(const SkyState& sky);

// What the hour leaves of the light: multiply with it. So dark rooms keep their colours, and turn violet instead of grey.
Colour time_of_day_tint(const SkyState& sky);

// Equal as long as the sky hasn't changed so much that one would see it.
uint64_t sky_key(const SkyState& sky);

// What lies around den and house, all over the view, in the view's own units. Its pattern follows the camera at half its speed.
// `camera`: the world's point at the view's upper left corner; `scale`: view units for one unit of the world.
void draw_backdrop(Ctx& c, Vec2 view, Vec2 camera, double scale, const SkyState& sky);

}  // namespace tuft
