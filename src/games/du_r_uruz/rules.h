// Rules of the mini-game "du_r_uruz". The Fip is as soft as a liquid, and flows into any box. The player makes room in
// a box, chooses a pose for the Fip, turns it, and carries it into the box. There is no time limit, and a level can't
// be lost: fewer moves and a better fit earn more stars.
//
// The board, its moves and the Fip's seats are in board.h. PourRun is a level while it is played.
#pragma once
#include <optional>
#include <vector>

#include "games/du_r_uruz/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/puzzle_run.h"

namespace tuft::du_r_uruz {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 730, .share_above = 0.55, .hud_gap = 0, .hud_min_y = -220},
    .max_frame_seconds = 0.1,
    .driver_steps_in_pause = false,
    .opening = RunSettings::Opening::pages,
    .intro_seconds = 0,
    .intro_press_after = 0.35,
    .result_after = 7,
    .end_tap_after = 1.6,
    .seconds_after_result = 2,
    .quit_mode = RunSettings::QuitMode::pause_overlay,
    .quit_button = {36, 36},
    .quit_button_reach = 36,
    .overlay_buttons_y = 360,
    .continue_sound = "pick",
    .multi_touch = RunSettings::MultiTouch::newest_unless_holding,
    .purr_fade = 0.8,
};

// ---- places on the stage, in stage units ----

inline constexpr double BOARD_X = 32, BOARD_Y = 206, CELL_SIZE = 56;
inline constexpr BoardLayout BOARD_LAYOUT = {{BOARD_X, BOARD_Y}, CELL_SIZE, 6, 6};

// A carried Fip is drawn this far above the finger, so that the finger doesn't cover it.
inline constexpr double CARRY_HEIGHT = 66;
inline constexpr double POSE_BUTTON_RADIUS = 29;
inline constexpr Vec2 MAT_SIZE = {190, 84};  // width and height of the mat on which the Fip waits

// ---- animation ----

// How a thing is drawn after a move. The board changes at once, and then the thing glides to its new place.
struct ThingMotion {
    static constexpr double OPENING_SECONDS = 1 / 3.0;

    Vec2 offset;        // from the thing's place on the board to where it is drawn now, in stage units
    BlockedMove blocked_move = {};
    double opened = 1;  // how far a box is open, 0 to 1
    double bounce = 0;  // how strongly a holder bounces: 1 when the Fip lands in it, then falling to 0
};
// Returns the motions of a board on which nothing moves.
std::vector<ThingMotion> motions_at_rest(const Board& board);

inline constexpr Colour SWEAT = "#8CCBEE";  // a Fip that hangs over the edge of its holder sweats

// The Fip as it hops to its seat and settles there. Then the level ends.
struct Sitting {
    static constexpr double HOP_SECONDS = 0.36;
    static constexpr double SETTLED_AFTER = 2.6;  // seconds from the start of the hop to the end of the level

    Seat seat;
    Vec2 from;     // middle of the Fip's shape when the hop begins, in stage units
    double t = 0;  // seconds since the hop began
};

// ---- the level ----

class PourRun : public PuzzleRun {
public:
    explicit PourRun(const GameOptions& options);

    const Level& level;
    Board board;
    std::vector<ThingMotion> motions;  // one for each thing on the board

    // The shape that the player has chosen for the Fip.
    Pose pose;
    int turns = 0;  // clockwise quarter turns, 0 to 3
    const FipShape& shape() const { return shape_of(pose, turns); }

