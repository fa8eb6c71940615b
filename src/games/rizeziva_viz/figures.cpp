// The Fip on the keys, and its human behind the desk, whose arms reach over it.
#include <algorithm>

#include "base/hash.h"
#include "figures/fip.h"
#include "figures/human.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

static constexpr double FIP_SCALE = 1.15, HUMAN_SCALE = 1.3;
static constexpr double SEAT = 66;                                // below the desk's edge
static constexpr double SHOULDER = 23, WRIST = 17;  // how wide its sleeves are
static constexpr double STRETCH = 40;               // how far from its lap it catches the Fip

// ---- the human

// It leans towards the player rather than aside, or the monitor would hide half of its face.
static Transform human_place(const KeyboardRun& run) {
    const double lean = run.human.lean;
    return Transform::moved(344, run.desk.edge() + SEAT + 14 * lean) * Transform::turned(-0.03 * lean) * Transform::scaled(HUMAN_SCALE);
}

// Its arms lie on the desk, unless there is something for them to do: at the end both lift the Fip, and one stays to scratch its chin.
static bool lifts(const KeyboardRun& run) { return run.lifted_from && run.end_t < HANDS_OFF; }
static bool scratches(const KeyboardRun& run) { return run.lifted_from && run.end_t >= HANDS_OFF; }
static constexpr double DRAWN_BACK = HANDS_OFF + 0.4;  // the other one

void paint_human(Ctx& c, const KeyboardRun& run) {
    const auto kept = c.scope();
    c.transform(human_place(run));
    draw_human(c, {.m = run.options.human, .t = run.human.t, .state = run.human.bliss ? HumanMood::bliss : HumanMood::relaxed, .look = run.human.look,
                   .left_arm = run.busy.empty() && (!run.lifted_from || run.end_t > DRAWN_BACK), .right_arm = run.busy.size() < 2 && !run.lifted_from});
}

Vec2 above_head(const KeyboardRun& run) { return human_place(run) * Vec2{-8, -146}; }

static Vec2 shoulder(const KeyboardRun& run, int side) { return human_place(run) * Vec2{21.0 * side, -80}; }

static void paint_hand(Ctx& c, Colour skin, Vec2 at, double turned, int side) {
    const auto kept = c.scope();
    c.translate(at.x, at.y);
    c.rotate(turned);
    cel_oval(c, {2, 9.0 * side}, 7, 4.2, skin, 1.5, 0.5 * side);  // the thumb
    cel_oval(c, {3, 0}, 12.5, 10, skin, 1.7);
    for (const double y : {-4.5, 0.0, 4.5}) line(c, outline(skin, 0.4), 1.4, {{11 - std::abs(y) / 4, y}, {14 - std::abs(y) / 3, y}});
}

// From the shoulder, in a bow outward: a sleeve with its cuff, and the hand.
static void paint_arm(Ctx& c, const HumanLook& look, int side, Vec2 from, Vec2 to, double bow, double waggle) {
    const Colour top = TOPS[look.top];
    const Vec2 way = to - from;
    const Curve along = {from, from + Vec2{bow * side, 0.5 * way.y}, to + Vec2{bow * side - 0.3 * way.x, -0.35 * way.y}, to};
    const Vec2 ahead = along.direction(1), wrist = to - ahead * 10;
    const double turned = std::atan2(ahead.y, ahead.x);
    cel(c, [&](Ctx& c) { tube(c, {along.start, along.c1, along.c2, wrist}, SHOULDER, WRIST, true); }, mix(top, INK, 0.08), std::min(from.y, to.y) - 8,
        std::max(from.y, to.y) + 8, 1.7);
    paint_hand(c, SKINS[look.skin], to, turned + waggle, -side);
    cel_oval(c, wrist, 5.5, 10.5, mix(top, "#ffffff", 0.3), 1.5, turned);
}

static void reach(Ctx& c, const KeyboardRun& run, int side, Vec2 to, double bow = 8, double waggle = 0) {
    const auto near = [](Vec2 p) { return Vec2{snapped(p.x, 0.25), snapped(p.y, 0.25)}; };
    const HumanLook& look = run.options.human;
    const Vec2 from = near(shoulder(run, side));
    to = near(to);
    waggle = snapped(waggle, 0.04);
    const uint64_t key = hash_of("arm over the desk", side, from.x, from.y, to.x, to.y, bow, waggle, look.top.index(), look.skin.index());
    c.cached(key, [&] { paint_arm(c, look, side, from, to, bow, waggle); });
}

// It holds out both hands, and the Fip comes flying into them.
static Vec2 holding(const KeyboardRun& run, int side) {
    const Vec2 lap = run.desk.lap(), away = run.carried()->at - lap;
    return lap + away * std::min(1.0, STRETCH / std::max(1.0, away.length())) + Vec2{24.0 * side, -30};
}

void paint_hands(Ctx& c, const KeyboardRun& run) {
    if (run.lifted_from) {
        const double k = smoothstep(lifts(run) ? run.end_t / 0.45 : (DRAWN_BACK - run.end_t) / (DRAWN_BACK - HANDS_OFF));
        for (const int side : {-1, 1}) {
            const bool here = lifts(run) || (side < 0 && run.end_t <= DRAWN_BACK);
            const Vec2 from = run.human.hands[side > 0];
            if (here) reach(c, run, side, from + (holding(run, side) - from) * k);
        }
        return;
    }
    for (size_t i = 0; i < run.busy.size(); i++) {
        const int side = i ? 1 : -1;
        const double up = i == run.human.hand && run.human.since < 0.12 ? 5 : 0, down = 2 * run.keys[size_t(run.busy[i])].press;
        reach(c, run, side, run.human.hands[i] + Vec2{0, down - up}, 26);
    }
}

void paint_scratching_hand(Ctx& c, const KeyboardRun& run) {
    if (!scratches(run)) return;
    const double k = smoothstep((run.end_t - HANDS_OFF) / 0.35), t = run.t;
    const Vec2 from = holding(run, 1), chin = run.desk.lap() + Vec2{25 + 2.5 * k * std::sin(12 * t), -25 + 1.2 * k * std::cos(12 * t)};
    reach(c, run, 1, from + (chin - from) * k, 8, k > 0.9 ? 0.22 * std::sin(16 * t) : 0);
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
