// Tests of outlines, shading, tubes, shadows and floating words.
#include "art/effects.h"
#include "art/shading.h"

#include "platform/draw_list.h"
#include "support/drawn.h"

namespace tuft {
namespace {

// Calls the drawing helpers and checks their results as colours, as pixels, as the bounds of what
// was painted, as the state left in the context, or as recorded commands. Most tests pass a
// drawing function to `picture` and examine the image that comes back. Positions are relative to
// the ground point, so a part drawn around 0, 0 lies around that point in the image. Comparisons
// of pixels and bounds leave a margin, because edges don't fall exactly on pixels.
TEST(Art, AnOutlineIsADarkerToneOfTheFill) {
    // The tone isn't just scaled down: red falls from 154 to 110, but green from 156 to 99. With 0
    // as the second argument, the colour stays as it is.
    EXPECT_EQ(to_hex(outline_colour("#9A9CA8")), "#6e636f");
    EXPECT_EQ(to_hex(outline_colour("#FFFFFF", 0)), "#ffffff");
}

class ArtPicture : public FigureTest {
protected:
    // Returns the sum of red, green and blue at a point, from 0 to 765. The point is in units from the ground point.
    static int brightness(const Image& image, Vec2 at) {
        constexpr int PIXELS_PER_UNIT = 2;
        // Image pixels count from the corner, so the ground point is added first. The conversion
        // cuts off fractions: 60.25 units from the corner become pixel 120.
        const Vec2 from_corner = at + GROUND;
        const uint8_t* rgba = image.at(int(from_corner.x * PIXELS_PER_UNIT), int(from_corner.y * PIXELS_PER_UNIT));
        return rgba[0] + rgba[1] + rgba[2];
    }
};

TEST_F(ArtPicture, LightComesFromTheUpperLeftHoweverAPartIsTurned) {
    // Each transform maps the disc onto itself, even the last one, whose scalings by 2 and 0.5
    // cancel out. The same points can therefore be measured in every case, and only a light that
    // turns with the part would change them.
    const struct {
        const char* name;
        std::function<void(Ctx&)> transform;
    } cases[] = {
        {"unchanged", [](Ctx&) {}},
        {"mirrored", [](Ctx& c) { c.scale(-1, 1); }},
        {"upside down", [](Ctx& c) { c.scale(1, -1); }},
        {"rotated", [](Ctx& c) { c.rotate(2); }},
        {"rotated within two scalings", [](Ctx& c) { c.scale(2); c.rotate(-1); c.scale(0.5); }},
    };
    constexpr double RADIUS = 40;
    const auto disc = [](Ctx& c) { c.arc(0, 0, RADIUS, 0, TAU); };
    // Returns the point on the diagonal to the lower right at a distance from the disc's centre.
    const auto lower_right = [](double distance) { return Vec2{distance, distance} * (1 / std::sqrt(2.0)); };
    // The points lie 39 and 33 units from the centre, so both are inside the disc of radius 40 and
    // their difference shows the shading near its edge.
    const Vec2 at_lower_right_edge = lower_right(RADIUS - 1), further_inside = lower_right(RADIUS - 7);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const Image image = picture([&](Ctx& ctx) {
            c.transform(ctx);
            // An outline is a darker tone along the edge and could be mistaken for the shade.
            shaded_part(ctx, disc, "#808080", -RADIUS, RADIUS, {.outlined = false});
        });
        const Vec2 at_upper_left_edge = at_lower_right_edge * -1, inside_upper_left = further_inside * -1;
        EXPECT_GT(brightness(image, at_upper_left_edge), brightness(image, inside_upper_left) + 40) << "light";
        EXPECT_LT(brightness(image, at_lower_right_edge), brightness(image, further_inside) - 25) << "shade";
    }
}

TEST_F(ArtPicture, APatternIsClippedToItsPart) {
    constexpr double SIDE = 40, LINE_WIDTH = 3;
    const auto square = [](Ctx& c) { c.rect(-SIDE / 2, -SIDE / 2, SIDE, SIDE); };
    // The oval reaches beyond the square, whose sides are only 20 units from the centre, so red
    // would show outside if the pattern weren't clipped.
    const auto red_pattern_that_is_too_large = [](Ctx& c) { fill_oval(c, "#ff0000", {5, 5}, 60, 60); };
    const Image image = picture([&](Ctx& c) {
        c.lineWidth = LINE_WIDTH;
        shaded_part(c, square, "#ffffff", -SIDE / 2, SIDE / 2, {.pattern = red_pattern_that_is_too_large});
        const auto cover_square_with_blue = [&] {
            c.fillStyle = "#0000ff";
            // This fill sets no path of its own. If `shaded_part` left the pattern's oval as the
            // path, blue would spread beyond the square and the bounds below would be too large.
            c.fill();  // the square must still be the current path
        };
        cover_square_with_blue();
    });
    EXPECT_TRUE(shows_colour(image, "#0000ff"));
    EXPECT_FALSE(shows_colour(image, "#ff0000")) << "blue covers the square, so this red is outside it";
    const Rect bounds = painted(image);
    // Half of the outline lies outside the square on each side, so the painted width is 40 + 3 =
    // 43.
    EXPECT_NEAR(bounds.w, SIDE + LINE_WIDTH, 1);
    EXPECT_NEAR(bounds.h, SIDE + LINE_WIDTH, 1);
}

TEST_F(ArtPicture, APatternDoesntChangeTheState) {
    const auto pattern = [](Ctx& c) {
        // The pattern changes the line width, the transform and the fill colour on purpose, and
        // restores none of them.
        c.lineWidth = 9;
        c.translate(5, 5);
        fill_oval(c, "#ff0000", {0, 0}, 60, 60);
    };
    // The image isn't needed, because the checks read the context right after the part is drawn.
    picture([&](Ctx& c) {
        c.lineWidth = 3;
        c.strokeStyle = "#00ff00";
        const Transform transform_before = c.getTransform();
        shaded_part(c, [](Ctx& c) { c.rect(-20, -20, 40, 40); }, "#ffffff", -20, 20, {.pattern = pattern});
        EXPECT_EQ(c.getTransform(), transform_before);
        EXPECT_EQ(c.lineWidth, 3);
        EXPECT_EQ(c.strokeStyle.colour(), Colour("#00ff00"));
        EXPECT_EQ(c.fillStyle.colour(), Colour("#ffffff")) << "the fill colour of the part";
    });
}

TEST_F(ArtPicture, AWordAtTheEdgeOfTheScreenStaysReadable) {
    constexpr double LEFT_EDGE = -60, CENTRE = 0, RIGHT_EDGE = 60;
    for (const double x : {LEFT_EDGE, CENTRE, RIGHT_EDGE}) {
        Effects effects;
        effects.visible_area = {LEFT_EDGE, -100, RIGHT_EDGE - LEFT_EDGE, 200};
        effects.add_word({x, 0}, "clatter!", "#7A4A7E");
        // Draws the word when it is new and after each of three steps of 0.1, because it must stay
        // inside the area while it changes too.
        for (int i = 0; i < 4; i++) {
            const Rect word = painted(picture([&](Ctx& c) { draw_effects(c, effects); }));
            // Makes sure that a word of reasonable size was painted, so that the limits below
            // aren't met by a mere remnant of it.
            EXPECT_GT(word.w, 40);
            EXPECT_GE(word.x, LEFT_EDGE);
            EXPECT_LE(word.right(), RIGHT_EDGE);
            if (x == CENTRE) {
                EXPECT_NEAR(word.centre().x, CENTRE, 1) << "there is enough space, so the word must not be moved";
            }
            effects.step(0.1);
        }
    }
}

TEST_F(ArtPicture, ATubeHasARoundEndAndAFlatStartUnlessRoundStartIsSet) {
    constexpr double START_X = -30, END_X = 30, START_WIDTH = 20, END_WIDTH = 10;
    const auto tube_bounds = [&](bool round_start) {
        return painted(picture([&](Ctx& c) {
            const Curve straight_line{START_X, 0, -10, 0, 10, 0, END_X, 0};
            tube_path(c, straight_line, START_WIDTH, END_WIDTH, round_start);
            c.fillStyle = "#000000";
            c.fill();
        }));
    };
    const Rect with_flat_start = tube_bounds(false), with_round_start = tube_bounds(true);
    EXPECT_NEAR(with_flat_start.x, START_X, 0.6);
    // The round end adds half the end width: 30 + 5 = 35. A round start likewise reaches from -30
    // to -40, while a flat one stops at -30. The tolerance of 0.6 is slightly more than one pixel,
    // which is half a unit.
    EXPECT_NEAR(with_flat_start.right(), END_X + END_WIDTH / 2, 0.6);
    EXPECT_NEAR(with_round_start.x, START_X - START_WIDTH / 2, 0.6);
    EXPECT_NEAR(with_round_start.h, START_WIDTH, 0.6);
}

TEST_F(ArtPicture, AShadowWithoutWidthOrHeightDrawsNothing) {
    constexpr double NO_RADIUS = 0, NEGATIVE_RADIUS = -1;
    c.begin(1);
    soft_shadow(c, 0, 0, NO_RADIUS, 5);
    soft_shadow(c, 0, 0, 5, NEGATIVE_RADIUS);
    c.end();
    // An empty picture wouldn't be enough, because a shape without area could still add a command.
    // The list itself must stay empty, both for a width of 0 and for a negative height.
    EXPECT_TRUE(c.commands().empty());
}

}  // namespace
}  // namespace tuft
