#include "ui/stage.h"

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
constexpr double AGAIN_MS = 500, AGAIN_UNITS = 20;  // a tap so soon after the last one, and so near to it, means the same
constexpr double RESTS_MS = 1500;  // a finger that keeps still for so long holds the phone
constexpr double SWIPE = 36;       // units: who lifts so far from where the finger came down doesn't tap
constexpr double TIP_DELAY = 0.6;  // seconds that a mouse must rest on a control
constexpr int TIP_LAYER = 90;
constexpr Colour TIP_GROUND = "rgba(74,52,64,.92)", TIP_WORDS = "#FFF6EC";

// What a control is for, beneath it, or above it at the lower end of the view.
Control& show_tip(Control& root, const std::string& text, const Rect& owner) {
    Panel& tip = root.add<Panel>(box_skin(TIP_GROUND, 8), Edges(10, 5, 10, 6));
    tip.pointer = Pointer::ignore;
    tip.set_layer(TIP_LAYER);
    tip.add<Label>(text, Font(13, 700, Face::nunito), TIP_WORDS);
    const double w = tip.needed_width(), h = tip.needed_height(w), x = owner.centre().x - w / 2;
    tip.put({std::clamp(x, 4.0, std::max(4.0, root.size().x - w - 4)), owner.bottom() + h + 12 < root.size().y ? owner.bottom() + 8 : owner.y - h - 8, w, h});
    return tip;
}

// Removed controls, until the frame is over: whoever removed them may be one of them.
std::vector<std::unique_ptr<Control>>& removed() {
    static std::vector<std::unique_ptr<Control>> list;
    return list;
}
}  // namespace

Stage::Stage() : root_(std::make_unique<Control>()), recorder_(std::make_unique<Ctx>()), list_(&frame_) {
    root_->enter(this);
    fit(int(VIEW_W), int(VIEW_H));
}

Stage::~Stage() {
    root_->leave();
    root_.reset();
    free_removed();
}

void Stage::free_later(std::unique_ptr<Control> control) { removed().push_back(std::move(control)); }

void Stage::free_removed() {
    // Those that go may remove others on their way out.
    while (!removed().empty()) {
        const auto going = std::exchange(removed(), {});
    }
}

// ---- the view ----

void Stage::fit(int pixels_wide, int pixels_high, SafeMargins covered) {
    const double w = std::max(1, pixels_wide), h = std::max(1, pixels_high);
    const double px = w * VIEW_H > h * VIEW_W ? h / VIEW_H : w / VIEW_W;
    auto units = [px](int pixels) { return std::max(0, pixels) / px; };
    fit_view({w / px, h / px}, px, {units(covered.left), units(covered.top), units(covered.right), units(covered.bottom)});
}

void Stage::fit_view(Vec2 units, double pixels_a_unit, Edges covered) {
    hide_tip();
    if (pixels_a_unit != px_) root_->each([](Control& c) { c.stale_ = true; });
    size_ = units;
    px_ = pixels_a_unit;
    safe_ = covered;
    // What stands clear of the safe margins may have to move though the view's size is the same.
    root_->each([](Control& c) { c.relayout(); });
    root_->set_box({0, 0, units.x, units.y});
    changed_ = unlaid_ = true;
}

void Stage::show_page(std::unique_ptr<Control> page) {
    if (page_) page_->remove();
    page_ = page.get();
    touched_at_ = steady_ms();
    if (page) root_->add(std::move(page));
}

// ---- what happens ----

// All controls under a point that get touches, the topmost first, down to the first one that lets nothing through. What can't be pressed now
// leaves them to what it lies on: a list is swiped there as well.
std::vector<Stage::Hit> Stage::under(Vec2 at) const {
    std::vector<Hit> hits;
    auto look = [&hits, at](auto& self, Control& c, Vec2 p) -> bool {
        const Transform to_parent = c.to_parent();
        if (!c.visible_ || to_parent.singular()) return false;
        const Vec2 own = to_parent.inverse() * p;
        const bool inside = Rect{0, 0, c.box_.w, c.box_.h}.holds(own);
        if (c.enabled_ && (inside || c.cut_ == CutTo::none))
            for (size_t i = c.children_.size(); i-- > 0;)
                if (self(self, *c.children_[i], own - c.shift_)) return true;
        if (!c.reach().holds(own) || c.pointer == Pointer::ignore) return false;
        if (c.enabled_) {
            hits.push_back({&c, own});
        } else if (c.pointer == Pointer::take) {
            Control* around = c.parent_;
            while (around && around->pointer == Pointer::ignore) around = around->parent_;
            if (around) hits.push_back({around, around->to_view().inverse() * at});
        }
        return c.pointer == Pointer::take;
    };
    look(look, *root_, at);
    return hits;
}

