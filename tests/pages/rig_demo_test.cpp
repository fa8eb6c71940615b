// Tests that the Fip in the demo room obeys each tap, whatever it is doing at that moment.
#include "pages/rig_demo/room_fip.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

class RoomFipTest : public testing::Test {
protected:
    RoomFipTest() {
        const Vec2 cardboard_box{408, 792}, beside_box{227, 650};
        fip.box = cardboard_box;
        fip.put(beside_box);
        run(0.1);
    }
    // Lets some seconds pass.
    void run(double seconds) {
        constexpr double FRAME = 1 / 60.;
        for (double t = 0; t < seconds; t += FRAME) fip.step(FRAME);
    }
    // Returns whether the Fip is at a point that it was sent to.
    bool has_arrived(Vec2 point) const {
        constexpr double TOLERANCE = 1.6;  // view units
        return distance(fip.at(), point) < TOLERANCE;
    }
    RoomFip fip;
};

TEST_F(RoomFipTest, ANewWalkReplacesTheLastOne) {
    const Vec2 first_goal{120, 800}, second_goal{300, 700};
    const Vec2 above_first_goal{120, 760}, above_second_goal{300, 640};
    fip.walk_to(first_goal);
    run(0.5);
    fip.walk_to(second_goal);
    run(4);
    EXPECT_TRUE(has_arrived(second_goal));
    EXPECT_TRUE(fip.contains(above_second_goal)) << "a tap there must hit the Fip";
    EXPECT_FALSE(fip.contains(above_first_goal));
}

TEST_F(RoomFipTest, ResponsesToTapsTakeTurns) {
    using enum RoomFip::Response;
    for (const RoomFip::Response expected : {blink, bump, hop, blink}) {
        EXPECT_EQ(fip.respond_to_tap(), expected);
        run(0.4);
    }
    const Vec2 goal{300, 700};
    fip.walk_to(goal);  // interrupts the response to the last tap
    run(4);
    EXPECT_TRUE(has_arrived(goal));
}

TEST_F(RoomFipTest, HidesInTheBox) {
    fip.hide_in_box();
    run(6);
    EXPECT_TRUE(fip.is_in_box());
    EXPECT_TRUE(fip.is_behind_box_front());
    const Vec2 in_box = fip.at();
    EXPECT_EQ(fip.respond_to_tap(), RoomFip::Response::blink_in_box);
    fip.hide_in_box();  // does nothing, as the Fip is in the box already
    run(2);
    EXPECT_EQ(fip.at(), in_box);
}

TEST_F(RoomFipTest, ComesOutOfTheBoxToWalk) {
    fip.hide_in_box();
    run(6);
    const Vec2 goal{80, 750};
    fip.walk_to(goal);
    run(8);
    EXPECT_FALSE(fip.is_in_box());
    EXPECT_FALSE(fip.is_behind_box_front());
    EXPECT_TRUE(has_arrived(goal));
}

// Taps the Fip at many moments of its way into the box.
TEST_F(RoomFipTest, NoTapLeavesTheFipStuck) {
    const Vec2 goal{150, 700};
    for (double seconds_until_tap = 0.2; seconds_until_tap < 7; seconds_until_tap += 0.23) {
        fip.hide_in_box();
        run(seconds_until_tap);
        fip.respond_to_tap();
        run(0.1);
        fip.walk_to(goal);
        run(12);
        ASSERT_TRUE(has_arrived(goal)) << "tapped after " << seconds_until_tap << " s";
        ASSERT_FALSE(fip.is_behind_box_front()) << "tapped after " << seconds_until_tap << " s";
    }
}

}  // namespace
}  // namespace tuft
