// How Radodud is drawn: in parts, each by what it shows. All in stage units, 400 wide and 740 high.
#pragma once
#include "art/props.h"
#include "figures/fip_figure.h"
#include "games/chatter/rules.h"
#include "games/common/hud_parts.h"
#include "games/common/sticker_book.h"

namespace tuft::chatter {

// The window's glass: it grows with the screen.
inline Rect pane(const Rect& view) { return {18, view.y + 60, 364, GLASS - view.y - 60}; }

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
void paint_bird(Ctx& c, Visitor kind, Vec2 feet, const BirdShow& show = {});
void paint_shape(Ctx& c, Visitor kind, Vec2 feet, double scale, Colour colour);  // of who is still to come
void paint_birds(Ctx& c, const ChatterRun& run);

// squirrel.cpp
void paint_squirrel(Ctx& c, const Squirrel& squirrel, double t);
void paint_small_squirrel(Ctx& c, Vec2 feet, double scale, double t);
void paint_squirrel_shape(Ctx& c, Vec2 feet, double scale, Colour colour);

// garden.cpp: what lies behind the glass. Nothing in it moves.
void paint_garden(Ctx& c, const Rect& glass);
void paint_garden_life(Ctx& c, const ChatterRun& run);  // petals, ripples in the bath

// room.cpp: all around the glass, with the sill and the book's page.
void paint_room(Ctx& c, const Rect& view, const Rect& book);

// fip.cpp
FipOptions fip_shown(const ChatterRun& run);

// talk.cpp: the rings that close in on a bird when it wants an answer, and those that spread.
void paint_talk(Ctx& c, const ChatterRun& run);
void paint_rings(Ctx& c, const ChatterRun& run);

// display.cpp: friends and stars, the book, the cards.
Rect book_page(const Rect& view);
std::vector<StickerPlace> book_places(const ChatterRun& run);
void paint_book(Ctx& c, const ChatterRun& run);
void paint_display(Ctx& c, const ChatterRun& run);
void paint_cards(Ctx& c, const ChatterRun& run);

}  // namespace tuft::chatter
