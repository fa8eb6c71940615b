// Renders controls, and compares the colours and touches at some points of the view.
#include "platform/image.h"
#include "platform/renderer.h"
#include "ui/support.h"

namespace tuft {
namespace {

constexpr Colour RED = "#ff0000", GREEN = "#00ff00";

class PaintedView : public testing::Test {
protected:
    static void SetUpTestSuite() { ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true})); }
    static void TearDownTestSuite() { close_window(); }

    // Renders the next frame, and returns its colour at a point.
    static Colour colour_at(Hand& hand, Vec2 at) {
        hand.frame();
        const Image image = read_back(*render_texture(*hand.root_view.draw_lists()[0], 540, 960));
        const uint8_t* p = image.at(int(at.x), int(at.y));
        return {p[0] / 255.f, p[1] / 255.f, p[2] / 255.f, p[3] / 255.f};
    }
};

TEST_F(PaintedView, RenderTransformsMovePicturesAndTouchesButNotTheLayout) {
    Hand hand;
    int presses = 0;
    auto& card = hand.page->add<Control>();
    card.place_at({200, 400, 100, 100});
    auto& button = card.add<Button>("", [&] { presses++; });
    button.place_at({0, 0, 100, 50});
    button.set_skin(plain_skin(RED));
    hand.frame();

    // A quarter turn clockwise moves the button from the upper half of the card to its right half.
    card.set_render_transform({.offset = {0, 100}, .rotation = PI / 2, .scale = {1, 2}});
    EXPECT_EQ(colour_at(hand, {300, 540}), RED);
    EXPECT_EQ(colour_at(hand, {200, 540}).a, 0);
    EXPECT_EQ(colour_at(hand, {250, 420}).a, 0);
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

// Red in the upper half and green in the lower one.
struct TwoColours : Scene {
    void paint(Ctx& c) override {
        c.fillStyle = RED;
        c.fillRect(0, 0, 100, 50);
        c.fillStyle = GREEN;
        c.fillRect(0, 50, 100, 50);
    }
};

TEST_F(PaintedView, ASceneIsTransformedTintedAndFadedWithItsParent) {
    Hand hand;
    auto& card = hand.page->add<Control>();
    card.place_at({200, 400, 100, 100});
    auto& scene = card.add<TwoColours>();
    EXPECT_EQ(colour_at(hand, {250, 420}), RED);
    card.set_render_transform({.rotation = PI, .scale = {2, 2}});
    EXPECT_EQ(colour_at(hand, {160, 360}), GREEN);
    EXPECT_EQ(colour_at(hand, {340, 540}), RED);
    card.set_render_transform({});
    card.set_tint("#000000");
    EXPECT_EQ(colour_at(hand, {250, 420}), Colour("#000000"));
    card.set_tint("#ffffff");
    card.set_alpha(0.5);
    EXPECT_NEAR(colour_at(hand, {250, 420}).a, 0.5, 0.01);
    EXPECT_EQ(scene.view_box(), (Rect{200, 400, 100, 100}));
}

// A red square that the scene itself clips to the middle third.
struct ClippedSquare : Scene {
    void paint(Ctx& c) override {
        c.scissor({100, -100, 100, 400});
        c.fillStyle = RED;
        c.fillRect(0, 0, 300, 300);
    }
};

TEST_F(PaintedView, AScenesOwnClipKeepsTheRoundedCornersOfItsParent) {
    Hand hand;
    auto& frame = hand.page->add<Control>();
    frame.place_at({100, 200, 300, 300});
    frame.set_clip(ClipShape::rounded, 40);
    auto& scene = frame.add<ClippedSquare>();
    scene.place_at({0, 0, 300, 300});
    EXPECT_EQ(colour_at(hand, {203, 203}), RED) << "the clip of the scene has sharp corners";
    EXPECT_EQ(colour_at(hand, {197, 203}).a, 0);
    scene.place_at({-100, 0, 300, 300});
    EXPECT_EQ(colour_at(hand, {197, 203}), RED);
    EXPECT_EQ(colour_at(hand, {103, 203}).a, 0) << "the corner of the frame is round";
}

TEST_F(PaintedView, AListShowsOverhangingContentOnlyAtItsBeginningAndEnd) {
    Hand hand;
    auto& list = hand.page->add<ScrollArea>();
    list.place_at({100, 100, 200, 200});
    auto& content = list.add<Column>();
    content.set_min_size(200, 600);
    content.set_skin(plain_skin(RED));
    content.add<Control>().set_min_size(200, 600);
    auto& overhang = content.add<ColourBox>(GREEN);  // 20 units larger than the content, on each side
    overhang.place_at({-20, -20, 240, 640});
    EXPECT_EQ(colour_at(hand, {95, 200}), GREEN);
    EXPECT_EQ(colour_at(hand, {85, 200}).a, 0);
    EXPECT_EQ(colour_at(hand, {200, 95}), GREEN);  // the content begins at the list's upper edge
    EXPECT_EQ(colour_at(hand, {200, 303}).a, 0);   // the content goes on beyond the lower edge
    list.scroll_to({0, 200});
    EXPECT_EQ(colour_at(hand, {200, 95}).a, 0);
    list.scroll_to(list.max_offset());
    EXPECT_EQ(colour_at(hand, {200, 303}), GREEN);
}

}  // namespace
}  // namespace tuft