    // The Fip waits on its mat, unless one of `carried`, `flying_back` and `sitting` is set.
    struct Carried {
        Vec2 middle;               // middle of the Fip's shape, in stage units
        Cell at;                   // cell for the upper left corner of the Fip's shape if the finger lifted now
        std::optional<Seat> seat;  // the seat there; empty if the Fip doesn't fit
        double t = 0;              // seconds since the finger picked up the Fip
    };
    std::optional<Carried> carried;  // set while a finger carries the Fip
    struct FlyingBack {
        static constexpr double SECONDS = 0.3125;
        Vec2 from;     // middle of the Fip's shape when the finger lifted, in stage units
        double t = 0;  // seconds since the finger lifted
    };
    std::optional<FlyingBack> flying_back;  // set while the Fip returns to its mat because it has found no seat
    std::optional<Sitting> sitting;         // set once the Fip has found its seat, which decides the level
    bool is_fip_on_mat() const { return !carried && !flying_back && !sitting; }

    FipBlink blink;
    double since_shape_change = 9;     // seconds since the Fip was turned or took a pose; large at first
    std::optional<Pose> pressed_pose;  // pose of the button that was pressed last; empty after a turn
    bool shows_tap_hint;               // whether a hand shows the first move; only in the first level

    int move_count() const override { return int(history_.size()); }
    int stars_now() const override { return stars_for(level, move_count(), 0); }
    bool is_decided() const override { return sitting.has_value(); }
    std::optional<Ending> decided_ending() const override;
    // Whether the seat has no more overhang than the level allows.
    bool is_good_fit(const Seat& seat) const { return seat.overhang <= level.max_overhang; }

    // ---- what the finger holds ----
    bool is_finger_down() const { return finger_.has_value(); }
    bool is_fip_touched() const { return finger_ && is_fip_touched_; }
    // Returns the thing that the finger can push now, or NO_THING.
    int held_thing() const;

    // ---- places on the stage; on tall screens, they are a little lower ----
    // Returns the centre of the button for level.poses[i].
    Vec2 pose_button(size_t i) const;
    // Returns the centre of the mat on which the Fip waits.
    Vec2 mat() const { return {200, 678 + button_offset()}; }
    Vec2 undo_button() const override { return {46, 678 + button_offset()}; }
    // Returns where a finger has to drop the Fip, so that the upper left corner of the Fip's shape is in cell `at`.
    static Vec2 drop_point(const FipShape& shape, Cell at) {
        return BOARD_LAYOUT.to_stage(to_vec(at) + shape.middle()) + Vec2{0, CARRY_HEIGHT};
    }

    // ---- moves ----
    bool do_move(const BoardMove& move) override;
    std::optional<BoardMove> move_at(const CellMove& move) const override { return move_by_cell(board, move); }
    void solve_now() override;
    // Turns the Fip by a quarter turn clockwise.
    void turn_fip();
    // Gives the Fip a pose, and resets its turns.
    void set_pose(Pose new_pose);
    // Seats the Fip, which decides the level. The middle of its shape starts at `from`, or by default just above the
    // seat. Returns false if the Fip doesn't fit there.
    bool sit(Pose seat_pose, int seat_turns, Cell at, std::optional<Vec2> from = {});

    // Also returns "sit" while the Fip settles in its seat, and "done" once the host has the result.
    std::string_view phase_name() const override;
    double purr_volume() const override;

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return is_fip_touched() || held_thing() != NO_THING; }
    bool press_key(std::string_view name, bool repeat) override;
    void take_back(int count) override;

private:
    bool accepts_moves() const { return phase == Phase::play && !sitting; }
    double button_offset() const { return std::clamp(room_below_stage(), 0.0, 40.0) / 2; }

    bool is_on_mat(Vec2 point) const;
    void carry_fip(Vec2 finger);
    Cell aimed_cell(Vec2 finger) const;
    void drop_fip(const Carried& fip, bool cancelled);
    void tap_thing(int id);
    void plan_bot();

    void update_motions(double dt);
    void land();
    void emit_sweat();
    void emit_box_dust(int id, int count);

    std::vector<PackedBoard> history_;  // the position before each move
    std::optional<PushingFinger> finger_;
    bool is_fip_touched_ = false;   // whether the last finger came down on the Fip's mat
    int touched_thing_ = NO_THING;  // id of the thing on which the last finger came down
};

}  // namespace tuft::du_r_uruz
