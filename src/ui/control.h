// Control is the base class of everything on the screen: buttons, labels, lists and whole pages. Controls form a
// tree. A control owns its children and shows them on top of itself. Later children are drawn above earlier ones.
//
//     auto& column = page.add<Column>(12);              // from ui/layout.h, with 12 units between the children
//     column.add(kit::label("Tuftwick", 40, PALETTE.plum));
//     column.add(kit::button("Play", kit::BIG, [this] { play(); }));
//
// Positions are given in one of three coordinate systems:
// - view units: the view is usually 540 wide (see ui/root_view.h)
// - a control's own units, counted from its top left corner
// - pixels of the screen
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

// Widths along the four sides of a box, in units.
struct Edges {
    double left = 0, top = 0, right = 0, bottom = 0;

    constexpr Edges() = default;
    constexpr Edges(double all) : left(all), top(all), right(all), bottom(all) {}
    constexpr Edges(double l, double t, double r, double b) : left(l), top(t), right(r), bottom(b) {}
    constexpr double horizontal() const { return left + right; }
    constexpr double vertical() const { return top + bottom; }
    constexpr bool operator==(const Edges&) const = default;
};

// A touch event as one control sees it. The left mouse button counts as finger 0.
struct Touch {
    TouchEvent::Phase phase = TouchEvent::down;
    int finger = 0;
    Vec2 at = {};           // position of the finger in the control's own units
    Vec2 at_in_view = {};   // position of the finger in view units
    double at_ms = 0;       // time of the event, on the clock of steady_ms()
    bool would_tap = true;  // whether lifting the finger here counts as a tap; false if it has moved too far for that
};

// Decides which touches and wheel turns a control receives, and which it lets through to the controls beneath it.
enum class TouchFilter : uint8_t {
    // Receives touches. The controls beneath receive none, even if this control doesn't use them. Parents can still
    // take a touch over: see intercept_touch().
    stop,
    // Receives touches. Those that the control doesn't use go on to the controls beneath.
    pass,
    // Receives no touches, but its children may.
    ignore,
};

// How a control is placed in the area that its parent's layout reserves for it: it fills the area, or keeps its needed
// size at the beginning, in the centre or at the end.
enum class LayoutAlign : uint8_t { fill, begin, centre, end };

// How a control's children are clipped: not at all, to its rectangle, or to its rectangle with rounded corners.
enum class ClipShape : uint8_t { none, box, rounded };

// Moves, rotates and scales a control together with its children, for short animations. The layout ignores
// it, but touches follow it.
struct RenderTransform {
    Vec2 offset = {};      // in units
    double rotation = 0;   // clockwise, in radians
    Vec2 scale{1, 1};
    // Fixed point of the rotation and scaling, from {0, 0} at the control's top left corner to
    // {1, 1} at the bottom right.
    Vec2 pivot{0.5, 0.5};
    constexpr bool operator==(const RenderTransform&) const = default;
};

// Changes of the window or the phone that affect the whole game.
enum class AppEvent : uint8_t { unfocused, focused, suspended, resumed };

// Paints the background of a control. Several controls may share one skin. The game's own skins are in kit/box_style.h.
// Many of them have a ledge, which is the thick lower edge that makes a button look raised.
class Skin {
public:
    struct State {
        bool enabled = true, pressed = false;
    };
    virtual ~Skin() = default;
    // Paints the background for `box`, in the control's own units. Ledges and shadows may reach beyond the box.
    virtual void paint(Ctx& c, const Rect& box, const State& state) const = 0;
    // Returns the opacity of a disabled control with this skin.
    virtual double disabled_alpha() const { return 1; }
};

// A pointer to a control that becomes null when the control is destroyed.
template <class C = Control>
class WeakRef {
public:
    WeakRef() = default;
    WeakRef(C* control)
        : control_(control), lifetime_(control ? control->lifetime() : std::weak_ptr<void>()) {}
    WeakRef(C& control) : WeakRef(&control) {}
    C* get() const { return lifetime_.expired() ? nullptr : control_; }
    C* operator->() const { return get(); }
    C& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    C* control_ = nullptr;
    std::weak_ptr<void> lifetime_;
};

// Wraps a callback so that calling it does nothing once the control is destroyed.
template <class F>
auto while_alive(Control& control, F callable);

