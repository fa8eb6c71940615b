#include "rules/grid.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

namespace tuft {

std::vector<Cell> grid_path(int w, int h, const IsBlocked& blocked, Cell start, std::span<const Cell> goals) {
    auto inside = [&](Cell c) { return c.x >= 0 && c.y >= 0 && c.x < w && c.y < h; };
    auto number = [w](Cell c) { return size_t(c.y) * size_t(w) + size_t(c.x); };
    if (!inside(start)) return {};

    struct Node {
        int cost = INT_MAX;
        int parent = -1;
        bool closed = false, goal = false;
    };
    std::vector<Node> nodes(size_t(w) * size_t(h));
    std::vector<Cell> ends;
    for (Cell g : goals)
        if (inside(g)) {
            ends.push_back(g);
            nodes[number(g)].goal = true;
        }
    if (ends.empty()) return {};
    auto estimate = [&](Cell c) {
        int least = INT_MAX;
        for (Cell g : ends) least = std::min(least, std::abs(g.x - c.x) + std::abs(g.y - c.y));
        return least;
    };

    // The lowest estimate first, and of equal ones the one that was found first: this decides between ways of one length. A step never lowers
    // the estimate, so each has its list, and they are gone through in turn.
    std::vector<std::vector<int>> open;
    const auto add = [&](size_t estimated, int cell) {
        if (open.size() <= estimated) open.resize(estimated + 1);
        open[estimated].push_back(cell);
    };
    nodes[number(start)].cost = 0;
    add(size_t(estimate(start)), int(number(start)));
    for (size_t estimated = 0; estimated < open.size(); estimated++)
        for (size_t i = 0; i < open[estimated].size(); i++) {
            const int at = open[estimated][i];
            Node& node = nodes[size_t(at)];
            if (node.closed) continue;
            node.closed = true;
            const Cell here{at % w, at / w};
            if (node.goal) {
                std::vector<Cell> path;
                for (int n = at; n >= 0; n = nodes[size_t(n)].parent) path.push_back({n % w, n / w});
                std::ranges::reverse(path);
                return path;
            }
            for (Cell dir : GRID_DIRS) {
                const Cell next = here + dir;
                if (!inside(next)) continue;
                Node& to = nodes[number(next)];
                if (to.closed || node.cost + 1 >= to.cost || (!to.goal && blocked(next.x, next.y))) continue;
                to.cost = node.cost + 1;
                to.parent = at;
                add(size_t(to.cost + estimate(next)), int(number(next)));
            }
        }
    return {};
}

std::vector<uint8_t> reachable_cells(int w, int h, const IsBlocked& blocked, Cell start) {
    std::vector<uint8_t> reached(size_t(std::max(0, w)) * size_t(std::max(0, h)), 0);
    auto inside = [&](Cell c) { return c.x >= 0 && c.y >= 0 && c.x < w && c.y < h; };
    if (!inside(start)) return reached;
    auto mark = [&](Cell c) -> uint8_t& { return reached[size_t(c.y) * size_t(w) + size_t(c.x)]; };

    std::vector<Cell> queue = {start};
    mark(start) = 1;
    for (size_t i = 0; i < queue.size(); i++)
        for (Cell dir : GRID_DIRS) {
            const Cell next = queue[i] + dir;
            if (!inside(next) || mark(next) || blocked(next.x, next.y)) continue;
            mark(next) = 1;
            queue.push_back(next);
        }
    return reached;
}

}  // namespace tuft
