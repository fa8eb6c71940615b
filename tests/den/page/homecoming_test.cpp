#include "den/page/homecoming.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Homecoming, BringsTheDenUpToDateAndGreetsWithOneThing) {
    const double start = 1707134400000, hour = 3.6e6;
    Save save = new_save(start, 7);
    catch_up(save, start);
    EXPECT_TRUE(save.fip);
    EXPECT_EQ(catch_up(save, start).greeting(save), "");

    // Away for two days: the needs have sunk and the human was shopping, but the welcome counts.
    const Homecoming late = catch_up(save, start + 48 * hour);
    EXPECT_NEAR(late.away_hours, 48, 0.01);
    EXPECT_GT(late.treats, 0);
    EXPECT_EQ(save.care.food, 40);
    EXPECT_TRUE(late.greeting(save).starts_with("Welcome back!")) << late.greeting(save);
    EXPECT_EQ((Homecoming{.away_hours = 3, .treats = 3}.greeting(save)), "Your human went shopping: +3 treats!");

    // A room that was earned goes before all else; it is opened once.
    save.achievements.add("explorer");
    save.games["drip"].best = {3, 3, 0, 0, 0, 0};
    const Homecoming roomy = catch_up(save, start + 96 * hour);
    EXPECT_EQ(save.den.rooms.size(), 2u);
    EXPECT_EQ(roomy.greeting(save), "New room: the play room is open! →");
    EXPECT_TRUE(catch_up(save, start + 96 * hour).new_rooms.empty());
}

}  // namespace
}  // namespace tuft
