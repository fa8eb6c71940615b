// Deroruza: dusk in the garden, and a neighbour on the fence that stares. A finger on the screen stares back, which makes tense; a short breath
// helps, a long one is rude. Now and then the neighbour shuts its eyes slowly: who lets go right then answers with a slow blink, and the two are
// friends by a heart more. One can't lose: a neighbour that has had enough takes a walk and comes back.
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

inline constexpr double FENCE = 404, GROUND = 548;   // the fence's top, and where it stands
inline constexpr Vec2 LAWN_SEAT = {142, 700};
inline constexpr double POST = 282;                  // where the neighbour sits
inline constexpr double BUSH = 630;                  // at the end of the fence; the neighbour walks behind it
inline constexpr double FIP_SIZE = 3.4;              // on the lawn; the neighbour has its own
inline constexpr double TOO_TENSE = 0.84;            // from here on everyone sees it
inline constexpr double BLINKS = 1.75;               // how long a slow blink takes

// The closing scene, in seconds: up to the fence, and nose to nose.
struct Meeting {
    static constexpr double CROUCHES = 0.9, LEAPS = 1.3, LANDS = 1.85, LEANS = 2.35, TOUCHES = 2.85, PURRS = 3.1;
};

// How well a slow blink answers: `at` is how much of the neighbour's was over, below 0 a moment before it. All around the middle it's perfect.
constexpr double grade_of(double at) {
    if (at < 0) return 0.3;
    const double off = at < 0.5 ? 0.5 - at : at - 0.5;
    return std::clamp(1 - std::max(0.0, off - 0.2) / 0.3 * 0.65, 0.35, 1.0);
}
inline constexpr double PURR_FECT = 0.9, LOVELY = 0.6, FINE = 0.7;  // grades; for their mean to be fine is a star

// What the neighbour is at while it is stared at.
struct Gaze {
    enum Kind : uint8_t {
        stares,
        dims,    // its tail sinks: a slow blink comes, or seems to
        blinks,  // the moment to let go
        feints,
    } kind = stares;
    double t = 0, length = 0;
    bool false_one = false;  // dims: it will feint

    double progress() const { return length > 0 ? std::clamp(t / length, 0.0, 1.0) : 0; }
};

// Something that draws the eyes away. Whoever looks is seen to look.
struct Visit {
    Lure lure;
    enum State : uint8_t { comes, stays, goes } state = comes;
    double state_t = 0;      // seconds in this state
    double coming, staying;  // seconds for which it comes and stays
    double own;              // 0 to 1: how it differs from others of its kind
    static constexpr double GOING = 1.2;

    // 0 to 1 while it comes, up to 2 while it stays, up to 3 while it goes.
    double progress() const {
        return state == comes ? state_t / coming : state == stays ? 1 + state_t / staying : 2 + state_t / GOING;
    }
};

// The neighbour has had enough.
struct Walk {
    enum Why : uint8_t {
        tense,   // of staring
        looked,  // the Fip looked at something else
        bored,   // a breath was too long
    } why;
    std::optional<Lure> lure;     // what the Fip looked at
    double t = 0;
    enum State : uint8_t { startled, turns, leaves, gone, returns, back } state = startled;
    double state_t = 0;
};

struct Sitter {
    int dir = 1;
    Spring squash;
    double happy_left = 0;             // seconds
};

class StareRun : public Run {
public:
    explicit StareRun(const GameOptions& options);

    const Level& level;
    const Neighbour& who;
    enum class State : uint8_t { rest, stare, blink, away } state = State::rest;
    Sitter fip, neighbour;
    double neighbour_x = POST;
    Gaze gaze;
    double tension = 0.15;        // 0 to 1
    double friendship = 0;        // in hearts
    std::vector<double> grades;   // of all slow blinks
    int walks = 0, misses = 0, ignored = 0;
    std::optional<double> breath; // for how long the Fip has looked away in a stare
    bool lift_first = false;      // a finger is still down from before: it has to lift before it can stare
    struct SlowBlink {
        double t, grade;
    } slow_blink = {};            // the last one
    std::optional<Visit> visit;
    std::optional<Walk> walk;
    bool quiet = false;           // an outside driver: nothing happens by itself

    bool staring() const { return phase == Phase::play && state == State::stare; }
    bool holding() const { return staring() && !breath; }
    bool lured() const { return visit && visit->state == Visit::stays; }
    // The neighbour itself shows off.
    bool shows_off(Visit::State wanted) const {
        return staring() && gaze.kind == Gaze::stares && visit && visit->lure == Lure::display &&
               visit->state == wanted;
    }
    double until_blink() const { return until_blink_; }  // seconds of staring until then
    double mean_grade() const;    // 1 before the first
    int stars() const { return 1 + (mean_grade() >= FINE) + (walks == 0); }

    // The closing scene's clock; 0 before it, and where the player has left.
    double scene_t() const { return ending && ending->won ? end_t : 0; }
    bool touched() const { return scene_t() >= Meeting::TOUCHES; }
    Vec2 fence_seat() const { return {POST - 58 * who.scale, FENCE}; }
    // Where the Fip is, and how large: it is farther away on the fence.
    struct Place {
        Vec2 feet;
        double size;
    };
    Place fip_place() const;
    Vec2 fip_head() const;
    Vec2 neighbour_head() const;

    std::optional<Ending> decided_ending() const override;
    void pause() override;        // ends a stare in peace, also in the middle of a breath
    void win_now() override;
    int quit_biscuits() const override { return 2 * int(friendship); }
    double purr_volume() const override { return scene_t() >= Meeting::PURRS ? 0.35 : 0; }
    std::string_view phase_name() const override;

    // For an outside driver, in a stare: the neighbour begins a slow blink; something comes by.
    void blink_soon();
    void lure_with(Lure lure);

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void on_play_begin() override { lift_first = !fingers().empty(); }
    void press(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    void update_bot(double dt) override;

private:
    double draw(const Range& range, double share = 1) { return share * (range.min + level_random_() * (range.max - range.min)); }
    void calm_down(double to, double rate, double dt);
    bool beside_thumbs(const StageTouch& touch) const;
    void begin_stare();
    void look_away();
    void to_rest();
    bool stare(double dt);        // answers whether it goes on
    void watch(double dt);
    void turn_gaze(Gaze::Kind kind, double length = 0);
    void end_gaze();
    void answer(double at);
    Ending won() const;

    // rules_garden.cpp
    void step_visit(double dt);
    void begin_visit(Lure lure);
    void end_visit();
    void hear(const Visit& visit) const;
    void take_a_walk(Walk::Why why);
    void step_walk(double dt);
    void set_walk_state(Walk::State next);
    double out_of_sight() const;
    void emit_heart(Vec2 at);
    void breathe_out();

    Mulberry32 level_random_;           // the level's own: it is the same each time
    double until_blink_, until_visit_;  // seconds of staring until then
    std::optional<Lure> last_lure_;
    bool warned_ = false;
    double breathed_ = -9;        // when a breath was last heard
    double until_cricket_ = 3;
    double since_bot_acted_ = 0;
};

}  // namespace tuft::standoff
