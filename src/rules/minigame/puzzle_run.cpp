#include "rules/minigame/puzzle_run.h"

namespace tuft {

static constexpr double FLASH = 0.3;
static constexpr double REACH = 12;  // how far around a button a press still counts

PuzzleRun::PuzzleRun(const RunSettings& settings, const GameOptions& options, int level_count, const BoardLayout& board)
    : Run(settings, options, level_count), layout(board) {}

void PuzzleRun::undo() {
    if (!can_undo()) return;
    take_back(1);
    undo_flash = FLASH;
    play_sound("pick");
}

void PuzzleRun::reset() {
    if (!can_undo()) return;
    take_back(move_count());
    reset_flash = FLASH;
    play_sound("pick");
}

bool PuzzleRun::press_buttons(Vec2 at) {
    if (distance(at, undo_button()) < BUTTON_R + REACH) {
        undo();
        return true;
    }
    if (distance(at, reset_button()) < BUTTON_R + REACH) {
        reset();
        return true;
    }
    return false;
}

void PuzzleRun::push_thing(PushingFinger& finger, int id, BlockedMove& blocked_move) {
    const std::optional<Direction> way = finger.push_direction(layout.cell_size);
    if (!way) return;
    if (do_move({id, *way})) {
        finger.note_push(*way, layout.cell_size);
    } else if (finger.note_refusal(*way)) {
        blocked_move.bump(*way);
        play_sound("bump");
    }
}

void PuzzleRun::update_always(double dt) {
    undo_flash = std::max(0.0, undo_flash - dt);
    reset_flash = std::max(0.0, reset_flash - dt);
}

bool PuzzleRun::press_key(std::string_view name, bool repeat) {
    if (phase != Phase::play || repeat) return false;
    if (name == "z" || name == "Z" || name == "Backspace") undo();
    else if (name == "r" || name == "R") reset();
    else return false;
    return true;
}

// ---- the built-in player

void PuzzleRun::plan_pages(int pages, double seconds) {
    while (pages-- > 0) {
        plan_wait(seconds);
        plan_tap({200, 500});
    }
}

void PuzzleRun::plan_tap(Vec2 at) {
    plan_.push_back({planned_, TouchPhase::down, at});
    plan_.push_back({planned_ + 0.1, TouchPhase::up, at});
}

void PuzzleRun::plan_drag(Vec2 from, Vec2 to, int steps, double seconds_each) {
    plan_.push_back({planned_, TouchPhase::down, from});
    for (int i = 1; i <= steps; i++) plan_.push_back({planned_ + seconds_each * i, TouchPhase::move, from + (to - from) * (double(i) / steps)});
    plan_.push_back({planned_ + seconds_each * steps + 0.1, TouchPhase::up, to});
}

void PuzzleRun::plan_moves(std::span<const CellMove> moves) {
    for (const CellMove& move : moves) {
        const Vec2 from = layout.to_stage(cell_centre(move.at));
        if (move.push) plan_drag(from, from + unit_vector(*move.push) * layout.cell_size, 6, 0.05);
        else plan_tap(from);
        plan_wait(1.1);
    }
}

void PuzzleRun::update_bot(double dt) {
    constexpr int FINGER = 9;
    plan_t_ += dt;
    for (; plan_at_ < plan_.size() && plan_[plan_at_].at <= plan_t_; plan_at_++) touch(plan_[plan_at_].what, {FINGER, plan_[plan_at_].where});
}

}  // namespace tuft
