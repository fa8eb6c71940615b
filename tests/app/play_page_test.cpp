// The play page: starting, pausing and leaving a level, and what is saved for it.
#include "app/player.h"
#include "app/star_game.h"
#include "games/registry.h"

namespace tuft {
namespace {

class PlayPageTest : public GameTest {
protected:
    PlayPageTest() { add_game(STAR_GAME); }

    // Wins the level with three stars. The closing scene begins.
    static void win(Player& p) {
        p.call_game("dbg_skip_intro");
        for (int i = 0; i < 3; i++) p.call_game("bot");
    }
};

TEST_F(PlayPageTest, AWonLevelIsPaidAndSaved) {
    {
        Player p({"--page=play", "--game=star_catch"});
        EXPECT_EQ(p.page_state()["screen"], "levels");
        p.press("lv1");
        EXPECT_EQ(p.page_state()["screen"], "levels") << "the second level is locked";
        p.press("lv0");
        p.frames(5);
        win(p);
        p.frames(30);
        EXPECT_EQ(p.page_state()["modal"], "") << "the results wait for the closing scene";
        for (int i = 0; i < 120 && p.page_state()["modal"] != "results"; i++) p.frames(1);
        EXPECT_EQ(p.page_state()["lastResult"]["stars"], 3);
        EXPECT_TRUE(p.sees("Purr-fect!"));
        EXPECT_TRUE(p.sees("+12"));
        EXPECT_EQ(p.save()["biscuits"], 22);
        p.tap("Next level");
        p.frames(30);
        EXPECT_EQ(p.page_state()["modal"], "results")
            << "the dialog ignores taps at first, which may be meant for the game";
        p.press("Next level");
        p.frames(2);
        EXPECT_EQ(p.page_state()["level"], 1);
    }
    Player again({"--page=play", "--game=star_catch"});
    EXPECT_EQ(again.page_state()["best"][0], 3);
    EXPECT_EQ(again.save()["biscuits"], 22);
    again.press("lv1");
    EXPECT_EQ(again.page_state()["screen"], "game") << "the second level is still open after a new start";
}

TEST_F(PlayPageTest, TheHeadingIsTheNameOfTheModeOrTheGame) {
    Player p;
    for (const auto& [game, mode, title] : {std::array{"toes", "", "Rezu!"}, {"standoff", "", "Vuvidavir Erori-zud"}, {"hoover", "rodeo", "Divovo Dorar"}}) {
        p.ask({{"do", "open"}, {"page", "play"}, {"params", {{"game", game}, {"mode", mode}}}});
        p.frames(1);
        EXPECT_EQ(p.control("title")["text"], title);
    }
}

TEST_F(PlayPageTest, APausedLevelWaitsForThePlayer) {
    Player p({"--page=play", "--game=star_catch", "--level=0"});
    p.call_game("dbg_skip_intro");
    p.frames(10);
    const Json before = p.call_game("state");
    p.press("pauseBtn");
    EXPECT_EQ(p.page_state()["modal"], "pause");
    p.frames(300);
    EXPECT_EQ(p.call_game("state")["gt"], before["gt"]) << "a pause adds no play time";
    p.press("pauseBtn");
    EXPECT_EQ(p.page_state()["paused"], true) << "the dialog covers the page, so that the button can't be pressed";
    p.press("Resume");
    EXPECT_EQ(p.page_state()["paused"], false);

    p.key("Escape");
    EXPECT_EQ(p.page_state()["paused"], true);
    p.key("Escape");
    EXPECT_EQ(p.page_state()["paused"], false);

    p.ask({{"do", "focus"}, {"on", false}});
    EXPECT_EQ(p.page_state()["paused"], true);
    p.tap("Restart");
    EXPECT_EQ(p.page_state()["paused"], true) << "the dialog opened by itself, so it ignores presses at first";
    p.frames(31);
    p.press("Restart");
    p.frames(2);
    EXPECT_EQ(p.page_state()["modal"], "");
    EXPECT_LT(number_or_nan(p.call_game("state")["gt"]), 0.1);

    p.press("pauseBtn");
    p.press("Leave level");
    EXPECT_EQ(p.page_state()["screen"], "levels");
    EXPECT_EQ(p.save()["biscuits"], 10) << "a level that hasn't ended earns nothing";
}

// During the closing scene, the level is won, but the game hasn't reported its result yet.
TEST_F(PlayPageTest, AWonLevelIsPaidOnceWhateverThePlayerDoesInItsClosingScene) {
    struct Case {
        const char* what;
        std::function<void(Player&)> act;
        const char* dialog;  // null if the player leaves the page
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
        if (c.dialog) {
            EXPECT_EQ(p.page_state()["modal"], c.dialog);
        }
        p.frames(300);
        EXPECT_EQ(p.save()["biscuits"], 22);
        EXPECT_EQ(p.save()["games"]["star_catch"]["plays"], 1);
    }
}

// The game may be killed during the closing scene. The result must be on the disk by then.
TEST_F(PlayPageTest, AWonLevelIsSavedDuringItsClosingScene) {
    const auto on_disk = [] { return parse_json(read_file(data_path("tuftwick.v1.json")).value_or("{}")); };
    Player p({"--page=play", "--game=star_catch", "--level=0"});
    win(p);
    p.frames(1);
    ASSERT_EQ(p.page_state()["modal"], "");
    Json save = on_disk();
    for (int i = 0; i < 500 && save["biscuits"] != 22; i++) {  // the save is written in the background
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        save = on_disk();
    }
    EXPECT_EQ(save["biscuits"], 22);
    EXPECT_EQ(save["games"]["star_catch"]["best"][0], 3);
}

TEST_F(PlayPageTest, TheSoundForWinningIsPlayedOnce) {
    struct Case {
        int frames;           // from the end of the level until the player opens the results
        const char* player;   // the part of the game that plays the sound
        int star_sounds;      // from the results dialog; it is silent if the game has played a sound
    };
    for (const Case& c : {Case{30, "the game, before the player pressed the pause button", 0},
                          {3, "the results dialog, as it opened before the game played the sound", 3}}) {
        SCOPED_TRACE(c.player);
        std::filesystem::remove_all(folder);
        Player p({"--page=play", "--game=star_catch", "--level=0"});
        win(p);
        p.frames(c.frames);
        p.press("pauseBtn");
        p.frames(120);
        const Json played = p.ask({{"do", "call"}, {"on", "audio"}, {"op", "stats"}})["played"];
        EXPECT_EQ(played["win"], 1);
        EXPECT_EQ(number_or_zero(played["star"]), c.star_sounds);
    }
}

TEST_F(PlayPageTest, AThumbThatHoldsThePhoneDoesNotSteerTheFip) {
    for (const char* game : {"drip", "diz_ize", "devuvar_adevad"}) {
        SCOPED_TRACE(game);
        Player p;
        p.ask({{"do", "open"}, {"page", "play"}, {"params", {{"game", game}, {"level", 0}}}});
        p.frames(330);
        const auto fip_x = [&] {
            const Json state = p.call_game("state");
            return number_or_nan(state["fip"].is_object() ? state["fip"]["x"] : state["fipX"]);
        };
        const auto finger = [&](const char* phase, double x, int id) { p.touch(phase, {x, 700}, id); };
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

TEST_F(PlayPageTest, AGameThatCannotBePlayedShowsAMessage) {
    const std::pair<const char*, const char*> cases[] = {
        {"--game=", "No game picked. Head back and choose one in the house."},
        {"--game=no-game", "No game picked. Head back and choose one in the house."},
        {"--game=no_game", "This game isn't ready yet. Try again soon!"},
    };
    for (const auto& [word, message] : cases) {
        Player p({"--page=play", word});
        EXPECT_EQ(p.page_state()["screen"], "oops") << word;
        EXPECT_TRUE(p.sees(message)) << word;
    }
    const std::pair<const char*, int> levels[] = {{"--level=2.7", 2}, {"--level=-1", 0}, {"--level=1e99", 2}, {"--level=x", -1}, {"--level=", -1}};
    for (const auto& [word, level] : levels) {
        Player p({"--page=play", "--game=Star_Catch", word});
        EXPECT_EQ(p.page_state()["level"], level) << word;
    }
}

TEST_F(PlayPageTest, LeavingOpensThePageThatThePlayerCameFrom) {
    Player p({"--page=play", "--game=star_catch", "--from=house"});
    EXPECT_TRUE(p.sees("House"));
    p.press("backBtn");
    p.press("lv0");  // has no effect, as the page is already fading out
    p.frames(40);
    const Json router = p.ask({{"do", "call"}, {"on", "router"}, {"op", "state"}});
    EXPECT_EQ(router["page"], "house");
    EXPECT_EQ(router["params"]["back"], 1);
    p.ask({{"do", "back"}});
    p.frames(40);
    EXPECT_FALSE(p.app->has_ended());
    p.ask({{"do", "back"}});
    EXPECT_TRUE(p.app->has_ended()) << "the back button in the den ends the game";
}

// While nothing moves, the game waits for events for up to a quarter of a second, which is longer than half a fade. A fade
// that a tap starts must not skip that time.
TEST_F(PlayPageTest, AFadeStartsWhenTheTapArrives) {
    Player p({"--page=play", "--game=star_catch"});
    p.frames(2, true);
    ASSERT_GT(p.app->root_view.seconds_until_next_frame(), 0) << "nothing moves on the list of levels";
    const Control* list = p.app->root_view.page();
    const Vec2 back = p.app->root_view.to_pixels(list->find("backBtn")->view_box().centre());
    const Event tap[] = {TouchEvent{TouchEvent::down, 0, back, 0}, TouchEvent{TouchEvent::up, 0, back, 0}};
    p.app->advance(0.25, true, tap);
    EXPECT_TRUE(p.app->router.fading());
    EXPECT_EQ(p.app->root_view.page(), list);
    p.app->advance(0.25, false, {});
    EXPECT_NE(p.app->root_view.page(), list);
}

// Is painted in every frame, and counts how often.
struct PaintCounter : Scene {
    int paints = 0;
    void paint(Ctx&) override { paints++; }
};

TEST_F(PlayPageTest, ASuspendedGameStandsStill) {
    Player p({"--page=shelf"});
    const auto& counter = p.app->root_view.page()->add<PaintCounter>();
    p.frames(30, true);
    EXPECT_EQ(counter.paints, 30);
    EXPECT_EQ(p.app->seconds_to_wait(), 0);
    const Event suspend[] = {SuspendEvent{true}}, resume[] = {SuspendEvent{false}};
    p.app->advance(0.01, false, suspend);
    EXPECT_GT(p.app->seconds_to_wait(), 1);
    int timer_calls = 0;
    p.app->root_view.page()->timeline().after(1, [&] { timer_calls++; });
    p.app->advance(3600, true, {});
    EXPECT_EQ(counter.paints, 30);
    p.app->advance(3600, true, resume);
    EXPECT_EQ(counter.paints, 31);
    EXPECT_EQ(timer_calls, 0) << "no time passes on the page while the game is suspended";
    p.app->advance(1.1, false, {});
    EXPECT_EQ(timer_calls, 1);
}

}  // namespace
}  // namespace tuft
