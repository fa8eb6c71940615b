// Camera: shows a part of a world that is larger than the view. The den and the house each have one.
//
//     camera.set_limits({.view_size = size(), .world = {0, 0, w, h}, .max_zoom = 1.6});  // when the size changes
//     c.transform(camera.to_view());                                                     // before drawing the world
//     camera.pan_to(grabbed_world_point, finger);                                        // one finger pans
//     camera.zoom_to(start_zoom * distance / start_distance, between_fingers);           // two fingers zoom
//     camera.step(dt);
//     if (camera.seconds_untouched() > 2) camera.follow(fip, {0.25, 0.3, 0.75, 0.75}, dt);
//
// World points are in world units, in which the world is painted. View points are in the units of the control that
// shows the world.
#pragma once
#include "base/geometry.h"

namespace tuft {

class Camera {
public:
    struct Limits {
        Vec2 view_size;    // size of the control that shows the world
        Rect world;        // the part of the world that may be shown, with its margins
        double scale = 1;  // view units per world unit at zoom 1
        double min_zoom = 1, max_zoom = 1;
        // Height of a panel that covers the bottom of the view, in view units; 0 if there is none. The player can move
        // the world up until its lower end is above the panel.
        double covered_below = 0;
    };
    // Sets the limits for a new view or world. Only changes the zoom and the position if they are outside the new
    // limits. Does nothing if the view's size is empty.
    void set_limits(const Limits& limits);
    const Limits& limits() const { return limits_; }

    // ---- coordinates ----
    double zoom() const { return zoom_; }
    double scale() const { return limits_.scale * zoom_; }  // view units per world unit
    Vec2 top_left() const { return top_left_; }             // the world point at the view's top left corner
    Rect visible_world() const {
        return {top_left_.x, top_left_.y, limits_.view_size.x / scale(), limits_.view_size.y / scale()};
    }
    Vec2 to_world(Vec2 at) const { return top_left_ + at * (1 / scale()); }
    Vec2 to_view(Vec2 world) const { return (world - top_left_) * scale(); }
    Transform to_view() const { return {scale(), 0, 0, scale(), -top_left_.x * scale(), -top_left_.y * scale()}; }

    // ---- moved by the player; pan_to, zoom_to and zoom_by also reset seconds_untouched() ----
    // Moves the world so that a world point appears at a view point, as far as the limits allow.
    void pan_to(Vec2 world, Vec2 at);
    // Zooms in or out, while the world point at the view point `fixed` stays in place.
    void zoom_to(double zoom, Vec2 fixed);
    void zoom_by(double factor, Vec2 fixed) { zoom_to(zoom_ * factor, fixed); }
    void zoom_by(double factor) { zoom_by(factor, limits_.view_size * 0.5); }
    bool can_zoom_in() const { return zoom_ < limits_.max_zoom - 0.001; }
    bool can_zoom_out() const { return zoom_ > limits_.min_zoom + 0.001; }
    // Returns the seconds since the player last moved the camera, or a very large number if that hasn't happened yet.
    double seconds_untouched() const { return seconds_untouched_; }
    void note_touch() { seconds_untouched_ = 0; }
    void forget_touch() { seconds_untouched_ = NEVER_TOUCHED; }

    // ---- moved by the game ----
    // Shows a world point at a position in the view, given as fractions of its size.
    void centre_on(Vec2 world, Vec2 position = {0.5, 0.5});
    // A part of the view, as fractions of its size.
    struct Frame {
        double left, top, right, bottom;
    };
    // Glides towards a position in which the world point is inside the frame. The camera keeps still while the point is
    // inside. Has to be called in every frame of the game.
    void follow(Vec2 world, const Frame& frame, double dt);
    // Glides towards a position in which this world point is at the view's top left corner.
    void glide_to(Vec2 top_left, double dt);
    // Advances seconds_untouched().
    void step(double dt) { seconds_untouched_ += dt; }

private:
    static constexpr double NEVER_TOUCHED = 1e9;
    void move_to(Vec2 top_left);

    Limits limits_{.view_size = {300, 400}, .world = {0, 0, 300, 400}};
    Vec2 top_left_;
    double zoom_ = 1, seconds_untouched_ = NEVER_TOUCHED;
};

}  // namespace tuft
