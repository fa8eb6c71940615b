#include "den/page/thing_dragger.h"

namespace tuft::den {

namespace {
constexpr double EDGE = 44;          // units: so near to the view's edge it glides on,
constexpr double RESTS = 0.25;       // once the finger has been there for so many seconds,
constexpr double GLIDE = 340;        // so many units a second
}  // namespace

void ThingDragger::move(Vec2 at) {
    at_ = at;
    world_.decorator.move_carried(camera_.to_world(at));
}

bool ThingDragger::touch(const Touch& t) {
    if (t.phase == TouchEvent::down) {
        pressed_ = {};
        if (finger_ >= 0) {  // a second finger: both move the view from now on, and the thing stays where it stood
            gestures_.touch({TouchEvent::down, finger_, at_, {}, t.at_ms});
            cancel();
        } else if (world_.decorator.is_on() && !world_.decorator.carried && !gestures_.is_touched()) {
            pressed_ = world_.decorator.grabbable_at(camera_.to_world(t.at));
            start_ = t.at;
        }
        return false;
    }
    if (t.finger != finger_ && !grabs(t)) return false;
    if (t.phase != TouchEvent::cancel) move(t.at);
    if (t.phase == TouchEvent::move) return true;
    finger_ = -1;
    world_.decorator.drop_carried();
    return true;
}

bool ThingDragger::grabs(const Touch& t) {
    if (!pressed_ || t.phase != TouchEvent::move || distance(t.at, start_) <= PanZoomGestures::TAP_SLOP) return false;
    world_.decorator.grab(std::exchange(pressed_, {}), camera_.to_world(start_));
    gestures_.forget_fingers();
    finger_ = t.finger;
    at_edge_ = 0;
    return true;
}

void ThingDragger::carry_spare(ThingId spare, Vec2 at) {
    if (at.y >= camera_.limits().view_size.y) return world_.decorator.cancel_drag();
    if (!world_.decorator.carried) {
        world_.decorator.carry_spare(spare, camera_.to_world(at));
        at_edge_ = 0;
    }
    move(at);
}

bool ThingDragger::drop() { return world_.decorator.drop_carried(); }

void ThingDragger::cancel() {
    finger_ = -1;
    world_.decorator.cancel_drag();
}

void ThingDragger::step(double dt) {
    if (!world_.decorator.carried) return;
    const Vec2 view = camera_.limits().view_size;
    const auto beyond = [](double at, double length) { return at < EDGE ? -1. : at > length - EDGE ? 1. : 0.; };
    const Vec2 way{beyond(at_.x, view.x), beyond(at_.y, view.y)};
    at_edge_ = way == Vec2() ? 0 : at_edge_ + dt;
    if (at_edge_ < RESTS) return;
    camera_.pan_to(camera_.to_world(at_ + way * (GLIDE * dt)), at_);
    move(at_);
}

}  // namespace tuft::den
