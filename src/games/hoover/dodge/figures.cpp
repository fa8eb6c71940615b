// Draws the Fip of the mode "dodge" and the sleeping robot, and describes the human's activity for HooveringHuman.
#include "games/hoover/dodge/picture.h"
#include "games/hoover/robot.h"

namespace tuft::hoover {

// Return the scale and the depth at which a Fip is drawn. `seat` is empty for a Fip on the floor at `at`.
static double fip_scale(const std::optional<Seat>& seat, Vec2 at) {
    return seat ? place_of(*seat).scale : scale_at(at.y);
}
static double fip_depth(const std::optional<Seat>& seat, Vec2 at) { return seat ? place_of(*seat).depth : at.y; }

// ---- the Fip's pose ----

static FipOptions leaping_fip(const DodgeRun& run, const Leap& leap) {
    const double progress = leap.progress();
    const Vec2 at = run.fip.at - Vec2{0, leap.height()};
    const double start_scale = fip_scale(leap.from_seat, leap.start), end_scale = fip_scale(leap.to.seat, leap.to.at);
    FipOptions fip = fip_options(run, at, lerp(start_scale, end_scale, progress));
    fip.shadow = false;
    fip.blink = false;
    if (leap.is_escape) {
        fip.pose = FipPose::air;
        fip.squash = 0;
        fip.happy = false;
        look_frightened(fip);
    } else {
        fip.pose = FipPose::pounce;
        fip.pose_progress = progress;
    }
    return fip;
}

// Makes the Fip look out of the cardboard box, with its paws on the rim.
static void pose_in_box(FipOptions& fip) {
    fip.pose = FipPose::peek;
    fip.y = 667;
    fip.gaze = 0.6;
    fip.turn = 0;
    fip.squash = 0;
}

static FipOptions seated_fip(const DodgeRun& run, Seat seat) {
    FipOptions fip = fip_options(run, run.fip.at, place_of(seat).scale);
    const bool is_frightened = run.fip.fright_seconds_left > 0;
    if (run.since_finished) {
        fip.pose = FipPose::loaf;
        fip.happy = true;
        fip.squash = 0;
    } else if (is_frightened || run.route.is_threatened(seat, run.play_t)) {
        fip.pose = is_frightened ? FipPose::perch : FipPose::crouch;
        look_frightened(fip);
    } else {
        fip.pose = seat == Seat::tree ? FipPose::perch : FipPose::loaf;
    }
    if (seat == Seat::box) pose_in_box(fip);
    return fip;
}

static FipOptions fip_on_floor(const DodgeRun& run) {
    FipOptions fip = fip_options(run, run.fip.at, scale_at(run.fip.at.y));
    fip.pose = FipPose::sit;
    if (run.since_finished) {
        fip.pose = FipPose::loaf;
        fip.happy = true;
    }
    const bool is_hoover_near = distance(run.route.head_at(run.play_t), run.fip.at) < 150;
    if (run.is_hoovering() && is_hoover_near) {
        fip.pose = FipPose::crouch;
        fip.ears = FipEars::flat;
        fip.tail = FipTail::low;
        fip.eyes = FipEyes::focus;
    }
    return fip;
}

static FipOptions posed_fip(const DodgeRun& run) {
    if (run.fip.leap) return leaping_fip(run, *run.fip.leap);
    if (run.fip.seat) return seated_fip(run, *run.fip.seat);
    return fip_on_floor(run);
}

// ---- drawing the Fip ----

// Returns the y by which the Fip is sorted among the furniture.
static double depth_of(const Fip& fip) {
    if (fip.leap) {
        const Leap& leap = *fip.leap;
        return std::max(fip_depth(leap.from_seat, leap.start), fip_depth(leap.to.seat, leap.to.at)) + 1;
    }
    if (fip.seat == Seat::box) return BOX_FRONT_DEPTH + 0.5;  // in front of the box, because of the paws on its rim
    return fip.seat ? place_of(*fip.seat).depth + 1 : fip.at.y;
}

// Returns how far a drawn Fip faces to the right, from −1 to 1.
static double facing_of(const FipOptions& fip) { return fip.dir * std::cos(PI * fip.turn); }

// Returns where a carried toy hangs, so that it hides neither the nose nor the eyes. The offset is from the Fip's feet,
// at a scale of 1, for a Fip that faces right.
static Vec2 toy_offset(const FipOptions& fip) {
    const bool is_crouching = fip.pose == FipPose::crouch, is_leaping = fip.pose == FipPose::pounce;
    if (!is_crouching && !is_leaping) return {12, -17};
    const bool faces_viewer = fip.turn > 0.3 && fip.turn < 0.7;
    if (is_crouching || faces_viewer) return {24, 0};
    // Move the toy from one place to the other in the second half of the leap.
    const double landing = std::max(0.0, 2 * fip.pose_progress.value_or(0) - 1);
    return {22 + 7 * landing, -20 + 13 * landing};
}

void draw_carried_toy(Ctx& c, const FipOptions& fip, ToyKind kind) {
    const double facing = facing_of(fip);
    const Vec2 offset = toy_offset(fip);
    const Vec2 at = Vec2{fip.x, fip.y} + Vec2{offset.x * facing, offset.y} * fip.scale;
    draw_toy(c, at, kind, 1.15 * fip.scale, 0.3 * facing);
}

void add_fip(DepthSorter& things, Ctx& c, const DodgeRun& run) {
    things.add(depth_of(run.fip), [&c, &run] {
        const Fip& fip = run.fip;
        const FipOptions posed = posed_fip(run);
        draw_fip(c, posed);
        if (fip.carried_toy) draw_carried_toy(c, posed, run.toys[*fip.carried_toy].kind);
        const bool is_threatened = fip.seat && !run.since_finished && run.route.is_threatened(*fip.seat, run.play_t);
        if (!is_threatened) return;
        const SeatPlace& seat = place_of(*fip.seat);
        draw_warning(c, seat.at - Vec2{0, 74 * seat.scale}, run.t);
    });
}

// ---- the robot ----

void add_sleeping_robot(DepthSorter& things, Ctx& c, double t) {
    things.add(DOCK_DEPTH, [&c, t] {
        const RobotLook look = {.r = 26, .state = Robot::docked};
        const Vec2 lid = draw_robot(c, DOCK + Vec2{0, 4}, scale_at(DOCK.y), PI / 2, t, look);
        const auto kept = c.scoped_save();
        c.fillStyle = PALETTE.plum.with_alpha(0.6f);
        c.font = "700 11px Fredoka, sans-serif";
        c.fillText("z", lid.x + 27, lid.y - 26 + 3 * std::sin(2 * t));
    });
}

// ---- the human ----

// Returns how far the human has pushed the nozzle into a seat, from 0 to 1. The human begins to push shortly before the
// hoover stops, and pulls the nozzle back as the hoover goes on. When the hoovering ends, the human breaks off.
static double poke_reach(const DodgeRun& run, const Stop& stop) {
    const double pushed = std::clamp((run.play_t - stop.arrives + 0.2) / 0.5, 0.0, 1.0);
    const double not_pulled_back = std::clamp((stop.leaves + 0.1 - run.play_t) / 0.4, 0.0, 1.0);
    const double not_broken_off = std::max(0.0, 1 - run.since_finished.value_or(0) / 0.3);
    return pushed * not_pulled_back * not_broken_off;
}

static std::optional<Hoovering::Poke> current_poke(const DodgeRun& run) {
    std::optional<Hoovering::Poke> poke;
    for (const Stop& stop : run.route.stops) {
        const bool is_now = run.play_t >= stop.arrives - 0.2 && run.play_t <= stop.leaves + 0.1;
        if (!stop.poked || !is_now) continue;
        const SeatPlace& seat = place_of(*stop.poked);
        poke = {.seat = seat.at, .depth = seat.depth + 0.75, .reach = poke_reach(run, stop)};
    }
    return poke;
}

// Returns what the human must not hide: the face of the Fip, or the sofa while the tutorial's hand points there.
static Hoovering::Watched watched_thing(const DodgeRun& run) {
    const Fip& fip = run.fip;
    const bool hand_points_at_sofa = run.tutorial != DodgeRun::Tutorial::off && fip.carried_toy;
    if (hand_points_at_sofa) return {place_of(Seat::sofa).at, place_of(Seat::sofa).depth};
    const double height = fip.leap ? fip.leap->height() : 0;
    const FipOptions shown = fip_options(run, fip.at - Vec2{0, height}, fip_scale(fip.seat, fip.at));
    const Vec2 face = Vec2{shown.x, shown.y} + Vec2{15 * facing_of(shown), -24} * shown.scale;
    return {face, depth_of(fip)};
}

Hoovering hoovering_now(const DodgeRun& run) {
    const Vec2 head = run.route.head_at(run.play_t);
    return {
        .look = run.options.human_look,
        .head = head,
        .facing = run.route.facing_at(run.play_t),
        .moved = head - run.route.head_at(run.play_t - 0.05),
        .is_on = run.is_hoovering(),
        .is_pleased = run.since_finished.has_value(),
        .poke = current_poke(run),
        .watched = watched_thing(run),
    };
}

}  // namespace tuft::hoover
