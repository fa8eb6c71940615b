// The Fip on the hunt, and where its pounce would end.
#include <algorithm>

#include "games/vazer_avuv/picture.h"

namespace tuft::vazer_avuv {

static double flight_squash(double u) { return u < 0.45 ? -0.55 * (1 - u / 0.45) : u > 0.85 ? 0.25 * (u - 0.85) / 0.15 : 0; }

static void pose_blunder(FipOptions& o, const Fip& fip) {
    switch (fip.blunder) {
        case Fip::roll:
            o.pose = FipPose::roll;
            o.pose_progress = std::fmod(1.6 * fip.state_t, 1);
            return;
        case Fip::groom:  // as if nothing had happened
            if (fip.state_t < 0.25) return void(o.pose = FipPose::crouch);
            o.pose = FipPose::groom;
            o.pose_progress = std::clamp(fip.state_t / 1.1, 0.0, 1.0);
            return;
        case Fip::splat:
            o.pose = FipPose::lie;
            o.eyes = FipEyes::closed;
            o.ears = FipEars::flat;
            return;
        default:
            o.eyes = FipEyes::wide;
            o.ears = FipEars::flat;
            o.tail = FipTail::puff;
            o.height += 10 * std::abs(std::sin(9 * fip.state_t)) * std::max(0.0, 1 - 1.6 * fip.state_t);
    }
}

FipOptions fip_shown(const HuntRun& run) {
    const Fip& fip = run.fip;
    const auto [floor, high] = fip.place();
    FipOptions o{.look = run.options.fip_look, .x = floor.x, .y = floor.y, .scale = fip_scale(floor.y), .pose = FipPose::sit, .dir = fip.turn.dir, .t = run.t};
    o.height = high;
    o.squash = std::clamp(fip.squash.value, -1.0, 1.0);
    o.happy = fip.happy_left > 0;
    o.shadow = false;
    if (run.finger()) {  // it heeds the finger from the first moment on
        o.ears = FipEars::forward;
        o.eyes = FipEyes::focus;
    }
    switch (fip.state) {
        case Fip::sits:
            if (!run.comfort_toy || run.end_t < 2) break;
            o.pose = FipPose::roll;
            o.pose_progress = std::fmod(1.2 * run.t, 1);
            break;
        case Fip::creeps: o.pose = FipPose::skulk; break;
        case Fip::crouches:
            o.pose = FipPose::crouch;
            o.t = fip.crouch_t;
            o.wiggle = 2.6 * (0.25 + 0.75 * fip.power);  // by it one sees the moment come
            o.tail = FipTail::low;
            o.eyes = FipEyes::focus;
            o.pupils = run.is_sweet_moment() ? 1 : 0.7 * fip.power;
            o.ears = FipEars::forward;
            o.squash = std::clamp(0.1 + 0.28 * fip.power + 0.5 * fip.squash.value, -1.0, 1.0);
            break;
        case Fip::flies: {
            const double u = std::clamp(fip.state_t / fip.flight->seconds, 0.0, 1.0);
            o.pose = fip.flight->is_pounce ? FipPose::pounce : FipPose::air;
            o.pupils = fip.flight->is_pounce;
            o.pose_progress = u;
            o.squash = flight_squash(u);
            break;
        }
        case Fip::lands: o.pose = FipPose::crouch; break;
        case Fip::catches:
            o.pose = FipPose::crouch;
            o.eyes = FipEyes::wide;
            break;
        case Fip::misses: pose_blunder(o, fip); break;
        case Fip::perches: o.pose = FipPose::perch; break;
    }
    return o;
}

void paint_fip(Ctx& c, const HuntRun& run, FipFigure& figure) {
    const Fip& fip = run.fip;
    const auto [floor, high] = fip.place();
    const double size = fip_scale(floor.y), up = std::min(1.0, high / 60);
    soft_shadow(c, floor.x, floor.y - (fip.standing_on ? high : 0) + 1, 26 * size * (1 - 0.15 * up), 5 * size * (1 - 0.4 * up), 0.22 * (1 - 0.5 * up));
    figure.draw(c);
    if (fip.state == Fip::misses && fip.blunder == Fip::splat) {
        const Vec2 head = fip.at + Vec2{22.0 * fip.turn.dir, -26} * size;
        for (int i = 0; i < 3; i++) {
            const double angle = 6 * run.t + 2.1 * i;
            draw_star(c, head + Vec2{20 * std::cos(angle), 6 * std::sin(angle) - 8}, 4.5, true);
        }
    }
    if (fip.state == Fip::catches && fip.state_t < 0.15) fill_disc(c, "rgba(255,255,255,.8)", fip.paws() - Vec2{0, 6 + high}, lerp(14, 4, fip.state_t / 0.15));
}

void paint_aim(Ctx& c, const HuntRun& run) {
    const auto aim = run.aim();
    if (!aim) return;
    const bool sweet = run.is_sweet_moment();
    const Fip& fip = run.fip;
    const Vec2 from = fip.at + Vec2{0.5 * fip.turn.dir * arm_length(fip.at.y), -10}, way = *aim - from;
    const double high = pounce_height(way.length()), size = depth_scale(aim->y), r = (sweet ? 30 : 21) * size;
    for (int i = 1; i < 9; i++) {
        const double u = i / 9.0;
        const Vec2 dot = from + way * u - Vec2{0, high * std::sin(PI * u)};
        if (sweet) fill_disc(c, outline_colour(PALETTE.butter_deep), dot, 3.6);
        fill_disc(c, sweet ? PALETTE.butter : PALETTE.plum.with_alpha(0.5f), dot, 2.4);
    }
    const auto kept = c.scoped_save();
    c.translate(aim->x, aim->y);
    {
        const auto flat = c.scoped_save();
        c.scale(1, 0.42);
        fill_disc(c, sweet ? PALETTE.butter.with_alpha(0.45f) : PALETTE.cream.with_alpha(0.35f), {0, 0}, r);
        ring(c, sweet ? outline_colour(PALETTE.butter_deep) : PALETTE.plum.with_alpha(0.3f), sweet ? 8 : 4, {0, 0}, r);  // its edge, so that it shows on any rug
        progress_ring(c, sweet ? PALETTE.butter : PALETTE.plum, 4.5, {0, 0}, r, fip.power);
    }
    if (!sweet) return;
    for (int i = 0; i < 4; i++) {
        const double angle = 4 * run.t + i * PI / 2;
        draw_star(c, {1.15 * r * std::cos(angle), 0.5 * r * std::sin(angle) - 4}, 4, true);
    }
}

}  // namespace tuft::vazer_avuv
