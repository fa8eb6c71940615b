#include "den/life/world.h"

#include <gtest/gtest.h>

namespace tuft::den {
namespace {

constexpr double FRAME = 1 / 60.0;

struct Den {
    Save save = new_save(1707134400000, 7);
    DenWorld world{save, Mulberry32{7}};

    // Lives on until `done`, and answers how long that took.
    double until(const auto& done, double most = 60) {
        double t = 0;
        for (; t < most && !done(); t += FRAME) world.step(FRAME);
        return t;
    }
    bool resting() const { return world.fip.resting(); }
};

TEST(DenWorld, TheFipWalksAroundWhatStandsThere) {
    Den den;
    ASSERT_TRUE(den.world.go_to({7, 4}));
    const auto way = den.world.fip.way.size();
    EXPECT_NEAR(den.until([&] { return den.resting(); }), double(way) / DEN_SPEED, 0.2);
    EXPECT_EQ(den.world.fip.cell, (Cell{7, 4}));
    EXPECT_EQ(den.save.den.fip, (DenCell{0, 7, 4}));
    EXPECT_TRUE(den.world.news().changed);

    ASSERT_TRUE(den.world.go_to({0, 3})) << "where the bowl stands";
    den.until([&] { return den.resting(); });
    EXPECT_FALSE(den.world.map.blocked(den.world.fip.cell));
}

}  // namespace
}  // namespace tuft::den
