// PuzzleRun: a level that is solved by moves on a board, without a clock. Moves can be taken back, fewer of them give more stars, and the
// built-in player's finger follows a plan. Its display and buttons: games/common/puzzle.h.
#pragma once
#include <span>
#include <vector>

#include "rules/minigame/board_moves.h"
#include "rules/minigame/burst.h"
#include "rules/minigame/run.h"

namespace tuft {

class PuzzleRun : public Run {
public:
    static constexpr double BUTTON_R = 27;  // undo and reset

    PuzzleRun(const RunSettings& settings, const GameOptions& options, int level_count, const BoardLayout& layout);

    const BoardLayout layout;                    // the board on the stage
    double undo_flash = 0, reset_flash = 0;

    virtual int move_count() const = 0;   // made and not taken back
    virtual int stars_now() const = 0;    // what so many are worth
    virtual bool is_decided() const = 0;  // no move changes anything any more
    // Answers whether it was a move.
    virtual bool do_move(const BoardMove& move) = 0;
    // The move that a finger on a cell makes; nothing where there is nothing to move.
    virtual std::optional<BoardMove> move_at(const CellMove& move) const = 0;
    // Does what the solver finds, move by move.
    virtual void solve_now() = 0;
    bool can_undo() const { return phase == Phase::play && !is_decided() && move_count() > 0; }
    void undo();
    void reset();
    virtual Vec2 undo_button() const = 0;
    Vec2 reset_button() const { return {settings.stage.w - undo_button().x, undo_button().y}; }
    // How far the screen reaches below the stage, as far as that matters.
    double room_below_stage() const { return std::min(fit.view.bottom() - settings.stage.h, 160.0); }

    void win_now() override {
        skip_intro();
        solve_now();
    }
    int quit_biscuits() const override { return move_count() ? 2 : 0; }

protected:
    // Takes back the last `count` moves: 1 to move_count().
    virtual void take_back(int count) = 0;
    // Answers whether the press was for undo or reset.
    bool press_buttons(Vec2 at);
    // The finger that holds a thing has moved: the thing follows, or bumps against what is in its way.
    void push_thing(PushingFinger& finger, int id, BlockedMove& blocked_move);

    void emit_burst(const Burst& what, Vec2 at, int count) { what.emit(effects, at, count, visual_random); }

    void update_always(double dt) override;
    bool press_key(std::string_view name, bool repeat) override;

    // ---- the built-in player's plan, one thing after the other
    void plan_wait(double seconds) { planned_ += seconds; }
    void plan_pages(int pages, double seconds);
    void plan_tap(Vec2 at);
    void plan_drag(Vec2 from, Vec2 to, int steps, double seconds_each);
    void plan_moves(std::span<const CellMove> moves);
    void update_bot(double dt) override;

private:
    struct PlannedTouch {
        double at;
        TouchPhase what;
        Vec2 where;
    };
    std::vector<PlannedTouch> plan_;
    size_t plan_at_ = 0;
    double plan_t_ = 0, planned_ = 0;
};

}  // namespace tuft
