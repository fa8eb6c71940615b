// Draws the strands and knots on the blanket. Strands at rest come from the cache. Strands that move are drawn anew in
// each frame.
#include <algorithm>
#include <numeric>

#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

// Returns the curve of a strand between two knots. Without tension, it sags toward the lower edge of the screen.
// `swing` is an additional distance in that direction, in stage units.
static StrandCurve sagging_curve(Vec2 from, Vec2 to, double tension, double swing) {
    const Vec2 way = to - from;
    const double length = std::max(1e-6, way.length());
    // a unit vector at a right angle to the strand, which points down, or to the right if the strand is vertical
    Vec2 down = Vec2{-way.y, way.x} * (1 / length);
    if (down.y < 0 || (down.y == 0 && down.x < 0)) down = down * -1;
    const double sag = (1 - tension) * std::min(13.0, 0.07 * length) + swing;
    return {from, (from + to) * 0.5 + down * (2 * sag), to};
}

// Draws the strand with index `i` between the positions of its knots.
static void strand(Ctx& c, const YarnRun& run, size_t i, Vec2 from, Vec2 to) {
    constexpr double INVISIBLE_TENSION = 0.002;  // a strand this near to its final tension looks as if it were at rest
    const StrandMotion& motion = run.strand_motions[i];
    const double final_tension = run.is_pulled_taut(motion) ? 1 : 0;
    const int moving_knot = run.hint ? run.hint->move.knot : run.held_knot();
    const bool is_moving = run.won() || motion.swing > 0 ||
                           std::abs(motion.tension - final_tension) > INVISIBLE_TENSION ||
                           run.puzzle.strands[i].ends_at(moving_knot);

    // A strand flashes when it comes free, so that the player notices which one it is.
    const double flash = std::max(0.0, motion.swing - 0.7) / 0.3;
    const Colour colour = mix(run.strand_colour(i), "#FFFFFF", 0.45 * flash);
    if (is_moving) {
        const double swing = 10 * motion.swing * motion.swing * std::sin(13 * (run.t - motion.freed_at));
        draw_strand(c, sagging_curve(from, to, motion.tension, swing), colour);
        return;
    }
    constexpr int KEEP_FRAMES = 20;  // few, because the recording is useless once one of the knots has moved
    c.draw_cached(
        hash_of("yarn strand", i, run.options.level_index, from.x, from.y, to.x, to.y, final_tension),
        [&] { draw_strand(c, sagging_curve(from, to, final_tension, 0), colour); }, KEEP_FRAMES);
}

// Draws a pulsating ring around each crossing.
static void crossing_marks(Ctx& c, const YarnRun& run) {
    for (const Tangles::Crossing& crossing : run.tangles.crossings) {
        const double pulse = 0.5 + 0.5 * std::sin(4 * run.t + 0.05 * crossing.at.x);
        light_spot(c, crossing.at, 19, 19, TANGLE_GLOW, 0.42 + 0.16 * pulse);
        ring(c, "rgba(255,246,236,.8)", 3.8, crossing.at, 7 + 2 * pulse);
        ring(c, TANGLE_GLOW, 1.9, crossing.at, 7 + 2 * pulse);
    }
}

// Returns the indices of all items, sorted by one of their fields. The item with the smallest value comes first.
template <class List, class Field>
static std::vector<size_t> indices_sorted_by(const List& items, Field field) {
    std::vector<size_t> indices(items.size());
    std::iota(indices.begin(), indices.end(), 0);
    const auto is_smaller = [&](size_t a, size_t b) { return items[a].*field < items[b].*field; };
    std::stable_sort(indices.begin(), indices.end(), is_smaller);
    return indices;
}

static void all_knots(Ctx& c, const YarnRun& run, std::span<const Vec2> positions, double size) {
    const bool has_ended = run.phase == Run::Phase::end;
    const bool all_is_free = !has_ended && run.tangles.total() == 0 && run.held_knot() != NO_KNOT;
    const std::vector<Tangles::Snag>& snags = run.tangles.snags;
    // Lifted knots are drawn last, so that they are above the others.
    for (const size_t i : indices_sorted_by(run.knots, &Knot::lift)) {
        const auto is_of_this_knot = [&](const Tangles::Snag& snag) { return snag.knot == int(i); };
        const bool lies_on_strand = !has_ended && std::any_of(snags.begin(), snags.end(), is_of_this_knot);
        const auto kept = c.scoped_save();
        c.translate(positions[i].x, positions[i].y);
        scale_recordings(c, size);
        draw_knot(c, {}, {.lift = run.knots[i].lift,
                          .wobble = run.knots[i].wobble,
                          .lies_on_strand = lies_on_strand,
                          .all_is_free = all_is_free,
                          .t = run.t});
    }
}

void draw_board(Ctx& c, const YarnRun& run) {
    // After a win, all knots circle around the middle of the blanket and approach it. Meanwhile, `wind_up_time` and
    // `wound` rise from 0 to 1.
    const double wind_up_time = run.won() ? std::min(1.0, run.since_end / WIND_UP_SECONDS) : 0;
    const double wound = smoothstep(wind_up_time);
    const Vec2 middle = run.board.centre();
    const Transform turn = Transform::rotation(2.4 * wound);
    std::vector<Vec2> positions = run.knot_positions;
    for (Vec2& at : positions) at = middle + turn * ((at - middle) * (1 - wound));

    const double opacity = 1 - smoothstep((wind_up_time - 0.55) / 0.45);
    c.draw_group(opacity, [&] {
        // Taut strands are drawn last, so that they are above the others.
        for (const size_t i : indices_sorted_by(run.strand_motions, &StrandMotion::tension)) {
            const auto [a, b] = run.puzzle.strands[i];
            strand(c, run, i, positions[size_t(a)], positions[size_t(b)]);
        }
        if (run.phase != Run::Phase::end) crossing_marks(c, run);
        all_knots(c, run, positions, 1 - 0.75 * wound);
    });

    // The ball grows in the middle. Once it drops, draw_corner() draws it.
    const bool is_ball_growing = run.won() && !run.ball;
    const double ball_radius = is_ball_growing ? 38 * smoothstep((wind_up_time - 0.15) / 0.85) : 0;
    if (ball_radius > 1) draw_ball(c, run, middle, {.radius = ball_radius, .angle = 3 * run.since_end});
}

}  // namespace tuft::yarn_tangle
