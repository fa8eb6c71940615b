// The rules of the mini-game "sunbeam". Sunlight falls into a room. The player turns mirrors and pushes furniture until
// the light reaches every cushion and seedling on the board. Then the Fip naps on its cushion in the sun. There is no
// time limit, and a level can't be lost. Fewer moves earn more stars.
//
// The board and its moves are in board.h, and the light is in light.h. SunbeamRun is a level while it is played.
#pragma once
#include <optional>
#include <vector>

#include "games/sunbeam/levels.h"
#include "games/sunbeam/light.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/puzzle_run.h"

namespace tuft::sunbeam {

// Seconds from the start of the closing scene, in which the Fip falls asleep, until the banner with the stars appears.
inline constexpr double BANNER_AFTER = 3;

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 730, .share_above = 0.62, .hud_gap = 0, .hud_min_y = -220},
    .background = "#FFF1C9",
    .max_frame_seconds = 0.1,
    .driver_steps_in_pause = false,
    .opening = RunSettings::Opening::pages,
    .intro_seconds = 0,
    .intro_press_after = 0.35,
    .end_card_after = BANNER_AFTER,
    .result_after = BANNER_AFTER + 7,
    .end_tap_after = BANNER_AFTER + 1.6,
    .seconds_after_result = 2,
    .quit_mode = RunSettings::QuitMode::pause_overlay,
    .quit_button = {36, 36},
    .quit_button_reach = 36,
    .overlay_buttons_y = 360,
    .continue_sound = "pick",
    .multi_touch = RunSettings::MultiTouch::all,
    .purr_fade = 0.8,
};

// The board's place on the stage.
inline constexpr double BOARD_X = 26, BOARD_Y = 200, CELL_SIZE = 58;
inline constexpr BoardLayout BOARD_LAYOUT = {{BOARD_X, BOARD_Y}, CELL_SIZE, 6, 8};
// Returns the centre of a cell, in stage units.
constexpr Vec2 centre_on_stage(Cell cell) { return BOARD_LAYOUT.to_stage(cell_centre(cell)); }

// Returns the angle of a mirror or prism, in radians: π/4 if it stands like "\", −π/4 if it stands like "/".
constexpr double pane_angle(const Thing& thing) { return thing.is_backslash ? PI / 4 : -PI / 4; }

// How a thing is drawn after a move. The board changes at once, and then the thing glides or turns to its new place.
struct ThingMotion {
    Vec2 at;                  // where the thing is drawn now, in cells; equal to Thing::at when it is at rest
    double target_angle = 0;  // angle to which a mirror or prism turns, in radians; each tap adds a quarter turn
    double angle = 0;         // angle at which the mirror or prism is drawn now, in radians
    BlockedMove blocked_move = {};
    double sway = 0;          // angle by which a push makes a plant's leaves lean, in radians
};

// The Fip that waits on its cushion for the sun.
struct Fip {
    static constexpr double GROOM_SECONDS = 2.4, YAWN_SECONDS = 1.4;
    // What the Fip does now and then while it waits.
    enum class IdleAction : uint8_t { none, groom, yawn };

    FipTurn turn = {.dir = -1, .from_facing = -1};
    double since_turn = 9;  // seconds since the Fip last turned round
    FipBlink blink;
    double squash = 0;              // how much the Fip is squashed after the player stroked it, 0 to 1
    double happy_seconds_left = 0;  // seconds until the Fip stops looking happy
    IdleAction idle_action = IdleAction::none;
    double idle_action_t = 0;      // seconds since the current or last idle action began
    double until_idle_action = 0;  // seconds until the next idle action; only counts down between two of them
};

class SunbeamRun : public PuzzleRun {
public:
    explicit SunbeamRun(const GameOptions& options);

    const Level& level;
    Board board;
    std::vector<ThingMotion> motions;     // one for each thing on the board
    size_t fip_target = 0;                // index of the target on which the Fip sits
    Light light;                          // the complete light; `light_reach` says how much of it is visible
    double light_reach = 0;               // how far the light has spread from the sun, in cells along its path
    std::optional<double> solved_at;      // time of the move that solved the puzzle, on the clock Run::t
    Fip fip;
    std::vector<double> seedling_growth;  // for each target, how far its seedling has grown, 0 to 1; 0 for a cushion
    bool shows_tap_hint;                  // whether a hand shows the first move; only in the first level

    int move_count() const override { return int(history_.size()); }
    int stars_now() const override { return stars_for(level.par_moves(), move_count()); }
    bool is_decided() const override { return solved_at.has_value(); }
    std::optional<Ending> decided_ending() const override;
    // Whether the light has spread to the end of its path. After each move, that takes a moment.
    bool has_light_spread() const { return light_reach >= light.length(); }
    // Whether a finger holds this thing to push it.
    bool is_held(int id) const;
    // Returns the centre of the Fip's cushion, in stage units.
    Vec2 fip_cushion() const { return centre_on_stage(board.targets[fip_target].at); }
    Vec2 undo_button() const override { return {62, 698 + room_below_stage()}; }

    bool do_move(const BoardMove& move) override;
    std::optional<BoardMove> move_at(const CellMove& move) const override { return move_by_cell(board, move); }
    void solve_now() override;

    // During the closing scene, returns "nap" until the banner appears, then "end", and "done" once the host has the
    // result.
    std::string_view phase_name() const override;
    double purr_volume() const override;

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    void take_back(int count) override;

private:
    // A move that can be undone.
    struct PastMove {
        int id;               // id of the moved thing
        Thing before;         // the thing before the move
        double target_angle;  // value of ThingMotion::target_angle before the move
    };
    // A finger that came down on the board.
    struct BoardFinger {
        int finger;                      // number of the finger: StageTouch::finger
        PushingFinger pushing;
        std::optional<Cell> cell;        // the cell on which the finger came down; empty if that was beside the board
        int thing = NO_THING;            // id of the thing on which the finger came down
        bool has_shown_refusal = false;  // whether the thing has already shown that it can't be pushed
    };

    bool accepts_moves() const { return phase == Phase::play && !solved_at; }
    int thing_under(Vec2 point) const;
    bool is_touched(int id) const;
    std::vector<BoardFinger>::iterator find_board_finger(const StageTouch& touch);
    void tap(const BoardFinger& finger);
    void stroke_fip();

    void update_light();
    void update_motions(double dt);
    void update_fip(double dt);
    void update_seedlings(double dt);
    void watch_light();
    void update_idle_action(double dt);
    void begin_nap();
    void update_snores(double dt);

    std::vector<PastMove> history_;
    std::vector<BoardFinger> fingers_;
};

}  // namespace tuft::sunbeam