// All controls, at any depth, on which a second tap can fall that means the same as one at this point.
std::vector<Ref<>> Stage::near(Vec2 at) const {
    std::vector<Ref<>> all;
    auto look = [&all](auto& self, Control& c, Vec2 p) -> void {
        const Transform to_parent = c.to_parent();
        if (!c.visible_ || to_parent.singular()) return;
        const Vec2 own = to_parent.inverse() * p;
        if (c.reach().grown(AGAIN_UNITS).holds(own)) all.emplace_back(c);
        else if (c.cut_ != CutTo::none) return;
        for (const auto& child : c.children_) self(self, *child, own - c.shift_);
    };
    look(look, *root_, at);
    return all;
}

// Asks the controls under a point, each followed by its parents, until one answers true.
bool Stage::offer(Vec2 at, Call<bool(Control&)> to) const {
    std::vector<Control*> asked;
    for (const Hit& hit : under(at))
        for (Control* c = hit.control; c && c->stage_; c = c->parent_) {
            if (std::find(asked.begin(), asked.end(), c) != asked.end()) break;
            asked.push_back(c);
            if (to(*c)) return true;
        }
    return false;
}

bool Stage::handle(const Event& event) {
    touched_at_ = steady_ms();
    if (const auto* e = std::get_if<TouchEvent>(&event)) return touch(*e);
    if (const auto* e = std::get_if<KeyEvent>(&event)) return key(*e);
    if (const auto* e = std::get_if<TypeEvent>(&event)) return focus_ && focus_->visible_in_tree() && focus_->type(e->text);
    if (const auto* e = std::get_if<HoverEvent>(&event)) return hover(to_view(e->at));
    if (const auto* e = std::get_if<FocusEvent>(&event)) {
        if (!e->on) release_touches();
        tell(e->on ? Notice::focused : Notice::unfocused);
        return true;
    }
    if (const auto* e = std::get_if<SleepEvent>(&event)) {
        if (e->on) release_touches();
        tell(e->on ? Notice::asleep : Notice::awake);
        return true;
    }
    if (const auto* e = std::get_if<WheelEvent>(&event)) {
        const Vec2 at = to_view(e->at);
        hide_tip();
        return offer(at, [&](Control& c) { return c.wheel(c.to_view().inverse() * at, e->by); });
    }
    if (const auto* e = std::get_if<PinchEvent>(&event)) {
        const Vec2 at = to_view(e->at);
        return offer(at, [&](Control& c) { return c.pinch(c.to_view().inverse() * at, e->factor); });
    }
    return false;
}

namespace {
Touch seen_by(const Control& control, const TouchEvent& e, Vec2 at, bool taps = true) {
    return {e.phase, e.finger, control.to_view().inverse() * at, at, e.at_ms, taps};
}

// A control has taken a finger over: those below it that have followed the finger let it go.
void take_away(Ref<> from, const Ref<>& taker, TouchEvent e, Vec2 at) {
    e.phase = TouchEvent::cancel;
    for (; from && taker && from.get() != taker.get(); from = from->parent()) from->take_over(seen_by(*from, e, at));
}
}  // namespace

bool Stage::Finger::rests(double now_ms) const { return !strayed && now_ms - since_ms > RESTS_MS && !(holder && holder->means_rest()); }

