// The rules of the mini-game "diz_ize". The human moves a dot of light through the living room with a pointer, and the
// Fip hunts it.
//
// The player taps the dot to make the Fip pounce at it, or holds a finger down to lead the Fip. A dot that the Fip has
// caught soon slips out from under its paw. Some time into the level, the human switches the dot off and throws a
// treat. When the time is over, the finale begins: the human throws a toy mouse, and the level ends soon after the Fip
// has caught it. Once the goal is reached, the player can begin the finale earlier with a button.
//
// The functions of DotRun are in several files: rules.cpp has the course of a level and the fingers, rules_dot.cpp the
// dot, rules_fip.cpp the Fip, rules_catch.cpp catches and misses, and rules_toss.cpp the treat and the toy mouse.
#pragma once
#include <optional>
#include <vector>

#include "base/palette.h"
#include "games/diz_ize/levels.h"
#include "games/diz_ize/places.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::diz_ize {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 760, .share_above = 0.62, .hud_gap = 4, .hud_max_y = 0},
    .max_frame_seconds = 0.033,
    .intro_seconds = 0.8, .intro_seconds_per_icon = 1.7, .intro_seconds_without_icons = 1.4, .intro_press_after = -1,
    .result_after = 1.4, .reports_when_stopped = true,
    .quit_mode = RunSettings::QuitMode::press_once, .quit_button = {26, 26},
    .multi_touch = RunSettings::MultiTouch::all_follow_leader,
    .shake_decay = 20,
};

inline constexpr double MAX_LEAP = 235;         // in units; the Fip runs to anything farther away
inline constexpr double PAW_REACH = 58;         // height up to which a Fip of size 1 reaches without a jump, in units
inline constexpr double MAX_SWIPE_HEIGHT = 200; // height of the paw in the highest jump, in units
inline constexpr int TOY_BISCUITS = 2;          // biscuits for the toy mouse
inline constexpr int BISCUITS_PER_STAR = 3;

// ---- the dot ----

// How the dot does its current trick. Most tricks follow a path. Fields for one kind of trick are 0 for the others.
struct Move {
    Trick trick = Trick::circle;
    double t = 0;  // seconds since the trick began

    std::vector<Vec2> path = {};
    size_t next_point = 0;  // index into `path` of the point to which the dot moves now
    double speed = 0;       // speed along the path, in units a second

    double seconds = 0;         // for `circle`, `rest` and `tempt`: how long the trick lasts
    bool is_trembling = false;  // for `rest` and `tempt`

    // ---- for `circle` ----
    Vec2 centre = {};
    double radius = 0;
    double angle = 0;          // current position on the circle, in radians
    double angular_speed = 0;  // in radians a second

    // ---- for `hop` ----
    int hops = 0, hops_done = 0;
    double seconds_per_hop = 0, since_hop = 0;

    Vec2 point_on_circle() const;
    bool is_resting() const { return trick == Trick::rest || trick == Trick::tempt; }
    bool is_dashing() const { return trick == Trick::zip || trick == Trick::flee || trick == Trick::to_toy; }
};

struct Dot {
    Vec2 at = {200, 640};
    Vec2 aim = at;     // the point at which the pointer aims; the dot follows with a short delay
    Vec2 velocity;     // in units a second
    Vec2 tremble;      // offset from `at` to the visible dot, because the hand that holds the pointer trembles
    bool is_lit = true;
    double brightness = 1;  // 0 to 1; rises within a quarter of a second after the dot is switched on
    Move move;
    double pinned_seconds_left = 0;  // seconds until the dot slips out from under the paw
    double until_dodge = 0;          // seconds until the dot dashes away from a leaping Fip; 0 or less if it won't

    // A short slide by which the dot escapes from under the paw.
    struct Slip {
        Vec2 from, offset;  // start of the slide, and the offset to its end
        double t = 0;       // seconds since the dot began to slide
    };
    std::optional<Slip> slip;

    // A point of the trail that the dot leaves when it is fast.
    struct TrailPoint {
        static constexpr double SECONDS = 0.25;  // time until the point has faded
        Vec2 at;
        double t = 0;  // seconds since the dot was there
    };
    std::vector<TrailPoint> trail;

