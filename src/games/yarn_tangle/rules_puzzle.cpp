// Finds tangles, and makes the puzzles.
//
// A puzzle is made backwards. First, the knots get the places of the solution, and strands that don't cross. Then the
// knots are mixed up on a circle, until about as many strands cross as the level wants.
//
// All random numbers of a puzzle come from its seed, in a fixed order. Another order would change every puzzle.
#include <algorithm>
#include <numeric>
#include <utility>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "base/random.h"
#include "games/yarn_tangle/puzzle.h"

namespace tuft::yarn_tangle {

// ---- geometry

// Returns on which side of the line a–b the point `c` is: −1 or 1, or 0 if it is on the line.
static int side_of_line(Vec2 a, Vec2 b, Vec2 c) {
    const double area = cross(b - a, c - a);
    if (std::abs(area) < 1e-9) return 0;
    return area > 0 ? 1 : -1;
}

// Returns whether `p`, a point on the line a–b, is between `a` and `b`.
static bool is_between(Vec2 a, Vec2 b, Vec2 p) {
    constexpr double ROUNDING = 1e-9;
    const auto is_in_range = [](double value, double end, double other_end) {
        return value >= std::min(end, other_end) - ROUNDING && value <= std::max(end, other_end) + ROUNDING;
    };
    return is_in_range(p.x, a.x, b.x) && is_in_range(p.y, a.y, b.y);
}

std::optional<Vec2> find_crossing(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    const int c_side = side_of_line(a, b, c), d_side = side_of_line(a, b, d);
    const int a_side = side_of_line(c, d, a), b_side = side_of_line(c, d, b);
    const bool cross_inside = c_side * d_side < 0 && a_side * b_side < 0;
    if (cross_inside) return a + (b - a) * (cross(a - c, c - d) / cross(a - b, c - d));

    // An end of one segment may lie on the other segment.
    if (c_side == 0 && is_between(a, b, c)) return c;
    if (d_side == 0 && is_between(a, b, d)) return d;
    if (a_side == 0 && is_between(c, d, a)) return a;
    if (b_side == 0 && is_between(c, d, b)) return b;
    return {};
}

double distance_to_segment(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 along = b - a;
    const double squared_length = dot(along, along);
    // Position of the nearest point of the segment, from 0 at `a` to 1 at `b`.
    const double t = std::clamp(dot(p - a, along) / (squared_length == 0 ? 1 : squared_length), 0.0, 1.0);
    return deterministic::hypot(p.x - a.x - t * along.x, p.y - a.y - t * along.y);
}

// ---- tangles

static void find_crossings(std::span<const Vec2> knots, std::span<const Strand> strands,
                           std::vector<Tangles::Crossing>& found) {
    for (size_t i = 0; i < strands.size(); i++) {
        for (size_t j = i + 1; j < strands.size(); j++) {
            const Strand &one = strands[i], &other = strands[j];
            if (one.shares_knot(other)) continue;
            const std::optional<Vec2> at = find_crossing(knots[size_t(one.a)], knots[size_t(one.b)],
                                                         knots[size_t(other.a)], knots[size_t(other.b)]);
            if (at) found.push_back({{int(i), int(j)}, *at});
        }
    }
}

static void find_snags(std::span<const Vec2> knots, std::span<const Strand> strands, double snag_distance,
                       std::vector<Tangles::Snag>& found) {
    for (int knot = 0; knot < int(knots.size()); knot++) {
        for (size_t i = 0; i < strands.size(); i++) {
            const Strand& strand = strands[i];
            if (strand.ends_at(knot)) continue;
            const double knot_distance =
                distance_to_segment(knots[size_t(knot)], knots[size_t(strand.a)], knots[size_t(strand.b)]);
            if (knot_distance < snag_distance) found.push_back({knot, int(i)});
        }
    }
}

void find_tangles(std::span<const Vec2> knots, std::span<const Strand> strands, double snag_distance, Tangles& found) {
    found.crossings.clear();
    found.snags.clear();
    find_crossings(knots, strands, found.crossings);
    if (snag_distance > 0) find_snags(knots, strands, snag_distance, found.snags);
}

// ---- the solution

static void shuffle(auto& list, Mulberry32& random) {
    for (size_t i = list.size() - 1; i > 0; i--) std::swap(list[i], list[size_t(std::floor(random() * double(i + 1)))]);
}

// Converts shares of the knot area to positions with nearly the right proportions, so that distances can be compared.
// The real proportions depend on the screen, but the puzzles must not.
static std::vector<Vec2> with_typical_proportions(std::span<const Vec2> shares) {
    constexpr double HEIGHT_TO_WIDTH = 1.35;
    std::vector<Vec2> result;
    for (const Vec2 share : shares) result.push_back({share.x, share.y * HEIGHT_TO_WIDTH});
    return result;
}

// Returns places for the knots of the solution. Each knot gets its own cell of a grid, and a random place within the
// cell.
static std::vector<Vec2> place_solution(int knots, Mulberry32& random) {
    const int rows = int(std::ceil(std::sqrt(knots * 1.25)));
    const int columns = int(std::ceil((knots + 1.0) / rows));
    struct GridCell {
        int column, row;
    };
    std::vector<GridCell> cells;
    for (int row = 0; row < rows; row++) {
        for (int column = 0; column < columns; column++) cells.push_back({column, row});
    }
    shuffle(cells, random);

    const auto random_place_in_cell = [&](int cell, int cell_count) {
        const double share = (cell + 0.5 + (random() - 0.5) * 0.5) / cell_count;
        return std::clamp(0.04 + share * 0.92, 0.03, 0.97);
    };
    std::vector<Vec2> places;
    for (int i = 0; i < knots; i++) {
        const GridCell& cell = cells[size_t(i)];
        const double x = random_place_in_cell(cell.column, columns);
        const double y = random_place_in_cell(cell.row, rows);
        places.push_back({x, y});
    }
    return places;
}

// ---- strands

struct WeightedStrand {
    Strand strand;
    double weight;  // the length of the strand; thin_out() changes it a little, and removes the heaviest strands first
};

// Returns whether a strand can be added to a net without crossing another strand or passing too near to a knot.
static bool fits_into_net(const Strand& strand, std::span<const WeightedStrand> net, std::span<const Vec2> knots) {
    constexpr double MIN_DISTANCE_FROM_KNOTS = 0.075;
    const Vec2 a = knots[size_t(strand.a)], b = knots[size_t(strand.b)];
    for (const WeightedStrand& other : net) {
        if (strand.shares_knot(other.strand)) continue;
        if (find_crossing(a, b, knots[size_t(other.strand.a)], knots[size_t(other.strand.b)])) return false;
    }
    for (int knot = 0; knot < int(knots.size()); knot++) {
        if (strand.ends_at(knot)) continue;
        if (distance_to_segment(knots[size_t(knot)], a, b) < MIN_DISTANCE_FROM_KNOTS) return false;
    }
    return true;
}

// Joins the knots by as many strands as fit without crossing. Short strands are added first.
static std::vector<WeightedStrand> make_full_net(std::span<const Vec2> knots) {
    std::vector<WeightedStrand> candidates;
    for (int i = 0; i < int(knots.size()); i++) {
        for (int j = i + 1; j < int(knots.size()); j++) {
            const Vec2 way = knots[size_t(i)] - knots[size_t(j)];
            candidates.push_back({{i, j}, deterministic::hypot(way.x, way.y)});
        }
    }
    const auto is_shorter = [](const WeightedStrand& a, const WeightedStrand& b) { return a.weight < b.weight; };
    std::stable_sort(candidates.begin(), candidates.end(), is_shorter);

    std::vector<WeightedStrand> net;
    for (const WeightedStrand& candidate : candidates) {
        if (fits_into_net(candidate.strand, net, knots)) net.push_back(candidate);
    }
    return net;
}

// Returns whether the strands join all knots into a single net.
static bool is_connected(int knots, std::span<const Strand> strands) {
    std::vector<bool> is_reached(size_t(knots), false);  // for each knot, whether strands connect it to the first one
    is_reached[0] = true;
    bool has_grown = true;
    while (has_grown) {
        has_grown = false;
        for (const Strand& strand : strands) {
            const size_t a = size_t(strand.a), b = size_t(strand.b);
            if (is_reached[a] == is_reached[b]) continue;
            is_reached[a] = is_reached[b] = true;
            has_grown = true;
        }
    }
    return std::find(is_reached.begin(), is_reached.end(), false) == is_reached.end();
}

// Removes strands until `wanted` are left, preferably long ones. Keeps more if a knot would be left with a single
// strand, or the net would fall apart.
static std::vector<Strand> thin_out(std::vector<WeightedStrand> net, int knots, int wanted, Mulberry32& random) {
    constexpr int MIN_STRANDS_PER_KNOT = 2;
    std::vector<Strand> strands;
    for (WeightedStrand& one : net) {
        strands.push_back(one.strand);
        one.weight *= 0.75 + random() * 0.5;
    }
    const auto is_heavier = [](const WeightedStrand& a, const WeightedStrand& b) { return a.weight > b.weight; };
    std::stable_sort(net.begin(), net.end(), is_heavier);

    const auto needs_all_strands = [&](int knot) {
        const auto ends_here = [=](const Strand& strand) { return strand.ends_at(knot); };
        return std::count_if(strands.begin(), strands.end(), ends_here) <= MIN_STRANDS_PER_KNOT;
    };
    for (const WeightedStrand& one : net) {
        if (int(strands.size()) <= wanted) break;
        if (needs_all_strands(one.strand.a) || needs_all_strands(one.strand.b)) continue;
        std::vector<Strand> rest = strands;
        std::erase(rest, one.strand);
        if (is_connected(knots, rest)) strands = std::move(rest);
    }
    return strands;
}

// ---- the start

// Returns places for the knots at the start: around a circle, in random order.
static std::vector<Vec2> place_on_circle(int knots, Mulberry32& random) {
    std::vector<int> order(size_t(knots), 0);
    std::iota(order.begin(), order.end(), 0);
    shuffle(order, random);
    const double first_angle = random() * TAU;
    std::vector<Vec2> places(order.size());
    for (int i = 0; i < knots; i++) {
        const double angle = first_angle + (double(i) / knots) * TAU;
        const double radius = 0.47 + (random() - 0.5) * 0.05;
        const int knot = order[size_t(i)];
        places[size_t(knot)] = {0.5 + deterministic::cos(angle) * radius, 0.5 + deterministic::sin(angle) * radius};
    }
    return places;
}

// Chooses the start of a puzzle. Tries random starts until one has the wanted number of crossings. If none does, the
// puzzle keeps the one that comes nearest.
static void choose_start(Puzzle& puzzle, const Level& level, Mulberry32& random) {
    constexpr int MAX_TRIES = 400;
    int smallest_error = INT32_MAX;
    Tangles tangles;
    for (int i = 0; i < MAX_TRIES && smallest_error > 0; i++) {
        std::vector<Vec2> start = place_on_circle(level.knots, random);
        find_tangles(with_typical_proportions(start), puzzle.strands, 0, tangles);
        const int crossings = tangles.total();
        // By how much the number of crossings is outside the wanted range.
        const int error = std::max({level.min_crossings - crossings, crossings - level.max_crossings, 0});
        if (error >= smallest_error) continue;
        smallest_error = error;
        puzzle.start = std::move(start);
        puzzle.start_crossings = crossings;
    }
}

Puzzle make_puzzle(const Level& level) {
    Mulberry32 random{level.seed * 7919 + uint32_t(level.knots)};
    Puzzle puzzle;
    puzzle.solution = place_solution(level.knots, random);
    const std::vector<WeightedStrand> full_net = make_full_net(with_typical_proportions(puzzle.solution));
    puzzle.strands = thin_out(full_net, level.knots, level.strands, random);
    choose_start(puzzle, level, random);
    return puzzle;
}

}  // namespace tuft::yarn_tangle
