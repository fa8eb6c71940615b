// Tests of touches, mouse events and keys.
#include "ui/pan_zoom_gestures.h"
#include "ui/support.h"

namespace tuft {
namespace {

// A page with buttons. `presses` is how often any of them was pressed.
struct Buttons : Hand {
    // The callbacks only ever add to this, so a test with several cases sets it back to 0 itself.
    int presses = 0;

    // Adds a button to the page. It can be pressed from the next frame on.
    Button& add_button(const Rect& box, std::string text = {}) {
        // The callback keeps a pointer to this fixture, so the fixture must stay where it is for
        // as long as the button exists.
        auto& button = page->add<Button>(std::move(text), [this] { presses++; });
        button.place_at(box);
        return button;
    }
};

// A control that records the touches and keys it receives.
struct Recorder : Control {
    std::vector<Touch> touches;
    std::vector<std::string> keys;
    // Both handlers return this. With false, the control still records the input but reports it as
    // unused, so that the view can offer it to another control.
    bool uses_input = true;
    bool touch(const Touch& t) override {
        touches.push_back(t);
        return uses_input;
    }
    bool key(const KeyEvent& e) override {
        keys.push_back(e.key);
        return uses_input;
    }
};

// A world that is larger than the view, like the den and the house. One finger pans it, and two fingers zoom.
struct World : Control {
    Camera camera;
    int taps = 0;
    // Must stay below `camera`: members are built in the order of their declaration, and the
    // gestures work on that camera. Tests read `camera` to see what the gestures did to it.
    PanZoomGestures gestures{camera, [this](Vec2) { taps++; }};

