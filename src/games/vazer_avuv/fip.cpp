// The Fip, and the aim of its pounce.
#include <algorithm>

#include "games/vazer_avuv/picture.h"

namespace tuft::vazer_avuv {

// Returns how flat the Fip is during a flight: it is stretched at first, and squashed just before it lands.
static double flight_squash(double progress) {
    if (progress < 0.45) return -0.55 * (1 - progress / 0.45);
    if (progress > 0.85) return 0.25 * (progress - 0.85) / 0.15;
    return 0;
}

// ---- poses

static void pose_startled(FipOptions& options, double seconds_in_state) {
    options.eyes = FipEyes::wide;
    options.ears = FipEars::flat;
    options.tail = FipTail::puff;
    const double jump_height =
        10 * std::abs(std::sin(9 * seconds_in_state)) * std::max(0.0, 1 - 1.6 * seconds_in_state);
    options.height += jump_height;
}

static void pose_blunder(FipOptions& options, const Fip& fip) {
    switch (fip.blunder) {
        case Fip::roll:
            options.pose = FipPose::roll;
            options.pose_progress = std::fmod(1.6 * fip.seconds_in_state, 1);
            break;
        case Fip::groom:
            if (fip.seconds_in_state < 0.25) {
                options.pose = FipPose::crouch;
                break;
            }
            options.pose = FipPose::groom;
            options.pose_progress = std::clamp(fip.seconds_in_state / 1.1, 0.0, 1.0);
            break;
        case Fip::splat:
            options.pose = FipPose::lie;
            options.eyes = FipEyes::closed;
            options.ears = FipEars::flat;
            break;
        case Fip::startled_by_spring:
        case Fip::startled_by_dog: pose_startled(options, fip.seconds_in_state); break;
    }
}

static void pose_crouch(FipOptions& options, const HuntRun& run) {
    const Fip& fip = run.fip;
    options.pose = FipPose::crouch;
    options.t = fip.crouch_t;  // the figure wiggles in step with the rules, so players can see the perfect moment come
    options.wiggle = 2.6 * (0.25 + 0.75 * fip.power);
    options.tail = FipTail::low;
    options.eyes = FipEyes::focus;
    options.pupils = run.is_perfect_moment() ? 1 : 0.7 * fip.power;
    options.ears = FipEars::forward;
    options.squash = std::clamp(0.1 + 0.28 * fip.power + 0.5 * fip.squash.value, -1.0, 1.0);
}

static void pose_flight(FipOptions& options, const Fip& fip) {
    const double progress = std::clamp(fip.seconds_in_state / fip.flight->seconds, 0.0, 1.0);
    options.pose = fip.flight->is_pounce ? FipPose::pounce : FipPose::air;
    options.pupils = fip.flight->is_pounce ? 1 : 0;
    options.pose_progress = progress;
    options.squash = flight_squash(progress);
}

FipOptions fip_options(const HuntRun& run) {
    const Fip& fip = run.fip;
    const auto [floor, height] = fip.place();
    FipOptions options{.look = run.options.fip_look,
                       .x = floor.x,
                       .y = floor.y,
                       .scale = fip_scale(floor.y),
                       .pose = FipPose::sit,
                       .dir = fip.turn.dir,
                       .t = run.t};
    options.height = height;
    options.squash = std::clamp(fip.squash.value, -1.0, 1.0);
    options.happy = fip.happy_seconds_left > 0;
    options.shadow = false;  // draw_fip_figure() draws the shadow
    if (run.finger()) {      // the Fip is attentive as soon as a finger is down
        options.ears = FipEars::forward;
        options.eyes = FipEyes::focus;
    }
    switch (fip.state) {
        case Fip::sits: {
            const bool plays_with_toy = run.comfort_toy && run.since_end >= 2;
            if (!plays_with_toy) break;
            options.pose = FipPose::roll;
            options.pose_progress = std::fmod(1.2 * run.t, 1);
            break;
        }
        case Fip::creeps: options.pose = FipPose::skulk; break;
        case Fip::crouches: pose_crouch(options, run); break;
        case Fip::flies: pose_flight(options, fip); break;
        case Fip::lands: options.pose = FipPose::crouch; break;
        case Fip::catches:
            options.pose = FipPose::crouch;
            options.eyes = FipEyes::wide;
            break;
        case Fip::misses: pose_blunder(options, fip); break;
        case Fip::perches: options.pose = FipPose::perch; break;
    }
    return options;
}

// ---- the figure

// Draws the shadow, which is smaller and paler the higher the Fip is.
static void fip_shadow(Ctx& c, const Fip& fip) {
    const auto [floor, height] = fip.place();
    const double scale = fip_scale(floor.y);
    const double rise = std::min(1.0, height / 60);
    const double surface_y = floor.y - (fip.standing_on ? height : 0);
    const double rx = 26 * scale * (1 - 0.15 * rise), ry = 5 * scale * (1 - 0.4 * rise);
    soft_shadow(c, floor.x, surface_y + 1, rx, ry, 0.22 * (1 - 0.5 * rise));
}

static void stars_around_head(Ctx& c, const Fip& fip, double t) {
    const Vec2 head = fip.at + Vec2{22.0 * fip.turn.dir, -26} * fip_scale(fip.at.y);
    for (int i = 0; i < 3; i++) {
        const double angle = 6 * t + 2.1 * i;
        draw_star(c, head + Vec2{20 * std::cos(angle), 6 * std::sin(angle) - 8}, 4.5, true);
    }
}

void draw_fip_figure(Ctx& c, const HuntRun& run, FipFigure& figure) {
    const Fip& fip = run.fip;
    fip_shadow(c, fip);
    figure.draw(c);
    if (fip.state == Fip::misses && fip.blunder == Fip::splat) stars_around_head(c, fip, run.t);
    if (fip.state == Fip::catches && fip.seconds_in_state < 0.15) {  // a flash at the paws
        const Vec2 flash = fip.paws() - Vec2{0, 6 + fip.place().height};
        fill_disc(c, "rgba(255,255,255,.8)", flash, lerp(14, 4, fip.seconds_in_state / 0.15));
    }
}

// ---- the aim

// Draws a dotted line along the flight of the pounce. The line lights up while a pounce would be perfect.
static void dotted_arc(Ctx& c, Vec2 from, Vec2 to, bool would_be_perfect) {
    const Vec2 way = to - from;
    const double height = pounce_height(way.length());
    for (int i = 1; i < 9; i++) {
        const double progress = i / 9.0;
        const Vec2 dot = from + way * progress - Vec2{0, height * std::sin(PI * progress)};
        if (would_be_perfect) fill_disc(c, outline_colour(PALETTE.butter_deep), dot, 3.6);
        fill_disc(c, would_be_perfect ? PALETTE.butter : PALETTE.plum.with_alpha(0.5f), dot, 2.4);
    }
}

// Draws a ring on the floor around (0, 0), which fills as the power grows. The ring lights up while a pounce
// would be perfect.
static void power_ring(Ctx& c, double r, double power, bool would_be_perfect) {
    const auto kept = c.scoped_save();
    c.scale(1, 0.42);
    fill_disc(c, would_be_perfect ? PALETTE.butter.with_alpha(0.45f) : PALETTE.cream.with_alpha(0.35f), {0, 0}, r);
    // a darker edge, so that the ring is visible on any colour of the rug
    const Colour edge = would_be_perfect ? outline_colour(PALETTE.butter_deep) : PALETTE.plum.with_alpha(0.3f);
    ring(c, edge, would_be_perfect ? 8 : 4, {0, 0}, r);
    progress_ring(c, would_be_perfect ? PALETTE.butter : PALETTE.plum, 4.5, {0, 0}, r, power);
}

void draw_aim(Ctx& c, const HuntRun& run) {
    const std::optional<Vec2> aim = run.aimed_point();
    if (!aim) return;
    const Fip& fip = run.fip;
    const bool would_be_perfect = run.is_perfect_moment();
    const Vec2 chest = fip.at + Vec2{0.5 * fip.turn.dir * arm_length(fip.at.y), -10};
    dotted_arc(c, chest, *aim, would_be_perfect);

    const double r = (would_be_perfect ? 30 : 21) * depth_scale(aim->y);
    const auto kept = c.scoped_save();
    c.translate(aim->x, aim->y);
    power_ring(c, r, fip.power, would_be_perfect);
    if (!would_be_perfect) return;
    for (int i = 0; i < 4; i++) {  // stars that circle around the ring
        const double angle = 4 * run.t + i * PI / 2;
        draw_star(c, {1.15 * r * std::cos(angle), 0.5 * r * std::sin(angle) - 4}, 4, true);
    }
}

}  // namespace tuft::vazer_avuv
