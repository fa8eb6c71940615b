#include "pages/rig_demo/room_fip.h"

#include "platform/clock.h"
#include "rules/motion.h"

namespace tuft {

static constexpr double FIP_SCALE = 2.15;

// Positions of the Fip in the box, relative to the middle of the box's front edge.
static constexpr Vec2 HIDDEN = {0, 14};         // so low that the front of the box hides the Fip
static constexpr Vec2 PEEKING_FEET = {0, -14};  // the feet while the Fip looks out over the rim

static double random_between(double low, double high) { return lerp(low, high, system_random()); }

RoomFip::RoomFip() {
    fip_.scale_at = [this](double y) { return FIP_SCALE * scale_at(y); };
    fip_.on_landed = [this](Vec2 at) {
        if (!is_using_box_) add_dust(at);
    };
}

double RoomFip::scale_at(double y) const {
    const double nearness = std::clamp((y - floor_top) / (floor_bottom - floor_top), 0.0, 1.0);
    return 0.9 + 0.15 * nearness;
}

void RoomFip::step(double dt) {
    fip_.step(dt);
    effects.step(dt);
    if (!fip_.options.happy) return;
    until_heart_ -= dt;
    if (until_heart_ >= 0) return;
    add_heart();
    until_heart_ = 0.35;
}

void RoomFip::draw(Ctx& c) {
    const auto kept = c.scoped_save();
    // Clip away what the front of the box hides: everything more than 1 unit below the rim.
    constexpr double FAR = 2000;  // beyond the edges of the screen
    if (is_behind_box_front()) c.scissor({box.x - FAR, box.y - rim_height - FAR, 2 * FAR, FAR + 1});
    fip_.draw(c);
}

bool RoomFip::is_behind_box_front() const {
    return is_using_box_ && std::abs(at().x - box.x) < 60 && at().y <= box.y + HIDDEN.y;
}

Vec2 RoomFip::feet() const { return is_in_box_ ? box + PEEKING_FEET : at(); }

// ---- Requests

void RoomFip::walk_to(Vec2 point) {
    fip_.options.happy = false;
    if (is_using_box_) fip_.start(jump_out_and_walk(point));
    else fip_.start(fip_.walk(point));
}

void RoomFip::hide_in_box() {
    fip_.options.happy = false;
    if (!is_in_box_) fip_.start(jump_into_box());
}

RoomFip::Response RoomFip::respond_to_tap() {
    constexpr Response RESPONSES[] = {Response::blink, Response::bump, Response::hop};
    const Response response = is_in_box_ ? Response::blink_in_box : RESPONSES[taps_ % 3];
    taps_++;
    fip_.options.happy = false;
    fip_.start(respond(response));
    return response;
}

// ---- The tasks that carry out the requests

Task RoomFip::respond(Response response) {
    switch (response) {
        case Response::blink: co_await fip_.hold_pose(FipPose::blink, 1.3); break;
        case Response::bump:
            co_await fip_.hold_pose(FipPose::bump, 1.1);
            add_heart();
            break;
        case Response::hop:
            fip_.options.happy = true;
            co_await fip_.hop(at(), 30 * scale_at(at().y), 0.38, FipPose::hop);
            co_await fip_.hop(at(), 16 * scale_at(at().y), 0.3, FipPose::hop);
            co_await seconds(1.4);
            fip_.options.happy = false;
            break;
        case Response::blink_in_box:
            fip_.options.eyes = FipEyes::half_closed;
            co_await seconds(0.2);
            fip_.options.eyes = FipEyes::closed;
            co_await seconds(0.5);
            fip_.options.eyes = FipEyes::by_pose;
            co_return;
    }
    co_await fip_.hold_pose(FipPose::front, 0.35);
    fip_.options.pose = FipPose::sit;
}

Task RoomFip::jump_into_box() {
    // Walk beside the box, on the side where the Fip is, and turn to the box.
    const double side = at().x < box.x ? -1 : 1;
    co_await fip_.walk(box + Vec2{122 * side, 10});
    co_await fip_.turn_to(side < 0 ? 1 : -1);
    co_await fip_.hold_pose(FipPose::crouch, 0.28);

    is_using_box_ = true;
    co_await fip_.hop(box + HIDDEN, 118 * scale_at(box.y), 0.46);
    is_in_box_ = true;
    co_await fip_.hold_pose(FipPose::crouch, 0.26);

    // Rise behind the rim, with both paws on it.
    constexpr double RISE_SECONDS = 0.3, RISE_FROM = -46;
    fip_.put(box - Vec2{0, rim_height});
    fip_.options.pose = FipPose::peek;
    fip_.task_controls_height = true;
    for (double t = 0; t < RISE_SECONDS; t += co_await next_frame())
        fip_.options.height = RISE_FROM * (1 - ease_out_cubic(t / RISE_SECONDS));
    fip_.task_controls_height = false;
    fip_.figure.squash(0.25);
}

Task RoomFip::jump_out_and_walk(Vec2 to) {
    const int side = to.x > box.x ? 1 : -1;
    fip_.options.dir = side;
    fip_.options.eyes = FipEyes::by_pose;
    fip_.put(box + HIDDEN);
    is_in_box_ = false;
    co_await fip_.hold_pose(FipPose::crouch, 0.2);
    co_await fip_.hop(box + Vec2{108. * side, 22}, 104 * scale_at(box.y));
    is_using_box_ = false;
    add_dust(at());
    if (distance(at(), to) > 24) {
        co_await seconds(0.12);
        co_await fip_.walk(to);
    }
}

// ---- Particles

// Adds four clouds of dust that fly to both sides.
void RoomFip::add_dust(Vec2 at) {
    const double scale = scale_at(at.y);
    for (int i = 0; i < 4; i++) {
        const double side = i % 2 ? 1 : -1;
        effects.add({.kind = ParticleKind::dust,
                     .at = at + Vec2{side * (10 + 5 * i) * scale, -4},
                     .velocity = {side * (62 + 19 * i), -24},
                     .size = 6 * scale,
                     .colour = "#FFF6EC",
                     .life = 0.42,
                     .growth = 18,
                     .drag = 2});
    }
}

// Adds a heart that rises from the head.
void RoomFip::add_heart() {
    const Vec2 head = fip_.figure.head();
    const double x = random_between(-18, 18);
    const double speed_x = random_between(-20, 20);
    effects.add({.kind = ParticleKind::heart,
                 .at = head + Vec2{x, -44 * scale_at(at().y)},
                 .velocity = {speed_x, -62},
                 .size = 9,
                 .colour = "#E58A8C",
                 .life = 1.3});
}

}  // namespace tuft
