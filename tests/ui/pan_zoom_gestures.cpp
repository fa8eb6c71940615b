#include "ui/pan_zoom_gestures.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

struct Table {
    Camera camera;
    std::vector<Vec2> taps;
    PanZoomGestures gestures{camera, [this](Vec2 at) { taps.push_back(at); }};

    Table() { camera.set_limits({.view_size = {400, 600}, .world = {0, 0, 1000, 1000}, .scale = 1, .min_zoom = 0.6, .max_zoom = 1.6}); camera.centre_on({500, 500}); }
    void touch(TouchEvent::Phase phase, Vec2 at, int finger = 0) { gestures.touch({.phase = phase, .finger = finger, .at = at, .at_in_view = at}); }
    void down(Vec2 at, int finger = 0) { touch(TouchEvent::down, at, finger); }
    void move(Vec2 at, int finger = 0) { touch(TouchEvent::move, at, finger); }
    void up(Vec2 at, int finger = 0) { touch(TouchEvent::up, at, finger); }
};

TEST(PanZoomGestures, AFingerThatStraysPansAndOneThatDoesntTaps) {
    Table t;
    const Vec2 before = t.camera.top_left(), grabbed = t.camera.to_world({200, 300});
    t.down({200, 300});
    t.move({206, 308});  // ten units: still a tap
    EXPECT_EQ(t.camera.top_left(), before);
    t.up({206, 308});
    ASSERT_EQ(t.taps.size(), 1u);
    EXPECT_EQ(t.taps[0], (Vec2{206, 308}));

    t.down({200, 300});
    t.move({140, 330});
    EXPECT_EQ(t.camera.to_world({140, 330}), grabbed);
    t.move({200, 300});
    t.up({200, 300});
    t.down({200, 300});
    t.touch(TouchEvent::cancel, {200, 300});
    t.up({200, 300});  // of a finger that never came
    EXPECT_EQ(t.taps.size(), 1u);
    EXPECT_FALSE(t.gestures.is_touched());
}

TEST(PanZoomGestures, TwoZoomAndTheOneThatStaysPansOnWithoutAJump) {
    for (const int stays : {0, 1}) {
        Table t;
        t.down({150, 300}, 0);
        t.down({250, 300}, 1);
        const Vec2 between = t.camera.to_world({200, 300});
        t.move({130, 300}, 0);
        t.move({270, 300}, 1);
        EXPECT_NEAR(t.camera.zoom(), 1.4, 1e-9);
        EXPECT_NEAR(t.camera.to_world({200, 300}).x, between.x, 15);
        t.up({stays ? 130. : 270, 300}, 1 - stays);

        const Vec2 at{stays ? 270. : 130, 300}, before = t.camera.top_left();
        t.move(at, stays);
        EXPECT_NEAR(distance(t.camera.top_left(), before), 0, 1e-9);
        t.move(at + Vec2{14, 0}, stays);
        EXPECT_NEAR(t.camera.top_left().x, before.x - 10, 1e-9);
        t.up(at, stays);
        EXPECT_TRUE(t.taps.empty());
    }
}

}  // namespace
}  // namespace tuft
