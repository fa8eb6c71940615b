// Finds the move for a hint. Tries each knot at each point of a grid, and counts the tangles that would be left.
//
// This happens within a single frame, so it has to be quick: tangles that don't depend on the knot are counted only
// once for each knot, and counting stops as soon as a place is worse than the best one so far.
#include <algorithm>
#include <utility>

#include "games/yarn_tangle/puzzle.h"

namespace tuft::yarn_tangle {

// A knot's place in the solution is called its home here.
static bool is_home(Vec2 knot, Vec2 home) { return distance(knot, home) < 1; }

namespace {

// Counts the tangles that are left if one knot moves to another place.
class TangleCounter {
public:
    TangleCounter(const Puzzle& puzzle, std::span<const Vec2> knots, double snag_distance)
        : puzzle_(puzzle), knots_(knots.begin(), knots.end()), snag_distance_(snag_distance) {}

    // Chooses the knot that moves. Counts the tangles that don't depend on it, and lists what has to be checked again
    // for each of its places.
    void choose_knot(int knot) {
        chosen_knot_ = knot;
        strand_pairs_.clear();
        possible_snags_.clear();
        fixed_tangles_ = 0;
        const std::vector<Strand>& strands = puzzle_.strands;
        for (int i = 0; i < int(strands.size()); i++) {
            const Strand& one = strands[size_t(i)];
            for (int j = i + 1; j < int(strands.size()); j++) {
                const Strand& other = strands[size_t(j)];
                if (one.shares_knot(other)) continue;
                if (one.ends_at(knot) || other.ends_at(knot)) strand_pairs_.push_back({i, j});
                else fixed_tangles_ += do_cross(i, j);
            }
            for (int k = 0; k < int(knots_.size()); k++) {
                if (one.ends_at(k)) continue;
                if (k == knot || one.ends_at(knot)) possible_snags_.push_back({k, i});
                else fixed_tangles_ += lies_on_strand(k, i);
            }
        }
    }
    // Returns the number of tangles that remain wherever the chosen knot is.
    int fixed_tangles() const { return fixed_tangles_; }
    // Returns the number of tangles with the chosen knot at `place`. Stops counting as soon as there are more than
    // `limit`.
    int count_with_knot_at(Vec2 place, int limit) {
        const Vec2 before = std::exchange(knots_[size_t(chosen_knot_)], place);
        int count = fixed_tangles_;
        for (size_t i = 0; i < strand_pairs_.size() && count <= limit; i++) {
            count += do_cross(strand_pairs_[i][0], strand_pairs_[i][1]);
        }
        for (size_t i = 0; i < possible_snags_.size() && count <= limit; i++) {
            count += lies_on_strand(possible_snags_[i].knot, possible_snags_[i].strand);
        }
        knots_[size_t(chosen_knot_)] = before;
        return count;
    }

private:
    Vec2 first_end(int strand) const { return knots_[size_t(puzzle_.strands[size_t(strand)].a)]; }
    Vec2 second_end(int strand) const { return knots_[size_t(puzzle_.strands[size_t(strand)].b)]; }
    bool do_cross(int i, int j) const {
        return find_crossing(first_end(i), second_end(i), first_end(j), second_end(j)).has_value();
    }
    bool lies_on_strand(int knot, int strand) const {
        return distance_to_segment(knots_[size_t(knot)], first_end(strand), second_end(strand)) < snag_distance_;
    }

    const Puzzle& puzzle_;
    std::vector<Vec2> knots_;  // positions, in stage units
    double snag_distance_;

