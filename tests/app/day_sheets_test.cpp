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
    // Two seconds, so that the den is open and ready before a test touches it.
    DenPlayer() { frames(120); }

    // Returns the save that the running game uses, not a copy. What a test writes here takes
    // effect in the game at once.
    Save& current_save() { return app->store.get_save(); }
    void press_and_wait(const std::string& id) {
        press(id.c_str());
        frames(24);  // until a new sheet has opened
    }
    // Sends a bare touch to a point, whatever control is there. Tests need this where a touch may
    // be ignored, or where the target is the Fip and has no id.
    void tap_at(Vec2 at) {
        for (const char* phase : {"down", "up"}) {
            touch(phase, at);
            frames(2);
        }
    }
    // Suspends the game, and resumes it at the same time on the next day.
    void resume_on_next_day() { resume_after_days(1); }
    void resume_after_days(int days) {
        // The clock moves while the game is suspended, so the game meets the new day when it
        // resumes.
        suspend();
        move_clock_by_days(days);
        resume();
    }
    // Moves only the wall clock, as when a laptop sleeps for some days and the game gets no event.
    void move_clock_by_days(int days) { set_clock(wall_clock_ms() + days * DAY_MS); }
    void wait_until_sheets_open() { frames(60); }
    // Waits until another page is open and has faded in, for at most ten seconds.
    void wait_for_page(std::string_view page) {
        // Looks every ten frames, so 60 rounds are 600 frames, or ten seconds. If the page doesn't
        // open, the method still returns, and the checks that follow it fail.
        for (int i = 0; i < 60 && app->router.page != page; i++) frames(10);
        frames(40);
    }
    // Marks the wishes as done in the save without doing what they ask for.
    void grant_all_wishes() { current_save().wishes.done = current_save().wishes.ids; }

    std::string message() { return text_or(page_state()["toast"]); }
    // Returns the messages that appear within some seconds, in their order.
    std::vector<std::string> messages_within(int seconds) {
        std::vector<std::string> messages;
        // Looks four times a second, as 15 frames are a quarter of a second. A message is compared
        // only with the one before it: if it stays, it is listed once, but if it returns after
        // another message, it is listed again. So a count of 1 in a test also means that the
        // message wasn't repeated later.
        for (int i = 0; i < seconds * 4; i++) {
            const std::string latest = message();
            if (messages.empty() || messages.back() != latest) messages.push_back(latest);
            frames(15);
        }
        return messages;
    }
};

using DaySheets = GameTest;

TEST_F(DaySheets, AWishCanBeSwapped) {
    DenPlayer p;
    const std::vector<std::string> before = p.current_save().wishes.ids;
    // Stops the test here if there are fewer wishes, because the lines below read the second one.
    ASSERT_EQ(before.size(), 3u);
    p.press_and_wait("wishBtn");
    p.press_and_wait("swap-" + before[1]);
    const std::vector<std::string> after = p.current_save().wishes.ids;
    EXPECT_EQ(after[0], before[0]);
    EXPECT_NE(after[1], before[1]);
    // The text names one particular wish, so this relies on a new game choosing the same wishes in
    // each run.
    EXPECT_EQ(p.message(), "Swapped for: a star in Rezu!");
    EXPECT_TRUE(p.sees("wish-" + after[1]));
}

TEST_F(DaySheets, OnlyOneWishADayCanBeSwapped) {
    DenPlayer p;
    p.press_and_wait("wishBtn");
    p.press_and_wait("swap-" + p.current_save().wishes.ids[1]);
    // Two other wishes are still there, but after one swap none of them may offer another.
    EXPECT_FALSE(p.sees("Swap"));

    p.press_and_wait("todayClose");
    p.resume_on_next_day();
    p.wait_until_sheets_open();
    // The diary opens by itself on the new day and lies over the den, so it has to be closed
    // before the wishes can be opened.
    p.press_and_wait("diaryOk");
    p.press_and_wait("wishBtn");
    EXPECT_TRUE(p.sees("Day 2 together"));
    EXPECT_TRUE(p.sees("Swap"));
}

TEST_F(DaySheets, TheDiaryOpensOnANewDay) {
    DenPlayer p;
    EXPECT_FALSE(p.sees("Dear diary"));
    p.resume_on_next_day();
    p.wait_until_sheets_open();
    EXPECT_TRUE(p.sees("Dear diary"));
}

TEST_F(DaySheets, TheDiaryOpensWhenALaptopWakesUpOnANewDay) {
    DenPlayer p;
    // There is no suspend or resume here. The game has to notice the new date by itself, within
    // three seconds.
    p.move_clock_by_days(1);
    p.frames(180);
    EXPECT_TRUE(p.sees("Dear diary"));
}

