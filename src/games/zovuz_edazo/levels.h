// The levels of the mini-game "zovuz_edazo", in which the Fip pushes things off shelves: see rules.h. A level says
// where the shelves and the things are, and how the human behaves.
//
// Positions are in stage units, as in rules.h.
#pragma once
#include <array>
#include <optional>
#include <string_view>

#include "base/colour.h"
#include "base/geometry.h"
#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::zovuz_edazo {

// ---- things that the Fip can push off the shelves ----

enum class Item : uint8_t { mug, plant, glass, books, yarn, vase, remote };

struct ItemInfo {
    double w, h;
    int points;                                // biscuits for knocking the item to the floor
    std::array<Colour, 3> shard_colours = {};  // for items that break
    bool breaks = false;
    bool rolls = false;
    bool is_precious = false;                  // whether the human reacts almost at once when the item breaks
};
inline constexpr ItemInfo ITEMS[] = {  // in the order of Item
    {.w = 22, .h = 22, .points = 3, .shard_colours = {"#F4B3B0", "#FFF6EC", "#F4B3B0"}, .breaks = true},
    {.w = 26, .h = 40, .points = 4, .shard_colours = {"#E89A72", "#8FD0A0", "#B97E58"}, .breaks = true},
    {.w = 16, .h = 28, .points = 3, .shard_colours = {"#D6EEFA", "#7CC2E8", "#D6EEFA"}, .breaks = true},
    {.w = 30, .h = 24, .points = 2},
    {.w = 22, .h = 22, .points = 2, .rolls = true},
    {.w = 24, .h = 42, .points = 12, .shard_colours = {"#7CC2E8", "#F2B544", "#FFF6EC"}, .breaks = true,
     .is_precious = true},
    {.w = 28, .h = 9, .points = 2},
};
constexpr const ItemInfo& info(Item item) { return ITEMS[size_t(item)]; }

// ---- levels ----

// A surface on which the Fip and things can stand: a shelf on the wall, or the top of a cat tree.
struct Platform {
    double left, right, y;
    bool is_cat_tree = false;
};

struct PlacedItem {
    Item item;
    int platform;               // index into Level::platforms
    double x;
    Colour colour = "#F4B3B0";  // only used for mugs
};

struct Level {
    std::string_view name;
    std::string_view rank;        // title for the player, shown in the list of levels
    int goal;                     // number of things that have to reach the floor
    double time_limit;            // in seconds

    // ---- the human's habits: times in seconds, and chances from 0 to 1 ----
    Range busy_seconds;           // how long the human looks at the phone
    Range watch_seconds;          // how long the human watches the shelves
    double warning_seconds;       // time from looking up to watching, in which the Fip can still stop moving
    double false_alarm_chance;    // chance that the human returns to the phone instead of watching
    double wand_chance;           // chance that the human takes out the feather wand instead of looking up
    double bliss_seconds;         // how long the human stays happy after the Fip has kneaded the lap
    double extra_lap_seconds;     // how much longer the Fip has to wait for the lap: see Human::until_lap_ready

    Vec2 start;                   // the Fip's first position
    StaticVector<Platform> platforms;
    StaticVector<PlacedItem, 10> items;
    std::optional<Range> box = {};  // left and right edge of a cardboard box on the floor, in which the Fip can hide
    std::string_view opening_message = {};  // shown at the beginning of the level; may be empty
};

