// The levels of Ruzedor, the small boards that explain the game in the opening, and what a solved level earns.
#pragma once
#include "base/static_vector.h"
#include "games/sunbeam/board.h"

namespace tuft::sunbeam {

// The subjects of the pages in the opening.
enum class Lesson : uint8_t {
    tap,     // a tap turns a mirror
    drag,    // a finger pushes furniture out of the light
    plant,   // leaves weaken the light
    castor,  // a mirror on castors can also be pushed
    prism,   // a prism splits the light
};

struct Level {
    std::string_view name;
    BoardPlan plan;
    StaticVector<Lesson> lessons;     // the pages of the opening
    StaticVector<CellMove> solution;  // the fewest moves that solve the level; the built-in player makes them

    // Returns the number of moves in the best solution. More moves may earn fewer stars.
    int par_moves() const { return int(solution.size()); }
};

using enum Direction;
// Each level has its name, its map with the number of columns and the suns, its lessons, and its solution.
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

// A page of the opening shows a small board that a single move solves.
struct LessonPage {
    BoardPlan plan;
    CellMove move;
};
inline constexpr LessonPage LESSON_PAGES[] = {  // by Lesson
    /* tap    */ {{"...." "/..N" "....", 4, {{{0, -1}, down}}},  {{0, 1}}},
    /* drag   */ {{"...." ".C.N" "....", 4, {{{-1, 1}, right}}}, {{1, 1}, up}},
    /* plant  */ {{"...." ".P.N" "....", 4, {{{-1, 1}, right}}}, {{1, 1}, down}},
    /* castor */ {{"...." ".w.N" "....", 4, {{{0, -1}, down}}},  {{1, 1}, left}},
    /* prism  */ {{"...." "Nv.." ".S..", 4, {{{1, -1}, down}}},  {{1, 1}}},
};

// Returns the stars for a solution, at least one. `par` is the number of moves in the best solution.
constexpr int stars_for(int par, int moves) {
    if (moves <= par + 2) return 3;
    if (moves <= 2 * par + 4) return 2;
    return 1;
}
constexpr int biscuits_for(int level_index, int stars) { return 4 + level_index + 5 * stars; }

}  // namespace tuft::sunbeam
