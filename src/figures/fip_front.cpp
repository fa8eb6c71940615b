// Draws the Fip when it faces the viewer: in the pose `front`, and in the middle of every turn.
#include "figures/internal/fip_drawer.h"

namespace tuft {

void FipDrawer::front_view() {
    // A turn without a front figure of its own shows the standing one. Lying and loaf share a
    // function, which tells them apart by front_figure again.
    switch (front_figure) {
        case FrontFigure::none:
        case FrontFigure::stand: front_stand(); break;
        case FrontFigure::sit: front_sit(); break;
        case FrontFigure::crouch: front_crouch(); break;
        case FrontFigure::lie:
        case FrontFigure::loaf: front_lie(); break;
    }
}

void FipDrawer::front_stand() {
    // `step` swings between −1 and 1. Its positive half lifts one diagonal pair and its negative
    // half the other, so the two pairs are never up together. At 0.5, lift_a is 1.1 and lift_b is
    // 0.
    const double build = coat.build_width, step = std::sin(10 * options.walk_phase);
    // Diagonally opposite legs are lifted together. lift_a is for the left foreleg and the right hind leg, lift_b for
    // the right foreleg and the left hind leg. Left and right are as the viewer sees them.
    const double lift_a = is_walking ? 2.2 * std::max(0.0, step) : 0;
    const double lift_b = is_walking ? 2.2 * std::max(0.0, -step) : 0;
    front_tail({4, -18, 12, -22, 18, -34, 13 + 0.3 * tail_sway, -44});
    // The hind legs are drawn before the body, which hides their tops. A lift shortens the leg,
    // which raises the paw. Without lift or bob, −13 + 11.4 and −15 + 13.4 both give −1.6, so hind
    // legs and forelegs reach equally far down.
    leg({-10 * build - 0.6, -13 + bob}, 0, 11.4 - lift_b, 0.92 * leg_width, BodySide::far);
    leg({10 * build - 0.6, -13 + bob}, 0, 11.4 - lift_a, 0.92 * leg_width, BodySide::far);
    {
        const auto kept = c.scoped_save();
        // The bob is in the transform and not in the path, so that one cached body serves every
        // moment of a walk.
        c.translate(0, bob);
        draw_cached_part(hash_of("front stand"), [&] {
            front_body([&](Ctx& c) { c.ellipse(0, -19, 12.5 * build, 11, 0, 0, TAU); }, 12.5 * build, -30, -8);
        });
    }
    leg({-4.8 * build - 0.6, -15 + bob}, 0, 13.4 - lift_a, leg_width, BodySide::near);
    leg({4.8 * build - 0.6, -15 + bob}, 0, 13.4 - lift_b, leg_width, BodySide::near);
    // The ruff goes over the tops of the forelegs, and the head goes over the ruff. Both need the
    // same bob as the body, or they would come loose from it.
    if (coat.is_fluffy) front_ruff(c, coat, 0, -24 + bob);
    head({-0.5, -35 + bob}, {.front = 1});
}

void FipDrawer::front_sit() {
    const double build = coat.build_width;
    // Which forepaw the Fip lifts to knead: 0 is the left one, 1 the right one, and 0.5 neither.
    double lifted_paw = 0.5;
    if (options.pose == FipPose::knead) {
        // A given progress is rounded to steps of 0.125, because lifted_paw is part of the cache
        // key below and each new value needs another cached picture. Without it, the clock
        // switches paws every π / 14 ≈ 0.22 seconds.
        if (options.pose_progress) lifted_paw = snapped(progress, 0.125);
        else lifted_paw = std::sin(14 * options.t) > 0 ? 0 : 1;
    }
    // Splits the one number into a lift for each paw. For example, 0.25 gives 0.5 on the left and
    // 0 on the right; 0.5 gives 0 for both.
    const double left_lift = std::max(0.0, 1 - 2 * lifted_paw), right_lift = std::max(0.0, 2 * lifted_paw - 1);
    const auto thigh_marks = [&](Ctx& c) { front_marks(c, coat, 15 * build, -34, 0); };
    // The right half from top to bottom, then its mirror image back up. A change to one half must
    // be repeated in the other with the sign of x reversed.
    const auto body_path = [&](Ctx& c) {
        c.moveTo(0, -35);
        c.bezierCurveTo(8 * build, -35, 10.5 * build, -25, 12 * build, -14);
        c.bezierCurveTo(13.5 * build, -5, 11 * build, 0.6, 0, 0.6);
        c.bezierCurveTo(-11 * build, 0.6, -13.5 * build, -5, -12 * build, -14);
        c.bezierCurveTo(-10.5 * build, -25, -8 * build, -35, 0, -35);
        c.closePath();
    };

    // The sway changes all the time, so the tail is drawn outside the cached part.
    front_tail({3, -6, 14, -3, 22, -10, 19 + 0.25 * tail_sway, -25});
    // The forelegs inside depend on lifted_paw, so it must be in the key. Anything else in here
    // that varies for the same look would have to be added too.
    draw_cached_part(hash_of("front sit", lifted_paw), [&] {
        for (const double side : {-1.0, 1.0}) {
            const auto thigh_path = [&](Ctx& c) { c.ellipse(side * 10.5 * build, -6.5, 8 * build, 6.8, 0, 0, TAU); };
            furry_part(thigh_path, -13, 0, thigh_marks);
        }
        front_body(body_path, 12 * build, -35, 0);
        const double width = seated_leg_width();
        // A fully lifted paw shortens its leg by 4, from 17.6 to 13.6.
        leg({-4.4 * build - 0.6, -19}, 0, 17.6 - 4 * left_lift, width, BodySide::near);
        leg({4.4 * build - 0.6, -19}, 0, 17.6 - 4 * right_lift, width, BodySide::near);
        if (coat.is_fluffy) front_ruff(c, coat, 0, -27);
        if (coat.pattern == Pattern::tuxedo) tuxedo_shirt(c, coat, {0, -18});
    });
    head({-0.5, -38}, {.tilt = options.pose == FipPose::chatter ? -0.12 : 0, .front = 1});
}

void FipDrawer::front_crouch() {
    const double build = coat.build_width;
    const auto rump_marks = [&](Ctx& c) { front_marks(c, coat, 15 * build, -28, -6, false); };
    front_tail({5, -8, 15, -5, 25, -4, 32 + 0.15 * tail_sway, -3});
    {
        const auto kept = c.scoped_save();
        // Only the rump wiggles, about 2.5 times a second; options.wiggle is how far it moves to
        // each side. The tail, the body and the head stay where they are.
        c.translate(std::sin(16 * options.t) * options.wiggle, 0);
        draw_cached_part(hash_of("front rump"), [&] {
            for (const double side : {-1.0, 1.0}) {
                const auto path = [&](Ctx& c) { c.ellipse(side * 8 * build, -24, 6 * build, 5, 0, 0, TAU); };
                furry_part(path, -29, -19, rump_marks);
            }
        });
    }
    // This comes after the rump, so that the rump appears to be behind the body.
    draw_cached_part(hash_of("front crouch"), [&] {
        front_body([&](Ctx& c) { c.ellipse(0, -9.5, 15.5 * build, 8.5, 0, 0, TAU); }, 15.5 * build, -18, -1);
        front_paw(-7 * build, -1.8, 4.6, 3.2);
        front_paw(7 * build, -1.8, 4.6, 3.2);
        if (coat.is_fluffy) front_ruff(c, coat, 0, -13);
    });
    head({-0.5, -20}, {.ears = FipEars::forward, .eyes = FipEyes::focus, .front = 1});
}

void FipDrawer::front_lie() {
    const double build = coat.build_width;
    const bool is_loaf = front_figure == FrontFigure::loaf;
    // Only a loaf wraps its tail around the front, and only if the caller leaves the tail to the
    // pose. A bob is too short for that. This also decides the drawing order: a wrapped tail comes
    // after the body, any other tail before it.
    const bool tail_around_front = is_loaf && tail_mode == FipTail::by_pose && look.tail != Tail::bob;
    if (!tail_around_front) front_tail({8, -4, 18, -2, 26, -2, 33 + 0.15 * tail_sway, -4});
    draw_cached_part(hash_of("front lie", is_loaf), [&] {
        const auto body_path = [&](Ctx& c) {
            c.moveTo(-16 * build, -1);
            c.bezierCurveTo(-18 * build, -12, -11 * build, -20, 0, -20);
            c.bezierCurveTo(11 * build, -20, 18 * build, -12, 16 * build, -1);
            // The underside bulges slightly: its control point is at 1.5, so the curve goes from
            // −1 at the sides to 0.25 in the middle.
            c.quadraticCurveTo(0, 1.5, -16 * build, -1);
            c.closePath();
        };
        front_body(body_path, 16 * build, -20, 0);
        for (const double side : {-1.0, 1.0}) {
            if (is_loaf) front_paw(side * 4.5 * build, -1.2, 3.4, 2.2);  // only the tips of the paws are visible
            else front_paw(side * 5.5 * build, -1.8, 4.8, 3.3);
        }
        if (coat.is_fluffy) front_ruff(c, coat, 0, -14);
    });
    if (tail_around_front) {
        const double rise = look.tail == Tail::plume ? 5.5 : 0;  // a plume is thicker, so its middle is higher
        tail({-13 * build, -4 - rise, -11 * build, 2.5 - rise, 0, 2.6 - rise, 10 * build, 1 - rise});
    }
    head({-0.5, -23}, {.eyes = is_loaf ? FipEyes::half_closed : FipEyes::open, .front = 1});
}

// ---- parts ----

// Draws the tail beside the body. During a turn, the tail swings from one side of the body to the other.
void FipDrawer::front_tail(const Curve& along) {
    // Callers give the curve as if the tail were on the right. The usual side of −1 mirrors it to
    // the left.
    const bool swings_over = is_turning && options.pose != FipPose::front;
    // The swing takes place while turn_cosine is between 0.5 and −0.5: 0.5 gives −1 (left), 0
    // gives 0 (the curve collapses onto the middle line), and −0.5 gives 1 (right).
    const double side = swings_over ? std::clamp(-turn_cosine / 0.5, -1.0, 1.0) : -1;
    const double length = look.tail == Tail::bob ? 0.42 : 1;
    const auto place = [&](Vec2 p) {
        // Shortens the curve toward its start, so a bob stays attached at the same place. When
        // sitting, an end at (19, −25) with the start (3, −6) becomes about (9.7, −14).
        p = along.start + (p - along.start) * length;
        return Vec2{p.x * side, p.y};
    };
    tail({place(along.start), place(along.c1), place(along.c2), place(along.end)});
}

void FipDrawer::front_body(DrawFunctionRef path, double half_width, double top, double bottom) {
    // The marks get the same top and bottom as the shading, so callers must pass values that fit
    // their path.
    furry_part(path, top, bottom, [&](Ctx& c) { front_marks(c, coat, half_width, top, bottom); });
}

void FipDrawer::front_paw(double x, double y, double rx, double ry) {
    // The sock is larger than the paw, 1.3 times as wide and 1.4 times as high, so it reaches past
    // the paw's edge all around.
    const auto sock = [&](Ctx& c) {
        if (coat.has_socks) fill_oval(c, coat.mark, {x, y}, 1.3 * rx, 1.4 * ry);
    };
    shaded_part(c, [&](Ctx& c) { c.ellipse(x, y, rx, ry, 0, 0, TAU); }, coat.leg, y - ry, y + ry, {.pattern = sock});
    // The toe lines keep their distance of 1.4 from the middle whatever rx is, so a paw must be
    // clearly wider than that. The narrowest one here, the loaf's, has an rx of 3.4.
    for (const double toe_line : {x - 1.4, x + 1.4})
        line(c, outline_colour(coat.leg), 1, {{toe_line, y - 0.5 * ry}, {toe_line, y + 0.4 * ry}});
}

}  // namespace tuft
