// The den's sheets for each day: the diary, the wishes, the garden and the sticker book; and the note on the fridge.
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
    void tap(const std::string& id) {
        press(id.c_str());
        frames(24);  // until a new sheet has opened
    }
    // Suspends the game for some days, and then plays on for some frames.
    void suspend_for_days(int days = 1, int frames_after = 60) {
        suspend();
        skip_days(days);
        resume();
        frames(frames_after);
    }
    // Moves only the wall clock, as when a laptop sleeps for some days and the game gets no event.
    void skip_days(int days = 1) {
        wall_ms_ += days * 86400000.0;
        set_clock(wall_ms_);
    }
    void touch(Vec2 at) {
        for (const char* phase : {"down", "up"}) {
            Player::touch(phase, at);
            frames(2);
        }
    }
    std::string toast() { return text_or(page_state()["toast"]); }
    // Returns the messages that appear within some seconds, in their order.
    std::vector<std::string> messages_within(int seconds) {
        std::vector<std::string> messages;
        for (int i = 0; i < seconds * 4; i++) {
            const std::string message = toast();
            if (messages.empty() || messages.back() != message) messages.push_back(message);
            frames(15);
        }
        return messages;
    }

private:
    double wall_ms_ = START_TIME;
};

using DaySheets = GameTest;

TEST_F(DaySheets, OneWishCanBeSwappedEachDay) {
    DenPlayer p;
    const std::vector<std::string> before = p.current_save().wishes.ids;
    ASSERT_EQ(before.size(), 3u);
    p.tap("wishBtn");
    p.tap("swap-" + before[1]);
    const std::vector<std::string> after = p.current_save().wishes.ids;
    EXPECT_EQ(after[0], before[0]);
    EXPECT_NE(after[1], before[1]);
    EXPECT_EQ(p.toast(), "Swapped for: a star in Rezu!");
    EXPECT_TRUE(p.sees("wish-" + after[1]));
    EXPECT_FALSE(p.sees("Swap"));

    p.tap("todayClose");
    p.suspend_for_days();
    p.tap("diaryOk");
    p.tap("wishBtn");
    EXPECT_TRUE(p.sees("Swap"));
    EXPECT_TRUE(p.sees("Day 2 together"));
}

TEST_F(DaySheets, TheDiaryOpensOnANewDayAndTheFridgeNoteOnceADay) {
    DenPlayer p;
    EXPECT_FALSE(p.sees("Dear diary"));
    p.suspend_for_days(1, 40);
    for (const bool can_be_pressed : {false, true}) {  // the diary ignores presses while it opens
        ASSERT_TRUE(p.sees("Dear diary"));
        p.touch(p.middle_of("diaryOk"));
        p.frames(24);
        EXPECT_EQ(p.sees("Dear diary"), !can_be_pressed);
    }
    p.skip_days();
    p.frames(180);
    EXPECT_TRUE(p.sees("Dear diary")) << "the diary opens after a laptop has slept, too";

    // A diary page or fridge note that stayed open overnight is replaced by the new diary page. Other sheets aren't: the
    // diary waits until they are closed.
    p.suspend_for_days(1, 2);
    EXPECT_TRUE(p.sees("Day 4 together"));
    p.frames(40);
    p.tap("diaryOk");
    p.current_save().wishes.done = p.current_save().wishes.ids;
    p.tap("houseBtn");
    ASSERT_TRUE(p.sees("fridgeGo"));
    p.suspend_for_days(1, 2);
    EXPECT_TRUE(p.sees("Day 5 together"));
    EXPECT_FALSE(p.sees("fridgeNote"));
    p.frames(40);
    p.tap("diaryOk");
    p.tap("shopBtn");
    p.suspend_for_days();
    EXPECT_FALSE(p.sees("Dear diary"));
    p.tap("shopClose");
    p.frames(40);
    EXPECT_TRUE(p.sees("Day 6 together"));
    p.tap("diaryOk");

    // While there are wishes left, the fridge note doesn't appear on the way to the house.
    p.press("houseBtn");
    p.frames(6);
    EXPECT_FALSE(p.sees("fridgeNote"));

    p.current_save().wishes.done = p.current_save().wishes.ids;
    p.tap("houseBtn");
    ASSERT_TRUE(p.sees("fridgeNote"));
    p.tap("fridgeStay");
    EXPECT_EQ(p.app->router.page, "den");
    p.press("houseBtn");
    p.frames(6);
    EXPECT_FALSE(p.sees("fridgeNote"));
}

