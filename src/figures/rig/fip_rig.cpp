#include "figures/rig/fip_rig.h"

#include "figures/internal/options.h"
#include "platform/clock.h"
#include "rules/motion.h"

namespace tuft {

// Returns `from`, moved toward `to` by at most max_change.
static double moved_toward(double from, double to, double max_change) {
    return from + std::clamp(to - from, -max_change, max_change);
}

void FipRig::update(const FipOptions& options, double dt) {
    const bool is_first = !motion_;
    const FipOptions next = with_valid_numbers(options);
    dt = dt > 0 ? std::min(dt, 1.0) : 0;  // also 0 if dt is NaN

    update_velocity(next, dt);
    set_options(next, dt);
    turn(dt);
    update_stances(dt);
    if (is_first) face_.begin(options_, body());
    move_bones(dt);
    face_.step(options_, body(), dt);
    const double face_side = face_.facing() < 0 ? -1 : 1;
    bones_[HEAD].angle += face_.tilt() * face_side * mirror_sign();
    move_tail(dt);
}

// Measures how fast the caller has moved the Fip since the last update.
void FipRig::update_velocity(const FipOptions& next, double dt) {
    // The largest distance in one frame, in units. If the caller moves the Fip further, it has jumped, and not walked.
    constexpr double MAX_STEP = 60;
    const bool is_first = !motion_;
    Vec2 velocity;
    if (!is_first && dt > 0)
        velocity = Vec2{next.x - options_.x, next.y - options_.y} * (1 / (next.scale * dt));
    const bool is_movement = velocity.length() * dt < MAX_STEP;  // also false if the speed is NaN
    if (!is_movement) velocity = {};
    acceleration_ = dt > 0 ? (velocity - velocity_) * (1 / dt) : Vec2{};
    velocity_ = velocity;
}

void FipRig::set_options(const FipOptions& next, double dt) {
    const bool is_first = !motion_;
    clock_ += dt;
    pose_seconds_ += dt;
    if (is_first || next.pose != options_.pose) {
        blender_.begin_transition(0.18);
        pose_seconds_ = 0;
    }
    options_ = next;
    motion_ = &motion_of(next.pose);
    if (is_first) {
        facing_ = target_facing();
        belly_up_ = motion_->belly_up;
    }
}

// ---- turning ----

double FipRig::target_facing() const {
    if (motion_->faces_viewer) return 0;
    const double dir = options_.dir < 0 ? -1 : 1;
    return dir * (1 - 2 * std::clamp(options_.turn, 0.0, 1.0));
}

void FipRig::turn(double dt) {
    facing_ = moved_toward(facing_, target_facing(), 2 * dt / FIP_TURN_SECONDS);
    front_share_ = front_share(facing_);
    const bool will_face_viewer = std::abs(target_facing()) < 0.5;
    tail_front_share_ = will_face_viewer ? std::max(tail_front_share_, front_share_)
                                         : std::min(tail_front_share_, front_share_);
}

// ---- the pose ----

double FipRig::pose_progress() const {
    const bool swipes = options_.pose == FipPose::rear || options_.pose == FipPose::scratch;
    if (swipes) return std::clamp(options_.swipe_progress, 0.0, 1.0);
    if (options_.pose_progress) return std::clamp(*options_.pose_progress, 0.0, 1.0);
    const double progress = pose_seconds_ / motion_->length;
    return motion_->loops ? fraction(progress) : std::min(progress, 1.0);
}

void FipRig::update_stances(double dt) {
    const double progress = pose_progress();
    side_stance_ = is_walking() ? stride(dt) : motion_->from_side(progress);
    front_stance_ = motion_->from_front(progress);

    if (options_.uses_far_paw) std::swap(side_stance_.forepaw, side_stance_.far_forepaw);
    if (options_.wiggle > 0) {
        const double wiggle = options_.wiggle * std::sin(16 * options_.t);
        for (BonePose* bone : {&side_stance_.rump, &side_stance_.thigh, &side_stance_.tail, &front_stance_.thigh,
                               &front_stance_.far_thigh})
            bone->x += 1.4 * wiggle;
        side_stance_.rump.angle += 3 * wiggle;
    }

    BodyPose pose = side_stance_.local_pose();
    if (front_share_ > 0) pose = lerp(pose, front_stance_.local_pose(), front_share_);
    blender_.step(pose, dt);
}

// Returns the stance of a Fip that walks, skulks or gallops. The strides match the speed at which the caller moves the
// Fip, so that paws on the floor don't slide. If the caller doesn't move the Fip, it walks on the spot at NORMAL_SPEED.
Stance FipRig::stride(double dt) {
    constexpr double NORMAL_SPEED = 175, MIN_SPEED = 8, GALLOP_SPEED = 290;  // units a second
    constexpr double REACH = 19;           // how far the Fip moves while one paw stays on the floor, in units
    constexpr double SMOOTH_SECONDS = 0.1;
    const double actual_speed = velocity_.length();
    const bool is_moving = actual_speed > MIN_SPEED;
    const double speed = is_moving ? actual_speed : NORMAL_SPEED;
    gait_.speed += (speed - gait_.speed) * (pose_seconds_ > 0 ? 1 - std::exp(-dt / SMOOTH_SECONDS) : 1);

    // A faster Fip makes longer strides, and each paw is on the floor for a smaller share of them.
    const double stride_length = 30 + 0.15 * gait_.speed;
    const Footfall footfall = {.reach = REACH, .floor_share = std::min(0.65, REACH / stride_length)};
    gait_.progress += dt * gait_.speed / stride_length;

    const bool skulks = options_.pose == FipPose::skulk;
    const double min_gallop_speed = gait_.gallops ? 0.9 * GALLOP_SPEED : GALLOP_SPEED;
    const bool gallops = !skulks && gait_.speed > min_gallop_speed;
    if (gallops != gait_.gallops) blender_.begin_transition(0.15);
    gait_.gallops = gallops;
    if (gallops) return galloping(gait_.progress, footfall);
    const double direction_y = is_moving ? velocity_.y / actual_speed : 0;
    return walking(gait_.progress, footfall, {.skulks = skulks, .direction_y = direction_y});
}

// ---- small movements on top of the pose ----

void FipRig::move_bones(double dt) {
    bones_ = to_figure_pose(FIP_SKELETON, with_body_sway(blender_.pose(), dt));
    if (options_.look.trait == Trait::curious && motion_->may_tilt_head)
        bones_[HEAD].angle += 0.12 + 0.08 * std::sin(0.8 * clock_);  // tilts the head
    bones_[HEAD].angle -= 0.22 * std::clamp(options_.mouth, 0.0, 1.0);
    belly_up_ = moved_toward(belly_up_, motion_->belly_up, dt / 0.12);
}

// Adds small movements to a local pose. The Fip breathes, its head and chest lag behind when the body accelerates, and
// paws that move sideways are lifted.
BodyPose FipRig::with_body_sway(BodyPose pose, double dt) {
    constexpr SpringTuning BODY{.stiffness = 260, .damping = 16}, SQUASH{.stiffness = 340, .damping = 15};
    constexpr double MAX_HEAD_OFFSET = 4;
    chest_angle_.step(0, BODY, dt, -0.002 * acceleration_.x * mirror_sign());
    head_offset_x_.step(0, BODY, dt, -0.3 * acceleration_.x * mirror_sign());
    head_offset_y_.step(0, BODY, dt, -0.3 * acceleration_.y);
    squash_.step(0, SQUASH, dt);
    pose[CHEST].angle += chest_angle_.value;
    pose[HEAD].x += std::clamp(head_offset_x_.value, -MAX_HEAD_OFFSET, MAX_HEAD_OFFSET);
    pose[HEAD].y += std::clamp(head_offset_y_.value, -MAX_HEAD_OFFSET, MAX_HEAD_OFFSET);

    if (motion_->breathes) {
        const bool is_asleep = options_.pose == FipPose::curl;  // a sleeping Fip breathes more slowly and deeply
        const double breath = is_asleep ? 0.035 * std::sin(1.6 * clock_) : 0.02 * std::sin(2.2 * clock_);
        pose[RUMP].scale_y *= 1 + 0.6 * breath;
        pose[CHEST].scale_y *= 1 + breath;
    }

    if (is_walking()) return pose;  // walking() and galloping() have already lifted the paws
    for (const size_t paw : {HIND_PAW, FAR_HIND_PAW, FOREPAW, FAR_FOREPAW}) {
        const double sideways_speed = std::abs(blender_.speed()[paw].x);
        pose[paw].y -= std::min(4.0, 0.03 * sideways_speed);
    }
    return pose;
}

FipFace::Body FipRig::body() const {
    std::optional<Vec2> gaze_target;
    if (gaze && std::isfinite(gaze->x + gaze->y)) gaze_target = (*gaze - head()) * (1 / options_.scale);
    return {.stance = visible_stance(), .facing = facing_, .target_facing = target_facing(),
            .gaze_target = gaze_target, .is_walking = is_walking(), .is_seated = motion_->is_seated,
            .may_glance = motion_->breathes && options_.eyes == FipEyes::by_pose, .acceleration_y = acceleration_.y};
}

// ---- the tail ----

void FipRig::move_tail(double dt) {
    TailTarget target;
    target.shape = tail_curve();
    target.width_scale = lerp(1 - front_share_, 1, tail_front_share_);
    target.root = {bones_[TAIL].x * target.width_scale, bones_[TAIL].y};
    target.acceleration = {acceleration_.x * mirror_sign(), acceleration_.y};
    const bool is_on_floor = motion_->shadow_half_width > 0 && tail_mode() != FipTail::hang;
    // The joints are in the middle of the tail. So those of a thick tail must stay higher above the floor.
    if (is_on_floor) target.floor_y = options_.look.tail == Tail::plume ? -4.5 : -1.5;
    target.sway = tail_sway();
    tail_.step(target, dt);
}

Curve FipRig::tail_curve() const {
    // A sneaky Fip keeps its tail low in poses in which others raise it, except when it sits.
    constexpr Curve SNEAKY = {0, 0, -12, 6, -23, -8, -22, -17};
    const FipTail mode = tail_mode();
    Curve side = mode == FipTail::by_pose ? side_stance_.tail_curve : tail_shape(mode);
    const bool is_raised = side.end.y < SNEAKY.end.y;
    if (options_.look.trait == Trait::sneaky && mode == FipTail::by_pose && !motion_->is_seated && is_raised)
        side = SNEAKY;

    const Curve& front = front_stance_.tail_curve;
    const double length = options_.look.tail == Tail::bob ? 0.42 : 1;
    const auto between = [&](Vec2 a, Vec2 b) { return (a + (b - a) * tail_front_share_) * length; };
    return {{}, between(side.c1, front.c1), between(side.c2, front.c2), between(side.end, front.end)};
}

// Returns by which angle the tip of the tail is turned at the moment, in radians. The tail always sways a little, and
// swishes now and then.
double FipRig::tail_sway() {
    constexpr double SWISH_SECONDS = 1.3, SWISH_INTERVAL = 2.3;
    if (clock_ > next_swish_) {
        next_swish_ = clock_ + SWISH_INTERVAL;
        if (system_random() < 0.3 && !is_walking()) swish_start_ = clock_;
    }

    const Trait trait = options_.look.trait;
    const bool is_slow = trait == Trait::sleepy || trait == Trait::sneaky;
    double sway = 0.16 * std::sin((is_slow ? 1.6 : 2.4) * clock_);
    const double swish = (clock_ - swish_start_) / SWISH_SECONDS;
    if (swish < 1) sway += 0.6 * std::sin(TAU * swish) * std::sin(PI * swish);
    if (trait == Trait::chaotic) sway += 0.3 * std::sin(6.5 * clock_);

    const FipTail mode = tail_mode();
    if (mode == FipTail::swish) sway += 0.6 * std::sin(4.8 * clock_);
    if (mode == FipTail::flick || mode == FipTail::lowflick)
        sway += 0.5 * std::sin(11 * clock_) * std::max(0.0, std::sin(2.1 * clock_));
    return sway;
}

// ---- drawing ----

Vec2 FipRig::head() const {
    const BonePose& head = bones_[HEAD];
    return {options_.x + mirror_sign() * head.x * options_.scale,
            options_.y - options_.height + head.y * options_.scale};
}

void FipRig::draw_shadow(Ctx& c) const {
    if (!options_.shadow || motion_->shadow_half_width <= 0) return;
    constexpr double FRONT_HALF_WIDTH = 18, MAX_HEIGHT = 60;
    // The higher the Fip jumps, the smaller and fainter its shadow is.
    const double strength = 1 - 0.45 * std::clamp(options_.height / (MAX_HEIGHT * options_.scale), 0.0, 1.0);
    const double size = options_.scale * strength;
    const double half_width = lerp(motion_->shadow_half_width, FRONT_HALF_WIDTH, front_share_);
    fill_oval(c, shadow_colour(0.2 * strength), {0, options_.scale}, half_width * size, 3.4 * size);
}

void FipRig::draw(Ctx& c) {
    if (!motion_) return;
    const double pixels_per_unit = c.device_transform().scale_factor() * options_.scale;
    if (!has_look(options_.look) || !skin_->fits(pixels_per_unit))
        skin_ = std::make_unique<FipSkin>(c, options_.look, pixels_per_unit);

    const auto kept = c.scoped_save();
    c.translate(options_.x, options_.y);
    draw_shadow(c);
    const double squash = std::clamp(options_.squash + squash_.value, -1.0, 1.0);
    c.translate(0, -options_.height);
    c.scale(1 + 0.25 * squash, 1 - 0.25 * squash);
    c.rotate(mirror_sign() * options_.tilt);
    c.scale(mirror_sign() * options_.scale, options_.scale);
    if (options_.pose == FipPose::peek) c.scissor({-100, -200, 200, 200.2});  // hides the body below the edge
    skin_->draw(c, {.bones = bones_, .front_share = front_share_, .belly_up = belly_up_, .tail = tail_.joints(),
                    .tail_thickness = options_.tail == FipTail::puff ? 1.7 : 1,
                    .tail_wrapped = visible_stance().tail_wrapped, .paw_over_head = motion_->paw_over_head,
                    .face = face_, .looks_back = face_.facing() * mirror_sign() < 0});
}

void FipRig::draw_paws(Ctx& c) {
    if (options_.pose != FipPose::peek || !options_.shows_paws) return;
    // The paws slip off the edge while the head sinks. They are gone when FipOptions::height reaches this value.
    constexpr double HIDDEN_HEIGHT = -14;
    const double visible_share = 1 - std::clamp(options_.height / (HIDDEN_HEIGHT * options_.scale), 0.0, 1.0);
    if (visible_share == 0) return;
    const auto kept = c.scoped_save();
    c.translate(options_.x, options_.y);
    c.scale(options_.scale, options_.scale * visible_share);
    draw_cached(c, hash_of("hanging paws", fip_look_key(options_.look)), [&] {
        c.lineWidth = PALETTE.line_width;
        for (const double x : {-9.5, 9.5}) hanging_paw(c, Coat(options_.look), x);
    });
}

}  // namespace tuft
