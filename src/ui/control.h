// Control: whatever a player can press, read or scroll is one, and so is a whole page. Controls form a tree: a control shows its children on
// top of itself, the later ones above the earlier, and they go when it goes.
//
//     auto& column = page.add<Column>(12);              // ui/layout.h: 12 between the rows
//     column.add(kit::label("Tuftwick", 40, PALETTE.plum));
//     column.add(kit::button("Play", kit::BIG, [this] { play(); }));
//
// Units: the view is 540 wide (ui/root_view.h); a control's own units begin at its top left corner.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/colour.h"
#include "base/function_ref.h"
#include "base/geometry.h"
#include "base/timeline.h"
#include "canvas/ctx.h"
#include "platform/window.h"

namespace tuft {

class Control;
class RootView;

// Widths along the four sides of a box.
struct Edges {
    double left = 0, top = 0, right = 0, bottom = 0;

    constexpr Edges() = default;
    constexpr Edges(double all) : left(all), top(all), right(all), bottom(all) {}
    constexpr Edges(double l, double t, double r, double b) : left(l), top(t), right(r), bottom(b) {}
    constexpr double horizontal() const { return left + right; }
    constexpr double vertical() const { return top + bottom; }
    constexpr bool operator==(const Edges&) const = default;
};

// A finger, or the left mouse button as finger 0, as one control sees it.
struct Touch {
    TouchEvent::Phase phase = TouchEvent::down;
    int finger = 0;
    Vec2 at = {};           // in the control's own units
    Vec2 at_in_view = {};   // in view units
    double at_ms = 0;       // when it happened, on the monotonic clock
    bool would_tap = true;  // lifting it here would be a tap: it isn't far from where it came down
};

// What a control does to the touches and wheel turns that fall on it.
enum class TouchFilter : uint8_t {
    stop,    // nothing that lies beneath gets them, whether the control uses them or not; a list around it can still be swiped
    pass,    // what the control doesn't use goes to whatever lies beneath
    ignore,  // the control gets none; its children may
};

// Where a control stands in the room that its parent's layout gives it.
enum class LayoutAlign : uint8_t { fill, begin, centre, end };

// How a control's children are clipped: not at all, to its rectangle, or to that rectangle with round corners.
enum class ClipShape : uint8_t { none, box, rounded };

// How a control shows for a moment, with its text and children: a pop, a wobble, a card that flies in. The layout doesn't notice, and touches
// find it where it is seen.
struct RenderTransform {
    Vec2 offset = {};      // in units
    double rotation = 0;   // clockwise, in radians
    Vec2 scale{1, 1};
    Vec2 pivot{0.5, 0.5};  // the point that turning and scaling leave in place, in shares of its size
    constexpr bool operator==(const RenderTransform&) const = default;
};

// What the phone or the window does to the whole game.
enum class AppEvent : uint8_t { unfocused, focused, suspended, resumed };

// Paints the background of a control, beneath its text: kit/box_style.h has the game's own. Many controls may share one skin.
class Skin {
public:
    struct State {
        bool enabled = true, pressed = false;
    };
    virtual ~Skin() = default;
    // Paints into `box`, in the control's units; it may reach beyond it for ledges and shadows.
    virtual void paint(Ctx& c, const Rect& box, const State& state) const = 0;
    // How strongly a disabled control with this skin shows.
    virtual double disabled_alpha() const { return 1; }
};

// A pointer to a control that is empty once the control has gone.
template <class C = Control>
class WeakRef {
public:
    WeakRef() = default;
    WeakRef(C* control) : control_(control), alive_(control ? control->lifetime() : std::weak_ptr<void>()) {}
    WeakRef(C& control) : WeakRef(&control) {}
    C* get() const { return alive_.expired() ? nullptr : control_; }
    C* operator->() const { return get(); }
    C& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    C* control_ = nullptr;
    std::weak_ptr<void> alive_;
};

// The callable, as long as the control lives; afterwards calling it does nothing. For timers and callbacks that others keep.
template <class F>
auto while_alive(Control& control, F callable);

class Control {
public:
    Control();
    virtual ~Control();
    Control(const Control&) = delete;
    Control& operator=(const Control&) = delete;

    std::string id;            // how code and outside drivers find it: "pauseBtn"
    std::string tooltip;       // shown when a mouse rests on it
    TouchFilter touch_filter = TouchFilter::pass;
    bool hand_cursor = false;  // a mouse over it becomes a pointing hand

    // ---- the tree ----
    // Puts a child on top of those already there and answers it: add(kit::button("Go")), or add<Row>(8) to make it in place.
    template <class C>
        requires std::is_base_of_v<Control, C>
    C& add(std::unique_ptr<C> child) {
        C& answer = *child;
        adopt(std::move(child));
        return answer;
    }
    template <class C, class... A>
        requires std::is_constructible_v<C, A...>
    C& add(A&&... arguments) {
        return add(std::make_unique<C>(std::forward<A>(arguments)...));
    }
    // Leaves its parent now; it is freed at the end of the frame, so a button may remove itself in its own press.
    void remove();
    // Removes all children.
    void clear();

