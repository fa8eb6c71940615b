#include "ui/scroll.h"

#include "base/palette.h"
#include "ui/root_view.h"
#include "ui/widgets.h"

namespace tuft {

namespace {
constexpr double DRAG_DISTANCE = 8;  // units that a finger must move before it scrolls

// Glides. Speeds are in units per second.
constexpr double MAX_SPEED = 5000;
constexpr double MIN_START_SPEED = 120;  // no glide starts below this speed; slower lists seem to stand still
constexpr double MIN_SPEED = 30;         // a glide ends below this speed
constexpr double FRICTION = 2.6;         // per second: a glide loses half its speed in 0.27 s
constexpr double REST_MS = 120;          // no glide starts if the finger has kept still for this long before it lifts
constexpr double FLING_MS = 100;         // duration of the last part of a drag, from which the speed is computed

constexpr double WHEEL_NOTCH = 60;  // units by which one notch of the mouse wheel scrolls
constexpr double OVERHANG = 10;     // how far the ledges and shadows of buttons may show beyond the area, in units
}  // namespace

ScrollArea::ScrollArea(Axis x, Axis y) : x_(x), y_(y) {
    touch_filter = TouchFilter::stop;
    set_clip(ClipShape::box);
}

// ---- layout ----

double ScrollArea::content_width() const { return x_ == Axis::off ? Control::content_width() : 0; }

double ScrollArea::content_height(double width) const {
    const bool fits_to_content = height_around_ >= 0;
    if (y_ != Axis::off && !fits_to_content) return 0;
    const double height = Control::content_height(std::max(width, Control::content_width()));
    if (y_ == Axis::off) return height;
    constexpr double DEFAULT_VIEW_HEIGHT = 960;
    const double view_height = root_view() ? root_view()->size().y : DEFAULT_VIEW_HEIGHT;
    return std::min(height, view_height - height_around_);
}

void ScrollArea::fit_to_content(double height_around) {
    if (height_around_ == height_around) return;
    height_around_ = height_around;
    relayout();
}

void ScrollArea::arrange() {
    content_size_ = size();
    if (x_ != Axis::off) content_size_.x = std::max(size().x, Control::content_width());
    if (y_ != Axis::off) content_size_.y = std::max(size().y, Control::content_height(content_size_.x));
    for (Control* child : layout_children()) place_child(*child, {0, 0, content_size_.x, content_size_.y});
    move_to(offset_);
    update_clip_margin();
}

// Lets ledges and shadows show beyond the area's edges, except where more content is scrolled out of sight.
void ScrollArea::update_clip_margin() {
    const auto margin = [](double hidden_length) { return std::max(0.0, OVERHANG - hidden_length); };
    const Vec2 hidden_after = max_offset() - offset_;
    set_clip_margin({margin(offset_.x), margin(offset_.y), margin(hidden_after.x), margin(hidden_after.y)});
}

Vec2 ScrollArea::max_offset() const {
    return {std::max(0.0, content_size_.x - size().x), std::max(0.0, content_size_.y - size().y)};
}

// ---- scrolling ----

void ScrollArea::scroll_to(Vec2 offset) {
    stop_glide();
    move_to(offset);
    position_ = scrolled_coordinate(offset_);
}

void ScrollArea::move_to(Vec2 offset) {
    const Vec2 max = max_offset();
    offset = {std::clamp(offset.x, 0.0, max.x), std::clamp(offset.y, 0.0, max.y)};
    if (offset == offset_) return;
    offset_ = offset;
    update_clip_margin();
    set_children_offset({-offset.x, -offset.y});
    show_bars();
}

// Scrolls to position_, as far as the content goes.
void ScrollArea::move_to_position() {
    Vec2 offset = offset_;
    scrolled_coordinate(offset) = position_;
    move_to(offset);
}

void ScrollArea::scroll_to(Control& target) {
    stop_glide();
    target_after_layout_ = target;
    moves_target_to_top_left_ = true;
    relayout();
}

void ScrollArea::reveal(Control& target) {
    scroll_to(target);
    moves_target_to_top_left_ = false;
}

void ScrollArea::on_laid_out() {
    const WeakRef<> target = std::exchange(target_after_layout_, {});
    if (!target || !target->visible_in_tree()) return;
    const Vec2 start = to_view().inverse() * (target->to_view() * Vec2());
    if (moves_target_to_top_left_) {
        scroll_to(offset_ + start);
        return;
    }
    // Scroll back if the target starts before the visible part, or forward if it ends after it. If the target is larger
    // than the visible part, show its start.
    const auto distance_into_view = [](double target_start, double target_beyond_end) {
        const double forward_to_end = std::max(0.0, target_beyond_end);
        return std::min(target_start, forward_to_end);
    };
    const Vec2 beyond_end = start + target->size() - size();
    scroll_to(offset_ + Vec2{distance_into_view(start.x, beyond_end.x), distance_into_view(start.y, beyond_end.y)});
}

// ---- dragging ----

// Accepts every touch, so that the content can also be dragged between its buttons.
bool ScrollArea::touch(const Touch&) { return true; }

bool ScrollArea::intercept_touch(const Touch& t) {
    const auto finger = std::ranges::find(fingers_, t.finger, &Finger::id);
    const bool is_known = finger != fingers_.end();
    if (t.phase == TouchEvent::down) {
        // A row in this list took the finger over, so its "up" never arrived here.
        if (is_known) fingers_.erase(finger);
        fingers_.push_back({.id = t.finger, .at = t.at_in_view, .start_offset = offset_});
        // A tap that stops a glide doesn't press anything.
        const bool was_gliding = gliding_ && std::abs(speed_) >= MIN_START_SPEED;
        stop_glide();
        return was_gliding;
    }
    if (!is_known) return false;
    if (t.phase == TouchEvent::move) return drag(*finger, t);

    const Finger lifted = *finger;
    fingers_.erase(finger);
    if (lifted.drags && t.phase == TouchEvent::up) start_glide(t.at_ms);
    return lifted.drags || has_scrolled_under(lifted);
}

// Handles the move of a finger. Returns whether the area takes the finger over, or keeps it.
bool ScrollArea::drag(Finger& finger, const Touch& t) {
    if (!finger.drags) {
        const Vec2 distance = t.at_in_view - finger.at;
        if (distance.length() < DRAG_DISTANCE) return has_scrolled_under(finger);
        // A swipe along a row never presses a button, even if the row can't scroll.
        const bool is_along_row = x_ != Axis::off && std::abs(distance.x) >= std::abs(distance.y);
        if (is_along_row) cancel_button_presses();
        if (!can_start_drag(distance)) return has_scrolled_under(finger);
        finger.drags = true;
        finger.at = t.at_in_view;
        samples_.clear();
        scroll_to(offset_);  // ends a glide that another finger started, and sets position_
    }
    Vec2 distance = finger.at - t.at_in_view;
    finger.at = t.at_in_view;
    position_ += scrolled_coordinate(distance);
    move_to_position();
    std::erase_if(samples_, [&](const Sample& sample) { return t.at_ms - sample.at_ms > FLING_MS; });
    samples_.push_back({t.at_ms, position_});
    return true;
}

// Returns whether the content can follow a finger that has moved this far. It is called again for each move until a
// control takes the finger over, so a drag may also begin in the wrong direction. An exactly diagonal drag counts as
// horizontal in a row and as vertical in a list.
bool ScrollArea::can_start_drag(Vec2 distance) const {
    const double horizontal = std::abs(distance.x), vertical = std::abs(distance.y);
    if (x_ == Axis::off) return vertical >= std::max(DRAG_DISTANCE, horizontal) && max_offset().y > 0;
    if (horizontal < vertical) return false;
    const bool scrolls_back = distance.x > 0;
    return scrolls_back ? offset_.x > 0 : offset_.x < max_offset().x;
}

void ScrollArea::cancel_button_presses() {
    visit_tree([](Control& control) {
        if (auto* button = dynamic_cast<Button*>(&control)) button->cancel_press();
    });
}

// Returns whether another finger has scrolled the content since this one came down. The button under this finger is
// elsewhere now, and must not be pressed.
bool ScrollArea::has_scrolled_under(const Finger& finger) const {
    return !finger.drags && distance(offset_, finger.start_offset) >= DRAG_DISTANCE;
}

bool ScrollArea::wheel(Vec2, double notches) {
    const Vec2 previous = offset_;
    const double distance = -notches * WHEEL_NOTCH;
    if (y_ != Axis::off && max_offset().y > 0) scroll_to(offset_ + Vec2{0, distance});
    else if (x_ != Axis::off) scroll_to(offset_ + Vec2{distance, 0});
    return offset_ != previous;  // at the end of the content, the list around this one scrolls on
}

// ---- gliding ----

void ScrollArea::start_glide(double now_ms) {
    constexpr double MIN_SECONDS = 0.01;  // the speed of a shorter drag can't be computed reliably
    if (samples_.size() < 2) return;
    const Sample first = samples_.front(), last = samples_.back();
    if (now_ms - last.at_ms > REST_MS) return;
    const double dt = (last.at_ms - first.at_ms) / 1000;
    if (dt < MIN_SECONDS) return;
    speed_ = std::clamp((last.position - first.position) / dt, -MAX_SPEED, MAX_SPEED);
    if (std::abs(speed_) < MIN_START_SPEED) return;
    // Other fingers have to start their drag again, so that one that only trembles doesn't stop the glide.
    for (Finger& finger : fingers_) finger.drags = false;
    position_ = scrolled_coordinate(offset_);
    gliding_ = true;
    set_updating(true);
}

void ScrollArea::stop_glide() {
    gliding_ = false;
    set_updating(false);
}

// Advances a glide.
void ScrollArea::update(double dt) {
    position_ += speed_ * dt;
    speed_ *= std::exp(-FRICTION * dt);
    move_to_position();
    constexpr double TOLERANCE = 0.5;  // units
    const bool is_at_end = std::abs(scrolled_coordinate(offset_) - position_) > TOLERANCE;
    if (is_at_end || std::abs(speed_) < MIN_SPEED) stop_glide();
}

// ---- scroll bars ----

// Shows the scroll bars, and fades them out after a moment without scrolling.
void ScrollArea::show_bars() {
    constexpr double SHOWN_SECONDS = 0.8, FADE_SECONDS = 0.3;
    if (!root_view() || (x_ != Axis::on && y_ != Axis::on)) return;
    timeline().cancel(bar_fade_);
    bar_opacity_ = 1;
    redraw();
    bar_fade_ = timeline().after(SHOWN_SECONDS, [this] {
        bar_fade_ = timeline().tween(FADE_SECONDS, [this](double t) {
            bar_opacity_ = 1 - t;
            redraw();
        });
    });
}

void ScrollArea::paint_over(Ctx& c) {
    static constexpr double MIN_LENGTH = 24, THICKNESS = 4;
    if (bar_opacity_ <= 0) return;

    struct Bar {
        double start, length;
    };
    const auto bar_for = [](double visible, double content, double offset) -> Bar {
        const double length = std::max(MIN_LENGTH, visible * visible / content);
        const double progress = offset / (content - visible);
        return {progress * (visible - length), length};
    };
    c.fillStyle = shadow_colour(0.35 * bar_opacity_);
    c.beginPath();
    if (y_ == Axis::on && max_offset().y > 0) {
        const Bar bar = bar_for(size().y, content_size_.y, offset_.y);
        c.roundRect(size().x - THICKNESS / 2, bar.start, THICKNESS, bar.length, THICKNESS / 2);
    }
    if (x_ == Axis::on && max_offset().x > 0) {
        const Bar bar = bar_for(size().x, content_size_.x, offset_.x);
        c.roundRect(bar.start, size().y - THICKNESS / 2, bar.length, THICKNESS, THICKNESS / 2);
    }
    c.fill();
}

}  // namespace tuft
