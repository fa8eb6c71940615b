/*
 * Checks how a camera maps a world to a view, and how its limits restrict what can be seen. A test
 * takes limits from den_limits or house_limits and passes them to set_limits before it pans, zooms
 * or follows, then reads the outcome from the camera's position or its conversions. The den is
 * about as large as a view, which suits the tests of clamping and centring, while the house leaves
 * space to move in both directions. Each test has its own camera, so no state passes between them.
 */
#include "ui/camera.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

constexpr Vec2 ROOM{416, 568};
// A view that is taller than the room enlarges it up to this scale, even if that cuts off its sides.
constexpr double MAX_CROPPED_SCALE = 1.15;
constexpr double MIN_ZOOM = 0.6, MAX_ZOOM = 1.6;

// Returns the limits for a den with a single room, in a view of this size.
Camera::Limits den_limits(Vec2 view_size) {
    const double scale_to_fit = std::min(view_size.x / ROOM.x, view_size.y / ROOM.y);
    const double scale_to_fill_height = std::min(MAX_CROPPED_SCALE, view_size.y / ROOM.y);
    // The largest of the three wins. A view of 400 × 600 gives 0.96 to fit and 1.056 to fill the
    // height, so the scale is 1.056 and the sides are cut off. A view of 500 × 700 gives 1.202 and
    // 1.15, so the whole room fits.
    const double scale = std::max({1.0, scale_to_fit, scale_to_fill_height});
    return {.view_size = view_size,
            .world = {0, 0, ROOM.x, ROOM.y},
            .scale = scale,
            .min_zoom = MIN_ZOOM,
            .max_zoom = MAX_ZOOM};
}

// Returns the limits for a large house, in a view of 540 × 700 units.
Camera::Limits house_limits() {
    // World y runs from -50 to 1250, and 528 world units fill the width of the view at zoom 1.
    return {.view_size = {540, 700},
            .world = {-36, -50, 1500, 1300},
            .scale = 540 / 528.0,
            .min_zoom = 0.4,
            .max_zoom = 1.9};
}

void expect_near(Vec2 a, Vec2 b) {
    EXPECT_NEAR(a.x, b.x, 1e-9);
    EXPECT_NEAR(a.y, b.y, 1e-9);
}

TEST(Camera, ShowsNothingBeyondTheWorldsEdges) {
    const Vec2 view_size{400, 600};
    Camera camera;
    camera.set_limits(den_limits(view_size));
    const double visible_width = camera.visible_world().w, scale_to_fill_height = view_size.y / ROOM.y;
    EXPECT_NEAR(visible_width, view_size.x / scale_to_fill_height, 0.01);
    EXPECT_LT(visible_width, ROOM.x) << "only a part of the room is visible";

    const Vec2 top_left_of_world{0, 0}, bottom_right_of_world = ROOM;
    const Vec2 beyond_bottom_right_of_view{500, 500}, left_of_view{-200, 0};
    camera.pan_to(top_left_of_world, beyond_bottom_right_of_view);
    expect_near(camera.top_left(), top_left_of_world);
    // Asks for the lower right corner to lie left of the view, which would show only empty space.
    // The camera stops at x = 416 - 378.7 = 37.3 instead, and y stays 0 because the room fills the
    // height exactly.
    camera.pan_to(bottom_right_of_world, left_of_view);
    expect_near(camera.top_left(), {bottom_right_of_world.x - visible_width, 0});
}

TEST(Camera, CentresAWorldThatIsSmallerThanTheView) {
    Camera camera;
    camera.set_limits(den_limits({900, 600}));
    EXPECT_LT(camera.top_left().x, 0);
    expect_near(camera.visible_world().centre(), ROOM * 0.5);
}

TEST(Camera, IgnoresAnEmptyView) {
    Camera camera;
    camera.set_limits(den_limits({900, 600}));
    const Camera::Limits of_minimised_window{.view_size = {}, .world = {}};
    camera.set_limits(of_minimised_window);
    EXPECT_EQ(camera.limits().view_size.x, 900);
}

