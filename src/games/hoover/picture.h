// Drawing functions for both modes: the lounge with its furniture, things on the floor, the panel at the top, the pages
// of the opening and the banner at the end.
//
// All places are in stage units. The stage is 400 wide and 800 high; wide and tall screens also show the scenery beyond
// its edges. Furniture and figures are drawn from back to front by a DepthSorter.
#pragma once
#include "base/function_ref.h"
#include "figures/fip.h"
#include "games/common/depth_sorter.h"
#include "games/common/game.h"
#include "games/common/hud_parts.h"
#include "games/hoover/rules.h"

namespace tuft::hoover {

std::unique_ptr<Game> start_dodge(const GameOptions& options);
std::unique_ptr<Game> start_ride(const GameOptions& options);

// ---- room.cpp ----

// Draws everything in the room that never moves: the wall with the window, the floor, the rug and the stairs.
void draw_room(Ctx& c, const HooverRun& run);

// Right edge of the stairwell as it is drawn. It is wider than STAIRS, because wide screens show its end.
inline constexpr double STAIRWELL_END = 446;

// ---- furniture.cpp ----

struct FurnitureState {
    bool has_raised_sofa = false;  // whether there is a gap below the sofa into which a robot fits
    bool has_open_stairs = false;  // whether the gate in front of the stairs is missing
    bool is_charging = false;      // whether a robot is on the dock
};
// Adds all furniture to the things that are drawn by depth. `t` is the time for animations, in seconds.
void add_furniture(DepthSorter& things, Ctx& c, double t, const FurnitureState& state = {});

// Depths of the dock and of the front of the box, for figures that are drawn just before or after them.
inline constexpr double DOCK_DEPTH = DOCK.y + 2, BOX_FRONT_DEPTH = footprint(Piece::box).y1;

inline constexpr Colour SOFA_BLUE = "#8FC4E4", SOFA_SEAT = "#A9D4EE", SOFA_LIGHT = "#C3E1F3", WOOD = "#C98A6A";

// ---- things.cpp: things on the floor. `at` is the middle of their lower edge, `angle` is in radians. ----

inline constexpr double FLOOR_TOY_SIZE = 1.5;  // size of a toy on the floor, before it is multiplied by scale_at()
void draw_toy(Ctx& c, Vec2 at, ToyKind kind, double size = 1, double angle = 0);
void draw_loose_sock(Ctx& c, Vec2 at, double size = 1, double angle = 0);
// Draws a dust bunny: a ball of fluff with eyes.
void draw_dust_bunny(Ctx& c, Vec2 at, double r);

// ---- display.cpp ----

// Returns the Fip's looks that both modes share. Each mode then sets the pose.
FipOptions fip_options(const HooverRun& run, Vec2 feet, double scale);
// Makes a Fip look frightened: flat ears, wide eyes and a puffed tail.
void look_frightened(FipOptions& fip);

// The panel at the top. It shows the number of saved toys. Below the panel, there is a dot for each level.
struct Panel {
    int kept = 0, total = 0, lost = 0;  // numbers of toys
    // Draws the mode's own part of the panel, from x = 0 to `w`, vertically centred on y = 0.
    std::function<void(Ctx&, double w)> draw_rest = {};
};
void draw_panel(Ctx& c, const HooverRun& run, const Panel& panel);

// Draws the opening. It has a page for each lesson, with a caption below a film, which is a short animation.
// `draw_film` draws a moment of the film into an area of 240 × 170 around (0, 0), whose floor begins at FILM_FLOOR_Y.
// `t` runs from 0 to FILM_SECONDS, again and again.
void draw_lessons(Ctx& c, const HooverRun& run, std::span<const Lesson> lessons,
                  FunctionRef<void(Ctx&, Lesson lesson, double t)> draw_film);
inline constexpr double FILM_SECONDS = 3.4, FILM_FLOOR_Y = -14;

// Draws a round sign with an exclamation mark, which pulses.
void draw_warning(Ctx& c, Vec2 at, double t);

// Draws the banner of the closing scene. `titles` are those for one, two and three stars. `kept_verb` is the word
// before the number of toys, such as "Saved".
void draw_ending(Ctx& c, const HooverRun& run, std::span<const std::string_view> titles, std::string_view kept_verb);

}  // namespace tuft::hoover
