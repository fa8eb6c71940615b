// The house that the Fip runs through at night. `Hall` has everything that affects play, and `House` the decoration.
//
// All places are in stage units. x grows from the front door to the right, and y grows downward.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "base/geometry.h"
#include "games/deradodo_vadavod/levels.h"
#include "rules/minigame/fip_motion.h"

namespace tuft::deradodo_vadavod {

inline constexpr double GROUND_Y = 530;           // the hall's floor, where there are no stairs
inline constexpr double CEILING_Y = 256;          // the hall's ceiling
inline constexpr double UPSTAIRS_Y = 236;         // the floor of the rooms above the hall
inline constexpr double CELL_WIDTH = 40;
inline constexpr double STAIR_HEIGHT = 18;        // height of a single step
inline constexpr double COAT_RAIL_HEIGHT = 184;   // height above the floor of the rail for coats
inline constexpr double COAT_HEM_HEIGHT = 34;     // height above the floor of the coats' lower edge

// ---- what affects play ----

// An obstacle in the hall.
struct Thing {
    enum Kind : uint8_t { shoe, toy, basket, board, coats };

    Kind kind;
    double x0, x1;      // left and right edge
    double top, floor;  // y of the thing's upper edge, and y of the floor below the thing
    double x;           // middle of the thing; for coats, middle of their first cell
    int variant;        // chooses the colour or shape

    // Whether the Fip has knocked the thing over, brushed against it, or made it creak. After that, it is no longer an
    // obstacle.
    bool was_hit = false;

    // ---- animation ----
    bool was_kicked = false;           // whether a shoe or toy has been kicked away
    Vec2 offset = {}, velocity = {};   // how far a kicked thing has flown, and how fast it flies
    double angle = 0, spin = 0;        // rotation of a kicked thing in radians, and its change per second
    double tip_progress = 0;           // how far a basket has tipped over, 0 to 1
    double wobble = 0;                 // strength with which a basket or board shakes, from 1 down to 0
    Spring sway = {};                  // swing of coats

    // Returns the y of the lower edge of coats.
    double hem() const { return floor - COAT_HEM_HEIGHT; }
    // Returns whether the thing overlaps the range from `from` to `to`. Touching edges don't count.
    bool overlaps(double from, double to) const { return x0 < to && x1 > from; }
};

// A biscuit that floats in the hall.
struct FloatingBiscuit {
    Vec2 at;                  // centre of its up-and-down movement
    double bob_phase;         // in radians; differs between neighbours, so that they don't move in step
    bool is_eaten = false;

    // Returns the centre of the biscuit at the time `t`, in seconds.
    Vec2 position(double t) const;
};

// A rug on the hall's floor. Even after a high fall, the Fip lands on it quietly.
struct Rug {
    double x0, x1, floor;  // left and right edge, and y of the floor
};

struct Hall {
    std::vector<int> steps_up;            // for each cell, how many steps its floor is above GROUND_Y
    std::vector<Thing> things;            // from left to right
    std::vector<FloatingBiscuit> biscuits;
    std::vector<Rug> rugs;
    std::optional<Vec2> below_human_bed;  // point on the hall's floor, below the sleeping human
    double fip_bed_x = 0;                 // centre of the Fip's bed, beyond the last cell

    explicit Hall(const Level& level);

    // Returns the y of the floor or stair at `x`.
    double floor_at(double x) const;
    bool has_rug_at(double x) const;
    // Returns whether noise at `x` sounds louder to the human, who sleeps above that part of the hall.
    bool is_near_human(double x) const { return below_human_bed && std::abs(x - below_human_bed->x) < 170; }
};

// ---- decoration: the same in every run of a level ----

// Something at the wall of the hall.
struct Decor {
    enum Kind : uint8_t { window, pendant, door, picture, nightlight, lamp, plant };

    Kind kind;
    double x;                   // left edge; for pendants, nightlights and plants, the middle
    int variant = 0;            // 0 to 2; the colour of a door, or the motif of a picture
    bool has_radiator = false;  // for windows
    bool is_small = false;      // for pictures
};

// A room above the hall.
struct Room {
    enum Kind : uint8_t { bath, study, boxes, spare, landing, bedroom };

    Kind kind;
    double x0, x1;  // left and right wall
    int index = 0;  // index into House::rooms
};

struct House {
    std::vector<Decor> decor;  // along the hall's wall
    std::vector<Room> rooms;   // from left to right
    double human_x = 0;        // x of the human's pillow; the bedroom's furniture is placed relative to it

    explicit House(const Hall& hall);
};

// Returns a number from 0 to 1 that looks random, but is always the same for the same place and seed. Different seeds
// give independent numbers for one place.
double fixed_random(double place, int seed);

}  // namespace tuft::deradodo_vadavod