TEST_F(DaySheets, TheDiaryIgnoresTapsWhileItOpens) {
    DenPlayer p;
    p.resume_on_next_day();
    p.frames(40);  // until the diary has begun to open
    ASSERT_TRUE(p.sees("Dear diary"));
    // The first tap comes about 40 frames after the game resumes, while the diary is still moving
    // into place. Such a tap may have been meant for the den below, so it must not close a page
    // that the player hasn't read.
    p.tap_at(p.middle_of("diaryOk"));
    p.frames(24);
    EXPECT_TRUE(p.sees("Dear diary"));
    p.tap_at(p.middle_of("diaryOk"));
    p.frames(24);
    EXPECT_FALSE(p.sees("Dear diary")) << "the second tap must close the diary";
}

TEST_F(DaySheets, ANewDiaryPageReplacesYesterdays) {
    DenPlayer p;
    p.resume_on_next_day();
    p.wait_until_sheets_open();
    ASSERT_TRUE(p.sees("Day 2 together"));
    // The page for day 2 is left open on purpose. The next day must replace it, not wait behind
    // it.
    p.resume_on_next_day();
    p.wait_until_sheets_open();
    EXPECT_TRUE(p.sees("Day 3 together"));
}

TEST_F(DaySheets, ANewDiaryPageReplacesTheFridgeNote) {
    DenPlayer p;
    p.grant_all_wishes();
    p.press_and_wait("houseBtn");
    ASSERT_TRUE(p.sees("fridgeNote"));
    p.resume_on_next_day();
    // Two frames are enough here: the note must give way as soon as the game resumes, without the
    // usual wait for sheets.
    p.frames(2);
    EXPECT_TRUE(p.sees("Day 2 together"));
    EXPECT_FALSE(p.sees("fridgeNote"));
}

TEST_F(DaySheets, ANewDiaryPageWaitsUntilTheShopIsClosed) {
    DenPlayer p;
    p.press_and_wait("shopBtn");
    p.resume_on_next_day();
    p.wait_until_sheets_open();
    // The shop stays open over the change of day. The diary must be put off, not dropped, and so
    // appears once the shop is closed.
    EXPECT_FALSE(p.sees("Dear diary"));
    p.press_and_wait("shopClose");
    p.frames(40);
    EXPECT_TRUE(p.sees("Day 2 together"));
}

TEST_F(DaySheets, TheFridgeNoteAppearsOnceADayWhenAllWishesAreGranted) {
    DenPlayer p;
    p.press("houseBtn");
    // Six frames show whether the note appears, while the den is still open, so that the button
    // can be pressed again below.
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
    // The pot holds a plant since today that hasn't been watered, so "waterBtn" has something to
    // do.
    save.garden.pots[0] = GardenPot{ANY_PLANT, *save.days.last_day};
    save.wishes.ids = {"pats", "water"};
    save.wishes.done = {"pats"};
    p.press_and_wait("wishBtn");
    p.press_and_wait("tGarden");
    p.press_and_wait("waterBtn");
    // Two seconds pass with the garden still open. The last wish is already granted in the save,
    // and only the celebration is held back.
    p.frames(120);
    EXPECT_TRUE(daily::all_wishes_granted(save));
    EXPECT_FALSE(p.sees("happyBand"));
    EXPECT_EQ(p.call_page("h_fip")["state"], "idle") << "the Fip must not celebrate yet";
    p.press_and_wait("gardenClose");
    p.frames(30);
    EXPECT_TRUE(p.sees("happyBand"));
    EXPECT_EQ(p.call_page("h_fip")["kind"], "stretch") << "the Fip must celebrate with a stretch and a nap";
}

TEST_F(DaySheets, OnANewDayTheFipGreetsThePlayerAfterTheDiaryIsClosed) {
    DenPlayer p;
    // The Fip greets the player only after it has learned this trick, so the test adds it to the
    // save.
    p.current_save().bond.tricks.emplace_back("greeting");
    const auto is_greeting = [&] { return p.call_page("h_act")["variant"] == "happy_hop"; };
    ASSERT_TRUE(p.app->router.go("house"));
    p.frames(60);
    // The day changes while the house is open, and the den finds out when it opens. The diary
    // comes first, and the greeting must wait behind it.
    p.move_clock_by_days(1);
    ASSERT_TRUE(p.app->router.go("den"));
    p.frames(240);
    ASSERT_TRUE(p.sees("Dear diary"));
    EXPECT_FALSE(is_greeting());
    p.press_and_wait("diaryOk");
    p.frames(70);  // until the Fip has begun to greet the player
    EXPECT_TRUE(is_greeting());
}

