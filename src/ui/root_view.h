// RootView holds the tree of all controls on the screen. It passes the window's events to them, updates them, lays
// them out, and composes the picture of the whole view for the renderer.
//
//     RootView root_view;
//     root_view.fit(window_width(), window_height(), safe_margins());
//     while (running) {
//         const double wait = std::min(0.5, root_view.seconds_until_next_frame());
//         for (const Event& e : poll_events(int(1000 * wait))) root_view.handle(e);
//         if (root_view.step(dt)) render_frame(root_view.draw_lists(), root_view.background);
//         present();
//     }
//
// The view is 540 units wide, and as high as the window allows. In a window that is wider than 9:16, the view is 960
// units high, and wider than 540.
#pragma once
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "base/resting_touch_detector.h"
#include "platform/draw_list.h"
#include "platform/window.h"
#include "ui/control.h"

namespace tuft {

class RootView {
public:
    RootView();
    ~RootView();
    RootView(const RootView&) = delete;

    Colour background = "#F6E3D3";  // visible wherever no control paints

    // ---- the view ----
    // Fits the view into a window of this size. `covered` are the margins that notches and rounded corners cover.
    void fit(int pixels_wide, int pixels_high, SafeMargins covered = {});
    // Sets the view's size directly, for tests and contact sheets.
    void fit_view(Vec2 units, double pixels_per_unit, Edges covered = {});
    Vec2 size() const { return size_; }                   // in units
    double pixels_per_unit() const { return pixels_per_unit_; }
    Edges safe_margins() const { return safe_margins_; }  // widths covered by notches and rounded corners, in units
    Vec2 to_pixels(Vec2 view) const { return view * pixels_per_unit_; }
    Vec2 to_view(Vec2 pixels) const { return pixels_per_unit_ > 0 ? pixels * (1 / pixels_per_unit_) : Vec2(); }

    // ---- contents ----
    // Replaces the current page. The old page is destroyed at the end of the frame. A page fills the view.
    void show_page(std::unique_ptr<Control> page);
    Control* page() const { return page_; }
    // Returns the root of the tree. Its children are the page, and controls that are shown above all pages,
    // such as the router's fade.
    Control& root() { return *root_; }
    // Short messages (toasts) that a page had no time to show before the player left it. The next page that can show
    // toasts begins with these.
    std::vector<std::string> pending_toasts;

    // ---- input ----
    // Passes an event of the window to the controls. Returns whether one of them used it.
    bool handle(const Event& event);
    // Gives the keyboard focus to a control, or to none if it is null.
    void focus(Control* control);
    Control* focused() const { return focus_.get(); }
    // Cancels all touches, for example because a dialog opens.
    void release_touches();

    // Makes a control and its children ignore presses for some seconds. Use it when a control appears, because the
    // player may have been about to press something else at the same place. Lists can still be scrolled.
    void ignore_presses(Control& control, double seconds = OPENING_GUARD_SECONDS);
    static constexpr double OPENING_GUARD_SECONDS = 0.26;      // for controls that appear with an animation
    static constexpr double IRREVERSIBLE_GUARD_SECONDS = 0.6;  // for buttons whose effect can't be undone

    // Returns whether a finger is down on the control or on anything in it.
    bool is_touched(const Control& control) const;

    // ---- frames ----
    // Runs a function once, at the end of the current frame and before the layout.
    void run_at_frame_end(std::function<void()> function);
    // Updates all controls by dt seconds, lays them out, and paints what has changed. Returns whether there is a new
    // picture to show. If `may_paint` is false, painting waits for a later step.
    bool step(double dt, bool may_paint = true);
    // Returns how many seconds the game may wait for an event before the next frame is due; 0 if it is due at once.
    double seconds_until_next_frame() const;
    // Returns the picture for render_frame. It is valid until the next step.
    std::span<const DrawList* const> draw_lists() const;
    void redraw() { needs_picture_ = true; }

