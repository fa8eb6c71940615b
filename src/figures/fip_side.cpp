// Draws the Fip from the side, with a three-quarter face: standing, seated, and peeking over an edge.
#include "figures/internal/fip_drawer.h"

namespace tuft {

// Paints from back to front, so the order of the calls decides what covers what: first the tail,
// then body and chest fur, then the head, and last the forelegs that pass in front of the face.
void FipDrawer::side_view() {
    if (options.pose == FipPose::peek) return peeking_figure();
    const bool is_rearing = options.pose == FipPose::rear;
    tail(side_tail());
    if (is_rearing) {  // a seated body, raised onto straight hind legs
        leg({scaled_x(6), -15}, -0.14, 14, leg_width, BodySide::far);
        leg({scaled_x(-7), -14}, 0.12, 13.5, leg_width, BodySide::near);
        // This shift isn't undone here. Body, head and forelegs all rise by 12, while the tail and
        // the hind legs, drawn before it, keep their places.
        c.translate(0, -12);
    }
    if (is_seated) seated_figure();
    else standing_figure();
    // The far foreleg comes before the head and the near one after it, so that the head lies
    // between them.
    if (is_rearing) raised_foreleg(BodySide::far);

    if (coat.is_fluffy) {
        // A standing chest moves with `bob`, like the standing body. The seated figure doesn't
        // bob.
        const Vec2 chest = is_seated ? Vec2{scaled_x(9), -27} : Vec2{scaled_x(17), -17 + bob};
        front_ruff(c, coat, chest.x, chest.y, 0.8);
    }
    if (is_seated && coat.pattern == Pattern::tuxedo) tuxedo_shirt(c, coat, {scaled_x(6), -18});
    side_head();
    if (options.pose == FipPose::swat) swatting_leg();
    if (options.pose == FipPose::groom) licked_foreleg();
    if (is_rearing) raised_foreleg(BodySide::near);
}

Curve FipDrawer::side_tail() const {
    const bool is_rearing = options.pose == FipPose::rear, is_perching = options.pose == FipPose::perch;
    // Rearing and perching don't use the usual tail even if the options leave it open, because
    // they need a root or a mode of their own, chosen below.
    if (tail_mode == FipTail::by_pose && !is_rearing && !is_perching) return usual_side_tail();
    if (!is_seated) return tail_at({scaled_x(-18), -17 + bob}, tail_mode);

    // The tail is drawn before side_view() lifts a rearing body by 12, so its low root has to be
    // 11 higher from the start.
    const Vec2 high_root{-15, -12}, low_root{-12, is_rearing ? -16.0 : -5.0};
    // From here on, being puffed outranks the mode that was asked for.
    if (tail_puffed) return tail_at(high_root, FipTail::up);
    if (tail_mode == FipTail::up || tail_mode == FipTail::flick) return tail_at(high_root, tail_mode);
    if (tail_mode != FipTail::by_pose) return tail_at(low_root, tail_mode);
    return tail_at(low_root, is_perching ? FipTail::hang : FipTail::low);
}

// Returns the tail of a standing or seated Fip if the caller's options don't say how the Fip holds its tail.
Curve FipDrawer::usual_side_tail() const {
    const double sway = tail_sway, droop = tail_droop;
    if (look.tail == Tail::bob) {
        if (is_seated) return {-12, -6, -20, -8, -21, -12, -20 + 0.15 * sway, -16};
        return {scaled_x(-18), -17 + bob, scaled_x(-23), -20 + bob,
                scaled_x(-25), -23 + bob, scaled_x(-24) + 0.3 * sway, -27 + bob};
    }
    // A seated tail ignores `droop` and `bob`; sway moves only its tip.
    if (is_seated) return {-12, -5, -32, -2, -32, -24, -22 + 0.3 * sway, -31};
    // The droop grows towards the tip: a droop of 10 lowers the control points by 3 and 10 and the
    // tip by 14, so the tail bends instead of sinking as a whole.
    return {scaled_x(-18), -17 + bob, scaled_x(-31), -20 + 0.3 * droop + bob,
            scaled_x(-30), -38 + droop + bob, scaled_x(-24) + sway, -44 + 1.4 * droop + bob};
}

// Places the head for the pose. A standing Fip uses the default HeadPose; the cases below apply to
// a seated body.
void FipDrawer::side_head() {
    if (!is_seated) return head({scaled_x(17), -28 + bob}, {});
    switch (options.pose) {
        case FipPose::chatter: {
            // The jaw opens ten times while cycle_angle makes one full turn. It goes in through
            // the pose, so head() doesn't tilt the head back for it.
            const double jaw = std::abs(std::sin(5 * cycle_angle));
            return head({7 * turn_width, -41},
                        {.tilt = -0.34, .ears = FipEars::forward, .eyes = FipEyes::focus, .mouth = jaw});
        }
        case FipPose::groom: {
            // At wipe 0 the Fip licks its paw with the head bowed by about 0.42; at 1 it wipes its
            // face with the head almost level. licked_foreleg() reads the same wipe_reach() and
            // lick_wave(), which keeps head and paw together.
            const double wipe = wipe_reach();
            const Vec2 at{lerp(8, 7, wipe) * turn_width, lerp(-34, -37, wipe)};
            const double tilt = lerp(0.42 + 0.05 * lick_wave(), -0.05, wipe);
            return head(at, {.tilt = tilt, .eyes = FipEyes::closed, .tongue = wipe < 0.3 && lick_wave() > 0});
        }
        case FipPose::rear:
            return head({6 * turn_width, -38}, {.tilt = -0.1, .ears = FipEars::forward, .eyes = FipEyes::wide});
        default: {
            const bool is_curious = look.trait == Trait::curious;
            return head({6 * turn_width, -38}, {.tilt = is_curious ? 0.12 + 0.08 * std::sin(0.8 * options.t) : 0});
        }
    }
}

// ---- peeking ----

void FipDrawer::peeking_figure() {
    // The face is seen fully from the front as soon as the cosine is within 0.375 of zero, since
    // 1.6 * (1 - 0.375) is 1. That is before the turn is halfway.
    const double front = is_turning ? std::min(1.0, 1.6 * (1 - std::abs(turn_cosine))) : 0;
    {
        // The clip has to end with this block, because the paws drawn afterwards hang over the
        // edge.
        const auto kept = c.scoped_save();
        c.beginPath();
        c.rect(-70, -100, 140, 100);  // the edge is at y 0 and hides everything below
        c.clip();
        const Vec2 at{lerp(2, -0.5, front) + 2 * options.gaze, -8.5};
        head(at, {.tilt = 0.1 * options.gaze, .ears = FipEars::forward, .front = front});
    }
    if (!options.shows_paws) return;
    // The paws go from uneven places in the side view to even ones, 6.5 to either side, in the
    // front view.
    hanging_paw(c, coat, lerp(-8, -6.5, front));
    hanging_paw(c, coat, lerp(12, 6.5, front));
}

// ---- standing ----

void FipDrawer::standing_figure() {
    // The shift is made outside the cached picture, so one picture serves for all values of `bob`.
    const auto draw_with_bob = [&](uint64_t key, FunctionRef<void()> paint) {
        const auto kept = c.scoped_save();
        c.translate(0, bob);
        draw_cached_part(key, paint);
    };
    // The far legs lie behind the body. The haunch covers the top of the near hind leg, and the
    // near foreleg comes last.
    standing_leg(BodySide::far, LegPair::hind);
    standing_leg(BodySide::far, LegPair::fore);
    draw_with_bob(hash_of("standing body", turn_width), [&] { standing_body(); });
    standing_leg(BodySide::near, LegPair::hind);
    draw_with_bob(hash_of("standing haunch", turn_width), [&] { standing_thigh(); });
    // In a swat this leg is left to swatting_leg(), which side_view() calls after the head.
    if (options.pose != FipPose::swat) standing_leg(BodySide::near, LegPair::fore);
}

void FipDrawer::standing_leg(BodySide side, LegPair pair) {
    const bool is_far = side == BodySide::far, is_fore = pair == LegPair::fore;
    // The far legs stand 2.5 further forward, so that the near ones don't hide them. The joint
    // follows `bob`, and the length is worked out from it below.
    const Vec2 joint{scaled_x(is_fore ? 13 : -14) + (is_far ? 2.5 : 0), -11 + bob};
    if (options.pose == FipPose::air) return leg(joint, is_fore ? -0.95 : 0.95, 9, leg_width, side);

    // The far foreleg and the near hind leg get 0; the other two get PI.
    const double swing_phase = is_far == is_fore ? 0 : PI;  // diagonally opposite legs swing together
    const double angle = is_walking ? 0.42 * std::sin(10 * options.walk_phase + swing_phase) : 0;
    // A slanted leg must be longer to reach the ground: at the widest swing, 0.42, by about 10 %.
    // The limit of 14 below lets the paw leave the ground rather than stretch the leg further.
    const double length_to_ground = (PAW_Y - joint.y) / std::cos(angle);
    leg(joint, angle, std::min(14.0, length_to_ground), leg_width, side);
}

void FipDrawer::swatting_leg() {
    // With a pose_progress, the leg is fully stretched when `progress` reaches 0.5. Without one,
    // it is drawn stretched.
    const double extension = options.pose_progress ? smoothstep(2 * progress) : 1;
    const Vec2 joint = {scaled_x(15), -10 + bob};
    const double angle = lerp(-0.7, -1.76, extension), length = lerp(12, 20, extension);
    leg(joint, angle, length, leg_width, BodySide::near);
    // The paw belongs at the end of the leg, which is (0, length) turned by the angle. At -1.76
    // and length 20, that is 19.6 forward and 3.8 above the joint.
    swatting_paw(joint + Vec2{-std::sin(angle), std::cos(angle)} * length, angle);
    // The lines fade in over the last part of the stretch: at 0.8 they have an alpha of 0.5, at 1
    // they are opaque.
    if (extension > 0.6) motion_lines({{42, -23}, {44, -16}, {42, -9}}, (extension - 0.6) * 2.5);
}

// Draws a paw that is wider than its leg, with the toes spread.
void FipDrawer::swatting_paw(Vec2 at, double angle) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    draw_cached_part(hash_of("swatting paw", leg_width), [&] {
        const double r = 0.72 * leg_width;
        shaded_part(c, [&](Ctx& c) { c.ellipse(0, 0, r, 0.86 * r, 0, 0, TAU); }, coat.paw, -r, r, {});
        for (const double x : {-0.32 * r, 0.32 * r})
            line(c, outline_colour(coat.paw), 1, {{x, 0.3 * r}, {1.15 * x, 0.78 * r}});
    });
}

