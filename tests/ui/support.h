// A stage with fingers, for tests: events go in as the window reports them.
#pragma once
#include <gtest/gtest.h>

#include "ui/layout.h"
#include "ui/root_view.h"
#include "ui/scroll.h"
#include "ui/widgets.h"

namespace tuft {

struct Hand {
    RootView root_view;
    Control* page;
    double now = 1000;  // ms

    explicit Hand(int w = 540, int h = 960) {
        root_view.fit(w, h);
        root_view.show_page(std::make_unique<Control>());
        page = root_view.page();
    }
    void frame(double dt = 1.0 / 60) {
        now += dt * 1000;
        root_view.step(dt);
    }
    void frames(int n) {
        while (n-- > 0) frame();
    }
    // What was opened has come up, what was closed has gone.
    void settle() { frames(24); }
    bool touch(TouchEvent::Phase phase, Vec2 at, int finger = 0) { return root_view.handle(TouchEvent{phase, finger, root_view.to_pixels(at), now}); }
    void down(Vec2 at, int finger = 0) { touch(TouchEvent::down, at, finger); }
    void move(Vec2 at, int finger = 0) { touch(TouchEvent::move, at, finger); }
    void up(Vec2 at, int finger = 0) { touch(TouchEvent::up, at, finger); }
    void tap(Vec2 at) {
        down(at);
        up(at);
    }
    void tap(const Control& control) { tap(control.view_box().centre()); }
    // Moves in steps of 10 ms at a steady speed, units a second, and answers where the finger ended.
    Vec2 drag(Vec2 from, Vec2 way, double speed, int finger = 0) {
        const int steps = std::max(1, int(way.length() / speed * 100));
        for (int i = 1; i <= steps; i++) {
            now += 10;
            move(from + way * (double(i) / steps), finger);
        }
        return from + way;
    }
    void key(std::string name) { root_view.handle(KeyEvent{std::move(name)}); }
};

}  // namespace tuft
