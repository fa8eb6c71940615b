/*
 * Feeds made-up touch events to PanZoomGestures, and checks how the camera moves and which taps
 * are reported. Each test builds its own World, whose gestures change its camera directly and hand
 * taps to a callback that collects them. One finger taps or pans, and two fingers zoom. A touch
 * that has panned, zoomed or been cancelled must not end as a tap, wherever the finger lifts.
 */
#include "ui/pan_zoom_gestures.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

// A world of 1000 × 1000 units in a view of 400 × 600. The centre of the world is in the centre of the view.
struct World {
    Camera camera;
    std::vector<Vec2> taps;
    // Declared after the camera and the taps, because it is built from them. The callback holds
    // this, so a World must stay where it was made.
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

TEST(PanZoomGestures, AShortMoveIsATap) {
    World world;
    const Vec2 camera_before = world.camera.top_left();
    // The move is (6, 8), so exactly 10 units long. The tap is expected where the finger lifts,
    // not where it came down.
    const Vec2 start{200, 300}, ten_units_away{206, 308};
    world.down(start);
    world.move(ten_units_away);
    EXPECT_EQ(world.camera.top_left(), camera_before);
    world.up(ten_units_away);
    ASSERT_EQ(world.taps.size(), 1u);
    EXPECT_EQ(world.taps[0], ten_units_away);
}

TEST(PanZoomGestures, ALongerMovePans) {
    World world;
    const Vec2 start{200, 300}, end{140, 330};
    const Vec2 grabbed_world_point = world.camera.to_world(start);
    world.down(start);
    world.move(end);
    EXPECT_EQ(world.camera.to_world(end), grabbed_world_point) << "the world must follow the finger";
    world.move(start);
    world.up(start);
    EXPECT_TRUE(world.taps.empty()) << "the finger came back to its start, but it has panned";
}

TEST(PanZoomGestures, ACancelledTouchIsNotATap) {
    World world;
    const Vec2 at{200, 300};
    world.down(at);
    world.touch(TouchEvent::cancel, at);
    world.up(at);
    EXPECT_TRUE(world.taps.empty());
    EXPECT_FALSE(world.gestures.is_touched());
}

TEST(PanZoomGestures, AfterAZoomTheRemainingFingerPansWithoutAJump) {
    constexpr int LEFT_FINGER = 0, RIGHT_FINGER = 1;
    for (const int remaining_finger : {LEFT_FINGER, RIGHT_FINGER}) {
        World world;
        const Vec2 between_fingers{200, 300}, world_between_fingers = world.camera.to_world(between_fingers);
        world.down({150, 300}, LEFT_FINGER);
        world.down({250, 300}, RIGHT_FINGER);
        const Vec2 left_end{130, 300}, right_end{270, 300};
        // The distance grows from 100 to 120 and then to 140, which stays within the zoom limit of
        // 1.6. Meanwhile the midpoint goes to (190, 300) and back to (200, 300).
        world.move(left_end, LEFT_FINGER);
        world.move(right_end, RIGHT_FINGER);
        EXPECT_NEAR(world.camera.zoom(), 1.4, 1e-9) << "the fingers were 100 units apart, and are 140 now";
        EXPECT_NEAR(world.camera.to_world(between_fingers).x, world_between_fingers.x, 15)
            << "the fingers move one after the other, so the world may shift a little";

        const bool left_remains = remaining_finger == LEFT_FINGER;
        if (left_remains) world.up(right_end, RIGHT_FINGER);
        else world.up(left_end, LEFT_FINGER);
        const Vec2 at = left_remains ? left_end : right_end;
        const Vec2 camera_before = world.camera.top_left();
        // The pan must start anew from this finger. Measured from the old midpoint, 70 units away,
        // the world would jump by 70 / 1.4 = 50 units.
        world.move(at, remaining_finger);
        EXPECT_NEAR(distance(world.camera.top_left(), camera_before), 0, 1e-9) << "the finger hasn't moved yet";
        const Vec2 to_the_right{14, 0};
        world.move(at + to_the_right, remaining_finger);
        // 14 units of the view are 14 / 1.4 = 10 units of the world. The finger goes right, so the
        // camera goes left.
        EXPECT_NEAR(world.camera.top_left().x, camera_before.x - to_the_right.x / world.camera.zoom(), 1e-9);
        world.up(at, remaining_finger);
        EXPECT_TRUE(world.taps.empty());
    }
}

}  // namespace
}  // namespace tuft
