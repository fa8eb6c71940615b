// Draws the human with the big hoover, in the mode "dodge". The human holds the hoover's stick, walks behind its head,
// and pokes a nozzle on a hose into seats. All places are in stage units.
#pragma once
#include "figures/human_figure.h"
#include "games/common/depth_sorter.h"

namespace tuft::hoover {

// The human's activity at this moment.
struct Hoovering {
    HumanLook look = {};
    Vec2 head;                    // place of the hoover's head on the floor
    double facing = 1;            // how far the hoover faces to the right, −1 (left) to 1 (right)
    Vec2 moved = {};              // movement of the hoover's head in the last 0.05 seconds
    bool is_on = false;           // whether the hoover is switched on
    bool is_pleased = false;      // whether the human is pleased with the clean floor
    struct Poke {
        Vec2 seat;
        double depth;             // y by which the nozzle is sorted; see DepthSorter
        double reach;             // how far the nozzle has been pushed towards the seat, 0 to 1
    };
    std::optional<Poke> poke = {};
    // The Fip's face, or something else that the player has to see. The human turns translucent while covering it.
    struct Watched {
        Vec2 at;
        double depth;             // y by which the watched thing is sorted; see DepthSorter
    };
    std::optional<Watched> watched = {};
};

class HooveringHuman {
public:
    // Advances the animation by `dt` seconds, to what the human is doing now.
    void update(const Hoovering& now, double dt);
    // Adds the human, the hoover and its cord, and the nozzle to the things that are drawn by depth. `t` is in seconds.
    void add_to(DepthSorter& things, Ctx& c, double t);

private:
    Vec2 feet() const;
    HumanFigureOptions figure_options(bool walks) const;
    bool covers(Vec2 at, double depth) const;
    bool covers_watched_thing() const;
    void draw_cord(Ctx& c) const;
    void draw_human(Ctx& c);
    void draw_dust_can(Ctx& c, Vec2 stick_foot) const;
    void draw_nozzle(Ctx& c, double t) const;

    Hoovering now_;
    HumanFigure figure_;
    double scale_ = 1;
    double walk_t_ = 0;         // seconds since the human began to walk; 0 while they stand
    double opacity_ = 1;
    Vec2 hand_;                 // the hand that holds the stick
    Vec2 dust_can_;             // middle of the dust can, which is fixed to the stick
};

// Draws the head of the hoover, the part that moves over the floor. If `facing` is below 0, it faces left.
void draw_hoover_head(Ctx& c, Vec2 at, double facing, double scale, bool is_on, double t);
void draw_hose(Ctx& c, std::initializer_list<Vec2> points);
// Draws the nozzle at the end of the hose. `side` is the side from which the hose comes down: −1 left, 1 right.
void draw_nozzle_tip(Ctx& c, Vec2 at, double side, double scale = 1);

}  // namespace tuft::hoover
