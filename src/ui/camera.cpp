#include "ui/camera.h"

namespace tuft {

namespace {

constexpr double GLIDE_RATE = 3;  // speed of a glide: the remaining distance, times this, per second

// The following functions work along one axis, in world units. `start` is where the visible part of the world begins,
// and `length` is the length of that part.

// Returns `start` limited to the world between `from` and `to`. A world that is shorter than the
// visible part is centred.
double within_world(double start, double length, double from, double to) {
    const bool shows_whole_world = length >= to - from;
    if (shows_whole_world) return (from + to - length) / 2;
    return std::clamp(start, from, to - length);
}

// Returns the nearest `start` at which a point lies between the fractions `low` and `high` of the visible part.
double start_to_frame(double start, double length, double point, double low, double high) {
    return std::clamp(start, point - high * length, point - low * length);
}

}  // namespace

void Camera::set_limits(const Limits& limits) {
    if (limits.view_size.x <= 0 || limits.view_size.y <= 0) return;
    limits_ = limits;
    zoom_ = std::clamp(zoom_, limits.min_zoom, limits.max_zoom);
    move_to(top_left_);
}

void Camera::move_to(Vec2 top_left) {
    const Rect& world = limits_.world;
    const Rect visible = visible_world();
    const double bottom = world.bottom() + limits_.covered_below / scale();
    top_left_ = {within_world(top_left.x, visible.w, world.x, world.right()),
                 within_world(top_left.y, visible.h, world.y, bottom)};
}

void Camera::pan_to(Vec2 world, Vec2 at) {
    move_to(world - at * (1 / scale()));
    note_touch();
}

void Camera::zoom_to(double zoom, Vec2 fixed) {
    const Vec2 world = to_world(fixed);
    zoom_ = std::clamp(zoom, limits_.min_zoom, limits_.max_zoom);
    pan_to(world, fixed);
}

void Camera::centre_on(Vec2 world, Vec2 position) {
    const Rect visible = visible_world();
    move_to({world.x - position.x * visible.w, world.y - position.y * visible.h});
}

void Camera::follow(Vec2 world, const Frame& frame, double dt) {
    const Rect visible = visible_world();
    glide_to({start_to_frame(top_left_.x, visible.w, world.x, frame.left, frame.right),
              start_to_frame(top_left_.y, visible.h, world.y, frame.top, frame.bottom)},
             dt);
}

void Camera::glide_to(Vec2 top_left, double dt) {
    const double progress = std::min(1.0, GLIDE_RATE * dt);
    move_to(top_left_ + (top_left - top_left_) * progress);
}

}  // namespace tuft
