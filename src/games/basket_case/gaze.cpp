// What the player reads the human's attention from: light that falls from its eyes to the floor, and warms from butter to rose.
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

static constexpr double GROUND = 716;

struct Beam {
    Vec2 eyes;
    double at, half;  // where it falls, and how far to both sides
    double light, sure;
};

static std::optional<Beam> beam_of(const BasketRun& run) {
    const auto at = run.watched_x();
    if (!at || !run.playing() || run.human.is(Task::aha)) return {};
    const Human& human = run.human;
    const double comes = human.is(Task::look) ? std::clamp(3 * human.t, 0.0, 1.0) : 1;
    const double half = human.searches() ? run.spots[*human.now.spot].half : run.level.gaze_half_width;
    return Beam{.eyes = human_at(human) - Vec2{0, 106 * human.size()}, .at = *at, .half = half,
                .light = comes * (run.suspicion > 0.05 ? 1 : 0.85), .sure = run.suspicion};
}

static Colour warmth(double sure) { return mix("#FFD25E", "#F0797C", std::min(1.0, 1.3 * sure)); }

// The part of it below a height, down to the floor.
static void fill_light(Ctx& c, const Beam& beam, double top, std::initializer_list<ColourStop> stops) {
    const auto& [eyes, at, half, light, sure] = beam;
    const double k = std::clamp((top - eyes.y) / (GROUND - eyes.y), 0.0, 1.0), middle = lerp(eyes.x, at, k), width = lerp(7, half, k);
    c.fillStyle = vertical_gradient(top, GROUND, stops);
    c.beginPath();
    c.moveTo(middle - width, top);
    c.lineTo(at - half, GROUND);
    c.ellipse(at, GROUND, half, 18, 0, PI, 0, true);
    c.lineTo(middle + width, top);
    c.closePath();
    c.fill();
}

void paint_gaze(Ctx& c, const BasketRun& run) {
    const auto beam = beam_of(run);
    if (!beam) return;
    const auto& [eyes, at, half, light, sure] = *beam;
    const Colour warm = warmth(sure);
    const auto kept = c.scoped_save();
    fill_light(c, *beam, eyes.y, {{0, warm.with_alpha(0)}, {0.3f, warm.with_alpha(float(0.25 * light))}, {1, warm.with_alpha(float((0.6 + 0.2 * sure) * light))}});

    const Colour edge = mix(PALETTE.butter_deep, "#D9646A", std::min(1.0, 1.6 * sure));
    c.strokeStyle = edge.with_alpha(float(0.9 * light));
    c.lineWidth = 2.6;
    c.beginPath();
    c.ellipse(at, GROUND, half, 18, 0, 0, PI);
    c.stroke();
    for (const double side : {-1.0, 1.0}) line(c, edge.with_alpha(float(0.4 * light)), 1.8, {eyes + Vec2{7 * side, 0}, {at + half * side, GROUND}});
}

void paint_gaze_on_spots(Ctx& c, const BasketRun& run) {
    const auto beam = beam_of(run);
    if (!beam) return;
    const Colour warm = warmth(beam->sure), full = warm.with_alpha(float((0.26 + 0.12 * beam->sure) * beam->light));
    const auto kept = c.scoped_save();
    fill_light(c, *beam, 560, {{0, warm.with_alpha(0)}, {0.5f, full}, {1, full}});
}

}  // namespace tuft::basket_case