    World() {
        // At zoom 1 the world is 1460 units wider and 1040 units higher than the view, which
        // leaves room to pan in both directions.
        camera.set_limits({.view_size = {540, 960}, .world = {0, 0, 2000, 2000}, .min_zoom = 0.5, .max_zoom = 2});
    }
    bool touch(const Touch& t) override { return gestures.touch(t); }
};

// ---- buttons ----

TEST(Touch, AButtonActsWhenTheFingerLiftsOverIt) {
    Buttons hand;
    Button& button = hand.add_button({100, 100, 100, 50});
    hand.frame();
    // The button covers x from 100 to 200 and y from 100 to 150. The second point is therefore
    // still on it, and the third is 100 units beyond its right edge.
    const Vec2 on_button{150, 120}, elsewhere_on_button{160, 130}, next_to_button{300, 120};
    hand.down(on_button);
    EXPECT_TRUE(button.pressed());
    EXPECT_EQ(hand.presses, 0);
    hand.up(elsewhere_on_button);
    EXPECT_EQ(hand.presses, 1);

    hand.presses = 0;
    hand.down(on_button);
    hand.move(next_to_button);
    hand.move(on_button);
    hand.up(on_button);
    EXPECT_EQ(hand.presses, 1) << "the finger left the button, but came back before it lifted";
}

TEST(Touch, AButtonDoesNothingWithoutACompleteTap) {
    Buttons hand;
    Button& button = hand.add_button({100, 100, 100, 50});
    hand.frame();
    const Vec2 on_button{150, 120}, next_to_button{300, 120};
    struct Case {
        const char* what_happens;
        std::function<void()> act;
    };
    // All cases run on the same page, one after the other. A case that disables or hides the
    // button must undo that at its end, or the later cases would pass without testing anything.
    const Case cases[] = {
        {"the finger lifts next to the button",
         [&] {
             hand.down(on_button);
             hand.move(next_to_button);
             // The button must stop looking pressed as soon as the finger leaves it, not only when
             // the finger lifts.
             EXPECT_FALSE(button.pressed());
             hand.up(next_to_button);
         }},
        {"the finger comes down next to the button",
         [&] {
             hand.down({10, 10});
             hand.move(on_button);
             hand.up(on_button);
         }},
        {"the touch is cancelled",
         [&] {
             hand.down(on_button);
             // A cancelled touch ends here. No `up` follows it, and the button must be released
             // all the same.
             hand.touch(TouchEvent::cancel, on_button);
         }},
        {"the button is disabled under the finger",
         [&] {
             hand.down(on_button);
             button.set_enabled(false);
             hand.up(on_button);
             // The lift above belongs to a touch that began while the button was enabled. This tap
             // begins while it is disabled, and must not press it either.
             hand.tap(button);
             button.set_enabled(true);
         }},
        {"the button is hidden under the finger",
         [&] {
             hand.down(on_button);
             button.set_visible(false);
             hand.up(on_button);
             button.set_visible(true);
             // Lets the page be laid out with the visible button again before the next case
             // touches it.
             hand.frame();
         }},
        {"cancel_press is called",
         [&] {
             hand.down(on_button);
             button.cancel_press();
             hand.up(on_button);
         }},
        {"the game loses the focus",
         [&] {
             hand.down(on_button);
             hand.root_view.handle(FocusEvent{.has_focus = false});
             // The lift can still arrive after the focus is gone. It must not complete the press
             // that began before.
             hand.up(on_button);
         }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what_happens);
        hand.presses = 0;
        c.act();
        EXPECT_EQ(hand.presses, 0);
        EXPECT_FALSE(button.pressed());
    }
}

TEST(Touch, ASwipeAlongAWideButtonDoesNotPressIt) {
    Buttons hand;
    Button& wide_button = hand.add_button({100, 300, 300, 50});
    hand.frame();
    // Both ends are on the button, which reaches from x = 100 to x = 400. So it is the distance of
    // 100 units that ends the press, not leaving the box. A mouse may move this far, as a test
    // further down shows.
    const Vec2 swipe_start{120, 320}, swipe_end{220, 320};
    hand.down(swipe_start);
    hand.move(swipe_end);
    EXPECT_FALSE(wide_button.pressed());
    hand.up(swipe_end);
    EXPECT_EQ(hand.presses, 0);
}

TEST(Touch, ANarrowButtonCanAlsoBePressedSlightlyBesideIt) {
    Buttons hand;
    const Rect box{100, 100, 20, 60};
    Button& button = hand.add_button(box);
    hand.frame();
    // The area that can be touched is 44 units wide, so it reaches 12 units beyond the box on both sides.
    static_assert(Button::MIN_TOUCH_SIZE == 44);
    const Vec2 centre = box.centre();
    struct Case {
        const char* where;
        Vec2 at;
        int presses;
    };
    // The width of 20 is filled up to 44, which adds (44 - 20) / 2 = 12 units on each side: 11
    // units away still hits, 13 doesn't. The height of 60 is already more than 44, so nothing is
    // added above and below, and 1 unit is too far there.
    const Case cases[] = {
        {"on the button", centre, 1},
        {"11 units left of it", {box.x - 11, centre.y}, 1},
        {"11 units right of it", {box.right() + 11, centre.y}, 1},
        {"13 units left of it", {box.x - 13, centre.y}, 0},
        {"13 units right of it", {box.right() + 13, centre.y}, 0},
        {"just above it", {centre.x, box.y - 1}, 0},
        {"just below it", {centre.x, box.bottom() + 1}, 0},
    };
    for (const Case& c : cases) {
        hand.presses = 0;
        hand.tap(c.at);
        EXPECT_EQ(hand.presses, c.presses) << c.where;
    }
    // Only the area for touches grows. The size that the layout works with stays as it was.
    EXPECT_EQ(button.size(), Vec2(20, 60));
}

TEST(Touch, TwoFingersPressTwoButtonsButNotOneButtonTwice) {
    Buttons hand;
    hand.add_button({0, 0, 100, 50});
    hand.add_button({200, 0, 100, 50});
    hand.frame();
    const Vec2 on_first{50, 20}, also_on_first{60, 20}, on_second{250, 20};
    hand.down(on_first, 0);
    hand.down(on_second, 1);
    // This finger lands on a button that finger 0 is holding. Neither its `down` nor its `up` may
    // count, and it must not end the press of finger 0, which is counted later when that finger
    // lifts.
    hand.down(also_on_first, 2);
    hand.up(also_on_first, 2);
    EXPECT_EQ(hand.presses, 0) << "finger 0 still holds this button";
    hand.up(on_second, 1);
    hand.up(on_first, 0);
    EXPECT_EQ(hand.presses, 2);
}

TEST(Touch, AButtonMayRemoveItselfItsParentOrThePage) {
    enum class Removed { button, parent, page };
    for (const Removed removed : {Removed::button, Removed::parent, Removed::page}) {
        Hand hand;
        auto& parent = hand.page->add<Column>();
        parent.add<Button>("above");
        auto& button = parent.add<Button>("remove");
        // After the button is destroyed, the reference `button` must not be used any more. This
        // one can still be asked whether the button exists.
        const WeakRef<Button> remaining_button(button);
        button.set_min_size(100, 50);
        // The button owns this function. If removing the button destroyed it at once, the function
        // would be destroyed while it is still running, together with the references that it has
        // captured. That is why removal only takes effect at the end of the frame.
        button.on_press = [&, removed] {
            switch (removed) {
                case Removed::button: button.remove(); break;
                case Removed::parent: parent.remove(); break;
                // `hand.page` is only set when the hand is made, so it still points to the old
                // page after this. The rest of this round must not use it.
                case Removed::page: hand.root_view.show_page(std::make_unique<Control>()); break;
            }
            EXPECT_TRUE(remaining_button) << "the button must exist until the end of the frame";
        };
        hand.frame();
        hand.tap(button);
        hand.frame();
        EXPECT_FALSE(remaining_button) << "case " << int(removed);
        const Vec2 where_the_button_was{50, 60};
        hand.tap(where_the_button_was);  // must not crash
        hand.frame();
    }
}

// ---- thumbs that hold the phone ----

// A finger that has stayed at nearly the same place for 1.5 seconds counts as a thumb that only holds the phone, once
// another finger touches the screen.
constexpr int FRAMES_UNTIL_RESTING = 100;  // a little more than 1.5 seconds

TEST(Touch, AFingerThatRestsForLongPressesNothing) {
    Buttons hand;
    Button& button = hand.add_button({0, 100, 100, 50});
    hand.frame();
    // The loop below counts frames from 0, so -1 is a frame that it never reaches.
    constexpr int NEVER = -1;
    struct Case {
        const char* name;
        int frames_held;  // 60 frames are a second
        int frame_of_other_tap;
        int presses;
    };
    // The two pairs enclose two different limits. With a tap by another finger, 80 frames (1.33
    // seconds) still press the button and 100 frames (1.67 seconds) don't. Without one, the limit
    // lies between 170 and 190 frames. The other tap comes after 41 frames, so the thumb isn't
    // resting yet at that moment. The press must be dropped later all the same.
    const Case cases[] = {
        {"1.3 seconds, while another finger taps", 80, 40, 1},
        {"1.7 seconds, while another finger taps", 100, 40, 0},
        {"2.8 seconds, without another finger", 170, NEVER, 1},
        {"3.2 seconds, without another finger", 190, NEVER, 0},
    };
    const Vec2 thumb{20, 120}, trembling_thumb{23, 120}, elsewhere{300, 800};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        hand.presses = 0;
        hand.down(thumb);
        for (int i = 0; i < c.frames_held; i++) {
            hand.frame();
            // The thumb trembles by 3 units from frame to frame. This must not count as movement,
            // or it would never be seen as resting.
            hand.move(i % 2 ? trembling_thumb : thumb);
            if (i != c.frame_of_other_tap) continue;
            hand.down(elsewhere, 1);
            hand.up(elsewhere, 1);
        }
        hand.up(thumb);
        EXPECT_EQ(hand.presses, c.presses);
        EXPECT_FALSE(button.pressed());
    }
}

TEST(Touch, ARestingThumbDoesntDisturbAnotherFinger) {
    Buttons hand;
    hand.add_button({0, 100, 100, 50});
    // The world begins at y = 200 and the button ends at y = 150, so neither covers the other.
    auto& world = hand.page->add<World>();
    world.place_at({0, 200, 540, 700});
    hand.frame();
    constexpr int THUMB = 9;
    const Vec2 thumb_on_button{20, 120}, thumb_on_world{520, 500};
    for (const Vec2 thumb : {thumb_on_button, thumb_on_world}) {
        SCOPED_TRACE(thumb == thumb_on_button ? "the thumb is on the button" : "the thumb is on the world");
        // Both counters start again for each thumb. The camera doesn't, which is why its position
        // is read just before the drag.
        hand.presses = world.taps = 0;
        hand.down(thumb, THUMB);
        hand.frames(FRAMES_UNTIL_RESTING);

        const Vec2 on_button{60, 120}, on_world{200, 400};
        // In the first round the thumb is holding this same button. A second finger on a held
        // button normally does nothing, but a thumb that rests has to give the button up, so this
        // tap counts.
        hand.down(on_button);
        hand.up(on_button);
        EXPECT_EQ(hand.presses, 1);
        hand.tap(on_world);
        EXPECT_EQ(world.taps, 1);

        const Vec2 camera_before = world.camera.top_left();
        const Vec2 drag_start{300, 600}, drag_end{200, 500};
        // In the second round the thumb is still down on the world. If it counted as a finger
        // there, this drag would be a gesture of two fingers and would zoom.
        hand.down(drag_start);
        hand.move(drag_end);
        hand.up(drag_end);
        EXPECT_EQ(world.camera.zoom(), 1) << "thumb and finger must not zoom together";
        EXPECT_NE(world.camera.top_left(), camera_before) << "the finger pans the world";

        hand.up(thumb, THUMB);
        EXPECT_EQ(hand.presses, 1) << "lifting the thumb presses nothing";
        EXPECT_EQ(world.taps, 1) << "lifting the thumb taps nothing";
    }
}

TEST(Touch, APianoKeyCanBeHeldForAnyTime) {
    Buttons hand;
    Button& piano_key = hand.add_button({0, 100, 100, 50});
    hand.frame();
    std::string changes;
    // This handler is what sets the button apart from those in the tests above, where a hold of
    // this length with another finger's tap presses nothing. The words are collected in order, so
    // a release in between would show up as an extra "up down", which the number of presses alone
    // wouldn't reveal.
    piano_key.on_pressed_changed = [&](bool is_down) { changes += is_down ? "down " : "up "; };
    const Vec2 on_key{20, 120}, elsewhere{200, 400};
    constexpr int HOLDING_FINGER = 9;
    hand.down(on_key, HOLDING_FINGER);
    hand.frames(FRAMES_UNTIL_RESTING);
    hand.tap(elsewhere);
    EXPECT_EQ(changes, "down ") << "another finger's tap must not release the key";
    hand.up(on_key, HOLDING_FINGER);
    EXPECT_EQ(changes, "down up ");
    EXPECT_EQ(hand.presses, 1);
}

// ---- accidental presses, after the page has changed under the finger ----

// A page with three buttons of the same size. The "Buy" button covers one of the others, and the third is 300 units
// further down.
struct BuyButton : Buttons {
    static constexpr Rect BOX{100, 100, 100, 50};
    static constexpr RenderTransform FURTHER_DOWN{.offset = {0, 300}};
    Button* buy;
    Button* third;

