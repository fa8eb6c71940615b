// Draws the Fip when it lies, leaps or climbs. All these poses use the body of the standing Fip, but move, turn and
// stretch it. There is a function for each pose, which returns the positions of all body parts as a LowPose. low_view()
// draws them.
#include "figures/internal/fip_drawer.h"

namespace tuft {

void FipDrawer::low_view() {
    const LowPose pose = low_pose();
    const LowBody& body = pose.body;
    const auto draw_on_body = [&](uint64_t key, FunctionRef<void()> paint) {
        const auto kept = c.scoped_save();
        move_to_body(body);
        draw_cached_part(key, paint);
    };
    if (!pose.tail_in_front) tail(pose.tail);
    if (pose.far_hind) low_leg(body, *pose.far_hind, BodySide::far);
    if (pose.far_fore) low_leg(body, *pose.far_fore, BodySide::far);
    draw_on_body(hash_of("low body", turn_width), [&] { standing_body(body.belly_up); });
    if (pose.near_hind) low_leg(body, *pose.near_hind, BodySide::near);
    draw_on_body(hash_of("low haunch", turn_width), [&] { standing_thigh(body.belly_up); });
    if (pose.tail_in_front) tail(pose.tail);
    if (pose.near_fore && !pose.near_fore_over_head) low_leg(body, *pose.near_fore, BodySide::near);
    head(pose.head_at, pose.head);
    if (pose.near_fore && pose.near_fore_over_head) low_leg(body, *pose.near_fore, BodySide::near);
}

// ---- the poses ----

FipDrawer::LowPose FipDrawer::low_pose() const {
    switch (options.pose) {
        case FipPose::crouch: return crouching();
        case FipPose::pounce: return pouncing();
        case FipPose::stretch: return stretching();
        case FipPose::loaf: return loafing();
        case FipPose::roll: return rolling();
        case FipPose::climb: return climbing();
        default: return lying();
    }
}

FipDrawer::LowPose FipDrawer::crouching() const {
    const double wiggle = std::sin(16 * options.t) * options.wiggle;
    const LowBody body{.at = {-2 + 1.4 * wiggle, -12.5}, .angle = 0.3 + 0.05 * wiggle, .scale_y = 0.8};
    return {.body = body,
            .tail = low_tail(body, FipTail::lowflick, -0.12),
            .far_hind = {{.joint = {-16, 6}, .angle = -0.7}},
            .near_hind = {{.joint = {-13, 7}, .angle = -0.55}},
            .far_fore = {{.joint = {12, 8}, .angle = -1.5, .length = 16}},
            .near_fore = {{.joint = {15, 9}, .angle = -1.52, .length = 17}},
            .head_at = on_body(body, {17, -6}) + Vec2{2, -7},
            .head = {.tilt = 0.04, .ears = FipEars::forward, .eyes = FipEyes::focus}};
}

// Returns the pose of a jump: the Fip takes off with its nose up, stretches in the air, and lands with its nose down.
FipDrawer::LowPose FipDrawer::pouncing() const {
    const LowBody body{.at = {0, between_keys(-21, -25, -19)},
                       .angle = between_keys(-0.5, 0, 0.3),
                       .scale_x = between_keys(1.04, 1.18, 1),
                       .scale_y = between_keys(0.92, 0.84, 0.94)};
    const double head_tilt = 0.5 * body.angle + between_keys(-0.15, 0.04, 0.12);
    return {.body = body,
            .tail = low_tail(body, FipTail::stream, 0.7 * body.angle),
            .far_hind = {{.joint = {-15, 5},
                          .angle = between_keys(0.5, 1.65, -0.7),
                          .length = between_keys(14, 15, 9)}},
            .near_hind = {{.joint = {-12, 6},
                           .angle = between_keys(0.35, 1.55, -0.55),
                           .length = between_keys(15, 15, 9)}},
            .far_fore = {{.joint = {13, 5},
                          .angle = between_keys(-2.35, -1.5, -0.18),
                          .length = between_keys(12, 22, 13)}},
            .near_fore = {{.joint = {16, 6},
                           .angle = between_keys(-2.6, -1.6, -0.38),
                           .length = between_keys(13, 23, 14)}},
            .head_at = on_body(body, {between_keys(19, 12, 19), -10}) + Vec2{2, -between_keys(4, 8, 4)},
            .head = {.tilt = head_tilt, .ears = FipEars::forward, .eyes = FipEyes::wide}};
}

// Returns the pose of a Fip that slides its forelegs forward until its chest is near the ground, and then yawns.
FipDrawer::LowPose FipDrawer::stretching() const {
    const double bow = progress;  // how far the chest is lowered, 0 to 1
    const LowBody body{
        .at = {2 * bow, -16 + 3 * bow}, .angle = 0.4 * bow, .scale_x = 1 + 0.08 * bow, .scale_y = 1 - 0.08 * bow};
    HeadPose head{.tilt = 0.12 * bow, .mouth = std::max(0.0, 4 * (bow - 0.8))};
    if (bow > 0.5) head.ears = FipEars::flat;
    if (bow > 0.3) head.eyes = FipEyes::half_closed;
    if (bow > 0.65) head.eyes = FipEyes::closed;
    return {.body = body,
            .tail = low_tail(body, FipTail::up, 0.2 * bow),
            .far_hind = {{.joint = {-16, 5}, .angle = 0.12 * bow}},
            .near_hind = {{.joint = {-13, 6}, .angle = 0.08 * bow}},
            .far_fore = {{.joint = {12, 5}, .angle = -1.47 * bow, .max_length = 20}},
            .near_fore = {{.joint = {15, 6}, .angle = -1.5 * bow, .max_length = 21}},
            .head_at = on_body(body, {18, -8}) + Vec2{3 - 5 * bow, -4 - 6 * bow},
            .head = head};
}

// Returns the pose of a Fip that lies with its legs hidden under the body and its tail around its front.
FipDrawer::LowPose FipDrawer::loafing() const {
    const LowBody body{.at = {-1, -12}, .scale_x = 0.96, .scale_y = 1.02};
    LowPose pose{.body = body,
                 .head_at = on_body(body, {18, -7}) + Vec2{2, -4},
                 .head = {.eyes = FipEyes::half_closed}};
    if (tail_mode != FipTail::by_pose) {
        pose.tail = tail_at(on_body(body, {-20, 3}), tail_mode);
        return pose;
    }
    pose.tail_in_front = true;
    switch (look.tail) {
        case Tail::bob: pose.tail = {-21, -5, -24, -1, -21, 1, -17, 0}; break;
        case Tail::plume: pose.tail = {-21, -10.5, -16, -1.5, 2, -2, 13, -5.5}; break;
        case Tail::long_tail: pose.tail = {-21, -6, -16, 3, 2, 2.5, 13, -1}; break;
    }
    for (Vec2* point : {&pose.tail.start, &pose.tail.c1, &pose.tail.c2, &pose.tail.end}) point->x = scaled_x(point->x);
    return pose;
}

// Returns the pose of a Fip that lies on its back and paddles with all four legs.
FipDrawer::LowPose FipDrawer::rolling() const {
    const double rock = std::sin(cycle_angle), paddle = std::sin(2 * cycle_angle);
    const LowBody body{.at = {0, -11}, .angle = 0.06 * rock, .scale_y = 0.9, .belly_up = true};
    return {.body = body,
            .tail = low_tail(body, FipTail::ground, 0, {-20, 1}),
            .far_hind = {{.joint = {-16, 6}, .angle = -2.9 + 0.25 * paddle, .length = 10}},
            .near_hind = {{.joint = {-12, 7}, .angle = -2.7 - 0.25 * paddle, .length = 11}},
            .far_fore = {{.joint = {11, 6}, .angle = 2.95 - 0.2 * paddle, .length = 9}},
            .near_fore = {{.joint = {14, 7}, .angle = 2.7 + 0.2 * paddle, .length = 10}},
            .head_at = on_body(body, {20, 2}) + Vec2{5, -3},
            .head = {.tilt = 1.95 + 0.12 * rock}};
}

// Returns the pose of a Fip that climbs a wall, reaching up with one foreleg after the other.
FipDrawer::LowPose FipDrawer::climbing() const {
    const double reach = std::sin(cycle_angle);
    const LowBody body{.at = {0, -28}, .angle = -1.42, .scale_y = 0.9};
    return {.body = body,
            .tail = low_tail(body, FipTail::hang),
            .far_hind = {{.joint = {-16, 6}, .angle = -0.35, .length = 10 + 3 * reach}},
            .near_hind = {{.joint = {-13, 7}, .angle = -0.55, .length = 10 - 3 * reach}},
            .far_fore = {{.joint = {13, 8}, .angle = -2.85, .length = 19 - 4 * reach}},
            .near_fore = {{.joint = {16, 9}, .angle = -2.98, .length = 19 + 4 * reach}},
            .near_fore_over_head = true,
            .head_at = on_body(body, {16, -4}) + Vec2{-3, -4},
            .head = {.tilt = -0.35, .ears = FipEars::forward, .eyes = FipEyes::wide}};
}

FipDrawer::LowPose FipDrawer::lying() const {
    const LowBody body{.at = {-2, -11}, .scale_x = 1.04, .scale_y = 0.86};
    return {.body = body,
            .tail = low_tail(body, FipTail::ground, 0, {-20, 3}),
            .near_hind = {{.joint = {-11, 9}, .angle = -1.4, .length = 8}},
            .far_fore = {{.joint = {12, 8}, .angle = -1.5, .length = 12}},
            .near_fore = {{.joint = {15, 9}, .angle = -1.52, .length = 13}},
            .head_at = on_body(body, {19, -8}) + Vec2{3, -6}};
}

// ---- places on the body ----

Vec2 FipDrawer::on_body(const LowBody& body, Vec2 point) const {
    const double scale_y = body.belly_up ? -body.scale_y : body.scale_y;
    return body.at + Transform::rotation(body.angle) * Vec2{point.x * body.scale_x * width_scale, point.y * scale_y};
}

// Transforms the context for drawing the body of a low pose. The functions that draw the standing body then draw it in
// the right place and shape.
void FipDrawer::move_to_body(const LowBody& body) {
    constexpr Vec2 STANDING_CENTRE = {-1, -16};  // centre of the standing body
    c.translate(body.at.x, body.at.y);
    c.rotate(body.angle);
    c.scale(body.scale_x, body.belly_up ? -body.scale_y : body.scale_y);
    c.translate(-STANDING_CENTRE.x, -STANDING_CENTRE.y);
}

// Returns the curve of a tail that begins at `root`, a point on the body. If the caller's options don't say how the Fip
// holds its tail, mode_of_pose does.
Curve FipDrawer::low_tail(const LowBody& body, FipTail mode_of_pose, double angle, Vec2 root) const {
    return tail_at(on_body(body, root), tail_mode == FipTail::by_pose ? mode_of_pose : tail_mode, angle);
}

void FipDrawer::low_leg(const LowBody& body, const LowLeg& shape, BodySide side) {
    Vec2 joint = on_body(body, shape.joint);
    if (side == BodySide::far) joint += {2.4, -0.6};
    const double length_to_ground = (PAW_Y - joint.y) / std::max(0.06, std::cos(shape.angle));
    const double length = shape.length > 0 ? shape.length : std::max(4.0, std::min(shape.max_length, length_to_ground));
    leg(joint, shape.angle, length, leg_width, side);
}

}  // namespace tuft
