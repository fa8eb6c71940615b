#include "ui/root_view.h"
#include "ui/widgets.h"

namespace tuft {

namespace {
constexpr double DRAG = 8;    // a finger that moves so far along the slider drags it; one that moves so far elsewhere leaves it alone
constexpr double GRASP = 36;  // so high it can be taken hold of
}

void Slider::set_look(Look look) {
    look_ = std::move(look);
    redraw();
    relayout();
}

void Slider::set_value(double value) {
    if (step_ > 0) value = low_ + std::floor((value - low_) / step_ + 0.5) * step_;
    value = std::clamp(value, low_, high_);
    if (value_ == value) return;
    value_ = value;
    redraw();
}

void Slider::change(double value) {
    const double old = value_;
    set_value(value);
    if (value_ != old && on_change) on_change(value_);
}

Rect Slider::touch_area() const {
    const double beside = std::max(0.0, GRASP - size().y) / 2;
    return {0, -beside, size().x, size().y + 2 * beside};
}

bool Slider::intercept_touch(const Touch& t) {
    if (t.finger != finger_ || t.phase == TouchEvent::down || t.phase == TouchEvent::cancel) return false;
    const Vec2 way = t.at_in_view - start_;
    strayed_ = strayed_ || way.length() >= DRAG;
    mine_ = mine_ || (std::abs(way.x) >= DRAG && std::abs(way.x) > std::abs(way.y));
    return mine_;
}

bool Slider::touch(const Touch& t) {
    if (t.phase == TouchEvent::down) {
        if (finger_ >= 0) return true;
        finger_ = t.finger;
        start_ = t.at_in_view;
        mine_ = strayed_ = false;
        if (root_view()) root_view()->focus(this);
        return true;
    }
    if (t.finger != finger_) return true;
    // Nothing moves before it is clear that the finger means the slider, and not the list around it.
    const double knob = look_.knob_size, way = size().x - knob;
    const bool meant = mine_ || (t.phase == TouchEvent::up && !strayed_);
    if (meant && t.phase != TouchEvent::cancel && way > 0) change(low_ + (t.at.x - knob / 2) / way * (high_ - low_));
    if (t.phase == TouchEvent::move) return true;
    finger_ = -1;
    if (meant && on_release) on_release(value_);
    return true;
}

bool Slider::key(const KeyEvent& key) {
    if (!root_view() || root_view()->focused() != this) return false;
    const bool less = key.key == "ArrowLeft" || key.key == "ArrowDown", more = key.key == "ArrowRight" || key.key == "ArrowUp";
    if (!less && !more) return false;
    if (key.down) change(value_ + (more ? step_ : -step_));
    else if (on_release) on_release(value_);
    return true;
}

std::string Slider::shown_text() const { return std::to_string(int(std::lround(value_))); }

void Slider::paint(Ctx& c) {
    const double knob = look_.knob_size, middle = size().y / 2, at = knob / 2 + (size().x - knob) * (value_ - low_) / std::max(1e-9, high_ - low_);
    auto bar = [&](double from, double to, Colour colour) {
        c.fillStyle = colour;
        c.beginPath();
        c.roundRect(from, middle - look_.thickness / 2, to - from, look_.thickness, look_.radius);
        c.fill();
    };
    bar(0, size().x, look_.track);
    bar(0, at, look_.filled);
    if (look_.knob) look_.knob.draw(c, {at - knob / 2, middle - knob / 2, knob, knob});
}

}  // namespace tuft
