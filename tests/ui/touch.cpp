// Touches, mouse events and keys.
#include "ui/pan_zoom_gestures.h"
#include "ui/support.h"

namespace tuft {
namespace {

// Counts the presses of all its buttons.
struct Buttons : Hand {
    int presses = 0;

    // Adds a button to the page and lays it out.
    Button& button(const Rect& box) {
        Button& button = add_button(box);
        frame();
        return button;
    }
    Button& add_button(const Rect& box, std::string text = {}) {
        auto& button = page->add<Button>(std::move(text), [this] { presses++; });
        button.place_at(box);
        return button;
    }
};

// Records the touches and keys that reach it.
struct Recorder : Control {
    std::vector<Touch> touches;
    std::vector<std::string> keys;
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

// A world that is larger than the view, like the den and the house.
struct World : Control {
    Camera camera;
    int taps = 0;
    PanZoomGestures gestures{camera, [this](Vec2) { taps++; }};

    World() {
        camera.set_limits({.view_size = {540, 960}, .world = {0, 0, 2000, 2000}, .min_zoom = 0.5, .max_zoom = 2});
    }
    bool touch(const Touch& t) override { return gestures.touch(t); }
};

// ---- buttons ----

TEST(Touch, AButtonActsWhenTheFingerLiftsOverIt) {
    Buttons hand;
    Button& button = hand.button({100, 100, 100, 50});
    const Vec2 on_button{150, 120}, elsewhere{300, 120};
    hand.down(on_button);
    EXPECT_TRUE(button.pressed());
    EXPECT_EQ(hand.presses, 0);
    hand.up({160, 130});
    EXPECT_EQ(hand.presses, 1);

    // Moving back onto the button before lifting counts as well.
    hand.presses = 0;
    hand.down(on_button);
    hand.move(elsewhere);
    hand.move(on_button);
    hand.up(on_button);
    EXPECT_EQ(hand.presses, 1);
}

TEST(Touch, AButtonDoesNothingWithoutACompleteTap) {
    Buttons hand;
    Button& button = hand.button({100, 100, 100, 50});
    const Vec2 on_button{150, 120}, elsewhere{300, 120};
    struct Case {
        const char* what;
        std::function<void()> act;
    };
    const Case cases[] = {
        {"lifts next to the button",
         [&] {
             hand.down(on_button);
             hand.move(elsewhere);
             EXPECT_FALSE(button.pressed());
             hand.up(elsewhere);
         }},
        {"comes down next to the button",
         [&] {
             hand.down({10, 10});
             hand.move(on_button);
             hand.up(on_button);
         }},
        {"is cancelled",
         [&] {
             hand.down(on_button);
             hand.touch(TouchEvent::cancel, on_button);
         }},
        {"the button is disabled under the finger",
         [&] {
             hand.down(on_button);
             button.set_enabled(false);
             hand.up(on_button);
             hand.tap(button);
             button.set_enabled(true);
         }},
        {"the button is hidden under the finger",
         [&] {
             hand.down(on_button);
             button.set_visible(false);
             hand.up(on_button);
             button.set_visible(true);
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
             hand.root_view.handle(FocusEvent{false});
             hand.up(on_button);
         }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        hand.presses = 0;
        c.act();
        EXPECT_EQ(hand.presses, 0);
        EXPECT_FALSE(button.pressed());
    }

    // A swipe that begins and ends on the same button.
    Button& wide = hand.button({100, 300, 300, 50});
    hand.down({120, 320});
    hand.move({220, 320});
    EXPECT_FALSE(wide.pressed());
    hand.up({220, 320});
    EXPECT_EQ(hand.presses, 0);
}

TEST(Touch, ASmallButtonCanBePressedNextToItsBox) {
    Buttons hand;
    Button& button = hand.button({100, 100, 20, 60});
    struct Case {
        Vec2 at;
        int presses;
    };
    const Case cases[] = {{{110, 130}, 1}, {{89, 130}, 1}, {{131, 130}, 1}, {{87, 130}, 0}, {{133, 130}, 0}, {{110, 99}, 0}, {{110, 161}, 0}};
    for (const auto& [at, presses] : cases) {
        hand.presses = 0;
        hand.tap(at);
        EXPECT_EQ(hand.presses, presses) << at.x << ", " << at.y;
    }
    EXPECT_EQ(button.size(), Vec2(20, 60));
}

TEST(Touch, TwoFingersPressTwoButtonsButNotOneButtonTwice) {
    Buttons hand;
    hand.button({0, 0, 100, 50});
    hand.button({200, 0, 100, 50});
    hand.down({50, 20}, 0);
    hand.down({250, 20}, 1);
    hand.down({60, 20}, 2);
    hand.up({60, 20}, 2);
    EXPECT_EQ(hand.presses, 0);
    hand.up({250, 20}, 1);
    hand.up({50, 20}, 0);
    EXPECT_EQ(hand.presses, 2);
}

TEST(Touch, AButtonMayRemoveItselfItsParentOrThePage) {
    enum { BUTTON, PARENT, PAGE };
    for (const int removed : {BUTTON, PARENT, PAGE}) {
        Hand hand;
        auto& parent = hand.page->add<Column>();
        parent.add<Button>("a");
        auto& button = parent.add<Button>("b");
        const WeakRef<Button> ref(button);
        button.set_min_size(100, 50);
        button.on_press = [&, removed] {
            if (removed == BUTTON) button.remove();
            else if (removed == PARENT) parent.remove();
            else hand.root_view.show_page(std::make_unique<Control>());
            EXPECT_TRUE(ref);  // the button exists until the end of the frame
        };
        hand.frame();
        hand.tap(button);
        hand.frame();
        EXPECT_FALSE(ref) << removed;
        hand.tap({50, 60});
        hand.frame();
    }
}

// ---- thumbs that hold the phone ----

TEST(Touch, AFingerThatRestsForLongPressesNothing) {
    Buttons hand;
    Button& button = hand.button({0, 100, 100, 50});
    struct Case {
        int frames;           // how long the finger rests
        int other_tap_frame;  // when another finger taps; -1 for never
        int presses;
    };
    for (const auto& [frames, other_tap_frame, presses] : {Case{80, 40, 1}, {100, 40, 0}, {170, -1, 1}, {190, -1, 0}}) {
        SCOPED_TRACE(frames);
        hand.presses = 0;
        hand.down({20, 120});
        for (int i = 0; i < frames; i++) {
            hand.frame();
            hand.move({20.0 + 3 * (i % 2), 120});  // it trembles
            if (i != other_tap_frame) continue;
            hand.down({300, 800}, 1);
            hand.up({300, 800}, 1);
        }
        hand.up({20, 120});
        EXPECT_EQ(hand.presses, presses);
        EXPECT_FALSE(button.pressed());
    }
}

TEST(Touch, ARestingThumbDoesntDisturbAnotherFinger) {
    Buttons hand;
    hand.button({0, 100, 100, 50});
    auto& world = hand.page->add<World>();
    world.place_at({0, 200, 540, 700});
    hand.frame();
    const Vec2 on_button{20, 120}, on_world{520, 500};
    for (const Vec2 thumb : {on_button, on_world}) {
        SCOPED_TRACE(thumb.x);
        hand.presses = world.taps = 0;
        hand.down(thumb, 9);
        hand.frames(100);
        hand.down({60, 120});
        hand.up({60, 120});
        EXPECT_EQ(hand.presses, 1);
        hand.tap({200, 400});
        EXPECT_EQ(world.taps, 1);
        const Vec2 start = world.camera.top_left();
        hand.down({300, 600});
        hand.move({200, 500});
        hand.up({200, 500});
        EXPECT_EQ(world.camera.zoom(), 1);  // it was panned, not pinched
        EXPECT_NE(world.camera.top_left(), start);
        hand.up(thumb, 9);
        EXPECT_EQ(hand.presses, 1);
        EXPECT_EQ(world.taps, 1);
    }
}

TEST(Touch, AKeyCanBeHeldForAnyTime) {
    Buttons hand;
    Button& key = hand.button({0, 100, 100, 50});
    std::string changes;
    key.on_pressed_changed = [&](bool is_down) { changes += is_down ? "down " : "up "; };
    hand.down({20, 120}, 9);
    hand.frames(100);
    hand.tap({200, 400});
    EXPECT_EQ(changes, "down ");
    hand.up({20, 120}, 9);
    EXPECT_EQ(changes, "down up ");
    EXPECT_EQ(hand.presses, 1);
}

// ---- presses that were meant for something else ----

TEST(Touch, ADoubleTapOnlyPressesWhatTheFirstTapHit) {
    constexpr Rect BOX{100, 100, 100, 50};
    const auto replace = [&](Buttons& hand, Button& old, const char* text) {
        hand.add_button(BOX, text).id = old.id;
        old.remove();
    };
    struct Case {
        const char* what;  // happens when the button is pressed
        int presses;       // by a double tap
        std::function<void(Buttons&, Button&)> on_press;
    };
    const Case cases[] = {
        {"nothing", 2, [](Buttons&, Button&) {}},
        {"the button is made again", 2, [&](Buttons& hand, Button& button) { replace(hand, button, "Buy"); }},
        {"the button gets another meaning", 1, [&](Buttons& hand, Button& button) { replace(hand, button, "Place it"); }},
        {"another button appears above it", 1, [&](Buttons& hand, Button&) { hand.add_button(BOX); }},
        {"the button disappears", 1, [](Buttons&, Button& button) { button.set_visible(false); }},
        {"the button moves away", 1, [](Buttons&, Button& button) { button.set_render_transform({.offset = {0, 300}}); }},
        {"another button moves above it", 1, [](Buttons& hand, Button&) { hand.page->find("away")->set_render_transform({}); }},
    };
    for (const Case& c : cases)
        for (const bool is_double_tap : {true, false}) {
            SCOPED_TRACE(c.what);
            Buttons hand;
            hand.add_button(BOX);  // beneath the others
            Button& first = hand.add_button(BOX, "Buy");
            first.id = "buy";
            Button& away = hand.add_button(BOX);
            away.id = "away";
            away.set_render_transform({.offset = {0, 300}});
            first.on_press = [&, count_press = first.on_press] {
                count_press();
                c.on_press(hand, first);
            };
            hand.frame();
            hand.tap({150, 120});
            hand.frames(is_double_tap ? 20 : 31);
            hand.tap({160, 130});
            EXPECT_EQ(hand.presses, is_double_tap ? c.presses : 2);
        }
}

TEST(Touch, AControlThatIgnoresPressesCanBeDragged) {
    Hand hand;
    auto& world = hand.page->add<World>();
    hand.frame();
    hand.root_view.ignore_presses(world);
    hand.tap({200, 400});
    for (const double distance : {25.0, 100.0}) {  // the first one is short enough for a tap
        const Vec2 start = world.camera.top_left();
        hand.down({300, 600});
        for (double moved = 5; moved <= distance; moved += 5) hand.move({300 - moved, 600});
        hand.up({300 - distance, 600});
        EXPECT_EQ(world.camera.top_left() != start, distance == 100) << distance;
    }
    EXPECT_EQ(world.taps, 0);
    hand.frames(17);
    hand.tap({200, 400});
    EXPECT_EQ(world.taps, 1);
}

TEST(Touch, ADragRightAfterATapMovesWhatHasAppeared) {
    Buttons hand;
    ScrollArea* list = nullptr;
    Recorder* game = nullptr;
    Button& open = hand.button({100, 100, 100, 50});
    const auto open_and_press = [&](std::function<void()> open_something) {
        open.on_press = std::move(open_something);
        hand.now += 1000;
        hand.tap(open);
        hand.frame();
        hand.down({150, 120});
    };
    open_and_press([&] {
        list = &hand.page->add<ScrollArea>();
        list->add<Button>().set_min_size(540, 3000);
    });
    hand.up(hand.drag({150, 120}, {0, -60}, 400));
    EXPECT_GT(list->offset().y, 0);
    list->remove();

    open_and_press([&] {
        game = &hand.page->add<Recorder>();
        game->touch_filter = TouchFilter::stop;
    });
    hand.move({160, 120});
    EXPECT_TRUE(game->touches.empty());
    hand.move({175, 120});
    hand.up({175, 120});
    ASSERT_EQ(game->touches.size(), 2u);
    EXPECT_EQ(game->touches[0].phase, TouchEvent::down);
    EXPECT_EQ(hand.presses, 0);
}

// ---- who gets touches and keys ----

TEST(Touch, TheTouchFilterDecidesWhatReachesTheControlsBeneath) {
    Hand hand;
    auto& beneath = hand.page->add<Recorder>();
    auto& above = hand.page->add<Control>();
    hand.frame();
    hand.tap({100, 100});
    EXPECT_EQ(beneath.touches.size(), 2u);  // `above` lets through what it doesn't use
    above.touch_filter = TouchFilter::stop;
    hand.tap({100, 100});
    EXPECT_EQ(beneath.touches.size(), 2u);
    above.touch_filter = TouchFilter::ignore;
    hand.tap({100, 100});
    EXPECT_EQ(beneath.touches.size(), 4u);
    above.touch_filter = TouchFilter::stop;
    above.set_visible(false);
    hand.tap({100, 100});
    EXPECT_EQ(beneath.touches.size(), 6u);
}

TEST(Touch, AControlGetsTouchesInItsOwnUnits) {
    Hand hand(1080, 1920);  // 2 pixels per unit
    auto& game = hand.page->add<Recorder>();
    game.place_at({40, 100, 400, 700});
    hand.frame();
    hand.root_view.handle(TouchEvent{TouchEvent::down, 3, {200, 400}, 1234.5});
    hand.root_view.handle(TouchEvent{TouchEvent::move, 3, {0, 0}, 1250});  // outside, but the finger belongs to the game
    ASSERT_EQ(game.touches.size(), 2u);
    EXPECT_EQ(game.touches[0].at, (Vec2{60, 100}));
    EXPECT_EQ(game.touches[0].at_in_view, (Vec2{100, 200}));
    EXPECT_EQ(game.touches[0].finger, 3);
    EXPECT_EQ(game.touches[0].at_ms, 1234.5);
    EXPECT_EQ(game.touches[1].at, (Vec2{-40, -100}));
}

TEST(Keys, GoToTheFocusedControlThenToTheTopmost) {
    Hand hand;
    auto& lower = hand.page->add<Recorder>();
    auto& upper = hand.page->add<Recorder>();
    auto& hidden = hand.page->add<Recorder>();
    hidden.set_visible(false);
    upper.uses_input = false;
    hand.key("Escape");
    EXPECT_EQ(upper.keys.size(), 1u);
    EXPECT_EQ(lower.keys.size(), 1u);
    EXPECT_TRUE(hidden.keys.empty());
    hand.root_view.focus(&lower);
    hand.key("z");
    EXPECT_EQ(upper.keys.size(), 1u);
    EXPECT_EQ(lower.keys.size(), 2u);
}

// ---- the mouse ----

TEST(Mouse, MayRestAndMoveOnAButtonBeforeItIsReleased) {
    Buttons hand;
    hand.button({100, 100, 300, 50});
    const auto mouse = [&](TouchEvent::Phase phase, Vec2 at) {
        constexpr bool IS_MOUSE = true;
        hand.root_view.handle(TouchEvent{phase, 0, at, hand.now, IS_MOUSE});
    };
    mouse(TouchEvent::down, {120, 120});
    hand.frames(400);
    mouse(TouchEvent::up, {120, 120});
    EXPECT_EQ(hand.presses, 1);
    hand.frames(60);
    mouse(TouchEvent::down, {120, 120});
    mouse(TouchEvent::move, {380, 130});
    mouse(TouchEvent::up, {380, 130});
    EXPECT_EQ(hand.presses, 2);
}

struct Tooltips : Hand {
    Button* button;

    Tooltips() {
        auto& list = page->add<ScrollArea>();
        button = &list.add<Button>("Den");
        button->tooltip = "Back to the den";
        button->place_at({480, 900, 50, 50});
        page->add<Control>().add<Label>("A control without a tooltip, above the button");
        frame();
    }
    void move_mouse_away() { root_view.handle(HoverEvent{{5, 5}}); }
    void move_mouse_to_button() { root_view.handle(HoverEvent{{500, 920}}); }
    // Returns the visible tooltip, or null.
    Control* tooltip() {
        const auto& layers = root_view.root().children();
        return layers.size() > 1 ? layers[1].get() : nullptr;
    }
};

TEST(Mouse, RestingOnAControlShowsItsTooltip) {
    Tooltips hand;
    hand.move_mouse_to_button();
    hand.frames(20);
    EXPECT_EQ(hand.tooltip(), nullptr);
    hand.frames(20);
    ASSERT_NE(hand.tooltip(), nullptr);
    EXPECT_LE(hand.tooltip()->view_box().right(), 540);
    EXPECT_LT(hand.tooltip()->view_box().bottom(), 900);
    hand.tap(*hand.button);
    EXPECT_EQ(hand.tooltip(), nullptr);
    hand.move_mouse_away();
    hand.move_mouse_to_button();
    hand.move_mouse_away();
    hand.frames(60);
    EXPECT_EQ(hand.tooltip(), nullptr);
}

TEST(Mouse, ATooltipDisappearsWhenItsControlMayHaveMoved) {
    Tooltips hand;
    const std::function<void()> changes[] = {
        [&] { hand.root_view.handle(WheelEvent{{500, 920}, -1}); },
        [&] { hand.root_view.fit(600, 960); },
        [&] { hand.root_view.release_touches(); },  // as when a dialog opens
        [&] { hand.root_view.show_page(std::make_unique<Control>()); },
    };
    for (const auto& change : changes) {
        hand.move_mouse_away();
        hand.move_mouse_to_button();
        hand.frames(40);
        ASSERT_NE(hand.tooltip(), nullptr);
        change();
        hand.frames(60);
        EXPECT_EQ(hand.tooltip(), nullptr) << &change - changes;
    }
}

}  // namespace
}  // namespace tuft
