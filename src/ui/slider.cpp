#include "ui/root_view.h"
#include "ui/widgets.h"

namespace tuft {

namespace {
constexpr double DRAG_DISTANCE = 8;       // units that a finger must move before it drags the knob
constexpr double MIN_TOUCH_HEIGHT = 36;   // if a slider isn't as high, it can also be touched above and below its box
}  // namespace

void Slider::set_look(Look look) {
    look_ = std::move(look);
    redraw();
    relayout();
}

void Slider::set_value(double value) {
    if (step_ > 0) value = min_ + std::floor((value - min_) / step_ + 0.5) * step_;
    value = std::clamp(value, min_, max_);
    if (value_ == value) return;
    value_ = value;
    redraw();
}

// Sets a value that the player has chosen.
void Slider::change_value(double value) {
    const double old_value = value_;
    set_value(value);
    if (value_ != old_value && on_change) on_change(value_);
}

Rect Slider::touch_area() const {
    const double extra = std::max(0.0, MIN_TOUCH_HEIGHT - size().y) / 2;
    return {0, -extra, size().x, size().y + 2 * extra};
}

// Takes the finger away from the list around the slider once it moves along the slider.
bool Slider::intercept_touch(const Touch& t) {
    if (t.finger != finger_ || t.phase == TouchEvent::down || t.phase == TouchEvent::cancel) return false;
    const Vec2 distance = t.at_in_view - start_;
    if (distance.length() >= DRAG_DISTANCE) has_moved_ = true;
    const bool moves_along = std::abs(distance.x) >= DRAG_DISTANCE && std::abs(distance.x) > std::abs(distance.y);
    if (moves_along) is_drag_ = true;
    return is_drag_;
}

bool Slider::touch(const Touch& t) {
    if (t.phase == TouchEvent::down) {
        if (finger_ >= 0) return true;  // another finger already holds the slider
        finger_ = t.finger;
        start_ = t.at_in_view;
        is_drag_ = has_moved_ = false;
        if (root_view()) root_view()->focus(this);
        return true;
    }
    if (t.finger != finger_) return true;

    // The knob doesn't move before it is clear that the finger drags or taps the slider, and doesn't
    // scroll the list around it.
    const bool is_tap = t.phase == TouchEvent::up && !has_moved_;
    const bool is_intended = is_drag_ || is_tap;
    const double knob = look_.knob_size;
    const double track_length = size().x - knob;
    if (is_intended && t.phase != TouchEvent::cancel && track_length > 0)
        change_value(min_ + (t.at.x - knob / 2) / track_length * (max_ - min_));
    if (t.phase == TouchEvent::move) return true;

    finger_ = -1;
    if (is_intended && on_release) on_release(value_);
    return true;
}

bool Slider::key(const KeyEvent& key) {
    if (!root_view() || root_view()->focused() != this) return false;
    const bool decreases = key.key == "ArrowLeft" || key.key == "ArrowDown";
    const bool increases = key.key == "ArrowRight" || key.key == "ArrowUp";
    if (!decreases && !increases) return false;
    if (key.down) change_value(value_ + (increases ? step_ : -step_));
    else if (on_release) on_release(value_);
    return true;
}

std::string Slider::shown_text() const { return std::to_string(int(std::lround(value_))); }

void Slider::paint(Ctx& c) {
    const double knob = look_.knob_size, middle = size().y / 2;
    const double range = std::max(1e-9, max_ - min_);  // never 0, because it is a divisor
    const double knob_x = knob / 2 + (size().x - knob) * (value_ - min_) / range;
    const auto bar = [&](double end, Colour colour) {
        c.fillStyle = colour;
        c.beginPath();
        c.roundRect(0, middle - look_.thickness / 2, end, look_.thickness, look_.radius);
        c.fill();
    };
    bar(size().x, look_.track);
    bar(knob_x, look_.filled);
    if (look_.knob) look_.knob.draw(c, {knob_x - knob / 2, middle - knob / 2, knob, knob});
}

}  // namespace tuft
