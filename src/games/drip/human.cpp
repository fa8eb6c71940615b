#include <algorithm>

#include "figures/limbs.h"
#include "games/drip/picture.h"

namespace tuft::drip {

namespace {

constexpr double SIZE = 3.3, FEET = 640;         // of the whole human
constexpr double PLACE = 302, BOWL_PLACE = 250;  // how far from the middle it stands, and where it puts the bowl on the rim
constexpr double UPPER_ARM = 74, FOREARM = 56;   // of the arm alone
constexpr double ARRIVES = 0.8, BOWL_COMES = 1.3;  // seconds: the whole human with its bowl, and the bowl at the Fip's side

bool is_wide(const DripRun& run) { return run.fit.view.right() > 200 + PLACE + 40; }

bool has_bowl(const DripRun& run) { return run.ending && !run.ending->won && !run.ending->quit; }
// The side from which it comes: nothing lies between it and the Fip but the Fip's tail.
int bowl_side(const DripRun& run) { return run.bowl_x() > run.fip.x ? 1 : -1; }
// How far from the middle the whole human is when so much of its way lies behind it.
double away_at(const DripRun& run, double here) { return lerp(run.fit.view.right() - 200 + 110, has_bowl(run) ? BOWL_PLACE : PLACE, here); }
double here_with_bowl(const DripRun& run) { return smoothstep(run.end_t / ARRIVES); }

// An arm pushes it along the rim, from beyond the picture. The whole human carries it to the rim, and pushes it from there.
Vec2 bowl_at(const DripRun& run) {
    const bool carried = is_wide(run);
    const double away = carried ? away_at(run, here_with_bowl(run)) - 103 : run.fit.view.right() - 200 + 40, begins = carried ? ARRIVES : 0;
    const double u = std::clamp((run.end_t - begins) / (BOWL_COMES - begins), 0.0, 1.0), lift = carried ? std::max(0.0, 1 - 3 * u) : 0;
    return {lerp(200 + bowl_side(run) * away, run.bowl_x(), std::sin(u * PI / 2)), RIM - 50 * lift};
}

struct Visit {
    int side = 1;          // from the right, or from the left
    Vec2 hand;             // what it reaches for
    double reach = 0;      // 0 to 1
    double here = 1;       // 0: out of the picture
    bool leaves = false;
};

std::optional<Visit> visit(const DripRun& run) {
    if (has_bowl(run)) {
        const int side = bowl_side(run);
        const bool whole = is_wide(run);
        return Visit{.side = side, .hand = bowl_at(run) + Vec2{(whole ? 23.0 : 30.0) * side, -12}, .reach = 1 - smoothstep((run.end_t - (whole ? 1.1 : 0.6)) / 0.5),
                     .here = here_with_bowl(run)};
    }
    const double t = run.gush.state_t;
    switch (run.gush.state) {
        case Gush::reach: return Visit{.hand = knob(run), .reach = smoothstep((t - 0.35) / 0.5), .here = smoothstep(t / 0.7)};
        case Gush::gush: return Visit{.hand = knob(run), .reach = 1};
        case Gush::leave: return Visit{.hand = knob(run), .reach = 1 - smoothstep(t / 0.6)};
        case Gush::off: break;
    }
    const double here = 1 - smoothstep(t / 1.4);
    if (!run.gush.known || here <= 0) return {};
    return Visit{.hand = {}, .here = here, .leaves = true};
}

void paint_arm(Ctx& c, const DripRun& run, const Visit& visit) {
    if (visit.reach <= 0) return;
    const double edge = 200 + visit.side * (run.fit.view.right() - 200);
    const Vec2 shoulder = {edge + visit.side * (16 + 150 * (1 - visit.reach)), visit.hand.y - 56};
    const Arm arm = arm_reaching(shoulder, visit.hand + Vec2{14.0 * visit.side, 0}, UPPER_ARM, FOREARM, -visit.side);
    const Vec2 along = arm.wrist - arm.elbow;
    const HumanLook& look = run.options.human_look;
    c.draw_cached(hash_of("arm over the sink", look.top_colour.index(), look.skin.index(), visit.side, arm.shoulder.x, arm.wrist.x, arm.wrist.y), [&] {
        draw_sleeve(c, TOPS[look.top_colour], arm, 1.25);
        draw_hand_and_cuff(c, SKINS[look.skin], TOPS[look.top_colour], arm, 1.1, {.angle = std::atan2(along.y, along.x) - PI / 2, .finger_curl = 0.4});
    });
}

}  // namespace

void paint_human(Ctx& c, const DripRun& run, HumanFigure& human, double dt) {
    const auto visit = drip::visit(run);
    if (!visit) return;
    if (!is_wide(run)) return paint_arm(c, run, *visit);
    constexpr double PACE = 70 * SIZE;  // units a second
    const double away = away_at(run, visit->here);
    const Vec2 feet = {200 + visit->side * away, FEET}, rest = feet + Vec2{-12.0 * visit->side, -46} * SIZE;
    const bool content = has_bowl(run) && run.end_t > 1.6, walks = visit->here < 1;
    human.update({.look = run.options.human_look, .x = feet.x, .y = feet.y, .scale = SIZE, .pose = walks ? HumanPose::walk_side : HumanPose::stand_side,
                  .mood = content ? HumanMood::bliss : HumanMood::relaxed, .facing = visit->leaves ? visit->side : -visit->side,
                  .reach_target = visit->leaves ? std::nullopt : std::optional(rest + (visit->hand - rest) * visit->reach), .line_width = 1.1,
                  .pose_time = walks ? std::optional((visit->leaves ? away : away_at(run, 0) - away) / PACE) : std::nullopt}, dt);
    human.draw(c);
}

void paint_bowl(Ctx& c, const DripRun& run) {
    if (!has_bowl(run)) return;
    const auto kept = c.scoped_save();
    const auto [x, y] = bowl_at(run);
    soft_shadow(c, x + 2, y + 1, 26, 4.5, 0.22 * (1 - (RIM - y) / 50));
    cel_polygon(c, {{x - 26, y - 18}, {x + 26, y - 18}, {x + 19, y}, {x - 19, y}}, PALETTE.sky, 1.8);
    c.fillStyle = "#E2F3FB";
    fill_oval(c, {x, y - 18}, 24, 5);
    c.strokeStyle = outline_colour(PALETTE.sky);
    c.lineWidth = 1.6;
    c.stroke();
    c.fillStyle = "#fff";
    for (const double dx : {-12.0, 0.0, 12.0}) fill_disc(c, {x + dx, y - 9}, 2);

    if (run.end_t < 0.9 || run.end_t > 1.8) return;
    const Vec2 face = run.fip.face();
    c.fillStyle = PALETTE.plum;
    c.font = "700 30px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("?", face.x, face.y - 58 - 3 * std::sin(8 * run.end_t));
}

}  // namespace tuft::drip
