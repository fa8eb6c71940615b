// The rules of the mini-game "vazer_avuv". Mice run across a cellar floor, and the Fip catches them.
//
// When the player taps the floor, the Fip creeps to that place. While the player holds a finger down, the Fip crouches,
// wiggles and gathers power. When the player lifts the finger, the Fip pounces. Once the Fip has full power, each
// wiggle has a short "perfect moment". A pounce that starts in it is perfect: it catches mice at a greater distance and
// earns an extra biscuit.
//
// Mice can't be caught in boxes or behind the sleeping dog. Wind-up mice cost time, and cheeky mice steal biscuits.
// Catching enough mice before the time is up wins the level.
//
// The functions of HuntRun are in three files: rules.cpp has the level's course, its end and the built-in player,
// rules_fip.cpp the Fip, and rules_mice.cpp the mice.
#pragma once
#include <optional>
#include <vector>

#include "games/vazer_avuv/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::vazer_avuv {

inline constexpr RunSettings SETTINGS = {
    .background = "#E9CDB8",
    .intro_seconds = 3.4, .intro_seconds_without_icons = 1.6,
    .end_card_after = 1.2, .result_after = 2.6, .seconds_after_result = 4,
    .shake_decay = 20,
};

// ---- the floor, in stage units ----

inline constexpr double WALL_FOOT_Y = 330;  // y of the line between the wall and the floor
inline constexpr double NEAR_Y = 614;       // lower edge of the floor on a screen of the usual shape

// Returns the scale of things that stand at this y. Things farther down are nearer, and so they are larger.
constexpr double depth_scale(double y) {
    const double share = std::clamp((y - WALL_FOOT_Y) / (NEAR_Y - WALL_FOOT_Y), 0.0, 1.45);
    return lerp(0.8, 1.08, share);
}
constexpr double fip_scale(double y) { return 1.3 * depth_scale(y); }
constexpr double mouse_scale(double y) { return 1.95 * depth_scale(y); }
// Returns the distance from the Fip's middle to its front paws.
constexpr double arm_length(double y) { return 30 * fip_scale(y); }

// The armchair's corner nearest to the viewer. The armchair covers the floor to the left of this point and behind it.
inline constexpr Vec2 CHAIR_CORNER = {108, WALL_FOOT_Y + 70};

// Return how long a pounce over a distance takes, and how high it rises.
constexpr double pounce_seconds(double distance) { return 0.3 + distance / 900; }
constexpr double pounce_height(double distance) { return 16 + 0.24 * distance; }

// A box or the dog. The Fip can't catch mice in the area of a shelter. The Fip can land on top of a shelter, but soon
// hops down again.
struct MouseShelter {
    double x1, x2, back, front;  // edges of the sheltered area on the floor
    double height;               // height of the top, where the Fip lands
    double standing_y;           // y of the Fip's feet when it stands in front of the box or dog
    bool is_dog = false;

    // Returns whether a point is within the area, or less than `margin` outside it.
    bool contains(Vec2 p, double margin = 0) const {
        return p.x > x1 - margin && p.x < x2 + margin && p.y > back - margin && p.y < front + margin;
    }
    double width() const { return x2 - x1; }
    double middle_x() const { return (x1 + x2) / 2; }
};

inline constexpr int PLATE_SIZE = 3;  // number of biscuits on a full plate

struct Hole {
    double x;
    double peek_seconds_left = 0;  // seconds until the mouse that looks out of the hole disappears; 0 without a mouse
};

struct Mouse {
    static constexpr double EMERGE_SECONDS = 0.32, GRAB_SECONDS = 0.75, STUNNED_SECONDS = 0.55, ENTER_SECONDS = 0.28;

    enum State : uint8_t {
        emerges,   // comes out of its hole
        runs,
        rests,
        grabs,     // takes a biscuit from the plate
        stunned,   // lies dizzy under the Fip's paws
        scampers,  // runs home after it was caught
        enters,    // disappears into a hole
        gone,      // has disappeared, and is removed in the same step
    };
    enum Destination : uint8_t { hole, plate, box };

    int id = 0;
    MouseKind kind = MouseKind::plain;
    Vec2 at, velocity = {};
    State state = emerges;
    double seconds_in_state = 0;
    int dir = 1;                   // side that the mouse faces: 1 right, −1 left

    // ---- where the mouse runs ----
    std::vector<Vec2> path = {};   // the points through which the mouse runs, beginning with the place where it started
    std::vector<bool> stops = {};  // for each point of `path`, whether the mouse rests there
    size_t next_point = 1;         // index of the point in `path` to which the mouse runs now
    Destination destination = hole;
    size_t home_hole = 0;          // index of the hole for the destination `hole`
    double speed = 0;              // in units a second
    double rest_seconds = 0;       // length of the current rest
    bool is_fleeing = false;       // whether the mouse runs home without resting

    // ---- how the mouse looks ----
    bool has_crumb = false;         // whether the mouse has a crumb at its mouth
    bool has_biscuit = false;       // whether the mouse carries a stolen biscuit
    double alarm_seconds_left = 0;  // seconds until the exclamation mark above the mouse disappears
    double animation_offset = 0;    // in seconds; differs between mice, so that they don't run in step
    double opacity = 1;             // 0 while a box or the dog hides it

