// Turns touches on a world into camera movements and taps. One finger pans, two fingers zoom, and a finger that lifts
// where it came down taps.
//
//     PanZoomGestures gestures{camera, [this](Vec2 at) { tap(camera.to_world(at)); }};
//     bool touch(const Touch& t) override { return gestures.touch(t); }
#pragma once
#include <functional>
#include <vector>

#include "ui/camera.h"
#include "ui/control.h"

namespace tuft {

class PanZoomGestures {
public:
    static constexpr double TAP_SLOP = 10;  // units that a finger may move and still tap

    PanZoomGestures(Camera& camera, std::function<void(Vec2 at)> on_tap)
        : camera_(camera), on_tap_(std::move(on_tap)) {}

    // Handles a touch. Always returns true, because every finger on the world pans, zooms or taps.
    bool touch(const Touch& t);
    // Returns whether a finger is down.
    bool is_touched() const { return !fingers_.empty(); }
    // Drops all fingers that are down. Call it when the world under them is replaced.
    void forget_fingers() { fingers_.clear(); }

private:
    struct Finger {
        int id;
        Vec2 at;  // in view units of the camera
    };
    void press(const Touch& t);
    void move();
    void grab_world();

    Camera& camera_;
    std::function<void(Vec2)> on_tap_;
    std::vector<Finger> fingers_;  // in the order in which they came down; only the first two move the camera
    bool can_tap_ = false;         // false once a finger has moved, or a second one has come down

    // For panning with one finger.
    Vec2 tap_start_;      // where the latest finger came down, in the camera's view
    Vec2 grabbed_world_;  // the world point that stays under the finger

    // For zooming with two fingers: their distance and the zoom when the second finger came down.
    double start_distance_ = 1, start_zoom_ = 1;
};

}  // namespace tuft
