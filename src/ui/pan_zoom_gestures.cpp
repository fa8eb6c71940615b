#include "ui/pan_zoom_gestures.h"

namespace tuft {

// Returns the distance between two fingers. It is at least 1, so that it can be divided by.
static double finger_distance(Vec2 a, Vec2 b) { return std::max(1.0, distance(a, b)); }

// Stores the world point under a single finger, or the distance of two fingers, as the start of a gesture.
void PanZoomGestures::grab_world() {
    if (fingers_.size() == 1) grabbed_world_ = camera_.to_world(fingers_[0].at);
    if (fingers_.size() < 2) return;
    start_distance_ = finger_distance(fingers_[0].at, fingers_[1].at);
    start_zoom_ = camera_.zoom();
}

bool PanZoomGestures::touch(const Touch& t) {
    const auto finger = std::ranges::find(fingers_, t.finger, &Finger::id);
    const bool is_known = finger != fingers_.end();
    if (t.phase == TouchEvent::down) {
        if (is_known) fingers_.erase(finger);
        press(t);
        return true;
    }
    if (!is_known) return true;
    finger->at = t.at;
    if (t.phase == TouchEvent::move) {
        move();
        return true;
    }
    fingers_.erase(finger);
    grab_world();  // after a pinch, the remaining finger goes on panning from where it is
    if (t.phase == TouchEvent::up && t.would_tap && fingers_.empty() && can_tap_) on_tap_(t.at);
    return true;
}

void PanZoomGestures::press(const Touch& t) {
    fingers_.push_back({t.finger, t.at});
    can_tap_ = fingers_.size() == 1;
    tap_start_ = t.at;
    grab_world();
}

void PanZoomGestures::move() {
    const Vec2 first = fingers_[0].at;
    if (fingers_.size() > 1) {
        const Vec2 second = fingers_[1].at;
        const double zoom = start_zoom_ * finger_distance(first, second) / start_distance_;
        camera_.zoom_to(zoom, (first + second) * 0.5);
        return;
    }
    if (distance(first, tap_start_) > TAP_SLOP) can_tap_ = false;
    if (!can_tap_) camera_.pan_to(grabbed_world_, first);
}

}  // namespace tuft
