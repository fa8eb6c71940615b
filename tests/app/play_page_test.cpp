// The play page: starting, pausing and leaving a level, and what is saved for it.
#include "app/player.h"
#include "app/star_game.h"
#include "games/registry.h"

namespace tuft {
namespace {

class PlayPageTest : public GameTest {
protected:
    PlayPageTest() { add_game(star_game::STAR_GAME); }

    // Wins the level with three stars and 12 biscuits. The closing scene begins.
    static void win_star_game(Player& p) {
        p.call_game("dbg_skip_intro");
        for (int tap = 0; tap < 3; tap++) p.call_game("bot");  // the built-in player taps the star
    }
    static void wait_for_results(Player& p) {
        for (int i = 0; i < 180 && p.open_dialog() != "results"; i++) p.frames(1);
    }
    // A new game begins with 10 biscuits.
    static constexpr int BISCUITS_AT_START = 10, BISCUITS_AFTER_WINNING = 22;
};

TEST_F(PlayPageTest, AWonLevelIsPaidAndSaved) {
    {
        Player p({"--page=play", "--game=star_catch"});
        p.press("lv0");
        p.frames(5);
        win_star_game(p);
        wait_for_results(p);
        EXPECT_EQ(p.page_state()["lastResult"]["stars"], 3);
        EXPECT_TRUE(p.sees("Purr-fect!"));
        EXPECT_TRUE(p.sees("+12"));
        EXPECT_EQ(p.save()["biscuits"], BISCUITS_AFTER_WINNING);
    }
    Player again({"--page=play", "--game=star_catch"});
    EXPECT_EQ(again.page_state()["best"][0], 3);
    EXPECT_EQ(again.save()["biscuits"], BISCUITS_AFTER_WINNING);
}

TEST_F(PlayPageTest, TheSecondLevelIsLockedUntilTheFirstOneIsWon) {
    {
        Player p({"--page=play", "--game=star_catch"});
        EXPECT_EQ(p.page_state()["screen"], "levels");
        p.press("lv1");
        EXPECT_EQ(p.page_state()["screen"], "levels");
        p.press("lv0");
        p.frames(5);
        win_star_game(p);
        wait_for_results(p);
    }
    Player again({"--page=play", "--game=star_catch"});
    again.press("lv1");
    EXPECT_EQ(again.page_state()["screen"], "game");
}

TEST_F(PlayPageTest, TheResultsWaitUntilTheClosingSceneIsOver) {
    Player p({"--page=play", "--game=star_catch", "--level=0"});
    win_star_game(p);
    p.frames(30);
    EXPECT_EQ(p.open_dialog(), "");
    wait_for_results(p);
    EXPECT_EQ(p.open_dialog(), "results");
}

// A tap right after the dialog has opened may still be meant for the game.
TEST_F(PlayPageTest, TheResultsIgnoreTapsAtFirst) {
    Player p({"--page=play", "--game=star_catch", "--level=0"});
    win_star_game(p);
    wait_for_results(p);
    p.tap("Next level");
    p.frames(30);
    EXPECT_EQ(p.open_dialog(), "results");
    p.press("Next level");
    p.frames(2);
    EXPECT_EQ(p.page_state()["level"], 1);
}

TEST_F(PlayPageTest, TheHeadingIsTheNameOfTheGameOrOfItsMode) {
    const struct {
        const char *game, *mode, *title;
    } CASES[] = {
        {"toes", "", "Rezu!"},
        {"standoff", "", "Vuvidavir Erori-zud"},
        {"hoover", "rodeo", "Divovo Dorar"},
    };
    Player p;
    for (const auto& [game, mode, title] : CASES) {
        p.open_page("play", {{"game", game}, {"mode", mode}});
        p.frames(1);
        EXPECT_EQ(p.control("title")["text"], title);
    }
}

class PauseTest : public PlayPageTest {
protected:
    PauseTest() {
        p.call_game("dbg_skip_intro");
        p.frames(10);
    }
    Json is_paused() { return p.page_state()["paused"]; }
    double seconds_of_level() { return number_or_nan(p.call_game("state")["gt"]); }

