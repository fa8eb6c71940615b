#include "den/simulation/internal/walking.h"

#include "den/simulation/internal/acting.h"
#include "rules/den/shape.h"

namespace tuft::den {
namespace {

using enum DenFip::State;

constexpr double PUZZLED_SECONDS = 1.4;

// It jumps onto a thing from the cell before it: that is the beginning of using it.
bool jumps_onto(const DenWorld& world, Cell cell) {
    const Errand& errand = world.fip.errand;
    if (errand.what != Errand::For::use || errand.id->layer != Thing::Layer::object || errand.id->used_from() != Thing::UsedFrom::on) return false;
    const DenItem* item = world.map.item(errand.thing);
    return item && item->id == errand.id && covers(*item, {cell.x - world.map.column(errand.thing.room), cell.y});
}

void arrive(DenWorld& world, bool walked_in) {
    DenFip& fip = world.fip;
    remember_place(world, fip.nearest());
    fip.pace = 1;
    fip.state = rests;
    world.idle.rest();
    switch (fip.errand.what) {
        case Errand::For::use: return begin_use(world, walked_in);
        case Errand::For::self: return begin_self(world, {.self = fip.errand.self, .directed = fip.errand.directed});
        case Errand::For::house:
            fip.dir = 1;
            world.pending_news.at_door = true;
            break;
        case Errand::For::nothing: break;
    }
    fip.errand = {};
}

void go_on(DenWorld& world) {
    if (world.fip.path.empty()) arrive(world, false);
    else world.fip.state = walks;
}

void begin_hop(DenWorld& world, Cell to) {
    world.stop();
    world.fip.hop = {world.fip.at, to};
    world.fip.state = hops;
    world.play_sound("hop");
}

// Where it lies best on a rug, of the cells to which it gets: in sight and near the middle, as the corners of a round one are bare floor.
std::vector<Cell> middle_of_rug(const DenWorld& world, ThingRef rug, std::vector<Cell> cells) {
    const DenItem& item = *world.map.item(rug);
    const Vec2 middle = item_origin(item, world.map.column(rug.room)) - Vec2{0, footprint(item).h * CELL_DEPTH / 2};
    std::ranges::stable_sort(cells, {}, [&](Cell cell) { return std::pair(hidden(world, cell), distance(feet_on(cell), middle)); });
    const auto best = std::ranges::find_if(cells, [&](Cell cell) { return !world.map.find_path(world.fip.nearest(), {&cell, 1}).empty(); });
    return best == cells.end() ? cells : std::vector{*best};
}

}  // namespace

bool hidden(const DenWorld& world, Cell cell) {
    constexpr double SEATED = 40;  // units from its feet to its ears
    return std::ranges::any_of(world.things, [&](const PlacedThing& thing) {
        if (thing.item.id->layer != Thing::Layer::object) return false;
        const int x = world.map.column(thing.ref.room) + thing.item.x, behind = thing.item.y - cell.y;
        return behind > 0 && cell.x >= x && cell.x < x + footprint(thing.item).w && thing_height(thing.item.id) - (behind - 1) * CELL_DEPTH > SEATED;
    });
}

std::vector<Cell> places_to_use(const DenWorld& world, ThingRef thing) {
    constexpr size_t WORTH = 3;  // cells
    std::vector<Cell> all = world.map.use_cells(thing);
    const DenItem* item = world.map.item(thing);
    if (item && item->id->layer == Thing::Layer::floor) return middle_of_rug(world, thing, std::move(all));
    if (!item || item->id->used_from() != Thing::UsedFrom::beside) return all;
    std::vector<Cell> sides = all;
    std::erase_if(sides, [&](Cell cell) { return cell.y < item->y || cell.y >= item->y + footprint(*item).h; });
    const Cell here = world.fip.nearest();
    const size_t to_side = world.map.find_path(here, sides).size();
    return to_side && to_side <= world.map.find_path(here, all).size() + WORTH ? sides : all;
}

bool set_off(DenWorld& world, std::span<const Cell> goals, const Errand& errand, std::optional<Vec2> mark, double pace) {
    DenFip& fip = world.fip;
    if (fip.state == hops) return false;
    // One that walks first gets to the cell ahead: it never turns back inside a cell.
    const bool walking = fip.between_cells();
    const Cell from = walking ? fip.path.front() : fip.nearest();
    std::vector<Cell> way = world.map.find_path(from, goals);
    const auto out = way.empty() ? world.map.nearest_exit(from, goals) : std::nullopt;
    if (out) way = world.map.find_path(*out, goals);
    if (mark) world.marker = Marker{*mark, 0, way.empty()};
    if (way.empty()) {
        if (mark) show_puzzled(world, mark);
        return false;
    }
    if (out) begin_hop(world, *out);
    else if (!walking) world.stop();
    if (out || !walking) way.erase(way.begin());
    fip.path = std::move(way);
    fip.errand = errand;
    fip.pace = pace;
    fip.next_act.reset();
    if (!out) go_on(world);
    return true;
}

void walk(DenWorld& world, double dt) {
    DenFip& fip = world.fip;
    const Cell next = fip.path.front();
    const bool jumps = fip.path.size() == 1 && !fip.between_cells() && jumps_onto(world, next);
    if (!jumps) {
        const WalkStep step = den_walk_step(fip.at.x, fip.at.y, next.x, next.y, dt, fip.pace);
        fip.at = {step.x, step.y};
        if (step.dir) fip.dir = step.dir;
        fip.walk_phase += step.walk_phase_step;
        if (!step.arrived) return;
    }
    fip.path.erase(fip.path.begin());
    enter(world, next);
    if (fip.path.empty()) arrive(world, true);
}

void enter(DenWorld& world, Cell cell) {
    world.fip.previous_cell = world.fip.cell;
    world.fip.cell = cell;
    world.fip.at = column_and_row(cell);
    world.log.cells.add(cell);
}

void remember_place(DenWorld& world, Cell cell) {
    const auto at = world.map.cell_in_room(cell);
    if (!at) return;
    // In a passage it counts as standing in the room before it.
    world.save.den.fip = {at->room, at->in_passage ? at->x - 1 : at->x, at->y};
    world.pending_news.changed = true;
}

void DenWorld::leave_blocked_cell() {
    const Cell here = fip.nearest();
    if (!map.blocked(here) || sits_on(*this)) return;
    if (const auto out = map.nearest_exit(here)) begin_hop(*this, *out);
}

void hop(DenWorld& world, double dt) {
    DenFip& fip = world.fip;
    fip.hop.t += dt * fip.hop.pace();
    const Vec2 to = column_and_row(fip.hop.to);
    if (to.x != fip.hop.from.x) fip.dir = to.x < fip.hop.from.x ? -1 : 1;
    fip.at = fip.hop.from + (to - fip.hop.from) * fip.hop.progress();
    if (fip.hop.progress() < 1) return;
    enter(world, fip.hop.to);
    go_on(world);
    land(world, LAND_SQUASH);
    // Something may have been put there meanwhile: it leaps onto a bed, and off anything else.
    if (sits_on(world)) fip.leap_from = ThingRef{};
    else if (fip.resting()) world.leave_blocked_cell();
}

void show_puzzled(DenWorld& world, std::optional<Vec2> about) {
    DenFip& fip = world.fip;
    world.log.times_puzzled++;
    world.play_sound("chirp");
    fip.puzzled_left = PUZZLED_SECONDS;
    if (about) fip.look_towards(about->x);
    if (fip.state == uses || fip.state == acts) world.stop();
}

}  // namespace tuft::den
