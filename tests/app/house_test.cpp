// The house under a player's fingers.
#include "app/player.h"

#include "app/star_game.h"
#include "games/registry.h"
#include "ui/router.h"

namespace tuft {
namespace {

// A visitor of the house that grows from seed 7, on a Saturday at nine.
struct Guest : Player {
    Guest() {
        app->store.get_save().house.seed = 7;
        open();
    }
    void open() {
        ask({{"do", "open"}, {"page", "house"}});
        frames(60);
    }
    void tap(const Json& at) {
        for (const char* phase : {"down", "up"}) {
            touch(phase, point(at));
            frames(2);
        }
    }
    template <class F>
    void until(F&& so, int seconds = 30) {
        for (int i = 0; i < seconds * 20; i++) {
            if (so()) return frames(32);  // a card slides in, and a note takes no press at first
            frames(3);
        }
        ADD_FAILURE() << "it never comes to that: " << json_text(page());
    }
    void rest() {
        until([this] { return page()["fip"]["state"] == "sit"; });
    }
    void until_open(std::string_view spot) {
        until([&] {
            for (const Json& each : op("hotspots"))
                if (each["id"] == spot && each["open"] == true) return true;
            ask({{"do", "now"}, {"ms", wall_ms() + 5 * 60'000}});
            return false;
        }, 100);
    }
};

using HousePageTest = GameTest;

TEST_F(HousePageTest, ASignLeadsToItsGameAndBackToWhereTheFipWas) {
    Guest p;
    p.op("look_at", 12, 7);
    p.tap(p.op("badge_to_stage", "drip"));
    EXPECT_EQ(p.page()["tapped"], "badge:drip");
    p.until([&] { return p.page()["card"] == "drip"; });
    const Json cell = p.page()["fip"]["cell"];
    p.press("cPlay");
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "play");
    EXPECT_EQ(p.app->router.params.text("game"), "drip");
    p.ask({{"do", "back"}});
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "house");
    EXPECT_EQ(p.page()["fip"]["cell"], cell);
    EXPECT_EQ(p.page()["toast"], "Back in the house");
}

TEST_F(HousePageTest, TheBackButtonClosesAGamesCardFirst) {
    Guest p;
    p.op("dbg_go_hotspot", "drip");
    p.until([&] { return !p.page()["card"].is_null(); });
    p.ask({{"do", "back"}});
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "house");
    EXPECT_TRUE(p.page()["card"].is_null());
    p.ask({{"do", "back"}});
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "den");
}

TEST_F(HousePageTest, EveryWindowShowsTheFipThenAllOfTheHouseAndACardThatCanBeRead) {
    Guest p;
    for (const auto& [w, h] : {std::pair{360, 640}, {1080, 2400}, {1920, 1080}, {2400, 1080}, {5120, 1440}}) {
        SCOPED_TRACE(std::to_string(w) + " x " + std::to_string(h));
        p.ask({{"do", "resize"}, {"w", w}, {"h", h}});
        p.ask({{"do", "open"}, {"page", "den"}});
        p.open();
        const auto box = [&](const char* id) {
            const Rect r = p.app->root_view.page()->find(id)->view_box();
            EXPECT_GT(r.w, 0) << id;
            return r;
        };
        const Rect stage = box("stage");
        const double middle = stage.x + stage.w / 2;
        EXPECT_NEAR(number_or_nan(p.op("fip_to_stage")[0]), middle, 0.2 * stage.w);

        for (int i = 0; i < 6; i++) p.press("zoomOut");
        for (const Json& spot : p.op("hotspots")) {
            if (spot["level"] != 0) continue;
            const Json at = p.op("badge_to_stage", spot["id"]);
            EXPECT_TRUE(stage.contains({number_or_nan(at[0]), number_or_nan(at[1])})) << spot["id"];
        }

        p.op("dbg_go_hotspot", "drip");
        p.until([&] { return !p.page()["card"].is_null(); });
        const Rect card = box("card");
        EXPECT_NEAR(card.x + card.w / 2, middle, 1);
        EXPECT_GT(card.w, 480);
        EXPECT_NEAR(card.bottom(), stage.bottom() - 10, 1);
    }
}

// A finger that meant the house, or a double click, doesn't shut the card that has just come up.
TEST_F(HousePageTest, AGamesCardStaysUntilItHasBeenSeen) {
    Guest p;
    const auto touch = [&](const char* phase, Vec2 at) { p.ask({{"do", "touch"}, {"phase", phase}, {"x", at.x}, {"y", at.y}}); };
    const auto card = [&] { return !p.page()["card"].is_null(); };
    const Rect stage = p.app->root_view.page()->find("stage")->view_box();
    const Vec2 floor{stage.x + 30, stage.y + 30};

    p.op("dbg_go_hotspot", "drip");
    p.frames(2);
    touch("down", floor);
    p.until(card);
    p.frames(60);
    touch("up", floor);
    p.frames(2);
    EXPECT_TRUE(card()) << "the finger had rested there since before";
    p.tap(Json::array({floor.x, floor.y}));
    EXPECT_FALSE(card());

    // The Fip stands at its game: the first click brings the card, the second one comes half a second later.
    p.rest();
    p.op("dbg_go_hotspot", "drip");
    p.until(card);
    p.ask({{"do", "back"}});
    const Json sign = p.op("badge_to_stage", "drip");
    p.tap(sign);
    ASSERT_TRUE(card());
    p.frames(28);
    p.tap(sign);
    EXPECT_TRUE(card());
    p.frames(10);
    p.tap(Json::array({floor.x, floor.y}));
    EXPECT_FALSE(card());
}

// While the human is out at work, the feather spring waves the feather, and the laptop is the Fip's.
TEST_F(HousePageTest, AGameThatDoesWithoutTheHumanSaysSoAndStartsSo) {
    struct Case {
        const char *game, *mode, *words;
    };
    for (const Case& c : {Case{"devuvar_adevad", "spring", "The feather bounces on its spring. Catch it!"},
                          {"rizeziva_viz", "solo", "Nobody at the keyboard. All yours."}}) {
        SCOPED_TRACE(c.game);
        Guest p;
        p.app->store.get_save().inventory.owned["feather_spring"].earned = 1;
        p.ask({{"do", "now"}, {"ms", 1707134400000 + (2 * 24 + 2) * 60 * 5209.0}});  // Monday at eleven
        p.frames(5);
        p.op("dbg_go_hotspot", c.game);
        p.until([&] { return !p.page()["card"].is_null(); });
        EXPECT_TRUE(p.sees(c.words));
        p.press("cPlay");
        p.frames(40);
        EXPECT_EQ(p.app->router.params.text("mode"), c.mode);
        EXPECT_TRUE(p.sees(c.words)) << "above its levels, too";
    }
}

TEST_F(HousePageTest, EverySignStandsForAGameThatCanBePlayed) {
    Guest p;
    for (const Json& spot : p.op("hotspots")) EXPECT_EQ(spot["ported"], true) << spot["id"];
}

TEST_F(HousePageTest, AGameOfTheBasementLeadsBackThere) {
    Guest p;
    p.op("dbg_go_hotspot", "deradodo_vadavod");
    p.until([&] { return !p.page()["card"].is_null(); });
    p.press("cDown");  // a game lies on the only way down
    p.until([&] { return p.page()["level"] == -1; });
    p.until_open("vazer_avuv");
    p.op("dbg_go_hotspot", "vazer_avuv");
    p.until([&] { return !p.page()["card"].is_null(); });
    p.press("cPlay");
    EXPECT_EQ(p.save()["house"]["at"]["l"], -1);
    p.frames(40);
    p.ask({{"do", "back"}});
    p.frames(40);
    EXPECT_EQ(p.page()["level"], -1);
}

// Wherever a wish falls, the Fip gets up, turns round or waits for the door: it comes home.
TEST_F(HousePageTest, TheWayHomeIsNeverLost) {
    struct Case {
        const char* what;
        void (*before)(Guest& p);
    };
    const Case cases[] = {
        {"while the house fades in", [](Guest& p) { p.ask({{"do", "open"}, {"page", "den"}}); router().go("house"); p.frames(18); }},
        {"on its way", [](Guest& p) { p.op("dbg_go_hotspot", "drip"); p.frames(20); }},
        {"while it hops", [](Guest& p) { p.op("nap", "h_box:hall.box"); p.until([&] { return p.page()["fip"]["state"] == "hop"; }); }},
        {"while it naps", [](Guest& p) { p.op("nap", "h_box:hall.box"); p.until([&] { return p.page()["fip"]["state"] == "nap"; }); }},
        {"from the basement", [](Guest& p) { p.op("set_level", -1); p.frames(2); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Guest p;
        p.rest();
        c.before(p);
        p.press("denBtn");
        p.until([&] { return p.app->router.page == "den"; });
    }
}

TEST_F(HousePageTest, AMeowBringsTheHumanToTheGame) {
    Guest p;
    p.ask({{"do", "now"}, {"ms", 1707134400000 + 220 * 5209.0}});  // lunch in the kitchen
    p.frames(5);
    p.op("dbg_go_hotspot", "devuvar_adevad");
    p.until([&] { return !p.page()["card"].is_null(); });
    EXPECT_FALSE(p.sees("Play"));
    p.press("cMeow");
    p.frames(2);
    EXPECT_TRUE(p.sees("On their way…"));
    p.until([&] { return p.sees("Play"); });
    EXPECT_EQ(p.op("human")["pose"], "armchair");
}

TEST_F(HousePageTest, NapsPresentsAndTheFridgeNote) {
    Guest p;
    p.op("idle", false);
    p.rest();
    p.op("nap", "h_sofa:lounge.sofa");
    p.until([&] { return p.page()["fip"]["state"] == "nap"; });
    p.frames(160);
    EXPECT_EQ(p.page()["toast"], "New nap spot: The sofa! (sticker) The squishy pouffe is in the den shop now");
    EXPECT_TRUE(p.save()["album"]["seen"].find("nap_h_sofa"));
    p.tap(p.op("fip_to_stage"));
    EXPECT_EQ(p.page()["tapped"], "purr");
    EXPECT_EQ(p.page()["fip"]["state"], "nap") << "it purrs in its sleep";

    const Json present = p.op("present")["cell"];
    ASSERT_FALSE(present.is_null());
    p.op("look_at", present[0], present[1]);
    p.tap(p.op("present_to_stage"));
    EXPECT_EQ(p.page()["tapped"], "present");
    p.until([&] { return !p.op("said").is_null(); });
    EXPECT_EQ(p.save()["stats"]["presents"], 1);
    EXPECT_EQ(p.written().stats.presents_given, 1);

    EXPECT_EQ(p.op("fridge")["tap"], "fridge");
    p.until([&] { return p.sees("fridgeNote"); });
    p.press("fridgeOk");
    EXPECT_FALSE(p.sees("fridgeNote"));
}

}  // namespace
}  // namespace tuft
