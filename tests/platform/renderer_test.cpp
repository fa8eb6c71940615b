#include "rendered.h"

#include <SDL2/SDL_events.h>

#include <cmath>

#include "platform/text.h"

namespace tuft {
namespace {

constexpr Rect ALL{0, 0, 100, 100};

class RendererTest : public RenderedTest {};

DrawList square(const Rect& r, Colour colour, Blend blend = Blend::normal) {
    DrawList list;
    add_rect(list, r, colour, blend);
    return list;
}

// A list that is large enough for a buffer of its own, and looks like one square.
DrawList large_square(const Rect& r, Colour colour) {
    DrawList list;
    for (int i = 0; i < 1000; i++) add_rect(list, {r.x + r.w / 40 * (i % 40), r.y + r.h / 25 * (i / 40), r.w / 40, r.h / 25}, colour);
    return list;
}

TEST_F(RendererTest, ColoursMeetWhatLiesBelowByTheirBlend) {
    const Colour below = "#80c040";
    const struct {
        Blend blend;
        Colour drawn, result;
    } cases[] = {
        {Blend::normal, "#ff0000", "#ff0000"},
        {Blend::normal, "rgba(255,0,0,.5)", "#c06020"},
        {Blend::add, "rgba(255,0,0,.25)", "#c0c040"},
        {Blend::add, "#ffffff", "#ffffff"},
        {Blend::multiply, "#808080", "#406020"},
        {Blend::multiply, "rgba(128,128,128,.5)", "#609030"},
        {Blend::multiply, "rgba(0,0,0,0)", "#80c040"},
    };
    for (const auto& c : cases) {
        DrawList frame;
        add_rect(frame, ALL, below);
        add_rect(frame, ALL, c.drawn, c.blend);
        EXPECT_TRUE(near(shown(frame), 50, 50, c.result)) << "blend " << int(c.blend) << " of " << to_hex(c.drawn);
    }
}

TEST_F(RendererTest, NeighboursShareADrawCall) {
    const ColourStop stops[] = {{0, "#ff0000"}, {1, "#0000ff"}};
    const auto gradient = atlas_linear_gradient(stops);
    add_rect(list, {0, 0, 50, 50}, Colour("#ff0000"));
    add_rect(list, {50, 0, 50, 50}, ~0u, Blend::normal, *gradient);
    list.commands.push_back(DrawList::Stored{stored(square({0, 50, 50, 50}, "#00ff00"), {0, 50, 50, 50}), {}});
    const DrawList other = square({50, 50, 50, 50}, "#0000ff");
    const DrawList* const lists[] = {&list, &other};
    render_frame(lists, "#ffffff");
    EXPECT_EQ(last_frame_cost().draw_calls, 1);

    add_rect(list, ALL, Colour("#222222"), Blend::add);
    render_frame(lists, "#ffffff");
    EXPECT_EQ(last_frame_cost().draw_calls, 3);
}

TEST_F(RendererTest, PicturesShareADrawCallWhereTheirCutsTakeNothingFromThem) {
    const auto picture = stored(square({0, 0, 20, 20}, "#ff0000"), {0, 0, 20, 20});
    const auto put = [&](Vec2 at, std::optional<RoundedClip> cut) {
        list.commands.push_back(DrawList::Clip{cut});
        list.commands.push_back(DrawList::Stored{picture, Transform::translation(at.x, at.y)});
    };
    put({10, 10}, {});
    put({40, 10}, RoundedClip{{35, 5, 30, 30}, 3});
    put({70, 10}, RoundedClip{{65, 0, 35, 100}});
    shown(list);
    EXPECT_EQ(last_frame_cost().draw_calls, 1);
    put({70, 40}, RoundedClip{{65, 0, 15, 100}});
    put({10, 40}, RoundedClip{{10, 40, 20, 20}, 10});
    put({40, 40}, RoundedClip{{35, 35, 30, 30}});
    const Image image = shown(list);
    EXPECT_EQ(last_frame_cost().draw_calls, 4);
    EXPECT_TRUE(near(image, 75, 50, "#ff0000"));
    EXPECT_TRUE(near(image, 85, 50, "#ffffff")) << "this one is cut";
    EXPECT_TRUE(near(image, 11, 41, "#ffffff")) << "so is a round one's corner";
    EXPECT_TRUE(near(image, 41, 41, "#ff0000"));
}

TEST_F(RendererTest, WhatNobodySeesIsNotDrawn) {
    const auto picture = stored(square({0, 0, 10, 10}, "#ff0000"), {0, 0, 10, 10});
    list.commands.push_back(DrawList::Stored{picture, Transform::translation(200, 0)});
    list.commands.push_back(DrawList::Stored{picture, Transform::translation(-50, 0), {1, 1, 1, .5f}});
    list.commands.push_back(DrawList::Group{.bounds = {0, 300, 50, 50}});
    list.commands.push_back(DrawList::Group{.mode = DrawList::Group::blur, .sigma = 2});
    add_rect(list, ALL, Colour("#0000ff"));
    list.commands.push_back(DrawList::End{});
    list.commands.push_back(DrawList::End{});
    EXPECT_TRUE(near(shown(list), 50, 50, "#ffffff"));
    EXPECT_EQ(last_frame_cost().draw_calls, 0);
    add_rect(list, ALL, Colour("#00ff00"));
    EXPECT_TRUE(near(shown(list), 50, 50, "#00ff00"));
}

TEST_F(RendererTest, AStoredListIsPlacedTintedAndFadedAsOnePiece) {
    for (const bool large : {false, true}) {
        SCOPED_TRACE(large ? "large" : "small");
        // Two squares that overlap: red below, blue above.
        DrawList drawing = large ? large_square({0, 0, 20, 10}, "#ff0000") : square({0, 0, 20, 10}, "#ff0000");
        add_rect(drawing, {10, 0, 20, 10}, Colour("#0000ff"));
        const auto kept = stored(drawing, {0, 0, 30, 10});

        DrawList frame;
        frame.commands.push_back(DrawList::Stored{kept, Transform::translation(50, 10) * Transform::rotation(PI / 2) * Transform::scaling(2)});
        Image image = shown(frame);
        EXPECT_TRUE(near(image, 40, 20, "#ff0000"));
        EXPECT_TRUE(near(image, 40, 60, "#0000ff"));
        EXPECT_TRUE(near(image, 55, 20, "#ffffff"));
        EXPECT_TRUE(near(image, 25, 20, "#ffffff"));

        frame.clear();
        frame.commands.push_back(DrawList::Stored{kept, {}, {1, 1, 1, .5f}, {}});
        image = shown(frame);
        EXPECT_TRUE(near(image, 5, 5, "#ff8080"));
        EXPECT_TRUE(near(image, 15, 5, "#8080ff")) << "the red one shines through";

        frame.clear();
        frame.commands.push_back(DrawList::Stored{kept, {}, {.5f, 1, .25f, 1}, {}});
        image = shown(frame);
        EXPECT_TRUE(near(image, 5, 5, "#800000"));
        EXPECT_TRUE(near(image, 25, 5, "#000040"));

        frame.clear();
        add_rect(frame, ALL, Colour("#004000"));
        frame.commands.push_back(DrawList::Stored{kept, {}, {1, 1, 1, .5f}, Blend::add});
        image = shown(frame);
        EXPECT_TRUE(near(image, 5, 5, "#804000"));
        EXPECT_TRUE(near(image, 15, 5, "#804080"));
    }
}

TEST_F(RendererTest, FadedShadeStaysShade) {
    DrawList shade;
    add_rect(shade, {0, 0, 50, 50}, Colour("#000000"), Blend::multiply);
    add_rect(shade, {50, 0, 50, 50}, Colour("#000000"), Blend::multiply);
    add_rect(list, ALL, Colour("#80ff40"));
    list.commands.push_back(DrawList::Stored{stored(shade, ALL), {}, {1, 1, 1, .5f}});
    EXPECT_TRUE(near(shown(list), 20, 20, "#408020"));
}

TEST_F(RendererTest, StoredListsWithinStoredListsAddUpTheirPlaces) {
    const auto inner = stored(square({0, 0, 10, 10}, "#ff0000"), {0, 0, 10, 10});
    DrawList middle;
    middle.commands.push_back(DrawList::Stored{inner, Transform::translation(10, 0), {1, .5f, 1, 1}, {}});
    const auto outer = stored(middle, {10, 0, 10, 10});
    list.commands.push_back(DrawList::Stored{outer, Transform::scaling(3), {.5f, 1, 1, 1}, {}});
    const Image image = shown(list);
    EXPECT_TRUE(near(image, 45, 15, "#800000"));
    EXPECT_TRUE(near(image, 15, 15, "#ffffff"));
}

TEST_F(RendererTest, ErasingAndMaskingStayWithinTheirDrawing) {
    DrawList drawing = square({0, 0, 60, 60}, "#ff0000");
    add_rect(drawing, {0, 0, 30, 30}, Colour("rgba(0,0,0,.5)"), Blend::erase);
    drawing.commands.push_back(DrawList::Group{.mode = DrawList::Group::mask});
    add_rect(drawing, {0, 0, 60, 40}, Colour("#00ff00"));
    drawing.commands.push_back(DrawList::End{});
    add_rect(drawing, {40, 45, 10, 10}, Colour("#0000ff"));

    add_rect(list, ALL, Colour("#ffff00"));
    list.commands.push_back(DrawList::Stored{stored(drawing, {0, 0, 60, 60}), Transform::translation(10, 10)});
    const Image image = shown(list);
    EXPECT_TRUE(near(image, 20, 20, "#ff8000")) << "half erased";
    EXPECT_TRUE(near(image, 60, 20, "#ff0000"));
    EXPECT_TRUE(near(image, 20, 60, "#ffff00")) << "masked away";
    EXPECT_TRUE(near(image, 55, 60, "#0000ff")) << "drawn after the mask";
    EXPECT_TRUE(near(image, 90, 90, "#ffff00")) << "what lies below isn't masked";
}

TEST_F(RendererTest, ABlurSpreadsAsAGaussianDoes) {
    for (const double sigma : {0.8, 3.0, 9.0}) {
        DrawList frame;
        frame.commands.push_back(DrawList::Group{DrawList::Group::blur, Blend::normal, 1, sigma, {-100, -100, 150, 300}});
        add_rect(frame, {-100, -100, 150, 300}, Colour("#000000"));  // its edge stands at x = 50
        frame.commands.push_back(DrawList::End{});
        const Image image = shown(frame);
        for (const int x : {30, 45, 48, 49, 50, 51, 54, 60, 80}) {
            const double covered = 0.5 * std::erfc((x + 0.5 - 50) / (sigma * std::sqrt(2.0)));
            EXPECT_NEAR(image.at(x, 50)[0], 255 * (1 - covered), 8) << "sigma " << sigma << ", x " << x;
        }
        EXPECT_TRUE(near(image, 5, 2, "#000000")) << "the window's edge isn't the drawing's";
    }
}

TEST_F(RendererTest, ABlurWithoutMeasureHarmsNothing) {
    for (const double sigma : {5000.0, 1e9, 1e300, double(INFINITY), double(NAN)}) {
        DrawList frame;
        frame.commands.push_back(DrawList::Group{DrawList::Group::blur, Blend::normal, 1, sigma, {40, 40, 20, 20}});
        add_rect(frame, {40, 40, 20, 20}, Colour("#000000"));
        frame.commands.push_back(DrawList::End{});
        add_rect(frame, {0, 0, 10, 10}, Colour("#ff0000"));
        const Image image = shown(frame);
        EXPECT_TRUE(near(image, 5, 5, "#ff0000")) << sigma;
        EXPECT_TRUE(near(image, 90, 90, "#ffffff", 4)) << sigma;
    }
}

TEST_F(RendererTest, ARoundedFrameCutsWhatFollows) {
    const RoundedClip frame{{10, 10, 60, 40}, 15};
    list.commands.push_back(DrawList::Clip{frame});
    add_rect(list, ALL, Colour("#ff0000"));
    list.commands.push_back(DrawList::Group{.mode = DrawList::Group::fade, .alpha = .5});
    add_rect(list, ALL, Colour("#0000ff"));
    list.commands.push_back(DrawList::End{});
    list.commands.push_back(DrawList::Clip{});
    add_rect(list, {80, 80, 10, 10}, Colour("#00ff00"));
    Image image = shown(list);
    EXPECT_TRUE(near(image, 40, 30, "#800080"));
    EXPECT_TRUE(near(image, 11, 30, "#800080"));
    EXPECT_TRUE(near(image, 12, 12, "#ffffff")) << "the corner is round";
    EXPECT_TRUE(near(image, 8, 30, "#ffffff"));
    EXPECT_TRUE(near(image, 85, 85, "#00ff00"));

    // Half a pixel at each side is half covered.
    DrawList half;
    half.commands.push_back(DrawList::Clip{RoundedClip{{10.5, 10.5, 20, 20}, 0}});
    add_rect(half, ALL, Colour("#000000"));
    image = shown(half);
    for (const int edge : {10, 30}) {
        EXPECT_TRUE(near(image, edge, 20, "#808080")) << edge;
        EXPECT_TRUE(near(image, 20, edge, "#808080")) << edge;
    }

    // Inside a picture the frame turns and grows with it, and a frame around the picture still holds.
    DrawList cut;
    cut.commands.push_back(DrawList::Clip{RoundedClip{{0, 0, 20, 10}, 0}});
    add_rect(cut, ALL, Colour("#ff0000"));
    DrawList outer;
    outer.commands.push_back(DrawList::Clip{RoundedClip{{0, 0, 100, 30}, 0}});
    outer.commands.push_back(DrawList::Stored{stored(cut, ALL), Transform::translation(50, 10) * Transform::rotation(PI / 2) * Transform::scaling(2)});
    image = shown(outer);
    EXPECT_TRUE(near(image, 40, 20, "#ff0000"));
    EXPECT_TRUE(near(image, 20, 20, "#ffffff"));
    EXPECT_TRUE(near(image, 40, 40, "#ffffff")) << "cut by the outer frame";

    // A picture that is cut to a part with one of the frame's corners is cut by that, too.
    outer.commands = {DrawList::Clip{frame}, DrawList::Stored{stored(cut, ALL), Transform::translation(10, 10)}};
    image = shown(outer);
    EXPECT_TRUE(near(image, 12, 12, "#ffffff"));
    EXPECT_TRUE(near(image, 25, 15, "#ff0000"));
    EXPECT_TRUE(near(image, 35, 15, "#ffffff"));

    // One that is cut to a part between the corners ends with the frame, to a part of a pixel.
    outer.commands = {DrawList::Clip{RoundedClip{{10, 10, 60, 39.5}, 15}}, DrawList::Stored{stored(cut, ALL), Transform::translation(30, 40)}};
    image = shown(outer);
    EXPECT_TRUE(near(image, 40, 48, "#ff0000"));
    EXPECT_TRUE(near(image, 40, 49, "#ff8080"));
}

TEST_F(RendererTest, GradientsGoOnBeyondTheirEnds) {
    const ColourStop stops[] = {{0, "#ff0000"}, {.5f, "#ff0000"}, {.5f, "#0000ff"}, {1, "#0000ff"}};
    const auto gradient = atlas_linear_gradient(stops);
    EXPECT_EQ(gradient, atlas_linear_gradient(stops)) << "equal ones share a place";
    const float w = gradient->u1 - gradient->u0;
    add_rect(list, {0, 0, 100, 20}, ~0u, Blend::normal, {gradient->u0 - 2 * w, gradient->v0, gradient->u1 + 2 * w, gradient->v1});
    const ColourStop soft[] = {{0, "#ff0000"}, {1, "rgba(255,0,0,0)"}};
    add_rect(list, {0, 20, 80, 80}, ~0u, Blend::normal, *atlas_radial_gradient({.stops = soft}));
    const Image image = shown(list);
    EXPECT_TRUE(near(image, 0, 10, "#ff0000"));
    EXPECT_TRUE(near(image, 48, 10, "#ff0000"));
    EXPECT_TRUE(near(image, 51, 10, "#0000ff"));
    EXPECT_TRUE(near(image, 99, 10, "#0000ff"));
    EXPECT_TRUE(near(image, 40, 60, "#ff0505", 6));
    EXPECT_TRUE(near(image, 60, 60, "#ff8080", 4));
    EXPECT_TRUE(near(image, 1, 21, "#ffffff"));
}

TEST_F(RendererTest, TexturesHoldWhatWasDrawnOrPutIntoThem) {
    const TexturePtr drawn = render_texture(square({1, 1, 2, 1}, "rgba(255,128,0,.5)"), 4, 3);
    const Image back = read_back(*drawn);
    ASSERT_EQ(back.w, 4);
    ASSERT_EQ(back.h, 3);
    EXPECT_TRUE(near(back, 1, 1, "rgba(255,128,0,.5)"));
    EXPECT_EQ(pixel(back, 1, 0), "00000000");
    EXPECT_EQ(pixel(back, 3, 1), "00000000");

    Image two(2, 1);
    const uint8_t colours[] = {255, 0, 0, 255, 0, 0, 255, 255};
    std::copy_n(colours, 8, two.rgba.data());
    const TexturePtr texture = make_texture(two);
    add_rect(list, {0, 0, 100, 100}, ~0u, Blend::normal, {0, 0, 1, 1}, texture);
    Image image = shown(list);
    EXPECT_TRUE(near(image, 20, 20, "#ff0000"));
    EXPECT_TRUE(near(image, 80, 20, "#0000ff"));
    EXPECT_TRUE(near(image, 50, 70, "#800080", 6));

    two.at(0, 0)[3] = 0;
    texture->update(two);
    EXPECT_TRUE(near(shown(list), 20, 20, "#ffffff"));
    texture->update(Image(3, 3));  // of another size: refused
    EXPECT_TRUE(near(shown(list), 80, 20, "#0000ff"));
}

TEST_F(RendererTest, TheSameFrameIsTheSamePictureAtAnySizeOfTheWindow) {
    add_rect(list, {10, 10, 50.5, 50.5}, Colour("#123456"));
    const Image first = shown(list);
    EXPECT_EQ(first.rgba, shown(list).rgba);
    resize_window(160, 40);
    const Image wide = shown(list);
    EXPECT_EQ(wide.w, 160);
    EXPECT_EQ(wide.h, 40);
    EXPECT_TRUE(near(wide, 20, 20, "#123456"));
    resize_window(100, 100);
    EXPECT_EQ(first.rgba, shown(list).rgba);
}

TEST_F(RendererTest, PlayingOnLeavesNothingBehindOnTheGpu) {
    int most = 0;
    for (int i = 0; i < 300; i++) {
        DrawList frame;
        const double size = 20 + i % 70;
        frame.commands.push_back(DrawList::Group{DrawList::Group::blur, Blend::normal, 1, 1.0 + i % 5, {0, 0, size, size}});
        add_rect(frame, {0, 0, size, size}, Colour("#ff0000"));
        frame.commands.push_back(DrawList::End{});
        const auto picture = stored(large_square({0, 0, 10, 10}, "#00ff00"), {0, 0, 10, 10});
        frame.commands.push_back(DrawList::Stored{picture, {}});
        const TexturePtr texture = render_texture(frame, 16, 16);
        add_rect(frame, {0, 0, 10, 10}, ~0u, Blend::normal, {0, 0, 1, 1}, texture);
        const DrawList* const lists[] = {&frame};
        render_frame(lists, "#ffffff");
        if (i < 150) most = std::max(most, gpu_object_count());
        else EXPECT_LE(gpu_object_count(), most);
    }
}

TEST_F(RendererTest, AGrowingGroupLeavesNoBufferBehindAtEachSize) {
    resize_window(900, 900);
    int first = 0;
    for (double size = 100; size < 900; size += 20) {
        DrawList frame;
        for (int twice = 0; twice < 2; twice++) {
            frame.commands.push_back(DrawList::Group{DrawList::Group::fade, Blend::normal, 0.5, 0, {0, 0, size, size}});
            add_rect(frame, {0, 0, size, size}, Colour("#ff0000"));
            frame.commands.push_back(DrawList::End{});
        }
        EXPECT_TRUE(near(shown(frame), int(size) - 2, int(size) - 2, "#ff4040")) << size;
        if (size < 200) first = gpu_object_count();  // by then all that any frame needs is there
        EXPECT_LE(gpu_object_count(), first + 2) << "at size " << size;
    }
    resize_window(100, 100);
}

TEST(RendererWithoutGpu, FinishesItsCommandsAllTheSame) {
    close_window();
    EXPECT_EQ(gpu_generation(), 0);
    DrawList list;
    add_rect(list, ALL, Colour("#ff0000"));
    const DrawList* const lists[] = {&list};
    render_frame(lists, "#ffffff");
    EXPECT_EQ(last_frame_cost().vertices, 4);
    EXPECT_TRUE(screenshot().empty());
    EXPECT_EQ(render_texture(list, 10, 10), nullptr);
    const TexturePtr texture = make_texture(Image(3, 2));
    EXPECT_EQ(texture->width(), 3);
    EXPECT_TRUE(read_back(*texture).empty());
}

TEST(RendererWithoutGpu, PicturesOutliveTheWindow) {
    ASSERT_TRUE(open_window({.w = 50, .h = 50, .offscreen = true}));
    const TexturePtr texture = make_texture(Image(8, 8));
    const auto picture = stored(large_square({0, 0, 10, 10}, "#00ff00"), {0, 0, 10, 10});
    DrawList list;
    list.commands.push_back(DrawList::Stored{picture, {}});
    add_rect(list, {20, 20, 10, 10}, ~0u, Blend::normal, {0, 0, 1, 1}, texture);
    const DrawList* const lists[] = {&list};
    render_frame(lists, "#ffffff");
    close_window();

    ASSERT_TRUE(open_window({.w = 50, .h = 50, .offscreen = true}));
    render_frame(lists, "#ffffff");
    EXPECT_TRUE(near(screenshot(), 5, 5, "#00ff00"));
    EXPECT_TRUE(near(screenshot(), 25, 25, "#ffffff")) << "its pixels went with the old window";
    close_window();
}

// As a phone does it, that took the GPU's memory from a game put aside.
TEST_F(RendererTest, PicturesComeBackWithANewGpu) {
    list.commands.push_back(DrawList::Stored{stored(large_square({0, 0, 10, 10}, "#00ff00"), {0, 0, 10, 10}), {}});
    draw_glyphs(list, "█", {.face = Typeface::mono, .weight = 700, .px = 40, .colour = "#0000ff"}, Transform::translation(40, 50));
    const Image before = shown(list);
    const int gpu = gpu_generation();
    SDL_Event reset{};
    reset.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&reset);
    const std::vector<Event> events = poll_events();
    EXPECT_TRUE(std::ranges::any_of(events, [](const Event& e) { return std::holds_alternative<ResizeEvent>(e); })) << "pages draw themselves anew";
    EXPECT_NE(gpu_generation(), gpu);
    EXPECT_EQ(shown(list).rgba, before.rgba);
}

}  // namespace
}  // namespace tuft
