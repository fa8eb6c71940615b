// The Fip in the demo room obeys each tap, whatever it is doing at that moment.
#include "pages/rig_demo/room_fip.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

class RoomFipTest : public testing::Test {
protected:
    RoomFipTest() {
        fip.box = {408, 792};
        fip.put({227, 650});
        run(0.1);
    }
    void run(double seconds) {
        for (double t = 0; t < seconds; t += 1 / 60.) fip.step(1 / 60.);
    }
    // Returns whether the Fip is as close to the point as a walk takes it.
    bool has_arrived(Vec2 point) const { return distance(fip.at(), point) < 1.6; }
    RoomFip fip;
};

TEST_F(RoomFipTest, ANewWalkReplacesTheLastOne) {
    fip.walk_to({120, 800});
    run(0.5);
    fip.walk_to({300, 700});
    run(4);
    EXPECT_TRUE(has_arrived({300, 700}));
    EXPECT_TRUE(fip.contains({300, 640}));
    EXPECT_FALSE(fip.contains({120, 760}));
}

TEST_F(RoomFipTest, ResponsesToTapsTakeTurns) {
    using enum RoomFip::Response;
    for (const RoomFip::Response expected : {blink, bump, hop, blink}) {
        EXPECT_EQ(fip.respond_to_tap(), expected);
        run(0.4);
    }
    fip.walk_to({300, 700});  // interrupts the last response
    run(4);
    EXPECT_TRUE(has_arrived({300, 700}));
}

TEST_F(RoomFipTest, HidesInTheBoxAndComesOutToWalk) {
    fip.hide_in_box();
    run(6);
    EXPECT_TRUE(fip.is_in_box());
    EXPECT_TRUE(fip.is_behind_box_front());
    const Vec2 in_box = fip.at();
    EXPECT_EQ(fip.respond_to_tap(), RoomFip::Response::blink_in_box);
    fip.hide_in_box();  // does nothing, as the Fip is in the box already
    run(2);
    EXPECT_EQ(fip.at(), in_box);

    fip.walk_to({80, 750});
    run(8);
    EXPECT_FALSE(fip.is_in_box());
    EXPECT_FALSE(fip.is_behind_box_front());
    EXPECT_TRUE(has_arrived({80, 750}));
}

// Taps the Fip at many moments of its way into the box.
TEST_F(RoomFipTest, NoTapLeavesItStuck) {
    for (double seconds_until_tap = 0.2; seconds_until_tap < 7; seconds_until_tap += 0.23) {
        fip.hide_in_box();
        run(seconds_until_tap);
        fip.respond_to_tap();
        run(0.1);
        fip.walk_to({150, 700});
        run(12);
        ASSERT_TRUE(has_arrived({150, 700})) << "tapped after " << seconds_until_tap << " s";
        ASSERT_FALSE(fip.is_behind_box_front()) << "tapped after " << seconds_until_tap << " s";
    }
}

}  // namespace
}  // namespace tuft
