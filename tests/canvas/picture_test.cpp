// Tests of pictures, textures, groups, the cache and text, and of NullCtx and HashCtx, which draw nothing.
#include <cmath>

#include "base/hash.h"
#include "canvas/hash_ctx.h"
#include "platform/atlas_texture.h"
#include "platform/rendered.h"
#include "support.h"

namespace tuft {
namespace {

// Renders frames and compares their pixels with expected colours, to check pictures, cached
// drawings, groups, textures, scissors and text. A test begins a frame on the shared context with
// its pixels per unit, draws or records, and then ends and renders the frame. begin drops the
// transform and scissor of the frame before, while recorded pictures stay usable in later frames,
// also at another scale. Pixels that nothing covers are white. The last two tests use contexts
// that produce no draw commands, so they look at transforms and hashes instead.
class PictureTest : public RenderedTest {
protected:
    // Ends the frame before its commands are rendered. A test that wants to draw more afterwards
    // has to call begin again.
    Image rendered_frame() {
        c.end();
        return render(c.commands());
    }
    Ctx c;
};

TEST_F(PictureTest, ATransformInARecordingEndsWithIt) {
    const Transform enlarged = Transform::scaling(2);
    c.begin(1);
    c.setTransform(enlarged);
    c.record([](Ctx& r) {
        EXPECT_TRUE(r.is_recording());
        r.fillRect(0, 0, 5, 5);
        // This translation must be gone after the recording, while the scaling that was set before
        // it must still be there.
        r.translate(50, 50);
    });
    EXPECT_EQ(c.getTransform(), enlarged);
}

// Records a red square while the drawing context enlarges everything.
class RedSquareTest : public PictureTest {
protected:
    static constexpr double SIDE = 10;  // units, when the picture is drawn without a transform
    static constexpr double PIXELS_PER_UNIT = 2;

