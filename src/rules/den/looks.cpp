/*
 * Decides which wallpapers and floors a save owns, can buy or still has locked, then sells them
 * and puts them into rooms. find() turns a Look into its table row, and look_owned() and
 * look_state() build on it. buy_look() and set_room_look() change the save only after these have
 * agreed. Only purchases are recorded as owned; other looks are worked out from their unlock at
 * each call.
 */
#include "rules/den/looks.h"

#include "rules/den/unlocks.h"

namespace tuft {
namespace {

using enum Unlock::By;

// A row's position is its identity: rooms, purchases and marks all hold the index. Moving or
// removing a row would change what existing saves show.
constexpr LookDef WALLS[] = {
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
constexpr LookDef FLOORS[] = {
    {"Rosy boards"},
    {"Honey boards"},
    {"Mint check tiles", {stars, 2},         15},
    {"Lilac carpet",     {stars, 5},         25},
    {"Butter parquet",   {stars, 10},        40},
    {"Sky boards",       {hearts, 5}},
    {"Daisy carpet",     {page, 4, "naps"}},
};
// A new row needs a wider range in DenRoom too, or the build stops here.
static_assert(std::size(WALLS) == decltype(DenRoom::wall)::size && std::size(FLOORS) == decltype(DenRoom::floor)::size);

// Returns null for an index outside the table, so a Look that doesn't come from the tables needs a
// check.
const LookDef* find(Look look) {
    const auto looks = den_looks(look.kind);
    return look.i >= 0 && size_t(look.i) < looks.size() ? &looks[size_t(look.i)] : nullptr;
}

}  // namespace

std::span<const LookDef> den_looks(LookKind kind) {
    if (kind == LookKind::wall) return WALLS;
    return FLOORS;
}

bool look_owned(const Save& save, Look look) {
    const LookDef* def = find(look);
    if (!def) return false;
    // Looks sold for stars skip this line, so a purchase stays owned without another look at the
    // stars.
    if (def->unlock.by == start || def->earned()) return unlock_met(def->unlock, save);
    const auto& bought = look.kind == LookKind::wall ? save.inv.looks.wall : save.inv.looks.floor;
    return std::ranges::find(bought, look.i) != bought.end();
}

std::optional<LookState> look_state(const Save& save, Look look) {
    const LookDef* def = find(look);
    if (!def) return {};
    using enum LookState::State;
    const auto state = look_owned(save, look) ? owned : !def->earned() && unlock_met(def->unlock, save) ? buy : locked;
    return LookState{look, def->name, state, def->cost, save.biscuits >= def->cost, unlock_label(def->unlock), def->earned()};
}

std::vector<Look> look_shop_list() {
    std::vector<Look> list;
    for (LookKind kind : {LookKind::wall, LookKind::floor})
        for (int i = 0; const LookDef& def : den_looks(kind)) {
            // `i` also counts the rows that aren't sold, because it must stay the index in the
            // table.
            if (def.unlock.by == stars) list.push_back({kind, i});
            i++;
        }
    // Mixes walls and floors: Mint check tiles (2 stars), Sky clouds (3), Lilac carpet (5), Polka
    // dots (7) and so on. With equal stars, walls would stay first.
    std::ranges::stable_sort(list, {}, [](Look look) { return find(look)->unlock.n; });
    return list;
}

std::vector<Look> looks_new(const Save& save) {
    std::vector<Look> fresh = look_shop_list();
    std::erase_if(fresh, [&](Look look) { return look_state(save, look)->state != LookState::State::buy || save.inv.seen.has(look_mark(look)); });
    return fresh;
}

// Saves remember this text, so a changed format would make looks count as new again.
std::string look_mark(Look look) { return (look.kind == LookKind::wall ? "look:wall:" : "look:floor:") + std::to_string(look.i); }

BuyResult buy_look(Save& save, Look look) {
    const auto now = look_state(save, look);
    if (!now) return BuyResult::unknown;
    if (now->state == LookState::State::owned) return BuyResult::owned;
    if (now->state == LookState::State::locked) return BuyResult::locked;
    if (!now->afford) return BuyResult::biscuits;
    // All refusals come before this line, so a failed purchase leaves the save as it was.
    save.biscuits -= now->cost;
    (look.kind == LookKind::wall ? save.inv.looks.wall : save.inv.looks.floor).push_back(look.i);
    return BuyResult::ok;
}

bool set_room_look(Save& save, int room, Look look) {
    // look_owned() also refuses an index outside the table, so set() never receives one.
    if (room < 0 || size_t(room) >= save.den.rooms.size() || !look_owned(save, look)) return false;
    DenRoom& r = save.den.rooms[size_t(room)];
    return look.kind == LookKind::wall ? r.wall.set(look.i) : r.floor.set(look.i);
}

}  // namespace tuft
