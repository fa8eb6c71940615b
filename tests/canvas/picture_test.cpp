// Tests of pictures, textures, groups, the cache, text, and contexts that don't draw.
#include <cmath>

#include "base/hash.h"
#include "canvas/hash_ctx.h"
#include "platform/atlas_texture.h"
#include "platform/rendered.h"
#include "support.h"

namespace tuft {
namespace {

class PictureTest : public RenderedTest {
protected:
    Image rendered_frame() {
        c.end();
        return render(c.commands());
    }
    Ctx c;
};

TEST_F(PictureTest, APictureCanBeDrawnAnywhereAndManyTimes) {
    c.begin(2);
    c.setTransform(Transform::scaling(2));
    const Picture picture = c.record([](Ctx& r) {
        EXPECT_TRUE(r.is_recording());
        r.fillStyle = "#ff0000";
        r.fillRect(0, 0, 5, 5);
        r.translate(50, 50);
    });
    EXPECT_EQ(c.getTransform(), Transform::scaling(2)) << "the state is restored";
    EXPECT_NEAR(picture.bounds().w, 21, 0.1);
    c.begin(1);  // not the scale of the recording
    c.drawImage(picture, 10, 0);
    c.drawImage(picture, 10, 20);
    c.globalAlpha = 0.5;
    c.drawImage(picture, 10, 40);
    c.draw_tinted(picture, "#808080", Composite::multiply);
    const Image image = rendered_frame();
    EXPECT_TRUE(near(image, 15, 5, "#ff0000"));
    EXPECT_TRUE(near(image, 25, 5, "#ffffff"));
    EXPECT_TRUE(near(image, 15, 25, "#ff0000"));
    EXPECT_TRUE(near(image, 15, 45, "#ff8080"));
    EXPECT_TRUE(near(image, 5, 5, "#c08080", 4)) << "tinted, multiplied, at half opacity";
}

TEST_F(PictureTest, MergedPicturesLookLikeSeparateOnes) {
    c.begin(2);
    c.setTransform(Transform::scaling(3));
    const Picture large = c.record([](Ctx& r) {
        r.scissor({0, 0, 20, 10});  // must not apply to the next picture
        r.fillStyle = "#ff0000";
        r.fillRect(0, 0, 30, 30);
    });
    c.setTransform();
    const Picture light = c.record([](Ctx& r) {
        r.fillStyle = "#0000ff";
        r.fillRect(0, 0, 80, 80);
        r.globalCompositeOperation = Composite::lighter;
        r.fillStyle = "#00ff00";
        r.fillRect(0, 0, 10, 10);
    });
    const PlacedPicture parts[] = {
        {light, Transform::translation(0, 10)},
        {{}, {}},
        {large, Transform::scaling(1 / 3.0)},
        {light, Transform::translation(40, 40) * Transform::scaling(0.5)},
    };
    c.begin(1);
    for (const auto& [picture, place] : parts) {
        const auto kept = c.scoped_save();
        c.transform(place);
        c.drawImage(picture);
    }
    const Image separate = rendered_frame();
    const Picture all = merged_picture(parts);
    c.begin(1);
    c.drawImage(all);
    const Image merged = rendered_frame();
    EXPECT_EQ(separate.rgba, merged.rgba);
    EXPECT_TRUE(near(merged, 15, 5, "#ff0000"));
    EXPECT_TRUE(near(merged, 42, 42, "#00ffff"));
    EXPECT_TRUE(near(merged, 70, 70, "#0000ff"));
    EXPECT_TRUE(merged_picture({}).empty());
}

TEST_F(PictureTest, RecordingsCanBeMaskedAndErased) {
    c.begin(1);
    const Picture mask = c.record([](Ctx& r) { r.fillRect(0, 0, 50, 100); });
    const Picture picture = c.record([&](Ctx& r) {
        r.fillStyle = "#0000ff";
        r.fillRect(0, 0, 100, 100);
        r.drawImage(mask);  // has no effect: in a recording, pictures are only masks
        r.globalCompositeOperation = Composite::destination_in;
        r.drawImage(mask);
        r.globalCompositeOperation = Composite::destination_out;
        r.fillRect(0, 0, 20, 20);
        r.globalCompositeOperation = Composite::source_over;
        r.fillStyle = "#00ff00";
        r.fillRect(60, 0, 20, 20);
    });
    c.fillStyle = "#ffff00";
    c.fillRect(0, 0, 100, 100);
    c.drawImage(picture);
    const Image image = rendered_frame();
    EXPECT_TRUE(near(image, 30, 50, "#0000ff"));
    EXPECT_TRUE(near(image, 70, 50, "#ffff00")) << "masked away";
    EXPECT_TRUE(near(image, 10, 10, "#ffff00")) << "erased, but not what was there before the picture";
    EXPECT_TRUE(near(image, 70, 10, "#00ff00")) << "drawn after the mask";
}

TEST_F(PictureTest, CachedDrawingsAreReusedUntilTheTransformChangesMuch) {
    const uint64_t key = hash_of("paw", 3);
    int paint_calls = 0;
    // Draws a frame with this transform. Returns whether the drawing had to be painted again.
    auto is_painted_at = [&](const Transform& t, bool any_angle = false) {
        c.begin(1);
        c.setTransform(t);
        const int calls_before = paint_calls;
        auto paint = [&] {
            paint_calls++;
            c.fillRect(10, 10, 10, 10);
        };
        if (any_angle) c.draw_cached_any_angle(key, paint);
        else c.draw_cached(key, paint);
        EXPECT_FALSE(c.is_recording());
        return paint_calls > calls_before;
    };
    const struct {
        const char* name;
        Transform transform;
        bool is_painted, is_painted_with_any_angle;
    } cases[] = {
        {"moved", Transform::translation(50, 20), false, false},
        {"a little larger", Transform::scaling(1.05), false, false},
        {"larger", Transform::scaling(1.07), true, true},
        {"smaller one way", Transform::scaling(1, 0.9), true, true},
        {"rotated a little", Transform::rotation(0.05), false, false},
        {"rotated", Transform::rotation(0.1), true, false},
        {"mirrored", Transform::scaling(-1, 1), true, true},
    };
    for (const auto& test_case : cases)
        for (bool any_angle : {false, true}) {
            c.clear_cache();
            EXPECT_TRUE(is_painted_at({}, any_angle));
            EXPECT_FALSE(is_painted_at({}, any_angle));
            EXPECT_EQ(is_painted_at(test_case.transform, any_angle),
                      any_angle ? test_case.is_painted_with_any_angle : test_case.is_painted)
                << test_case.name << (any_angle ? ", any angle" : "");
        }

    is_painted_at({});
    c.draw_cached(key, [&] { paint_calls = 500; });
    EXPECT_LT(paint_calls, 500) << "it can be shown twice in one frame";
    c.scale(2);
    c.draw_cached(key, [&] { paint_calls = 1000; });
    EXPECT_EQ(paint_calls, 1000) << "another size in the same frame is painted";
    c.begin(1);
    c.record([&](Ctx& r) { r.draw_cached(key, [&] { paint_calls = 2000; }); });
    EXPECT_EQ(paint_calls, 2000) << "nothing is cached inside a recording";
    for (int i = 0; i < 185; i++) c.begin(1);
    EXPECT_TRUE(is_painted_at({})) << "a drawing that isn't shown for a while is removed";
}

TEST_F(PictureTest, ACachedDrawingFadesAsAWhole) {
    for (int i = 0; i < 2; i++) {
        c.begin(1);
        c.globalAlpha = 0.5;
        c.draw_cached(1, [&] {
            c.fillRect(0, 0, 60, 60);
            c.fillRect(30, 30, 60, 60);
        });
        const Image image = rendered_frame();
        EXPECT_TRUE(near(image, 10, 10, "#808080"));
        EXPECT_TRUE(near(image, 45, 45, "#808080")) << "the overlap isn't darker";
    }
}

TEST_F(PictureTest, TexturesInTheAtlasLookTheSameAndNeedNoDrawCallOfTheirOwn) {
    Image checks(5, 3);
    for (size_t i = 0; i < checks.rgba.size(); i += 4) {
        const size_t pixel = i / 4;
        checks.rgba[i + pixel % 3] = 255;
        checks.rgba[i + 3] = pixel % 2 ? 255 : 100;
    }
    const auto drawn = [&](const TexturePtr& texture) {
        c.begin(1);
        c.fillRect(0, 0, 10, 10);
        c.drawImage(texture, 10.5, 10, 50, 31);
        c.drawImage(texture, Rect{1, 1, 2, 2}, Rect{10, 50, 40, 40});
        c.font = Font(20, 700);
        c.fillText("And", 60, 80);
        return rendered_frame();
    };
    const Image own_texture = drawn(make_texture(checks));
    EXPECT_GT(last_frame_cost().draw_calls, 1);
    const Image in_atlas = drawn(make_atlas_texture(checks));
    EXPECT_EQ(last_frame_cost().draw_calls, 1);
    int max_difference = 0;
    for (size_t i = 0; i < own_texture.rgba.size(); i++)
        max_difference = std::max(max_difference, std::abs(own_texture.rgba[i] - in_atlas.rgba[i]));
    EXPECT_LE(max_difference, 2);

    c.begin(1);
    const Picture picture = c.record([&](Ctx& r) { r.drawImage(make_atlas_texture(checks), 0, 0, 50, 30); });
    c.drawImage(picture);
    const Image before = rendered_frame();
    make_atlas_texture(Image(5, 3));  // must not take the place of the recorded one
    c.begin(1);
    c.drawImage(picture);
    EXPECT_EQ(before.rgba, rendered_frame().rgba);
}

TEST_F(PictureTest, AScissorAppliesToAllDrawing) {
    Image blue(4, 4);
    for (size_t i = 0; i < blue.rgba.size(); i += 4) blue.rgba[i + 2] = blue.rgba[i + 3] = 255;
    const TexturePtr texture = make_texture(blue);
    const struct {
        const char* name;
        std::function<void(Ctx&, const Picture&)> draw;
    } cases[] = {
        {"fill", [](Ctx& r, const Picture&) { r.fillRect(0, 0, 50, 50); }},
        {"stroke", [](Ctx& r, const Picture&) { r.stroke_segments(std::vector<Vec2>{{0, 25}, {50, 25}}, "#000000", 50, false); }},
        {"text", [](Ctx& r, const Picture&) { r.font = Font(300, 700); r.textAlign = Align::center; r.fillText("I", 25, 100); }},
        {"texture", [&](Ctx& r, const Picture&) { r.drawImage(texture, 0, 0, 50, 50); }},
        {"picture", [](Ctx& r, const Picture& picture) { r.drawImage(picture); }},
        {"blurred", [](Ctx& r, const Picture&) { r.blur = 1; r.fillRect(0, 0, 50, 50); }},
        {"cached", [](Ctx& r, const Picture&) { r.draw_cached(7, [&] { r.fillRect(0, 0, 50, 50); }); }},
    };
    for (const auto& test_case : cases)
        for (int i = 0; i < 2; i++) {
            c.begin(2);
            const Picture picture = c.record([](Ctx& r) { r.fillRect(0, 0, 50, 50); });
            {
                const auto kept = c.scoped_save();
                c.scissor({10, 0, 50, 30});
                c.scissor({0, 10, 30, 50});
                test_case.draw(c, picture);
            }
            c.fillStyle = "#ff0000";
            c.fillRect(0, 0, 5, 5);
            const Image image = rendered_frame();
            EXPECT_FALSE(near(image, 40, 40, "#ffffff", 60)) << test_case.name;
            for (const Vec2 p : {Vec2{18, 40}, Vec2{62, 40}, Vec2{40, 18}, Vec2{40, 62}})
                EXPECT_TRUE(near(image, int(p.x), int(p.y), "#ffffff")) << test_case.name;
            EXPECT_TRUE(near(image, 5, 5, "#ff0000")) << test_case.name << ": after restore";
        }

    // A scissor applies to a picture when it is drawn, not when it is recorded. Scissors inside the recording are kept.
    c.begin(1);
    c.scissor({0, 0, 1, 1});
    const Picture picture = c.record([](Ctx& r) {
        r.scissor({0, 0, 20, 20});
        r.fillRect(0, 0, 90, 90);
    });
    c.begin(1);
    c.scissor({0, 0, 60.5, 100});
    c.translate(50, 50);
    c.drawImage(picture);
    c.rotate(PI / 4);
    c.scissor({0, 0, 10, 0});
    c.fillRect(-90, -90, 180, 180);
    const Image image = rendered_frame();
    EXPECT_TRUE(near(image, 55, 65, "#000000"));
    EXPECT_TRUE(near(image, 60, 65, "#808080", 3)) << "the scissor ends in the middle of this pixel";
    EXPECT_TRUE(near(image, 62, 65, "#ffffff"));
    EXPECT_TRUE(near(image, 55, 72, "#ffffff"));
    EXPECT_TRUE(near(image, 52, 45, "#ffffff"));
}

TEST_F(PictureTest, AGroupFadesAsAWhole) {
    auto parts = [&] {
        c.fillStyle = "#ff0000";
        c.fillRect(0, 0, 60, 60);
        c.fillStyle = "#000000";
        c.fillRect(30, 30, 60, 60);
    };
    const struct {
        double alpha, global_alpha;
        Colour overlap;
    } cases[] = {{0.5, 1, "#808080"}, {1, 0.5, "#808080"}, {2, 1, "#000000"}, {0, 1, "#ffffff"}, {-1, 1, "#ffffff"}};
    for (const auto& test_case : cases)
        for (const bool recorded : {false, true}) {
            c.begin(1);
            c.globalAlpha = test_case.global_alpha;
            auto group = [&] { c.draw_group(test_case.alpha, parts); };
            if (recorded) {
                const Picture picture = c.record([&](Ctx&) { group(); });
                c.globalAlpha = 1;
                c.drawImage(picture);
            } else {
                group();
            }
            EXPECT_EQ(c.fillStyle.colour(), Colour("#000000")) << "the state is restored";
            c.globalAlpha = 1;
            c.fillRect(95, 95, 5, 5);
            const Image image = rendered_frame();
            EXPECT_TRUE(near(image, 45, 45, test_case.overlap))
                << test_case.alpha << " in " << test_case.global_alpha << (recorded ? ", recorded" : "");
            EXPECT_TRUE(near(image, 97, 97, "#000000")) << "not faded";
        }

    // Blurs inside a group aren't cut off, and the blend mode applies to the whole group.
    c.begin(1);
    c.draw_group(0.99, [&] {
        c.blur = 8;
        c.fillRect(0, 0, 40, 100);
    });
    EXPECT_FALSE(near(rendered_frame(), 46, 50, "#ffffff", 10));
    c.begin(1);
    c.fillStyle = "#00ff00";
    c.fillRect(0, 0, 100, 100);
    c.globalCompositeOperation = Composite::multiply;
    c.draw_group(0.5, parts);
    EXPECT_TRUE(near(rendered_frame(), 45, 45, "#008000"));
}

TEST_F(PictureTest, TheLastFrameStaysUntilTheNextBegins) {
    c.begin(1);
    c.fillRect(0, 0, 50, 50);
    c.end();
    render(c.commands());
    EXPECT_TRUE(near(render(c.commands()), 20, 20, "#000000"));
    c.begin(0);
    EXPECT_TRUE(c.commands().empty());
    EXPECT_EQ(c.pixels_per_unit, 1) << "an invalid scale is ignored";
}

TEST_F(PictureTest, TextIsRenderedAtWholePixelSizesAndAligned) {
    // Compare with glyphs that are drawn directly, at the expected size.
    const struct {
        double pixels_per_unit, font_size, zoom;
        int pixel_size;
    } cases[] = {{2, 300, 1, 512}, {2, 10, 3, 60}, {1, 1, 1, 4}, {1, 10.4, 1, 10}};
    for (const auto& test_case : cases) {
        c.begin(test_case.pixels_per_unit);
        c.scale(test_case.zoom);
        c.font = Font(test_case.font_size);
        c.fillText("Fip", 10, 20);
        const double scale = test_case.pixels_per_unit * test_case.zoom;
        DrawList expected;
        const Transform to_pixels = Transform::translation(10 * scale, 20 * scale);
        draw_glyphs(expected, "Fip", {.px = test_case.pixel_size}, to_pixels);
        ASSERT_EQ(c.commands().vertices.size(), expected.vertices.size());
        for (size_t k = 0; k < expected.vertices.size(); k++) {
            EXPECT_NEAR(c.commands().vertices[k].x, expected.vertices[k].x, 1e-2) << "font " << test_case.font_size;
            EXPECT_EQ(c.commands().vertices[k].u, expected.vertices[k].u) << "font " << test_case.font_size;
        }
    }
    c.begin(1);
    c.font = "700 20px Fredoka";
    const double width = c.measureText("Purr").width;
    auto left_of = [&](Align align) {
        c.begin(1);
        c.font = "700 20px Fredoka";
        c.textAlign = align;
        c.fillText("Purr", 50, 50);
        float left = 1e9f;
        for (const Vertex& v : c.commands().vertices) left = std::min(left, v.x);
        return left;
    };
    EXPECT_NEAR(left_of(Align::left) - left_of(Align::right), width, 0.6);
    EXPECT_NEAR(left_of(Align::left) - left_of(Align::center), width / 2, 0.6);
}

TEST(NullCtxTest, KeepsTransformsAndDrawsNothing) {
    NullCtx c;
    c.begin(1);
    c.translate(10, 5);
    EXPECT_EQ(c.device_transform() * Vec2{}, Vec2({10, 5}));
    c.rect(0, 0, 5, 5);
    c.fill();
    c.stroke();
    c.clip();
    c.fillText("Fip", 0, 0);
    EXPECT_FALSE(c.is_clipped());
    EXPECT_TRUE(c.commands().empty());
}

TEST(HashCtxTest, DifferentDrawingsHaveDifferentHashes) {
    HashCtx c;
    auto drawn_hash = [&](auto&& change) {
        c.hash = 0;
        c.begin(1);
        c.fillStyle = "#ff0000";
        c.lineWidth = 2;
        double x = 0;
        change(x);
        c.beginPath();
        c.arc(x, 0, 10, 0, TAU);
        c.fill();
        c.stroke();
        return c.hash;
    };
    const uint64_t unchanged = drawn_hash([](double&) {});
    EXPECT_EQ(drawn_hash([](double&) {}), unchanged);
    EXPECT_NE(drawn_hash([](double& x) { x = 1; }), unchanged);
    EXPECT_NE(drawn_hash([&](double&) { c.fillStyle = "#ff0001"; }), unchanged);
    EXPECT_NE(drawn_hash([&](double&) { c.globalAlpha = 0.9; }), unchanged);
    EXPECT_NE(drawn_hash([&](double&) { c.lineWidth = 2.1; }), unchanged);
    EXPECT_NE(drawn_hash([&](double&) { c.rect(0, 0, 5, 5); c.clip(); }), unchanged);
    EXPECT_TRUE(c.commands().empty());
}

}  // namespace
}  // namespace tuft
