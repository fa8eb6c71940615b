// Pictures of the den's things for the panels: icons, swatches, stickers, the garden, and the Fip. Each picture stays
// within its box.
#pragma once
#include <string_view>

#include "den/art/thing.h"

namespace tuft::den {

// Draws a thing as large as possible, but at most 1.6 times as large as in the den.
void draw_thing_icon(Ctx& c, ThingId id, const Rect& box, const SceneContext& context);

// Draw a sample of a wallpaper and a sample of a floor. `look` is an index into den_coverings().
void draw_wall_swatch(Ctx& c, int look, const Rect& box);
void draw_floor_swatch(Ctx& c, int look, const Rect& box);

// Draws a sticker of the album and returns true, if the sticker shows a flower, a toy, or the Fip asleep. All other
// stickers are SVG files. For these, the function draws nothing and returns false.
bool draw_sticker(Ctx& c, std::string_view id, const Rect& box, const SceneContext& context);

// Draws the window box in front of the sky. `t` is the time in seconds, for the animation. With `watered`, drops of
// water fall on the plants.
void draw_garden(Ctx& c, const Rect& box, const SceneContext& context, double t, bool watered);

void draw_avatar(Ctx& c, const Rect& box, const FipLook& fip);  // the Fip's face
void draw_sleeping_fip(Ctx& c, const Rect& box, const FipLook& fip);

}  // namespace tuft::den
