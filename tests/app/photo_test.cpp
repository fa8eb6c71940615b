// Taking photos of the den.
#include "app/player.h"
#include "rules/grid.h"

namespace tuft {
namespace {

struct Photographer : Player {
    explicit Photographer(std::initializer_list<const char*> options = {}) : Player(options) { frames(200); }

    void press(const char* id) {
        EXPECT_EQ(call_page("press", id), true) << id;
        frames(5);
    }
    void tap_at(Vec2 at) {
        for (const char* phase : {"down", "up"}) {
            touch(phase, at);
            frames(3);
        }
    }
    void take_photo() { press("pSnap"); }
    // Returns the settings of the photo mode. "shots" is the number of photos, "bar" whether the bar with buttons is
    // visible.
    Json photo_state() { return call_page("h_photo_state"); }
    Json fip_state() { return call_page("h_fip")["state"]; }
    std::string message() { return text_or(page_state()["toast"]); }
};

using Photos = GameTest;

TEST_F(Photos, ContainOnlyThePictureAndNoControls) {
    Photographer p({"--size=720x1280"});
    p.call_page("idle", false);
    p.press("photoBtn");
    p.take_photo();  // a message and a flash cover the screen now
    EXPECT_EQ(p.message(), "Photo saved to this device");
    const std::string first = text_or(p.call_page("last_photo_path"));
    p.take_photo();
    const std::string second = text_or(p.call_page("last_photo_path"));

    EXPECT_EQ(first, folder / "photos/tuftwick-2024-02-05.png");
    EXPECT_EQ(second, folder / "photos/tuftwick-2024-02-05-2.png");
    // The message was visible on the screen when the second photo was taken.
    const Image without_message = load_png(first), with_message = load_png(second);
    EXPECT_EQ(without_message.w, 677) << "the photo has the resolution of the screen";
    ASSERT_EQ(without_message.rgba.size(), with_message.rgba.size());

    // Compare the pictures, except around the Fip: it breathes, and a heart floats above it.
    const Rect den = Player::rect(p.control("den"));
    const double pixels_per_unit = without_message.w / den.w;
    const Vec2 fip = (p.fip_place() - Vec2{den.x, den.y}) * pixels_per_unit;
    const double ignored_radius = 200 * pixels_per_unit;
    constexpr int VISIBLE_DIFFERENCE = 40;  // in one colour channel, of 255
    int differing_pixels = 0;
    for (int y = 0; y < without_message.h; y++)
        for (int x = 0; x < without_message.w; x++) {
            if (distance({double(x), double(y)}, fip) < ignored_radius) continue;
            const uint8_t *a = without_message.at(x, y), *b = with_message.at(x, y);
            const int difference = std::max({std::abs(a[0] - b[0]), std::abs(a[1] - b[1]), std::abs(a[2] - b[2])});
            if (difference > VISIBLE_DIFFERENCE) differing_pixels++;
        }
    EXPECT_LT(differing_pixels, 50);
}

TEST_F(Photos, ShowTheWholeFipInItsRoomAtFirst) {
    Photographer p;
    p.call_page("idle", false);
    constexpr Cell LEFT_CORNER = {0, 1}, FRONT_CORNER = {7, 7}, BACK_WALL = {3, 0};
    for (const Cell fip_cell : {LEFT_CORNER, FRONT_CORNER, BACK_WALL}) {
        SCOPED_TRACE(testing::Message() << "column " << fip_cell.x << ", row " << fip_cell.y);
        const Json no_things = Json::array();
        p.call_page("set_layout", no_things, json_pair(fip_cell));
        p.frames(40);  // until the Fip is at its new place
        p.press("photoBtn");
        const Rect view = Player::rect(p.control("den"));
        const Vec2 fip = p.fip_place();
        EXPECT_TRUE(fip.x > view.x + 120 && fip.x < view.right() - 120) << "the Fip must be visible as a whole";
        EXPECT_GT(fip.y, view.y + 100);
        EXPECT_LT(fip.y, view.y + 0.8 * view.h);

        const Vec2 beyond_left_wall = p.cell_place(-1, 0), beyond_right_wall = p.cell_place(8, 0);
        EXPECT_LE(beyond_left_wall.x, view.x + 1) << "the picture may end half a cell beyond the side wall";
        EXPECT_GE(beyond_right_wall.x, view.right() - 1);
        p.press("pDone");
    }
}

TEST_F(Photos, ReportThatTheyCouldNotBeSaved) {
    Photographer p;
    write_file(folder / "photos", "in the way of the folder for photos");
    p.press("photoBtn");
    p.take_photo();
    EXPECT_EQ(p.message(), "Couldn't save that one");
    EXPECT_EQ(p.photo_state()["shots"], 0);
    p.frames(60);
    EXPECT_EQ(p.photo_state()["bar"], true);
    std::filesystem::remove(folder / "photos");
    p.take_photo();
    EXPECT_EQ(p.photo_state()["shots"], 1);
}

TEST_F(Photos, CanHaveStampsOnThem) {
    Photographer p;
    p.call_page("idle", false);
    p.press("photoBtn");
    p.press("pt-stamps");
    p.press("ps-heart");
    constexpr int MAX_STAMPS = 24;
    for (int stamp = 0; stamp < MAX_STAMPS + 1; stamp++) p.tap_at({100.0 + 10 * stamp, 300});
    EXPECT_EQ(p.photo_state()["stamps"], MAX_STAMPS) << "the first stamp is removed when there are too many";

    // Hide the bar, and show it again by a tap on the picture.
    const Json den_with_bar = p.control("den");
    const Vec2 fip_with_bar = p.fip_place();
    p.press("pHide");
    p.frames(60);
    EXPECT_GT(Player::rect(p.control("den")).h, Player::rect(den_with_bar).h + 150)
        << "the picture uses the height of the hidden bar";
    p.tap_at({200, 400});
    p.frames(60);
    EXPECT_EQ(p.control("den"), den_with_bar);
    EXPECT_NEAR(p.fip_place().y, fip_with_bar.y, 0.01) << "the view of the room hasn't changed";
    EXPECT_EQ(p.photo_state()["bar"], true);
    EXPECT_EQ(p.photo_state()["stamps"], MAX_STAMPS) << "the tap showed the bar again and added no stamp";
    EXPECT_EQ(p.fip_state(), "idle");

    p.press("pDone");
    p.press("photoBtn");
    EXPECT_EQ(p.photo_state()["stamps"], 0);
    EXPECT_EQ(p.photo_state()["stamp"], "");
}

TEST_F(Photos, OnlyChoosingAPoseInterruptsTheFip) {
    Photographer p;
    p.call_page("idle", false);
    p.press("photoBtn");
    p.press("pt-poses");
    p.press("pp-loaf");
    p.call_page("use_directed", "toy_yarn");
    for (int i = 0; i < 300 && p.fip_state() != "use"; i++) p.frames(1);
    for (const char* id : {"pt-frames", "pt-stamps", "ps-heart", "pt-poses"}) {
        p.press(id);
        EXPECT_EQ(p.fip_state(), "use") << id;
    }
    p.press("pp-loaf");
    EXPECT_EQ(p.fip_state(), "idle") << "choosing a pose must interrupt the Fip, even if it is the same pose again";
}

TEST_F(Photos, TheBackButtonClosesThePhotoModeAndOtherDocks) {
    Photographer p;
    for (const char* id : {"photoBtn", "decoBtn", "careBtn", "shopBtn", "menuBtn"}) {
        p.press(id);
        p.press_back_button();
        p.frames(40);  // until the dock is closed
        EXPECT_FALSE(p.app->has_ended()) << id;
        EXPECT_EQ(p.page_state()["mode"], "live") << id;
        EXPECT_EQ(p.photo_state()["on"], false);
        EXPECT_FALSE(p.sees("shopClose") || p.sees("menuClose")) << id;
    }
    p.press_back_button();
    EXPECT_TRUE(p.app->has_ended());
}

}  // namespace
}  // namespace tuft
