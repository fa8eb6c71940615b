#include "figures/fip.h"

#include "figures/internal/fip_drawer.h"
#include "figures/internal/options.h"

namespace tuft {

namespace {

enum class View : uint8_t { side, low, front };

struct PoseFacts {
    View view;
    bool seated;
    FrontFigure figure;  // shown in the middle of a turn
    double shadow;       // half the width of the shadow on the ground; 0: none
    bool breathes;
};

using enum FrontFigure;
constexpr PoseFacts FACTS[] = {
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
constexpr double FRONT_SHADOW[] = {0, 16, 17, 20, 21, 20};

const PoseFacts& facts(FipPose pose) { return FACTS[std::min(size_t(pose), std::size(FACTS) - 1)]; }

// The live drawing's nearest to what only the jointed Fip does.
FipOptions live(FipOptions o) {
    const auto as = [&o](FipPose pose, std::optional<double> k = {}) { o.pose = pose, o.pose_progress = k; };
    switch (o.pose) {
        case FipPose::eat:
        case FipPose::drink: as(FipPose::crouch); break;
        case FipPose::drink_up: as(FipPose::stand); break;
        case FipPose::leap: as(FipPose::pounce, 0.3); break;
        case FipPose::tuck:
        case FipPose::hop: as(FipPose::air); break;
        case FipPose::blink:
            o.blink = true;
            as(FipPose::front);
            break;
        case FipPose::bump:
            o.happy = true;
            as(FipPose::front);
            break;
        case FipPose::scratch: as(FipPose::rear); break;
        default: break;
    }
    return o;
}

}  // namespace

FipOptions with_valid_numbers(FipOptions o) {
    const FipOptions plain;
    constexpr double FipOptions::*NUMBERS[] = {
        &FipOptions::x, &FipOptions::y, &FipOptions::scale, &FipOptions::turn, &FipOptions::t, &FipOptions::walk_phase, &FipOptions::squash,
        &FipOptions::gaze, &FipOptions::wiggle, &FipOptions::mouth, &FipOptions::swipe_progress, &FipOptions::height, &FipOptions::tilt,
        &FipOptions::pupils};
    for (const auto value : NUMBERS)
        if (!std::isfinite(o.*value)) o.*value = plain.*value;
    if (o.pose_progress && std::isnan(*o.pose_progress)) o.pose_progress = {};
    if (o.scale == 0) o.scale = 1;
    return o;
}

FipDrawer::FipDrawer(Ctx& ctx, const FipOptions& wanted)
    : c(ctx), options(live(with_valid_numbers(wanted))), coat(options.look), look_key(fip_look_key(options.look)) {
    const PoseFacts& pose = facts(options.pose);
    seated = pose.seated;
    walking = options.pose == FipPose::walk || options.pose == FipPose::skulk;
    progress = std::clamp(options.pose_progress.value_or(options.pose == FipPose::pounce ? 0.5 : 0), 0.0, 1.0);
    cycle_angle = TAU * progress;

    dir = options.dir < 0 ? -1 : 1;
    double turn = std::clamp(options.turn, 0.0, 1.0);
    if (turn == 1) {
        dir = -dir;
        turn = 0;
    }
    turning = turn > 0;
    turn_cosine = std::cos(PI * turn);
    shown_dir = turn_cosine < 0 ? -dir : dir;
    if (turning) {
        turn_width = snapped(0.4 + 0.6 * std::abs(turn_cosine), 1 / 64.);
        face_front = snapped(std::min(1.0, 1.5 * (1 - std::abs(turn_cosine))), 1 / 32.);
    }
    if (pose.view == View::front || (turn > 0.3 && turn < 0.7)) front_figure = pose.figure;

    bob = walking ? -2 * std::abs(std::sin(10 * options.walk_phase)) : 0;
    const bool slow = look.trait == Trait::sleepy || look.trait == Trait::sneaky;
    tail_sway = 7 * std::sin(options.t * (look.trait == Trait::chaotic ? 6.5 : slow ? 1.6 : 3.0));
    tail_droop = !seated && (look.trait == Trait::sneaky || options.pose == FipPose::skulk) ? 14 : 0;

    struct Widths { double root, tip, fluff_root, fluff_tip; };
    constexpr Widths WIDTHS[] = {{7.5, 4.6, 3, 2.5}, {7.6, 8.6, 1.8, 1.6}, {8, 7, 3, 2.5}};  // long, plume, bob
    const Widths& w = WIDTHS[look.tail.index()];
    tail_puffed = options.tail == FipTail::puff;
    if (!tail_puffed) tail_mode = options.tail;
    tail_root = (w.root + (coat.fluffy ? w.fluff_root : 0)) * (tail_puffed ? 1.7 : 1);
    tail_tip = (w.tip + (coat.fluffy ? w.fluff_tip : 0)) * (tail_puffed ? 1.9 : 1);

    width_scale = coat.build_width * turn_width;
    leg_width = 7.2 * std::sqrt(coat.build_width);
}

void FipDrawer::ground_shadow() {
    const double s = options.scale;
    double half = front_figure != FrontFigure::none ? FRONT_SHADOW[int(front_figure)] : facts(options.pose).shadow;
    if (!options.shadow || half == 0) return;
    if (front_figure == FrontFigure::none && turning) half *= 0.5 + 0.5 * turn_width;
    fill_oval(c, shadow_colour(0.2), {front_figure == FrontFigure::none && !seated ? 2 * shown_dir * s : 0, s}, half * coat.build_width * s, 3.4 * s);
}

void FipDrawer::draw() {
    auto kept = c.scoped_save();
    c.translate(options.x, options.y);
    const double q = std::clamp(options.squash, -1.0, 1.0);
    c.scale(1 + 0.25 * q, 1 - 0.25 * q);
    ground_shadow();
    c.translate(0, -options.height / (1 - 0.25 * q));
    if (options.tilt) c.rotate(shown_dir * options.tilt);

    const bool front = front_figure != FrontFigure::none;
    c.scale((front ? dir : shown_dir) * options.scale, (options.pose == FipPose::skulk && !front ? 0.8 : 1) * options.scale);
    if (facts(options.pose).breathes || front_figure == FrontFigure::sit) c.scale(1, 1 + 0.012 * std::sin(2.2 * options.t));
    c.lineWidth = PALETTE.line_width;
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    c.strokeStyle = coat.outline;
    if (front) front_view();
    else if (facts(options.pose).view == View::low) low_view();
    else side_view();
}

void draw_fip(Ctx& c, const FipOptions& o) {
    if (o.pose != FipPose::curl) return FipDrawer(c, o).draw();
    auto kept = c.scoped_save();
    const FipOptions s = with_valid_numbers(o);
    const double q = std::clamp(s.squash, -1.0, 1.0);
    c.translate(s.x, s.y - s.height);
    c.scale(1 + 0.25 * q, 1 - 0.25 * q);
    draw_curled_fip(c, 0, 0, s.look, s.t, s.dir, 1.25 * s.scale);
}

}  // namespace tuft
