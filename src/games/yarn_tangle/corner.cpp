// Draws the corner below the blanket: the basket with a loose end of yarn, the Fip that plays with it, the ball that
// the Fip catches, and the hint button.
#include "art/materials.h"
#include "art/props.h"
#include "figures/fip.h"
#include "games/yarn_tangle/picture.h"

namespace tuft::yarn_tangle {

static constexpr Colour WILLOW = "#E6B486", NEEDLE_WOOD = "#EED9C4";

// ---- the basket. (0, 0) is the middle of its foot.

// Draws the inside of the basket, with balls of yarn and knitting needles.
static void basket_back(Ctx& c) {
    soft_shadow(c, 0, 1, 52, 7, 0.2);
    fill_oval(c, "#B9825A", {0, -46}, 48, 11);
    // two knitting needles
    for (const double side : {-1.0, 1.0}) {
        const Vec2 foot = {-14 + 10 * side, -44};
        const Vec2 top = foot + Vec2{-16 + 7 * side, -44};
        line(c, outline_colour(NEEDLE_WOOD), 5, {foot, top});
        line(c, NEEDLE_WOOD, 2.8, {foot, top});
        cel_disc(c, top, 4.4, side < 0 ? PALETTE.rose_deep : PALETTE.mint_deep, 1.3);
    }
    yarn_ball(c, {-24, -50}, 15, YARN_COLOURS[2]);
    yarn_ball(c, {26, -50}, 15, YARN_COLOURS[3]);
    yarn_ball(c, {2, -54}, 16, YARN_COLOURS[0]);
}

static void basket_front(Ctx& c) {
    const auto body = [](Ctx& c) {
        c.moveTo(-48, -46);
        c.quadraticCurveTo(0, -30, 48, -46);
        c.bezierCurveTo(47, -22, 44, -8, 38, -3);
        c.quadraticCurveTo(0, 5, -38, -3);
        c.bezierCurveTo(-44, -8, -47, -22, -48, -46);
        c.closePath();
    };
    cel(c, body, WILLOW, -46, 2, 1.7, [](Ctx& c) { wicker(c, {{0, -49}, 49, 12}, 50, WILLOW); });
    // the rim, and the light on it
    c.beginPath();
    c.moveTo(-48, -46);
    c.quadraticCurveTo(0, -30, 48, -46);
    stroke_outlined(c, "#DDA673", 8, 1.6);
    line(c, "rgba(255,246,236,.5)", 1.8, {{-44, -46}, {0, -32.5}, {44, -46}});
    // a bow
    for (const double side : {-1.0, 1.0}) {
        cel_oval(c, {30 + 8 * side, -39 - side}, 7.5, 5, PALETTE.rose, 1.3, 0.45 * side);
    }
    cel_disc(c, {30, -39}, 3.8, PALETTE.rose_deep, 1.3);
}

// Draws the loose end of yarn, which hangs from the basket to the Fip. It swings after a hit by the Fip.
static void loose_end(Ctx& c, const YarnRun& run, Vec2 basket) {
    const Fip& fip = run.fip;
    const bool is_fip_busy_with_ball = run.phase == Run::Phase::end && fip.state != Fip::sits && fip.state != Fip::bats;
    if (is_fip_busy_with_ball) return;
    const double swing_strength = std::exp(-2.2 * run.since_bat);
    const double swing = 16 * swing_strength * std::sin(11 * run.since_bat);
    const Vec2 end = {fip.x - 58 + swing, run.ground_y() - 24 - 10 * swing_strength + 2 * std::sin(2.2 * run.t)};
    draw_strand(c, {basket + Vec2{14, -52}, basket + Vec2{46 + 0.3 * swing, -70}, end}, YARN_COLOURS[0], 4.5);
    fill_disc(c, mix(YARN_COLOURS[0], "#FFFFFF", 0.45), end, 2.6);
}

static void basket_with_loose_end(Ctx& c, const YarnRun& run) {
    const Vec2 foot = {62, run.fit.view.bottom() - 22};
    const auto cached_part = [&](uint64_t key, void (*draw_part)(Ctx&)) {
        const auto kept = c.scoped_save();
        c.translate(foot.x, foot.y);
        c.draw_cached(key, [&] { draw_part(c); });
    };
    cached_part(hash_of("yarn basket back"), basket_back);
    loose_end(c, run, foot);
    cached_part(hash_of("yarn basket front"), basket_front);
}

// ---- the Fip

// Changes the options for drawing the Fip according to its state.
static void pose_fip(FipOptions& options, const Fip& fip, double run_t) {
    switch (fip.state) {
        case Fip::sits:
        case Fip::turns: break;
        case Fip::bats:
            if (fip.seconds_in_state < 0.42) options.pose = FipPose::swat;
            options.eyes = FipEyes::focus;
            options.ears = FipEars::forward;
            break;
        case Fip::hints:
            options.pose = FipPose::rear;
            options.swipe_progress = std::min(1.0, fip.seconds_in_state / 0.5);
            options.eyes = FipEyes::wide;
            options.ears = FipEars::forward;
            break;
        case Fip::crouches:
            options.pose = FipPose::crouch;
            options.t = fip.seconds_in_state;
            options.squash = 0.25;
            options.wiggle = 1;
            break;
        case Fip::leaps: {
            const double progress = std::min(1.0, fip.seconds_in_state / Fip::LEAP_SECONDS);
            options.pose = FipPose::pounce;
            options.pose_progress = progress;
            options.x = lerp(fip.leap_from, fip.x, progress);
            options.height = 44 * std::sin(PI * progress);
            options.squash = -0.4 * std::max(0.0, 1 - progress / 0.4);
            break;
        }
        case Fip::hugs:
            options.pose = FipPose::roll;
            options.pose_progress = std::fmod(0.9 * run_t, 1);
            options.happy = true;
            break;
    }
}

static void fip_below_blanket(Ctx& c, const YarnRun& run) {
    const Fip& fip = run.fip;
    const Turn turn = turn_for_figure(fip.turn);
    FipOptions options{.look = run.options.fip_look,
                       .x = fip.x,
                       .y = run.ground_y(),
                       .scale = 1.3,
                       .pose = FipPose::sit,
                       .dir = turn.dir,
                       .turn = turn.turn,
                       .t = run.t,
                       .squash = std::clamp(fip.squash.value, -1.0, 1.0),
                       .happy = fip.happy_seconds_left > 0,
                       .blink = fip.blink.shut(),
                       .gaze = snapped(fip.gaze, 0.05)};
    pose_fip(options, fip, run.t);
    draw_fip(c, options);
}

// Draws the ball while it drops and rolls toward the Fip. It shrinks a little at first.
static void dropping_ball(Ctx& c, const YarnRun& run, const Ball& ball) {
    const double radius = lerp(38, 20, smoothstep(ball.age / 0.25));
    draw_ball(c, run, ball.at, {.radius = radius, .angle = ball.angle, .squash = ball.squash});
}

static void hugged_ball(Ctx& c, const YarnRun& run) {
    const Vec2 at = {run.fip.x - 2 * run.fip.turn.dir, run.ground_y() - 34 + 3 * std::sin(6 * run.t)};
    draw_ball(c, run, at, {.radius = 19, .angle = 2 * run.t});
}

// ---- the hint button

static void hint_button(Ctx& c, const YarnRun& run) {
    const auto kept = c.scoped_save();
    const Vec2 at = run.hint_button();
    c.translate(at.x, at.y);
    fill_disc(c, shadow_colour(0.18), {0, 4}, HINT_BUTTON_RADIUS);
    scale_recordings(c, run.hint ? 0.92 : 1);
    c.draw_cached(hash_of("yarn hint button"), [&] {
        cel_disc(c, {}, HINT_BUTTON_RADIUS, PALETTE.cream, 1.6);
        paw_print(c, {0, 1}, 15, PALETTE.butter_deep);
    });
    const double star_size = 0.8 + 0.2 * std::sin(3 * run.t);
    draw_star(c, {17, -17}, 8 * star_size, true);
}

void draw_corner(Ctx& c, const YarnRun& run) {
    basket_with_loose_end(c, run);
    // The ball drops behind the Fip. Once the Fip hugs it, the ball is in front.
    const bool is_ball_hugged = run.fip.state == Fip::hugs;
    if (run.ball && !is_ball_hugged) dropping_ball(c, run, *run.ball);
    fip_below_blanket(c, run);
    if (is_ball_hugged) hugged_ball(c, run);
    if (run.phase != Run::Phase::end) hint_button(c, run);
}

}  // namespace tuft::yarn_tangle
