// What a day brings, read and played with in the den's sheets.
#include "app/player.h"

#include "rules/daily/garden.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"

namespace tuft {
namespace {

struct Reader : Player {
    Reader() { frames(120); }

    Save& now() { return app->store.get_save(); }
    void tap(const std::string& id) {
        press(id.c_str());
        frames(2);
    }
    // The next day: the player puts the game aside in between.
    void sleep(int days = 1) {
        ask({{"do", "sleep"}, {"on", true}});
        wall_ += days * 86400000.0;
        ask({{"do", "now"}, {"ms", wall_}});
        ask({{"do", "sleep"}, {"on", false}});
        frames(60);
    }
    std::string toast() { return page()["toast"]; }

private:
    double wall_ = 1707134400000;
};

using DaySheets = GameTest;

TEST_F(DaySheets, OneWishADayCanBeSwapped) {
    Reader p;
    const std::vector<std::string> before = p.now().wishes.ids;
    ASSERT_EQ(before.size(), 3u);
    p.tap("wishBtn");
    p.tap("swap-" + before[2]);
    const std::vector<std::string> after = p.now().wishes.ids;
    EXPECT_EQ(after[0], before[0]);
    EXPECT_NE(after[2], before[2]);
    EXPECT_TRUE(p.toast().starts_with("Swapped for: ")) << p.toast();
    EXPECT_TRUE(p.sees("wish-" + after[2]));
    EXPECT_FALSE(p.sees("Swap"));

    p.tap("todayClose");
    p.sleep();
    p.tap("diaryOk");
    p.tap("wishBtn");
    EXPECT_TRUE(p.sees("Swap"));
    EXPECT_TRUE(p.sees("Day 2 together"));
}

TEST_F(DaySheets, TheDiaryGreetsOnANewDayAndTheFridgeTellsOfTomorrowOnce) {
    Reader p;
    EXPECT_FALSE(p.sees("Dear diary"));
    p.sleep();
    EXPECT_TRUE(p.sees("Dear diary"));
    p.tap("diaryOk");

    // With wishes left to do, the way to the house is free.
    p.press("houseBtn");
    p.frames(6);
    EXPECT_FALSE(p.sees("fridgeNote"));

    p.now().wishes.done = p.now().wishes.ids;
    p.tap("houseBtn");
    ASSERT_TRUE(p.sees("fridgeNote"));
    p.tap("fridgeStay");
    EXPECT_EQ(p.app->router.page, "den");
    p.press("houseBtn");
    p.frames(6);
    EXPECT_FALSE(p.sees("fridgeNote"));
}

TEST_F(DaySheets, TheStickerBookOpensWhereSomethingIsNew) {
    Reader p;
    Save& save = p.now();
    const Date today = *save.days.last;
    const auto all_old = [&] {
        for (auto& [id, day] : save.album.seen) day = Date{today.day - 1};
    };
    all_old();
    save.album.seen["b_wren"] = today;
    p.tap("bookBtn");
    EXPECT_TRUE(p.sees("stk-b_wren"));
    EXPECT_TRUE(p.sees("New"));
    EXPECT_FALSE(p.sees("bookBadge"));

    // A choice stays for as long as there is nothing new.
    p.tap("tab-visitors");
    EXPECT_TRUE(p.sees("stk-v_snail"));
    p.tap("bookClose");
    all_old();
    p.tap("bookBtn");
    EXPECT_TRUE(p.sees("stk-v_snail"));
    EXPECT_FALSE(p.sees("New"));
}

TEST_F(DaySheets, SeedsGrowOvernightAndFlowersMoveIn) {
    Reader p;
    Save& save = p.now();
    save.garden.box = true;
    save.garden.seeds["daisy"] = 1;
    p.tap("wishBtn");
    p.tap("tGarden");
    const double bond = save.bond.pts;
    p.tap("plant-1");
    ASSERT_TRUE(save.garden.pots[1]);
    EXPECT_FALSE(p.sees("seed-daisy"));
    p.tap("plant-0");  // nothing is left to plant
    EXPECT_FALSE(save.garden.pots[0]);
    p.tap("waterBtn");
    p.tap("waterBtn");
    EXPECT_EQ(save.bond.pts, bond + 1);

    p.tap("gardenClose");
    p.sleep(4);
    p.tap("diaryOk");
    p.tap("wishBtn");
    p.tap("tGarden");
    EXPECT_TRUE(p.sees("In flower!"));
    p.tap("potup-1");
    EXPECT_FALSE(save.garden.pots[1]);
    EXPECT_EQ(save.inv.owned["pot_daisy"].gift, 1);
}

}  // namespace
}  // namespace tuft