    Player p{{"--page=play", "--game=star_catch", "--level=0"}};
};

TEST_F(PauseTest, TheLevelStandsStillUntilThePlayerResumesIt) {
    const double seconds_before_pause = seconds_of_level();
    p.press("pauseBtn");
    EXPECT_EQ(p.open_dialog(), "pause");
    p.frames(300);
    EXPECT_EQ(seconds_of_level(), seconds_before_pause);
    p.press("pauseBtn");
    EXPECT_EQ(is_paused(), true) << "the dialog covers the page, so that the button can't be pressed";
    p.press("Resume");
    EXPECT_EQ(is_paused(), false);
}

TEST_F(PauseTest, TheEscapeKeyPausesAndResumes) {
    p.press_key("Escape");
    EXPECT_EQ(is_paused(), true);
    p.press_key("Escape");
    EXPECT_EQ(is_paused(), false);
}

TEST_F(PauseTest, BeginsWhenThePlayerUsesAnotherApplication) {
    p.lose_focus();
    EXPECT_EQ(is_paused(), true);
    p.tap("Restart");
    EXPECT_EQ(is_paused(), true) << "the dialog opened by itself, so it ignores taps at first";
}

TEST_F(PauseTest, TheRestartButtonBeginsTheLevelAgain) {
    p.press("pauseBtn");
    p.press("Restart");
    p.frames(2);
    EXPECT_EQ(p.open_dialog(), "");
    EXPECT_LT(seconds_of_level(), 0.1);
}

TEST_F(PauseTest, LeavingTheLevelEarnsNothing) {
    p.press("pauseBtn");
    p.press("Leave level");
    EXPECT_EQ(p.page_state()["screen"], "levels");
    EXPECT_EQ(p.save()["biscuits"], BISCUITS_AT_START);
}

// During the closing scene, the level is won, but the game hasn't reported its result yet.
TEST_F(PlayPageTest, AWonLevelIsPaidOnceWhateverThePlayerDoesInItsClosingScene) {
    struct Case {
        const char* action;
        std::function<void(Player&)> act;
        const char* dialog;  // the dialog that opens; null if the player leaves the page
    };
    const Case cases[] = {
        {"presses the pause button", [](Player& p) { p.press("pauseBtn"); }, "results"},
        {"presses Escape", [](Player& p) { p.press_key("Escape"); }, "results"},
        {"uses another application", [](Player& p) { p.lose_focus(); }, "results"},
        {"presses the back button", [](Player& p) { p.press_back_button(); }, nullptr},
        {"opens another page", [](Player& p) { p.open_page("den"); }, nullptr},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.action);
        std::filesystem::remove_all(folder);
        Player p({"--page=play", "--game=star_catch", "--level=0"});
        win_star_game(p);
        p.frames(10);
        c.act(p);
        if (c.dialog) {
            EXPECT_EQ(p.open_dialog(), c.dialog);
        }
        p.frames(300);
        EXPECT_EQ(p.save()["biscuits"], BISCUITS_AFTER_WINNING);
        EXPECT_EQ(p.save()["games"]["star_catch"]["plays"], 1);
    }
}

// The game may be killed during the closing scene. The result must be on the disk by then.
TEST_F(PlayPageTest, AWonLevelIsSavedDuringItsClosingScene) {
    const auto save_on_disk = [] { return parse_json(read_file(data_path("tuftwick.v1.json")).value_or("{}")); };
    Player p({"--page=play", "--game=star_catch", "--level=0"});
    win_star_game(p);
    p.frames(1);
    ASSERT_EQ(p.open_dialog(), "") << "the closing scene must not be over yet";
    Json save = save_on_disk();
    for (int i = 0; i < 500 && save["biscuits"] != BISCUITS_AFTER_WINNING; i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));  // the save is written in the background
        save = save_on_disk();
    }
    EXPECT_EQ(save["biscuits"], BISCUITS_AFTER_WINNING);
    EXPECT_EQ(save["games"]["star_catch"]["best"][0], 3);
}

