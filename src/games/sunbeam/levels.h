// Ruzedor's levels, and the small puzzles that play themselves on the pages of the opening.
#pragma once
#include "base/static_vector.h"
#include "games/sunbeam/board.h"

namespace tuft::sunbeam {

enum class Lesson : uint8_t { tap, drag, plant, castor, prism };

struct Level {
    std::string_view name;
    Puzzle puzzle;
    StaticVector<Lesson> lessons;     // a page each
    StaticVector<CellMove> solution;  // a shortest solution: what the stars are measured by

    int par_moves() const { return int(solution.size()); }
};

using enum Direction;
inline constexpr Level LEVELS[] = {
    {"First Light", {"......"
                     ".....P"
                     "...C.."
                     "......"
                     "......"
                     "./..N."
                     "O....."
                     "......", 6, {{{1, -1}, down}}},
     {Lesson::tap}, {{{1, 5}}}},

    {"Chair in the Way", {"......"
                          "....P."
                          "/.C.\\."
                          "......"
                          "......"
                          "......"
                          "O...N."
                          "......", 6, {{{0, -1}, down}}},
     {Lesson::drag}, {{{0, 2}}, {{2, 2}, up}}},

    {"Leafy Corner", {"..#..."
                      "..P./."
                      "..B..."
                      "......"
                      "......"
                      ".N..\\."
                      "......"
                      "O.....", 6, {{{-1, 1}, right}}},
     {Lesson::plant}, {{{2, 1}, left}, {{1, 1}, up}, {{4, 1}}, {{4, 5}}}},

    {"On Castors", {"......"
                    "..P..."
                    "......"
                    "......"
                    "......"
                    "...w.."
                    ".N..O."
                    "......", 6, {{{5, -1}, down}}},
     {Lesson::castor}, {{{3, 5}}, {{3, 5}, down}, {{4, 6}, up}, {{3, 6}, right}, {{4, 6}, right}}},

    {"Shuffle", {"......"
                 "....\\N"
                 "......"
                 "...#C."
                 "....B#"
                 "......"
                 "P...\\."
                 "......", 6, {{{-1, 6}, right}}},
     {}, {{{4, 1}}, {{4, 3}, right}, {{4, 4}, left}, {{0, 6}, up}, {{4, 6}}}},

    {"Glass Prism", {"......"
                     "......"
                     "....#."
                     "..V.B/"
                     "......"
                     "..P..C"
                     "...m.."
                     "S....N", 6, {{{2, -1}, down}}},
     {Lesson::prism}, {{{2, 3}}, {{4, 3}, down}, {{5, 3}}, {{2, 5}, left}, {{5, 5}, left}, {{3, 6}, down}, {{3, 7}, left}}},
};

// What a page shows: a board before the one move that mends it.
struct LessonPage {
    Puzzle before;
    CellMove act;
};
inline constexpr LessonPage MINI[] = {
    /* tap    */ {{"...." "/..N" "....", 4, {{{0, -1}, down}}},  {{0, 1}}},
    /* drag   */ {{"...." ".C.N" "....", 4, {{{-1, 1}, right}}}, {{1, 1}, up}},
    /* plant  */ {{"...." ".P.N" "....", 4, {{{-1, 1}, right}}}, {{1, 1}, down}},
    /* castor */ {{"...." ".w.N" "....", 4, {{{0, -1}, down}}},  {{1, 1}, left}},
    /* prism  */ {{"...." "Nv.." ".S..", 4, {{{1, -1}, down}}},  {{1, 1}}},
};

// There is no failing: a solved level has at least one star.
constexpr int stars_for(int par, int moves) { return moves <= par + 2 ? 3 : moves <= 2 * par + 4 ? 2 : 1; }
constexpr int biscuits_for(int level, int stars) { return 4 + level + 5 * stars; }

}  // namespace tuft::sunbeam
