// Du R Uruz: the Fip is a liquid. The player makes room in a box, chooses a pose, turns it, and pours the Fip in. There is no clock to beat and no
// way to lose: who fits with few moves gets more stars.
#pragma once
#include <optional>
#include <vector>

#include "games/du_r_uruz/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/puzzle_run.h"

namespace tuft::du_r_uruz {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 730, .share_above = 0.55, .hud_gap = 0, .hud_min_y = -220},
    .max_frame_seconds = 0.1, .driver_steps_in_pause = false,
    .opening = RunSettings::Opening::pages, .intro_seconds = 0, .intro_press_after = 0.35,
    .result_after = 7, .end_tap_after = 1.6, .seconds_after_result = 2,
    .quit_mode = RunSettings::QuitMode::pause_overlay, .quit_button = {36, 36}, .quit_button_reach = 36, .overlay_buttons_y = 360, .continue_sound = "pick",
    .multi_touch = RunSettings::MultiTouch::newest_unless_holding,
    .purr_fade = 0.8,
};

// The board on the stage.
inline constexpr double BOARD_X = 32, BOARD_Y = 206, CELL_SIZE = 56;
inline constexpr BoardLayout BOARD_LAYOUT = {{BOARD_X, BOARD_Y}, CELL_SIZE, 6, 6};

inline constexpr double LIFT = 66;         // the Fip is carried so high above the finger that it stays in sight
inline constexpr double POSE_R = 29;       // the buttons of its poses
inline constexpr Vec2 DOCK = {190, 84};    // the mat on which it waits

// How a thing moves on the screen: it glides after the board.
struct Moving {
    static constexpr double OPENING_SECONDS = 1 / 3.0;

    Vec2 off;            // from its place, in units
    BlockedMove blocked_move = {};
    double flap = 1;     // how far a box has opened
    double bounce = 0;   // 1 as the Fip lands in it; it swings to rest
};
std::vector<Moving> all_still(const Board& board);

inline constexpr Colour SWEAT = "#8CCBEE";  // of who hangs over

// The Fip on its way to a seat and in it. The level ends when it has settled.
struct Sitting {
    static constexpr double HOP = 0.36, SETTLED = 2.6;

    Seat seat;
    Vec2 from;     // where the middle of its form hops off
    double t = 0;
};

class PourRun : public PuzzleRun {
public:
    explicit PourRun(const GameOptions& options);

    const Level& level;
    Board board;
    std::vector<Moving> moving;       // one for each thing of the board
    Pose pose;
    int turns = 0;
    const Form& form() const { return form_of(pose, turns); }

    // The Fip under the finger, off its mat.
    struct Carried {
        Vec2 middle;                  // of its form
        Cell at;                      // where it would lie
        std::optional<Seat> seat;     // if it fits there
        double t = 0;                 // seconds since it was taken up
    };
    std::optional<Carried> carried;
    struct FlyingBack {
        static constexpr double SECONDS = 0.3125;
        Vec2 from;
        double t = 0;
    };
    std::optional<FlyingBack> back;
    std::optional<Sitting> sitting;
    bool touched() const { return finger_.has_value(); }  // something is under the finger
    bool fip_touched() const { return finger_ && held_ == FIP; }
    bool home() const { return !carried && !back && !sitting; }

    FipBlink blink;
    double turned = 9;            // seconds since it last changed its form
    std::optional<Pose> pressed;  // the pose button that was pressed
    bool tutorial;                // the first level shows what a tap does, until the first move

    int move_count() const override { return int(history_.size()); }
    int stars_now() const override { return stars_for(level, move_count(), 0); }
    bool is_decided() const override { return sitting.has_value(); }
    std::optional<Ending> decided_ending() const override;
    bool good_fit(const Seat& seat) const { return seat.over <= level.max_over; }
    // What is pushed about by the finger; −1: nothing.
    int held_thing() const { return finger_ && held_ >= 0 && board.things[size_t(held_)].push ? held_ : -1; }

    // The buttons stand a little lower on a tall screen.
    Vec2 pose_button(size_t i) const { return {200 + (double(i) - (double(level.poses.size()) - 1) / 2) * 72, 598 + lower()}; }
    Vec2 dock() const { return {200, 678 + lower()}; }
    Vec2 undo_button() const override { return {46, 678 + lower()}; }
    // Where a finger has to let go to bring the Fip there.
    static Vec2 drop_point(const Form& form, Cell at) {
        return BOARD_LAYOUT.to_stage(to_vec(at) + form.middle()) + Vec2{0, LIFT};
    }

    bool do_move(const BoardMove& move) override;
    std::optional<BoardMove> move_at(const CellMove& move) const override { return move_by_cell(board, move); }
    void solve_now() override;
    void turn();
    void take_pose(Pose what);
    // Answers whether it fits there.
    bool sit(Pose what, int how, Cell at, std::optional<Vec2> from = {});

    std::string_view phase_name() const override;
    double purr_volume() const override;

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return fip_touched() || held_thing() >= 0; }
    bool press_key(std::string_view name, bool repeat) override;
    void take_back(int count) override;

private:
    double lower() const { return std::clamp(room_below_stage(), 0.0, 40.0) / 2; }
    void carry_to(Vec2 finger);
    void plan_bot();
    void emit_box_dust(int id, int count);
    void land();

    std::vector<PackedBoard> history_;  // before each move
    std::optional<PushingFinger> finger_;
    int held_ = -1;                     // what it has: a thing, or FIP
    static constexpr int FIP = -2;
};

}  // namespace tuft::du_r_uruz