TEST_F(DaySheets, CelebrationsWaitUntilTheSheetIsClosed) {
    DenPlayer p;
    Save& save = p.current_save();
    save.garden.has_window_box = true;
    save.garden.pots[0] = GardenPot{1, *save.days.last_day};
    save.wishes.ids = {"pats", "water"};
    save.wishes.done = {"pats"};
    const auto is_greeting = [&] { return p.call_page("h_act")["variant"] == "happy_hop"; };
    p.tap("wishBtn");
    p.tap("tGarden");
    p.tap("waterBtn");
    p.frames(120);
    EXPECT_TRUE(daily::all_wishes_granted(save));
    EXPECT_FALSE(p.sees("happyBand"));
    EXPECT_EQ(p.call_page("h_fip")["state"], "idle");
    p.tap("gardenClose");
    p.frames(30);
    EXPECT_TRUE(p.sees("happyBand"));
    EXPECT_EQ(p.call_page("h_fip")["kind"], "stretch");

    // On a new day, the Fip greets the player after the diary is closed.
    save.bond.tricks.emplace_back("greeting");
    ASSERT_TRUE(p.app->router.go("house"));
    p.frames(60);
    p.skip_days();
    ASSERT_TRUE(p.app->router.go("den"));
    p.frames(240);
    ASSERT_TRUE(p.sees("Dear diary"));
    EXPECT_FALSE(is_greeting());
    p.tap("diaryOk");
    p.frames(70);
    EXPECT_TRUE(is_greeting());
}

TEST_F(DaySheets, TheStickerBookOpensAtTheNewStickers) {
    DenPlayer p;
    Save& save = p.current_save();
    save.album.stickers_seen = int(save.album.stickers.size());
    // This sticker is new, although it is a day old: the player hasn't opened the book since.
    save.album.stickers["b_wren"] = Date{save.days.last_day->day - 1};
    p.tap("bookBtn");
    EXPECT_TRUE(p.sees("stk-b_wren"));
    EXPECT_TRUE(p.sees("New"));
    EXPECT_FALSE(p.sees("bookBadge"));

    // New stickers stay marked while the book is open, also those that are added meanwhile. When nothing is new, the book
    // opens at the tab that the player chose last.
    save.album.stickers["v_gran"] = *save.days.last_day;
    p.tap("tab-birds");
    EXPECT_TRUE(p.sees("stk-b_wren") && p.sees("New"));
    p.tap("tab-visitors");
    EXPECT_TRUE(p.sees("stk-v_gran") && p.sees("New"));
    p.tap("bookClose");
    p.tap("bookBtn");
    EXPECT_TRUE(p.sees("stk-v_gran"));
    EXPECT_FALSE(p.sees("New"));
}

