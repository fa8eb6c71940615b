// What a finger means. A control that has taken one gets all the rest of it, unless a list around it takes it over. Besides, people are hurried, and hold
// the phone while they play:
// - the second of two quick taps means what the first one did, not what has come up since;
// - nothing is pressed while it still comes up;
// - a finger that lifts far from where it came down has swiped, and one that has kept still for long only holds the phone: sooner where another one
//   comes down, as slow hands press for long. A mouse does neither.
#include "ui/root_view.h"

namespace tuft {

namespace {
constexpr double AGAIN_MS = 500, AGAIN_UNITS = 20;  // a tap so soon after the last one, and so near to it, means the same
constexpr double RESTS_ALONE = 3;                   // seconds: a finger that keeps still for so long holds the phone
constexpr double SWIPE = 36;                        // units: who lifts so far from where the finger came down doesn't tap

Touch seen_by(const Control& control, const TouchEvent& e, Vec2 at, bool taps = true) {
    return {e.phase, e.finger, control.to_view().inverse() * at, at, e.at_ms, taps};
}

// A control has taken a finger over: those below it that have followed the finger let it go.
void take_away(WeakRef<> from, const WeakRef<>& taker, TouchEvent e, Vec2 at) {
    e.phase = TouchEvent::cancel;
    for (; from && taker && from.get() != taker.get(); from = from->parent())
        from->intercept_touch(seen_by(*from, e, at));
}
}  // namespace

bool RootView::Finger::rests(double now_ms) const {
    return !mouse && contact.is_resting(now_ms / 1000, alone ? RESTS_ALONE : RestingTouchDetector::REST_SECONDS) && !(holder && holder->accepts_resting_finger());
}

bool RootView::touch(const TouchEvent& e) {
    const Vec2 at = to_view(e.at);
    const auto finger = std::find_if(fingers_.begin(), fingers_.end(), [&](const Finger& f) { return f.id == e.finger; });
    if (e.phase == TouchEvent::down) {
        if (finger != fingers_.end()) touch({TouchEvent::cancel, e.finger, e.at, e.at_ms});  // its lifting got lost
        return press(e, at);
    }
    if (finger == fingers_.end()) return false;

    const bool strays = e.phase == TouchEvent::move && distance(at, finger->from) > AGAIN_UNITS;
    finger->contact.move(at, e.at_ms / 1000);
    const WeakRef<> holder = finger->holder;
    const bool unused = finger->unused, late = finger->late, taps = !finger->swipes && (finger->mouse || distance(at, finger->from) < SWIPE);
    TouchEvent now = e;
    if (e.phase == TouchEvent::up && finger->rests(e.at_ms)) now.phase = TouchEvent::cancel;
    // What was hidden, switched off or removed under the finger gets no more of it.
    const bool reachable = holder && holder->root_view_ && holder->visible_in_tree() && holder->enabled_;
    if (!reachable) now.phase = TouchEvent::cancel;
    if (now.phase == TouchEvent::up || now.phase == TouchEvent::cancel) fingers_.erase(finger);
    if (tap_.finger == e.finger) tap_.at_ms = e.at_ms;
    if (strays && tap_.finger == e.finger) tap_ = {};  // it doesn't tap
    if (!holder) return false;

    for (WeakRef<> c = holder; c; c = c->parent_) {
        if (!c->intercept_touch(seen_by(*c, now, at))) continue;
        for (Finger& f : fingers_)
            if (f.id == e.finger && strays) f.contact.mark_intentional();  // it drags
        if (c.get() == holder.get()) break;
        TouchEvent lost = now;
        lost.phase = TouchEvent::cancel;
        if (holder && !unused) holder->touch(seen_by(*holder, lost, at));
        take_away(holder, c, e, at);
        for (Finger& f : fingers_)
            if (f.id == e.finger) {
                f.holder = c;
                f.unused = f.late = false;
            }
        return true;
    }
    if (late && strays) {
        touch({TouchEvent::cancel, e.finger, e.at, e.at_ms});
        return press({TouchEvent::down, e.finger, e.at, e.at_ms, e.is_mouse}, at, true);
    }
    return holder && !unused && holder->touch(seen_by(*holder, now, at, taps));
}

void RootView::ignore_presses(Control& control, double seconds) { press_guards_.push_back({control, seconds}); }

void RootView::expect_tap() {
    tap_ = {};
    press_guards_.clear();
}

// The second of two quick taps means what the first one did: not what has come up since, nor what lay under something that has gone.
bool RootView::too_late(const TouchEvent& e, Vec2 at, const Control& for_it) const {
    const auto guarded = [](const PressGuard& guard) { return guard.on.get(); };
    for (const Control* c = &for_it; c; c = c->parent_)
        if (std::ranges::find(press_guards_, c, guarded) != press_guards_.end()) return true;
    if (e.at_ms - tap_.at_ms > AGAIN_MS || distance(at, tap_.at) > AGAIN_UNITS) return false;
    const Control* pressed = tap_.pressed.get();
    if (&for_it == pressed || (!tap_.id.empty() && for_it.id == tap_.id && for_it.shown_text() == tap_.text)) return false;
    const bool stays = pressed && pressed->visible_in_tree() && pressed->touch_area().contains(pressed->to_view().inverse() * tap_.at);
    return !stays || std::ranges::find(tap_.there, &for_it, &WeakRef<>::get) == tap_.there.end();
}

// One that swipes drags what it finds, whatever has just come up, and taps nothing.
bool RootView::press(const TouchEvent& e, Vec2 at, bool swipes) {
    hide_tip();
    if (tap_.finger == e.finger) tap_.finger = -1;  // that one has lifted
    // The other hand's taps count as if no thumb lay there.
    for (Finger& other : fingers_) other.alone = false;
    const auto thumbs = std::ranges::partition(fingers_, [&](const Finger& f) { return !f.rests(e.at_ms); });
    const std::vector<Finger> resting(thumbs.begin(), thumbs.end());
    fingers_.erase(thumbs.begin(), thumbs.end());
    for (const Finger& finger : resting) release(finger);

    Finger finger{.id = e.finger, .from = at, .contact = {at, e.at_ms / 1000, AGAIN_UNITS}, .swipes = swipes, .mouse = e.is_mouse, .alone = fingers_.empty()};
    const auto held_by = [&](Control& holder) {
        finger.holder = holder;
        fingers_.push_back(finger);
    };
    bool late = false;
    std::vector<Control*> asked;
    const auto hits = under(at);
    for (const Hit& hit : hits) {
        for (Control* c = hit.control; c; c = c->parent_) {
            if (std::find(asked.begin(), asked.end(), c) != asked.end()) break;
            asked.push_back(c);
            if (!c->intercept_touch(seen_by(*c, e, at))) continue;
            take_away(hit.control, c, e, at);
            held_by(*c);
            return true;
        }
        if (!hit.control->root_view_) continue;
        if (!swipes && too_late(e, at, *hit.control)) {
            late = true;
            continue;
        }
        // Known as the holder before it is asked, so that it may let go again at once.
        held_by(*hit.control);
        Tap tap{e.finger, e.at_ms, at, hit.control, hit.control->id, hit.control->shown_text(), near(at)};
        if (hit.control->touch({e.phase, e.finger, hit.at, at, e.at_ms})) {
            tap_ = std::move(tap);
            return true;
        }
        std::erase_if(fingers_, [&](const Finger& f) { return f.id == e.finger; });
    }
    // The lowest one lies in the list that can be seen there, if there is any; a layer of toasts above it doesn't.
    finger.unused = true;
    finger.late = late;
    if (!hits.empty() && hits.back().control->root_view_) held_by(*hits.back().control);
    return false;
}

void RootView::release_touches() {
    hide_tip();
    for (const Finger& finger : std::exchange(fingers_, {})) release(finger);
}

void RootView::release(const Finger& finger) {
    for (WeakRef<> c = finger.holder; c; c = c->parent_) {
        const Touch lost{TouchEvent::cancel, finger.id, {}, {}, 0};
        c->intercept_touch(lost);
        if (c && c.get() == finger.holder.get() && !finger.unused) c->touch(lost);
    }
}

bool RootView::is_touched(const Control& control) const {
    for (const Finger& finger : fingers_)
        for (const Control* c = finger.holder.get(); c; c = c->parent_)
            if (c == &control) return true;
    return false;
}

// All controls, at any depth, on which a second tap can fall that means the same as one at this point.
std::vector<WeakRef<>> RootView::near(Vec2 at) const {
    std::vector<WeakRef<>> all;
    auto look = [&all](auto& self, Control& c, Vec2 p) -> void {
        const Transform to_parent = c.to_parent();
        if (!c.visible_ || to_parent.singular()) return;
        const Vec2 own = to_parent.inverse() * p;
        if (c.touch_area().expanded(AGAIN_UNITS).contains(own)) all.emplace_back(c);
        else if (c.clip_ != ClipShape::none) return;
        for (const auto& child : c.children_) self(self, *child, own - c.children_offset_);
    };
    look(look, *root_, at);
    return all;
}

}  // namespace tuft
