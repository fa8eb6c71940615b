// How Zorada is drawn, what both of its modes share: the lounge, what stands and lies in it, and the cards. All in stage units, 400 wide and 800
// high. What stands on the floor is drawn in the order of its depth.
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

// The stairwell is wider than the stairs that the rules know: wide screens show its end.
inline constexpr double STAIRS_END = 446;

// What the opening's films show again.
inline constexpr Colour SOFA_BLUE = "#8FC4E4", SOFA_SEAT = "#A9D4EE", SOFA_LIGHT = "#C3E1F3", WOOD = "#C98A6A";

// room.cpp: wall, window and floor, as far as one sees. Nothing in it moves.
void paint_room(Ctx& c, const HooverRun& run);

// furniture.cpp
void paint_sofa(Ctx& c, bool gap);     // with a gap below its seat, into which a robot fits
void paint_tree(Ctx& c, double t);
void paint_armchair(Ctx& c);
void paint_box_back(Ctx& c);           // who sits in the box is drawn between its two halves
void paint_box_front(Ctx& c);
void paint_banister(Ctx& c, bool gate);
void paint_dock(Ctx& c, double t, bool busy);
inline constexpr double DOCK_DEPTH = DOCK.y + 2, BOX_FRONT = FURNITURE[int(Piece::box)].y1;
struct Furnishing {
    bool gap = false, open_stairs = false, dock_busy = false;
};
// All of it, each piece at its depth: a seat at that of whoever sits there.
void add_furniture(DepthSorter& things, Ctx& c, double t, const Furnishing& how = {});

// things.cpp: what lies on the floor, standing on `at`.
inline constexpr double LYING = 1.5;  // the size of toys there, times scale_at()
void paint_toy(Ctx& c, Vec2 at, Toy toy, double size = 1, double turned = 0);
void paint_sock(Ctx& c, Vec2 at, double size = 1, double turned = 0);
void paint_dust(Ctx& c, Vec2 at, double r);

// display.cpp
// The panel, how many toys of how many, and which level it is. The rest of the panel, from x 0 to `w`, y 0 its middle, belongs to the mode.
struct Panel {
    int kept = 0, of = 0, lost = 0;
    std::function<void(Ctx&, double w)> rest = {};
};
void paint_panel(Ctx& c, const HooverRun& run, const Panel& panel);
// The opening's page: a caption below a little film, which `paint` draws into a window 240 × 170 around (0, 0); its floor begins at FILM_FLOOR.
// `t` runs from 0 to FILM_SECONDS, over and over.
inline constexpr double FILM_SECONDS = 3.4, FILM_FLOOR = -14;
void paint_lessons(Ctx& c, const HooverRun& run, std::span<const Lesson> lessons, FunctionRef<void(Ctx&, Lesson lesson, double t)> paint);
// A sign that warns: "!".
void paint_warning(Ctx& c, Vec2 at, double t);
// Title by stars, and what was kept.
void paint_end(Ctx& c, const HooverRun& run, std::span<const std::string_view> titles, std::string_view kept);
// How both modes show the Fip, before its pose.
FipOptions fip_shown(const HooverRun& run, Vec2 feet, double scale);
void bristle(FipOptions& fip);  // it has had a fright

}  // namespace tuft::hoover
