// The Fip from the side, with a three-quarter face: standing, seated, and peeking over an edge.
#include "figures/internal/fip_drawer.h"

namespace tuft {

namespace {

constexpr double GROUND = -1.6;  // where paws stand

}  // namespace

void FipDrawer::side_view() {
    if (o.pose == FipPose::peek) return peek();
    const bool rearing = o.pose == FipPose::rear;
    tail(side_tail());
    if (rearing) {  // it stands up on its hind legs
        leg({X(6), -15}, -0.14, 14, leg_width, true);
        leg({X(-7), -14}, 0.12, 13.5, leg_width, false);
        c.translate(0, -12);
    }
    if (seated) seated_figure();
    else standing_figure();
    if (rearing) rear_paw(true);
    if (coat.fluffy) front_ruff(c, coat, seated ? X(9) : X(17), seated ? -27 : -17 + bob, 0.8);
    if (seated && coat.pattern == Pattern::tuxedo) shirt(c, coat, {X(6), -18});
    side_head();
    if (o.pose == FipPose::swat) swat_paw();
    if (o.pose == FipPose::groom) licked_paw();
    if (rearing) rear_paw(false);
}

Curve FipDrawer::side_tail() const {
    const bool rearing = o.pose == FipPose::rear, perching = o.pose == FipPose::perch;
    if (tail_mode != FipTail::by_pose || perching || rearing) {
        if (!seated) return tail_at({X(-18), -17 + bob}, tail_mode);
        if (puffed || tail_mode == FipTail::up || tail_mode == FipTail::flick) return tail_at({-15, -12}, puffed ? FipTail::up : tail_mode);
        const FipTail own = perching ? FipTail::hang : FipTail::low;
        return tail_at({-12, rearing ? -16.0 : -5.0}, tail_mode == FipTail::by_pose ? own : tail_mode);
    }
    const double sw = sway;
    if (look.tail == Tail::bob) {
        if (seated) return {-12, -6, -20, -8, -21, -12, -20 + 0.15 * sw, -16};
        return {X(-18), -17 + bob, X(-23), -20 + bob, X(-25), -23 + bob, X(-24) + 0.3 * sw, -27 + bob};
    }
    if (seated) return {-12, -5, -32, -2, -32, -24, -22 + 0.3 * sw, -31};
    return {X(-18), -17 + bob, X(-31), -20 + 0.3 * droop + bob, X(-30), -38 + droop + bob, X(-24) + sw, -44 + 1.4 * droop + bob};
}

// ---- peeking ----

void FipDrawer::peek() {
    const double front = turning ? std::min(1.0, 1.6 * (1 - std::abs(around))) : 0;
    {
        auto kept = c.scoped_save();
        c.beginPath();
        c.rect(-70, -100, 140, 100);  // below the edge nothing shows
        c.clip();
        head({lerp(2, -0.5, front) + 2 * o.gaze, -8.5}, {.rot = 0.1 * o.gaze, .ears = FipEars::forward, .front = front});
    }
    if (!o.shows_paws) return;
    for (const bool far : {true, false}) {
        const double x = far ? lerp(-8, -6.5, front) : lerp(12, 6.5, front);
        hanging_paw(c, coat, x);
    }
}

// ---- standing ----

void FipDrawer::side_leg(double x, double phase, bool far, bool fore) {
    const Vec2 joint{x + (far ? 2.5 : 0), -11 + bob};
    double angle = 0, length = 9;
    if (o.pose == FipPose::air) {
        angle = fore ? -0.95 : 0.95;
    } else {
        if (walking) angle = 0.42 * std::sin(10 * o.walk_phase + phase);
        length = std::min(14.0, (GROUND - joint.y) / std::cos(angle));  // the paw stays on the ground as the leg swings
    }
    leg(joint, angle, length, leg_width, far);
}

void FipDrawer::standing_figure() {
    // A trot: the legs that stand across from each other swing together.
    side_leg(X(-14), PI, true, false);
    side_leg(X(13), 0, true, true);
    {
        auto kept = c.scoped_save();
        c.translate(0, bob);
        recorded(hash_of("standing body", narrow), [&] { standing_body(); });
    }
    side_leg(X(-14), 0, false, false);
    {
        auto kept = c.scoped_save();
        c.translate(0, bob);
        recorded(hash_of("standing haunch", narrow), [&] { standing_haunch(); });
    }
    if (o.pose != FipPose::swat) side_leg(X(13), PI, false, true);
}

// Wider than the leg, with its toes spread.
void FipDrawer::swatting_paw(Vec2 at, double angle) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    recorded(hash_of("swatting paw", leg_width), [&] {
        const double r = 0.72 * leg_width;
        shaded_part(c, [&](Ctx& c) { c.ellipse(0, 0, r, 0.86 * r, 0, 0, TAU); }, coat.paw, -r, r, {});
        for (const double x : {-0.32 * r, 0.32 * r}) line(c, outline_colour(coat.paw), 1, {{x, 0.3 * r}, {1.15 * x, 0.78 * r}});
    });
}

