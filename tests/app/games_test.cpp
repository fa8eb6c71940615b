// Lets the built-in player of each mini-game play whole levels on the play page, and checks what is saved.
#include "app/player.h"
#include "games/registry.h"
#include "rules/game_info.h"

namespace tuft {
namespace {

// Plays a level to its end. The result must be saved as soon as it is certain, before the closing scene, and must not
// change after that.
void play_to_the_end(Player& p, std::string_view game, std::string_view mode, int level) {
    p.open_page("play", {{"game", game}, {"mode", mode}, {"level", level}, {"demo", true}});
    const auto saved_result = [&] { return p.page_state()["lastResult"]; };
    constexpr int HALF_A_SECOND = 30, MAX_FRAMES = 4 * 60 * 60;  // four minutes
    for (int frames = 0; frames < MAX_FRAMES && saved_result().is_null(); frames += HALF_A_SECOND)
        p.frames(HALF_A_SECOND);
    const Json earned = saved_result();
    EXPECT_EQ(p.open_dialog(), "") << "the result must be saved before the closing scene is over";

    for (int seconds = 0; seconds < 15 && p.open_dialog() != "results"; seconds++) p.frames(60);
    EXPECT_EQ(p.open_dialog(), "results");
    EXPECT_EQ(saved_result(), earned);
    const Json reported = p.call_game("state")["result"], save = p.save(), saved = save["games"][game];
    EXPECT_EQ(earned["stars"], reported["stars"]);
    EXPECT_EQ(earned["biscuits"], reported["biscuits"]);
    EXPECT_EQ(saved["plays"], 1);
    EXPECT_GE(number_or_nan(saved["best"][size_t(level)]), 1)
        << "the game's built-in player wins no star: see update_bot() in its Run";
    constexpr int BISCUITS_AT_START = 10;
    EXPECT_EQ(save["biscuits"], BISCUITS_AT_START + to_int(number_or_nan(earned["biscuits"])));
}

TEST_F(GameTest, TheResultsOfAllGamesAreSaved) {
    for (const GameInfo& game : all_games()) {
        const GameEntry* entry = find_game(game.id);
        ASSERT_TRUE(entry) << game.id;
        if (entry->page != "play") continue;  // tested in shelf_page_test.cpp
        constexpr std::string_view NO_MODE = "";
        std::vector<std::string_view> modes;
        for (const GameMode& mode : game.modes) modes.push_back(mode.id);
        if (modes.empty()) modes.push_back(NO_MODE);
        const std::string_view mode_without_human = game.solo.mode;
        if (!mode_without_human.empty()) modes.push_back(mode_without_human);
        const int first_level = 0, last_level = entry->level_count - 1;
        for (const std::string_view mode : modes)
            for (const int level : {first_level, last_level}) {
                SCOPED_TRACE(testing::Message() << game.id << " " << mode << " " << level);
                std::filesystem::remove_all(folder);
                Player p;
                play_to_the_end(p, game.id, mode, level);
            }
    }
}

}  // namespace
}  // namespace tuft