// After a level is won, either the game or the dialog with the results plays the sound for winning. The player opens
// the dialog early here, with the pause button. If the game hasn't played the sound yet, the dialog plays it, and then
// a sound for each star.
TEST_F(PlayPageTest, TheSoundForWinningIsPlayedOnce) {
    struct Case {
        const char* played_by;
        int frames_until_results_are_opened;
        int star_sounds;
    };
    for (const Case& c : {Case{"the game", 30, 0}, {"the results dialog", 3, 3}}) {
        SCOPED_TRACE(c.played_by);
        std::filesystem::remove_all(folder);
        Player p({"--page=play", "--game=star_catch", "--level=0"});
        win_star_game(p);
        p.frames(c.frames_until_results_are_opened);
        p.press("pauseBtn");
        p.frames(120);
        const Json played = p.ask({{"do", "call"}, {"on", "audio"}, {"op", "stats"}})["played"];
        EXPECT_EQ(played["win"], 1);
        EXPECT_EQ(number_or_zero(played["star"]), c.star_sounds);
    }
}

TEST_F(PlayPageTest, AThumbThatHoldsThePhoneDoesNotSteerTheFip) {
    constexpr int HOLDING_THUMB = 0, PLAYING_FINGER = 1;
    constexpr double SCREEN_EDGE = 24, LEFT = 120, RIGHT = 420, FINGER_Y = 700;
    for (const char* game : {"drip", "diz_ize", "devuvar_adevad"}) {
        SCOPED_TRACE(game);
        Player p;
        p.open_page("play", {{"game", game}, {"level", 0}});
        p.frames(330);  // until the opening scene is over
        const auto fip_x = [&] {
            const Json state = p.call_game("state");
            return number_or_nan(state["fip"].is_object() ? state["fip"]["x"] : state["fipX"]);
        };
        // Returns how far the Fip follows a finger that swipes across the screen.
        const auto fip_moves_by = [&](double from, double to) {
            const double before = fip_x();
            p.touch("down", {from, FINGER_Y}, PLAYING_FINGER);
            p.frames(1);
            p.touch("move", {to, FINGER_Y}, PLAYING_FINGER);
            p.frames(90);
            p.touch("up", {to, FINGER_Y}, PLAYING_FINGER);
            return fip_x() - before;
        };
        p.touch("down", {SCREEN_EDGE, FINGER_Y}, HOLDING_THUMB);
        p.frames(120);
        EXPECT_GT(fip_moves_by(LEFT, RIGHT), 100);
        EXPECT_LT(fip_moves_by(RIGHT, LEFT), -100);
    }
}

TEST_F(PlayPageTest, AGameThatCannotBePlayedShowsAMessage) {
    constexpr const char *NO_ID = "--game=", *INVALID_ID = "--game=no-game", *UNKNOWN_ID = "--game=no_game";
    const std::pair<const char*, const char*> CASES[] = {
        {NO_ID, "No game picked. Head back and choose one in the house."},
        {INVALID_ID, "No game picked. Head back and choose one in the house."},
        {UNKNOWN_ID, "This game isn't ready yet. Try again soon!"},
    };
    for (const auto& [game_option, message] : CASES) {
        Player p({"--page=play", game_option});
        EXPECT_EQ(p.page_state()["screen"], "oops") << game_option;
        EXPECT_TRUE(p.sees(message)) << game_option;
    }
}

TEST_F(PlayPageTest, TheOptionLevelIsLimitedToExistingLevels) {
    constexpr int LAST_LEVEL = int(std::size(star_game::LEVELS)) - 1, LIST_OF_LEVELS = -1;
    const std::pair<const char*, int> CASES[] = {
        {"--level=2.7", 2},
        {"--level=-1", 0},
        {"--level=1e99", LAST_LEVEL},
        {"--level=x", LIST_OF_LEVELS},
        {"--level=", LIST_OF_LEVELS},
    };
    for (const auto& [level_option, level] : CASES) {
        Player p({"--page=play", "--game=Star_Catch", level_option});  // capital letters don't matter
        EXPECT_EQ(p.page_state()["level"], level) << level_option;
    }
}

