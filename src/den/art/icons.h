// Small pictures for the panels around the den. Each keeps to the box that it is given.
#pragma once
#include <string_view>

#include "den/art/thing.h"

namespace tuft::den {

// A thing by itself, fitted into the box, but never much larger than in the den.
void draw_thing_icon(Ctx& c, ThingId id, const Rect& box, const SceneContext& context);

// A wallpaper above its skirting, and three rows of a floor.
void draw_wall_swatch(Ctx& c, int look, const Rect& box);
void draw_floor_swatch(Ctx& c, int look, const Rect& box);

// Stickers of the album that show a flower, a toy, or the Fip asleep somewhere. False, and nothing is drawn, for all others.
bool draw_sticker(Ctx& c, std::string_view id, const Rect& box, const SceneContext& context);

// The window box from close by, with the weather behind it. `t` in seconds; while it is watered, drops fall.
void draw_garden(Ctx& c, const Rect& box, const SceneContext& context, double t, bool watered);

// Who lives here: its face for the title, and asleep for the diary.
void draw_avatar(Ctx& c, const Rect& box, const FipLook& fip);
void draw_sleeping_fip(Ctx& c, const Rect& box, const FipLook& fip);

}  // namespace tuft::den
