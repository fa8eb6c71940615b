// The Fip in the house: where it is and what it does.
#pragma once
#include <optional>
#include <vector>

#include "house/simulation/naps.h"
#include "house/simulation/presents.h"
#include "house/simulation/smooth_position.h"

namespace tuft::house {

struct Nap {
    static constexpr double HOP_SECONDS = 0.42;  // how long the hop onto a piece of furniture takes

    const NapPlace* place;
    double t = 0;        // seconds since the Fip fell asleep; negative while the Fip hops onto the furniture
    double seconds = 0;  // length of the sleep

    bool is_hopping() const { return t < 0; }
};

struct HouseFip {
    Vec2 at;                       // position in cells; during a nap, where the Fip was before it
    std::vector<Cell> path;        // the cells that the Fip still has to walk to, nearest first
    int dir = 1;                   // 1 faces right, −1 left
    double walk_phase = 0;         // moves the legs, as in FipOptions
    std::optional<Nap> nap;
    std::optional<CarriedPresent> carried_present;
    double happy_seconds_left = 0;    // seconds until the Fip stops looking happy
    double puzzled_seconds_left = 0;  // seconds until the "?" above the Fip disappears
    double calling_seconds_left = 0;  // seconds until the "Meow!" above the Fip disappears

    SmoothPosition shown_feet;
    // The piece that the Fip leaps off after a nap; nullptr at other times. During the leap, the Fip is still drawn on
    // top of the piece.
    const Piece* leaving_piece = nullptr;

    bool is_walking() const { return !path.empty(); }
    bool is_asleep() const { return nap && !nap->is_hopping(); }
    bool is_resting() const { return !nap && !is_walking(); }
    // Returns whether the Fip sits or naps on the floor, so that its human has to walk around it.
    bool is_obstacle() const { return !is_walking() && !(nap && nap->place->piece); }
    Cell cell() const;              // the cell that the Fip is in; while it walks, the cell that it enters next

    // ---- in units of the house
    Vec2 floor_feet() const;        // the place of the feet on the floor; during a nap, where they were before the nap
    Vec2 actual_feet() const;       // the current place of the feet; `shown_feet` follows with a short delay
    double height_above_ground() const;  // height of the feet during a hop or leap
    Rect outline() const { return {shown_feet.at.x - 20, shown_feet.at.y - 40, 40, 44}; }  // rough bounding box

    // Turns the Fip towards a column of cells. If the Fip is in this column itself, it turns to the right.
    void face_column(double column) {
        constexpr double ROUNDING_ERROR = 1e-9;
        dir = column + ROUNDING_ERROR >= at.x ? 1 : -1;
    }
};

}  // namespace tuft::house
