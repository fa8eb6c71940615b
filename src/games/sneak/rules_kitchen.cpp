#include <algorithm>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "games/sneak/kitchen.h"

namespace tuft::sneak {

static constexpr double PACKET_COST = 2.5, CHAIR_COST = 0.4;
static constexpr double SIGHT_STEP = 0.2;  // of a cell: how closely a sight line is looked along

Cell nearest(Vec2 at) { return {to_int(round_half_up(at.x)), to_int(round_half_up(at.y))}; }

double wrapped(double angle) {
    while (angle > PI) angle -= TAU;
    while (angle < -PI) angle += TAU;
    return angle;
}

Kitchen::Kitchen(std::string_view map) {
    for (int i = 0; i < CELLS; i++) {
        const char letter = size_t(i) < map.size() ? map[size_t(i)] : '.';
        const Cell cell = cell_of(i);
        if (letter == 'D') door = cell;
        if (letter == 'G') treat = cell;
        if (letter == '*') bonus = cell;
        if (letter == 's') spoon = cell;
        spots_[size_t(i)] = letter == '*' || letter == 's' ? Spot::floor : Spot(letter);
        if (blocks_sight(at(cell))) tall_.push_back(cell);
    }
    tables = blocks(Spot::table);
    islands = blocks(Spot::island);
}

// Each as wide as its upper row, and as deep as it keeps that width.
std::vector<Block> Kitchen::blocks(Spot spot) const {
    std::vector<Block> found;
    std::bitset<CELLS> taken;
    const auto free = [&](Cell cell) { return at(cell) == spot && !taken[size_t(number(cell))]; };
    for (int i = 0; i < CELLS; i++) {
        const Cell first = cell_of(i);
        if (!free(first)) continue;
        Cell last = first;
        while (free({last.x + 1, first.y})) last.x++;
        const auto row_free = [&](int y) {
            for (int x = first.x; x <= last.x; x++)
                if (!free({x, y})) return false;
            return true;
        };
        while (row_free(last.y + 1)) last.y++;
        for (int y = first.y; y <= last.y; y++)
            for (int x = first.x; x <= last.x; x++) taken.set(size_t(number({x, y})));
        found.push_back({first, last});
    }
    return found;
}

bool Kitchen::fip_walks(Cell cell) const {
    const Spot spot = at(cell);
    if (cell.y == 0) return spot == Spot::cupboard;
    return spot == Spot::floor || spot == Spot::packet || spot == Spot::chair || hides(spot);
}

bool Kitchen::human_walks(Cell cell) const { return cell.y > 0 && (at(cell) == Spot::floor || at(cell) == Spot::packet); }

bool Kitchen::can_be_seen(Cell cell) const { return human_walks(cell) || (cell.y > 0 && at(cell) == Spot::chair); }

bool Kitchen::clear_sight(Vec2 from, Cell to) const {
    const Cell here = nearest(from);
    const auto between = [](int value, int a, int b) { return value >= std::min(a, b) && value <= std::max(a, b); };
    const bool maybe = std::any_of(tall_.begin(), tall_.end(), [&](Cell tall) { return between(tall.x, here.x, to.x) && between(tall.y, here.y, to.y); });
    if (!maybe) return true;
    const Vec2 way = Vec2{double(to.x), double(to.y)} - from;
    const int steps = to_int(std::ceil(deterministic::hypot(way.x, way.y) / SIGHT_STEP));
    for (int i = 1; i < steps; i++) {
        const Cell cell = nearest({from.x + way.x * i / steps, from.y + way.y * i / steps});
        if (cell != to && blocks_sight(at(cell))) return false;
    }
    return true;
}

std::optional<Cell> Kitchen::human_way(Cell from, Cell to) const {
    if (from == to) return {};
    std::array<int, CELLS> came;
    came.fill(-1);
    std::vector<Cell> found = {from};
    came[size_t(number(from))] = number(from);
    for (size_t i = 0; i < found.size(); i++) {
        if (found[i] == to) {
            Cell step = to;
            while (came[size_t(number(step))] != number(from)) step = cell_of(came[size_t(number(step))]);
            return step;
        }
        for (const Cell way : GRID_DIRS) {
            const Cell next = found[i] + way;
            if (!human_walks(next) || came[size_t(number(next))] >= 0) continue;
            came[size_t(number(next))] = number(found[i]);
            found.push_back(next);
        }
    }
    return {};
}

Routes fip_routes(const Kitchen& kitchen, Cell from, const InTheWay& closed, std::optional<Cell> aim) {
    Routes routes;
    routes.cost.fill(Routes::NEVER);
    routes.from.fill(-1);
    routes.cost[size_t(number(from))] = 0;
    std::bitset<CELLS> done;
    for (;;) {
        int here = -1;
        for (int i = 0; i < CELLS; i++)
            if (!done[size_t(i)] && routes.cost[size_t(i)] < (here < 0 ? Routes::NEVER : routes.cost[size_t(here)])) here = i;
        if (here < 0) return routes;
        done.set(size_t(here));
        const Spot spot = kitchen.at(cell_of(here));
        if (spot == Spot::treat) continue;
        for (const Cell way : GRID_DIRS) {
            const Cell next = cell_of(here) + way;
            const Spot there = kitchen.at(next);
            const bool open = there == Spot::treat ? spot == Spot::chair : kitchen.fip_walks(next) && next != closed.spoon;
            if (!open || next == closed.human) continue;
            const double cost = routes.cost[size_t(here)] + 1 + (there == Spot::packet && next != aim ? PACKET_COST : 0) + (there == Spot::chair ? CHAIR_COST : 0);
            double& known = routes.cost[size_t(number(next))];
            if (cost < known) known = cost, routes.from[size_t(number(next))] = here;
        }
    }
}

Seen Sight::look(const Kitchen& kitchen, Vec2 from, double angle, double range, double half) {
    if (from != from_) {
        from_ = from;
        known_.reset();
    }
    const Vec2 ahead = {deterministic::cos(angle), deterministic::sin(angle)};
    const double edge = deterministic::cos(half);
    Seen seen;
    for (int i = COLS; i < CELLS; i++) {
        const Cell cell = cell_of(i);
        const Vec2 way = Vec2{double(cell.x), double(cell.y)} - from;
        const double far = way.length();
        if (far < 0.5 || far > range || dot(way, ahead) < far * edge || !kitchen.can_be_seen(cell)) continue;
        const size_t n = size_t(i);
        if (!known_[n]) {
            known_.set(n);
            clear_.set(n, kitchen.clear_sight(from, cell));
        }
        if (clear_[n]) seen.set(n);
    }
    return seen;
}

}  // namespace tuft::sneak
