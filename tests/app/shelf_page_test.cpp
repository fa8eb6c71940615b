// Zovuz Edazo's page as a player meets it: through touches and keys, to the save.
#include "app/player.h"
#include "games/zovuz_edazo/levels.h"
#include "ui/scroll.h"

namespace tuft {
namespace {

class ShelfPageTest : public GameTest {
protected:
    static void finger(Player& p, const char* id, const char* phase, int which = 0) {
        const Vec2 at = p.app->root_view.page()->find(id)->view_box().centre();
        p.ask({{"do", "touch"}, {"phase", phase}, {"x", at.x}, {"y", at.y}, {"id", which}});
    }
    // The human looks up for the third time, with a Fip on its way.
    static void third_strike(Player& p) {
        for (int i = 0; i < 60 * 60 && p.page()["strikes"] != 3; i++) {
            if (p.page()["human"]["state"] == "watch") p.key(" ");
            p.frames(i % 2 ? 8 : 12);
        }
        ASSERT_EQ(p.page()["strikes"], 3);
    }
};

TEST_F(ShelfPageTest, ALevelIsStartedWonPaidAndKept) {
    {
        Player p({"--page=shelf", "--from=house", "--demo=1"});
        p.press("lv1");
        EXPECT_EQ(p.page()["screen"], "levels") << "the second level is locked";
        p.press("lv0");
        for (int i = 0; i < 90 && p.page()["modal"] != "results"; i++) p.frames(60);
        EXPECT_TRUE(p.sees("Menace!"));
        EXPECT_TRUE(p.sees("+25"));
        EXPECT_TRUE(p.sees("New toy unlocked: Crinkle Ball!"));
        EXPECT_EQ(p.save()["biscuits"], 35);
        EXPECT_EQ(p.save()["stars"]["0"], 3);
        EXPECT_NEAR(number_or_nan(p.save()["care"]["play"]), 85, 0.1);
        p.press("mNext");
        EXPECT_EQ(p.page()["level"], 1);
        p.op("finish", "win");
        p.frames(40);
        EXPECT_TRUE(p.sees("Out of time")) << "nothing is won before the goal is reached";
        EXPECT_TRUE(p.sees("You knocked 0/4. Nearly!"));
        p.press("mHome");
    }
    Player again({"--page=shelf"});
    EXPECT_EQ(again.save()["stars"]["0"], 3);
    EXPECT_EQ(again.save()["stars"]["1"], 0);
    again.press("lv2");
    EXPECT_EQ(again.page()["screen"], "levels");
    again.press("lv0");
    again.op("finish", "caught");
    EXPECT_EQ(again.save()["stars"]["0"], 3) << "the best stays";
    again.press("pauseBtn");
    EXPECT_EQ(again.page()["modal"], "") << "it is over already";
    again.frames(20);
    EXPECT_TRUE(again.sees("Cuddle time!"));
}

TEST_F(ShelfPageTest, TheListFitsBetweenAPhonesSystemBars) {
    Player p({"--page=shelf"});
    p.ask({{"do", "safe"}, {"top", 36}, {"bottom", 72}});
    p.frames(1);
    const Control& last = *p.app->root_view.page()->find("denBtn2");
    auto& list = dynamic_cast<ScrollArea&>(*last.parent()->parent());
    list.scroll_to(list.max_offset());
    p.frames(1);
    EXPECT_LE(last.view_box().bottom(), 960 - 72);
}

TEST_F(ShelfPageTest, ButtonsAndKeysSteerUntilTheyAreLetGo) {
    Player p({"--page=shelf", "--level=2"});
    const auto x = [&] { return number_or_nan(p.page()["fip"]["x"]); };
    const auto moves = [&] {
        const double before = x();
        p.frames(6);
        return x() - before;
    };
    finger(p, "cb_right", "down");
    EXPECT_GT(moves(), 0);
    finger(p, "cb_left", "move");
    EXPECT_LT(moves(), 0) << "the thumb has slid across";
    p.ask({{"do", "touch"}, {"phase", "move"}, {"x", 30}, {"y", 700}});
    EXPECT_LT(moves(), 0) << "and wandered off";
    finger(p, "cb_left", "up");
    EXPECT_EQ(moves(), 0);
    finger(p, "cb_jump", "down");
    EXPECT_EQ(p.page()["fip"]["ground"], false) << "it acts when it is touched, not when it is let go";
    finger(p, "cb_jump", "up");
    p.frames(60);

    finger(p, "cb_right", "down");
    p.frames(100);
    finger(p, "cb_jump", "down", 1);
    EXPECT_GT(moves(), 0) << "one thumb has held an arrow for long when the other one jumps";
    finger(p, "cb_jump", "up", 1);
    EXPECT_GT(moves(), 0);
    finger(p, "cb_right", "up");

    p.ask({{"do", "key"}, {"key", "d"}, {"down", true}});
    EXPECT_GT(moves(), 0);
    p.ask({{"do", "focus"}, {"on", false}});
    EXPECT_EQ(p.page()["modal"], "pause");
    p.frames(31);
    p.press("Resume");
    EXPECT_EQ(moves(), 0) << "another application has had the key since";
    p.press("pauseBtn");
    p.ask({{"do", "key"}, {"key", "a"}, {"down", true}});
    EXPECT_EQ(moves(), 0);
    p.press("Resume");
    EXPECT_LT(moves(), 0) << "held all the while";
    p.ask({{"do", "key"}, {"key", "a"}, {"down", false}});
    EXPECT_EQ(moves(), 0);
}

TEST_F(ShelfPageTest, TheThirdStrikeBelongsToItsOwnLevel) {
    struct Case {
        const char* press;
        const char* panel;
    };
    for (const Case& c : {Case{nullptr, "results"}, {"Restart", ""}, {"Leave level", ""}}) {
        Player p({"--page=shelf", "--level=0"});
        third_strike(p);
        p.press("pauseBtn");
        if (c.press) p.press(c.press);
        p.frames(120);
        EXPECT_EQ(p.page()["modal"], c.panel);
    }
    Player p({"--page=shelf", "--level=0"});  // it ends under the panel, and the next one begins before its own comes up
    third_strike(p);
    p.press("pauseBtn");
    p.frames(60);
    EXPECT_EQ(p.page()["over"], true);
    p.press("Restart");
    p.frames(60);
    EXPECT_EQ(p.page()["modal"], "");
    EXPECT_EQ(p.page()["strikes"], 0);
}

TEST_F(ShelfPageTest, AnyLevelThatIsAskedForIsOneOfItsOwn) {
    constexpr int LAST = int(std::size(zovuz_edazo::LEVELS)) - 1;
    const std::pair<const char*, int> cases[] = {{"--level=2.9", 2}, {"--level=-3", 0}, {"--level=99", LAST}, {"--level=1e300", LAST}, {"--level=x", -1}};
    for (const auto& [word, level] : cases) {
        Player p({"--page=shelf", word});
        EXPECT_EQ(as_integer(p.page()["level"]).value_or(-1), level) << word;
    }
}

TEST_F(ShelfPageTest, TheHouseOpensItAndGetsThePlayerBack) {
    Player p({"--page=shelf", "--from=house", "--level=0"});
    p.press("pauseBtn");
    p.press("mDen");
    p.frames(40);
    const Json router = p.ask({{"do", "call"}, {"on", "router"}, {"op", "state"}});
    EXPECT_EQ(router["page"], "house");
    EXPECT_EQ(router["params"]["back"], 1);
    EXPECT_EQ(p.save()["biscuits"], 10);
}

}  // namespace
}  // namespace tuft
