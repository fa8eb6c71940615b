// How a RootView decides which control receives a touch. Usually this is the control that accepts
// the press, unless a list around it takes the finger over. There are four more rules, because
// players tap in a hurry, and hold the phone while they play:
// - A double tap counts for the control that the first tap hit, not for one that has appeared since.
// - Controls that are still appearing ignore presses.
// - A finger that lifts far from where it came down has swiped, not tapped.
// - A finger that keeps still for long is taken for a thumb that holds the phone. That takes less time if another
//   finger comes down.
//
// The last two rules don't apply to a mouse.
#include "ui/root_view.h"

namespace tuft {

namespace {

// Two taps this close to each other, in time and place, are a double tap.
constexpr double DOUBLE_TAP_MS = 500, DOUBLE_TAP_UNITS = 20;
constexpr double SWIPE_UNITS = 36;  // a finger that lifts this far from where it came down doesn't tap
// A single finger that keeps still this long is taken for a thumb that holds the phone. It is longer than
// REST_SECONDS, which counts once a second finger has come down, because some players press slowly.
constexpr double REST_ALONE_SECONDS = 3;

// Returns the touch as the control sees it.
Touch touch_for(const Control& control, const TouchEvent& e, Vec2 at, bool would_tap = true) {
    return {.phase = e.phase,
            .finger = e.finger,
            .at = control.to_view().inverse() * at,
            .at_in_view = at,
            .at_ms = e.at_ms,
            .would_tap = would_tap};
}

// Sends a "cancel" to the controls from `first` up to `new_holder`, which may have followed the
// finger in intercept_touch().
void cancel_interceptors(WeakRef<> first, const WeakRef<>& new_holder, TouchEvent e, Vec2 at) {
    e.phase = TouchEvent::cancel;
    for (WeakRef<> control = first; control && new_holder && control.get() != new_holder.get();
         control = control->parent())
        control->intercept_touch(touch_for(*control, e, at));
}

// Asks a control, then its parents, whether they intercept a press. Returns the one that does, or null. `asked` lists
// the controls that were asked about this press already. They aren't asked again.
Control* find_interceptor(Control& first, const TouchEvent& e, Vec2 at, std::vector<Control*>& asked) {
    for (Control* control = &first; control; control = control->parent()) {
        const bool was_asked = std::ranges::find(asked, control) != asked.end();
        if (was_asked) return nullptr;  // the parents of this control were asked, too
        asked.push_back(control);
        if (control->intercept_touch(touch_for(*control, e, at))) return control;
    }
    return nullptr;
}

}  // namespace

// ---- fingers ----

bool RootView::Finger::is_resting(double now_ms) const {
    if (is_mouse) return false;
    const double rest_seconds = is_alone ? REST_ALONE_SECONDS : RestingTouchDetector::REST_SECONDS;
    if (!movement.is_resting(now_ms / 1000, rest_seconds)) return false;
    return !holder || !holder->accepts_resting_finger();
}

RootView::Finger* RootView::find_finger(int id) {
    const auto finger = std::ranges::find(fingers_, id, &Finger::id);
    return finger == fingers_.end() ? nullptr : &*finger;
}

void RootView::remove_finger(int id) {
    std::erase_if(fingers_, [id](const Finger& finger) { return finger.id == id; });
}

void RootView::add_finger(Finger finger, Control& holder) {
    finger.holder = holder;
    fingers_.push_back(std::move(finger));
}

void RootView::release_touches() {
    hide_tooltip();
    for (const Finger& finger : std::exchange(fingers_, {})) release(finger);
}

// Cancels the touch of a finger that is no longer in fingers_.
void RootView::release(const Finger& finger) {
    const Touch cancel{.phase = TouchEvent::cancel, .finger = finger.id};
    for (WeakRef<> control = finger.holder; control; control = control->parent_) {
        control->intercept_touch(cancel);
        const bool is_holder = control && control.get() == finger.holder.get();
        if (is_holder && !finger.waits_for_list) control->touch(cancel);
    }
}

// Cancels the touches of thumbs that hold the phone, so that they don't get in the way of another finger.
void RootView::release_resting_fingers(double now_ms) {
    const auto is_active = [now_ms](const Finger& finger) { return !finger.is_resting(now_ms); };
    const auto resting = std::ranges::partition(fingers_, is_active);
    const std::vector<Finger> released(resting.begin(), resting.end());
    fingers_.erase(resting.begin(), resting.end());
    for (const Finger& finger : released) release(finger);
}

bool RootView::is_touched(const Control& control) const {
    for (const Finger& finger : fingers_)
        for (const Control* touched = finger.holder.get(); touched; touched = touched->parent_)
            if (touched == &control) return true;
    return false;
}

// ---- touch events ----

bool RootView::touch(const TouchEvent& e) {
    const Vec2 at = to_view(e.at);
    Finger* finger = find_finger(e.finger);
    if (e.phase == TouchEvent::down) {
        const bool was_up_lost = finger != nullptr;
        if (was_up_lost) touch({TouchEvent::cancel, e.finger, e.at, e.at_ms});
        return begin_touch(e, at, Gesture::any);
    }
    return finger && continue_touch(*finger, e, at);
}

// Offers a new finger to the controls under it, the topmost first. Returns whether one of them accepted it.
bool RootView::begin_touch(const TouchEvent& e, Vec2 at, Gesture gesture) {
    hide_tooltip();
    if (last_tap_.finger == e.finger) last_tap_.finger = -1;  // this finger's next events don't belong to the last tap
    for (Finger& other : fingers_) other.is_alone = false;
    release_resting_fingers(e.at_ms);

    Finger finger{.id = e.finger,
                  .start = at,
                  .movement = {at, e.at_ms / 1000, DOUBLE_TAP_UNITS},
                  .can_only_drag = gesture == Gesture::drag_only,
                  .is_mouse = e.is_mouse,
                  .is_alone = fingers_.empty()};
    bool is_press_ignored = false;
    std::vector<Control*> asked;
    const auto hits = controls_at(at);
    for (const Hit& hit : hits) {
        if (Control* interceptor = find_interceptor(*hit.control, e, at, asked)) {
            cancel_interceptors(hit.control, interceptor, e, at);
            add_finger(finger, *interceptor);
            return true;
        }
        const bool was_removed = !hit.control->root_view_;  // by a control that was asked earlier
        if (was_removed) continue;
        if (gesture == Gesture::any && should_ignore_press(e, at, *hit.control)) {
            is_press_ignored = true;
            continue;
        }
        if (offer_press(finger, hit, e, at)) return true;
    }

    // No control accepted the press, but a list may still take the finger over when the finger moves. Only the control
    // that holds the finger and its parents are asked for that. So the rearmost control under the finger holds it: if
    // there is a list at this point, that control is the list or a part of it.
    finger.waits_for_list = true;
    finger.is_press_ignored = is_press_ignored;
    Control* const rearmost = hits.empty() ? nullptr : hits.back().control;
    const bool is_still_there = rearmost && rearmost->root_view_;
    if (is_still_there) add_finger(finger, *rearmost);
    return false;
}

// Offers a new finger to a control. Returns whether the control accepts it.
bool RootView::offer_press(const Finger& finger, const Hit& hit, const TouchEvent& e, Vec2 at) {
    // Hold the finger before asking the control: its touch() may call release_touches(), which has to find the finger.
    add_finger(finger, *hit.control);
    // The press may change the control's text or its neighbours, so describe the tap before asking the control, too.
    LastTap tap{.finger = e.finger,
                .at_ms = e.at_ms,
                .at = at,
                .control = hit.control,
                .id = hit.control->id,
                .text = hit.control->shown_text(),
                .nearby = controls_near(at)};
    const Touch down{.phase = e.phase, .finger = e.finger, .at = hit.at, .at_in_view = at, .at_ms = e.at_ms};
    if (hit.control->touch(down)) {
        last_tap_ = std::move(tap);
        return true;
    }
    remove_finger(e.finger);
    return false;
}

// Handles a move, up or cancel of a finger that is held by a control. Returns whether a control used it.
bool RootView::continue_touch(Finger& held_finger, const TouchEvent& e, Vec2 at) {
    const bool has_strayed = e.phase == TouchEvent::move && distance(at, held_finger.start) > DOUBLE_TAP_UNITS;
    held_finger.movement.move(at, e.at_ms / 1000);
    const Finger finger = held_finger;  // a copy, because held_finger may be removed below
    if (last_tap_.finger == e.finger) {
        last_tap_.at_ms = e.at_ms;
        if (has_strayed) last_tap_ = {};
    }

    // A control that was hidden or disabled while the finger was on it receives a "cancel".
    const WeakRef<>& holder = finger.holder;
    const bool can_be_touched = holder && holder->visible_in_tree() && holder->enabled_;
    const bool lifts_resting_finger = e.phase == TouchEvent::up && finger.is_resting(e.at_ms);
    TouchEvent event = e;
    if (!can_be_touched || lifts_resting_finger) event.phase = TouchEvent::cancel;
    if (event.phase == TouchEvent::up || event.phase == TouchEvent::cancel) remove_finger(e.finger);
    if (!holder) return false;

    for (WeakRef<> control = holder; control; control = control->parent_) {
        if (!control->intercept_touch(touch_for(*control, event, at))) continue;
        Finger* dragging = find_finger(e.finger);
        if (dragging && has_strayed) dragging->movement.mark_intentional();
        if (control.get() == holder.get()) break;
        hand_over(finger, *control, e, at);
        return true;
    }

    // The press was ignored, but now the finger drags. Begin a new press at this point, so that the control or
    // list there can be dragged.
    if (finger.is_press_ignored && has_strayed) {
        touch({TouchEvent::cancel, e.finger, e.at, e.at_ms});
        return begin_touch({TouchEvent::down, e.finger, e.at, e.at_ms, e.is_mouse}, at, Gesture::drag_only);
    }
    if (!holder || finger.waits_for_list) return false;
    const bool is_near_start = finger.is_mouse || distance(at, finger.start) < SWIPE_UNITS;
    const bool would_tap = is_near_start && !finger.can_only_drag;
    return holder->touch(touch_for(*holder, event, at, would_tap));
}

// Gives a finger to a control that has intercepted it. The controls that had the finger before receive a "cancel".
void RootView::hand_over(const Finger& finger, Control& new_holder, const TouchEvent& e, Vec2 at) {
    const WeakRef<> taker = new_holder;
    TouchEvent cancel = e;
    cancel.phase = TouchEvent::cancel;
    if (finger.holder && !finger.waits_for_list) finger.holder->touch(touch_for(*finger.holder, cancel, at));
    cancel_interceptors(finger.holder, taker, e, at);
    if (Finger* held = find_finger(finger.id)) {
        held->holder = taker;
        held->waits_for_list = held->is_press_ignored = false;
    }
}

// ---- presses that were meant for something else ----

void RootView::ignore_presses(Control& control, double seconds) { press_guards_.push_back({control, seconds}); }

void RootView::expect_tap() {
    last_tap_ = {};
    press_guards_.clear();
}

// Returns whether a press on this control is ignored, because the player probably meant something else. That is so if
// the control is still appearing, and for the second tap of a double tap whose first tap hit another control.
bool RootView::should_ignore_press(const TouchEvent& e, Vec2 at, const Control& control) const {
    const auto guarded_control = [](const PressGuard& guard) { return guard.control.get(); };
    for (const Control* ancestor = &control; ancestor; ancestor = ancestor->parent_)
        if (std::ranges::find(press_guards_, ancestor, guarded_control) != press_guards_.end()) return true;

    const bool is_double_tap =
        e.at_ms - last_tap_.at_ms <= DOUBLE_TAP_MS && distance(at, last_tap_.at) <= DOUBLE_TAP_UNITS;
    if (!is_double_tap) return false;

    const Control* first_tapped = last_tap_.control.get();
    // A page may have replaced the control by a new one that looks the same.
    const bool replaces_first =
        !last_tap_.id.empty() && control.id == last_tap_.id && control.shown_text() == last_tap_.text;
    if (&control == first_tapped || replaces_first) return false;

    // Players may also tap two neighbouring controls quickly. That counts if both controls were there at the first tap.
    const bool is_first_still_there =
        first_tapped && first_tapped->visible_in_tree() &&
        first_tapped->touch_area().contains(first_tapped->to_view().inverse() * last_tap_.at);
    const auto& nearby = last_tap_.nearby;
    const bool was_control_there = std::ranges::find(nearby, &control, &WeakRef<>::get) != nearby.end();
    return !is_first_still_there || !was_control_there;
}

// Returns all controls, at any depth, that the second tap of a double tap at this point could hit.
std::vector<WeakRef<>> RootView::controls_near(Vec2 at) const {
    std::vector<WeakRef<>> controls;
    const auto search = [&controls](auto& self, Control& control, Vec2 in_parent) -> void {
        const Transform to_parent = control.to_parent();
        if (!control.visible_ || to_parent.singular()) return;
        const Vec2 in_control = to_parent.inverse() * in_parent;
        const bool is_near = control.touch_area().expanded(DOUBLE_TAP_UNITS).contains(in_control);
        if (is_near) controls.emplace_back(control);
        else if (control.clip_ != ClipShape::none) return;  // clipped children can't be touched outside the control
        for (const auto& child : control.children_) self(self, *child, in_control - control.children_offset_);
    };
    search(search, *root_, at);
    return controls;
}

}  // namespace tuft
