// Tests that render controls and look at the colours of single points of the view.
#include "platform/image.h"
#include "platform/renderer.h"
#include "ui/support.h"

namespace tuft {
namespace {

constexpr Colour RED = "#ff0000", GREEN = "#00ff00";

class RenderedView : public testing::Test {
protected:
    static void SetUpTestSuite() { ASSERT_TRUE(open_window({.w = 64, .h = 64, .offscreen = true})); }
    static void TearDownTestSuite() { close_window(); }

    // Renders the next frame, and returns its colour at a point of the view.
    static Colour colour_at(Hand& hand, Vec2 at) {
        hand.frame();
        const Image image = read_back(*render_texture(*hand.root_view.draw_lists()[0], 540, 960));
        const uint8_t* p = image.at(int(at.x), int(at.y));
        return {p[0] / 255.f, p[1] / 255.f, p[2] / 255.f, p[3] / 255.f};
    }
    // Renders the next frame, and returns whether nothing is painted at a point of the view.
    static bool is_empty_at(Hand& hand, Vec2 at) { return colour_at(hand, at).a == 0; }
};

// A card, whose upper half is a red button.
class CardWithButtonTest : public RenderedView {
protected:
    CardWithButtonTest() {
        card.place_at(card_box);
        button.place_at({0, 0, 100, 50});
        button.set_skin(plain_skin(RED));
        hand.frame();
    }
    const Rect card_box{200, 400, 100, 100};
    const Vec2 on_button{250, 420};
    Hand hand;
    int presses = 0;
    Control& card = hand.page->add<Control>();
    Button& button = card.add<Button>("", [this] { presses++; });
};

TEST_F(CardWithButtonTest, ARenderTransformMovesThePictureAndTheTouchesButNotTheLayout) {
    // The card is 200 units wide after this, and the button fills its right half.
    const RenderTransform quarter_turn_and_wider{.offset = {0, 100}, .rotation = PI / 2, .scale = {1, 2}};
    card.set_render_transform(quarter_turn_and_wider);
    const Vec2 on_turned_button{300, 540}, at_end_of_button{340, 540}, left_of_button{200, 540};
    EXPECT_EQ(colour_at(hand, on_turned_button), RED);
    EXPECT_TRUE(is_empty_at(hand, left_of_button));
    EXPECT_TRUE(is_empty_at(hand, on_button)) << "the button has moved away from here";
    EXPECT_EQ(card.box(), card_box);
    hand.tap(left_of_button);
    EXPECT_EQ(presses, 0);
    hand.tap(at_end_of_button);
    EXPECT_EQ(presses, 1);
    hand.tap(button);
    EXPECT_EQ(presses, 2);
}

TEST_F(CardWithButtonTest, ACardThatIsScaledToNoWidthCannotBeTouched) {
    const RenderTransform without_width{.scale = {0, 1}};
    card.set_render_transform(without_width);
    hand.tap(on_button);
    EXPECT_EQ(presses, 0);
}

// A square that is red in the upper half and green in the lower one.
struct RedAboveGreen : Scene {
    void paint(Ctx& c) override {
        c.fillStyle = RED;
        c.fillRect(0, 0, 100, 50);
        c.fillStyle = GREEN;
        c.fillRect(0, 50, 100, 50);
    }
};

// A scene on a card. It is red above and green below.
class SceneOnACardTest : public RenderedView {
protected:
    SceneOnACardTest() {
        card.place_at(card_box);
        EXPECT_EQ(colour_at(hand, in_upper_half), RED);
    }
    const Rect card_box{200, 400, 100, 100};
    const Vec2 in_upper_half{250, 420};
    Hand hand;
    Control& card = hand.page->add<Control>();
    Control& scene = card.add<RedAboveGreen>();
};

TEST_F(SceneOnACardTest, IsTransformedWithTheCard) {
    const RenderTransform upside_down_and_twice_as_large{.rotation = PI, .scale = {2, 2}};
    card.set_render_transform(upside_down_and_twice_as_large);
    const Vec2 near_top_left{160, 360}, near_bottom_right{340, 540};
    EXPECT_EQ(colour_at(hand, near_top_left), GREEN);
    EXPECT_EQ(colour_at(hand, near_bottom_right), RED);
}

TEST_F(SceneOnACardTest, IsTintedAndFadedWithTheCard) {
    const Colour black = "#000000", white = "#ffffff";
    card.set_tint(black);
    EXPECT_EQ(colour_at(hand, in_upper_half), black);
    card.set_tint(white);
    card.set_alpha(0.5);
    EXPECT_NEAR(colour_at(hand, in_upper_half).a, 0.5, 0.01);
    EXPECT_EQ(scene.view_box(), card_box);
}

// A square of 300 × 300 units, of which only a red strip in the middle is visible.
struct StripInTheMiddle : Scene {
    static constexpr double STRIP_LEFT = 100, STRIP_WIDTH = 100;
    void paint(Ctx& c) override {
        c.scissor({STRIP_LEFT, -100, STRIP_WIDTH, 400});
        c.fillStyle = RED;
        c.fillRect(0, 0, 300, 300);
    }
};

TEST_F(RenderedView, AScissorInASceneKeepsTheRoundedCornersOfItsParent) {
    Hand hand;
    const Rect frame_box{100, 200, 300, 300};
    auto& frame = hand.page->add<Control>();
    frame.place_at(frame_box);
    frame.set_clip(ClipShape::rounded, 40);
    auto& scene = frame.add<StripInTheMiddle>();
    scene.place_at({0, 0, 300, 300});
    const double strip_left = frame_box.x + StripInTheMiddle::STRIP_LEFT, near_top = frame_box.y + 3;
    const Vec2 in_corner_of_strip{strip_left + 3, near_top}, left_of_strip{strip_left - 3, near_top};
    EXPECT_EQ(colour_at(hand, in_corner_of_strip), RED) << "the strip has sharp corners";
    EXPECT_TRUE(is_empty_at(hand, left_of_strip));

    const Rect with_strip_at_left_edge_of_frame{-StripInTheMiddle::STRIP_LEFT, 0, 300, 300};
    scene.place_at(with_strip_at_left_edge_of_frame);
    EXPECT_EQ(colour_at(hand, left_of_strip), RED) << "the strip has moved here";
    const Vec2 in_corner_of_frame{frame_box.x + 3, near_top};
    EXPECT_TRUE(is_empty_at(hand, in_corner_of_frame)) << "the corner of the frame is round";
}

TEST_F(RenderedView, AListShowsOverhangingContentOnlyAtItsBeginningAndEnd) {
    Hand hand;
    auto& list = hand.page->add<ScrollArea>();
    list.place_at({100, 100, 200, 200});
    auto& content = list.add<Column>();
    content.set_min_size(200, 600);
    content.set_skin(plain_skin(RED));
    content.add<Control>().set_min_size(200, 600);
    auto& overhang = content.add<ColourBox>(GREEN);
    overhang.place_at({-20, -20, 240, 640});  // reaches 20 units beyond the content on each side

    const Vec2 just_left_of_list{95, 200}, further_left{85, 200}, just_above_list{200, 95}, just_below_list{200, 303};
    EXPECT_EQ(colour_at(hand, just_left_of_list), GREEN);
    EXPECT_TRUE(is_empty_at(hand, further_left)) << "at most 10 units of the overhang are visible";
    EXPECT_EQ(colour_at(hand, just_above_list), GREEN) << "the list shows the beginning of its content";
    EXPECT_TRUE(is_empty_at(hand, just_below_list)) << "the content continues below the visible part";

    const Vec2 middle{0, 200};
    list.scroll_to(middle);
    EXPECT_TRUE(is_empty_at(hand, just_above_list));
    list.scroll_to(list.max_offset());
    EXPECT_EQ(colour_at(hand, just_below_list), GREEN) << "the list shows the end of its content";
}

}  // namespace
}  // namespace tuft
