// Tests of draw_fip: where the parts of the Fip are, and what its options change.
#include "figures/fip.h"

#include "art/shading.h"
#include "platform/draw_list.h"
#include "support/drawn.h"

namespace tuft {
namespace {

// draw_fip gets the whole state of the Fip in its options, including the progress of a turn or a
// stride. These tests can therefore draw any moment directly, without playing the frames before
// it.
class FipTest : public FigureTest {
protected:
    static constexpr double PAWS_BOTTOM = 2.5;  // y of the lower edge of paws on the ground, in units

    // Returns a picture of the Fip.
    Image fip(const FipOptions& options) {
        return picture([&](Ctx& c) { draw_fip(c, options); });
    }
    static std::string name(FipPose pose) { return std::string(FIP_POSES[size_t(pose)]); }
    // Returns all poses that have a drawing of their own in draw_fip, except for the sleeping one.
    static std::vector<FipPose> awake_poses() {
        std::vector<FipPose> poses;
        // Relies on the order of the enum: stand has to be the last pose with its own drawing. A
        // pose that is added after it would be left out of the tests that use this list.
        for (int i = 0; i <= int(FipPose::stand); i++) poses.push_back(FipPose(i));
        return poses;
    }
};

TEST_F(FipTest, EachEyeKeepsItsColourWhileTheFipTurns) {
    constexpr int GREEN = 0, BLUE = 2;
    FipLook look;
    look.left_eye = GREEN;
    look.right_eye = BLUE;
    for (const FipPose pose : {FipPose::sit, FipPose::front, FipPose::walk})
        for (const double turn : {0.0, 0.4, 0.6, 1.0}) {
            const Image image = fip({.look = look, .pose = pose, .turn = turn});
            const auto green_eye = middle_of(image, EYES[GREEN].colour, 20);
            const auto blue_eye = middle_of(image, EYES[BLUE].colour, 20);
            // Has to stop the test on failure, because the next line reads both positions.
            ASSERT_TRUE(green_eye && blue_eye) << name(pose) << " " << turn;
            // Mirroring the picture would swap the colours of the eyes. The green one has to stay
            // on the left of the picture on both sides of the turn.
            EXPECT_GT(blue_eye->x - green_eye->x, 5) << name(pose) << " " << turn;
        }
}

TEST_F(FipTest, OnlyTheDarkestCoatHasLightWhiskers) {
    // Vertices hold their colours packed and premultiplied, so the expected colour has to be
    // converted the same way to be found by an exact comparison.
    const uint32_t whisker_colour = pack_premultiplied(PALETTE.cream.with_alpha(0.7f));
    const auto is_light_whisker = [&](const Vertex& vertex) { return vertex.colour == whisker_colour; };
    for (int i = 0; i < int(COAT_COLOURS.size()); i++) {
        FipLook look;
        look.pattern = Pattern::solid;
        look.base_colour.set(i);
        c.begin(2);
        // The test looks at the vertices of this one drawing, so the parts have to be made anew
        // for each coat.
        c.cache_enabled = false;
        draw_fip(c, {.look = look, .pose = FipPose::sit});
        c.end();
        const bool has_light_whiskers = std::ranges::any_of(c.commands().vertices, is_light_whisker);
        // Works in both directions: the whiskers have to be light on this coat, and must not be
        // light on any other.
        EXPECT_EQ(has_light_whiskers, COAT_COLOURS[i].name == "Midnight") << COAT_COLOURS[i].name;
    }
}

TEST_F(FipTest, AfterAFullTurnTheFipFacesTheOtherWay) {
    for (const FipPose pose : awake_poses()) {
        const Image facing_right = fip({.pose = pose, .dir = 1}), facing_left = fip({.pose = pose, .dir = -1});
        const Image turned = fip({.pose = pose, .dir = 1, .turn = 1});
        // The pictures have to be exactly equal. When a turn ends, turn goes back to 0 and dir
        // changes its sign, and any difference would be visible as a jerk at that moment.
        EXPECT_EQ(difference(turned, facing_left), 0) << name(pose);
        // A pose that looked the same from both sides would pass the check above even if turn did
        // nothing.
        EXPECT_GT(difference(turned, facing_right), 0.001) << name(pose);
    }
}

TEST_F(FipTest, TheFipStandsOnItsGroundPointInEveryPoseAndBuild) {
    using enum FipPose;
    for (const FipPose pose : {stand, walk, sit, front, crouch, lie, loaf, rear, stretch})
        for (const Build build : {Build::slim, Build::chunky})
            for (const double progress : {0.0, 1.0}) {
                FipLook look;
                look.build = build;
                look.collar = NO_COLLAR;
                // Progress 0 and 1 are the two ends of a pose's own movement. The shadow is left
                // out because it would count as painted.
                const Rect bounds = painted(
                    fip({.look = look, .pose = pose, .walk_phase = 0.1, .pose_progress = progress, .shadow = false}));
                EXPECT_NEAR(bounds.bottom(), PAWS_BOTTOM, 3.5) << name(pose);
                const bool is_above_ground_point = bounds.x < 0 && bounds.right() > 0;
                EXPECT_TRUE(is_above_ground_point) << name(pose);
            }
}

TEST_F(FipTest, FurHangsNoLowerThanThePaws) {
    for (const FipPose pose : {FipPose::stand, FipPose::sit, FipPose::front, FipPose::groom}) {
        FipLook sleek, fluffy;
        fluffy.fluff = 1;
        const auto bottom = [&](const FipLook& look) {
            return painted(fip({.look = look, .pose = pose, .shadow = false})).bottom();
        };
        // y grows downward, so a lower edge that is less or equal is no lower. Both pictures
        // usually end at the paws, which makes equality fine, but fur below the paws would make
        // the fluffy one end further down.
        EXPECT_LE(bottom(fluffy), bottom(sleek)) << name(pose);
    }
}

TEST_F(FipTest, PawsStayOnTheGroundThroughAStride) {
    constexpr double STRIDE = TAU / 10;  // by how much walk_phase grows in a whole stride
    // A stride is about 0.63 long, so this draws 16 moments of it.
    for (double phase = 0; phase < STRIDE; phase += 0.04) {
        const Rect bounds = painted(fip({.pose = FipPose::walk, .walk_phase = phase, .shadow = false}));
        // Allows 1.4 to 3.4 units, much less than the tests of standing poses do. At least one paw
        // has to be down at each moment, and none may sink into the ground.
        EXPECT_NEAR(bounds.bottom(), PAWS_BOTTOM - 0.1, 1) << phase;
    }
}

TEST_F(FipTest, TheShadowCanBeLeftOut) {
    using enum FipPose;
    for (const FipPose pose : awake_poses()) {
        // The two pictures differ only in the option, so the difference between them is the shadow
        // itself.
        const double shadow_size = difference(fip({.pose = pose}), fip({.pose = pose, .shadow = false}));
        // A new pose that is drawn without a shadow has to be added here.
        const bool has_no_shadow = pose == air || pose == box || pose == pounce || pose == climb || pose == peek;
        if (has_no_shadow) EXPECT_EQ(shadow_size, 0) << name(pose);
        else EXPECT_GT(shadow_size, 0.0005) << name(pose);
        EXPECT_LT(shadow_size, 0.02) << name(pose) << ": something else is missing, too";
    }
}

TEST_F(FipTest, SquashKeepsTheFeetInPlace) {
    const auto squashed_fip = [&](double squash) {
        return fip({.pose = FipPose::front, .squash = squash, .shadow = false});
    };
    // 1 is the flattest the Fip can get, and -1 the tallest.
    const Rect usual = painted(squashed_fip(0)), flat = painted(squashed_fip(1)), tall = painted(squashed_fip(-1));
    constexpr double MAX_CHANGE = 0.25;  // of the width and of the height
    // A squash of 1 makes the Fip 1.25 times as wide and 0.75 times as high. It gets wider as it
    // gets lower, which keeps its bulk about the same.
    EXPECT_NEAR(flat.w / usual.w, 1 + MAX_CHANGE, 0.03);
    EXPECT_NEAR(flat.h / usual.h, 1 - MAX_CHANGE, 0.03);
    EXPECT_NEAR(tall.h / usual.h, 1 + MAX_CHANGE, 0.03);
    // The scaling has to start from the ground. If it started from the middle of the body, the
    // feet would leave the floor or sink into it.
    EXPECT_NEAR(flat.bottom(), usual.bottom(), 1);
    EXPECT_EQ(difference(squashed_fip(7), squashed_fip(1)), 0) << "values above 1 have to count as 1";
}

// If an eye stuck out of the face, it would change the head's outline.
TEST_F(FipTest, EyesStayInTheFaceWhereverTheFipLooks) {
    constexpr double EYES_TOP = -46, EYES_BOTTOM = -36;  // in units; there are no whiskers at this height
    // A picture has two pixels per unit, and y is measured from the ground point. The 10 units
    // between EYES_TOP and EYES_BOTTOM are therefore 20 rows.
    const auto pixel_row = [](double y) { return int((GROUND.y + y) * 2); };
    // Returns the x of the head's right edge for each row of pixels at the height of the eyes.
    const auto head_outline = [&](const FipOptions& options) {
        const Image image = fip(options);
        std::vector<int> outline;
        for (int y = pixel_row(EYES_TOP); y < pixel_row(EYES_BOTTOM); y++) {
            int x = SIZE - 1;
            // The fourth value of a pixel is its opacity. The limit is about half, so that the
            // faint pixels of a smooth edge don't count as part of the head.
            const auto is_transparent = [&] { return image.at(x, y)[3] < 128; };
            while (x > 0 && is_transparent()) x--;
            outline.push_back(x);
        }
        return outline;
    };
    for (const FipPose pose : {FipPose::sit, FipPose::front}) {
        // Closed eyes serve as the measure for the outline. The open ones have to give the same x
        // in every row, even with the gaze at either end of its range.
        const std::vector<int> outline_with_closed_eyes = head_outline({.pose = pose, .eyes = FipEyes::closed});
        for (const FipEyes eyes : {FipEyes::open, FipEyes::wide, FipEyes::focus})
            for (const double gaze : {-1.0, 0.0, 1.0})
                EXPECT_EQ(head_outline({.pose = pose, .eyes = eyes, .gaze = gaze}), outline_with_closed_eyes)
                    << name(pose) << " " << gaze;
    }
}

// A game may pass invalid numbers, for example after a division by zero.
TEST_F(FipTest, InvalidOptionsStillDrawAFip) {
    const double invalid_numbers[] = {NAN, INFINITY, -INFINITY, 1e300, -7, 0};
    FipLook fluffy;
    fluffy.fluff = 1;
    constexpr int VALID_POSES = int(FIP_POSES.size()), INVALID_POSES = 3;
    // The last three numbers are beyond the end of FIP_POSES, so draw_fip has to cope with a pose
    // it doesn't know.
    for (int i = 0; i < VALID_POSES + INVALID_POSES; i++)
        for (const double v : invalid_numbers) {
            FipOptions options{.look = fluffy, .pose = FipPose(i), .turn = v, .t = v, .walk_phase = v,
                               .pose_progress = v, .squash = v, .gaze = v, .wiggle = v, .swipe_progress = v};
            c.begin(2);
            draw_fip(c, options);
            c.end();
            // Checks only that something is drawn, since there is no right picture for such
            // options.
            EXPECT_FALSE(c.commands().empty());
        }
}

TEST_F(FipTest, CachedPartsLookLikeNewOnes) {
    // Draws the same frame without a cache, to have something to compare with.
    Ctx uncached;
    uncached.cache_enabled = false;
    // Returns the options for a frame of an animation in which as much as possible changes.
    const auto options_at = [](int frame, const FipLook& look, FipPose pose) {
        const double t = frame / 60.0;
        // The direction changes every 10 frames, so a part that was cached for one side soon has
        // to be drawn for the other. The last frame, 89, faces right, as 89 % 20 is 9.
        const bool faces_right = frame % 20 < 10;
        return FipOptions{.look = look, .pose = pose, .dir = faces_right ? 1 : -1, .t = t, .walk_phase = 0.7 * t,
                          .pose_progress = std::fmod(0.9 * t, 1.0), .squash = 0.6 * std::sin(5 * t), .wiggle = 1};
    };
    constexpr int LAST_FRAME = 89;
    for (const FipPose pose : awake_poses())
        for (const int fluff : {0, 1}) {
            FipLook look;
            look.pattern = Pattern::tabby;
            look.fluff = fluff;
            const auto fill_cache = [&] {
                for (int frame = 0; frame <= LAST_FRAME; frame++) {
                    c.begin(2);
                    draw_fip(c, options_at(frame, look, pose));
                    c.end();
                }
            };
            // Has to run before the comparison. By then, the cache has seen 90 different frames,
            // including the last one, and a part that was stored under too few of its properties
            // would come back with the wrong shape.
            fill_cache();
            const auto draw_last_frame = [&](Ctx& ctx) { draw_fip(ctx, options_at(LAST_FRAME, look, pose)); };
            EXPECT_LT(difference(picture(c, draw_last_frame), picture(uncached, draw_last_frame)), 0.001) << name(pose);
        }
}

TEST_F(FipTest, ACurledFipBreathesAndCanFaceEitherWay) {
    constexpr double SCALE = 1.5;
    // Half a breath, about 0.98 seconds. The two pictures are taken at its ends, where they differ
    // most.
    constexpr double BREATH_SECONDS = PI / 3.2;  // from breathing out to breathing in
    constexpr int HEAD_ON_LEFT = 1, HEAD_ON_RIGHT = -1;
    const auto curled_fip = [&](double t, int dir) {
        return picture([&](Ctx& c) { draw_curled_fip(c, 0, 0, {}, t, dir, SCALE); });
    };
    const Image breathed_out = curled_fip(0, HEAD_ON_LEFT), breathed_in = curled_fip(BREATH_SECONDS, HEAD_ON_LEFT);
    EXPECT_GT(difference(breathed_out, breathed_in), 0.0005);
    // The head is the highest part of the curled Fip, so the upper edge shows whether it moves.
    // Only the body may rise and fall.
    EXPECT_EQ(painted(breathed_out).y, painted(breathed_in).y) << "the head has moved";
    // The nose has to be visible in both directions, because its position is read without a check.
    const auto nose_x = [&](int dir) { return middle_of(curled_fip(0, dir), NOSES[0].colour, 20)->x; };
    EXPECT_LT(nose_x(HEAD_ON_LEFT), -10);
    EXPECT_GT(nose_x(HEAD_ON_RIGHT), 10);
}

}  // namespace
}  // namespace tuft