    Vec2 shown_at() const { return at + tremble; }
    // Whether the Fip can catch the dot now.
    bool is_free() const { return is_lit && pinned_seconds_left <= 0 && !slip; }
};

// The second dot, which comes out of the mirror after the trick `split`.
struct Twin {
    static constexpr double MAX_SECONDS = 6;
    Vec2 at = MIRROR;
    double t = 0;                 // seconds since the twin appeared
    // Whether the Fip has caught the first dot since the twin appeared. If so, catching the twin too is a double.
    bool dot_was_caught = false;
};

enum class WhichDot : uint8_t { dot, twin };

// ---- the Fip ----

// The purpose of a leap.
enum class LeapFor : uint8_t {
    travel,  // to get to another place
    spot,    // to get to the point or the twin that the player tapped, and to catch a dot if one is there
    dot,     // to catch DotRun::dot, which the player tapped; the leap follows it
    toy,     // to catch the toy mouse
};
// Returns whether a leap for this purpose catches a dot near the place where the paw lands. If there is no dot, such a
// leap can count as a miss.
constexpr bool can_catch_dot(LeapFor purpose) { return purpose == LeapFor::spot || purpose == LeapFor::dot; }

enum class CatchBy : uint8_t { leap, swipe };

// Something that the Fip does for a certain time. Until it is over, the Fip doesn't walk.
struct Action {
    enum Kind : uint8_t {
        leap,
        swipe,    // reaches with a paw for a dot above the Fip, with a jump if necessary
        chatter,  // chatters at a dot that is too high to reach
        caught,   // has caught a dot, and holds it
        puzzled,  // looks for the dot that has slipped away
        missed,   // has just missed the dot; the player can interrupt this
        eat,
        got_toy,  // holds the toy mouse; lasts until the end of the level
    } kind;
    double seconds;  // length of the action
    double t = 0;    // seconds since the action began

    // ---- for `leap` ----
    LeapFor leap_for = LeapFor::travel;
    Place from = {}, to = {};
    double arc_height = 0;                      // highest point of the leap above the straight line, in units
    std::optional<Target> swipe_at_after = {};  // target of a swipe that follows the landing

    // ---- for `swipe` ----
    double swipe_height = 0;  // height above the Fip's feet to which the paw reaches
    bool is_jump = false;

    // ---- for `caught` ----
    CatchBy caught_by = CatchBy::leap;

    double progress() const { return std::clamp(t / seconds, 0.0, 1.0); }
};

// The Fip's behaviour while it has no Action.
enum class Behaviour : uint8_t {
    watches,
    walks,
    runs,
    stalks,    // creeps up to the dot
    wiggles,   // crouches before the dot, ready to pounce
    chatters,  // chatters at a dot that is too high to reach
};

struct Fip {
    // Offset from the feet to the raised paw, for a Fip of size 1 that faces right.
    static constexpr Vec2 RAISED_PAW = {29, -20};

    Place at = {120, 660};
    double height = 0;           // height above the surface at `at`, during leaps and swipes
    FipTurn turn;
    FipBlink blink = {.until_next = 2};
    std::optional<Action> action;
    Behaviour behaviour = Behaviour::watches;
    double walk_phase = 0;          // number of steps so far, which animates the legs
    double since_walked = 1;        // seconds since the Fip last walked
    double squash = 0;              // how much the Fip is squashed, below 0 if stretched; returns to 0
    double happy_seconds_left = 0;  // seconds until the Fip stops looking happy
    double until_chatter = 0;       // seconds until the Fip may chatter again
    bool has_toy = false;

    double size() const { return fip_size_at(at.floor_y); }
    // The point on the surface below the Fip, also while the Fip is in the air.
    Vec2 feet() const { return at.feet(); }
    // Position of the paw that comes down on the dot at the end of a leap.
    Vec2 landing_paw() const { return feet() + Vec2{turn.dir * 16 * size(), -3}; }
    // Position of the paw that the Fip raises to swipe.
    Vec2 raised_paw() const {
        return feet() - Vec2{0, height} + Vec2{turn.dir * RAISED_PAW.x, RAISED_PAW.y} * size();
    }
    // The point at which words about the Fip appear, such as "Got it!".
    Vec2 above_head() const { return clear_of_human_face(feet() - Vec2{0, height + 62 * size()}); }
    // Whether an action prevents the Fip from pouncing.
    bool is_busy() const { return action && action->kind != Action::missed; }
};

