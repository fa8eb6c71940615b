// The Fip on the keys, and its human behind the desk, whose arms reach over it.
#include <algorithm>

#include "figures/fip.h"
#include "figures/human.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

static constexpr double FIP_SCALE = 1.15, HUMAN_SCALE = 1.3;
static constexpr double SEAT = 66;                                // below the desk's edge
static constexpr double SHOULDER = 20, ELBOW = 19, WRIST = 15;  // how wide its sleeves are

// ---- the human

static Transform human_place(const KeyboardRun& run) {
    const double lean = run.human.lean;
    return Transform::moved(344 - 18 * lean, run.desk.edge() + SEAT + 10 * lean) * Transform::turned(-0.1 * lean) * Transform::scaled(HUMAN_SCALE);
}

// Its arms lie on the desk, unless there is something for them to do.
static bool lifts(const KeyboardRun& run) { return run.lifted_from && run.end_t < HANDS_OFF; }
static bool scratches(const KeyboardRun& run) { return run.lifted_from && run.end_t >= HANDS_OFF; }

void paint_human(Ctx& c, const KeyboardRun& run) {
    const auto kept = c.scope();
    c.transform(human_place(run));
    draw_human(c, {.m = run.options.human, .t = run.human.t, .state = run.human.bliss ? HumanMood::bliss : HumanMood::relaxed, .look = run.human.look,
                   .left_arm = run.busy.empty() && !run.lifted_from, .right_arm = run.busy.size() < 2 && !lifts(run)});
}

Vec2 above_head(const KeyboardRun& run) { return human_place(run) * Vec2{-8, -146}; }

static Vec2 shoulder(const KeyboardRun& run, int side) { return human_place(run) * Vec2{21.0 * side, -80}; }

static void paint_hand(Ctx& c, Colour skin, Vec2 at, double turned, int side) {
    const auto kept = c.scope();
    c.translate(at.x, at.y);
    c.rotate(turned);
    cel_oval(c, {2, 7.5 * side}, 6, 3.6, skin, 1.4, 0.5 * side);  // the thumb
    cel_oval(c, {3, 0}, 10.5, 8.5, skin, 1.6);
    for (const double y : {-4.0, 0.0, 4.0}) line(c, outline(skin, 0.4), 1.3, {{9.5 - std::abs(y) / 4, y}, {12 - std::abs(y) / 3, y}});
}

// A sleeve along the curve, with its cuff and a hand at the end.
static void paint_arm(Ctx& c, const KeyboardRun& run, const Curve& along, int side, double from_width, double waggle = 0) {
    const Colour top = TOPS[run.options.human.top], sleeve = mix(top, INK, 0.08);
    const Vec2 ahead = along.direction(1), wrist = along.end - ahead * 8;
    const double turned = std::atan2(ahead.y, ahead.x);
    cel(c, [&](Ctx& c) { tube(c, {along.start, along.c1, along.c2, wrist}, from_width, WRIST, true); }, sleeve,
        std::min(along.start.y, along.end.y) - 8, std::max(along.start.y, along.end.y) + 8, 1.7);
    paint_hand(c, SKINS[run.options.human.skin], along.end, turned + waggle, -side);
    cel_oval(c, wrist, 5.5, 9.5, mix(top, "#ffffff", 0.3), 1.5, turned);
}

// From the shoulder, in a bow outward.
static void reach(Ctx& c, const KeyboardRun& run, int side, Vec2 to, double waggle = 0) {
    const Vec2 from = shoulder(run, side), way = to - from;
    paint_arm(c, run, {from, from + Vec2{8.0 * side, 0.55 * way.y}, {to.x - 0.35 * way.x, to.y - 0.2 * way.y}, to}, side, SHOULDER, waggle);
}

// The elbow rests on the desk, well outside of the hand.
static void type_on(Ctx& c, const KeyboardRun& run, int side, Vec2 to) {
    const Vec2 from = shoulder(run, side), elbow = {lerp(from.x, to.x, 0.5) + 22 * side, run.desk.keys - 22}, way = to - elbow;
    soft_shadow(c, elbow.x, elbow.y + 12, 18, 5, 0.16);
    cel(c, [&](Ctx& c) { tube(c, {from, from + Vec2{10.0 * side, 14}, elbow - Vec2{-3.0 * side, 22}, elbow}, SHOULDER, ELBOW, true); },
        mix(TOPS[run.options.human.top], INK, 0.08), from.y - 8, elbow.y + 8, 1.7);
    paint_arm(c, run, {elbow, elbow + Vec2{0.1 * way.x, 0.3 * way.y}, elbow + way * 0.66, to}, side, ELBOW);
}

