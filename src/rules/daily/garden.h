// The window box: three pots in which held seeds grow by a stage a day, whatever the player does.
#pragma once
#include <array>
#include <optional>
#include <string_view>

#include "base/colour.h"
#include "rules/daily/day.h"
#include "rules/daily/outcome.h"
#include "rules/den/thing.h"

namespace tuft::daily {

struct Plant {
    std::string_view id, name;
    int stages;  // days until it flowers
    Colour leaf, flower;
};
// In the order of PLANT_IDS. Seeds are given in this order, too.
inline constexpr std::array<Plant, PLANT_IDS.size()> PLANTS = {{
    {"catgrass",  "Cat grass", 4, "#A6DB8E", "#B9E08A"},
    {"daisy",     "Daisy",     4, "#7DBE7A", "#FFFFFF"},
    {"catnip",    "Catnip",    4, "#86C49A", "#C9B3E6"},
    {"pansy",     "Pansy",     4, "#7DBE7A", "#B79BD0"},
    {"sunflower", "Sunflower", 5, "#78B865", "#FFD25A"},
    {"sweetpea",  "Sweet pea", 5, "#86C49A", "#F4B3B0"},
}};
const Plant* find_plant(std::string_view id);
inline const Plant& plant_of(const GardenPot& pot) { return PLANTS[size_t(pot.seed.index())]; }

// How far a pot has grown on a day: 0 is a seed, its plant's `stages` in flower; -1 for an empty pot.
int growth_stage(const std::optional<GardenPot>& pot, Date day);
bool is_in_flower(const std::optional<GardenPot>& pot, Date day);
std::string_view stage_word(const Plant& plant, int stage);  // "a little sprout"
inline std::string_view stage_word(const GardenPot& pot, Date day) { return stage_word(plant_of(pot), growth_stage(pot, day)); }

inline bool has_garden(const Save& save) { return save.garden.has_window_box; }
// Hangs up a window box, beside a window if it can be. False where no wall has room for it.
bool hang_window_box(Den& den);
// Plants a seed that the player holds in an empty pot, 0 to 2. False, and nothing changes, where that can't be.
bool plant(Save& save, Time time, int pot, std::string_view plant);
// Makes a thing for the den of a plant in flower, and room for the next one.
std::optional<ThingId> collect_plant(Save& save, Time time, int pot);

// Gives a seed: the next in turn, unless a plant is named.
void give_seed(Save& save, Outcome& out, const Plant* plant = nullptr);

}  // namespace tuft::daily
