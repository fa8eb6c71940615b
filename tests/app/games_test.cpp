// Whole levels on the play page, from the first frame to the save, played by the games' own players.
#include "app/player.h"
#include "games/registry.h"
#include "rules/game_info.h"

namespace tuft {
namespace {

// What a level has earned is kept as soon as it is certain, while the closing scene is still to come, and stays what it was then.
void play_to_the_end(Player& p, std::string_view game, std::string_view mode, int level) {
    p.ask({{"do", "open"}, {"page", "play"}, {"params", {{"game", game}, {"mode", mode}, {"level", level}, {"demo", true}}}});
    for (int i = 0; i < 480 && p.page()["lastResult"].is_null(); i++) p.frames(30);
    const Json early = p.page(), earned = early["lastResult"];
    EXPECT_EQ(early["modal"], "");
    for (int seconds = 0; seconds < 15 && p.page()["modal"] != "results"; seconds++) p.frames(60);
    EXPECT_EQ(p.page()["modal"], "results");
    EXPECT_EQ(p.page()["lastResult"], earned);
    const Json told = p.game("state")["result"], save = p.save(), kept = save["games"][game];
    EXPECT_EQ(earned["stars"], told["stars"]);
    EXPECT_EQ(earned["biscuits"], told["biscuits"]);
    EXPECT_EQ(kept["plays"], 1);
    EXPECT_GE(number_or_nan(kept["best"][size_t(level)]), 1) << "its built-in player wins no star: that is the bot() of the game's Run";
    EXPECT_EQ(save["biscuits"], 10 + to_int(number_or_nan(earned["biscuits"])));
}

TEST_F(GameTest, GamesPlayThemselvesAndTheirResultsAreKept) {
    for (const GameInfo& game : all_games()) {
        const GameEntry* entry = find_game(game.id);
        ASSERT_TRUE(entry) << game.id;
        if (entry->page != "play") continue;  // shelf_page_test.cpp plays it
        std::vector<std::string_view> modes;
        for (const GameMode& mode : game.modes) modes.push_back(mode.id);
        if (modes.empty()) modes.push_back("");
        if (!game.solo.mode.empty()) modes.push_back(game.solo.mode);
        for (const std::string_view mode : modes)
            for (const int level : {0, entry->level_count - 1}) {
                SCOPED_TRACE(testing::Message() << game.id << " " << mode << " " << level);
                std::filesystem::remove_all(folder);
                Player p;
                play_to_the_end(p, game.id, mode, level);
            }
    }
}

}  // namespace
}  // namespace tuft
