// Zuvod's kitchens, and what the human does in them.
#pragma once
#include <cstdint>

#include "base/static_vector.h"
#include "games/sneak/kitchen.h"

namespace tuft::sneak {

enum class Treat : uint8_t { fish, sausage, chicken, roast };
enum class Lesson : uint8_t { tap, cone, hide, walk, crinkle, hum, spoon, cupboard, island, all };  // of the opening

// One thing after the other, over and over.
enum class Work : uint8_t { stir, wash, fridge, look, hum };
inline constexpr Cell COUNTER = {-1, -1};
struct Chore {
    Cell at;
    Cell faces;        // a cell, or the COUNTER
    double seconds;
    Work work;
    double scan = 0;   // so many degrees to either side it looks around
};

struct Level {
    std::string_view name;
    Treat treat;
    double half_angle, sight_range;  // what the human sees: degrees to either side, cells
    double seconds_to_notice;        // seconds in view until the Fip is caught
    double turn, pace;               // of the human: radians and cells a second
    double curious;                  // seconds for which it looks where a noise was
    bool fetches;                    // it picks up the spoon
    double par_seconds;              // seconds for a star
    size_t first;                    // the chore that it begins with
    StaticVector<Lesson> lessons;
    std::string_view map;
    StaticVector<Chore> chores;
};

inline constexpr Level LEVELS[] = {
    {"Something Smells Good", Treat::fish, 38, 7, 0.9, 2.4, 1.4, 2.5, false, 30, 1, {Lesson::tap, Lesson::cone, Lesson::hide},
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
     {{{1, 1}, COUNTER, 3.6, Work::stir},
      {{1, 1}, {4, 6}, 3, Work::look, 28}}},

    {"Fridge Run", Treat::sausage, 38, 7, 0.85, 2.6, 1.5, 2.5, false, 32, 1, {Lesson::walk, Lesson::hide},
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
     {{{3, 1}, COUNTER, 3, Work::stir},
      {{3, 1}, {3, 7}, 2.2, Work::look, 24},
      {{0, 1}, COUNTER, 2, Work::fridge},
      {{0, 2}, {5, 8}, 1.6, Work::look},
      {{7, 1}, COUNTER, 2.4, Work::wash},
      {{7, 1}, {2, 7}, 1.8, Work::look}}},

    {"Crinkle Crisps", Treat::fish, 40, 7, 0.66, 2.8, 1.5, 2.8, false, 32, 0, {Lesson::crinkle, Lesson::hum},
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
     {{{3, 1}, {2, 8}, 3, Work::hum, 30},
      {{3, 1}, COUNTER, 2.6, Work::stir},
      {{3, 1}, {4, 7}, 2, Work::look, 30},
      {{1, 1}, COUNTER, 2.6, Work::wash},
      {{1, 1}, {5, 8}, 1.8, Work::look, 26},
      {{4, 3}, {2, 9}, 2, Work::look, 20},
      {{5, 2}, {6, 9}, 1.6, Work::look}}},

    {"Clatter", Treat::sausage, 40, 7.5, 0.65, 2.8, 1.6, 2.6, true, 36, 1, {Lesson::spoon, Lesson::cupboard},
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
     {{{3, 1}, COUNTER, 2.8, Work::wash},
      {{3, 1}, {4, 7}, 3, Work::look, 40},
      {{1, 1}, COUNTER, 2.4, Work::stir},
      {{5, 2}, {5, 9}, 2.2, Work::look, 30},
      {{5, 4}, {1, 9}, 1.8, Work::look}}},

    {"Island Shuffle", Treat::chicken, 42, 7.5, 0.55, 3, 1.6, 2.6, true, 38, 2, {Lesson::island},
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
     {{{2, 1}, COUNTER, 3, Work::stir},
      {{0, 1}, COUNTER, 1.6, Work::fridge},
      {{1, 5}, {5, 9}, 2.2, Work::look, 30},
      {{5, 5}, {3, 9}, 2, Work::look, 20},
      {{5, 2}, {5, 9}, 1.6, Work::look},
      {{5, 1}, COUNTER, 2.4, Work::wash}}},

    {"Sunday Roast", Treat::roast, 44, 8, 0.5, 3.2, 1.7, 2.8, true, 40, 5, {Lesson::all},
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
     {{{1, 1}, COUNTER, 2.6, Work::stir},
      {{1, 1}, {6, 6}, 1.8, Work::look, 25},
      {{5, 1}, COUNTER, 2.4, Work::wash},
      {{5, 1}, {5, 8}, 1.6, Work::look, 20},
      {{7, 1}, COUNTER, 1.6, Work::fridge},
      {{7, 1}, {5, 8}, 2.2, Work::look, 22},
      {{4, 3}, {4, 9}, 2, Work::look, 30},
      {{4, 1}, {3, 8}, 2.4, Work::hum, 35}}},
};
inline constexpr Cell HINT = {3, 5};  // where a hand shows the first level's first hiding place

}  // namespace tuft::sneak
