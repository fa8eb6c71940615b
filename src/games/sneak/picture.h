// How Zuvod is drawn: in parts, each by what it shows. All in stage units, 400 wide and 780 high.
#pragma once
#include "art/kitchenware.h"
#include "art/props.h"
#include "canvas/ctx.h"
#include "figures/human_figure.h"
#include "games/common/hud_parts.h"
#include "games/sneak/rules.h"

namespace tuft::sneak {

inline constexpr Colour WOOD = "#E8B48C", WOOD_DEEP = "#C98A6A", WORKTOP = "#EDC39C", DARK = "#6A4A66";

// room.cpp: wall and floor, as far as one sees. Nothing in it moves.
void paint_room(Ctx& c, const SneakRun& run);

// counter.cpp: the row along the wall, and what steams and smells on it.
void paint_counter(Ctx& c, const SneakRun& run, const Rect& view);
void paint_steam(Ctx& c, const SneakRun& run);
void paint_treat(Ctx& c, Vec2 at, Treat treat, double left = 1);  // on its plate; so much of it is left

// things.cpp: what stands and lies on the floor. Each stands on the middle of its cell's feet line, or lies on the cell's middle.
void paint_table(Ctx& c, const Block& table);
void paint_island(Ctx& c, const Block& island);
void paint_chair(Ctx& c, Vec2 feet, int table_side);  // −1 or 1: the table is there; 0: a stool
void paint_bin(Ctx& c, Vec2 feet);
void paint_plant(Ctx& c, Vec2 feet);
void paint_packet(Ctx& c, Vec2 at, double turned, double size = 1);
void paint_spoon(Ctx& c, Vec2 at, double turned, double size = 1);
void small_fish(Ctx& c, Vec2 at, double size, bool there);

// gaze.cpp: what the human sees, as light on the floor, and the Fip's way.
void paint_gaze(Ctx& c, const SneakRun& run);
void paint_way(Ctx& c, const SneakRun& run);
void paint_noise(Ctx& c, const SneakRun& run);

// figures.cpp
void paint_fip(Ctx& c, const SneakRun& run);
void paint_ghost(Ctx& c, const SneakRun& run);  // shows through what hides it
HumanFigureOptions human_shown(const SneakRun& run);
void paint_in_hand(Ctx& c, const SneakRun& run, const HumanFigure& figure);
void paint_bubble(Ctx& c, const SneakRun& run);

// display.cpp
void paint_display(Ctx& c, const SneakRun& run);
void paint_cards(Ctx& c, const SneakRun& run);

}  // namespace tuft::sneak
