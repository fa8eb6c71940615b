/*
 * Moves a plant from seed to den thing through the save: give_seed() raises a seed count, plant()
 * turns one seed into a pot with its planting day, and collect_plant() empties the pot into the
 * inventory. Growth is never stored: it is worked out from the planting day whenever it is needed,
 * so no daily update has to run.
 */
#include "rules/daily/garden.h"

#include "base/numbers.h"
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"

namespace tuft::daily {
namespace {

// Compares the id after the four characters of "pot_", so "pot_daisy" matches the plant "daisy".
// collect_plant() relies on this match when it looks up the thing.
constexpr bool has_den_thing(const Plant& plant) {
    return std::ranges::any_of(DEN_CATALOGUE, [&](const Thing& thing) {
        return thing.id.starts_with("pot_") && thing.id.substr(4) == plant.id;
    });
}
static_assert(std::ranges::equal(PLANTS, PLANT_IDS, {}, &Plant::id),
              "PLANTS needs a row for every id in PLANT_IDS, in the same order");
static_assert(std::ranges::all_of(PLANTS, has_den_thing),
              "every plant in PLANTS needs its pot in DEN_CATALOGUE, with an id such as pot_daisy");

constexpr std::string_view STAGE_WORDS[] = {"a seed",       "a little sprout", "leafy",
                                            "growing tall", "in bud",          "in flower"};
constexpr int GROWING_TALL = 3;  // index into STAGE_WORDS; plants with only four stages skip it

// Returns nullptr if there is no pot with this index.
std::optional<GardenPot>* find_pot(Save& save, int index) {
    auto& pots = save.garden.pots;
    return index >= 0 && index < int(pots.size()) ? &pots[size_t(index)] : nullptr;
}

}  // namespace

const Plant* find_plant(std::string_view id) {
    const auto* found = std::ranges::find(PLANTS, id, &Plant::id);
    return found == PLANTS.end() ? nullptr : found;
}

int growth_stage(const std::optional<GardenPot>& pot, Date day) {
    if (!pot) return -1;
    // A daisy planted on day 10 has stage 2 on day 12, and still 4 on day 20. A day before
    // planting gives 0.
    return int(std::clamp<int64_t>(day.day - pot->planted.day, 0, plant_of(*pot).stages));
}

bool is_in_flower(const std::optional<GardenPot>& pot, Date day) {
    return pot && growth_stage(pot, day) == plant_of(*pot).stages;
}

std::string_view stage_word(const Plant& plant, int stage) {
    // With four stages, one word is skipped, so stage 3 is "in bud" and stage 4 "in flower"; with
    // five, none is. The stage must be from 0 to `plant.stages`, so not the −1 of an empty pot.
    const int skipped_words = int(std::size(STAGE_WORDS)) - 1 - plant.stages;
    return STAGE_WORDS[stage < GROWING_TALL ? stage : stage + skipped_words];
}

bool hang_window_box(Den& den) {
    constexpr int USUAL_X = 3;  // cell to try first in a room without a window
    for (DenRoom& room : den.rooms) {
        const auto window = std::ranges::find(room.items, ThingId("window"), &DenItem::id);
        const int wanted_x = window == room.items.end() ? USUAL_X : window->x + 2;
        const auto spot = find_spot(room, "window_box", wanted_x, 0);
        if (!spot) continue;
        room.items.push_back(*spot);
        return true;
    }
    return false;
}

void give_seed(Save& save, Outcome& out, const Plant* plant) {
    Garden& garden = save.garden;
    // After seven seeds the index wraps to 1, the daisy. Seeds of a named plant raise the count
    // too, so they also move the turn on.
    if (!plant) plant = &PLANTS[size_t(wrap_index(garden.seeds_given, PLANTS.size()))];
    garden.seeds_given++;
    garden.seeds[plant->id]++;
    out.seeds.push_back(plant->id);
}

bool plant(Save& save, Time time, int pot_index, std::string_view id) {
    Garden& garden = save.garden;
    std::optional<GardenPot>* const pot = find_pot(save, pot_index);
    const Plant* const plant = find_plant(id);
    const bool has_empty_pot = garden.has_window_box && pot && !*pot;
    const bool has_seed = plant && garden.seeds.get(id) > 0;
    // Everything is checked before the first change, so a refusal leaves the save as it was.
    if (!has_empty_pot || !has_seed) return false;

    int& seeds = garden.seeds[id];
    seeds--;
    if (seeds == 0) garden.seeds.erase(id);
    *pot = GardenPot{.seed = int(plant - PLANTS.data()), .planted = day_of(time)};
    return true;
}

std::optional<ThingId> collect_plant(Save& save, Time time, int pot_index) {
    std::optional<GardenPot>* const pot = find_pot(save, pot_index);
    if (!pot || !is_in_flower(*pot, day_of(time))) return {};
    // The plant's id has to be read before the pot is reset. The lookup always finds a thing,
    // because the assertion above covers every plant.
    const auto thing = ThingId::find("pot_" + std::string(plant_of(**pot).id));
    save.inventory.owned[thing->text()].given++;
    pot->reset();
    return thing;
}

}  // namespace tuft::daily
