// The rooms of the den: what stands still behind the things. All of it is drawn in the den's world (rules/den/measures.h) and follows from its
// arguments alone, so a page keeps it as pictures. `den` is the save's; `layout` tells where each room begins.
#pragma once
#include "den/art/thing.h"
#include "rules/den/layout.h"

namespace tuft::den {

// A room without its things: floor, papered wall with its bunting, doors, and its name where there are several rooms.
void draw_room(Ctx& c, const SceneContext& context, const DenLayout& layout, int room);
// What shows the way to the house, above the door that leads there. Drawn after what hangs on the walls.
void draw_house_sign(Ctx& c, const SceneContext& context, const DenLayout& layout, int room);
// The way from this room to the next, where a door opens it. Drawn after all rooms.
void draw_passage(Ctx& c, const SceneContext& context, const DenLayout& layout, int room);
// Equal as long as the pictures of rooms and passages stay the same.
uint64_t rooms_key(const SceneContext& context, const DenLayout& layout);

// ---- looks by themselves: for swatches and for rooms elsewhere

// A wallpaper over this part of a wall. Motifs may reach over its right and lower edge: clip where that shows.
void draw_wallpaper(Ctx& c, int look, const Rect& wall, bool plain = false);
// A floor of so many rows. `room`: floors of one look differ a little from room to room.
void draw_floor(Ctx& c, int look, const Rect& floor, int rows, int room = 0, bool plain = false);

}  // namespace tuft::den