class Control {
public:
    Control();
    virtual ~Control();
    Control(const Control&) = delete;
    Control& operator=(const Control&) = delete;

    std::string id;            // name by which code and driving programs find the control, such as "pauseBtn"
    std::string tooltip;       // text that appears when a mouse rests on the control
    TouchFilter touch_filter = TouchFilter::pass;
    bool hand_cursor = false;  // whether the mouse cursor becomes a pointing hand over the control

    // ---- the tree ----
    // Adds a child on top of the existing children and returns it:
    // add(kit::button("Go")). add<Row>(8) creates the child in place.
    template <class C>
        requires std::is_base_of_v<Control, C>
    C& add(std::unique_ptr<C> child) {
        C& added = *child;
        insert_child(std::move(child));
        return added;
    }
    template <class C, class... A>
        requires std::is_constructible_v<C, A...>
    C& add(A&&... arguments) {
        return add(std::make_unique<C>(std::forward<A>(arguments)...));
    }
    // Removes the control from its parent at once. It is only freed at the end of the frame, so a button may
    // remove itself when pressed.
    void remove();
    // Removes all children.
    void clear();

    Control* parent() const { return parent_; }
    const std::vector<std::unique_ptr<Control>>& children() const { return children_; }
    // Returns the first control with this id below this one, at any depth.
    // Returns null if there is none, or if it isn't a C.
    template <class C = Control>
    C* find(std::string_view wanted) const {
        return dynamic_cast<C*>(find_any(wanted));
    }
    // Calls `visit` for this control and all controls below it, parents first.
    void visit_tree(FunctionRef<void(Control&)> visit);
    // Returns the RootView that this control belongs to, or null if it isn't part of any.
    RootView* root_view() const { return root_view_; }
    // Returns a pointer that expires when the control is destroyed. WeakRef is easier to use.
    std::weak_ptr<void> lifetime() const { return lifetime_; }

    // ---- appearance ----
    void set_visible(bool on);
    bool visible() const { return visible_; }
    // Returns whether the control and all its parents are visible and belong to a RootView.
    bool visible_in_tree() const;
    // Keeps painting a hidden control while it fades out. Layout and touches ignore it all the same. Calling
    // set_visible(true) ends this.
    void set_lingering(bool on);
    bool lingering() const { return lingering_; }
    void set_alpha(double alpha);  // opacity of the control and its children, 0 to 1
    double alpha() const { return alpha_; }
    // While the control is faded, blends it and its children as one image, so that overlapping parts don't show
    // through each other. Use it for short animations only: it costs a drawing buffer.
    void set_fades_as_group(bool on) { fades_as_group_ = on; }
    void set_tint(Colour tint);  // multiplies all colours of the control and its children
    void set_render_transform(const RenderTransform& transform);
    const RenderTransform& render_transform() const { return render_transform_; }
    void set_layer(int layer);   // siblings with a higher layer are drawn above those with a lower one; 0 by default
    int layer() const { return layer_; }
    void set_clip(ClipShape shape, double corner_radius = 0);
    // Sets what paints the background. Call redraw() after changing a skin that is already in use.
    void set_skin(std::shared_ptr<Skin> skin);
    Skin* skin() const { return skin_.get(); }
    // Enables or disables the control. A disabled control and its children receive no touches.
    virtual void set_enabled(bool on);
    bool enabled() const { return enabled_; }
    // Sets or clears a named flag, such as "selected" or "locked". Programs that drive the game read them.
    void set_mark(std::string_view name, bool on);
    bool has_mark(std::string_view name) const;

    // ---- size and place ----
    // Returns the control's box in its parent's units. The layout sets it at the end of the frame.
    const Rect& box() const { return box_; }
    Vec2 size() const { return {box_.w, box_.h}; }
    void set_min_size(double w, double h);
    // Makes the control grow into the length that its row, column, grid or flow has left over. Siblings that expand
    // divide that length in proportion to `share`.
    void set_expand(bool x, bool y = false, double share = 1);
    // Sets how the control is placed if the layout gives it more space than it needs. Both are `fill` by default.
    void set_layout_align(LayoutAlign x, LayoutAlign y);

