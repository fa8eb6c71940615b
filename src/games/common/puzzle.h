// What the pictures of all puzzles have alike (rules/minigame/puzzle_run.h): what a level is worth so far, the buttons that take moves back,
// and the hand that shows how it is played.
#pragma once
#include <functional>

#include "art/shading.h"
#include "rules/minigame/puzzle_run.h"
#include "sound/sound_table.h"

namespace tuft {

class Game;

// A card with three stars, lit while the moves are worth them, and the count of moves; a dot for each level beside it.
struct PuzzleDisplay {
    std::function<void(Ctx&, Vec2 at, double r, bool lit)> draw_mark = {};  // stars where not given
    double mark_radius = 12;
};
void draw_puzzle_display(Ctx& c, const PuzzleRun& run, const PuzzleDisplay& look = {});

// Undo and reset: pale unless enabled, and gone once the level has ended.
void draw_undo_buttons(Ctx& c, const PuzzleRun& run, bool enabled);

// Four notes up, each with its octave above it: it is solved.
struct SolvedChime {
    double note_spacing_ms;
    double seconds, volume, octave_seconds, octave_volume;
};
std::vector<SoundStep> solved_chime(const SolvedChime& how);

// What an outside driver asks of every puzzle: cell [x, y], undo_button and reset_button tell where to touch; dbg_move
// makes one move, ["p", x, y, "U"] or a tap [`tap`, x, y]; dbg_finish_now solves it.
void add_puzzle_operations(Game& game, PuzzleRun& run, std::string_view tap);

// A lesson plays over and over, t seconds long so far: a hand comes to the place of its move, makes it from `begins_at` to `ends_at`, and goes.
struct LessonMove {
    double begins_at = 1.1, ends_at = 1.5;

    double progress(double t) const { return smoothstep((t - begins_at) / (ends_at - begins_at)); }
    bool is_running(double t) const { return t >= begins_at && t < ends_at; }
};
void draw_lesson_tap(Ctx& c, const LessonMove& move, Vec2 at, double t);
// On a board, at the thing that it taps or pushes.
void draw_lesson_hand(Ctx& c, const LessonMove& move, const BoardLayout& layout, const CellMove& act, double t);
// It worked.
void draw_lesson_tick(Ctx& c);

// In the first level, until the first move: a ring that swells and fades shows what to tap, and a hand taps it.
// `hand` is the place for draw_finger().
void draw_tap_hint(Ctx& c, Vec2 at, double r, Vec2 hand, double t);

}  // namespace tuft
