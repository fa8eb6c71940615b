// The Fip's needs, the results of games, and the table of games.
#include "rules/care.h"

#include <gtest/gtest.h>

#include "rules/den/catalogue.h"
#include "rules/game_info.h"
#include "rules/results.h"

namespace tuft {
namespace {

constexpr double NOW = 1707134400000, HOUR = 3600000;

Save save_with_needs(double food, double play, double love) {
    Save save = new_save(NOW, 1);
    save.care.food = food, save.care.play = play, save.care.love = love;
    return save;
}

TEST(Care, NeedsDropWithTime) {
    const struct {
        double before, hours, after;
    } cases[] = {{70, 5, 40}, {70, 2.5, 55}, {130, 0, 100}, {70, -3, 70}};
    for (const auto& c : cases) {
        Save save = save_with_needs(c.before, c.before, c.before);
        EXPECT_EQ(update_needs(save, NOW + c.hours * HOUR), std::max(0.0, c.hours));
        EXPECT_EQ(save.care.play, c.after) << c.hours;
        EXPECT_EQ(save.care.updated_at, NOW + c.hours * HOUR);  // also if the clock was set back
    }
}

TEST(Care, RaisesNeedsUpToTheLimit) {
    Save save = save_with_needs(70, 95, 70);
    EXPECT_EQ(raise_need(save, Need::play, 15), 5);
    EXPECT_EQ(save.care.play, 100);
    EXPECT_EQ(raise_need(save, Need::food, -10), 0);
    EXPECT_EQ(raise_need(save, Need::food, NAN), 0);
    EXPECT_EQ(save.care.food, 70);
}

TEST(Care, LowestNeedAndMood) {
    EXPECT_EQ(lowest_need(save_with_needs(50, 50, 49).care), Need::love);
    EXPECT_EQ(lowest_need(save_with_needs(50, 50, 50).care), Need::food);

    const std::string content = "Content and plotting mischief.";
    EXPECT_EQ(mood_text(save_with_needs(85, 85, 85), 24), content);
    EXPECT_NE(mood_text(save_with_needs(90, 90, 80)), content);
    EXPECT_NE(mood_text(save_with_needs(60, 60, 60)), content);
    EXPECT_EQ(purr_bonus(save_with_needs(90, 90, 80)), 1);
    EXPECT_EQ(purr_bonus(save_with_needs(85, 85, 85)), 0);

    Save save = save_with_needs(70, 70, 70);
    EXPECT_EQ(mood_text(save, 24.5), "Welcome back! Your Fip kept your spot on the sofa warm.");
    save.fip = FipLook{.name_prefix = 1};
    EXPECT_EQ(mood_text(save, 24.5), "Welcome back! Sir Biscuit kept your spot on the sofa warm.");
}

TEST(Results, AreSaved) {
    Save save = new_save(NOW, 1);
    SavedResult saved = save_game_result(save, "drip", 8, {.stars = 3, .biscuits = 12, .items = {"cushion", "no_such", "cushion"}});
    EXPECT_EQ(save.games["drip"].best, (std::vector{0, 0, 0, 0, 0, 0, 0, 0, 3}));
    EXPECT_EQ(saved.items, (std::vector<ThingId>{"cushion", "cushion"}));
    EXPECT_EQ(save.inventory.owned["cushion"].earned, 2);
    EXPECT_EQ(save.biscuits, 22);
    EXPECT_TRUE(saved.new_best);

    saved = save_game_result(save, "drip", 8, {.stars = 1});
    EXPECT_EQ(saved.best, 3);
    EXPECT_EQ(saved.previous_best, 3);
    EXPECT_FALSE(saved.new_best);
    saved = save_game_result(save, "drip", -1, {.stars = 0, .biscuits = -5});
    EXPECT_EQ(saved.plays, 3);
    EXPECT_EQ(save.games["drip"].starred_plays, 2);
    EXPECT_EQ(save.biscuits, 22);

    // A huge level, such as from a mistyped parameter, must not make the list of levels huge.
    saved = save_game_result(save, "drip", 999999999, {.stars = 9, .biscuits = 5000000});
    EXPECT_EQ(save.games["drip"].best.size(), 9u);
    EXPECT_EQ(saved.stars, 3);
    EXPECT_EQ(saved.biscuits, 1000000);
    EXPECT_EQ(saved.plays, 4);
}

TEST(Results, StarsIncludeThoseOfOldVersions) {
    Save save = new_save(NOW, 1);
    save.stars["0"] = 3;
    save.old_stars["drip"] = 3;
    save.games["toes"].best[0] = 2;
    EXPECT_EQ(stars_total(save), 8);
    EXPECT_EQ(game_stars(save, "zovuz_edazo"), 3);
    EXPECT_EQ(game_stars(save, "toes"), 2);
    EXPECT_EQ(game_stars(save, "drip"), 0);
}

TEST(GameInfo, EveryGameHasANameAndABlurb) {
    for (const GameInfo& game : all_games()) EXPECT_FALSE(game.blurb.empty()) << game.id;
    EXPECT_FALSE(find_game_info("hoover")->modes.empty());
    EXPECT_EQ(game_name("new_game"), "New game");
}

}  // namespace
}  // namespace tuft
