// The den's page: what taps and other touches do.
#include "app/player.h"

#include "base/random.h"
#include "rules/den/catalogue.h"
#include "support/full_save.h"

namespace tuft {
namespace {

// Looks at the Fip through the page's operations and waits for what it does. The inherited
// constructors let a test choose the window's size. Touches here don't run frames by themselves,
// so a test must let time pass before it checks their effect.
struct DenPlayer : Player {
    using Player::Player;

    // Returns the Fip as it is at this moment. The answer doesn't change with the game, so it must
    // be asked for again after each wait.
    Json fip() { return call_page("h_fip"); }
    void tap_at(Vec2 place) {
        // The finger stays down for three frames, so the game sees it come down and lift at
        // different times. With the frame after it, a tap takes four frames.
        touch("down", place);
        frames(3);
        touch("up", place);
        frames(1);
    }
    // Spreads two fingers in the middle of the view, which zooms in by this factor.
    void pinch(double factor) { ask({{"do", "pinch"}, {"x", 270}, {"y", 480}, {"factor", factor}}); }
    // Returns how far the need "food", "play" or "love" is satisfied, in %.
    double need(const char* name) { return number_or_nan(save()["care"][name]); }
    // Waits until the Fip is in a state and not in the air. Returns false if that takes longer than `seconds`.
    bool wait_for(std::string_view state, double seconds = 12) {
        // Looks ten times a second, as 6 frames are a tenth of a second: 12 seconds give up to 120
        // looks. The first look comes before any waiting, so a state that is already reached
        // returns at once. A state that lasts less than 6 frames can be missed.
        for (int i = 0; i < seconds * 10; i++) {
            if (const Json now = fip(); now["state"] == state && now["hop"] == false) return true;
            frames(6);
        }
        return false;
    }
};

using DenPageTest = GameTest;

TEST_F(DenPageTest, ATapOnTheFloorSendsTheFipThere) {
    DenPlayer p;
    p.tap_at(p.cell_place(1, 2));
    // The tap has run just one frame after the finger lifted, so this checks that the Fip sets off
    // at once.
    EXPECT_EQ(p.fip()["state"], "walk");
    ASSERT_TRUE(p.wait_for("idle"));
    EXPECT_EQ(p.fip()["x"], 1);
    EXPECT_EQ(p.fip()["y"], 2);
}

TEST_F(DenPageTest, ATapOnAToyMakesTheFipPlay) {
    DenPlayer p;
    const double play_before = p.need("play");
    p.tap_at(p.thing_place("toy_yarn"));
    ASSERT_TRUE(p.wait_for("use"));
    // This must be read while the Fip still uses the yarn. The need is compared only after the Fip
    // is idle again, when the whole play has been counted.
    EXPECT_EQ(p.fip()["act"], "bat");
    ASSERT_TRUE(p.wait_for("idle", 20));
    constexpr double PLAY_FOR_A_BALL = 15;
    EXPECT_NEAR(p.need("play"), play_before + PLAY_FOR_A_BALL, 0.1);
    EXPECT_EQ(p.save()["stats"]["uses"]["toy_yarn"], 1);
}

TEST_F(DenPageTest, ATapOnTheFipIsAPat) {
    DenPlayer p;
    const double love_before = p.need("love");
    p.tap_at(p.fip_place());
    EXPECT_EQ(p.fip()["kind"], "tap");
    constexpr double LOVE_FOR_A_PAT = 3;
    EXPECT_NEAR(p.need("love"), love_before + LOVE_FOR_A_PAT, 0.1);
}

TEST_F(DenPageTest, TheButtonToTheHouseWorksAgainAtOnce) {
    DenPlayer p;
    // The second visit is the real test: its press comes only 16 frames after the way back began.
    for (int visit = 0; visit < 2; visit++) {
        p.press("houseBtn");
        // The page changes some time after the press. The loop ends as soon as that happens, and
        // gives up after 1200 frames, or 20 seconds, so a button that does nothing fails the check
        // below instead of hanging the test.
        for (int i = 0; i < 200 && p.app->router.page == "den"; i++) p.frames(6);
        EXPECT_EQ(p.app->router.page, "house");
        p.frames(60);
        p.press_back_button();
        constexpr int UNTIL_DEN_BEGINS_TO_FADE_IN = 16;
        p.frames(UNTIL_DEN_BEGINS_TO_FADE_IN);  // The Fip is still at the door.
    }
}

TEST_F(DenPageTest, ATapOnABirdCountsAsATapOnTheWindow) {
    DenPlayer p;
    const Vec2 window = p.thing_place("window");
    const auto make_fip_watch_birds = [&] {
        // Fixes what the Fip will do at the window, and so must come before the tap that sends it
        // there.
        p.call_page("force_variant", "window", "sill");
        p.tap_at(window);
    };
    make_fip_watch_birds();
    ASSERT_TRUE(p.wait_for("use"));
    const auto wait_until_bird_is_at_window = [&] {
        // Goes on by single frames, for at most five seconds, so that the tap comes right after
        // the bird has appeared and before it can leave.
        for (int i = 0; i < 300 && p.call_page("h_birds") == 0; i++) p.frames(1);
        return p.call_page("h_birds") != 0;
    };
    ASSERT_TRUE(wait_until_bird_is_at_window());
    // This is the same point as in the first tap, but now a bird is there while the Fip is using
    // the window.
    p.tap_at(window);
    const Json times_fip_looked_puzzled = p.call_page("chirps");
    EXPECT_EQ(times_fip_looked_puzzled, 0) << "the Fip is only puzzled by taps that it can't follow";
    EXPECT_TRUE(p.wait_for("idle", 20));
}

TEST_F(DenPageTest, TheWheelAndAPinchZoomTheView) {
    DenPlayer p;
    p.ask({{"do", "wheel"}, {"x", 270}, {"y", 480}, {"by", 1}});
    // The wheel multiplies the zoom, which starts at 1, so one notch gives about 1.16.
    const double zoom_after_one_notch = std::exp(0.15);
    EXPECT_NEAR(number_or_nan(p.page_state()["zoom"]), zoom_after_one_notch, 1e-3);
    constexpr double MAX_ZOOM = 1.6;
    // Three times 1.16 would be almost 3.5, so the zoom must stop at its limit. It then equals the
    // limit exactly, and needs no tolerance.
    p.pinch(3);  // more than the maximum
    EXPECT_EQ(p.page_state()["zoom"], MAX_ZOOM);
}

TEST_F(DenPageTest, AFingerMovesTheViewWithoutTappingTheFloor) {
    DenPlayer p;
    p.pinch(3);  // a den that is shown as a whole can't be moved
    const Vec2 cell_before = p.cell_place(4, 4);
    const Vec2 start{270, 480}, movement{30, 40};
    // The finger comes down and moves without a frame in between. The two frames afterwards let
    // the view catch up before the cell is measured again.
    p.touch("down", start);
    p.touch("move", start + movement);
    p.frames(2);
    EXPECT_NEAR(p.cell_place(4, 4).x, cell_before.x + movement.x, 1e-6) << "the view must follow the finger";

    // A second finger comes down. Now both fingers pinch the view.
    constexpr int SECOND_FINGER = 1;
    const Vec2 second_start{200, 300}, second_end{100, 100};
    p.touch("down", second_start, SECOND_FINGER);
    p.touch("move", second_end, SECOND_FINGER);
    // The first finger lifts on the floor, which would be a tap if it had neither moved nor been
    // part of a pinch.
    p.touch("up", start + movement);
    p.touch("cancel", second_end, SECOND_FINGER);
    p.frames(1);
    EXPECT_EQ(p.fip()["state"], "idle") << "a pinch must not send the Fip anywhere";
}

TEST_F(DenPageTest, AfterAWhileTheViewFollowsTheFipAgain) {
    DenPlayer p;
    p.pinch(3);  // a den that is shown as a whole can't be moved
    p.call_page("look_at", 0, 0);
    // After 100 frames, less than two seconds, the view still rests at the corner. At 300 frames,
    // or five seconds, it must have left it, so the time it waits lies between the two
    // measurements.
    p.frames(100);
    const Vec2 corner_while_view_rests = p.cell_place(0, 0);
    p.frames(200);
    EXPECT_NE(p.cell_place(0, 0), corner_while_view_rests);
    constexpr double MIN_Y = 100, MAX_Y = 900;  // clearly inside the view, which is 960 units high
    EXPECT_GT(p.fip_place().y, MIN_Y);
    EXPECT_LT(p.fip_place().y, MAX_Y);
}

TEST_F(DenPageTest, AllRoomsFitIntoTheViewInAnyWindow) {
    // The save must be in its file before a player is created, because the game reads it when it
    // starts. The test needs a save in which the second room is open.
    write_file(save_file(), FULL_SAVE);
    for (const char* size : {"--size=360x640", "--size=1080x2400", "--size=1920x1080"}) {
        SCOPED_TRACE(size);
        DenPlayer p({size});
        constexpr int PRESSES_UNTIL_MIN_ZOOM = 9;
        for (int i = 0; i < PRESSES_UNTIL_MIN_ZOOM; i++) p.press("zoomOut");
        const Rect view = Player::rect(p.control("den"));
        // Cells count from 0 to 7 in both directions, and the last argument is the room. These two
        // cells are at opposite ends of the den.
        const Vec2 first_cell_of_first_room = p.cell_place(0, 0, 0), last_cell_of_last_room = p.cell_place(7, 7, 1);
        EXPECT_TRUE(view.contains(first_cell_of_first_room));
        EXPECT_TRUE(view.contains(last_cell_of_last_room));
    }
}

// Interrupts the Fip at random moments, while it goes to a thing or uses it.
TEST_F(DenPageTest, NoInterruptionLeavesTheFipStuck) {
    DenPlayer p;
    // The fixed seed gives the same rounds in each run, so a failure can be repeated. Another call
    // of random_below, or a change in the order of the calls, changes all rounds after it.
    Mulberry32 random{11};
    // The random number is at least 0 and below 1, so the result is from 0 to limit - 1: for a
    // limit of 8, 0.99 becomes 7.92 and then 7.
    const auto random_below = [&random](int limit) { return int(random() * limit); };
    const std::function<void()> INTERRUPTIONS[] = {
        [&] { p.tap_at(p.fip_place()); },
        [&] {
            // Both numbers are drawn before the call, x first. As arguments of one call they could
            // be drawn in either order, depending on the compiler, and the rounds would differ.
            const int x = random_below(8), y = random_below(8);
            p.tap_at(p.cell_place(x, y));
        },
        [&] {  // the system takes the finger away
            p.touch("down", p.fip_place());
            p.frames(5);
            p.touch("cancel", p.fip_place());
        },
        [&] {
            // Width and height are each from 300 to 1199, so the window can be tall, wide or
            // almost square.
            const int w = 300 + random_below(900), h = 300 + random_below(900);
            p.resize_window(w, h);
        },
        [&] {
            p.suspend();
            p.frames(30);
            p.resume();
        },
        [&] {
            p.lose_focus();
            p.frames(30);
            p.regain_focus();
        },
        [&] {  // two goals, one right after the other
            // The second tap comes while the Fip has just set off, so it has to give up one goal
            // for another.
            p.tap_at(p.cell_place(2, 7));
            p.tap_at(p.cell_place(5, 7));
        },
        [&] { p.call_page("self_act", "nap"); },
    };
    const std::string THINGS[] = {"bed_basket", "bowl_food", "box_cardboard", "post_scratch",
                                  "toy_yarn",   "rug_small", "window"};
    for (int round = 0; round < 40; round++) {
        const std::string& id = THINGS[random_below(int(std::size(THINGS)))];
        p.tap_at(p.thing_place(id));
        // Waits for up to 299 frames, almost five seconds, so the interruption can find the Fip on
        // its way, using the thing or done with it.
        p.frames(random_below(300));
        INTERRUPTIONS[random_below(int(std::size(INTERRUPTIONS)))]();
        SCOPED_TRACE(testing::Message() << "round " << round << " with " << id);
        // A Fip that is stuck would spoil all later rounds, so the test stops at the first one and
        // prints its state.
        ASSERT_TRUE(p.wait_for("idle", 40)) << json_text(p.fip());
        // Drawing a frame runs the drawing code too, in whatever state and window size the round
        // has left.
        p.draw_frames(1);
    }
    // The rounds may have left a window of any size, so the last check starts from a known one.
    p.resize_window(540, 960);
    p.frames(2);
    p.tap_at(p.cell_place(2, 7));
    EXPECT_EQ(p.fip()["state"], "walk") << "the Fip must still obey";
}

// The second tap must not press what the first tap has opened in its place.
TEST_F(DenPageTest, TheSecondTapOfADoubleTapHasNoEffect) {
    struct Case {
        std::initializer_list<const char*> pressed_before;
        const char* double_tapped;
        const char* visible_after;
    };
    const Case CASES[] = {
        {{}, "shopBtn", "shopClose"},
        {{}, "wishBtn", "todayClose"},
        {{}, "menuBtn", "menuClose"},
        {{"decoBtn"}, "doneBtn", "houseBtn"},
        {{"photoBtn"}, "pDone", "houseBtn"},
        {{"decoBtn"}, "looksBtn", "looksBack"},
    };
    // The window is once tall and once wide, because the buttons lie in different places in each,
    // and so do the things that open over them.
    for (const char* size : {"--size=412x915", "--size=1024x768"})
        for (const Case& c : CASES) {
            SCOPED_TRACE(std::string(c.double_tapped) + " " + size);
            DenPlayer p({size});
            // The player has enough biscuits and stars to buy anything. A wrong press in the shop would cost biscuits.
            Save& save = p.app->store.get_save();
            save.biscuits = 1000;
            for (int level = 0; level < 20; level++) save.stars[std::to_string(level)] = 3;
            p.frames(60);
            for (const char* id : c.pressed_before) {
                p.press(id);
                p.frames(40);
            }
            // The place is taken before the first tap, as the button may be gone afterwards. The
            // second tap lands 5 units away, like that of a real finger.
            const Vec2 button = p.middle_of(c.double_tapped), almost_same_place = button + Vec2{4, 3};
            p.tap_at(button);
            p.frames(14);  // a quarter of a second
            p.tap_at(almost_same_place);
            // Gives anything that the second tap might have opened or closed the time to show.
            p.frames(40);
            EXPECT_TRUE(p.sees(c.visible_after));
            // Some cases end with the button to the house in view. If the second tap pressed it,
            // the page would change.
            EXPECT_EQ(p.app->router.page, "den");
            EXPECT_EQ(save.biscuits, 1000) << "the second tap must buy nothing";
        }
}

// ---- operations for programs that drive the game ----

TEST_F(DenPageTest, AProgramCanFurnishARoom) {
    DenPlayer p;
    p.keep_fip_still();
    const Json yarn = {{"id", "toy_yarn"}, {"x", 3}, {"y", 2}};
    const Json bed_that_is_partly_outside = {{"id", "bed_basket"}, {"x", 7}, {"y", 7}};
    const Json unknown_thing = {{"id", "sofa"}, {"x", 1}, {"y", 1}};
    const Json not_a_thing = 7;
    const Json fip_cell = Json::array({5, 5});
    // Only the first of the four entries is valid, and the others must be left out without
    // spoiling it. The bed starts in the last cell and would reach beyond it. The second argument
    // puts the Fip into cell (5, 5).
    p.call_page("set_layout", Json::array({yarn, bed_that_is_partly_outside, unknown_thing, not_a_thing}), fip_cell);
    EXPECT_EQ(p.call_page("h_room")["items"].size(), 1u) << "the room must contain only the yarn, which is valid";
    EXPECT_EQ(p.fip()["x"], 5);
    constexpr int MINUTE = 60 * 60;  // frames
    p.frames(MINUTE);
    EXPECT_EQ(p.fip()["x"], 5) << "the Fip must stay, because the program doesn't let it begin anything on its own";
}

TEST_F(DenPageTest, AProgramCanChooseHowTheFipPlays) {
    DenPlayer p;
    p.keep_fip_still();
    // The variant is set for "ball", not for the yarn's own id, and must be set before the Fip is
    // sent to the yarn.
    p.call_page("force_variant", "ball", "bat_chase");
    EXPECT_EQ(p.call_page("use_directed", "toy_yarn"), true);
    ASSERT_TRUE(p.wait_for("use"));
    // This is read while the Fip is still using the yarn.
    EXPECT_EQ(p.call_page("h_act")["variant"], "bat_chase");
}

TEST_F(DenPageTest, OperationsSurviveWrongArguments) {
    DenPlayer p;
    p.call_page("eng_set_wishes", Json::array({"toy", "nobody's wish"}));
    EXPECT_EQ(p.save()["wishes"]["ids"], Json::array({"toy"})) << "unknown wishes must be left out";

    const Json WRONG[] = {
        nullptr, -3, 1e300, "", "toy_yarn", Json::array(), Json::object(),
        Json::array({{{"id", "toy_yarn"}, {"x", -5}, {"y", 1e9}}}), Json::array({1, 2}), Json::array({1e300, -1e300})};
    const char* const OPERATIONS[] = {
        "cell_to_client", "item_to_client", "look_at", "time_scale", "set_now", "idle", "use_directed", "self_use",
        "self_act", "force_variant", "meet_fip", "eng_set_wishes", "h_room", "h_fx", "set_layout"};
    for (const char* operation : OPERATIONS)
        for (size_t i = 0; i < std::size(WRONG); i++) {
            // Mixes two wrong values in one call. With the ten values here, number 8 is paired
            // with number (8 + 3) % 10 = 1, which gives the arguments [1, 2], -3 and [1, 2].
            const Json& another = WRONG[(i + 3) % std::size(WRONG)];
            const Json arguments = Json::array({WRONG[i], another, WRONG[i]});
            // The answer isn't checked, since an operation may refuse such arguments. What counts
            // is that the game goes on. The same player takes all 150 calls, so their effects add
            // up, and the frame after each call lets a bad value do its work at once.
            p.answer({{"do", "call"}, {"on", "page"}, {"op", operation}, {"args", arguments}});
            p.frames(1);
        }
    // Draws the den with everything that the calls have left behind.
    p.draw_frames(10);
}

}  // namespace
}  // namespace tuft
