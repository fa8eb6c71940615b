// The human, by what changes its picture and what doesn't.
#include "figures/human.h"

#include "figures/internal/human_shapes.h"
#include "support/drawn.h"

namespace tuft {
namespace {

class HumanTest : public FigureTest {
protected:
    Image human(HumanOptions o) {
        return picture([&](Ctx& c) {
            c.scale(0.6);
            draw_seated_human(c, o);
        });
    }
};

TEST_F(HumanTest, ItsLookMovesItsEyesUnlessItIsBusy) {
    using enum HumanMood;
    EXPECT_GT(difference(human({.gaze = -1}), human({.gaze = 1})), 0.0005);
    EXPECT_EQ(difference(human({.gaze = 0.5}), human({.gaze = 0.505})), 0);
    EXPECT_EQ(difference(human({.mood = busy, .gaze = -1}), human({.mood = busy, .gaze = 1})), 0);
    EXPECT_EQ(difference(human({.gaze = NAN}), human({.gaze = 0})), 0);
}

TEST_F(HumanTest, TheWandIsHeldInAnyStateAndOnlyWhereItIsGiven) {
    const Colour toy = "#5FB3D9";
    HumanLook m;  // purple jumper
    for (const HumanMood mood : {HumanMood::relaxed, HumanMood::coaxing, HumanMood::bliss}) {
        EXPECT_FALSE(middle_of(human({.look = m, .mood = mood}), toy));
        const auto at = middle_of(human({.look = m, .x = 10, .mood = mood, .wand_string_end = Vec2{-90, -70}}), toy);
        ASSERT_TRUE(at);
        EXPECT_NEAR(at->x, -90 * 0.6, 3);
        EXPECT_NEAR(at->y, (-70 + 9) * 0.6, 3);
    }
}

TEST_F(HumanTest, EveryChoiceOfItsLookCanBeSeen) {
    const Image plain = human({});
    for (const char* key : {"hstyle", "hface", "hglasses", "hair", "top", "skin"})
        for (int i = 0; i < choice_count(key); i++) {
            HumanLook m;
            ASSERT_TRUE(set_look_choice(m, key, i));
            EXPECT_EQ(difference(human({.look = m}), plain) > 0.0005, m != HumanLook()) << key << " " << i;
        }
}

TEST(Human, HairHasTheChosenColourUnlessNobodyWouldSeeItOnTheSkin) {
    for (int hair = 0; hair < int(HAIRS.size()); hair++)
        for (int skin = 0; skin < int(SKINS.size()); skin++) {
            HumanLook m;
            m.hair_colour.set(hair), m.skin.set(skin);
            const Colour painted = human::hair_colour(m);
            const bool brown_on_darkest = hair == 0 && skin == 4;
            EXPECT_EQ(painted == HAIRS[m.hair_colour], !brown_on_darkest) << hair << " on " << skin;
            if (is_dark(SKINS[m.skin])) {
                EXPECT_GT(std::abs(luminance(painted) - luminance(SKINS[m.skin])), 0.05) << hair << " on " << skin;
            }
        }
}

// The same context draws one mood after the other: recorded layers must not mix them up.
TEST_F(HumanTest, StatesDontLeaveTracesInEachOther) {
    using enum HumanMood;
    for (const HumanMood first : {busy, scolding, bliss, wide_eyed, suspicious, coaxing})
        for (const HumanMood then : {relaxed, scolding, busy}) {
            const auto paint = [&](HumanMood mood) { return [=](Ctx& c) { c.scale(0.6); draw_seated_human(c, {.t = 0.9, .mood = mood}); }; };
            Ctx used, fresh;
            picture(used, paint(first));
            EXPECT_EQ(difference(picture(used, paint(then)), picture(fresh, paint(then))), 0);
        }
}

}  // namespace
}  // namespace tuft
