// What the player sees at a point of the view, and whether it is touched there.
#include "platform/image.h"
#include "platform/renderer.h"
#include "ui/support.h"

namespace tuft {
namespace {

class Seen : public testing::Test {
protected:
    static void SetUpTestSuite() { ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true})); }
    static void TearDownTestSuite() { close_window(); }

    // What is seen at a point of the view.
    static Colour seen(Hand& hand, Vec2 at) {
        hand.frame();
        const Image image = read_back(*render_texture(*hand.root_view.draw_lists()[0], 540, 960));
        const uint8_t* p = image.at(int(at.x), int(at.y));
        return {p[0] / 255.f, p[1] / 255.f, p[2] / 255.f, p[3] / 255.f};
    }
};

// Upper half rose, lower half mint.
struct Square : Scene {
    void paint(Ctx& c) override {
        c.fillStyle = "#ff0000";
        c.fillRect(0, 0, 100, 50);
        c.fillStyle = "#00ff00";
        c.fillRect(0, 50, 100, 50);
    }
};

TEST_F(Seen, TextAndChildrenAndTouchesFollowWithoutANewLayout) {
    Hand hand;
    int presses = 0;
    auto& card = hand.page->add<Control>();
    card.place_at({200, 400, 100, 100});
    auto& button = card.add<Button>("", [&] { presses++; });
    button.place_at({0, 0, 100, 50});
    button.set_skin(plain_skin("#ff0000"));
    hand.frame();

    // A quarter turn about the middle, twice as wide and moved: what was above is now at the right.
    card.set_render_transform({.offset = {0, 100}, .rotation = PI / 2, .scale = {1, 2}});
    EXPECT_EQ(seen(hand, {300, 540}), Colour("#ff0000"));
    EXPECT_EQ(seen(hand, {200, 540}).a, 0);
    EXPECT_EQ(seen(hand, {250, 420}).a, 0);
    EXPECT_EQ(card.box(), (Rect{200, 400, 100, 100}));
    hand.tap(Vec2{200, 540});
    EXPECT_EQ(presses, 0);
    hand.tap(Vec2{340, 540});
    EXPECT_EQ(presses, 1);
    hand.tap(button);
    EXPECT_EQ(presses, 2);

    card.set_render_transform({.scale = {0, 1}});
    hand.tap(Vec2{250, 420});
    EXPECT_EQ(presses, 2);
}

TEST_F(Seen, ASceneHeedsWhatItsParentWears) {
    Hand hand;
    auto& card = hand.page->add<Control>();
    card.place_at({200, 400, 100, 100});
    auto& scene = card.add<Square>();
    EXPECT_EQ(seen(hand, {250, 420}), Colour("#ff0000"));
    card.set_render_transform({.rotation = PI, .scale = {2, 2}});
    EXPECT_EQ(seen(hand, {160, 360}), Colour("#00ff00"));
    EXPECT_EQ(seen(hand, {340, 540}), Colour("#ff0000"));
    card.set_render_transform({});
    card.set_tint("#000000");
    EXPECT_EQ(seen(hand, {250, 420}), Colour("#000000"));
    card.set_tint("#ffffff");
    card.set_alpha(0.5);
    EXPECT_NEAR(seen(hand, {250, 420}).a, 0.5, 0.01);
    EXPECT_EQ(scene.view_box(), (Rect{200, 400, 100, 100}));
}

// Red, but only in its middle third.
struct Stripe : Scene {
    void paint(Ctx& c) override {
        c.scissor({100, -100, 100, 400});
        c.fillStyle = "#ff0000";
        c.fillRect(0, 0, 300, 300);
    }
};

TEST_F(Seen, WhatASceneCutsKeepsItsCornersInsideARoundFrame) {
    Hand hand;
    auto& frame = hand.page->add<Control>();
    frame.place_at({100, 200, 300, 300});
    frame.set_clip(ClipShape::rounded, 40);
    auto& scene = frame.add<Stripe>();
    scene.place_at({0, 0, 300, 300});
    EXPECT_EQ(seen(hand, {203, 203}), Colour("#ff0000")) << "the round corners are elsewhere";
    EXPECT_EQ(seen(hand, {197, 203}).a, 0);
    scene.place_at({-100, 0, 300, 300});
    EXPECT_EQ(seen(hand, {197, 203}), Colour("#ff0000"));
    EXPECT_EQ(seen(hand, {103, 203}).a, 0) << "but here is one";
}

// Lips and shadows hang over the edges of a list, but nothing that was scrolled away.
TEST_F(Seen, AListPaintsOverItsNeighboursOnlyWhereItEnds) {
    Hand hand;
    auto& list = hand.page->add<ScrollArea>();
    list.place_at({100, 100, 200, 200});
    auto& content = list.add<Column>();
    content.set_min_size(200, 600);
    content.set_skin(plain_skin("#ff0000"));
    content.add<Control>().set_min_size(200, 600);
    auto& wide = content.add<ColourBox>(Colour("#00ff00"));
    wide.place_at({-20, -20, 240, 640});
    EXPECT_EQ(seen(hand, {95, 200}), Colour("#00ff00"));
    EXPECT_EQ(seen(hand, {85, 200}).a, 0);
    EXPECT_EQ(seen(hand, {200, 95}), Colour("#00ff00"));  // it begins here
    EXPECT_EQ(seen(hand, {200, 303}).a, 0);               // and goes on there
    list.scroll_to({0, 200});
    EXPECT_EQ(seen(hand, {200, 95}).a, 0);
    list.scroll_to(list.max_offset());
    EXPECT_EQ(seen(hand, {200, 303}), Colour("#00ff00"));
}

}  // namespace
}  // namespace tuft
