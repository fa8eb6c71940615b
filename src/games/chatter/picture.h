// The painters of the mini-game "chatter". All positions are in stage units, 400 wide and 740 high.
#pragma once
#include "art/props.h"
#include "figures/fip_figure.h"
#include "games/chatter/rules.h"
#include "games/common/hud_parts.h"
#include "games/common/sticker_book.h"

namespace tuft::chatter {

// Returns the area of the window's glass. On a taller screen, it reaches higher.
inline Rect window_glass(const Rect& view) { return {18, view.y + 60, 364, GLASS_BOTTOM - view.y - 60}; }

// ---- birds.cpp ----
enum class Posture : uint8_t { stands, pecks, sings, bobs, puffs, flinches, flies, struts };
struct BirdOptions {
    Posture pose = Posture::stands;
    double t = 0;               // time for the animation of the pose, in seconds
    int dir = 1;                // 1 if the bird looks to the right, −1 to the left
    double scale = BIRD_SCALE;  // scale of the drawing, which is also multiplied by BirdKind::size
    double squash = 0;          // how much the bird is squashed, 0 to 1
    bool happy = false;         // whether the bird's eyes are closed with joy
};
void draw_bird(Ctx& c, Visitor kind, Vec2 feet, const BirdOptions& options = {});
// Draws a bird in a single colour, for stickers that the player doesn't have yet.
void draw_bird_silhouette(Ctx& c, Visitor kind, Vec2 feet, double scale, Colour colour);
// Draws the birds of a run, the squirrel, and the guests of the closing scene.
void draw_birds(Ctx& c, const ChatterRun& run);

// ---- squirrel.cpp ----
void draw_squirrel(Ctx& c, const Squirrel& squirrel, double t);
// Draws a squirrel that isn't part of a run, for stickers and the opening card.
void draw_small_squirrel(Ctx& c, Vec2 feet, double scale, double t);
void draw_squirrel_silhouette(Ctx& c, Vec2 feet, double scale, Colour colour);

// ---- garden.cpp ----
// Draws everything behind the glass that doesn't move.
void draw_garden(Ctx& c, const Rect& glass);
// Draws falling petals, and ripples around birds in the bath.
void draw_garden_life(Ctx& c, const ChatterRun& run);

// ---- room.cpp ----
// Draws everything around the glass, with the window sill and the page of the sticker book.
void draw_room(Ctx& c, const Rect& view, const Rect& book);

// ---- fip.cpp ----
FipOptions fip_options(const ChatterRun& run);

// ---- talk.cpp ----
// Draws the rings that close in on a bird and show when to tap it.
void draw_answer_rings(Ctx& c, const ChatterRun& run);
// Draws the rings that spread from notes, answers and thumps.
void draw_spreading_rings(Ctx& c, const ChatterRun& run);

// ---- display.cpp ----
// Returns the area of the sticker book's page, below the window sill.
Rect book_page(const Rect& view);
std::vector<StickerPlace> book_places(const ChatterRun& run);
void draw_book(Ctx& c, const ChatterRun& run);
// Draws the quit button, the visits and stars, and the Fip's streak and eagerness.
void draw_display(Ctx& c, const ChatterRun& run);
// Draws the opening card and the end card.
void draw_cards(Ctx& c, const ChatterRun& run);

}  // namespace tuft::chatter
