// The window box in the den. It has three pots, in which plants grow by one stage a day, even without water.
#pragma once
#include <array>
#include <optional>
#include <string_view>

#include "base/colour.h"
#include "rules/daily/day.h"
#include "rules/daily/outcome.h"
#include "rules/den/thing.h"

namespace tuft::daily {

// ---- plants ----

struct Plant {
    std::string_view id, name;
    int stages;  // number of days from seed to flower
    Colour leaf, flower;
};
// All plants, in the order of PLANT_IDS. The player gets seeds in the same order.
inline constexpr std::array<Plant, PLANT_IDS.size()> PLANTS = {{
    {"catgrass",  "Cat grass", 4, "#A6DB8E", "#B9E08A"},
    {"daisy",     "Daisy",     4, "#7DBE7A", "#FFFFFF"},
    {"catnip",    "Catnip",    4, "#86C49A", "#C9B3E6"},
    {"pansy",     "Pansy",     4, "#7DBE7A", "#B79BD0"},
    {"sunflower", "Sunflower", 5, "#78B865", "#FFD25A"},
    {"sweetpea",  "Sweet pea", 5, "#86C49A", "#F4B3B0"},
}};
// Returns nullptr if there is no such plant.
const Plant* find_plant(std::string_view id);
inline const Plant& plant_of(const GardenPot& pot) { return PLANTS[size_t(pot.seed.index())]; }

// ---- how they grow ----

// Returns the growth stage of the plant in a pot: 0 for a seed, up to Plant::stages for a plant in flower, and −1 for
// an empty pot.
int growth_stage(const std::optional<GardenPot>& pot, Date day);
bool is_in_flower(const std::optional<GardenPot>& pot, Date day);
// Describes a stage in words, such as "a little sprout".
std::string_view stage_word(const Plant& plant, int stage);
inline std::string_view stage_word(const GardenPot& pot, Date day) {
    return stage_word(plant_of(pot), growth_stage(pot, day));
}

// ---- what the player does ----

// Returns whether the player has a window box.
inline bool has_garden(const Save& save) { return save.garden.has_window_box; }
// Hangs a window box on a wall of the den, near a window if there is one. Returns false if no wall has room for it.
bool hang_window_box(Den& den);
// Gives the player a seed of `plant` or, if that is null, of the next plant in turn.
void give_seed(Save& save, Outcome& out, const Plant* plant = nullptr);
// Plants a seed in a pot, given by its index from 0 to 2. Returns false and changes nothing if the pot isn't empty, or
// if the player has no such seed.
bool plant(Save& save, Time time, int pot, std::string_view plant);
// Takes a plant in flower out of its pot, and adds it to the things that the player can place in the den. Returns
// nullopt if the plant isn't in flower yet.
std::optional<ThingId> collect_plant(Save& save, Time time, int pot);

}  // namespace tuft::daily
