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

constexpr SecondsRange WAIT_AFTER_PLAYER{15, 25}, WAIT_BETWEEN_ACTIVITIES{6, 10};
constexpr double NEW_NAP_CHANCE = 0.3;  // probability that a nap with a new sticker for the player is preferred
constexpr double STROLL_PACE = 1, CHAOTIC_PACE = 1.5, DASH_PACE = 2.4;  // factors of the normal walking speed

// Activities that an idle Fip can choose in addition to those of idle_options().
constexpr struct {
    std::string_view kind;
    double weight;                // relative probability
    std::string_view trick = {};  // the trick that the Fip must have learned for this, if any
    WeightFactors weight_factors = {};
} DEN_ACTIVITIES[] = {
    {"loaf", 0.7, {}, {.sleepy = 2, .sneaky = 1.5}},
    {"stretch", 0.6},
    {"tailchase", 0.35, "tail_chase", {.chaotic = 2.5}},
    {"sunbeam", 1.2, "sunbeam", {.sleepy = 2}},
    {"stare", 0.4, "zoomies", {.chaotic = 2, .curious = 1.5}},
    {"blink", 0.5, "slow_blink", {.cuddly = 2}},
    {"sprawl", 0.45, "sprawl"},
};

std::vector<IdleOption> den_options(const DenWorld& world, const std::optional<IdleOption>& last) {
    std::vector<IdleOption> options;
    const auto tricks = daily::known_tricks(world.save);
    const Trait trait = world.save.fip_look().trait;
    for (const auto& row : DEN_ACTIVITIES) {
        const bool is_learned = row.trick.empty() || std::ranges::find(tricks, row.trick) != tricks.end();
        if (!is_learned) continue;
        if (row.kind == "sunbeam" && sunny_cells(world).empty()) continue;
        if (last && last->kind == row.kind) continue;
        options.push_back({.kind = row.kind, .weight = row.weight * row.weight_factors.for_trait(trait), .id = {}});
    }
    return options;
}

// A walk to one of several cells.
struct Stroll {
    std::vector<Cell> cells;
    int max_tries = 1;  // how many cells to try at most; the Fip walks to the first one that it can get to
    double pace = STROLL_PACE;
    Errand errand = {};
};

// Sends the Fip to one of the cells, chosen at random. Returns false if there is no way to any cell that was tried.
bool walk_to_random_cell(DenWorld& world, Stroll stroll) {
    std::vector<Cell>& cells = stroll.cells;
    for (int tries = 0; tries < stroll.max_tries && !cells.empty(); tries++) {
        const auto chosen = cells.begin() + std::ptrdiff_t(world.random() * double(cells.size()));
        const Cell goal = *chosen;
        cells.erase(chosen);
        if (walk_to(world, {.goals = {&goal, 1}, .errand = stroll.errand, .pace = stroll.pace})) return true;
    }
    return false;
}

enum class InRoom : uint8_t { same, other };

// Returns all free cells that are at least `min_steps` away from the Fip, and where furniture wouldn't hide it. `where`
// selects cells in the Fip's own room, or in all other rooms.
std::vector<Cell> cells_away(const DenWorld& world, int min_steps, InRoom where) {
    const Cell here = world.fip.nearest_cell();
    const auto fip_place = world.map.cell_in_room(here);
    std::vector<Cell> cells = world.map.free_cells();
    std::erase_if(cells, [&](Cell cell) {
        if (std::abs(cell.x - here.x) + std::abs(cell.y - here.y) < min_steps) return true;
        if (fip_place) {
            const bool is_same_room = world.map.cell_in_room(cell)->room == fip_place->room;
            if (is_same_room != (where == InRoom::same)) return true;
        }
        return is_hidden_cell(world, cell);
    });
    return cells;
}

bool wander(DenWorld& world) {
    constexpr double OTHER_ROOM_CHANCE = 0.4;
    const bool leaves_room = world.save.den.rooms.size() > 1 && world.random() < OTHER_ROOM_CHANCE;
    const bool is_chaotic = world.save.fip_look().trait == Trait::chaotic;
    return walk_to_random_cell(world, {.cells = cells_away(world, 2, leaves_room ? InRoom::other : InRoom::same),
                                       .max_tries = 6,
                                       .pace = is_chaotic ? CHAOTIC_PACE : STROLL_PACE});
}

bool bask(DenWorld& world) {
    const Errand bask_there{.purpose = Errand::Purpose::self_act, .self_act = SelfAct::sunbeam};
    return walk_to_random_cell(world, {.cells = sunny_cells(world), .max_tries = 4, .errand = bask_there});
}

// Begins an activity. Returns false if the Fip can't do that now.
bool try_option(DenWorld& world, const IdleOption& option) {
    constexpr bool directed = false;
    if (option.kind == "use") return world.use_thing({option.room, option.item_index}, directed);
    if (option.kind == "wander") return wander(world);
    if (option.kind == "sunbeam") return bask(world);
    const auto act = find_self_act(option.kind);
    if (!act) return false;
    begin_self_act(world, {.act = *act});
    return true;
}