    // ---- placement without a layout: each of these takes the control out of its parent's layout ----
    // Fills the parent's whole box, less these margins.
    void fill_parent(Edges inset = {});
    // Gives the control its needed size, and aligns a point of its box with the same point of its parent's box. x and y
    // are fractions of the width and the height: pin(1, 0) puts the control into the top right corner of its parent,
    // and pin(0.5, 1, {0, -70}) at the bottom centre, but 70 units higher.
    void pin(double x, double y, Vec2 offset = {});
    // Gives the control this box, in the parent's units. The box becomes larger if the control needs more space.
    void place_at(const Rect& box);

    // Return the smallest width of the control with its text and children, and the smallest height at the given width.
    double needed_width() const;
    double needed_height(double width) const;

    // Returns the transform from the control's own units to view units.
    Transform to_view() const;
    // Returns the transform from the control's own units to its parent's. It leaves out the parent's children_offset().
    Transform to_parent() const;
    // Returns the control's bounding box in view units.
    Rect view_box() const;

    // ---- time ----
    // Returns the control's timeline. Timers, tweens and tasks on it end when the control is destroyed.
    Timeline& timeline();
    // Sets whether update() is called: in every frame, or once per `interval` seconds. While the control is hidden,
    // update() isn't called, but its timeline goes on.
    void set_updating(bool on, double interval = 0);
    // Requests that the control is painted again for the next picture. Setters call it themselves.
    void redraw();
    // Requests a new layout before the next picture. Setters call it themselves.
    void relayout();

    // ---- for subclasses to override; the RootView calls these ----
    // Returns the text that driving programs read on the control.
    virtual std::string shown_text() const { return {}; }
    // Returns the area in which the control can be touched, in its own units.
    virtual Rect touch_area() const { return {0, 0, box_.w, box_.h}; }
    // Paints the control in its own units, above its skin and below its children. The result is stored, and used
    // until redraw() is called or the size changes.
    virtual void paint(Ctx&) {}
    // Paints above the children. Only called if paints_over() returns true.
    virtual void paint_over(Ctx&) {}
    virtual bool paints_over() const { return false; }
    // Advances the control by dt seconds. See set_updating.
    virtual void update(double /*dt*/) {}
    // Handles a touch. The topmost control under the finger that returns true for its "down" receives everything else
    // that the finger does, wherever it moves, until a single "up" or "cancel".
    virtual bool touch(const Touch&) { return false; }
    // Returns whether players rest a finger on this control on purpose, as they do in a game, or on a key that they
    // hold down. On all other controls, a finger that keeps still is taken for a thumb that holds the phone: lifting it
    // has no effect, and its touch is cancelled when another finger comes down.
    virtual bool accepts_resting_finger() const { return false; }
    // Sees all touches on the control and on those below it before touch() is called, the innermost control first.
    // Returns true to take the finger over, or to keep it. The control that had the finger before receives a "cancel".
    virtual bool intercept_touch(const Touch&) { return false; }
    // Handles a turn of the mouse wheel: first the control under the mouse, then its parents, until one returns true.
    virtual bool wheel(Vec2 /*at*/, double /*notches*/) { return false; }
    // Handles a key. The focused control and its parents are asked first, then all visible controls, the topmost
    // first, until one returns true.
    virtual bool key(const KeyEvent&) { return false; }
    // Handles text that the player typed while the control has the focus.
    virtual bool type_text(std::string_view /*text*/) { return false; }
    virtual void on_focus_changed(bool /*has_focus*/) {}
    virtual void on_app_event(AppEvent) {}
    virtual void on_added() {}      // called when the control has become part of a RootView, after its parents
    virtual void on_removed() {}    // called when the control leaves its RootView, or when the RootView is destroyed
    virtual void on_resized() {}
    virtual void on_laid_out() {}   // called when the control and everything below it have their boxes

protected:
    // Return the width and height of the text and the children. needed_width and needed_height also apply the minimum
    // size.
    virtual double content_width() const;
    virtual double content_height(double width) const;
    // Gives each of layout_children() its box, by calling place_child.
    virtual void arrange();
    // Places a child in the area that the layout reserves for it, according to the child's LayoutAlign.
    void place_child(Control& child, const Rect& area);
    // Returns the visible children that the layout places: all but those with fill_parent, pin or place_at.
    std::vector<Control*> layout_children() const;
    // Moves all children without a new layout, as when a list scrolls or a button sinks. Touches follow.
    void set_children_offset(Vec2 offset);
    Vec2 children_offset() const { return children_offset_; }
    // Sets how far the children's ledges and shadows may show beyond the clipped box.
    void set_clip_margin(const Edges& margin) { clip_margin_ = margin; }
    // Returns the font with its size rounded to whole pixels. All text has to be measured and drawn with such a font.
    Font snapped_font(Font font) const;
    virtual Skin::State skin_state() const { return {enabled_, false}; }

