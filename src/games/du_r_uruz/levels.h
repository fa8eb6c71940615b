// Du R Uruz's levels, and the small boards that play themselves on the pages of the opening.
#pragma once
#include "base/static_vector.h"
#include "games/du_r_uruz/board.h"

namespace tuft::du_r_uruz {

enum class Lesson : uint8_t { flap, drag, turn, push, ooze };

struct Level {
    std::string_view name;
    Puzzle puzzle;
    StaticVector<Pose> poses;         // those that the Fip knows; it begins in the first
    StaticVector<Lesson> lessons;     // a page each
    int max_over = 0;                 // so many of its cells may hang over
    StaticVector<CellMove> solution;  // a shortest solution: what the stars are measured by
    Seat seat;                        // and where it ends

    int par_moves() const { return int(solution.size()); }
};

using enum Pose;
using enum Direction;
inline constexpr Level LEVELS[] = {
    {"Special Delivery", {"RR...U ......"
                          "...... ......"
                          "..CC.. ......"
                          "..CC.. ......"
                          "...... ......"
                          "OO.... ......"},
     {loaf, curl, stretch}, {Lesson::flap, Lesson::drag}, 0, {{{2, 2}}}, {loaf, 0, {2, 2}}},

    {"Turn Around",      {"U....R ......"
                          ".....R ......"
                          ".KK... .y...."
                          ".KK... ......"
                          "...... ....h."
                          "...OO. ......"},
     {loaf, curl, stretch}, {Lesson::turn}, 0, {}, {curl, 2, {1, 2}}},

    {"Packing Paper",    {"R....U ......"
                          "R..... ..k..."
                          "..BB.. .kp..."
                          "..BB.. ...py."
                          "...... ...k.."
                          "SS.... ......"},
     {loaf, curl, stretch, sploot}, {Lesson::push}, 0, {{{2, 1}, up}, {{2, 2}, up}}, {curl, 0, {2, 2}}},

    {"Box in a Box",     {"R....U ......"
                          "R..... ......"
                          "..CC.. ..h..."
                          "..CC.. ...p.."
                          "...... ......"
                          "SS.... ......"},
     {loaf, stretch, sploot}, {}, 0, {{{2, 2}}, {{2, 2}, up}, {{3, 3}, down}}, {loaf, 0, {2, 2}}},

    {"Sits Anyway",      {"U....R ......"
                          "...... ......"
                          "...... ......"
                          "...... ..y..."
                          "....D. .kkp.."
                          "STTT.U ....k."},
     {loaf, stretch, sploot}, {Lesson::ooze}, 1, {{{2, 3}, up}, {{2, 4}, up}}, {sploot, 0, {1, 4}}},

    {"Delivery Day",     {"U....R ......"
                          "....C. .h...."
                          "....C. ...kkp"
                          "....C. ...ppk"
                          "....C. ......"
                          "SS.... ......"},
     {loaf, curl, stretch, sploot}, {}, 0, {{{4, 1}}, {{3, 2}, up}, {{4, 2}, left}, {{3, 3}, down}, {{4, 3}, left}}, {stretch, 1, {4, 1}}},
};

// What a page shows: a board, the one move that it needs, and how the Fip sits there in the end. Without a move the Fip itself is shown: how it is
// turned, or carried to its place.
struct LessonPage {
    Puzzle before;
    std::optional<CellMove> act;
    Seat seat;
    int turns = 0;  // how often it has to be turned first
};
inline constexpr LessonPage MINI[] = {
    /* flap */ {{".... ...." "CC.. ...." "CC.. ...." ".... ....", 4}, CellMove{{0, 1}},        {loaf, 0, {0, 1}}},
    /* drag */ {{".... ...." ".BB. ...." ".BB. ...." ".... ....", 4}, {},                      {loaf, 0, {1, 1}}},
    /* turn */ {{".... ...." ".KK. .y.." ".KK. ...." ".... ....", 4}, {},                      {curl, 2, {1, 1}}, 1},
    /* push */ {{".... ...." ".BB. .p.." ".BB. ...." ".... ....", 4}, CellMove{{1, 1}, left},  {loaf, 0, {1, 1}}},
    /* ooze */ {{".... ...." ".... ...." "TTT. ...." ".... ....", 4}, {},                      {stretch, 0, {0, 2}}},
};

// There is no failing: who hangs over by too much still sits.
constexpr int stars_for(const Level& level, int moves, int over) { return over > level.max_over ? 1 : moves <= level.par_moves() + 1 ? 3 : 2; }
constexpr int biscuits_for(int level, int stars) { return 4 + level + 5 * stars; }

}  // namespace tuft::du_r_uruz
