// Drawing code that all puzzles share: a display of the moves and the stars, buttons for undo and reset, and a hand
// that shows how to play. The rules of a puzzle are a PuzzleRun (rules/minigame/puzzle_run.h).
#pragma once
#include <functional>

#include "art/shading.h"
#include "rules/minigame/puzzle_run.h"
#include "sound/sound_table.h"

namespace tuft {

class Game;

// ---- display and buttons ----

// The display of a puzzle: a card with three stars and the number of moves, and beside it a dot for each level. The lit
// stars are those that a solution with these moves would earn.
struct PuzzleDisplay {
    // Draws one of the three marks that show the stars. If empty, the marks are stars.
    std::function<void(Ctx&, Vec2 at, double r, bool lit)> draw_mark = {};
    double mark_radius = 12;
};
void draw_puzzle_display(Ctx& c, const PuzzleRun& run, const PuzzleDisplay& look = {});

// Draws the buttons for undo and reset. They are pale if they aren't `enabled`. Draws nothing once the level has ended.
void draw_undo_buttons(Ctx& c, const PuzzleRun& run, bool enabled);

// Draws a hint for the first move of the first level: a hand that taps, and a ring around `at` that grows and fades
// again and again. `hand` is the position for draw_finger(), and `t` is in seconds.
void draw_tap_hint(Ctx& c, Vec2 at, double r, Vec2 hand, double t);

// ---- the sound of a solved puzzle ----

// Settings for the sound of a solved puzzle: four rising notes, each together with a note an octave higher.
struct SolvedChime {
    double note_spacing_ms;                // time from one note to the next
    double seconds, volume;                // length and volume of each of the four notes
    double octave_seconds, octave_volume;  // length and volume of each of the higher notes
};
std::vector<SoundStep> solved_chime(const SolvedChime& how);

// ---- lessons ----

// The timing of a lesson in the opening. Each lesson demonstrates one move: a hand appears, makes the move, and leaves.
struct LessonTiming {
    double begins_at = 1.1, ends_at = 1.5;  // when the move begins and ends, in seconds since the lesson began

    // Returns how much of the move is done after `t` seconds, 0 to 1.
    double progress(double t) const { return smoothstep((t - begins_at) / (ends_at - begins_at)); }
    bool is_running(double t) const { return t >= begins_at && t < ends_at; }
};
// Draws a hand that taps at a point of the stage.
void draw_lesson_tap(Ctx& c, const LessonTiming& timing, Vec2 at, double t);
// Draws a hand that makes a move on a board: a tap on a cell, or a push to the next cell.
void draw_lesson_hand(Ctx& c, const LessonTiming& timing, const BoardLayout& layout, const CellMove& move, double t);
// Draws a tick, which shows that the lesson's move has worked.
void draw_lesson_tick(Ctx& c);

// ---- for a program that drives the game ----

// Adds the operations that every puzzle has. `tap` is the word for a tap in `dbg_move`; each game has its own:
//   cell [x, y]   undo_button   reset_button    return where to touch these, in view units
//   dbg_move ["p", x, y, "U"]                   pushes the thing on a cell up; D, L and R: down, left and right
//   dbg_move [tap, x, y]                        taps the thing on a cell
//   dbg_finish_now                              solves the puzzle
void add_puzzle_operations(Game& game, PuzzleRun& run, std::string_view tap);

}  // namespace tuft
