// The house's page: signs, game cards, naps and the way home.
#include "app/player.h"

#include "app/star_game.h"
#include "games/registry.h"
#include "ui/router.h"

namespace tuft {
namespace {

// Starts in the house with the seed 7, on a Saturday at nine in the game's time.
struct HousePlayer : Player {
    HousePlayer() {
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
    // Waits until a condition is true, and then until new cards and notes accept presses.
    template <class Condition>
    void until(Condition&& condition, int seconds = 30) {
        for (int i = 0; i < seconds * 20; i++) {
            if (condition()) return frames(32);
            frames(3);
        }
        ADD_FAILURE() << "the condition never became true: " << json_text(page_state());
    }
    void wait_until_fip_sits() {
        until([this] { return page_state()["fip"]["state"] == "sit"; });
    }
    // Moves the clock on until a game is open.
    void until_open(std::string_view spot) {
        until([&] {
            for (const Json& each : call_page("hotspots"))
                if (each["id"] == spot && each["open"] == true) return true;
            ask({{"do", "now"}, {"ms", wall_ms() + 5 * 60'000}});
            return false;
        }, 100);
    }
};

using HousePageTest = GameTest;

TEST_F(HousePageTest, ASignOpensItsGameAndTheFipKeepsItsPlace) {
    HousePlayer p;
    p.call_page("look_at", 12, 7);
    p.tap(p.call_page("badge_to_stage", "drip"));
    EXPECT_EQ(p.page_state()["tapped"], "badge:drip");
    p.until([&] { return p.page_state()["card"] == "drip"; });
    const Json cell = p.page_state()["fip"]["cell"];
    p.press("cPlay");
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "play");
    EXPECT_EQ(p.app->router.params.text("game"), "drip");
    p.ask({{"do", "back"}});
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "house");
    EXPECT_EQ(p.page_state()["fip"]["cell"], cell);
    EXPECT_EQ(p.page_state()["toast"], "Back in the house");
}

TEST_F(HousePageTest, TheBackButtonClosesAGamesCardFirst) {
    HousePlayer p;
    p.call_page("dbg_go_hotspot", "drip");
    p.until([&] { return !p.page_state()["card"].is_null(); });
    p.ask({{"do", "back"}});
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "house");
    EXPECT_TRUE(p.page_state()["card"].is_null());
    p.ask({{"do", "back"}});
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "den");
}

TEST_F(HousePageTest, TheHouseAndItsCardsFitIntoAnyWindow) {
    HousePlayer p;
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
        EXPECT_NEAR(number_or_nan(p.call_page("fip_to_stage")[0]), middle, 0.2 * stage.w);

        for (int i = 0; i < 6; i++) p.press("zoomOut");
        for (const Json& spot : p.call_page("hotspots")) {
            if (spot["level"] != 0) continue;
            const Json at = p.call_page("badge_to_stage", spot["id"]);
            EXPECT_TRUE(stage.contains({number_or_nan(at[0]), number_or_nan(at[1])})) << spot["id"];
        }

        p.call_page("dbg_go_hotspot", "drip");
        p.until([&] { return !p.page_state()["card"].is_null(); });
        const Rect card = box("card");
        EXPECT_NEAR(card.x + card.w / 2, middle, 1);
        EXPECT_GT(card.w, 480);
        EXPECT_NEAR(card.bottom(), stage.bottom() - 10, 1);
    }
}

// A card must not be closed by a finger that was down before it opened, or by the second tap of a double tap.
TEST_F(HousePageTest, ANewGameCardIgnoresTheLastTap) {
    HousePlayer p;
    const auto touch = [&](const char* phase, Vec2 at) {
        p.ask({{"do", "touch"}, {"phase", phase}, {"x", at.x}, {"y", at.y}});
    };
    const auto card = [&] { return !p.page_state()["card"].is_null(); };
    const Rect stage = p.app->root_view.page()->find("stage")->view_box();
    const Vec2 floor{stage.x + 30, stage.y + 30};

    p.call_page("dbg_go_hotspot", "drip");
    p.frames(2);
    touch("down", floor);
    p.until(card);
    p.frames(60);
    touch("up", floor);
    p.frames(2);
    EXPECT_TRUE(card()) << "the finger was down before the card opened";
    p.tap(Json::array({floor.x, floor.y}));
    EXPECT_FALSE(card());

    // The Fip is at the game already, so that the first tap opens the card at once. The second tap follows half a second
    // later.
    p.wait_until_fip_sits();
    p.call_page("dbg_go_hotspot", "drip");
    p.until(card);
    p.ask({{"do", "back"}});
    const Json sign = p.call_page("badge_to_stage", "drip");
    p.tap(sign);
    ASSERT_TRUE(card());
    p.frames(28);
    p.tap(sign);
    EXPECT_TRUE(card());
    p.frames(10);
    p.tap(Json::array({floor.x, floor.y}));
    EXPECT_FALSE(card());
}

// Two games have a mode for the time when the human is at work.
TEST_F(HousePageTest, GamesStartInTheirModeWithoutTheHuman) {
    struct Case {
        const char *game, *mode, *blurb;
    };
    for (const Case& c : {Case{"devuvar_adevad", "spring", "The feather bounces on its spring. Catch it!"},
                          {"rizeziva_viz", "solo", "Nobody at the keyboard. All yours."}}) {
        SCOPED_TRACE(c.game);
        HousePlayer p;
        p.app->store.get_save().inventory.owned["feather_spring"].earned = 1;
        p.ask({{"do", "now"}, {"ms", 1707134400000 + (2 * 24 + 2) * 60 * 5209.0}});  // Monday at eleven
        p.frames(5);
        p.call_page("dbg_go_hotspot", c.game);
        p.until([&] { return !p.page_state()["card"].is_null(); });
        EXPECT_TRUE(p.sees(c.blurb));
        p.press("cPlay");
        p.frames(40);
        EXPECT_EQ(p.app->router.params.text("mode"), c.mode);
        EXPECT_TRUE(p.sees(c.blurb)) << "shown above the levels, too";
    }
}

TEST_F(HousePageTest, EverySignHasAGameThatCanBePlayed) {
    HousePlayer p;
    for (const Json& spot : p.call_page("hotspots")) EXPECT_EQ(spot["ported"], true) << spot["id"];
}

TEST_F(HousePageTest, AGameInTheBasementReturnsThere) {
    HousePlayer p;
    p.call_page("dbg_go_hotspot", "deradodo_vadavod");
    p.until([&] { return !p.page_state()["card"].is_null(); });
    p.press("cDown");  // the game is at the stairs: its card has a button for going down
    p.until([&] { return p.page_state()["level"] == -1; });
    p.until_open("vazer_avuv");
    p.call_page("dbg_go_hotspot", "vazer_avuv");
    p.until([&] { return !p.page_state()["card"].is_null(); });
    p.press("cPlay");
    EXPECT_EQ(p.save()["house"]["at"]["l"], -1);
    p.frames(40);
    p.ask({{"do", "back"}});
    p.frames(40);
    EXPECT_EQ(p.page_state()["level"], -1);
}

// The button to the den works in every situation.
TEST_F(HousePageTest, TheFipCanAlwaysGoHome) {
    struct Case {
        const char* what;
        void (*before)(HousePlayer& p);
    };
    const Case cases[] = {
        {"while the house fades in", [](HousePlayer& p) { p.ask({{"do", "open"}, {"page", "den"}}); router().go("house"); p.frames(18); }},
        {"on its way", [](HousePlayer& p) { p.call_page("dbg_go_hotspot", "drip"); p.frames(20); }},
        {"while it hops", [](HousePlayer& p) { p.call_page("nap", "h_box:hall.box"); p.until([&] { return p.page_state()["fip"]["state"] == "hop"; }); }},
        {"while it naps", [](HousePlayer& p) { p.call_page("nap", "h_box:hall.box"); p.until([&] { return p.page_state()["fip"]["state"] == "nap"; }); }},
        {"from the basement", [](HousePlayer& p) { p.call_page("set_level", -1); p.frames(2); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        HousePlayer p;
        p.wait_until_fip_sits();
        c.before(p);
        p.press("denBtn");
        p.until([&] { return p.app->router.page == "den"; });
    }
}

TEST_F(HousePageTest, MeowingCallsTheHumanToTheGame) {
    HousePlayer p;
    p.ask({{"do", "now"}, {"ms", 1707134400000 + 220 * 5209.0}});  // when the human has lunch in the kitchen
    p.frames(5);
    p.call_page("dbg_go_hotspot", "devuvar_adevad");
    p.until([&] { return !p.page_state()["card"].is_null(); });
    EXPECT_FALSE(p.sees("Play"));
    p.press("cMeow");
    p.frames(2);
    EXPECT_TRUE(p.sees("On their way…"));
    p.until([&] { return p.sees("Play"); });
    EXPECT_EQ(p.call_page("human")["pose"], "armchair");
}

TEST_F(HousePageTest, NapsPresentsAndTheFridgeNoteWork) {
    HousePlayer p;
    p.call_page("idle", false);
    p.wait_until_fip_sits();
    p.call_page("nap", "h_sofa:lounge.sofa");
    p.until([&] { return p.page_state()["fip"]["state"] == "nap"; });
    p.frames(160);
    EXPECT_EQ(p.page_state()["toast"], "New nap spot: The sofa! (sticker) The squishy pouffe is in the den shop now");
    EXPECT_TRUE(p.save()["album"]["seen"].find("nap_h_sofa"));
    p.tap(p.call_page("fip_to_stage"));
    EXPECT_EQ(p.page_state()["tapped"], "purr");
    EXPECT_EQ(p.page_state()["fip"]["state"], "nap") << "a tap doesn't wake the Fip";

    const Json present = p.call_page("present")["cell"];
    ASSERT_FALSE(present.is_null());
    p.call_page("look_at", present[0], present[1]);
    p.tap(p.call_page("present_to_stage"));
    EXPECT_EQ(p.page_state()["tapped"], "present");
    p.until([&] { return !p.call_page("said").is_null(); });
    EXPECT_EQ(p.save()["stats"]["presents"], 1);
    EXPECT_EQ(p.saved_on_disk().stats.presents_given, 1);

    EXPECT_EQ(p.call_page("fridge")["tap"], "fridge");
    p.until([&] { return p.sees("fridgeNote"); });
    p.press("fridgeOk");
    EXPECT_FALSE(p.sees("fridgeNote"));
}

}  // namespace
}  // namespace tuft