class NewStickerTest : public DaySheets {
protected:
    NewStickerTest() {
        // The album remembers how many stickers the player has seen. That number is set to the
        // present count before one more is added, so exactly one sticker is new.
        save.album.stickers_seen = int(save.album.stickers.size());
        // This sticker is new, although it is a day old: the player hasn't opened the book since.
        save.album.stickers["b_wren"] = Date{save.days.last_day->day - 1};
        p.press_and_wait("bookBtn");
    }
    DenPlayer p;
    // Refers into the game of the player above, so it must be declared after it. Both exist before
    // the constructor's body uses them.
    Save& save = p.current_save();
};

TEST_F(NewStickerTest, TheStickerBookOpensAtTheNewSticker) {
    EXPECT_TRUE(p.sees("stk-b_wren"));
    EXPECT_TRUE(p.sees("New"));
    // Opening the book is enough to remove the badge on its button, although the sticker itself is
    // still marked as new.
    EXPECT_FALSE(p.sees("bookBadge"));
}

TEST_F(NewStickerTest, StickersStayMarkedAsNewUntilTheBookIsClosed) {
    // The second sticker arrives after the book was opened. It must be marked as well, and closing
    // the book must then count both as seen.
    const auto earn_sticker_while_book_is_open = [&] { save.album.stickers["v_gran"] = *save.days.last_day; };
    earn_sticker_while_book_is_open();
    p.press_and_wait("tab-birds");
    EXPECT_TRUE(p.sees("stk-b_wren") && p.sees("New"));
    p.press_and_wait("tab-visitors");
    EXPECT_TRUE(p.sees("stk-v_gran") && p.sees("New"));
    p.press_and_wait("bookClose");
    p.press_and_wait("bookBtn");
    EXPECT_TRUE(p.sees("stk-v_gran")) << "without new stickers, the book must open at the tab that was open last";
    EXPECT_FALSE(p.sees("New"));
}

TEST_F(DaySheets, TheStickerOfTheJumperHasTheColourOfTheHumansJumper) {
    DenPlayer p;
    // The date doesn't matter here. The sticker only has to be in the album to be drawn in its
    // colours.
    p.current_save().album.stickers["nap_keep_jumper"] = Date{};
    // Returns the colour of the jumper's sleeve on the sticker, as three bytes. `colour_index` is the choice of colour
    // for the human's jumper.
    const auto sleeve_colour = [&](int colour_index) {
        p.current_save().human.top_colour = colour_index;
        p.press_and_wait("bookBtn");
        p.call_page("press", "tab-naps");
        p.frames(30);
        // The picture is taken while the book is open. It is a copy of the screen, so its pixel
        // can still be read after the book is closed.
        const Image screen = picture(p);
        const Rect sticker = Player::rect(p.control("stk-nap_keep_jumper"));
        const int sleeve_x = int(sticker.centre().x) - 34, sleeve_y = int(sticker.y) + 50;  // measured
        p.press_and_wait("bookClose");
        const uint8_t* pixel = screen.at(sleeve_x, sleeve_y);
        return std::array<int, 3>{pixel[0], pixel[1], pixel[2]};
    };
    const std::array with_first_colour = sleeve_colour(0), with_other_colour = sleeve_colour(5);
    int difference = 0;
    for (size_t channel = 0; channel < 3; channel++)
        difference += std::abs(with_first_colour[channel] - with_other_colour[channel]);
    constexpr int CLEARLY_VISIBLE = 60;
    EXPECT_GT(difference, CLEARLY_VISIBLE);
}

TEST_F(DaySheets, TheHouseShowsThatAWishCameTrueThere) {
    DenPlayer p;
    // Two of the three wishes are done already, so opening the house grants the last one and
    // completes the day.
    const auto leave_only_the_wish_to_visit_the_house = [&] {
        p.current_save().wishes.ids = {"cuddle", "house", "pats"};
        p.current_save().wishes.done = {"cuddle", "pats"};
    };
    leave_only_the_wish_to_visit_the_house();
    p.current_save().days.happy_days = 1;  // Without this, the player would also get the sticker of a first happy day.
    p.press_and_wait("houseBtn");
    p.wait_for_page("house");
    // Read after the house has opened, so the reward is already included. The house must show this
    // new number and not the one from before the visit.
    const double biscuits = p.current_save().biscuits;
    EXPECT_TRUE(p.sees("happyBand"));
    EXPECT_TRUE(p.sees(number_text(biscuits))) << "the house shows the biscuits for the wish, too";
    const auto messages = p.messages_within(8);
    EXPECT_EQ(std::ranges::count(messages, "Wish granted! +10 biscuits, +1 Bond"), 1);
    EXPECT_EQ(std::ranges::count(messages, "Seeds to plant soon: cat grass"), 1);
}

