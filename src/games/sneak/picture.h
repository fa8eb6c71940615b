// Drawing functions of the mini-game "sneak". All positions are in stage units. The stage is 400 wide and 780 high.
#pragma once
#include "art/kitchenware.h"
#include "art/props.h"
#include "canvas/ctx.h"
#include "figures/human_figure.h"
#include "games/common/hud_parts.h"
#include "games/sneak/rules.h"

namespace tuft::sneak {

inline constexpr Colour WOOD = "#E8B48C", DARK_WOOD = "#C98A6A", WORKTOP = "#EDC39C", DARK_INSIDE = "#6A4A66";

// ---- room.cpp ----

// Draws everything in the kitchen that never moves, except the furniture on the floor.
void draw_room(Ctx& c, const SneakRun& run);

// ---- counter.cpp ----

// Draws the counter along the wall. On wide screens it continues to both sides of the stage, as far as `view` shows.
void draw_counter(Ctx& c, const SneakRun& run, const Rect& view);
// Draws the steaming pots on the hobs.
void draw_pots(Ctx& c, const SneakRun& run);
// Draws a treat on its plate. `size` is the scale of the food. At 0, the plate is empty.
void draw_treat(Ctx& c, Vec2 at, Treat treat, double size = 1);

// ---- things.cpp ----

void draw_table(Ctx& c, const Block& table);
void draw_island(Ctx& c, const Block& island);
// Draws a chair. `table_side` says where its table is: −1 left, 1 right. At 0, the chair is a stool.
void draw_chair(Ctx& c, Vec2 feet, int table_side);
void draw_bin(Ctx& c, Vec2 feet);
void draw_potted_plant(Ctx& c, Vec2 feet);
// Draw a packet of crisps and the wooden spoon. `at` is the thing's middle, and `angle` is in radians, clockwise.
void draw_packet(Ctx& c, Vec2 at, double angle, double size = 1);
void draw_spoon(Ctx& c, Vec2 at, double angle, double size = 1);
// Draws the bonus treat, which is a small fish. It is pale unless `is_lit`.
void draw_bonus_fish(Ctx& c, Vec2 at, double size, bool is_lit);

// ---- gaze.cpp ----

// Draws light on all cells that the human sees.
void draw_gaze(Ctx& c, const SneakRun& run);
// Draws paw prints on the Fip's path, and marks its target and the touched cell.
void draw_fip_path(Ctx& c, const SneakRun& run);
// Draws rings that spread from the place of the last noise.
void draw_noise(Ctx& c, const SneakRun& run);

// ---- figures.cpp ----

void draw_fip_figure(Ctx& c, const SneakRun& run);
// Draws a hidden Fip once more, half transparent, over the thing that hides it.
void draw_hidden_fip(Ctx& c, const SneakRun& run);
// Returns how the human looks at this moment.
HumanFigureOptions human_options(const SneakRun& run);
// Draws what the human holds: the wooden spoon, or a tool for its chore.
void draw_thing_in_hand(Ctx& c, const SneakRun& run, const HumanFigure& figure);
void draw_human_speech(Ctx& c, const SneakRun& run);

// ---- display.cpp ----

// Draws the three goals and, in the first level, a hint.
void draw_display(Ctx& c, const SneakRun& run);
// Draws the opening and the end card.
void draw_cards(Ctx& c, const SneakRun& run);

}  // namespace tuft::sneak
