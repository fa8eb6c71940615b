// Zovuz Edazo: the Fip walks and jumps along the shelves of the lounge and pushes things off them while its human looks at the phone. Who moves
// while the human watches is soon caught, and the third time the Fip is carried off for a cuddle. Everything is steered with keys; the page's
// buttons hold them down as well.
#pragma once
#include <optional>
#include <vector>

#include "games/zovuz_edazo/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::zovuz_edazo {

inline constexpr RunSettings SETTINGS = {
    .max_frame_seconds = 0.033, .timers_run_in_pause = true, .driver_steps_in_pause = false, .opening = RunSettings::Opening::pages, .shake_decay = 30};

inline constexpr double GROUND_Y = 580, GRAVITY = 1900, JUMP = 730, SPEED = 170;  // units, and seconds
inline constexpr Vec2 LAP = {342, 558};  // the human sits in the middle of its chair
inline constexpr double LAP_FROM = 285;  // its lap can be reached from here on
inline constexpr int STRIKES = 3;
inline constexpr double SWAT = 0.28, PAW_OUT = 0.18;  // seconds until the next push, and how many of them the paw is out
inline constexpr int ON_FLOOR = -1, IN_AIR = -2;  // for the number of a board

// Something that can be pushed off.
struct Thing {
    Item item;
    Colour colour;
    Vec2 at;               // the middle of its foot
    int board;             // the one it stands on, or was last on
    enum State : uint8_t { rests, slides, falls, broken } state = rests;
    bool down = false;     // it has reached the floor
    Vec2 velocity = {};
    double turned = 0, spin = 0;
};

struct Fip {
    Vec2 at, velocity = {};
    bool on_ground = true;
    int board = ON_FLOOR;
    int through = IN_AIR;    // the board that it drops through,
    double through_t = 0;    // for so long
    double swats = 0;        // seconds left of a push
    bool sits_up = false;    // it had its paw on the thing before
    double since_moved = 1;  // seconds since it last did anything that the human could see
    double walk_phase = 0;
    double clock = 0;        // it breathes and sways its tail by it, and stops when it is watched
    double kneads = 0;       // seconds left on the lap, with the hops there and back
    Vec2 hops_from;
    bool skulks = false;     // back to where it began, after it was caught
    double plays = 0;        // seconds left with the feather wand
    bool moving = false;     // it walks or runs, or falls while it goes by itself
    FipTurn turn;
    FipBlink blink;
    Spring squash;

    bool busy() const { return kneads > 0 || skulks || plays > 0; }  // it doesn't listen
    bool on_floor() const { return on_ground && at.y >= GROUND_Y; }
};

struct Human {
    enum State : uint8_t { busy, warn, watch, scold, bliss, wand } state = busy;
    double seconds_left = 0;  // in this state
    double gaze = -1;         // where the eyes point, −1 (left) to 1 (right)
    double lap = 0;           // seconds until the lap is ready
    bool heard = false;       // something fell: the next time it looks up, it watches
    double bliss_long = 1;    // how long this one lasts
};

struct Banner {
    std::string_view text;
    double t = 0;  // it goes at BANNER_SECONDS
};
inline constexpr double BANNER_SECONDS = 3;

// How the built-in player plays.
struct BotHabits {
    bool lap_first = true;   // it kneads whenever the lap is in reach, and at first seeks it
    bool hide = true;        // in the box, while the human looks up
    bool reckless = false;   // it stands still only when it has nearly been caught
    int kneaded = 0;         // times
    bool to_lap = false;     // on its way there

    template <class V>
    void fields(V& v) { v("lapFirst", lap_first), v("hide", hide), v("reckless", reckless), v("kneaded", kneaded), v("goLap", to_lap); }
};

class ShelfRun : public Run {
public:
    explicit ShelfRun(const GameOptions& options);

    const Level& level;
    Fip fip;
    Human human;
    std::vector<Thing> things;
    Effects pieces;          // of what broke
    int knocked = 0, strikes = 0, biscuits_earned = 0;
    int purr_bonus = 0;      // for each thing, while the Fip is very happy: the host says so
    double suspicion = 0;    // 0 to 100: then it is a strike
    double tempted = 0;      // the same for the wand
    int hint = -1;           // of HINTS: how far the lessons are; −1: there are none
    std::optional<Banner> banner;
    enum class Outcome : uint8_t { none, won, time, caught } outcome = Outcome::none;

    double time_left() const { return std::max(0.0, level.time_limit - play_t); }
    bool goal_reached() const { return knocked >= level.goal; }
    bool all_off() const;
    int lesson() const;      // the hint to show now; −1: none
    bool hidden() const;     // in the box
    bool beside_human() const;
    bool lap_near() const;   // a push of the paw kneads
    Vec2 wand_tip() const;
    // It sits before a thing and holds a paw out to it.
    bool paw_on_thing() const;

    // Ends the level with what there is.
    void end_level(Outcome why);
    static constexpr double BOT_INTERVAL = 0.1;  // seconds between two of the built-in player's decisions
    BotHabits bot_habits;
    static bool uses(std::string_view key) { return act_of(key) != Act::none; }
    static bool steers(std::string_view key) { return act_of(key) == Act::left || act_of(key) == Act::right; }
    void win_now() override;
    void fail_now() override;

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    bool press_key(std::string_view name, bool repeat) override;
    void update_bot(double dt) override;

private:
    // rules_fip.cpp
    enum class Act : uint8_t { none, left, right, jump, drop, swat };
    static Act act_of(std::string_view key);
    double steered() const;  // −1 left, 1 right
    void act(Act what);
    void move_fip(double dt);
    void fly(double dt);
    void land(double y, int board);
    void go_by_itself(double dt);
    void knead(double dt);
    void begin_knead();
    int board_under(Vec2 at) const;
    void swat();

    // rules_things.cpp
    const Thing* reached() const;
    void move_thing(Thing& thing, double dt);
    void slide(Thing& thing, double dt);
    void stay_inside(Thing& thing) const;
    void push_others(Thing& thing);
    void fall(Thing& thing, double dt);
    void hit_floor(Thing& thing);
    void shatter(const Thing& thing);

    // rules_human.cpp
    void move_human(double dt);
    void next_human_state();
    void set_human_state(Human::State state, double seconds);
    void suspect(double amount);
    void strike();
    void shout(const char* word, Colour colour);
    void hear(bool precious);
    void lure(double dt);
    void teach(int after);   // the hint that follows this one, if it is the one that shows

    // rules_bot.cpp
    void decide();
    void go_for(const Thing& thing);
    void jump_to(const Board& next, double x);
    void walk_to(double x);
    void steer(int side);
    void tap(std::string_view key);

    bool wand_seen_ = false;
    Vec2 ended_at_;          // where the end met the Fip
    double since_bot_acted_ = 0;
    std::optional<double> bot_walks_to_;
};

}  // namespace tuft::zovuz_edazo
