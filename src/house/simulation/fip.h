// The Fip in the house: where it is and what it does.
#pragma once
#include <optional>
#include <vector>

#include "house/simulation/naps.h"
#include "house/simulation/presents.h"
#include "house/simulation/smooth_position.h"

namespace tuft::house {

struct Nap {
    static constexpr double HOP_SECONDS = 0.42;  // for the hop onto a piece of furniture

    const NapPlace* place;
    double t = 0;        // seconds since it fell asleep; negative while it hops there
    double seconds = 0;  // how long it sleeps

    bool is_hopping() const { return t < 0; }
};

struct HouseFip {
    Vec2 at;                       // in cells; while it naps, the place from which it got there
    std::vector<Cell> path;        // while it walks: the cells ahead, nearest first
    int dir = 1;                   // 1 faces right, −1 left
    double walk_phase = 0;         // moves its legs, as in FipOptions
    std::optional<Nap> nap;
    std::optional<CarriedPresent> carried_present;
    double happy_left = 0;         // seconds until it stops looking happy
    double puzzled_left = 0;       // seconds until the "?" above it disappears
    double calling_left = 0;       // seconds until its "Meow!" disappears

    SmoothPosition shown_feet;
    // The piece that it leaps off after a nap, or nullptr. During the leap it is still drawn on top of the piece.
    const Piece* leaving_piece = nullptr;

    bool is_walking() const { return !path.empty(); }
    bool is_asleep() const { return nap && !nap->is_hopping(); }
    bool is_resting() const { return !nap && !is_walking(); }
    // Returns whether it rests or naps on the floor, where its human has to walk around it.
    bool is_still_on_floor() const { return !is_walking() && !(nap && nap->place->piece); }
    Cell cell() const;              // the cell that it is in; while it walks, the cell that it enters next

    // ---- in units of the house
    Vec2 floor_feet() const;        // where its feet are on the floor, not counting a nap
    Vec2 actual_feet() const;       // the current place of its feet; `shown_feet` follows with a short delay
    double lift() const;            // how high it is in the air
    Rect outline() const { return {shown_feet.at.x - 20, shown_feet.at.y - 40, 40, 44}; }  // roughly

    // Turns it towards a column; to the right if it is in that column itself.
    void face_column(double column) { dir = column + 1e-9 >= at.x ? 1 : -1; }
};

}  // namespace tuft::house