inline constexpr Level LEVELS[] = {
    {.name = "Morning Mischief", .rank = "Kitten", .goal = 3, .time_limit = 70,
     .busy_seconds = {4.5, 6.5}, .watch_seconds = {1.6, 2.2}, .warning_seconds = 1.1,
     .false_alarm_chance = 0, .wand_chance = 0, .bliss_seconds = 8, .extra_lap_seconds = 8,
     .start = {60, 580},
     .platforms = {{30, 250, 470}, {110, 320, 350}},
     .items = {{Item::mug, 0, 200, "#F2A7B8"}, {Item::plant, 1, 282}, {Item::mug, 1, 170, "#5FB3D9"}}},

    {.name = "Book Club", .rank = "Kitten", .goal = 4, .time_limit = 70,
     .busy_seconds = {3.8, 5.6}, .watch_seconds = {1.8, 2.4}, .warning_seconds = 1,
     .false_alarm_chance = 0.1, .wand_chance = 0, .bliss_seconds = 7.5, .extra_lap_seconds = 9,
     .start = {60, 580},
     .platforms = {{30, 210, 470}, {150, 330, 350}, {20, 180, 230}},
     .items = {{Item::books, 0, 120}, {Item::mug, 0, 175, "#E9B44C"}, {Item::glass, 1, 230}, {Item::yarn, 1, 300},
               {Item::plant, 2, 60}}},

    {.name = "Domino Shelf", .rank = "House Fip", .goal = 5, .time_limit = 70,
     .busy_seconds = {3.4, 5}, .watch_seconds = {1.9, 2.6}, .warning_seconds = 0.9,
     .false_alarm_chance = 0.15, .wand_chance = 0, .bliss_seconds = 7, .extra_lap_seconds = 10,
     .start = {40, 580},
     .platforms = {{20, 300, 470}, {60, 250, 350}, {140, 330, 230}},
     .items = {{Item::mug, 0, 150, "#5DAE8B"}, {Item::glass, 0, 190}, {Item::mug, 0, 230, "#F2A7B8"},
               {Item::books, 1, 90}, {Item::yarn, 1, 210}, {Item::plant, 2, 300}}},

    {.name = "Box Fort", .rank = "House Fip", .goal = 5, .time_limit = 70,
     .busy_seconds = {2.8, 4.6}, .watch_seconds = {2, 2.8}, .warning_seconds = 0.85,
     .false_alarm_chance = 0.3, .wand_chance = 0.35, .bliss_seconds = 6.5, .extra_lap_seconds = 10,
     .start = {40, 580},
     .platforms = {{20, 170, 470}, {190, 320, 440}, {60, 260, 320}, {20, 140, 210}},
     .items = {{Item::glass, 0, 140}, {Item::mug, 1, 290, "#E9B44C"}, {Item::remote, 1, 230}, {Item::plant, 2, 240},
               {Item::books, 2, 110}, {Item::mug, 3, 100, "#5FB3D9"}},
     .box = Range{150, 240},
     .opening_message = "New: hop in the box to hide.\nYour human can't see you in there!"},

    {.name = "Nan's Best Vase", .rank = "Alley Fip", .goal = 6, .time_limit = 75,
     .busy_seconds = {2.6, 4.2}, .watch_seconds = {2, 3}, .warning_seconds = 0.8,
     .false_alarm_chance = 0.25, .wand_chance = 0.4, .bliss_seconds = 6, .extra_lap_seconds = 11,
     .start = {200, 580},
     .platforms = {{250, 320, 480, true}, {190, 280, 380, true}, {30, 230, 300}, {110, 330, 190}},
     .items = {{Item::mug, 2, 60, "#F2A7B8"}, {Item::glass, 2, 200}, {Item::yarn, 2, 130}, {Item::vase, 3, 300},
               {Item::plant, 3, 150}, {Item::mug, 3, 230, "#5DAE8B"}, {Item::remote, 1, 250}},
     .box = Range{30, 110}},

    {.name = "Legend of the Lounge", .rank = "Shadow Fip", .goal = 8, .time_limit = 80,
     .busy_seconds = {2, 3.4}, .watch_seconds = {2.2, 3.2}, .warning_seconds = 0.6,
     .false_alarm_chance = 0.35, .wand_chance = 0.5, .bliss_seconds = 5, .extra_lap_seconds = 12,
     .start = {40, 580},
     .platforms = {{20, 160, 480}, {210, 320, 470}, {80, 260, 370}, {20, 150, 260}, {180, 330, 200}},
     .items = {{Item::glass, 0, 40}, {Item::mug, 0, 130, "#E9B44C"}, {Item::books, 1, 240},
               {Item::mug, 1, 300, "#5FB3D9"}, {Item::plant, 2, 110}, {Item::glass, 2, 230}, {Item::yarn, 3, 60},
               {Item::mug, 3, 125, "#F2A7B8"}, {Item::vase, 4, 305}, {Item::remote, 4, 220}},
     .box = Range{170, 260}},
};

// ---- hints ----

// The hints of the first level, in the order in which they are shown. The next hint follows when the player has done
// what the current one says, or when the moment for it has passed.
inline constexpr std::string_view HINTS[] = {
    "Walk next to the mug and press the paw to swat it off!",
    "Use the up arrow to jump onto a shelf.",
    "Knock things off while your human is busy.",
    "When they look up, stop moving and sit still!",
    "Tip: walk over to your human and press the paw\nto make biscuits on their lap. It chills them out!",
};
// Indices into HINTS.
enum HintIndex : int {
    NO_HINT = -1,
    HINT_SWAT,
    HINT_JUMP,
    HINT_WAIT_UNTIL_BUSY,
    HINT_FREEZE,
    HINT_KNEAD,
    HINT_COUNT,
};
static_assert(std::size(HINTS) == HINT_COUNT, "every hint needs its text in HINTS and its name in HintIndex");

}  // namespace tuft::zovuz_edazo