TEST(Camera, ZoomsAroundAPoint) {
    Camera camera;
    camera.set_limits(den_limits({400, 600}));
    const Vec2 fixed_point{150, 300}, world_point = camera.to_world(fixed_point);
    // Zooming in shows a part of what was visible before, so the edges of the world can't push the
    // fixed point away.
    camera.zoom_by(1.3, fixed_point);
    expect_near(camera.to_world(fixed_point), world_point);
    expect_near(camera.to_view() * world_point, fixed_point);
    expect_near(camera.to_view(world_point), fixed_point);
}

TEST(Camera, KeepsItsZoomInAnotherViewAndWithinTheLimits) {
    Camera camera;
    camera.set_limits(den_limits({400, 600}));
    camera.zoom_by(1.3);
    camera.set_limits(den_limits({500, 700}));
    EXPECT_EQ(camera.zoom(), 1.3);
    EXPECT_TRUE(camera.can_zoom_in());
    // 1.3 × 1.25 would be 1.625, which is cut to the limit of 1.6.
    camera.zoom_by(1.25);
    EXPECT_EQ(camera.zoom(), MAX_ZOOM);
    EXPECT_FALSE(camera.can_zoom_in());
    const Vec2 any_point;
    camera.zoom_to(0, any_point);
    EXPECT_EQ(camera.zoom(), MIN_ZOOM);
    EXPECT_FALSE(camera.can_zoom_out());
}

TEST(Camera, FollowsAPointUntilItIsInTheFrame) {
    Camera camera;
    camera.set_limits(house_limits());
    const Vec2 centre_of_view{270, 350}, point_in_frame{600, 600}, point_right_of_frame{1100, 600};
    camera.pan_to(point_in_frame, centre_of_view);

    // The frame is given in shares of the view: x from 135 to 405 and y from 196 to 434. The first
    // point lies at (270, 350), within it, so following it moves nothing.
    const Camera::Frame frame{.left = 0.25, .top = 0.28, .right = 0.75, .bottom = 0.62};
    const Vec2 start = camera.top_left();
    camera.follow(point_in_frame, frame, 0.1);
    EXPECT_EQ(camera.top_left(), start);
    camera.follow(point_right_of_frame, frame, 0.1);
    EXPECT_GT(camera.top_left().x, start.x);
    EXPECT_EQ(camera.top_left().y, start.y);

    constexpr int FIVE_SECONDS = 300;  // frames
    // The camera approaches gradually and stops as soon as the point reaches the nearest edge of
    // the frame, x = 405, rather than its centre.
    for (int i = 0; i < FIVE_SECONDS; i++) camera.follow(point_right_of_frame, frame, 1 / 60.0);
    const double right_edge_of_frame = frame.right * 540;
    EXPECT_NEAR(camera.to_view(point_right_of_frame).x, right_edge_of_frame, 0.01);
}

TEST(Camera, CountsTheSecondsSinceThePlayerMovedIt) {
    Camera camera;
    camera.set_limits(house_limits());
    EXPECT_GT(camera.seconds_untouched(), 1000) << "the player hasn't moved it yet";
    const Vec2 any_world_point{600, 600}, any_view_point{270, 350};
    camera.pan_to(any_world_point, any_view_point);
    camera.step(1.5);
    EXPECT_EQ(camera.seconds_untouched(), 1.5);
}

TEST(Camera, ShowsTheLowerEndOfTheWorldAboveACard) {
    constexpr double VIEW_HEIGHT = 700, CARD_HEIGHT = 200;
    Camera::Limits limits = house_limits();
    const Vec2 lower_end_of_world{700, limits.world.bottom()}, far_below_the_world{700, 5000};
    Camera camera;
    limits.covered_below = CARD_HEIGHT;
    camera.set_limits(limits);
    camera.centre_on(far_below_the_world);
    EXPECT_NEAR(camera.to_view(lower_end_of_world).y, VIEW_HEIGHT - CARD_HEIGHT, 1e-9);
    limits.covered_below = 0;
    // Setting the limits has to clamp the position again, since the camera is still 200 view units
    // lower than an uncovered view allows.
    camera.set_limits(limits);
    EXPECT_NEAR(camera.to_view(lower_end_of_world).y, VIEW_HEIGHT, 1e-9) << "the card was closed";
}

}  // namespace
}  // namespace tuft
