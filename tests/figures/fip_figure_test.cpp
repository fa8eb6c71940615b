// Tests of the animated Fip: its place, the transitions between its poses, and invalid options.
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
    FipFigureTest() { seed_system_random(1); }  // decides when the Fip glances around or flicks an ear
    static std::string name(FipPose pose) { return std::string(FIP_POSES[size_t(pose)]); }
    Image image_of(FipFigure& fip) {
        return picture([&](Ctx& c) { fip.draw(c); });
    }
};

TEST_F(FipFigureTest, StandsOnItsGroundPointInEveryBuild) {
    using enum FipPose;
    for (const FipPose pose : {stand, walk, skulk, sit, front, crouch, lie, loaf, curl, rear, stretch, swat, knead, groom,
                               chatter, eat})
        for (const Build build : {Build::slim, Build::chunky}) {
            FipOptions options{.pose = pose, .shadow = false};
            options.look.build = build;
            options.look.collar = NO_COLLAR;
            FipFigure fip;
            fip.update(options, 0);
            const Rect bounds = painted(image_of(fip));
            EXPECT_NEAR(bounds.bottom(), 2.5, 3.5) << name(pose);
            EXPECT_LT(bounds.x, 0) << name(pose);
            EXPECT_GT(bounds.right(), 0) << name(pose);
        }
}

// The head never jumps, since players watch it most.
TEST_F(FipFigureTest, ChangesBetweenAnyTwoPosesWithoutAJump) {
    for (int from = 0; from < int(FIP_POSES.size()); from++)
        for (int to = 0; to < int(FIP_POSES.size()); to++) {
            FipFigure fip;
            for (int i = 0; i < 20; i++) fip.update({.pose = FipPose(from)}, FRAME);
            Vec2 previous_head = fip.head();
            double max_step = 0;
            for (int i = 0; i < 40; i++) {
                fip.update({.pose = FipPose(to)}, FRAME);
                max_step = std::max(max_step, distance(fip.head(), previous_head));
                previous_head = fip.head();
            }
            EXPECT_LT(max_step, 14) << name(FipPose(from)) << " to " << name(FipPose(to));
        }
}

TEST_F(FipFigureTest, TheFirstFrameShowsThePoseWithoutATransition) {
    for (const int dir : {-1, 1}) {
        const FipOptions options{.pose = FipPose::stand, .dir = dir};
        FipFigure at_once, after_a_frame;
        at_once.update(options, 0);
        after_a_frame.update(options, FRAME);
        EXPECT_LT(difference(image_of(at_once), image_of(after_a_frame)), 0.005) << dir;
    }
}

TEST_F(FipFigureTest, AThumbnailShowsAllEarsAndAccessories) {
    for (int ears = 0; ears < Choice<4, Ears>::size; ears++)
        for (int accessory = 0; accessory < Choice<7, Accessory>::size; accessory++) {
            FipLook look;
            look.ears.set(ears);
            look.accessory.set(accessory);
            look.pattern = Pattern::tabby;
            look.tail = Tail::plume;
            const Rect box{-50, -100, 100, 100};
            const Rect bounds = painted(picture([&](Ctx& c) { draw_fip_thumbnail(c, look, box); }));
            EXPECT_GT(bounds.y, -99) << ears << " " << accessory;
            EXPECT_NEAR(bounds.bottom(), 0, 1) << "it shows the Fip down to its chest";
            EXPECT_GT(bounds.x, -51) << "the tail sticks out of the box";
        }
}

TEST_F(FipFigureTest, AHatStaysWholeWhileTheEarsMove) {
    FipOptions options{.pose = FipPose::sit, .shadow = false};
    options.look.accessory = Accessory::party_hat;
    FipFigure fip;
    fip.update(options, 0);
    const auto height_above_head = [&] { return fip.head().y - painted(image_of(fip)).y; };
    const double height = height_above_head();
    options.ears = FipEars::flat;
    for (int i = 0; i < 15; i++) {
        fip.update(options, FRAME);
        EXPECT_NEAR(height_above_head(), height, 2) << i;
    }
}

TEST_F(FipFigureTest, NeverLooksFlatWhileItTurnsAround) {
    using enum FipPose;
    constexpr double MIN_WIDTH = 30;
    for (const FipPose pose : {stand, sit, loaf, crouch, lie, walk}) {
        FipFigure fip;
        FipOptions options{.pose = pose, .shadow = false};
        fip.update(options, 0);
        options.dir = -1;
        for (int i = 0; i < 16; i++) {
            fip.update(options, FRAME);
            EXPECT_GT(painted(image_of(fip)).w, MIN_WIDTH) << name(pose) << " " << i;
        }
        FipFigure facing_left;
        facing_left.update(options, 0);
        EXPECT_NEAR(fip.head().x, facing_left.head().x, 0.5) << name(pose);
    }
}

