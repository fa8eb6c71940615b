// The den's page: what taps and other touches do.
#include "app/player.h"

#include "base/random.h"
#include "rules/den/catalogue.h"
#include "support/full_save.h"

namespace tuft {
namespace {

struct DenPlayer : Player {
    using Player::Player;

    Json fip() { return call_page("h_fip"); }
    void tap(Vec2 at) {
        touch("down", at);
        frames(3);
        touch("up", at);
        frames(1);
    }
    Vec2 cell(int x, int y) { return point(call_page("cell_to_client", x, y)); }
    Vec2 fip_at() { return point(call_page("fip_client")); }
    // Waits until the Fip is in a state and not in the air. Returns false if that takes longer than `seconds`.
    bool wait_for(std::string_view state, double seconds = 12) {
        for (int i = 0; i < seconds * 10; i++) {
            if (const Json now = fip(); now["state"] == state && now["hop"] == false) return true;
            frames(6);
        }
        return false;
    }
};

using DenPageTest = GameTest;

TEST_F(DenPageTest, TapsSendTheFipToFloorThingsAndDoor) {
    DenPlayer p;
    p.tap(p.cell(1, 2));
    EXPECT_EQ(p.fip()["state"], "walk");
    ASSERT_TRUE(p.wait_for("idle"));
    EXPECT_EQ(p.fip()["x"], 1);
    EXPECT_EQ(p.fip()["y"], 2);

    const double play = number_or_nan(p.save()["care"]["play"]);
    p.tap(p.thing("toy_yarn"));
    ASSERT_TRUE(p.wait_for("use"));
    EXPECT_EQ(p.fip()["act"], "bat");
    ASSERT_TRUE(p.wait_for("idle", 20));
    EXPECT_NEAR(number_or_nan(p.save()["care"]["play"]), play + 15, 0.1);
    EXPECT_EQ(p.save()["stats"]["uses"]["toy_yarn"], 1);

    const double love = number_or_nan(p.save()["care"]["love"]);
    p.tap(p.fip_at());
    EXPECT_EQ(p.fip()["kind"], "tap");
    EXPECT_NEAR(number_or_nan(p.save()["care"]["love"]), love + 3, 0.1);

    // Go to the house and back, twice. The button works again at once, while the Fip is still at the door.
    ASSERT_TRUE(p.wait_for("idle"));
    for (int visit = 0; visit < 2; visit++) {
        p.press("houseBtn");
        for (int i = 0; i < 200 && p.app->router.page == "den"; i++) p.frames(6);
        EXPECT_EQ(p.app->router.page, "house");
        p.frames(60);
        p.ask({{"do", "back"}});
        p.frames(16);  // so short that the den is still fading in
    }
}

TEST_F(DenPageTest, ATapOnABirdCountsAsATapOnTheWindow) {
    DenPlayer p;
    p.call_page("force_variant", "window", "sill");
    p.tap(p.thing("window"));
    ASSERT_TRUE(p.wait_for("use"));
    p.frames(120);
    p.tap(p.thing("window"));  // a bird may be there, but the tap is for the window
    EXPECT_EQ(p.call_page("chirps"), 0);
    EXPECT_TRUE(p.wait_for("idle", 20));
}

TEST_F(DenPageTest, TheViewCanBeMovedAndZoomedAndThenFollowsTheFipAgain) {
    DenPlayer p;
    p.ask({{"do", "wheel"}, {"x", 270}, {"y", 480}, {"by", 1}});
    EXPECT_NEAR(number_or_nan(p.page_state()["zoom"]), 1.1618, 1e-3);
    p.ask({{"do", "pinch"}, {"x", 270}, {"y", 480}, {"factor", 3}});
    EXPECT_EQ(p.page_state()["zoom"], 1.6);

    const Vec2 before = p.cell(4, 4);
    p.touch("down", {270, 480});
    p.touch("move", {300, 520});
    p.frames(2);
    EXPECT_NEAR(p.cell(4, 4).x, before.x + 30, 1e-6);
    p.touch("down", {200, 300}, 1);  // a second finger starts to pinch
    p.touch("move", {100, 100}, 1);
    p.touch("up", {300, 520});
    p.touch("cancel", {100, 100}, 1);
    p.frames(1);
    EXPECT_EQ(p.fip()["state"], "idle");

    p.call_page("look_at", 0, 0);
    p.frames(100);
    const Vec2 held = p.cell(0, 0);
    p.frames(200);
    EXPECT_NE(p.cell(0, 0), held);
    EXPECT_GT(p.fip_at().y, 100);
    EXPECT_LT(p.fip_at().y, 900);
}

TEST_F(DenPageTest, AllRoomsFitIntoTheViewInAnyWindow) {
    write_file(folder / "tuftwick.v1.json", FULL_SAVE);
    for (const char* size : {"--size=360x640", "--size=1080x2400", "--size=1920x1080"}) {
        DenPlayer p({size});
        for (int i = 0; i < 9; i++) p.press("zoomOut");
        const Rect view = Player::rect(p.control("den"));
        for (const auto& [x, y, room] : {std::tuple{0, 0, 0}, {7, 7, 1}})
            EXPECT_TRUE(view.contains(DenPlayer::point(p.call_page("cell_to_client", x, y, room))))
                << size << " room " << room;
    }
}

TEST_F(DenPageTest, NoInterruptionLeavesTheFipStuck) {
    DenPlayer p;
    Mulberry32 random{11};
    const std::string things[] = {"bed_basket", "bowl_food", "box_cardboard", "post_scratch", "toy_yarn", "rug_small", "window"};
    for (int round = 0; round < 40; round++) {
        const std::string& id = things[size_t(random() * std::size(things))];
        p.tap(p.thing(id));
        p.frames(int(random() * 300));
        switch (int(random() * 8)) {
            case 0: p.tap(p.fip_at()); break;
            case 1: {
                const int x = int(random() * 8), y = int(random() * 8);
                p.tap(p.cell(x, y));
                break;
            }
            case 2:
                p.touch("down", p.fip_at());
                p.frames(5);
                p.touch("cancel", p.fip_at());
                break;
            case 3: p.ask({{"do", "resize"}, {"w", 300 + int(random() * 900)}, {"h", 300 + int(random() * 900)}}); break;
            case 4:
                p.ask({{"do", "sleep"}, {"on", true}});
                p.frames(30);
                p.ask({{"do", "sleep"}, {"on", false}});
                break;
            case 5:
                p.ask({{"do", "focus"}, {"on", false}});
                p.frames(30);
                p.ask({{"do", "focus"}, {"on", true}});
                break;
            case 6:
                p.tap(p.cell(2, 7));
                p.tap(p.cell(5, 7));
                break;
            case 7: p.call_page("self_act", "nap"); break;
        }
        SCOPED_TRACE(testing::Message() << "round " << round << " with " << id);
        ASSERT_TRUE(p.wait_for("idle", 40)) << json_text(p.fip());
        p.frames(1, true);
    }
    p.ask({{"do", "resize"}, {"w", 540}, {"h", 960}});
    p.frames(2);
    p.tap(p.cell(2, 7));
    EXPECT_EQ(p.fip()["state"], "walk");
}

TEST_F(DenPageTest, TheSecondTapOfADoubleTapHasNoEffect) {
    struct Case {
        std::initializer_list<const char*> pressed_before;
        const char* double_tapped;
        const char* visible_after;
    };
    const Case cases[] = {
        {{}, "shopBtn", "shopClose"},         {{}, "wishBtn", "todayClose"},       {{}, "menuBtn", "menuClose"},
        {{"decoBtn"}, "doneBtn", "houseBtn"}, {{"photoBtn"}, "pDone", "houseBtn"}, {{"decoBtn"}, "looksBtn", "looksBack"},
    };
    for (const char* size : {"--size=412x915", "--size=1024x768"})
        for (const Case& c : cases) {
            SCOPED_TRACE(std::string(c.double_tapped) + " " + size);
            DenPlayer p({size});
            Save& save = p.app->store.get_save();
            save.biscuits = 1000;
            for (int level = 0; level < 20; level++) save.stars[std::to_string(level)] = 3;
            p.frames(60);
            for (const char* id : c.pressed_before) {
                p.press(id);
                p.frames(40);
            }
            const Vec2 at = p.middle(c.double_tapped);
            p.tap(at);
            p.frames(14);
            p.tap(at + Vec2{4, 3});
            p.frames(40);
            EXPECT_TRUE(p.sees(c.visible_after));
            EXPECT_EQ(p.app->router.page, "den");
            EXPECT_EQ(save.biscuits, 1000);
        }
}

TEST_F(DenPageTest, OperationsSetUpASceneAndRejectWrongArguments) {
    DenPlayer p;
    p.call_page("idle", false);
    p.call_page("set_layout", Json::array({{{"id", "toy_yarn"}, {"x", 3}, {"y", 2}}, {{"id", "bed_basket"}, {"x", 7}, {"y", 7}}, {{"id", "sofa"}, {"x", 1}, {"y", 1}}, 7}),
         Json::array({5, 5}));
    EXPECT_EQ(p.call_page("h_room")["items"].size(), 1u);  // the bed would reach out of the room, and there is no sofa
    EXPECT_EQ(p.fip()["x"], 5);
    p.frames(60 * 60);
    EXPECT_EQ(p.fip()["x"], 5);
    p.call_page("force_variant", "ball", "bat_chase");
    EXPECT_EQ(p.call_page("use_directed", "toy_yarn"), true);
    ASSERT_TRUE(p.wait_for("use"));
    EXPECT_EQ(p.call_page("h_act")["variant"], "bat_chase");
    p.call_page("eng_set_wishes", Json::array({"toy", "nobody's wish"}));
    EXPECT_EQ(p.save()["wishes"]["ids"], Json::array({"toy"}));

    const Json odd[] = {nullptr, -3, 1e300, "", "toy_yarn", Json::array(), Json::object(),
                        Json::array({{{"id", "toy_yarn"}, {"x", -5}, {"y", 1e9}}}), Json::array({1, 2}), Json::array({1e300, -1e300})};
    for (const char* op : {"cell_to_client", "item_to_client", "look_at", "time_scale", "set_now", "idle", "use_directed", "self_use", "self_act",
                           "force_variant", "meet_fip", "eng_set_wishes", "h_room", "h_fx", "set_layout"})
        for (size_t i = 0; i < std::size(odd); i++) {
            p.answer({{"do", "call"}, {"on", "page"}, {"op", op}, {"args", Json::array({odd[i], odd[(i + 3) % std::size(odd)], odd[i]})}});
            p.frames(1);
        }
    p.frames(10, true);
}

}  // namespace
}  // namespace tuft
