/*
 * Decides what the shop offers, how each thing appears in it, and whether a purchase goes through.
 * The things for sale are picked from the catalogue at compile time; everything else is worked out
 * from the save on each call, so no state is kept here. buy_item() is the one function that
 * changes the save: it takes the biscuits and adds a copy, which the next shop_entry() then
 * reports.
 */
#include "rules/den/shop.h"

#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/unlocks.h"
#include "rules/results.h"

namespace tuft {
namespace {

constexpr bool is_for_sale(ThingId id) {
    const Unlock::By by = catalogue_row(id).unlock.by;
    return by != Unlock::By::start && by != Unlock::By::keepsake;
}

constexpr auto FOR_SALE = [] {
    // The size of the array has to be known at compile time, so the things are counted first and
    // copied afterwards. Both passes must use the same condition, or the array wouldn't match its
    // contents.
    std::array<ThingId, size_t(std::ranges::count_if(ALL_THINGS, is_for_sale))> ids;
    std::ranges::copy_if(ALL_THINGS, ids.begin(), is_for_sale);
    return ids;
}();

ShopEntry::State state_of(const Thing& thing, int copies, const Save& save) {
    if (!is_unlocked(thing.unlock, save)) return ShopEntry::State::locked;
    // A thing that costs biscuits stays `buy` however many copies there are, so only free things
    // can become `owned`.
    if (thing.cost > 0) return ShopEntry::State::buy;
    return copies > 0 ? ShopEntry::State::owned : ShopEntry::State::free;
}

}  // namespace

std::span<const ThingId> things_for_sale() { return FOR_SALE; }

int owned_count(const Inventory& inventory, ThingId id) {
    // A thing that the player never got has no record, which counts as 0 copies.
    const Owned* owned = inventory.owned.find(id.text());
    return owned ? owned->count() : 0;
}

int spare_count(const Save& save, ThingId id) { return owned_count(save.inventory, id) - placed_count(save.den, id); }

ShopEntry shop_entry(ThingId id, const Save& save) {
    const int copies = owned_count(save.inventory, id);
    return {.id = id,
            .state = state_of(*id, copies, save),
            .unlock_text = unlock_label(id->unlock),
            .cost = id->cost,
            .owned = copies,
            .affordable = save.biscuits >= id->cost};
}

std::vector<ThingId> new_things(const Save& save) {
    std::vector<ThingId> things;
    for (ThingId id : FOR_SALE) {
        const bool is_owned = owned_count(save.inventory, id) > 0;
        const bool was_seen = save.inventory.seen.has(id.text());
        if (!is_owned && !was_seen && is_unlocked(id->unlock, save)) things.push_back(id);
    }
    return things;
}

std::vector<ThingId> newly_unlocked(const Save& save, double stars_before, std::string_view game,
                                    double game_stars_before) {
    std::vector<ThingId> things;
    for (ThingId id : FOR_SALE) {
        const Unlock& rule = id->unlock;
        const bool needs_game_stars = rule.by == Unlock::By::game && rule.id == game;
        if (!needs_game_stars && rule.by != Unlock::By::stars) continue;
        // The old number has to cover the same games as counted_stars(), or the comparison below
        // would mix two different counts.
        const double before = needs_game_stars ? game_stars_before : stars_before;
        // True only for the result that crosses the limit. With `needed` = 6, going from 5 to 7
        // stars reports the thing, but going from 6 to 7 doesn't.
        if (before < rule.needed && rule.needed <= counted_stars(rule, save)) things.push_back(id);
    }
    return things;
}

BuyResult buy_item(Save& save, ThingId id) {
    // All checks come before the first change, so a refused purchase leaves the save as it was.
    // Their order decides which reason the player gets: a locked thing is reported as locked even
    // if the biscuits wouldn't be enough either.
    if (!is_unlocked(id->unlock, save)) return BuyResult::locked;
    if (id->cost == 0 && owned_count(save.inventory, id) > 0) return BuyResult::owned;
    if (save.biscuits < id->cost) return BuyResult::too_few_biscuits;
    save.biscuits -= id->cost;
    save.inventory.owned[id.text()].earned++;
    return BuyResult::ok;
}

}  // namespace tuft
