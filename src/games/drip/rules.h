// The rules of the mini-game "drip". The Fip sits on the rim of the kitchen sink, under a water tap that drips. The
// player drags the Fip under the drops, and taps the screen to make it lap them up. The player wins if the Fip catches
// enough drops in time.
//
// A drop on the nose or a soap bubble makes the Fip sneeze. In later levels, the human sometimes turns the water on,
// and the gush soaks a Fip that doesn't get out of the way. A Fip that sneezes or is soaked is stunned: it can't lap
// for a moment.
//
// All positions are in stage units, 400 wide and 640 high; y points down.
#pragma once
#include <optional>
#include <vector>

#include "games/drip/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::drip {

inline constexpr RunSettings SETTINGS = {
    .intro_seconds = 3.2, .intro_seconds_without_icons = 1.4, .intro_press_plays = true,
    .end_card_after = 1.2, .result_after = 2.6, .seconds_after_result = 4,
    .multi_touch = RunSettings::MultiTouch::all_follow_leader,
};

inline constexpr double RIM_Y = 518;             // y of the rim on which the Fip sits
inline constexpr double SINK_FLOOR_Y = 505;      // y at which missed drops land
inline constexpr double SPOUT_Y = 186;           // y of the spout's opening
inline constexpr double STREAM_HALF_WIDTH = 17;  // half the width of the gush
inline constexpr Colour WATER = "#8FD0F0";
inline constexpr int BISCUITS_PER_DROP = 2, BISCUITS_PER_STAR = 5;

// The reason why the Fip is stunned.
enum class Stun : uint8_t {
    none,
    sneeze,  // a drop hit the Fip's nose
    bubble,  // a soap bubble hit the Fip's face
    soak,    // the Fip was under the spout while the water gushed
};

// The Fip on the rim.
struct Fip {
    double x = 200;                // x of the face while the Fip is upright
    double velocity = 0;           // speed to the right, in units a second
    double target_x = 200;         // value of `x` to which the Fip runs; the player sets it
    FipTurn turn;
    FipBlink blink;
    Spring lean;                    // angle of the body in radians; above 0, the body leans to the right
    Spring squash = {.value = 1};   // below 1, the body is squashed; above 1, it is stretched
    double bob_y = 0;               // vertical offset of the feet while the Fip runs, 0 or less
    bool will_skid = false;         // whether the Fip has run fast, and will skid when it stops
    double lap_seconds_left = 0;    // seconds until the tongue goes back in; 0 or less while it is in
    double until_can_lap = 0;       // seconds until the Fip can put its tongue out again
    double happy_seconds_left = 0;  // seconds until the Fip stops looking happy

    // ---- being stunned ----
    Stun last_stun = Stun::none;   // why the Fip is stunned now, or why it was stunned last
    double stun_seconds_left = 0;  // seconds until the Fip recovers; 0 or less if it isn't stunned
    double stun_seconds = 1;       // full length of the last stun
    bool is_stunned() const { return stun_seconds_left > 0; }
    bool is_soaked() const { return is_stunned() && last_stun == Stun::soak; }

    bool is_lapping() const { return lap_seconds_left > 0; }

    // ---- where the Fip's parts are on the stage ----
    // Returns the x of the middle of the body, which is behind the face.
    double body_x() const { return x - 21 * turn.facing(); }
    // Converts a point from the Fip's own coordinates to the stage. Their origin is between the Fip's feet, and they
    // lean with its body.
    Vec2 to_stage(Vec2 in_fip) const;
    Vec2 face() const { return to_stage({21 * turn.facing(), -82}); }
    Vec2 nose() const { return to_stage({21 * turn.facing(), -74}); }
    // Returns where the tip of the tongue is when it is out.
    Vec2 tongue_tip() const { return to_stage({40 * turn.facing(), -90}); }
};

// A falling drop.
struct Drop {
    Vec2 at;
    double fall_speed = 40;        // in units a second
    bool has_passed_fip = false;   // whether the drop has fallen past the Fip's tongue without hitting the Fip
};

// A soap bubble, which sinks and sways.
struct Bubble {
    Vec2 at;
    double radius;
    double phase;       // offset of the swaying, in radians, so that bubbles don't sway in step
    double fall_speed;  // in units a second
    double t = 0;       // seconds since the bubble appeared
};

// A small drawing that appears for a moment where something has happened.
struct Mark {
    enum Kind : uint8_t {
        sneeze,          // the Fip has sneezed
        pop,             // a soap bubble has burst
        splash_on_head,  // a drop has hit the Fip's head
    } kind;
    Vec2 at;
    double t = 0;  // seconds since the mark appeared

    static constexpr double SECONDS = 0.9;
};

// A caught drop that flies to the thirst bar in the display.
struct FlyingDrop {
    Vec2 from;
    double progress = 0;  // how much of the flight is over, 0 to 1
};

// The human's visits to the water tap. A hand reaches for the lever, water gushes out, and the hand leaves.
struct Gush {
    // The state `hand_reaches` warns the player. It lasts longer on the human's first visit.
    static constexpr double FIRST_WARNING_SECONDS = 1.9, WARNING_SECONDS = 1.3;
    static constexpr double WATER_SECONDS = 1.3;    // duration of the state `water_gushes`
    static constexpr double LEAVING_SECONDS = 0.6;  // duration of the state `hand_leaves`

