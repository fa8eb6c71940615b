#include "ui/scroll.h"

#include "ui/root_view.h"
#include "ui/widgets.h"

namespace tuft {

namespace {
constexpr double LOCK_PX = 8;      // a drag must be so long before it scrolls
constexpr double FRICTION = 2.6;   // a second: a glide loses half its speed in 0.27 s
constexpr double MIN_SPEED = 30;   // a glide ends below it,
constexpr double GLIDES = 120;     // and starts from so much; below it a list seems to lie still
constexpr double MAX_SPEED = 5000;
constexpr double RESTED_MS = 120;  // a finger that has stood still so long flings nothing
constexpr double FLING_MS = 100;   // over which the speed is taken, however many moves a mouse tells
constexpr double NOTCH = 60;       // of a wheel
constexpr double OVERHANG = 10;    // room for the ledges and shadows of what lies at the edge
}  // namespace

ScrollArea::ScrollArea(Axis x, Axis y) : x_(x), y_(y) {
    touch_filter = TouchFilter::stop;
    set_clip(ClipShape::box);
}

// ---- layout ----

double ScrollArea::content_width() const { return x_ == Axis::off ? Control::content_width() : 0; }
double ScrollArea::content_height(double width) const {
    if (y_ != Axis::off && free_ < 0) return 0;
    const double all = Control::content_height(std::max(width, Control::content_width()));
    return y_ == Axis::off ? all : std::min(all, (root_view() ? root_view()->size().y : 960) - free_);
}

void ScrollArea::fit_to_content(double free) {
    if (free_ == free) return;
    free_ = free;
    relayout();
}

void ScrollArea::arrange() {
    content_.x = x_ == Axis::off ? size().x : std::max(size().x, Control::content_width());
    content_.y = y_ == Axis::off ? size().y : std::max(size().y, Control::content_height(content_.x));
    for (Control* child : layout_children()) place_child(*child, {0, 0, content_.x, content_.y});
    move_to(offset_);
    make_room();
}

// Ledges and shadows show over the window's edges, but not what is scrolled away: where the content goes on, the window ends.
void ScrollArea::make_room() {
    auto room = [](double hidden) { return std::max(0.0, OVERHANG - hidden); };
    const Vec2 after = max_offset() - offset_;
    set_clip_margin({room(offset_.x), room(offset_.y), room(after.x), room(after.y)});
}

Vec2 ScrollArea::max_offset() const { return {std::max(0.0, content_.x - size().x), std::max(0.0, content_.y - size().y)}; }

void ScrollArea::scroll_to(Vec2 offset) {
    stop_glide();
    move_to(offset);
    exact_ = along(offset_);
}

void ScrollArea::move_to(Vec2 offset) {
    const Vec2 most = max_offset();
    offset = {std::clamp(offset.x, 0.0, most.x), std::clamp(offset.y, 0.0, most.y)};
    if (offset == offset_) return;
    offset_ = offset;
    make_room();
    set_children_offset({-offset.x, -offset.y});
    show_bars();
}

void ScrollArea::scroll_to(Control& inside) {
    stop_glide();
    wanted_ = inside;
    first_ = true;
    relayout();
}

void ScrollArea::reveal(Control& inside) {
    scroll_to(inside);
    first_ = false;
}

void ScrollArea::on_laid_out() {
    const WeakRef<> wanted = std::exchange(wanted_, {});
    if (!wanted || !wanted->visible_in_tree()) return;
    const Vec2 from = to_view().inverse() * (wanted->to_view() * Vec2()), over = from + wanted->size() - size();
    const auto least = [](double from, double over) { return std::min(from, std::max(0.0, over)); };
    scroll_to(offset_ + (first_ ? from : Vec2{least(from.x, over.x), least(from.y, over.y)}));
}

// ---- dragging ----

// Whether a finger that has come this far is the list's from now on. It is asked at each move until somebody has the finger. Exactly diagonal is along a row.
bool ScrollArea::decide(Vec2 way) {
    const double across = std::abs(way.x), down = std::abs(way.y);
    if (x_ == Axis::off) return down >= std::max(LOCK_PX, across) && max_offset().y > 0;
    if (across < down) return false;
    // A swipe along a row presses nothing, though all of it can be seen.
    visit_tree([](Control& c) { if (auto* button = dynamic_cast<Button*>(&c)) button->cancel_press(); });
    return way.x > 0 ? offset_.x > 0 : offset_.x < max_offset().x;
}

bool ScrollArea::intercept_touch(const Touch& t) {
    const auto finger = std::ranges::find(fingers_, t.finger, &Finger::id);
    if (t.phase == TouchEvent::down) {
        if (finger != fingers_.end()) fingers_.erase(finger);  // a row in this list had taken it, and saw it lift
        fingers_.push_back({t.finger, t.at_in_view, offset_});
        // A tap that stops a glide presses nothing.
        const bool stopped = gliding_ && std::abs(speed_) >= GLIDES;
        stop_glide();
        return stopped;
    }
    if (finger == fingers_.end()) return false;
    if (t.phase == TouchEvent::move) return drag(*finger, t);
    const Finger gone = *finger;
    fingers_.erase(finger);
    if (gone.drag == Drag::mine && t.phase == TouchEvent::up) fling(t.at_ms);
    return gone.drag == Drag::mine || moved_under(gone);
}

// Answers whether the finger is the list's.
bool ScrollArea::drag(Finger& finger, const Touch& t) {
    if (finger.drag == Drag::undecided) {
        const Vec2 way = t.at_in_view - finger.at;
        if (way.length() < LOCK_PX || !decide(way)) return moved_under(finger);
        finger.drag = Drag::mine;
        finger.at = t.at_in_view;
        samples_.clear();
        scroll_to(offset_);  // the drag begins here, whatever glided
    }
    Vec2 way = finger.at - t.at_in_view;
    finger.at = t.at_in_view;
    exact_ += along(way);
    follow();
    std::erase_if(samples_, [&](const Sample& sample) { return t.at_ms - sample.at_ms > FLING_MS; });
    samples_.push_back({t.at_ms, exact_});
    return true;
}

// Another hand has scrolled the list: what the finger came down on lies elsewhere now, and isn't pressed.
bool ScrollArea::moved_under(const Finger& finger) const { return finger.drag == Drag::undecided && distance(offset_, finger.offset) >= LOCK_PX; }

// What lies between the buttons is dragged as well.
bool ScrollArea::touch(const Touch&) { return true; }

bool ScrollArea::wheel(Vec2, double notches) {
    const Vec2 before = offset_, most = max_offset();
    const double way = -notches * NOTCH;
    if (y_ != Axis::off && most.y > 0) scroll_to(offset_ + Vec2{0, way});
    else if (x_ != Axis::off) scroll_to(offset_ + Vec2{way, 0});
    return !(before == offset_);  // at its end the list around it goes on
}

// ---- gliding ----

void ScrollArea::fling(double now_ms) {
    if (samples_.size() < 2) return;
    const Sample first = samples_.front(), last = samples_.back();
    if (now_ms - last.at_ms > RESTED_MS) return;
    const double dt = (last.at_ms - first.at_ms) / 1000;
    if (dt < 0.01) return;
    speed_ = std::clamp((last.exact - first.exact) / dt, -MAX_SPEED, MAX_SPEED);
    if (std::abs(speed_) < GLIDES) return;
    for (Finger& finger : fingers_)
        if (finger.drag == Drag::mine) finger.drag = Drag::undecided;  // one that only trembles doesn't stop the glide
    exact_ = along(offset_);
    gliding_ = true;
    set_updating(true);
}

void ScrollArea::stop_glide() {
    gliding_ = false;
    set_updating(false);
}

// To where a drag or a glide has come.
void ScrollArea::follow() {
    Vec2 to = offset_;
    along(to) = exact_;
    move_to(to);
}

void ScrollArea::update(double dt) {
    exact_ += speed_ * dt;
    speed_ *= std::exp(-FRICTION * dt);
    follow();
    if (std::abs(along(offset_) - exact_) > 0.5 || std::abs(speed_) < MIN_SPEED) stop_glide();
}

// ---- bars: they show while something scrolls, then fade ----

void ScrollArea::show_bars() {
    if (!root_view() || (x_ != Axis::on && y_ != Axis::on)) return;
    timeline().cancel(fading_);
    bars_ = 1;
    redraw();
    fading_ = timeline().after(0.8, [this] {
        fading_ = timeline().tween(0.3, [this](double t) {
            bars_ = 1 - t;
            redraw();
        });
    });
}

void ScrollArea::paint_over(Ctx& c) {
    if (bars_ <= 0) return;
    c.fillStyle = Colour(110 / 255.f, 62 / 255.f, 58 / 255.f, float(0.35 * bars_));
    auto thumb = [](double window, double content, double offset) {
        const double length = std::max(24.0, window * window / content);
        return std::pair(offset / (content - window) * (window - length), length);
    };
    c.beginPath();
    if (y_ == Axis::on && max_offset().y > 0) {
        const auto [at, length] = thumb(size().y, content_.y, offset_.y);
        c.roundRect(size().x - 2, at, 4, length, 2);
    }
    if (x_ == Axis::on && max_offset().x > 0) {
        const auto [at, length] = thumb(size().x, content_.x, offset_.x);
        c.roundRect(at, size().y - 2, length, 4, 2);
    }
    c.fill();
}

}  // namespace tuft
