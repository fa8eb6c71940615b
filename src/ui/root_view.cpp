#include "ui/root_view.h"

#include <limits>

#include "platform/clock.h"
#include "ui/layout.h"
#include "ui/page.h"
#include "ui/widgets.h"

namespace tuft {

namespace {
constexpr double VIEW_W = 540, VIEW_H = 960;
constexpr double FRAME = 1.0 / 60;
constexpr double LEFT_ALONE = 4000;  // ms without a touch, after which a calm page's pictures come half as often:
constexpr double CALM_REST = 0.025;  // so long after the last one, a screen of 60 a second shows every other
constexpr double TIP_DELAY = 0.6;  // seconds that a mouse must rest on a control
constexpr int TIP_LAYER = 90;
constexpr Colour TIP_GROUND = "rgba(74,52,64,.92)", TIP_WORDS = "#FFF6EC";

// What a control is for, beneath it, or above it at the lower end of the view.
Control& show_tip(Control& root, const std::string& text, const Rect& owner) {
    Panel& tip = root.add<Panel>(plain_skin(TIP_GROUND, 8), Edges(10, 5, 10, 6));
    tip.touch_filter = TouchFilter::ignore;
    tip.set_layer(TIP_LAYER);
    tip.add<Label>(text, Font(13, 700, Typeface::nunito), TIP_WORDS);
    const double w = tip.needed_width(), h = tip.needed_height(w), x = owner.centre().x - w / 2;
    tip.place_at({std::clamp(x, 4.0, std::max(4.0, root.size().x - w - 4)), owner.bottom() + h + 12 < root.size().y ? owner.bottom() + 8 : owner.y - h - 8, w, h});
    return tip;
}

// Removed controls, until the frame is over: whoever removed them may be one of them.
std::vector<std::unique_ptr<Control>>& removed() {
    static std::vector<std::unique_ptr<Control>> list;
    return list;
}
}  // namespace

RootView::RootView() : root_(std::make_unique<Control>()), recorder_(std::make_unique<Ctx>()), list_(&frame_) {
    root_->enter(this);
    fit(int(VIEW_W), int(VIEW_H));
}

RootView::~RootView() {
    root_->leave();
    root_.reset();
    free_removed();
}

void RootView::free_later(std::unique_ptr<Control> control) { removed().push_back(std::move(control)); }

void RootView::free_removed() {
    // Those that go may remove others on their way out.
    while (!removed().empty()) {
        const auto going = std::exchange(removed(), {});
    }
}

// ---- the view ----

void RootView::fit(int pixels_wide, int pixels_high, SafeMargins covered) {
    const double w = std::max(1, pixels_wide), h = std::max(1, pixels_high);
    const double px = w * VIEW_H > h * VIEW_W ? h / VIEW_H : w / VIEW_W;
    auto units = [px](int pixels) { return std::max(0, pixels) / px; };
    fit_view({w / px, h / px}, px, {units(covered.left), units(covered.top), units(covered.right), units(covered.bottom)});
}

void RootView::fit_view(Vec2 units, double pixels_per_unit, Edges covered) {
    hide_tip();
    if (pixels_per_unit != pixels_per_unit_) root_->visit_tree([](Control& c) { c.stale_ = true; });
    size_ = units;
    pixels_per_unit_ = pixels_per_unit;
    safe_margins_ = covered;
    // What stands clear of the safe margins may have to move though the view's size is the same.
    root_->visit_tree([](Control& c) { c.relayout(); });
    root_->set_box({0, 0, units.x, units.y});
    changed_ = unlaid_ = true;
}

void RootView::show_page(std::unique_ptr<Control> page) {
    if (page_) page_->remove();
    page_ = page.get();
    touched_at_ = steady_ms();
    if (page) root_->add(std::move(page));
}

// ---- what happens ----

// All controls under a point that get touches, the topmost first, down to the first one that lets nothing through. What can't be pressed now
// leaves them to what it lies on: a list is swiped there as well.
std::vector<RootView::Hit> RootView::under(Vec2 at) const {
    std::vector<Hit> hits;
    auto look = [&hits, at](auto& self, Control& c, Vec2 p) -> bool {
        const Transform to_parent = c.to_parent();
        if (!c.visible_ || to_parent.singular()) return false;
        const Vec2 own = to_parent.inverse() * p;
        const bool inside = Rect{0, 0, c.box_.w, c.box_.h}.contains(own);
        if (c.enabled_ && (inside || c.clip_ == ClipShape::none))
            for (size_t i = c.children_.size(); i-- > 0;)
                if (self(self, *c.children_[i], own - c.children_offset_)) return true;
        if (!c.touch_area().contains(own) || c.touch_filter == TouchFilter::ignore) return false;
        if (c.enabled_) {
            hits.push_back({&c, own});
        } else if (c.touch_filter == TouchFilter::stop) {
            Control* around = c.parent_;
            while (around && around->touch_filter == TouchFilter::ignore) around = around->parent_;
            if (around) hits.push_back({around, around->to_view().inverse() * at});
        }
        return c.touch_filter == TouchFilter::stop;
    };
    look(look, *root_, at);
    return hits;
}

// Asks the controls under the mouse, each followed by its parents, until one answers true.
bool RootView::wheel(const WheelEvent& e) {
    hide_tip();
    const Vec2 at = to_view(e.at);
    std::vector<Control*> asked;
    for (const Hit& hit : under(at))
        for (Control* c = hit.control; c && c->root_view_; c = c->parent_) {
            if (std::find(asked.begin(), asked.end(), c) != asked.end()) break;
            asked.push_back(c);
            if (c->wheel(c->to_view().inverse() * at, e.notches)) return true;
        }
    return false;
}

bool RootView::handle(const Event& event) {
    touched_at_ = steady_ms();
    if (const auto* e = std::get_if<TouchEvent>(&event)) return touch(*e);
    if (const auto* e = std::get_if<KeyEvent>(&event)) return key(*e);
    if (const auto* e = std::get_if<TextInputEvent>(&event)) return focus_ && focus_->visible_in_tree() && focus_->type_text(e->text);
    if (const auto* e = std::get_if<HoverEvent>(&event)) return hover(to_view(e->at));
    if (const auto* e = std::get_if<FocusEvent>(&event)) {
        if (!e->has_focus) release_touches();
        tell(e->has_focus ? AppEvent::focused : AppEvent::unfocused);
        return true;
    }
    if (const auto* e = std::get_if<SuspendEvent>(&event)) {
        if (e->is_suspended) release_touches();
        tell(e->is_suspended ? AppEvent::suspended : AppEvent::resumed);
        return true;
    }
    if (const auto* e = std::get_if<WheelEvent>(&event)) return wheel(*e);
    return false;
}

bool RootView::key(const KeyEvent& e) {
    std::vector<Control*> order;
    if (focus_ && focus_->visible_in_tree())
        for (Control* c = focus_.get(); c; c = c->parent_) order.push_back(c);
    // Everything that can be seen, the lowest first.
    std::vector<Control*> all;
    auto list = [&all](auto& self, Control& c) -> void {
        if (!c.visible_) return;
        all.push_back(&c);
        for (const auto& child : c.children_) self(self, *child);
    };
    list(list, *root_);
    const size_t focused = order.size();
    for (size_t i = all.size(); i-- > 0;)
        if (std::find(order.begin(), order.begin() + long(focused), all[i]) == order.begin() + long(focused)) order.push_back(all[i]);
    for (Control* c : order)
        if (c->root_view_ && c->key(e)) return true;
    return false;
}

bool RootView::hover(Vec2 at) {
    // Whatever else lies above it tells a mouse nothing.
    const auto hits = under(at);
    const auto telling = std::ranges::find_if(hits, [](const Hit& hit) { return hit.control->hand_cursor || !hit.control->tooltip.empty(); });
    const WeakRef<> now = telling == hits.end() ? WeakRef<>() : WeakRef<>(telling->control);
    if (now.get() == hovered_.get()) return bool(now);
    hovered_ = now;
    hide_tip();
    show_hand_cursor(now && now->hand_cursor);
    if (now && !now->tooltip.empty())
        tip_due_ = root_->timeline().after(TIP_DELAY, [this, now] {
            if (now && now->visible_in_tree()) tip_ = &show_tip(*root_, now->tooltip, now->view_box());
        });
    return bool(now);
}

void RootView::hide_tip() {
    root_->timeline().cancel(tip_due_);
    if (tip_) tip_->remove();
    tip_ = {};
}

void RootView::tell(AppEvent event) {
    std::vector<Control*> all;
    root_->visit_tree([&all](Control& c) { all.push_back(&c); });
    for (Control* c : all)
        if (c->root_view_) c->on_app_event(event);
}

void RootView::focus(Control* control) {
    if (focus_.get() == control) return;
    const WeakRef<> before = std::exchange(focus_, WeakRef<>(control));
    if (before) before->on_focus_changed(false);
    if (control) control->on_focus_changed(true);
}

void RootView::forget(const Control& control) {
    changed_ = true;
    if (focus_.get() == &control) focus(nullptr);
    if (hovered_.get() == &control) {
        hovered_ = {};
        hide_tip();
    }
    if (page_ == &control) page_ = nullptr;
    std::erase_if(fingers_, [&](const Finger& f) { return f.holder.get() == &control; });
}

void RootView::run_at_frame_end(std::function<void()> what) { at_frame_end_.push_back(std::move(what)); }

// ---- frames ----

void RootView::move(double dt) {
    struct Mover {
        Control* control;
        bool seen;
    };
    std::vector<Mover> movers;
    auto list = [&movers](auto& self, Control& c, bool seen) -> void {
        seen = seen && c.visible_;
        if ((c.updating_ && seen) || (c.timeline_ && c.timeline_->busy())) movers.push_back({&c, seen});
        for (const auto& child : c.children_) self(self, *child, seen);
    };
    list(list, *root_, true);
    for (const Mover& m : movers) {
        if (m.control->root_view_ && m.control->timeline_) m.control->timeline_->step(dt);
        Control& c = *m.control;
        if (!c.root_view_ || !c.updating_ || !m.seen) continue;
        c.waited_ += dt;
        if (c.waited_ + FRAME / 2 >= c.update_interval_) c.update(std::exchange(c.waited_, 0));
    }
}

bool RootView::step(double dt, bool picture) {
    std::erase_if(press_guards_, [dt](PressGuard& guard) { return (guard.left -= dt) <= 0; });
    move(dt);
    for (const auto& what : std::exchange(at_frame_end_, {})) what();
    // A control may ask for another size when it learns its own; a few rounds settle that.
    for (int round = 0; unlaid_ && round < 4; round++) {
        unlaid_ = false;
        root_->lay_out();
    }
    if (focus_ && !focus_->visible_in_tree()) focus(nullptr);
    free_removed();
    unseen_ = !changed_;
    if (!changed_ || !picture) return false;
    changed_ = false;
    paint(*root_);
    return true;
}

double RootView::seconds_until_next_frame() const {
    if (changed_ || unlaid_ || !at_frame_end_.empty()) return 0;
    double least = std::numeric_limits<double>::infinity();
    const auto* const page = dynamic_cast<const Page*>(page_);
    const bool calm = page && fingers_.empty() && steady_ms() - touched_at_ > LEFT_ALONE &&
                      page->allows_half_frame_rate();
    auto look = [&least, calm, page](auto& self, const Control& c, bool seen) -> void {
        seen = seen && c.visible_;
        const double rest = calm && (&c == page || dynamic_cast<const Scene*>(&c)) ? CALM_REST : 0;
        if (c.updating_ && seen) least = std::min(least, std::max(rest, c.update_interval_ - c.waited_));
        if (c.timeline_) least = std::min(least, c.timeline_->idle_seconds());
        for (const auto& child : c.children_) self(self, *child, seen);
    };
    look(look, *root_, true);
    return unseen_ ? std::max(least, FRAME) : least;
}

std::span<const DrawList* const> RootView::draw_lists() const { return {&list_, 1}; }

// ---- for the outside driver ----

std::vector<RootView::VisibleControl> RootView::visible_controls() {
    std::vector<VisibleControl> all;
    auto look = [&all](auto& self, Control& c, Rect window) -> void {
        if (!c.visible_ || c.alpha_ <= 0) return;
        const Rect box = intersection(c.view_box(), window);
        if (!box.empty() && (!c.id.empty() || !c.shown_text().empty())) all.push_back({&c, box});
        if (c.clip_ != ClipShape::none) window = box;
        for (const auto& child : c.children_) self(self, *child, window);
    };
    look(look, *root_, {0, 0, size_.x, size_.y});
    return all;
}

}  // namespace tuft
