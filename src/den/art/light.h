// Light in the den: sunbeams through its windows, the colour of the hour, lamps at night, dark corners.
// Pictures of it can be kept as long as the sky_key and the places of windows and lamps stay the same.
#pragma once
#include "den/art/thing.h"
#include "rules/den/layout.h"

namespace tuft::den {

// The sky's light on the wall around a room's windows: over the wall, under everything that hangs there.
void draw_window_light(Ctx& c, const SceneContext& context, const DenLayout& layout, int room);
// The sun on a room's floor: over the floor, under everything that lies or stands on it.
void draw_sunbeams(Ctx& c, const SceneContext& context, const DenLayout& layout, int room);
// The colour of the hour over all rooms, and the lamps' light: over the things and the Fip.
void draw_den_light(Ctx& c, const SceneContext& context, const DenLayout& layout);
// Darker edges around the whole view, in its own units; more so at night.
void draw_vignette(Ctx& c, Vec2 view, const SkyState& sky);

}  // namespace tuft::den
