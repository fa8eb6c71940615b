#include "rendered.h"

#include <cmath>

#include "platform/atlas_store.h"
#include "platform/text.h"

namespace tuft {
namespace {

class TextTest : public RenderedTest {};

// Returns the bounding box of all dark pixels, or an empty one if there are none.
Rect dark_area(const Image& image) {
    int left = image.w, right = 0, top = image.h, bottom = 0;
    for (int y = 0; y < image.h; y++)
        for (int x = 0; x < image.w; x++) {
            if (image.at(x, y)[0] >= 200) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    return right > left ? Rect{double(left), double(top), double(right - left), double(bottom - top)} : Rect{};
}

// Returns how many glyphs are drawn for a text.
size_t glyph_count(std::string_view text, Typeface face = Typeface::fredoka) {
    DrawList list;
    draw_glyphs(list, text, {.face = face, .weight = 600, .px = 20}, {});
    return list.vertices.size() / 4;
}

TEST_F(TextTest, MeasuredSizeMatchesDrawnText) {
    for (const Typeface face : {Typeface::fredoka, Typeface::nunito, Typeface::mono}) {
        DrawList frame;
        draw_glyphs(frame, "HIMMEL", {.face = face, .weight = 700, .px = 16}, Transform::translation(4, 50));
        const Rect ink = dark_area(render(frame));
        const TextSize size = measure_text_px(face, 700, 16, "HIMMEL");
        EXPECT_NEAR(ink.right() - 4, size.width, 2.5) << int(face);
        EXPECT_NEAR(ink.bottom(), 50, 1) << int(face);
        EXPECT_GT(size.ascent, 50 - ink.y);
        EXPECT_GT(size.descent, 2);
    }
    // The width is proportional to the font size, even between whole pixel sizes.
    EXPECT_NEAR(measure_text(Font(10.4), "snack").width * 2, measure_text(Font(20.8), "snack").width, 0.4);
    EXPECT_EQ(measure_text(Font(20), "").width, 0);
    EXPECT_GT(measure_text(Font(20), "").ascent, 10);
}

TEST_F(TextTest, ParsesCanvasFonts) {
    EXPECT_EQ(Font::parse("700 26px Fredoka, sans-serif"), Font(26, 700));
    EXPECT_EQ(Font::parse("bold 12.5px Nunito"), Font(12.5, 700, Typeface::nunito));
    EXPECT_EQ(Font::parse("italic 100 9px"), Font(9, 300)) << "the lightest weight of the typeface";
    EXPECT_EQ(Font::parse(""), Font());
}

TEST_F(TextTest, WeightAndKerningChangeTheWidth) {
    const auto width = [](int weight, std::string_view text, Typeface face = Typeface::nunito) {
        return measure_text_px(face, weight, 40, text).width;
    };
    EXPECT_LT(width(400, "mmmm"), width(600, "mmmm"));
    EXPECT_LT(width(600, "mmmm"), width(900, "mmmm"));
    EXPECT_LT(width(600, "AV"), width(600, "A") + width(600, "V") - 1);
    EXPECT_EQ(width(400, "iii", Typeface::mono), width(400, "MMM", Typeface::mono));
    const auto title = [&](std::string_view text) { return width(600, text, Typeface::fredoka); };
    EXPECT_NEAR(title("o Vu"), title("o") + title(" ") + title("Vu"), 1) << "spaces keep their full width";
}

TEST_F(TextTest, RareSignsComeFromAFallbackFont) {
    for (const Typeface face : {Typeface::fredoka, Typeface::nunito, Typeface::mono})
        EXPECT_EQ(glyph_count("★♪♫→✓⇄·…“”Čłő", face), 13u) << int(face);
    // Signs that no font has are left out, and so are bytes that aren't valid UTF-8.
    EXPECT_EQ(glyph_count("a\U0001F408b\uFE0F"), 2u);
    EXPECT_EQ(glyph_count("a\xff\xc3" "b\xe2\x98"), 2u);
    EXPECT_EQ(glyph_count("a\nb\t"), 2u);
}

TEST_F(TextTest, TextFollowsItsTransformAndBlend) {
    const Transform to_pixels = Transform::translation(50, 50) * Transform::rotation(PI / 2);
    draw_glyphs(list, "I", {.face = Typeface::mono, .weight = 700, .px = 30}, to_pixels);
    const Rect ink = dark_area(render(list));
    EXPECT_GT(ink.w, ink.h);
    EXPECT_GT(ink.x, 48) << "the top of the letter points to the right";

    DrawList framed, plain;
    draw_glyphs(framed, "O", {.weight = 700, .px = 40, .outline = 6}, Transform::translation(30, 60));
    draw_glyphs(plain, "O", {.weight = 700, .px = 40}, Transform::translation(30, 60));
    const Rect outer = dark_area(render(framed)), inner = dark_area(render(plain));
    EXPECT_NEAR(outer.w - inner.w, 6, 1);
    EXPECT_NEAR(outer.x, inner.x - 3, 1);
}

TEST_F(TextTest, GlyphsInUseStayInTheAtlas) {
    std::vector<std::shared_ptr<const void>> resources;
    const Transform to_pixels = Transform::translation(5, 50);
    draw_glyphs(list, "Biscuits", {.face = Typeface::nunito, .weight = 800, .px = 33}, to_pixels, &resources);
    const ColourStop stops[] = {{0, "#102030"}, {1, "#405060"}};
    const auto gradient = atlas_linear_gradient(stops);
    add_rect(list, {0, 70, 100, 30}, ~0u, Blend::normal, *gradient);
    const Image before = render(list);
    // Draw many more large letters than fit into the atlas.
    for (int px = 300; px < 400; px++) {
        DrawList other;
        draw_glyphs(other, "MWQ@", {.face = Typeface::nunito, .weight = 800, .px = px}, {});
        EXPECT_EQ(other.vertices.size(), 16u) << "unused glyphs make room for new ones";
    }
    EXPECT_EQ(before.rgba, render(list).rgba);
}

TEST_F(TextTest, TurnedLettersDoNotShowNeighbouringGlyphs) {
    std::vector<std::shared_ptr<const AtlasRegion>> around;
    std::vector<std::shared_ptr<const void>> resources;
    for (int i = 0; i < 26; i++) {
        // Fill the atlas around the letters with red and yellow, so that reading a neighbour is noticed.
        const ColourStop stops[] = {{0, "#ff0000"}, {1, Colour(1, float(i) / 50, 0)}};
        around.push_back(atlas_radial_gradient({.stops = stops, .end_radius = 2}));
        const char letter[] = {char('A' + i), 0};
        DrawList turned;
        const Transform turn = Transform::translation(50, 50) * Transform::rotation(0.3 + i);
        const Transform to_pixels = turn * Transform::scaling(1.3) * Transform::translation(-20, 25);
        const GlyphStyle white{.face = Typeface::mono, .weight = 437, .px = 78 + i % 3, .colour = "#ffffff"};
        draw_glyphs(turned, letter, white, to_pixels, &resources);
        const Image image = render(turned, "#000000");
        for (int y = 0; y < image.h; y++)
            for (int x = 0; x < image.w; x++) {
                const uint8_t* const rgba = image.at(x, y);
                ASSERT_EQ(rgba[0], rgba[1]) << letter << " has a coloured pixel at " << x << ", " << y;
            }
    }
}

TEST_F(TextTest, AFullAtlasKeepsRoomForText) {
    std::vector<std::shared_ptr<const void>> held;
    auto glow = [](int i) {
        const ColourStop stops[] = {{0, Colour(float(i % 256) / 255, float(i / 256) / 255, 1)}, {1, "rgba(255,255,255,0)"}};
        return atlas_radial_gradient({.stops = stops, .is_shown_large = true});
    };
    for (int i = 0; i < 300; i++) {
        held.push_back(glow(i));
        ASSERT_TRUE(held.back()) << "the atlas has room for many large gradients: " << i;
    }
    for (int i = 300; i < 5000 && held.back(); i++) held.push_back(glow(i));
    EXPECT_FALSE(held.back());
    auto glyphs = [&](const char* text) {
        DrawList drawn;
        draw_glyphs(drawn, text, {.weight = 543, .px = 61}, {}, &held);
        return drawn.vertices.size() / 4;
    };
    EXPECT_EQ(glyphs("Biscuit"), 7u);
    std::vector<std::shared_ptr<AtlasPiece>> rest;
    for (const int size : {200, 60, 20, 8, 4, 1})
        while (auto piece = reserve_atlas_piece(size, size)) rest.push_back(std::move(piece));
    EXPECT_EQ(glyphs("Biscuits, please"), 0u);
    rest.clear();
    EXPECT_EQ(glyphs("Biscuits, please"), 15u) << "is drawn as soon as there is room";
}

TEST(AtlasTest, PiecesNeverOverlapAndAreFreed) {
    std::vector<std::shared_ptr<AtlasPiece>> pieces;
    uint32_t seed = 1;
    auto dice = [&seed](int most) { return int((seed = seed * 1664525 + 1013904223) >> 8) % most + 1; };
    for (int round = 0; round < 3; round++) {
        for (int i = 0; i < 600; i++) {
            pieces.push_back(reserve_atlas_piece(dice(120), dice(90)));
            ASSERT_TRUE(pieces.back());
            if (pieces.size() > 400) {
                std::swap(pieces[size_t(dice(int(pieces.size())) - 1)], pieces.back());
                pieces.pop_back();
            }
        }
        for (size_t i = 0; i < pieces.size(); i++)
            for (size_t k = 0; k < i; k++) {
                const AtlasPiece &a = *pieces[i], &b = *pieces[k];
                const bool overlaps_x = a.x < b.x + b.w && b.x < a.x + a.w;
                const bool overlaps_y = a.y < b.y + b.h && b.y < a.y + a.h;
                ASSERT_FALSE(overlaps_x && overlaps_y) << "two pieces share texels";
            }
        pieces.clear();
        const auto nearly_all = reserve_atlas_piece(ATLAS_WIDTH, ATLAS_HEIGHT / 2);
        EXPECT_TRUE(nearly_all) << "round " << round;
    }
    EXPECT_FALSE(reserve_atlas_piece(ATLAS_WIDTH + 1, 1));
    EXPECT_FALSE(reserve_atlas_piece(0, 5));
}

}  // namespace
}  // namespace tuft
