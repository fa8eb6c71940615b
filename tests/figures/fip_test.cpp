// The Fip as players see it: where its parts are, and that nothing breaks it.
#include "figures/fip.h"

#include "art/shading.h"
#include "platform/draw_list.h"
#include "support/drawn.h"

namespace tuft {
namespace {

class FipTest : public FigureTest {
protected:
    Image fip(const FipOptions& o) {
        return picture([&](Ctx& c) { draw_fip(c, o); });
    }
    static std::string name(FipPose pose) { return pose == FipPose::stand ? "stand" : std::string(FIP_POSES[size_t(pose)]); }
};

TEST_F(FipTest, EachEyeKeepsItsColourWhileTheFipTurns) {
    FipLook m;
    m.left_eye = 0;   // green
    m.right_eye = 2;  // blue
    for (const FipPose pose : {FipPose::sit, FipPose::front, FipPose::walk})
        for (const double turn : {0.0, 0.4, 0.6, 1.0}) {
            const Image image = fip({.look = m, .pose = pose, .turn = turn});
            const auto left = middle_of(image, EYES[0].colour, 20), right = middle_of(image, EYES[2].colour, 20);
            ASSERT_TRUE(left && right) << name(pose) << turn;
            EXPECT_GT(right->x - left->x, 5) << name(pose) << turn;
        }
}

TEST_F(FipTest, OnlyTheDarkestCoatHasLightWhiskers) {
    for (int i = 0; i < int(COAT_COLOURS.size()); i++) {
        FipLook m;
        m.pattern = Pattern::solid;
        m.base_colour.set(i);
        c.begin(2);
        c.cache_enabled = false;
        draw_fip(c, {.look = m, .pose = FipPose::sit});
        c.end();
        const uint32_t whisker = pack_premultiplied(PALETTE.cream.with_alpha(0.7f));
        const bool light = std::ranges::any_of(c.commands().vertices, [&](const Vertex& v) { return v.colour == whisker; });
        EXPECT_EQ(light, COAT_COLOURS[i].name == "Midnight") << COAT_COLOURS[i].name;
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
    for (const FipPose pose : {FipPose::stand, FipPose::walk, FipPose::sit, FipPose::front, FipPose::crouch, FipPose::lie, FipPose::loaf, FipPose::rear, FipPose::stretch})
        for (const Build build : {Build::slim, Build::chunky})
            for (const double k : {0.0, 1.0}) {
                FipLook m;
                m.build = build;
                m.collar = NO_COLLAR;
                const FipOptions o{.look = m, .pose = pose, .walk_phase = 0.1, .pose_progress = k, .shadow = false};
                const Rect at = painted(fip(o));
                EXPECT_NEAR(at.bottom(), 2.5, 3.5) << name(pose);
                EXPECT_LT(at.x, 0) << name(pose);
                EXPECT_GT(at.right(), 0) << name(pose);
            }
}

TEST_F(FipTest, FurHangsNoLowerThanThePaws) {
    for (const FipPose pose : {FipPose::stand, FipPose::sit, FipPose::front, FipPose::groom}) {
        FipLook sleek, fluffy;
        fluffy.fluff = 1;
        const auto bottom = [&](const FipLook& m) { return painted(fip({.look = m, .pose = pose, .shadow = false})).bottom(); };
        EXPECT_LE(bottom(fluffy), bottom(sleek)) << name(pose);
    }
}

TEST_F(FipTest, PawsStayOnTheGroundThroughAStride) {
    for (double phase = 0; phase < TAU / 10; phase += 0.04) {
        const Rect at = painted(fip({.pose = FipPose::walk, .walk_phase = phase, .shadow = false}));
        EXPECT_NEAR(at.bottom(), 2.4, 1) << phase;
    }
}

TEST_F(FipTest, ItsShadowCanBeLeftOut) {
    for (int i = 0; i <= int(FipPose::stand); i++) {
        const FipPose pose = FipPose(i);
        const double shadow = difference(fip({.pose = pose}), fip({.pose = pose, .shadow = false}));
        const bool aloft = pose == FipPose::air || pose == FipPose::box || pose == FipPose::pounce || pose == FipPose::climb || pose == FipPose::peek;
        if (aloft) EXPECT_EQ(shadow, 0) << name(pose);
        else EXPECT_GT(shadow, 0.0005) << name(pose);
        EXPECT_LT(shadow, 0.02) << name(pose);  // nothing else goes with it
    }
}

TEST_F(FipTest, SquashKeepsTheFeetInPlace) {
    const auto size = [&](double squash) { return painted(fip({.pose = FipPose::front, .squash = squash, .shadow = false})); };
    const Rect plain = size(0), flat = size(1), tall = size(-1);
    EXPECT_NEAR(flat.w / plain.w, 1.25, 0.03);
    EXPECT_NEAR(flat.h / plain.h, 0.75, 0.03);
    EXPECT_NEAR(tall.h / plain.h, 1.25, 0.03);
    EXPECT_NEAR(flat.bottom(), plain.bottom(), 1);
    EXPECT_EQ(difference(fip({.pose = FipPose::front, .squash = 7}), fip({.pose = FipPose::front, .squash = 1})), 0);
}

TEST_F(FipTest, EyesStayInTheFaceWhereverItLooks) {
    // Where the head ends at the right, row by row, at the height of its eyes: no whiskers are there.
    const auto edge = [&](FipPose pose, FipEyes eyes, double look) {
        const Image image = fip({.pose = pose, .eyes = eyes, .gaze = look});
        std::vector<int> ends;
        for (int y = (110 - 46) * 2; y < (110 - 36) * 2; y++) {
            int x = SIZE - 1;
            while (x > 0 && image.at(x, y)[3] < 128) x--;
            ends.push_back(x);
        }
        return ends;
    };
    for (const FipPose pose : {FipPose::sit, FipPose::front})
        for (const FipEyes eyes : {FipEyes::open, FipEyes::wide, FipEyes::focus})
            for (const double look : {-1.0, 0.0, 1.0}) EXPECT_EQ(edge(pose, eyes, look), edge(pose, FipEyes::closed, 0)) << name(pose) << " " << look;
}

// What a game hands over may be anything: a figure never breaks the frame.
TEST_F(FipTest, AnyNumbersGiveAFigure) {
    const double odd[] = {NAN, INFINITY, -INFINITY, 1e300, -7, 0};
    FipLook fluffy;
    fluffy.fluff = 1;
    for (int i = 0; i <= int(FipPose::stand) + 3; i++)
        for (const double v : odd) {
            FipOptions o{.look = fluffy, .pose = FipPose(i), .turn = v, .t = v, .walk_phase = v, .pose_progress = v,
                         .squash = v, .gaze = v, .wiggle = v, .swipe_progress = v};
            c.begin(2);
            draw_fip(c, o);
            c.end();
            EXPECT_FALSE(c.commands().empty());
        }
}

TEST_F(FipTest, RecordedPartsLookLikeFreshOnes) {
    FipLook m;
    m.pattern = Pattern::tabby;
    Ctx fresh;
    fresh.cache_enabled = false;
    for (int i = 0; i <= 2 * int(FipPose::stand) + 1; i++) {
        m.fluff = i % 2;
        FipOptions o{.look = m, .pose = FipPose(i / 2), .wiggle = 1};
        for (int frame = 0; frame < 90; frame++) {
            o.t = frame / 60.0;
            o.walk_phase = 0.7 * o.t;
            o.pose_progress = std::fmod(0.9 * o.t, 1.0);
            o.dir = frame % 20 < 10 ? 1 : -1;
            o.squash = 0.6 * std::sin(5 * o.t);
            c.begin(2);
            draw_fip(c, o);
            c.end();
        }
        const auto paint = [&](Ctx& c) { draw_fip(c, o); };
        EXPECT_LT(difference(picture(c, paint), picture(fresh, paint)), 0.001) << name(o.pose);
    }
}

TEST_F(FipTest, TheSleeperBreathesAndLiesEitherWay) {
    const auto curl = [&](double t, int dir) {
        return picture([&](Ctx& c) { draw_curled_fip(c, 0, 0, {}, t, dir, 1.5); });
    };
    EXPECT_GT(difference(curl(0, 1), curl(PI / 3.2, 1)), 0.0005);
    EXPECT_EQ(painted(curl(0, 1)).y, painted(curl(PI / 3.2, 1)).y);  // the head rests
    const auto nose = [&](int dir) { return middle_of(curl(0, dir), NOSES[0].colour, 20)->x; };
    EXPECT_LT(nose(1), -10);
    EXPECT_GT(nose(-1), 10);
}

}  // namespace
}  // namespace tuft