    // The rectangle is 5 units wide, which the scaling by 2 turns into 10 units, or 20 pixels at
    // two pixels per unit. The transform at the time of recording becomes part of the picture, so
    // it has the width SIDE when drawn without one.
    Picture record_red_square() {
        constexpr double ENLARGEMENT = 2;
        c.begin(PIXELS_PER_UNIT);
        c.scale(ENLARGEMENT);
        return c.record([](Ctx& r) {
            r.fillStyle = "#ff0000";
            r.fillRect(0, 0, SIDE / ENLARGEMENT, SIDE / ENLARGEMENT);
        });
    }
    // The result is used as a pixel position, so it only fits frames with one pixel per unit.
    static Vec2 centre_of_square(Vec2 corner) { return corner + Vec2{SIDE / 2, SIDE / 2}; }
};

TEST_F(RedSquareTest, BoundsAreInPixels) {
    constexpr double SMOOTH_EDGES = 1;  // pixels that antialiasing adds to the width
    // 10 units at 2 pixels each, plus 1 for the smooth edges, makes 21 pixels.
    EXPECT_NEAR(record_red_square().bounds().w, SIDE * PIXELS_PER_UNIT + SMOOTH_EDGES, 0.1);
}

TEST_F(RedSquareTest, CanBeDrawnAnywhereAndManyTimes) {
    const Picture square = record_red_square();
    c.begin(1);  // a frame with another scale than the recording
    const Vec2 first{10, 0}, second{10, 20};
    for (const Vec2 corner : {first, second}) c.drawImage(square, corner.x, corner.y);
    const Image image = rendered_frame();
    // This is the point (25, 5). The square must keep its 10 units and so end at x = 20. If it
    // kept its 20 recorded pixels, it would reach x = 30 and cover this point.
    const Vec2 right_of_first = first + Vec2{SIDE + 5, 5};
    EXPECT_TRUE(near(image, centre_of_square(first), "#ff0000"));
    EXPECT_TRUE(near(image, right_of_first, "#ffffff"));
    EXPECT_TRUE(near(image, centre_of_square(second), "#ff0000"));
}

TEST_F(RedSquareTest, CanBeFadedAndTinted) {
    const Picture square = record_red_square();
    c.begin(1);
    const Vec2 faded{10, 40}, tinted{0, 0};
    // Stays in force for both drawings. Red at half opacity on white gives #ff8080.
    c.globalAlpha = 0.5;
    c.drawImage(square, faded.x, faded.y);
    c.draw_tinted(square, "#808080", Composite::multiply);
    const Image image = rendered_frame();
    EXPECT_TRUE(near(image, centre_of_square(faded), "#ff8080"));
    // The tint halves the red to #800000. Multiplying white with that changes nothing, and half of
    // it mixed with half of the white gives #c08080.
    EXPECT_TRUE(near(image, centre_of_square(tinted), "#c08080", 4))
        << "dark red, multiplied with white at half opacity";
}

TEST_F(PictureTest, MergedPicturesLookLikeSeparateOnes) {
    c.begin(2);
    // Recorded at three times the size, which the scaling by 1/3 in the list of parts undoes. The
    // scissor then leaves red from (0, 0) to (20, 10).
    c.setTransform(Transform::scaling(3));
    const Picture red = c.record([](Ctx& r) {
        r.scissor({0, 0, 20, 10});  // must not apply to the blue picture, which is recorded next
        r.fillStyle = "#ff0000";
        r.fillRect(0, 0, 30, 30);
    });
    // Back to no transform, so that the blue picture isn't recorded three times as large.
    c.setTransform();
    const Picture blue_with_light_corner = c.record([](Ctx& r) {
        r.fillStyle = "#0000ff";
        r.fillRect(0, 0, 80, 80);
        // The picture ends in this blend mode. The red picture that follows it in the list must
        // not inherit it, as red added to white would stay white.
        r.globalCompositeOperation = Composite::lighter;
        r.fillStyle = "#00ff00";
        r.fillRect(0, 0, 10, 10);
    });
    const Picture empty_picture;
    const PlacedPicture parts[] = {
        {.picture = blue_with_light_corner, .place = Transform::translation(0, 10)},
        {.picture = empty_picture, .place = {}},
        {.picture = red, .place = Transform::scaling(1 / 3.0)},
        {.picture = blue_with_light_corner, .place = Transform::translation(40, 40) * Transform::scaling(0.5)},
    };
    c.begin(1);
    for (const auto& [picture, place] : parts) {
        // Restores the transform at the end of each round. Otherwise the places would add up, and
        // the scaling of the red picture would also shrink the part after it.
        const auto kept = c.scoped_save();
        c.transform(place);
        c.drawImage(picture);
    }
    const Image drawn_separately = rendered_frame();

    const Picture merged = merged_picture(parts);
    c.begin(1);
    c.drawImage(merged);
    const Image drawn_merged = rendered_frame();
    // Both ways must agree in each byte, without a tolerance. The colours checked below make sure
    // that the two images aren't merely equal because both are blank.
    EXPECT_EQ(drawn_separately.rgba, drawn_merged.rgba);
    const Vec2 on_red{15, 5}, in_light_corner_of_small_part{42, 42}, on_small_blue_part{70, 70};
    EXPECT_TRUE(near(drawn_merged, on_red, "#ff0000"));
    // The small part begins at (40, 40) at half size, so its light corner ends at (45, 45). Green
    // added to blue gives #00ffff there.
    EXPECT_TRUE(near(drawn_merged, in_light_corner_of_small_part, "#00ffff"));
    EXPECT_TRUE(near(drawn_merged, on_small_blue_part, "#0000ff"));
}

TEST_F(PictureTest, MergingNoPicturesGivesAnEmptyOne) {
    EXPECT_TRUE(merged_picture({}).empty());
}

// Records a picture that begins with a blue area, and shows it on a yellow background.
class BluePictureTest : public PictureTest {
protected:
    // Begins the frame in which the tests of this class also draw, so they don't call begin
    // themselves. The mask covers the left 50 of the 100 units that the blue area is wide.
    BluePictureTest() {
        c.begin(1);
        left_half = c.record([](Ctx& r) { r.fillRect(0, 0, 50, 100); });
    }
    // `draw_more` continues the recording after the blue area.
    Image blue_picture_on_yellow(const std::function<void(Ctx&)>& draw_more) {
        const Picture picture = c.record([&](Ctx& r) {
            r.fillStyle = "#0000ff";
            r.fillRect(0, 0, 100, 100);
            draw_more(r);
        });
        c.fillStyle = "#ffff00";
        c.fillRect(0, 0, 100, 100);
        // The finished picture is put on the yellow as a whole. Masking and erasing inside the
        // recording therefore change the picture alone, and yellow shows through where it has
        // become transparent.
        c.drawImage(picture);
        return rendered_frame();
    }
    static void draw_green_square(Ctx& r) {
        // The callers leave a masking or erasing mode behind, in which the green square would cut
        // away parts of the picture instead of being painted.
        r.globalCompositeOperation = Composite::source_over;
        r.fillStyle = "#00ff00";
        r.fillRect(60, 0, 20, 20);
    }
    Picture left_half;  // black
    const Vec2 in_left_half{30, 50}, in_right_half{70, 50}, on_green_square{70, 10};
};

TEST_F(BluePictureTest, CanBeMaskedByAnotherPicture) {
    const Image image = blue_picture_on_yellow([&](Ctx& r) {
        // This mode keeps what is already there where the next drawing is opaque, and removes the
        // rest. The mask's black colour doesn't matter, only its coverage.
        r.globalCompositeOperation = Composite::destination_in;
        r.drawImage(left_half);
        draw_green_square(r);
    });
    EXPECT_TRUE(near(image, in_left_half, "#0000ff"));
    EXPECT_TRUE(near(image, in_right_half, "#ffff00")) << "the mask hides this part";
    // The green square lies in the right half, which the mask has just emptied, so it can only
    // show if the mask has ended.
    EXPECT_TRUE(near(image, on_green_square, "#00ff00")) << "the mask doesn't apply to what is drawn after it";
}

TEST_F(BluePictureTest, CanBeErasedInPart) {
    const Image image = blue_picture_on_yellow([](Ctx& r) {
        r.globalCompositeOperation = Composite::destination_out;
        r.fillRect(0, 0, 20, 20);
        draw_green_square(r);
    });
    const Vec2 in_erased_corner{10, 10};
    EXPECT_TRUE(near(image, in_erased_corner, "#ffff00")) << "the yellow background must not be erased";
    EXPECT_TRUE(near(image, in_left_half, "#0000ff"));
    EXPECT_TRUE(near(image, on_green_square, "#00ff00"));
}

// Inside a recording, other pictures only work as masks.
TEST_F(BluePictureTest, IgnoresAnotherPictureThatIsNoMask) {
    const Image image = blue_picture_on_yellow([&](Ctx& r) { r.drawImage(left_half); });
    EXPECT_TRUE(near(image, in_left_half, "#0000ff")) << "the black picture must not be drawn";
}

// Draws a square with draw_cached, and checks whether it was painted or shown from the cache.
class CacheTest : public PictureTest {
protected:
    enum class Drawn { from_cache, newly_painted };
    enum class Angle { fixed, any };  // whether draw_cached or draw_cached_any_angle is used

