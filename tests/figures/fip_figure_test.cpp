// The jointed Fip: it stands where it is put, gets from anything to anything without a jump, and nothing breaks it.
#include "figures/fip_figure.h"

#include "figures/fip_thumbnail.h"
#include "figures/rig/fip_face.h"
#include "figures/rig/fip_poses.h"
#include "platform/clock.h"
#include "support/drawn.h"

namespace tuft {
namespace {

constexpr double FRAME = 1 / 60.;

class FipFigureTest : public FigureTest {
protected:
    FipFigureTest() { seed_system_random(1); }  // when it glances around or flicks an ear
    static std::string name(FipPose pose) { return std::string(FIP_POSES[size_t(pose)]); }
    Image shown(FipFigure& fip) {
        return picture([&](Ctx& c) { fip.draw(c); });
    }
};

TEST_F(FipFigureTest, StandsOnItsGroundPointInEveryBuild) {
    using enum FipPose;
    for (const FipPose pose : {stand, walk, skulk, sit, front, crouch, lie, loaf, curl, rear, stretch, swat, knead, groom, chatter, eat})
        for (const Build build : {Build::slim, Build::chunky}) {
            FipOptions o{.pose = pose, .shadow = false};
            o.look.build = build;
            o.look.collar = NO_COLLAR;
            FipFigure fip;
            fip.update(o, 0);
            const Rect at = painted(shown(fip));
            EXPECT_NEAR(at.bottom(), 2.5, 3.5) << name(pose);
            EXPECT_LT(at.x, 0) << name(pose);
            EXPECT_GT(at.right(), 0) << name(pose);
        }
}

// Its head is what a player watches: it never leaps from one place to another.
TEST_F(FipFigureTest, GetsFromAnyPoseToAnyOtherWithoutAJump) {
    for (int from = 0; from < int(FIP_POSES.size()); from++)
        for (int to = 0; to < int(FIP_POSES.size()); to++) {
            FipFigure fip;
            for (int i = 0; i < 20; i++) fip.update({.pose = FipPose(from)}, FRAME);
            Vec2 before = fip.head();
            double farthest = 0;
            for (int i = 0; i < 40; i++) {
                fip.update({.pose = FipPose(to)}, FRAME);
                farthest = std::max(farthest, distance(fip.head(), before));
                before = fip.head();
            }
            EXPECT_LT(farthest, 14) << name(FipPose(from)) << " to " << name(FipPose(to));
        }
}

TEST_F(FipFigureTest, ItsFirstFrameIsAsItShallBe) {
    for (const int dir : {-1, 1}) {
        const FipOptions o{.pose = FipPose::stand, .dir = dir};
        FipFigure at_once, a_frame_later;
        at_once.update(o, 0);
        a_frame_later.update(o, FRAME);
        EXPECT_LT(difference(shown(at_once), shown(a_frame_later)), 0.005) << dir;
    }
}

TEST_F(FipFigureTest, AThumbnailHoldsAllThatItWears) {
    for (int ears = 0; ears < Choice<4, Ears>::size; ears++)
        for (int acc = 0; acc < Choice<7, Accessory>::size; acc++) {
            FipLook m;
            m.ears.set(ears);
            m.accessory.set(acc);
            m.pattern = Pattern::tabby;
            m.tail = Tail::plume;
            const Rect at = painted(picture([&](Ctx& c) { draw_fip_thumbnail(c, m, {-50, -100, 100, 100}); }));
            EXPECT_GT(at.y, -99) << ears << " " << acc;
            EXPECT_NEAR(at.bottom(), 0, 1) << "down to its chest";
            EXPECT_GT(at.x, -51) << "its tail hangs out";
        }
}

TEST_F(FipFigureTest, AHatStaysWholeWhileTheEarsSwing) {
    FipOptions o{.pose = FipPose::sit, .shadow = false};
    o.look.accessory = Accessory::party_hat;
    FipFigure fip;
    fip.update(o, 0);
    const double high = fip.head().y - painted(shown(fip)).y;
    o.ears = FipEars::flat;
    for (int i = 0; i < 15; i++) {
        fip.update(o, FRAME);
        EXPECT_NEAR(fip.head().y - painted(shown(fip)).y, high, 2) << i;
    }
}

TEST_F(FipFigureTest, ATurnNeverShowsAPaperFigure) {
    using enum FipPose;
    for (const FipPose pose : {stand, sit, loaf, crouch, lie, walk}) {
        FipFigure fip;
        FipOptions o{.pose = pose, .shadow = false};
        fip.update(o, 0);
        o.dir = -1;
        for (int i = 0; i < 16; i++) {
            fip.update(o, FRAME);
            EXPECT_GT(painted(shown(fip)).w, 30) << name(pose) << " " << i;
        }
        FipFigure turned;
        turned.update(o, 0);
        EXPECT_NEAR(fip.head().x, turned.head().x, 0.5) << name(pose);
    }
}

// However fast it goes, a paw that stands stays where it stands while the body passes over it.
TEST(FipStep, PawsThatStandDontSlide) {
    for (const double on_floor : {0.3, 0.5, 0.65}) {
        constexpr double REACH = 20;
        const double stride = REACH / on_floor;
        double first = 0;
        for (double u = 0; u < on_floor; u += 0.01) {
            const Step step = step_at(u, REACH, on_floor, 5);
            if (u == 0) first = step.x;
            EXPECT_NEAR(step.x + u * stride, first, 1e-9);
            EXPECT_EQ(step.lift, 0);
        }
        EXPECT_GT(step_at((1 + on_floor) / 2, REACH, on_floor, 5).lift, 4);
        EXPECT_NEAR(step_at(1 - 1e-9, REACH, on_floor, 5).x, first, 1e-3);  // and comes down where the next step begins
    }
}

TEST(FipFace, EarsThatTwitchDoSoAtOnceAndInTurn) {
    const Stance sits;
    const FipFace::Body body = {sits, 1, 1, {}, false, true, false, 0};
    FipFace face;
    face.begin({}, body);
    double near = 0, far = 0;
    for (int i = 0; i < 48; i++) {
        face.step({.ears = FipEars::twitch}, body, FRAME);
        near = std::max(near, std::abs(face.near_ear()));
        far = std::max(far, std::abs(face.far_ear()));
    }
    EXPECT_GT(near, 0.2);
    EXPECT_GT(far, 0.2);
}

TEST_F(FipFigureTest, ANewLookComesWhole) {
    FipOptions o{.pose = FipPose::sit, .shadow = false};
    FipFigure fip, fresh;
    fip.update(o, 0);
    shown(fip);
    o.look.base_colour = 2, o.look.pattern = Pattern::solid;  // from grey to ginger
    fip.update(o, 0);
    fresh.update(o, 0);
    EXPECT_LT(difference(shown(fip), shown(fresh)), 0.01);
}

TEST_F(FipFigureTest, ASquashSwingsBackWhateverTheFrames) {
    for (const double dt : {0.004, FRAME, 0.1, 0.4}) {
        FipFigure fip;
        const FipOptions o{.pose = FipPose::front, .shadow = false};
        fip.update(o, 0);
        const double high = painted(shown(fip)).h;
        fip.squash(0.6);
        fip.update(o, 0);
        EXPECT_LT(painted(shown(fip)).h, 0.9 * high);
        for (double t = 0; t < 1.2; t += dt) fip.update(o, dt);
        EXPECT_NEAR(painted(shown(fip)).h, high, 3) << dt;
    }
}

TEST_F(FipFigureTest, LooksAtWhatMoves) {
    FipFigure fip;
    FipOptions o{.pose = FipPose::sit, .shadow = false};
    o.look.collar = NO_COLLAR;  // it is as pink as the nose
    const auto nose = [&](std::optional<Vec2> at) {
        fip.look_at(at);
        for (int i = 0; i < 60; i++) fip.update(o, FRAME);
        return middle_of(shown(fip), NOSES[0].colour, 20).value_or(Vec2{});
    };
    const Vec2 ahead = nose(Vec2{80, -40});
    EXPECT_LT(nose(Vec2{-80, -40}).x, ahead.x - 2) << "over its shoulder";
    EXPECT_GT(nose(Vec2{80, 0}).y, nose(Vec2{80, -120}).y + 1);
}

TEST_F(FipFigureTest, AnyNumbersGiveAFigureAndLeaveItWhole) {
    const double odd[] = {NAN, INFINITY, -INFINITY, 1e300, -7, 0};
    for (int i = 0; i < int(FIP_POSES.size()) + 3; i++) {
        FipFigure fip;
        for (const double v : odd) {
            fip.update({.x = v, .pose = FipPose(i), .turn = v, .walk_phase = v, .pose_progress = v, .squash = v, .height = v,
                        .tilt = v, .mouth = v, .gaze = v, .wiggle = v, .swipe_progress = v},
                       FRAME);
            fip.look_at(Vec2{v, v});
            fip.update({.pose = FipPose(i)}, v);
            shown(fip);
        }
        fip.look_at({});
        for (int k = 0; k < 90; k++) fip.update({.pose = FipPose::sit}, FRAME);
        FipFigure fresh;
        fresh.update({.pose = FipPose::sit}, 0);
        ASSERT_LT(distance(fip.head(), fresh.head()), 3) << i;
        ASSERT_LT(difference(shown(fip), shown(fresh)), 0.08) << i;  // its tail sways, and it may look elsewhere
    }
}

}  // namespace
}  // namespace tuft
