// What a day brings, read and played with in the den's sheets.
#include "app/player.h"

#include "rules/daily/garden.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"

namespace tuft {
namespace {

struct Reader : Player {
    Reader() { frames(120); }

    Save& now() { return app->store.get_save(); }
    void tap(const std::string& id) {
        press(id.c_str());
        frames(24);  // a new sheet comes up
    }
    // The next day: the player puts the game aside in between.
    void sleep(int days = 1, int awake = 60) {
        ask({{"do", "sleep"}, {"on", true}});
        close_lid(days);
        ask({{"do", "sleep"}, {"on", false}});
        frames(awake);
    }
    // The machine sleeps for so many days, and nobody tells the game.
    void close_lid(int days = 1) {
        wall_ += days * 86400000.0;
        ask({{"do", "now"}, {"ms", wall_}});
    }
    void touch(Vec2 at) {
        for (const char* phase : {"down", "up"}) {
            Player::touch(phase, at);
            frames(2);
        }
    }
    std::string toast() { return text_or(page()["toast"]); }
    // All that is told in so many seconds, each text once.
    std::vector<std::string> told(int seconds) {
        std::vector<std::string> all;
        for (int i = 0; i < seconds * 4; i++, frames(15))
            if (const std::string text = toast(); all.empty() || all.back() != text) all.push_back(text);
        return all;
    }

private:
    double wall_ = 1707134400000;
};

using DaySheets = GameTest;

TEST_F(DaySheets, OneWishADayCanBeSwapped) {
    Reader p;
    const std::vector<std::string> before = p.now().wishes.ids;
    ASSERT_EQ(before.size(), 3u);
    p.tap("wishBtn");
    p.tap("swap-" + before[1]);
    const std::vector<std::string> after = p.now().wishes.ids;
    EXPECT_EQ(after[0], before[0]);
    EXPECT_NE(after[1], before[1]);
    EXPECT_EQ(p.toast(), "Swapped for: a star in Rezu!");
    EXPECT_TRUE(p.sees("wish-" + after[1]));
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
    p.sleep(1, 40);
    for (const bool meant : {false, true}) {  // what falls on it as it comes up was for the den
        ASSERT_TRUE(p.sees("Dear diary"));
        p.touch(p.middle("diaryOk"));
        p.frames(24);
        EXPECT_EQ(p.sees("Dear diary"), !meant);
    }
    p.close_lid();
    p.frames(180);
    EXPECT_TRUE(p.sees("Dear diary")) << "a laptop that has woken up greets, too";

    // The page or note that was left open overnight gives the new one its place; a sheet keeps it waiting.
    p.sleep(1, 2);
    EXPECT_TRUE(p.sees("Day 4 together"));
    p.frames(40);
    p.tap("diaryOk");
    p.now().wishes.done = p.now().wishes.ids;
    p.tap("houseBtn");
    ASSERT_TRUE(p.sees("fridgeGo"));
    p.sleep(1, 2);
    EXPECT_TRUE(p.sees("Day 5 together"));
    EXPECT_FALSE(p.sees("fridgeNote"));
    p.frames(40);
    p.tap("diaryOk");
    p.tap("shopBtn");
    p.sleep();
    EXPECT_FALSE(p.sees("Dear diary"));
    p.tap("shopClose");
    p.frames(40);
    EXPECT_TRUE(p.sees("Day 6 together"));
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

TEST_F(DaySheets, WhatIsCelebratedWaitsUntilTheDenIsSeen) {
    Reader p;
    Save& save = p.now();
    save.garden.has_window_box = true;
    save.garden.pots[0] = GardenPot{1, *save.days.last};
    save.wishes.ids = {"pats", "water"};
    save.wishes.done = {"pats"};
    const auto hops = [&] { return p.op("h_act")["variant"] == "happy_hop"; };
    p.tap("wishBtn");
    p.tap("tGarden");
    p.tap("waterBtn");
    p.frames(120);
    EXPECT_TRUE(daily::all_wishes_granted(save));
    EXPECT_FALSE(p.sees("happyBand"));
    EXPECT_EQ(p.op("h_fip")["state"], "idle");
    p.tap("gardenClose");
    p.frames(30);
    EXPECT_TRUE(p.sees("happyBand"));
    EXPECT_EQ(p.op("h_fip")["kind"], "stretch");

    // On a new day the diary comes first, then the Fip says hello.
    save.bond.tricks.emplace_back("greeting");
    ASSERT_TRUE(p.app->router.go("house"));
    p.frames(60);
    p.close_lid();
    ASSERT_TRUE(p.app->router.go("den"));
    p.frames(240);
    ASSERT_TRUE(p.sees("Dear diary"));
    EXPECT_FALSE(hops());
    p.tap("diaryOk");
    p.frames(70);
    EXPECT_TRUE(hops());
}

TEST_F(DaySheets, TheStickerBookOpensWhereSomethingIsNew) {
    Reader p;
    Save& save = p.now();
    save.album.stickers_seen = int(save.album.seen.size());
    save.album.seen["b_wren"] = Date{save.days.last->day - 1};  // after the last look, however long ago
    p.tap("bookBtn");
    EXPECT_TRUE(p.sees("stk-b_wren"));
    EXPECT_TRUE(p.sees("New"));
    EXPECT_FALSE(p.sees("bookBadge"));

    // It stays marked while the book is open, and what comes meanwhile is marked as well. Then a choice stays for as long as there is nothing new.
    save.album.seen["v_gran"] = *save.days.last;
    p.tap("tab-birds");
    EXPECT_TRUE(p.sees("stk-b_wren") && p.sees("New"));
    p.tap("tab-visitors");
    EXPECT_TRUE(p.sees("stk-v_gran") && p.sees("New"));
    p.tap("bookClose");
    p.tap("bookBtn");
    EXPECT_TRUE(p.sees("stk-v_gran"));
    EXPECT_FALSE(p.sees("New"));
}

TEST_F(DaySheets, TheOldJumperHasTheColourOfTheHumansJumper) {
    Reader p;
    p.now().album.seen["nap_keep_jumper"] = Date{};
    const auto sleeve = [&](int top) {
        p.now().human.top_colour = top;
        p.tap("bookBtn");
        p.op("press", "tab-naps");
        p.frames(30);
        const Image seen = picture(p);
        const Rect sticker = Player::rect(p.control("stk-nap_keep_jumper"));
        const int x = int(sticker.centre().x) - 34, y = int(sticker.y) + 50;
        p.tap("bookClose");
        return std::vector(&seen.rgba[size_t(4 * (y * seen.w + x))], &seen.rgba[size_t(4 * (y * seen.w + x) + 3)]);
    };
    const auto before = sleeve(0), after = sleeve(5);
    int differ = 0;
    for (size_t i = 0; i < 3; i++) differ += std::abs(before[i] - after[i]);
    EXPECT_GT(differ, 60);
}

// The player puts the game aside in the house, and goes on there on the next day.
TEST_F(DaySheets, WhatADayBringsInTheHouseIsToldThere) {
    Reader p;
    p.now().wishes.ids = {"cuddle", "house", "pats"};
    p.now().wishes.done = {"cuddle", "pats"};
    p.now().days.happy = 1;
    p.tap("houseBtn");
    for (int i = 0; i < 40 && p.app->router.page != "house"; i++) p.frames(10);
    p.frames(40);
    const double biscuits = p.now().biscuits;
    EXPECT_TRUE(p.sees("happyBand"));
    EXPECT_TRUE(p.sees(number_text(biscuits))) << "its purse has the wish's biscuits";
    auto words = p.told(8);
    EXPECT_EQ(std::ranges::count(words, "Wish granted! +10 biscuits, +1 Bond"), 1);
    EXPECT_EQ(std::ranges::count(words, "Something to plant soon: cat grass"), 1);

    p.sleep();
    EXPECT_EQ(p.now().days.count, 2) << "who only plays games comes back to the house, day after day";
    words = p.told(30);
    EXPECT_EQ(std::ranges::count(words, "A window box hangs in the den! Tap it to plant seeds"), 1);
    EXPECT_EQ(placed_count(p.now().den, "window_box"), 1);
    p.tap("denBtn");
    for (int i = 0; i < 60 && p.app->router.page != "den"; i++) p.frames(10);
    p.frames(40);
    for (const std::string& text : p.told(15)) EXPECT_EQ(text.find("window box"), text.npos) << text;
    EXPECT_TRUE(p.sees("Dear diary"));
}

TEST_F(DaySheets, WhoLeavesEarlyIsToldTheRestOnTheNextPage) {
    Reader p;
    p.frames(600);
    p.now().wishes.ids = {"pats", "feed"};
    p.now().bond.points = 1;
    for (int i = 0; i < 3; i++) p.touch(Player::point(p.op("fip_client")));
    EXPECT_EQ(p.toast(), "Wish granted! +10 biscuits, +1 Bond");
    ASSERT_TRUE(p.app->router.go("house"));
    p.frames(40);
    const auto words = p.told(10);
    EXPECT_EQ(std::ranges::count(words, "Wish granted! +10 biscuits, +1 Bond"), 0);
    EXPECT_EQ(std::ranges::count(words, "A Bond heart filled! Biscuit learned: Tail chase"), 1);
    EXPECT_EQ(std::ranges::count(words, "New sticker: First heart"), 1);
}

TEST_F(DaySheets, SeedsGrowOvernightAndFlowersMoveIn) {
    Reader p;
    Save& save = p.now();
    save.garden.has_window_box = true;
    save.garden.seeds["daisy"] = 1;
    p.tap("wishBtn");
    p.tap("tGarden");
    const double bond = save.bond.points;
    p.tap("plant-1");
    ASSERT_TRUE(save.garden.pots[1]);
    EXPECT_FALSE(p.sees("seed-daisy"));
    p.tap("plant-0");  // nothing is left to plant
    EXPECT_FALSE(save.garden.pots[0]);
    p.tap("waterBtn");
    EXPECT_EQ(read_save(read_file(folder / "tuftwick.v1.json").value_or(""), 0, 0)->bond.points, bond + 1) << "kept at once, though nothing is told";
    p.tap("waterBtn");
    EXPECT_EQ(save.bond.points, bond + 1);

    p.tap("gardenClose");
    p.sleep(4);
    p.tap("diaryOk");
    p.tap("wishBtn");
    p.tap("tGarden");
    EXPECT_TRUE(p.sees("In flower!"));
    p.tap("potup-1");
    EXPECT_FALSE(save.garden.pots[1]);
    EXPECT_EQ(save.inventory.owned["pot_daisy"].gift, 1);
}

}  // namespace
}  // namespace tuft
