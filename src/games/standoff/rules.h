// The rules of the mini-game "standoff". At dusk, a neighbour sits on the garden fence and stares, and the Fip stares
// back.
//
// The Fip stares while the player holds a finger down. That makes the Fip tense. What happens when the player lifts the
// finger depends on the moment:
// - Now and then, the neighbour blinks slowly, which is a friendly greeting. If the player lifts the finger during that
//   blink, the Fip answers with a slow blink of its own, and their friendship grows by up to one heart.
// - During a distraction, the Fip looks at the distraction, and the neighbour walks away.
// - At any other time, the Fip looks away to take a breath, and relaxes. The player has to put the finger down again
//   soon, because the neighbour walks away if the breath is too long.
//
// The neighbour also walks away if the Fip becomes too tense. It returns after a few seconds. The first walk costs a
// star, but the level can't be lost.
//
// The functions of StareRun are in two files: rules.cpp has the stare, the slow blinks and the end, and
// rules_garden.cpp the distractions and the neighbour's walk.
#pragma once
#include <optional>
#include <vector>

#include "games/standoff/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::standoff {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 760},
    .background = "#E9C3D6",
    .intro_seconds = 4,
    .intro_seconds_without_icons = 2.6,
    .intro_press_plays = true,
    .end_card_after = 3.4,
    .multi_touch = RunSettings::MultiTouch::all,
};

// ---- places, in stage units ----

inline constexpr double FENCE_TOP = 404, FENCE_FOOT = 548;  // y of the fence's upper and lower edge
inline constexpr Vec2 LAWN_SEAT = {142, 700};               // position of the Fip's feet on the lawn
inline constexpr double NEIGHBOUR_SEAT_X = 282;             // x of the neighbour on the fence
inline constexpr double BUSH_X = 630;                       // a bush at the end of the fence; it can hide the neighbour
inline constexpr double FIP_SIZE = 3.4;                     // scale of the Fip on the lawn

// ---- numbers of the game ----

inline constexpr double HIGH_TENSION = 0.84;    // above this tension, the Fip looks frightened
inline constexpr double ANSWER_SECONDS = 1.75;  // duration of the slow blink with which the Fip answers

// Moments of the closing scene, in seconds since the level was won. The Fip leaps onto the fence, and touches noses
// with the neighbour.
struct Meeting {
    static constexpr double CROUCH = 0.9, LEAP = 1.3, LAND = 1.85, LEAN = 2.35, TOUCH = 2.85, PURR = 3.1;
};

// Returns the grade for the Fip's answer to a slow blink, from 0.3 to 1. `blink_progress` says how much of the
// neighbour's blink was over when the player lifted the finger, 0 to 1. It is below 0 if that was shortly before the
// blink. Near the middle of the blink, the grade is 1.
constexpr double grade_for_slow_blink(double blink_progress) {
    constexpr double GRADE_BEFORE_BLINK = 0.3, MIN_GRADE_DURING_BLINK = 0.35;
    if (blink_progress < 0) return GRADE_BEFORE_BLINK;
    const double from_middle = blink_progress < 0.5 ? 0.5 - blink_progress : blink_progress - 0.5;
    // 0 near the middle of the blink, 1 at its beginning and its end.
    const double error = std::max(0.0, from_middle - 0.2) / 0.3;
    return std::clamp(1 - error * (1 - MIN_GRADE_DURING_BLINK), MIN_GRADE_DURING_BLINK, 1.0);
}
// Lowest grades for the words "Purr-fect!" and "Lovely!", and lowest mean grade for a star.
inline constexpr double PERFECT_GRADE = 0.9, LOVELY_GRADE = 0.6, MEAN_GRADE_FOR_STAR = 0.7;

// ---- the neighbour ----

// What the neighbour does with its eyes during a stare.
struct Gaze {
    enum Kind : uint8_t {
        stares,
        softens,  // announces a slow blink, or a feint
        blinks,   // blinks slowly; now the player should lift the finger
        feints,   // does something else instead of the slow blink
    } kind = stares;
    double t = 0;             // seconds since this gaze began
    double length = 0;        // duration of this gaze in seconds; 0 for `stares`, which has no fixed duration
    bool will_feint = false;  // for `softens`: whether a feint follows, and not a slow blink

    double progress() const { return length > 0 ? std::clamp(t / length, 0.0, 1.0) : 0; }
};

// A walk of the neighbour, which leaves the fence for a few seconds because of something that the Fip did.
struct Walk {
    enum Reason : uint8_t {
        too_tense,              // the Fip stared for too long without a breath
        looked_at_distraction,  // the Fip looked at a distraction
        breath_too_long,        // the Fip looked away for too long to take a breath
    } reason;
    std::optional<DistractionKind> distraction_kind = {};  // only set for `looked_at_distraction`
    double t = 0;                                          // seconds since the walk began
    enum Stage : uint8_t { startled, turning, leaving, gone, returning, back } stage = startled;
    double seconds_in_stage = 0;
};

// ---- distractions ----

// Something that tempts the Fip to look away from the neighbour.
struct Distraction {
    static constexpr double LEAVING_SECONDS = 1.2;

    DistractionKind kind;
    enum Stage : uint8_t {
        arriving,
        present,  // the Fip looks at the distraction if the player lifts the finger
        leaving,
    } stage = arriving;
    double seconds_in_stage = 0;
    double approach_seconds;      // length of the stage `arriving`
    double stay_seconds;          // length of the stage `present`
    double variant;               // 0 to 1; chooses the colour of a leaf or a bird

    double stage_seconds() const;
    // Returns 0 to 1 while the distraction arrives, 1 to 2 while it is present, and 2 to 3 while it leaves.
    double stages_passed() const { return int(stage) + seconds_in_stage / stage_seconds(); }
};

