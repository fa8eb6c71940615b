/*
 * Draws text and gradients through the atlas, and checks them either by the pixels of a rendered
 * frame or by the number of vertices in a DrawList. The text tests pass a style and a transform to
 * draw_glyphs, and compare the result with measure_text_px or with fixed counts. The atlas is
 * shared between the tests, so some use a font weight of their own to be sure that their letters
 * are not stored yet. Shared pointers decide what stays in the atlas: the tests keep them to fill
 * it, and drop them to make room again.
 */
#include "rendered.h"

#include <cmath>

#include "platform/atlas_store.h"
#include "platform/text.h"

namespace tuft {
namespace {

class TextTest : public RenderedTest {};

// Glyphs share no vertices, so dividing by this gives a glyph count. That only holds for a
// DrawList with nothing but glyphs in it.
constexpr size_t VERTICES_PER_GLYPH = 4;

// Returns the bounding box of all dark pixels, or an empty one if there are none.
Rect dark_area(const Image& image) {
    // Only the red channel is compared. Half-covered pixels at the edge of a dark letter count as
    // dark once their red falls below 200, and the background must have a red of 200 or more.
    constexpr int BRIGHT = 200;
    // The edges start the wrong way round, so that the first dark pixel sets all four of them
    // through min and max.
    int left = image.w, right = 0, top = image.h, bottom = 0;
    for (int y = 0; y < image.h; y++)
        for (int x = 0; x < image.w; x++) {
            const uint8_t red = image.at(x, y)[0];
            if (red >= BRIGHT) continue;
            left = std::min(left, x);
            // The right and bottom edges are exclusive: a single dark pixel at x = 7 gives left 7
            // and right 8, and so a width of 1.
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    // One axis is enough for this check, because a dark pixel moves all four edges. Without one,
    // right is still 0 and left is still the image width.
    const bool is_empty = right <= left;
    if (is_empty) return {};
    return {double(left), double(top), double(right - left), double(bottom - top)};
}

// Returns how many glyphs draw_glyphs draws for this text.
size_t glyph_count(std::string_view text, Typeface face = Typeface::fredoka) {
    DrawList list;
    // The default transform will do, since the list is never rendered and only its length matters.
    draw_glyphs(list, text, {.face = face, .weight = 600, .px = 20}, {});
    return list.vertices.size() / VERTICES_PER_GLYPH;
}

TEST_F(TextTest, MeasuredSizeMatchesDrawnText) {
    // The y coordinate is that of the baseline. None of the letters in HIMMEL reaches below it, so
    // the lowest dark pixel must lie there as well.
    const Vec2 baseline_start{4, 50};
    const Transform to_pixels = Transform::translation(baseline_start.x, baseline_start.y);
    for (const Typeface face : {Typeface::fredoka, Typeface::nunito, Typeface::mono}) {
        SCOPED_TRACE(int(face));
        DrawList frame;
        draw_glyphs(frame, "HIMMEL", {.face = face, .weight = 700, .px = 16}, to_pixels);
        const Rect letters = dark_area(render(frame));
        const TextSize measured = measure_text_px(face, 700, 16, "HIMMEL");
        EXPECT_NEAR(letters.right() - baseline_start.x, measured.width, 2.5);
        EXPECT_NEAR(letters.bottom(), baseline_start.y, 1);
        // The right side is the height of the capitals above the baseline. The ascent has to be
        // greater than that, not just equal.
        EXPECT_GT(measured.ascent, baseline_start.y - letters.y);
        EXPECT_GT(measured.descent, 2);
    }
}

TEST_F(TextTest, TheMeasuredWidthIsProportionalToTheFontSize) {
    EXPECT_NEAR(measure_text(Font(10.4), "snack").width * 2, measure_text(Font(20.8), "snack").width, 0.4);
}

TEST_F(TextTest, AnEmptyTextHasAHeightButNoWidth) {
    EXPECT_EQ(measure_text(Font(20), "").width, 0);
    EXPECT_GT(measure_text(Font(20), "").ascent, 10);
}

TEST_F(TextTest, ParsesCanvasFonts) {
    // The string has the weight before the size, but the constructor takes the size first. The
    // second family in the list has no effect on the result.
    EXPECT_EQ(Font::parse("700 26px Fredoka, sans-serif"), Font(26, 700));
    EXPECT_EQ(Font::parse("bold 12.5px Nunito"), Font(12.5, 700, Typeface::nunito));
    // The word "italic" is skipped, and without a family the default typeface is used.
    EXPECT_EQ(Font::parse("italic 100 9px"), Font(9, 300)) << "the typeface has no lighter weight than 300";
    EXPECT_EQ(Font::parse(""), Font());
}

TEST_F(TextTest, BolderTextIsWiderExceptInTheMonospaceFont) {
    const auto width = [](int weight, std::string_view text, Typeface face) {
        return measure_text_px(face, weight, 40, text).width;
    };
    EXPECT_LT(width(400, "mmmm", Typeface::nunito), width(600, "mmmm", Typeface::nunito));
    EXPECT_LT(width(600, "mmmm", Typeface::nunito), width(900, "mmmm", Typeface::nunito));
    EXPECT_EQ(width(400, "iii", Typeface::mono), width(400, "MMM", Typeface::mono));
}

TEST_F(TextTest, KerningMovesLettersTogetherButKeepsSpaces) {
    const auto nunito = [](std::string_view text) { return measure_text_px(Typeface::nunito, 600, 40, text).width; };
    // The single letters are measured without a neighbour, so their sum has no kerning in it. The
    // pair must be narrower by more than one pixel at this size.
    EXPECT_LT(nunito("AV"), nunito("A") + nunito("V") - 1);
    const auto fredoka = [](std::string_view text) { return measure_text_px(Typeface::fredoka, 600, 40, text).width; };
    // "Vu" is measured as a pair on both sides, so its own kerning cancels out. What remains is
    // the space, which must keep its full width between the two words.
    EXPECT_NEAR(fredoka("o Vu"), fredoka("o") + fredoka(" ") + fredoka("Vu"), 1);
}

TEST_F(TextTest, RareSymbolsComeFromAFallbackFont) {
    const char* const thirteen_symbols = "★♪♫→✓⇄·…“”Čłő";
    for (const Typeface face : {Typeface::fredoka, Typeface::nunito, Typeface::mono})
        EXPECT_EQ(glyph_count(thirteen_symbols, face), 13u) << int(face);
}

TEST_F(TextTest, UnknownSymbolsAndInvalidBytesAreLeftOut) {
    const char* const with_cat_emoji = "a\U0001F408b\uFE0F";
    // The literal is split because a hex escape takes in every hex digit that follows, and b is
    // one. The byte c3 announces a second byte that doesn't come, so decoding has to go on at b
    // instead of swallowing it. The last two bytes are a three-byte character that ends too early.
    const char* const with_invalid_utf8 = "a\xff\xc3" "b\xe2\x98";
    const char* const with_control_characters = "a\nb\t";
    for (const char* const text : {with_cat_emoji, with_invalid_utf8, with_control_characters})
        EXPECT_EQ(glyph_count(text), 2u) << "only a and b can be drawn: " << text;
}

TEST_F(TextTest, TextCanBeRotated) {
    constexpr double BASELINE_X = 50;
    // The right-hand transform applies first: the letter turns about the start of its baseline,
    // and then moves. With y pointing down, a quarter turn takes the upward direction (0, -1) to
    // (1, 0), which is to the right.
    const Transform quarter_turn = Transform::translation(BASELINE_X, 50) * Transform::rotation(PI / 2);
    draw_glyphs(list, "I", {.face = Typeface::mono, .weight = 700, .px = 30}, quarter_turn);
    const Rect letter = dark_area(render(list));
    EXPECT_GT(letter.w, letter.h);
    EXPECT_GT(letter.x, BASELINE_X - 2) << "the top of the letter must point to the right";
}

TEST_F(TextTest, AnOutlineReachesBeyondTheLetter) {
    constexpr int OUTLINE = 6;  // half of its width is outside the letter
    const Transform to_pixels = Transform::translation(30, 60);
    DrawList outlined, filled;
    draw_glyphs(outlined, "O", {.weight = 700, .px = 40, .outline = OUTLINE}, to_pixels);
    draw_glyphs(filled, "O", {.weight = 700, .px = 40}, to_pixels);
    const Rect outlined_letter = dark_area(render(outlined)), filled_letter = dark_area(render(filled));
    // Half of the 6 pixels lies outside on each side. The box therefore grows by 3 + 3 in width,
    // and its left edge moves by 3.
    EXPECT_NEAR(outlined_letter.w, filled_letter.w + OUTLINE, 1);
    EXPECT_NEAR(outlined_letter.x, filled_letter.x - OUTLINE / 2, 1);
}

TEST_F(TextTest, GlyphsInUseStayInTheAtlas) {
    // Holding these pointers marks the glyphs as in use. If they were dropped before the second
    // rendering, the large letters below could take over their places.
    std::vector<std::shared_ptr<const void>> glyphs_in_use;
    const Transform to_pixels = Transform::translation(5, 50);
    draw_glyphs(list, "Biscuits", {.face = Typeface::nunito, .weight = 800, .px = 33}, to_pixels, &glyphs_in_use);
    const ColourStop stops[] = {{0, "#102030"}, {1, "#405060"}};
    const auto gradient_in_use = atlas_linear_gradient(stops);
    add_rect(list, {0, 70, 100, 30}, UNTINTED, Blend::normal, *gradient_in_use);
    const Image before = render(list);

    // Draw many more large letters than fit into the atlas.
    for (int px = 300; px < 400; px++) {
        DrawList large_letters;
        // No list of glyphs in use is passed here, so the letters of one round may give way to
        // those of the next.
        draw_glyphs(large_letters, "MWQ@", {.face = Typeface::nunito, .weight = 800, .px = px}, {});
        constexpr size_t LETTERS = 4;
        EXPECT_EQ(large_letters.vertices.size(), LETTERS * VERTICES_PER_GLYPH)
            << "unused glyphs must make room for new ones";
    }
    // The list isn't filled again, so its vertices still refer to the places in the atlas from
    // before. Other pixels stored there would show up as a difference.
    EXPECT_EQ(before.rgba, render(list).rgba) << "the first text and its gradient must still be in the atlas";
}

// Adds coloured gradients and white letters to the atlas in turns. If a letter were drawn with pixels from beyond its
// region of the atlas, these would be coloured.
TEST_F(TextTest, RotatedLettersDoNotShowTheirNeighboursInTheAtlas) {
    std::vector<std::shared_ptr<const AtlasRegion>> coloured_neighbours;
    std::vector<std::shared_ptr<const void>> glyphs;
    for (int i = 0; i < 26; i++) {
        // Red stays at 1 while green reaches at most 25 / 50, so every pixel of these gradients
        // differs in the two channels compared below.
        const ColourStop red_to_orange[] = {{0, "#ff0000"}, {1, Colour(1, float(i) / 50, 0)}};
        coloured_neighbours.push_back(atlas_radial_gradient({.stops = red_to_orange, .end_radius = 2}));

        const std::string letter(1, char('A' + i));
        const int one_of_three_sizes = 78 + i % 3;
        constexpr int WEIGHT_OF_NO_OTHER_TEST = 437;  // the atlas has no letters of this weight yet
        const GlyphStyle white{.face = Typeface::mono,
                               .weight = WEIGHT_OF_NO_OTHER_TEST,
                               .px = one_of_three_sizes,
                               .colour = "#ffffff"};
        const Transform rotate_in_window = Transform::translation(50, 50) * Transform::rotation(0.3 + i);
        const Transform centre_letter = Transform::translation(-20, 25);
        // Read from right to left: the letter is shifted by (-20, 25) to bring its middle near the
        // origin, enlarged, turned, and moved to (50, 50). Turning it before the shift would swing
        // it around its corner.
        const Transform to_pixels = rotate_in_window * Transform::scaling(1.3) * centre_letter;
        DrawList frame;
        draw_glyphs(frame, letter, white, to_pixels, &glyphs);
        const Image image = render(frame, "#000000");
        for (int y = 0; y < image.h; y++)
            for (int x = 0; x < image.w; x++) {
                const uint8_t red = image.at(x, y)[0], green = image.at(x, y)[1];
                // White on black gives only greys, where red equals green, however the edges are
                // blended. A difference must therefore come from a gradient.
                ASSERT_EQ(red, green) << letter << " has a coloured pixel at " << x << ", " << y;
            }
    }
}

TEST_F(TextTest, AFullAtlasKeepsRoomForText) {
    std::vector<std::shared_ptr<const void>> in_use;
    const auto add_large_gradient = [&](int number) {
        // Each number below 65536 gives another colour: 300, for example, becomes red 44 and green
        // 1. An equal gradient could be shared with an earlier one, and then take up no room.
        const Colour different_each_time(float(number % 256) / 255, float(number / 256) / 255, 1);
        const ColourStop stops[] = {{0, different_each_time}, {1, "rgba(255,255,255,0)"}};
        // A refused gradient is stored as a null pointer, which is how the next line notices that
        // the atlas is full.
        in_use.push_back(atlas_radial_gradient({.stops = stops, .is_shown_large = true}));
        const bool had_room = in_use.back() != nullptr;
        return had_room;
    };
    int gradient_count = 0;
    while (gradient_count < 5000 && add_large_gradient(gradient_count)) gradient_count++;
    EXPECT_GE(gradient_count, 300);
    EXPECT_LT(gradient_count, 5000) << "the atlas must refuse gradients at some point";

    const auto drawn_letters = [&](const char* text) {
        constexpr int WEIGHT_OF_NO_OTHER_TEST = 543;  // the atlas has no letters of this weight yet
        DrawList drawn;
        draw_glyphs(drawn, text, {.weight = WEIGHT_OF_NO_OTHER_TEST, .px = 61}, {}, &in_use);
        return drawn.vertices.size() / VERTICES_PER_GLYPH;
    };
    // Gradients are refused by now, but there must still be room for letters.
    EXPECT_EQ(drawn_letters("Biscuit"), 7u);

    std::vector<std::shared_ptr<AtlasPiece>> remaining_room;
    for (const int size : {200, 60, 20, 8, 4, 1})  // reserves smaller and smaller pieces, until nothing is free
        while (auto piece = reserve_atlas_piece(size, size)) remaining_room.push_back(std::move(piece));
    // in_use still holds the letters of the first word, but a text that doesn't fit completely
    // must not appear in part.
    EXPECT_EQ(drawn_letters("Biscuits, please"), 0u) << "there is no room at all";
    remaining_room.clear();
    // The text has 16 characters, and its space draws no glyph, which leaves 15.
    EXPECT_EQ(drawn_letters("Biscuits, please"), 15u) << "the text must appear as soon as there is room";
}

bool overlap(const AtlasPiece& a, const AtlasPiece& b) {
    // Pieces that only touch don't overlap: one from 0 to 10 and another that begins at 10 fail
    // the test 10 < 10.
    const bool overlap_in_x = a.x < b.x + b.w && b.x < a.x + a.w;
    const bool overlap_in_y = a.y < b.y + b.h && b.y < a.y + a.h;
    return overlap_in_x && overlap_in_y;
}

TEST(AtlasTest, PiecesNeverOverlapAndAreFreed) {
    std::vector<std::shared_ptr<AtlasPiece>> pieces;
    uint32_t seed = 1;
    const auto random_up_to = [&seed](int max) {
        // The fixed seed and the wrapping unsigned arithmetic repeat the same sequence in each
        // run. The low bits of such a generator are its least random ones, so the next line drops
        // eight of them, which also makes the value fit into an int.
        seed = seed * 1664525 + 1013904223;
        return int(seed >> 8) % max + 1;
    };
    const auto free_random_piece = [&] {
        // random_up_to counts from 1, so one is subtracted to get an index. The list must not be
        // empty, or the remainder would be a division by zero.
        const size_t freed = size_t(random_up_to(int(pieces.size())) - 1);
        std::swap(pieces[freed], pieces.back());
        pieces.pop_back();
    };
    for (int round = 0; round < 3; round++) {
        constexpr int RESERVATIONS = 600;
        constexpr size_t MAX_PIECES = 400;
        for (int i = 0; i < RESERVATIONS; i++) {
            const int w = random_up_to(120), h = random_up_to(90);
            pieces.push_back(reserve_atlas_piece(w, h));
            ASSERT_TRUE(pieces.back());
            if (pieces.size() > MAX_PIECES) free_random_piece();
        }
        // At this point 400 pieces are left, and each pair of them is compared once.
        for (size_t i = 0; i < pieces.size(); i++)
            for (size_t k = 0; k < i; k++) ASSERT_FALSE(overlap(*pieces[i], *pieces[k]));

        pieces.clear();
        // This piece is released at the end of the round, so the next round starts with an empty
        // list and all of its room.
        const auto half_of_atlas = reserve_atlas_piece(ATLAS_WIDTH, ATLAS_HEIGHT / 2);
        EXPECT_TRUE(half_of_atlas) << "freed pieces must make room for large ones";
    }
}

TEST(AtlasTest, PiecesOfImpossibleSizesAreRefused) {
    EXPECT_FALSE(reserve_atlas_piece(ATLAS_WIDTH + 1, 1));
    EXPECT_FALSE(reserve_atlas_piece(0, 5));
}

}  // namespace
}  // namespace tuft
