// RootView: the root of everything on the screen. It brings what the window reports to the controls, moves and lays them out, and keeps the
// picture of the whole as command lists for the renderer.
//
//     RootView root_view;
//     root_view.fit(window_width(), window_height(), safe_margins());
//     while (running) {
//         for (const Event& e : poll_events(int(1000 * std::min(0.5, root_view.seconds_until_next_frame())))) root_view.handle(e);
//         if (root_view.step(dt)) render_frame(root_view.draw_lists(), root_view.background);
//         present();
//     }
//
// The view is 540 units wide and as high as the window allows; a window wider than 9:16 shows 960 units of height and more width.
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

    Colour background = "#F6E3D3";  // what shows where no control paints

    // ---- the view ----
    void fit(int pixels_wide, int pixels_high, SafeMargins covered = {});
    // A view of any size in units, for sheets and tests.
    void fit_view(Vec2 units, double pixels_per_unit, Edges covered = {});
    Vec2 size() const { return size_; }                   // in units
    double pixels_per_unit() const { return pixels_per_unit_; }
    Edges safe_margins() const { return safe_margins_; }  // what notches and round corners cover, in units
    Vec2 to_pixels(Vec2 view) const { return view * pixels_per_unit_; }
    Vec2 to_view(Vec2 pixels) const { return pixels_per_unit_ > 0 ? pixels * (1 / pixels_per_unit_) : Vec2(); }

    // ---- what stands on it ----
    // Replaces the page; the old one is freed at the end of the frame. A page fills the view.
    void show_page(std::unique_ptr<Control> page);
    Control* page() const { return page_; }
    // Holds the page and whatever lies above all pages, in its layers: the router's veil.
    Control& root() { return *root_; }
    // News that a page had no time to tell before it was left: the next one that tells any begins with it.
    std::vector<std::string> pending_toasts;

    // ---- what happens ----
    // Takes one event of the window. Answers whether a control used it.
    bool handle(const Event& event);
    // Gives the keyboard to a control, or to none.
    void focus(Control* control);
    Control* focused() const { return focus_.get(); }
    // Every finger that rests on a control lets go of it without an effect: something else has come up.
    void release_touches();
    // What has just come up takes no press for so many seconds: a finger that is on its way meant what was there before. Lists scroll at once.
    static constexpr double OPENING_GUARD_SECONDS = 0.26;      // while it comes up
    static constexpr double IRREVERSIBLE_GUARD_SECONDS = 0.6;  // for buttons whose effect can't be undone
    void ignore_presses(Control& control, double seconds = OPENING_GUARD_SECONDS);
    // Whether a finger rests on the control, or on something in it.
    bool is_touched(const Control& control) const;
    // Runs once at the end of the current frame, before the layout.
    void run_at_frame_end(std::function<void()> what);

    // ---- frames ----
    // Moves everything by dt seconds, lays out and paints what has changed. Answers whether there is a new picture to show. Without `picture`
    // the painting waits for a later step.
    bool step(double dt, bool picture = true);
    // For how many seconds nothing will move by itself: 0 where the next frame should come at once. The game may sleep so long, or until
    // an event comes in. What moves without being seen is called about 60 times a second.
    double seconds_until_next_frame() const;
    // The picture, for render_frame; good until the next step.
    std::span<const DrawList* const> draw_lists() const;
    void redraw() { changed_ = true; }

    // ---- for the outside driver ----
    struct VisibleControl {
        Control* control;
        Rect box;  // the part of it that can be seen, in view units
    };
    // All controls with an id or a text that can be seen now, the lowest first.
    std::vector<VisibleControl> visible_controls();
    // The next tap counts, however soon it comes: it knows what is there.
    void expect_tap();

private:
    friend class Control;
    struct Hit {
        Control* control;
        Vec2 at;  // in its own units
    };
    struct Finger {
        int id = 0;
        WeakRef<> holder = {};  // gets the rest of it
        Vec2 from = {};         // where it came down
        RestingTouchDetector contact = {};
        bool unused = false;    // it didn't want the finger; a list around it may still take it over
        bool late = false;      // nor was it asked: the finger tapped what was there before
        bool swipes = false;    // it taps nothing, wherever it lifts
        bool mouse = false;     // it holds no phone
        bool alone = true;      // no other finger is down, or has come down since

        // It only holds the phone.
        bool rests(double now_ms) const;
    };
    // The last tap that something wanted; none once its finger has moved on.
    struct Tap {
        int finger = -1;
        double at_ms = -1e9;           // when the finger came down, or lifted
        Vec2 at;
        WeakRef<> pressed;
        std::string id, text;          // of what it pressed: that may be made anew
        std::vector<WeakRef<>> there;  // whatever lay there, or near enough for a second tap
    };
    struct PressGuard {
        WeakRef<> on;
        double left;  // seconds
    };
    class Composer;

    static void free_later(std::unique_ptr<Control> control);
    static void free_removed();

    std::vector<Hit> under(Vec2 at) const;
    std::vector<WeakRef<>> near(Vec2 at) const;
    bool touch(const TouchEvent& e);
    bool press(const TouchEvent& e, Vec2 at, bool swipes = false);
    bool too_late(const TouchEvent& e, Vec2 at, const Control& for_it) const;
    bool wheel(const WheelEvent& e);
    bool key(const KeyEvent& e);
    void release(const Finger& finger);
    bool hover(Vec2 at);
    void hide_tip();
    void tell(AppEvent event);
    void forget(const Control& control);
    void move(double dt);
    void paint(Control& control);

    std::unique_ptr<Control> root_;
    Control* page_ = nullptr;
    std::vector<std::function<void()>> at_frame_end_;
    std::vector<Finger> fingers_;
    Tap tap_;
    std::vector<PressGuard> press_guards_;
    double touched_at_ = 0;  // when anything last came in from the player, on the steady clock
    WeakRef<> focus_, hovered_, tip_;
    Timeline::Ticket tip_due_ = 0;

    Vec2 size_{540, 960};
    double pixels_per_unit_ = 1;
    Edges safe_margins_;
    bool changed_ = true, unlaid_ = true;
    bool unseen_ = false;  // the last step changed nothing that can be seen

    std::unique_ptr<Ctx> recorder_;
    DrawList frame_;
    const DrawList* list_ = nullptr;
};

}  // namespace tuft
