#include "den/simulation/internal/walking.h"

#include "den/simulation/internal/acting.h"
#include "rules/den/shape.h"

namespace tuft::den {
namespace {

using enum DenFip::State;

constexpr double PUZZLED_SECONDS = 1.4;

// Returns whether the cell belongs to the thing that the Fip wants to use, and the Fip jumps onto that thing. In this
// case the Fip doesn't walk into the cell, because the activity with the thing begins with the jump.
bool jumps_onto(const DenWorld& world, Cell cell) {
    const Errand& errand = world.fip.errand;
    if (errand.purpose != Errand::Purpose::use_thing) return false;
    const Thing& kind = *errand.thing_id;
    if (kind.layer != Thing::Layer::object || kind.used_from() != Thing::UsedFrom::on) return false;
    const DenItem* item = world.map.item(errand.thing);
    const bool is_still_there = item && item->id == errand.thing_id;
    return is_still_there && covers(*item, {cell.x - world.map.first_column(errand.thing.room), cell.y});
}

void arrive(DenWorld& world, Arrival arrival) {
    DenFip& fip = world.fip;
    save_fip_place(world, fip.nearest_cell());
    fip.pace = 1;
    fip.state = resting;
    world.idle.restart_wait();
    switch (fip.errand.purpose) {
        case Errand::Purpose::use_thing: return begin_use(world, arrival);
        case Errand::Purpose::self_act:
            return begin_self_act(world, {.act = fip.errand.self_act, .directed = fip.errand.directed});
        case Errand::Purpose::go_to_house:
            fip.dir = 1;
            world.pending_news.at_house_door = true;
            break;
        case Errand::Purpose::nothing: break;
    }
    fip.errand = {};
}

void begin_walk(DenWorld& world) {
    if (world.fip.path.empty()) arrive(world, Arrival::without_walk);
    else world.fip.state = walking;
}

void begin_hop(DenWorld& world, Cell to) {
    world.stop_fip();
    world.fip.hop = {.from = world.fip.at, .to = to};
    world.fip.state = hopping;
    world.play_sound("hop");
}

// Returns the best of a rug's cells for the Fip, or all cells if the Fip can't get to any of them. Furniture shouldn't
// hide the Fip in this cell. The cell should also be as near to the middle as possible, because a round rug doesn't
// cover the floor at its corners.
std::vector<Cell> best_rug_cell(const DenWorld& world, ThingRef rug, std::vector<Cell> cells) {
    const DenItem& item = *world.map.item(rug);
    const Vec2 front_edge = item_origin(item, world.map.first_column(rug.room));
    const Vec2 middle = front_edge - Vec2{0, footprint(item).h * CELL_DEPTH / 2};
    const auto hidden_then_far = [&](Cell cell) {
        return std::pair(is_hidden_cell(world, cell), distance(feet_on(cell), middle));
    };
    std::ranges::stable_sort(cells, {}, hidden_then_far);
    const auto has_path = [&](Cell cell) { return !world.map.find_path(world.fip.nearest_cell(), {&cell, 1}).empty(); };
    const auto best = std::ranges::find_if(cells, has_path);
    return best == cells.end() ? cells : std::vector{*best};
}

}  // namespace

bool is_hidden_cell(const DenWorld& world, Cell cell) {
    constexpr double SITTING_HEIGHT = 40;  // units from the Fip's feet to its ears
    return std::ranges::any_of(world.things, [&](const PlacedThing& thing) {
        if (thing.item.id->layer != Thing::Layer::object) return false;
        const int left = world.map.first_column(thing.ref.room) + thing.item.x;
        const bool is_same_column = cell.x >= left && cell.x < left + footprint(thing.item).w;
        const int rows_in_front = thing.item.y - cell.y;
        if (!is_same_column || rows_in_front <= 0) return false;
        const double hidden_height = thing_height(thing.item.id) - (rows_in_front - 1) * CELL_DEPTH;
        return hidden_height > SITTING_HEIGHT;
    });
}

std::vector<Cell> preferred_use_cells(const DenWorld& world, ThingRef thing) {
    constexpr size_t MAX_DETOUR = 3;  // cells that the Fip walks farther to get to the thing's side
    std::vector<Cell> all = world.map.use_cells(thing);
    const DenItem* item = world.map.item(thing);
    if (!item) return all;
    if (item->id->layer == Thing::Layer::floor) return best_rug_cell(world, thing, std::move(all));
    if (item->id->used_from() != Thing::UsedFrom::beside) return all;

    std::vector<Cell> sides = all;
    const int top_row = item->y, end_row = item->y + footprint(*item).h;
    std::erase_if(sides, [&](Cell cell) { return cell.y < top_row || cell.y >= end_row; });
    const Cell here = world.fip.nearest_cell();
    const size_t way_to_side = world.map.find_path(here, sides).size();  // 0 if there is no way
    if (way_to_side == 0) return all;
    const size_t shortest_way = world.map.find_path(here, all).size();
    return way_to_side <= shortest_way + MAX_DETOUR ? sides : all;
}

bool walk_to(DenWorld& world, const WalkRequest& request) {
    DenFip& fip = world.fip;
    if (fip.state == hopping) return false;
    // If the Fip is between two cells, it first walks on to the next one, because it never turns round between cells.
    const bool finishes_step = fip.is_between_cells();
    const Cell from = finishes_step ? fip.path.front() : fip.nearest_cell();
    std::vector<Cell> path = world.map.find_path(from, request.goals);
    const auto exit = path.empty() ? world.map.nearest_exit(from, request.goals) : std::nullopt;
    if (exit) path = world.map.find_path(*exit, request.goals);

    if (request.marked) world.marker = Marker{.at = *request.marked, .unreachable = path.empty()};
    if (path.empty()) {
        if (request.marked) show_puzzled(world, request.marked);
        return false;
    }

    if (exit) begin_hop(world, *exit);
    else if (!finishes_step) world.stop_fip();
    const bool is_in_first_cell = exit || !finishes_step;
    if (is_in_first_cell) path.erase(path.begin());
    fip.path = std::move(path);
    fip.errand = request.errand;
    fip.pace = request.pace;
    fip.next_act.reset();
    if (!exit) begin_walk(world);  // otherwise, the walk begins after the hop
    return true;
}

void step_walk(DenWorld& world, double dt) {
    DenFip& fip = world.fip;
    const Cell next = fip.path.front();
    const bool begins_last_step = fip.path.size() == 1 && !fip.is_between_cells();
    const bool jumps = begins_last_step && jumps_onto(world, next);
    if (!jumps) {
        const WalkStep step = den_walk_step(fip.at.x, fip.at.y, next.x, next.y, dt, fip.pace);
        fip.at = {step.x, step.y};
        if (step.dir) fip.dir = step.dir;
        fip.walk_phase += step.walk_phase_step;
        if (!step.arrived) return;
    }
    fip.path.erase(fip.path.begin());
    enter_cell(world, next);
    if (fip.path.empty()) arrive(world, Arrival::on_foot);
}

void enter_cell(DenWorld& world, Cell cell) {
    world.fip.previous_cell = world.fip.cell;
    world.fip.cell = cell;
    world.fip.at = column_and_row(cell);
    world.log.entered_cells.add(cell);
}

void save_fip_place(DenWorld& world, Cell cell) {
    const auto place = world.map.cell_in_room(cell);
    if (!place) return;
    // The save can't contain a place in a passage. There, the last column of the room to the left is stored.
    const int column = place->in_passage ? place->x - 1 : place->x;
    world.save.den.fip = {place->room, column, place->y};
    world.pending_news.save_changed = true;
}

void DenWorld::leave_blocked_cell() {
    const Cell here = fip.nearest_cell();
    if (!map.is_blocked(here) || thing_under_fip(*this)) return;
    if (const auto exit = map.nearest_exit(here)) begin_hop(*this, *exit);
}

void step_hop(DenWorld& world, double dt) {
    DenFip& fip = world.fip;
    DenHop& hop = fip.hop;
    hop.t += dt * hop.clock_speed();
    const Vec2 to = column_and_row(hop.to);
    if (to.x != hop.from.x) fip.dir = to.x < hop.from.x ? -1 : 1;
    fip.at = hop.from + (to - hop.from) * hop.progress();
    if (hop.progress() < 1) return;
    enter_cell(world, hop.to);
    begin_walk(world);
    squash_on_landing(world, LAND_SQUASH);
    // The player may have put a thing into this cell during the hop. The Fip leaps onto it if it is a bed or another
    // seat, and hops away from anything else.
    if (thing_under_fip(world)) fip.leap_to_new_place();
    else if (fip.is_resting()) world.leave_blocked_cell();
}

void show_puzzled(DenWorld& world, std::optional<Vec2> place) {
    DenFip& fip = world.fip;
    world.log.times_puzzled++;
    world.play_sound("chirp");
    fip.puzzled_seconds_left = PUZZLED_SECONDS;
    if (place) fip.face_column(place->x);
    if (fip.state == using_thing || fip.state == doing_self_act) world.stop_fip();
}

}  // namespace tuft::den
