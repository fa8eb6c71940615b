#include "rules/den/shop.h"

#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/unlocks.h"
#include "rules/results.h"

namespace tuft {
namespace {

constexpr bool sold(ThingId id) {
    const Unlock::By by = catalogue_row(id).unlock.by;
    return by != Unlock::By::start && by != Unlock::By::keepsake;
}

constexpr auto SOLD = [] {
    std::array<ThingId, size_t(std::ranges::count_if(ALL_THINGS, sold))> ids;
    std::ranges::copy_if(ALL_THINGS, ids.begin(), sold);
    return ids;
}();

}  // namespace

std::span<const ThingId> things_for_sale() { return SOLD; }

int owned_count(const Inventory& inventory, ThingId id) {
    const Owned* owned = inventory.owned.find(id.text());
    return owned ? owned->count() : 0;
}

int spare_count(const Save& save, ThingId id) { return owned_count(save.inventory, id) - placed_count(save.den, id); }

ShopEntry shop_entry(ThingId id, const Save& save) {
    using enum ShopEntry::State;
    const int copies = owned_count(save.inventory, id);
    const auto state = !is_unlocked(id->unlock, save) ? locked : id->cost > 0 ? buy : copies > 0 ? owned : free;
    return {id, state, unlock_label(id->unlock), id->cost, copies, save.biscuits >= id->cost};
}

std::vector<ThingId> new_things(const Save& save) {
    std::vector<ThingId> fresh;
    for (ThingId id : SOLD)
        if (is_unlocked(id->unlock, save) && owned_count(save.inventory, id) == 0 && !save.inventory.seen.has(id.text())) fresh.push_back(id);
    return fresh;
}

std::vector<ThingId> newly_unlocked(const Save& save, double before, std::string_view game, double game_before) {
    std::vector<ThingId> reached;
    for (ThingId id : SOLD) {
        const Unlock& rule = id->unlock;
        const bool by_game = rule.by == Unlock::By::game;
        if (by_game ? rule.id != game : rule.by != Unlock::By::stars) continue;
        if ((by_game ? game_before : before) < rule.n && rule.n <= counted_stars(rule, save)) reached.push_back(id);
    }
    return reached;
}

BuyResult buy_item(Save& save, ThingId id) {
    if (!is_unlocked(id->unlock, save)) return BuyResult::locked;
    if (id->cost == 0 && owned_count(save.inventory, id) > 0) return BuyResult::owned;
    if (save.biscuits < id->cost) return BuyResult::too_few_biscuits;
    save.biscuits -= id->cost;
    save.inventory.owned[id.text()].earned++;
    return BuyResult::ok;
}

}  // namespace tuft
