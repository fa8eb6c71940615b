// The levels of the mini-game "du_r_uruz", the small boards that explain the game in the opening, and what a solved
// level earns.
//
// In this game, the player seats the Fip in a holder: a box, a basket or another thing into which the Fip fits.
#pragma once
#include "base/static_vector.h"
#include "games/du_r_uruz/board.h"

namespace tuft::du_r_uruz {

// What a level explains in its opening. Each lesson has a page.
enum class Lesson : uint8_t {
    open_box,  // teaches that a tap opens a closed box
    carry,     // teaches that a finger carries the Fip into a holder
    turn,      // teaches that a tap turns the Fip
    push,      // teaches that a finger pushes things out of a holder
    overhang,  // teaches that a part of the Fip may hang over the edge of its holder
};

struct Level {
    std::string_view name;
    BoardPlan plan;
    StaticVector<Pose> poses;         // the poses from which the player can choose; the Fip begins in the first one
    StaticVector<Lesson> lessons;     // the pages of the opening
    int max_overhang = 0;             // number of the Fip's cells that may be outside the holder in a good seat
    StaticVector<CellMove> solution;  // the fewest moves that make room for `seat`; the built-in player makes them
    Seat seat;                        // the Fip's seat after these moves; only pose, turns and cell are set

    // Returns the number of moves in the best solution. More moves may earn fewer stars.
    int par_moves() const { return int(solution.size()); }
};

using enum Pose;
using enum Direction;
// The fields of each level are its name, map, poses, lessons, allowed overhang, solution and seat.
inline constexpr Level LEVELS[] = {
    {"Special Delivery", {"RR...U ......"
                          "...... ......"
                          "..CC.. ......"
                          "..CC.. ......"
                          "...... ......"
                          "OO.... ......"},
     {loaf, curl, stretch}, {Lesson::open_box, Lesson::carry}, 0, {{{2, 2}}}, {loaf, 0, {2, 2}}},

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
     {loaf, stretch, sploot}, {Lesson::overhang}, 1, {{{2, 3}, up}, {{2, 4}, up}}, {sploot, 0, {1, 4}}},

    {"Delivery Day",     {"U....R ......"
                          "....C. .h...."
                          "....C. ...kkp"
                          "....C. ...ppk"
                          "....C. ......"
                          "SS.... ......"},
     {loaf, curl, stretch, sploot}, {}, 0, {{{4, 1}}, {{3, 2}, up}, {{4, 2}, left}, {{3, 3}, down}, {{4, 3}, left}}, {stretch, 1, {4, 1}}},
};

// A page of the opening shows a small board and one thing that the player can do. If `move` is set, a hand makes this
// move. If `move` is empty, a hand turns the Fip or carries it to its seat. At the end, the Fip sits in its seat.
struct LessonPage {
    BoardPlan plan;
    std::optional<CellMove> move;
    Seat seat;          // the Fip's seat at the end; only its pose, turns and cell are set
    int fip_turns = 0;  // number of quarter turns that the page shows; 0 if the Fip is carried instead
};
inline constexpr LessonPage LESSON_PAGES[] = {  // by Lesson
    /* open_box */ {{".... ...." "CC.. ...." "CC.. ...." ".... ....", 4}, CellMove{{0, 1}},        {loaf, 0, {0, 1}}},
    /* carry    */ {{".... ...." ".BB. ...." ".BB. ...." ".... ....", 4}, {},                      {loaf, 0, {1, 1}}},
    /* turn     */ {{".... ...." ".KK. .y.." ".KK. ...." ".... ....", 4}, {},                      {curl, 2, {1, 1}}, 1},
    /* push     */ {{".... ...." ".BB. .p.." ".BB. ...." ".... ....", 4}, CellMove{{1, 1}, left},  {loaf, 0, {1, 1}}},
    /* overhang */ {{".... ...." ".... ...." "TTT. ...." ".... ....", 4}, {},                      {stretch, 0, {0, 2}}},
};

// Returns the stars for a solution, at least one. `overhang` is the number of the Fip's cells outside its holder.
constexpr int stars_for(const Level& level, int moves, int overhang) {
    if (overhang > level.max_overhang) return 1;
    return moves <= level.par_moves() + 1 ? 3 : 2;
}
constexpr int biscuits_for(int level_index, int stars) { return 4 + level_index + 5 * stars; }

}  // namespace tuft::du_r_uruz