    // A control that is added later lies above the earlier ones. The third button has the same box
    // as the other two and is only drawn and touched 300 units further down, so taking its
    // transform away puts it on top of "Buy".
    BuyButton() {
        add_button(BOX);
        buy = &add_button(BOX, "Buy");
        buy->id = "buy";
        third = &add_button(BOX);
        third->set_render_transform(FURTHER_DOWN);
    }
    void replace_buy_button(const char* new_text) {
        // The new button gets its own callback that counts presses, and the same id. The
        // replacements by "Buy" and by "Place it" thus differ in nothing but the text, which has
        // to be enough to tell the meanings apart. The id is read before the old button is
        // removed, and `buy` must not be used after the frame in which that happens.
        add_button(BOX, new_text).id = buy->id;
        buy->remove();
    }
};

TEST(Touch, ADoubleTapOnlyPressesWhatTheFirstTapHit) {
    struct Case {
        const char* effect_of_buying;
        int presses_by_double_tap;
        std::function<void(BuyButton&)> change_page;
    };
    // When "Buy" disappears or moves away, the first button is still beneath it at the same place.
    // The second tap would press that one and make the count 2 if nothing prevented it.
    const Case cases[] = {
        {"nothing changes", 2, [](BuyButton&) {}},
        {"the button is replaced by an equal one", 2, [](BuyButton& hand) { hand.replace_buy_button("Buy"); }},
        {"the button gets another meaning", 1, [](BuyButton& hand) { hand.replace_buy_button("Place it"); }},
        {"a new button appears above it", 1, [](BuyButton& hand) { hand.add_button(BuyButton::BOX); }},
        {"the button disappears", 1, [](BuyButton& hand) { hand.buy->set_visible(false); }},
        {"the button moves away", 1, [](BuyButton& hand) { hand.buy->set_render_transform(BuyButton::FURTHER_DOWN); }},
        {"the third button moves above it", 1, [](BuyButton& hand) { hand.third->set_render_transform({}); }},
    };
    constexpr int FRAMES_IN_DOUBLE_TAP = 20;        // a third of a second
    constexpr int FRAMES_BETWEEN_SINGLE_TAPS = 31;  // just over half a second
    for (const Case& c : cases)
        for (const bool is_double_tap : {true, false}) {
            SCOPED_TRACE(c.effect_of_buying);
            BuyButton hand;
            // Copies the callback that counts before the assignment replaces it. If the new
            // function called `hand.buy->on_press` instead, it would call itself without end.
            hand.buy->on_press = [&, count_press = hand.buy->on_press] {
                count_press();
                c.change_page(hand);
            };
            hand.frame();
            const Vec2 first_tap{150, 120}, second_tap{160, 130};
            hand.tap(first_tap);
            hand.frames(is_double_tap ? FRAMES_IN_DOUBLE_TAP : FRAMES_BETWEEN_SINGLE_TAPS);
            hand.tap(second_tap);
            const int expected_presses = is_double_tap ? c.presses_by_double_tap : 2;
            EXPECT_EQ(hand.presses, expected_presses) << (is_double_tap ? "double tap" : "two separate taps");
        }
}

TEST(Touch, AControlThatIgnoresPressesCanBeDragged) {
    Hand hand;
    auto& world = hand.page->add<World>();
    hand.frame();
    // No frame runs and no time passes between this call and the wait further down, so the tap and
    // both drags all fall into the time in which presses are ignored.
    hand.root_view.ignore_presses(world);
    const Vec2 on_world{200, 400};
    hand.tap(on_world);

    // Drags to the left by this distance. Returns whether the world moved.
    const auto drag_moves_world = [&](double drag_distance) {
        const Vec2 camera_before = world.camera.top_left();
        const Vec2 start{300, 600};
        hand.down(start);
        // Moves in steps of 5 units, as a real finger sends many small moves. For 25 units these
        // are five moves, to x = 295, 290, 285, 280 and 275, and the finger then lifts at 275.
        for (double moved = 5; moved <= drag_distance; moved += 5) hand.move(start - Vec2{moved, 0});
        hand.up(start - Vec2{drag_distance, 0});
        return world.camera.top_left() != camera_before;
    };
    EXPECT_FALSE(drag_moves_world(25)) << "so short a movement may still be a tap";
    EXPECT_TRUE(drag_moves_world(100));
    EXPECT_EQ(world.taps, 0);

    // 17 frames are about 0.28 seconds.
    constexpr int FRAMES_UNTIL_PRESSES_COUNT = 17;  // just longer than OPENING_GUARD_SECONDS
    hand.frames(FRAMES_UNTIL_PRESSES_COUNT);
    hand.tap(on_world);
    EXPECT_EQ(world.taps, 1) << "presses count again";
}

// A page with a button. When the player presses it, a new control appears and covers the whole page.
struct OpeningButton : Buttons {
    static constexpr Vec2 ON_BUTTON{150, 120};
    // The base class is complete when this runs, so the page that the button is added to already
    // exists.
    Button* button = &add_button({100, 100, 100, 50});

