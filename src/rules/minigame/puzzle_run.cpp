/*
 * Gives puzzles their shared controls: undo and reset, dragging things cell by cell, and a
 * scripted player. Buttons and keys both lead to undo() or reset(), which leave the board to the
 * derived class's take_back(). The plan_ functions queue timed touches, and update_bot() sends
 * them through touch(), so the scripted player uses the same path as a person.
 */
#include "rules/minigame/puzzle_run.h"

namespace tuft {

static constexpr double FLASH_SECONDS = 0.3;
static constexpr double BUTTON_MARGIN = 12;  // a press up to this many units beside a button still hits it

PuzzleRun::PuzzleRun(const RunSettings& settings, const GameOptions& options, int level_count, const BoardLayout& board)
    : Run(settings, options, level_count), layout(board) {}

// ---- undo and reset

void PuzzleRun::undo() {
    if (!can_undo()) return;
    take_back(1);
    undo_flash = FLASH_SECONDS;
    play_sound("pick");
}

void PuzzleRun::reset() {
    if (!can_undo()) return;
    take_back(move_count());
    reset_flash = FLASH_SECONDS;
    play_sound("pick");
}

// Reports a hit even when nothing can be undone. The reach is 27 + 12 = 39 units from a button's
// centre.
bool PuzzleRun::press_buttons(Vec2 at) {
    if (distance(at, undo_button()) < BUTTON_R + BUTTON_MARGIN) {
        undo();
        return true;
    }
    if (distance(at, reset_button()) < BUTTON_R + BUTTON_MARGIN) {
        reset();
        return true;
    }
    return false;
}

bool PuzzleRun::press_key(std::string_view name, bool repeat) {
    // Holding a key down undoes one move only, since its repeats are refused.
    if (phase != Phase::play || repeat) return false;
    if (name == "z" || name == "Z" || name == "Backspace") undo();
    else if (name == "r" || name == "R") reset();
    else return false;
    return true;
}

void PuzzleRun::update_always(double dt) {
    undo_flash = std::max(0.0, undo_flash - dt);
    reset_flash = std::max(0.0, reset_flash - dt);
}

// ---- dragging

void PuzzleRun::push_thing(PushingFinger& finger, int id, BlockedMove& blocked_move) {
    const std::optional<Direction> direction = finger.push_direction(layout.cell_size);
    if (!direction) return;
    // do_move() both tests and makes the move, so its result alone decides between a push and a
    // bump.
    if (do_move({.id = id, .push = *direction})) {
        finger.note_push(*direction, layout.cell_size);
    } else if (finger.note_refusal(*direction)) {
        blocked_move.bump(*direction);
        play_sound("bump");
    }
}

// ---- the built-in player

void PuzzleRun::plan_pages(int pages, double seconds_each) {
    for (int i = 0; i < pages; i++) {
        plan_wait(seconds_each);
        plan_tap({200, 500});
    }
}

void PuzzleRun::plan_tap(Vec2 at) {
    plan_.push_back({plan_end_, TouchPhase::down, at});
    plan_.push_back({plan_end_ + 0.1, TouchPhase::up, at});
}

void PuzzleRun::plan_drag(Vec2 from, Vec2 to, int steps, double seconds_per_step) {
    plan_.push_back({plan_end_, TouchPhase::down, from});
    for (int i = 1; i <= steps; i++) {
        // The cast keeps the fraction: with 6 steps, the third lies halfway, and the last lands on
        // `to`.
        const Vec2 at = from + (to - from) * (double(i) / steps);
        plan_.push_back({plan_end_ + seconds_per_step * i, TouchPhase::move, at});
    }
    plan_.push_back({plan_end_ + seconds_per_step * steps + 0.1, TouchPhase::up, to});
}

void PuzzleRun::plan_moves(std::span<const CellMove> moves) {
    for (const CellMove& move : moves) {
        const Vec2 from = layout.to_stage(cell_centre(move.at));
        if (move.push) plan_drag(from, from + unit_vector(*move.push) * layout.cell_size, 6, 0.05);
        else plan_tap(from);
        // Taps and drags don't advance plan_end_, so this wait includes the gesture. A drag lifts
        // after 6 * 0.05 + 0.1 = 0.4 seconds, leaving 0.7 before the next move.
        plan_wait(1.1);
    }
}

void PuzzleRun::update_bot(double dt) {
    constexpr int FINGER = 9;
    plan_t_ += dt;
    // Sends every touch that is due, stopping at the first later one, so plan_ must be in time
    // order.
    while (next_touch_ < plan_.size() && plan_[next_touch_].time <= plan_t_) {
        const PlannedTouch& next = plan_[next_touch_];
        touch(next.what, {FINGER, next.at});
        next_touch_++;
    }
}

}  // namespace tuft
