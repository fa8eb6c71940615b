// How things answer to the Fip and to the hour.
#include <gtest/gtest.h>

#include "art/sky.h"
#include "den/art/shapes.h"

namespace tuft::den {

TEST(ThingAnswers, LampsComeOutAsItGetsDark) {
    for (const auto& [light, dark] : {std::pair{1.0, 0.0}, {0.8, 0.0}, {0.475, 0.5}, {0.15, 1.0}, {0.0, 1.0}})
        EXPECT_NEAR(darkness({.light = light}), dark, 1e-9) << light;
}

TEST(ThingAnswers, BedsGiveInAndToysLeanOnlySoFar) {
    const Save save;
    const World world{.save = save};
    Show show{.world = world};
    EXPECT_EQ(dent(show), 0);
    EXPECT_EQ(rocking(show), 0);
    show.spring.dn = 0.3;
    EXPECT_DOUBLE_EQ(dent(show), 0.3);
    show.in_use = true;
    EXPECT_DOUBLE_EQ(dent(show), 0.75);
    show.spring.dn = 0.8;
    EXPECT_DOUBLE_EQ(dent(show), 1);
    for (const double side : {-1.0, 1.0}) {
        show.spring.sw = 3 * side;
        EXPECT_DOUBLE_EQ(rocking(show), 0.6 * side);
    }
}

}  // namespace tuft::den