// Returns the id of the sticker for this kind of nap, or an empty string if the option isn't a nap. The album doesn't
// contain all of these stickers, because not every bed has one.
std::string nap_sticker(const IdleOption& option) {
    if (option.kind == "sunbeam") return "nap_sunbeam";
    if (option.kind == "nap") return "nap_floor";
    const bool is_bed = option.kind == "use" && option.id->use->kind == Use::Kind::sleep;
    return is_bed ? "nap_" + std::string(option.id.text()) : "";
}

// Looks for a nap for which the player would get a new sticker, and sometimes moves it to the front of the options.
void prefer_new_nap(DenWorld& world, std::vector<IdleOption>& options) {
    if (world.random() >= NEW_NAP_CHANCE) return;
    const auto new_nap = std::ranges::find_if(options, [&](const IdleOption& option) {
        const std::string sticker = nap_sticker(option);
        return daily::find_sticker(sticker) && !daily::has_sticker(world.save, sticker);
    });
    if (new_nap != options.end()) std::rotate(options.begin(), new_nap, new_nap + 1);
}

}  // namespace

void Idle::delay(DenWorld& world) {
    quiet_secs_ = 0;
    wait_secs_ = WAIT_AFTER_PLAYER.choose(world.random);
}

void Idle::step(DenWorld& world, double dt) {
    quiet_secs_ += dt;
    if (!world.idle_allowed || !world.fip.is_resting() || quiet_secs_ < wait_secs_) return;
    choose_activity(world);
    quiet_secs_ = 0;
    wait_secs_ = WAIT_BETWEEN_ACTIVITIES.choose(world.random);
}

void Idle::choose_activity(DenWorld& world) {
    std::vector<IdleOption> options = idle_options(world.save.den, world.save.care, world.save.fip_look().trait, last_);
    std::ranges::move(den_options(world, last_), std::back_inserter(options));
    options = idle_order(options, world.random);
    prefer_new_nap(world, options);
    for (const IdleOption& option : options) {
        if (!try_option(world, option)) continue;
        last_ = option;
        world.log.idle_choices.add({option.kind, option.id, world.t});
        return;
    }
}

// The part of a row of cells that is in the sun, in world units.
struct SunnySpan {
    double left, right;
    bool contains(double x) const { return x >= left && x <= right; }
};

// Returns the part of a row on which the sun shines through a window. The light falls at an angle. In rows farther away
// from the wall, the sunny part is wider, and also farther to the side.
static SunnySpan sunny_span(const DenWorld& world, const PlacedThing& window, int row) {
    constexpr double FRAME_WIDTH = 10;  // units on each side of a window that let no light in
    constexpr double SWEEP = 190;       // units that the light's lower end moves from sunrise to sunset
    constexpr double EXTRA_WIDTH = 30;  // units by which the light is wider at its lower end
    const int column = world.map.first_column(window.ref.room) + window.item.x;
    const double window_left = cell_corner(column, 0).x + FRAME_WIDTH;
    const double window_right = cell_corner(column + footprint(window.item).w, 0).x - FRAME_WIDTH;
    const double shift = (0.5 - world.sky.sun_progress.value_or(0.5)) * SWEEP;
    constexpr double LIT_ROWS = 4.5;    // distance from the wall to the light's lower end, in rows
    const double way_down = (row + 0.5) / LIT_ROWS;  // 0 at the wall, 1 at the light's lower end
    return {window_left + shift * way_down, window_right + (shift + EXTRA_WIDTH) * way_down};
}

std::vector<Cell> sunny_cells(const DenWorld& world) {
    constexpr int MAX_ROWS = 4;  // rows of the floor that the light reaches
    std::vector<Cell> cells;
    if (!world.sky.sunbeam) return cells;
    for (const PlacedThing& window : world.things) {
        if (window.item.id != "window") continue;
        const DenRoom& room = world.save.den.rooms[size_t(window.ref.room)];
        const int first_column = world.map.first_column(window.ref.room);
        for (int y = 0; y < std::min(MAX_ROWS, room.h); y++) {
            const SunnySpan sun = sunny_span(world, window, y);
            for (int x = 0; x < room.w; x++) {
                const Cell cell{first_column + x, y};
                const bool is_new = std::ranges::find(cells, cell) == cells.end();
                if (sun.contains(feet_on(cell).x) && is_new && !world.map.is_blocked(cell)) cells.push_back(cell);
            }
        }
    }
    return cells;
}

void dash_across_room(DenWorld& world) {
    walk_to_random_cell(world, {.cells = cells_away(world, 3, InRoom::same), .max_tries = 5, .pace = DASH_PACE});
}

}  // namespace tuft::den
