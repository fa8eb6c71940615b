/*
 * Checks the sentences that the den shows the player. The first test feeds outcomes of a day to
 * day_words and facts about the opening to opening_words, and compares the texts. The second calls
 * come_home, which changes the save in place and returns a Homecoming whose words() picks one
 * sentence. Its visits build on each other, since each works on the save that the one before has
 * left, so they can't be reordered.
 */
#include "den/page/words.h"

#include <gtest/gtest.h>

#include "den/page/homecoming.h"
#include "rules/den/catalogue.h"

namespace tuft {
namespace {

using Words = std::vector<std::string>;

TEST(DenWords, WhatADayBringsIsToldInItsOrder) {
    const Save save = new_save(0, 1);
    struct Case {
        const char* what;
        daily::Outcome out;
        Words words;
        bool opening = false, box_up = true;
    };
    // Two wishes give the same sentence twice, while three stickers are merged into one sentence
    // with their number.
    const Case cases[] = {
        {"nothing", {}, {}},
        {"two wishes and a trick", {.wishes = {"nap", "toy"}, .hearts = {1}},
         {"Wish granted! +10 biscuits, +1 Bond", "Wish granted! +10 biscuits, +1 Bond", "A Bond heart filled! Biscuit learned: Tail chase"}},
        {"a heart with a keepsake", {.hearts = {6}, .keepsakes = {"keep_photo"}}, {"A Bond heart filled! A keepsake: Framed photo (in Decorate)"}},
        {"a sticker", {.stickers = {"nap_bed_basket"}}, {"New sticker: Basket bed"}},
        {"many stickers", {.stickers = {"nap_bed_basket", "sky_rain", "sky_snow"}}, {"3 new stickers for the book!"}},
        {"the window box with its first seeds", {.keepsakes = {"window_box"}, .seeds = {"catgrass", "daisy"}, .garden = true}, {"A window box! Tap it to plant seeds"}},
        {"no wall for it", {.keepsakes = {"window_box"}, .garden = true}, {"A window box is waiting in Decorate"}, false, false},
        {"seeds on a new day", {.seeds = {"catgrass", "sweetpea"}, .newDay = true},
         {"A new day: Biscuit has three new wishes", "Seeds for the window box: cat grass, sweet pea"}},
        {"the same when the den opens: the diary tells", {.seeds = {"catgrass"}, .newDay = true}, {}, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        EXPECT_EQ(day_words(c.out, save, c.opening, c.box_up), c.words);
    }
    // The anniversary goes before the three wishes: with both gotcha and first set, only the
    // anniversary is told.
    EXPECT_EQ(opening_words({.gotcha = 2, .first = true}, save), "It's Biscuit's Gotcha Day! 2 years together");
    EXPECT_EQ(opening_words({.gotcha = 1}, save), "It's Biscuit's Gotcha Day! One year together");
    EXPECT_EQ(opening_words({.first = true}, save), "Biscuit has three little wishes today");
}

TEST(Homecoming, BringsTheDenUpToDateAndGreetsWithOneThing) {
    // Times are in milliseconds, so 48 hours are 172,800,000.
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
    // Three hours are too short for a welcome, so the treats are told instead.
    EXPECT_EQ((Homecoming{.away_hours = 3, .treats = 3}.words(save)), "Your human went shopping: +3 treats!");

    // A room that was earned goes before all else; it is opened once.
    save.ach.add("explorer");
    save.games["drip"].best = {3, 3, 0, 0, 0, 0};
    // This visit comes 48 hours after the last one, so a welcome would be due as well.
    const Homecoming roomy = come_home(save, start + 96 * hour);
    EXPECT_EQ(save.den.rooms.size(), 2u);
    EXPECT_EQ(roomy.words(save), "New room: the Play room is open! →");
    EXPECT_TRUE(come_home(save, start + 96 * hour).rooms.empty());
}

}  // namespace
}  // namespace tuft