    int chosen_knot_ = 0;
    std::vector<std::array<int, 2>> strand_pairs_;  // strands that may cross, depending on the chosen knot's place
    std::vector<Tangles::Snag> possible_snags_;     // knots that may lie on a strand, depending on the chosen knot
    int fixed_tangles_ = 0;                         // number of tangles that don't depend on the chosen knot
};

}  // namespace

// Returns the index of the most tangled knot among those that aren't at their home, which is their place in the
// solution. Knots whose home isn't occupied by another knot come first.
static int most_tangled_knot(const Puzzle& puzzle, const Tangles& tangles, std::span<const Vec2> knots,
                             std::span<const Vec2> homes, double min_knot_distance) {
    constexpr int FREE_HOME_BONUS = 1000;  // higher than any number of tangles, so that it always decides
    std::vector<int> scores(knots.size(), 1);
    for (const Tangles::Crossing& crossing : tangles.crossings) {
        for (const int strand : crossing.strands) {
            scores[size_t(puzzle.strands[size_t(strand)].a)]++;
            scores[size_t(puzzle.strands[size_t(strand)].b)]++;
        }
    }
    for (const Tangles::Snag& snag : tangles.snags) scores[size_t(snag.knot)]++;

    for (size_t i = 0; i < knots.size(); i++) {
        bool is_occupied = false;
        for (size_t other = 0; other < knots.size(); other++) {
            is_occupied |= other != i && distance(knots[other], homes[i]) < min_knot_distance;
        }
        if (is_home(knots[i], homes[i])) scores[i] = 0;
        else if (!is_occupied) scores[i] += FREE_HOME_BONUS;
    }
    return int(std::max_element(scores.begin(), scores.end()) - scores.begin());
}

// Returns the homes of all knots, in stage units. A mirrored solution is also free of tangles, so this chooses the one
// of the four mirror images that is nearest to where the knots are now.
static std::vector<Vec2> nearest_homes(const Puzzle& puzzle, std::span<const Vec2> knots, const Rect& area) {
    std::vector<Vec2> nearest;
    double smallest_sum = 1e300;
    for (const bool mirrors_x : {false, true}) {
        for (const bool mirrors_y : {false, true}) {
            std::vector<Vec2> homes;
            double distance_sum = 0;  // sum of the distances of all knots from their homes
            for (size_t i = 0; i < puzzle.solution.size(); i++) {
                Vec2 share = puzzle.solution[i];
                if (mirrors_x) share.x = 1 - share.x;
                if (mirrors_y) share.y = 1 - share.y;
                homes.push_back(share_to_stage(area, share));
                distance_sum += distance(homes[i], knots[i]);
            }
            if (distance_sum >= smallest_sum) continue;
            smallest_sum = distance_sum;
            nearest = std::move(homes);
        }
    }
    return nearest;
}

// Returns whether a knot at `place` would keep its distance from all other knots.
static bool has_room(int knot, Vec2 place, std::span<const Vec2> knots, double min_knot_distance) {
    for (int other = 0; other < int(knots.size()); other++) {
        if (other != knot && distance(place, knots[size_t(other)]) < min_knot_distance) return false;
    }
    return true;
}

KnotMove best_move(const Puzzle& puzzle, std::span<const Vec2> knots, const Rect& area, double snag_distance,
                   double min_knot_distance) {
    constexpr int COLUMNS = 13, ROWS = 16;  // size of the grid of places that are tried
    const std::vector<Vec2> homes = nearest_homes(puzzle, knots, area);
    TangleCounter counter(puzzle, knots, snag_distance);
    KnotMove best;
    int fewest_tangles = INT32_MAX;
    double best_score = 1e300;  // lower is better
    for (int knot = 0; knot < int(knots.size()); knot++) {
        const Vec2 home = homes[size_t(knot)], from = knots[size_t(knot)];
        if (is_home(from, home)) continue;
        counter.choose_knot(knot);
        if (counter.fixed_tangles() > fewest_tangles) continue;

        for (int cell = 0; cell < COLUMNS * ROWS; cell++) {
            const int column = cell / ROWS, row = cell % ROWS;
            const Vec2 to = share_to_stage(area, {column / (COLUMNS - 1.0), row / (ROWS - 1.0)});
            if (!has_room(knot, to, knots, min_knot_distance)) continue;
            const int tangles_left = counter.count_with_knot_at(to, fewest_tangles);
            // The distances only decide between places with equally many tangles.
            const double score = tangles_left + distance(to, home) / 2000 + distance(to, from) / 4000;
            if (tangles_left > fewest_tangles || score >= best_score) continue;
            best_score = score;
            fewest_tangles = tangles_left;
            best = {knot, stage_to_share(area, to)};
        }
    }

    Tangles tangles_now;
    find_tangles(knots, puzzle.strands, snag_distance, tangles_now);
    if (fewest_tangles < tangles_now.total()) return best;
    const int knot = most_tangled_knot(puzzle, tangles_now, knots, homes, min_knot_distance);
    return {knot, stage_to_share(area, homes[size_t(knot)])};
}

}  // namespace tuft::yarn_tangle
