#include "den/page/homecoming.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Homecoming, BringsTheDenUpToDateAndGreetsWithOneThing) {
    const double start = 1707134400000, hour = 3.6e6;  // in milliseconds
    Save save = new_save(start, 7);
    catch_up(save, start);
    EXPECT_TRUE(save.fip);
    EXPECT_EQ(catch_up(save, start).greeting(save), "") << "there is nothing to say to a player who wasn't away";

    // After two days, the Fip is hungry and the human has brought treats, but the greeting only says "Welcome back!".
    const Homecoming after_two_days = catch_up(save, start + 48 * hour);
    EXPECT_NEAR(after_two_days.away_hours, 48, 0.01);
    EXPECT_GT(after_two_days.treats, 0);
    EXPECT_EQ(save.care.food, 40);
    const std::string greeting = after_two_days.greeting(save);
    EXPECT_TRUE(greeting.starts_with("Welcome back!")) << greeting;
    EXPECT_EQ((Homecoming{.away_hours = 3, .treats = 3}.greeting(save)), "Your human went shopping: +3 treats!");

    // A new room is more important than all other news. It is only added once.
    save.achievements.add("explorer");
    save.games["drip"].best = {3, 3, 0, 0, 0, 0};
    const Homecoming roomy = catch_up(save, start + 96 * hour);
    EXPECT_EQ(save.den.rooms.size(), 2u);
    EXPECT_EQ(roomy.greeting(save), "New room: the play room is open! →");
    EXPECT_TRUE(catch_up(save, start + 96 * hour).new_rooms.empty());
}

}  // namespace
}  // namespace tuft