TEST_F(DaySheets, TheStickerOfTheJumperHasTheColourOfTheHumansJumper) {
    DenPlayer p;
    p.current_save().album.stickers["nap_keep_jumper"] = Date{};
    // Returns the colour of the sticker's sleeve, as three bytes.
    const auto sleeve_colour = [&](int top) {
        p.current_save().human.top_colour = top;
        p.tap("bookBtn");
        p.call_page("press", "tab-naps");
        p.frames(30);
        const Image seen = picture(p);
        const Rect sticker = Player::rect(p.control("stk-nap_keep_jumper"));
        const int x = int(sticker.centre().x) - 34, y = int(sticker.y) + 50;
        p.tap("bookClose");
        return std::vector(&seen.rgba[size_t(4 * (y * seen.w + x))], &seen.rgba[size_t(4 * (y * seen.w + x) + 3)]);
    };
    const auto before = sleeve_colour(0), after = sleeve_colour(5);
    int difference = 0;
    for (size_t i = 0; i < 3; i++) difference += std::abs(before[i] - after[i]);
    EXPECT_GT(difference, 60);
}

// The player suspends the game in the house, and plays on there on the next day.
TEST_F(DaySheets, TheHouseShowsTheNewsOfANewDay) {
    DenPlayer p;
    p.current_save().wishes.ids = {"cuddle", "house", "pats"};
    p.current_save().wishes.done = {"cuddle", "pats"};
    p.current_save().days.happy_days = 1;
    p.tap("houseBtn");
    for (int i = 0; i < 40 && p.app->router.page != "house"; i++) p.frames(10);
    p.frames(40);
    const double biscuits = p.current_save().biscuits;
    EXPECT_TRUE(p.sees("happyBand"));
    EXPECT_TRUE(p.sees(number_text(biscuits))) << "the house shows the biscuits for the wish, too";
    auto messages = p.messages_within(8);
    EXPECT_EQ(std::ranges::count(messages, "Wish granted! +10 biscuits, +1 Bond"), 1);
    EXPECT_EQ(std::ranges::count(messages, "Something to plant soon: cat grass"), 1);

    p.suspend_for_days();
    EXPECT_EQ(p.current_save().days.count, 2) << "a day in the house counts as a day of play";
    messages = p.messages_within(30);
    EXPECT_EQ(std::ranges::count(messages, "A window box hangs in the den! Tap it to plant seeds"), 1);
    EXPECT_EQ(placed_count(p.current_save().den, "window_box"), 1);
    p.tap("denBtn");
    for (int i = 0; i < 60 && p.app->router.page != "den"; i++) p.frames(10);
    p.frames(40);
    for (const std::string& text : p.messages_within(15)) EXPECT_EQ(text.find("window box"), text.npos) << text;
    EXPECT_TRUE(p.sees("Dear diary"));
}

TEST_F(DaySheets, MessagesThatWereNotShownAppearOnTheNextPage) {
    DenPlayer p;
    p.frames(600);
    p.current_save().wishes.ids = {"pats", "feed"};
    p.current_save().bond.points = 1;
    for (int i = 0; i < 3; i++) p.touch(p.fip_place());
    EXPECT_EQ(p.toast(), "Wish granted! +10 biscuits, +1 Bond");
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
    p.tap("wishBtn");
    p.tap("tGarden");
    const double bond = save.bond.points;
    p.tap("plant-1");
    ASSERT_TRUE(save.garden.pots[1]);
    EXPECT_FALSE(p.sees("seed-daisy"));
    p.tap("plant-0");  // has no effect, as there are no seeds left
    EXPECT_FALSE(save.garden.pots[0]);
    p.tap("waterBtn");
    EXPECT_EQ(read_save(read_file(folder / "tuftwick.v1.json").value_or(""), 0, 0)->bond.points, bond + 1)
        << "saved at once, although there is no message";
    p.tap("waterBtn");
    EXPECT_EQ(save.bond.points, bond + 1);

    p.tap("gardenClose");
    p.suspend_for_days(4);
    p.tap("diaryOk");
    p.tap("wishBtn");
    p.tap("tGarden");
    EXPECT_TRUE(p.sees("In flower!"));
    p.tap("potup-1");
    EXPECT_FALSE(save.garden.pots[1]);
    EXPECT_EQ(save.inventory.owned["pot_daisy"].given, 1);
}

}  // namespace
}  // namespace tuft