// ---- the player ----

// A tap that is too far away for a leap. The Fip first runs closer, and then leaps.
struct PendingTap {
    Vec2 at;
    bool is_for_dot;  // whether the player tapped DotRun::dot; if so, the Fip runs to where that dot is now
};

// The finger that the Fip follows.
struct LeadingFinger {
    // A touch that is longer or moves farther isn't a tap: it leads the Fip.
    static constexpr double MAX_TAP_SECONDS = 0.3, MAX_TAP_DISTANCE = 14;

    std::optional<int> number;  // number of the finger, as in StageTouch::finger; empty while no finger leads
    Vec2 start, at;
    double t = 0;               // seconds since the finger came down
    bool is_steering = false;   // whether the finger leads the Fip; false while the touch can still become a tap
};

// ---- the human, and the things that the human throws ----

enum class Mood : uint8_t { relaxed, surprised, delighted };

struct Human {
    Mood mood = Mood::relaxed;
    double mood_seconds_left = 0;  // seconds until the human is relaxed again
    double t = 0;                  // seconds since the game began; animates the human's small movements
    double gaze = 0;               // direction in which the human looks: −1 left, 1 right

    void set_mood(Mood new_mood, double seconds) { mood = new_mood, mood_seconds_left = seconds; }
};

struct Treat {
    static constexpr double FLIGHT_SECONDS = 0.85, EATING_SECONDS = 1.8;
    static constexpr int BISCUITS = 3;       // biscuits that the player gets when the Fip has eaten the treat
    Vec2 lands_at;
    double t = 0;                            // seconds since the human threw the treat
    bool has_landed = false;
    std::optional<double> since_eaten = {};  // seconds; empty until the Fip has eaten the treat
};

struct Toy {
    // The human throws the toy, and the toy lands, at these values of `t`.
    static constexpr double THROWN_AT = 0.55, LANDS_AT = 1.35;
    Vec2 lands_at;
    double t = 0;                            // seconds since the finale began
    bool was_thrown = false, has_landed = false;
    bool fip_has_leapt = false;              // whether the Fip is leaping for the toy, or has done so
    std::optional<double> since_caught = {}; // seconds; empty until the Fip has the toy
};

// ---- the level ----

// Numbers of special catches. `wall`, `sofa_back` and `under_table` don't count catches of the twin.
struct SpecialCatches {
    int wall = 0;         // catches on the wall, above the sofa, on its cushions and on its front
    int sofa_back = 0;
    int under_table = 0;
    int twin = 0;
    int both_dots = 0;    // number of doubles: the Fip caught the dot, and then its twin
};

// Settings of the built-in player.
struct BotHabits {
    double tap_interval = 0.3;        // seconds between two taps
    bool only_taps_slow_dot = false;
    bool does_nothing = false;

    template <class V>
    void fields(V& v) { v("react", tap_interval), v("still", only_taps_slow_dot), v("idle", does_nothing); }
};

class DotRun : public Run {
public:
    explicit DotRun(const GameOptions& options);

    const Level& level;
    Dot dot;
    std::optional<Twin> twin;
    Fip fip;
    std::optional<PendingTap> pending_tap;
    LeadingFinger leading_finger;
    Human human;
    std::optional<Treat> treat;   // set from the throw until the dot is back; `time_left` is paused meanwhile
    std::optional<Toy> toy;       // set from the beginning of the finale; nothing can change the result after that
    bool had_treat = false;
    bool shows_tutorial = false;  // whether a hand shows where to tap; until the first tap of the first level

    double time_left;             // in seconds
    int caught = 0;               // number of catches
    int streak = 0;               // number of catches since the last miss
    int best_streak = 0;
    int misses = 0;
    int perfect_catches = 0;      // number of times that the Fip caught a dot that was resting or hopping
    int biscuits_earned = 0;      // for catches, the treat and the toy mouse, before the level's cap is applied
    SpecialCatches special_catches;
    double mirror_flash = 0;      // seconds until the mirror stops flashing
    double beat_glow = 0;         // how much larger the dot still looks after its last hop, 1 to 0

