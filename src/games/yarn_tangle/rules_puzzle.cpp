// Tangles are found, and new ones are made: a net without crossings first, whose knots are then scattered on a circle. The order in which the
// seed's numbers are drawn belongs to the puzzles: another order makes others.
#include <algorithm>
#include <numeric>
#include <utility>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "base/random.h"
#include "games/yarn_tangle/puzzle.h"

namespace tuft::yarn_tangle {

static constexpr double TALL = 1.35;          // the area is so much higher than wide, roughly
static constexpr double CLEAR = 0.075;        // how far the solution's knots keep from strands of others
static constexpr int TRIES = 400;             // to scatter the knots with as many crossings as wanted

// ---- geometry

// On which side of a–b the point c lies; 0: on the line.
static int side(Vec2 a, Vec2 b, Vec2 c) {
    const double v = cross(b - a, c - a);
    return std::abs(v) < 1e-9 ? 0 : v > 0 ? 1 : -1;
}

// For a point on the line of a and b.
static bool between(Vec2 a, Vec2 b, Vec2 p) {
    constexpr double EPS = 1e-9;
    return p.x >= std::min(a.x, b.x) - EPS && p.x <= std::max(a.x, b.x) + EPS && p.y >= std::min(a.y, b.y) - EPS && p.y <= std::max(a.y, b.y) + EPS;
}

std::optional<Vec2> crossing(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    const int sc = side(a, b, c), sd = side(a, b, d), sa = side(c, d, a), sb = side(c, d, b);
    if (sc * sd < 0 && sa * sb < 0) return a + (b - a) * (cross(a - c, c - d) / cross(a - b, c - d));
    if (sc == 0 && between(a, b, c)) return c;
    if (sd == 0 && between(a, b, d)) return d;
    if (sa == 0 && between(c, d, a)) return a;
    if (sb == 0 && between(c, d, b)) return b;
    return {};
}

double distance_to_segment(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 along = b - a;
    const double squared = dot(along, along);
    const double t = std::clamp(dot(p - a, along) / (squared == 0 ? 1 : squared), 0.0, 1.0);
    return deterministic::hypot(p.x - a.x - t * along.x, p.y - a.y - t * along.y);
}

void find_tangles(std::span<const Vec2> knots, std::span<const Strand> strands, double snag, Tangles& found) {
    found.crossings.clear();
    found.snags.clear();
    for (size_t i = 0; i < strands.size(); i++)
        for (size_t j = i + 1; j < strands.size(); j++) {
            const Strand &one = strands[i], &other = strands[j];
            if (one.shares_knot(other)) continue;
            const auto at = crossing(knots[size_t(one.a)], knots[size_t(one.b)], knots[size_t(other.a)], knots[size_t(other.b)]);
            if (at) found.crossings.push_back({{int(i), int(j)}, *at});
        }
    if (snag <= 0) return;
    for (int k = 0; k < int(knots.size()); k++)
        for (size_t i = 0; i < strands.size(); i++) {
            const Strand& strand = strands[i];
            if (!strand.ends_at(k) && distance_to_segment(knots[size_t(k)], knots[size_t(strand.a)], knots[size_t(strand.b)]) < snag)
                found.snags.push_back({k, int(i)});
        }
}

// ---- making a puzzle

static void shuffle(auto& list, Mulberry32& random) {
    for (size_t i = list.size() - 1; i > 0; i--) std::swap(list[i], list[size_t(std::floor(random() * double(i + 1)))]);
}

static std::vector<Vec2> stretched(std::span<const Vec2> places) {
    std::vector<Vec2> result;
    for (const Vec2 p : places) result.push_back({p.x, p.y * TALL});
    return result;
}

// Each knot in a cell of its own, but not in its middle.
static std::vector<Vec2> lay_out(int knots, Mulberry32& random) {
    const int rows = int(std::ceil(std::sqrt(knots * 1.25))), columns = int(std::ceil((knots + 1.0) / rows));
    std::vector<std::array<int, 2>> cells;
    for (int row = 0; row < rows; row++)
        for (int column = 0; column < columns; column++) cells.push_back({column, row});
    shuffle(cells, random);
    std::vector<Vec2> places;
    for (int i = 0; i < knots; i++) {
        const auto in_cell = [&](int cell, int of) { return std::clamp(0.04 + ((cell + 0.5 + (random() - 0.5) * 0.5) / of) * 0.92, 0.03, 0.97); };
        const double x = in_cell(cells[size_t(i)][0], columns), y = in_cell(cells[size_t(i)][1], rows);
        places.push_back({x, y});
    }
    return places;
}

struct Weighed {
    Strand strand;
    double weight;
};

// All short strands that can be there together.
static std::vector<Weighed> weave(std::span<const Vec2> at) {
    const int knots = int(at.size());
    std::vector<Weighed> wanted, taken;
    for (int i = 0; i < knots; i++)
        for (int j = i + 1; j < knots; j++) {
            const Vec2 way = at[size_t(i)] - at[size_t(j)];
            wanted.push_back({{i, j}, deterministic::hypot(way.x, way.y)});
        }
    std::stable_sort(wanted.begin(), wanted.end(), [](const Weighed& a, const Weighed& b) { return a.weight < b.weight; });
    for (const Weighed& one : wanted) {
        const Vec2 a = at[size_t(one.strand.a)], b = at[size_t(one.strand.b)];
        bool free = std::none_of(taken.begin(), taken.end(), [&](const Weighed& other) {
            return !one.strand.shares_knot(other.strand) && crossing(a, b, at[size_t(other.strand.a)], at[size_t(other.strand.b)]);
        });
        for (int k = 0; k < knots; k++) free = free && (one.strand.ends_at(k) || distance_to_segment(at[size_t(k)], a, b) >= CLEAR);
        if (free) taken.push_back(one);
    }
    return taken;
}

// Whether one can walk from each knot to each other one.
static bool connected(int knots, std::span<const Strand> strands) {
    std::vector<bool> reached(size_t(knots), false);
    reached[0] = true;
    for (bool more = true; std::exchange(more, false);)
        for (const Strand& strand : strands)
            if (reached[size_t(strand.a)] != reached[size_t(strand.b)]) reached[size_t(strand.a)] = reached[size_t(strand.b)] = more = true;
    return std::find(reached.begin(), reached.end(), false) == reached.end();
}

// Takes strands out, long ones rather than short ones, until there are few enough. Each knot keeps two, and the net hangs together.
static std::vector<Strand> thin_out(std::vector<Weighed> net, int knots, int wanted, Mulberry32& random) {
    std::vector<Strand> strands;
    for (Weighed& one : net) {
        strands.push_back(one.strand);
        one.weight *= 0.75 + random() * 0.5;
    }
    std::stable_sort(net.begin(), net.end(), [](const Weighed& a, const Weighed& b) { return a.weight > b.weight; });
    for (const Weighed& one : net) {
        if (int(strands.size()) <= wanted) break;
        const auto bare = [&](int knot) { return std::count_if(strands.begin(), strands.end(), [=](const Strand& s) { return s.ends_at(knot); }) <= 2; };
        if (bare(one.strand.a) || bare(one.strand.b)) continue;
        std::vector<Strand> rest = strands;
        std::erase(rest, one.strand);
        if (connected(knots, rest)) strands = std::move(rest);
    }
    return strands;
}

static std::vector<Vec2> scatter(int knots, Mulberry32& random) {
    std::vector<int> order(size_t(knots), 0);
    std::iota(order.begin(), order.end(), 0);
    shuffle(order, random);
    const double turned = random() * TAU;
    std::vector<Vec2> places(order.size());
    for (int i = 0; i < knots; i++) {
        const double angle = turned + (double(i) / knots) * TAU, r = 0.47 + (random() - 0.5) * 0.05;
        places[size_t(order[size_t(i)])] = {0.5 + deterministic::cos(angle) * r, 0.5 + deterministic::sin(angle) * r};
    }
    return places;
}

Puzzle make_puzzle(const Level& level) {
    Mulberry32 random{level.seed * 7919 + uint32_t(level.knots)};
    Puzzle puzzle;
    puzzle.solution = lay_out(level.knots, random);
    puzzle.strands = thin_out(weave(stretched(puzzle.solution)), level.knots, level.strands, random);
    int held = INT32_MAX;  // by how much the best try misses what is wanted
    Tangles tangles;
    for (int i = 0; i < TRIES && held > 0; i++) {
        std::vector<Vec2> start = scatter(level.knots, random);
        find_tangles(stretched(start), puzzle.strands, 0, tangles);
        const int found = tangles.total();
        const int miss = std::max({level.min_crossings - found, found - level.max_crossings, 0});
        if (miss >= held) continue;
        held = miss;
        puzzle.start = std::move(start);
        puzzle.crossings = found;
    }
    return puzzle;
}

}  // namespace tuft::yarn_tangle
