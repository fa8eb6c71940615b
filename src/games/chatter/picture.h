// How Radodud is drawn: in parts, each by what it shows. All in stage units, 400 wide and 740 high.
#pragma once
#include "art/props.h"
#include "figures/fip_figure.h"
#include "games/chatter/rules.h"
#include "games/common/hud_parts.h"
#include "games/common/sticker_book.h"

namespace tuft::chatter {

// The window's glass: it grows with the screen.
inline Rect pane(const Rect& view) { return {18, view.y + 60, 364, GLASS_BOTTOM - view.y - 60}; }

// birds.cpp
enum class Posture : uint8_t { stands, pecks, sings, bobs, puffs, flinches, flies, struts };
struct BirdShow {
    Posture pose = Posture::stands;
    double t = 0;
    int dir = 1;
    double scale = BIRD_SCALE;  // the kind's own size comes on top
    double squash = 0;
    bool happy = false;
};
void draw_bird(Ctx& c, Visitor kind, Vec2 feet, const BirdShow& show = {});
void draw_bird_silhouette(Ctx& c, Visitor kind, Vec2 feet, double scale, Colour colour);  // of who is still to come
void draw_birds(Ctx& c, const ChatterRun& run);

// squirrel.cpp
void draw_squirrel(Ctx& c, const Squirrel& squirrel, double t);
void draw_small_squirrel(Ctx& c, Vec2 feet, double scale, double t);
void draw_squirrel_silhouette(Ctx& c, Vec2 feet, double scale, Colour colour);

// garden.cpp: what lies behind the glass. Nothing in it moves.
void draw_garden(Ctx& c, const Rect& glass);
void draw_garden_life(Ctx& c, const ChatterRun& run);  // petals, ripples in the bath

// room.cpp: all around the glass, with the sill and the book's page.
void draw_room(Ctx& c, const Rect& view, const Rect& book);

// fip.cpp
FipOptions fip_options(const ChatterRun& run);

// talk.cpp: the rings that close in on a bird when it wants an answer, and those that spread.
void draw_answer_rings(Ctx& c, const ChatterRun& run);
void draw_spreading_rings(Ctx& c, const ChatterRun& run);

// display.cpp: friends and stars, the book, the cards.
Rect book_page(const Rect& view);
std::vector<StickerPlace> book_places(const ChatterRun& run);
void draw_book(Ctx& c, const ChatterRun& run);
void draw_display(Ctx& c, const ChatterRun& run);
void draw_cards(Ctx& c, const ChatterRun& run);

}  // namespace tuft::chatter
