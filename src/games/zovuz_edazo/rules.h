// The rules of the mini-game "zovuz_edazo". The Fip walks and jumps along the shelves of the lounge, and pushes things
// off them while its human looks at a phone. The player wins if enough things have reached the floor in time.
//
// When the human watches, the Fip has to sit still, or it is caught. The level ends when that happens for the third
// time. There are two ways to be safe: hiding in a cardboard box, and kneading the human's lap, which makes the human
// happy for a while. Sometimes the human takes out a feather wand. If the Fip stays near the wand for too long, it
// begins to play, and the player loses time.
//
// The game is played with keys. The buttons of its page press the same keys.
//
// All positions are in stage units, 400 wide and 640 high; y points down.
#pragma once
#include <optional>
#include <vector>

#include "games/zovuz_edazo/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::zovuz_edazo {

inline constexpr RunSettings SETTINGS = {
    .max_frame_seconds = 0.033,
    .timers_run_in_pause = true,
    .driver_steps_in_pause = false,
    .opening = RunSettings::Opening::pages,
    .shake_decay = 30,
};

inline constexpr int MAX_STRIKES = 3;            // the level ends when the Fip is caught for the third time
inline constexpr double GROUND_Y = 580;          // y of the floor
inline constexpr double GRAVITY = 1900;          // in units a second squared
inline constexpr Vec2 LAP = {342, 558};          // the lap of the human, who sits in an armchair
inline constexpr double LAP_REACH_X = 285;       // on the floor to the right of this x, the Fip can reach the lap
inline constexpr double SWAT_SECONDS = 0.28;     // time from one push of the paw to the next
inline constexpr double PAW_OUT_SECONDS = 0.18;  // time for which the pushing paw is stretched out

// Special values of Fip::platform and Thing::platform, which are otherwise indices into Level::platforms. Things are
// never IN_AIR.
inline constexpr int ON_FLOOR = -1, IN_AIR = -2;

// A thing that the Fip can push off a shelf.
struct Thing {
    Item item;
    Colour colour;
    Vec2 at;                // the middle of the thing's foot
    int platform;           // index of the platform under the thing; while it falls, of the platform that it has left
    enum State : uint8_t { resting, sliding, falling, broken } state = resting;
    bool is_down = false;   // whether the thing has reached the floor
    Vec2 velocity = {};     // in units a second
    double angle = 0;       // in radians
    double spin = 0;        // change of the angle during a fall, in radians a second
};

struct Fip {
    Vec2 at;                      // the point between the Fip's feet
    Vec2 velocity = {};           // in units a second
    bool on_ground = true;        // whether the Fip stands on the floor, a platform or the lap
    // Index of the platform on which the Fip landed last, or ON_FLOOR. From the start of a jump to the landing: IN_AIR.
    int platform = ON_FLOOR;
    bool is_moving = false;       // whether the Fip walks or runs, or falls while it ignores the player
    double since_moved = 1;       // seconds since the Fip last did something that the human could notice
    double walk_phase = 0;        // seconds of walking and jumping so far; moves the legs
    double animation_t = 0;       // seconds, for breathing and the tail; stops while the Fip sits still and is watched
    FipTurn turn;
    FipBlink blink;
    Spring squash;

    // ---- dropping through a shelf ----
    int dropping_through = IN_AIR;  // the platform through which the Fip drops
    double drop_seconds_left = 0;   // seconds until the Fip can land on `dropping_through` again

    // ---- pushing ----
    double swat_seconds_left = 0;  // seconds until the Fip can push again
    bool swats_upright = false;    // whether the Fip stood on its hind legs for the last push

    // ---- ignoring the player ----
    double knead_seconds_left = 0;  // seconds until the Fip has left the lap again; 0 if it doesn't knead
    Vec2 knead_start;               // the point from which the Fip hopped onto the lap
    bool is_skulking = false;       // whether the Fip was caught, and skulks back to Level::start
    double play_seconds_left = 0;   // seconds until the Fip stops playing with the feather wand; 0 if it doesn't play
    bool ignores_player() const { return knead_seconds_left > 0 || is_skulking || play_seconds_left > 0; }

    bool on_floor() const { return on_ground && at.y >= GROUND_Y; }
};

struct Human {
    enum State : uint8_t {
        busy,            // looks at the phone
        looking_up,      // a warning: the human is about to watch
        watching,        // notices every movement
        scolding,        // has just caught the Fip
        blissful,        // happy about the kneading, and notices nothing
        waving_wand,     // tempts the Fip with the feather wand
    } state = busy;
    double state_seconds_left = 0;  // seconds until this state ends
    double gaze = -1;               // direction of the human's eyes, −1 (left) to 1 (right)
    bool has_heard_fall = false;    // whether the human has heard a thing fall, and so will watch after looking up
    double bliss_length = 1;        // length of the current or last time in the state `blissful`, in seconds
    // Seconds until the Fip can knead the lap again. The countdown waits while the human is blissful. It starts at
    // `bliss_length` plus Level::extra_lap_seconds.
    double until_lap_ready = 0;
};

// A message at the top of the stage. It disappears when `t` reaches SECONDS.
struct Banner {
    static constexpr double SECONDS = 3;

    std::string_view text;
    double t = 0;  // seconds since the banner appeared; a banner that starts below 0 is shown for longer
};

// How the built-in player plays. A program that drives the game can read and change this.
struct BotHabits {
    bool likes_lap = true;          // whether the Fip kneads the lap whenever it can, and twice walks there to do so
    bool hides = true;              // whether the Fip goes into the box while the human looks up or watches
    bool is_reckless = false;       // whether the Fip only stops when it has nearly been caught
    int knead_count = 0;            // number of times that the Fip has kneaded so far
    bool is_going_to_lap = false;

