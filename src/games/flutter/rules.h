// The rules of the mini-game "flutter". Butterflies, bees and other insects fly over a flower bed, and the Fip sits on
// the lawn. There are two ways to make friends with them:
//
// - The player taps an insect. The Fip leaps up and boops the insect, which means touching it gently with a paw.
// - The player holds a finger on the Fip. The Fip keeps still and grows calm, and a butterfly comes to sit on it.
//
// Each boop is a point, and each landing on the Fip is three. From the third boop in a row, each earns an extra point.
// A leap without a boop ends the row. So does leaping at a bee, which makes the Fip sneeze. A level ends when its time
// is up.
//
// All positions are in stage units, 400 wide and 740 high; y points down.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "games/flutter/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"
#include "rules/minigame/stickers.h"

namespace tuft::flutter {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 740}, .background = "#BFE3F5", .end_card_after = 3, .result_after = 4.4,
    .multi_touch = RunSettings::MultiTouch::all,
};

inline constexpr double GROUND_Y = 604;         // y of the Fip's feet on the lawn
inline constexpr double FIP_SCALE = 2.5;        // factor by which the drawing of the Fip is enlarged
inline constexpr double MAX_LEAP_HEIGHT = 262;  // largest height of the feet above the ground in a leap
inline constexpr int POINTS_PER_LANDING = 3;    // points for a flyer that has sat on the Fip for long enough

// ---- flyers ----

// A part of the Fip on which a flyer can sit.
enum class Perch : uint8_t { nose, head };

// A loop that a flyer flies for joy after a boop, or after sitting on the Fip. It is an ellipse, a little wider than
// high.
struct Loop {
    Vec2 centre = {};
    double radius = 28;           // half the loop's width
    double start_angle = PI / 2;  // where the flyer begins, in radians: 0 is on the right, PI / 2 at the bottom
    double direction = 1;         // 1 clockwise, −1 counterclockwise
    double t = 0;                 // seconds since the flyer began the loop
};

// An insect that flies in the garden.
struct Flyer {
    enum State : uint8_t {
        waits,    // is outside the garden and hasn't entered yet
        flies,
        rests,    // sits on a flower
        loops,    // flies a loop for joy, after the Fip's paw has touched it or after sitting on the Fip
        comes,    // flies to the Fip, to sit on it
        sits,     // sits on the Fip
        dodges,   // flees from the Fip's paw
        circles,  // flies around the Fip after the end of the level
    } state = waits;

    int id = 0;                         // index into FlutterRun::flyers, plus 1
    Kind kind = Kind::white;
    Vec2 at, velocity;                  // the velocity is in units a second
    Vec2 target;                        // point to which the flyer flies in the states `flies` and `dodges`
    const FlowerSpot* flower = nullptr;  // the flower on which the flyer rests or to which it flies, or null
    std::optional<Perch> perch;         // the part of the Fip on which the flyer sits or to which it flies
    double wait_seconds_left = 0;       // seconds until the flyer enters the garden, leaves a flower, or stops hovering
    double sitting_t = 0;               // seconds for which the flyer has sat on the Fip
    double until_boopable = 0;          // seconds until the paw can touch the flyer again, or until a bee calms down
    double startled_seconds_left = 0;   // seconds until the flyer stops being startled
    double until_zigzag = 0;            // seconds until a flyer that zigzags chooses a new target
    double entry_progress = 0;          // 0 to 1; the flyer grows and becomes opaque while it enters the garden
    double glow = 1;                    // brightness of a firefly, 0 to 1

    // Random offsets, so that no two flyers move in step.
    double wobble_phase = 0;            // in radians
    double wing_phase = 0;              // in wing beats, 0 to 1
    double glow_phase = 0;              // in radians

    Loop loop;                          // the current or last loop

