// What the den's page draws over its world beside things and figures: hands and toys that come in from outside, bubbles, and the marks
// of decorating. All in the den's world; `t` in seconds, `dir` 1 where the Fip faces right and −1 where it faces left.
#pragma once
#include <string_view>

#include "den/art/thing.h"

namespace tuft::den {

// ---- around the Fip, which stands at `feet`

// The human's feather wand, behind the Fip, and the hand that strokes it, in front. `reach`: how far it has come in, 0 to 1.
void draw_wand(Ctx& c, Vec2 feet, double t, int dir, double reach = 1);
void draw_hand(Ctx& c, const HumanLook& human, Vec2 feet, double t, int dir, double reach = 1);
// What splashes from a bowl at the Fip's `beat`-th bite or lap: crumbs, or drops. `q` goes from 0 to 1 until the next one.
void draw_crumbs(Ctx& c, Vec2 mouth, int dir, int beat, double q, bool drops);
void draw_question_bubble(Ctx& c, Vec2 feet, int dir, double alpha);                  // a "?" in a bubble beside its head

// ---- on the floor and over things

// "Play", in a bubble whose tip points at `at`. `pop` grows it from 0 to 1.
void draw_play_bubble(Ctx& c, Vec2 at, double alpha, double pop);
inline constexpr Vec2 PLAY_BUBBLE = {70, 30};  // its size, tip not counted

// ---- decorating; `column` is where the thing's room begins

void draw_cell_grid(Ctx& c, int column, int w, int h);                         // a room's cells
void draw_placement_mark(Ctx& c, const DenItem& item, int column, bool fits);  // the cells under a thing that is being placed
void draw_no_room_sign(Ctx& c, const DenItem& item, int column);               // a sign above it says so to who can't tell red from green
void draw_selection_mark(Ctx& c, const DenItem& item, int column, double t);   // dashes crawl around the selected thing
void draw_unreachable_sign(Ctx& c, const DenItem& item, int column);           // the Fip can't get to it

}  // namespace tuft::den
