#include "den/page/thing_dragger.h"

namespace tuft::den {

namespace {
constexpr double EDGE = 44;            // distance from the view's edge within which a finger scrolls the view, in units
constexpr double SCROLL_AFTER = 0.25;  // seconds that the finger has to be at the edge before the view scrolls
constexpr double SCROLL_SPEED = 340;   // units a second

// Returns the direction in which the view scrolls along one axis: −1 or 1, or 0 if the finger isn't at the view's edge.
// `at` is the finger's place on that axis, and `length` the length of the view.
double scroll_direction(double at, double length) {
    if (at < EDGE) return -1;
    return at > length - EDGE ? 1 : 0;
}
}  // namespace

void ThingDragger::move(Vec2 at) {
    at_ = at;
    world_.decorator.move_carried(camera_.to_world(at));
}

bool ThingDragger::touch(const Touch& t) {
    if (t.phase == TouchEvent::down) {
        pressed_ = NO_THING;
        if (is_dragging()) {
            // A second finger ends the drag. The thing goes back to its place, and both fingers now move the view.
            gestures_.touch({TouchEvent::down, finger_, at_, {}, t.at_ms});
            cancel();
        } else if (world_.decorator.is_on() && !world_.decorator.carried && !gestures_.is_touched()) {
            pressed_ = world_.decorator.grabbable_at(camera_.to_world(t.at));
            press_start_ = t.at;
        }
        return false;
    }
    if (t.finger != finger_ && !try_grab(t)) return false;
    if (t.phase != TouchEvent::cancel) move(t.at);
    if (t.phase == TouchEvent::move) return true;
    finger_ = -1;
    world_.decorator.drop_carried();
    return true;
}

// Begins to drag the pressed thing if the finger has moved far enough.
bool ThingDragger::try_grab(const Touch& t) {
    const bool has_moved = t.phase == TouchEvent::move && distance(t.at, press_start_) > PanZoomGestures::TAP_SLOP;
    if (!pressed_ || !has_moved) return false;
    world_.decorator.grab(pressed_, camera_.to_world(press_start_));
    pressed_ = NO_THING;
    gestures_.forget_fingers();
    finger_ = t.finger;
    secs_at_edge_ = 0;
    return true;
}

void ThingDragger::carry_spare(ThingId spare, Vec2 at) {
    const bool is_below_view = at.y >= camera_.limits().view_size.y;
    if (is_below_view) return world_.decorator.cancel_drag();
    if (!world_.decorator.carried) {
        world_.decorator.carry_spare(spare, camera_.to_world(at));
        secs_at_edge_ = 0;
    }
    move(at);
}

void ThingDragger::drop() { world_.decorator.drop_carried(); }

void ThingDragger::cancel() {
    finger_ = -1;
    world_.decorator.cancel_drag();
}

void ThingDragger::step(double dt) {
    if (!world_.decorator.carried) return;
    const Vec2 view_size = camera_.limits().view_size;
    const Vec2 direction{scroll_direction(at_.x, view_size.x), scroll_direction(at_.y, view_size.y)};
    const bool is_at_edge = direction != Vec2();
    secs_at_edge_ = is_at_edge ? secs_at_edge_ + dt : 0;
    if (secs_at_edge_ < SCROLL_AFTER) return;
    const Vec2 beyond_finger = at_ + direction * (SCROLL_SPEED * dt);
    camera_.pan_to(camera_.to_world(beyond_finger), at_);
    move(at_);
}

}  // namespace tuft::den
