// PuzzleRun is the base class for the rules of puzzles: levels in which the player makes moves on a board, without time
// pressure. Moves can be undone, and a solution with fewer moves earns more stars.
//
// games/common/puzzle.h draws the display and the buttons of puzzles.
#pragma once
#include <span>
#include <vector>

#include "rules/minigame/board_moves.h"
#include "rules/minigame/burst.h"
#include "rules/minigame/run.h"

namespace tuft {

class PuzzleRun : public Run {
public:
    static constexpr double BUTTON_R = 27;  // radius of the buttons for undo and reset

    PuzzleRun(const RunSettings& settings, const GameOptions& options, int level_count, const BoardLayout& layout);

    const BoardLayout layout;  // the board's place on the stage
    // Seconds until the buttons for undo and reset return to their normal size after a press.
    double undo_flash = 0, reset_flash = 0;

    // ---- what a puzzle defines ----
    // Returns the number of moves that were made and not undone.
    virtual int move_count() const = 0;
    // Returns how many stars a solution with the moves so far would earn.
    virtual int stars_now() const = 0;
    // Returns whether the level is decided: the puzzle is solved, or the board can't be changed for another reason.
    virtual bool is_decided() const = 0;
    // Makes a move. Returns false if it isn't possible.
    virtual bool do_move(const BoardMove& move) = 0;
    // Converts a move on a cell to a move of the thing that is there. Returns nullopt if nothing there can be moved.
    virtual std::optional<BoardMove> move_at(const CellMove& move) const = 0;
    // Solves the puzzle from its present position, by making all the moves that this takes.
    virtual void solve_now() = 0;
    // Returns the centre of the undo button, in stage units.
    virtual Vec2 undo_button() const = 0;

    bool can_undo() const { return phase == Phase::play && !is_decided() && move_count() > 0; }
    // Undoes the last move. Does nothing unless can_undo().
    void undo();
    // Undoes all moves. Does nothing unless can_undo().
    void reset();
    // Returns the centre of the reset button, which mirrors the undo button on the other side of the stage.
    Vec2 reset_button() const { return {settings.stage.w - undo_button().x, undo_button().y}; }
    // Returns how far the screen extends below the stage, up to 160 units.
    double room_below_stage() const { return std::min(fit.view.bottom() - settings.stage.h, 160.0); }

    void win_now() override {
        skip_intro();
        solve_now();
    }
    int quit_biscuits() const override { return move_count() ? 2 : 0; }

protected:
    // Takes back the last `count` moves, from 1 to all of them.
    virtual void take_back(int count) = 0;

    // ---- what a puzzle's rules can use ----
    // Handles a press on the undo or reset button. Returns false if the press hits neither.
    bool press_buttons(Vec2 at);
    // Moves the thing `id` after the finger that drags it has moved. If something is in the way, `blocked_move` makes
    // the thing bump against it.
    void push_thing(PushingFinger& finger, int id, BlockedMove& blocked_move);
    void emit_burst(const Burst& what, Vec2 at, int count) { what.emit(effects, at, count, visual_random); }

    void update_always(double dt) override;
    bool press_key(std::string_view name, bool repeat) override;

    // ---- the built-in player ----
    // These functions add touches to the plan that the built-in player carries out. Each begins where the one before it
    // ends.
    void plan_wait(double seconds) { plan_end_ += seconds; }
    // Plans the taps that turn the opening's pages, each after `seconds_each` for reading.
    void plan_pages(int pages, double seconds_each);
    void plan_tap(Vec2 at);
    void plan_drag(Vec2 from, Vec2 to, int steps, double seconds_per_step);
    void plan_moves(std::span<const CellMove> moves);
    void update_bot(double dt) override;

private:
    struct PlannedTouch {
        double time;
        TouchPhase what;
        Vec2 at;
    };
    std::vector<PlannedTouch> plan_;
    size_t next_touch_ = 0;  // index into `plan_`
    double plan_t_ = 0;      // seconds for which the built-in player has played
    double plan_end_ = 0;    // time at which the last touch in `plan_` ends, in seconds of play
};

}  // namespace tuft
