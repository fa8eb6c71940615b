#include "den/page/homecoming.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Homecoming, BringsTheDenUpToDateAndGreetsWithOneThing) {
    const double start = 1707134400000, hour = 3.6e6;
    Save save = new_save(start, 7);
    come_home(save, start);
    EXPECT_TRUE(save.fip);
    EXPECT_EQ(come_home(save, start).words(save), "");

    // Away for two days: the needs have sunk and the human was shopping, but the welcome counts.
    const Homecoming late = come_home(save, start + 48 * hour);
    EXPECT_NEAR(late.away_hours, 48, 0.01);
    EXPECT_GT(late.treats, 0);
    EXPECT_EQ(save.care.food, 40);
    EXPECT_TRUE(late.words(save).starts_with("Welcome back!")) << late.words(save);
    EXPECT_EQ((Homecoming{.away_hours = 3, .treats = 3}.words(save)), "Your human went shopping: +3 treats!");

    // A room that was earned goes before all else; it is opened once.
    save.achievements.add("explorer");
    save.games["drip"].best = {3, 3, 0, 0, 0, 0};
    const Homecoming roomy = come_home(save, start + 96 * hour);
    EXPECT_EQ(save.den.rooms.size(), 2u);
    EXPECT_EQ(roomy.words(save), "New room: the Play room is open! →");
    EXPECT_TRUE(come_home(save, start + 96 * hour).rooms.empty());
}

}  // namespace
}  // namespace tuft
