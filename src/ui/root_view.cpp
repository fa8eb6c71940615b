#include "ui/root_view.h"

#include <limits>

#include "platform/clock.h"
#include "ui/layout.h"
#include "ui/page.h"
#include "ui/widgets.h"

namespace tuft {

namespace {

constexpr double VIEW_WIDTH = 540, VIEW_HEIGHT = 960;
constexpr double FRAME_SECONDS = 1.0 / 60;

// A page that allows it is shown at half the frame rate if no event has arrived for this time.
constexpr double HALF_RATE_AFTER_MS = 4000;
constexpr double HALF_RATE_SECONDS = 0.025;  // longer than one frame at 60 Hz, so that every other frame is left out

constexpr double TOOLTIP_DELAY = 0.6;  // seconds that a mouse must rest on a control
constexpr int TOOLTIP_LAYER = 90;
constexpr Colour TOOLTIP_BACKGROUND = "rgba(74,52,64,.92)", TOOLTIP_TEXT = "#FFF6EC";

// Adds a tooltip below its owner, or above it if there isn't enough space below.
Control& add_tooltip(Control& root, const std::string& text, const Rect& owner) {
    constexpr double DISTANCE = 8, VIEW_MARGIN = 4;
    Panel& tooltip = root.add<Panel>(plain_skin(TOOLTIP_BACKGROUND, 8), Edges(10, 5, 10, 6));
    tooltip.touch_filter = TouchFilter::ignore;
    tooltip.set_layer(TOOLTIP_LAYER);
    tooltip.add<Label>(text, Font(13, 700, Typeface::nunito), TOOLTIP_TEXT);

    const double w = tooltip.needed_width(), h = tooltip.needed_height(w);
    const double rightmost_x = std::max(VIEW_MARGIN, root.size().x - w - VIEW_MARGIN);
    const double x = std::clamp(owner.centre().x - w / 2, VIEW_MARGIN, rightmost_x);
    const bool fits_below = owner.bottom() + h + (DISTANCE + VIEW_MARGIN) < root.size().y;
    const double y = fits_below ? owner.bottom() + DISTANCE : owner.y - h - DISTANCE;
    tooltip.place_at({x, y, w, h});
    return tooltip;
}

// Controls that were removed in this frame. They are freed at the end of the frame, because the code that removed a
// control may be a function of that control, and still be running.
std::vector<std::unique_ptr<Control>>& removed_controls() {
    static std::vector<std::unique_ptr<Control>> list;
    return list;
}

}  // namespace

RootView::RootView()
    : root_(std::make_unique<Control>()), recorder_(std::make_unique<Ctx>()), draw_list_(&frame_) {
    root_->enter_root_view(this);
    fit(int(VIEW_WIDTH), int(VIEW_HEIGHT));
}

RootView::~RootView() {
    root_->leave_root_view();
    root_.reset();
    free_removed();
}

void RootView::free_later(std::unique_ptr<Control> control) { removed_controls().push_back(std::move(control)); }

void RootView::free_removed() {
    // Destroying a control may remove others, which are then added to the list.
    while (!removed_controls().empty()) {
        const auto controls = std::exchange(removed_controls(), {});
    }
}

// ---- the view ----

void RootView::fit(int pixels_wide, int pixels_high, SafeMargins covered) {
    const double w = std::max(1, pixels_wide), h = std::max(1, pixels_high);
    const bool is_wide = w * VIEW_HEIGHT > h * VIEW_WIDTH;
    const double pixels_per_unit = is_wide ? h / VIEW_HEIGHT : w / VIEW_WIDTH;
    const auto to_units = [pixels_per_unit](int pixels) { return std::max(0, pixels) / pixels_per_unit; };
    const Edges margins(to_units(covered.left), to_units(covered.top), to_units(covered.right),
                        to_units(covered.bottom));
    fit_view({w / pixels_per_unit, h / pixels_per_unit}, pixels_per_unit, margins);
}

void RootView::fit_view(Vec2 units, double pixels_per_unit, Edges covered) {
    hide_tooltip();
    if (pixels_per_unit != pixels_per_unit_) root_->visit_tree([](Control& control) { control.needs_paint_ = true; });
    size_ = units;
    pixels_per_unit_ = pixels_per_unit;
    safe_margins_ = covered;
    // Lay out everything, even if the size is the same: the safe margins may have changed.
    root_->visit_tree([](Control& control) { control.relayout(); });
    root_->set_box({0, 0, units.x, units.y});
    needs_picture_ = needs_layout_ = true;
}

void RootView::show_page(std::unique_ptr<Control> page) {
    if (page_) page_->remove();
    page_ = page.get();
    last_event_ms_ = steady_ms();
    if (page) root_->add(std::move(page));
}

// ---- input; see root_view_touches.cpp for touches ----

bool RootView::handle(const Event& event) {
    last_event_ms_ = steady_ms();
    if (const auto* e = std::get_if<TouchEvent>(&event)) return touch(*e);
    if (const auto* e = std::get_if<KeyEvent>(&event)) return key(*e);
    if (const auto* e = std::get_if<TextInputEvent>(&event))
        return focus_ && focus_->visible_in_tree() && focus_->type_text(e->text);
    if (const auto* e = std::get_if<HoverEvent>(&event)) return hover(to_view(e->at));
    if (const auto* e = std::get_if<FocusEvent>(&event)) {
        if (!e->has_focus) release_touches();
        send_to_all(e->has_focus ? AppEvent::focused : AppEvent::unfocused);
        return true;
    }
    if (const auto* e = std::get_if<SuspendEvent>(&event)) {
        if (e->is_suspended) release_touches();
        send_to_all(e->is_suspended ? AppEvent::suspended : AppEvent::resumed);
        return true;
    }
    if (const auto* e = std::get_if<WheelEvent>(&event)) return wheel(*e);
    return false;
}

// Returns the controls at a point that receive touches, the topmost first. The list ends with the
// first one that stops touches.
std::vector<RootView::Hit> RootView::controls_at(Vec2 at) const {
    std::vector<Hit> hits;
    // Searches a control and everything in it. Returns true when the search is over. `in_parent` is the point `at` in
    // the coordinate system in which the control's parent places its children.
    const auto search = [&hits, at](auto& self, Control& control, Vec2 in_parent) -> bool {
        const Transform to_parent = control.to_parent();
        if (!control.visible_ || to_parent.singular()) return false;
        const Vec2 in_control = to_parent.inverse() * in_parent;

        const bool is_inside = Rect{0, 0, control.box_.w, control.box_.h}.contains(in_control);
        const bool can_hit_children = control.enabled_ && (is_inside || control.clip_ == ClipShape::none);
        if (can_hit_children)
            for (size_t i = control.children_.size(); i-- > 0;)
                if (self(self, *control.children_[i], in_control - control.children_offset_)) return true;

        if (!control.touch_area().contains(in_control) || control.touch_filter == TouchFilter::ignore) return false;
        const bool stops_touches = control.touch_filter == TouchFilter::stop;
        if (control.enabled_) {
            hits.push_back({&control, in_control});
        } else if (stops_touches) {
            // A disabled control leaves its touches to its parent, so that a list can also be scrolled there.
            Control* parent = control.parent_;
            while (parent && parent->touch_filter == TouchFilter::ignore) parent = parent->parent_;
            if (parent) hits.push_back({parent, parent->to_view().inverse() * at});
        }
        return stops_touches;
    };
    search(search, *root_, at);
    return hits;
}

// Asks the controls under the mouse, each followed by its parents, until one uses the wheel.
bool RootView::wheel(const WheelEvent& e) {
    hide_tooltip();
    const Vec2 at = to_view(e.at);
    std::vector<Control*> asked;
    for (const Hit& hit : controls_at(at))
        for (Control* control = hit.control; control && control->root_view_; control = control->parent_) {
            const bool was_asked = std::ranges::find(asked, control) != asked.end();
            if (was_asked) break;
            asked.push_back(control);
            if (control->wheel(control->to_view().inverse() * at, e.notches)) return true;
        }
    return false;
}

// Asks the focused control and its parents, then all other visible controls from top to bottom, until one uses the key.
bool RootView::key(const KeyEvent& e) {
    std::vector<Control*> focused;
    if (focus_ && focus_->visible_in_tree())
        for (Control* control = focus_.get(); control; control = control->parent_) focused.push_back(control);

    std::vector<Control*> receivers = focused;
    const auto add_visible = [&](auto& self, Control& control) -> void {
        if (!control.visible_) return;
        for (size_t i = control.children_.size(); i-- > 0;) self(self, *control.children_[i]);
        const bool is_listed = std::ranges::find(focused, &control) != focused.end();
        if (!is_listed) receivers.push_back(&control);
    };
    add_visible(add_visible, *root_);

    for (Control* control : receivers) {
        const bool was_removed = !control->root_view_;  // by a control that was asked earlier
        if (!was_removed && control->key(e)) return true;
    }
    return false;
}

// Shows the tooltip and the hand cursor of the control under the mouse. Controls without either are skipped. Returns
// whether a control was found.
bool RootView::hover(Vec2 at) {
    const auto hits = controls_at(at);
    const auto reacts = [](const Hit& hit) { return hit.control->hand_cursor || !hit.control->tooltip.empty(); };
    const auto hit = std::ranges::find_if(hits, reacts);
    const WeakRef<> control = hit == hits.end() ? WeakRef<>() : WeakRef<>(hit->control);
    if (control.get() == hovered_.get()) return bool(control);

    hovered_ = control;
    hide_tooltip();
    show_hand_cursor(control && control->hand_cursor);
    if (control && !control->tooltip.empty())
        tooltip_timer_ = root_->timeline().after(TOOLTIP_DELAY, [this, control] {
            if (!control || !control->visible_in_tree()) return;
            tooltip_ = &add_tooltip(*root_, control->tooltip, control->view_box());
        });
    return bool(control);
}

void RootView::hide_tooltip() {
    root_->timeline().cancel(tooltip_timer_);
    if (tooltip_) tooltip_->remove();
    tooltip_ = {};
}

void RootView::send_to_all(AppEvent event) {
    std::vector<Control*> controls;
    root_->visit_tree([&controls](Control& control) { controls.push_back(&control); });
    for (Control* control : controls) {
        const bool was_removed = !control->root_view_;  // by a control that received the event earlier
        if (!was_removed) control->on_app_event(event);
    }
}

void RootView::focus(Control* control) {
    if (focus_.get() == control) return;
    const WeakRef<> previous = std::exchange(focus_, WeakRef<>(control));
    if (previous) previous->on_focus_changed(false);
    if (control) control->on_focus_changed(true);
}

// Clears everything that refers to a control, because the control leaves the tree.
void RootView::forget(const Control& control) {
    needs_picture_ = true;
    if (focus_.get() == &control) focus(nullptr);
    if (hovered_.get() == &control) {
        hovered_ = {};
        hide_tooltip();
    }
    if (page_ == &control) page_ = nullptr;
    std::erase_if(fingers_, [&](const Finger& finger) { return finger.holder.get() == &control; });
}

// ---- frames ----

void RootView::run_at_frame_end(std::function<void()> function) { at_frame_end_.push_back(std::move(function)); }

// Advances the timelines of all controls, and updates those that are visible.
void RootView::update_controls(double dt) {
    struct Entry {
        Control* control;
        bool is_visible;
    };
    std::vector<Entry> entries;
    const auto collect = [&entries](auto& self, Control& control, bool is_parent_visible) -> void {
        const bool is_visible = is_parent_visible && control.visible_;
        const bool has_busy_timeline = control.timeline_ && control.timeline_->busy();
        if ((control.updating_ && is_visible) || has_busy_timeline) entries.push_back({&control, is_visible});
        for (const auto& child : control.children_) self(self, *child, is_visible);
    };
    collect(collect, *root_, true);

    for (const Entry& entry : entries) {
        Control& control = *entry.control;
        // Check root_view_ again each time: any update may remove this control.
        if (control.root_view_ && control.timeline_) control.timeline_->step(dt);
        if (!control.root_view_ || !control.updating_ || !entry.is_visible) continue;
        control.since_last_update_ += dt;
        // An update may come up to half a frame early, so that intervals are right on average.
        const bool is_due = control.since_last_update_ + FRAME_SECONDS / 2 >= control.update_interval_;
        if (is_due) control.update(std::exchange(control.since_last_update_, 0));
    }
}

// Lays out all controls. A control may change its needed size while it is laid out, so the layout is repeated
// a few times if necessary.
void RootView::lay_out_controls() {
    constexpr int MAX_ROUNDS = 4;
    for (int round = 0; needs_layout_ && round < MAX_ROUNDS; round++) {
        needs_layout_ = false;
        root_->lay_out();
    }
}

bool RootView::step(double dt, bool may_paint) {
    for (PressGuard& guard : press_guards_) guard.seconds_left -= dt;
    std::erase_if(press_guards_, [](const PressGuard& guard) { return guard.seconds_left <= 0; });

    update_controls(dt);
    for (const auto& function : std::exchange(at_frame_end_, {})) function();
    lay_out_controls();
    if (focus_ && !focus_->visible_in_tree()) focus(nullptr);
    free_removed();

    has_last_step_changed_picture_ = needs_picture_;
    if (!needs_picture_ || !may_paint) return false;
    needs_picture_ = false;
    compose_picture();
    return true;
}

double RootView::seconds_until_next_frame() const {
    if (needs_picture_ || needs_layout_ || !at_frame_end_.empty()) return 0;
    const auto* const page = dynamic_cast<const Page*>(page_);
    const bool is_idle = fingers_.empty() && steady_ms() - last_event_ms_ > HALF_RATE_AFTER_MS;
    const bool has_half_rate = page && is_idle && page->allows_half_frame_rate();

    double shortest = std::numeric_limits<double>::infinity();
    const auto search = [&shortest, has_half_rate, page](auto& self, const Control& control,
                                                         bool is_parent_visible) -> void {
        const bool is_visible = is_parent_visible && control.visible_;
        if (control.updating_ && is_visible) {
            const bool is_slowed = has_half_rate && (&control == page || dynamic_cast<const Scene*>(&control));
            const double until_update = control.update_interval_ - control.since_last_update_;
            const double min_wait = is_slowed ? HALF_RATE_SECONDS : 0;
            shortest = std::min(shortest, std::max(min_wait, until_update));
        }
        if (control.timeline_) shortest = std::min(shortest, control.timeline_->seconds_until_due());
        for (const auto& child : control.children_) self(self, *child, is_visible);
    };
    search(search, *root_, true);
    // Controls whose updates don't change the picture needn't be updated more often than 60 times a second.
    return has_last_step_changed_picture_ ? shortest : std::max(shortest, FRAME_SECONDS);
}

std::span<const DrawList* const> RootView::draw_lists() const { return {&draw_list_, 1}; }

// ---- for programs that drive the game ----

std::vector<RootView::VisibleControl> RootView::visible_controls() {
    std::vector<VisibleControl> visible;
    const auto search = [&visible](auto& self, Control& control, Rect clip) -> void {
        if (!control.visible_ || control.alpha_ <= 0) return;
        const Rect box = intersection(control.view_box(), clip);
        const bool is_named = !control.id.empty() || !control.shown_text().empty();
        if (!box.empty() && is_named) visible.push_back({&control, box});
        if (control.clip_ != ClipShape::none) clip = box;
        for (const auto& child : control.children_) self(self, *child, clip);
    };
    search(search, *root_, {0, 0, size_.x, size_.y});
    return visible;
}

}  // namespace tuft
