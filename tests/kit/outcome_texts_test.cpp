// The messages about granted wishes, new stickers, seeds and other news of a day.
#include "kit/outcome_texts.h"

#include <gtest/gtest.h>

#include "rules/den/catalogue.h"

namespace tuft::kit {
namespace {

using Texts = std::vector<std::string>;

TEST(OutcomeTexts, ReportTheNewsOfADay) {
    using enum ReportingPage;
    // A case that names no page is reported in the den.
    struct Case {
        const char* what;
        daily::Outcome outcome;
        Texts texts;
        ReportingPage page = den;
    };
    // The cases show how news is grouped. Each granted wish has its own message, even if two read
    // the same. A new nap spot in the house is announced by name and comes before the other
    // stickers, which are counted together: three stickers with the sofa in the middle give two
    // messages. Seeds that arrive with the window box aren't listed, and a page that opens with
    // the diary leaves them out as well.
    const Case cases[] = {
        {"nothing", {}, {}},

        // ---- wishes and hearts
        {"two wishes and a trick",
         {.wishes = {"nap", "toy"}, .hearts = {1}},
         {"Wish granted! +10 biscuits, +1 Bond", "Wish granted! +10 biscuits, +1 Bond",
          "A Bond heart filled! Biscuit learned: Tail chase"}},
        {"a heart with a keepsake",
         {.hearts = {6}, .keepsakes = {"keep_photo"}},
         {"A Bond heart filled! A keepsake: Framed photo (in Decorate)"},
         house},

        // ---- stickers
        {"a single sticker", {.stickers = {"nap_bed_basket"}}, {"New sticker: Basket bed"}},
        {"a complete album page",
         {.stickers = {"nap_h_box"}, .full_pages = {"housenaps"}},
         {"New nap spot: Box in the hall! (sticker)", "Page complete: Naps round the house! New title: Nap Explorer"},
         house},
        {"a nap spot with a bed for the shop, and other stickers",
         {.stickers = {"sky_rain", "nap_h_sofa", "sky_snow"}},
         {"New nap spot: The sofa! (sticker) The squishy pouffe is in the den shop now",
          "2 new stickers for the book!"},
         house},

        // ---- the window box
        {"the window box with its first seeds",
         {.seeds = {"catgrass", "daisy"}, .window_box_arrived = true, .window_box_hung = true},
         {"A window box! Tap it to plant seeds"}},
        {"the window box while the player is in the house",
         {.window_box_arrived = true, .window_box_hung = true},
         {"There's a window box in the den! Tap it to plant seeds"},
         house},
        {"the window box without a free wall",
         {.window_box_arrived = true},
         {"A window box is waiting in Decorate"}},

        // ---- a new day
        {"seeds on a new day",
         {.seeds = {"catgrass", "sweetpea"}, .new_day = true},
         {"A new day: Biscuit has three new wishes", "Seeds for the window box: cat grass, sweet pea"}},
        {"seeds on a new day, which are in the diary that is about to open",
         {.seeds = {"catgrass"}, .new_day = true},
         {},
         opening_den},
        {"Gotcha Day",
         {.new_day = true, .gotcha_years = 2},
         {"It's Biscuit's Gotcha Day! 2 years together"},
         opening_den},
        {"the first Gotcha Day, which begins in the house",
         {.new_day = true, .gotcha_years = 1},
         {"It's Biscuit's Gotcha Day! One year together", "A new day: Biscuit has three new wishes"},
         house},
        {"the first day in the game",
         {.new_day = true, .first_opening = true},
         {"Biscuit has three little wishes today"},
         opening_den},
    };
    Save save = new_save(0, 1);
    // The messages depend on the save as well as on the outcome: with a window box, seeds are "for
    // the window box" and not "to plant soon".
    save.garden.has_window_box = true;
    // The complete lists are compared, so a missing, additional or misplaced message fails. The
    // description tells which case it was.
    for (const Case& c : cases) EXPECT_EQ(outcome_texts(c.outcome, save, c.page), c.texts) << c.what;
}

TEST(OutcomeTexts, SayThatSeedsCanBePlantedSoonIfThereIsNoWindowBox) {
    Save save = new_save(0, 1);
    save.garden.has_window_box = false;
    // Without a window box the message must not mention one, as the player couldn't find it. No
    // page is passed here, so this also covers the default.
    EXPECT_EQ(outcome_texts({.seeds = {"daisy"}}, save), Texts{"Seeds to plant soon: daisy"});
}

TEST(OutcomeTexts, CountTreats) {
    // One treat has the singular, without an s.
    EXPECT_EQ(treats_text(1), "+1 treat");
    EXPECT_EQ(treats_text(3), "+3 treats");
}

}  // namespace
}  // namespace tuft::kit
