#include "figures/rig/fip_rig.h"

#include "figures/internal/options.h"
#include "platform/clock.h"
#include "rules/motion.h"

namespace tuft {

static double toward(double from, double to, double most) { return from + std::clamp(to - from, -most, most); }

void FipRig::update(const FipOptions& now, double dt) {
    dt = dt > 0 ? std::min(dt, 1.0) : 0;
    const bool fresh = !motion_;
    feel(with_valid_numbers(now), dt);
    turn(dt);
    hold(dt);
    if (fresh) face_.begin(now_, body());
    settle(dt);
    face_.step(now_, body(), dt);
    bones_[HEAD].angle += face_.tilt() * (face_.facing() < 0 ? -1 : 1) * side();
    carry_tail(dt);
}

// What is asked of it now, and how its body is moved by that.
void FipRig::feel(const FipOptions& now, double dt) {
    constexpr double FARTHEST = 60;  // units in a frame: who goes farther was put elsewhere
    const bool fresh = !motion_;
    Vec2 way;
    if (!fresh && dt > 0) way = Vec2{now.x - now_.x, now.y - now_.y} * (1 / (now.scale * dt));
    if (!(way.length() * dt < FARTHEST)) way = {};
    push_ = dt > 0 ? (way - way_) * (1 / dt) : Vec2{};
    way_ = way;

    clock_ += dt;
    since_ += dt;
    if (fresh || now.pose != now_.pose) {
        blender_.begin_transition(0.18);
        since_ = 0;
    }
    now_ = now;
    motion_ = &motion_of(now.pose);
    if (fresh) facing_ = goes(), belly_up_ = motion_->belly_up;
}

// ---- where it faces

double FipRig::goes() const { return motion_->faces_viewer ? 0 : (now_.dir < 0 ? -1 : 1) * (1 - 2 * std::clamp(now_.turn, 0.0, 1.0)); }

void FipRig::turn(double dt) {
    facing_ = toward(facing_, goes(), 2 * dt / FIP_TURN_SECONDS);
    front_ = front_share(facing_);
    stays_ = std::abs(goes()) < 0.5 ? std::max(stays_, front_) : std::min(stays_, front_);
}

// ---- how it holds itself

void FipRig::hold(double dt) {
    double u = since_ / motion_->length;
    if (now_.pose == FipPose::rear || now_.pose == FipPose::scratch) u = std::clamp(now_.swipe_progress, 0.0, 1.0);
    else if (now_.pose_progress) u = std::clamp(*now_.pose_progress, 0.0, 1.0);
    else u = motion_->loops ? fraction(u) : std::min(u, 1.0);
    from_side_ = walks() ? stride(dt) : motion_->from_side(u);
    from_front_ = motion_->from_front(u);

    if (now_.uses_far_paw) std::swap(from_side_.forepaw, from_side_.far_forepaw);
    if (now_.wiggle > 0) {
        const double wiggle = now_.wiggle * std::sin(16 * now_.t);
        for (BonePose* bone : {&from_side_.rump, &from_side_.thigh, &from_side_.tail, &from_front_.thigh, &from_front_.far_thigh}) bone->x += 1.4 * wiggle;
        from_side_.rump.angle += 3 * wiggle;
    }
    blender_.step(front_ > 0 ? mixed(from_side_.bones(), from_front_.bones(), front_) : from_side_.bones(), dt);
}

// The paws go by the way that it really makes, so that they stay where they stand. Who walks on the spot does it at a usual pace.
Stance FipRig::stride(double dt) {
    constexpr double USUAL = 175, SLOWEST = 8, BOUNDS = 290, REACH = 19;  // units a second, and units
    const double speed = way_.length(), pace = speed > SLOWEST ? speed : USUAL;
    gait_.pace += (pace - gait_.pace) * (since_ > 0 ? 1 - std::exp(-dt / 0.1) : 1);
    // The faster it goes, the longer are its strides, and the shorter it stands on a paw.
    const double length = 30 + 0.15 * gait_.pace, on_floor = std::min(0.65, REACH / length);
    gait_.phase += dt * gait_.pace / length;

    const bool low = now_.pose == FipPose::skulk, bounds = !low && gait_.pace > (gait_.bounds ? 0.9 : 1) * BOUNDS;
    if (bounds != gait_.bounds) blender_.begin_transition(0.15);
    gait_.bounds = bounds;
    return bounds ? bounding(gait_.phase, REACH, on_floor) : walking(gait_.phase, REACH, on_floor, low, speed > SLOWEST ? way_.y / speed : 0);
}

// What a body does by itself: it breathes, gives way when it is pushed, and lifts the paws that it sets down elsewhere.
void FipRig::settle(double dt) {
    BodyPose pose = blender_.pose();
    lean_.step(0, 260, 16, dt, -0.002 * push_.x * side());
    nod_x_.step(0, 260, 16, dt, -0.3 * push_.x * side());
    nod_y_.step(0, 260, 16, dt, -0.3 * push_.y);
    squash_.step(0, 340, 15, dt);
    pose[CHEST].angle += lean_.value;
    pose[HEAD].x += std::clamp(nod_x_.value, -4.0, 4.0);
    pose[HEAD].y += std::clamp(nod_y_.value, -4.0, 4.0);
    if (motion_->breathes) {
        const double breath = now_.pose == FipPose::curl ? 0.035 * std::sin(1.6 * clock_) : 0.02 * std::sin(2.2 * clock_);
        pose[RUMP].scale_y *= 1 + 0.6 * breath;
        pose[CHEST].scale_y *= 1 + breath;
    }
    if (!walks())
        for (const size_t paw : {HIND_PAW, FAR_HIND_PAW, FOREPAW, FAR_FOREPAW}) pose[paw].y -= std::min(4.0, 0.03 * std::abs(blender_.speed()[paw].x));
    bones_ = to_figure_pose(FIP_SKELETON, pose);
    if (now_.look.trait == Trait::curious && motion_->holds_head_up)
        bones_[HEAD].angle += 0.12 + 0.08 * std::sin(0.8 * clock_);
    bones_[HEAD].angle -= 0.22 * std::clamp(now_.mouth, 0.0, 1.0);
    belly_up_ = toward(belly_up_, motion_->belly_up, dt / 0.12);
}

FipFace::Body FipRig::body() const {
    std::optional<Vec2> seen;
    if (gaze && std::isfinite(gaze->x + gaze->y)) seen = (*gaze - head()) * (1 / now_.scale);
    return {shown(), facing_, goes(), seen, walks(), motion_->is_seated, motion_->breathes && now_.eyes == FipEyes::by_pose, push_.y};
}

// ---- its tail

void FipRig::carry_tail(double dt) {
    const Trait trait = now_.look.trait;
    const FipTail mode = now_.tail != FipTail::by_pose ? now_.tail : motion_->tail;
    Curve shape = mode == FipTail::by_pose ? from_side_.tail_curve : tail_shape(mode);
    const Curve front = from_front_.tail_curve;
    // On its feet a sneaky one keeps it low where others hold it up.
    constexpr Curve LOW = {0, 0, -12, 6, -23, -8, -22, -17};
    if (trait == Trait::sneaky && mode == FipTail::by_pose && !motion_->is_seated && shape.end.y < LOW.end.y) shape = LOW;
    const double length = now_.look.tail == Tail::bob ? 0.42 : 1;
    const auto both = [&](Vec2 a, Vec2 b) { return (a + (b - a) * stays_) * length; };
    TailTarget wish;
    wish.shape = {{}, both(shape.c1, front.c1), both(shape.c2, front.c2), both(shape.end, front.end)};
    wish.width_scale = lerp(1 - front_, 1, stays_);
    wish.root = {bones_[TAIL].x * wish.width_scale, bones_[TAIL].y};
    wish.acceleration = {push_.x * side(), push_.y};
    if (mode != FipTail::hang && motion_->shadow_half_width > 0) wish.floor_y = now_.look.tail == Tail::plume ? -4.5 : -1.5;  // of its middle: it is thick

    // It sways all the time, and now and then it swishes.
    constexpr double SWISH = 1.3, EVERY = 2.3;
    if (clock_ > swish_at_) {
        swish_at_ = clock_ + EVERY;
        if (system_random() < 0.3 && !walks()) swished_at_ = clock_;
    }
    wish.sway = 0.16 * std::sin((trait == Trait::sleepy || trait == Trait::sneaky ? 1.6 : 2.4) * clock_);
    if (const double u = (clock_ - swished_at_) / SWISH; u < 1) wish.sway += 0.6 * std::sin(TAU * u) * std::sin(PI * u);
    if (trait == Trait::chaotic) wish.sway += 0.3 * std::sin(6.5 * clock_);
    if (mode == FipTail::swish) wish.sway += 0.6 * std::sin(4.8 * clock_);
    if (mode == FipTail::flick || mode == FipTail::lowflick) wish.sway += 0.5 * std::sin(11 * clock_) * std::max(0.0, std::sin(2.1 * clock_));
    tail_.step(wish, dt);
}

// ---- how it shows

Vec2 FipRig::head() const { return {now_.x + side() * bones_[HEAD].x * now_.scale, now_.y - now_.height + bones_[HEAD].y * now_.scale}; }

void FipRig::draw(Ctx& c) {
    if (!motion_) return;
    // A new look is painted, and one that is seen from much nearer.
    const double fine = c.device_transform().scale_factor() * now_.scale;
    if (!has_look(now_.look) || !skin_->fits(fine)) skin_ = std::make_unique<FipSkin>(c, now_.look, fine);

    auto kept = c.scoped_save();
    c.translate(now_.x, now_.y);
    if (now_.shadow && motion_->shadow_half_width > 0) {
        const double near = 1 - 0.45 * std::clamp(now_.height / (60 * now_.scale), 0.0, 1.0), size = now_.scale * near;
        fill_oval(c, shadow_colour(0.2 * near), {0, now_.scale}, lerp(motion_->shadow_half_width, 18, front_) * size, 3.4 * size);
    }
    const double q = std::clamp(now_.squash + squash_.value, -1.0, 1.0);
    c.translate(0, -now_.height);
    c.scale(1 + 0.25 * q, 1 - 0.25 * q);
    c.rotate(side() * now_.tilt);
    c.scale(side() * now_.scale, now_.scale);
    if (now_.pose == FipPose::peek) c.scissor({-100, -200, 200, 200.2});  // it is behind an edge
    skin_->draw(c, {.bones = bones_, .front_share = front_, .belly_up = belly_up_, .tail = tail_.joints(), .tail_thickness = now_.tail == FipTail::puff ? 1.7 : 1,
                    .tail_wrapped = shown().tail_wrapped, .paw_over_head = motion_->paw_over_head, .face = face_, .looks_back = face_.facing() * side() < 0});
}

void FipRig::draw_paws(Ctx& c) {
    if (now_.pose != FipPose::peek || !now_.shows_paws) return;
    constexpr double DUCKED = -14;  // then they have slipped off
    const double on = 1 - std::clamp(now_.height / (DUCKED * now_.scale), 0.0, 1.0);
    if (on == 0) return;
    auto kept = c.scoped_save();
    c.translate(now_.x, now_.y);
    c.scale(now_.scale, now_.scale * on);
    draw_cached(c, hash_of("hanging paws", fip_look_key(now_.look)), [&] {
        c.lineWidth = PALETTE.line_width;
        for (const double x : {-9.5, 9.5}) hanging_paw(c, Coat(now_.look), x);
    });
}

}  // namespace tuft
