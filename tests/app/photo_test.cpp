// Photos of the den, as a player takes them.
#include "app/player.h"
#include "platform/image.h"

namespace tuft {
namespace {

struct Photographer : Player {
    explicit Photographer(std::initializer_list<const char*> words = {}) : Player(words) { frames(200); }

    void tap(const char* id) {
        EXPECT_EQ(op("press", id), true) << id;
        frames(5);
    }
    void touch(double x, double y) {
        for (const char* phase : {"down", "up"}) {
            Player::touch(phase, {x, y});
            frames(3);
        }
    }
    std::string toast() { return text_or(page()["toast"]); }
};

using Photos = GameTest;

TEST_F(Photos, ShowThePictureAndNothingThatLiesOverIt) {
    Photographer p({"--size=720x1280"});
    p.op("idle", false);
    p.tap("photoBtn");
    p.tap("pSnap");  // over the picture there are a toast and a flash now
    EXPECT_EQ(p.toast(), "Photo saved to this device");
    const std::string first = text_or(p.op("last_photo_path"));
    p.tap("pSnap");
    const std::string second = text_or(p.op("last_photo_path"));

    EXPECT_EQ(first, folder / "photos/tuftwick-2024-02-05.png");
    EXPECT_EQ(second, folder / "photos/tuftwick-2024-02-05-2.png");
    const Image a = load_png(first), b = load_png(second);
    EXPECT_EQ(a.w, 677) << "the screen's own resolution";
    ASSERT_EQ(a.rgba.size(), b.rgba.size());
    int differ = 0;
    for (size_t i = 0; i < a.rgba.size() / 4; i++) differ += std::abs(a.rgba[i] - b.rgba[i]) > 40;  // above the Fip, which breathes
    EXPECT_LT(differ, 50);
}

TEST_F(Photos, BeginWithTheFipInsideItsRoom) {
    Photographer p;
    p.op("idle", false);
    for (const auto& [x, y] : {std::pair{0, 1}, {7, 7}, {3, 0}}) {
        p.op("set_layout", Json::array(), Json::array({x, y}));
        p.frames(40);  // it hops there
        p.tap("photoBtn");
        const Json view = p.control("den"), fip = p.op("fip_client");
        const double left = number_or_nan(view["x"]), right = left + number_or_nan(view["w"]), top = number_or_nan(view["y"]), at = number_or_nan(fip[0]);
        EXPECT_TRUE(at > left + 120 && at < right - 120) << "all of it can be seen, at " << x;
        EXPECT_GT(number_or_nan(fip[1]), top + 100);
        EXPECT_LT(number_or_nan(fip[1]), top + 0.8 * number_or_nan(view["h"]));
        EXPECT_LE(number_or_nan(p.op("cell_to_client", -1, 0)[0]), left + 1) << "half a cell beyond the side wall the room's picture ends";
        EXPECT_GE(number_or_nan(p.op("cell_to_client", 8, 0)[0]), right - 1);
        p.tap("pDone");
    }
}

TEST_F(Photos, SayWhenTheyCantBeWritten) {
    Photographer p;
    write_file(folder / "photos", "in the way");
    p.tap("photoBtn");
    p.tap("pSnap");
    EXPECT_EQ(p.toast(), "Couldn't save that one");
    EXPECT_EQ(p.op("h_photo_state")["shots"], 0);
    p.frames(60);
    EXPECT_EQ(p.op("h_photo_state")["bar"], true);
    std::filesystem::remove(folder / "photos");
    p.tap("pSnap");
    EXPECT_EQ(p.op("h_photo_state")["shots"], 1);
}

TEST_F(Photos, AreStuckWithStamps) {
    Photographer p;
    p.op("idle", false);
    p.tap("photoBtn");
    p.tap("pt-stamps");
    p.tap("ps-heart");
    for (int i = 0; i < 25; i++) p.touch(100 + 10 * i, 300);
    EXPECT_EQ(p.op("h_photo_state")["stamps"], 24) << "the first one has gone";
    const Json before = p.control("den"), fip = p.op("fip_client");
    p.tap("pHide");
    p.frames(60);
    EXPECT_GT(number_or_nan(p.control("den")["h"]), number_or_nan(before["h"]) + 150) << "the picture takes the room";
    p.touch(200, 400);
    p.frames(60);
    EXPECT_EQ(p.control("den"), before);
    EXPECT_NEAR(number_or_nan(p.op("fip_client")[1]), number_or_nan(fip[1]), 0.01) << "and is as it was arranged";
    EXPECT_EQ(p.op("h_photo_state")["bar"], true);
    EXPECT_EQ(p.op("h_photo_state")["stamps"], 24) << "that tap only brought the bar back";
    EXPECT_EQ(p.op("h_fip")["state"], "idle");
    p.tap("pDone");
    p.tap("photoBtn");
    EXPECT_EQ(p.op("h_photo_state")["stamps"], 0);
    EXPECT_EQ(p.op("h_photo_state")["stamp"], "");
}

TEST_F(Photos, CallTheFipFromItsToyForAPoseAndNothingElse) {
    Photographer p;
    p.op("idle", false);
    p.tap("photoBtn");
    p.tap("pt-poses");
    p.tap("pp-loaf");
    p.op("use_directed", "toy_yarn");
    for (int i = 0; i < 300 && p.op("h_fip")["state"] != "use"; i++) p.frames(1);
    for (const char* id : {"pt-frames", "pt-stamps", "ps-heart", "pt-poses"}) {
        p.tap(id);
        EXPECT_EQ(p.op("h_fip")["state"], "use") << id;
    }
    p.tap("pp-loaf");
    EXPECT_EQ(p.op("h_fip")["state"], "idle") << "it is chosen once more";
}

TEST_F(Photos, AndDocksAreLeftByTheBackButton) {
    Photographer p;
    for (const char* id : {"photoBtn", "decoBtn", "careBtn", "shopBtn", "menuBtn"}) {
        p.tap(id);
        p.ask({{"do", "back"}});
        p.frames(40);  // it hops there
        EXPECT_FALSE(p.app->has_ended()) << id;
        EXPECT_EQ(p.page()["mode"], "live") << id;
        EXPECT_EQ(p.op("h_photo_state")["on"], false);
        EXPECT_FALSE(p.sees("shopClose") || p.sees("menuClose")) << id;
    }
    p.ask({{"do", "back"}});
    EXPECT_TRUE(p.app->has_ended());
}

}  // namespace
}  // namespace tuft
