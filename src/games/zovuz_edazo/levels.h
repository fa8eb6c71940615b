// Zovuz Edazo's lounges: what stands on which shelf, and how long the human looks at what.
#pragma once
#include <array>
#include <optional>
#include <span>
#include <string_view>

#include "base/colour.h"
#include "base/geometry.h"
#include "base/range.h"
#include "base/static_vector.h"

namespace tuft::zovuz_edazo {

// ---- the things

enum class Item : uint8_t { mug, plant, glass, books, yarn, vase, remote };

struct ItemInfo {
    double w, h;
    int points;
    std::array<Colour, 3> shards = {};  // what it breaks into, where it does; a mug's first is its own colour
    bool breaks = false;
    bool rolls = false;
    bool precious = false;              // nobody can overhear its end
};
inline constexpr ItemInfo ITEMS[] = {
    {22, 22,  3, {"#F4B3B0", "#FFF6EC", "#F4B3B0"}, true},
    {26, 40,  4, {"#E89A72", "#8FD0A0", "#B97E58"}, true},
    {16, 28,  3, {"#D6EEFA", "#7CC2E8", "#D6EEFA"}, true},
    {30, 24,  2},
    {22, 22,  2, {}, false, true},
    {24, 42, 12, {"#7CC2E8", "#F2B544", "#FFF6EC"}, true, false, true},
    {28,  9,  2},
};
constexpr const ItemInfo& info(Item item) { return ITEMS[size_t(item)]; }

// ---- the levels

// Something to stand on: a shelf on the wall, or the top of a cat tree.
struct Board {
    double x1, x2, y;
    bool tree = false;
};

struct Placed {
    Item item;
    int board;
    double x;
    Colour colour = "#F4B3B0";  // of a mug
};

struct Level {
    std::string_view name, tier;
    int goal;                // so many things have to reach the floor
    double time_limit;
    Range busy, watch;       // how long the human looks at the phone, and at the shelves
    double warning_seconds;  // how long it takes to look up
    double fake, wand;       // how often it looks down again at once, and how often it takes the feather wand
    double bliss, lap;       // how long it is content after a knead, and until its lap is ready again
    Vec2 start;              // of the Fip
    StaticVector<Board> boards;
    StaticVector<Placed, 10> items;
    std::optional<Range> box = {};  // from here to there stands one to hide in
    std::string_view news = {};     // told when it begins
};

inline constexpr Level LEVELS[] = {
    {"Morning Mischief", "Kitten", 3, 70, {4.5, 6.5}, {1.6, 2.2}, 1.1, 0, 0, 8, 8, {60, 580},
     {{30, 250, 470}, {110, 320, 350}},
     {{Item::mug, 0, 200, "#F2A7B8"}, {Item::plant, 1, 282}, {Item::mug, 1, 170, "#5FB3D9"}}},

    {"Book Club", "Kitten", 4, 70, {3.8, 5.6}, {1.8, 2.4}, 1, 0.1, 0, 7.5, 9, {60, 580},
     {{30, 210, 470}, {150, 330, 350}, {20, 180, 230}},
     {{Item::books, 0, 120}, {Item::mug, 0, 175, "#E9B44C"}, {Item::glass, 1, 230}, {Item::yarn, 1, 300}, {Item::plant, 2, 60}}},

    {"Domino Shelf", "House Fip", 5, 70, {3.4, 5}, {1.9, 2.6}, 0.9, 0.15, 0, 7, 10, {40, 580},
     {{20, 300, 470}, {60, 250, 350}, {140, 330, 230}},
     {{Item::mug, 0, 150, "#5DAE8B"}, {Item::glass, 0, 190}, {Item::mug, 0, 230, "#F2A7B8"}, {Item::books, 1, 90}, {Item::yarn, 1, 210}, {Item::plant, 2, 300}}},

    {"Box Fort", "House Fip", 5, 70, {2.8, 4.6}, {2, 2.8}, 0.85, 0.3, 0.35, 6.5, 10, {40, 580},
     {{20, 170, 470}, {190, 320, 440}, {60, 260, 320}, {20, 140, 210}},
     {{Item::glass, 0, 140}, {Item::mug, 1, 290, "#E9B44C"}, {Item::remote, 1, 230}, {Item::plant, 2, 240}, {Item::books, 2, 110}, {Item::mug, 3, 100, "#5FB3D9"}},
     Range{150, 240}, "New: hop in the box to hide.\nYour human can't see you in there!"},

    {"Nan's Best Vase", "Alley Fip", 6, 75, {2.6, 4.2}, {2, 3}, 0.8, 0.25, 0.4, 6, 11, {200, 580},
     {{250, 320, 480, true}, {190, 280, 380, true}, {30, 230, 300}, {110, 330, 190}},
     {{Item::mug, 2, 60, "#F2A7B8"}, {Item::glass, 2, 200}, {Item::yarn, 2, 130}, {Item::vase, 3, 300}, {Item::plant, 3, 150}, {Item::mug, 3, 230, "#5DAE8B"},
      {Item::remote, 1, 250}},
     Range{30, 110}},

    {"Legend of the Lounge", "Shadow Fip", 8, 80, {2, 3.4}, {2.2, 3.2}, 0.6, 0.35, 0.5, 5, 12, {40, 580},
     {{20, 160, 480}, {210, 320, 470}, {80, 260, 370}, {20, 150, 260}, {180, 330, 200}},
     {{Item::glass, 0, 40}, {Item::mug, 0, 130, "#E9B44C"}, {Item::books, 1, 240}, {Item::mug, 1, 300, "#5FB3D9"}, {Item::plant, 2, 110}, {Item::glass, 2, 230},
      {Item::yarn, 3, 60}, {Item::mug, 3, 125, "#F2A7B8"}, {Item::vase, 4, 305}, {Item::remote, 4, 220}},
     Range{170, 260}},
};

// The first level's lessons. Each makes room for the next once the player has seen to it.
inline constexpr std::string_view HINTS[] = {
    "Walk next to the mug and press the paw to swat it off!",
    "Use the up arrow to jump onto a shelf.",
    "Knock things off while your human is busy.",
    "When they look up, stop moving and sit still!",
    "Tip: walk over to your human and press the paw\nto make biscuits on their lap. It chills them out!",
};

}  // namespace tuft::zovuz_edazo