    // Presses the button, and puts the finger down again one frame later. It is now on the new control.
    void press_and_touch_again(std::function<void()> add_new_control) {
        button->on_press = std::move(add_new_control);
        // The tap aims at the centre of the button's box, which is only known once the page is
        // laid out.
        frame();
        tap(*button);
        // Lays out the new control, so that it can be touched. Only a sixtieth of a second passes,
        // which makes the next touch a possible second tap of a double tap. The finger stays down,
        // and the test has to move and lift it.
        frame();
        down(ON_BUTTON);
    }
};

TEST(Touch, ADragRightAfterATapScrollsAListThatHasJustAppeared) {
    OpeningButton hand;
    ScrollArea* new_list = nullptr;
    hand.press_and_touch_again([&] {
        new_list = &hand.page->add<ScrollArea>();
        // The content is 3000 units high and the view 960, so there is something to scroll.
        new_list->add<Button>().set_min_size(540, 3000);
    });
    const Vec2 upwards{0, -60};
    // At 400 units per second, 60 units take 150 ms. This makes 15 moves of 4 units each, and the
    // finger lifts where the last one ended.
    hand.up(hand.drag(OpeningButton::ON_BUTTON, upwards, 400));
    EXPECT_GT(new_list->offset().y, 0);
}

TEST(Touch, ADragRightAfterATapReachesAGameThatHasJustAppeared) {
    OpeningButton hand;
    Recorder* new_game = nullptr;
    hand.press_and_touch_again([&] {
        new_game = &hand.page->add<Recorder>();
        // Keeps the touches from the button, which lies beneath the new control.
        new_game->touch_filter = TouchFilter::stop;
    });
    const Vec2 short_move = OpeningButton::ON_BUTTON + Vec2{10, 0}, long_move = OpeningButton::ON_BUTTON + Vec2{25, 0};
    hand.move(short_move);
    EXPECT_TRUE(new_game->touches.empty()) << "this may still be the second tap of a double tap";
    hand.move(long_move);
    hand.up(long_move);
    // Four events were sent, but the game gets only two. What happened before the long move is
    // held back, and the first event that arrives is a `down`, so for the game the touch has a
    // proper beginning.
    ASSERT_EQ(new_game->touches.size(), 2u);
    EXPECT_EQ(new_game->touches[0].phase, TouchEvent::down);
    EXPECT_EQ(hand.presses, 0);
}

// ---- which control receives touches and keys ----

TEST(Touch, TheTouchFilterDecidesWhatReachesTheControlsBeneath) {
    Hand hand;
    auto& beneath = hand.page->add<Recorder>();
    auto& above = hand.page->add<Control>();
    hand.frame();
    // Forgets the earlier touches, taps once, and tells from the number of recorded touches
    // whether the tap came through. One touch alone would mean that half a tap was lost, which
    // fails the test.
    const auto tap_reaches_control_beneath = [&] {
        beneath.touches.clear();
        hand.tap({100, 100});
        const size_t touch_count = beneath.touches.size();
        EXPECT_TRUE(touch_count == 0 || touch_count == 2) << "a tap is one `down` and one `up`";
        return touch_count == 2;
    };
    EXPECT_TRUE(tap_reaches_control_beneath()) << "by default, a control lets through touches that it doesn't use";
    above.touch_filter = TouchFilter::stop;
    EXPECT_FALSE(tap_reaches_control_beneath());
    above.touch_filter = TouchFilter::ignore;
    EXPECT_TRUE(tap_reaches_control_beneath());
    // Set once more so that hiding the control is the only possible reason why the next tap gets
    // through.
    above.touch_filter = TouchFilter::stop;
    above.set_visible(false);
    EXPECT_TRUE(tap_reaches_control_beneath()) << "a hidden control stops nothing";
}

TEST(Touch, AControlReceivesTouchesInItsOwnUnits) {
    Hand hand(1080, 1920);  // 2 pixels per unit
    auto& game = hand.page->add<Recorder>();
    game.place_at({40, 100, 400, 700});
    hand.frame();
    const Vec2 pixel_on_game{200, 400}, pixel_outside{0, 0};
    // Sent directly because `Hand::touch` takes view units and converts them, while this test is
    // about pixels.
    hand.root_view.handle(TouchEvent{.phase = TouchEvent::down, .finger = 3, .at = pixel_on_game, .at_ms = 1234.5});
    hand.root_view.handle(TouchEvent{.phase = TouchEvent::move, .finger = 3, .at = pixel_outside, .at_ms = 1250});
    ASSERT_EQ(game.touches.size(), 2u) << "the game receives the finger's moves outside its box, too";
    const Touch &down = game.touches[0], &move = game.touches[1];
    // The pixel (200, 400) is (100, 200) in view units. The box of the game begins at (40, 100),
    // which leaves (60, 100).
    EXPECT_EQ(down.at, (Vec2{60, 100}));
    EXPECT_EQ(down.at_in_view, (Vec2{100, 200}));
    EXPECT_EQ(down.finger, 3);
    EXPECT_EQ(down.at_ms, 1234.5);
    // Positions aren't limited to the box. The corner of the view is 40 units left of the game and
    // 100 units above it, hence the negative numbers.
    EXPECT_EQ(move.at, (Vec2{-40, -100}));
}

TEST(Keys, AKeyGoesToTheFocusedControlFirstAndThenToTheTopmost) {
    Hand hand;
    auto& lower = hand.page->add<Recorder>();
    auto& upper = hand.page->add<Recorder>();
    auto& hidden = hand.page->add<Recorder>();
    hidden.set_visible(false);
    upper.uses_input = false;
    hand.key("Escape");
    EXPECT_EQ(upper.keys.size(), 1u) << "the topmost visible control is asked first";
    EXPECT_EQ(lower.keys.size(), 1u) << "the upper control didn't use the key";
    EXPECT_TRUE(hidden.keys.empty());

    // `lower` uses its input and `upper` doesn't. If the key went to the topmost control first,
    // `upper` would record it as well.
    hand.root_view.focus(&lower);
    hand.key("z");
    EXPECT_EQ(upper.keys.size(), 1u) << "the focused control used the key";
    EXPECT_EQ(lower.keys.size(), 2u);
}

// ---- the mouse ----

TEST(Mouse, AMouseMayRestAndMoveOnTheButtonThatItPresses) {
    Buttons hand;
    hand.add_button({100, 100, 300, 50});
    hand.frame();
    const auto mouse = [&](TouchEvent::Phase phase, Vec2 at) {
        hand.root_view.handle(TouchEvent{.phase = phase, .at = at, .at_ms = hand.now, .is_mouse = true});
    };
    // The mouse moves 260 units while it is down, and before that it rests for 400 frames. A
    // finger's press would be dropped for either: a swipe of 100 units and a hold of 190 frames
    // are too much in the tests above.
    const Vec2 left_end{120, 120}, right_end{380, 130};
    mouse(TouchEvent::down, left_end);
    hand.frames(400);
    mouse(TouchEvent::up, left_end);
    EXPECT_EQ(hand.presses, 1) << "after nearly seven seconds";

    hand.frames(60);  // so that the next click isn't the second one of a double click
    mouse(TouchEvent::down, left_end);
    mouse(TouchEvent::move, right_end);
    mouse(TouchEvent::up, right_end);
    EXPECT_EQ(hand.presses, 2);
}

// A button with a tooltip, in the lower right corner of the view.
struct ButtonWithTooltip : Hand {
    static constexpr Vec2 ON_BUTTON{500, 920}, ELSEWHERE{5, 5};
    Button* button;

