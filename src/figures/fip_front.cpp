// The Fip facing the viewer: as a pose of its own, and in the middle of every turn.
#include "figures/internal/fip_drawer.h"

namespace tuft {

void FipDrawer::front_view() {
    switch (front_figure) {
        case FrontFigure::none:
        case FrontFigure::stand: front_stand(); break;
        case FrontFigure::sit: front_sit(); break;
        case FrontFigure::crouch: front_crouch(); break;
        case FrontFigure::lie:
        case FrontFigure::loaf: front_lie(); break;
    }
}

// The tail lies behind one side of the body, and swings over to the other side in a turn.
void FipDrawer::front_tail(const Curve& along) {
    const double side = turning && options.pose != FipPose::front ? std::clamp(-turn_cosine / 0.5, -1.0, 1.0) : -1;
    const double length = look.tail == Tail::bob ? 0.42 : 1;
    const auto place = [&](Vec2 p) {
        p = along.start + (p - along.start) * length;
        return Vec2{p.x * side, p.y};
    };
    tail({place(along.start), place(along.c1), place(along.c2), place(along.end)});
}

void FipDrawer::front_body(DrawFunctionRef path, double half_width, double top, double bottom, bool chest) {
    furry_part(path, top, bottom, [&](Ctx& c) { front_marks(c, coat, half_width, top, bottom, chest); });
}

void FipDrawer::front_foot(double x, double y, double rx, double ry) {
    shaded_part(c, [&](Ctx& c) { c.ellipse(x, y, rx, ry, 0, 0, TAU); }, coat.leg, y - ry, y + ry, {.pattern = [&](Ctx& c) {
        if (coat.socks) fill_oval(c, coat.mark, {x, y}, 1.3 * rx, 1.4 * ry);
    }});
    for (const double toe : {x - 1.4, x + 1.4}) line(c, outline_colour(coat.leg), 1, {{toe, y - 0.5 * ry}, {toe, y + 0.4 * ry}});
}

void FipDrawer::front_stand() {
    const double b = coat.build_width, step = std::sin(10 * options.walk_phase);
    // Legs that stand across from each other lift together.
    const double lift_a = walking ? 2.2 * std::max(0.0, step) : 0, lift_b = walking ? 2.2 * std::max(0.0, -step) : 0;
    front_tail({4, -18, 12, -22, 18, -34, 13 + 0.3 * tail_sway, -44});
    leg({-10 * b - 0.6, -13 + bob}, 0, 11.4 - lift_b, 0.92 * leg_width, true);
    leg({10 * b - 0.6, -13 + bob}, 0, 11.4 - lift_a, 0.92 * leg_width, true);
    {
        auto kept = c.scoped_save();
        c.translate(0, bob);
        draw_cached_part(hash_of("front stand"), [&] {
            front_body([&](Ctx& c) { c.ellipse(0, -19, 12.5 * b, 11, 0, 0, TAU); }, 12.5 * b, -30, -8);
        });
    }
    leg({-4.8 * b - 0.6, -15 + bob}, 0, 13.4 - lift_a, leg_width, false);
    leg({4.8 * b - 0.6, -15 + bob}, 0, 13.4 - lift_b, leg_width, false);
    if (coat.fluffy) front_ruff(c, coat, 0, -24 + bob);
    head({-0.5, -35 + bob}, {.front = 1});
}

void FipDrawer::front_sit() {
    const double b = coat.build_width;
    // Kneading paws take turns: by the clock, or by pose_progress. 0: the left one is up, 1: the right one, between them both are down.
    double paws = 0.5;
    if (options.pose == FipPose::knead) paws = options.pose_progress ? snapped(progress, 0.125) : std::sin(14 * options.t) > 0 ? 0 : 1;
    const double left = std::max(0.0, 1 - 2 * paws), right = std::max(0.0, 2 * paws - 1);
    front_tail({3, -6, 14, -3, 22, -10, 19 + 0.25 * tail_sway, -25});
    draw_cached_part(hash_of("front sit", paws), [&] {
        for (const double side : {-1.0, 1.0})
            furry_part([&](Ctx& c) { c.ellipse(side * 10.5 * b, -6.5, 8 * b, 6.8, 0, 0, TAU); }, -13, 0, [&](Ctx& c) { front_marks(c, coat, 15 * b, -34, 0); });
        front_body([&](Ctx& c) {
            c.moveTo(0, -35);
            c.bezierCurveTo(8 * b, -35, 10.5 * b, -25, 12 * b, -14);
            c.bezierCurveTo(13.5 * b, -5, 11 * b, 0.6, 0, 0.6);
            c.bezierCurveTo(-11 * b, 0.6, -13.5 * b, -5, -12 * b, -14);
            c.bezierCurveTo(-10.5 * b, -25, -8 * b, -35, 0, -35);
            c.closePath();
        }, 12 * b, -35, 0);
        const double width = 7.4 * std::sqrt(b);
        leg({-4.4 * b - 0.6, -19}, 0, 17.6 - 4 * left, width, false);
        leg({4.4 * b - 0.6, -19}, 0, 17.6 - 4 * right, width, false);
        if (coat.fluffy) front_ruff(c, coat, 0, -27);
        if (coat.pattern == Pattern::tuxedo) tuxedo_shirt(c, coat, {0, -18});
    });
    head({-0.5, -38}, {.rot = options.pose == FipPose::chatter ? -0.12 : 0, .front = 1});
}

void FipDrawer::front_crouch() {
    const double b = coat.build_width, wiggle = std::sin(16 * options.t) * options.wiggle;
    front_tail({5, -8, 15, -5, 25, -4, 32 + 0.15 * tail_sway, -3});
    {
        auto kept = c.scoped_save();
        c.translate(wiggle, 0);
        draw_cached_part(hash_of("front rump"), [&] {
            for (const double side : {-1.0, 1.0})
                furry_part([&](Ctx& c) { c.ellipse(side * 8 * b, -24, 6 * b, 5, 0, 0, TAU); }, -29, -19, [&](Ctx& c) { front_marks(c, coat, 15 * b, -28, -6, false); });
        });
    }
    draw_cached_part(hash_of("front crouch"), [&] {
        front_body([&](Ctx& c) { c.ellipse(0, -9.5, 15.5 * b, 8.5, 0, 0, TAU); }, 15.5 * b, -18, -1);
        front_foot(-7 * b, -1.8, 4.6, 3.2);
        front_foot(7 * b, -1.8, 4.6, 3.2);
        if (coat.fluffy) front_ruff(c, coat, 0, -13);
    });
    head({-0.5, -20}, {.ears = FipEars::forward, .eyes = FipEyes::focus, .front = 1});
}

void FipDrawer::front_lie() {
    const double b = coat.build_width;
    const bool loaf = front_figure == FrontFigure::loaf, wrapped = loaf && tail_mode == FipTail::by_pose && look.tail != Tail::bob;
    if (!wrapped) front_tail({8, -4, 18, -2, 26, -2, 33 + 0.15 * tail_sway, -4});
    draw_cached_part(hash_of("front lie", loaf), [&] {
        front_body([&](Ctx& c) {
            c.moveTo(-16 * b, -1);
            c.bezierCurveTo(-18 * b, -12, -11 * b, -20, 0, -20);
            c.bezierCurveTo(11 * b, -20, 18 * b, -12, 16 * b, -1);
            c.quadraticCurveTo(0, 1.5, -16 * b, -1);
            c.closePath();
        }, 16 * b, -20, 0);
        const double x = loaf ? 4.5 : 5.5, y = loaf ? -1.2 : -1.8, rx = loaf ? 3.4 : 4.8, ry = loaf ? 2.2 : 3.3;
        front_foot(-x * b, y, rx, ry);
        front_foot(x * b, y, rx, ry);
        if (coat.fluffy) front_ruff(c, coat, 0, -14);
    });
    const double up = look.tail == Tail::plume ? 5.5 : 0;  // a thick one lies on the floor, too
    if (wrapped) tail({-13 * b, -4 - up, -11 * b, 2.5 - up, 0, 2.6 - up, 10 * b, 1 - up});
    head({-0.5, -23}, {.eyes = loaf ? FipEyes::slow : FipEyes::open, .front = 1});
}

}  // namespace tuft