    template <class V>
    void fields(V& v) {
        v("lapFirst", likes_lap);
        v("hide", hides);
        v("reckless", is_reckless);
        v("kneaded", knead_count);
        v("goLap", is_going_to_lap);
    }
};

class ShelfRun : public Run {
public:
    enum class Outcome : uint8_t { none, won, out_of_time, caught };

    explicit ShelfRun(const GameOptions& options);

    // ---- state, for the page and the drawing to read ----
    const Level& level;
    Fip fip;
    Human human;
    std::vector<Thing> things;
    Effects shards;              // pieces of broken things
    int knocked = 0;             // number of things that have reached the floor
    int strikes = 0;             // number of times that the Fip was caught
    int biscuits_earned = 0;
    int purr_bonus = 0;          // extra biscuits for each thing; the page sets it if the Fip is very happy
    double suspicion = 0;        // how sure the human is that the Fip is up to something; at 100, the Fip is caught
    double temptation = 0;       // how much the feather wand tempts the Fip; at 100, the Fip plays with it
    int next_hint = NO_HINT;     // index into HINTS; HINT_COUNT after the last hint, NO_HINT in levels without hints
    std::optional<Banner> banner;
    Outcome outcome = Outcome::none;

    double time_left() const { return std::max(0.0, level.time_limit - play_t); }
    bool goal_reached() const { return knocked >= level.goal; }
    // Returns whether all things have reached the floor.
    bool all_things_down() const;
    // Returns the hint to show now, as an index into HINTS, or NO_HINT.
    int current_hint() const;
    // Returns whether the Fip is in the box, where the human doesn't see it.
    bool is_hidden() const;
    // Returns whether the Fip stands on the floor beside the human.
    bool is_beside_human() const;
    // Returns whether the Fip would knead the lap if the player pressed the paw button now.
    bool can_knead() const;
    // Returns whether the Fip sits in front of a thing and holds a paw out to it.
    bool holds_paw_to_thing() const;
    // Returns where the feathers of the wand are.
    Vec2 wand_tip() const;

    // Ends the level. If the goal is reached, the player has won, unless the Fip was caught.
    void end_level(Outcome why);
    void win_now() override;
    void fail_now() override;

    // Returns whether a key does anything in this game.
    static bool uses_key(std::string_view key) { return action_for(key) != Action::none; }
    // Returns whether a key makes the Fip walk.
    static bool is_walking_key(std::string_view key) {
        return action_for(key) == Action::walk_left || action_for(key) == Action::walk_right;
    }

    static constexpr double BOT_INTERVAL = 0.1;  // seconds between two decisions of the built-in player
    BotHabits bot_habits;

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    bool press_key(std::string_view name, bool repeat) override;
    void update_bot(double dt) override;

private:
    // ---- rules.cpp ----
    void update_banner(double dt);
    // Moves on to the next hint if `hint` is the current one.
    void complete_hint(int hint);

    // ---- rules_fip.cpp ----
    enum class Action : uint8_t { none, walk_left, walk_right, jump, drop, swat };
    static Action action_for(std::string_view key);
    int walking_direction() const;  // −1 left, 1 right, 0 if the Fip stands still
    void perform(Action action);
    void jump();
    void drop_through_shelf();
    void swat();
    void update_fip(double dt);
    void walk(double dt);
    void fly(double dt);
    void land(double y, int platform);
    // Returns the platform on which a Fip at this point stands, or ON_FLOOR if there is none.
    int platform_under(Vec2 fip_at) const;
    void move_without_player(double dt);
    void run_to(double x, double dt);
    void begin_kneading();
    void update_kneading(double dt);

    // ---- rules_things.cpp ----
    // Returns the index of the nearest thing that the paw can reach, or nullopt.
    std::optional<size_t> thing_in_reach() const;
    void update_thing(Thing& thing, double dt);
    void slide(Thing& thing, double dt);
    void keep_in_room(Thing& thing) const;
    void push_neighbours(Thing& thing);
    void fall(Thing& thing, double dt);
    void land_on_platform(Thing& thing, int platform);
    void hit_floor(Thing& thing);
    void count_fallen(const Thing& thing);
    void emit_shards(const Thing& thing);

    // ---- rules_human.cpp ----
    void update_human(double dt);
    void begin_next_human_state();
    void set_human_state(Human::State state, double seconds);
    void stop_being_busy();
    void watch_or_return_to_phone();
    void add_suspicion(double amount);
    void catch_fip();
    void show_word_above_fip(const char* word, Colour colour);
    void hear_fall(bool is_precious);
    void update_temptation(double dt);
    void begin_playing_with_wand();

    // ---- rules_bot.cpp: the built-in player ----
    void bot_decide();
    // Stops or hides the Fip if the human could notice it. Returns whether it did.
    bool bot_avoids_human();
    void bot_go_to_lap();
    void bot_go_for(const Thing& thing);
    void bot_push(const Thing& thing);
    void bot_climb_towards(const Thing& thing);
    // Returns the platform to jump to on the way up to a thing, or nullptr if none is in reach.
    const Platform* bot_next_platform(const Thing& thing) const;
    void bot_jump_to(const Platform& next, double x);
    void bot_walk_to(double x);
    void bot_steer(int direction);  // −1 left, 1 right, 0 stops
    void bot_press(std::string_view key);

    bool has_seen_wand_ = false;
    Vec2 fip_at_end_;                     // position of the Fip when the level ended
    double since_bot_decision_ = 0;       // seconds
    std::optional<double> bot_target_x_;  // x at which the built-in player stops walking, if set
};

}  // namespace tuft::zovuz_edazo
