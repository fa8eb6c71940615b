#include "den/page/scene.h"

namespace tuft::den {

namespace {
constexpr double LEAST = 0.6, MOST = 1.6;        // zoom
constexpr double LARGEST = 1.15;                 // a tall view shows the den so much larger, even if its sides are cut
constexpr double WHEEL = 0.15;                   // a notch zooms by e to this
constexpr double LET_GO = 2;                     // seconds until the view follows the Fip again
constexpr Camera::Frame FREE{0.25, 0.3, 0.75, 0.75};  // of the view: there the Fip walks without moving it
}  // namespace

DenScene::DenScene(DenWorld& life, std::function<void(Vec2)> on_tap)
    : carrying(life, camera, fingers_), life_(life), fingers_(camera, [this, tap = std::move(on_tap)](Vec2 at) {
          if (life_.decorator.on()) life_.decorator.tap(camera.to_world(at));
          else tap(camera.to_world(at));
      }),
      frame_(life, camera) {
    id = "den";
    pointer = Pointer::take;
}

void DenScene::fit() {
    const Vec2 view = size(), world = life_.map.size();
    const double wide = view.x / world.x, high = view.y / world.y;
    camera.fit({.view = view, .world = {0, 0, world.x, world.y}, .scale = std::max({1.0, std::min(wide, high), std::min(LARGEST, high)}), .least = LEAST, .most = MOST});
}

void DenScene::update(double dt) {
    unseen_ += dt;
    camera.step(dt);
    carrying.step(dt);
    if (follows && !fingers_.any() && camera.left_alone() > LET_GO) camera.follow(foot(life_.fip.at) - Vec2{0, 20}, FREE, dt);
    redraw();
}

void DenScene::paint(Ctx& c) {
    const FipShown shown = life_.shown();
    fip_.update(shown.figure, std::exchange(unseen_, 0));
    frame_.draw(c, size(), shown, fip_);
}

bool DenScene::wheel(Vec2 at, double notches) {
    life_.touched();
    camera.zoom_by(std::exp(WHEEL * notches), at);
    return true;
}

bool DenScene::pinch(Vec2 at, double factor) {
    life_.touched();
    camera.zoom_by(factor, at);
    return true;
}

}  // namespace tuft::den
