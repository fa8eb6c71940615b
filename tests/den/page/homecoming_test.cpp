// Tests of what happens when the player comes back to the den: how the den has changed, and what the greeting says.
#include "den/page/homecoming.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

constexpr double START = 1707134400000, DAY = 24 * 3.6e6;  // in milliseconds

class HomecomingTest : public testing::Test {
protected:
    HomecomingTest() { catch_up(save, START); }
    Save save = new_save(START, 7);
};

TEST_F(HomecomingTest, APlayerWhoWasNotAwayIsNotGreeted) {
    EXPECT_TRUE(save.fip);
    EXPECT_EQ(catch_up(save, START).greeting(save), "");
}

// In two days, the Fip gets hungry and the human brings treats. The greeting mentions neither: it only welcomes the
// player.
TEST_F(HomecomingTest, AfterTwoDaysTheGreetingOnlyWelcomesThePlayer) {
    const Homecoming after_two_days = catch_up(save, START + 2 * DAY);
    EXPECT_NEAR(after_two_days.away_hours, 48, 0.01);
    EXPECT_GT(after_two_days.treats, 0);
    EXPECT_EQ(save.care.food, 40);
    const std::string greeting = after_two_days.greeting(save);
    EXPECT_TRUE(greeting.starts_with("Welcome back!")) << greeting;
}

TEST_F(HomecomingTest, AfterAFewHoursTheGreetingMentionsNewTreats) {
    EXPECT_EQ((Homecoming{.away_hours = 3, .treats = 3}.greeting(save)), "Your human went shopping: +3 treats!");
}

TEST_F(HomecomingTest, ANewRoomIsMoreImportantThanAllOtherNews) {
    const auto earn_second_room = [&] {
        save.achievements.add("explorer");
        save.games["drip"].best = {3, 3, 0, 0, 0, 0};
    };
    earn_second_room();
    const Homecoming with_new_room = catch_up(save, START + 4 * DAY);
    EXPECT_EQ(save.den.rooms.size(), 2u);
    EXPECT_EQ(with_new_room.greeting(save), "New room: the play room is open! →");
    EXPECT_TRUE(catch_up(save, START + 4 * DAY).new_rooms.empty()) << "the room must not be added twice";
}

}  // namespace
}  // namespace tuft
