// Draws the rooms of the den without their things: walls, floors, doors and passages.
//
// Positions are in the den's world: see rules/den/measures.h. `room` is a room's index in Den::rooms. The same
// arguments always give the same picture, so a page can cache it.
#pragma once
#include "den/art/thing.h"
#include "rules/den/layout.h"

namespace tuft::den {

// Draws a room's floor, wall, bunting and doors. If the den has several rooms, the room's name is on its front edge.
void draw_room(Ctx& c, const SceneContext& context, const DenLayout& layout, int room);
// Draws the passage from a room to the next one, if there is one. Call this after all rooms are drawn.
void draw_passage(Ctx& c, const SceneContext& context, const DenLayout& layout, int room);
// Draws the sign above the door to the house, if this room has that door. Call this after the things on the walls.
void draw_house_sign(Ctx& c, const SceneContext& context, const DenLayout& layout, int room);
// Returns a hash of everything that the pictures of all rooms and passages depend on.
uint64_t rooms_key(const SceneContext& context, const DenLayout& layout);

// ---- wallpapers and floors alone
// `look` is an index into den_coverings(). With `plain`, the picture has fewer shapes.

// Draws a wallpaper on a part of a wall. The motifs may reach beyond its right and lower edge, so clip the drawing if
// that would be visible.
void draw_wallpaper(Ctx& c, int look, const Rect& wall, bool plain = false);
// Draws a floor with this number of rows of cells. `room` is a room's index in Den::rooms, because floors with the same
// look differ a little from room to room.
void draw_floor(Ctx& c, int look, const Rect& floor, int rows, int room = 0, bool plain = false);

}  // namespace tuft::den