TEST_F(PlayPageTest, LeavingOpensThePageThatThePlayerCameFrom) {
    Player p({"--page=play", "--game=star_catch", "--from=house"});
    EXPECT_TRUE(p.sees("House")) << "the back button must name the page that it leads to";
    p.press("backBtn");
    p.press("lv0");
    p.frames(40);
    const Json router = p.router_state();
    EXPECT_EQ(router["page"], "house") << "pressing a level while the page fades out must have no effect";
    EXPECT_EQ(router["params"]["back"], 1);

    p.press_back_button();
    p.frames(40);
    EXPECT_FALSE(p.app->has_ended()) << "in the house, the back button leads to the den";
    p.press_back_button();
    EXPECT_TRUE(p.app->has_ended()) << "in the den, the back button ends the game";
}

// ---- time ----

constexpr double LONGEST_WAIT = 0.25;  // seconds

// Lets the game wait for events, as it does while nothing moves. The events end the wait.
void wait_for_events(Player& p, double seconds, std::span<const Event> events) {
    constexpr bool HAS_WAITED = true;
    p.app->advance(seconds, HAS_WAITED, events);
}
// Lets the game play on without a wait. The events arrive at the end of this time.
void play_on(Player& p, double seconds, std::span<const Event> events = {}) {
    constexpr bool HAS_WAITED = false;
    p.app->advance(seconds, HAS_WAITED, events);
}

// The longest wait for events takes longer than half a fade. If a fade skipped the time of the wait, the player would
// not see its first half.
TEST_F(PlayPageTest, AFadeThatATapStartsDoesntSkipTheTimeBeforeTheTap) {
    Player p({"--page=play", "--game=star_catch"});
    p.draw_frames(2);
    ASSERT_GT(p.app->root_view.seconds_until_next_frame(), 0) << "nothing moves on the list of levels";
    const Control* list_of_levels = p.app->root_view.page();
    const Vec2 back_button = list_of_levels->find("backBtn")->view_box().centre();
    const Vec2 pixel = p.app->root_view.to_pixels(back_button);
    const Event tap[] = {TouchEvent{.phase = TouchEvent::down, .at = pixel},
                         TouchEvent{.phase = TouchEvent::up, .at = pixel}};

    wait_for_events(p, LONGEST_WAIT, tap);
    EXPECT_TRUE(p.app->router.fading());
    EXPECT_EQ(p.app->root_view.page(), list_of_levels) << "the fade must have only just begun";
    play_on(p, LONGEST_WAIT);
    EXPECT_NE(p.app->root_view.page(), list_of_levels) << "the second half of the fade must show the next page";
}

// Counts how often the page is painted. A Scene is painted again in every frame.
struct PaintCounter : Scene {
    int paints = 0;
    void paint(Ctx&) override { paints++; }
};

const Event SUSPEND[] = {SuspendEvent{true}}, RESUME[] = {SuspendEvent{false}};
constexpr double HOUR = 3600;  // seconds

TEST_F(PlayPageTest, ASuspendedGamePaintsNothing) {
    Player p({"--page=shelf"});
    const auto& counter = p.app->root_view.page()->add<PaintCounter>();
    p.draw_frames(30);
    EXPECT_EQ(counter.paints, 30);
    EXPECT_EQ(p.app->seconds_to_wait(), 0);

    play_on(p, 0.01, SUSPEND);
    EXPECT_GT(p.app->seconds_to_wait(), 1);
    wait_for_events(p, HOUR, {});
    EXPECT_EQ(counter.paints, 30);
    wait_for_events(p, HOUR, RESUME);
    EXPECT_EQ(counter.paints, 31);
}

TEST_F(PlayPageTest, NoTimePassesOnAPageWhileTheGameIsSuspended) {
    Player p({"--page=shelf"});
    p.draw_frames(30);
    play_on(p, 0.01, SUSPEND);
    int timer_calls = 0;
    p.app->root_view.page()->timeline().after(1, [&] { timer_calls++; });
    wait_for_events(p, HOUR, {});
    wait_for_events(p, HOUR, RESUME);
    EXPECT_EQ(timer_calls, 0);
    play_on(p, 1.1);
    EXPECT_EQ(timer_calls, 1);
}

}  // namespace
}  // namespace tuft
