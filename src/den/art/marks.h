// Effects and marks that the den's page draws over things and figures: the human's hand and wand, bubbles, and marks
// for decorating.
//
// Positions are in the den's world. `t` is the time in seconds. `dir` is 1 if the Fip faces right, and −1 if it faces
// left.
#pragma once
#include <string_view>

#include "den/art/thing.h"

namespace tuft::den {

// ---- around the Fip, whose feet are at `feet`

// These two draw the human's feather wand, and the human's hand that strokes the Fip. Call draw_wand before drawing the
// Fip, and draw_hand after it. `reach` is 0 when the wand or the hand begins to appear, and 1 when it has reached the
// Fip.
void draw_wand(Ctx& c, Vec2 feet, double t, int dir, double reach = 1);
void draw_hand(Ctx& c, const HumanLook& human, Vec2 feet, double t, int dir, double reach = 1);

// Draws the crumbs or drops of water that fly from the Fip's mouth when it eats or drinks. `bite` counts the bites or
// laps. The crumbs of each bite fly differently. `progress` is how much of the current bite is over, from 0 to 1.
void draw_crumbs(Ctx& c, Vec2 mouth, int dir, int bite, double progress, bool are_drops);

// Draws a bubble with a "?" next to the Fip's head.
void draw_question_bubble(Ctx& c, Vec2 feet, int dir, double alpha);

// ---- over a thing

// Draws a bubble with the word "Play", whose tip is at `tip`. `scale` grows from 0 to 1 while the bubble appears.
void draw_play_bubble(Ctx& c, Vec2 tip, double alpha, double scale);
inline constexpr Vec2 PLAY_BUBBLE = {70, 30};  // size of the "Play" bubble without its tip, in units

// ---- while the player decorates
// `room_column` is the column of the whole den where the room begins: see DenLayout::room_columns.

void draw_cell_grid(Ctx& c, int room_column, int w, int h);  // draws lines around w × h cells
// Marks the cells under a thing that the player drags: green if it fits there, otherwise red.
void draw_placement_mark(Ctx& c, const DenItem& item, int room_column, bool fits);
// Draws a cross above a thing that doesn't fit, because some players can't tell red from green.
void draw_no_room_sign(Ctx& c, const DenItem& item, int room_column);
// Draws a moving dashed line around the selected thing.
void draw_selection_mark(Ctx& c, const DenItem& item, int room_column, double t);
// Draws a small grey cross above a thing that the Fip can't get to.
void draw_unreachable_sign(Ctx& c, const DenItem& item, int room_column);

}  // namespace tuft::den