    enum State : uint8_t { off, hand_reaches, water_gushes, hand_leaves } state = off;
    double seconds_in_state = 0;
    double until_next = 0;         // seconds until the hand reaches for the lever again; only used in the state `off`
    bool has_soaked_fip = false;   // whether the current gush has hit the Fip
    bool had_visit = false;        // whether the human has been at the tap before; if so, the warnings are shorter

    void set_state(State new_state) {
        state = new_state;
        seconds_in_state = 0;
    }
};

class DripRun : public Run {
public:
    explicit DripRun(const GameOptions& options);

    // ---- state, for the drawing to read ----
    const Level& level;
    Fip fip;
    double time_left;                 // seconds until the time is up
    int caught = 0, missed = 0;       // numbers of drops
    int sneezes = 0;                  // number of sneezes that were caused by drops
    int soaks = 0, bubble_hits = 0;
    int released = 0;                 // number of drops that have fallen from the spout so far
    int player_laps = 0;              // number of times that the player made the Fip drink

    double spout_x;
    double forming_radius = 0;        // radius of the drop that hangs from the spout; 0 if there is none
    std::vector<Drop> drops;
    std::vector<Bubble> bubbles;
    Gush gush;
    std::vector<Mark> marks;
    Effects sink_effects;             // splashes in the sink, behind the Fip
    std::vector<FlyingDrop> flying_drops;

    // Returns how much of the Fip's thirst is quenched, 0 to 1.
    double quenched() const { return std::min(1.0, double(caught) / level.goal); }
    // Returns whether the Fip hasn't been stunned in this level. That earns a star, and so does missing no drop.
    bool is_unharmed() const { return sneezes + soaks + bubble_hits == 0; }
    int stars_if_won() const { return 1 + is_unharmed() + (missed == 0); }
    // Returns where the human puts a bowl of water after a lost level: beside the Fip, towards the middle.
    double bowl_x() const { return fip.x + (fip.x < 200 ? 78 : -78); }

    void win_now() override;
    void fail_now() override;
    int quit_biscuits() const override { return biscuits_earned() / 2; }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool press_key(std::string_view name, bool repeat) override;
    void update_bot(double dt) override;

private:
    // The finger that moves the Fip. Other fingers only make the Fip drink. The Fip's target follows the finger's
    // movement since `start_x`, and moves a little farther than the finger.
    struct Steering {
        int finger;
        double start_x;         // x of the finger when it began to steer, or when the Fip's target last reached an end
        double start_target_x;  // the Fip's target at that moment
        bool made_fip_lap;      // whether the finger made the Fip drink when it came down
        bool is_drag = false;   // whether the finger has moved too far for a tap
    };
    enum class SpoutState : uint8_t { resting, forming_drop };
    struct Splash {
        Vec2 at;
        int count;          // number of droplets
        double speed;       // highest speed of a droplet, in units a second
        double spread = 1;  // factor for the angle at which the droplets fly apart
    };

    int biscuits_earned() const { return BISCUITS_PER_DROP * caught; }
    void end_level(bool won);

    // ---- rules_fip.cpp ----
    void update_fip(double dt);
    void steer_by_keys(double dt);
    void run_to_target(double dt);
    void turn_towards_movement(double dt);
    void update_posture(double dt);
    void recover(double dt);
    void skid();
    // Makes the Fip put its tongue out to drink, because the player tapped. Returns false if the Fip can't do that now.
    bool try_lap();
    void lap_automatically();
    void stun(Stun why, double seconds);
    void begin_steering(const StageTouch& touch, bool made_fip_lap = false);

    // ---- rules_water.cpp ----
    void update_spout_position(double dt);
    void move_spout_to_other_spot();
    void update_dripping(double dt);
    void end_spout_rest();
    void form_drop();
    void release_drop();
    void update_drops(double dt);
    bool try_hit_fip(const Drop& drop);
    void count_miss();
    void catch_drop();
    void hit_nose(const Drop& drop);
    void hit_head(const Drop& drop);
    void update_gush(double dt);
    void turn_tap_on();
    void pour_water();
    void update_bubbles(double dt);
    void add_bubble();
    bool touches_face(const Bubble& bubble) const;
    void emit_splash(Effects& layer, const Splash& splash);
    void emit_ring(Effects& layer, Vec2 at, Colour colour = WATER);
    // Adds a rising heart. Unlike Run::emit_heart(), this function uses the random numbers of play. So using the other
    // one instead would change what happens in a run with a given seed.
    void emit_delighted_heart(Vec2 at);

    std::optional<Steering> steering_;  // empty while no finger steers

    // ---- dripping ----
    SpoutState spout_state_ = SpoutState::resting;
    double until_next_spout_state_ = 0.6;  // seconds until the spout's state ends
    double until_twin_ = 0;                  // seconds until the second drop of a pair; 0 or less if none is due
    double until_bubble_ = 0;                // seconds until the next bubble

    // ---- a spout that sways ----
    double sway_t_ = 0;                 // seconds for which the spout has swayed

    // ---- a spout that moves from spot to spot ----
    size_t spot_ = 1;                   // index into Level::spout_spots
    double moves_from_x_ = 0, moves_to_x_ = 0;
    double spot_move_ = 1;              // progress from `moves_from_x_` to `moves_to_x_`, 0 to 1
    int drops_at_spot_ = 0;             // number of drops since the spout last moved
    bool spot_move_due_ = false;        // whether the spout moves to another spot before the next drop

    // ---- the built-in player ----
    double since_bot_acted_ = 0;        // seconds since the built-in player last acted
    double bot_finger_x_ = 200;
};

}  // namespace tuft::drip
