// Tests of draw_seated_human: which options change its picture, and which don't.
#include "figures/human.h"

#include "figures/internal/human_shapes.h"
#include "support/drawn.h"

namespace tuft {
namespace {

class HumanTest : public FigureTest {
protected:
    static constexpr double SCALE = 0.6;       // makes the human small enough for the picture
    static constexpr double VISIBLE = 0.0005;  // lowest difference() that counts as a visible change

    // Returns a picture of the human.
    Image human(const HumanOptions& options) {
        return picture([&](Ctx& c) {
            c.scale(SCALE);
            draw_seated_human(c, options);
        });
    }
};

TEST_F(HumanTest, GazeMovesTheEyesUnlessTheHumanIsBusy) {
    const auto difference_between = [&](HumanMood mood, double gaze, double other_gaze) {
        return difference(human({.mood = mood, .gaze = gaze}), human({.mood = mood, .gaze = other_gaze}));
    };
    EXPECT_GT(difference_between(HumanMood::relaxed, -1, 1), VISIBLE);
    EXPECT_EQ(difference_between(HumanMood::relaxed, 0.5, 0.505), 0) << "such a small change must not be visible";
    EXPECT_EQ(difference_between(HumanMood::relaxed, NAN, 0), 0) << "an invalid gaze has to count as 0";
    EXPECT_EQ(difference_between(HumanMood::busy, -1, 1), 0);
}

TEST_F(HumanTest, HoldsTheWandInAnyMoodIfTheEndOfItsStringIsSet) {
    const Colour toy_colour = "#5FB3D9";  // nothing else in the picture has this colour
    const Vec2 string_end{-90, -70};
    constexpr double TOY_BELOW_STRING = 9;  // units from the string's end to the middle of the toy
    constexpr double HUMAN_X = 10;          // the toy has to be at the string's end, wherever the human sits
    for (const HumanMood mood : {HumanMood::relaxed, HumanMood::coaxing, HumanMood::bliss}) {
        EXPECT_FALSE(shows_colour(human({.mood = mood}), toy_colour));
        const auto toy = middle_of(human({.x = HUMAN_X, .mood = mood, .wand_string_end = string_end}), toy_colour);
        ASSERT_TRUE(toy);
        EXPECT_NEAR(toy->x, string_end.x * SCALE, 3);
        EXPECT_NEAR(toy->y, (string_end.y + TOY_BELOW_STRING) * SCALE, 3);
    }
}

TEST_F(HumanTest, EveryChoiceOfTheLookChangesThePicture) {
    const Image default_look = human({});
    for (const char* key : {"hstyle", "hface", "hglasses", "hair", "top", "skin"})
        for (int i = 0; i < choice_count(key); i++) {
            HumanLook look;
            ASSERT_TRUE(set_look_choice(look, key, i));
            const bool looks_different = difference(human({.look = look}), default_look) > VISIBLE;
            EXPECT_EQ(looks_different, look != HumanLook()) << key << " " << i;
        }
}

TEST(Human, HairHasTheChosenColourUnlessItLooksLikeTheSkin) {
    constexpr int BROWN_HAIR = 0, DARKEST_SKIN = 4;
    for (int hair = 0; hair < int(HAIRS.size()); hair++)
        for (int skin = 0; skin < int(SKINS.size()); skin++) {
            HumanLook look;
            look.hair_colour.set(hair);
            look.skin.set(skin);
            const Colour painted = human::hair_colour(look);
            const bool has_chosen_colour = painted == HAIRS[look.hair_colour];
            const bool looks_like_skin = hair == BROWN_HAIR && skin == DARKEST_SKIN;
            EXPECT_EQ(has_chosen_colour, !looks_like_skin) << hair << " on " << skin;
            if (is_dark(SKINS[look.skin])) {
                EXPECT_GT(std::abs(luminance(painted) - luminance(SKINS[look.skin])), 0.05) << hair << " on " << skin;
            }
        }
}

// A drawing context caches parts of the human's picture. After it has drawn one mood, another mood must still look the
// same as in a new context.
TEST_F(HumanTest, CachedLayersOfAnotherMoodArentReused) {
    using enum HumanMood;
    const auto picture_of = [](HumanMood mood, Ctx& ctx) {
        return picture(ctx, [mood](Ctx& c) {
            c.scale(SCALE);
            draw_seated_human(c, {.t = 0.9, .mood = mood});
        });
    };
    for (const HumanMood first : {busy, scolding, bliss, wide_eyed, suspicious, coaxing})
        for (const HumanMood second : {relaxed, scolding, busy}) {
            Ctx used_context, new_context;
            picture_of(first, used_context);
            EXPECT_EQ(difference(picture_of(second, used_context), picture_of(second, new_context)), 0)
                << "mood " << int(second) << " after " << int(first);
        }
}

}  // namespace
}  // namespace tuft
