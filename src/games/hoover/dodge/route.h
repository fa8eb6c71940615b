// The route on which the human hoovers the lounge in the mode "dodge". It consists of sweeps across the room, and of
// stops at which the human pulls the hoover back or pokes the nozzle into a seat.
//
// The whole route is known from the start. So the rules, the built-in player and the drawing can ask where the hoover
// will be at any later time. All times are in seconds of play (Run::play_t), and all places in stage units.
#pragma once
#include <vector>

#include "games/hoover/levels.h"

namespace tuft::hoover {

inline constexpr double HUMAN_DISTANCE = 44;  // from the hoover's head back to the human's feet, at a scale of 1

// A place at which the hoover's head stops, at least for a moment.
struct Stop {
    Vec2 at;
    double wait = 0;                  // length of the stop, in seconds
    std::optional<Seat> poked = {};   // seat into which the human pokes the nozzle during the stop, if any
    double arrives = 0, leaves = 0;   // when the hoover arrives and leaves
    int direction = 0;                // direction of the way to this stop: 1 right, −1 left, 0 mostly up or down
};

class Route {
public:
    static constexpr double START_TIME = 1.3;  // when the hoover is switched on

    explicit Route(const DodgeLevel& level);

    // Returns when the hoover reaches its last stop. The hoover is switched off there at once, so the wait and the
    // poke of that stop never happen.
    double end_time() const { return stops.back().arrives; }
    // Returns where the hoover's head is at the time `t`.
    Vec2 head_at(double t) const;
    // Returns how far the hoover faces to the right, from −1 (left) to 1 (right). The hoover turns round while it
    // stops, or on its way to the next sweep.
    double facing_at(double t) const;
    // Returns whether the nozzle pokes into a seat at `t`, or will do so within the next `ahead` seconds.
    bool is_poked(Seat seat, double t, double ahead = 0) const;
    // Returns whether the player should be warned that the nozzle pokes into a seat, or will do so very soon.
    bool is_threatened(Seat seat, double t) const;

    std::vector<Stop> stops;
};

}  // namespace tuft::hoover