bool Stage::touch(const TouchEvent& e) {
    const Vec2 at = to_view(e.at);
    const auto finger = std::find_if(fingers_.begin(), fingers_.end(), [&](const Finger& f) { return f.id == e.finger; });
    if (e.phase == TouchEvent::down) {
        if (finger != fingers_.end()) touch({TouchEvent::cancel, e.finger, e.at, e.at_ms});  // its lifting got lost
        return press(e, at);
    }
    if (finger == fingers_.end()) return false;

    const bool strays = e.phase == TouchEvent::move && distance(at, finger->from) > AGAIN_UNITS;
    finger->strayed = finger->strayed || strays;
    const Ref<> holder = finger->holder;
    const bool unused = finger->unused, late = finger->late, taps = !finger->swipes && distance(at, finger->from) < SWIPE;
    TouchEvent now = e;
    if (e.phase == TouchEvent::up && finger->rests(e.at_ms)) now.phase = TouchEvent::cancel;
    // What was hidden, switched off or removed under the finger gets no more of it.
    if (!holder || !holder->stage_ || !holder->visible_in_tree() || !holder->enabled_) now.phase = TouchEvent::cancel;
    if (now.phase == TouchEvent::up || now.phase == TouchEvent::cancel) fingers_.erase(finger);
    if (tap_.finger == e.finger) tap_.at_ms = e.at_ms;
    if (strays && (late || tap_.finger == e.finger)) tap_ = {};  // it doesn't tap
    if (!holder) return false;

    for (Ref<> c = holder; c; c = c->parent_) {
        if (!c->take_over(seen_by(*c, now, at))) continue;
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
    if (late && strays) {  // it drags what it finds
        const bool used = touch({TouchEvent::down, e.finger, e.at, e.at_ms});
        for (Finger& f : fingers_) f.swipes = f.swipes || f.id == e.finger;
        return used;
    }
    return holder && !unused && holder->touch(seen_by(*holder, now, at, taps));
}

void Stage::shield(Control& risen, double seconds) { shields_.push_back({risen, seconds}); }

void Stage::expect_tap() {
    tap_ = {};
    shields_.clear();
}

// The second of two quick taps means what the first one did: not what has come up since, nor what lay under something that has gone.
bool Stage::too_late(const TouchEvent& e, Vec2 at, const Control& for_it) const {
    for (const Control* c = &for_it; c; c = c->parent_)
        if (std::ranges::find(shields_, c, [](const Shield& s) { return s.on.get(); }) != shields_.end()) return true;
    if (e.at_ms - tap_.at_ms > AGAIN_MS || distance(at, tap_.at) > AGAIN_UNITS) return false;
    const Control* pressed = tap_.pressed.get();
    if (&for_it == pressed || (!tap_.id.empty() && for_it.id == tap_.id && for_it.shown_text() == tap_.text)) return false;
    const bool stays = pressed && pressed->visible_in_tree() && pressed->reach().holds(pressed->to_view().inverse() * tap_.at);
    return !stays || std::ranges::find(tap_.there, &for_it, &Ref<>::get) == tap_.there.end();
}

bool Stage::press(const TouchEvent& e, Vec2 at) {
    hide_tip();
    if (tap_.finger == e.finger) tap_.finger = -1;  // that one has lifted
    // The other hand's taps count as if no thumb lay there.
    const auto thumbs = std::ranges::partition(fingers_, [&](const Finger& f) { return !f.rests(e.at_ms); });
    const std::vector<Finger> resting(thumbs.begin(), thumbs.end());
    fingers_.erase(thumbs.begin(), thumbs.end());
    for (const Finger& finger : resting) release(finger);

    bool late = false;
    std::vector<Control*> asked;
    const auto hits = under(at);
    for (const Hit& hit : hits) {
        for (Control* c = hit.control; c; c = c->parent_) {
            if (std::find(asked.begin(), asked.end(), c) != asked.end()) break;
            asked.push_back(c);
            if (!c->take_over(seen_by(*c, e, at))) continue;
            take_away(hit.control, c, e, at);
            fingers_.push_back({e.finger, c, at, e.at_ms});
            return true;
        }
        if (!hit.control->stage_) continue;
        if (too_late(e, at, *hit.control)) {
            late = true;
            continue;
        }
        // Known as the holder before it is asked, so that it may let go again at once.
        fingers_.push_back({e.finger, hit.control, at, e.at_ms});
        Tap tap{e.finger, e.at_ms, at, hit.control, hit.control->id, hit.control->shown_text(), near(at)};
        if (hit.control->touch({e.phase, e.finger, hit.at, at, e.at_ms})) {
            tap_ = std::move(tap);
            return true;
        }
        std::erase_if(fingers_, [&](const Finger& f) { return f.id == e.finger; });
    }
    // The lowest one lies in the list that can be seen there, if there is any; a layer of toasts above it doesn't.
    if (!hits.empty() && hits.back().control->stage_) fingers_.push_back({e.finger, hits.back().control, at, e.at_ms, true, late});
    return false;
}

void Stage::release_touches() {
    hide_tip();
    for (const Finger& finger : std::exchange(fingers_, {})) release(finger);
}

void Stage::release(const Finger& finger) {
    for (Ref<> c = finger.holder; c; c = c->parent_) {
        const Touch lost{TouchEvent::cancel, finger.id, {}, {}, 0};
        c->take_over(lost);
        if (c && c.get() == finger.holder.get() && !finger.unused) c->touch(lost);
    }
}

bool Stage::touched(const Control& control) const {
    for (const Finger& finger : fingers_)
        for (const Control* c = finger.holder.get(); c; c = c->parent_)
            if (c == &control) return true;
    return false;
}

bool Stage::key(const KeyEvent& e) {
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
        if (c->stage_ && c->key(e)) return true;
    return false;
}

bool Stage::hover(Vec2 at) {
    // Whatever else lies above it tells a mouse nothing.
    const auto hits = under(at);
    const auto telling = std::ranges::find_if(hits, [](const Hit& hit) { return hit.control->hand || !hit.control->tooltip.empty(); });
    const Ref<> now = telling == hits.end() ? Ref<>() : Ref<>(telling->control);
    if (now.get() == hovered_.get()) return bool(now);
    hovered_ = now;
    hide_tip();
    show_hand(now && now->hand);
    if (now && !now->tooltip.empty())
        tip_due_ = root_->timeline().after(TIP_DELAY, [this, now] {
            if (now && now->visible_in_tree()) tip_ = &show_tip(*root_, now->tooltip, now->view_box());
        });
    return bool(now);
}

void Stage::hide_tip() {
    root_->timeline().cancel(tip_due_);
    if (tip_) tip_->remove();
    tip_ = {};
}

void Stage::tell(Notice notice) {
    std::vector<Control*> all;
    root_->each([&all](Control& c) { all.push_back(&c); });
    for (Control* c : all)
        if (c->stage_) c->notice(notice);
}

void Stage::focus(Control* control) {
    if (focus_.get() == control) return;
    const Ref<> before = std::exchange(focus_, Ref<>(control));
    if (before) before->focused(false);
    if (control) control->focused(true);
}

void Stage::forget(const Control& control) {
    changed_ = true;
    if (focus_.get() == &control) focus(nullptr);
    if (hovered_.get() == &control) {
        hovered_ = {};
        hide_tip();
    }
    if (page_ == &control) page_ = nullptr;
    std::erase_if(fingers_, [&](const Finger& f) { return f.holder.get() == &control; });
}

void Stage::later(std::function<void()> what) { later_.push_back(std::move(what)); }

// ---- frames ----

void Stage::move(double dt) {
    struct Mover {
        Control* control;
        bool seen;
    };
    std::vector<Mover> movers;
    auto list = [&movers](auto& self, Control& c, bool seen) -> void {
        seen = seen && c.visible_;
        if ((c.moving_ && seen) || (c.timeline_ && c.timeline_->busy())) movers.push_back({&c, seen});
        for (const auto& child : c.children_) self(self, *child, seen);
    };
    list(list, *root_, true);
    for (const Mover& m : movers) {
        if (m.control->stage_ && m.control->timeline_) m.control->timeline_->step(dt);
        Control& c = *m.control;
        if (!c.stage_ || !c.moving_ || !m.seen) continue;
        c.waited_ += dt;
        if (c.waited_ + FRAME / 2 >= c.each_) c.update(std::exchange(c.waited_, 0));
    }
}

bool Stage::step(double dt, bool picture) {
    std::erase_if(shields_, [dt](Shield& s) { return (s.left -= dt) <= 0; });
    move(dt);
    for (const auto& what : std::exchange(later_, {})) what();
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

double Stage::rest() const {
    if (changed_ || unlaid_ || !later_.empty()) return 0;
    double least = std::numeric_limits<double>::infinity();
    const auto* const page = dynamic_cast<const Page*>(page_);
    const bool calm = page && fingers_.empty() && steady_ms() - touched_at_ > LEFT_ALONE && page->calm();
    auto look = [&least, calm, page](auto& self, const Control& c, bool seen) -> void {
        seen = seen && c.visible_;
        const double rest = calm && (&c == page || dynamic_cast<const Scene*>(&c)) ? CALM_REST : 0;
        if (c.moving_ && seen) least = std::min(least, std::max(rest, c.each_ - c.waited_));
        if (c.timeline_) least = std::min(least, c.timeline_->quiet());
        for (const auto& child : c.children_) self(self, *child, seen);
    };
    look(look, *root_, true);
    return unseen_ ? std::max(least, FRAME) : least;
}

std::span<const DrawList* const> Stage::lists() const { return {&list_, 1}; }

// ---- for the outside driver ----

std::vector<Stage::Seen> Stage::seen() {
    std::vector<Seen> all;
    auto look = [&all](auto& self, Control& c, Rect window) -> void {
        if (!c.visible_ || c.alpha_ <= 0) return;
        const Rect box = shared_part(c.view_box(), window);
        if (!box.empty() && (!c.id.empty() || !c.shown_text().empty())) all.push_back({&c, box});
        if (c.cut_ != CutTo::none) window = box;
        for (const auto& child : c.children_) self(self, *child, window);
    };
    look(look, *root_, {0, 0, size_.x, size_.y});
    return all;
}

}  // namespace tuft
