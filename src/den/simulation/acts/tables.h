// The Fip's activities in the den, as tables: what it does with each kind of thing, and what it does without one.
//
// An activity (Act) has several variants, so that the Fip doesn't always use a bed or a ball in the same way. A variant
// is a list of steps. In each step the Fip holds a pose, and may move from one place to another:
//
//     {"pounce", pounce, 0.4, {.to = {15, -2}, .hop = 22}, {}, {.reaction = {Reaction::bob, 1.2, 0.75}}, POSE_ONCE}
//
// is a leap to the feather that takes 0.4 seconds and is 22 units high. The feather begins to bob after three quarters
// of the leap.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

#include "base/geometry.h"
#include "base/random.h"
#include "rules/den/thing.h"
#include "rules/fip_options.h"
#include "rules/motion.h"

namespace tuft::den {

// The Fip's activities. Those with a thing come first. Those without a thing follow, in the order of SelfAct.
enum class Act : uint8_t {
    feather, ribbon, ball, box, bed, tree, window, scratch, eat, drink, rug, catnip, plant, tv, sit,
    self_groom, self_look, self_nap, self_wand, self_cuddle, self_loaf, self_stretch, self_tailchase, self_sunbeam,
    self_stare, self_blink, self_sprawl, self_tap, count
};
std::string_view act_name(Act act);
std::optional<Act> find_act(std::string_view name);
// Returns the activity that the Fip performs with a thing: Act::sit if the thing has no use.
Act act_for_thing(ThingId id);

// ---- Where a step leads

// A fixed number of seconds, or a range from which a random number is chosen.
struct SecondsRange {
    double min, max;
    constexpr SecondsRange(double secs) : min(secs), max(secs) {}
    constexpr SecondsRange(double min_secs, double max_secs) : min(min_secs), max(max_secs) {}
    double choose(const Random& random) const { return min == max ? min : min + (max - min) * random(); }
};

// A place to which a step leads.
struct Spot {
    enum Kind : uint8_t {
        here,    // the Fip doesn't move
        offset,  // the place at the distance `by` from `home`
        home,    // the Fip's seat on the thing, or the usual place in its cell beside the thing
        entry,   // the place from which the Fip came to the thing
        exit,    // a free cell beside the thing, where the Fip gets off
        sill,    // the left end of a window sill
        rim,     // the upper edge of a bed or a box
        nest,    // the middle of a bed
        inside,  // sitting in a box
        peek,    // in a box, looking over its edge
        duck,    // in a box, out of sight
        base, post, post_high, mid, top,  // on the cat tree: the foot, two places on the post, the middle and the top
    };
    Kind kind = here;
    // Only used for `offset`, in units. If the Fip is beside the thing, a positive x is in front of the Fip. If it is
    // on the thing, a positive x is to the right, or to the left if the thing is mirrored.
    Vec2 by = {};
    constexpr Spot() = default;
    constexpr Spot(Kind k) : kind(k) {}
    constexpr Spot(double x, double y) : kind(offset), by{x, y} {}
};
// Returns where a spot is on the thing, in units from the Fip's seat. Returns nullopt if the thing has no such spot.
std::optional<Vec2> spot_offset(ThingId id, Spot::Kind kind);
// Returns how far below its seat a Fip inside the thing is still visible, in units. The thing hides everything lower.
// Returns nullopt if the thing hides nothing.
std::optional<double> visible_below_seat(ThingId id);

// ---- One step

// The direction in which the Fip turns when a step begins.
enum class Facing : uint8_t {
    unchanged,
    thing,       // towards the thing
    finger,      // towards the player's finger
    turn_round,  // to the other side
    as_thing,    // to the right, or to the left if the thing is mirrored
    right, left,
};

// How the speed of the Fip's movement changes within a step.
enum class Ease : uint8_t {
    automatic,  // `linear` for a hop; all other movements begin and end slowly
    linear,     // constant speed
    in,         // begins slowly
    out,        // ends slowly
};

struct Move {
    Facing face = Facing::unchanged;
    bool from_entry = false;            // whether the step begins at Spot::entry, not where the previous step ended
    Spot to = {};
    double hop = 0;                     // height of the hop in units; 0 if the Fip stays on the ground
    std::optional<double> crouch = {};  // seconds that the Fip crouches before the hop; empty for the usual time
    double land_squash = LAND_SQUASH;   // how much the landing flattens the Fip; 0 if it lands only in the next step
    Ease ease = Ease::automatic;
    bool in_front = false;              // whether the Fip is drawn in front of the thing, not inside it
    double in_front_until = 2;          // progress of the step at which `in_front` ends; above 1 for the whole step
    bool chase = false;                 // whether the Fip runs after the ball that has just rolled away
    double tilt = 0;                    // radians by which the Fip leans forward
    struct Bob { double height = 0, per_second = 0; } bob = {};  // the body moves up and down by `height` units
};

// When a step is done, and for how long.
//
// A step in which the Fip does the same thing again and again has beats, for instance one for each stroke of a paw. The
// step's Cues are then repeated at each beat.
struct Timing {
    bool fills_time = false;  // whether the step is extended if the whole activity has to last longer
    double beat_secs = 0;     // seconds from one beat to the next; 0 if the step has no beats
    struct { int min = 1, max = 1; } repeats = {};  // how often the step is done in a row
    double chance = 1;        // probability that the step is done at all, 0 to 1
    // Makes this step depend on an earlier step, which is this many rows further up in the table. Either both steps are
    // done or neither is, and `chance` has no effect. 0 if the step doesn't depend on another one.
    int same_choice_as_steps_back = 0;
};

// How a thing reacts when the Fip plays with it.
enum class Reaction : uint8_t {
    none,
    bob,     // a feather bobs on its spring
    sway,    // leaves or ribbons sway
    squash,  // the whole thing is pressed flat
    flaps,   // the flaps of a box move
    dent,    // a bed is dented
    tilt,    // the cat tree leans
    shred,   // a scratching post shakes and loses fluff
    nudge,   // a ball is pushed a little
    roll,    // a ball rolls into another cell
    birds,   // birds fly to the window
    ripple,  // water ripples
    screen,  // the television's picture becomes livelier
};

// A heart or a word that appears beside the Fip.
enum class Sign : uint8_t { none, heart, z, nom, sniff, prrt };

// What accompanies a step: a reaction of the thing, a sound, and a sign, which is a heart or a word beside the Fip. The
// reaction and the sound begin when the progress of the step reaches their `at`, from 0 to 1.
//
// A step with beats (see Timing) ignores `at`. It repeats the reaction and the sound at each beat, and the sign at most
// beats.
struct Cues {
    struct { Reaction what = Reaction::none; double strength = 1, at = 0.5; } reaction = {};
    struct { std::string_view name = {}; double at = 0; } sound = {};
    Sign sign = Sign::none;
};

// A number for the Fip's figure, such as the direction of its gaze. It is either fixed or animated.
struct Value {
    enum Kind : uint8_t {
        none,        // 0, or the figure's usual value
        fixed,       // always `number`
        progress,    // the progress of the step, 0 to 1
        sway,        // moves slowly between −1 and 1
        cycle,       // rises from 0 to 1, twice a second
        slow_cycle,  // rises from 0 to 1, every 1.7 seconds
        swipe,       // rises from 0 to 1 and falls back to 0, once in each beat; without beats, once in the step
    };
    Kind kind = none;
    double number = 0;
    constexpr Value() = default;
    constexpr Value(Kind k) : kind(k) {}
    constexpr Value(double n) : kind(fixed), number(n) {}
};

struct PoseDetails {
    FipEars ears = FipEars::by_pose;
    FipEyes eyes = FipEyes::by_pose;
    FipTail tail = FipTail::by_pose;
    Value pose_progress = {}, swipe_progress = {}, gaze = {}, mouth = {};  // see the same names in FipOptions
    bool wiggle = false;
    bool faces_player = false;
    bool alternates_paws = false;  // whether the Fip uses its two front paws in turn
    bool shows_paws = true;        // for a Fip in a box: whether its paws lie on the edge of the box
};

struct Step {
    std::string_view name;      // only used in tests and by programs that drive the game
    FipPose pose = FipPose::sit;
    SecondsRange secs = 0.5;    // duration of the step
    Move move = {};
    Timing timing = {};
    Cues cues = {};
    PoseDetails details = {};
};

// ---- Variants

// Factors by which the Fip's personality and its mood change the probability that something is chosen.
struct WeightFactors {
    double chaotic = 1, cuddly = 1, sleepy = 1, curious = 1, sneaky = 1;
    double lonely = 1, content = 1;

    constexpr double for_trait(Trait trait) const {
        return std::array{chaotic, cuddly, sleepy, curious, sneaky}[size_t(trait)];
    }
};

struct Variant {
    std::string_view name;
    double weight = 1;                // relative probability among the activity's variants
    std::span<const Step> steps = {};
    std::string_view trick = {};      // the trick that the Fip must have learned for this variant; empty if none
    bool dashes_after = false;        // whether the Fip runs across the room afterwards
    bool for_repeated_tap = false;    // whether only a quick second tap on the Fip leads to this variant
    WeightFactors weight_factors = {};
};

std::span<const Variant> variants(Act act);

}  // namespace tuft::den