    // Tells the two outcomes apart by whether the callback ran before the call returned. It paints
    // on the context that was passed in, so the method also works inside a recording.
    Drawn draw_square(Ctx& context, Angle angle = Angle::fixed) {
        bool is_painted = false;
        const auto paint = [&] {
            is_painted = true;
            context.fillRect(10, 10, 10, 10);
        };
        if (angle == Angle::any) context.draw_cached_any_angle(KEY, paint);
        else context.draw_cached(KEY, paint);
        return is_painted ? Drawn::newly_painted : Drawn::from_cache;
    }
    Drawn draw_square_in_new_frame(const Transform& transform = {}, Angle angle = Angle::fixed) {
        c.begin(1);
        c.setTransform(transform);
        const Drawn drawn = draw_square(c, angle);
        // Painting for the cache must not leave a recording open, or later drawings would go into
        // it.
        EXPECT_FALSE(c.is_recording());
        return drawn;
    }
    // All squares share this key, so a drawing from one frame can be found again in the next.
    const uint64_t KEY = hash_of("paw", 3);
};

// Each case is compared with a drawing that was cached without a transform. The limit for size
// lies between 5% and 7%, also if only one direction changes. The limit for rotation lies between
// 0.05 and 0.1 radians, and a larger rotation is the one case in which draw_cached_any_angle
// differs.
TEST_F(CacheTest, ACachedDrawingIsReusedUntilItsTransformChangesMuch) {
    constexpr Drawn CACHED = Drawn::from_cache, PAINTED = Drawn::newly_painted;
    const struct {
        const char* change;
        Transform transform;
        Drawn expected, expected_with_any_angle;
    } cases[] = {
        {"moved", Transform::translation(50, 20), CACHED, CACHED},
        {"a little larger", Transform::scaling(1.05), CACHED, CACHED},
        {"larger", Transform::scaling(1.07), PAINTED, PAINTED},
        {"smaller one way", Transform::scaling(1, 0.9), PAINTED, PAINTED},
        {"rotated a little", Transform::rotation(0.05), CACHED, CACHED},
        {"rotated", Transform::rotation(0.1), PAINTED, CACHED},
        {"mirrored", Transform::scaling(-1, 1), PAINTED, PAINTED},
    };
    const Transform unchanged;
    for (const auto& test_case : cases)
        for (const Angle angle : {Angle::fixed, Angle::any}) {
            SCOPED_TRACE(angle == Angle::any ? "draw_cached_any_angle" : "draw_cached");
            // Without this, the drawing of the round before would still be found under the same
            // key, and the first check below would see it as cached.
            c.clear_cache();
            EXPECT_EQ(draw_square_in_new_frame(unchanged, angle), PAINTED);
            EXPECT_EQ(draw_square_in_new_frame(unchanged, angle), CACHED);
            const Drawn expected = angle == Angle::any ? test_case.expected_with_any_angle : test_case.expected;
            EXPECT_EQ(draw_square_in_new_frame(test_case.transform, angle), expected) << test_case.change;
        }
}

TEST_F(CacheTest, ACachedDrawingCanBeShownTwiceInAFrame) {
    draw_square_in_new_frame();
    EXPECT_EQ(draw_square(c), Drawn::from_cache);
    // Applies within the same frame, so the size is compared at each call and not just once per
    // frame.
    c.scale(2);
    EXPECT_EQ(draw_square(c), Drawn::newly_painted) << "the cached drawing is too small";
}

TEST_F(CacheTest, NothingIsCachedInsideARecording) {
    // Fills the cache first. The square in the recording is thus painted although a fitting
    // drawing exists, and not because the cache is empty.
    draw_square_in_new_frame();
    c.begin(1);
    c.record([&](Ctx& r) { EXPECT_EQ(draw_square(r), Drawn::newly_painted); });
}

TEST_F(CacheTest, ACachedDrawingIsDeletedIfItIsNotShownForAWhile) {
    draw_square_in_new_frame();
    constexpr int FRAMES_WITHOUT_SQUARE = 180;  // more than the 120 frames for which draw_cached keeps a recording
    // begin alone counts as a frame, so nothing needs to be drawn or ended here.
    for (int i = 0; i < FRAMES_WITHOUT_SQUARE; i++) c.begin(1);
    EXPECT_EQ(draw_square_in_new_frame(), Drawn::newly_painted);
}

// Black at half opacity on white gives #808080. If the two squares faded one by one, their overlap
// would be halved again, to #404040. The second round finds the key in the cache, and must look
// the same as the first.
TEST_F(PictureTest, ACachedDrawingFadesAsAWhole) {
    constexpr uint64_t KEY = 1;
    const Vec2 on_first_square{10, 10}, on_overlap{45, 45};
    for (const char* const frame : {"painted for the first time", "shown from the cache"}) {
        c.begin(1);
        // Set outside the callback, so that it fades the finished drawing and not the squares in
        // it.
        c.globalAlpha = 0.5;
        c.draw_cached(KEY, [&] {
            c.fillRect(0, 0, 60, 60);
            c.fillRect(30, 30, 60, 60);
        });
        const Image image = rendered_frame();
        EXPECT_TRUE(near(image, on_first_square, "#808080")) << frame;
        EXPECT_TRUE(near(image, on_overlap, "#808080")) << "the overlap must not be darker; " << frame;
    }
}

// Returns a small image of red, green and blue pixels. Every second one is partly transparent.
Image coloured_pixels() {
    Image image(5, 3);
    for (size_t pixel = 0; pixel < image.rgba.size() / 4; pixel++) {
        uint8_t* const rgba = &image.rgba[4 * pixel];
        // The colours change with every pixel and shift from row to row, because 5 isn't a
        // multiple of 3: the first row is red, green, blue, red, green, and the second starts with
        // blue. A flipped or shifted image would therefore look different.
        rgba[pixel % 3] = 255;
        rgba[3] = pixel % 2 ? 255 : 100;
    }
    return image;
}

TEST_F(PictureTest, ATextureInTheAtlasLooksTheSameAndNeedsNoDrawCallOfItsOwn) {
    const auto frame_with = [&](const TexturePtr& texture) {
        c.begin(1);
        c.fillRect(0, 0, 10, 10);
        // The half pixel, and the 31 pixels for 3 rows, make the edges between the image's pixels
        // fall inside screen pixels, where smoothing must give the same result for both kinds of
        // texture.
        c.drawImage(texture, 10.5, 10, 50, 31);
        // Enlarges an inner part of 2 by 2 pixels, so the position within the image has to be
        // right in the atlas too.
        c.drawImage(texture, Rect{1, 1, 2, 2}, Rect{10, 50, 40, 40});
        c.font = Font(20, 700);
        c.fillText("And", 60, 80);
        return rendered_frame();
    };
    const Image with_separate_texture = frame_with(make_texture(coloured_pixels()));
    // The cost is that of the last rendered frame, so it has to be read before the next frame is
    // rendered.
    EXPECT_GT(last_frame_cost().draw_calls, 1);
    const Image with_atlas = frame_with(make_atlas_texture(coloured_pixels()));
    // Shapes, text and the image come from one texture now, so nothing forces a new draw call
    // between them.
    EXPECT_EQ(last_frame_cost().draw_calls, 1);
    int max_difference = 0;
    // The bytes are widened to int before they are subtracted, so a negative difference doesn't
    // wrap around.
    for (size_t i = 0; i < with_atlas.rgba.size(); i++)
        max_difference = std::max(max_difference, std::abs(with_separate_texture.rgba[i] - with_atlas.rgba[i]));
    EXPECT_LE(max_difference, 2);
}

TEST_F(PictureTest, APictureKeepsItsTexturesInTheAtlas) {
    c.begin(1);
    const Picture picture = c.record([](Ctx& r) {
        // This pointer ends with the recording. From then on, the picture itself has to keep the
        // texture's place in the atlas occupied.
        const TexturePtr texture = make_atlas_texture(coloured_pixels());
        r.drawImage(texture, 0, 0, 50, 30);
    });
    c.drawImage(picture);
    const Image before = rendered_frame();
    // Has the same size as the recorded image, so it would fit exactly into its place if that were
    // free. The picture would then turn invisible.
    const Image transparent_image(5, 3);
    const TexturePtr new_texture = make_atlas_texture(transparent_image);
    c.begin(1);
    c.drawImage(picture);
    EXPECT_EQ(before.rgba, rendered_frame().rgba) << "the new texture must not overwrite the recorded one";
}

TEST_F(PictureTest, AScissorAppliesToAllDrawing) {
    Image blue(4, 4);
    // Sets blue and alpha of each pixel, which makes the image opaque.
    for (size_t i = 0; i < blue.rgba.size(); i += 4) blue.rgba[i + 2] = blue.rgba[i + 3] = 255;
    const TexturePtr texture = make_texture(blue);
    // Each case draws something that reaches beyond the scissor on all sides.
    const Rect right_of_10{10, 0, 50, 30}, below_10{0, 10, 30, 50};
    const struct {
        const char* name;
        std::function<void(Ctx&, const Picture& square)> draw;
    } cases[] = {
        {"fill", [](Ctx& r, const Picture&) { r.fillRect(0, 0, 50, 50); }},
        {"stroke", [](Ctx& r, const Picture&) { r.stroke_segments(std::vector<Vec2>{{0, 25}, {50, 25}}, "#000000", 50, false); }},
        {"text", [](Ctx& r, const Picture&) { r.font = Font(300, 700); r.textAlign = Align::center; r.fillText("I", 25, 100); }},
        {"texture", [&](Ctx& r, const Picture&) { r.drawImage(texture, 0, 0, 50, 50); }},
        {"picture", [](Ctx& r, const Picture& square) { r.drawImage(square); }},
        {"blurred", [](Ctx& r, const Picture&) { r.blur = 1; r.fillRect(0, 0, 50, 50); }},
        {"cached", [](Ctx& r, const Picture&) { r.draw_cached(7, [&] { r.fillRect(0, 0, 50, 50); }); }},
    };
    // Scissors are given in units and the image is checked in pixels. With two pixels per unit, a
    // scissor that ignored the scale would end in the wrong place.
    constexpr double PIXELS_PER_UNIT = 2;
    const Vec2 centre = Vec2{20, 20} * PIXELS_PER_UNIT;
    // The points outside lie one unit beyond the scissor, which is two pixels, so smooth edges
    // don't reach them.
    const Vec2 left = Vec2{9, 20} * PIXELS_PER_UNIT, right = Vec2{31, 20} * PIXELS_PER_UNIT;
    const Vec2 above = Vec2{20, 9} * PIXELS_PER_UNIT, below = Vec2{20, 31} * PIXELS_PER_UNIT;
    for (const auto& test_case : cases)
        for (const char* const frame : {"first frame", "second frame"}) {
            SCOPED_TRACE(std::string(test_case.name) + ", " + frame);
            c.begin(PIXELS_PER_UNIT);
            // Recorded before the scissor is set, so the scissor can only act when the picture is
            // drawn.
            const Picture square = c.record([](Ctx& r) { r.fillRect(0, 0, 50, 50); });
            {
                // The scissor lasts until the end of this block, where the saved state returns.
                const auto kept = c.scoped_save();
                c.scissor(right_of_10);
                c.scissor(below_10);  // leaves the common part: the square from (10, 10) to (30, 30)
                test_case.draw(c, square);
            }
            c.fillStyle = "#ff0000";
            // Lies outside the scissor, so it would be missing if the scissor were still active.
            c.fillRect(0, 0, 5, 5);
            const Image image = rendered_frame();
            // The cases paint in different colours, so this only asks for something clearly darker
            // than white.
            EXPECT_FALSE(near(image, centre, "#ffffff", 60));
            for (const Vec2 outside : {left, right, above, below}) EXPECT_TRUE(near(image, outside, "#ffffff"));
            const Vec2 on_red_square{5, 5};
            EXPECT_TRUE(near(image, on_red_square, "#ff0000")) << "the scissor must end with the saved state";
        }
}

TEST_F(PictureTest, AScissorAppliesWhenAPictureIsDrawnNotWhenItIsRecorded) {
    c.begin(1);
    c.scissor({0, 0, 1, 1});  // doesn't become part of the picture
    const Picture small_square = c.record([](Ctx& r) {
        r.scissor({0, 0, 20, 20});  // becomes part of the picture
        r.fillRect(0, 0, 90, 90);
    });
    // The new frame drops the scissor of one unit. It would otherwise hide nearly the whole
    // picture now.
    c.begin(1);
    // Set before the translation, so its right edge is at x = 60.5. After it, the edge would be at
    // 110.5.
    c.scissor({0, 0, 60.5, 100});
    c.translate(50, 50);
    c.drawImage(small_square);
    const Image image = rendered_frame();
    // The picture's own scissor makes it a square from (50, 50) to (70, 70). The point at y = 72
    // tests that limit, and those at x = 60 and 62 test the scissor of the frame.
    const Vec2 on_square{55, 65}, on_scissor_edge{60, 65}, right_of_scissor{62, 65}, below_square{55, 72};
    EXPECT_TRUE(near(image, on_square, "#000000"));
    EXPECT_TRUE(near(image, on_scissor_edge, "#808080", 3)) << "the scissor ends in the middle of this pixel";
    EXPECT_TRUE(near(image, right_of_scissor, "#ffffff"));
    EXPECT_TRUE(near(image, below_square, "#ffffff"));
}

TEST_F(PictureTest, ARotatedScissorBecomesTheUprightRectangleAroundIt) {
    c.begin(1);
    c.translate(50, 50);
    c.rotate(PI / 4);
    // After the rotation, this line runs diagonally from pixel (50, 50) to pixel (57, 57). The scissor becomes the
    // square with these two corners.
    const Rect diagonal_line{0, 0, 10, 0};
    c.scissor(diagonal_line);
    // Reaches 90 units from the centre of rotation on all sides, so the scissor alone decides
    // which of the tested points are painted.
    const Rect whole_picture{-90, -90, 180, 180};
    c.fillRect(whole_picture.x, whole_picture.y, whole_picture.w, whole_picture.h);
    const Image image = rendered_frame();
    // Lies beside the diagonal but inside the square around it. It would stay white if the scissor
    // followed the rotated line.
    const Vec2 in_square_around_line{55, 52}, above_square{52, 45};
    EXPECT_TRUE(near(image, in_square_around_line, "#000000"));
    EXPECT_TRUE(near(image, above_square, "#ffffff"));
}

class GroupTest : public PictureTest {
protected:
    // The squares overlap from (30, 30) to (60, 60), with black on top. Seen through a half
    // transparent group, the overlap is #808080. If the squares faded one by one, the red below
    // would show through and give #804040.
    void draw_overlapping_squares() {
        c.fillStyle = "#ff0000";
        c.fillRect(0, 0, 60, 60);
        c.fillStyle = "#000000";
        c.fillRect(30, 30, 60, 60);
    }
    static constexpr Vec2 ON_OVERLAP{45, 45};
};

// Both kinds of opacity must act on the finished group, and a group's alpha is limited to the
// range from 0 to 1. Each case runs twice, because a group in a recording has to give the same
// result as one that is drawn directly.
TEST_F(GroupTest, AGroupFadesAsAWhole) {
    const struct {
        const char* name;
        double group_alpha, global_alpha;
        Colour overlap;
    } cases[] = {
        {"a group with half opacity", 0.5, 1, "#808080"},
        {"an opaque group in a context with half opacity", 1, 0.5, "#808080"},
        {"an alpha above 1 means opaque", 2, 1, "#000000"},
        {"an invisible group", 0, 1, "#ffffff"},
        {"an alpha below 0 means invisible", -1, 1, "#ffffff"},
    };
    for (const auto& test_case : cases)
        for (const bool is_recorded : {false, true}) {
            SCOPED_TRACE(is_recorded ? "in a recording" : "drawn directly");
            c.begin(1);
            c.globalAlpha = test_case.global_alpha;
            const auto draw_group = [&] { c.draw_group(test_case.group_alpha, [&] { draw_overlapping_squares(); }); };
            if (is_recorded) {
                const Picture picture = c.record([&](Ctx&) { draw_group(); });
                // The recording already contains the opacity that was set before it. Applied again
                // here, half opacity would become a quarter, and black would turn into #bfbfbf.
                c.globalAlpha = 1;
                c.drawImage(picture);
            } else {
                draw_group();
            }
            EXPECT_EQ(c.fillStyle.colour(), Colour("#000000")) << "the state is restored after the group";
            c.globalAlpha = 1;
            // Lies beyond the two squares, which end at 90, so its colour shows the state after
            // the group alone.
            c.fillRect(95, 95, 5, 5);
            const Image image = rendered_frame();
            EXPECT_TRUE(near(image, ON_OVERLAP, test_case.overlap)) << test_case.name;
            const Vec2 on_later_square{97, 97};
            EXPECT_TRUE(near(image, on_later_square, "#000000")) << "later drawings aren't faded";
        }
}

TEST_F(GroupTest, ABlurInAGroupIsNotCutOff) {
    c.begin(1);
    constexpr double NEARLY_OPAQUE = 0.99;  // an opaque group has no buffer, which could cut off the blur
    c.draw_group(NEARLY_OPAQUE, [&] {
        c.blur = 8;
        c.fillRect(0, 0, 40, 100);
    });
    // Six units beyond the edge of the rectangle at x = 40, where only the blur can add colour.
    const Vec2 just_right_of_rectangle{46, 50};
    EXPECT_FALSE(near(rendered_frame(), just_right_of_rectangle, "#ffffff", 10))
        << "the blur must reach beyond the rectangle";
}

TEST_F(GroupTest, TheBlendModeAppliesToTheWholeGroup) {
    c.begin(1);
    c.fillStyle = "#00ff00";
    c.fillRect(0, 0, 100, 100);
    // Set outside the group, so it decides how the finished group is combined with the green
    // below. Green multiplied with black is black, and at half opacity half of the green remains.
    c.globalCompositeOperation = Composite::multiply;
    c.draw_group(0.5, [&] { draw_overlapping_squares(); });
    EXPECT_TRUE(near(rendered_frame(), ON_OVERLAP, "#008000")) << "green, multiplied with black at half opacity";
}

TEST_F(PictureTest, TheLastFrameStaysUntilTheNextBegins) {
    c.begin(1);
    c.fillRect(0, 0, 50, 50);
    c.end();
    // Rendering must not use up the commands, so the same frame can be shown again if no new one
    // has begun.
    const Image rendered_once = render(c.commands());
    const Image rendered_again = render(c.commands());
    EXPECT_EQ(rendered_again.rgba, rendered_once.rgba);
    const Vec2 on_square{20, 20};
    EXPECT_TRUE(near(rendered_again, on_square, "#000000"));
    constexpr double INVALID_SCALE = 0;
    // Even with an invalid scale, begin starts a new and empty frame. It only refuses the scale
    // itself.
    c.begin(INVALID_SCALE);
    EXPECT_TRUE(c.commands().empty());
    EXPECT_EQ(c.pixels_per_unit, 1) << "the last scale is kept";
}

// The size in pixels is the font size times both scales, rounded and kept between 4 and 512. For
// example, 10 * 2 * 3 gives 60, while 300 * 2 = 600 is cut to 512.
TEST_F(PictureTest, TextIsRenderedAtWholePixelSizes) {
    const struct {
        const char* name;
        double pixels_per_unit, zoom, font_size;
        int expected_pixel_size;
    } cases[] = {
        {"rounded", 1, 1, 10.4, 10},
        {"multiplied by both scales", 2, 3, 10, 60},
        {"the largest size", 2, 1, 300, 512},
        {"the smallest size", 1, 1, 1, 4},
    };
    for (const auto& test_case : cases) {
        SCOPED_TRACE(test_case.name);
        const Vec2 start{10, 20};
        c.begin(test_case.pixels_per_unit);
        c.scale(test_case.zoom);
        c.font = Font(test_case.font_size);
        c.fillText("Fip", start.x, start.y);

        const double scale = test_case.pixels_per_unit * test_case.zoom;
        DrawList expected;
        const GlyphStyle style{.px = test_case.expected_pixel_size};
        // The expected glyphs are moved but not scaled. Text that was rounded or limited is thus
        // really drawn at that size, and not stretched back to the requested one.
        draw_glyphs(expected, "Fip", style, Transform::translation(start.x * scale, start.y * scale));
        // The loop below reads both lists at the same index, so the test must stop here if their
        // lengths differ.
        ASSERT_EQ(c.commands().vertices.size(), expected.vertices.size());
        for (size_t i = 0; i < expected.vertices.size(); i++) {
            EXPECT_NEAR(c.commands().vertices[i].x, expected.vertices[i].x, 1e-2);
            EXPECT_EQ(c.commands().vertices[i].u, expected.vertices[i].u) << "shows other glyphs of the atlas";
        }
    }
}

TEST_F(PictureTest, TextIsAlignedToTheLeftCentreOrRight) {
    const Font font = "700 20px Fredoka";
    // Returns the left end of a word that is drawn at x = 50.
    const auto left_end = [&](Align align) {
        // Begins a new frame for each word. Otherwise the vertices of the word before would still
        // count towards the minimum.
        c.begin(1);
        c.font = font;
        c.textAlign = align;
        c.fillText("Purr", 50, 50);
        float left = 1e9f;
        for (const Vertex& v : c.commands().vertices) left = std::min(left, v.x);
        return left;
    };
    c.begin(1);
    c.font = font;
    const double width = c.measureText("Purr").width;
    // Text aligned to the left starts at x = 50, and text aligned to the right starts one width
    // earlier. Any gap before the first letter is the same in both and cancels out.
    EXPECT_NEAR(left_end(Align::left) - left_end(Align::right), width, 0.6);
    EXPECT_NEAR(left_end(Align::left) - left_end(Align::center), width / 2, 0.6);
}

TEST(NullCtxTest, KeepsTransformsAndDrawsNothing) {
    NullCtx c;
    c.begin(1);
    c.translate(10, 5);
    const Vec2 origin;
    // The round brackets keep the comma from splitting the macro's arguments, which braces alone
    // wouldn't do.
    EXPECT_EQ(c.device_transform() * origin, Vec2({10, 5}));
    c.rect(0, 0, 5, 5);
    c.fill();
    c.stroke();
    c.clip();
    c.fillText("Fip", 0, 0);
    EXPECT_FALSE(c.is_clipped()) << "clips are ignored, as there is nothing to clip";
    EXPECT_TRUE(c.commands().empty());
}

TEST(HashCtxTest, DifferentDrawingsHaveDifferentHashes) {
    HashCtx c;
    // Returns the hash of a red disc with an outline, after `change` has changed its position or the context's state.
    const auto hash_after = [&](auto&& change) {
        // The hash builds up while drawing, so each run has to start from the same value to be
        // comparable.
        c.hash = 0;
        c.begin(1);
        c.fillStyle = "#ff0000";
        c.lineWidth = 2;
        Vec2 centre;
        // Runs after the defaults are set, so that it can override them, and before the path is
        // built, so that a new centre takes effect.
        change(centre);
        c.beginPath();
        c.arc(centre.x, centre.y, 10, 0, TAU);
        c.fill();
        c.stroke();
        return c.hash;
    };
    const auto change_nothing = [](Vec2&) {};
    const uint64_t unchanged = hash_after(change_nothing);
    // The same drawing must give the same hash in a second frame, or the differences below would
    // prove nothing.
    EXPECT_EQ(hash_after(change_nothing), unchanged);
    EXPECT_NE(hash_after([](Vec2& centre) { centre.x = 1; }), unchanged);
    // The smallest step in one colour channel has to be enough to change the hash.
    EXPECT_NE(hash_after([&](Vec2&) { c.fillStyle = "#ff0001"; }), unchanged);
    EXPECT_NE(hash_after([&](Vec2&) { c.globalAlpha = 0.9; }), unchanged);
    EXPECT_NE(hash_after([&](Vec2&) { c.lineWidth = 2.1; }), unchanged);
    // The rectangle is dropped from the path by the beginPath that follows, so the disc is the
    // same and only the clip differs.
    EXPECT_NE(hash_after([&](Vec2&) { c.rect(0, 0, 5, 5); c.clip(); }), unchanged);
    EXPECT_TRUE(c.commands().empty());
}

}  // namespace
}  // namespace tuft
