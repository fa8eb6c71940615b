// The page of the mini-game Zovuz Edazo: steering the Fip, pausing a level, and what is saved for it.
#include "app/player.h"
#include "games/zovuz_edazo/levels.h"
#include "ui/scroll.h"

namespace tuft {
namespace {

// Plays the shelf page through a Player and checks what the page state, the save and the visible
// controls report afterwards. Most tests start on the list of levels or, with `--level`, directly
// in a level, act by presses, keys or raw touches, and then run frames, because the Fip moves and
// dialogs follow only as frames pass. Sixty frames count as one second. Players of one test share
// the fixture's data folder, so a later one finds the save of an earlier one. The helpers here
// touch a control by its id and lose a level by real play.
class ShelfPageTest : public GameTest {
protected:
    // Touches a control in its middle.
    static void touch(Player& p, const char* id, const char* phase, int finger = 0) {
        // The id must belong to a control of the current page, because the result of `find` is
        // used directly. Unlike `Player::tap`, this sends a single phase, so a test can hold a
        // finger down or slide it from one control to another.
        p.touch(phase, p.app->root_view.page()->find(id)->view_box().centre(), finger);
    }
    // Plays until the human has caught the Fip three times, which loses the level.
    static void get_caught(Player& p) {
        const auto is_human_watching = [&] { return p.page_state()["human"]["state"] == "watch"; };
        const auto make_fip_jump = [&] { p.press_key(" "); };
        // The limit of 3600 rounds of 10 frames is ten minutes of play. It ends the loop if the
        // strikes never reach 3.
        for (int i = 0; i < 60 * 60 && p.page_state()["strikes"] != 3; i++) {
            if (is_human_watching()) make_fip_jump();
            p.frames(10);
        }
        // A failed ASSERT leaves only this helper, so the calling test still goes on after it.
        ASSERT_EQ(p.page_state()["strikes"], 3);
    }
};

TEST_F(ShelfPageTest, AWonLevelIsPaidAndSaved) {
    constexpr int BISCUITS_AT_START = 10, BISCUITS_FOR_WINNING = 25;
    constexpr double PLAY_AT_START = 70, PLAY_FOR_A_LEVEL = 15;  // how much the Fip's need to play is satisfied, in %
    constexpr const char* BUILT_IN_PLAYER_PLAYS = "--demo=1";
    {
        // This Player lives in a block of its own, so that the first game has ended before `again`
        // starts. The stars that `again` reports therefore come from the file and not from memory.
        Player p({"--page=shelf", "--from=house", BUILT_IN_PLAYER_PLAYS});
        p.press("lv0");
        // Waits up to 90 seconds for the built-in player, one second at a time, and stops as soon
        // as the results are open.
        for (int i = 0; i < 90 && p.open_dialog() != "results"; i++) p.frames(60);
        EXPECT_TRUE(p.sees("Menace!"));
        EXPECT_TRUE(p.sees("+25"));
        EXPECT_TRUE(p.sees("New toy unlocked: Crinkle Ball!"));
        EXPECT_EQ(p.save()["biscuits"], BISCUITS_AT_START + BISCUITS_FOR_WINNING);
        EXPECT_EQ(p.save()["stars"]["0"], 3);
        EXPECT_NEAR(number_or_nan(p.save()["care"]["play"]), PLAY_AT_START + PLAY_FOR_A_LEVEL, 0.1);
        p.press("mNext");
        EXPECT_EQ(p.page_state()["level"], 1);
        p.press("pauseBtn");
        p.press("Leave level");
    }
    Player again({"--page=shelf"});
    EXPECT_EQ(again.save()["stars"]["0"], 3);
}

TEST_F(ShelfPageTest, ALevelIsLockedUntilThePreviousOneIsWon) {
    Player p({"--page=shelf"});
    const auto opens = [&](const char* level) {
        p.press(level);
        return p.page_state()["screen"] == "game";
    };
    // The locked levels are tried first, because opening a level leaves the list.
    EXPECT_FALSE(opens("lv1"));
    // Three stars for level 0 unlock level 1 but not level 2. The page is opened again after this
    // change, so that the list is shown for the changed save.
    p.app->store.get_save().stars["0"] = 3;
    p.open_page("shelf");
    EXPECT_FALSE(opens("lv2")) << "the second level wasn't won yet";
    EXPECT_TRUE(opens("lv1"));
}

TEST_F(ShelfPageTest, ALevelCannotBeWonBeforeItsGoalIsReached) {
    Player p({"--page=shelf", "--level=1"});
    // Asks for a win although nothing was knocked down. The page must compare the count with the
    // goal, 0 of 4, and treat the level as lost, without stars.
    p.call_page("finish", "win");
    p.frames(40);
    EXPECT_TRUE(p.sees("Out of time"));
    EXPECT_TRUE(p.sees("You knocked 0/4. Nearly!"));
    EXPECT_EQ(p.save()["stars"]["1"], 0);
}

TEST_F(ShelfPageTest, ALostLevelDoesNotReplaceItsBestResult) {
    Player p({"--page=shelf"});
    p.app->store.get_save().stars["0"] = 3;
    p.press("lv0");
    p.call_page("finish", "caught");
    // The loss would be worth fewer stars than the 3 from before, so the save must keep the higher
    // number.
    EXPECT_EQ(p.save()["stars"]["0"], 3);
    p.frames(20);
    EXPECT_TRUE(p.sees("Cuddle time!"));
}

TEST_F(ShelfPageTest, ALevelThatIsOverCannotBePaused) {
    Player p({"--page=shelf", "--level=0"});
    // `finish` ends the level directly. After a real third strike the level goes on for a moment,
    // in which it can still be paused.
    p.call_page("finish", "caught");
    p.press("pauseBtn");
    EXPECT_EQ(p.open_dialog(), "");
}

TEST_F(ShelfPageTest, TheListOfLevelsFitsBetweenSystemBars) {
    constexpr int VIEW_HEIGHT = 960, UPPER_BAR = 36, LOWER_BAR = 72;
    Player p({"--page=shelf"});
    p.ask({{"do", "safe"}, {"top", UPPER_BAR}, {"bottom", LOWER_BAR}});
    p.frames(1);
    const Control& last_button = *p.app->root_view.page()->find("denBtn2");
    // The button must sit exactly two levels below the scroll area. If the layout changes, the
    // cast to a reference throws instead of letting the test scroll something else.
    auto& list = dynamic_cast<ScrollArea&>(*last_button.parent()->parent());
    list.scroll_to(list.max_offset());
    p.frames(1);
    // At the end of the list, the last button must not reach below 960 - 72 = 888, where the lower
    // bar begins.
    EXPECT_LE(last_button.view_box().bottom(), VIEW_HEIGHT - LOWER_BAR);
}

// Returns how far the Fip moves within 6 frames. Positive is to the right.
double movement_of_fip(Player& p) {
    const auto fip_x = [&] { return number_or_nan(p.page_state()["fip"]["x"]); };
    const double before = fip_x();
    // Measuring lets the game run, so each call also moves the level on by 6 frames.
    p.frames(6);
    return fip_x() - before;
}

TEST_F(ShelfPageTest, AButtonSteersUntilItIsReleased) {
    Player p({"--page=shelf", "--level=2"});
    touch(p, "cb_right", "down");
    EXPECT_GT(movement_of_fip(p), 0);
    // The same finger slides here without an "up" in between. The arrow under it takes over, and a
    // place beside both arrows keeps the last direction until the finger is lifted.
    touch(p, "cb_left", "move");
    EXPECT_LT(movement_of_fip(p), 0) << "the thumb has slid to the other arrow";
    const Vec2 beside_arrows{30, 700};
    p.touch("move", beside_arrows);
    EXPECT_LT(movement_of_fip(p), 0) << "the thumb has left the arrows without being lifted";
    touch(p, "cb_left", "up");
    EXPECT_EQ(movement_of_fip(p), 0);

    touch(p, "cb_jump", "down");
    // The test runs no frames between the touch and this check, and the finger is still down.
    EXPECT_EQ(p.page_state()["fip"]["ground"], false)
        << "the Fip jumps when the button is touched, not when it is released";
    touch(p, "cb_jump", "up");
}

TEST_F(ShelfPageTest, AnArrowStaysPressedWhileTheOtherThumbPressesJump) {
    constexpr int OTHER_THUMB = 1;
    Player p({"--page=shelf", "--level=2"});
    touch(p, "cb_right", "down");
    p.frames(100);
    // The two thumbs differ by their finger numbers. Lifting finger 1 from the jump button must
    // not end the hold of finger 0 on the arrow.
    touch(p, "cb_jump", "down", OTHER_THUMB);
    EXPECT_GT(movement_of_fip(p), 0);
    touch(p, "cb_jump", "up", OTHER_THUMB);
    EXPECT_GT(movement_of_fip(p), 0);
    touch(p, "cb_right", "up");
}

TEST_F(ShelfPageTest, AKeyIsReleasedWhenThePlayerUsesAnotherApplication) {
    constexpr const char* GO_RIGHT = "d";
    Player p({"--page=shelf", "--level=2"});
    p.hold_key(GO_RIGHT);
    EXPECT_GT(movement_of_fip(p), 0);
    // No release of the key is ever sent. Losing the focus must both open the pause and forget the
    // held key, otherwise the Fip would walk on after "Resume".
    p.lose_focus();
    EXPECT_EQ(p.open_dialog(), "pause");
    p.frames(31);  // A real player can't press a button of the new dialog earlier.
    p.press("Resume");
    EXPECT_EQ(movement_of_fip(p), 0) << "the key may have been released while another application had the focus";
}

TEST_F(ShelfPageTest, AKeyThatWasPressedInAPauseSteersAfterIt) {
    constexpr const char* GO_LEFT = "a";
    Player p({"--page=shelf", "--level=2"});
    p.press("pauseBtn");
    // The page must note the key during the pause without moving the Fip. Unlike after a loss of
    // focus, the key is known to be down when play resumes.
    p.hold_key(GO_LEFT);
    EXPECT_EQ(movement_of_fip(p), 0);
    p.press("Resume");
    EXPECT_LT(movement_of_fip(p), 0) << "the key is still down";
    p.release_key(GO_LEFT);
    EXPECT_EQ(movement_of_fip(p), 0);
}

// The level ends a moment after the Fip was caught for the third time. Until then, the player may pause, restart or
// leave the level.
TEST_F(ShelfPageTest, ALostLevelShowsItsResultsUnlessThePlayerRestartsOrLeavesIt) {
    constexpr const char *RESULTS = "results", *NO_DIALOG = "";
    const struct {
        const char* name;
        std::initializer_list<const char*> pressed_buttons;
        const char* dialog_two_seconds_later;
    } CASES[] = {
        {"the player pauses the lost level", {"pauseBtn"}, RESULTS},
        {"the player restarts the lost level", {"pauseBtn", "Restart"}, NO_DIALOG},
        {"the player leaves the lost level", {"pauseBtn", "Leave level"}, NO_DIALOG},
    };
    for (const auto& [name, pressed_buttons, dialog_two_seconds_later] : CASES) {
        SCOPED_TRACE(name);
        Player p({"--page=shelf", "--level=0"});
        get_caught(p);
        // The buttons are pressed before the lost level has ended. A pause alone must not stop the
        // results from coming, but restarting or leaving must cancel them.
        for (const char* button : pressed_buttons) p.press(button);
        p.frames(2 * 60);
        EXPECT_EQ(p.open_dialog(), dialog_two_seconds_later);
    }
}

TEST_F(ShelfPageTest, TheResultsOfALostLevelDoNotAppearOverTheNextOne) {
    Player p({"--page=shelf", "--level=0"});
    get_caught(p);
    p.press("pauseBtn");
    // Here the level has already ended before "Restart" is pressed, while the test above restarts
    // it earlier. Neither the results nor the 3 strikes may carry over into the new run.
    p.frames(60);
    EXPECT_EQ(p.page_state()["over"], true) << "the level must end although the player has paused it";
    p.press("Restart");
    p.frames(60);
    EXPECT_EQ(p.open_dialog(), "");
    EXPECT_EQ(p.page_state()["strikes"], 0);
}

TEST_F(ShelfPageTest, TheOptionLevelIsLimitedToExistingLevels) {
    // -1 stands for a page state whose level isn't an integer, which is expected while the list is
    // shown.
    constexpr int LAST_LEVEL = int(std::size(zovuz_edazo::LEVELS)) - 1, LIST_OF_LEVELS = -1;
    // Fractions are cut off, so 2.9 gives 2, and numbers outside the table move to its nearest
    // end. 1e300 doesn't fit into an int, so it must be limited before it is converted. Text that
    // isn't a number opens the list.
    const std::pair<const char*, int> CASES[] = {
        {"--level=2.9", 2},
        {"--level=-3", 0},
        {"--level=99", LAST_LEVEL},
        {"--level=1e300", LAST_LEVEL},
        {"--level=x", LIST_OF_LEVELS},
    };
    for (const auto& [level_option, level] : CASES) {
        Player p({"--page=shelf", level_option});
        EXPECT_EQ(as_integer(p.page_state()["level"]).value_or(LIST_OF_LEVELS), level) << level_option;
    }
}

TEST_F(ShelfPageTest, LeavingReturnsToTheHouse) {
    Player p({"--page=shelf", "--from=house", "--level=0"});
    p.press("pauseBtn");
    // The button has this id wherever it leads. The target is the house because of `--from=house`.
    p.press("mDen");
    p.frames(40);
    const Json router = p.router_state();
    EXPECT_EQ(router["page"], "house");
    EXPECT_EQ(router["params"]["back"], 1);
    EXPECT_EQ(p.save()["biscuits"], 10);
}

}  // namespace
}  // namespace tuft
