// Deroruza's evenings: who sits on the fence, and what else goes on in the garden.
#pragma once
#include <string_view>

#include "base/range.h"
#include "base/static_vector.h"
#include "rules/fip_options.h"

namespace tuft::standoff {

// What a neighbour does instead of the slow blink that it seemed to begin.
enum class Feint : uint8_t { nod, harrumph, groom };
// How it shows off.
enum class Display : uint8_t { none, groom, swat, chatter };

struct Neighbour {
    std::string_view name, mood;  // "Bluebell is shy"
    FipLook look;
    double scale;
    std::string_view bye;         // as it leaves
    Feint feint;
    Display display = Display::none;
    FipPose rests = FipPose::sit;
    // How it stares.
    FipEars ears = FipEars::forward;
    FipTail tail = FipTail::flick;
};

// What draws the Fip's eyes away.
enum class Lure : uint8_t { moth, leaf, bird, hedgehog, human, display };
enum class Lesson : uint8_t { hold, blink, breathe, fake, ignore };  // of the opening

struct Level {
    std::string_view name;
    Neighbour neighbour;
    uint32_t seed;
    int goal;                // hearts
    Range gap;               // seconds from one slow blink to the next
    double warning_seconds;  // how long it is announced
    double answer_window;    // and lasts
    double tense;            // how fast staring makes tense: 1 is too much
    double grace;            // the longest breath
    double feints;           // how many of the announced blinks are none
    struct Lures {
        Range gap;           // seconds from one lure to the next
        double comes;        // how long one is announced
        Range stays;         // seconds
        StaticVector<Lure> kinds;
    } lures;
    StaticVector<Lesson> lessons;
    bool tutorial = false;  // words say what to do
};

inline constexpr Level LEVELS[] = {
    {"Hello, Bluebell",
     {"Bluebell", "shy", {.base_colour = 5, .pattern = Pattern::tabby, .mark_colour = 6, .left_eye = 2, .right_eye = 2, .ears = Ears::round, .build = Build::slim, .collar = 4},
      2.7, "Eep!", Feint::nod},
     3, 3, {3.2, 4.6}, 1.1, 1.8, 0.055, 0.75, 0,
     {{5.5, 7.5}, 1.2, {1.1, 1.5}, {Lure::leaf, Lure::moth}}, {Lesson::hold, Lesson::blink}, true},

    {"Grumpy Next Door",
     {"Mr Grumbles", "grumpy", {.base_colour = 7, .pattern = Pattern::socks, .left_eye = 4, .right_eye = 4, .nose = 3, .fluff = 1, .build = Build::chunky,
       .face = FaceMark::eyebrow, .collar = NO_COLLAR},
      2.85, "Hmph!", Feint::harrumph, Display::none, FipPose::sit, FipEars::flat},
     84, 3, {3.4, 5}, 0.95, 1.45, 0.07, 0.65, 0.3,
     {{4.6, 6.4}, 1.05, {1.2, 1.7}, {Lure::leaf, Lure::bird, Lure::human}}, {Lesson::breathe, Lesson::fake}, true},

    {"The Show-off",
     {"Duke Marmalade", "a show-off", {.base_colour = 2, .pattern = Pattern::tabby, .mark_colour = 3, .nose = 1, .ears = Ears::tufted, .fluff = 1, .tail = Tail::plume,
       .build = Build::chunky, .accessory = Accessory::bow, .collar = 2},
      2.85, "Ta-ta!", Feint::groom, Display::groom},
     8, 4, {3.4, 5.2}, 0.85, 1.25, 0.08, 0.6, 0.28,
     {{4, 5.8}, 0.95, {1.3, 1.9}, {Lure::display, Lure::moth, Lure::bird, Lure::human}}, {Lesson::ignore}},

    {"Sleepyhead",
     {"Mochi", "sleepy", {.base_colour = 1, .pattern = Pattern::points, .mark_colour = 7, .left_eye = 2, .right_eye = 2, .nose = 3, .ears = Ears::round, .fluff = 1, .tail = Tail::plume,
       .collar = 0},
      2.75, "Yawn…", Feint::nod, Display::none, FipPose::loaf},
     13, 4, {4.6, 6.6}, 1, 1.3, 0.095, 0.55, 0.35,
     {{4.2, 6}, 0.9, {1.3, 1.8}, {Lure::leaf, Lure::hedgehog, Lure::moth}}, {}},

    {"Tiny Pebble",
     {"Pebble", "a kitten", {.base_colour = 0, .pattern = Pattern::patches, .mark_colour = 2, .left_eye = 0, .right_eye = 0, .build = Build::slim, .accessory = Accessory::flower, .collar = 5},
      2.15, "Wheee!", Feint::groom, Display::swat},
     21, 4, {2.8, 4}, 0.7, 0.95, 0.085, 0.5, 0.2,
     {{3, 4.2}, 0.85, {1, 1.4}, {Lure::display, Lure::moth, Lure::leaf, Lure::bird}}, {}},

    {"The Boss",
     {"Big Tom", "the boss", {.base_colour = 8, .pattern = Pattern::tuxedo, .fluff = 1, .tail = Tail::plume, .build = Build::chunky, .accessory = Accessory::crown, .collar = 3},
      3, "Pfft.", Feint::harrumph, Display::chatter, FipPose::sit, FipEars::flat, FipTail::swish},
     227, 5, {3.4, 5.2}, 0.75, 0.85, 0.1, 0.45, 0.35,
     {{3.2, 4.8}, 0.8, {1.3, 1.9}, {Lure::display, Lure::moth, Lure::leaf, Lure::bird, Lure::human, Lure::hedgehog}}, {}},
};

}  // namespace tuft::standoff
