// Tests of what happens when the player comes back to the den: how the den has changed, and what the greeting says.
#include "den/page/homecoming.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Homecoming, BringsTheDenUpToDateAndGreetsWithOneThing) {
    const double start = 1707134400000, hour = 3.6e6;  // in milliseconds
    const double two_days_later = start + 48 * hour, four_days_later = start + 96 * hour;
    Save save = new_save(start, 7);
    catch_up(save, start);
    EXPECT_TRUE(save.fip);
    EXPECT_EQ(catch_up(save, start).greeting(save), "") << "there is nothing to say to a player who wasn't away";

    // In two days, the Fip gets hungry and the human brings treats. The greeting mentions neither: it only welcomes the
    // player.
    const Homecoming after_two_days = catch_up(save, two_days_later);
    EXPECT_NEAR(after_two_days.away_hours, 48, 0.01);
    EXPECT_GT(after_two_days.treats, 0);
    EXPECT_EQ(save.care.food, 40);
    const std::string greeting = after_two_days.greeting(save);
    EXPECT_TRUE(greeting.starts_with("Welcome back!")) << greeting;
    EXPECT_EQ((Homecoming{.away_hours = 3, .treats = 3}.greeting(save)), "Your human went shopping: +3 treats!");

    const auto earn_second_room = [&] {
        save.achievements.add("explorer");
        save.games["drip"].best = {3, 3, 0, 0, 0, 0};
    };
    earn_second_room();
    const Homecoming with_new_room = catch_up(save, four_days_later);
    EXPECT_EQ(save.den.rooms.size(), 2u);
    EXPECT_EQ(with_new_room.greeting(save), "New room: the play room is open! →")
        << "a new room is more important than all other news";
    EXPECT_TRUE(catch_up(save, four_days_later).new_rooms.empty()) << "the room must not be added twice";
}

}  // namespace
}  // namespace tuft
