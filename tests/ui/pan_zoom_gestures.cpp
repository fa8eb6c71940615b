#include "ui/pan_zoom_gestures.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

struct World {
    Camera camera;
    std::vector<Vec2> taps;
    PanZoomGestures gestures{camera, [this](Vec2 at) { taps.push_back(at); }};

    World() {
        camera.set_limits({.view_size = {400, 600}, .world = {0, 0, 1000, 1000}, .min_zoom = 0.6, .max_zoom = 1.6});
        camera.centre_on({500, 500});
    }
    void touch(TouchEvent::Phase phase, Vec2 at, int finger = 0) {
        gestures.touch({.phase = phase, .finger = finger, .at = at, .at_in_view = at});
    }
    void down(Vec2 at, int finger = 0) { touch(TouchEvent::down, at, finger); }
    void move(Vec2 at, int finger = 0) { touch(TouchEvent::move, at, finger); }
    void up(Vec2 at, int finger = 0) { touch(TouchEvent::up, at, finger); }
};

TEST(PanZoomGestures, AShortMoveTapsAndALongerOnePans) {
    World world;
    const Vec2 start = world.camera.top_left(), grabbed = world.camera.to_world({200, 300});
    world.down({200, 300});
    world.move({206, 308});  // 10 units
    EXPECT_EQ(world.camera.top_left(), start);
    world.up({206, 308});
    ASSERT_EQ(world.taps.size(), 1u);
    EXPECT_EQ(world.taps[0], (Vec2{206, 308}));

    world.down({200, 300});
    world.move({140, 330});
    EXPECT_EQ(world.camera.to_world({140, 330}), grabbed);
    world.move({200, 300});
    world.up({200, 300});
    world.down({200, 300});
    world.touch(TouchEvent::cancel, {200, 300});
    world.up({200, 300});  // this finger isn't down
    EXPECT_EQ(world.taps.size(), 1u);
    EXPECT_FALSE(world.gestures.is_touched());
}

TEST(PanZoomGestures, AfterAZoomTheRemainingFingerPansWithoutAJump) {
    for (const int remaining : {0, 1}) {
        World world;
        world.down({150, 300}, 0);
        world.down({250, 300}, 1);
        const Vec2 centre = world.camera.to_world({200, 300});
        world.move({130, 300}, 0);
        world.move({270, 300}, 1);
        EXPECT_NEAR(world.camera.zoom(), 1.4, 1e-9);
        EXPECT_NEAR(world.camera.to_world({200, 300}).x, centre.x, 15);
        const Vec2 positions[] = {{130, 300}, {270, 300}};
        world.up(positions[1 - remaining], 1 - remaining);

        const Vec2 at = positions[remaining], start = world.camera.top_left();
        world.move(at, remaining);
        EXPECT_NEAR(distance(world.camera.top_left(), start), 0, 1e-9);
        world.move(at + Vec2{14, 0}, remaining);
        EXPECT_NEAR(world.camera.top_left().x, start.x - 10, 1e-9);
        world.up(at, remaining);
        EXPECT_TRUE(world.taps.empty());
    }
}

}  // namespace
}  // namespace tuft
