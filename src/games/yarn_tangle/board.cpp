// Strands and knots as they lie on the blanket. A strand at rest is drawn once; what moves is drawn anew in every frame.
#include <algorithm>
#include <numeric>

#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

static constexpr double RESTS = 0.002;  // so near to its end a strand's slow movement isn't seen

// It sags down the screen, and swings about that when it has just come free.
static Bow bow_of(Vec2 a, Vec2 b, double taut, double swing) {
    const Vec2 way = b - a;
    const double length = std::max(1e-6, way.length());
    Vec2 down = Vec2{-way.y, way.x} * (1 / length);
    if (down.y < 0 || (down.y == 0 && down.x < 0)) down = down * -1;
    const double sag = (1 - taut) * std::min(13.0, 0.07 * length) + swing;
    return {a, (a + b) * 0.5 + down * (2 * sag), b};
}

static void paint_strand_of(Ctx& c, const YarnRun& run, size_t i, Vec2 a, Vec2 b) {
    const StrandMotion& hang = run.strand_motions[i];
    const Strand& strand = run.puzzle.strands[i];
    const double flash = std::max(0.0, hang.swing - 0.7) / 0.3;  // one sees which it was that came free
    const Colour colour = mix(run.strand_colour(i), "#FFFFFF", 0.45 * flash);
    const int carried = run.hint ? run.hint->move.knot : run.held_knot();
    const double target = run.is_pulled_taut(hang) ? 1 : 0;
    if (run.won() || hang.swing > 0 || std::abs(hang.tension - target) > RESTS || strand.ends_at(carried))
        return paint_strand(c, bow_of(a, b, hang.tension, 10 * hang.swing * hang.swing * std::sin(13 * (run.t - hang.freed_at))), colour);
    c.draw_cached(
        hash_of("yarn strand", i, run.options.level_index, a.x, a.y, b.x, b.y, target),
        [&] { paint_strand(c, bow_of(a, b, target, 0), colour); }, 20);
}

static void paint_crossings(Ctx& c, const YarnRun& run) {
    for (const Tangles::Crossing& one : run.tangles.crossings) {
        const double beat = 0.5 + 0.5 * std::sin(4 * run.t + 0.05 * one.at.x);
        light_spot(c, one.at, 19, 19, TANGLED, 0.42 + 0.16 * beat);
        ring(c, "rgba(255,246,236,.8)", 3.8, one.at, 7 + 2 * beat);
        ring(c, TANGLED, 1.9, one.at, 7 + 2 * beat);
    }
}

// The numbers of all things in a list, those with the smallest value first.
template <class List, class Value>
static std::vector<size_t> ordered(const List& list, Value value) {
    std::vector<size_t> order(list.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return list[a].*value < list[b].*value; });
    return order;
}

static void paint_knots(Ctx& c, const YarnRun& run, std::span<const Vec2> at, double size) {
    const bool ended = run.phase == Run::Phase::end, all_free = !ended && run.tangles.total() == 0 && run.held_knot() >= 0;
    const auto& snags = run.tangles.snags;
    for (const size_t i : ordered(run.knots, &Knot::lift)) {
        const bool snagged = !ended && std::any_of(snags.begin(), snags.end(), [&](const Tangles::Snag& one) { return one.knot == int(i); });
        const auto kept = c.scoped_save();
        c.translate(at[i].x, at[i].y);
        shrink(c, size);
        paint_knot(c, {}, {.height = run.knots[i].lift, .wobble = run.knots[i].wobble, .snags = snagged, .all_free = all_free, .t = run.t});
    }
}

void paint_board(Ctx& c, const YarnRun& run) {
    // At the end all is wound up around the middle of the blanket.
    const double rolled = run.won() ? std::min(1.0, run.end_t / WIND_UP_SECONDS) : 0, wound = smoothstep(rolled);
    const Vec2 middle = run.board.centre();
    const Transform turn = Transform::rotation(2.4 * wound);
    std::vector<Vec2> at = run.knot_positions;
    for (Vec2& one : at) one = middle + turn * ((one - middle) * (1 - wound));

    c.draw_group(1 - smoothstep((rolled - 0.55) / 0.45), [&] {
        for (const size_t i : ordered(run.strand_motions, &StrandMotion::tension)) {  // tangled strands lie on top
            const Strand& strand = run.puzzle.strands[i];
            paint_strand_of(c, run, i, at[size_t(strand.a)], at[size_t(strand.b)]);
        }
        if (run.phase != Run::Phase::end) paint_crossings(c, run);
        paint_knots(c, run, at, 1 - 0.75 * wound);
    });
    const double r = run.won() && !run.ball ? 38 * smoothstep((rolled - 0.15) / 0.85) : 0;
    if (r > 1) paint_ball(c, run, middle, {.r = r, .spin = 3 * run.end_t});
}

}  // namespace tuft::yarn_tangle