// The player suspends the game in the house, and plays on there on the next day.
TEST_F(DaySheets, TheHouseShowsTheNewsOfANewDayAndTheDenDoesNotRepeatThem) {
    DenPlayer p;
    p.press_and_wait("houseBtn");
    p.wait_for_page("house");
    p.resume_on_next_day();
    p.wait_until_sheets_open();
    EXPECT_EQ(p.current_save().days.count, 2) << "a day in the house counts as a day of play";
    // Thirty seconds leave time for messages that wait for each other. The news must come exactly
    // once in that time.
    const auto messages = p.messages_within(30);
    EXPECT_EQ(std::ranges::count(messages, "There's a window box in the den! Tap it to plant seeds"), 1);
    // The window box is put into the den although the player is in the house.
    EXPECT_EQ(placed_count(p.current_save().den, "window_box"), 1);
    p.press_and_wait("denBtn");
    p.wait_for_page("den");
    for (const std::string& message : p.messages_within(15))
        EXPECT_EQ(message.find("window box"), message.npos) << "the den repeats the news: " << message;
    // Only the messages must not be repeated. The diary page for the new day still opens when the
    // player comes to the den.
    EXPECT_TRUE(p.sees("Dear diary"));
}

TEST_F(DaySheets, MessagesThatWereNotShownAppearOnTheNextPage) {
    DenPlayer p;
    p.frames(600);  // until the messages at the start of a new game have disappeared
    // "feed" stays open, so the pats don't grant the last wish and no celebration adds messages of
    // its own.
    p.current_save().wishes.ids = {"pats", "feed"};
    p.current_save().bond.points = 1;  // the next point fills the first heart
    for (int pat = 0; pat < 3; pat++) p.tap_at(p.fip_place());  // grants the wish "pats"
    EXPECT_EQ(p.message(), "Wish granted! +10 biscuits, +1 Bond");
    // Leaves while the first message is still showing. The other two, about the heart and the
    // sticker, are waiting behind it and must move on to the house.
    ASSERT_TRUE(p.app->router.go("house"));
    p.frames(40);
    const auto messages = p.messages_within(10);
    EXPECT_EQ(std::ranges::count(messages, "Wish granted! +10 biscuits, +1 Bond"), 0) << "the den has shown this one";
    EXPECT_EQ(std::ranges::count(messages, "A Bond heart filled! Biscuit learned: Tail chase"), 1);
    EXPECT_EQ(std::ranges::count(messages, "New sticker: First heart"), 1);
}

class GardenTest : public DaySheets {
protected:
    GardenTest() {
        save.garden.has_window_box = true;
        // There is a single seed, and the constructor plants it in pot 1. So the tests start with
        // the garden open, a daisy in pot 1 and no seeds left.
        save.garden.seeds["daisy"] = 1;
        open_garden();
        p.press_and_wait("plant-1");
    }
    void open_garden() {
        p.press_and_wait("wishBtn");
        p.press_and_wait("tGarden");
    }
    DenPlayer p;
    Save& save = p.current_save();
};

TEST_F(GardenTest, ASeedCanBePlantedOnlyOnce) {
    EXPECT_TRUE(save.garden.pots[1]);
    EXPECT_FALSE(p.sees("seed-daisy"));
    // Pressing the empty pot must be harmless when there is nothing to plant.
    p.press_and_wait("plant-0");
    EXPECT_FALSE(save.garden.pots[0]) << "there are no seeds left for another pot";
}

TEST_F(GardenTest, OnlyTheFirstWateringOfADayCounts) {
    // Read after the planting, so that only the watering can change the number.
    const double bond_before = save.bond.points;
    p.press_and_wait("waterBtn");
    EXPECT_EQ(load_save(save_file()).bond.points, bond_before + 1)
        << "watering must be saved at once, although there is no message";
    // The second watering on the same day must leave the bond where the first one put it, at one
    // point more than before.
    p.press_and_wait("waterBtn");
    EXPECT_EQ(save.bond.points, bond_before + 1);
}

TEST_F(GardenTest, AWateredSeedGrowsIntoAFlowerForTheDen) {
    constexpr int DAYS_UNTIL_FLOWER = 4;
    p.press_and_wait("waterBtn");
    p.press_and_wait("gardenClose");
    // All four days pass in one step, with the game suspended. One watering before them is enough
    // for the seed to grow into a flower.
    p.resume_after_days(DAYS_UNTIL_FLOWER);
    p.wait_until_sheets_open();
    p.press_and_wait("diaryOk");
    open_garden();
    EXPECT_TRUE(p.sees("In flower!"));
    // Taking the flower out moves it: the pot in the garden becomes empty, and the inventory gets
    // one potted daisy for the den.
    p.press_and_wait("potup-1");
    EXPECT_FALSE(save.garden.pots[1]);
    EXPECT_EQ(save.inventory.owned["pot_daisy"].given, 1);
}

}  // namespace
}  // namespace tuft
