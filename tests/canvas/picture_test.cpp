// Text, recorded pictures, the draw cache, and contexts that don't draw.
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
    Image frame() {
        c.end();
        return render(c.commands());
    }
    Ctx c;
};

TEST_F(PictureTest, APictureShowsWhereItsCallsWouldHave) {
    c.begin(2);
    c.setTransform(Transform::scaling(2));
    const Picture picture = c.record([](Ctx& r) {
        EXPECT_TRUE(r.is_recording());
        r.fillStyle = "#ff0000";
        r.fillRect(0, 0, 5, 5);
        r.translate(50, 50);
    });
    EXPECT_EQ(c.getTransform(), Transform::scaling(2)) << "state is kept";
    EXPECT_NEAR(picture.bounds().w, 21, 0.1);
    c.begin(1);  // at another scale
    c.drawImage(picture, 10, 0);
    c.drawImage(picture, 10, 20);  // as often as asked
    c.globalAlpha = 0.5;
    c.drawImage(picture, 10, 40);
    c.draw_tinted(picture, "#808080", Composite::multiply);
    const Image image = frame();
    EXPECT_TRUE(near(image, 15, 5, "#ff0000"));
    EXPECT_TRUE(near(image, 25, 5, "#ffffff"));
    EXPECT_TRUE(near(image, 15, 25, "#ff0000"));
    EXPECT_TRUE(near(image, 15, 45, "#ff8080"));
    EXPECT_TRUE(near(image, 5, 5, "#c08080", 4)) << "tinted, multiplied and half faded";
}