    Control* parent() const { return parent_; }
    const std::vector<std::unique_ptr<Control>>& children() const { return children_; }
    // The first control with this id below this one, at any depth; none where there is none or it is of another kind.
    template <class C = Control>
    C* find(std::string_view wanted) const {
        return dynamic_cast<C*>(find_any(wanted));
    }
    // Calls `with` for this control and everything below it, parents first.
    void visit_tree(FunctionRef<void(Control&)> with);
    // The RootView that shows it; none while it is not in a shown tree.
    RootView* root_view() const { return root_view_; }
    // Expires with the control. Prefer WeakRef.
    std::weak_ptr<void> lifetime() const { return alive_; }

    // ---- how it shows ----
    void set_visible(bool on);
    bool visible() const { return visible_; }
    bool visible_in_tree() const;
    // Hidden, it is painted all the same, as it last stood: what has closed is still seen while it goes. Ends when it is shown again.
    void set_lingering(bool on);
    bool lingering() const { return lingering_; }
    void set_alpha(double alpha);  // fades its children too
    double alpha() const { return alpha_; }
    // While it is faded, it is faded as one piece with all that stands on it: nothing shines through where they overlap. For a moment only: it costs
    // a drawing buffer.
    void set_fades_as_group(bool on) { fades_as_group_ = on; }
    void set_tint(Colour tint);  // multiplies all its colours, its children's too
    void set_render_transform(const RenderTransform& transform);
    const RenderTransform& render_transform() const { return render_transform_; }
    void set_layer(int layer);   // above all siblings of a lower one; 0 at first
    int layer() const { return layer_; }
    void set_clip(ClipShape shape, double radius = 0);
    // Paints its background. After changing something about a skin that is already set, call redraw.
    void set_skin(std::shared_ptr<Skin> skin);
    Skin* skin() const { return skin_.get(); }
    // A disabled control is not touched. Its skin decides how it fades.
    virtual void set_enabled(bool on);
    bool enabled() const { return enabled_; }
    // Small flags that outside drivers read: "selected", "locked".
    void set_mark(std::string_view name, bool on);
    bool has_mark(std::string_view name) const;

    // ---- size and place ----
    const Rect& box() const { return box_; }  // in its parent's units; set by the layout at the end of the frame
    Vec2 size() const { return {box_.w, box_.h}; }
    void set_min_size(double w, double h);
    // In a row, column, grid or flow: takes a share of the length that is left over.
    void set_expand(bool x, bool y = false, double share = 1);
    // Where it stands in more room than it needs. `fill` at first.
    void set_layout_align(LayoutAlign x, LayoutAlign y);
    // The next three place it within its parent's whole box, whatever the parent's layout does with its other children. In a parent without
    // a layout a control fills the parent unless told otherwise.
    void fill_parent(Edges inset = {});
    // With its smallest size: its point (x, y), as shares of its own size, lies on the same point of its parent, moved by `offset`.
    // pin(0.5, 1, {0, -70}) stands at the bottom centre, 70 up; pin(1, 0) in the top right corner, growing to the left.
    void pin(double x, double y, Vec2 offset = {});
    void place_at(const Rect& box);

    // The least it needs, text and children included: its width, and its height when it is so wide.
    double needed_width() const;
    double needed_height(double width) const;

    // From its own units to view units, and where it stands in the view.
    Transform to_view() const;
    // The same to those of the parent, for one whose children aren't moved by a scrolled list or a pressed button.
    Transform to_parent() const;
    Rect view_box() const;

    // ---- time ----
    // Timers, tweens and tasks that end with the control.
    Timeline& timeline();
    // While on, update is called in every displayed frame, or only each so many seconds: breathing needs no 60 pictures a second. What can't
    // be seen waits; a timeline goes on.
    void set_updating(bool on, double interval = 0);
    // Paints it again in the next picture. Setters call it themselves.
    void redraw();
    // Lays out again before the next picture. Setters call it themselves.
    void relayout();

    // ---- for the outside driver ----
    virtual std::string shown_text() const { return {}; }