    const FlyerKind& traits() const { return KINDS[int(kind)]; }
    bool has_habit(Habit habit) const { return traits().habit == habit; }
    bool flies_or_rests() const { return state == flies || state == rests; }
    bool can_be_booped() const {
        const bool is_lit = !has_habit(glows) || glow > 0.35;
        return traits().is_boopable && flies_or_rests() && until_boopable <= 0 && is_lit;
    }
};

// ---- the Fip ----

// A leap of the Fip. The paw reaches the target when the leap is at its highest point.
struct Leap {
    bool is_high = false;                   // true: the Fip rears up; false: it makes a long, low pounce
    int dir = 1;                            // 1 to the right, −1 to the left
    double start_x = 0;                     // x of the feet when the leap begins
    double top_x = 0;                       // x of the feet at the highest point
    double landing_x = 0;                   // x of the feet when the leap ends
    double max_height = 0;                  // height of the feet above the ground at the highest point
    double seconds = 0.5;                   // length of the leap
    double progress = 0;                    // 0 to 1
    Vec2 first_target = {};                 // position of the target when the leap began
    std::optional<int> aimed_flyer = {};    // id of the flyer at which the Fip leaps; empty if the tap wasn't near one
    std::vector<int> booped = {};           // ids of the flyers that the paw has touched in this leap
    std::vector<int> dodged = {};           // ids of the flyers that have dodged the paw in this leap
    bool has_hit_bee = false;

    // Return the position of the feet at this moment.
    double x() const {
        return progress < 0.5 ? lerp(start_x, top_x, 2 * progress) : lerp(top_x, landing_x, 2 * progress - 1);
    }
    double height() const { return 4 * max_height * progress * (1 - progress); }
    // Returns the position of the raised paw, measured from the feet.
    Vec2 paw_from_feet() const {
        return is_high ? Vec2{18.0 * dir, -50} * FIP_SCALE : Vec2{44.0 * dir, -22} * FIP_SCALE;
    }
    Vec2 paw() const { return Vec2{x(), GROUND_Y - height()} + paw_from_feet(); }
    // Returns whether the leap is near its highest point. The game shows this part in slow motion.
    bool is_near_top() const { return progress > 0.36 && progress < 0.62; }
};

struct Fip {
    double x = 150;                     // x of the feet
    FipTurn turn;
    std::optional<Leap> leap;           // empty while the Fip is on the ground
    double stun_seconds_left = 0;       // seconds until the Fip has recovered from a bee and can leap again
    double squash = 0;                  // above 0, the body is squashed; below 0, the body is stretched
    double happy_seconds_left = 0;      // seconds until the Fip stops looking happy
    double crouch_seconds_left = 0;     // seconds until the Fip gets up after a leap
    double gaze = 0;                    // direction of the eyes, from −1 (behind the Fip) to 1 (ahead)
    double eagerness = 0;               // how much the Fip wiggles before a leap, 0 to 1
    double facing_player = 0;           // how far the Fip has turned to the player, 0 to 1

    // ---- keeping still ----
    std::optional<int> holding_finger;  // the finger that holds the Fip still
    double held_t = 0;                  // seconds for which that finger has held the Fip
    double calmness = 0;                // how calm the Fip is, 0 to 1; at 1, flyers come

    bool can_leap() const { return !leap && stun_seconds_left <= 0; }
    // Returns the middle of the body while the Fip is on the ground.
    Vec2 middle() const { return {x, GROUND_Y - 26 * FIP_SCALE}; }
    Vec2 chest() const { return {x, GROUND_Y - 80}; }
};

// A petal that drifts through the air, as a decoration.
struct Petal {
    Vec2 at, velocity;      // the velocity is in units a second, without wind
    double size;            // factor for the size of the drawing
    double angle;           // in radians
    double sway_frequency;  // in radians a second
    int colour;             // index into the garden's three petal colours
};

class FlutterRun : public Run {
public:
    explicit FlutterRun(const GameOptions& options);

