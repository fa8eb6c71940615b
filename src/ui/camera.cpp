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

void Camera::fit(const Limits& limits) {
    if (limits.view.x <= 0 || limits.view.y <= 0) return;
    limits_ = limits;
    zoom_ = std::clamp(zoom_, limits.min_zoom, limits.max_zoom);
    place(corner_);
}

void Camera::place(Vec2 corner) {
    const Rect& world = limits_.world;
    const Rect window = visible_world();
    corner_ = {held(corner.x, window.w, world.x, world.right()), held(corner.y, window.h, world.y, world.bottom() + limits_.covered_below / scale())};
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
    glide_to({framed(corner_.x, window.w, world.x, frame.left, frame.right), framed(corner_.y, window.h, world.y, frame.top, frame.bottom)}, dt);
}

void Camera::glide_to(Vec2 corner, double dt) { place(corner_ + (corner - corner_) * std::min(1.0, GLIDE * dt)); }

}  // namespace tuft
