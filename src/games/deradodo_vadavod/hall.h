// The house that the Fip runs through at night: the hall with all that lies in its way, built from a level's lines, and what decorates it and the
// rooms above. Places are in stage units; x counts from the front door, y downward.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "base/geometry.h"
#include "games/deradodo_vadavod/levels.h"
#include "rules/minigame/fip_motion.h"

namespace tuft::deradodo_vadavod {

inline constexpr double GROUND_Y = 530, CELL = 40;
inline constexpr double STEP = 18;                    // how high a stair is
inline constexpr double UPSTAIRS = 236, CEILING = 256;  // the floor above, and the ceiling below it
inline constexpr double RAIL = 184, HEM = 34;         // coats hang from so high down to so low above the floor

// What lies in the way, or hangs there.
struct Thing {
    enum Kind : uint8_t { shoe, toy, basket, board, coats };

    Kind kind;
    double x0, x1;          // from where to where
    double top, floor;
    double x;               // the middle of its first cell
    int look;               // of several
    // ---- and what has happened to it
    bool done = false;             // knocked over or off; a board has creaked. It is in nobody's way any more
    bool flies = false;
    Vec2 off = {}, velocity = {};  // how far a shoe or toy has flown
    double turn = 0, spin = 0;
    double tip = 0;                // of a basket, 0 to 1
    double wobble = 0;             // 1 to 0
    Spring sway = {};              // of coats

    double hem() const { return floor - HEM; }
    // It lies across these; edges that only touch don't count.
    bool meets(double from, double to) const { return x0 < to && x1 > from; }
};

struct Treat {
    Vec2 at;
    double beat;            // so they don't bob in step
    bool eaten = false;

    Vec2 shown(double t) const;
};

struct Rug {
    double x0, x1, floor;
};

struct Hall {
    std::vector<int> steps;         // how many stairs each cell lies above the floor
    std::vector<Thing> things;      // from left to right
    std::vector<Treat> treats;
    std::vector<Rug> rugs;
    std::optional<Vec2> below_bed;  // the human sleeps above it: there noise is heard best
    double bed = 0;                 // the Fip's own, behind the last cell

    explicit Hall(const Level& level);

    double floor_at(double x) const;
    bool soft_at(double x) const;   // a rug lies there
    bool near_human(double x) const { return below_bed && std::abs(x - below_bed->x) < 170; }
};

// ---- what only decorates it, the same in every run

struct Decor {
    enum Kind : uint8_t { window, pendant, door, picture, nightlight, lamp, plant };

    Kind kind;
    double x;
    int look = 0;           // of three
    bool radiator = false;  // below a window
    bool small = false;     // of a picture
};
struct Room {
    enum Kind : uint8_t { bath, study, boxes, spare, landing, bedroom };

    Kind kind;
    double x0, x1;
    int number = 0;                        // from the left
};
struct House {
    std::vector<Decor> decor;              // along the hall's wall
    std::vector<Room> rooms;               // upstairs, from left to right
    double human_x = 0;                    // where the pillow of the human's bed begins

    explicit House(const Hall& hall);
};
// A share from 0 to 1 that belongs to a place: so nobody has to remember how something looks.
double share_of(double place, int what);

}  // namespace tuft::deradodo_vadavod
