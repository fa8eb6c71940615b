// What fingers do to buttons, lists and dialogs.
#include "ui/pan_zoom_gestures.h"
#include "ui/support.h"

namespace tuft {
namespace {

struct Presses : Hand {
    int presses = 0;
    Button& button(const Rect& box) { return button_on(*page, box); }
    Button& button_on(Control& parent, const Rect& box) {
        Button& made = add_button(parent, box);
        frame();
        return made;
    }
    Button& add_button(Control& parent, const Rect& box, std::string text = {}) {
        auto& made = parent.add<Button>(std::move(text), [this] { presses++; });
        made.place_at(box);
        return made;
    }
};

TEST(Touch, AButtonActsWhenTheFingerLiftsOverIt) {
    Presses hand;
    Button& button = hand.button({100, 100, 100, 50});
    hand.down({150, 120});
    EXPECT_TRUE(button.pressed());
    EXPECT_EQ(hand.presses, 0);
    hand.up({160, 130});
    EXPECT_EQ(hand.presses, 1);

    struct Case { const char* what; std::function<void()> act; };
    const Case nothing[] = {
        {"lifted beside it", [&] { hand.down({150, 120}); hand.move({300, 120}); EXPECT_FALSE(button.pressed()); hand.up({300, 120}); }},
        {"came from elsewhere", [&] { hand.down({10, 10}); hand.move({150, 120}); hand.up({150, 120}); }},
        {"cancelled", [&] { hand.down({150, 120}); hand.touch(TouchEvent::cancel, {150, 120}); }},
        {"switched off under the finger", [&] { hand.down({150, 120}); button.set_enabled(false); hand.up({150, 120}); hand.tap(button); button.set_enabled(true); }},
        {"hidden under the finger", [&] { hand.down({150, 120}); button.set_visible(false); hand.up({150, 120}); button.set_visible(true); hand.frame(); }},
        {"press taken back", [&] { hand.down({150, 120}); button.cancel_press(); hand.up({150, 120}); }},
        {"game left in mid-press", [&] { hand.down({150, 120}); hand.root_view.handle(FocusEvent{false}); hand.up({150, 120}); }},
    };
    for (const Case& c : nothing) {
        SCOPED_TRACE(c.what);
        hand.presses = 0;
        c.act();
        EXPECT_EQ(hand.presses, 0);
        EXPECT_FALSE(button.pressed());
    }
    // A swipe along it taps nothing, though it ends there.
    Button& wide = hand.button({100, 300, 300, 50});
    hand.down({120, 320});
    hand.move({220, 320});
    EXPECT_FALSE(wide.pressed());
    hand.up({220, 320});
    EXPECT_EQ(hand.presses, 0);
    // Back over it before lifting: it acts.
    hand.down({150, 120});
    hand.move({300, 120});
    hand.move({150, 120});
    hand.up({150, 120});
    EXPECT_EQ(hand.presses, 1);
}

TEST(Touch, ASmallButtonTakesAThumb) {
    Presses hand;
    Button& button = hand.button({100, 100, 20, 60});
    struct Case { Vec2 at; int presses; };
    for (const auto& [at, presses] : {Case{{110, 130}, 1}, {{89, 130}, 1}, {{131, 130}, 1}, {{87, 130}, 0}, {{133, 130}, 0}, {{110, 99}, 0}, {{110, 161}, 0}}) {
        hand.presses = 0;
        hand.tap(at);
        EXPECT_EQ(hand.presses, presses) << at.x << ", " << at.y;
    }
    EXPECT_EQ(button.size(), Vec2(20, 60));
}

TEST(Touch, TwoFingersPressTwoButtonsAndASecondFingerOnOneDoesNothing) {
    Presses hand;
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

TEST(Touch, AButtonMayRemoveItselfItsParentOrTheWholePage) {
    for (int what = 0; what < 3; what++) {
        Hand hand;
        auto& box = hand.page->add<Column>();
        box.add<Button>("a");
        auto& button = box.add<Button>("b");
        const WeakRef<Button> known(button);
        button.set_min_size(100, 50);
        button.on_press = [&, what] {
            if (what == 0) button.remove();
            else if (what == 1) box.remove();
            else hand.root_view.show_page(std::make_unique<Control>());
            EXPECT_TRUE(known);  // it is still there while its press runs
        };
        hand.frame();
        hand.tap(button);
        hand.frame();
        EXPECT_FALSE(known) << what;
        hand.tap({50, 60});
        hand.frame();
    }
}

// Larger than the view, as den and house are.
struct World : Control {
    PanZoomGestures gestures;
    World(Camera& camera, int& taps) : gestures(camera, [&taps](Vec2) { taps++; }) {}
    bool touch(const Touch& t) override { return gestures.touch(t); }
};

TEST(Touch, AThumbThatRestsHoldsThePhone) {
    Presses hand;
    Button& button = hand.button({0, 100, 100, 50});
    struct Case { int frames, other_taps_at, presses; };
    // Slow hands press for long; once another finger has come down, it is a thumb.
    for (const auto& [frames, other_taps_at, presses] : {Case{80, 40, 1}, {100, 40, 0}, {170, -1, 1}, {190, -1, 0}}) {
        SCOPED_TRACE(frames);
        hand.presses = 0;
        hand.down({20, 120});
        for (int i = 0; i < frames; i++) {
            hand.frame();
            hand.move({20.0 + 3 * (i % 2), 120});  // it trembles
            if (i != other_taps_at) continue;
            hand.down({300, 800}, 1);
            hand.up({300, 800}, 1);
        }
        hand.up({20, 120});
        EXPECT_EQ(hand.presses, presses);
        EXPECT_FALSE(button.pressed());
    }

    // The other hand presses the same button, and moves the world as if it were alone.
    Camera camera;
    camera.set_limits({.view_size = {540, 960}, .world = {0, 0, 2000, 2000}, .scale = 1, .min_zoom = 0.5, .max_zoom = 2});
    int taps = 0;
    hand.page->add<World>(camera, taps).place_at({0, 200, 540, 700});
    hand.frame();
    for (const Vec2 thumb : {Vec2{20, 120}, {520, 500}}) {
        SCOPED_TRACE(thumb.x);
        hand.presses = taps = 0;
        hand.down(thumb, 9);
        hand.frames(100);
        hand.down({60, 120});
        hand.up({60, 120});
        EXPECT_EQ(hand.presses, 1);
        hand.tap({200, 400});
        EXPECT_EQ(taps, 1);
        const Vec2 before = camera.top_left();
        hand.down({300, 600});
        hand.move({200, 500});
        hand.up({200, 500});
        EXPECT_EQ(camera.zoom(), 1);
        EXPECT_NE(camera.top_left(), before);
        hand.up(thumb, 9);
        EXPECT_EQ(hand.presses, 1);
        EXPECT_EQ(taps, 1);
    }

    // Keys are held for as long as one likes.
    std::string held;
    button.on_pressed_changed = [&](bool down) { held += down ? "down " : "up "; };
    hand.presses = 0;
    hand.down({20, 120}, 9);
    hand.frames(100);
    hand.tap({200, 400});
    EXPECT_EQ(held, "down ");
    hand.up({20, 120}, 9);
    EXPECT_EQ(held, "down up ");
    EXPECT_EQ(hand.presses, 1);
}

// Notes what reaches it.
struct Field : Control {
    std::vector<Touch> touches;
    std::vector<std::string> keys;
    bool takes = true;
    bool touch(const Touch& t) override {
        touches.push_back(t);
        return takes;
    }
    bool key(const KeyEvent& e) override {
        keys.push_back(e.key);
        return takes;
    }
};

// A hurried thumb: the second tap still means what the first one pressed.
TEST(Touch, TheSecondOfTwoQuickTapsPressesNothingNewAndNothingBeneath) {
    constexpr Rect PLACE{100, 100, 100, 50};
    const auto make_anew = [&](Presses& hand, Button& old, const char* text) {
        hand.add_button(*hand.page, PLACE, text).id = old.id;
        old.remove();
    };
    struct Case { const char* what; int presses; std::function<void(Presses&, Button&)> does; };
    const Case cases[] = {
        {"stays", 2, [](Presses&, Button&) {}},
        {"is made anew", 2, [&](Presses& hand, Button& me) { make_anew(hand, me, "Buy"); }},
        {"means something else from now on", 1, [&](Presses& hand, Button& me) { make_anew(hand, me, "Place it"); }},
        {"opens something", 1, [&](Presses& hand, Button&) { hand.add_button(*hand.page, PLACE); }},
        {"closes", 1, [](Presses&, Button& me) { me.set_visible(false); }},
        {"slides away", 1, [](Presses&, Button& me) { me.set_render_transform({.offset = {0, 300}}); }},
        {"brings something back", 1, [](Presses& hand, Button&) { hand.page->find("away")->set_render_transform({}); }},
    };
    for (const Case& c : cases)
        for (const bool quick : {true, false}) {
            SCOPED_TRACE(c.what);
            Presses hand;
            hand.add_button(*hand.page, PLACE);  // beneath it
            Button& first = hand.add_button(*hand.page, PLACE, "Buy");
            first.id = "buy";
            Button& away = hand.add_button(*hand.page, PLACE);
            away.id = "away";
            away.set_render_transform({.offset = {0, 300}});
            first.on_press = [&, count = first.on_press] {
                count();
                c.does(hand, first);
            };
            hand.frame();
            hand.tap({150, 120});
            hand.frames(quick ? 20 : 31);
            hand.tap({160, 130});
            EXPECT_EQ(hand.presses, quick ? c.presses : 2);
        }
}

TEST(Touch, WhatHasJustComeUpIsDraggedButNotTapped) {
    Hand hand;
    Camera camera;
    camera.set_limits({.view_size = {540, 960}, .world = {0, 0, 2000, 2000}, .scale = 1, .min_zoom = 0.5, .max_zoom = 2});
    int taps = 0;
    auto& world = hand.page->add<World>(camera, taps);
    hand.frame();
    hand.root_view.ignore_presses(world);
    hand.tap({200, 400});
    for (const double way : {25.0, 100.0}) {  // a short one would be a tap by itself
        const Vec2 before = camera.top_left();
        hand.down({300, 600});
        for (double moved = 5; moved <= way; moved += 5) hand.move({300 - moved, 600});
        hand.up({300 - way, 600});
        EXPECT_EQ(camera.top_left() != before, way == 100) << way;
    }
    EXPECT_EQ(taps, 0);
    hand.frames(17);
    hand.tap({200, 400});
    EXPECT_EQ(taps, 1);
}

TEST(Touch, WhatLiesAboveDecidesWhatGetsThrough) {
    Hand hand;
    auto& game = hand.page->add<Field>();
    auto& above = hand.page->add<Control>();
    hand.frame();
    hand.tap({100, 100});
    EXPECT_EQ(game.touches.size(), 2u);  // a plain control lets through what it doesn't use
    above.touch_filter = TouchFilter::stop;
    hand.tap({100, 100});
    EXPECT_EQ(game.touches.size(), 2u);
    above.touch_filter = TouchFilter::ignore;
    hand.tap({100, 100});
    EXPECT_EQ(game.touches.size(), 4u);
    above.touch_filter = TouchFilter::stop;
    above.set_visible(false);
    hand.tap({100, 100});
    EXPECT_EQ(game.touches.size(), 6u);
}

TEST(Touch, AGameGetsEveryFingerInItsOwnUnitsWithItsTime) {
    Hand hand(1080, 1920);  // 2 pixels a unit
    auto& game = hand.page->add<Field>();
    game.place_at({40, 100, 400, 700});
    hand.frame();
    hand.root_view.handle(TouchEvent{TouchEvent::down, 3, {200, 400}, 1234.5});
    hand.root_view.handle(TouchEvent{TouchEvent::move, 3, {0, 0}, 1250});  // captured: also outside
    ASSERT_EQ(game.touches.size(), 2u);
    EXPECT_EQ(game.touches[0].at, (Vec2{60, 100}));
    EXPECT_EQ(game.touches[0].at_in_view, (Vec2{100, 200}));
    EXPECT_EQ(game.touches[0].finger, 3);
    EXPECT_EQ(game.touches[0].at_ms, 1234.5);
    EXPECT_EQ(game.touches[1].at, (Vec2{-40, -100}));
}

// It holds no phone, and lifts wherever it likes on a button.
TEST(Mouse, PressesForAsLongAndAsWideAsItLikes) {
    Presses hand;
    hand.button({100, 100, 300, 50});
    const auto mouse = [&](TouchEvent::Phase phase, Vec2 at) { hand.root_view.handle(TouchEvent{phase, 0, at, hand.now, true}); };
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

TEST(Mouse, RestingOnAControlSaysWhatItIsFor) {
    Hand hand;
    auto& list = hand.page->add<ScrollArea>();
    auto& button = list.add<Button>("Den");
    button.tooltip = "Back to the den";
    button.place_at({480, 900, 50, 50});
    hand.page->add<Control>().add<Label>("What lies above it has nothing to say");
    hand.frame();
    auto tip = [&]() -> Control* { return hand.root_view.root().children().size() > 1 ? hand.root_view.root().children()[1].get() : nullptr; };
    hand.root_view.handle(HoverEvent{{500, 920}});
    hand.frames(20);
    EXPECT_EQ(tip(), nullptr);
    hand.frames(20);
    ASSERT_NE(tip(), nullptr);
    EXPECT_LE(tip()->view_box().right(), 540);
    EXPECT_LT(tip()->view_box().bottom(), 900);
    hand.tap(button);
    EXPECT_EQ(tip(), nullptr);
    hand.root_view.handle(HoverEvent{{5, 5}});
    hand.root_view.handle(HoverEvent{{500, 920}});
    hand.root_view.handle(HoverEvent{{5, 5}});
    hand.frames(60);
    EXPECT_EQ(tip(), nullptr);

    // It goes when what it tells of may have moved or gone.
    const std::function<void()> changes[] = {
        [&] { hand.root_view.handle(WheelEvent{{500, 920}, -1}); },
        [&] { hand.root_view.fit(600, 960); },
        [&] { hand.root_view.release_touches(); },  // as dialogs do when they come up
        [&] { hand.root_view.show_page(std::make_unique<Control>()); },
    };
    for (const auto& change : changes) {
        hand.root_view.handle(HoverEvent{{5, 5}});
        hand.root_view.handle(HoverEvent{{500, 920}});
        hand.frames(40);
        ASSERT_NE(tip(), nullptr);
        change();
        hand.frames(60);
        EXPECT_EQ(tip(), nullptr) << &change - changes;
    }
}

TEST(Touch, AFingerThatMovesOnMeansWhatItFinds) {
    Presses hand;
    ScrollArea* list = nullptr;
    Field* game = nullptr;
    Button& open = hand.button({100, 100, 100, 50});
    const auto opened = [&](std::function<void()> what) {
        open.on_press = std::move(what);
        hand.now += 1000;
        hand.tap(open);
        hand.frame();
        hand.down({150, 120});
    };
    opened([&] {
        list = &hand.page->add<ScrollArea>();
        list->add<Button>().set_min_size(540, 3000);
    });
    hand.up(hand.drag({150, 120}, {0, -60}, 400));
    EXPECT_GT(list->offset().y, 0);
    list->remove();

    opened([&] {
        game = &hand.page->add<Field>();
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

TEST(Touch, KeysGoToTheFocusThenToWhatLiesOnTop) {
    Hand hand;
    auto& lower = hand.page->add<Field>();
    auto& upper = hand.page->add<Field>();
    auto& hidden = hand.page->add<Field>();
    hidden.set_visible(false);
    upper.takes = false;
    hand.key("Escape");
    EXPECT_EQ(upper.keys.size(), 1u);
    EXPECT_EQ(lower.keys.size(), 1u);
    EXPECT_TRUE(hidden.keys.empty());
    hand.root_view.focus(&lower);
    hand.key("z");
    EXPECT_EQ(upper.keys.size(), 1u);
    EXPECT_EQ(lower.keys.size(), 2u);
}

}  // namespace
}  // namespace tuft