// ---- the level ----

// What the figures of the Fip and the neighbour have in common.
struct Body {
    int dir = 1;                    // side that the figure faces: 1 right, −1 left
    Spring squash;                  // how much the figure is squashed; returns to 0
    double happy_seconds_left = 0;  // seconds until the figure stops looking happy
};

class StareRun : public Run {
public:
    explicit StareRun(const GameOptions& options);

    const Level& level;
    const NeighbourTraits& traits;  // traits of the level's neighbour
    enum class State : uint8_t {
        rest,    // the Fip waits until the player puts a finger down
        stare,   // the Fip stares at the neighbour, or takes a breath
        answer,  // the Fip answers with a slow blink
        away,    // the neighbour is on a walk
    } state = State::rest;
    Body fip, neighbour;
    double neighbour_x = NEIGHBOUR_SEAT_X;
    Gaze gaze;
    double tension = 0.15;                  // how tense the Fip is, 0 to 1; at 1, the neighbour leaves
    double friendship = 0;                  // in hearts, from 0 to Level::goal
    std::vector<double> grades;             // grades of the Fip's answers to slow blinks: see grade_for_slow_blink()
    int walks = 0;                          // number of walks that the neighbour has taken
    int missed_blinks = 0;                  // number of slow blinks that the Fip hasn't answered
    int ignored_distractions = 0;           // number of distractions during which the Fip kept staring
    std::optional<double> breath_t;         // seconds since the Fip looked away to take a breath; empty otherwise
    bool must_lift_first = false;           // whether the player has to lift all fingers before the Fip stares again
    double answer_t = 0;                    // seconds since the Fip began its last answer to a slow blink
    std::optional<Distraction> distraction;
    std::optional<Walk> walk;
    // Whether blinks and distractions only begin when a program that drives the game asks for them.
    bool has_no_events = false;

    bool is_staring() const { return phase == Phase::play && state == State::stare; }
    // Whether the Fip looks the neighbour in the eyes, so that it gets more and more tense.
    bool has_eye_contact() const { return is_staring() && !breath_t; }
    // Whether the Fip would look at a distraction if the player lifted the finger now.
    bool is_tempted() const { return distraction && distraction->stage == Distraction::present; }
    // Whether the current distraction is that the neighbour shows off, and has reached this stage.
    bool is_showing_off(Distraction::Stage stage) const;
    // Returns for how many more seconds the two have to stare until the neighbour announces its next slow blink.
    double until_blink() const { return until_blink_; }
    // Returns the mean of all grades, or 1 if there are none yet.
    double mean_grade() const;
    int stars() const { return 1 + (mean_grade() >= MEAN_GRADE_FOR_STAR) + (walks == 0); }

    // Returns the seconds since the closing scene began, on the clock of Meeting. Returns 0 before that, and if the
    // player has left the level.
    double meeting_t() const { return ending && ending->won ? since_end : 0; }
    bool have_touched_noses() const { return meeting_t() >= Meeting::TOUCH; }

    // Returns where the Fip sits on the fence in the closing scene.
    Vec2 fence_seat() const { return {NEIGHBOUR_SEAT_X - 58 * traits.size, FENCE_TOP}; }
    struct FipPlace {
        Vec2 feet;
        double size;  // scale; the Fip is smaller on the fence, because that is farther away
    };
    FipPlace fip_place() const;
    Vec2 fip_head() const;
    Vec2 neighbour_head() const;

    std::optional<Ending> decided_ending() const override;
    // Pauses the level. Also ends the current stare, without offending the neighbour.
    void pause() override;
    void win_now() override;
    int quit_biscuits() const override { return 2 * int(friendship); }
    double purr_volume() const override { return meeting_t() >= Meeting::PURR ? 0.35 : 0; }
    std::string_view phase_name() const override;

    // ---- for a program that drives the game; both work only during a stare ----
    // Makes the neighbour announce a slow blink, unless there is a distraction.
    void announce_blink();
    void distract_with(DistractionKind kind);

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void on_play_begin() override { must_lift_first = !fingers().empty(); }
    void press(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    void update_bot(double dt) override;

private:
    bool others_only_hold_phone(const StageTouch& touch) const;
    double random_seconds(const Range& range, double factor = 1);
    void begin_stare();
    void let_go();
    void begin_rest();
    void relax(double to, double rate, double dt);
    void update_tension(double dt);
    void update_breath(double dt);
    void update_gaze(double dt);
    void update_answer(double dt);
    void set_gaze(Gaze::Kind kind, double length = 0);
    void end_gaze();
    void begin_feint();
    void answer_blink(double blink_progress);
    Ending winning_end() const;
    void touch_noses();
    bool bot_lets_go() const;

    // ---- rules_garden.cpp ----
    void update_distraction(double dt);
    void begin_random_distraction();
    void begin_distraction(DistractionKind kind);
    void send_distraction_away();
    void reward_ignoring();
    void play_distraction_sound() const;
    void begin_walk(Walk::Reason reason);
    void update_walk(double dt);
    void set_walk_stage(Walk::Stage stage);
    double hidden_neighbour_x() const;
    void emit_drifting_heart(Vec2 at);
    void breathe_out();

    Mulberry32 level_random_;           // random numbers from Level::seed
    double until_blink_;                // see until_blink()
    double until_distraction_;          // seconds for which the two have to stare until a distraction may begin
    std::optional<DistractionKind> last_distraction_;
    bool has_warned_of_tension_ = false;
    double last_breath_sound_at_ = -9;  // value of Run::t at the last sound of a breath
    double until_cricket_ = 3;          // seconds until the next sound of a cricket
    double since_bot_acted_ = 0;        // seconds since the built-in player last moved its finger
};

}  // namespace tuft::standoff