TEST_F(PictureTest, JoinedPicturesLookAsTheyDidOneByOne) {
    c.begin(2);
    c.setTransform(Transform::scaling(3));
    const Picture large = c.record([](Ctx& r) {
        r.scissor({0, 0, 20, 10});  // which is over where the picture ends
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
    const Image one_by_one = frame();
    const Picture all = merged_picture(parts);
    c.begin(1);
    c.drawImage(all);
    const Image together = frame();
    EXPECT_EQ(one_by_one.rgba, together.rgba);
    EXPECT_TRUE(near(together, 15, 5, "#ff0000"));
    EXPECT_TRUE(near(together, 42, 42, "#00ffff"));
    EXPECT_TRUE(near(together, 70, 70, "#0000ff"));
    EXPECT_TRUE(merged_picture({}).empty());
}

TEST_F(PictureTest, RecordingsCanBeMaskedAndErased) {
    c.begin(1);
    const Picture mask = c.record([](Ctx& r) { r.fillRect(0, 0, 50, 100); });
    const Picture picture = c.record([&](Ctx& r) {
        r.fillStyle = "#0000ff";
        r.fillRect(0, 0, 100, 100);
        r.drawImage(mask);  // no mask without the operation, and no picture in a picture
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
    const Image image = frame();
    EXPECT_TRUE(near(image, 30, 50, "#0000ff"));
    EXPECT_TRUE(near(image, 70, 50, "#ffff00")) << "masked away";
    EXPECT_TRUE(near(image, 10, 10, "#ffff00")) << "erased, with what lies below intact";
    EXPECT_TRUE(near(image, 70, 10, "#00ff00")) << "drawn after the mask";
}

TEST_F(PictureTest, CachedDrawingsAreReusedWhileTheTransformStaysNear) {
    const uint64_t key = hash_of("paw", 3);
    int painted = 0;
    auto frame_at = [&](const Transform& t, bool rigid = false) {
        c.begin(1);
        c.setTransform(t);
        const int before = painted;
        auto paint = [&] {
            painted++;
            c.fillRect(10, 10, 10, 10);
        };
        if (rigid) c.draw_cached_any_angle(key, paint);
        else c.draw_cached(key, paint);
        EXPECT_FALSE(c.is_recording());
        return painted > before;
    };
    const struct {
        const char* name;
        Transform then;
        bool again, rigid_again;
    } cases[] = {
        {"moved", Transform::translation(50, 20), false, false},
        {"a little larger", Transform::scaling(1.05), false, false},
        {"larger", Transform::scaling(1.07), true, true},
        {"smaller one way", Transform::scaling(1, 0.9), true, true},
        {"turned a little", Transform::rotation(0.05), false, false},
        {"turned", Transform::rotation(0.1), true, false},
        {"mirrored", Transform::scaling(-1, 1), true, true},
    };
    for (const auto& one : cases)
        for (bool rigid : {false, true}) {
            c.clear_cache();
            EXPECT_TRUE(frame_at({}, rigid));
            EXPECT_FALSE(frame_at({}, rigid));
            EXPECT_EQ(frame_at(one.then, rigid), rigid ? one.rigid_again : one.again) << one.name << (rigid ? ", rigid" : "");
        }

    frame_at({});
    c.draw_cached(key, [&] { painted = 500; });
    EXPECT_LT(painted, 500) << "it may be shown several times in one frame";
    c.scale(2);
    c.draw_cached(key, [&] { painted = 1000; });
    EXPECT_EQ(painted, 1000) << "another size of it is drawn live";
    c.begin(1);
    c.record([&](Ctx& r) { r.draw_cached(key, [&] { painted = 2000; }); });
    EXPECT_EQ(painted, 2000) << "and inside a recording";
    for (int i = 0; i < 185; i++) c.begin(1);
    EXPECT_TRUE(frame_at({})) << "what wasn't shown for long is forgotten";
}

TEST_F(PictureTest, ACachedDrawingFadesAsOnePiece) {
    for (int i = 0; i < 2; i++) {
        c.begin(1);
        c.globalAlpha = 0.5;
        c.draw_cached(1, [&] {
            c.fillRect(0, 0, 60, 60);
            c.fillRect(30, 30, 60, 60);
        });
        const Image image = frame();
        EXPECT_TRUE(near(image, 10, 10, "#808080"));
        EXPECT_TRUE(near(image, 45, 45, "#808080")) << "the overlap doesn't show";
    }
}

TEST_F(PictureTest, ASmallTextureLooksLikeAnyAndIsDrawnWithTheRest) {
    Image checks(5, 3);
    for (size_t i = 0; i < checks.rgba.size(); i += 4) checks.rgba[i + i / 4 % 3] = 255, checks.rgba[i + 3] = uint8_t(i / 4 % 2 ? 255 : 100);
    const auto drawn = [&](const TexturePtr& texture) {
        c.begin(1);
        c.fillRect(0, 0, 10, 10);
        c.drawImage(texture, 10.5, 10, 50, 31);
        c.drawImage(texture, Rect{1, 1, 2, 2}, Rect{10, 50, 40, 40});
        c.font = Font(20, 700);
        c.fillText("And", 60, 80);
        return frame();
    };
    const Image alone = drawn(make_texture(checks));
    EXPECT_GT(last_frame_cost().draw_calls, 1);
    const Image beside = drawn(make_atlas_texture(checks));
    EXPECT_EQ(last_frame_cost().draw_calls, 1);
    int most = 0;
    for (size_t i = 0; i < alone.rgba.size(); i++) most = std::max(most, std::abs(alone.rgba[i] - beside.rgba[i]));
    EXPECT_LE(most, 2) << "up to its very edge";

    c.begin(1);
    const Picture picture = c.record([&](Ctx& r) { r.drawImage(make_atlas_texture(checks), 0, 0, 50, 30); });
    c.drawImage(picture);
    const Image before = frame();
    make_atlas_texture(Image(5, 3));  // finds no room where the recorded one lies
    c.begin(1);
    c.drawImage(picture);
    EXPECT_EQ(before.rgba, frame().rgba);
}

TEST_F(PictureTest, ACutHoldsForAllThatFollows) {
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
    for (const auto& one : cases)
        for (int i = 0; i < 2; i++) {
            c.begin(2);
            const Picture picture = c.record([](Ctx& r) { r.fillRect(0, 0, 50, 50); });
            {
                const auto kept = c.scoped_save();
                c.scissor({10, 0, 50, 30});
                c.scissor({0, 10, 30, 50});
                one.draw(c, picture);
            }
            c.fillStyle = "#ff0000";
            c.fillRect(0, 0, 5, 5);
            const Image image = frame();
            EXPECT_FALSE(near(image, 40, 40, "#ffffff", 60)) << one.name;
            for (const Vec2 p : {Vec2{18, 40}, Vec2{62, 40}, Vec2{40, 18}, Vec2{40, 62}}) EXPECT_TRUE(near(image, int(p.x), int(p.y), "#ffffff")) << one.name;
            EXPECT_TRUE(near(image, 5, 5, "#ff0000")) << one.name << ": restored";
        }

    // A recording is cut where it is placed, and its own cut goes with it.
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
    const Image image = frame();
    EXPECT_TRUE(near(image, 55, 65, "#000000"));
    EXPECT_TRUE(near(image, 60, 65, "#808080", 3)) << "half a pixel";
    EXPECT_TRUE(near(image, 62, 65, "#ffffff"));
    EXPECT_TRUE(near(image, 55, 72, "#ffffff"));
    EXPECT_TRUE(near(image, 52, 45, "#ffffff"));
}

TEST_F(PictureTest, APieceFadesWithoutItsPartsShiningThrough) {
    auto parts = [&] {
        c.fillStyle = "#ff0000";
        c.fillRect(0, 0, 60, 60);
        c.fillStyle = "#000000";
        c.fillRect(30, 30, 60, 60);
    };
    const struct {
        double alpha, around;
        Colour overlap;
    } cases[] = {{0.5, 1, "#808080"}, {1, 0.5, "#808080"}, {2, 1, "#000000"}, {0, 1, "#ffffff"}, {-1, 1, "#ffffff"}};
    for (const auto& one : cases)
        for (const bool recorded : {false, true}) {
            c.begin(1);
            c.globalAlpha = one.around;
            auto group = [&] { c.draw_group(one.alpha, parts); };
            if (recorded) {
                const Picture picture = c.record([&](Ctx&) { group(); });
                c.globalAlpha = 1;
                c.drawImage(picture);
            } else {
                group();
            }
            EXPECT_EQ(c.fillStyle.colour(), Colour("#000000")) << "state is kept";
            c.globalAlpha = 1;
            c.fillRect(95, 95, 5, 5);
            const Image image = frame();
            EXPECT_TRUE(near(image, 45, 45, one.overlap)) << one.alpha << " in " << one.around << (recorded ? ", recorded" : "");
            EXPECT_TRUE(near(image, 97, 97, "#000000")) << "what follows isn't faded";
        }

    // A soft shadow in a group keeps its reach, and a group can be shade.
    c.begin(1);
    c.draw_group(0.99, [&] {
        c.blur = 8;
        c.fillRect(0, 0, 40, 100);
    });
    EXPECT_FALSE(near(frame(), 46, 50, "#ffffff", 10));
    c.begin(1);
    c.fillStyle = "#00ff00";
    c.fillRect(0, 0, 100, 100);
    c.globalCompositeOperation = Composite::multiply;
    c.draw_group(0.5, parts);
    EXPECT_TRUE(near(frame(), 45, 45, "#008000"));
}

TEST_F(PictureTest, TheLastFrameStaysUntilTheNextBegins) {
    c.begin(1);
    c.fillRect(0, 0, 50, 50);
    c.end();
    render(c.commands());
    EXPECT_TRUE(near(render(c.commands()), 20, 20, "#000000"));
    c.begin(0);
    EXPECT_TRUE(c.commands().empty());
    EXPECT_EQ(c.pixels_per_unit, 1) << "no scale: the last one stays";
}

TEST_F(PictureTest, TextIsMadeAtWholePixelSizesAndStandsWhereItIsAligned) {
    // The same glyphs, at the size they should be made at, placed by hand.
    const struct {
        double px, font, zoom;
        int size;
    } cases[] = {{2, 300, 1, 512}, {2, 10, 3, 60}, {1, 1, 1, 4}, {1, 10.4, 1, 10}};
    for (const auto& one : cases) {
        c.begin(one.px);
        c.scale(one.zoom);
        c.font = Font(one.font);
        c.fillText("Fip", 10, 20);
        const double grown = one.px * one.zoom;
        DrawList expected;
        const Transform to_pixels = Transform::translation(10 * grown, 20 * grown);
        draw_glyphs(expected, "Fip", {.px = one.size}, to_pixels);
        ASSERT_EQ(c.commands().vertices.size(), expected.vertices.size());
        for (size_t k = 0; k < expected.vertices.size(); k++) {
            EXPECT_NEAR(c.commands().vertices[k].x, expected.vertices[k].x, 1e-2) << "font " << one.font;
            EXPECT_EQ(c.commands().vertices[k].u, expected.vertices[k].u) << "font " << one.font;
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

TEST(HashCtxTest, HashesTellDrawingsApart) {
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
    const uint64_t still = drawn_hash([](double&) {});
    EXPECT_EQ(drawn_hash([](double&) {}), still);
    EXPECT_NE(drawn_hash([](double& x) { x = 1; }), still);
    EXPECT_NE(drawn_hash([&](double&) { c.fillStyle = "#ff0001"; }), still);
    EXPECT_NE(drawn_hash([&](double&) { c.globalAlpha = 0.9; }), still);
    EXPECT_NE(drawn_hash([&](double&) { c.lineWidth = 2.1; }), still);
    EXPECT_NE(drawn_hash([&](double&) { c.rect(0, 0, 5, 5); c.clip(); }), still);
    EXPECT_TRUE(c.commands().empty());
}

}  // namespace
}  // namespace tuft
