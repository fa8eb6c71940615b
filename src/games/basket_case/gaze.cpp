// What the player reads the human's attention from: light that falls from its eyes to the floor, and warms from butter to rose.
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

void paint_gaze(Ctx& c, const BasketRun& run) {
    const auto at = run.gaze();
    if (!at || run.phase != Run::Phase::play || run.finale || run.human.is(Task::aha)) return;
    constexpr double GROUND = 716;
    const Human& human = run.human;
    const double sure = run.suspicion, half = human.searches() ? 0.95 * run.fip_spot().half : run.level.gaze;
    const double light = (human.is(Task::look) ? std::clamp(3 * human.t, 0.0, 1.0) : 1) * (sure > 0.05 ? 1 : 0.85);
    const Vec2 eyes = human.at - Vec2{0, 106 * human.size()};
    const Colour warm = mix("#FFD25E", "#F0797C", std::min(1.0, 1.3 * sure));

    const auto kept = c.scope();
    CanvasGradient beam = c.createLinearGradient(0, eyes.y, 0, GROUND);
    beam.addColorStop(0, warm.with_alpha(0));
    beam.addColorStop(0.3f, warm.with_alpha(float(0.2 * light)));
    beam.addColorStop(1, warm.with_alpha(float((0.5 + 0.2 * sure) * light)));
    c.fillStyle = beam;
    c.beginPath();
    c.moveTo(eyes.x - 7, eyes.y);
    c.lineTo(*at - half, GROUND);
    c.ellipse(*at, GROUND, half, 18, 0, PI, 0, true);
    c.lineTo(eyes.x + 7, eyes.y);
    c.closePath();
    c.fill();

    const Colour edge = mix(STYLE_D.butterDeep, "#D9646A", std::min(1.0, 1.6 * sure));
    c.strokeStyle = edge.with_alpha(float(0.85 * light));
    c.lineWidth = 2.4;
    c.beginPath();
    c.ellipse(*at, GROUND, half, 18, 0, 0, PI);
    c.stroke();
    for (const double side : {-1.0, 1.0}) line(c, edge.with_alpha(float(0.35 * light)), 1.6, {eyes + Vec2{7 * side, 0}, {*at + half * side, GROUND}});
}

}  // namespace tuft::basket_case