    ButtonWithTooltip() {
        auto& list = page->add<ScrollArea>();
        button = &list.add<Button>("Den");
        button->tooltip = "Back to the den";
        button->place_at({480, 900, 50, 50});
        // This control covers the button but has no tooltip of its own. The search for a tooltip
        // must go on to what lies beneath it.
        page->add<Control>().add<Label>("A control without a tooltip, above the button");
        frame();
    }
    void move_mouse_to_button() { root_view.handle(HoverEvent{ON_BUTTON}); }
    void move_mouse_away() { root_view.handle(HoverEvent{ELSEWHERE}); }
    // Returns the visible tooltip, or null.
    Control* tooltip() {
        // Relies on the order of the root's children: the page comes first, and a tooltip, if
        // there is one, second.
        const auto& page_and_tooltip = root_view.root().children();
        return page_and_tooltip.size() > 1 ? page_and_tooltip[1].get() : nullptr;
    }
};

TEST(Mouse, RestingOnAControlShowsItsTooltip) {
    ButtonWithTooltip hand;
    hand.move_mouse_to_button();
    hand.frames(20);
    EXPECT_EQ(hand.tooltip(), nullptr) << "after a third of a second";
    hand.frames(20);
    ASSERT_NE(hand.tooltip(), nullptr) << "after two thirds of a second";
    // The button is only 10 units from the right edge of the view and begins at y = 900. The
    // tooltip has to be kept inside the view and end above the button.
    const Rect tooltip_box = hand.tooltip()->view_box();
    EXPECT_LE(tooltip_box.right(), 540) << "the tooltip must not reach beyond the view";
    EXPECT_LT(tooltip_box.bottom(), 900) << "the tooltip must not cover the button";
    hand.tap(*hand.button);
    EXPECT_EQ(hand.tooltip(), nullptr) << "a tap hides the tooltip";
}

TEST(Mouse, PassingOverAControlShowsNoTooltip) {
    ButtonWithTooltip hand;
    hand.move_mouse_to_button();
    hand.move_mouse_away();
    // A full second, longer than the 40 frames after which a resting mouse shows the tooltip.
    hand.frames(60);
    EXPECT_EQ(hand.tooltip(), nullptr);
}

TEST(Mouse, ATooltipDisappearsWhenItsControlMayHaveMoved) {
    ButtonWithTooltip hand;
    const struct {
        const char* name;
        std::function<void()> act;
    } changes[] = {
        {"the mouse wheel scrolls", [&] { hand.root_view.handle(WheelEvent{ButtonWithTooltip::ON_BUTTON, -1}); }},
        {"the window is resized", [&] { hand.root_view.fit(600, 960); }},
        {"touches are released, as when a dialog opens", [&] { hand.root_view.release_touches(); }},
        {"another page is shown", [&] { hand.root_view.show_page(std::make_unique<Control>()); }},
    };
    // The changes happen to the same view, one after the other. Showing another page has to come
    // last, because the button is gone after it.
    for (const auto& change : changes) {
        // The mouse is still on the button from the round before. Leaving and coming back makes it
        // a new visit, after which the tooltip can appear again.
        hand.move_mouse_away();
        hand.move_mouse_to_button();
        hand.frames(40);
        ASSERT_NE(hand.tooltip(), nullptr) << "before: " << change.name;
        change.act();
        // Also long enough for a tooltip to appear anew, so this checks that it stays away while
        // the mouse doesn't move.
        hand.frames(60);
        EXPECT_EQ(hand.tooltip(), nullptr) << change.name;
    }
}

}  // namespace
}  // namespace tuft