    void set_state(State new_state) {
        state = new_state;
        seconds_in_state = 0;
    }
};

struct Fip {
    enum State : uint8_t {
        sits,
        creeps,
        crouches,  // gathers power for a pounce
        flies,     // pounces or hops; see `flight`
        lands,     // has landed after a hop
        catches,   // holds the mouse that it caught
        misses,    // has caught nothing, or only a wind-up mouse; see `blunder`
        perches,   // has landed on a box
    };
    // The Fip's reaction in the state `misses`.
    enum Blunder : uint8_t {
        roll,
        groom,               // licks its paw
        splat,               // lies flat and sees stars
        startled_by_spring,  // jumps because of the spring that comes out of a wind-up mouse
        startled_by_dog,     // jumps because it landed on the dog
    };

    // During a flight, `at` and `height` are still those of the take-off. Use place() to get the present ones.
    Vec2 at = {205, 530};                       // the Fip's feet
    double height = 0;                          // height of the box or dog on which the Fip stands; 0 on the floor
    const MouseShelter* standing_on = nullptr;  // the box or dog under the Fip's feet; nullptr on the floor and in the air
    State state = sits;
    double seconds_in_state = 0;
    Blunder blunder = roll;
    FipTurn turn;
    Spring squash;                       // how flat the Fip is; returns to 0
    double happy_seconds_left = 0;       // seconds until the Fip stops looking happy
    Vec2 creep_target;

    // ---- for the state `crouches` ----
    double crouch_t = 0;              // seconds since the Fip crouched down
    double power = 0;                 // power of a pounce that started now, 0 to 1
    bool was_perfect_moment = false;  // whether the last time step was in a perfect moment
    double last_tick = 0;             // value of `crouch_t` when the game last announced a perfect moment by a tick
    bool is_chatter_decided = false;  // whether the Fip has already had its random chance to chatter in this crouch

    struct Flight {
        Vec2 from, to = {};           // places of the body, on the floor or on a box or the dog
        Vec2 paws = {};               // landing point of the front paws
        double from_height = 0, to_height = 0;
        double arc_height = 0;        // how far the middle of the flight is above a straight line
        double seconds = 0;
        bool is_perfect = false;             // whether the pounce started in a perfect moment
        bool is_pounce = false;              // false for a hop, which catches nothing
        const MouseShelter* onto = nullptr;  // the box or dog that the Fip will land on
    };
    std::optional<Flight> flight;     // set in the state `flies`

    // Returns where the front paws are while the Fip stands.
    Vec2 paws() const { return at + Vec2{turn.dir * arm_length(at.y), 0}; }
    struct Place {
        Vec2 floor;     // the point of the floor below the Fip
        double height;  // height of the Fip above that point
    };
    // Returns where the Fip is at this moment, also during a flight.
    Place place() const;
};

class HuntRun : public Run {
public:
    explicit HuntRun(const GameOptions& options);

    const Level& level;
    const std::vector<MouseShelter> shelters;  // the boxes, then the dog
    std::vector<Hole> holes;
    Fip fip;
    std::vector<Mouse> mice;             // all mice outside the holes
    double dog_awake_seconds_left = 0;   // seconds until the dog sleeps again
    int caught = 0;                      // number of caught mice, without wind-up ones
    int misses = 0;                      // number of pounces that hit no mouse
    int perfects = 0;                    // number of mice caught by a perfect pounce
    int decoys_caught = 0;
    int stolen = 0;                      // number of biscuits that mice have carried into their holes
    int biscuits_earned = 0;
    int plate_biscuits = 0;              // number of biscuits on the plate

    // A caught mouse's biscuit, which flies to the display at the top.
    struct FlyingBiscuit {
        Vec2 from;
        int slot;                        // index of the biscuit's place on the display, from 0
        double progress = 0;             // 0 to 1
    };
    std::vector<FlyingBiscuit> flying_biscuits;
    std::optional<Vec2> comfort_toy;     // place of the wind-up mouse that comforts the Fip after a lost level

    struct Pounce {
        double t;                        // time of the take-off, on the clock Run::t
        double power;                    // 0 to 1
        bool is_perfect;
        Vec2 paws;                       // landing point of the front paws
    };
    std::vector<Pounce> pounce_log;      // the last forty pounces, for a program that drives the game

    double time_left() const { return std::max(0.0, level.time_limit - play_t); }
    // Returns the largest y to which the Fip can walk. It depends on the height of the screen.
    double floor_end() const { return std::clamp(fit.view.bottom() - 50, NEAR_Y - 14, NEAR_Y + 110); }
    // Returns how far a pounce of this power can go.
    double pounce_reach(double power) const { return level.max_reach * (0.32 + 0.68 * power); }
    // Returns whether a pounce that starts now is perfect. For that, the Fip must have full power, and be at the peak
    // of a wiggle.
    bool is_perfect_moment() const;
    // Returns where the player's finger is, or nullopt if none is down.
    std::optional<Vec2> finger() const { return finger_ ? std::optional(finger_->at) : std::nullopt; }
    // Returns where the front paws would land if the player lifted the finger now. Returns nullopt unless the Fip
    // crouches.
    std::optional<Vec2> aimed_point() const;

