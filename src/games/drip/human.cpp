// The human, who turns the tap on, and gives the Fip a bowl of water after a lost level.
//
// If there is enough room beside the sink, the whole human walks in. Otherwise, only an arm reaches in from the edge of
// the screen.
#include <algorithm>

#include "figures/limbs.h"
#include "games/drip/picture.h"

namespace tuft::drip {

namespace {

constexpr double MIDDLE_X = 200;  // x of the stage's middle

// ---- the whole human ----
constexpr double HUMAN_SCALE = 3.3, FEET_Y = 640;
constexpr double WALKING_SPEED = 70 * HUMAN_SCALE;  // speed of the walk, in units a second
constexpr double DISTANCE_AT_TAP = 302;             // from the stage's middle to the human who turns the tap on
constexpr double DISTANCE_WITH_BOWL = 250;          // from the stage's middle to the human who pushes the bowl
constexpr double BOWL_FROM_HUMAN = 103;             // from the human to the bowl that the human carries

// ---- the arm alone ----
constexpr double UPPER_ARM = 74, FOREARM = 56;

// ---- seconds since the level was lost ----
constexpr double HUMAN_ARRIVES_AT = 0.8;  // time at which the whole human arrives with the bowl
constexpr double BOWL_ARRIVES_AT = 1.3;   // time at which the bowl is beside the Fip

bool shows_whole_human(const DripRun& run) { return run.fit.view.right() > MIDDLE_X + DISTANCE_AT_TAP + 40; }

bool brings_bowl(const DripRun& run) { return run.ending && !run.ending->won && !run.ending->quit; }

// Returns the side from which the bowl comes: 1 right, −1 left. It is the side of the Fip on which the bowl will be.
int bowl_side(const DripRun& run) { return run.bowl_x() > run.fip.x ? 1 : -1; }

// Returns how far the whole human is from the middle of the stage. `arrival` is 0 beyond the edge of the screen, and 1
// where the human stops.
double human_distance(const DripRun& run, double arrival) {
    const double beyond_edge = run.fit.view.right() - MIDDLE_X + 110;
    return lerp(beyond_edge, brings_bowl(run) ? DISTANCE_WITH_BOWL : DISTANCE_AT_TAP, arrival);
}

double arrival_with_bowl(const DripRun& run) { return smoothstep(run.since_end / HUMAN_ARRIVES_AT); }

// Returns where the bowl is. The whole human carries it to the rim, puts it down and pushes it to the Fip. An arm alone
// pushes it in from the edge of the screen.
Vec2 bowl_at(const DripRun& run) {
    const bool is_carried = shows_whole_human(run);
    const double push_begins_at = is_carried ? HUMAN_ARRIVES_AT : 0;
    const double push = std::clamp((run.since_end - push_begins_at) / (BOWL_ARRIVES_AT - push_begins_at), 0.0, 1.0);

    const double start_distance = is_carried ? human_distance(run, arrival_with_bowl(run)) - BOWL_FROM_HUMAN
                                             : run.fit.view.right() - MIDDLE_X + 40;
    const double start_x = MIDDLE_X + bowl_side(run) * start_distance;
    const double lift = is_carried ? std::max(0.0, 1 - 3 * push) : 0;  // 1 while it is carried, 0 on the rim
    return {lerp(start_x, run.bowl_x(), std::sin(push * PI / 2)), RIM_Y - 50 * lift};
}

// The human's position and gesture at one moment.
struct Visit {
    int side = 1;             // side of the screen on which the human is: 1 right, −1 left
    Vec2 hand_target;         // point to which the hand reaches out
    double reach = 0;         // how far the arm is stretched out to that point, 0 to 1
    double arrival = 1;       // 0 beyond the edge of the screen, 1 where the human stops
    bool is_leaving = false;
};

Visit visit_with_bowl(const DripRun& run) {
    const int side = bowl_side(run);
    const bool is_whole = shows_whole_human(run);
    const double hand_from_bowl = is_whole ? 23 : 30;
    const double lets_go_at = is_whole ? 1.1 : 0.6;
    return {.side = side,
            .hand_target = bowl_at(run) + Vec2{hand_from_bowl * side, -12},
            .reach = 1 - smoothstep((run.since_end - lets_go_at) / 0.5),
            .arrival = arrival_with_bowl(run)};
}

// Returns the human's visit at this moment, or nullopt if the human isn't visible.
std::optional<Visit> current_visit(const DripRun& run) {
    if (brings_bowl(run)) return visit_with_bowl(run);

    const double t = run.gush.seconds_in_state;
    const Vec2 knob = lever_knob(run);
    switch (run.gush.state) {
        case Gush::hand_reaches:
            return Visit{.hand_target = knob, .reach = smoothstep((t - 0.35) / 0.5), .arrival = smoothstep(t / 0.7)};
        case Gush::water_gushes: return Visit{.hand_target = knob, .reach = 1};
        case Gush::hand_leaves: return Visit{.hand_target = knob, .reach = 1 - smoothstep(t / Gush::LEAVING_SECONDS)};
        case Gush::off: break;
    }
    // The tap is off again, and the human walks away.
    const double arrival = 1 - smoothstep(t / 1.4);
    if (!run.gush.had_visit || arrival <= 0) return {};
    return Visit{.hand_target = {}, .arrival = arrival, .is_leaving = true};
}

void arm_from_edge(Ctx& c, const DripRun& run, const Visit& visit) {
    if (visit.reach <= 0) return;
    const double edge_x = MIDDLE_X + visit.side * (run.fit.view.right() - MIDDLE_X);
    const Vec2 shoulder = {edge_x + visit.side * (16 + 150 * (1 - visit.reach)), visit.hand_target.y - 56};
    const Vec2 wrist = visit.hand_target + Vec2{14.0 * visit.side, 0};
    const Arm arm = arm_reaching(shoulder, wrist, UPPER_ARM, FOREARM, -visit.side);
    const Vec2 forearm = arm.wrist - arm.elbow;

    const HumanLook& look = run.options.human_look;
    const uint64_t key = hash_of("arm over the sink", look.top_colour.index(), look.skin.index(), visit.side,
                                 arm.shoulder.x, arm.wrist.x, arm.wrist.y);
    c.draw_cached(key, [&] {
        draw_sleeve(c, TOPS[look.top_colour], arm, 1.25);
        draw_hand_and_cuff(c, SKINS[look.skin], TOPS[look.top_colour], arm, 1.1,
                           {.angle = std::atan2(forearm.y, forearm.x) - PI / 2, .finger_curl = 0.4});
    });
}

void whole_human(Ctx& c, const DripRun& run, const Visit& visit, HumanFigure& human, double dt) {
    const double distance = human_distance(run, visit.arrival);
    const Vec2 feet = {MIDDLE_X + visit.side * distance, FEET_Y};
    const Vec2 hand_at_rest = feet + Vec2{-12.0 * visit.side, -46} * HUMAN_SCALE;
    const bool is_pleased = brings_bowl(run) && run.since_end > 1.6;
    const bool is_walking = visit.arrival < 1;

    std::optional<Vec2> reach_target;
    if (!visit.is_leaving) reach_target = hand_at_rest + (visit.hand_target - hand_at_rest) * visit.reach;
    // The legs move according to the distance that the human has walked, so that the feet don't slide.
    std::optional<double> walking_time;
    if (is_walking) {
        const double walked = visit.is_leaving ? distance : human_distance(run, 0) - distance;
        walking_time = walked / WALKING_SPEED;
    }

    human.update({.look = run.options.human_look,
                  .x = feet.x,
                  .y = feet.y,
                  .scale = HUMAN_SCALE,
                  .pose = is_walking ? HumanPose::walk_side : HumanPose::stand_side,
                  .mood = is_pleased ? HumanMood::bliss : HumanMood::relaxed,
                  .facing = visit.is_leaving ? visit.side : -visit.side,
                  .reach_target = reach_target,
                  .line_width = 1.1,
                  .pose_time = walking_time},
                 dt);
    human.draw(c);
}

void question_mark(Ctx& c, Vec2 at) {
    c.fillStyle = PALETTE.plum;
    c.font = "700 30px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("?", at.x, at.y);
}

}  // namespace

void draw_human(Ctx& c, const DripRun& run, HumanFigure& human, double dt) {
    const std::optional<Visit> visit = current_visit(run);
    if (!visit) return;
    if (shows_whole_human(run)) whole_human(c, run, *visit, human, dt);
    else arm_from_edge(c, run, *visit);
}

void draw_water_bowl(Ctx& c, const DripRun& run) {
    if (!brings_bowl(run)) return;
    const auto kept = c.scoped_save();
    const auto [x, y] = bowl_at(run);
    soft_shadow(c, x + 2, y + 1, 26, 4.5, 0.22 * (1 - (RIM_Y - y) / 50));
    cel_polygon(c, {{x - 26, y - 18}, {x + 26, y - 18}, {x + 19, y}, {x - 19, y}}, PALETTE.sky, 1.8);
    c.fillStyle = "#E2F3FB";
    fill_oval(c, {x, y - 18}, 24, 5);
    c.strokeStyle = outline_colour(PALETTE.sky);
    c.lineWidth = 1.6;
    c.stroke();
    c.fillStyle = "#fff";
    for (const double dx : {-12.0, 0.0, 12.0}) fill_disc(c, {x + dx, y - 9}, 2);

    // A question mark shows that the Fip wonders about the bowl.
    if (run.since_end < 0.9 || run.since_end > 1.8) return;
    const Vec2 face = run.fip.face();
    question_mark(c, {face.x, face.y - 58 - 3 * std::sin(8 * run.since_end)});
}

}  // namespace tuft::drip
