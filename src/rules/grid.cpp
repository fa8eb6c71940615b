#include "rules/grid.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

namespace tuft {
namespace {

// The size of a grid. Its cells have indexes, which count row by row.
struct Grid {
    int w, h;

    bool contains(Cell c) const { return c.x >= 0 && c.y >= 0 && c.x < w && c.y < h; }
    size_t index(Cell c) const { return size_t(c.y) * size_t(w) + size_t(c.x); }
    Cell cell(int index) const { return {index % w, index / w}; }
};

struct Node {
    int cost = INT_MAX;  // number of steps from the start, on the shortest path found so far
    int parent = -1;     // index of the cell before this one on that path; -1 for the start
    bool closed = false, goal = false;
};

std::vector<Cell> path_to(int last, const std::vector<Node>& nodes, Grid grid) {
    std::vector<Cell> path;
    for (int index = last; index >= 0; index = nodes[size_t(index)].parent) path.push_back(grid.cell(index));
    std::ranges::reverse(path);
    return path;
}

}  // namespace

// This is an A* search.
std::vector<Cell> grid_path(int w, int h, const IsBlocked& blocked, Cell start, std::span<const Cell> goals) {
    const Grid grid{w, h};
    if (!grid.contains(start)) return {};

    std::vector<Node> nodes(size_t(w) * size_t(h));
    std::vector<Cell> goals_in_grid;
    for (Cell goal : goals) {
        if (!grid.contains(goal)) continue;
        goals_in_grid.push_back(goal);
        nodes[grid.index(goal)].goal = true;
    }
    if (goals_in_grid.empty()) return {};

    // Returns the number of steps to the nearest goal if no cell were blocked: the heuristic of the search.
    const auto distance_to_goal = [&](Cell from) {
        int distance = INT_MAX;
        for (Cell goal : goals_in_grid) {
            const int steps = std::abs(goal.x - from.x) + std::abs(goal.y - from.y);
            distance = std::min(distance, steps);
        }
        return distance;
    };

    // The cells to visit, in a separate list for each estimated length of the path through them. The estimate never
    // drops along a path, so the search can go through the lists from the shortest length to the longest. The order of
    // the cells also decides between paths of equal length.
    std::vector<std::vector<int>> open;
    const auto add_open = [&](int cell, int estimated_length) {
        const auto length = size_t(estimated_length);
        if (open.size() <= length) open.resize(length + 1);
        open[length].push_back(cell);
    };
    nodes[grid.index(start)].cost = 0;
    add_open(int(grid.index(start)), distance_to_goal(start));
    for (size_t length = 0; length < open.size(); length++)
        for (size_t i = 0; i < open[length].size(); i++) {
            const int current = open[length][i];
            Node& node = nodes[size_t(current)];
            if (node.closed) continue;
            node.closed = true;
            if (node.goal) return path_to(current, nodes, grid);

            const Cell cell = grid.cell(current);
            for (Cell dir : GRID_DIRS) {
                const Cell next = cell + dir;
                if (!grid.contains(next)) continue;
                Node& neighbour = nodes[grid.index(next)];
                const int cost = node.cost + 1;
                if (neighbour.closed || cost >= neighbour.cost) continue;
                if (!neighbour.goal && blocked(next.x, next.y)) continue;
                neighbour.cost = cost;
                neighbour.parent = current;
                add_open(int(grid.index(next)), cost + distance_to_goal(next));
            }
        }
    return {};
}

// This is a flood fill.
std::vector<uint8_t> reachable_cells(int w, int h, const IsBlocked& blocked, Cell start) {
    const Grid grid{w, h};
    std::vector<uint8_t> reached(size_t(std::max(0, w)) * size_t(std::max(0, h)), 0);
    if (!grid.contains(start)) return reached;

    std::vector<Cell> queue = {start};
    reached[grid.index(start)] = 1;
    for (size_t i = 0; i < queue.size(); i++)
        for (Cell dir : GRID_DIRS) {
            const Cell next = queue[i] + dir;
            if (!grid.contains(next) || reached[grid.index(next)] || blocked(next.x, next.y)) continue;
            reached[grid.index(next)] = 1;
            queue.push_back(next);
        }
    return reached;
}

}  // namespace tuft
