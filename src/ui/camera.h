// Camera: shows a part of a world that is larger than the view. The den and the house look at themselves through one.
//
//     camera.fit({.view = size(), .world = {0, 0, den_w, den_h}, .scale = base_scale(), .min_zoom = 0.6, .max_zoom = 1.6});  // in arrange()
//     c.transform(camera.to_view());                                                                                         // while drawing
//     camera.pan_to(grabbed, finger);                                                                                        // a finger pans
//     camera.zoom_to(zoom_then * spread / spread_then, between_the_fingers);                                                 // two pinch
//     camera.step(dt);
//     if (camera.seconds_untouched() > 2) camera.follow(fip, {0.25, 0.3, 0.75, 0.75}, dt);
//
// World points are in the world's own pixels, view points in the units of the control that shows it.
#pragma once
#include "base/geometry.h"

namespace tuft {

class Camera {
public:
    struct Limits {
        Vec2 view_size;            // how large it is shown
        Rect world;                // all that may be seen, margins included
        double scale = 1;          // units a world pixel at zoom 1
        double min_zoom = 1, max_zoom = 1;
        double covered_below = 0;  // so much of the view's lower end lies under a card: the world can be moved up above it
    };
    // For another view or another world. The zoom stays, as far as it may. A view without a size changes nothing.
    void set_limits(const Limits& limits);
    const Limits& limits() const { return limits_; }

    // ---- from one to the other
    double zoom() const { return zoom_; }
    double scale() const { return limits_.scale * zoom_; }  // units a world pixel
    Vec2 top_left() const { return top_left_; }             // the world point at the view's top left
    Rect visible_world() const { return {top_left_.x, top_left_.y, limits_.view_size.x / scale(), limits_.view_size.y / scale()}; }
    Vec2 to_world(Vec2 at) const { return top_left_ + at * (1 / scale()); }
    Vec2 to_view(Vec2 world) const { return (world - top_left_) * scale(); }
    Transform to_view() const { return {scale(), 0, 0, scale(), -top_left_.x * scale(), -top_left_.y * scale()}; }

    // ---- the player's hand; each of these also sets seconds_untouched() to 0
    // Brings this world point under this point of the view, as near as the world's edges let it: whoever grabbed it still has it.
    void pan_to(Vec2 world, Vec2 at);
    // Zooms about a point of the view: what lies there stays there.
    void zoom_to(double zoom, Vec2 about);
    void zoom_by(double factor, Vec2 about) { zoom_to(zoom_ * factor, about); }
    void zoom_by(double factor) { zoom_by(factor, limits_.view_size * 0.5); }
    bool can_zoom_in() const { return zoom_ < limits_.max_zoom - 0.001; }
    bool can_zoom_out() const { return zoom_ > limits_.min_zoom + 0.001; }
    // Seconds since the player moved it; very many at first.
    double seconds_untouched() const { return seconds_untouched_; }
    void note_touch() { seconds_untouched_ = 0; }
    void forget_touch() { seconds_untouched_ = FOR_EVER; }

    // ---- the game's own moves
    // Shows this world point at a place in the view, given in shares of its size: the middle, unless told otherwise.
    void centre_on(Vec2 world, Vec2 share = {0.5, 0.5});
    // The part of the view, in shares of its size, in which something followed may move freely.
    struct Frame {
        double left, top, right, bottom;
    };
    // Glides so that this world point comes into the frame.
    void follow(Vec2 world, const Frame& frame, double dt);
    // Glides toward showing the world from this corner.
    void glide_to(Vec2 corner, double dt);
    // Time passes.
    void step(double dt) { seconds_untouched_ += dt; }

private:
    static constexpr double FOR_EVER = 1e9;
    void place(Vec2 corner);
    Limits limits_{.view_size = {300, 400}, .world = {0, 0, 300, 400}};
    Vec2 top_left_;
    double zoom_ = 1, seconds_untouched_ = FOR_EVER;
};

}  // namespace tuft
