// Poses of a body that lies along the floor, leaps or climbs: one drawer, and a row of places for each pose.
#include "figures/internal/fip_drawer.h"

namespace tuft {

Vec2 FipDrawer::on_body(const LowBody& b, double x, double y) const {
    return Vec2{b.x, b.y} + Transform::rotation(b.angle) * Vec2{x * b.sx * width_scale, b.belly_up ? -y * b.sy : y * b.sy};
}

FipDrawer::LowPose FipDrawer::low_pose() const {
    LowPose p;
    LowBody& b = p.body;
    // The caller's tail mode, or the pose's own, from a place on the body.
    const auto tail_from = [&](FipTail own, double angle = 0, double x = -21, double y = -1) {
        return tail_at(on_body(b, x, y), tail_mode == FipTail::by_pose ? own : tail_mode, angle);
    };
    const auto head_at = [&](double x, double y, Vec2 further) { return on_body(b, x, y) + further; };

    switch (options.pose) {
        case FipPose::crouch: {
            const double wiggle = std::sin(16 * options.t) * options.wiggle;
            b = {-2 + 1.4 * wiggle, -12.5, 0.3 + 0.05 * wiggle, 1, 0.8};
            p.tail = tail_from(FipTail::lowflick, -0.12);
            p.far_hind = {-16, 6, -0.7};
            p.near_hind = {-13, 7, -0.55};
            p.far_fore = {12, 8, -1.5, 16};
            p.near_fore = {15, 9, -1.52, 17};
            p.head_at = head_at(17, -6, {2, -7});
            p.head_pose = {.rot = 0.04, .ears = FipEars::forward, .eyes = FipEyes::focus};
            break;
        }
        case FipPose::pounce:  // from a nose-up start through a long flight to a nose-down landing
            b = {0, between_keys(-21, -25, -19), between_keys(-0.5, 0, 0.3), between_keys(1.04, 1.18, 1), between_keys(0.92, 0.84, 0.94)};
            p.tail = tail_from(FipTail::stream, 0.7 * b.angle);
            p.far_hind = {-15, 5, between_keys(0.5, 1.65, -0.7), between_keys(14, 15, 9)};
            p.near_hind = {-12, 6, between_keys(0.35, 1.55, -0.55), between_keys(15, 15, 9)};
            p.far_fore = {13, 5, between_keys(-2.35, -1.5, -0.18), between_keys(12, 22, 13)};
            p.near_fore = {16, 6, between_keys(-2.6, -1.6, -0.38), between_keys(13, 23, 14)};
            p.head_at = head_at(between_keys(19, 12, 19), -10, {2, -between_keys(4, 8, 4)});
            p.head_pose = {.rot = 0.5 * b.angle + between_keys(-0.15, 0.04, 0.12), .ears = FipEars::forward, .eyes = FipEyes::wide};
            break;
        case FipPose::stretch:  // a bow whose forelegs slide forward, and a yawn at its end
            b = {2 * progress, -16 + 3 * progress, 0.4 * progress, 1 + 0.08 * progress, 1 - 0.08 * progress};
            p.tail = tail_from(FipTail::up, 0.2 * progress);
            p.far_hind = {-16, 5, 0.12 * progress};
            p.near_hind = {-13, 6, 0.08 * progress};
            p.far_fore = {12, 5, -1.47 * progress, 0, 20};
            p.near_fore = {15, 6, -1.5 * progress, 0, 21};
            p.head_at = head_at(18, -8, {3 - 5 * progress, -4 - 6 * progress});
            p.head_pose = {.rot = 0.12 * progress,
                      .ears = progress > 0.5 ? FipEars::flat : FipEars::upright,
                      .eyes = progress > 0.65 ? FipEyes::closed : progress > 0.3 ? FipEyes::slow : FipEyes::open,
                      .mouth = std::max(0.0, 4 * (progress - 0.8))};
            break;
        case FipPose::loaf:  // legs tucked in, tail around the front
            b = {-1, -12, 0, 0.96, 1.02};
            p.tail_in_front = tail_mode == FipTail::by_pose;
            if (!p.tail_in_front) p.tail = tail_at(on_body(b, -20, 3), tail_mode);
            else if (look.tail == Tail::bob) p.tail = {scaled_x(-21), -5, scaled_x(-24), -1, scaled_x(-21), 1, scaled_x(-17), 0};
            else if (look.tail == Tail::plume) p.tail = {scaled_x(-21), -10.5, scaled_x(-16), -1.5, scaled_x(2), -2, scaled_x(13), -5.5};
            else p.tail = {scaled_x(-21), -6, scaled_x(-16), 3, scaled_x(2), 2.5, scaled_x(13), -1};
            p.head_at = head_at(18, -7, {2, -4});
            p.head_pose = {.eyes = FipEyes::slow};
            break;
        case FipPose::roll: {  // on its back, paddling with all four
            const double sw = std::sin(cycle_angle), paddle = std::sin(2 * cycle_angle);
            b = {0, -11, 0.06 * sw, 1, 0.9, true};
            p.tail = tail_from(FipTail::ground, 0, -20, 1);
            p.far_fore = {11, 6, 2.95 - 0.2 * paddle, 9};
            p.far_hind = {-16, 6, -2.9 + 0.25 * paddle, 10};
            p.near_hind = {-12, 7, -2.7 - 0.25 * paddle, 11};
            p.near_fore = {14, 7, 2.7 + 0.2 * paddle, 10};
            p.head_at = head_at(20, 2, {5, -3});
            p.head_pose = {.rot = 1.95 + 0.12 * sw};
            break;
        }
        case FipPose::climb: {  // upright along a wall, reaching up in turn
            const double reach = std::sin(cycle_angle);
            b = {0, -28, -1.42, 1, 0.9};
            p.tail = tail_from(FipTail::hang);
            p.far_hind = {-16, 6, -0.35, 10 + 3 * reach};
            p.far_fore = {13, 8, -2.85, 19 - 4 * reach};
            p.near_hind = {-13, 7, -0.55, 10 - 3 * reach};
            p.near_fore = {16, 9, -2.98, 19 + 4 * reach};
            p.near_fore_over_head = true;
            p.head_at = head_at(16, -4, {-3, -4});
            p.head_pose = {.rot = -0.35, .ears = FipEars::forward, .eyes = FipEyes::wide};
            break;
        }
        default:  // lie
            b = {-2, -11, 0, 1.04, 0.86};
            p.tail = tail_from(FipTail::ground, 0, -20, 3);
            p.near_hind = {-11, 9, -1.4, 8};
            p.far_fore = {12, 8, -1.5, 12};
            p.near_fore = {15, 9, -1.52, 13};
            p.head_at = head_at(19, -8, {3, -6});
    }
    return p;
}

void FipDrawer::low_leg(const LowBody& body, const LowLeg& l, bool far) {
    Vec2 joint = on_body(body, l.x, l.y);
    if (far) joint += {2.4, -0.6};
    const double to_floor = std::max(4.0, std::min(l.max_length, (-1.6 - joint.y) / std::max(0.06, std::cos(l.angle))));
    leg(joint, l.angle, l.length > 0 ? l.length : to_floor, leg_width, far);
}

// The standing body's own frame, centred on the body's place.
void FipDrawer::move_to_body(const LowBody& b) {
    c.translate(b.x, b.y);
    c.rotate(b.angle);
    c.scale(b.sx, b.belly_up ? -b.sy : b.sy);
    c.translate(1, 16);
}

void FipDrawer::low_view() {
    const LowPose p = low_pose();
    const LowBody& b = p.body;
    if (!p.tail_in_front) tail(p.tail);
    if (p.far_hind) low_leg(b, *p.far_hind, true);
    if (p.far_fore) low_leg(b, *p.far_fore, true);
    {
        auto kept = c.scoped_save();
        move_to_body(b);
        draw_cached_part(hash_of("low body", turn_width), [&] { standing_body(b.belly_up); });
    }
    if (p.near_hind) low_leg(b, *p.near_hind, false);
    {
        auto kept = c.scoped_save();
        move_to_body(b);
        draw_cached_part(hash_of("low haunch", turn_width), [&] { standing_haunch(b.belly_up); });
    }
    if (p.tail_in_front) tail(p.tail);
    if (p.near_fore && !p.near_fore_over_head) low_leg(b, *p.near_fore, false);
    head(p.head_at, p.head_pose);
    if (p.near_fore && p.near_fore_over_head) low_leg(b, *p.near_fore, false);
}

}  // namespace tuft
