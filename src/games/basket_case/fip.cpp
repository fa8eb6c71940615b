// The Fip in its hideout and on its way to another one, with its tail and its hats. Also the towel of the closing
// scene.
#include "figures/fip.h"
#include "figures/fip_limb_colours.h"
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

static constexpr double SIZE = 2.45;
static constexpr double FRONT_EDGE_Y = 7;  // y of a hideout's front edge, from the middle of its rim

static FipOptions fip_options(const BasketRun& run) {
    const Turn turn = turn_for_figure(run.fip.turn);
    FipOptions figure{
        .look = run.options.fip_look, .y = FRONT_EDGE_Y, .scale = SIZE, .dir = turn.dir, .turn = turn.turn, .t = run.t};
    figure.happy = run.fip.happy_seconds_left > 0;
    figure.blink = run.fip.blink.shut();
    figure.shadow = false;
    return figure;
}

// Draws a Fip that comes up out of its hideout, such as a basket. The front edge of the hideout hides
// everything below that edge. The figure rises from `hidden_y` to `risen_y`, both in units below the edge, while
// `progress` goes from 0 to 1.
static void rising_fip(Ctx& c, FipOptions figure, double hidden_y, double risen_y, double progress) {
    const auto kept = c.scoped_save();
    c.scissor({-130, -260, 260, 260 + FRONT_EDGE_Y});
    figure.y = FRONT_EDGE_Y + lerp(hidden_y, risen_y, progress);
    draw_fip(c, figure);
}

static bool is_startled(const BasketRun& run) {
    return run.fip.startled_seconds_left > 0 && run.human.is(Task::found_fip);
}

// Returns a Fip that looks out over the edge of its hideout.
static FipOptions peeking_fip(const BasketRun& run) {
    const Fip& fip = run.fip;
    FipOptions figure = fip_options(run);
    figure.pose = FipPose::peek;
    if (fip.nap_seconds_left > 0) {
        figure.eyes = FipEyes::closed;
        figure.ears = FipEars::flat;
        figure.happy = figure.shows_paws = false;
    } else if (fip.snatch) {
        figure.gaze = 0.6;
        figure.eyes = FipEyes::focus;
        figure.shows_paws = false;
    } else {
        figure.gaze = std::clamp((run.human.at.x - run.fip_x()) / 150 * fip.turn.dir, -1.0, 1.0);
        if (run.suspicion > 0.3) {
            figure.eyes = FipEyes::wide;
            figure.ears = FipEars::flat;
        }
    }
    return figure;
}

void draw_fip_in_hideout(Ctx& c, const BasketRun& run, double up) {
    if (run.finale && run.finale->has_popped_out()) {
        FipOptions figure = fip_options(run);
        figure.pose = FipPose::front;
        figure.happy = true;
        figure.tail = FipTail::up;
        return rising_fip(c, figure, 60, 26, smoothstep((*run.finale->since_arrival - Finale::POP_AT) / 0.35));
    }
    if (run.fip.dash || up <= 0) return;
    if (is_startled(run)) {
        FipOptions figure = fip_options(run);
        figure.pose = FipPose::front;
        figure.eyes = FipEyes::wide;
        figure.ears = FipEars::flat;
        return rising_fip(c, figure, 60, 30, smoothstep((Fip::STARTLE_SECONDS - run.fip.startled_seconds_left) / 0.2));
    }
    if (up >= 1) return draw_fip(c, peeking_fip(run));
    rising_fip(c, peeking_fip(run), 46, 0, up);
}

// ---- in front of the Fip ----

static void paw(Ctx& c, const BasketRun& run, Vec2 at, double size) {
    if (size <= 0.05) return;
    const Colour fur = fip_limb_colours(run.options.fip_look).paw;
    cel_oval(c, at, 11 * size, 8 * size, fur, 1.7);
    for (const double toe_x : {-3.6, 3.6})
        line(c, outline_colour(fur), 1.3, {at + Vec2{toe_x, 1.5} * size, at + Vec2{toe_x, 6} * size});
}

