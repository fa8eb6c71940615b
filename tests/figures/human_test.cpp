// Tests of draw_seated_human: which options change its picture, and which don't.
#include "figures/human.h"

#include "figures/internal/human_shapes.h"
#include "support/drawn.h"

namespace tuft {
namespace {

class HumanTest : public FigureTest {
protected:
    Image human(const HumanOptions& options) {
        return picture([&](Ctx& c) {
            c.scale(0.6);
            draw_seated_human(c, options);
        });
    }
};

TEST_F(HumanTest, GazeMovesTheEyesUnlessTheHumanIsBusy) {
    using enum HumanMood;
    EXPECT_GT(difference(human({.gaze = -1}), human({.gaze = 1})), 0.0005);
    EXPECT_EQ(difference(human({.gaze = 0.5}), human({.gaze = 0.505})), 0);
    EXPECT_EQ(difference(human({.mood = busy, .gaze = -1}), human({.mood = busy, .gaze = 1})), 0);
    EXPECT_EQ(difference(human({.gaze = NAN}), human({.gaze = 0})), 0);
}

TEST_F(HumanTest, HoldsTheWandInAnyMoodIfItsStringHasAnEnd) {
    const Colour toy = "#5FB3D9";  // a colour that only the wand's toys have
    const HumanLook look;
    for (const HumanMood mood : {HumanMood::relaxed, HumanMood::coaxing, HumanMood::bliss}) {
        EXPECT_FALSE(middle_of(human({.look = look, .mood = mood}), toy));
        const auto at = middle_of(human({.look = look, .x = 10, .mood = mood, .wand_string_end = Vec2{-90, -70}}), toy);
        ASSERT_TRUE(at);
        EXPECT_NEAR(at->x, -90 * 0.6, 3);
        EXPECT_NEAR(at->y, (-70 + 9) * 0.6, 3);
    }
}

TEST_F(HumanTest, EveryChoiceOfTheLookChangesThePicture) {
    const Image default_look = human({});
    for (const char* key : {"hstyle", "hface", "hglasses", "hair", "top", "skin"})
        for (int i = 0; i < choice_count(key); i++) {
            HumanLook look;
            ASSERT_TRUE(set_look_choice(look, key, i));
            const bool looks_different = difference(human({.look = look}), default_look) > 0.0005;
            EXPECT_EQ(looks_different, look != HumanLook()) << key << " " << i;
        }
}

TEST(Human, HairHasTheChosenColourUnlessItLooksLikeTheSkin) {
    for (int hair = 0; hair < int(HAIRS.size()); hair++)
        for (int skin = 0; skin < int(SKINS.size()); skin++) {
            HumanLook look;
            look.hair_colour.set(hair);
            look.skin.set(skin);
            const Colour painted = human::hair_colour(look);
            const bool is_brown_on_darkest_skin = hair == 0 && skin == 4;
            EXPECT_EQ(painted == HAIRS[look.hair_colour], !is_brown_on_darkest_skin) << hair << " on " << skin;
            if (is_dark(SKINS[look.skin])) {
                EXPECT_GT(std::abs(luminance(painted) - luminance(SKINS[look.skin])), 0.05) << hair << " on " << skin;
            }
        }
}

// One context draws two moods, one after the other. Cached layers of the first one must not appear in the second.
TEST_F(HumanTest, CachedLayersOfAnotherMoodArentReused) {
    using enum HumanMood;
    const auto painter = [](HumanMood mood) {
        return [=](Ctx& c) {
            c.scale(0.6);
            draw_seated_human(c, {.t = 0.9, .mood = mood});
        };
    };
    for (const HumanMood first : {busy, scolding, bliss, wide_eyed, suspicious, coaxing})
        for (const HumanMood second : {relaxed, scolding, busy}) {
            Ctx used, unused;
            picture(used, painter(first));
            EXPECT_EQ(difference(picture(used, painter(second)), picture(unused, painter(second))), 0);
        }
}

}  // namespace
}  // namespace tuft
