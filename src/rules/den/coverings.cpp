/*
 * Works out whether each wallpaper and floor is locked, for sale or owned, and applies purchases
 * and room changes to the save. Free and earned coverings are never recorded as bought: whether
 * the player owns them follows from their unlock condition at each call. Sold ones are owned once
 * their index is in the inventory's list for that kind. buy_covering() decides by
 * covering_state(), which asks owns_covering(), so the shop's display and the sale follow the same
 * rules.
 */
#include "rules/den/coverings.h"

#include "rules/den/unlocks.h"

namespace tuft {
namespace {

using enum Unlock::By;

// Saves store the indexes of wallpapers and floors, so new rows have to be added at the end.
constexpr CoveringDef WALLS[] = {
    {"Rose diamonds"},
    {"Mint stripes"},
    {"Butter gingham"},
    {"Sky clouds",     {stars, 3},             20},
    {"Lilac hearts",   {hearts, 3}},
    {"Polka dots",     {stars, 7},             30},
    {"Leafy sprigs",   {page, 2, "garden"}},
    {"Starry night",   {page, 4, "skies"}},
    {"Peach scallops", {stars, 12},            40},
    {"Paw prints",     {page, 3, "housenaps"}},
};
constexpr CoveringDef FLOORS[] = {
    {"Rosy boards"},
    {"Honey boards"},
    {"Mint check tiles", {stars, 2},         15},
    {"Lilac carpet",     {stars, 5},         25},
    {"Butter parquet",   {stars, 10},        40},
    {"Sky boards",       {hearts, 5}},
    {"Daisy carpet",     {page, 4, "naps"}},
};
static_assert(std::size(WALLS) == decltype(DenRoom::wall)::size,
              "DenRoom::wall (rules/save.h) must be a Choice with as many options as WALLS has rows");
static_assert(std::size(FLOORS) == decltype(DenRoom::floor)::size,
              "DenRoom::floor (rules/save.h) must be a Choice with as many options as FLOORS has rows");

// Returns null if there is no such covering.
const CoveringDef* find_covering(Covering covering) {
    const auto all = den_coverings(covering.kind);
    const bool exists = covering.index >= 0 && size_t(covering.index) < all.size();
    return exists ? &all[size_t(covering.index)] : nullptr;
}

// Coverings is deduced as const or non-const, so owns_covering() can read a const save and
// buy_covering() can append, both through this one function.
template <class Coverings>
auto& bought_indexes(Coverings& bought, CoveringKind kind) {
    return kind == CoveringKind::wall ? bought.wall : bought.floor;
}

}  // namespace

std::span<const CoveringDef> den_coverings(CoveringKind kind) {
    if (kind == CoveringKind::wall) return WALLS;
    return FLOORS;
}

bool owns_covering(const Save& save, Covering covering) {
    const CoveringDef* def = find_covering(covering);
    if (!def) return false;
    const bool is_free = def->unlock.by == start || def->earned();
    if (is_free) return is_unlocked(def->unlock, save);
    const auto& bought = bought_indexes(save.inventory.coverings, covering.kind);
    return std::ranges::find(bought, covering.index) != bought.end();
}

std::optional<CoveringState> covering_state(const Save& save, Covering covering) {
    const CoveringDef* def = find_covering(covering);
    if (!def) return {};
    using enum CoveringState::State;
    auto state = locked;
    // Ownership has to be tested first. A bought covering usually still meets its unlock
    // condition, so it would otherwise be offered again. Earned coverings go straight from locked
    // to owned.
    if (owns_covering(save, covering)) state = owned;
    else if (!def->earned() && is_unlocked(def->unlock, save)) state = buy;
    return CoveringState{.covering = covering,
                         .name = def->name,
                         .state = state,
                         .cost = def->cost,
                         .affordable = save.biscuits >= def->cost,
                         .unlock_text = unlock_label(def->unlock),
                         .earned = def->earned()};
}

std::vector<Covering> coverings_for_sale() {
    std::vector<Covering> list;
    for (CoveringKind kind : {CoveringKind::wall, CoveringKind::floor})
        for (int i = 0; const CoveringDef& def : den_coverings(kind)) {
            if (def.unlock.by == stars) list.push_back({kind, i});
            i++;
        }
    // Mixes both kinds by stars: the floor for 2, the wallpaper for 3, the floor for 5, and so on
    // up to the wallpaper for 12. At equal numbers, the stable sort would keep wallpapers first.
    std::ranges::stable_sort(list, {}, [](Covering covering) { return find_covering(covering)->unlock.needed; });
    return list;
}

std::vector<Covering> new_coverings(const Save& save) {
    std::vector<Covering> coverings = coverings_for_sale();
    std::erase_if(coverings, [&](Covering covering) {
        // The state can be read without a check because coverings_for_sale() lists only existing
        // coverings.
        const bool can_be_bought = covering_state(save, covering)->state == CoveringState::State::buy;
        const bool was_seen = save.inventory.seen.has(covering_seen_key(covering));
        return !can_be_bought || was_seen;
    });
    return coverings;
}

std::string covering_seen_key(Covering covering) {
    return (covering.kind == CoveringKind::wall ? "look:wall:" : "look:floor:") + std::to_string(covering.index);
}

BuyResult buy_covering(Save& save, Covering covering) {
    const auto offer = covering_state(save, covering);
    if (!offer) return BuyResult::unknown;
    if (offer->state == CoveringState::State::owned) return BuyResult::owned;
    if (offer->state == CoveringState::State::locked) return BuyResult::locked;
    if (!offer->affordable) return BuyResult::too_few_biscuits;
    // All refusals have returned by now, so the payment and the new entry happen together or not
    // at all. The price is at most the balance: with 20 biscuits and a cost of 20, 0 remain.
    save.biscuits -= offer->cost;
    bought_indexes(save.inventory.coverings, covering.kind).push_back(covering.index);
    return BuyResult::ok;
}

bool set_room_covering(Save& save, int room_index, Covering covering) {
    const bool room_exists = room_index >= 0 && size_t(room_index) < save.den.rooms.size();
    // The ownership test also rejects an index outside the list, so only existing coverings reach
    // the room.
    if (!room_exists || !owns_covering(save, covering)) return false;
    DenRoom& room = save.den.rooms[size_t(room_index)];
    return covering.kind == CoveringKind::wall ? room.wall.set(covering.index) : room.floor.set(covering.index);
}

}  // namespace tuft
