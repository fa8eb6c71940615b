// Tests of the Fip's needs, of saving the results of mini-games, and of the table of mini-games.
#include "rules/care.h"

#include <gtest/gtest.h>

#include "rules/den/catalogue.h"
#include "rules/game_info.h"
#include "rules/results.h"

namespace tuft {
namespace {

constexpr double NOW = 1707134400000;  // any time, in Unix milliseconds
constexpr double HOUR = 3600000;       // in milliseconds

// The values are set directly and not limited, which lets a test start with a need above the
// maximum.
Save save_with_needs(double food, double play, double love) {
    Save save = new_save(NOW, 1);
    save.care.food = food;
    save.care.play = play;
    save.care.love = love;
    return save;
}
Save save_with_equal_needs(double value) { return save_with_needs(value, value, value); }

TEST(Care, NeedsDropWithTimeButNeverBelowTheMinimum) {
    const struct {
        const char* name;
        // Needs fall by 6 points an hour: 2.5 hours take 15 points, from 70 to 55, and 5 hours
        // take 30, down to the minimum of 40.
        double before, hours, after;
    } cases[] = {
        {"they drop to the minimum",    70,  5,   40},
        {"they drop a little",          70,  2.5, 55},
        {"they were above the maximum", 130, 0,   100},
        {"the clock was set back",      70,  -3,  70},
    };
    for (const auto& c : cases) {
        Save save = save_with_equal_needs(c.before);
        const double later = NOW + c.hours * HOUR;
        const double hours_passed = update_needs(save, later);
        // A clock that was set back counts as no time at all, not as negative hours, which would
        // raise the needs.
        EXPECT_EQ(hours_passed, std::max(0.0, c.hours)) << c.name;
        EXPECT_EQ(save.care.play, c.after) << c.name;
        // The stored time follows the clock even when it goes back. Otherwise the needs would
        // stand still until the clock had caught up with the old time.
        EXPECT_EQ(save.care.updated_at, later) << c.name;
    }
}

TEST(Care, ANeedRisesToAtMostAHundred) {
    Save save = save_with_needs(70, 95, 70);
    // The result is what was really added, not what was asked for: 95 + 15 is cut to 100, so only
    // 5 points count.
    const double points_added = raise_need(save, Need::play, 15);
    EXPECT_EQ(points_added, 5);
    EXPECT_EQ(save.care.play, 100);

    // Invalid amounts change nothing.
    EXPECT_EQ(raise_need(save, Need::food, -10), 0);
    // Comparisons with NAN are false, so it can slip through a check that only looks for negative
    // amounts. Once added, it would make the need NAN for good.
    EXPECT_EQ(raise_need(save, Need::food, NAN), 0);
    EXPECT_EQ(save.care.food, 70);
}

TEST(Care, FoodIsTheLowestNeedIfAllAreEqual) {
    EXPECT_EQ(lowest_need(save_with_needs(50, 50, 49).care), Need::love);
    EXPECT_EQ(lowest_need(save_with_equal_needs(50).care), Need::food);
}

TEST(Care, TheMoodFollowsFromTheAverageNeed) {
    // The averages are about 86.7 and 85, so the limit between the two moods lies between them,
    // and so does that of the purr bonus.
    const Save very_happy = save_with_needs(90, 90, 80), content = save_with_equal_needs(85);
    const Save less_content = save_with_equal_needs(60);
    const std::string content_text = "Content and plotting mischief.";
    constexpr double LONGEST_ABSENCE_WITHOUT_WELCOME = 24;  // in hours
    // Exactly 24 hours still give the usual text. The next test uses 24.5 hours, where the welcome
    // takes its place.
    EXPECT_EQ(mood_text(content, LONGEST_ABSENCE_WITHOUT_WELCOME), content_text);
    EXPECT_NE(mood_text(very_happy), content_text);
    EXPECT_NE(mood_text(less_content), content_text);
    EXPECT_EQ(purr_bonus(very_happy), 1);
    EXPECT_EQ(purr_bonus(content), 0);
}

TEST(Care, ThePlayerIsWelcomedAfterMoreThanADay) {
    constexpr double HOURS_AWAY = 24.5;
    Save save = save_with_equal_needs(70);
    EXPECT_EQ(mood_text(save, HOURS_AWAY), "Welcome back! Your Fip kept your spot on the sofa warm.");
    // With a look of its own, the Fip is called by its name, and prefix 1 puts "Sir" in front.
    // Without one, the text says "Your Fip".
    save.fip = FipLook{.name_prefix = 1};
    EXPECT_EQ(mood_text(save, HOURS_AWAY), "Welcome back! Sir Biscuit kept your spot on the sofa warm.");
}

// Levels are counted from 0.
constexpr int NINTH_LEVEL = 8;

TEST(Results, StarsBiscuitsAndThingsAreSaved) {
    Save save = new_save(NOW, 1);
    const double biscuits_before = save.biscuits;
    const SavedResult saved = save_game_result(
        save, "drip", NINTH_LEVEL, {.stars = 3, .biscuits = 12, .items = {"cushion", "no_such_thing", "cushion"}});
    // The list grows up to the finished level, and the eight levels before it are filled with 0
    // stars.
    EXPECT_EQ(save.games["drip"].best, (std::vector{0, 0, 0, 0, 0, 0, 0, 0, 3}));
    // An unknown thing is dropped, while a thing that was won twice is kept twice and counted
    // twice in the inventory.
    EXPECT_EQ(saved.items, (std::vector<ThingId>{"cushion", "cushion"}));
    EXPECT_EQ(save.inventory.owned["cushion"].earned, 2);
    EXPECT_EQ(save.biscuits, biscuits_before + 12);
    EXPECT_TRUE(saved.new_best);
}

TEST(Results, AWorseResultDoesNotReplaceTheBestOne) {
    Save save = new_save(NOW, 1);
    save_game_result(save, "drip", NINTH_LEVEL, {.stars = 3});
    // The result reports the best stars after and before this play. Both are 3, so there is no new
    // best.
    const SavedResult saved = save_game_result(save, "drip", NINTH_LEVEL, {.stars = 1});
    EXPECT_EQ(saved.best, 3);
    EXPECT_EQ(saved.previous_best, 3);
    EXPECT_FALSE(saved.new_best);
}

TEST(Results, InvalidNumbersAreLimited) {
    constexpr int LEVEL = 8, NEGATIVE_LEVEL = -1, HUGE_LEVEL = 999999999;
    Save save = new_save(NOW, 1);
    const double biscuits_before = save.biscuits;
    save_game_result(save, "drip", LEVEL, {.stars = 3});
    save_game_result(save, "drip", LEVEL, {.stars = 1});
    // A play with an invalid level still counts as a play, which makes three. Only the first two
    // had stars, so starred_plays stays at 2.
    SavedResult saved = save_game_result(save, "drip", NEGATIVE_LEVEL, {.stars = 0, .biscuits = -5});
    EXPECT_EQ(saved.plays, 3);
    EXPECT_EQ(save.games["drip"].starred_plays, 2);
    EXPECT_EQ(save.biscuits, biscuits_before) << "a negative number of biscuits must count as none";

    // Each number is limited on its own: 9 stars become 3, and the biscuits stop at a million. The
    // level must not be used as an index as it is, because the list would grow to a thousand
    // million entries.
    saved = save_game_result(save, "drip", HUGE_LEVEL, {.stars = 9, .biscuits = 5000000});
    EXPECT_EQ(save.games["drip"].best.size(), size_t(LEVEL) + 1) << "the list of levels must not become huge";
    EXPECT_EQ(saved.stars, 3);
    EXPECT_EQ(saved.biscuits, 1000000);
    EXPECT_EQ(saved.plays, 4);
}

TEST(Results, TheTotalIncludesStarsThatOldVersionsSavedElsewhere) {
    Save save = new_save(NOW, 1);
    save.stars["0"] = 3;  // the first level of the mini-game Zovuz Edazo, whose stars have a list of their own
    save.old_stars["drip"] = 3;
    save.games["toes"].best[0] = 2;
    // The total adds up three places: the separate list of levels, the old stars, and the best
    // results of each game.
    EXPECT_EQ(stars_total(save), 3 + 3 + 2);
    EXPECT_EQ(game_stars(save, "zovuz_edazo"), 3);
    EXPECT_EQ(game_stars(save, "toes"), 2);
    EXPECT_EQ(game_stars(save, "drip"), 0) << "old stars only count for the total";
}

TEST(GameInfo, EveryGameHasANameAndADescription) {
    for (const GameInfo& game : all_games()) EXPECT_FALSE(game.blurb.empty()) << game.id;
    EXPECT_FALSE(find_game_info("hoover")->modes.empty());
    // The name is made from the id, with a space for the underscore and a capital at the
    // beginning.
    EXPECT_EQ(game_name("new_game"), "New game") << "a game that isn't in the table is named after its id";
}

}  // namespace
}  // namespace tuft