void FipDrawer::motion_lines(std::initializer_list<Vec2> starts, double alpha) {
    for (const Vec2 start : starts)
        line(c, coat.outline.with_alpha(float(alpha)), 1.5, {start, {start.x + 5, start.y}});
}

// ---- seated ----

bool FipDrawer::kneads_with_far_paw() const {
    if (options.pose != FipPose::knead) return false;
    // Without a pose_progress, the paws change over about every 0.22 seconds.
    return options.pose_progress ? progress < 0.5 : std::sin(14 * options.t) > 0;
}

void FipDrawer::seated_figure() {
    const bool lifts_far_paw = kneads_with_far_paw();
    const bool lifts_near_paw = options.pose == FipPose::knead && !lifts_far_paw;
    // The key needs no lifts_near_paw, because it follows from the pose and lifts_far_paw.
    draw_cached_part(hash_of("seated", options.pose, turn_width, lifts_far_paw), [&] {
        seated_body();
        // A rearing Fip holds both forelegs up. They are drawn outside this picture, by raised_foreleg().
        if (options.pose == FipPose::rear) return;
        const bool is_perching = options.pose == FipPose::perch;
        const double width = seated_leg_width();
        // A lifted paw is simply a leg shortened by 5, so the paw ends at y -6.4 instead of -1.4.
        leg({scaled_x(is_perching ? 4 : 2), -19}, 0, 17.6 - (lifts_far_paw ? 5 : 0), width, BodySide::far);
        // A Fip that grooms itself licks its near foreleg. The leg is drawn outside this picture, by licked_foreleg().
        if (options.pose == FipPose::groom) return;
        leg({scaled_x(is_perching ? 8.5 : 10), -19}, 0, 17.6 - (lifts_near_paw ? 5 : 0), width, BodySide::near);
    });
}