// Draws the tail that hangs out of the hideout, and a ring that asks the player to tap it.
static void slipped_tail(Ctx& c, const BasketRun& run) {
    const Hideout& hideout = run.fip_hideout();
    const Vec2 tip = (run.tail_tip(hideout) - Vec2{hideout.x, hideout.rim_y}) * (1 / run.hideout_scale);
    const double wag = 6 * std::sin(5 * run.t);
    const Colour coat = fip_limb_colours(run.options.fip_look).tail;
    const Curve tail = {tip.x - 8, 2, tip.x + 8, 8, tip.x + 12 + wag, tip.y - 12, tip.x + 2 + wag, tip.y + 12};
    cel(c, [&](Ctx& c) { tube_path(c, tail, 14, 12); }, coat, 0, tip.y + 18, 1.7);
    draw_cloth(c, {tip.x - 9, 1}, 15, 8, PALETTE.lilac, 0.15);  // covers the root of the tail
    const double pulse = std::fmod(1.4 * run.t, 1);
    draw_attention_ring(c, {tip.x + 4, tip.y}, 18 + 15 * pulse, std::min(1.0, 2.5 * (1 - pulse)));
}

static void jumper(Ctx& c) {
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

// Draws the sock or the jumper on the Fip's head.
static void hat(Ctx& c, const BasketRun& run) {
    const Fip& fip = run.fip;
    const double head_y = is_startled(run) ? -88 : -48;
    const auto kept = c.scoped_save();
    c.translate(4.0 * fip.turn.dir, head_y);
    if (fip.hat == Fip::sock_on_head) {
        const double angle = -1.3 + 0.08 * std::sin(3 * run.t);
        return draw_lying_sock(c, {0, -4}, PALETTE.butter, angle, 1.25);
    }
    c.rotate(0.12 * std::sin(9 * run.t) * std::min(1.0, fip.hat_seconds_left));
    jumper(c);
}

// Draws the towel, which unfolds on its way from the human's arms to the Fip. Then the Fip's paws appear on its edge.
static void towel(Ctx& c, const BasketRun& run) {
    const Hideout& hideout = run.fip_hideout();
    const double half_width = hideout.half_width / run.hideout_scale;
    const double since_arrival = run.finale->since_arrival.value_or(0);
    const double way_down = smoothstep(since_arrival / Finale::TOWEL_AT);
    const Vec2 arms = (run.human.at - Vec2{hideout.x, hideout.rim_y}) * (1 / run.hideout_scale) - Vec2{0, 82};
    const auto kept = c.scoped_save();
    c.translate(arms.x * (1 - way_down), arms.y * (1 - way_down));
    c.scale(lerp(0.45, 1, smoothstep(2 * since_arrival / Finale::TOWEL_AT)));
    c.draw_cached(hash_of("towel", int(half_width)), [&] {
        cel(c, [=](Ctx& c) {
            c.moveTo(-half_width - 8, 0);
            c.quadraticCurveTo(-34, -16, 0, -10);
            c.quadraticCurveTo(34, -16, half_width + 8, 0);
            c.lineTo(half_width + 3, 38);
            c.quadraticCurveTo(0.5 * half_width, 52, 0.3 * half_width, 44);
            c.quadraticCurveTo(0, 34, -0.3 * half_width, 46);
            c.quadraticCurveTo(-0.6 * half_width, 54, -half_width - 3, 38);
            c.closePath();
        }, PALETTE.rose_deep, -16, 52, 1.8, [=](Ctx& c) {
            fill_box(c, "rgba(255,246,236,.85)", {-half_width - 10, 22, 2 * half_width + 20, 5}, 0);
            fill_box(c, "rgba(255,246,236,.85)", {-half_width - 10, 31, 2 * half_width + 20, 2.5}, 0);
            for (int i = 0; i < 9; i++)
                fill_disc(c, "rgba(255,255,255,.35)", {-48 + 12.0 * i, -1 + 1.2 * std::abs(i - 4)}, 3);
        });
    });
    if (!run.finale->has_popped_out()) return;
    const double out = smoothstep((since_arrival - Finale::POP_AT) / 0.35);
    for (const double side : {-1.0, 1.0}) paw(c, run, Vec2{18 * side, -6 - 3 * out}, out);
}

void draw_over_fip(Ctx& c, const BasketRun& run) {
    const Fip& fip = run.fip;
    if (run.finale) {
        if (run.finale->since_arrival) towel(c, run);
        return;
    }
    if (run.phase != Run::Phase::play) return;
    if (fip.is_tail_out && run.is_ducked()) slipped_tail(c, run);
    const bool is_peeking = !run.is_ducked() && !fip.snatch && !fip.dash;
    if (fip.hat != Fip::none && is_peeking) hat(c, run);
}

// ---- outside the hideout ----

// Returns how far the paw is on its way to the sock: 0 in the hideout, 1 at the sock.
static double paw_reach(double snatch_t) {
    if (snatch_t < Fip::REACH_SECONDS) return smoothstep(snatch_t / Fip::REACH_SECONDS);
    return 1 - smoothstep((snatch_t - Fip::REACH_SECONDS) / (Fip::SNATCH_SECONDS - Fip::REACH_SECONDS));
}

void draw_reaching_paw(Ctx& c, const BasketRun& run) {
    if (!run.fip.snatch || run.finale) return;
    const Fip::Snatch& snatch = *run.fip.snatch;
    const Hideout& hideout = run.fip_hideout();
    const double reach = paw_reach(snatch.t);
    const double side = snatch.sock.at.x < hideout.x ? -1 : 1;
    const Vec2 shoulder = {hideout.x + 0.68 * hideout.half_width * side, hideout.rim_y + FRONT_EDGE_Y};
    const Vec2 paw_at = shoulder + (snatch.sock.at - Vec2{0, 14} - shoulder) * reach;
    const Vec2 way = paw_at - shoulder;
    if (way.length() > 4) {  // the arm, which bends over the rim
        const double bend = 7 * reach * side, size = run.hideout_scale;
        const Vec2 upper_arm = shoulder + Vec2{0.2 * way.x + bend, 0.3 * way.y};
        const Vec2 lower_arm = paw_at + Vec2{bend, -0.35 * way.y};
        const Curve arm = {shoulder, upper_arm, lower_arm, paw_at};
        const Colour fur = fip_limb_colours(run.options.fip_look).leg;
        cel(c, [&](Ctx& c) { tube_path(c, arm, 17 * size, 15 * size, true); }, fur, shoulder.y - 9, paw_at.y + 8, 1.7);
    }
    if (snatch.has_sock) {
        const double size = 1.35 * std::min(1.0, 0.4 + reach);
        draw_lying_sock(c, paw_at + Vec2{0, 10}, snatch.sock.colour, snatch.sock.angle, size);
    }
    paw(c, run, paw_at, run.hideout_scale);
}

// The Fip leaps out of its hideout, slinks along the floor, and leaps into the next hideout.
void draw_dash(Ctx& c, const BasketRun& run) {
    if (!run.fip.dash) return;
    constexpr double LEAP = 0.24;  // share of the time that each of the two leaps takes
    const Hideout &from = run.fip_hideout(), &to = run.hideouts[run.fip.dash->to];
    const double progress = std::clamp(run.fip.dash->t / Fip::DASH_SECONDS, 0.0, 1.0);
    const double way_down = std::min({1.0, progress / LEAP, (1 - progress) / LEAP});  // 0 at a rim, 1 on the floor
    const bool is_leaping = way_down < 1;
    const double ground_y = std::max(from.floor_y, to.floor_y) + 14;
    const double rim_y = (progress < 0.5 ? from : to).rim_y;

    FipOptions figure = fip_options(run);
    figure.dir = to.x > from.x ? 1 : -1;
    figure.turn = 0;
    figure.x = run.fip_x();
    figure.y = lerp(rim_y + 22, ground_y, smoothstep(way_down)) - 26 * std::sin(PI * way_down);
    figure.pose = is_leaping ? FipPose::air : FipPose::skulk;
    // long in the air, and flat for a moment after the landing
    figure.squash = is_leaping ? -0.25 * std::sin(PI * way_down) : 0.3 * std::max(0.0, 1 - (progress - LEAP) / 0.15);
    figure.walk_phase = 1.4 * run.t;
    figure.scale = 0.82 * SIZE;
    figure.tail = FipTail::low;
    figure.ears = FipEars::flat;
    soft_shadow(c, figure.x, ground_y + 2, 30 + 16 * way_down, 6, 0.2);
    draw_fip(c, figure);
}

}  // namespace tuft::basket_case