    // ---- for programs that drive the game ----
    struct VisibleControl {
        Control* control;
        Rect box;  // the visible part of the control, in view units
    };
    // Returns all visible controls that have an id or show text, in the order in which they are drawn.
    std::vector<VisibleControl> visible_controls();
    // Makes sure that the next tap isn't ignored, neither as part of a double tap nor because of ignore_presses().
    void expect_tap();

private:
    friend class Control;
    class Composer;

    // A control under a finger.
    struct Hit {
        Control* control;
        Vec2 at;  // the finger's position in the control's own units
    };
    // A finger that is down.
    struct Finger {
        int id = 0;
        WeakRef<> holder = {};          // the control that receives the finger's touches
        Vec2 start = {};                // where the finger came down, in view units
        RestingTouchDetector movement = {};
        bool waits_for_list = false;    // no control accepted the press, but a list around the holder may take it over
        bool is_press_ignored = false;  // a control was skipped because of should_ignore_press()
        bool can_only_drag = false;     // lifting the finger never counts as a tap
        bool is_mouse = false;
        bool is_alone = true;           // no other finger has been down at the same time

        // Returns whether the finger seems to be a thumb that holds the phone.
        bool is_resting(double now_ms) const;
    };
    // The last press that a control accepted. A second tap at the same place is compared with it.
    struct LastTap {
        int finger = -1;                  // the finger that tapped; -1 once the same finger has begun another press
        double at_ms = -1e9;              // time of the finger's last event
        Vec2 at;
        WeakRef<> control;
        std::string id, text;             // the control's id and text, to recognise it if it is replaced by a new one
        std::vector<WeakRef<>> nearby;    // all controls that a second tap could hit
    };
    struct PressGuard {
        WeakRef<> control;
        double seconds_left;
    };
    enum class Gesture : uint8_t { any, drag_only };

    static void free_later(std::unique_ptr<Control> control);
    static void free_removed();

    std::vector<Hit> controls_at(Vec2 at) const;
    std::vector<WeakRef<>> controls_near(Vec2 at) const;

    bool touch(const TouchEvent& e);
    bool begin_touch(const TouchEvent& e, Vec2 at, Gesture gesture);
    bool offer_press(const Finger& finger, const Hit& hit, const TouchEvent& e, Vec2 at);
    bool continue_touch(Finger& held_finger, const TouchEvent& e, Vec2 at);
    void hand_over(const Finger& finger, Control& new_holder, const TouchEvent& e, Vec2 at);
    void add_finger(Finger finger, Control& holder);
    Finger* find_finger(int id);
    void remove_finger(int id);
    void release_resting_fingers(double now_ms);
    static void release(const Finger& finger);
    bool should_ignore_press(const TouchEvent& e, Vec2 at, const Control& control) const;

    bool wheel(const WheelEvent& e);
    bool key(const KeyEvent& e);
    bool hover(Vec2 at);
    void hide_tooltip();
    void send_to_all(AppEvent event);

    void forget(const Control& control);
    void update_controls(double dt);
    void lay_out_controls();
    void compose_picture();

    std::unique_ptr<Control> root_;
    Control* page_ = nullptr;
    std::vector<std::function<void()>> at_frame_end_;

    std::vector<Finger> fingers_;
    LastTap last_tap_;
    std::vector<PressGuard> press_guards_;
    double last_event_ms_ = 0;  // time of the last event or page change, on the clock of steady_ms()
    WeakRef<> focus_;
    WeakRef<> hovered_;         // the control whose tooltip or hand cursor is shown
    WeakRef<> tooltip_;
    Timeline::Ticket tooltip_timer_ = 0;

    Vec2 size_{540, 960};
    double pixels_per_unit_ = 1;
    Edges safe_margins_;
    bool needs_picture_ = true, needs_layout_ = true;
    bool has_last_step_changed_picture_ = true;

    std::unique_ptr<Ctx> recorder_;      // paints all controls but scenes
    DrawList frame_;                     // the current picture
    const DrawList* draw_list_;          // always &frame_, for draw_lists()
};

}  // namespace tuft
