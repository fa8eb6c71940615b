// Tests of draw_fip: where the parts of the Fip are, and what its options change.
#include "figures/fip.h"

#include "art/shading.h"
#include "platform/draw_list.h"
#include "support/drawn.h"

namespace tuft {
namespace {

class FipTest : public FigureTest {
protected:
    Image fip(const FipOptions& options) {
        return picture([&](Ctx& c) { draw_fip(c, options); });
    }
    static std::string name(FipPose pose) { return std::string(FIP_POSES[size_t(pose)]); }
};

TEST_F(FipTest, EachEyeKeepsItsColourWhileTheFipTurns) {
    FipLook look;
    look.left_eye = 0;   // green
    look.right_eye = 2;  // blue
    for (const FipPose pose : {FipPose::sit, FipPose::front, FipPose::walk})
        for (const double turn : {0.0, 0.4, 0.6, 1.0}) {
            const Image image = fip({.look = look, .pose = pose, .turn = turn});
            const auto left = middle_of(image, EYES[0].colour, 20), right = middle_of(image, EYES[2].colour, 20);
            ASSERT_TRUE(left && right) << name(pose) << turn;
            EXPECT_GT(right->x - left->x, 5) << name(pose) << turn;
        }
}

TEST_F(FipTest, OnlyTheDarkestCoatHasLightWhiskers) {
    for (int i = 0; i < int(COAT_COLOURS.size()); i++) {
        FipLook look;
        look.pattern = Pattern::solid;
        look.base_colour.set(i);
        c.begin(2);
        c.cache_enabled = false;
        draw_fip(c, {.look = look, .pose = FipPose::sit});
        c.end();
        const uint32_t light_whisker = pack_premultiplied(PALETTE.cream.with_alpha(0.7f));
        const auto is_light_whisker = [&](const Vertex& v) { return v.colour == light_whisker; };
        const bool has_light_whiskers = std::ranges::any_of(c.commands().vertices, is_light_whisker);
        EXPECT_EQ(has_light_whiskers, COAT_COLOURS[i].name == "Midnight") << COAT_COLOURS[i].name;
    }
}

TEST_F(FipTest, TheEndOfATurnIsTheOtherSide) {
    for (int i = 0; i <= int(FipPose::stand); i++) {
        const FipPose pose = FipPose(i);
        const Image turned = fip({.pose = pose, .dir = 1, .turn = 1}), other = fip({.pose = pose, .dir = -1});
        EXPECT_EQ(difference(turned, other), 0) << name(pose);
        EXPECT_GT(difference(turned, fip({.pose = pose, .dir = 1})), 0.001) << name(pose);
    }
}

TEST_F(FipTest, ItStandsOnItsGroundPointInEveryPoseAndBuild) {
    using enum FipPose;
    for (const FipPose pose : {stand, walk, sit, front, crouch, lie, loaf, rear, stretch})
        for (const Build build : {Build::slim, Build::chunky})
            for (const double progress : {0.0, 1.0}) {
                FipLook look;
                look.build = build;
                look.collar = NO_COLLAR;
                const Rect bounds = painted(
                    fip({.look = look, .pose = pose, .walk_phase = 0.1, .pose_progress = progress, .shadow = false}));
                EXPECT_NEAR(bounds.bottom(), 2.5, 3.5) << name(pose);
                EXPECT_LT(bounds.x, 0) << name(pose);
                EXPECT_GT(bounds.right(), 0) << name(pose);
            }
}

TEST_F(FipTest, FurHangsNoLowerThanThePaws) {
    for (const FipPose pose : {FipPose::stand, FipPose::sit, FipPose::front, FipPose::groom}) {
        FipLook sleek, fluffy;
        fluffy.fluff = 1;
        const auto bottom = [&](const FipLook& look) {
            return painted(fip({.look = look, .pose = pose, .shadow = false})).bottom();
        };
        EXPECT_LE(bottom(fluffy), bottom(sleek)) << name(pose);
    }
}

TEST_F(FipTest, PawsStayOnTheGroundThroughAStride) {
    for (double phase = 0; phase < TAU / 10; phase += 0.04) {
        const Rect bounds = painted(fip({.pose = FipPose::walk, .walk_phase = phase, .shadow = false}));
        EXPECT_NEAR(bounds.bottom(), 2.4, 1) << phase;
    }
}

TEST_F(FipTest, TheShadowCanBeLeftOut) {
    using enum FipPose;
    for (int i = 0; i <= int(FipPose::stand); i++) {
        const FipPose pose = FipPose(i);
        const double shadow = difference(fip({.pose = pose}), fip({.pose = pose, .shadow = false}));
        const bool has_no_shadow = pose == air || pose == box || pose == pounce || pose == climb || pose == peek;
        if (has_no_shadow) EXPECT_EQ(shadow, 0) << name(pose);
        else EXPECT_GT(shadow, 0.0005) << name(pose);
        EXPECT_LT(shadow, 0.02) << name(pose) << ": something else is missing, too";
    }
}

TEST_F(FipTest, SquashKeepsTheFeetInPlace) {
    const auto bounds = [&](double squash) {
        return painted(fip({.pose = FipPose::front, .squash = squash, .shadow = false}));
    };
    const Rect plain = bounds(0), flat = bounds(1), tall = bounds(-1);
    EXPECT_NEAR(flat.w / plain.w, 1.25, 0.03);
    EXPECT_NEAR(flat.h / plain.h, 0.75, 0.03);
    EXPECT_NEAR(tall.h / plain.h, 1.25, 0.03);
    EXPECT_NEAR(flat.bottom(), plain.bottom(), 1);
    EXPECT_EQ(difference(fip({.pose = FipPose::front, .squash = 7}), fip({.pose = FipPose::front, .squash = 1})), 0);
}

TEST_F(FipTest, EyesStayInTheFaceWhereverItLooks) {
    // Returns the right edge of the head at the height of its eyes, row by row. There are no whiskers at that height.
    const auto head_edge = [&](FipPose pose, FipEyes eyes, double gaze) {
        const Image image = fip({.pose = pose, .eyes = eyes, .gaze = gaze});
        std::vector<int> edge;
        for (int y = (110 - 46) * 2; y < (110 - 36) * 2; y++) {
            int x = SIZE - 1;
            while (x > 0 && image.at(x, y)[3] < 128) x--;
            edge.push_back(x);
        }
        return edge;
    };
    for (const FipPose pose : {FipPose::sit, FipPose::front})
        for (const FipEyes eyes : {FipEyes::open, FipEyes::wide, FipEyes::focus})
            for (const double gaze : {-1.0, 0.0, 1.0})
                EXPECT_EQ(head_edge(pose, eyes, gaze), head_edge(pose, FipEyes::closed, 0)) << name(pose) << " " << gaze;
}

// A game may pass invalid numbers, for example after a division by zero.
TEST_F(FipTest, InvalidNumbersStillDrawAFip) {
    const double numbers[] = {NAN, INFINITY, -INFINITY, 1e300, -7, 0};
    FipLook fluffy;
    fluffy.fluff = 1;
    for (int i = 0; i <= int(FipPose::stand) + 3; i++)
        for (const double v : numbers) {
            FipOptions options{.look = fluffy, .pose = FipPose(i), .turn = v, .t = v, .walk_phase = v, .pose_progress = v,
                               .squash = v, .gaze = v, .wiggle = v, .swipe_progress = v};
            c.begin(2);
            draw_fip(c, options);
            c.end();
            EXPECT_FALSE(c.commands().empty());
        }
}

TEST_F(FipTest, CachedPartsLookLikeNewOnes) {
    FipLook look;
    look.pattern = Pattern::tabby;
    Ctx uncached;
    uncached.cache_enabled = false;
    for (int i = 0; i <= 2 * int(FipPose::stand) + 1; i++) {
        look.fluff = i % 2;
        FipOptions options{.look = look, .pose = FipPose(i / 2), .wiggle = 1};
        for (int frame = 0; frame < 90; frame++) {
            options.t = frame / 60.0;
            options.walk_phase = 0.7 * options.t;
            options.pose_progress = std::fmod(0.9 * options.t, 1.0);
            options.dir = frame % 20 < 10 ? 1 : -1;
            options.squash = 0.6 * std::sin(5 * options.t);
            c.begin(2);
            draw_fip(c, options);
            c.end();
        }
        const auto paint = [&](Ctx& c) { draw_fip(c, options); };
        EXPECT_LT(difference(picture(c, paint), picture(uncached, paint)), 0.001) << name(options.pose);
    }
}

TEST_F(FipTest, ACurledFipBreathesAndCanFaceEitherWay) {
    constexpr double BREATH_IN = PI / 3.2;  // seconds
    const auto curled = [&](double t, int dir) {
        return picture([&](Ctx& c) { draw_curled_fip(c, 0, 0, {}, t, dir, 1.5); });
    };
    EXPECT_GT(difference(curled(0, 1), curled(BREATH_IN, 1)), 0.0005);
    EXPECT_EQ(painted(curled(0, 1)).y, painted(curled(BREATH_IN, 1)).y) << "the head doesn't move";
    const auto nose_x = [&](int dir) { return middle_of(curled(0, dir), NOSES[0].colour, 20)->x; };
    EXPECT_LT(nose_x(1), -10);
    EXPECT_GT(nose_x(-1), 10);
}

}  // namespace
}  // namespace tuft
