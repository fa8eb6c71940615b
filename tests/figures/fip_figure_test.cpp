// Tests of the animated Fip: its place, the transitions between its poses, and invalid options.
#include "figures/fip_figure.h"

#include "figures/fip_thumbnail.h"
#include "figures/rig/fip_face.h"
#include "figures/rig/fip_poses.h"
#include "platform/clock.h"
#include "support/drawn.h"

namespace tuft {
namespace {

constexpr double FRAME = 1 / 60.;  // length of a frame, in seconds

// new_fip shows a settled pose with no time passed, while animate lets time run at 60 frames per
// second. A test that checks movement calls update itself, so it can look at the Fip after each
// frame.
class FipFigureTest : public FigureTest {
protected:
    // The Fip glances around and flicks its ears at random moments. The fixed seed makes them the same in each run.
    FipFigureTest() { seed_system_random(1); }
    // The pose has to be an entry of FIP_POSES, as its number is used as an index without a check.
    // Tests with poses beyond the end print the number instead.
    static std::string name(FipPose pose) { return std::string(FIP_POSES[size_t(pose)]); }
    Image image_of(FipFigure& fip) {
        return picture([&](Ctx& c) { fip.draw(c); });
    }
    // Returns a Fip that shows these options at once, without a transition.
    static FipFigure new_fip(const FipOptions& options) {
        FipFigure fip;
        // The first update of a new Fip takes the pose over at once. With a step of 0 seconds,
        // none of its movements advance either, so two Fips made from the same options are equally
        // old.
        fip.update(options, 0);
        return fip;
    }
    static void animate(FipFigure& fip, const FipOptions& options, int frames) {
        // The options stay the same in each step, so a transition begun in the first frame goes on
        // in the next ones. 60 frames are one second.
        for (int i = 0; i < frames; i++) fip.update(options, FRAME);
    }
};

TEST_F(FipFigureTest, StandsOnItsGroundPointInEveryBuild) {
    using enum FipPose;
    constexpr double PAWS_BOTTOM = 2.5;  // y of the lower edge of paws on the ground, in units
    for (const FipPose pose : {stand, walk, skulk, sit, front, crouch, lie, loaf, curl, rear, stretch, swat, knead,
                               groom, chatter, eat})
        for (const Build build : {Build::slim, Build::chunky}) {
            // The bounds below cover everything that is painted, so a shadow would be measured
            // along with the paws.
            FipOptions options{.pose = pose, .shadow = false};
            options.look.build = build;
            options.look.collar = NO_COLLAR;
            FipFigure fip = new_fip(options);
            const Rect bounds = painted(image_of(fip));
            // y grows downward. The tolerance lets the lowest painted point lie between -1 and 6
            // units, since poses and builds place their paws a little differently.
            EXPECT_NEAR(bounds.bottom(), PAWS_BOTTOM, 3.5) << name(pose);
            // The ground point is at x = 0, so the Fip has to reach across it on both sides.
            const bool is_above_ground_point = bounds.x < 0 && bounds.right() > 0;
            EXPECT_TRUE(is_above_ground_point) << name(pose);
        }
}

TEST_F(FipFigureTest, TheHeadNeverJumpsWhenThePoseChanges) {
    // At 60 frames per second, this is a speed of 840 units per second.
    constexpr double MAX_STEP = 14;  // units in one frame
    // Goes through each ordered pair, because the way from one pose to another may differ from the
    // way back. Pairs of equal poses check the movement within a pose.
    for (size_t from = 0; from < FIP_POSES.size(); from++)
        for (size_t to = 0; to < FIP_POSES.size(); to++) {
            FipFigure fip;
            animate(fip, {.pose = FipPose(from)}, 20);
            // Taken before the new pose is set, so a jump in the very first frame of the
            // transition counts as well.
            Vec2 previous_head = fip.head();
            double longest_step = 0;
            // 40 frames are two thirds of a second. The longest step is kept, so one bad frame is
            // enough to fail.
            for (int i = 0; i < 40; i++) {
                fip.update({.pose = FipPose(to)}, FRAME);
                longest_step = std::max(longest_step, distance(fip.head(), previous_head));
                previous_head = fip.head();
            }
            EXPECT_LT(longest_step, MAX_STEP) << FIP_POSES[from] << " to " << FIP_POSES[to];
        }
}

TEST_F(FipFigureTest, TheFirstFrameShowsThePoseWithoutATransition) {
    // A Fip that started out facing one fixed side and then turned would look right in only one of
    // these two directions.
    for (const int dir : {-1, 1}) {
        const FipOptions options{.pose = FipPose::stand, .dir = dir};
        FipFigure at_once = new_fip(options), after_a_frame;
        after_a_frame.update(options, FRAME);
        // The second Fip is one frame older, so its small movements may differ a little. A
        // transition that had just begun would change far more of the picture.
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
            // The box reaches from -50 to 50 in x and from -100 to 0 in y.
            const Rect box{-50, -100, 100, 100};
            const Rect bounds = painted(picture([&](Ctx& c) { draw_fip_thumbnail(c, look, box); }));
            // A part that is cut off ends right at the upper edge, at y = -100. Free space of more
            // than one unit below that edge shows that the ears and the accessory fit in.
            EXPECT_GT(bounds.y, box.y + 1) << "something is cut off: ears " << ears << ", accessory " << accessory;
            EXPECT_NEAR(bounds.bottom(), box.bottom(), 1) << "the chest doesn't reach the lower edge";
            EXPECT_GT(bounds.x, box.x - 1) << "the tail sticks out of the box";
        }
}

TEST_F(FipFigureTest, AHatStaysWholeWhileTheEarsMove) {
    FipOptions options{.pose = FipPose::sit, .shadow = false};
    options.look.accessory = Accessory::party_hat;
    FipFigure fip = new_fip(options);
    // Measures from the head and not from the ground, so that movements of the whole head cancel
    // out. The top of the hat has to be the highest painted point. With the head at -40 and the
    // top at -75, the result is 35.
    const auto hat_height_above_head = [&] {
        const double top_of_hat = painted(image_of(fip)).y;
        return fip.head().y - top_of_hat;
    };
    const double height_at_rest = hat_height_above_head();
    options.ears = FipEars::flat;
    // Checks each frame of a quarter of a second, because the hat has to stay whole at the angles
    // between the two ear positions, too.
    for (int frame = 0; frame < 15; frame++) {
        fip.update(options, FRAME);
        EXPECT_NEAR(hat_height_above_head(), height_at_rest, 2) << frame;
    }
}

TEST_F(FipFigureTest, NeverLooksFlatWhileItTurnsAround) {
    using enum FipPose;
    constexpr double MIN_WIDTH = 30;
    for (const FipPose pose : {stand, sit, loaf, crouch, lie, walk}) {
        FipFigure fip = new_fip({.pose = pose, .shadow = false});
        const FipOptions facing_left{.pose = pose, .dir = -1, .shadow = false};
        // If the turn merely squeezed the picture and mirrored it, the Fip would be almost a line
        // halfway through. The width is therefore checked in each of the 16 frames, about 0.27
        // seconds.
        for (int frame = 0; frame < 16; frame++) {
            fip.update(facing_left, FRAME);
            EXPECT_GT(painted(image_of(fip)).w, MIN_WIDTH) << name(pose) << " " << frame;
        }
        // The head has to be where it is in a Fip that faced left from the start. Otherwise, the
        // loop could have missed the narrowest moment of a slow turn.
        EXPECT_NEAR(fip.head().x, new_fip(facing_left).head().x, 0.5) << "the turn isn't over: " << name(pose);
    }
}

// While a paw is on the floor, it must move backward relative to the Fip's body, exactly as fast as the body moves
// forward. Otherwise, the paw would slide over the floor.
TEST(FipStep, PawsOnTheFloorDontSlide) {
    constexpr double REACH = 20, HEIGHT = 5;  // units
    for (const double floor_share : {0.3, 0.5, 0.65}) {
        const Footfall footfall = {.reach = REACH, .floor_share = floor_share};
        // The paw moves back by REACH while it is on the floor, and the body has to move forward
        // by the same distance in that time. With a floor_share of 0.5, a stride is 40 units long,
        // and the body covers 20 of them while the paw is down.
        const double stride_length = REACH / floor_share;
        const double start_x = step_at(0, footfall, HEIGHT).x;
        for (double progress = 0; progress < floor_share; progress += 0.01) {
            const Step step = step_at(progress, footfall, HEIGHT);
            const double body_x = progress * stride_length;
            // The sum is the paw's place on the floor, which must not change. With a floor_share
            // of 0.5 and a progress of 0.25, the body has moved 10 units, so step.x has to be 10
            // less than at the start.
            EXPECT_NEAR(body_x + step.x, start_x, 1e-9);
            EXPECT_EQ(step.lift, 0);
        }
        // The paw is in the air from floor_share to 1. With a floor_share of 0.5, the middle of
        // the swing is at 0.75.
        const double middle_of_swing = (floor_share + 1) / 2, end_of_stride = 1 - 1e-9;
        EXPECT_GT(step_at(middle_of_swing, footfall, HEIGHT).lift, 4);
        EXPECT_NEAR(step_at(end_of_stride, footfall, HEIGHT).x, start_x, 1e-3)
            << "the paw doesn't come down where the next stride begins";
    }
}

TEST(FipFace, BothEarsTwitchWithinASecond) {
    const Stance stance;
    const FipFace::Body body = {.stance = stance, .is_seated = true};
    FipFace face;
    face.begin({}, body);
    // About 11 degrees.
    constexpr double CLEARLY_VISIBLE = 0.2;    // radians
    constexpr int ALMOST_A_SECOND = 48;        // frames
    double near_ear_max = 0, far_ear_max = 0;  // the largest angles so far
    for (int frame = 0; frame < ALMOST_A_SECOND; frame++) {
        face.step({.ears = FipEars::twitch}, body, FRAME);
        // An ear can turn either way, so the size of the angle counts. Each ear has its own
        // maximum, as they needn't twitch in the same frame.
        near_ear_max = std::max(near_ear_max, std::abs(face.near_ear_angle()));
        far_ear_max = std::max(far_ear_max, std::abs(face.far_ear_angle()));
    }
    EXPECT_GT(near_ear_max, CLEARLY_VISIBLE);
    EXPECT_GT(far_ear_max, CLEARLY_VISIBLE);
}

TEST_F(FipFigureTest, ANewLookReplacesTheOldOneAtOnce) {
    constexpr int GINGER = 2;
    const FipOptions grey{.pose = FipPose::sit, .shadow = false};  // the usual colour
    FipOptions ginger = grey;
    ginger.look.base_colour = GINGER;
    ginger.look.pattern = Pattern::solid;
    FipFigure fip = new_fip(grey), ginger_fip = new_fip(ginger);
    const Image grey_picture = image_of(fip);
    // A step of 0 seconds leaves no time for fading from one look to the other.
    fip.update(ginger, 0);
    // Makes sure that the two looks can be told apart at all. Without it, the next check would
    // also pass if the look had no effect.
    EXPECT_GT(difference(image_of(fip), grey_picture), 0.01);
    EXPECT_LT(difference(image_of(fip), image_of(ginger_fip)), 0.01);
}

TEST_F(FipFigureTest, ASquashSpringsBackAtAnyFrameRate) {
    // The steps range from 250 frames per second down to 2.5. Long steps matter most, because a
    // spring that is computed in steps that are too long can swing further and further instead of
    // settling.
    for (const double dt : {0.004, FRAME, 0.1, 0.4}) {
        const FipOptions options{.pose = FipPose::front, .shadow = false};
        FipFigure fip = new_fip(options);
        const auto height = [&] { return painted(image_of(fip)).h; };
        const double usual_height = height();
        fip.squash(0.6);
        // Makes the squash visible without giving it time to spring back.
        fip.update(options, 0);
        EXPECT_LT(height(), 0.9 * usual_height);
        constexpr double SECONDS_TO_SPRING_BACK = 1.2;
        // Takes about 300 steps at 0.004 seconds, but only 3 at 0.4 seconds.
        for (double t = 0; t < SECONDS_TO_SPRING_BACK; t += dt) fip.update(options, dt);
        EXPECT_NEAR(height(), usual_height, 3) << dt;
    }
}

TEST_F(FipFigureTest, TurnsItsFaceTowardAPoint) {
    constexpr double HEAD_Y = -40;  // about the height of the head
    FipFigure fip;
    FipOptions options{.pose = FipPose::sit, .shadow = false};
    options.look.collar = NO_COLLAR;  // it would be as pink as the nose
    // Returns where the nose is when the Fip has turned its face toward a point.
    const auto nose_toward = [&](Vec2 point) {
        // The same Fip is used for all points, so each turn begins where the last one ended. One
        // second is enough time for it to finish.
        fip.look_at(point);
        animate(fip, options, 60);
        // If no pixel has the colour of the nose, the nose counts as being at the origin.
        return middle_of(image_of(fip), NOSES[0].colour, 20).value_or(Vec2{});
    };
    const Vec2 ahead = nose_toward({80, HEAD_Y});
    EXPECT_LT(nose_toward({-80, HEAD_Y}).x, ahead.x - 2) << "the Fip doesn't look over its shoulder";
    // The points differ only in height: one is 40 units below HEAD_Y, the other 80 units above it.
    const Vec2 toward_floor = nose_toward({80, 0}), toward_sky = nose_toward({80, -120});
    EXPECT_GT(toward_floor.y, toward_sky.y + 1);
}

// Draws the Fip with invalid numbers, and in poses that don't exist. Soon after it gets valid options again, it has to
// look like a new Fip.
TEST_F(FipFigureTest, RecoversFromInvalidOptions) {
    // 1e300 is a finite number, but its square overflows to infinity.
    const double invalid_numbers[] = {NAN, INFINITY, -INFINITY, 1e300, -7, 0};
    constexpr int VALID_POSES = int(FIP_POSES.size()), INVALID_POSES = 3;
    const FipOptions sitting{.pose = FipPose::sit};
    for (int i = 0; i < VALID_POSES + INVALID_POSES; i++) {
        const FipPose pose = FipPose(i);
        // One Fip gets all the invalid numbers in turn, so whatever one of them leaves behind
        // meets the next. NAN is the most stubborn, since nearly all arithmetic with it gives NAN
        // again.
        FipFigure fip;
        for (const double v : invalid_numbers) {
            fip.update({.x = v, .pose = pose, .turn = v, .walk_phase = v, .pose_progress = v, .squash = v, .height = v,
                        .tilt = v, .mouth = v, .gaze = v, .wiggle = v, .swipe_progress = v},
                       FRAME);
            fip.look_at(Vec2{v, v});
            // Now the options are valid and the time step isn't, so each of the two is tested
            // without the other.
            fip.update({.pose = pose}, v);
            image_of(fip);
        }
        // The point isn't part of the options, so valid options alone wouldn't replace it.
        fip.look_at({});
        animate(fip, sitting, 90);
        FipFigure expected = new_fip(sitting);
        // Comparisons with NAN are false, so a head whose position is still NAN fails here, too.
        ASSERT_LT(distance(fip.head(), expected.head()), 3) << "after pose " << i;
        constexpr double MAX_DIFFERENCE = 0.08;  // the tails and the eyes of the two Fips move differently
        ASSERT_LT(difference(image_of(fip), image_of(expected)), MAX_DIFFERENCE) << "after pose " << i;
    }
}

}  // namespace
}  // namespace tuft
