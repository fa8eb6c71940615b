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

// Returns a list that looks like one square, but has so many vertices that it gets a buffer of its own on the GPU.
DrawList large_square(const Rect& r, Colour colour) {
    DrawList list;
    const double tile_w = r.w / 40, tile_h = r.h / 25;
    for (int row = 0; row < 25; row++)
        for (int column = 0; column < 40; column++)
            add_rect(list, {r.x + tile_w * column, r.y + tile_h * row, tile_w, tile_h}, colour);
    return list;
}

TEST_F(RendererTest, BlendModesCombineColours) {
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
        EXPECT_TRUE(near(render(frame), 50, 50, c.result)) << "blend " << int(c.blend) << " of " << to_hex(c.drawn);
    }
}

TEST_F(RendererTest, NeighbouringTrianglesShareADrawCall) {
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

TEST_F(RendererTest, StoredListsShareADrawCallIfTheirClipsCutNothingOff) {
    const auto picture = stored(square({0, 0, 20, 20}, "#ff0000"), {0, 0, 20, 20});
    const auto put = [&](Vec2 at, std::optional<RoundedClip> clip) {
        list.commands.push_back(DrawList::Clip{clip});
        list.commands.push_back(DrawList::Stored{picture, Transform::translation(at.x, at.y)});
    };
    // These clips surround the whole square.
    put({10, 10}, {});
    put({40, 10}, RoundedClip{{35, 5, 30, 30}, 3});
    put({70, 10}, RoundedClip{{65, 0, 35, 100}});
    render(list);
    EXPECT_EQ(last_frame_cost().draw_calls, 1);
    // The first two of these clips cut something off. The third one doesn't, but can't share a call with the second.
    put({70, 40}, RoundedClip{{65, 0, 15, 100}});
    put({10, 40}, RoundedClip{{10, 40, 20, 20}, 10});
    put({40, 40}, RoundedClip{{35, 35, 30, 30}});
    const Image image = render(list);
    EXPECT_EQ(last_frame_cost().draw_calls, 4);
    EXPECT_TRUE(near(image, 75, 50, "#ff0000"));
    EXPECT_TRUE(near(image, 85, 50, "#ffffff")) << "right of the clip";
    EXPECT_TRUE(near(image, 11, 41, "#ffffff")) << "outside the round corner";
    EXPECT_TRUE(near(image, 41, 41, "#ff0000"));
}

TEST_F(RendererTest, WhatIsOutOfSightIsNotDrawn) {
    const auto picture = stored(square({0, 0, 10, 10}, "#ff0000"), {0, 0, 10, 10});
    list.commands.push_back(DrawList::Stored{picture, Transform::translation(200, 0)});
    list.commands.push_back(DrawList::Stored{picture, Transform::translation(-50, 0), {1, 1, 1, .5f}});
    list.commands.push_back(DrawList::Group{.bounds = {0, 300, 50, 50}});
    list.commands.push_back(DrawList::Group{.mode = DrawList::Group::blur, .sigma = 2});
    add_rect(list, ALL, Colour("#0000ff"));
    list.commands.push_back(DrawList::End{});
    list.commands.push_back(DrawList::End{});
    EXPECT_TRUE(near(render(list), 50, 50, "#ffffff"));
    EXPECT_EQ(last_frame_cost().draw_calls, 0);
    add_rect(list, ALL, Colour("#00ff00"));
    EXPECT_TRUE(near(render(list), 50, 50, "#00ff00"));
}

TEST_F(RendererTest, StoredListsAreMovedTintedAndFadedAsAWhole) {
    for (const bool large : {false, true}) {
        SCOPED_TRACE(large ? "large" : "small");
        // Two overlapping rectangles, a red one below a blue one.
        DrawList drawing = large ? large_square({0, 0, 20, 10}, "#ff0000") : square({0, 0, 20, 10}, "#ff0000");
        add_rect(drawing, {10, 0, 20, 10}, Colour("#0000ff"));
        const auto kept = stored(drawing, {0, 0, 30, 10});

        DrawList frame;
        const Transform turned = Transform::translation(50, 10) * Transform::rotation(PI / 2) * Transform::scaling(2);
        frame.commands.push_back(DrawList::Stored{kept, turned});
        Image image = render(frame);
        EXPECT_TRUE(near(image, 40, 20, "#ff0000"));
        EXPECT_TRUE(near(image, 40, 60, "#0000ff"));
        EXPECT_TRUE(near(image, 55, 20, "#ffffff"));
        EXPECT_TRUE(near(image, 25, 20, "#ffffff"));

        frame.clear();
        frame.commands.push_back(DrawList::Stored{kept, {}, {1, 1, 1, .5f}, {}});
        image = render(frame);
        EXPECT_TRUE(near(image, 5, 5, "#ff8080"));
        EXPECT_TRUE(near(image, 15, 5, "#8080ff")) << "the red rectangle doesn't shine through";

        frame.clear();
        frame.commands.push_back(DrawList::Stored{kept, {}, {.5f, 1, .25f, 1}, {}});
        image = render(frame);
        EXPECT_TRUE(near(image, 5, 5, "#800000"));
        EXPECT_TRUE(near(image, 25, 5, "#000040"));

        frame.clear();
        add_rect(frame, ALL, Colour("#004000"));
        frame.commands.push_back(DrawList::Stored{kept, {}, {1, 1, 1, .5f}, Blend::add});
        image = render(frame);
        EXPECT_TRUE(near(image, 5, 5, "#804000"));
        EXPECT_TRUE(near(image, 15, 5, "#804080"));
    }
}

TEST_F(RendererTest, FadedMultiplyStillMultiplies) {
    DrawList shade;
    add_rect(shade, {0, 0, 50, 50}, Colour("#000000"), Blend::multiply);
    add_rect(shade, {50, 0, 50, 50}, Colour("#000000"), Blend::multiply);
    add_rect(list, ALL, Colour("#80ff40"));
    list.commands.push_back(DrawList::Stored{stored(shade, ALL), {}, {1, 1, 1, .5f}});
    EXPECT_TRUE(near(render(list), 20, 20, "#408020"));
}

TEST_F(RendererTest, NestedStoredListsCombineTheirTransforms) {
    const auto inner = stored(square({0, 0, 10, 10}, "#ff0000"), {0, 0, 10, 10});
    DrawList middle;
    middle.commands.push_back(DrawList::Stored{inner, Transform::translation(10, 0), {1, .5f, 1, 1}, {}});
    const auto outer = stored(middle, {10, 0, 10, 10});
    list.commands.push_back(DrawList::Stored{outer, Transform::scaling(3), {.5f, 1, 1, 1}, {}});
    const Image image = render(list);
    EXPECT_TRUE(near(image, 45, 15, "#800000"));
    EXPECT_TRUE(near(image, 15, 15, "#ffffff"));
}

TEST_F(RendererTest, ErasingAndMaskingOnlyAffectTheirOwnList) {
    DrawList drawing = square({0, 0, 60, 60}, "#ff0000");
    add_rect(drawing, {0, 0, 30, 30}, Colour("rgba(0,0,0,.5)"), Blend::erase);
    drawing.commands.push_back(DrawList::Group{.mode = DrawList::Group::mask});
    add_rect(drawing, {0, 0, 60, 40}, Colour("#00ff00"));
    drawing.commands.push_back(DrawList::End{});
    add_rect(drawing, {40, 45, 10, 10}, Colour("#0000ff"));

    add_rect(list, ALL, Colour("#ffff00"));
    list.commands.push_back(DrawList::Stored{stored(drawing, {0, 0, 60, 60}), Transform::translation(10, 10)});
    const Image image = render(list);
    EXPECT_TRUE(near(image, 20, 20, "#ff8000")) << "half erased";
    EXPECT_TRUE(near(image, 60, 20, "#ff0000"));
    EXPECT_TRUE(near(image, 20, 60, "#ffff00")) << "masked away";
    EXPECT_TRUE(near(image, 55, 60, "#0000ff")) << "drawn after the mask";
    EXPECT_TRUE(near(image, 90, 90, "#ffff00")) << "the picture below isn't masked";
}

TEST_F(RendererTest, BlurIsGaussian) {
    for (const double sigma : {0.8, 3.0, 9.0}) {
        DrawList frame;
        frame.commands.push_back(DrawList::Group{DrawList::Group::blur, Blend::normal, 1, sigma, {-100, -100, 150, 300}});
        add_rect(frame, {-100, -100, 150, 300}, Colour("#000000"));  // its right edge is at x = 50
        frame.commands.push_back(DrawList::End{});
        const Image image = render(frame);
        for (const int x : {30, 45, 48, 49, 50, 51, 54, 60, 80}) {
            const double covered = 0.5 * std::erfc((x + 0.5 - 50) / (sigma * std::sqrt(2.0)));
            EXPECT_NEAR(image.at(x, 50)[0], 255 * (1 - covered), 8) << "sigma " << sigma << ", x " << x;
        }
        EXPECT_TRUE(near(image, 5, 2, "#000000")) << "the drawing continues beyond the window's edge";
    }
}

TEST_F(RendererTest, HugeBlursAreHarmless) {
    for (const double sigma : {5000.0, 1e9, 1e300, double(INFINITY), double(NAN)}) {
        DrawList frame;
        frame.commands.push_back(DrawList::Group{DrawList::Group::blur, Blend::normal, 1, sigma, {40, 40, 20, 20}});
        add_rect(frame, {40, 40, 20, 20}, Colour("#000000"));
        frame.commands.push_back(DrawList::End{});
        add_rect(frame, {0, 0, 10, 10}, Colour("#ff0000"));
        const Image image = render(frame);
        EXPECT_TRUE(near(image, 5, 5, "#ff0000")) << sigma;
        EXPECT_TRUE(near(image, 90, 90, "#ffffff", 4)) << sigma;
    }
}

TEST_F(RendererTest, ClipsLimitWhatFollows) {
    const RoundedClip frame{{10, 10, 60, 40}, 15};
    list.commands.push_back(DrawList::Clip{frame});
    add_rect(list, ALL, Colour("#ff0000"));
    list.commands.push_back(DrawList::Group{.mode = DrawList::Group::fade, .alpha = .5});
    add_rect(list, ALL, Colour("#0000ff"));
    list.commands.push_back(DrawList::End{});
    list.commands.push_back(DrawList::Clip{});
    add_rect(list, {80, 80, 10, 10}, Colour("#00ff00"));
    Image image = render(list);
    EXPECT_TRUE(near(image, 40, 30, "#800080"));
    EXPECT_TRUE(near(image, 11, 30, "#800080"));
    EXPECT_TRUE(near(image, 12, 12, "#ffffff")) << "the corner is round";
    EXPECT_TRUE(near(image, 8, 30, "#ffffff"));
    EXPECT_TRUE(near(image, 85, 85, "#00ff00"));

    // Pixels that the clip covers by half are half transparent.
    DrawList half;
    half.commands.push_back(DrawList::Clip{RoundedClip{{10.5, 10.5, 20, 20}, 0}});
    add_rect(half, ALL, Colour("#000000"));
    image = render(half);
    for (const int edge : {10, 30}) {
        EXPECT_TRUE(near(image, edge, 20, "#808080")) << edge;
        EXPECT_TRUE(near(image, 20, edge, "#808080")) << edge;
    }

    // A clip within a stored list is turned and scaled with the list. A clip around the list still holds, too.
    DrawList clipped;
    clipped.commands.push_back(DrawList::Clip{RoundedClip{{0, 0, 20, 10}, 0}});
    add_rect(clipped, ALL, Colour("#ff0000"));
    DrawList outer;
    outer.commands.push_back(DrawList::Clip{RoundedClip{{0, 0, 100, 30}, 0}});
    const Transform turned = Transform::translation(50, 10) * Transform::rotation(PI / 2) * Transform::scaling(2);
    outer.commands.push_back(DrawList::Stored{stored(clipped, ALL), turned});
    image = render(outer);
    EXPECT_TRUE(near(image, 40, 20, "#ff0000"));
    EXPECT_TRUE(near(image, 20, 20, "#ffffff"));
    EXPECT_TRUE(near(image, 40, 40, "#ffffff")) << "outside the outer clip";

    // If the inner clip reaches into a round corner of the outer one, the corner stays round.
    outer.commands = {DrawList::Clip{frame}, DrawList::Stored{stored(clipped, ALL), Transform::translation(10, 10)}};
    image = render(outer);
    EXPECT_TRUE(near(image, 12, 12, "#ffffff"));
    EXPECT_TRUE(near(image, 25, 15, "#ff0000"));
    EXPECT_TRUE(near(image, 35, 15, "#ffffff"));

    // Between the corners, the outer clip still has smooth edges: it covers the last row by half.
    outer.commands = {DrawList::Clip{RoundedClip{{10, 10, 60, 39.5}, 15}},
                      DrawList::Stored{stored(clipped, ALL), Transform::translation(30, 40)}};
    image = render(outer);
    EXPECT_TRUE(near(image, 40, 48, "#ff0000"));
    EXPECT_TRUE(near(image, 40, 49, "#ff8080"));
}

TEST_F(RendererTest, GradientsContinueBeyondTheirEnds) {
    const ColourStop stops[] = {{0, "#ff0000"}, {.5f, "#ff0000"}, {.5f, "#0000ff"}, {1, "#0000ff"}};
    const auto gradient = atlas_linear_gradient(stops);
    EXPECT_EQ(gradient, atlas_linear_gradient(stops)) << "equal gradients share a region";
    const float w = gradient->u1 - gradient->u0;
    const AtlasRegion wider{gradient->u0 - 2 * w, gradient->v0, gradient->u1 + 2 * w, gradient->v1};
    add_rect(list, {0, 0, 100, 20}, ~0u, Blend::normal, wider);
    const ColourStop soft[] = {{0, "#ff0000"}, {1, "rgba(255,0,0,0)"}};
    add_rect(list, {0, 20, 80, 80}, ~0u, Blend::normal, *atlas_radial_gradient({.stops = soft}));
    const Image image = render(list);
    EXPECT_TRUE(near(image, 0, 10, "#ff0000"));
    EXPECT_TRUE(near(image, 48, 10, "#ff0000"));
    EXPECT_TRUE(near(image, 51, 10, "#0000ff"));
    EXPECT_TRUE(near(image, 99, 10, "#0000ff"));
    EXPECT_TRUE(near(image, 40, 60, "#ff0505", 6));
    EXPECT_TRUE(near(image, 60, 60, "#ff8080", 4));
    EXPECT_TRUE(near(image, 1, 21, "#ffffff"));
}

TEST_F(RendererTest, TexturesCanBeDrawnIntoAndUpdated) {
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
    Image image = render(list);
    EXPECT_TRUE(near(image, 20, 20, "#ff0000"));
    EXPECT_TRUE(near(image, 80, 20, "#0000ff"));
    EXPECT_TRUE(near(image, 50, 70, "#800080", 6));

    two.at(0, 0)[3] = 0;
    texture->update(two);
    EXPECT_TRUE(near(render(list), 20, 20, "#ffffff"));
    texture->update(Image(3, 3));  // ignored, as it has another size
    EXPECT_TRUE(near(render(list), 80, 20, "#0000ff"));
}

TEST_F(RendererTest, ResizingTheWindowKeepsTheScale) {
    add_rect(list, {10, 10, 50.5, 50.5}, Colour("#123456"));
    const Image first = render(list);
    EXPECT_EQ(first.rgba, render(list).rgba);
    resize_window(160, 40);
    const Image wide = render(list);
    EXPECT_EQ(wide.w, 160);
    EXPECT_EQ(wide.h, 40);
    EXPECT_TRUE(near(wide, 20, 20, "#123456"));
    resize_window(100, 100);
    EXPECT_EQ(first.rgba, render(list).rgba);
}

TEST_F(RendererTest, DrawingManyFramesDoesNotLeakGpuObjects) {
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

TEST_F(RendererTest, AGrowingGroupDoesNotLeakBuffers) {
    resize_window(900, 900);
    int first = 0;
    for (double size = 100; size < 900; size += 20) {
        DrawList frame;
        for (int twice = 0; twice < 2; twice++) {
            frame.commands.push_back(DrawList::Group{DrawList::Group::fade, Blend::normal, 0.5, 0, {0, 0, size, size}});
            add_rect(frame, {0, 0, size, size}, Colour("#ff0000"));
            frame.commands.push_back(DrawList::End{});
        }
        EXPECT_TRUE(near(render(frame), int(size) - 2, int(size) - 2, "#ff4040")) << size;
        if (size < 200) first = gpu_object_count();  // by then, everything exists that a frame needs besides its buffers
        EXPECT_LE(gpu_object_count(), first + 2) << "at size " << size;
    }
    resize_window(100, 100);
}

TEST(RendererWithoutGpu, StillCountsVertices) {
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

TEST(RendererWithoutGpu, StoredListsOutliveTheWindow) {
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
    EXPECT_TRUE(near(screenshot(), 25, 25, "#ffffff")) << "textures lose their pixels with the old window";
    close_window();
}

// Phones do this to a game in the background when they need the GPU's memory.
TEST_F(RendererTest, StoredListsAndTextSurviveAGpuReset) {
    list.commands.push_back(DrawList::Stored{stored(large_square({0, 0, 10, 10}, "#00ff00"), {0, 0, 10, 10}), {}});
    const GlyphStyle blue{.face = Typeface::mono, .weight = 700, .px = 40, .colour = "#0000ff"};
    draw_glyphs(list, "█", blue, Transform::translation(40, 50));
    const Image before = render(list);
    const int gpu = gpu_generation();
    SDL_Event reset{};
    reset.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&reset);
    const std::vector<Event> events = poll_events();
    const auto is_resize = [](const Event& e) { return std::holds_alternative<ResizeEvent>(e); };
    EXPECT_TRUE(std::ranges::any_of(events, is_resize)) << "pages have to draw everything again";
    EXPECT_NE(gpu_generation(), gpu);
    EXPECT_EQ(render(list).rgba, before.rgba);
}

}  // namespace
}  // namespace tuft
