// Taking photos of the den.
#include "app/player.h"
#include "rules/grid.h"

namespace tuft {
namespace {

// Buttons of the photo mode
constexpr const char *FRAMES_TAB = "pt-frames", *STAMPS_TAB = "pt-stamps", *POSES_TAB = "pt-poses";
constexpr const char *HEART_STAMP = "ps-heart", *LOAF_POSE = "pp-loaf";

// Adds the steps that the photo tests share to Player. Its press() hides the one of Player, so the
// tests press buttons by their id through a call to the page.
struct Photographer : Player {
    // The 200 frames pass before the test's first step, so they count in no wait or comparison of
    // a test.
    explicit Photographer(std::initializer_list<const char*> options = {}) : Player(options) { frames(200); }

    void press(const char* id) {
        // The page must answer true. A refused press is reported with the id of the button, but
        // the test goes on, so later failures may only follow from this one.
        EXPECT_EQ(call_page("press", id), true) << id;
        frames(5);
    }
    void tap_at(Vec2 at) {
        // Frames pass between "down" and "up", so the page gets the two phases of the tap in
        // different frames.
        for (const char* phase : {"down", "up"}) {
            touch(phase, at);
            frames(3);
        }
    }
    void take_photo() { press("pSnap"); }
    // Opens the photo mode, and selects a stamp. From now on, each tap on the picture adds one.
    void begin_stamping() {
        keep_fip_still();
        press("photoBtn");
        press(STAMPS_TAB);
        press(HEART_STAMP);
    }
    // Returns the settings of the photo mode. "shots" is the number of photos, "bar" whether the bar with buttons is
    // visible.
    Json photo_state() { return call_page("h_photo_state"); }
    Json fip_state() { return call_page("h_fip")["state"]; }
    std::string message() { return text_or(page_state()["toast"]); }
};

using Photos = GameTest;

TEST_F(Photos, ContainOnlyThePictureAndNoControls) {
    // The window is 720 pixels wide and shows 540 units, which makes 4/3 pixels per unit. The
    // photo is then 508 * 4/3 = 677.3 pixels wide, cut to 677.
    constexpr double PIXELS_PER_UNIT = 720 / 540.0, PHOTO_WIDTH = 508;  // units
    Photographer p({"--size=720x1280"});
    p.keep_fip_still();
    p.press("photoBtn");
    p.take_photo();
    const std::string first = text_or(p.call_page("last_photo_path"));
    EXPECT_EQ(p.message(), "Photo saved to this device") << "this message must be visible while the next photo is taken";
    p.take_photo();
    const std::string second = text_or(p.call_page("last_photo_path"));

    // Both photos are taken on the same day, so the second one needs the suffix "-2" to leave the
    // first file in place.
    EXPECT_EQ(first, folder / "photos/tuftwick-2024-02-05.png");
    EXPECT_EQ(second, folder / "photos/tuftwick-2024-02-05-2.png");
    // The first photo was taken before its own message appeared, the second one while that message
    // was on the screen. If the message got into photos, the two would differ.
    const Image before_message = load_png(first), during_message = load_png(second);
    const Rect den = Player::rect(p.control("den"));
    EXPECT_EQ(before_message.w, int(PHOTO_WIDTH * PIXELS_PER_UNIT)) << "a photo must have the screen's resolution";
    // The loop below reads both images at the same coordinates, within the size of the first one.
    // It must not run if the second has fewer pixels.
    ASSERT_EQ(before_message.rgba.size(), during_message.rgba.size());

    // Compare the photos, except around the Fip: it breathes, and a heart floats above it.
    const Vec2 fip = (p.fip_place() - Vec2{den.x, den.y}) * PIXELS_PER_UNIT;
    // In pixels, like x, y and the place of the Fip in the photo: 200 units are about 267 pixels.
    const double ignored_radius = 200 * PIXELS_PER_UNIT;
    constexpr int VISIBLE_DIFFERENCE = 40;  // in one colour channel, of 255
    int differing_pixels = 0;
    for (int y = 0; y < before_message.h; y++)
        for (int x = 0; x < before_message.w; x++) {
            if (distance({double(x), double(y)}, fip) < ignored_radius) continue;
            const uint8_t *a = before_message.at(x, y), *b = during_message.at(x, y);
            // The channel that differs most decides. Alpha is not compared.
            const int difference = std::max({std::abs(a[0] - b[0]), std::abs(a[1] - b[1]), std::abs(a[2] - b[2])});
            if (difference > VISIBLE_DIFFERENCE) differing_pixels++;
        }
    EXPECT_LT(differing_pixels, 50);
}

TEST_F(Photos, ShowTheWholeFipInItsRoomAtFirst) {
    Photographer p;
    p.keep_fip_still();
    constexpr Cell LEFT_CORNER = {0, 1}, FRONT_CORNER = {7, 7}, BACK_WALL = {3, 0};
    for (const Cell fip_cell : {LEFT_CORNER, FRONT_CORNER, BACK_WALL}) {
        SCOPED_TRACE(testing::Message() << "column " << fip_cell.x << ", row " << fip_cell.y);
        // Without things in the room, the rounds differ only in the cell of the Fip.
        const Json no_things = Json::array();
        p.call_page("set_layout", no_things, json_pair(fip_cell));
        p.frames(40);  // until the Fip is at its new place
        p.press("photoBtn");
        const Rect view = Player::rect(p.control("den"));
        const Vec2 fip = p.fip_place();
        constexpr double SPACE_BESIDE_FIP = 120, SPACE_ABOVE_FIP = 100;
        EXPECT_TRUE(fip.x > view.x + SPACE_BESIDE_FIP && fip.x < view.right() - SPACE_BESIDE_FIP)
            << "the Fip must be visible as a whole";
        EXPECT_GT(fip.y, view.y + SPACE_ABOVE_FIP);
        // The Fip must stand in the upper 80% of the picture. If the picture were 500 units high,
        // that would be less than 400 below its top edge.
        EXPECT_LT(fip.y, view.y + 0.8 * view.h);

        // The room has the columns 0 to 7. The picture may end half a cell beyond them, but not further away.
        const Vec2 cell_beyond_left_wall = p.cell_place(-1, 0), cell_beyond_right_wall = p.cell_place(8, 0);
        // The place of a cell in column -1 is half a cell outside the room. It may be at the edge
        // of the picture or hidden beyond it, with a tolerance of one unit.
        EXPECT_LE(cell_beyond_left_wall.x, view.x + 1);
        EXPECT_GE(cell_beyond_right_wall.x, view.right() - 1);
        // The next round must open the photo mode anew, because the test is about the view that it
        // opens with.
        p.press("pDone");
    }
}

TEST_F(Photos, ReportThatTheyCouldNotBeSaved) {
    Photographer p;
    // A file that has the name of the folder makes saving fail, until it is removed below.
    write_file(folder / "photos", "a file where the game needs its folder for photos");
    p.press("photoBtn");
    p.take_photo();
    EXPECT_EQ(p.message(), "Couldn't save that one");
    EXPECT_EQ(p.photo_state()["shots"], 0);
    p.frames(60);
    // A failed photo must not leave the bar hidden, and the next one must succeed without opening
    // the photo mode again.
    EXPECT_EQ(p.photo_state()["bar"], true);
    std::filesystem::remove(folder / "photos");
    p.take_photo();
    EXPECT_EQ(p.photo_state()["shots"], 1);
}

TEST_F(Photos, HaveAtMost24Stamps) {
    constexpr int MAX_STAMPS = 24;
    Photographer p;
    p.begin_stamping();
    // One tap more than the limit: 25 taps, from x = 100 to x = 340. Without the limit, the page
    // would count 25 stamps.
    for (int stamp = 0; stamp < MAX_STAMPS + 1; stamp++) {
        const Vec2 on_picture{100.0 + 10 * stamp, 300};
        p.tap_at(on_picture);
    }
    EXPECT_EQ(p.photo_state()["stamps"], MAX_STAMPS) << "the first stamp is removed when there are too many";
}

TEST_F(Photos, ThePictureIsHigherWhileTheBarWithButtonsIsHidden) {
    constexpr double MIN_HEIGHT_OF_BAR = 150;
    Photographer p;
    p.press("photoBtn");
    const double height_above_bar = Player::rect(p.control("den")).h;
    p.press("pHide");
    p.frames(60);
    EXPECT_GT(Player::rect(p.control("den")).h, height_above_bar + MIN_HEIGHT_OF_BAR);
}

TEST_F(Photos, ATapOnThePictureShowsTheHiddenBarAgainAndAddsNoStamp) {
    Photographer p;
    p.begin_stamping();
    const Vec2 on_picture{200, 400};
    p.tap_at(on_picture);
    EXPECT_EQ(p.photo_state()["stamps"], 1);

    // The whole description of the picture is kept, so the comparison at the end notices a change
    // in any part of it.
    const Json picture_before = p.control("den");
    const Vec2 fip_before = p.fip_place();
    p.press("pHide");
    p.frames(60);
    // The heart is still selected, and the same tap added a stamp before. Only the hidden bar
    // makes the difference now.
    p.tap_at(on_picture);
    p.frames(60);
    EXPECT_EQ(p.photo_state()["bar"], true);
    EXPECT_EQ(p.photo_state()["stamps"], 1);
    EXPECT_EQ(p.control("den"), picture_before);
    EXPECT_NEAR(p.fip_place().y, fip_before.y, 0.01) << "the view of the room must be as before";
    EXPECT_EQ(p.fip_state(), "idle") << "the tap must not send the Fip anywhere";
}

TEST_F(Photos, HaveNoStampsWhenThePhotoModeOpensAgain) {
    Photographer p;
    p.begin_stamping();
    const Vec2 on_picture{200, 400};
    p.tap_at(on_picture);
    p.press("pDone");
    p.press("photoBtn");
    EXPECT_EQ(p.photo_state()["stamps"], 0);
    EXPECT_EQ(p.photo_state()["stamp"], "") << "no stamp must be selected";
}

TEST_F(Photos, OnlyChoosingAPoseInterruptsTheFip) {
    Photographer p;
    p.keep_fip_still();
    p.press("photoBtn");
    p.press(POSES_TAB);
    // Makes this the current pose, so that the last press of the test chooses the same one again.
    p.press(LOAF_POSE);
    const auto make_fip_play = [&] {
        p.call_page("use_directed", "toy_yarn");
        // Gives up after 300 frames. If the Fip doesn't play by then, the checks in the loop below
        // fail.
        for (int i = 0; i < 300 && p.fip_state() != "use"; i++) p.frames(1);
    };
    make_fip_play();
    for (const char* id : {FRAMES_TAB, STAMPS_TAB, HEART_STAMP, POSES_TAB}) {
        p.press(id);
        EXPECT_EQ(p.fip_state(), "use") << id;
    }
    p.press(LOAF_POSE);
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
    // No dock is open after the loop, so now the same button ends the game.
    p.press_back_button();
    EXPECT_TRUE(p.app->has_ended());
}

}  // namespace
}  // namespace tuft
