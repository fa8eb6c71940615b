#include "games/hoover/dodge/picture.h"
#include "games/hoover/robot.h"

namespace tuft::hoover {

// ---- the Fip

static double size_at(const std::optional<Seat>& seat, Vec2 at) { return seat ? place_of(*seat).scale : scale_at(at.y); }
static double depth_at(const std::optional<Seat>& seat, Vec2 at) { return seat ? place_of(*seat).depth : at.y; }

static FipOptions leaping(const DodgeRun& run, const Leap& leap) {
    const double u = leap.progress();
    const Vec2 at = run.fip.at - Vec2{0, leap.height()};
    FipOptions o = fip_shown(run, at, lerp(size_at(leap.from, leap.start), size_at(leap.to.seat, leap.to.at), u));
    o.shadow = false;
    o.blink = false;
    if (!leap.scared) {
        o.pose = FipPose::pounce;
        o.pose_progress = u;
        return o;
    }
    o.pose = FipPose::air;
    o.squash = 0;
    o.happy = false;
    bristle(o);
    return o;
}

static FipOptions seated(const DodgeRun& run, Seat seat) {
    FipOptions o = fip_shown(run, run.fip.at, place_of(seat).scale);
    if (run.over) {
        o.pose = FipPose::loaf;
        o.happy = true;
        o.squash = 0;
    } else if (run.route.warns(seat, run.play_t) || run.fip.fright > 0) {
        o.pose = run.fip.fright > 0 ? FipPose::perch : FipPose::crouch;
        bristle(o);
    } else {
        o.pose = seat == Seat::tree ? FipPose::perch : FipPose::loaf;
    }
    if (seat != Seat::box) return o;
    o.pose = FipPose::peek;
    o.y = 667;
    o.gaze = 0.6;
    o.turn = 0;
    o.squash = 0;
    return o;
}

static FipOptions on_floor(const DodgeRun& run) {
    FipOptions o = fip_shown(run, run.fip.at, scale_at(run.fip.at.y));
    o.pose = run.over ? FipPose::loaf : FipPose::sit;
    o.happy = run.over || o.happy;
    if (run.runs() && distance(run.route.head(run.play_t), run.fip.at) < 150) {
        o.pose = FipPose::crouch;
        o.ears = FipEars::flat;
        o.tail = FipTail::low;
        o.eyes = FipEyes::focus;
    }
    return o;
}

static double depth_of(const Fip& fip) {
    if (const auto& leap = fip.leap) return std::max(depth_at(leap->from, leap->start), depth_at(leap->to.seat, leap->to.at)) + 1;
    if (fip.seat == Seat::box) return BOX_FRONT + 0.5;  // its paws lie on the rim
    return fip.seat ? place_of(*fip.seat).depth + 1 : fip.at.y;
}

// The side it faces, from −1 to 1: it passes the middle in a turn.
static double side_of(const FipOptions& o) { return o.dir * std::cos(PI * o.turn); }

// Where a toy hangs that it carries, from between its feet: below nose and eyes in each of the poses.
static Vec2 below_mouth(const FipOptions& o) {
    const bool turned_to_us = o.turn > 0.3 && o.turn < 0.7;
    if (o.pose != FipPose::crouch && o.pose != FipPose::pounce) return {12, -17};
    if (o.pose == FipPose::crouch || turned_to_us) return {24, 0};
    const double lands = std::max(0.0, 2 * o.pose_progress.value_or(0) - 1);
    return {22 + 7 * lands, -20 + 13 * lands};
}

void paint_carried(Ctx& c, const FipOptions& o, Toy toy) {
    const double side = side_of(o);
    const Vec2 hangs = below_mouth(o);
    paint_toy(c, Vec2{o.x, o.y} + Vec2{hangs.x * side, hangs.y} * o.scale, toy, 1.15 * o.scale, 0.3 * side);
}

void add_fip(DepthSorter& things, Ctx& c, const DodgeRun& run) {
    const Fip& fip = run.fip;
    things.add(depth_of(fip), [&c, &run, &fip] {
        const FipOptions o = fip.leap ? leaping(run, *fip.leap) : fip.seat ? seated(run, *fip.seat) : on_floor(run);
        draw_fip(c, o);
        if (fip.mouth) paint_carried(c, o, run.quarries[*fip.mouth].toy);
        if (fip.seat && !run.over && run.route.warns(*fip.seat, run.play_t))
            paint_warning(c, place_of(*fip.seat).at - Vec2{0, 74 * place_of(*fip.seat).scale}, run.t);
    });
}

// ---- the others

void add_sleeping_robot(DepthSorter& things, Ctx& c, double t) {
    things.add(DOCK_DEPTH, [&c, t] {
        const Vec2 lid = paint_robot(c, DOCK + Vec2{0, 4}, scale_at(DOCK.y), PI / 2, t, {.r = 26, .state = Robot::docks});
        const auto kept = c.scoped_save();
        c.fillStyle = PALETTE.plum.with_alpha(0.6f);
        c.font = "700 11px Fredoka, sans-serif";
        c.fillText("z", lid.x + 27, lid.y - 26 + 3 * std::sin(2 * t));
    });
}

Hoovering human_shown(const DodgeRun& run) {
    const double now = run.play_t;
    const Vec2 head = run.route.head(now);
    Hoovering h{.look = run.options.human_look, .head = head, .dir = run.route.side(now)};
    h.moved = head - run.route.head(now - 0.05);
    h.on = run.runs();
    h.pleased = run.over.has_value();
    for (const Stop& stop : run.route.stops) {
        if (!stop.poke || now < stop.arrives - 0.2 || now > stop.leaves + 0.1) continue;
        const double reach = std::clamp((now - stop.arrives + 0.2) / 0.5, 0.0, 1.0) * std::clamp((stop.leaves + 0.1 - now) / 0.4, 0.0, 1.0);
        const SeatPlace& seat = place_of(*stop.poke);
        h.poke = {seat.at, seat.depth + 0.75, reach * std::max(0.0, 1 - run.over.value_or(0) / 0.3)};  // the last one is never finished
    }
    const Fip& fip = run.fip;
    const FipOptions shown = fip_shown(run, fip.at - Vec2{0, fip.leap ? fip.leap->height() : 0}, size_at(fip.seat, fip.at));
    h.pet = {Vec2{shown.x, shown.y} + Vec2{15 * side_of(shown), -24} * shown.scale, depth_of(fip)};
    if (run.tutorial != DodgeRun::Tutorial::none && fip.mouth) h.pet = {place_of(Seat::sofa).at, place_of(Seat::sofa).depth};  // where the hand points
    return h;
}

}  // namespace tuft::hoover
