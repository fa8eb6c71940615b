// The play page as a player meets it: everything here goes through touches and keys.
#include "app/player.h"
#include "app/star_game.h"
#include "games/registry.h"

namespace tuft {
namespace {

class PlayPageTest : public GameTest {
protected:
    PlayPageTest() { add_game(STAR_GAME); }

    static void win(Player& p) {
        p.game("dbg_skip_intro");
        for (int i = 0; i < 3; i++) p.game("bot");
    }
};

TEST_F(PlayPageTest, ALevelIsPlayedWonPaidAndKept) {
    {
        Player p({"--page=play", "--game=star_catch"});
        EXPECT_EQ(p.page()["screen"], "levels");
        p.press("lv1");
        EXPECT_EQ(p.page()["screen"], "levels") << "the second level is locked";
        p.press("lv0");
        p.frames(5);
        win(p);
        p.frames(30);
        EXPECT_EQ(p.page()["modal"], "") << "the closing scene has its time";
        for (int i = 0; i < 120 && p.page()["modal"] != "results"; i++) p.frames(1);
        EXPECT_EQ(p.page()["lastResult"]["stars"], 3);
        EXPECT_TRUE(p.sees("Purr-fect!"));
        EXPECT_TRUE(p.sees("+12"));
        EXPECT_EQ(p.save()["biscuits"], 22);
        p.tap("Next level");
        p.frames(30);
        EXPECT_EQ(p.page()["modal"], "results") << "that tap was still meant for the closing scene";
        p.press("Next level");
        p.frames(2);
        EXPECT_EQ(p.page()["level"], 1);
    }
    Player again({"--page=play", "--game=star_catch"});
    EXPECT_EQ(again.page()["best"][0], 3);
    EXPECT_EQ(again.save()["biscuits"], 22);
    again.press("lv1");
    EXPECT_EQ(again.page()["screen"], "game") << "the next start shows what was won";
}

TEST_F(PlayPageTest, TheLevelsStandUnderTheModeTheirOwnTitleOrTheGame) {
    Player p;
    for (const auto& [game, mode, title] : {std::array{"toes", "", "Rezu!"}, {"standoff", "", "Vuvidavir Erori-zud"}, {"hoover", "rodeo", "Divovo Dorar"}}) {
        p.ask({{"do", "open"}, {"page", "play"}, {"params", {{"game", game}, {"mode", mode}}}});
        p.frames(1);
        EXPECT_EQ(p.control("title")["text"], title);
    }
}

TEST_F(PlayPageTest, PausingHoldsTheLevelUntilThePlayerDecides) {
    Player p({"--page=play", "--game=star_catch", "--level=0"});
    p.game("dbg_skip_intro");
    p.frames(10);
    const Json before = p.game("state");
    p.press("pauseBtn");
    EXPECT_EQ(p.page()["modal"], "pause");
    p.frames(300);
    EXPECT_EQ(p.game("state")["gt"], before["gt"]) << "a pause adds no play time";
    p.press("pauseBtn");
    EXPECT_EQ(p.page()["paused"], true) << "the panel keeps touches from the page beneath it";
    p.press("Resume");
    EXPECT_EQ(p.page()["paused"], false);

    p.key("Escape");
    EXPECT_EQ(p.page()["paused"], true);
    p.key("Escape");
    EXPECT_EQ(p.page()["paused"], false);

    p.ask({{"do", "focus"}, {"on", false}});
    EXPECT_EQ(p.page()["paused"], true);
    p.tap("Restart");
    EXPECT_EQ(p.page()["paused"], true) << "the panel came up by itself, under a finger that meant the game";
    p.frames(31);
    p.press("Restart");
    p.frames(2);
    EXPECT_EQ(p.page()["modal"], "");
    EXPECT_LT(number_or_nan(p.game("state")["gt"]), 0.1);

    p.press("pauseBtn");
    p.press("Leave level");
    EXPECT_EQ(p.page()["screen"], "levels");
    EXPECT_EQ(p.save()["biscuits"], 10) << "a level that hasn't ended pays nothing";
}

// While the end card shows, the level is won but its result is still on its way.
TEST_F(PlayPageTest, AWonLevelIsPaidOnceWhateverThePlayerDoesNext) {
    struct Case {
        const char* what;
        std::function<void(Player&)> act;
        const char* panel;
    };
    const Case cases[] = {
        {"the pause button", [](Player& p) { p.press("pauseBtn"); }, "results"},
        {"Escape", [](Player& p) { p.key("Escape"); }, "results"},
        {"another application", [](Player& p) { p.ask({{"do", "focus"}, {"on", false}}); }, "results"},
        {"the back button", [](Player& p) { p.ask({{"do", "back"}}); }, nullptr},
        {"another page", [](Player& p) { p.ask({{"do", "open"}, {"page", "den"}}); }, nullptr},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        std::filesystem::remove_all(folder);
        Player p({"--page=play", "--game=star_catch", "--level=0"});
        win(p);
        p.frames(10);
        c.act(p);
        if (c.panel) {
            EXPECT_EQ(p.page()["modal"], c.panel);
        }
        p.frames(300);
        EXPECT_EQ(p.save()["biscuits"], 22);
        EXPECT_EQ(p.save()["games"]["star_catch"]["plays"], 1);
    }
}

// Nobody ends this game properly: what is on the disk in the first moments of the end card is all that is left.
TEST_F(PlayPageTest, AWonLevelIsOnTheDiskBeforeItsEndCardIsOver) {
    const auto on_disk = [] { return parse_json(read_file(data_path("tuftwick.v1.json")).value_or("{}")); };
    Player p({"--page=play", "--game=star_catch", "--level=0"});
    win(p);
    p.frames(1);
    ASSERT_EQ(p.page()["modal"], "");
    Json save = on_disk();
    for (int i = 0; i < 500 && save["biscuits"] != 22; i++) {  // it is written beside the frames
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        save = on_disk();
    }
    EXPECT_EQ(save["biscuits"], 22);
    EXPECT_EQ(save["games"]["star_catch"]["best"][0], 3);
}

TEST_F(PlayPageTest, AnEndingIsSoundedOnce) {
    struct Case {
        int frames;  // until the player looks for the result
        const char* who;
        int stars;
    };
    for (const Case& c : {Case{30, "the game, before the player pressed the pause button", 0}, {3, "the panel, since the game hadn't come to it", 3}}) {
        SCOPED_TRACE(c.who);
        std::filesystem::remove_all(folder);
        Player p({"--page=play", "--game=star_catch", "--level=0"});
        win(p);
        p.frames(c.frames);
        p.press("pauseBtn");
        p.frames(120);
        const Json played = p.ask({{"do", "call"}, {"on", "audio"}, {"op", "stats"}})["played"];
        EXPECT_EQ(played["win"], 1);
        EXPECT_EQ(number_or_zero(played["star"]), c.stars);
    }
}

TEST_F(PlayPageTest, AThumbOnThePicturesEdgeLeavesTheFipToTheOtherHand) {
    for (const char* game : {"drip", "diz_ize", "devuvar_adevad"}) {
        SCOPED_TRACE(game);
        Player p;
        p.ask({{"do", "open"}, {"page", "play"}, {"params", {{"game", game}, {"level", 0}}}});
        p.frames(330);
        const auto fip_x = [&] {
            const Json state = p.game("state");
            return number_or_nan(state["fip"].is_object() ? state["fip"]["x"] : state["fipX"]);
        };
        const auto finger = [&](const char* phase, double x, int which) { p.ask({{"do", "touch"}, {"phase", phase}, {"x", x}, {"y", 700}, {"id", which}}); };
        finger("down", 24, 0);
        p.frames(120);
        for (const auto& [from, to] : {std::pair{120, 420}, {420, 120}}) {
            const double before = fip_x();
            finger("down", from, 1);
            p.frames(1);
            finger("move", to, 1);
            p.frames(90);
            finger("up", to, 1);
            EXPECT_GT((fip_x() - before) * (to - from), 0);
            EXPECT_GT(std::abs(fip_x() - before), 100);
        }
    }
}

TEST_F(PlayPageTest, WhatCannotBePlayedSaysSo) {
    const std::pair<const char*, const char*> cases[] = {
        {"--game=", "No game picked. Head back and choose one in the house."},
        {"--game=no-game", "No game picked. Head back and choose one in the house."},
        {"--game=no_game", "This game isn't ready yet. Try again soon!"},
    };
    for (const auto& [word, told] : cases) {
        Player p({"--page=play", word});
        EXPECT_EQ(p.page()["screen"], "oops") << word;
        EXPECT_TRUE(p.sees(told)) << word;
    }
    const std::pair<const char*, int> levels[] = {{"--level=2.7", 2}, {"--level=-1", 0}, {"--level=1e99", 2}, {"--level=x", -1}, {"--level=", -1}};
    for (const auto& [word, level] : levels) {
        Player p({"--page=play", "--game=Star_Catch", word});
        EXPECT_EQ(p.page()["level"], level) << word;
    }
}

TEST_F(PlayPageTest, LeavingLeadsToWhereThePlayerCameFrom) {
    Player p({"--page=play", "--game=star_catch", "--from=house"});
    EXPECT_TRUE(p.sees("House"));
    p.press("backBtn");
    p.press("lv0");  // the page is already leaving
    p.frames(40);
    const Json router = p.ask({{"do", "call"}, {"on", "router"}, {"op", "state"}});
    EXPECT_EQ(router["page"], "house");
    EXPECT_EQ(router["params"]["back"], 1);
    p.ask({{"do", "back"}});
    p.frames(40);
    EXPECT_FALSE(p.app->has_ended());
    p.ask({{"do", "back"}});
    EXPECT_TRUE(p.app->has_ended()) << "back from the den ends the game";
}

// A page at rest lets the game sleep for a quarter of a second, longer than half a fade.
TEST_F(PlayPageTest, WhatATapBeginsAfterASleepBeginsNow) {
    Player p({"--page=play", "--game=star_catch"});
    p.frames(2, true);
    ASSERT_GT(p.app->root_view.seconds_until_next_frame(), 0) << "the list of levels moves nothing";
    const Control* list = p.app->root_view.page();
    const Vec2 back = p.app->root_view.to_pixels(list->find("backBtn")->view_box().centre());
    const Event tap[] = {TouchEvent{TouchEvent::down, 0, back, 0}, TouchEvent{TouchEvent::up, 0, back, 0}};
    p.app->advance(0.25, true, tap);
    EXPECT_TRUE(p.app->router.fading());
    EXPECT_EQ(p.app->root_view.page(), list);
    p.app->advance(0.25, false, {});
    EXPECT_NE(p.app->root_view.page(), list);
}

// Moves all the time, and counts its pictures.
struct Busy : Scene {
    int pictures = 0;
    void paint(Ctx&) override { pictures++; }
};

TEST_F(PlayPageTest, PutAsideTheGameStandsStill) {
    Player p({"--page=shelf"});
    const auto& busy = p.app->root_view.page()->add<Busy>();
    p.frames(30, true);
    EXPECT_EQ(busy.pictures, 30);
    EXPECT_EQ(p.app->seconds_to_wait(), 0);
    const Event aside[] = {SuspendEvent{true}}, back[] = {SuspendEvent{false}};
    p.app->advance(0.01, false, aside);
    EXPECT_GT(p.app->seconds_to_wait(), 1);
    int rang = 0;
    p.app->root_view.page()->timeline().after(1, [&] { rang++; });
    p.app->advance(3600, true, {});
    EXPECT_EQ(busy.pictures, 30);
    p.app->advance(3600, true, back);
    EXPECT_EQ(busy.pictures, 31);
    EXPECT_EQ(rang, 0) << "the hours away don't pass in it";
    p.app->advance(1.1, false, {});
    EXPECT_EQ(rang, 1);
}

}  // namespace
}  // namespace tuft
