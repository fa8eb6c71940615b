// The machine's way through the lounge: sweeps to and fro, and stops at which the human doubles back or pokes the nozzle into a seat. All of it is
// known from the start, so that whoever plays or draws can look ahead.
#pragma once
#include <vector>

#include "games/hoover/levels.h"

namespace tuft::hoover {

inline constexpr double HUMAN_BEHIND = 44;  // the human walks so far behind the machine's head

struct Stop {
    Vec2 at;
    double wait = 0;
    std::optional<Seat> poke = {};
    double arrives = 0, leaves = 0;
    int side = 0;  // where the move that ends here went: 1 right, −1 left, 0 along the room
};

class Route {
public:
    static constexpr double START = 1.3;  // when the machine is switched on

    explicit Route(const DodgeLevel& level);

    double end() const { return stops.back().arrives; }
    // The machine's head at a time.
    Vec2 head(double t) const;
    // Where it faces, from −1 to 1: it turns between two sweeps.
    double side(double t) const;
    // Whether the nozzle is in this seat, or will be so many seconds later.
    bool pokes(Seat seat, double t, double ahead = 0) const;
    // Whether it comes, or is there.
    bool warns(Seat seat, double t) const;

    std::vector<Stop> stops;
};

}  // namespace tuft::hoover
