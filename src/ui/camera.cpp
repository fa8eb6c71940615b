#include "ui/camera.h"

namespace tuft {

namespace {
constexpr double GLIDE = 3;  // so much of the way a second

// Where a window begins that shows a stretch of the world: inside it, or around its middle where all of it can be seen.
double held(double at, double window, double from, double to) {
    return window >= to - from ? (from + to - window) / 2 : std::clamp(at, from, to - window);
}

// Where a window must begin so that a point lies between two shares of it.
double framed(double at, double window, double point, double low, double high) {
    return std::clamp(at, point - high * window, point - low * window);
}
}  // namespace

void Camera::set_limits(const Limits& limits) {
    if (limits.view_size.x <= 0 || limits.view_size.y <= 0) return;
    limits_ = limits;
    zoom_ = std::clamp(zoom_, limits.min_zoom, limits.max_zoom);
    place(top_left_);
}

void Camera::place(Vec2 corner) {
    const Rect& world = limits_.world;
    const Rect window = visible_world();
    top_left_ = {held(corner.x, window.w, world.x, world.right()), held(corner.y, window.h, world.y, world.bottom() + limits_.covered_below / scale())};
}

void Camera::pan_to(Vec2 world, Vec2 at) {
    place(world - at * (1 / scale()));
    note_touch();
}

void Camera::zoom_to(double zoom, Vec2 about) {
    const Vec2 there = to_world(about);
    zoom_ = std::clamp(zoom, limits_.min_zoom, limits_.max_zoom);
    pan_to(there, about);
}

void Camera::centre_on(Vec2 world, Vec2 share) {
    const Rect window = visible_world();
    place({world.x - share.x * window.w, world.y - share.y * window.h});
}

void Camera::follow(Vec2 world, const Frame& frame, double dt) {
    const Rect window = visible_world();
    glide_to({framed(top_left_.x, window.w, world.x, frame.left, frame.right), framed(top_left_.y, window.h, world.y, frame.top, frame.bottom)}, dt);
}

void Camera::glide_to(Vec2 corner, double dt) { place(top_left_ + (corner - top_left_) * std::min(1.0, GLIDE * dt)); }

}  // namespace tuft
