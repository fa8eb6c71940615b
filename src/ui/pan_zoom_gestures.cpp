#include "ui/pan_zoom_gestures.h"

namespace tuft {

static double apart(Vec2 a, Vec2 b) { return std::max(1.0, distance(a, b)); }

// Whatever lies under the fingers now stays under them.
void PanZoomGestures::grab() {
    if (down_.size() == 1) held_ = camera_.to_world(down_[0].at);
    if (down_.size() < 2) return;
    spread_ = apart(down_[0].at, down_[1].at);
    zoom_ = camera_.zoom();
}

bool PanZoomGestures::touch(const Touch& t) {
    const auto known = std::ranges::find(down_, t.finger, &Finger::id);
    if (t.phase == TouchEvent::down) {
        if (known != down_.end()) down_.erase(known);
        down_.push_back({t.finger, t.at});
        strayed_ = down_.size() > 1;
        start_ = t.at;
        grab();
        return true;
    }
    if (known == down_.end()) return true;
    known->at = t.at;
    if (t.phase == TouchEvent::move) {
        if (down_.size() > 1) {
            camera_.zoom_to(zoom_ * apart(down_[0].at, down_[1].at) / spread_, (down_[0].at + down_[1].at) * 0.5);
        } else {
            strayed_ = strayed_ || distance(t.at, start_) > TAP_SLOP;
            if (strayed_) camera_.pan_to(held_, t.at);
        }
        return true;
    }
    down_.erase(known);
    grab();  // a finger that stays after a pinch pans on from where it is
    if (t.phase == TouchEvent::up && t.would_tap && down_.empty() && !strayed_) on_tap_(t.at);
    return true;
}

}  // namespace tuft
