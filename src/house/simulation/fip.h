// The Fip in the house: where it is and what it does.
#pragma once
#include <optional>
#include <vector>

#include "house/simulation/naps.h"
#include "house/simulation/presents.h"
#include "house/simulation/smooth_position.h"

namespace tuft::house {

struct Nap {
    static constexpr double HOP_SECONDS = 0.42;  // seconds onto a piece of furniture
    const NapPlace* place;
    double t = 0;                                // seconds of sleep; below 0 it still hops there
    double seconds = 0;

    bool is_hopping() const { return t < 0; }
};

struct HouseFip {
    Vec2 at;                               // in cells; while it naps, from where it got there
    std::vector<Cell> path;                // what lies ahead, nearest first
    int dir = 1;                           // 1 faces right, −1 left
    double walk_phase = 0;                 // moves its legs
    std::optional<Nap> nap;
    std::optional<CarriedPresent> carried_present;
    double happy_left = 0;                 // seconds until it stops beaming
    double puzzled_left = 0;               // seconds until its "?" disappears
    double calling_left = 0;               // seconds until its "Meow!" disappears
    SmoothPosition shown_feet;
    const Piece* leaving_piece = nullptr;  // it leaps off this one, and is still drawn on top of it

    bool is_walking() const { return !path.empty(); }
    bool is_asleep() const { return nap && !nap->is_hopping(); }
    bool is_resting() const { return !nap && !is_walking(); }
    bool is_still_on_floor() const { return !is_walking() && !(nap && nap->place->piece); }  // where its human walks round it
    Cell cell() const;        // the one it is on, or reaches next
    Vec2 floor_feet() const;  // where its feet are when it doesn't nap, in units
    Vec2 actual_feet() const;
    double lift() const;      // how high it is above them
    Rect outline() const { return {shown_feet.at.x - 20, shown_feet.at.y - 40, 40, 44}; }  // about, in units
    void face_column(double x) { dir = x + 1e-9 >= at.x ? 1 : -1; }  // a column
};

}  // namespace tuft::house
