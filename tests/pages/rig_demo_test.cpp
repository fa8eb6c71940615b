// The Fip in the demo room does what taps ask of it, whatever it is doing.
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
    // Whoever arrives stands within a step of the place.
    bool at(Vec2 place) const { return distance(fip.at(), place) < 1.6; }
    RoomFip fip;
};

TEST_F(RoomFipTest, GoesWhereItIsSentAndNewWishesComeFirst) {
    fip.walk_to({120, 800});
    run(0.5);
    fip.walk_to({300, 700});
    run(4);
    EXPECT_TRUE(at({300, 700}));
    EXPECT_TRUE(fip.holds({300, 640}));
    EXPECT_FALSE(fip.holds({120, 760}));
}

TEST_F(RoomFipTest, AnswersTapsInTurn) {
    using enum RoomFip::Answer;
    for (const RoomFip::Answer wanted : {blink, bump, hop, blink}) {
        EXPECT_EQ(fip.tapped(), wanted);
        run(0.4);
    }
    fip.walk_to({300, 700});  // in the midst of the last one
    run(4);
    EXPECT_TRUE(at({300, 700}));
}

TEST_F(RoomFipTest, HidesInTheBoxAndComesOutOnItsWay) {
    fip.go_box();
    run(6);
    EXPECT_TRUE(fip.hides());
    EXPECT_TRUE(fip.within_box());
    const Vec2 inside = fip.at();
    EXPECT_EQ(fip.tapped(), RoomFip::Answer::blink_box);
    fip.go_box();  // it is there already
    run(2);
    EXPECT_EQ(fip.at(), inside);

    fip.walk_to({80, 750});
    run(8);
    EXPECT_FALSE(fip.hides());
    EXPECT_FALSE(fip.within_box());
    EXPECT_TRUE(at({80, 750}));
}

// A tap may come at any moment of the way into the box and out of it.
TEST_F(RoomFipTest, NoTapLeavesItStuck) {
    for (double when = 0.2; when < 7; when += 0.23) {
        fip.go_box();
        run(when);
        fip.tapped();
        run(0.1);
        fip.walk_to({150, 700});
        run(12);
        ASSERT_TRUE(at({150, 700})) << when;
        ASSERT_FALSE(fip.within_box()) << when;
    }
}

}  // namespace
}  // namespace tuft