void FipDrawer::seated_body() {
    const auto path = [&](Ctx& c) {
        c.moveTo(scaled_x(-3), -34);
        c.bezierCurveTo(scaled_x(-13), -31, scaled_x(-20), -15, scaled_x(-17), -4);
        c.bezierCurveTo(scaled_x(-15), 1, scaled_x(11), 1, scaled_x(14), -3);
        c.bezierCurveTo(scaled_x(18), -12, scaled_x(15), -27, scaled_x(8), -33);
        c.bezierCurveTo(scaled_x(5), -35, scaled_x(0), -35, scaled_x(-3), -34);
        c.closePath();
    };
    const auto marks = [&](Ctx& c) { seated_marks(c, coat, width_scale); };
    furry_part(path, -35, 1, marks);
    const Thigh shape{.at = {scaled_x(-7), -9},
                      .radii = {scaled_x(10), 8.5},
                      .angle = -0.1,
                      .top = -18,
                      .bottom = 0,
                      .edge_from = -3,
                      .edge_to = 0.4};
    // Takes the same path and marks as the body, so that the coat's pattern runs on across the
    // thigh.
    thigh(shape, path, marks);
}

// Draws a foreleg of a rearing Fip, which swipes with one foreleg and holds up the other.
void FipDrawer::raised_foreleg(BodySide side) {
    const bool is_far = side == BodySide::far;
    // The upper ends of the forelegs are below the face, so that the legs don't hide it.
    const Vec2 joint = is_far ? Vec2{scaled_x(6), -18} : Vec2{scaled_x(10), -16};
    // True for exactly one of the two sides, so a single leg swipes while the other is held still.
    const bool swipes = is_far == options.uses_far_paw;
    if (!swipes) return leg(joint, is_far ? -1.2 : -1.05, 11, leg_width, side);
    const double swipe = std::clamp(options.swipe_progress, 0.0, 1.0);
    leg(joint, lerp(-0.9, is_far ? -1.75 : -1.65, swipe), 14 + 5 * swipe, leg_width, side);
    if (swipe > 0.6) motion_lines({{34, -24}, {36, -17}, {34, -10}}, (swipe - 0.6) * 2.5);
}

void FipDrawer::licked_foreleg() {
    const double wipe = wipe_reach();
    // The licking movement fades out as the wipe begins. At wipe 1 the paw ends about 17 above the
    // joint, near y -37, which is where side_head() then puts the head.
    const double angle = lerp(-2.55 + 0.08 * lick_wave() * (1 - wipe), -3, wipe);
    leg({scaled_x(10), -20}, angle, lerp(9, 17, wipe), seated_leg_width(), BodySide::near);
}

}  // namespace tuft
