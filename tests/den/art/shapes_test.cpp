// Tests of how things react to the Fip and to the time of day.
#include <gtest/gtest.h>

#include "art/sky.h"
#include "den/art/shapes.h"

namespace tuft::den {

TEST(ThingShapes, DarknessGrowsAsTheLightFades) {
    for (const auto& [light, dark] : {std::pair{1.0, 0.0}, {0.8, 0.0}, {0.475, 0.5}, {0.15, 1.0}, {0.0, 1.0}})
        EXPECT_NEAR(darkness({.light = light}), dark, 1e-9) << light;
}

TEST(ThingShapes, DentsAndLeaningToysAreLimited) {
    const Save save;
    const SceneContext context{.save = save};
    DrawState state{.context = context};
    EXPECT_EQ(dent(state), 0);
    EXPECT_EQ(rocking_angle(state), 0);
    state.motion.dent = 0.3;
    EXPECT_DOUBLE_EQ(dent(state), 0.3);
    state.in_use = true;
    EXPECT_DOUBLE_EQ(dent(state), 0.75);
    state.motion.dent = 0.8;
    EXPECT_DOUBLE_EQ(dent(state), 1);
    for (const double side : {-1.0, 1.0}) {
        state.motion.sway = 3 * side;
        EXPECT_DOUBLE_EQ(rocking_angle(state), 0.6 * side);
    }
}

}  // namespace tuft::den
