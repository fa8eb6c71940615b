// The kitchen's map, with paths and lines of sight.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "games/sneak/kitchen.h"

namespace tuft::sneak {

// A step onto a packet costs 3.5 in all, so the Fip rather takes a path that is two steps longer
// (2 against 2.5), but not one that is three steps longer.
static constexpr double PACKET_COST = 2.5, CHAIR_COST = 0.4;  // added to the cost of a step, which is 1
static constexpr double SIGHT_STEP = 0.2;  // distance between the checked points of a line of sight, in cells

// Whole numbers are the middles of cells, so cell 3 reaches from 2.5 up to, but not including,
// 3.5.
Cell nearest_cell(Vec2 point) { return {to_int(round_half_up(point.x)), to_int(round_half_up(point.y))}; }

// Brings an angle into the range from −π to π by adding or removing full turns. For a difference
// of two angles, this gives the shorter way round: 1.5π becomes −0.5π.
double wrapped_angle(double angle) {
    while (angle > PI) angle -= TAU;
    while (angle < -PI) angle += TAU;
    return angle;
}

// ---- the map ----

Kitchen::Kitchen(std::string_view map) {
    for (int i = 0; i < CELLS; i++) {
        // A map that is too short is filled up with '.', and letters after the last cell are
        // ignored. If a letter for a single place occurs twice, the last one counts.
        const char letter = size_t(i) < map.size() ? map[size_t(i)] : '.';
        const Cell cell = cell_of(i);
        if (letter == 'D') door = cell;
        if (letter == 'G') treat = cell;
        if (letter == '*') bonus = cell;
        if (letter == 's') spoon = cell;
        const bool is_floor_with_thing = letter == '*' || letter == 's';
        // The letter itself becomes the kind, so the values of CellKind must match the letters of
        // the map. The bonus and the spoon only lie on the floor, so their cells become ordinary
        // floor.
        cells_[size_t(i)] = is_floor_with_thing ? CellKind::floor : CellKind(letter);
        if (blocks_sight(at(cell))) sight_blockers_.push_back(cell);
    }
    // This must come after the loop, because find_blocks() reads the finished cells.
    tables = find_blocks(CellKind::table);
    islands = find_blocks(CellKind::island);
}

// Combines neighbouring cells of a kind into rectangles. Each one is as wide as possible, and then as deep as possible.
std::vector<Block> Kitchen::find_blocks(CellKind kind) const {
    std::vector<Block> blocks;
    CellSet used;
    // The kind is checked first, so the cell is used as an index only if at() reports the wanted
    // kind for it.
    const auto is_unused = [&](Cell cell) { return at(cell) == kind && !used[size_t(index_of(cell))]; };
    for (int i = 0; i < CELLS; i++) {
        const Cell first = cell_of(i);
        if (!is_unused(first)) continue;
        Cell last = first;
        while (is_unused({last.x + 1, first.y})) last.x++;
        // A row joins only if it is free over the full width. With three tables in one row and two
        // below them, the result is a block of 3 × 1 and another of 2 × 1.
        const auto is_row_unused = [&](int y) {
            for (int x = first.x; x <= last.x; x++)
                if (!is_unused({x, y})) return false;
            return true;
        };
        while (is_row_unused(last.y + 1)) last.y++;
        for (int y = first.y; y <= last.y; y++)
            for (int x = first.x; x <= last.x; x++) used.set(size_t(index_of({x, y})));
        blocks.push_back({first, last});
    }
    return blocks;
}

bool Kitchen::fip_can_enter(Cell cell) const {
    const CellKind kind = at(cell);
    // In the top row, the Fip can enter nothing but cupboards. The treat isn't handled here but in
    // find_fip_routes(), since it can only be reached from a chair.
    if (cell.y == 0) return kind == CellKind::cupboard;
    return kind == CellKind::floor || kind == CellKind::packet || kind == CellKind::chair || hides_fip(kind);
}

bool Kitchen::human_can_enter(Cell cell) const {
    // Chairs stop the human but not the Fip.
    return cell.y > 0 && (at(cell) == CellKind::floor || at(cell) == CellKind::packet);
}

bool Kitchen::can_be_seen(Cell cell) const {
    return human_can_enter(cell) || (cell.y > 0 && at(cell) == CellKind::chair);
}

// ---- lines of sight ----

bool Kitchen::has_clear_sight(Vec2 from, Cell to) const {
    // Skip the detailed check if nothing that blocks the sight is near the line.
    const Cell start = nearest_cell(from);
    const auto is_between = [](int value, int a, int b) { return value >= std::min(a, b) && value <= std::max(a, b); };
    // Every point checked below lies in the rectangle between the two end cells. If no blocker is
    // in it, the short answer is the same as that of the detailed check.
    const auto may_block = [&](Cell cell) {
        return is_between(cell.x, start.x, to.x) && is_between(cell.y, start.y, to.y);
    };
    if (std::none_of(sight_blockers_.begin(), sight_blockers_.end(), may_block)) return true;

    const Vec2 line = Vec2{double(to.x), double(to.y)} - from;
    // Rounding up keeps the gaps at or below SIGHT_STEP: a line of 2.5 cells gets 13 steps of
    // about 0.19. For a line of length 0 there are no steps, so the loop doesn't divide by zero.
    const int steps = to_int(std::ceil(deterministic::hypot(line.x, line.y) / SIGHT_STEP));
    for (int i = 1; i < steps; i++) {
        const Cell cell = nearest_cell({from.x + line.x * i / steps, from.y + line.y * i / steps});
        // The target may be of a kind that blocks the sight, but it doesn't hide itself.
        if (cell != to && blocks_sight(at(cell))) return false;
    }
    return true;
}

CellSet Sight::find_visible_cells(const Kitchen& kitchen, Vec2 from, double angle, double range, double half_angle) {
    // Whether a line is clear depends on its ends and the map, not on the gaze, so results are
    // kept while the viewer only turns. The kitchen isn't compared, so a Sight must stay with one
    // unchanged map.
    if (from != from_) {
        from_ = from;
        checked_.reset();
    }
    const Vec2 gaze = {deterministic::cos(angle), deterministic::sin(angle)};
    // The dot product of `line` and `gaze` is the length times the cosine of the angle between
    // them. With a half angle of 60°, a cell at distance 2 needs a dot product of at least 1.
    const double min_cosine = deterministic::cos(half_angle);
    CellSet visible;
    for (int i = COLS; i < CELLS; i++) {
        const Cell cell = cell_of(i);
        const Vec2 line = Vec2{double(cell.x), double(cell.y)} - from;
        const double length = line.length();
        // The lower limit leaves out the cell on which the viewer stands. update_suspicion()
        // covers that case with `touches_human`.
        const bool is_in_range = length >= 0.5 && length <= range;
        if (!is_in_range || dot(line, gaze) < length * min_cosine || !kitchen.can_be_seen(cell)) continue;
        const size_t n = size_t(i);
        if (!checked_[n]) {
            checked_.set(n);
            clear_.set(n, kitchen.has_clear_sight(from, cell));
        }
        if (clear_[n]) visible.set(n);
    }
    return visible;
}

// ---- paths ----

// Uses a breadth-first search.
std::optional<Cell> Kitchen::next_human_cell(Cell from, Cell to) const {
    if (from == to) return {};
    std::array<int, CELLS> previous;  // index of the cell before this one on its path; −1 if it isn't reached yet
    previous.fill(-1);
    std::vector<Cell> reached = {from};
    // The start counts as its own predecessor, so that the search doesn't add it again.
    previous[size_t(index_of(from))] = index_of(from);
    // The list grows during the loop, so it is read by index; push_back() may invalidate
    // iterators.
    for (size_t i = 0; i < reached.size(); i++) {
        if (reached[i] == to) {
            // Goes back from the goal to the cell right after the start. For the path A, B, C, D,
            // this returns B.
            Cell cell = to;
            while (previous[size_t(index_of(cell))] != index_of(from)) cell = cell_of(previous[size_t(index_of(cell))]);
            return cell;
        }
        for (const Cell direction : GRID_DIRS) {
            const Cell next = reached[i] + direction;
            if (!human_can_enter(next) || previous[size_t(index_of(next))] >= 0) continue;
            previous[size_t(index_of(next))] = index_of(reached[i]);
            reached.push_back(next);
        }
    }
    // The goal can't be reached. The human then begins no step.
    return {};
}

// Uses Dijkstra's algorithm.
FipRoutes find_fip_routes(const Kitchen& kitchen, Cell from, const Obstacles& obstacles, std::optional<Cell> target) {
    FipRoutes routes;
    routes.cost.fill(FipRoutes::UNREACHABLE);
    routes.previous.fill(-1);
    routes.cost[size_t(index_of(from))] = 0;
    CellSet done;
    // Returns −1 when the remaining cells are all unreachable, which ends the main loop. Among
    // equal costs, the lowest index wins, so the result is repeatable.
    const auto find_cheapest = [&] {
        int cheapest = -1;
        double min_cost = FipRoutes::UNREACHABLE;
        for (int i = 0; i < CELLS; i++) {
            if (done[size_t(i)] || routes.cost[size_t(i)] >= min_cost) continue;
            cheapest = i;
            min_cost = routes.cost[size_t(i)];
        }
        return cheapest;
    };
    const auto can_step = [&](Cell cell, Cell next) {
        if (next == obstacles.human) return false;
        if (kitchen.at(next) == CellKind::treat) return kitchen.at(cell) == CellKind::chair;
        return kitchen.fip_can_enter(next) && next != obstacles.spoon;
    };
    for (int i = find_cheapest(); i >= 0; i = find_cheapest()) {
        done.set(size_t(i));
        const Cell cell = cell_of(i);
        if (kitchen.at(cell) == CellKind::treat) continue;  // no path leads across the counter
        for (const Cell direction : GRID_DIRS) {
            const Cell next = cell + direction;
            if (!can_step(cell, next)) continue;
            // A packet that is itself the target costs nothing extra. Without a target, each
            // packet has the extra cost.
            const double packet_cost = kitchen.at(next) == CellKind::packet && next != target ? PACKET_COST : 0;
            const double chair_cost = kitchen.at(next) == CellKind::chair ? CHAIR_COST : 0;
            const double cost = routes.cost[size_t(i)] + 1 + packet_cost + chair_cost;
            double& known_cost = routes.cost[size_t(index_of(next))];
            // Of two equally cheap paths, the one found first stays.
            if (cost >= known_cost) continue;
            known_cost = cost;
            routes.previous[size_t(index_of(next))] = i;
        }
    }
    // A path is read backwards through `previous`. The start has −1 there, just like unreached
    // cells, so only `cost` tells them apart.
    return routes;
}

}  // namespace tuft::sneak
