/*
 * Draws the Fip in a given pose at a given moment. draw_fip passes a curled Fip on to
 * draw_curled_fip and makes a FipDrawer for any other pose. Its constructor repairs the options,
 * replaces poses that this figure lacks, and derives direction, widths and tail from them; draw()
 * then sets up the transforms and chooses one of three views. Nothing is kept between calls here:
 * movement comes from the time, phase and progress in the options.
 */
#include "figures/fip.h"

#include "figures/internal/fip_drawer.h"
#include "figures/internal/options.h"

namespace tuft {

namespace {

// draw() doesn't test for `front`. The constructor turns it into a front_figure, which takes
// precedence over the other two views.
enum class View : uint8_t { side, low, front };

// How a pose is drawn. The shadow radius counts only while the Fip is seen from the side; from the
// front, FRONT_SHADOW_RADII applies. With FrontFigure::none, a pose keeps its side view throughout
// a turn.
struct PoseInfo {
    View view;
    bool is_seated;
    FrontFigure front_figure;  // the posture in which the Fip faces the viewer in the middle of a turn
    double shadow_radius;      // half the width of the shadow on the ground; 0 for none
    bool breathes;
};

// One row for each FipPose from `walk` to `stand`, in the same order.
constexpr PoseInfo POSES[] = {
    {View::side, false, FrontFigure::stand, 25, false},  // walk
    {View::side, true, FrontFigure::sit, 19, true},      // sit
    {View::side, false, FrontFigure::stand, 25, false},  // swat
    {View::side, false, FrontFigure::stand, 0, false},   // air
    {View::side, true, FrontFigure::sit, 0, true},       // box
    {View::side, true, FrontFigure::sit, 19, true},      // knead
    {View::side, false, FrontFigure::stand, 25, false},  // skulk
    {View::low, false, FrontFigure::crouch, 27, false},  // crouch
    {View::low, false, FrontFigure::crouch, 0, false},   // pounce
    {View::side, true, FrontFigure::sit, 15, true},      // rear
    {View::low, false, FrontFigure::sit, 0, false},      // climb
    {View::side, false, FrontFigure::none, 0, false},    // peek
    {View::low, false, FrontFigure::loaf, 27, true},     // loaf
    {View::low, false, FrontFigure::crouch, 27, false},  // stretch
    {View::side, true, FrontFigure::sit, 19, true},      // groom
    {View::side, true, FrontFigure::sit, 19, true},      // chatter
    {View::low, false, FrontFigure::lie, 27, false},     // roll
    {View::low, false, FrontFigure::lie, 27, true},      // lie
    {View::side, true, FrontFigure::sit, 15, true},      // perch
    {View::front, false, FrontFigure::sit, 17, true},    // front
    {View::side, false, FrontFigure::stand, 25, false},  // stand
};
constexpr double FRONT_SHADOW_RADII[] = {0, 16, 17, 20, 21, 20};  // half the width of the shadow for each FrontFigure

// Returns the row of a pose. Poses without a row use that of FipPose::stand.
const PoseInfo& info_of(FipPose pose) { return POSES[std::min(size_t(pose), std::size(POSES) - 1)]; }

// Returns the options for draw_fip. Poses that only the jointed figure has are replaced by the most similar other pose.
FipOptions without_joints(FipOptions options) {
    // Also replaces the progress, so that the progress of the requested pose isn't applied to a
    // different movement.
    const auto use_pose = [&options](FipPose pose, std::optional<double> progress = {}) {
        options.pose = pose;
        options.pose_progress = progress;
    };
    switch (options.pose) {
        case FipPose::eat:
        case FipPose::drink: use_pose(FipPose::crouch); break;
        case FipPose::drink_up: use_pose(FipPose::stand); break;
        // A fixed progress holds the pounce at one moment; without it, the constructor would
        // choose 0.5.
        case FipPose::leap: use_pose(FipPose::pounce, 0.3); break;
        case FipPose::tuck:
        case FipPose::hop: use_pose(FipPose::air); break;
        case FipPose::blink:
            options.blink = true;
            use_pose(FipPose::front);
            break;
        case FipPose::bump:
            options.happy = true;
            use_pose(FipPose::front);
            break;
        case FipPose::scratch: use_pose(FipPose::rear); break;
        default: break;
    }
    return options;
}

struct SquashScale {
    double x, y;
};
SquashScale squash_scale_of(const FipOptions& options) {
    // At 1 the figure is 1.25 times as wide and 0.75 times as high, and at -1 the reverse. The
    // limits keep both factors above 0, which draw() needs when it divides by y.
    const double squash = std::clamp(options.squash, -1.0, 1.0);
    return {.x = 1 + 0.25 * squash, .y = 1 - 0.25 * squash};
}

double tail_sway_rate(Trait trait) {
    switch (trait) {
        case Trait::chaotic: return 6.5;
        case Trait::sleepy:
        case Trait::sneaky: return 1.6;
        default: return 3.0;
    }
}

}  // namespace

FipOptions with_valid_numbers(FipOptions options) {
    const FipOptions defaults;
    // A number that is infinite or NaN gets the default of its own field. A new numeric option is
    // checked only if it is added to this list.
    constexpr double FipOptions::*NUMBERS[] = {
        &FipOptions::x, &FipOptions::y, &FipOptions::scale, &FipOptions::turn, &FipOptions::t, &FipOptions::walk_phase,
        &FipOptions::squash, &FipOptions::gaze, &FipOptions::wiggle, &FipOptions::mouth, &FipOptions::swipe_progress,
        &FipOptions::height, &FipOptions::tilt, &FipOptions::pupils};
    for (const auto number : NUMBERS)
        if (!std::isfinite(options.*number)) options.*number = defaults.*number;
    // Infinite progress may stay, since the constructor limits it to the range from 0 to 1. NaN
    // would pass through that limit.
    if (options.pose_progress && std::isnan(*options.pose_progress)) options.pose_progress = {};
    // A scale of 0 would flatten the transform, which fur_path has to invert.
    if (options.scale == 0) options.scale = 1;
    return options;
}

FipDrawer::FipDrawer(Ctx& ctx, const FipOptions& requested)
    : c(ctx), options(without_joints(with_valid_numbers(requested))), coat(options.look),
      look_key(fip_look_key(options.look)) {
    const PoseInfo& pose = info_of(options.pose);
    is_seated = pose.is_seated;
    is_walking = options.pose == FipPose::walk || options.pose == FipPose::skulk;
    const double default_progress = options.pose == FipPose::pounce ? 0.5 : 0;
    progress = std::clamp(options.pose_progress.value_or(default_progress), 0.0, 1.0);
    cycle_angle = TAU * progress;

    dir = options.dir < 0 ? -1 : 1;
    double turn = std::clamp(options.turn, 0.0, 1.0);
    // Has to come before the cosine is computed, so that a finished turn is drawn like a Fip that
    // isn't turning.
    if (turn == 1) {  // the turn is over, so the Fip stands still and faces the other way
        dir = -dir;
        turn = 0;
    }
    is_turning = turn > 0;
    // Falls from 1 through 0 at the middle of the turn towards -1. The sign tells which way the
    // Fip is shown, and the size how much of its side is visible.
    turn_cosine = std::cos(PI * turn);
    shown_dir = turn_cosine < 0 ? -dir : dir;
    if (is_turning) {
        // The body narrows to 0.4 of its width at mid-turn and never vanishes. The face reaches
        // its full front position earlier, at a turn of about 0.39, and keeps it until about 0.61.
        turn_width = snapped(0.4 + 0.6 * std::abs(turn_cosine), 1 / 64.);
        face_front = snapped(std::min(1.0, 1.5 * (1 - std::abs(turn_cosine))), 1 / 32.);
    }
    const bool is_mid_turn = turn > 0.3 && turn < 0.7;
    if (pose.view == View::front || is_mid_turn) front_figure = pose.front_figure;

    bob = is_walking ? -2 * std::abs(std::sin(10 * options.walk_phase)) : 0;
    width_scale = coat.build_width * turn_width;
    // The square root makes legs vary less than the body: a chunky build of 1.13 gives legs of
    // about 7.65 instead of 8.14.
    leg_width = 7.2 * std::sqrt(coat.build_width);

    tail_sway = 7 * std::sin(options.t * tail_sway_rate(look.trait));
    const bool is_sneaking = look.trait == Trait::sneaky || options.pose == FipPose::skulk;
    tail_droop = !is_seated && is_sneaking ? 14 : 0;
    tail_puffed = options.tail == FipTail::puff;
    // A puffed tail only changes the widths below, so tail_mode keeps its initial value.
    if (!tail_puffed) tail_mode = options.tail;

    struct TailWidths {
        double root, tip;
        double extra_root_if_fluffy, extra_tip_if_fluffy;
    };
    constexpr TailWidths LONG{7.5, 4.6, 3, 2.5}, PLUME{7.6, 8.6, 1.8, 1.6}, BOB{8, 7, 3, 2.5};
    constexpr TailWidths TAIL_WIDTHS[] = {LONG, PLUME, BOB};  // in the order of Tail
    const TailWidths& widths = TAIL_WIDTHS[look.tail.index()];
    // A fluffy, puffed long tail is (7.5 + 3) * 1.7 = 17.85 wide at its root.
    tail_root = (widths.root + (coat.is_fluffy ? widths.extra_root_if_fluffy : 0)) * (tail_puffed ? 1.7 : 1);
    tail_tip = (widths.tip + (coat.is_fluffy ? widths.extra_tip_if_fluffy : 0)) * (tail_puffed ? 1.9 : 1);
}

void FipDrawer::ground_shadow() {
    if (!options.shadow) return;
    const bool from_front = front_figure != FrontFigure::none;
    double radius = from_front ? FRONT_SHADOW_RADII[int(front_figure)] : info_of(options.pose).shadow_radius;
    if (radius == 0) return;
    // The shadow narrows half as much as the body: a turn_width of 0.8 leaves 0.9 of the radius.
    if (!from_front && is_turning) radius *= 0.5 + 0.5 * turn_width;
    // draw() calls this before it applies scale and direction, so both are worked in by hand here.
    const double scale = options.scale;
    const double x = from_front || is_seated ? 0 : 2 * shown_dir * scale;
    fill_oval(c, shadow_colour(0.2), {x, scale}, radius * coat.build_width * scale, 3.4 * scale);
}

void FipDrawer::draw() {
    const auto kept = c.scoped_save();
    c.translate(options.x, options.y);
    const SquashScale squash = squash_scale_of(options);
    c.scale(squash.x, squash.y);
    // Drawn before the shift by height and the tilt, so the shadow stays flat on the ground when
    // the Fip is in the air.
    ground_shadow();
    c.translate(0, -options.height / squash.y);  // the height itself isn't squashed
    // The mirroring follows later, so the direction is needed here to make a tilt lean the same
    // way relative to the face on both sides.
    if (options.tilt) c.rotate(shown_dir * options.tilt);

    const bool from_front = front_figure != FrontFigure::none;
    const bool is_lowered = options.pose == FipPose::skulk && !from_front;
    // From the front, `dir` is used because shown_dir changes sign halfway through the turn, which
    // would suddenly mirror the figure.
    c.scale((from_front ? dir : shown_dir) * options.scale, (is_lowered ? 0.8 : 1) * options.scale);
    // A front figure that sits breathes even if its pose doesn't, as when a climbing Fip turns.
    const bool breathes = info_of(options.pose).breathes || front_figure == FrontFigure::sit;
    if (breathes) c.scale(1, 1 + 0.012 * std::sin(2.2 * options.t));

    c.lineWidth = PALETTE.line_width;
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    c.strokeStyle = coat.outline;
    if (from_front) front_view();
    else if (info_of(options.pose).view == View::low) low_view();
    else side_view();
}

void draw_fip(Ctx& c, const FipOptions& options) {
    if (options.pose != FipPose::curl) return FipDrawer(c, options).draw();
    const auto kept = c.scoped_save();
    // The curled Fip bypasses the constructor of FipDrawer, so its numbers have to be repaired
    // here.
    const FipOptions valid = with_valid_numbers(options);
    const SquashScale squash = squash_scale_of(valid);
    // The height is subtracted before the squash is applied, so it needs no division as in draw().
    c.translate(valid.x, valid.y - valid.height);
    c.scale(squash.x, squash.y);
    constexpr double CURLED_SCALE = 1.25;  // makes the head as large as in the other poses
    draw_curled_fip(c, 0, 0, valid.look, valid.t, valid.dir, CURLED_SCALE * valid.scale);
}

}  // namespace tuft
