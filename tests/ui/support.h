// Hand simulates a player's fingers on a view. Tests use it in place of a window.
//
//     Hand hand;
//     Button& button = hand.page->add<Button>("Play");
//     hand.frame();  // lays the page out
//     hand.tap(button);
#pragma once
#include <gtest/gtest.h>

#include "ui/layout.h"
#include "ui/root_view.h"
#include "ui/scroll.h"
#include "ui/widgets.h"

namespace tuft {

// A view with an empty page, and the fingers that touch it. All positions are in view units.
struct Hand {
    RootView root_view;
    Control* page;
    double now = 1000;  // time of the next touch event, in milliseconds

    explicit Hand(int pixels_wide = 540, int pixels_high = 960) {
        root_view.fit(pixels_wide, pixels_high);
        root_view.show_page(std::make_unique<Control>());
        page = root_view.page();
    }

    // ---- time ----
    void frame(double dt = 1.0 / 60) {
        now += dt * 1000;
        root_view.step(dt);
    }
    void frames(int n) {
        while (n-- > 0) frame();
    }
    // Waits until dialogs and sheets have finished opening or closing.
    void settle() { frames(24); }

    // Lets time pass between two touch events. Doesn't run a frame.
    void wait_ms(double ms) { now += ms; }

    // ---- input ----
    bool touch(TouchEvent::Phase phase, Vec2 at, int finger = 0) {
        return root_view.handle(TouchEvent{phase, finger, root_view.to_pixels(at), now});
    }
    void down(Vec2 at, int finger = 0) { touch(TouchEvent::down, at, finger); }
    void move(Vec2 at, int finger = 0) { touch(TouchEvent::move, at, finger); }
    void up(Vec2 at, int finger = 0) { touch(TouchEvent::up, at, finger); }
    void tap(Vec2 at) {
        down(at);
        up(at);
    }
    void tap(const Control& control) { tap(control.view_box().centre()); }
    // Moves a finger that is already down, with a touch event every 10 ms. The speed is in units per second. Returns
    // where the finger ends.
    Vec2 drag(Vec2 from, Vec2 distance, double speed, int finger = 0) {
        const int steps = std::max(1, int(distance.length() / speed * 100));
        for (int i = 1; i <= steps; i++) {
            now += 10;
            move(from + distance * (double(i) / steps), finger);
        }
        return from + distance;
    }
    // Presses a key, but doesn't release it.
    void key(std::string name) { root_view.handle(KeyEvent{std::move(name)}); }
};

}  // namespace tuft