    // Whether the player can still make catches. False from the beginning of the finale.
    bool is_hunting() const { return phase == Phase::play && !toy; }
    bool reached_goal() const { return caught >= level.goal; }
    int stars() const;
    // Centre of the button that ends the level. The button appears when the goal is reached.
    Vec2 done_button() const { return {370, fit.hud_top + 80}; }

    BotHabits bot_habits;

    // Responds to a tap. The Fip leaps to the point, swipes at it, or first runs near.
    void pounce_at(Vec2 point);

    void start_trick(Trick trick);
    void begin_treat();
    // Begins the finale, in which the human throws the toy mouse.
    void begin_finale();

    // ---- for a program that drives the game ----
    // Moves the dot to a point, where it rests for `seconds`, or for a random time if `seconds` is 0.
    void put_dot(Vec2 at, double seconds = 0);
    // Moves the Fip to a place, and ends its action.
    void put_fip(const Place& at);

    void win_now() override;
    void fail_now() override { time_left = 0; }
    std::optional<Ending> decided_ending() const override;
    int quit_biscuits() const override { return std::min(biscuits_earned, level.biscuit_cap) / 2; }
    std::string_view phase_name() const override { return phase == Phase::play && toy ? "fin" : Run::phase_name(); }

protected:
    void update_always(double dt) override;
    void on_play_begin() override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    void update_bot(double dt) override;

private:
    void update_human(double dt);
    void update_dodge(double dt);
    void steer_fip();
    void show_destination(Vec2 point);

    // ---- rules_dot.cpp ----
    Move random_move(Trick trick);
    Move random_circle();
    Move random_wall_run();
    Move random_sofa_run();
    void start_tease();
    Area random_floor_area(double rug_chance);
    Trick choose_trick() const;
    void start_next_trick();
    void update_dot(double dt);
    void update_trail(double dt);
    void slip_from_paw();
    void update_slip(double dt);
    void follow_aim(bool is_dashing, double dt);
    Vec2 hand_tremble(bool is_trembling) const;
    void move_aim(double dt);
    void update_hops(double dt);
    void update_twin(double dt, Trick dots_trick);

    // ---- rules_fip.cpp ----
    // A place to which the Fip is on its way.
    struct Destination {
        Place place;
        double speed;  // in units a second
        Behaviour behaviour;
    };
    void update_fip(double dt);
    void update_action(double dt);
    void end_action();
    void crunch(double eating_t, double dt);
    void hang_on_to_dot(double dt);
    void update_leap(double dt);
    void follow_dot_in_air(Action& leap, double dt);
    void land();
    void update_swipe(double dt);
    std::optional<Destination> update_destination();
    std::optional<Destination> stalk_or_watch_dot();
    void go_to(const Destination& destination, double dt);
    void leave_sofa_towards(const Place& place);
    void walk_to(const Place& place, double speed, double dt);
    Vec2 expected_dot_position() const;
    Place place_for_landing_paw(Place target) const;
    Place place_for_raised_paw(Place below_target) const;
    void leap_to(const Target& target, LeapFor purpose);
    bool is_out_of_reach(const Target& target) const;
    void swipe_at(const Target& target);
    void chatter(double seconds_between);
    void face(double x);
    double distance_to(const Place& place) const { return distance(place.feet(), fip.feet()); }

    // ---- rules_catch.cpp ----
    std::optional<WhichDot> dot_within(double radius, Vec2 point) const;
    bool try_catch(Vec2 paw, double radius, CatchBy how);
    void catch_dot(Vec2 paw, CatchBy how);
    void catch_twin(Vec2 paw, CatchBy how);
    void score_catch(Vec2 paw, CatchBy how, std::string_view word, int bonus);
    int count_catch(int bonus);
    void show_catch_words(Vec2 paw, CatchBy how, std::string_view word, int biscuits);
    void emit_catch_sparks(Vec2 paw);
    void count_near_miss(Vec2 paw);

    // ---- rules_toss.cpp ----
    Vec2 landing_point(double side_distance, double forward) const;
    void update_treat(double dt);
    void bring_back_dot();
    void on_treat_eaten();
    void update_toy(double dt);
    void finish_level();
    void on_toy_caught();

    double until_bot_acts_ = 0;
};

}  // namespace tuft::diz_ize
