// The search behind a hint: each knot is tried on a grid of places. What the knot can't change is counted once, and a place is given up as soon as
// it leaves more tangles than the best one so far.
#include <algorithm>
#include <utility>

#include "games/yarn_tangle/puzzle.h"

namespace tuft::yarn_tangle {

static constexpr int COLUMNS = 13, ROWS = 16;

// Such a knot stays: or one hint would take back what the last one did, for ever.
static bool is_home(Vec2 knot, Vec2 home) { return distance(knot, home) < 1; }

namespace {

class Search {
public:
    Search(const Puzzle& puzzle, std::span<const Vec2> knots, double snag) : puzzle_(puzzle), at_(knots.begin(), knots.end()), snag_(snag) {}

    // Sorts all pairs by whether this knot has a part in them.
    void take(int knot) {
        pairs_.clear();
        near_.clear();
        fixed_ = 0;
        const std::vector<Strand>& strands = puzzle_.strands;
        for (int i = 0; i < int(strands.size()); i++) {
            const Strand& one = strands[size_t(i)];
            for (int j = i + 1; j < int(strands.size()); j++) {
                const Strand& other = strands[size_t(j)];
                if (one.shares_knot(other)) continue;
                if (one.ends_at(knot) || other.ends_at(knot)) pairs_.push_back({i, j});
                else fixed_ += cross(i, j);
            }
            for (int k = 0; k < int(at_.size()); k++) {
                if (one.ends_at(k)) continue;
                if (k == knot || one.ends_at(knot)) near_.push_back({k, i});
                else fixed_ += snags(k, i);
            }
        }
    }
    // How many tangles there are with the knot there; no more than one beyond `most` are counted.
    int tangles_at(int knot, Vec2 place, int most) {
        const Vec2 before = std::exchange(at_[size_t(knot)], place);
        int found = fixed_;
        for (size_t i = 0; i < pairs_.size() && found <= most; i++) found += cross(pairs_[i][0], pairs_[i][1]);
        for (size_t i = 0; i < near_.size() && found <= most; i++) found += snags(near_[i][0], near_[i][1]);
        at_[size_t(knot)] = before;
        return found;
    }
    int untouched() const { return fixed_; }

private:
    Vec2 end(int strand, int Strand::* which) const { return at_[size_t(puzzle_.strands[size_t(strand)].*which)]; }
    bool cross(int i, int j) const { return crossing(end(i, &Strand::a), end(i, &Strand::b), end(j, &Strand::a), end(j, &Strand::b)).has_value(); }
    bool snags(int knot, int strand) const { return distance_to_segment(at_[size_t(knot)], end(strand, &Strand::a), end(strand, &Strand::b)) < snag_; }

    const Puzzle& puzzle_;
    std::vector<Vec2> at_;
    double snag_;
    std::vector<std::array<int, 2>> pairs_, near_;  // strands that may cross; knots and strands that they may lie on
    int fixed_ = 0;
};

}  // namespace

// Among those that aren't at their place in the solution; one whose place is free goes first.
static int worst_knot(const Puzzle& puzzle, const Tangles& tangles, std::span<const Vec2> knots, std::span<const Vec2> homes, double apart) {
    std::vector<int> blame(knots.size(), 1);
    for (const Tangles::Crossing& one : tangles.crossings)
        for (const int i : one.strands) {
            blame[size_t(puzzle.strands[size_t(i)].a)]++;
            blame[size_t(puzzle.strands[size_t(i)].b)]++;
        }
    for (const Tangles::Snag& one : tangles.snags) blame[size_t(one.knot)]++;
    for (size_t i = 0; i < knots.size(); i++) {
        bool taken = false;
        for (size_t other = 0; other < knots.size(); other++) taken |= other != i && distance(knots[other], homes[i]) < apart;
        if (is_home(knots[i], homes[i])) blame[i] = 0;
        else if (!taken) blame[i] += 1000;
    }
    return int(std::max_element(blame.begin(), blame.end()) - blame.begin());
}

// The knots' places in the solution, or in one of its mirror images, where nothing crosses either: whichever they are nearest to.
static std::vector<Vec2> nearest_homes(const Puzzle& puzzle, std::span<const Vec2> knots, const Rect& area) {
    std::vector<Vec2> nearest;
    double shortest = 1e300;
    for (const bool aside : {false, true})
        for (const bool upside_down : {false, true}) {
            std::vector<Vec2> homes;
            double way = 0;
            for (const Vec2 at : puzzle.solution) {
                homes.push_back(in_area(area, {aside ? 1 - at.x : at.x, upside_down ? 1 - at.y : at.y}));
                way += distance(homes.back(), knots[homes.size() - 1]);
            }
            if (way >= shortest) continue;
            shortest = way;
            nearest = std::move(homes);
        }
    return nearest;
}

KnotMove best_move(const Puzzle& puzzle, std::span<const Vec2> knots, const Rect& area, double snag, double apart) {
    Tangles now;
    find_tangles(knots, puzzle.strands, snag, now);
    Search search(puzzle, knots, snag);
    KnotMove best;
    int fewest = INT32_MAX;
    double best_score = 1e300;
    const std::vector<Vec2> homes = nearest_homes(puzzle, knots, area);
    for (int i = 0; i < int(knots.size()); i++) {
        const Vec2 home = homes[size_t(i)], from = knots[size_t(i)];
        if (is_home(from, home)) continue;
        search.take(i);
        if (search.untouched() > fewest) continue;
        for (int cell = 0; cell < COLUMNS * ROWS; cell++) {
            const Vec2 to = in_area(area, {cell / ROWS / (COLUMNS - 1.0), cell % ROWS / (ROWS - 1.0)});
            bool free = true;
            for (int k = 0; k < int(knots.size()) && free; k++) free = k == i || distance(to, knots[size_t(k)]) >= apart;
            if (!free) continue;
            const int left = search.tangles_at(i, to, fewest);
            const double score = left + distance(to, home) / 2000 + distance(to, from) / 4000;
            if (left > fewest || score >= best_score) continue;
            best_score = score;
            fewest = left;
            best = {i, share_of(area, to)};
        }
    }
    if (fewest < now.total()) return best;
    const int worst = worst_knot(puzzle, now, knots, homes, apart);
    return {worst, share_of(area, homes[size_t(worst)])};
}

}  // namespace tuft::yarn_tangle
