/*
 * Fills draw lists with rectangles, groups, clips and stored lists, renders them into an offscreen
 * window, and compares pixels, draw calls and GPU object counts with values worked out by hand.
 * The tests based on RenderedTest share one window per suite, so a test that resizes it must
 * restore 100 × 100 for the next. Each test starts with an empty `list`, but rendering doesn't
 * clear it: later renders in a test draw the earlier commands again. last_frame_cost() describes
 * the latest frame, so it is read right after rendering. The RendererWithoutGpu tests have no
 * fixture, and open and close the window themselves.
 */
#include "rendered.h"

#include <SDL2/SDL_events.h>

#include <cmath>

#include "platform/text.h"

namespace tuft {
namespace {

constexpr Rect ALL{0, 0, 100, 100};  // the whole window

constexpr Colour HALF_OPACITY{1, 1, 1, .5f};  // a tint that makes a stored list half transparent

// GoogleTest sets up a window once per fixture class. This empty subclass gives the tests below a
// suite of their own, apart from the other classes that derive from RenderedTest.
class RendererTest : public RenderedTest {};

// Returns the command that begins a blurred group. Everything up to the next End is blurred.
DrawList::Group blur_group(double sigma, const Rect& bounds) {
    return {.mode = DrawList::Group::blur, .sigma = sigma, .bounds = bounds};
}

// Returns a separate list of 4 vertices and 6 indices, small enough to contrast with
// rectangle_of_many_tiles. Its coordinates are its own, so a Stored command can still move or
// scale it.
DrawList rectangle(const Rect& r, Colour colour) {
    DrawList list;
    add_rect(list, r, colour);
    return list;
}

// Returns a list that looks like one rectangle, but has so many vertices that it gets its own buffer on the GPU.
DrawList rectangle_of_many_tiles(const Rect& r, Colour colour) {
    // These make 1000 tiles with 4000 vertices. If the numbers were lowered too far, the list
    // would no longer get its own buffer, and the tests that compare small and large lists would
    // test the same path twice.
    constexpr int COLUMNS = 40, ROWS = 25;
    DrawList list;
    // Neighbouring tiles share their edges, so they leave no gaps. For a rectangle of 20 × 10, a
    // tile measures 0.5 × 0.4 pixels, which is less than a pixel.
    const double tile_w = r.w / COLUMNS, tile_h = r.h / ROWS;
    for (int row = 0; row < ROWS; row++)
        for (int column = 0; column < COLUMNS; column++)
            add_rect(list, {r.x + tile_w * column, r.y + tile_h * row, tile_w, tile_h}, colour);
    return list;
}

// Each case paints the window with `below`, which is (128, 192, 64), and then draws over it. Red
// at half opacity gives (255 + 128) / 2 ≈ 192, 192 / 2 = 96 and 64 / 2 = 32, so #c06020.
// Multiplying at half opacity lands midway between the background and the fully multiplied colour:
// 128 and 64 give 96, or 0x60.
TEST_F(RendererTest, BlendModesCombineColours) {
    const Colour below = "#80c040";
    const struct {
        const char* name;
        Blend blend;
        Colour drawn, result;
    } cases[] = {
        {"opaque red", Blend::normal, "#ff0000", "#ff0000"},
        {"red at half opacity", Blend::normal, "rgba(255,0,0,.5)", "#c06020"},
        {"adds a quarter of full red", Blend::add, "rgba(255,0,0,.25)", "#c0c040"},
        {"adds more than a channel can hold", Blend::add, "#ffffff", "#ffffff"},
        {"halves all channels", Blend::multiply, "#808080", "#406020"},
        {"halves all channels, at half opacity", Blend::multiply, "rgba(128,128,128,.5)", "#609030"},
        {"multiplies, but is transparent", Blend::multiply, "rgba(0,0,0,0)", below},
    };
    for (const auto& c : cases) {
        DrawList frame;
        add_rect(frame, ALL, below);
        add_rect(frame, ALL, c.drawn, c.blend);
        EXPECT_TRUE(near(render(frame), 50, 50, c.result)) << c.name;
    }
}

// A plain colour, a gradient, a stored list and a second list must all fit into one draw call.
// This is possible because none of them has a texture of its own: they all take their pixels from
// the atlas.
TEST_F(RendererTest, TrianglesShareADrawCallUnlessTheirBlendModesDiffer) {
    const Rect top_left{0, 0, 50, 50}, top_right{50, 0, 50, 50};
    const Rect bottom_left{0, 50, 50, 50}, bottom_right{50, 50, 50, 50};
    const ColourStop stops[] = {{0, "#ff0000"}, {1, "#0000ff"}};
    const auto gradient = atlas_linear_gradient(stops);
    add_rect(list, top_left, Colour("#ff0000"));
    add_rect(list, top_right, UNTINTED, Blend::normal, *gradient);
    list.commands.push_back(DrawList::Stored{.list = stored(rectangle(bottom_left, "#00ff00"), bottom_left)});
    const DrawList second_list = rectangle(bottom_right, "#0000ff");
    const DrawList* const lists[] = {&list, &second_list};
    render_frame(lists, "#ffffff");
    EXPECT_EQ(last_frame_cost().draw_calls, 1);

    // Add a rectangle with another blend mode. It is drawn after the other triangles of `list`, and before second_list.
    add_rect(list, ALL, Colour("#222222"), Blend::add);
    // The last rectangle can't join the first draw call, although both use the normal blend mode,
    // because that would move it in front of the added colour in the drawing order.
    render_frame(lists, "#ffffff");
    EXPECT_EQ(last_frame_cost().draw_calls, 3) << "one before, one with and one after the other blend mode";
}

TEST_F(RendererTest, StoredListsShareADrawCallIfTheirClipsCutNothingOff) {
    const Rect square_box{0, 0, 20, 20};
    const auto square = stored(rectangle(square_box, "#ff0000"), square_box);
    // Sets the clip before each square, because a clip stays in force until the next Clip command.
    // An empty optional removes the clip of the previous square.
    const auto add_square = [&](Vec2 at, std::optional<RoundedClip> clip) {
        list.commands.push_back(DrawList::Clip{.inner = clip});
        list.commands.push_back(DrawList::Stored{.list = square, .to_pixels = Transform::translation(at.x, at.y)});
    };
    // Both boxes contain their square completely. The second square spans 40 to 60 horizontally
    // and 10 to 30 vertically, 5 pixels inside its clip on each side, so the round corners with a
    // radius of 3 don't reach it either.
    const RoundedClip around_second{.box = {35, 5, 30, 30}, .radius = 3}, around_third{.box = {65, 0, 35, 100}};
    add_square({10, 10}, {});
    add_square({40, 10}, around_second);
    add_square({70, 10}, around_third);
    render(list);
    constexpr int CALLS_FOR_FIRST_THREE = 1;
    EXPECT_EQ(last_frame_cost().draw_calls, CALLS_FOR_FIRST_THREE);

    // Add three more squares to the list, which still has the first three.
    const RoundedClip cuts_off_right_part{.box = {65, 0, 15, 100}};
    // With a radius of half its side, this clip is a circle around (20, 50). The centre of pixel
    // (11, 41) is about 12 pixels away from there, beyond the radius of 10, and so it must stay
    // white.
    const RoundedClip cuts_off_corners{.box = {10, 40, 20, 20}, .radius = 10};
    const RoundedClip cuts_off_nothing{.box = {35, 35, 30, 30}};
    // This square spans 70 to 90, but its clip ends at 80. That leaves the pixel at 75 red and the
    // one at 85 white.
    add_square({70, 40}, cuts_off_right_part);
    add_square({10, 40}, cuts_off_corners);
    add_square({40, 40}, cuts_off_nothing);
    const Image image = render(list);
    constexpr int CALLS_FOR_CUT_OFF_SQUARES = 2, CALLS_FOR_LAST_SQUARE = 1;
    EXPECT_EQ(last_frame_cost().draw_calls, CALLS_FOR_FIRST_THREE + CALLS_FOR_CUT_OFF_SQUARES + CALLS_FOR_LAST_SQUARE)
        << "each square that is cut off needs its own draw call, and so the last square can't share the first one";
    const Vec2 in_left_part{75, 50}, in_right_part{85, 50}, in_round_corner{11, 41}, in_corner_of_last{41, 41};
    EXPECT_TRUE(near(image, in_left_part, "#ff0000"));
    EXPECT_TRUE(near(image, in_right_part, "#ffffff"));
    EXPECT_TRUE(near(image, in_round_corner, "#ffffff"));
    EXPECT_TRUE(near(image, in_corner_of_last, "#ff0000"));
}

TEST_F(RendererTest, ListsAndGroupsOutsideTheWindowAreNotDrawn) {
    const auto square = stored(rectangle({0, 0, 10, 10}, "#ff0000"), {0, 0, 10, 10});
    const Transform right_of_window = Transform::translation(200, 0), left_of_window = Transform::translation(-50, 0);
    const DrawList::Group group_below_window{.bounds = {0, 300, 50, 50}};
    // This group has no bounds, and its rectangle covers the window. It can only stay invisible if
    // skipping the outer group also skips everything nested in it.
    const DrawList::Group blurred_group_inside_it{.mode = DrawList::Group::blur, .sigma = 2};
    list.commands.push_back(DrawList::Stored{.list = square, .to_pixels = right_of_window});
    list.commands.push_back(DrawList::Stored{.list = square, .to_pixels = left_of_window, .tint = HALF_OPACITY});
    list.commands.push_back(group_below_window);
    list.commands.push_back(blurred_group_inside_it);
    add_rect(list, ALL, Colour("#0000ff"));
    // One End closes the blurred group and the other the group below the window. The renderer must
    // count them correctly even while it skips, or the green rectangle further down would be lost
    // as well.
    list.commands.push_back(DrawList::End{});
    list.commands.push_back(DrawList::End{});
    EXPECT_TRUE(near(render(list), 50, 50, "#ffffff"));
    EXPECT_EQ(last_frame_cost().draw_calls, 0);

    add_rect(list, ALL, Colour("#00ff00"));
    EXPECT_TRUE(near(render(list), 50, 50, "#00ff00")) << "later commands must still be drawn";
}

// Draws stored lists with a red rectangle, and a blue one on the right that covers half of it.
class StoredListTest : public RenderedTest {
protected:
    // Returns two lists that look the same. The second one is so large that it has its own buffer on the GPU.
    static std::vector<std::shared_ptr<StoredList>> small_and_large_list() {
        const Rect left{0, 0, 20, 10}, right{10, 0, 20, 10};
        std::vector<std::shared_ptr<StoredList>> lists;
        // The loop variable is a copy, since the elements of an initializer list are const and the
        // blue rectangle still has to be added. It comes last in both lists, so blue lies on top
        // where the two overlap.
        for (DrawList drawing : {rectangle(left, "#ff0000"), rectangle_of_many_tiles(left, "#ff0000")}) {
            add_rect(drawing, right, Colour("#0000ff"));
            lists.push_back(stored(drawing, {0, 0, 30, 10}));
        }
        return lists;
    }
    // Positions in the coordinates of the list: only red covers 0 to 10, both cover 10 to 20, and
    // only blue covers 20 to 30.
    static constexpr Vec2 ON_RED{5, 5}, ON_OVERLAP{15, 5}, ON_BLUE{25, 5};
};

TEST_F(StoredListTest, AStoredListCanBeMovedRotatedAndScaled) {
    // The rightmost transform applies first. ON_RED at (5, 5) is scaled to (10, 10), rotated to
    // (-10, 10) and moved to (40, 20). The whole drawing of 30 × 10 ends up at 30 to 50
    // horizontally and 10 to 70 vertically.
    const Transform moved_rotated_scaled =
        Transform::translation(50, 10) * Transform::rotation(PI / 2) * Transform::scaling(2);
    for (const auto& red_and_blue : small_and_large_list()) {
        DrawList frame;
        frame.commands.push_back(DrawList::Stored{.list = red_and_blue, .to_pixels = moved_rotated_scaled});
        const Image image = render(frame);
        EXPECT_TRUE(near(image, moved_rotated_scaled * ON_RED, "#ff0000"));
        EXPECT_TRUE(near(image, moved_rotated_scaled * ON_BLUE, "#0000ff"));
        // The distance of 7 is in list coordinates, so it is also transformed. The two points
        // become (54, 20) and (26, 20), just outside the drawing on either side.
        const Vec2 above_drawing = ON_RED - Vec2{0, 7}, below_drawing = ON_RED + Vec2{0, 7};
        EXPECT_TRUE(near(image, moved_rotated_scaled * above_drawing, "#ffffff"));
        EXPECT_TRUE(near(image, moved_rotated_scaled * below_drawing, "#ffffff"));
    }
}

// The shapes must be combined first and faded afterwards. If each were faded by itself, the
// overlap would be blue at half opacity over #ff8080, about #8040c0, instead of #8080ff.
TEST_F(StoredListTest, AStoredListFadesAsAWhole) {
    for (const auto& red_and_blue : small_and_large_list()) {
        DrawList frame;
        frame.commands.push_back(DrawList::Stored{.list = red_and_blue, .tint = HALF_OPACITY});
        const Image image = render(frame);
        EXPECT_TRUE(near(image, ON_RED, "#ff8080"));
        EXPECT_TRUE(near(image, ON_OVERLAP, "#8080ff")) << "the red rectangle must not shine through";
    }
}

// The tint works on each channel: full red becomes 255 × 0.5 ≈ 0x80, and full blue 255 × 0.25 ≈
// 0x40. Its alpha is 1, so the white background doesn't show through.
TEST_F(StoredListTest, ATintMultipliesTheColoursOfAStoredList) {
    const Colour half_red_and_quarter_blue{.5f, 1, .25f, 1};
    for (const auto& red_and_blue : small_and_large_list()) {
        DrawList frame;
        frame.commands.push_back(DrawList::Stored{.list = red_and_blue, .tint = half_red_and_quarter_blue});
        const Image image = render(frame);
        EXPECT_TRUE(near(image, ON_RED, "#800000"));
        EXPECT_TRUE(near(image, ON_BLUE, "#000040"));
    }
}

// Unlike a list that fades as a whole, an added list lets both shapes count where they overlap. If
// blue hid the red there, the result would be #004080 rather than #804080.
TEST_F(StoredListTest, ColoursOfAStoredListCanBeAddedToThoseOfTheBackground) {
    for (const auto& red_and_blue : small_and_large_list()) {
        DrawList frame;
        add_rect(frame, ALL, Colour("#004000"));
        frame.commands.push_back(DrawList::Stored{.list = red_and_blue, .tint = HALF_OPACITY, .blend = Blend::add});
        const Image image = render(frame);
        EXPECT_TRUE(near(image, ON_RED, "#804000"));
        EXPECT_TRUE(near(image, ON_OVERLAP, "#804080")) << "half of the red and half of the blue are added";
    }
}

// Multiplying by black gives black, and half opacity mixes that evenly with the background:
// #80ff40 becomes #408020.
TEST_F(RendererTest, AFadedListKeepsTheBlendModeOfItsShapes) {
    const Rect left_half{0, 0, 50, 50}, right_half{50, 0, 50, 50};
    DrawList shade;
    add_rect(shade, left_half, Colour("#000000"), Blend::multiply);
    add_rect(shade, right_half, Colour("#000000"), Blend::multiply);
    add_rect(list, ALL, Colour("#80ff40"));
    list.commands.push_back(DrawList::Stored{.list = stored(shade, ALL), .tint = HALF_OPACITY});
    EXPECT_TRUE(near(render(list), left_half.centre(), "#408020")) << "half as bright as the background";
}

TEST_F(RendererTest, NestedStoredListsCombineTheirTransformsAndTints) {
    const auto white_square = stored(rectangle({0, 0, 10, 10}, "#ffffff"), {0, 0, 10, 10});
    const Colour half_red{.5f, 1, 1, 1}, half_green{1, .5f, 1, 1};
    const Transform moved_right = Transform::translation(10, 0), enlarged = Transform::scaling(3);
    // `middle` only holds a command that refers to another stored list. Its bounds have to include
    // the move of that inner list, which is why `outer` starts at x = 10 and not at 0.
    DrawList middle;
    middle.commands.push_back(DrawList::Stored{.list = white_square, .to_pixels = moved_right, .tint = half_green});
    const auto outer = stored(middle, {10, 0, 10, 10});
    list.commands.push_back(DrawList::Stored{.list = outer, .to_pixels = enlarged, .tint = half_red});
    const Image image = render(list);
    // The move applies before the enlargement, so (5, 5) goes to (15, 5) and then to (45, 15), in
    // a square that spans 30 to 60. With the opposite order it would span 10 to 40, which would
    // cover left_of_square and miss the centre. The tints multiply to (.5, .5, 1), which turns
    // white into #8080ff.
    const Vec2 centre_of_square = enlarged * (moved_right * Vec2{5, 5}), left_of_square{15, 15};
    EXPECT_TRUE(near(image, centre_of_square, "#8080ff"));
    EXPECT_TRUE(near(image, left_of_square, "#ffffff"));
}

// The stored list needs a layer of its own, or erasing and masking would also remove the yellow
// background.
TEST_F(RendererTest, ErasingAndMaskingOnlyAffectTheirOwnList) {
    DrawList drawing = rectangle({0, 0, 60, 60}, "#ff0000");
    const Rect half_erased{0, 0, 30, 30}, mask{0, 0, 60, 40}, drawn_after_mask{40, 45, 10, 10};
    add_rect(drawing, half_erased, Colour("rgba(0,0,0,.5)"), Blend::erase);
    // The mask applies to what the list has drawn before this group, and not to what follows its
    // End. Only the opacity of the mask counts: its green appears nowhere in the result.
    drawing.commands.push_back(DrawList::Group{.mode = DrawList::Group::mask});
    add_rect(drawing, mask, Colour("#00ff00"));
    drawing.commands.push_back(DrawList::End{});
    add_rect(drawing, drawn_after_mask, Colour("#0000ff"));

    const Vec2 offset{10, 10};
    add_rect(list, ALL, Colour("#ffff00"));
    list.commands.push_back(DrawList::Stored{.list = stored(drawing, {0, 0, 60, 60}),
                                             .to_pixels = Transform::translation(offset.x, offset.y)});
    const Image image = render(list);
    EXPECT_TRUE(near(image, half_erased.centre() + offset, "#ff8000")) << "red at half opacity on yellow";
    // These are window positions. Without the offset of 10, they are (50, 10), right of the erased
    // part but in the mask, and (10, 50), below the mask that ends at 40.
    const Vec2 in_mask_but_not_erased{60, 20}, below_mask{20, 60}, outside_drawing{90, 90};
    EXPECT_TRUE(near(image, in_mask_but_not_erased, "#ff0000"));
    EXPECT_TRUE(near(image, below_mask, "#ffff00")) << "the mask hides this part of the red square";
    EXPECT_TRUE(near(image, drawn_after_mask.centre() + offset, "#0000ff"));
    EXPECT_TRUE(near(image, outside_drawing, "#ffff00")) << "the background must not be masked";
}

TEST_F(RendererTest, BlurIsGaussian) {
    constexpr double RIGHT_EDGE = 50;
    // The other three edges are 100 pixels outside the window, more than 11 times the largest
    // sigma, so they don't affect the measured pixels.
    const Rect beyond_window{-100, -100, 100 + RIGHT_EDGE, 300};  // only its right edge is inside the window
    for (const double sigma : {0.8, 3.0, 9.0}) {
        DrawList frame;
        frame.commands.push_back(blur_group(sigma, beyond_window));
        add_rect(frame, beyond_window, Colour("#000000"));
        frame.commands.push_back(DrawList::End{});
        const Image image = render(frame);
        for (const int x : {30, 45, 48, 49, 50, 51, 54, 60, 80}) {
            const double distance_from_edge = x + 0.5 - RIGHT_EDGE;
            // Blurring a straight edge with a Gaussian gives this function of the distance.
            // Distances are measured from the centre of a pixel: for x = 50 and sigma 3, the
            // distance is 0.5, the opacity about 0.43 and the brightness about 144.
            const double opacity = 0.5 * std::erfc(distance_from_edge / (sigma * std::sqrt(2.0)));
            const double expected_brightness = 255 * (1 - opacity);
            EXPECT_NEAR(image.at(x, 50)[0], expected_brightness, 8) << "sigma " << sigma << ", x " << x;
        }
        const Vec2 near_top_left{5, 2};
        EXPECT_TRUE(near(image, near_top_left, "#000000")) << "the window's edges must not be blurred";
    }
}

// Infinity and NaN have to get through too. The look of the blurred square itself is left open:
// the test only requires that later shapes are drawn and that a distant pixel stays almost white.
TEST_F(RendererTest, HugeBlursAreHarmless) {
    const Rect blurred_square{40, 40, 20, 20}, later_square{0, 0, 10, 10};
    for (const double sigma : {5000.0, 1e9, 1e300, double(INFINITY), double(NAN)}) {
        DrawList frame;
        frame.commands.push_back(blur_group(sigma, blurred_square));
        add_rect(frame, blurred_square, Colour("#000000"));
        frame.commands.push_back(DrawList::End{});
        add_rect(frame, later_square, Colour("#ff0000"));
        const Image image = render(frame);
        EXPECT_TRUE(near(image, later_square.centre(), "#ff0000")) << sigma;
        const Vec2 elsewhere{90, 90};
        EXPECT_TRUE(near(image, elsewhere, "#ffffff", 4)) << sigma;
    }
}

class ClipTest : public RenderedTest {
protected:
    static constexpr Rect INNER_CLIP{0, 0, 20, 10};
    // Renders a stored list that fills INNER_CLIP with red. `place` transforms the list together with this clip.
    // `outer_clip` applies in addition, and isn't transformed.
    Image render_red_inner_clip(const Transform& place, const RoundedClip& outer_clip) {
        // The rectangle is larger than the clip, so the edges of the red area come from the clips
        // alone. The outer clip is set in `list`, before the Stored command, and so it is in force
        // when the stored list is drawn.
        DrawList drawing;
        drawing.commands.push_back(DrawList::Clip{.inner = RoundedClip{.box = INNER_CLIP}});
        add_rect(drawing, ALL, Colour("#ff0000"));
        list.commands.push_back(DrawList::Clip{.inner = outer_clip});
        list.commands.push_back(DrawList::Stored{.list = stored(drawing, ALL), .to_pixels = place});
        return render(list);
    }
};

TEST_F(ClipTest, AClipAppliesUntilTheNextOne) {
    const RoundedClip frame{.box = {10, 10, 60, 40}, .radius = 15};
    const Rect after_clip{80, 80, 10, 10};
    list.commands.push_back(DrawList::Clip{.inner = frame});
    add_rect(list, ALL, Colour("#ff0000"));
    // The clip was set before this group and must also limit what the group draws. Blue at half
    // opacity over red gives #800080 inside the frame, and the corner has to stay white.
    list.commands.push_back(DrawList::Group{.mode = DrawList::Group::fade, .alpha = .5});
    add_rect(list, ALL, Colour("#0000ff"));
    list.commands.push_back(DrawList::End{});
    list.commands.push_back(DrawList::Clip{});
    add_rect(list, after_clip, Colour("#00ff00"));
    const Image image = render(list);
    // The top left corner is rounded around (25, 25). The centre of pixel (12, 12) is about 17.7
    // pixels away, beyond the radius of 15. At the left edge, y = 30 is below the rounded part, so
    // pixel 11 is fully covered.
    const Vec2 in_frame{40, 30}, at_left_edge{11, 30}, beyond_left_edge{8, 30}, in_corner{12, 12};
    EXPECT_TRUE(near(image, in_frame, "#800080"));
    EXPECT_TRUE(near(image, at_left_edge, "#800080"));
    EXPECT_TRUE(near(image, beyond_left_edge, "#ffffff"));
    EXPECT_TRUE(near(image, in_corner, "#ffffff")) << "the corner is round";
    EXPECT_TRUE(near(image, after_clip.centre(), "#00ff00"));
}

TEST_F(ClipTest, PixelsThatAClipCoversByHalfAreHalfTransparent) {
    // The box spans 10.5 to 30.5, so it covers half of pixel 10 and half of pixel 30 in both
    // directions. Black at half opacity on white gives #808080.
    const RoundedClip between_pixels{.box = {10.5, 10.5, 20, 20}};
    list.commands.push_back(DrawList::Clip{.inner = between_pixels});
    add_rect(list, ALL, Colour("#000000"));
    const Image image = render(list);
    for (const int edge : {10, 30}) {
        EXPECT_TRUE(near(image, edge, 20, "#808080")) << "vertical edge";
        EXPECT_TRUE(near(image, 20, edge, "#808080")) << "horizontal edge";
    }
}

TEST_F(ClipTest, AClipInAStoredListIsTransformedWithTheList) {
    const RoundedClip upper_part_of_window{.box = {0, 0, 100, 30}};
    const Transform moved_rotated_scaled =
        Transform::translation(50, 10) * Transform::rotation(PI / 2) * Transform::scaling(2);
    const Image image = render_red_inner_clip(moved_rotated_scaled, upper_part_of_window);
    // In the window, these are (40, 20) and (20, 20). Both are within the outer clip, so only the
    // inner clip can hide the second one.
    const Vec2 in_left_half = moved_rotated_scaled * Vec2{5, 5}, below_inner_clip = moved_rotated_scaled * Vec2{5, 15};
    EXPECT_TRUE(near(image, in_left_half, "#ff0000"));
    EXPECT_TRUE(near(image, below_inner_clip, "#ffffff"));
    // This point lands at (40, 40), below the outer clip that ends at 30. If the outer clip were
    // rotated along with the list, the point could wrongly stay visible.
    const Vec2 in_right_half = moved_rotated_scaled * Vec2{15, 5};
    EXPECT_TRUE(near(image, in_right_half, "#ffffff")) << "after the rotation, this half is below the outer clip";
}

TEST_F(ClipTest, AnInnerClipKeepsTheRoundCornersOfTheOuterOne) {
    const RoundedClip round_frame{.box = {10, 10, 60, 40}, .radius = 15};
    const Transform to_corner_of_frame = Transform::translation(10, 10);
    // The inner clip lands at 10 to 30 horizontally and 10 to 20 vertically, right in the rounded
    // corner of the frame. Intersecting just the two boxes would lose the rounding and paint pixel
    // (12, 12) red.
    const Image image = render_red_inner_clip(to_corner_of_frame, round_frame);
    const Vec2 in_round_corner{12, 12}, in_both_clips{25, 15}, right_of_inner_clip{35, 15};
    EXPECT_TRUE(near(image, in_round_corner, "#ffffff"));
    EXPECT_TRUE(near(image, in_both_clips, "#ff0000"));
    EXPECT_TRUE(near(image, right_of_inner_clip, "#ffffff"));
}

TEST_F(ClipTest, AnInnerClipKeepsTheSmoothEdgesOfTheOuterOne) {
    const RoundedClip ends_within_pixel_row_49{.box = {10, 10, 60, 39.5}, .radius = 15};
    // The inner clip now spans 40 to 50 vertically and covers row 49 completely, while the outer
    // one ends at 49.5. Rounding their intersection to whole pixels would make this row fully red
    // or white.
    const Transform to_lower_edge = Transform::translation(30, 40);
    const Image image = render_red_inner_clip(to_lower_edge, ends_within_pixel_row_49);
    const Vec2 in_row_48{40, 48}, in_row_49{40, 49};
    EXPECT_TRUE(near(image, in_row_48, "#ff0000"));
    EXPECT_TRUE(near(image, in_row_49, "#ff8080")) << "the outer clip covers this row by half";
}

TEST_F(RendererTest, ALinearGradientContinuesBeyondItsEnds) {
    // Two stops at the same position make a hard edge, so a shift of the gradient by a few pixels
    // would show up in the checks next to the middle.
    const ColourStop red_then_blue[] = {{0, "#ff0000"}, {.5f, "#ff0000"}, {.5f, "#0000ff"}, {1, "#0000ff"}};
    const auto gradient = atlas_linear_gradient(red_then_blue);
    EXPECT_EQ(gradient, atlas_linear_gradient(red_then_blue)) << "equal gradients must share a region of the atlas";
    const float width = gradient->u1 - gradient->u0;
    AtlasRegion five_times_as_wide = *gradient;
    // With two extra widths on each side, the gradient itself only fills 40 to 60 in the window,
    // and its colour changes at 50. The pixels at 0 and 99 lie far outside its region and must
    // show the end colours, not whatever is next to it in the atlas.
    five_times_as_wide.u0 -= 2 * width;
    five_times_as_wide.u1 += 2 * width;
    add_rect(list, ALL, UNTINTED, Blend::normal, five_times_as_wide);
    const Image image = render(list);
    const int y = 10;
    EXPECT_TRUE(near(image, 0, y, "#ff0000")) << "left of the gradient";
    EXPECT_TRUE(near(image, 48, y, "#ff0000")) << "just before the colour changes, in the middle of the window";
    EXPECT_TRUE(near(image, 51, y, "#0000ff")) << "just after the colour has changed";
    EXPECT_TRUE(near(image, 99, y, "#0000ff")) << "right of the gradient";
}

TEST_F(RendererTest, ARadialGradientFadesFromItsCentre) {
    const ColourStop red_to_transparent[] = {{0, "#ff0000"}, {1, "rgba(255,0,0,0)"}};
    add_rect(list, {0, 20, 80, 80}, UNTINTED, Blend::normal, *atlas_radial_gradient({.stops = red_to_transparent}));
    const Image image = render(list);
    // The gradient's radius is 40 pixels. At a distance of 20, red is half transparent, which
    // gives #ff8080 on white. The corner is about 55 pixels away and thus fully transparent. The
    // centre of pixel (40, 60) is already 0.7 pixels off, which explains #ff0505 instead of pure
    // red.
    const Vec2 centre{40, 60}, half_way_to_edge{60, 60}, in_corner{1, 21};
    EXPECT_TRUE(near(image, centre, "#ff0505", 6));
    EXPECT_TRUE(near(image, half_way_to_edge, "#ff8080", 4));
    EXPECT_TRUE(near(image, in_corner, "#ffffff"));
}

TEST_F(RendererTest, AListCanBeRenderedIntoATexture) {
    const Colour half_transparent_orange = "rgba(255,128,0,.5)";
    const TexturePtr texture = render_texture(rectangle({1, 1, 2, 1}, half_transparent_orange), 4, 3);
    const Image image = read_back(*texture);
    ASSERT_EQ(image.w, 4);
    ASSERT_EQ(image.h, 3);
    // read_back gives colours that aren't premultiplied: red is expected to be 255 here, and not
    // 128, although the alpha is about 128.
    EXPECT_TRUE(near(image, 1, 1, half_transparent_orange));
    EXPECT_EQ(pixel(image, 1, 0), "00000000") << "above the rectangle";
    EXPECT_EQ(pixel(image, 3, 1), "00000000") << "right of the rectangle";
}

TEST_F(RendererTest, ATextureCanBeUpdated) {
    Image red_and_blue_pixel(2, 1);
    const uint8_t rgba[] = {255, 0, 0, 255, 0, 0, 255, 255};
    std::ranges::copy(rgba, red_and_blue_pixel.rgba.begin());
    const TexturePtr texture = make_texture(red_and_blue_pixel);
    // The two pixels are stretched over the window, so their centres are at 25 and 75. Beyond
    // these the colours are pure, and between them they blend.
    add_rect(list, ALL, UNTINTED, Blend::normal, WHOLE_TEXTURE, texture);
    const Vec2 on_left{20, 20}, on_right{80, 20}, in_middle{50, 70};
    const Image image = render(list);
    EXPECT_TRUE(near(image, on_left, "#ff0000"));
    EXPECT_TRUE(near(image, on_right, "#0000ff"));
    EXPECT_TRUE(near(image, in_middle, "#800080", 6)) << "between two pixels, their colours are mixed";

    uint8_t& alpha_of_red_pixel = red_and_blue_pixel.at(0, 0)[3];
    alpha_of_red_pixel = 0;
    // The list refers to the texture and not to a copy of its pixels, so the same list shows the
    // new ones at the next render.
    texture->update(red_and_blue_pixel);
    EXPECT_TRUE(near(render(list), on_left, "#ffffff"));
    const Image of_another_size(3, 3);
    texture->update(of_another_size);
    EXPECT_TRUE(near(render(list), on_right, "#0000ff")) << "an image of another size is ignored";
}

TEST_F(RendererTest, ResizingTheWindowKeepsTheScale) {
    // The size is fractional so that the comparison of whole pictures also includes edges that end
    // within a pixel.
    add_rect(list, {10, 10, 50.5, 50.5}, Colour("#123456"));
    const Image before = render(list);
    EXPECT_EQ(before.rgba, render(list).rgba) << "the same list gives the same picture";
    resize_window(160, 40);
    const Image wide = render(list);
    EXPECT_EQ(wide.w, 160);
    EXPECT_EQ(wide.h, 40);
    EXPECT_TRUE(near(wide, 20, 20, "#123456"));
    resize_window(100, 100);
    EXPECT_EQ(before.rgba, render(list).rgba);
}

TEST_F(RendererTest, DrawingManyFramesDoesNotLeakGpuObjects) {
    constexpr int FRAMES = 300;
    int max_objects_in_first_half = 0;
    for (int i = 0; i < FRAMES; i++) {
        // Sizes repeat after 70 frames and sigmas after 5, so the first 150 frames go through
        // every combination at least twice. Their maximum is therefore a fair limit for the second
        // half, which brings nothing new.
        const double size = 20 + i % 70, sigma = 1 + i % 5;
        DrawList frame;
        frame.commands.push_back(blur_group(sigma, {0, 0, size, size}));
        add_rect(frame, {0, 0, size, size}, Colour("#ff0000"));
        frame.commands.push_back(DrawList::End{});
        const auto large_list = stored(rectangle_of_many_tiles({0, 0, 10, 10}, "#00ff00"), {0, 0, 10, 10});
        frame.commands.push_back(DrawList::Stored{.list = large_list});
        // The texture is rendered from the frame before the frame refers to it, so it never has to
        // draw itself. Each round creates a new texture and a new large list, which are released
        // at its end.
        const TexturePtr texture = render_texture(frame, 16, 16);
        add_rect(frame, {0, 0, 10, 10}, UNTINTED, Blend::normal, WHOLE_TEXTURE, texture);
        render(frame);
        if (i < FRAMES / 2) max_objects_in_first_half = std::max(max_objects_in_first_half, gpu_object_count());
        else EXPECT_LE(gpu_object_count(), max_objects_in_first_half);
    }
}

TEST_F(RendererTest, AGrowingGroupDoesNotLeakBuffers) {
    // The window has to be larger than the largest group, which measures 880, or the window's
    // edges would limit the group's buffer.
    resize_window(900, 900);
    int objects_after_first_frames = 0;
    for (double size = 100; size < 900; size += 20) {
        const Rect square{0, 0, size, size};
        const DrawList::Group faded_group{.mode = DrawList::Group::fade, .alpha = 0.5, .bounds = square};
        DrawList frame;
        // Two equal groups in a row can use the same buffer one after the other. Each covers half
        // of what is below: the green and blue channels go from 255 to 128 and then to 64, or
        // 0x40.
        for (int i = 0; i < 2; i++) {
            frame.commands.push_back(faded_group);
            add_rect(frame, square, Colour("#ff0000"));
            frame.commands.push_back(DrawList::End{});
        }
        // A pixel near the far corner shows whether the buffer really grew with the group, as one
        // that stayed too small would cut this part off.
        const int near_corner = int(size) - 2;
        EXPECT_TRUE(near(render(frame), near_corner, near_corner, "#ff4040")) << "at size " << size;
        const bool is_one_of_first_frames = size < 200;
        // The limit is taken from the sizes 100 to 180, and the last of them counts. If buffers
        // that became too small were kept, the number would soon exceed it in the 35 larger steps.
        if (is_one_of_first_frames) objects_after_first_frames = gpu_object_count();
        constexpr int OBJECTS_OF_ONE_BUFFER = 2;  // a texture and a framebuffer
        EXPECT_LE(gpu_object_count(), objects_after_first_frames + OBJECTS_OF_ONE_BUFFER) << "at size " << size;
    }
    resize_window(100, 100);
}

TEST(RendererWithoutGpu, CountsVerticesButGivesNoPictures) {
    close_window();
    EXPECT_EQ(gpu_generation(), 0) << "there must be no GPU in this test";
    DrawList list;
    add_rect(list, ALL, Colour("#ff0000"));
    const DrawList* const lists[] = {&list};
    // Without a GPU, the frame's cost is still counted, while functions that return pictures give
    // an empty image or null. A texture still knows its size, but has no pixels to read back.
    render_frame(lists, "#ffffff");
    EXPECT_EQ(last_frame_cost().vertices, 4);
    EXPECT_TRUE(screenshot().empty());
    EXPECT_EQ(render_texture(list, 10, 10), nullptr);
    const TexturePtr texture = make_texture(Image(3, 2));
    EXPECT_EQ(texture->width(), 3);
    EXPECT_TRUE(read_back(*texture).empty());
}

TEST(RendererWithoutGpu, StoredListsOutliveTheWindow) {
    const auto open_small_window = [] { return open_window({.w = 50, .h = 50, .offscreen = true}); };
    ASSERT_TRUE(open_small_window());
    const Rect stored_square{0, 0, 10, 10}, textured_square{20, 20, 10, 10};
    const TexturePtr texture = make_texture(Image(8, 8));
    DrawList list;
    list.commands.push_back(
        DrawList::Stored{.list = stored(rectangle_of_many_tiles(stored_square, "#00ff00"), stored_square)});
    add_rect(list, textured_square, UNTINTED, Blend::normal, WHOLE_TEXTURE, texture);
    const DrawList* const lists[] = {&list};
    render_frame(lists, "#ffffff");
    // The list, its stored list and the texture live on, but what they had on the GPU is gone with
    // the window. The next render must upload the vertices again instead of using the old buffer.
    close_window();

    ASSERT_TRUE(open_small_window());
    render_frame(lists, "#ffffff");
    EXPECT_TRUE(near(screenshot(), stored_square.centre(), "#00ff00"));
    EXPECT_TRUE(near(screenshot(), textured_square.centre(), "#ffffff"))
        << "textures lose their pixels with the old window";
    close_window();
}

// When a phone needs the GPU's memory, it resets the GPU of a game in the background.
TEST_F(RendererTest, StoredListsAndTextSurviveAGpuReset) {
    const Rect square{0, 0, 10, 10};
    list.commands.push_back(DrawList::Stored{.list = stored(rectangle_of_many_tiles(square, "#00ff00"), square)});
    // The block character gives a large area of glyph pixels, which come from the atlas. The
    // stored list tests the restoring of vertex buffers, and the text that of the atlas.
    const GlyphStyle blue{.face = Typeface::mono, .weight = 700, .px = 40, .colour = "#0000ff"};
    draw_glyphs(list, "█", blue, Transform::translation(40, 50));
    const Image before = render(list);
    const int generation_before = gpu_generation();

    SDL_Event reset{};
    reset.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&reset);
    // The pushed event takes effect only when the events are polled, so this call must come before
    // the checks of the generation and the picture.
    const std::vector<Event> events = poll_events();
    const auto is_resize = [](const Event& e) { return std::holds_alternative<ResizeEvent>(e); };
    EXPECT_TRUE(std::ranges::any_of(events, is_resize)) << "this event makes pages draw everything again";
    EXPECT_NE(gpu_generation(), generation_before);
    // The list isn't built again, and its vertices still have the atlas coordinates from before
    // the reset. An equal picture therefore means that the glyphs are back at the same place in
    // the atlas.
    EXPECT_EQ(render(list).rgba, before.rgba);
}

}  // namespace
}  // namespace tuft
