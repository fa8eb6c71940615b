// The page of Zovuz Edazo: steering the Fip, pausing a level, and what is saved for it.
#include "app/player.h"
#include "games/zovuz_edazo/levels.h"
#include "ui/scroll.h"

namespace tuft {
namespace {

class ShelfPageTest : public GameTest {
protected:
    // Touches a control in its middle.
    static void touch(Player& p, const char* id, const char* phase, int finger = 0) {
        const Vec2 at = p.app->root_view.page()->find(id)->view_box().centre();
        p.ask({{"do", "touch"}, {"phase", phase}, {"x", at.x}, {"y", at.y}, {"id", finger}});
    }
    // Plays until the human has caught the Fip three times: the Fip moves whenever the human watches.
    static void get_caught(Player& p) {
        for (int i = 0; i < 60 * 60 && p.page_state()["strikes"] != 3; i++) {
            if (p.page_state()["human"]["state"] == "watch") p.press_key(" ");
            p.frames(i % 2 ? 8 : 12);
        }
        ASSERT_EQ(p.page_state()["strikes"], 3);
    }
};

TEST_F(ShelfPageTest, AWonLevelIsPaidAndSaved) {
    {
        Player p({"--page=shelf", "--from=house", "--demo=1"});
        p.press("lv1");
        EXPECT_EQ(p.page_state()["screen"], "levels") << "the second level is locked";
        p.press("lv0");
        for (int i = 0; i < 90 && p.open_dialog() != "results"; i++) p.frames(60);
        EXPECT_TRUE(p.sees("Menace!"));
        EXPECT_TRUE(p.sees("+25"));
        EXPECT_TRUE(p.sees("New toy unlocked: Crinkle Ball!"));
        EXPECT_EQ(p.save()["biscuits"], 35);
        EXPECT_EQ(p.save()["stars"]["0"], 3);
        EXPECT_NEAR(number_or_nan(p.save()["care"]["play"]), 85, 0.1);
        p.press("mNext");
        EXPECT_EQ(p.page_state()["level"], 1);
        p.call_page("finish", "win");
        p.frames(40);
        EXPECT_TRUE(p.sees("Out of time")) << "a level can't be won before its goal is reached";
        EXPECT_TRUE(p.sees("You knocked 0/4. Nearly!"));
        p.press("mHome");
    }
    Player again({"--page=shelf"});
    EXPECT_EQ(again.save()["stars"]["0"], 3);
    EXPECT_EQ(again.save()["stars"]["1"], 0);
    again.press("lv2");
    EXPECT_EQ(again.page_state()["screen"], "levels");
    again.press("lv0");
    again.call_page("finish", "caught");
    EXPECT_EQ(again.save()["stars"]["0"], 3) << "the best result stays saved";
    again.press("pauseBtn");
    EXPECT_EQ(again.open_dialog(), "") << "the level is over and can't be paused";
    again.frames(20);
    EXPECT_TRUE(again.sees("Cuddle time!"));
}

TEST_F(ShelfPageTest, TheListOfLevelsFitsBetweenSystemBars) {
    Player p({"--page=shelf"});
    p.ask({{"do", "safe"}, {"top", 36}, {"bottom", 72}});
    p.frames(1);
    const Control& last = *p.app->root_view.page()->find("denBtn2");
    auto& list = dynamic_cast<ScrollArea&>(*last.parent()->parent());
    list.scroll_to(list.max_offset());
    p.frames(1);
    EXPECT_LE(last.view_box().bottom(), 960 - 72);
}

TEST_F(ShelfPageTest, ButtonsAndKeysSteerUntilTheyAreReleased) {
    Player p({"--page=shelf", "--level=2"});
    const auto x = [&] { return number_or_nan(p.page_state()["fip"]["x"]); };
    // Returns how far the Fip moves within 6 frames.
    const auto moves = [&] {
        const double before = x();
        p.frames(6);
        return x() - before;
    };
    touch(p, "cb_right", "down");
    EXPECT_GT(moves(), 0);
    touch(p, "cb_left", "move");
    EXPECT_LT(moves(), 0) << "the thumb has slid to the other arrow";
    p.ask({{"do", "touch"}, {"phase", "move"}, {"x", 30}, {"y", 700}});
    EXPECT_LT(moves(), 0) << "the thumb has left the arrows without being lifted";
    touch(p, "cb_left", "up");
    EXPECT_EQ(moves(), 0);
    touch(p, "cb_jump", "down");
    EXPECT_EQ(p.page_state()["fip"]["ground"], false)
        << "the Fip jumps when the button is touched, not when it is released";
    touch(p, "cb_jump", "up");
    p.frames(60);

    touch(p, "cb_right", "down");
    p.frames(100);
    touch(p, "cb_jump", "down", 1);
    EXPECT_GT(moves(), 0) << "the arrow stays pressed when the other thumb presses Jump";
    touch(p, "cb_jump", "up", 1);
    EXPECT_GT(moves(), 0);
    touch(p, "cb_right", "up");

    p.hold_key("d");
    EXPECT_GT(moves(), 0);
    p.lose_focus();
    EXPECT_EQ(p.open_dialog(), "pause");
    p.frames(31);
    p.press("Resume");
    EXPECT_EQ(moves(), 0) << "the key may have been released while another application had the focus";
    p.press("pauseBtn");
    p.hold_key("a");
    EXPECT_EQ(moves(), 0);
    p.press("Resume");
    EXPECT_LT(moves(), 0) << "the key was pressed in the pause and is still down";
    p.release_key("a");
    EXPECT_EQ(moves(), 0);
}

TEST_F(ShelfPageTest, BeingCaughtEndsOnlyTheRunningLevel) {
    struct Case {
        const char* button;  // in the dialog "Paused"; null to wait instead
        const char* dialog;  // the dialog that is open two seconds later; empty for none
    };
    for (const Case& c : {Case{nullptr, "results"}, {"Restart", ""}, {"Leave level", ""}}) {
        Player p({"--page=shelf", "--level=0"});
        get_caught(p);
        p.press("pauseBtn");
        if (c.button) p.press(c.button);
        p.frames(120);
        EXPECT_EQ(p.open_dialog(), c.dialog);
    }
    // The level ends while the dialog "Paused" is open. Its results must not appear over the next level.
    Player p({"--page=shelf", "--level=0"});
    get_caught(p);
    p.press("pauseBtn");
    p.frames(60);
    EXPECT_EQ(p.page_state()["over"], true);
    p.press("Restart");
    p.frames(60);
    EXPECT_EQ(p.open_dialog(), "");
    EXPECT_EQ(p.page_state()["strikes"], 0);
}

TEST_F(ShelfPageTest, TheParameterLevelIsLimitedToExistingLevels) {
    constexpr int LAST = int(std::size(zovuz_edazo::LEVELS)) - 1;
    const std::pair<const char*, int> cases[] = {{"--level=2.9", 2}, {"--level=-3", 0}, {"--level=99", LAST}, {"--level=1e300", LAST}, {"--level=x", -1}};
    for (const auto& [word, level] : cases) {
        Player p({"--page=shelf", word});
        EXPECT_EQ(as_integer(p.page_state()["level"]).value_or(-1), level) << word;
    }
}

TEST_F(ShelfPageTest, LeavingReturnsToTheHouse) {
    Player p({"--page=shelf", "--from=house", "--level=0"});
    p.press("pauseBtn");
    p.press("mDen");
    p.frames(40);
    const Json router = p.router_state();
    EXPECT_EQ(router["page"], "house");
    EXPECT_EQ(router["params"]["back"], 1);
    EXPECT_EQ(p.save()["biscuits"], 10);
}

}  // namespace
}  // namespace tuft
