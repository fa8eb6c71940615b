// The Fip from the side, with a three-quarter face: standing, seated, and peeking over an edge.
#include "figures/internal/fip_drawer.h"

namespace tuft {

namespace {

constexpr double GROUND = -1.6;  // where paws stand

}  // namespace

void FipDrawer::side_view() {
    if (options.pose == FipPose::peek) return peek();
    const bool rearing = options.pose == FipPose::rear;
    tail(side_tail());
    if (rearing) {  // it stands up on its hind legs
        leg({scaled_x(6), -15}, -0.14, 14, leg_width, true);
        leg({scaled_x(-7), -14}, 0.12, 13.5, leg_width, false);
        c.translate(0, -12);
    }
    if (seated) seated_figure();
    else standing_figure();
    if (rearing) rear_paw(true);
    if (coat.fluffy) front_ruff(c, coat, seated ? scaled_x(9) : scaled_x(17), seated ? -27 : -17 + bob, 0.8);
    if (seated && coat.pattern == Pattern::tuxedo) tuxedo_shirt(c, coat, {scaled_x(6), -18});
    side_head();
    if (options.pose == FipPose::swat) swat_paw();
    if (options.pose == FipPose::groom) licked_paw();
    if (rearing) rear_paw(false);
}

Curve FipDrawer::side_tail() const {
    const bool rearing = options.pose == FipPose::rear, perching = options.pose == FipPose::perch;
    if (tail_mode != FipTail::by_pose || perching || rearing) {
        if (!seated) return tail_at({scaled_x(-18), -17 + bob}, tail_mode);
        if (tail_puffed || tail_mode == FipTail::up || tail_mode == FipTail::flick) return tail_at({-15, -12}, tail_puffed ? FipTail::up : tail_mode);
        const FipTail own = perching ? FipTail::hang : FipTail::low;
        return tail_at({-12, rearing ? -16.0 : -5.0}, tail_mode == FipTail::by_pose ? own : tail_mode);
    }
    const double sw = tail_sway;
    if (look.tail == Tail::bob) {
        if (seated) return {-12, -6, -20, -8, -21, -12, -20 + 0.15 * sw, -16};
        return {scaled_x(-18), -17 + bob, scaled_x(-23), -20 + bob, scaled_x(-25), -23 + bob, scaled_x(-24) + 0.3 * sw, -27 + bob};
    }
    if (seated) return {-12, -5, -32, -2, -32, -24, -22 + 0.3 * sw, -31};
    return {scaled_x(-18), -17 + bob, scaled_x(-31), -20 + 0.3 * tail_droop + bob, scaled_x(-30), -38 + tail_droop + bob, scaled_x(-24) + sw, -44 + 1.4 * tail_droop + bob};
}

// ---- peeking ----

void FipDrawer::peek() {
    const double front = turning ? std::min(1.0, 1.6 * (1 - std::abs(turn_cosine))) : 0;
    {
        auto kept = c.scoped_save();
        c.beginPath();
        c.rect(-70, -100, 140, 100);  // below the edge nothing shows
        c.clip();
        head({lerp(2, -0.5, front) + 2 * options.gaze, -8.5}, {.rot = 0.1 * options.gaze, .ears = FipEars::forward, .front = front});
    }
    if (!options.shows_paws) return;
    for (const bool far : {true, false}) {
        const double x = far ? lerp(-8, -6.5, front) : lerp(12, 6.5, front);
        hanging_paw(c, coat, x);
    }
}

// ---- standing ----

void FipDrawer::side_leg(double x, double phase, bool far, bool fore) {
    const Vec2 joint{x + (far ? 2.5 : 0), -11 + bob};
    double angle = 0, length = 9;
    if (options.pose == FipPose::air) {
        angle = fore ? -0.95 : 0.95;
    } else {
        if (walking) angle = 0.42 * std::sin(10 * options.walk_phase + phase);
        length = std::min(14.0, (GROUND - joint.y) / std::cos(angle));  // the paw stays on the ground as the leg swings
    }
    leg(joint, angle, length, leg_width, far);
}

void FipDrawer::standing_figure() {
    // A trot: the legs that stand across from each other swing together.
    side_leg(scaled_x(-14), PI, true, false);
    side_leg(scaled_x(13), 0, true, true);
    {
        auto kept = c.scoped_save();
        c.translate(0, bob);
        draw_cached_part(hash_of("standing body", turn_width), [&] { standing_body(); });
    }
    side_leg(scaled_x(-14), 0, false, false);
    {
        auto kept = c.scoped_save();
        c.translate(0, bob);
        draw_cached_part(hash_of("standing haunch", turn_width), [&] { standing_haunch(); });
    }
    if (options.pose != FipPose::swat) side_leg(scaled_x(13), PI, false, true);
}

// Wider than the leg, with its toes spread.
void FipDrawer::swatting_paw(Vec2 at, double angle) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    draw_cached_part(hash_of("swatting paw", leg_width), [&] {
        const double r = 0.72 * leg_width;
        shaded_part(c, [&](Ctx& c) { c.ellipse(0, 0, r, 0.86 * r, 0, 0, TAU); }, coat.paw, -r, r, {});
        for (const double x : {-0.32 * r, 0.32 * r}) line(c, outline_colour(coat.paw), 1, {{x, 0.3 * r}, {1.15 * x, 0.78 * r}});
    });
}

