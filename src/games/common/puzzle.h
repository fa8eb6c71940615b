// What the pictures of all puzzles have in common: a display of the moves and what they are worth, buttons for undo and
// reset, and a hand that shows how to play. Their rules are a PuzzleRun (rules/minigame/puzzle_run.h).
#pragma once
#include <functional>

#include "art/shading.h"
#include "rules/minigame/puzzle_run.h"
#include "sound/sound_table.h"

namespace tuft {

class Game;

// ---- display and buttons ----

// A card with three stars, of which those are lit that the moves so far are worth, and the number of moves. Beside it
// is a dot for each level.
struct PuzzleDisplay {
    std::function<void(Ctx&, Vec2 at, double r, bool lit)> draw_mark = {};  // draws one of three marks; if empty: stars
    double mark_radius = 12;
};
void draw_puzzle_display(Ctx& c, const PuzzleRun& run, const PuzzleDisplay& look = {});

// Draws the buttons for undo and reset, pale unless `enabled`. Draws nothing once the level has ended.
void draw_undo_buttons(Ctx& c, const PuzzleRun& run, bool enabled);

// Draws a hint for the first move of the first level: a ring around `at` that grows and fades again and again, and a
// hand that taps. `hand` is the position for draw_finger().
void draw_tap_hint(Ctx& c, Vec2 at, double r, Vec2 hand, double t);

// ---- the sound of a solved puzzle ----

// Four rising notes, each with a softer one an octave above it.
struct SolvedChime {
    double note_spacing_ms;
    double seconds, volume;                // for the four notes
    double octave_seconds, octave_volume;  // for their octaves
};
std::vector<SoundStep> solved_chime(const SolvedChime& how);

// ---- lessons ----

// A lesson of the opening shows one move again and again: a hand comes, makes the move, and leaves.
struct LessonMove {
    double begins_at = 1.1, ends_at = 1.5;  // seconds since the lesson began

    // Returns how much of the move is done after `t` seconds, 0 to 1.
    double progress(double t) const { return smoothstep((t - begins_at) / (ends_at - begins_at)); }
    bool is_running(double t) const { return t >= begins_at && t < ends_at; }
};
// Draws a hand that taps at a point of the stage.
void draw_lesson_tap(Ctx& c, const LessonMove& move, Vec2 at, double t);
// Draws a hand that makes the move `act` on a board: a tap, or a push by one cell.
void draw_lesson_hand(Ctx& c, const LessonMove& move, const BoardLayout& layout, const CellMove& act, double t);
// Draws a tick, when the lesson's move has worked.
void draw_lesson_tick(Ctx& c);

// ---- for an outside driver ----

// Adds the operations that every puzzle has:
//   cell [x, y]   undo_button   reset_button    where to touch these
//   dbg_move ["p", x, y, "U"]                   pushes the thing on a cell up; D, L and R: down, left and right
//   dbg_move [tap, x, y]                        taps the thing on a cell; each game chooses its own word for `tap`
//   dbg_finish_now                              solves the puzzle
void add_puzzle_operations(Game& game, PuzzleRun& run, std::string_view tap);

}  // namespace tuft
