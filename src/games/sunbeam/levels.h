// The levels of the mini-game "sunbeam", which players know as "Ruzedor". Also the small boards that explain the game
// before a level begins, and what a solved level earns.
#pragma once
#include "base/static_vector.h"
#include "games/sunbeam/board.h"

namespace tuft::sunbeam {

// The lessons that the opening teaches before a level. Each has a page with a short demonstration.
enum class Lesson : uint8_t {
    tap,     // teaches the player to tap a mirror to turn it
    drag,    // teaches the player to push furniture out of the light
    plant,   // teaches that leaves weaken the light
    castor,  // teaches that a mirror on castors can also be pushed
    prism,   // teaches that a prism splits the light
};

struct Level {
    std::string_view name;
    BoardPlan plan;
    StaticVector<Lesson> lessons;     // empty if the level needs no explanation
    StaticVector<CellMove> solution;  // the shortest solution; the built-in player makes these moves

    // Returns the number of moves in the shortest solution. A player who needs many more moves earns fewer stars.
    int par_moves() const { return int(solution.size()); }
};

using enum Direction;
// The fields of each level are its name, its plan (map, columns and suns), its lessons and its solution.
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

// The demonstration on a page of the opening: a small board that a single move solves.
struct LessonPage {
    BoardPlan plan;
    CellMove move;
};
inline constexpr LessonPage LESSON_PAGES[] = {  // indexed by Lesson
    /* tap    */ {{"...." "/..N" "....", 4, {{{0, -1}, down}}},  {{0, 1}}},
    /* drag   */ {{"...." ".C.N" "....", 4, {{{-1, 1}, right}}}, {{1, 1}, up}},
    /* plant  */ {{"...." ".P.N" "....", 4, {{{-1, 1}, right}}}, {{1, 1}, down}},
    /* castor */ {{"...." ".w.N" "....", 4, {{{0, -1}, down}}},  {{1, 1}, left}},
    /* prism  */ {{"...." "Nv.." ".S..", 4, {{{1, -1}, down}}},  {{1, 1}}},
};

// Returns the number of stars for a solution, from 1 to 3. `par` is the number of moves in the shortest solution.
constexpr int stars_for(int par, int moves) {
    if (moves <= par + 2) return 3;
    if (moves <= 2 * par + 4) return 2;
    return 1;
}
constexpr int biscuits_for(int level_index, int stars) { return 4 + level_index + 5 * stars; }

}  // namespace tuft::sunbeam