    bool is_in_shelter(Vec2 p, double margin = 0) const;
    bool is_catchable(const Mouse& mouse) const;
    // Returns the nearest catchable mouse within a distance, or nullptr.
    const Mouse* nearest_mouse(Vec2 to, double max_distance) const;
    // Returns where a mouse will be after some seconds, if the mouse isn't scared and doesn't rest meanwhile.
    Vec2 predicted_place(const Mouse& mouse, double seconds) const;

    // Makes a mouse come out of a random hole. Without `kind`, its kind is random too.
    const Mouse& spawn(std::optional<MouseKind> kind = {});

    void win_now() override;
    void fail_now() override;
    int quit_biscuits() const override { return biscuits_earned / 2; }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override { finger_ = {touch.finger, touch.at, t}; }
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return finger_.has_value(); }
    bool press_key(std::string_view name, bool repeat) override;
    void release_key(std::string_view name, bool cancelled) override;
    void resized() override;
    void update_bot(double dt) override;

private:
    // ---- rules.cpp ----
    void let_dog_snore(double dt);
    void end_level(bool won);
    void comfort_fip();
    const Mouse* choose_bot_prey() const;
    void bot_aims();
    void bot_starts_hunt();

    // ---- rules_fip.cpp ----
    void set_state(Fip::State state);
    void move_fip(double dt);
    void start_crouching();
    void creep_by_keys();
    void creep_to(Vec2 to);
    void creep(double dt);
    void crouch(double dt);
    void turn_to_nearest_mouse();
    void get_up();
    Vec2 above_head() const;
    // Returns `p`. But if `p` is on a box or the dog, or less than `margin` away, returns a point in front of that box
    // or dog.
    Vec2 outside_shelters(Vec2 p, double margin = 6) const;
    // Returns where the paws come down if the player's finger is at this place.
    Vec2 landing_point(Vec2 finger) const;
    const MouseShelter* shelter_below(Vec2 paws) const;
    void start_pounce(Vec2 finger);
    void hop_to(Vec2 to);
    // Puts the Fip where its flight ends, and returns that flight.
    Fip::Flight finish_flight();
    void land();
    Mouse* mouse_under_paws(const Fip::Flight& flight);
    void catch_decoy(Mouse& mouse);
    void catch_mouse(Mouse& mouse, const Fip::Flight& flight);
    void miss(const Fip::Flight& flight);
    void start_blunder(Fip::Blunder blunder, double squash);

    // ---- rules_mice.cpp ----
    void spawn_when_due(double dt);
    MouseKind random_kind();
    size_t random_hole() { return size_t(random() * double(holes.size())); }
    size_t nearest_hole(double x) const;
    // Returns a random point of the free floor, at least 80 units from `away_from`. If 30 attempts find none, returns a
    // random point away from the edges of the floor, which may be covered or nearer.
    Vec2 random_floor_point(std::optional<Vec2> away_from = {});
    void choose_path(Mouse& mouse, size_t from_hole);
    void add_way_over_floor(Mouse& mouse, std::vector<Vec2>& path);
    std::vector<Vec2> zigzag_along(const std::vector<Vec2>& path) const;
    void move_mouse(Mouse& mouse, double dt);
    void run_on_path(Mouse& mouse, double distance);
    void arrive(Mouse& mouse);
    void grab_biscuit(Mouse& mouse);
    void leave_plate(Mouse& mouse);
    void go_home(Mouse& mouse, size_t hole);
    // Makes a mouse run home, at least `speed_factor` times as fast as its kind usually runs.
    void flee(Mouse& mouse, double speed_factor);
    void scare_mice_near(Vec2 at, double max_distance);
    void flee_if_impatient(Mouse& mouse);
    void stun(Mouse& mouse, bool is_perfect_catch);
    void give_back_biscuit(Mouse& mouse);

    struct Finger {
        int id;
        Vec2 at;
        double pressed_at;  // on the clock Run::t
    };
    std::optional<Finger> finger_;
    double until_spawn_ = 0.9;             // seconds until the next mouse may come out
    // Seconds for which only cheeky mice come out, because the Fip has just missed.
    double spawn_pause_seconds_left_ = 0;
    size_t next_cheeky_ = 0;               // index into Level::cheeky_times
    int last_id_ = 0;                      // id of the newest mouse
    double since_snore_ = 0;               // seconds since the dog last snored

    // The built-in player.
    struct Bot {
        Mulberry32 chance{7};
        double t = 0;                      // the bot's clock, in seconds
        double since_acted = 0;            // seconds since the last decision
        double next_action = 0;            // time of the next touch, on the bot's clock
        std::optional<double> pressed_at;  // time of the press, on the bot's clock; empty while the finger is up
        Vec2 aim_error;                    // offset of the finger from the target
        int target_id = 0;                 // id of the hunted mouse; 0 if there is none
    } bot_;
};

}  // namespace tuft::vazer_avuv
