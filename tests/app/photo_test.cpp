// Taking photos of the den.
#include "app/player.h"
#include "platform/image.h"

namespace tuft {
namespace {

struct Photographer : Player {
    explicit Photographer(std::initializer_list<const char*> words = {}) : Player(words) { frames(200); }

    void tap(const char* id) {
        EXPECT_EQ(call_page("press", id), true) << id;
        frames(5);
    }
    void touch(double x, double y) {
        for (const char* phase : {"down", "up"}) {
            Player::touch(phase, {x, y});
            frames(3);
        }
    }
    std::string toast() { return text_or(page_state()["toast"]); }
};

using Photos = GameTest;

TEST_F(Photos, ContainOnlyThePictureAndNoControls) {
    Photographer p({"--size=720x1280"});
    p.call_page("idle", false);
    p.tap("photoBtn");
    p.tap("pSnap");  // a toast and a flash cover the picture now
    EXPECT_EQ(p.toast(), "Photo saved to this device");
    const std::string first = text_or(p.call_page("last_photo_path"));
    p.tap("pSnap");
    const std::string second = text_or(p.call_page("last_photo_path"));

    EXPECT_EQ(first, folder / "photos/tuftwick-2024-02-05.png");
    EXPECT_EQ(second, folder / "photos/tuftwick-2024-02-05-2.png");
    const Image a = load_png(first), b = load_png(second);
    EXPECT_EQ(a.w, 677) << "the photo has the resolution of the screen";
    ASSERT_EQ(a.rgba.size(), b.rgba.size());
    int differ = 0;
    for (size_t i = 0; i < a.rgba.size() / 4; i++)
        differ += std::abs(a.rgba[i] - b.rgba[i]) > 40;  // ignores the Fip, which breathes
    EXPECT_LT(differ, 50);
}

TEST_F(Photos, ShowTheWholeFipInItsRoomAtFirst) {
    Photographer p;
    p.call_page("idle", false);
    for (const auto& [x, y] : {std::pair{0, 1}, {7, 7}, {3, 0}}) {
        p.call_page("set_layout", Json::array(), Json::array({x, y}));
        p.frames(40);  // until the Fip is at its new place
        p.tap("photoBtn");
        const Json view = p.control("den"), fip = p.call_page("fip_client");
        const double left = number_or_nan(view["x"]), right = left + number_or_nan(view["w"]), top = number_or_nan(view["y"]);
        const double fip_x = number_or_nan(fip[0]);
        EXPECT_TRUE(fip_x > left + 120 && fip_x < right - 120) << "the Fip must be visible as a whole, at column " << x;
        EXPECT_GT(number_or_nan(fip[1]), top + 100);
        EXPECT_LT(number_or_nan(fip[1]), top + 0.8 * number_or_nan(view["h"]));
        EXPECT_LE(number_or_nan(p.call_page("cell_to_client", -1, 0)[0]), left + 1)
            << "the picture ends half a cell beyond the side wall";
        EXPECT_GE(number_or_nan(p.call_page("cell_to_client", 8, 0)[0]), right - 1);
        p.tap("pDone");
    }
}

TEST_F(Photos, ReportThatTheyCouldNotBeSaved) {
    Photographer p;
    write_file(folder / "photos", "in the way");
    p.tap("photoBtn");
    p.tap("pSnap");
    EXPECT_EQ(p.toast(), "Couldn't save that one");
    EXPECT_EQ(p.call_page("h_photo_state")["shots"], 0);
    p.frames(60);
    EXPECT_EQ(p.call_page("h_photo_state")["bar"], true);
    std::filesystem::remove(folder / "photos");
    p.tap("pSnap");
    EXPECT_EQ(p.call_page("h_photo_state")["shots"], 1);
}

TEST_F(Photos, CanHaveStampsOnThem) {
    Photographer p;
    p.call_page("idle", false);
    p.tap("photoBtn");
    p.tap("pt-stamps");
    p.tap("ps-heart");
    for (int i = 0; i < 25; i++) p.touch(100 + 10 * i, 300);
    EXPECT_EQ(p.call_page("h_photo_state")["stamps"], 24) << "the first stamp is removed when there are too many";
    const Json before = p.control("den"), fip = p.call_page("fip_client");
    p.tap("pHide");
    p.frames(60);
    EXPECT_GT(number_or_nan(p.control("den")["h"]), number_or_nan(before["h"]) + 150)
        << "the picture uses the height of the hidden bar";
    p.touch(200, 400);
    p.frames(60);
    EXPECT_EQ(p.control("den"), before);
    EXPECT_NEAR(number_or_nan(p.call_page("fip_client")[1]), number_or_nan(fip[1]), 0.01)
        << "the view of the room hasn't changed";
    EXPECT_EQ(p.call_page("h_photo_state")["bar"], true);
    EXPECT_EQ(p.call_page("h_photo_state")["stamps"], 24) << "the tap showed the bar again and added no stamp";
    EXPECT_EQ(p.call_page("h_fip")["state"], "idle");
    p.tap("pDone");
    p.tap("photoBtn");
    EXPECT_EQ(p.call_page("h_photo_state")["stamps"], 0);
    EXPECT_EQ(p.call_page("h_photo_state")["stamp"], "");
}

TEST_F(Photos, OnlyChoosingAPoseInterruptsTheFip) {
    Photographer p;
    p.call_page("idle", false);
    p.tap("photoBtn");
    p.tap("pt-poses");
    p.tap("pp-loaf");
    p.call_page("use_directed", "toy_yarn");
    for (int i = 0; i < 300 && p.call_page("h_fip")["state"] != "use"; i++) p.frames(1);
    for (const char* id : {"pt-frames", "pt-stamps", "ps-heart", "pt-poses"}) {
        p.tap(id);
        EXPECT_EQ(p.call_page("h_fip")["state"], "use") << id;
    }
    p.tap("pp-loaf");
    EXPECT_EQ(p.call_page("h_fip")["state"], "idle") << "the pose was chosen again";
}

TEST_F(Photos, AndDocksCloseWithTheBackButton) {
    Photographer p;
    for (const char* id : {"photoBtn", "decoBtn", "careBtn", "shopBtn", "menuBtn"}) {
        p.tap(id);
        p.press_back_button();
        p.frames(40);  // until the dock is closed
        EXPECT_FALSE(p.app->has_ended()) << id;
        EXPECT_EQ(p.page_state()["mode"], "live") << id;
        EXPECT_EQ(p.call_page("h_photo_state")["on"], false);
        EXPECT_FALSE(p.sees("shopClose") || p.sees("menuClose")) << id;
    }
    p.press_back_button();
    EXPECT_TRUE(p.app->has_ended());
}

}  // namespace
}  // namespace tuft
