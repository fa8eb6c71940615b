// The levels of the mini-game "sneak", which players know as "Zuvod": the kitchens, and what the human does in them.
#pragma once
#include <cstdint>

#include "base/static_vector.h"
#include "games/sneak/kitchen.h"

namespace tuft::sneak {

// The treat on the counter. Reaching it wins the level.
enum class Treat : uint8_t { fish, sausage, chicken, roast };

// The lessons that the opening card teaches before a level. Each is shown as an icon.
enum class Lesson : uint8_t {
    tap,       // teaches the player to tap a cell to send the Fip there
    cone,      // teaches that the human can see the lit cells
    hide,      // teaches that the human can't see the Fip under a table
    walk,      // teaches that the human walks about
    crinkle,   // teaches that packets of crisps make a noise
    hum,       // teaches that the human can't see as far while it hums
    spoon,     // teaches that the spoon clatters when the Fip bats it
    cupboard,  // teaches that the Fip can hide in an open cupboard
    island,    // teaches that the human can't see past the kitchen island
    all,       // teaches nothing new; the icon shows the treat and three stars
};

// What the human does during a chore.
enum class Work : uint8_t {
    stir,    // stirs a pot
    wash,    // washes up
    fridge,  // stands at the fridge
    look,    // looks around the kitchen
    hum,     // looks around while it hums a tune; meanwhile it can't see as far
};

inline constexpr Cell COUNTER = {-1, -1};  // for Chore::faces: the human faces the counter
// The human does the chores of a level one after the other, and then starts again.
struct Chore {
    Cell cell;                // the cell on which the human stands
    Cell faces;               // the cell that it looks at, or COUNTER
    double seconds;           // how long the chore takes
    Work work;
    double scan_degrees = 0;  // how far the human turns to either side while it looks around
};

struct Level {
    std::string_view name;
    Treat treat;
    double half_view_degrees;  // half of the human's field of view, in degrees
    double sight_range;        // how far the human sees, in cells
    double seconds_to_notice;  // seconds for which the Fip can stay in view until it is caught
    double turn_speed;         // how fast the human turns, in radians a second
    double walk_speed;         // how fast the human walks, in cells a second
    double curious_seconds;    // seconds for which the human looks towards a noise
    bool fetches_spoon;        // whether the human picks up the spoon after it has clattered
    double star_seconds;       // reaching the treat within this time earns a star
    size_t first_chore;        // index of the chore with which the human begins
    StaticVector<Lesson> lessons;
    std::string_view map;      // 11 rows of 8 cells: see CellKind
    StaticVector<Chore> chores;
};

inline constexpr Level LEVELS[] = {
    {.name = "Something Smells Good", .treat = Treat::fish,
     .half_view_degrees = 38, .sight_range = 7, .seconds_to_notice = 0.9,
     .turn_speed = 2.4, .walk_speed = 1.4, .curious_seconds = 2.5,
     .fetches_spoon = false, .star_seconds = 30, .first_chore = 1,
     .lessons = {Lesson::tap, Lesson::cone, Lesson::hide},
     .map =
        "#H#S##GF"
        "......c."
        "........"
        "........"
        ".cTT...."
        "..TTc.B."
        "........"
        "........"
        "......*."
        "p......."
        "..D.....",
     // cell, faces, seconds, work, scan_degrees
     .chores = {
         {{1, 1}, COUNTER, 3.6, Work::stir},
         {{1, 1}, {4, 6}, 3, Work::look, 28}}},

    {.name = "Fridge Run", .treat = Treat::sausage,
     .half_view_degrees = 38, .sight_range = 7, .seconds_to_notice = 0.85,
     .turn_speed = 2.6, .walk_speed = 1.5, .curious_seconds = 2.5,
     .fetches_spoon = false, .star_seconds = 32, .first_chore = 1,
     .lessons = {Lesson::walk, Lesson::hide},
     .map =
        "F##H#G#S"
        ".....c.."
        "........"
        "........"
        "..TTc..."
        "..TT...B"
        "........"
        "B......."
        "...*...."
        ".......p"
        "....D...",
     // cell, faces, seconds, work, scan_degrees
     .chores = {
         {{3, 1}, COUNTER, 3, Work::stir},
         {{3, 1}, {3, 7}, 2.2, Work::look, 24},
         {{0, 1}, COUNTER, 2, Work::fridge},
         {{0, 2}, {5, 8}, 1.6, Work::look},
         {{7, 1}, COUNTER, 2.4, Work::wash},
         {{7, 1}, {2, 7}, 1.8, Work::look}}},

    {.name = "Crinkle Crisps", .treat = Treat::fish,
     .half_view_degrees = 40, .sight_range = 7, .seconds_to_notice = 0.66,
     .turn_speed = 2.8, .walk_speed = 1.5, .curious_seconds = 2.8,
     .fetches_spoon = false, .star_seconds = 32, .first_chore = 0,
     .lessons = {Lesson::crinkle, Lesson::hum},
     .map =
        "#S#H##GF"
        "......c."
        "...n...."
        "........"
        ".cTT.n.."
        "..TT...B"
        "n......."
        "...B..n."
        ".*......"
        "....n..."
        ".D......",
     // cell, faces, seconds, work, scan_degrees
     .chores = {
         {{3, 1}, {2, 8}, 3, Work::hum, 30},
         {{3, 1}, COUNTER, 2.6, Work::stir},
         {{3, 1}, {4, 7}, 2, Work::look, 30},
         {{1, 1}, COUNTER, 2.6, Work::wash},
         {{1, 1}, {5, 8}, 1.8, Work::look, 26},
         {{4, 3}, {2, 9}, 2, Work::look, 20},
         {{5, 2}, {6, 9}, 1.6, Work::look}}},

    {.name = "Clatter", .treat = Treat::sausage,
     .half_view_degrees = 40, .sight_range = 7.5, .seconds_to_notice = 0.65,
     .turn_speed = 2.8, .walk_speed = 1.6, .curious_seconds = 2.6,
     .fetches_spoon = true, .star_seconds = 36, .first_chore = 1,
     .lessons = {Lesson::spoon, Lesson::cupboard},
     .map =
        "#H#SC#G#"
        "......c."
        "........"
        "...s...."
        "........"
        ".TTT..B."
        ".TTT...."
        "........"
        "B...p.*."
        "........"
        "...D....",
     // cell, faces, seconds, work, scan_degrees
     .chores = {
         {{3, 1}, COUNTER, 2.8, Work::wash},
         {{3, 1}, {4, 7}, 3, Work::look, 40},
         {{1, 1}, COUNTER, 2.4, Work::stir},
         {{5, 2}, {5, 9}, 2.2, Work::look, 30},
         {{5, 4}, {1, 9}, 1.8, Work::look}}},

    {.name = "Island Shuffle", .treat = Treat::chicken,
     .half_view_degrees = 42, .sight_range = 7.5, .seconds_to_notice = 0.55,
     .turn_speed = 3, .walk_speed = 1.6, .curious_seconds = 2.6,
     .fetches_spoon = true, .star_seconds = 38, .first_chore = 2,
     .lessons = {Lesson::island},
     .map =
        "F#H##SG#"
        "......c."
        "........"
        "..III..."
        "..III.n."
        "........"
        "c.s...B."
        "TT......"
        "TT..n.*."
        "c......p"
        "....D...",
     // cell, faces, seconds, work, scan_degrees
     .chores = {
         {{2, 1}, COUNTER, 3, Work::stir},
         {{0, 1}, COUNTER, 1.6, Work::fridge},
         {{1, 5}, {5, 9}, 2.2, Work::look, 30},
         {{5, 5}, {3, 9}, 2, Work::look, 20},
         {{5, 2}, {5, 9}, 1.6, Work::look},
         {{5, 1}, COUNTER, 2.4, Work::wash}}},

    {.name = "Sunday Roast", .treat = Treat::roast,
     .half_view_degrees = 44, .sight_range = 8, .seconds_to_notice = 0.5,
     .turn_speed = 3.2, .walk_speed = 1.7, .curious_seconds = 2.8,
     .fetches_spoon = true, .star_seconds = 40, .first_chore = 5,
     .lessons = {Lesson::all},
     .map =
        "#H#C#SGF"
        "......c."
        ".n......"
        "....s..."
        ".cTTc.B."
        "..TT...."
        "....n..."
        ".B...II."
        ".....II."
        "n..*...."
        "...D...p",
     // cell, faces, seconds, work, scan_degrees
     .chores = {
         {{1, 1}, COUNTER, 2.6, Work::stir},
         {{1, 1}, {6, 6}, 1.8, Work::look, 25},
         {{5, 1}, COUNTER, 2.4, Work::wash},
         {{5, 1}, {5, 8}, 1.6, Work::look, 20},
         {{7, 1}, COUNTER, 1.6, Work::fridge},
         {{7, 1}, {5, 8}, 2.2, Work::look, 22},
         {{4, 3}, {4, 9}, 2, Work::look, 30},
         {{4, 1}, {3, 8}, 2.4, Work::hum, 35}}},
};
// The hiding place to which a hand points in the first level, until the player has sent the Fip somewhere.
inline constexpr Cell HINTED_HIDING_PLACE = {3, 5};

}  // namespace tuft::sneak