void paint_hands(Ctx& c, const KeyboardRun& run) {
    if (lifts(run)) {
        const Vec2 fip = run.carried()->at;
        const double k = smoothstep(run.end_t / 0.45);
        for (const int side : {-1, 1}) {
            const Vec2 rest = shoulder(run, side) + Vec2{-6.0 * side, 30}, hold = fip + Vec2{24.0 * side, -30};
            reach(c, run, side, rest + (hold - rest) * k);
        }
        return;
    }
    for (size_t i = 0; i < run.busy.size(); i++) {
        const int side = i ? 1 : -1;
        const double up = i == run.human.hand && run.human.since < 0.12 ? 5 : 0, down = 2 * run.keys[size_t(run.busy[i])].press;
        type_on(c, run, side, run.desk.key(run.busy[i]).centre() + Vec2{4.0 * side, -4 - up + down});
    }
}

void paint_scratching_hand(Ctx& c, const KeyboardRun& run) {
    if (!scratches(run)) return;
    const double since = run.end_t - HANDS_OFF, k = smoothstep(since / 0.35), t = run.t;
    const Vec2 away = run.desk.lap() + Vec2{40, -70};
    const Vec2 chin = run.desk.lap() + Vec2{16 * FIP_SCALE + 2.5 * std::sin(12 * t), -30 * FIP_SCALE + 1.2 * std::cos(12 * t)};
    reach(c, run, -1, away + (chin - away) * k, k > 0.9 ? 0.22 * std::sin(16 * t) : 0);
}

// ---- the Fip

// What it does at the end, held or on its own. Answers where its shadow lies.
static std::optional<Vec2> pose_at_end(FipOptions& o, const KeyboardRun& run) {
    const Carried way = *run.carried();
    const Vec2 from = *run.lifted_from, to = run.solo ? run.desk.curl() : run.desk.lap();
    o.x = way.at.x;
    o.y = way.at.y;
    const bool flies = way.u > 0 && way.u < 1;
    if (run.solo) {
        if (way.u >= 1) {
            o.pose = FipPose::loaf;
            o.eyes = FipEyes::closed;
        } else {
            o.pose = flies ? FipPose::air : run.end_t > 0.3 ? FipPose::crouch : FipPose::sit;
        }
        return flies ? std::optional(from + (to - from) * way.u) : std::nullopt;
    }
    if (way.held) {
        o.pose = FipPose::air;
        return Vec2{way.at.x, lerp(from.y, to.y, way.u)};
    }
    o.pose = FipPose::sit;
    o.happy = true;
    o.tail = FipTail::up;
    if (scratches(run)) o.ears = FipEars::twitch;
    return {};
}

static std::optional<Vec2> pose_on_the_way(FipOptions& o, const Step& step) {
    if (!step.hop) {
        o.pose = FipPose::walk;
        return {};
    }
    const double u = step.u();
    o.pose = u < 0.12 || u > 0.9 ? FipPose::crouch : FipPose::air;
    o.y -= step.high * std::sin(PI * u);
    return step.from + (step.to - step.from) * u;
}

static void pose_in_place(FipOptions& o, KeyboardRun::Part part) {
    using Part = KeyboardRun::Part;
    if (part == Part::show) {
        o.ears = FipEars::forward;
        o.eyes = FipEyes::focus;
        o.tail = FipTail::swish;
    } else if (part == Part::oops) {
        o.ears = FipEars::flat;
        o.tail = FipTail::low;
    } else if (part == Part::input) {
        o.tail = FipTail::flick;
    }
}

void paint_fip(Ctx& c, const KeyboardRun& run) {
    const Typist& fip = run.fip;
    const Turn turn = turn_shown(fip.turn);
    FipOptions o{.m = run.options.fip, .x = fip.at.x, .y = fip.at.y, .scale = FIP_SCALE, .pose = FipPose::sit, .dir = turn.dir, .turn = turn.turn, .t = run.t};
    o.walk = fip.walk;
    o.squash = std::clamp(fip.squash.at, -1.0, 1.0);
    o.blink = fip.blink.shut();
    o.look = fip.look;
    o.happy = fip.happy > 0;
    std::optional<Vec2> below;
    if (run.lifted_from) below = pose_at_end(o, run);
    else if (fip.step && fip.step->t > 0) below = pose_on_the_way(o, *fip.step);
    else if (run.phase == Run::Phase::play) pose_in_place(o, run.part);
    if (below) soft_shadow(c, below->x, below->y + 1, 22 * FIP_SCALE * (1 - 0.4 * std::clamp((below->y - o.y) / 60, 0.0, 1.0)), 5, 0.18);
    draw_fip(c, o);
}

}  // namespace tuft::rizeziva_viz