// A paw on the floor stays in its place while the body moves on, at any speed.
TEST(FipStep, PawsOnTheFloorDontSlide) {
    for (const double on_floor : {0.3, 0.5, 0.65}) {
        constexpr double REACH = 20, HEIGHT = 5;
        const Footfall footfall = {.reach = REACH, .floor_share = on_floor};
        const double stride = REACH / on_floor;
        const double start_x = step_at(0, footfall, HEIGHT).x;
        for (double progress = 0; progress < on_floor; progress += 0.01) {
            const Step step = step_at(progress, footfall, HEIGHT);
            EXPECT_NEAR(step.x + progress * stride, start_x, 1e-9);
            EXPECT_EQ(step.lift, 0);
        }
        EXPECT_GT(step_at((1 + on_floor) / 2, footfall, HEIGHT).lift, 4);
        EXPECT_NEAR(step_at(1 - 1e-9, footfall, HEIGHT).x, start_x, 1e-3) << "it comes down where the next step begins";
    }
}

TEST(FipFace, BothEarsTwitchWithinASecond) {
    const Stance sits;
    const FipFace::Body body = {.stance = sits, .is_seated = true};
    FipFace face;
    face.begin({}, body);
    double max_near = 0, max_far = 0;  // angles
    for (int i = 0; i < 48; i++) {
        face.step({.ears = FipEars::twitch}, body, FRAME);
        max_near = std::max(max_near, std::abs(face.near_ear_angle()));
        max_far = std::max(max_far, std::abs(face.far_ear_angle()));
    }
    EXPECT_GT(max_near, 0.2);
    EXPECT_GT(max_far, 0.2);
}

TEST_F(FipFigureTest, ANewLookReplacesTheOldOneAtOnce) {
    FipOptions options{.pose = FipPose::sit, .shadow = false};
    FipFigure fip, new_fip;
    fip.update(options, 0);
    image_of(fip);
    options.look.base_colour = 2;  // ginger in place of grey
    options.look.pattern = Pattern::solid;
    fip.update(options, 0);
    new_fip.update(options, 0);
    EXPECT_LT(difference(image_of(fip), image_of(new_fip)), 0.01);
}

TEST_F(FipFigureTest, ASquashSpringsBackAtAnyFrameRate) {
    for (const double dt : {0.004, FRAME, 0.1, 0.4}) {
        FipFigure fip;
        const FipOptions options{.pose = FipPose::front, .shadow = false};
        fip.update(options, 0);
        const double height = painted(image_of(fip)).h;
        fip.squash(0.6);
        fip.update(options, 0);
        EXPECT_LT(painted(image_of(fip)).h, 0.9 * height);
        for (double t = 0; t < 1.2; t += dt) fip.update(options, dt);
        EXPECT_NEAR(painted(image_of(fip)).h, height, 3) << dt;
    }
}

TEST_F(FipFigureTest, TurnsItsFaceTowardAPoint) {
    FipFigure fip;
    FipOptions options{.pose = FipPose::sit, .shadow = false};
    options.look.collar = NO_COLLAR;  // it would be as pink as the nose
    const auto nose_looking_at = [&](Vec2 point) {
        fip.look_at(point);
        for (int i = 0; i < 60; i++) fip.update(options, FRAME);
        return middle_of(image_of(fip), NOSES[0].colour, 20).value_or(Vec2{});
    };
    const Vec2 ahead = nose_looking_at({80, -40});
    EXPECT_LT(nose_looking_at({-80, -40}).x, ahead.x - 2) << "over its shoulder";
    const double low_y = nose_looking_at({80, 0}).y, high_y = nose_looking_at({80, -120}).y;
    EXPECT_GT(low_y, high_y + 1);
}

// After any invalid numbers, a Fip with valid options soon looks like a new one.
TEST_F(FipFigureTest, RecoversFromInvalidNumbers) {
    const double numbers[] = {NAN, INFINITY, -INFINITY, 1e300, -7, 0};
    for (int i = 0; i < int(FIP_POSES.size()) + 3; i++) {
        const FipPose pose = FipPose(i);
        FipFigure fip;
        for (const double v : numbers) {
            fip.update({.x = v, .pose = pose, .turn = v, .walk_phase = v, .pose_progress = v, .squash = v, .height = v,
                        .tilt = v, .mouth = v, .gaze = v, .wiggle = v, .swipe_progress = v},
                       FRAME);
            fip.look_at(Vec2{v, v});
            fip.update({.pose = pose}, v);
            image_of(fip);
        }
        fip.look_at({});
        for (int frame = 0; frame < 90; frame++) fip.update({.pose = FipPose::sit}, FRAME);
        FipFigure new_fip;
        new_fip.update({.pose = FipPose::sit}, 0);
        ASSERT_LT(distance(fip.head(), new_fip.head()), 3) << i;
        constexpr double TAIL_AND_GLANCES = 0.08;  // these may differ
        ASSERT_LT(difference(image_of(fip), image_of(new_fip)), TAIL_AND_GLANCES) << i;
    }
}

}  // namespace
}  // namespace tuft
