// The levels of the mini-game "standoff", which players know as "Deroruza". In each level, a different neighbour sits
// on the garden fence. All neighbours are Fips. The player's Fip and the neighbour stare at each other. A slow blink is
// a friendly greeting: see rules.h.
#pragma once
#include <string_view>

#include "base/range.h"
#include "base/static_vector.h"
#include "rules/fip_options.h"

namespace tuft::standoff {

// What the neighbour does in a feint: it seems to begin a slow blink, but then does one of these things instead.
enum class Feint : uint8_t { nod, harrumph, groom };
// The way in which a neighbour shows off to distract the Fip.
enum class ShowOff : uint8_t { none, groom, swat, chatter };

// The look and the habits of a neighbour.
struct NeighbourTraits {
    std::string_view name;
    std::string_view mood;      // completes the sentence "Bluebell is …"
    FipLook look;
    double size;                // scale of the figure
    std::string_view farewell;  // shown above the neighbour when it leaves
    Feint feint;
    ShowOff show_off = ShowOff::none;
    FipPose resting_pose = FipPose::sit;
    FipEars staring_ears = FipEars::forward;
    FipTail staring_tail = FipTail::flick;
};

// Distractions that tempt the player's Fip to look away from the neighbour.
enum class DistractionKind : uint8_t {
    moth,
    leaf,      // falls past the Fip's nose
    bird,
    hedgehog,
    human,     // calls the Fip from the window
    show_off,  // the neighbour shows off
};

// The lessons that the opening card teaches before a level. Each is shown as an icon.
enum class Lesson : uint8_t {
    hold,     // teaches the player to hold a finger down to make the Fip stare
    blink,    // teaches the player to lift the finger when the neighbour blinks slowly
    breathe,  // teaches the player to lift the finger for a moment to relax the Fip
    feint,    // teaches that the neighbour may only pretend to blink slowly
    ignore,   // teaches the player to keep the finger down during a distraction
};

struct Level {
    std::string_view name;
    NeighbourTraits neighbour;
    uint32_t seed;              // random seed for blinks, feints and distractions; the same in every run
    int goal;                   // number of hearts that the friendship must reach to win the level
    Range blink_interval;       // seconds for which the two stare at each other until the neighbour's next slow blink
    double warning_seconds;     // seconds for which the neighbour's eyes and tail announce a slow blink
    double blink_seconds;       // duration of a slow blink
    double tension_speed;       // increase of the Fip's tension per second of staring; see StareRun::tension
    double max_breath_seconds;  // seconds for which the Fip may look away without offending the neighbour
    double feint_chance;        // chance that an announced blink is a feint
    struct Distractions {
        Range interval;           // seconds for which the two stare at each other until the next distraction
        double approach_seconds;  // seconds that a distraction takes to arrive
        Range stay_seconds;       // seconds for which a distraction then tempts the Fip to look at it
        StaticVector<DistractionKind> kinds;
    } distractions;
    StaticVector<Lesson> lessons;
    bool has_hints = false;  // whether words on the screen say what to do
};

inline constexpr Level LEVELS[] = {
    {.name = "Hello, Bluebell",
     .neighbour = {.name = "Bluebell", .mood = "shy",
                   .look = {.base_colour = 5, .pattern = Pattern::tabby, .mark_colour = 6, .left_eye = 2,
                            .right_eye = 2, .ears = Ears::round, .build = Build::slim, .collar = 4},
                   .size = 2.7, .farewell = "Eep!", .feint = Feint::nod},
     .seed = 3, .goal = 3,
     .blink_interval = {3.2, 4.6}, .warning_seconds = 1.1, .blink_seconds = 1.8,
     .tension_speed = 0.055, .max_breath_seconds = 0.75, .feint_chance = 0,
     .distractions = {.interval = {5.5, 7.5}, .approach_seconds = 1.2, .stay_seconds = {1.1, 1.5},
                      .kinds = {DistractionKind::leaf, DistractionKind::moth}},
     .lessons = {Lesson::hold, Lesson::blink}, .has_hints = true},

    {.name = "Grumpy Next Door",
     .neighbour = {.name = "Mr Grumbles", .mood = "grumpy",
                   .look = {.base_colour = 7, .pattern = Pattern::socks, .left_eye = 4, .right_eye = 4, .nose = 3,
                            .fluff = 1, .build = Build::chunky, .face = FaceMark::eyebrow, .collar = NO_COLLAR},
                   .size = 2.85, .farewell = "Hmph!", .feint = Feint::harrumph, .staring_ears = FipEars::flat},
     .seed = 84, .goal = 3,
     .blink_interval = {3.4, 5}, .warning_seconds = 0.95, .blink_seconds = 1.45,
     .tension_speed = 0.07, .max_breath_seconds = 0.65, .feint_chance = 0.3,
     .distractions = {.interval = {4.6, 6.4}, .approach_seconds = 1.05, .stay_seconds = {1.2, 1.7},
                      .kinds = {DistractionKind::leaf, DistractionKind::bird, DistractionKind::human}},
     .lessons = {Lesson::breathe, Lesson::feint}, .has_hints = true},

    {.name = "The Show-off",
     .neighbour = {.name = "Duke Marmalade", .mood = "a show-off",
                   .look = {.base_colour = 2, .pattern = Pattern::tabby, .mark_colour = 3, .nose = 1,
                            .ears = Ears::tufted, .fluff = 1, .tail = Tail::plume, .build = Build::chunky,
                            .accessory = Accessory::bow, .collar = 2},
                   .size = 2.85, .farewell = "Ta-ta!", .feint = Feint::groom, .show_off = ShowOff::groom},
     .seed = 8, .goal = 4,
     .blink_interval = {3.4, 5.2}, .warning_seconds = 0.85, .blink_seconds = 1.25,
     .tension_speed = 0.08, .max_breath_seconds = 0.6, .feint_chance = 0.28,
     .distractions = {.interval = {4, 5.8}, .approach_seconds = 0.95, .stay_seconds = {1.3, 1.9},
                      .kinds = {DistractionKind::show_off, DistractionKind::moth, DistractionKind::bird,
                                DistractionKind::human}},
     .lessons = {Lesson::ignore}},

    {.name = "Sleepyhead",
     .neighbour = {.name = "Mochi", .mood = "sleepy",
                   .look = {.base_colour = 1, .pattern = Pattern::points, .mark_colour = 7, .left_eye = 2,
                            .right_eye = 2, .nose = 3, .ears = Ears::round, .fluff = 1, .tail = Tail::plume,
                            .collar = 0},
                   .size = 2.75, .farewell = "Yawn…", .feint = Feint::nod, .resting_pose = FipPose::loaf},
     .seed = 13, .goal = 4,
     .blink_interval = {4.6, 6.6}, .warning_seconds = 1, .blink_seconds = 1.3,
     .tension_speed = 0.095, .max_breath_seconds = 0.55, .feint_chance = 0.35,
     .distractions = {.interval = {4.2, 6}, .approach_seconds = 0.9, .stay_seconds = {1.3, 1.8},
                      .kinds = {DistractionKind::leaf, DistractionKind::hedgehog, DistractionKind::moth}},
     .lessons = {}},

    {.name = "Tiny Pebble",
     .neighbour = {.name = "Pebble", .mood = "a kitten",
                   .look = {.base_colour = 0, .pattern = Pattern::patches, .mark_colour = 2, .left_eye = 0,
                            .right_eye = 0, .build = Build::slim, .accessory = Accessory::flower, .collar = 5},
                   .size = 2.15, .farewell = "Wheee!", .feint = Feint::groom, .show_off = ShowOff::swat},
     .seed = 21, .goal = 4,
     .blink_interval = {2.8, 4}, .warning_seconds = 0.7, .blink_seconds = 0.95,
     .tension_speed = 0.085, .max_breath_seconds = 0.5, .feint_chance = 0.2,
     .distractions = {.interval = {3, 4.2}, .approach_seconds = 0.85, .stay_seconds = {1, 1.4},
                      .kinds = {DistractionKind::show_off, DistractionKind::moth, DistractionKind::leaf,
                                DistractionKind::bird}},
     .lessons = {}},

    {.name = "The Boss",
     .neighbour = {.name = "Big Tom", .mood = "the boss",
                   .look = {.base_colour = 8, .pattern = Pattern::tuxedo, .fluff = 1, .tail = Tail::plume,
                            .build = Build::chunky, .accessory = Accessory::crown, .collar = 3},
                   .size = 3, .farewell = "Pfft.", .feint = Feint::harrumph, .show_off = ShowOff::chatter,
                   .staring_ears = FipEars::flat, .staring_tail = FipTail::swish},
     .seed = 227, .goal = 5,
     .blink_interval = {3.4, 5.2}, .warning_seconds = 0.75, .blink_seconds = 0.85,
     .tension_speed = 0.1, .max_breath_seconds = 0.45, .feint_chance = 0.35,
     .distractions = {.interval = {3.2, 4.8}, .approach_seconds = 0.8, .stay_seconds = {1.3, 1.9},
                      .kinds = {DistractionKind::show_off, DistractionKind::moth, DistractionKind::leaf,
                                DistractionKind::bird, DistractionKind::human, DistractionKind::hedgehog}},
     .lessons = {}},
};

}  // namespace tuft::standoff
