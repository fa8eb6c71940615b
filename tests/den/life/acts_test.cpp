/*
 * Checks the durations of the plans for acts, and how many ways and steps there are in total.
 * find_act() turns a row's text into an act, variants() lists its ways, and make_plan() builds the
 * plan of the way with the given name.
 */
#include <gtest/gtest.h>

#include "den/life/acts/plan.h"

namespace tuft::den {
namespace {

const Random HALF = [] { return 0.5; };

// How long each way to do something takes when chance always says "half".
TEST(Acts, EachTakesItsTime) {
    // The times of a row are in the order of variants(), so reordering an act's ways means
    // reordering its times.
    const struct {
        std::string_view act;
        std::vector<double> secs;
    } ROWS[] = {
        {"feather", {4.55, 3.95, 5.27}}, {"ribbon", {3.37, 3.75}},   {"ball", {4.095, 3.52, 3.0}}, {"box", {7.105, 4.78}}, {"bed", {8.97, 5.52}},
        {"tree", {5.69, 4.17, 4.38}},    {"window", {5.61, 4.3}},    {"scratch", {3.25, 2.75}},    {"eat", {3.6}},         {"drink", {3.0, 3.7}},
        {"rug", {3.2, 2.75, 2.3}},       {"catnip", {3.4}},          {"plant", {2.2, 2.2}},        {"tv", {3.0, 3.2}},     {"sit", {2}},
        {"self_tap", {2.48, 1.89, 1.6, 1.5, 2.2, 1.94}},             {"self_sprawl", {5.15}},
    };
    for (const auto& row : ROWS) {
        const Act act = find_act(row.act).value();
        ASSERT_EQ(variants(act).size(), row.secs.size()) << row.act;
        for (size_t i = 0; i < row.secs.size(); i++) {
            const std::string_view name = variants(act)[i].name;
            EXPECT_NEAR(make_plan(act, HALF, 0, {}, name).total, row.secs[i], 1e-9) << row.act << " " << name;
        }
    }

    size_t ways = 0, steps = 0;
    for (size_t i = 0; i < ACT_COUNT; i++)
        for (const Variant& variant : variants(Act(i))) ways++, steps += variant.steps.size();
    // The rows above cover 38 ways. The other 14 are only counted here, without a check of their
    // times.
    EXPECT_EQ(ways, 52u);
    EXPECT_EQ(steps, 229u);
}

}  // namespace
}  // namespace tuft::den
