// The den's sheets for each day (the diary, the wishes, the garden and the sticker book), and the note on the fridge.
#include "app/player.h"

#include "rules/daily/garden.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"

namespace tuft {
namespace {

// Opens the den and plays with its sheets.
struct DenPlayer : Player {
    DenPlayer() { frames(120); }

    Save& current_save() { return app->store.get_save(); }
    void press_and_wait(const std::string& id) {
        press(id.c_str());
        frames(24);  // until a new sheet has opened
    }
    void tap_at(Vec2 at) {
        for (const char* phase : {"down", "up"}) {
            touch(phase, at);
            frames(2);
        }
    }
    // Suspends the game for some days, and then plays on for some frames.
    void suspend_for_days(int days = 1, int frames_after = 60) {
        suspend();
        skip_days(days);
        resume();
        frames(frames_after);
    }
    // Moves only the wall clock, as when a laptop sleeps for some days and the game gets no event.
    void skip_days(int days = 1) { set_clock(wall_clock_ms() + days * DAY_MS); }
    void grant_all_wishes() { current_save().wishes.done = current_save().wishes.ids; }

    std::string message() { return text_or(page_state()["toast"]); }
    // Returns the messages that appear within some seconds, in their order.
    std::vector<std::string> messages_within(int seconds) {
        std::vector<std::string> messages;
        for (int i = 0; i < seconds * 4; i++) {
            const std::string latest = message();
            if (messages.empty() || messages.back() != latest) messages.push_back(latest);
            frames(15);
        }
        return messages;
    }
};

using DaySheets = GameTest;

TEST_F(DaySheets, OneWishCanBeSwappedEachDay) {
    DenPlayer p;
    const std::vector<std::string> before = p.current_save().wishes.ids;
    ASSERT_EQ(before.size(), 3u);
    p.press_and_wait("wishBtn");
    p.press_and_wait("swap-" + before[1]);
    const std::vector<std::string> after = p.current_save().wishes.ids;
    EXPECT_EQ(after[0], before[0]);
    EXPECT_NE(after[1], before[1]);
    EXPECT_EQ(p.message(), "Swapped for: a star in Rezu!");
    EXPECT_TRUE(p.sees("wish-" + after[1]));
    EXPECT_FALSE(p.sees("Swap"));

    p.press_and_wait("todayClose");
    p.suspend_for_days();
    p.press_and_wait("diaryOk");
    p.press_and_wait("wishBtn");
    EXPECT_TRUE(p.sees("Swap"));
    EXPECT_TRUE(p.sees("Day 2 together"));
}

TEST_F(DaySheets, TheDiaryOpensOnANewDayAndIgnoresTapsWhileItOpens) {
    DenPlayer p;
    EXPECT_FALSE(p.sees("Dear diary"));
    p.suspend_for_days(1, 40);
    ASSERT_TRUE(p.sees("Dear diary"));
    p.tap_at(p.middle_of("diaryOk"));
    p.frames(24);
    EXPECT_TRUE(p.sees("Dear diary")) << "the first tap comes while the diary opens";
    p.tap_at(p.middle_of("diaryOk"));
    p.frames(24);
    EXPECT_FALSE(p.sees("Dear diary"));

    p.skip_days();
    p.frames(180);
    EXPECT_TRUE(p.sees("Dear diary")) << "the diary opens after a laptop has slept, too";
}

TEST_F(DaySheets, ANewDiaryPageReplacesYesterdays) {
    DenPlayer p;
    p.suspend_for_days();
    ASSERT_TRUE(p.sees("Day 2 together"));
    p.suspend_for_days();
    EXPECT_TRUE(p.sees("Day 3 together"));
}

TEST_F(DaySheets, ANewDiaryPageReplacesTheFridgeNote) {
    DenPlayer p;
    p.grant_all_wishes();
    p.press_and_wait("houseBtn");
    ASSERT_TRUE(p.sees("fridgeNote"));
    p.suspend_for_days(1, 2);
    EXPECT_TRUE(p.sees("Day 2 together"));
    EXPECT_FALSE(p.sees("fridgeNote"));
}

TEST_F(DaySheets, ANewDiaryPageWaitsUntilTheShopIsClosed) {
    DenPlayer p;
    p.press_and_wait("shopBtn");
    p.suspend_for_days();
    EXPECT_FALSE(p.sees("Dear diary"));
    p.press_and_wait("shopClose");
    p.frames(40);
    EXPECT_TRUE(p.sees("Day 2 together"));
}

TEST_F(DaySheets, TheFridgeNoteAppearsOnceADayWhenAllWishesAreGranted) {
    DenPlayer p;
    p.press("houseBtn");
    p.frames(6);
    EXPECT_FALSE(p.sees("fridgeNote")) << "there are wishes left";

    p.grant_all_wishes();
    p.press_and_wait("houseBtn");
    ASSERT_TRUE(p.sees("fridgeNote"));
    p.press_and_wait("fridgeStay");
    EXPECT_EQ(p.app->router.page, "den");

    p.press("houseBtn");
    p.frames(6);
    EXPECT_FALSE(p.sees("fridgeNote")) << "the player has seen the note today";
}

TEST_F(DaySheets, CelebrationsWaitUntilTheSheetIsClosed) {
    DenPlayer p;
    Save& save = p.current_save();
    // The only wish that is left is to water a plant.
    constexpr int ANY_PLANT = 1;
    save.garden.has_window_box = true;
    save.garden.pots[0] = GardenPot{ANY_PLANT, *save.days.last_day};
    save.wishes.ids = {"pats", "water"};
    save.wishes.done = {"pats"};
    p.press_and_wait("wishBtn");
    p.press_and_wait("tGarden");
    p.press_and_wait("waterBtn");
    p.frames(120);
    EXPECT_TRUE(daily::all_wishes_granted(save));
    EXPECT_FALSE(p.sees("happyBand"));
    EXPECT_EQ(p.call_page("h_fip")["state"], "idle");
    p.press_and_wait("gardenClose");
    p.frames(30);
    EXPECT_TRUE(p.sees("happyBand"));
    EXPECT_EQ(p.call_page("h_fip")["kind"], "stretch");
}

TEST_F(DaySheets, OnANewDayTheFipGreetsThePlayerAfterTheDiaryIsClosed) {
    DenPlayer p;
    p.current_save().bond.tricks.emplace_back("greeting");
    const auto is_greeting = [&] { return p.call_page("h_act")["variant"] == "happy_hop"; };
    ASSERT_TRUE(p.app->router.go("house"));
    p.frames(60);
    p.skip_days();
    ASSERT_TRUE(p.app->router.go("den"));
    p.frames(240);
    ASSERT_TRUE(p.sees("Dear diary"));
    EXPECT_FALSE(is_greeting());
    p.press_and_wait("diaryOk");
    p.frames(70);
    EXPECT_TRUE(is_greeting());
}

TEST_F(DaySheets, TheStickerBookOpensAtTheNewStickers) {
    DenPlayer p;
    Save& save = p.current_save();
    save.album.stickers_seen = int(save.album.stickers.size());
    // This sticker is new, although it is a day old: the player hasn't opened the book since.
    save.album.stickers["b_wren"] = Date{save.days.last_day->day - 1};
    p.press_and_wait("bookBtn");
    EXPECT_TRUE(p.sees("stk-b_wren"));
    EXPECT_TRUE(p.sees("New"));
    EXPECT_FALSE(p.sees("bookBadge"));

    // New stickers stay marked while the book is open, also those that are added meanwhile. When nothing is new, the
    // book opens at the tab that the player chose last.
    save.album.stickers["v_gran"] = *save.days.last_day;
    p.press_and_wait("tab-birds");
    EXPECT_TRUE(p.sees("stk-b_wren") && p.sees("New"));
    p.press_and_wait("tab-visitors");
    EXPECT_TRUE(p.sees("stk-v_gran") && p.sees("New"));
    p.press_and_wait("bookClose");
    p.press_and_wait("bookBtn");
    EXPECT_TRUE(p.sees("stk-v_gran"));
    EXPECT_FALSE(p.sees("New"));
}

TEST_F(DaySheets, TheStickerOfTheJumperHasTheColourOfTheHumansJumper) {
    DenPlayer p;
    p.current_save().album.stickers["nap_keep_jumper"] = Date{};
    // Returns the colour of the sticker's sleeve, as three bytes.
    const auto sleeve_colour = [&](int jumper_colour) {
        p.current_save().human.top_colour = jumper_colour;
        p.press_and_wait("bookBtn");
        p.call_page("press", "tab-naps");
        p.frames(30);
        const Image screen = picture(p);
        const Rect sticker = Player::rect(p.control("stk-nap_keep_jumper"));
        const int sleeve_x = int(sticker.centre().x) - 34, sleeve_y = int(sticker.y) + 50;  // measured
        p.press_and_wait("bookClose");
        const uint8_t* pixel = screen.at(sleeve_x, sleeve_y);
        return std::array<int, 3>{pixel[0], pixel[1], pixel[2]};
    };
    const std::array before = sleeve_colour(0), after = sleeve_colour(5);
    int difference = 0;
    for (size_t channel = 0; channel < 3; channel++) difference += std::abs(before[channel] - after[channel]);
    EXPECT_GT(difference, 60);
}

// The player suspends the game in the house, and plays on there on the next day.
TEST_F(DaySheets, TheHouseShowsTheNewsOfANewDay) {
    DenPlayer p;
    // The only wish that is left is to visit the house.
    p.current_save().wishes.ids = {"cuddle", "house", "pats"};
    p.current_save().wishes.done = {"cuddle", "pats"};
    p.current_save().days.happy_days = 1;  // the first happy day would earn a sticker, too
    p.press_and_wait("houseBtn");
    for (int i = 0; i < 40 && p.app->router.page != "house"; i++) p.frames(10);
    p.frames(40);
    const double biscuits = p.current_save().biscuits;
    EXPECT_TRUE(p.sees("happyBand"));
    EXPECT_TRUE(p.sees(number_text(biscuits))) << "the house shows the biscuits for the wish, too";
    auto messages = p.messages_within(8);
    EXPECT_EQ(std::ranges::count(messages, "Wish granted! +10 biscuits, +1 Bond"), 1);
    EXPECT_EQ(std::ranges::count(messages, "Seeds to plant soon: cat grass"), 1);

    p.suspend_for_days();
    EXPECT_EQ(p.current_save().days.count, 2) << "a day in the house counts as a day of play";
    messages = p.messages_within(30);
    EXPECT_EQ(std::ranges::count(messages, "There's a window box in the den! Tap it to plant seeds"), 1);
    EXPECT_EQ(placed_count(p.current_save().den, "window_box"), 1);
    p.press_and_wait("denBtn");
    for (int i = 0; i < 60 && p.app->router.page != "den"; i++) p.frames(10);
    p.frames(40);
    for (const std::string& message : p.messages_within(15))
        EXPECT_EQ(message.find("window box"), message.npos) << "the den repeats the news: " << message;
    EXPECT_TRUE(p.sees("Dear diary"));
}

TEST_F(DaySheets, MessagesThatWereNotShownAppearOnTheNextPage) {
    DenPlayer p;
    p.frames(600);
    p.current_save().wishes.ids = {"pats", "feed"};
    p.current_save().bond.points = 1;  // the next point fills the first heart
    for (int pat = 0; pat < 3; pat++) p.tap_at(p.fip_place());  // grants the wish "pats"
    EXPECT_EQ(p.message(), "Wish granted! +10 biscuits, +1 Bond");
    ASSERT_TRUE(p.app->router.go("house"));
    p.frames(40);
    const auto messages = p.messages_within(10);
    EXPECT_EQ(std::ranges::count(messages, "Wish granted! +10 biscuits, +1 Bond"), 0);
    EXPECT_EQ(std::ranges::count(messages, "A Bond heart filled! Biscuit learned: Tail chase"), 1);
    EXPECT_EQ(std::ranges::count(messages, "New sticker: First heart"), 1);
}

TEST_F(DaySheets, SeedsGrowIntoFlowersForTheDen) {
    DenPlayer p;
    Save& save = p.current_save();
    save.garden.has_window_box = true;
    save.garden.seeds["daisy"] = 1;
    p.press_and_wait("wishBtn");
    p.press_and_wait("tGarden");
    const double bond_before = save.bond.points;
    p.press_and_wait("plant-1");
    ASSERT_TRUE(save.garden.pots[1]);
    EXPECT_FALSE(p.sees("seed-daisy"));
    p.press_and_wait("plant-0");  // has no effect, as there are no seeds left
    EXPECT_FALSE(save.garden.pots[0]);
    p.press_and_wait("waterBtn");
    const auto saved = read_save(read_file(folder / "tuftwick.v1.json").value_or(""), 0, 0);
    EXPECT_EQ(saved->bond.points, bond_before + 1) << "watering must be saved at once, although there is no message";
    p.press_and_wait("waterBtn");
    EXPECT_EQ(save.bond.points, bond_before + 1) << "only the first watering of a day counts";

    p.press_and_wait("gardenClose");
    constexpr int DAYS_UNTIL_FLOWER = 4;
    p.suspend_for_days(DAYS_UNTIL_FLOWER);
    p.press_and_wait("diaryOk");
    p.press_and_wait("wishBtn");
    p.press_and_wait("tGarden");
    EXPECT_TRUE(p.sees("In flower!"));
    p.press_and_wait("potup-1");
    EXPECT_FALSE(save.garden.pots[1]);
    EXPECT_EQ(save.inventory.owned["pot_daisy"].given, 1);
}

}  // namespace
}  // namespace tuft
