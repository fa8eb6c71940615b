// The Fip in its spot and between two of them, and what lies over it.
#include "figures/fip.h"
#include "figures/fip_limb_colours.h"
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

static constexpr double SIZE = 2.45;
static constexpr double LIP = 7;  // the front edge of a spot, below the middle of its rim

static FipOptions shown(const BasketRun& run) {
    const Turn turn = turn_for_figure(run.fip.turn);
    FipOptions o{.look = run.options.fip_look, .y = LIP, .scale = SIZE, .dir = turn.dir, .turn = turn.turn, .t = run.t};
    o.happy = run.fip.happy_left > 0;
    o.blink = run.fip.blink.shut();
    o.shadow = false;
    return o;
}

// From its place behind the lip, of which nothing below shows, a Fip of which this much has come up.
static void rise(Ctx& c, FipOptions o, double low, double high, double k) {
    const auto kept = c.scoped_save();
    c.scissor({-130, -260, 260, 260 + LIP});
    o.y = LIP + lerp(low, high, k);
    draw_fip(c, o);
}

void draw_fip_in_spot(Ctx& c, const BasketRun& run, double up) {
    const Fip& fip = run.fip;
    FipOptions o = shown(run);
    if (run.finale && run.finale->has_popped_out()) {
        o.pose = FipPose::front;
        o.happy = true;
        o.tail = FipTail::up;
        return rise(c, o, 60, 26, smoothstep((*run.finale->since_arrival - Finale::POP_AT) / 0.35));
    }
    if (fip.dash || up <= 0) return;
    if (fip.startled_left > 0 && run.human.is(Task::found_fip)) {
        o.pose = FipPose::front;
        o.eyes = FipEyes::wide;
        o.ears = FipEars::flat;
        return rise(c, o, 60, 30, smoothstep((Fip::STARTLE_SECONDS - fip.startled_left) / 0.2));
    }
    o.pose = FipPose::peek;
    if (fip.nap_left > 0) {
        o.eyes = FipEyes::closed;
        o.ears = FipEars::flat;
        o.happy = o.shows_paws = false;
    } else if (fip.snatch) {
        o.gaze = 0.6;
        o.eyes = FipEyes::focus;
        o.shows_paws = false;
    } else {
        o.gaze = std::clamp((run.human.at.x - run.fip_x()) / 150 * fip.turn.dir, -1.0, 1.0);
        if (run.suspicion > 0.3) o.eyes = FipEyes::wide, o.ears = FipEars::flat;
    }
    if (up >= 1) return draw_fip(c, o);
    rise(c, o, 46, 0, up);
}

// ---- over it

static void draw_paw(Ctx& c, const BasketRun& run, Vec2 at, double size) {
    if (size <= 0.05) return;
    const Colour fur = fip_limb_colours(run.options.fip_look).paw;
    cel_oval(c, at, 11 * size, 8 * size, fur, 1.7);
    for (const double toe : {-3.6, 3.6}) line(c, outline_colour(fur), 1.3, {at + Vec2{toe, 1.5} * size, at + Vec2{toe, 6} * size});
}

static void draw_tail(Ctx& c, const BasketRun& run) {
    const Spot& spot = run.fip_spot();
    const Vec2 tip = (run.tail_tip(spot) - Vec2{spot.x, spot.rim_y}) * (1 / run.spot_scale);
    const double wag = 6 * std::sin(5 * run.t);
    const Colour coat = fip_limb_colours(run.options.fip_look).tail;
    const Curve tail = {tip.x - 8, 2, tip.x + 8, 8, tip.x + 12 + wag, tip.y - 12, tip.x + 2 + wag, tip.y + 12};
    cel(c, [&](Ctx& c) { tube_path(c, tail, 14, 12); }, coat, 0, tip.y + 18, 1.7);
    draw_cloth(c, {tip.x - 9, 1}, 15, 8, PALETTE.lilac, 0.15);  // it comes out from under the washing
    const double p = std::fmod(1.4 * run.t, 1);
    draw_attention_ring(c, {tip.x + 4, tip.y}, 18 + 15 * p, std::min(1.0, 2.5 * (1 - p)));
}

static void draw_hat(Ctx& c, const BasketRun& run) {
    const Fip& fip = run.fip;
    const bool startled = fip.startled_left > 0 && run.human.is(Task::found_fip);
    const Vec2 at = {4.0 * fip.turn.dir, startled ? -88.0 : -48.0};
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    if (fip.hat == Fip::sock_on_head) return draw_lying_sock(c, {0, -4}, PALETTE.butter, -1.3 + 0.08 * std::sin(3 * run.t), 1.25);
    c.rotate(0.12 * std::sin(9 * run.t) * std::min(1.0, fip.hat_left));
    c.draw_cached(hash_of("jumper"), [&] {
        cel(c, [](Ctx& c) {
            c.moveTo(-30, 2);
            c.quadraticCurveTo(-28, -22, 0, -24);
            c.quadraticCurveTo(28, -22, 30, 2);
            for (const Vec2 at : {Vec2{45, 26}, {35, 31}, {23, 10}}) c.lineTo(at.x, at.y);
            c.quadraticCurveTo(0, 3, -23, 10);
            for (const Vec2 at : {Vec2{-35, 31}, {-45, 26}}) c.lineTo(at.x, at.y);
            c.closePath();
        }, PALETTE.lilac_deep, -24, 31, 1.6, [](Ctx& c) {
            for (const double y : {-14.0, -3.0}) fill_box(c, "rgba(255,246,236,.75)", {-34, y, 68, 4}, 0);
        });
    });
}

