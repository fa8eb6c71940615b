// Whole levels on the play page, from the first frame to the save, played by the games' own players.
#include "app/player.h"

namespace tuft {
namespace {

struct PlayedGame {
    const char* id;
    std::vector<const char*> modes = {""};
};
const PlayedGame GAMES[] = {{"basket_case"}, {"bedtime_biscuits"}, {"chatter"}, {"deradodo_vadavod"}, {"devuvar_adevad", {"", "spring"}}, {"diz_ize"},
                            {"drip"}, {"du_r_uruz"}, {"flutter"}, {"hoover", {"dodge", "rodeo"}}, {"rizeziva_viz", {"", "solo"}}, {"sneak"}, {"standoff"},
                            {"sunbeam"}, {"toes"}, {"vazer_avuv"}, {"vezazavo_vedu"}, {"yarn_tangle"}};

// What a level has earned is kept as soon as it is certain, while the closing scene is still to come, and stays what it was then.
void play_to_the_end(Player& p, const char* game, const char* mode, int level) {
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
    EXPECT_GE(num_u(kept["best"][size_t(level)]), 1);
    EXPECT_EQ(save["biscuits"], 10 + whole(num_u(earned["biscuits"])));
}

TEST_F(GameTest, GamesPlayThemselvesAndTheirResultsAreKept) {
    for (const PlayedGame& game : GAMES)
        for (const char* mode : game.modes)
            for (const int level : {0, 5}) {
                SCOPED_TRACE(std::string(game.id) + " " + mode + " " + std::to_string(level));
                std::filesystem::remove_all(folder);
                Player p;
                play_to_the_end(p, game.id, mode, level);
            }
}

}  // namespace
}  // namespace tuft