void FipDrawer::swat_paw() {
    const double out = options.pose_progress ? smoothstep(2 * progress) : 1;
    const Vec2 joint = {scaled_x(15), -10 + bob};
    const double angle = lerp(-0.7, -1.76, out), length = lerp(12, 20, out);
    leg(joint, angle, length, leg_width, false);
    swatting_paw(joint + Vec2{-std::sin(angle), std::cos(angle)} * length, angle);
    if (out > 0.6) motion_lines({{42, -23}, {44, -16}, {42, -9}}, (out - 0.6) * 2.5);
}

void FipDrawer::motion_lines(std::initializer_list<Vec2> starts, double alpha) {
    for (const Vec2 p : starts) line(c, coat.outline.with_alpha(float(alpha)), 1.5, {p, {p.x + 5, p.y}});
}

// ---- seated ----

void FipDrawer::seated_figure() {
    const bool kneads_far = options.pose == FipPose::knead && (options.pose_progress ? progress < 0.5 : std::sin(14 * options.t) > 0);
    draw_cached_part(hash_of("seated", options.pose, turn_width, kneads_far), [&] {
        seated_body();
        if (options.pose == FipPose::rear) return;
        const bool perching = options.pose == FipPose::perch, kneading = options.pose == FipPose::knead;
        const double width = 7.4 * std::sqrt(coat.build_width);
        leg({scaled_x(perching ? 4 : 2), -19}, 0, 17.6 - (kneads_far ? 5 : 0), width, true);
        if (options.pose != FipPose::groom) leg({scaled_x(perching ? 8.5 : 10), -19}, 0, 17.6 - (kneading && !kneads_far ? 5 : 0), width, false);
    });
}

void FipDrawer::seated_body() {
    const auto shape = [&](Ctx& c) {
        c.moveTo(scaled_x(-3), -34);
        c.bezierCurveTo(scaled_x(-13), -31, scaled_x(-20), -15, scaled_x(-17), -4);
        c.bezierCurveTo(scaled_x(-15), 1, scaled_x(11), 1, scaled_x(14), -3);
        c.bezierCurveTo(scaled_x(18), -12, scaled_x(15), -27, scaled_x(8), -33);
        c.bezierCurveTo(scaled_x(5), -35, scaled_x(0), -35, scaled_x(-3), -34);
        c.closePath();
    };
    const auto marks = [&](Ctx& c) { seated_marks(c, coat, width_scale); };
    furry_part(shape, -35, 1, marks);
    haunch(shape, marks, {scaled_x(-7), -9}, {scaled_x(10), 8.5}, -0.1, -18, 0, -3, 0.4);
}

// Up on its hind legs it strikes with one paw and holds the other up.
void FipDrawer::rear_paw(bool far) {
    const double swipe = std::clamp(options.swipe_progress, 0.0, 1.0);
    // Below the chin: nothing hides the face.
    const Vec2 joint = far ? Vec2{scaled_x(6), -18} : Vec2{scaled_x(10), -16};
    if (far != options.uses_far_paw) return leg(joint, far ? -1.2 : -1.05, 11, leg_width, far);
    leg(joint, lerp(-0.9, far ? -1.75 : -1.65, swipe), 14 + 5 * swipe, leg_width, far);
    if (swipe > 0.6) motion_lines({{34, -24}, {36, -17}, {34, -10}}, (swipe - 0.6) * 2.5);
}

// Grooming: six licks at the paw, then late in the pose a wash over the head.
double FipDrawer::lick_wave() const { return std::sin(6 * cycle_angle); }
double FipDrawer::wash_reach() const { return progress > 0.6 ? std::sin((progress - 0.6) / 0.4 * PI) : 0; }

void FipDrawer::licked_paw() {
    const double w = wash_reach();
    leg({scaled_x(10), -20}, lerp(-2.55 + 0.08 * lick_wave() * (1 - w), -3, w), lerp(9, 17, w), 7.4 * std::sqrt(coat.build_width), false);
}

void FipDrawer::side_head() {
    if (!seated) return head({scaled_x(17), -28 + bob}, {});
    switch (options.pose) {
        case FipPose::chatter:
            return head({7 * turn_width, -41}, {.rot = -0.34, .ears = FipEars::forward, .eyes = FipEyes::focus, .mouth = std::abs(std::sin(5 * cycle_angle))});
        case FipPose::groom: {
            const double w = wash_reach();
            return head({lerp(8, 7, w) * turn_width, lerp(-34, -37, w)},
                        {.rot = lerp(0.42 + 0.05 * lick_wave(), -0.05, w), .eyes = FipEyes::closed, .tongue = w < 0.3 && lick_wave() > 0});
        }
        case FipPose::rear: return head({6 * turn_width, -38}, {.rot = -0.1, .ears = FipEars::forward, .eyes = FipEyes::wide});
        default: return head({6 * turn_width, -38}, {.rot = look.trait == Trait::curious ? 0.12 + 0.08 * std::sin(0.8 * options.t) : 0});
    }
}

}  // namespace tuft
