// Below the blanket: the basket with its loose end, the Fip that plays with it, the ball it gets, and the hint button.
#include "art/materials.h"
#include "art/props.h"
#include "figures/fip.h"
#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

static constexpr double FIP_SCALE = 1.3;
static constexpr double BASKET_X = 62;
static constexpr Colour WILLOW = "#E6B486";

// ---- the basket, around the middle of its foot

static void paint_basket_back(Ctx& c) {
    soft_shadow(c, 0, 1, 52, 7, 0.2);
    fill_oval(c, "#B9825A", {0, -46}, 48, 11);
    for (const double side : {-1.0, 1.0}) {  // the needles
        const Vec2 foot = {-14 + 10 * side, -44}, top = foot + Vec2{-16 + 7 * side, -44};
        line(c, outline_colour("#EED9C4"), 5, {foot, top});
        line(c, "#EED9C4", 2.8, {foot, top});
        cel_disc(c, top, 4.4, side < 0 ? PALETTE.rose_deep : PALETTE.mint_deep, 1.3);
    }
    yarn_ball(c, {-24, -50}, 15, YARN_COLOURS[2]);
    yarn_ball(c, {26, -50}, 15, YARN_COLOURS[3]);
    yarn_ball(c, {2, -54}, 16, YARN_COLOURS[0]);
}

static void paint_basket_front(Ctx& c) {
    const auto body = [](Ctx& c) {
        c.moveTo(-48, -46);
        c.quadraticCurveTo(0, -30, 48, -46);
        c.bezierCurveTo(47, -22, 44, -8, 38, -3);
        c.quadraticCurveTo(0, 5, -38, -3);
        c.bezierCurveTo(-44, -8, -47, -22, -48, -46);
        c.closePath();
    };
    cel(c, body, WILLOW, -46, 2, 1.7, [](Ctx& c) { wicker(c, {{0, -49}, 49, 12}, 50, WILLOW); });
    c.beginPath();
    c.moveTo(-48, -46);
    c.quadraticCurveTo(0, -30, 48, -46);
    stroke_outlined(c, "#DDA673", 8, 1.6);
    line(c, "rgba(255,246,236,.5)", 1.8, {{-44, -46}, {0, -32.5}, {44, -46}});

    for (const double side : {-1.0, 1.0}) cel_oval(c, {30 + 8 * side, -39 - side}, 7.5, 5, PALETTE.rose, 1.3, 0.45 * side);
    cel_disc(c, {30, -39}, 3.8, PALETTE.rose_deep, 1.3);
}

// Swings when the Fip has hit it.
static void paint_loose_end(Ctx& c, const YarnRun& run, Vec2 basket) {
    const Fip& fip = run.fip;
    if (run.phase == Run::Phase::end && fip.state != Fip::sits && fip.state != Fip::bats) return;
    const double fades = std::exp(-2.2 * run.since_bat), swing = 16 * fades * std::sin(11 * run.since_bat);
    const Vec2 end = {fip.x - 58 + swing, run.ground_y() - 24 - 10 * fades + 2 * std::sin(2.2 * run.t)};
    paint_strand(c, {basket + Vec2{14, -52}, basket + Vec2{46 + 0.3 * swing, -70}, end}, YARN_COLOURS[0], 4.5);
    fill_disc(c, mix(YARN_COLOURS[0], "#FFFFFF", 0.45), end, 2.6);
}

// ---- the Fip

static void paint_fip(Ctx& c, const YarnRun& run) {
    const Fip& fip = run.fip;
    const Turn turn = turn_for_figure(fip.turn);
    FipOptions o{.look = run.options.fip_look, .x = fip.x, .y = run.ground_y(), .scale = FIP_SCALE, .pose = FipPose::sit, .dir = turn.dir, .turn = turn.turn,
                 .t = run.t, .squash = std::clamp(fip.squash.value, -1.0, 1.0), .happy = fip.happy_left > 0, .blink = fip.blink.shut(),
                 .gaze = snapped(fip.gaze, 0.05)};
    switch (fip.state) {
        case Fip::sits:
        case Fip::turns: break;
        case Fip::bats:
            if (fip.state_t < 0.42) o.pose = FipPose::swat;
            o.eyes = FipEyes::focus;
            o.ears = FipEars::forward;
            break;
        case Fip::hints:
            o.pose = FipPose::rear;
            o.swipe_progress = std::min(1.0, fip.state_t / 0.5);
            o.eyes = FipEyes::wide;
            o.ears = FipEars::forward;
            break;
        case Fip::crouches:
            o.pose = FipPose::crouch;
            o.t = fip.state_t;
            o.squash = 0.25;
            o.wiggle = 1;
            break;
        case Fip::leaps: {
            const double u = std::min(1.0, fip.state_t / Fip::LEAP_SECONDS);
            o.pose = FipPose::pounce;
            o.pose_progress = u;
            o.x = lerp(fip.leap_from, fip.x, u);
            o.height = 44 * std::sin(PI * u);
            o.squash = -0.4 * std::max(0.0, 1 - u / 0.4);
            break;
        }
        case Fip::hugs:
            o.pose = FipPose::roll;
            o.pose_progress = std::fmod(0.9 * run.t, 1);
            o.happy = true;
            break;
    }
    draw_fip(c, o);
}

// ---- the hint button

static void paint_hint_button(Ctx& c, const YarnRun& run) {
    const auto kept = c.scoped_save();
    const Vec2 at = run.hint_button();
    c.translate(at.x, at.y);
    fill_disc(c, shadow_colour(0.18), {0, 4}, HINT_BUTTON_RADIUS);
    shrink(c, run.hint ? 0.92 : 1);
    c.draw_cached(hash_of("yarn hint button"), [&] {
        cel_disc(c, {}, HINT_BUTTON_RADIUS, PALETTE.cream, 1.6);
        paw_print(c, {0, 1}, 15, PALETTE.butter_deep);
    });
    draw_star(c, {17, -17}, 8 * (0.8 + 0.2 * std::sin(3 * run.t)), true);
}

void paint_corner(Ctx& c, const YarnRun& run) {
    const Vec2 basket = {BASKET_X, run.fit.view.bottom() - 22};
    const auto at_basket = [&](uint64_t key, void (*paint)(Ctx&)) {
        const auto kept = c.scoped_save();
        c.translate(basket.x, basket.y);
        c.draw_cached(key, [&] { paint(c); });
    };
    at_basket(hash_of("yarn basket back"), paint_basket_back);
    paint_loose_end(c, run, basket);
    at_basket(hash_of("yarn basket front"), paint_basket_front);

    const bool hugged = run.fip.state == Fip::hugs;
    if (run.ball && !hugged) {
        const Ball& ball = *run.ball;
        paint_ball(c, run, ball.at, {.r = lerp(38, 20, smoothstep(ball.age / 0.25)), .spin = ball.angle, .squash = ball.squash});
    }
    paint_fip(c, run);
    if (hugged) paint_ball(c, run, {run.fip.x - 2 * run.fip.turn.dir, run.ground_y() - 34 + 3 * std::sin(6 * run.t)}, {.r = 19, .spin = 2 * run.t});
    if (run.phase != Run::Phase::end) paint_hint_button(c, run);
}

}  // namespace tuft::yarn_tangle