    // ---- state, for the drawing to read ----
    const Level& level;
    const std::vector<Kind> kinds;  // the level's kinds of flyers, in the order of their stickers
    std::vector<Flyer> flyers;
    Fip fip;
    std::array<Petal, 8> petals;
    Stickers stickers;              // one place for each of the `kinds`
    double wind = 0;                // speed of the wind to the right, in units a second

    int boops = 0;
    int landings = 0;               // number of flyers that have sat on the Fip for long enough
    int bee_hits = 0;               // number of leaps that hit a bee
    int misses = 0;                 // number of leaps that neither booped a flyer nor hit a bee
    int dodges = 0;                 // number of times that a shy flyer has dodged the paw
    int leaps = 0;
    int streak = 0;                 // number of boops in a row, without a miss or a bee between them
    int best_streak = 0;
    int bonus = 0;                  // extra points for boops in a row
    bool has_spared_bees = false;   // whether the level had bees and the Fip hit none; false until the level ends

    int score() const { return boops + bonus + POINTS_PER_LANDING * landings; }
    int stars() const;
    int biscuits_earned() const;
    // Returns where a flyer sits on the Fip.
    Vec2 perch_point(Perch perch) const;
    // Returns the flyer that sits on this part of the Fip or flies to it, or null.
    const Flyer* guest_on(Perch perch) const;

    void win_now() override;
    void fail_now() override;
    double purr_volume() const override;
    double time_scale() const override;
    int quit_biscuits() const override { return boops + landings; }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return fip.holding_finger.has_value(); }
    void update_bot(double dt) override;

private:
    // A tap that the player made during a leap. If it isn't too old when the Fip lands, the next leap goes there.
    struct EarlyTap {
        Vec2 at;
        double pressed_at;  // value of Run::t when the finger came down
    };

    void update_petals(double dt);
    void send_sticker(Kind kind, Vec2 from);
    void end_level();
    void gather_flyers_around_fip();
    const Flyer* choose_flyer_for_bot() const;

    // ---- rules_flyers.cpp ----
    void add_flyer(Kind kind);
    void choose_target(Flyer& flyer);
    const FlowerSpot* choose_free_flower(const FlyerKind& traits);
    void update_flyer(Flyer& flyer, double dt);
    void begin_loop(Flyer& flyer, const Loop& loop);
    void fly_loop(Flyer& flyer, double dt);
    void sit_on_fip(Flyer& flyer, double dt);
    void hover(Flyer& flyer, double dt);
    Vec2 destination(const Flyer& flyer) const;
    void fly(Flyer& flyer, double dt);
    void steer(Flyer& flyer, Vec2 way, double distance_left, double dt);
    void settle_on_fip(Flyer& flyer);
    bool try_zigzag(Flyer& flyer, double dt);
    void continue_flight(Flyer& flyer, double distance_left, double dt);
    void begin_flower_rest(Flyer& flyer);
    void begin_hovering(Flyer& flyer);
    void startle(Flyer& flyer);
    void update_wind();
    void update_buzzing(double dt);

    // ---- rules_fip.cpp ----
    void update_fip(double dt);
    void watch_nearest_flyer(double dt);
    void leap_to(Vec2 point);
    std::optional<int> flyer_near_tap(Vec2 point) const;
    // Sets the leap's highest point and its landing so that the paw reaches the target.
    void aim_leap(Leap& leap, Vec2 target) const;
    void update_leap(double dt);
    void meet_flyers(double dt, Vec2 previous_paw);
    void land();
    void dodge_paw(Flyer& flyer, Vec2 paw);
    void boop(Flyer& flyer);
    void hit_bee(Flyer& bee);
    void update_calmness(double dt);
    bool would_come_to_fip(const Flyer& flyer) const;
    void invite_flyer();
    void release_fip();
    void count_landing(Flyer& flyer);

    std::optional<EarlyTap> early_tap_;
    double until_invitation_ = 0.5;  // seconds until the calm Fip attracts the next flyer
    double until_buzz_ = 2;          // seconds until the game next checks whether to play a bee's buzzing
};

}  // namespace tuft::flutter
