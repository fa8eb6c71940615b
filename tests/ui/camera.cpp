#include "ui/camera.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

// Returns the limits for a den with one room, in a view of this size.
Camera::Limits den_limits(Vec2 view_size) {
    const double w = 416, h = 568;
    const double scale = std::max({1.0, std::min(view_size.x / w, view_size.y / h), std::min(1.15, view_size.y / h)});
    return {.view_size = view_size, .world = {0, 0, w, h}, .scale = scale, .min_zoom = 0.6, .max_zoom = 1.6};
}

void expect_near(Vec2 a, Vec2 b) {
    EXPECT_NEAR(a.x, b.x, 1e-9);
    EXPECT_NEAR(a.y, b.y, 1e-9);
}

TEST(Camera, StaysInTheWorldAndCentresASmallOne) {
    Camera camera;
    camera.set_limits(den_limits({400, 600}));
    EXPECT_NEAR(camera.visible_world().w, 378.67, 0.01);  // the world is wider than the view, but not higher
    camera.pan_to({0, 0}, {500, 500});
    expect_near(camera.top_left(), {0, 0});
    camera.pan_to({416, 568}, {-200, 0});
    expect_near(camera.top_left(), {416 - camera.visible_world().w, 0});

    camera.set_limits(den_limits({900, 600}));
    EXPECT_LT(camera.top_left().x, 0);
    expect_near(camera.visible_world().centre(), {208, 284});

    camera.set_limits({.view_size = {}, .world = {}});  // as while a window is minimised
    EXPECT_EQ(camera.limits().view_size.x, 900);
}

TEST(Camera, ZoomsAroundAPointAndKeepsTheZoomInAnotherView) {
    Camera camera;
    camera.set_limits(den_limits({400, 600}));
    const Vec2 fixed{150, 300}, world = camera.to_world(fixed);
    camera.zoom_by(1.3, fixed);
    expect_near(camera.to_world(fixed), world);
    expect_near(camera.to_view() * world, fixed);
    expect_near(camera.to_view(world), fixed);
    camera.set_limits(den_limits({500, 700}));
    EXPECT_EQ(camera.zoom(), 1.3);
    EXPECT_TRUE(camera.can_zoom_in());
    camera.zoom_by(1.25);
    EXPECT_EQ(camera.zoom(), 1.6);
    EXPECT_FALSE(camera.can_zoom_in());
    camera.zoom_to(0, {});
    EXPECT_EQ(camera.zoom(), 0.6);
    EXPECT_FALSE(camera.can_zoom_out());
}

TEST(Camera, FollowsAPointUntilItIsInTheFrame) {
    Camera camera;
    const Camera::Limits house{.view_size = {540, 700},
                               .world = {-36, -50, 1500, 1300},
                               .scale = 540 / 528.0,
                               .min_zoom = 0.4,
                               .max_zoom = 1.9};
    const Camera::Frame frame{0.25, 0.28, 0.75, 0.62};
    camera.set_limits(house);
    EXPECT_GT(camera.seconds_untouched(), 1000);
    camera.pan_to({600, 600}, {270, 350});
    camera.step(1.5);
    EXPECT_EQ(camera.seconds_untouched(), 1.5);

    const Vec2 start = camera.top_left();
    camera.follow({600, 600}, frame, 0.1);  // a point in the frame
    EXPECT_EQ(camera.top_left(), start);
    camera.follow({1100, 600}, frame, 0.1);
    EXPECT_GT(camera.top_left().x, start.x);
    EXPECT_EQ(camera.top_left().y, start.y);
    for (int i = 0; i < 300; i++) camera.follow({1100, 600}, frame, 1 / 60.0);
    EXPECT_NEAR(camera.to_view({1100, 600}).x, 0.75 * 540, 0.01);
}

TEST(Camera, ShowsTheEndOfTheWorldAboveACard) {
    const Camera::Limits house{.view_size = {540, 700}, .world = {-36, -50, 1500, 1300}, .scale = 540 / 528.0};
    Camera camera;
    Camera::Limits house_with_card = house;
    house_with_card.covered_below = 200;
    camera.set_limits(house_with_card);
    camera.centre_on({700, 5000});
    EXPECT_NEAR(camera.to_view({700, house.world.bottom()}).y, 500, 1e-9);
    camera.set_limits(house);
    EXPECT_NEAR(camera.to_view({700, house.world.bottom()}).y, 700, 1e-9);
}

}  // namespace
}  // namespace tuft
