#include "den/page/carrying.h"

namespace tuft::den {

namespace {
constexpr double EDGE = 44;          // units: so near to the view's edge it glides on,
constexpr double RESTS = 0.25;       // once the finger has been there for so many seconds,
constexpr double GLIDE = 340;        // so many units a second
}  // namespace

void Carrying::move(Vec2 at) {
    at_ = at;
    life_.decorator.move(camera_.to_world(at));
}

bool Carrying::touch(const Touch& t) {
    if (t.phase == TouchEvent::down) {
        pressed_ = {};
        if (finger_ >= 0) {  // a second finger: both move the view from now on, and the thing stays where it stood
            fingers_.touch({TouchEvent::down, finger_, at_, {}, t.at_ms});
            let_go();
        } else if (life_.decorator.on() && !life_.decorator.carried && !fingers_.any()) {
            pressed_ = life_.decorator.held_at(camera_.to_world(t.at));
            start_ = t.at;
        }
        return false;
    }
    if (t.finger != finger_ && !grabs(t)) return false;
    if (t.phase != TouchEvent::cancel) move(t.at);
    if (t.phase == TouchEvent::move) return true;
    finger_ = -1;
    life_.decorator.drop();
    return true;
}

bool Carrying::grabs(const Touch& t) {
    if (!pressed_ || t.phase != TouchEvent::move || distance(t.at, start_) <= Fingers::STILL) return false;
    life_.decorator.grab(std::exchange(pressed_, {}), camera_.to_world(start_));
    fingers_.let_go();
    finger_ = t.finger;
    at_edge_ = 0;
    return true;
}

void Carrying::carry(ThingId spare, Vec2 at) {
    if (at.y >= camera_.reach().view.y) return life_.decorator.let_go();
    if (!life_.decorator.carried) {
        life_.decorator.carry(spare, camera_.to_world(at));
        at_edge_ = 0;
    }
    move(at);
}

bool Carrying::drop() { return life_.decorator.drop(); }

void Carrying::let_go() {
    finger_ = -1;
    life_.decorator.let_go();
}

void Carrying::step(double dt) {
    if (!life_.decorator.carried) return;
    const Vec2 view = camera_.reach().view;
    const auto beyond = [](double at, double length) { return at < EDGE ? -1. : at > length - EDGE ? 1. : 0.; };
    const Vec2 way{beyond(at_.x, view.x), beyond(at_.y, view.y)};
    at_edge_ = way == Vec2() ? 0 : at_edge_ + dt;
    if (at_edge_ < RESTS) return;
    camera_.hold(camera_.to_world(at_ + way * (GLIDE * dt)), at_);
    move(at_);
}

}  // namespace tuft::den
