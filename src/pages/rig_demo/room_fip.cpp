#include "pages/rig_demo/room_fip.h"

#include "platform/clock.h"
#include "rules/motion.h"

namespace tuft {

static constexpr double FIP = 2.15;   // its size in the middle of the floor
static constexpr Vec2 DEEP = {0, 14};  // where it is in the box before it comes up: nothing of it shows over the rim
static constexpr Vec2 INSIDE = {0, -14};  // there its feet stand, behind the front of the box

static double between(double low, double high) { return lerp(low, high, system_random()); }

RoomFip::RoomFip() {
    fip_.scale_at = [this](double y) { return FIP * depth(y); };
    fip_.on_landed = [this](Vec2 at) {
        if (!boxed_) dust(at);
    };
}

double RoomFip::depth(double y) const { return 0.9 + 0.15 * std::clamp((y - floor_top) / (floor_end - floor_top), 0.0, 1.0); }

void RoomFip::step(double dt) {
    fip_.step(dt);
    effects.step(dt);
    if (fip_.options.happy && (until_heart_ -= dt) < 0) {
        heart();
        until_heart_ = 0.35;
    }
}

void RoomFip::draw(Ctx& c) {
    auto kept = c.scoped_save();
    if (within_box()) c.scissor({box.x - 2000, box.y - rim - 2000, 4000, 2001});  // the rest of it is behind the front
    fip_.draw(c);
}

bool RoomFip::within_box() const { return boxed_ && std::abs(at().x - box.x) < 60 && at().y <= box.y + DEEP.y; }

Vec2 RoomFip::feet() const { return hides_ ? box + INSIDE : at(); }

// ---- what it is told

void RoomFip::walk_to(Vec2 point) {
    fip_.options.happy = false;
    if (boxed_) fip_.start(out_of_box(point));
    else fip_.start(fip_.walk(point));
}

void RoomFip::go_box() {
    fip_.options.happy = false;
    if (!hides_) fip_.start(into_box());
}

RoomFip::Answer RoomFip::tapped() {
    constexpr Answer IN_TURN[] = {Answer::blink, Answer::bump, Answer::hop};
    const Answer how = hides_ ? Answer::blink_box : IN_TURN[taps_ % 3];
    taps_++;
    fip_.options.happy = false;
    fip_.start(answer(how));
    return how;
}

// ---- what it does

Task RoomFip::answer(Answer how) {
    switch (how) {
        case Answer::blink: co_await fip_.hold_pose(FipPose::blink, 1.3); break;
        case Answer::bump:
            co_await fip_.hold_pose(FipPose::bump, 1.1);
            heart();
            break;
        case Answer::hop:
            fip_.options.happy = true;
            co_await fip_.hop(at(), 30 * depth(at().y), 0.38, FipPose::hop);
            co_await fip_.hop(at(), 16 * depth(at().y), 0.3, FipPose::hop);
            co_await seconds(1.4);
            fip_.options.happy = false;
            break;
        case Answer::blink_box:
            fip_.options.eyes = FipEyes::slow;
            co_await seconds(0.2);
            fip_.options.eyes = FipEyes::closed;
            co_await seconds(0.5);
            fip_.options.eyes = FipEyes::by_pose;
            co_return;
    }
    co_await fip_.hold_pose(FipPose::front, 0.35);
    fip_.options.pose = FipPose::sit;
}

Task RoomFip::into_box() {
    const double side = at().x < box.x ? -1 : 1;
    co_await fip_.walk(box + Vec2{122 * side, 10});
    co_await fip_.turn_to(side < 0 ? 1 : -1);
    co_await fip_.hold_pose(FipPose::crouch, 0.28);
    boxed_ = true;
    co_await fip_.hop(box + DEEP, 118 * depth(box.y), 0.46);
    hides_ = true;
    co_await fip_.hold_pose(FipPose::crouch, 0.26);

    // Up it comes behind the rim, with two paws on it.
    constexpr double RISE = 0.3;
    fip_.put(box - Vec2{0, rim});
    fip_.options.pose = FipPose::peek;
    fip_.task_controls_height = true;
    for (double t = 0; t < RISE; t += co_await next_frame()) fip_.options.height = -46 * (1 - ease_out_cubic(t / RISE));
    fip_.task_controls_height = false;
    fip_.figure.squash(0.25);
}

Task RoomFip::out_of_box(Vec2 to) {
    const int side = to.x > box.x ? 1 : -1;
    fip_.options.dir = side;
    fip_.options.eyes = FipEyes::by_pose;
    fip_.put(box + DEEP);
    hides_ = false;
    co_await fip_.hold_pose(FipPose::crouch, 0.2);
    co_await fip_.hop(box + Vec2{108. * side, 22}, 104 * depth(box.y));
    boxed_ = false;
    dust(at());
    if (distance(at(), to) > 24) {
        co_await seconds(0.12);
        co_await fip_.walk(to);
    }
}

// ---- what flies about

void RoomFip::dust(Vec2 at) {
    const double size = depth(at.y);
    for (int i = 0; i < 4; i++) {
        const double side = i % 2 ? 1 : -1;
        effects.add({.kind = ParticleKind::dust, .at = at + Vec2{side * (10 + 5 * i) * size, -4}, .velocity = {side * (62 + 19 * i), -24}, .size = 6 * size,
                     .colour = "#FFF6EC", .life = 0.42, .growth = 18, .drag = 2});
    }
}

void RoomFip::heart() {
    const Vec2 head = fip_.figure.head();
    effects.add({.kind = ParticleKind::heart, .at = head + Vec2{between(-18, 18), -44 * depth(at().y)}, .velocity = {between(-20, 20), -62}, .size = 9,
                 .colour = "#E58A8C", .life = 1.3});
}

}  // namespace tuft
