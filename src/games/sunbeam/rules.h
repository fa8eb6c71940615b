// Ruzedor: sunlight falls through a room, bends at mirrors and loses its strength under leaves. The player turns panes and pushes furniture
// until it warms the cushion, and the Fip naps in it. There is no clock to beat and no way to lose: fewer moves give more stars.
#pragma once
#include <optional>
#include <vector>

#include "games/sunbeam/levels.h"
#include "games/sunbeam/light.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/puzzle_run.h"

namespace tuft::sunbeam {

// The level ends with the nap: its seconds are end_t. The card comes up when the Fip has rolled over.
inline constexpr double NAP = 3;

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 730, .share_above = 0.62, .hud_gap = 0, .hud_min_y = -220},
    .background = "#FFF1C9",
    .max_frame_seconds = 0.1, .driver_steps_in_pause = false,
    .opening = RunSettings::Opening::pages, .intro_seconds = 0, .intro_press_after = 0.35,
    .end_card_after = NAP, .result_after = NAP + 7, .end_tap_after = NAP + 1.6, .seconds_after_result = 2,
    .quit_mode = RunSettings::QuitMode::pause_overlay, .quit_button = {36, 36}, .quit_button_reach = 36, .overlay_buttons_y = 360, .continue_sound = "pick",
    .multi_touch = RunSettings::MultiTouch::all,
    .purr_fade = 0.8,
};

// The board on the stage.
inline constexpr double BOARD_X = 26, BOARD_Y = 200, CELL_SIZE = 58;
inline constexpr BoardLayout BOARD_LAYOUT = {{BOARD_X, BOARD_Y}, CELL_SIZE, 6, 8};
constexpr Vec2 cell_px(Cell cell) { return BOARD_LAYOUT.to_stage(cell_centre(cell)); }

// How a thing moves on the screen: it glides after the board.
struct Moving {
    Vec2 at;              // in cells
    double ang = 0;       // a pane's angle, in radians; it goes on turning the same way, a quarter with each tap
    double va = 0;        // the angle it has reached
    BlockedMove blocked_move = {};
    double sway = 0;      // leaves lean away from a push
};

// The Fip that waits on its cushion.
struct Fip {
    static constexpr double GROOM_SECONDS = 2.4, YAWN_SECONDS = 1.4;
    enum class Idle : uint8_t { none, groom, yawn };

    FipTurn turn = {.dir = -1, .from_facing = -1};
    double turned = 9;    // seconds since it last turned
    FipBlink blink;
    double squash = 0, happy_left = 0;
    Idle idle = Idle::none;
    double idle_t = 0;    // seconds of what it does
    double until_idle = 0;
};

class SunbeamRun : public PuzzleRun {
public:
    explicit SunbeamRun(const GameOptions& options);

    const Level& level;
    BeamBoard board;
    std::vector<Moving> moving;       // one for each thing of the board
    size_t nap = 0;                   // the target on which the Fip sits
    BeamTrace light;
    double prog = 0;                  // how far from its sun the light has grown so far, in cells
    std::optional<double> solved_at;  // when the solving move was made, by the run's clock
    Fip fip;
    std::vector<double> grown;        // of each target: how far a seedling has grown, 0 to 1
    bool tutorial;                    // the first level shows what a tap does, until the first move

    int move_count() const override { return int(history_.size()); }
    int stars_now() const override { return stars_for(level.par_moves(), move_count()); }
    bool is_decided() const override { return solved_at.has_value(); }
    std::optional<Ending> decided_ending() const override;
    bool fully_grown() const { return prog >= light.length(); }
    bool held(int id) const;       // a finger has it
    Vec2 nap_px() const { return cell_px(board.targets[nap].at); }
    Vec2 undo_button() const override { return {62, 698 + room_below_stage()}; }

    bool do_move(const BoardMove& move) override;
    std::optional<BoardMove> move_at(const CellMove& move) const override { return move_by_cell(board, move); }
    void solve_now() override;

    std::string_view phase_name() const override;
    double purr_volume() const override {
        const bool naps = phase == Phase::end && !ending->quit && end_t > 2 && !has_reported();
        return naps ? 0.4 : 0;
    }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    void take_back(int count) override;

private:
    struct Done {
        int id;
        BeamObject before;
        double ang;
    };
    // A finger on the board, and the thing under it.
    struct Drag {
        int finger;
        PushingFinger hand;
        std::optional<Cell> cell;
        int id = -1;
        bool refused = false;  // it has been dragged, and can't move
    };

    int pick(Vec2 at) const;
    void retrace();
    void begin_nap();
    void grow_seeds(double dt);
    void look_around(double dt);
    void stroke();  // the Fip likes it

    std::vector<Done> history_;
    std::vector<Drag> drags_;
};

}  // namespace tuft::sunbeam
