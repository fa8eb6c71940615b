#include "rendered.h"

#include <cmath>

#include "platform/atlas_store.h"
#include "platform/text.h"

namespace tuft {
namespace {

class TextTest : public RenderedTest {};

// Where something dark is, on white; empty where nothing is.
Rect inked(const Image& image) {
    int left = image.w, right = 0, top = image.h, bottom = 0;
    for (int y = 0; y < image.h; y++)
        for (int x = 0; x < image.w; x++)
            if (image.at(x, y)[0] < 200) left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y), bottom = std::max(bottom, y + 1);
    return right > left ? Rect{double(left), double(top), double(right - left), double(bottom - top)} : Rect{};
}

size_t glyphs_of(std::string_view text, Typeface face = Typeface::fredoka) {
    DrawList list;
    draw_glyphs(list, text, {.face = face, .weight = 600, .px = 20}, {});
    return list.vertices.size() / 4;
}

TEST_F(TextTest, TextIsMeasuredAsItIsDrawn) {
    for (const Typeface face : {Typeface::fredoka, Typeface::nunito, Typeface::mono}) {
        DrawList frame;
        draw_glyphs(frame, "HIMMEL", {.face = face, .weight = 700, .px = 16}, Transform::translation(4, 50));
        const Rect ink = inked(shown(frame));
        const TextSize size = measure_text_px(face, 700, 16, "HIMMEL");
        EXPECT_NEAR(ink.right() - 4, size.width, 2.5) << int(face);
        EXPECT_NEAR(ink.bottom(), 50, 1) << int(face);
        EXPECT_GT(size.ascent, 50 - ink.y);
        EXPECT_GT(size.descent, 2);
    }
    // In its own units the width doesn't depend on the size's fraction, and grows with the size.
    EXPECT_NEAR(measure_text(Font(10.4), "snack").width * 2, measure_text(Font(20.8), "snack").width, 0.4);
    EXPECT_EQ(measure_text(Font(20), "").width, 0);
    EXPECT_GT(measure_text(Font(20), "").ascent, 10);
}

TEST_F(TextTest, FontsAreReadAsTheCanvasWritesThem) {
    EXPECT_EQ(Font::parse("700 26px Fredoka, sans-serif"), Font(26, 700));
    EXPECT_EQ(Font::parse("bold 12.5px Nunito"), Font(12.5, 700, Typeface::nunito));
    EXPECT_EQ(Font::parse("italic 100 9px"), Font(9, 300)) << "as light as the face goes";
    EXPECT_EQ(Font::parse(""), Font());
}

TEST_F(TextTest, TheWeightAxisAndKerningAreInUse) {
    const auto width = [](int weight, std::string_view text, Typeface face = Typeface::nunito) { return measure_text_px(face, weight, 40, text).width; };
    EXPECT_LT(width(400, "mmmm"), width(600, "mmmm"));
    EXPECT_LT(width(600, "mmmm"), width(900, "mmmm"));
    EXPECT_LT(width(600, "AV"), width(600, "A") + width(600, "V") - 1);
    EXPECT_EQ(width(400, "iii", Typeface::mono), width(400, "MMM", Typeface::mono));
    const auto title = [&](std::string_view text) { return width(600, text, Typeface::fredoka); };
    EXPECT_NEAR(title("o Vu"), title("o") + title(" ") + title("Vu"), 1) << "a gap between words stays one";
}

TEST_F(TextTest, SignsAreNeverBoxes) {
    for (const Typeface face : {Typeface::fredoka, Typeface::nunito, Typeface::mono}) EXPECT_EQ(glyphs_of("★♪♫→✓⇄·…“”Čłő", face), 13u) << int(face);
    // What no face has is left out, and so is what isn't text at all.
    EXPECT_EQ(glyphs_of("a\U0001F408b\uFE0F"), 2u);
    EXPECT_EQ(glyphs_of("a\xff\xc3" "b\xe2\x98"), 2u);
    EXPECT_EQ(glyphs_of("a\nb\t"), 2u);
}

TEST_F(TextTest, TextFollowsItsTransformAndBlend) {
    const Transform to_pixels = Transform::translation(50, 50) * Transform::rotation(PI / 2);
    draw_glyphs(list, "I", {.face = Typeface::mono, .weight = 700, .px = 30}, to_pixels);
    const Rect ink = inked(shown(list));
    EXPECT_GT(ink.w, ink.h);
    EXPECT_GT(ink.x, 48) << "it lies on its back: its top points to the right";

    DrawList framed, plain;
    draw_glyphs(framed, "O", {.weight = 700, .px = 40, .outline = 6}, Transform::translation(30, 60));
    draw_glyphs(plain, "O", {.weight = 700, .px = 40}, Transform::translation(30, 60));
    const Rect outer = inked(shown(framed)), inner = inked(shown(plain));
    EXPECT_NEAR(outer.w - inner.w, 6, 1);
    EXPECT_NEAR(outer.x, inner.x - 3, 1);
}

TEST_F(TextTest, WhatAPictureShowsStaysInTheAtlas) {
    std::vector<std::shared_ptr<const void>> keeps;
    const Transform to_pixels = Transform::translation(5, 50);
    draw_glyphs(list, "Biscuits", {.face = Typeface::nunito, .weight = 800, .px = 33}, to_pixels, &keeps);
    const ColourStop stops[] = {{0, "#102030"}, {1, "#405060"}};
    const auto gradient = atlas_linear_gradient(stops);
    add_rect(list, {0, 70, 100, 30}, ~0u, Blend::normal, *gradient);
    const Image before = shown(list);
    // Many more large letters than the atlas has room for.
    for (int px = 300; px < 400; px++) {
        DrawList other;
        draw_glyphs(other, "MWQ@", {.face = Typeface::nunito, .weight = 800, .px = px}, {});
        EXPECT_EQ(other.vertices.size(), 16u) << "there is always room for what is drawn now";
    }
    EXPECT_EQ(before.rgba, shown(list).rgba);
}

TEST_F(TextTest, TurnedLettersReadNoneOfTheirNeighbours) {
    std::vector<std::shared_ptr<const AtlasRegion>> around;
    std::vector<std::shared_ptr<const void>> keeps;
    for (int i = 0; i < 26; i++) {
        // Beside every letter a disc of its height, of another colour each.
        const ColourStop stops[] = {{0, "#ff0000"}, {1, Colour(1, float(i) / 50, 0)}};
        around.push_back(atlas_radial_gradient({.stops = stops, .end_radius = 2}));
        const char letter[] = {char('A' + i), 0};
        DrawList turned;
        const Transform turn = Transform::translation(50, 50) * Transform::rotation(0.3 + i);
        const Transform to_pixels = turn * Transform::scaling(1.3) * Transform::translation(-20, 25);
        draw_glyphs(turned, letter, {.face = Typeface::mono, .weight = 437, .px = 78 + i % 3, .colour = "#ffffff"}, to_pixels, &keeps);
        const Image image = shown(turned, "#000000");
        for (size_t k = 0; k < image.rgba.size(); k += 4) ASSERT_EQ(image.rgba[k], image.rgba[k + 1]) << letter << " has a coloured pixel at " << k / 4 % 100 << ", " << k / 400;
    }
}

TEST_F(TextTest, AFullAtlasKeepsRoomForTextAndTakesItBack) {
    std::vector<std::shared_ptr<const void>> held;
    auto glow = [](int i) {
        const ColourStop stops[] = {{0, Colour(float(i % 256) / 255, float(i / 256) / 255, 1)}, {1, "rgba(255,255,255,0)"}};
        return atlas_radial_gradient({.stops = stops, .is_shown_large = true});
    };
    for (int i = 0; i < 300; i++) {
        held.push_back(glow(i));
        ASSERT_TRUE(held.back()) << "a page has room for many large glows: " << i;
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
        while (auto piece = atlas_take(size, size)) rest.push_back(std::move(piece));
    EXPECT_EQ(glyphs("Biscuits, please"), 0u);
    rest.clear();
    EXPECT_EQ(glyphs("Biscuits, please"), 15u) << "it is there as soon as there is room";
}

TEST(AtlasTest, PiecesNeverOverlapAndTheirRoomComesBack) {
    std::vector<std::shared_ptr<AtlasPiece>> pieces;
    uint32_t seed = 1;
    auto dice = [&seed](int most) { return int((seed = seed * 1664525 + 1013904223) >> 8) % most + 1; };
    for (int round = 0; round < 3; round++) {
        for (int i = 0; i < 600; i++) {
            pieces.push_back(atlas_take(dice(120), dice(90)));
            ASSERT_TRUE(pieces.back());
            if (pieces.size() > 400) {
                std::swap(pieces[size_t(dice(int(pieces.size())) - 1)], pieces.back());
                pieces.pop_back();
            }
        }
        for (size_t i = 0; i < pieces.size(); i++)
            for (size_t k = 0; k < i; k++) {
                const AtlasPiece &a = *pieces[i], &b = *pieces[k];
                ASSERT_FALSE(a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h) << "two pieces share texels";
            }
        pieces.clear();
        const auto nearly_all = atlas_take(ATLAS_WIDTH, ATLAS_HEIGHT / 2);
        EXPECT_TRUE(nearly_all) << "round " << round;
    }
    EXPECT_FALSE(atlas_take(ATLAS_WIDTH + 1, 1));
    EXPECT_FALSE(atlas_take(0, 5));
}

}  // namespace
}  // namespace tuft