    // ---- what kinds of controls define; the RootView calls these ----
    // Where a finger means it, in its own units.
    virtual Rect touch_area() const { return {0, 0, box_.w, box_.h}; }
    // Paints it, in its own units, on top of its skin and beneath its children. The painting is kept until redraw, or a new size.
    virtual void paint(Ctx&) {}
    // The same above its children. Only asked for where paints_over() says so.
    virtual void paint_over(Ctx&) {}
    virtual bool paints_over() const { return false; }
    virtual void update(double /*dt*/) {}
    // A finger's down goes to the topmost control under it that answers true, and that control gets all the rest of the finger: moves, and
    // one up or cancel, wherever they happen.
    virtual bool touch(const Touch&) { return false; }
    // Whether a finger that rests on it for long means it: a game, a key that is held, a thing that is carried. Elsewhere it is a thumb that holds
    // the phone: it lifts without an effect, and lets go as soon as another finger comes down.
    virtual bool accepts_resting_finger() const { return false; }
    // Sees what any finger does on it and on the controls below it, before they do, the innermost control first. True takes the finger
    // over, or keeps it: a control below that held it gets a cancel.
    virtual bool intercept_touch(const Touch&) { return false; }
    // Goes to the control under the mouse, then to its parents.
    virtual bool wheel(Vec2 /*at*/, double /*notches*/) { return false; }
    // Keys go to the focused control and its parents, then to everything that can be seen, the topmost first, until one answers true.
    virtual bool key(const KeyEvent&) { return false; }
    virtual bool type_text(std::string_view /*text*/) { return false; }
    virtual void on_focus_changed(bool /*on*/) {}
    virtual void on_app_event(AppEvent) {}
    virtual void on_added() {}     // it has come into a RootView, its parents before it
    virtual void on_removed() {}   // it has left it; also just before it is freed
    virtual void on_resized() {}
    virtual void on_laid_out() {}  // it and everything below it have their places

protected:
    // The least room for what it shows; min_size is seen to elsewhere.
    virtual double content_width() const;
    virtual double content_height(double width) const;
    // Places the children that have no place of their own, with place_child.
    virtual void arrange();
    void place_child(Control& child, const Rect& room);
    // Children that the layout deals with: shown, and without a place of their own.
    std::vector<Control*> layout_children() const;
    // Moves all children as they are drawn and touched, without a new layout: a scrolled list, a pressed button's content.
    void set_children_offset(Vec2 shift);
    Vec2 children_offset() const { return children_offset_; }
    // How far beyond its edges its clip lets the children's ledges and shadows through.
    void set_clip_margin(const Edges& room) { clip_margin_ = room; }
    // A font in the size in which the screen shows it: letters have whole pixels. Texts are measured and drawn with this one.
    Font snapped_font(Font font) const;
    virtual Skin::State skin_state() const { return {enabled_, false}; }

private:
    friend class RootView;
    struct Place {
        enum Kind : uint8_t { flow, inset, pinned, fixed } kind = flow;
        Edges edges;
        Vec2 point, offset;
        Rect box;
    };

    void adopt(std::unique_ptr<Control> child);
    Control* find_any(std::string_view wanted) const;
    void enter(RootView* root_view);
    void leave();
    void set_box(const Rect& box);
    void lay_out();

    Control* parent_ = nullptr;
    RootView* root_view_ = nullptr;
    std::vector<std::unique_ptr<Control>> children_;
    std::shared_ptr<void> alive_;
    std::unique_ptr<Timeline> timeline_;
    std::vector<std::string> marks_;
    std::shared_ptr<Skin> skin_;

    Place place_;
    Rect box_;
    Vec2 min_size_, children_offset_;
    RenderTransform render_transform_;
    double share_ = 1, alpha_ = 1, radius_ = 0;
    double update_interval_ = 0, waited_ = 0;  // seconds between two updates, and since the last one
    Edges clip_margin_;
    Colour tint_{1, 1, 1};
    int layer_ = 0;
    LayoutAlign align_x_ = LayoutAlign::fill, align_y_ = LayoutAlign::fill;
    ClipShape clip_ = ClipShape::none;
    bool expand_x_ = false, expand_y_ = false, visible_ = true, lingering_ = false;
    bool fades_as_group_ = false, enabled_ = true, updating_ = false;

    // What was painted last, and the sizes that were measured last.
    Picture painting_, over_;
    bool stale_ = true, unlaid_ = true;
    mutable double known_width_ = -1, known_for_ = -1, known_height_ = -1;

protected:
    // What a layout asks of the children it places.
    static LayoutAlign align_x_of(const Control& child) { return child.align_x_; }
    static bool expands_x_of(const Control& child) { return child.expand_x_; }
    static bool expands_y_of(const Control& child) { return child.expand_y_; }
    static double share_of(const Control& child) { return child.share_; }
};

template <class F>
auto while_alive(Control& control, F callable) {
    return [alive = control.lifetime(), callable = std::move(callable)](auto&&... arguments) mutable {
        if (!alive.expired()) callable(std::forward<decltype(arguments)>(arguments)...);
    };
}

// A control that is painted anew whenever it moves, with a drawing context of its own: a mini-game, the den, the house.
// It moves from the start: update is called in every frame, and then paint. set_updating(false) keeps the last picture.
class Scene : public Control {
public:
    Scene();
    ~Scene() override;
    Ctx& ctx() { return *ctx_; }
    // A Scene that overrides this calls redraw() when there is something new to see.
    void update(double) override { redraw(); }

private:
    friend class RootView;
    std::unique_ptr<Ctx> ctx_;
};

}  // namespace tuft