void FipDrawer::swat_paw() {
    const double out = o.pose_progress ? smoothstep(2 * k) : 1;
    const Vec2 joint = {X(15), -10 + bob};
    const double angle = lerp(-0.7, -1.76, out), length = lerp(12, 20, out);
    leg(joint, angle, length, leg_width, false);
    swatting_paw(joint + Vec2{-std::sin(angle), std::cos(angle)} * length, angle);
    if (out > 0.6) motion_lines({{42, -23}, {44, -16}, {42, -9}}, (out - 0.6) * 2.5);
}

void FipDrawer::motion_lines(std::initializer_list<Vec2> starts, double alpha) {
    for (const Vec2 p : starts) line(c, coat.line.with_alpha(float(alpha)), 1.5, {p, {p.x + 5, p.y}});
}

// ---- seated ----

void FipDrawer::seated_figure() {
    const bool kneads_far = o.pose == FipPose::knead && (o.pose_progress ? k < 0.5 : std::sin(14 * o.t) > 0);
    recorded(hash_of("seated", o.pose, narrow, kneads_far), [&] {
        seated_body();
        if (o.pose == FipPose::rear) return;
        const bool perching = o.pose == FipPose::perch, kneading = o.pose == FipPose::knead;
        const double width = 7.4 * std::sqrt(coat.width);
        leg({X(perching ? 4 : 2), -19}, 0, 17.6 - (kneads_far ? 5 : 0), width, true);
        if (o.pose != FipPose::groom) leg({X(perching ? 8.5 : 10), -19}, 0, 17.6 - (kneading && !kneads_far ? 5 : 0), width, false);
    });
}

void FipDrawer::seated_body() {
    const auto shape = [&](Ctx& c) {
        c.moveTo(X(-3), -34);
        c.bezierCurveTo(X(-13), -31, X(-20), -15, X(-17), -4);
        c.bezierCurveTo(X(-15), 1, X(11), 1, X(14), -3);
        c.bezierCurveTo(X(18), -12, X(15), -27, X(8), -33);
        c.bezierCurveTo(X(5), -35, X(0), -35, X(-3), -34);
        c.closePath();
    };
    const auto marks = [&](Ctx& c) { seated_marks(c, coat, stretch); };
    body(shape, -35, 1, marks);
    haunch(shape, marks, {X(-7), -9}, {X(10), 8.5}, -0.1, -18, 0, -3, 0.4);
}

// Up on its hind legs it strikes with one paw and holds the other up.
void FipDrawer::rear_paw(bool far) {
    const double swipe = std::clamp(o.swipe_progress, 0.0, 1.0);
    // Below the chin: nothing hides the face.
    const Vec2 joint = far ? Vec2{X(6), -18} : Vec2{X(10), -16};
    if (far != o.uses_far_paw) return leg(joint, far ? -1.2 : -1.05, 11, leg_width, far);
    leg(joint, lerp(-0.9, far ? -1.75 : -1.65, swipe), 14 + 5 * swipe, leg_width, far);
    if (swipe > 0.6) motion_lines({{34, -24}, {36, -17}, {34, -10}}, (swipe - 0.6) * 2.5);
}

// Grooming: six licks at the paw, then late in the pose a wash over the head.
double FipDrawer::lick() const { return std::sin(6 * cycle); }
double FipDrawer::wash() const { return k > 0.6 ? std::sin((k - 0.6) / 0.4 * PI) : 0; }

void FipDrawer::licked_paw() {
    const double w = wash();
    leg({X(10), -20}, lerp(-2.55 + 0.08 * lick() * (1 - w), -3, w), lerp(9, 17, w), 7.4 * std::sqrt(coat.width), false);
}

void FipDrawer::side_head() {
    if (!seated) return head({X(17), -28 + bob}, {});
    switch (o.pose) {
        case FipPose::chatter:
            return head({7 * narrow, -41}, {.rot = -0.34, .ears = FipEars::forward, .eyes = FipEyes::focus, .mouth = std::abs(std::sin(5 * cycle))});
        case FipPose::groom: {
            const double w = wash();
            return head({lerp(8, 7, w) * narrow, lerp(-34, -37, w)},
                        {.rot = lerp(0.42 + 0.05 * lick(), -0.05, w), .eyes = FipEyes::closed, .tongue = w < 0.3 && lick() > 0});
        }
        case FipPose::rear: return head({6 * narrow, -38}, {.rot = -0.1, .ears = FipEars::forward, .eyes = FipEyes::wide});
        default: return head({6 * narrow, -38}, {.rot = look.trait == Trait::curious ? 0.12 + 0.08 * std::sin(0.8 * o.t) : 0});
    }
}

}  // namespace tuft
