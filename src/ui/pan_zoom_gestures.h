// Fingers on a world that is larger than the view: one pans it, two zoom it, and one that lifts where it came down has tapped.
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
    static constexpr double TAP_SLOP = 10;  // units that a finger may stray and still tap

    PanZoomGestures(Camera& camera, std::function<void(Vec2 at)> on_tap)
        : camera_(camera), on_tap_(std::move(on_tap)) {}

    bool touch(const Touch& t);  // always true: whoever touches the world means it
    bool is_touched() const { return !down_.empty(); }
    // Forgets them all: the world has changed under them.
    void forget_fingers() { down_.clear(); }

private:
    struct Finger {
        int id;
        Vec2 at;
    };
    void grab();
    Camera& camera_;
    std::function<void(Vec2)> on_tap_;
    std::vector<Finger> down_;      // in the order in which they came
    Vec2 start_;                    // where the only finger came down
    Vec2 held_;                     // the world point under it
    bool strayed_ = false;          // it will not tap any more
    double spread_ = 1, zoom_ = 1;  // between the first two fingers and of the camera, when the second came
};

}  // namespace tuft
