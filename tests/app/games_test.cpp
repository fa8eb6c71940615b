// Whole levels on the play page, from the first frame to the save, played by the games' own players.
#include "app/player.h"

namespace tuft {
namespace {

struct PlayedGame {
    const char *id, *mode;
    int level;
};
// A game is listed with its first and its last level, and with each of its modes.
const PlayedGame GAMES[] = {{"drip", "", 0}, {"drip", "", 5}, {"sunbeam", "", 0}, {"sunbeam", "", 5}, {"devuvar_adevad", "", 0}, {"devuvar_adevad", "", 5}, {"devuvar_adevad", "spring", 5},
                              {"vezazavo_vedu", "", 0}, {"vezazavo_vedu", "", 5}, {"sneak", "", 0}, {"sneak", "", 5}, {"toes", "", 0}, {"toes", "", 5}, {"yarn_tangle", "", 0},
                              {"yarn_tangle", "", 5}, {"vazer_avuv", "", 0}, {"vazer_avuv", "", 5}, {"diz_ize", "", 0}, {"diz_ize", "", 5},
                              {"standoff", "", 0}, {"standoff", "", 5}, {"du_r_uruz", "", 0}, {"du_r_uruz", "", 5}};

TEST_F(GameTest, GamesPlayThemselvesAndTheirResultsAreKept) {
    for (const PlayedGame& game : GAMES) {
        SCOPED_TRACE(std::string(game.id) + " " + game.mode + " " + std::to_string(game.level));
        std::filesystem::remove_all(folder);
        Player p;
        p.ask({{"do", "open"}, {"page", "play"}, {"params", {{"game", game.id}, {"mode", game.mode}, {"level", game.level}, {"demo", true}}}});
        for (int seconds = 0; seconds < 120 && p.page()["modal"] != "results"; seconds++) p.frames(60);
        const Json save = p.save(), kept = save["games"][game.id];
        EXPECT_EQ(kept["plays"], 1);
        EXPECT_GE(kept["best"][size_t(game.level)], 1);
        EXPECT_EQ(save["biscuits"], 10 + p.page()["lastResult"]["biscuits"].get<int>());
    }
}

}  // namespace
}  // namespace tuft
