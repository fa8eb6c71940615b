// The human with the big hoover: they walk behind its head along the floor, and poke its nozzle into a seat.
#pragma once
#include "figures/human_figure.h"
#include "games/common/depth_sorter.h"

namespace tuft::hoover {

// What they are at.
struct Hoovering {
    HumanLook look = {};
    Vec2 head;             // of the hoover, on the floor
    double dir = 1;        // the way it sweeps, −1 to 1
    Vec2 moved = {};       // how far it has gone in the last 0.05 s
    bool on = false;
    bool pleased = false;  // the floor is clean
    struct Poke {
        Vec2 seat;
        double depth;      // as the nozzle is sorted: behind who sits there, whose face stays free
        double reach;      // 0 to 1: how far it is on its way there
    };
    std::optional<Poke> poke = {};
    // Whom they never hide: while they stand before it, its face is seen through them.
    struct Pet {
        Vec2 face;
        double depth;      // as it is sorted
    };
    std::optional<Pet> pet = {};
};

class HooveringHuman {
public:
    void update(const Hoovering& now, double dt);
    // The human, the cord from the socket in the wall, and the hoover. `t`: the run's clock.
    void add_to(DepthSorter& things, Ctx& c, double t);

private:
    Vec2 feet() const;
    bool hides(Vec2 at, double depth) const;
    void paint_cord(Ctx& c) const;
    void paint_figure(Ctx& c);
    void paint_nozzle(Ctx& c, double t) const;

    Hoovering now_;
    HumanFigure figure_;
    double size_ = 1, walked_ = 0;  // seconds
    double there_ = 1;     // less while one sees through them
    Vec2 hand_, can_;      // where it is held, and the middle of its dust can
};

// The part of the hoover that does the work. dir < 0: it looks to the left.
void paint_hoover_head(Ctx& c, Vec2 at, double dir, double size, bool on, double t);
void paint_hose(Ctx& c, std::initializer_list<Vec2> points);
// The end of its hose, which comes from above and from this side: −1 is the left.
void paint_nozzle_tip(Ctx& c, Vec2 at, double side, double size = 1);

}  // namespace tuft::hoover
