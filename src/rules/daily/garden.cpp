#include "rules/daily/garden.h"

#include "base/numbers.h"
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"

namespace tuft::daily {
namespace {

static_assert(std::ranges::equal(PLANTS, PLANT_IDS, {}, &Plant::id));
static_assert(std::ranges::all_of(PLANTS, [](const Plant& plant) {
    return std::ranges::any_of(DEN_CATALOGUE, [&](const Thing& thing) { return thing.id.starts_with("pot_") && thing.id.substr(4) == plant.id; });
}), "each plant ends in a pot: a thing of rules/den/catalogue.h, \"pot_\" and the plant's id");

constexpr std::string_view STAGE_WORDS[] = {"a seed", "a little sprout", "leafy", "growing tall", "in bud", "in flower"};
constexpr int TALL = 3;  // quick plants skip this one

}  // namespace

const Plant* find_plant(std::string_view id) {
    const auto* found = std::ranges::find(PLANTS, id, &Plant::id);
    return found == PLANTS.end() ? nullptr : found;
}

int growth_stage(const std::optional<GardenPot>& pot, Date day) {
    return pot ? int(std::clamp<int64_t>(day.day - pot->planted.day, 0, plant_of(*pot).stages)) : -1;
}

bool is_in_flower(const std::optional<GardenPot>& pot, Date day) {
    return pot && growth_stage(pot, day) == plant_of(*pot).stages;
}

std::string_view stage_word(const Plant& plant, int stage) {
    const int skipped = int(std::size(STAGE_WORDS)) - 1 - plant.stages;
    return STAGE_WORDS[stage + (stage >= TALL ? skipped : 0)];
}

bool hang_window_box(Den& den) {
    for (DenRoom& room : den.rooms) {
        const auto window = std::ranges::find(room.items, ThingId("window"), &DenItem::id);
        const auto spot = find_spot(room, "window_box", window == room.items.end() ? 3 : window->x + 2, 0);
        if (!spot) continue;
        room.items.push_back(*spot);
        return true;
    }
    return false;
}

bool plant(Save& save, Time time, int at, std::string_view id) {
    Garden& garden = save.garden;
    const Plant* plant = find_plant(id);
    if (!garden.has_window_box || at < 0 || at >= int(garden.pots.size()) || garden.pots[size_t(at)] || !plant || garden.seeds.get(id) <= 0) return false;
    if (--garden.seeds[id] == 0) garden.seeds.erase(id);
    garden.pots[size_t(at)] = GardenPot{int(plant - PLANTS.data()), day_of(time)};
    return true;
}

std::optional<ThingId> collect_plant(Save& save, Time time, int at) {
    auto& pots = save.garden.pots;
    if (at < 0 || at >= int(pots.size()) || !is_in_flower(pots[size_t(at)], day_of(time))) return {};
    const auto thing = ThingId::find("pot_" + std::string(plant_of(*pots[size_t(at)]).id));
    save.inventory.owned[thing->text()].gift++;
    pots[size_t(at)].reset();
    return thing;
}

void give_seed(Save& save, Outcome& out, const Plant* plant) {
    Garden& garden = save.garden;
    if (!plant) plant = &PLANTS[size_t(wrap_index(garden.seeds_given, PLANTS.size()))];
    garden.seeds_given++;
    garden.seeds[plant->id]++;
    out.seeds.push_back(plant->id);
}

}  // namespace tuft::daily
