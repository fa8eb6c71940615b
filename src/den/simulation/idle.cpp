#include "den/simulation/idle.h"

#include <string>

#include "den/simulation/internal/acting.h"
#include "den/simulation/internal/walking.h"
#include "rules/daily/album.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/bond.h"
#include "rules/den/catalogue.h"

namespace tuft::den {
namespace {

constexpr SecondsRange AFTER_THE_PLAYER{15, 25}, BETWEEN{6, 10};

// What it does in its den besides what every Fip does, which stands in OWN in rules/den/idle.cpp.
constexpr struct {
    std::string_view kind;
    double weight;
    std::string_view trick = {};  // it must have learned it
    WeightFactors liking = {};
} MORE[] = {
    {"loaf", 0.7, {}, {.sleepy = 2, .sneaky = 1.5}},
    {"stretch", 0.6},
    {"tailchase", 0.35, "tail_chase", {.chaotic = 2.5}},
    {"sunbeam", 1.2, "sunbeam", {.sleepy = 2}},
    {"stare", 0.4, "zoomies", {.chaotic = 2, .curious = 1.5}},
    {"blink", 0.5, "slow_blink", {.cuddly = 2}},
    {"sprawl", 0.45, "sprawl"},
};

constexpr double NEW_NAP = 0.3;  // how often it tries a nap that brings a new sticker

std::vector<IdleOption> more_options(const DenWorld& world, const std::optional<IdleOption>& last) {
    std::vector<IdleOption> options;
    const auto tricks = daily::known_tricks(world.save);
    for (const auto& row : MORE) {
        if (!row.trick.empty() && std::ranges::find(tricks, row.trick) == tricks.end()) continue;
        if (row.kind == "sunbeam" && sunny_cells(world).empty()) continue;
        if (last && last->kind == row.kind) continue;
        options.push_back({row.kind, row.weight * row.liking.by(world.save.fip_look().trait), 0, 0, {}});
    }
    return options;
}

bool walk_somewhere(DenWorld& world, std::vector<Cell> cells, int tries, double pace, const Errand& errand = {}) {
    for (; tries > 0 && !cells.empty(); tries--) {
        const auto pick = cells.begin() + std::ptrdiff_t(world.random() * double(cells.size()));
        const Cell goal = *pick;
        cells.erase(pick);
        if (set_off(world, {&goal, 1}, errand, {}, pace)) return true;
    }
    return false;
}

// The free cells at least so far away, in its own room or in the others, where it can be seen.
std::vector<Cell> cells_away(const DenWorld& world, int least, bool elsewhere) {
    const Cell here = world.fip.nearest();
    const auto loc = world.map.cell_in_room(here);
    std::vector<Cell> cells = world.map.free_cells();
    std::erase_if(cells, [&](Cell cell) {
        if (std::abs(cell.x - here.x) + std::abs(cell.y - here.y) < least) return true;
        const bool in_wrong_room = loc && (world.map.cell_in_room(cell)->room == loc->room) == elsewhere;
        return in_wrong_room || hidden(world, cell);
    });
    return cells;
}

bool wander(DenWorld& world) {
    const bool elsewhere = world.save.den.rooms.size() > 1 && world.random() < 0.4;
    return walk_somewhere(world, cells_away(world, 2, elsewhere), 6, world.save.fip_look().trait == Trait::chaotic ? 1.5 : 1);
}

bool bask(DenWorld& world) {
    return walk_somewhere(world, sunny_cells(world), 4, 1, {.what = Errand::For::self, .self = SelfAct::sunbeam});
}

bool try_option(DenWorld& world, const IdleOption& option) {
    if (option.kind == "use") return world.use({option.room, option.index}, false);
    if (option.kind == "wander") return wander(world);
    if (option.kind == "sunbeam") return bask(world);
    const auto act = find_self_act(option.kind);
    if (!act) return false;
    begin_self(world, {.self = *act});
    return true;
}

// The sticker that a nap is worth; empty for anything else.
std::string nap_sticker(const IdleOption& option) {
    if (option.kind == "sunbeam") return "nap_sunbeam";
    if (option.kind == "nap") return "nap_floor";
    const bool is_bed = option.kind == "use" && option.id->use->kind == Use::Kind::sleep;
    return is_bed ? "nap_" + std::string(option.id.text()) : "";
}

// Now and then it goes for one that is still missing.
void prefer_new_nap(DenWorld& world, std::vector<IdleOption>& options) {
    if (world.random() >= NEW_NAP) return;
    const auto found = std::ranges::find_if(options, [&](const IdleOption& option) {
        const std::string sticker = nap_sticker(option);
        return daily::find_sticker(sticker) && !daily::has_sticker(world.save, sticker);
    });
    if (found != options.end()) std::rotate(options.begin(), found, found + 1);
}

}  // namespace

void Idle::wait(DenWorld& world) {
    quiet_ = 0;
    wait_ = AFTER_THE_PLAYER.draw(world.random);
}

void Idle::step(DenWorld& world, double dt) {
    quiet_ += dt;
    if (!world.idle_allowed || !world.fip.resting() || quiet_ < wait_) return;
    std::vector<IdleOption> options = idle_options(world.save.den, world.save.care, world.save.fip_look().trait, last_);
    std::ranges::move(more_options(world, last_), std::back_inserter(options));
    options = idle_order(options, world.random);
    prefer_new_nap(world, options);
    for (const IdleOption& option : options) {
        if (!try_option(world, option)) continue;
        last_ = option;
        world.log.chosen.add({option.kind, option.id, world.t});
        break;
    }
    quiet_ = 0;
    wait_ = BETWEEN.draw(world.random);
}

std::vector<Cell> sunny_cells(const DenWorld& world) {
    std::vector<Cell> cells;
    if (!world.sky.sunbeam) return cells;
    const double lean = (0.5 - world.sky.sun_progress.value_or(0.5)) * 190;
    for (const PlacedThing& window : world.things) {
        if (window.item.id != "window") continue;
        const DenRoom& room = world.save.den.rooms[size_t(window.ref.room)];
        const int column = world.map.column(window.ref.room);
        const double left = cell_corner(column + window.item.x, 0).x + 10, right = cell_corner(column + window.item.x + footprint(window.item).w, 0).x - 10;
        for (int y = 0; y < std::min(4, room.h); y++) {
            const double q = (y + 0.5) / 4.5, from = left + lean * q, to = right + (lean + 30) * q;
            for (int x = 0; x < room.w; x++) {
                const Cell cell{column + x, y};
                const double at = feet_on(cell).x;
                if (at >= from && at <= to && !world.map.blocked(cell) && std::ranges::find(cells, cell) == cells.end()) cells.push_back(cell);
            }
        }
    }
    return cells;
}

void dash_across_room(DenWorld& world) { walk_somewhere(world, cells_away(world, 3, false), 5, 2.4); }

}  // namespace tuft::den
