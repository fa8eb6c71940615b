#include <algorithm>

#include "art/bedroom.h"
#include "games/toes/picture.h"

namespace tuft::toes {

static constexpr double HEM = DUVET_HEM + 3;

// Goes a little too far and comes back.
static double overshoot(double t) {
    const double s = std::clamp(t, 0.0, 1.0) - 1;
    return 1 + 2.4 * s * s * s + 1.4 * s * s;
}

// How far it has come out: 0 to 1, and a little more on the way.
static double reach_of(const Target& target) {
    switch (target.state()) {
        case Target::waits: return 0;
        case Target::peeks: return overshoot(target.t / Target::PEEK);
        case Target::out: return 1;
        default: return 1 - smoothstep((target.out_for() - target.up) / Target::TUCK);
    }
}

// 0 to 1 while a pat takes effect.
static double patted(const ToesRun& run, const Target& target) { return target.was_patted() ? std::clamp((run.night - target.patted) / 0.2, 0.0, 1.0) : 0; }

static void rising_heart(Ctx& c, Vec2 at, double k) {
    if (k <= 0 || k >= 1) return;
    c.fillStyle = "#F4B3B0";
    heart(c, at.x, at.y - 16 * k, 6);
}

// ---- feet

static int side_of(const Target& target) { return target.lane == 1 ? 1 : -1; }

static void paint_foot(Ctx& c, const ToesRun& run, const Target& target) {
    const double k = reach_of(target), pat = patted(run, target), t = run.night;
    if (k <= 0.001) return;
    const int side = side_of(target);
    const Vec2 lane = LANES[target.lane].at, ankle = {lane.x - 4 * side, HEM - 5 - 62 * (1 - k)};
    if (k > 0.5) soft_shadow(c, ankle.x + 6, ankle.y + 52, 28, 13, 0.22 * k);
    if (target.kind == Target::sock) return draw_sock(c, ankle, 1.45, side, {.bend = 0.3 * std::sin(3 * t + target.phase) - 0.6 * pat, .toe_curl = pat});
    const double flex = std::sin(7.5 * t + target.phase) * (1 - pat) * (target.state() == Target::out ? 1 : 0.4) - 0.6 * pat;
    const Colour skin = HumanColours(run.options.human_look).skin;
    draw_foot(c, skin, ankle, 1.45, side, {.bend = flex, .toe_curl = pat, .wiggle_phase = 11 * t + target.phase});
}

// The duvet's hem over an ankle: it bulges as the foot slides past.
static void paint_lip(Ctx& c, const ToesRun& run, const Target& target) {
    const double k = reach_of(target), x = LANES[target.lane].at.x;
    if (k <= 0.001) return;
    const double out = target.state() == Target::out ? 0.6 * std::sin(2 * run.night + target.phase) : 7 * std::sin(PI * std::clamp(k, 0.0, 1.0));
    const double high = snapped(6.5 + out, 0.5);
    const auto place = c.scoped_save();
    c.translate(x, HEM - 3);
    draw_cached(c, hash_of("lip of the duvet", high), [&] {
        c.beginPath();
        c.ellipse(0, 0, 34, high, 0, 0, PI);
        c.fillStyle = mix(DUVET_SHADE, DUVET_BLUE, 0.4);
        c.fill();
        line(c, "rgba(255,255,255,.3)", 2, {{-22, 0.4 * high}, {0, 0.75 * high}, {18, 0.45 * high}});
        c.strokeStyle = outline_colour(DUVET_BLUE);
        c.lineWidth = 2;
        c.beginPath();
        c.ellipse(0, 0, 34, high, 0, 0.08, PI - 0.08);
        c.stroke();
    });
}

// A foot that jerks under the duvet: a lump at the hem, and marks beside it.
static void paint_twitch(Ctx& c, const ToesRun& run, const Target& target) {
    const double a = target.t < 0 ? 0 : std::min(1.0, target.t / 0.15) * std::max(0.0, 1 - (target.out_for() - target.up + 0.1) / Target::TUCK);
    const auto place = c.scoped_save();
    c.translate(LANES[target.lane].at.x, DUVET_HEM - 6);
    c.rotate(0.12 * std::min(a, 1.6) * std::sin(38 * run.night));
    const double step = snapped(a, 0.2);
    draw_cached(c, hash_of("twitch", step), [&] {
        const double w = 30 + 4 * step, h = 10 + 6 * step;
        const auto arc = [=](Ctx& c) { c.ellipse(0, 0, w, h, 0, PI, TAU); };
        c.beginPath();
        arc(c);
        c.fillStyle =
            vertical_gradient(-h, 0, {{0, mix(DUVET_BLUE, "#FFFFFF", 0.3)}, {1, mix(DUVET_BLUE, DUVET_SHADE, 0.8)}});
        c.fill();
        c.strokeStyle = outline_colour(DUVET_BLUE);
        c.lineWidth = 1.8;
        c.stroke();
        for (const double side : {-1.0, 1.0}) {
            line(c, "rgba(255,246,236,.95)", 2.6, {{side * (w + 6), -8}, {side * (w + 14), -13}});
            line(c, "rgba(255,246,236,.95)", 2.6, {{side * (w + 7), 1}, {side * (w + 16), 1}});
        }
    });
}

// ---- arms; all points are those of the left one, the right one is its mirror

// What an arm does as its hand comes out, hangs and goes back.
struct Reaching {
    Arm arm;
    HandPose hand;
    double out;  // how far it is
};

static Reaching reaching_of(const ToesRun& run, const Target& target) {
    constexpr Vec2 SHOULDER_IN = {130, 328}, SHOULDER = {100, 334}, WRIST_IN = {118, 380}, WRIST = {50, 412};
    constexpr Vec2 SWING = {22, 336}, WAY_BACK = {52, 392};
    const double u = std::min(reach_of(target), 1.06), t = run.night, pat = patted(run, target), out_for = target.out_for();
    const auto state = target.state();

    const Vec2 over = state == Target::tucks ? WAY_BACK : SWING;
    Vec2 wrist = WRIST_IN * ((1 - u) * (1 - u)) + over * (2 * (1 - u) * u) + WRIST * (u * u);
    HandPose hand = {.finger_spread = 1, .finger_curl = 0.12};
    if (state == Target::out) {
        const double b = std::min(1.0, out_for / 0.5), relaxed = smoothstep(out_for / 0.4);
        wrist += Vec2{1.4 * std::sin(1.5 * t + target.phase) * (1 - pat), 4.5 * std::sin(TAU * b) * (1 - b) + std::sin(0.9 * t + target.phase)};
        hand = {.finger_spread = lerp(1, 0.3, relaxed), .finger_curl = lerp(0.12, 0.48, relaxed) + 0.07 * std::sin(2.1 * t + target.phase)};
    } else if (state == Target::tucks) {
        hand = {.finger_spread = 0.25, .finger_curl = 0.6};
    }
    wrist += Vec2{2, -4} * pat;
    hand.finger_spread = lerp(hand.finger_spread, 0, pat);
    hand.finger_curl = lerp(hand.finger_curl, 1, pat);
    const Arm arm = arm_reaching(SHOULDER_IN + (SHOULDER - SHOULDER_IN) * std::min(1.0, u), wrist, 72, 44);
    const Vec2 fore = arm.wrist - arm.elbow;
    hand.angle = lerp(std::atan2(fore.y, fore.x) - PI / 2, -0.12, 0.5) - (state == Target::peeks ? 0.25 * (1 - u) : 0);
    return {arm, hand, u};
}

static void mirror(Ctx& c, const Target& target) {
    if (LANES[target.lane].arm < 0) return;
    c.translate(400, 0);
    c.scale(-1, 1);
}

// A hand that is well out lies over the duvet's corner.
static bool hand_is_over(const Reaching& r) { return r.out > 0.8; }

static void paint_arm(Ctx& c, const ToesRun& run, const Target& target) {
    const Reaching r = reaching_of(run, target);
    if (r.out <= 0.001) return;
    const HumanColours human(run.options.human_look);
    const auto place = c.scoped_save();
    mirror(c, target);
    if (r.out > 0.6) soft_shadow(c, r.arm.wrist.x + 7, r.arm.wrist.y + 34, 18, 8, 0.2 * std::min(1.0, 3 * (r.out - 0.6)));
    draw_sleeve(c, human.top, r.arm);
    if (!hand_is_over(r)) draw_hand_and_cuff(c, human.skin, human.top, r.arm, 1, r.hand);
}

static void paint_hand_on_duvet(Ctx& c, const ToesRun& run, const Target& target) {
    const Reaching r = reaching_of(run, target);
    if (r.out <= 0.001) return;
    const HumanColours human(run.options.human_look);
    const auto place = c.scoped_save();
    mirror(c, target);
    // The duvet bulges over the sleeve.
    const Vec2 way = r.arm.elbow - r.arm.shoulder;
    const double crossing = (duvet_left_x(r.arm.shoulder.y) - r.arm.shoulder.x) / (way.x + 6 * way.y / (DUVET_HEM - 8 - DUVET_TOP));
    if (crossing >= 0 && crossing <= 1) {
        const Vec2 at = r.arm.shoulder + way * crossing;
        const auto bulge = c.scoped_save();
        c.translate(duvet_left_x(at.y) + 2, at.y);
        const double wide = snapped(4.5 + 4 * std::min(1.0, r.out), 0.5);
        draw_cached(c, hash_of("bulge of the duvet", wide), [&] {
            c.fillStyle = DUVET_BLUE;
            c.beginPath();
            c.ellipse(0, 0, wide, 15, 0, PI / 2, 1.5 * PI);
            c.fill();
            c.strokeStyle = outline_colour(DUVET_BLUE);
            c.lineWidth = 2;
            c.beginPath();
            c.ellipse(0, 0, wide, 15, 0, 0.56 * PI, 1.44 * PI);
            c.stroke();
        });
    }
    if (hand_is_over(r)) draw_hand_and_cuff(c, human.skin, human.top, r.arm, 1, r.hand);
}

// ---- all of them

void paint_below_duvet(Ctx& c, const ToesRun& run) {
    for (const Target& target : run.targets) {
        if (target.kind == Target::arm) paint_arm(c, run, target);
        else if (target.kind != Target::twitch) paint_foot(c, run, target);
    }
}

void paint_on_duvet(Ctx& c, const ToesRun& run) {
    for (const Target& target : run.targets) {
        const Vec2 lane = LANES[target.lane].at;
        switch (target.kind) {
            case Target::twitch: paint_twitch(c, run, target); break;
            case Target::sock: paint_lip(c, run, target); break;
            case Target::toes:
                paint_lip(c, run, target);
                rising_heart(c, lane + Vec2{22, -30}, patted(run, target));
                break;
            case Target::arm:
                paint_hand_on_duvet(c, run, target);
                rising_heart(c, lane + Vec2{-22.0 * LANES[target.lane].arm, -30}, patted(run, target));
                break;
        }
    }
}

}  // namespace tuft::toes
