// What the Fip does with the things of its den, and by itself, told in steps: each a pose that it holds for a while, on its way from one
// place to another. Every activity can be done in several ways, so that the same bed or ball is never used twice alike.
//
//     {"pounce", pounce, 0.4, {.to = {15, -2}, .arc = 22}, {},
//      {.reaction = {Reaction::bob, 1.2, 0.75}, .sound = {"pounce", 0.7}}, ONCE}
//
// is a leap of 0.4 seconds, 22 high, to the feather, which springs away when the leap is at three quarters.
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

enum class Act : uint8_t {
    feather, ribbon, ball, box, bed, tree, window, scratch, eat, drink, rug, catnip, plant, tv, sit,
    self_groom, self_look, self_nap, self_wand, self_cuddle, self_loaf, self_stretch, self_tailchase, self_sunbeam, self_stare, self_blink,
    self_sprawl, self_tap, count
};
std::string_view act_name(Act act);
std::optional<Act> find_act(std::string_view name);
// What it does with a thing; it just sits by one that has no use.
Act act_with(ThingId id);

// ---- One step

// Seconds; between two values chance decides.
struct SecondsRange {
    double min, max;
    constexpr SecondsRange(double secs) : min(secs), max(secs) {}
    constexpr SecondsRange(double from, double to) : min(from), max(to) {}
    double draw(const Random& random) const { return min == max ? min : min + (max - min) * random(); }
};

// A place, seen from where the Fip uses the thing: its seat on it, or its own feet beside it.
struct Spot {
    enum Kind : uint8_t {
        here,     // it stays where it is
        offset,   // `by` units away; x is towards where it faces, or as the thing on which it is stands
        home,     // back to its place
        pre,      // where it was before it got onto the thing
        out,      // the cell beside the thing onto which it gets off
        sill,     // of a window
        rim, nest, inside, peek, duck,   // of a bed or a box
        base, post, post_high, mid, top, // of the cat tree
    };
    Kind kind = here;
    Vec2 by = {};
    constexpr Spot() = default;
    constexpr Spot(Kind k) : kind(k) {}
    constexpr Spot(double x, double y) : kind(offset), by{x, y} {}
};
// Where a thing has that place, from its seat; nothing where it has none.
std::optional<Vec2> spot_on(ThingId id, Spot::Kind kind);
// Of the Fip inside this thing nothing is seen that is lower than so many units below the seat.
std::optional<double> cut_by(ThingId id);

enum class Facing : uint8_t { as_before, thing, tap, round, as_thing, right, left };
enum class Ease : uint8_t { by_kind, linear, in, out };  // by_kind: hops are linear, all else starts and ends softly

struct Move {
    Facing face = Facing::as_before;   // where it turns when the step begins
    bool from_pre = false;             // the step begins at Spot::pre
    Spot to = {};
    double arc = 0;                    // it hops, so high
    std::optional<double> antic = {};  // seconds it crouches before the hop, where the usual ones don't fit
    double land = LAND_SQUASH;         // how flat the landing makes it; 0: it doesn't land yet
    Ease ease = Ease::by_kind;
    bool front = false;                // it is before the thing, not in it,
    double in_at = 2;                  // until the step is so far
    bool chase = false;                // it runs after the ball that has just rolled away
    double tilt = 0;                   // radians it leans forward
    struct Bob { double by = 0, hz = 0; } bob = {};  // its head goes up and down
};

struct Timing {
    bool fill = false;              // it lasts longer when the whole shall last longer
    double every = 0;               // beats: reaction, sound and sign come again after so many seconds
    struct { int least = 1, most = 1; } times = {};  // how often it's done in a row
    double chance = 1;              // whether it's done at all,
    int tie = 0;                    // or done just when the step so many places before is
};

// How a thing can react.
enum class Reaction : uint8_t { none, bob, sway, squash, flaps, dent, tilt, shred, nudge, roll, birds, ripple, screen };
enum class Sign : uint8_t { none, heart, z, nom, sniff, prrt };

struct Cues {
    struct { Reaction what = Reaction::none; double strength = 1, at = 0.5; } reaction = {};  // at: of the step, 0 to 1
    struct { std::string_view name = {}; double at = 0; } sound = {};
    Sign sign = Sign::none;
};

// A number of the figure: fixed, or one that follows the step.
struct Value {
    enum Kind : uint8_t {
        none, fixed,
        progress,  // how far the step is, 0 to 1
        sway,      // slowly to and fro, −1 to 1
        cycle,     // 0 to 1, twice a second
        slow_cycle,
        swipe,     // 0 over 1 to 0, over each beat, or over the step: a paw's stroke, a yawn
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
    Value pose_progress = {}, swipe_progress = {}, gaze = {}, mouth = {};  // as in FipOptions
    bool wiggle = false;
    bool front = false;         // it faces us
    bool uses_far_paw = false;  // its paws take turns
    bool shows_paws = true;     // they are seen on the box's edge
};

struct Step {
    std::string_view name;          // the outside driver tells it
    FipPose pose = FipPose::sit;
    SecondsRange secs = 0.5;
    Move move = {};
    Timing timing = {};
    Cues cues = {};
    PoseDetails details = {};
};

// ---- The ways to do something

struct WeightFactors {                     // how much more often it's chosen by
    double chaotic = 1, cuddly = 1, sleepy = 1, curious = 1, sneaky = 1;  // a Fip of this kind,
    double lonely = 1, content = 1;                                       // or in this mood

    constexpr double by(Trait trait) const { return std::array{chaotic, cuddly, sleepy, curious, sneaky}[size_t(trait)]; }
};

struct Variant {
    std::string_view name;
    double weight = 1;
    std::span<const Step> steps = {};
    std::string_view trick = {};  // it must have learned it
    bool dashes_after = false;    // and then dashes across the room
    bool again = false;           // only when it was tapped just before
    WeightFactors weight_factors = {};
};

std::span<const Variant> variants(Act act);

}  // namespace tuft::den