// It unfolds on its way from the human's arms.
static void draw_towel(Ctx& c, const BasketRun& run) {
    const double half = run.fip_spot().half_width / run.spot_scale, there = run.finale->since_arrival.value_or(0);
    const double down = smoothstep(there / Finale::TOWEL_AT);
    const auto kept = c.scoped_save();
    const Vec2 arms = (run.human.at - Vec2{run.fip_spot().x, run.fip_spot().rim_y}) * (1 / run.spot_scale) - Vec2{0, 82};
    c.translate(arms.x * (1 - down), arms.y * (1 - down));
    c.scale(lerp(0.45, 1, smoothstep(2 * there / Finale::TOWEL_AT)));
    c.draw_cached(hash_of("towel", int(half)), [&] {
        cel(c, [=](Ctx& c) {
            c.moveTo(-half - 8, 0);
            c.quadraticCurveTo(-34, -16, 0, -10);
            c.quadraticCurveTo(34, -16, half + 8, 0);
            c.lineTo(half + 3, 38);
            c.quadraticCurveTo(0.5 * half, 52, 0.3 * half, 44);
            c.quadraticCurveTo(0, 34, -0.3 * half, 46);
            c.quadraticCurveTo(-0.6 * half, 54, -half - 3, 38);
            c.closePath();
        }, PALETTE.rose_deep, -16, 52, 1.8, [=](Ctx& c) {
            fill_box(c, "rgba(255,246,236,.85)", {-half - 10, 22, 2 * half + 20, 5}, 0);
            fill_box(c, "rgba(255,246,236,.85)", {-half - 10, 31, 2 * half + 20, 2.5}, 0);
            for (int i = 0; i < 9; i++) fill_disc(c, "rgba(255,255,255,.35)", {-48 + 12.0 * i, -1 + 1.2 * std::abs(i - 4)}, 3);
        });
    });
    if (!run.finale->has_popped_out()) return;
    const double out = smoothstep((there - Finale::POP_AT) / 0.35);
    for (const double side : {-1.0, 1.0}) draw_paw(c, run, Vec2{18 * side, -6 - 3 * out}, out);
}

void draw_over_fip(Ctx& c, const BasketRun& run) {
    const Fip& fip = run.fip;
    if (run.finale) {
        if (run.finale->since_arrival) draw_towel(c, run);
        return;
    }
    if (run.phase != Run::Phase::play) return;
    if (fip.is_tail_out && run.is_ducked()) draw_tail(c, run);
    if (fip.hat != Fip::none && !run.is_ducked() && !fip.snatch && !fip.dash) draw_hat(c, run);
}

// ---- outside

void draw_reaching_paw(Ctx& c, const BasketRun& run) {
    if (!run.fip.snatch || run.finale) return;
    const Fip::Snatch& snatch = *run.fip.snatch;
    const Spot& spot = run.fip_spot();
    const double t = snatch.t, out = t < Fip::REACH_SECONDS ? smoothstep(t / Fip::REACH_SECONDS) : 1 - smoothstep((t - Fip::REACH_SECONDS) / (Fip::SNATCH_SECONDS - Fip::REACH_SECONDS));
    const double side = snatch.sock.at.x < spot.x ? -1 : 1;
    const Vec2 from = {spot.x + 0.68 * spot.half_width * side, spot.rim_y + LIP}, paw = from + (snatch.sock.at - Vec2{0, 14} - from) * out;
    if (const Vec2 way = paw - from; way.length() > 4) {  // over the rim, and down along the spot
        const double bent = 7 * out * side, size = run.spot_scale;
        const Curve arm = {from, from + Vec2{0.2 * way.x + bent, 0.3 * way.y}, paw + Vec2{bent, -0.35 * way.y}, paw};
        cel(c, [&](Ctx& c) { tube_path(c, arm, 17 * size, 15 * size, true); }, fip_limb_colours(run.options.fip_look).leg, from.y - 9, paw.y + 8, 1.7);
    }
    if (snatch.has_sock) draw_lying_sock(c, paw + Vec2{0, 10}, snatch.sock.colour, snatch.sock.angle, 1.35 * std::min(1.0, 0.4 + out));
    draw_paw(c, run, paw, run.spot_scale);
}

// It leaps out, slinks along before the spots, and leaps into the next one.
void draw_dash(Ctx& c, const BasketRun& run) {
    if (!run.fip.dash) return;
    constexpr double LEAP = 0.24;  // of the way
    const Spot &from = run.fip_spot(), &to = run.spots[run.fip.dash->to];
    const double u = std::clamp(run.fip.dash->t / Fip::DASH_SECONDS, 0.0, 1.0), down = std::min({1.0, u / LEAP, (1 - u) / LEAP});
    const double ground = std::max(from.floor_y, to.floor_y) + 14;
    FipOptions o = shown(run);
    o.dir = to.x > from.x ? 1 : -1;
    o.turn = 0;
    o.x = run.fip_x();
    o.y = lerp((u < 0.5 ? from : to).rim_y + 22, ground, smoothstep(down)) - 26 * std::sin(PI * down);
    o.pose = down < 1 ? FipPose::air : FipPose::skulk;
    o.squash = down < 1 ? -0.25 * std::sin(PI * down) : 0.3 * std::max(0.0, 1 - (u - LEAP) / 0.15);
    o.walk_phase = 1.4 * run.t;
    o.scale = 0.82 * SIZE;
    o.tail = FipTail::low;
    o.ears = FipEars::flat;
    soft_shadow(c, o.x, ground + 2, 30 + 16 * down, 6, 0.2);
    draw_fip(c, o);
}

}  // namespace tuft::basket_case