    // Properties of a child, for the layout that places it.
    static LayoutAlign align_x_of(const Control& child) { return child.align_x_; }
    static bool expands_x_of(const Control& child) { return child.expand_x_; }
    static bool expands_y_of(const Control& child) { return child.expand_y_; }
    static double expand_share_of(const Control& child) { return child.expand_share_; }

private:
    friend class RootView;
    // How the control gets its box: from the parent's layout, or from fill_parent(), pin() or place_at().
    struct Placement {
        enum Kind : uint8_t { by_layout, fills_parent, pinned, fixed } kind = by_layout;
        Edges inset = {};       // for fills_parent: margins within the parent's box
        // For pinned: a corner, an edge or another point of a box, as fractions of its width and height. This point of
        // the control is put on the same point of its parent. (1, 0) puts the top right corner on the top right corner.
        Vec2 pin_point = {};
        Vec2 pin_offset = {};   // for pinned, in units
        Rect box = {};          // for fixed, in the parent's units
    };

    void insert_child(std::unique_ptr<Control> child);
    Control* find_any(std::string_view wanted) const;
    void enter_root_view(RootView* root_view);
    void leave_root_view();
    void request_picture();
    void set_placement(const Placement& placement);
    void set_box(const Rect& box);
    void lay_out();
    void place_without_layout(Control& child);

    Control* parent_ = nullptr;
    RootView* root_view_ = nullptr;
    std::vector<std::unique_ptr<Control>> children_;  // in the order in which they are drawn, so later ones are on top
    std::shared_ptr<void> lifetime_;
    std::unique_ptr<Timeline> timeline_;              // null until it is first used
    std::vector<std::string> marks_;
    std::shared_ptr<Skin> skin_;

    Placement placement_;
    Rect box_;
    Vec2 min_size_, children_offset_;
    RenderTransform render_transform_;
    double expand_share_ = 1, alpha_ = 1, clip_radius_ = 0;
    double update_interval_ = 0;      // seconds between two calls of update(); 0 for every frame
    double since_last_update_ = 0;    // seconds since the last call of update()
    Edges clip_margin_;
    Colour tint_{1, 1, 1};
    int layer_ = 0;
    LayoutAlign align_x_ = LayoutAlign::fill, align_y_ = LayoutAlign::fill;
    ClipShape clip_ = ClipShape::none;
    bool expand_x_ = false, expand_y_ = false, visible_ = true, lingering_ = false;
    bool fades_as_group_ = false, enabled_ = true, updating_ = false;

    // The stored results of paint() and paint_over().
    Picture painting_, painting_over_;
    bool needs_paint_ = true, needs_layout_ = true;

    // The stored results of needed_width() and needed_height(). -1 means that the size isn't known.
    mutable double known_width_ = -1;
    mutable double known_height_ = -1, known_for_width_ = -1;  // the needed height at the width `known_for_width_`
};

template <class F>
auto while_alive(Control& control, F callable) {
    return [lifetime = control.lifetime(), callable = std::move(callable)](auto&&... arguments) mutable {
        if (!lifetime.expired()) callable(std::forward<decltype(arguments)>(arguments)...);
    };
}

// A control that is painted again in every frame: a mini-game, the den, the house. It has a drawing context of its
// own. Scenes are updated from the start. After set_updating(false) the last picture stays.
class Scene : public Control {
public:
    Scene();
    ~Scene() override;
    Ctx& ctx() { return *ctx_; }
    // Requests a new painting. A subclass that overrides this calls redraw() itself whenever the picture changes.
    void update(double) override { redraw(); }

private:
    friend class RootView;
    std::unique_ptr<Ctx> ctx_;
};

}  // namespace tuft
