// Draws the light in the den: daylight through the windows, the tint of the time of day, lamps at night, and darker
// corners of the view.
//
// `room` is a room's index in Den::rooms. A picture of the light can be cached until sky_key() changes, a window or a
// lamp is moved, or the den gets another room.
#pragma once
#include "den/art/thing.h"
#include "rules/den/layout.h"

namespace tuft::den {

// Draws the daylight on the wall around a room's windows. Call this after the wall, and before the things on it.
void draw_window_light(Ctx& c, const SceneContext& context, const DenLayout& layout, int room);
// Draws the sunbeams on a room's floor, if the sun shines into it. Call this after the floor, and before the things
// on it.
void draw_sunbeams(Ctx& c, const SceneContext& context, const DenLayout& layout, int room);
// Tints all rooms by the time of day, and draws the light of lamps. Call this after the things and the Fip.
void draw_den_light(Ctx& c, const SceneContext& context, const DenLayout& layout);
// Darkens the corners of the view, more strongly at night. Call this last, with `c` in view units.
void draw_vignette(Ctx& c, Vec2 view_size, const SkyState& sky);

}  // namespace tuft::den
