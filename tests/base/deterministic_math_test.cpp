#include "base/deterministic_math.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <limits>

namespace tuft {
namespace {

constexpr double INF = std::numeric_limits<double>::infinity();

// Expects equality to the last bit. Games with a seed rely on these results, so they have to be the same on every
// machine.
void expect_same_bits(double actual, double expected, const char* call) {
    EXPECT_EQ(std::bit_cast<uint64_t>(actual), std::bit_cast<uint64_t>(expected)) << call << " returns " << actual;
}
#define EXPECT_BITS(call, expected) expect_same_bits(deterministic::call, expected, #call)

TEST(DeterministicMath, ReturnsTheSameBitsEverywhere) {
    EXPECT_BITS(exp(0), 1.0);
    EXPECT_BITS(exp(1), 2.718281828459045);
    EXPECT_BITS(exp(0.27), 1.3099644507332475);
    EXPECT_BITS(exp(0.32), 1.377127764335957);
    EXPECT_BITS(exp(1e-30), 1.0);
    EXPECT_BITS(exp(710), INF);
    EXPECT_BITS(exp(-800), 0.0);
    EXPECT_BITS(sin(0.117), 0.11673324714446585);
    EXPECT_BITS(sin(0.369), 0.3606829239670429);
    EXPECT_BITS(cos(0.1), 0.9950041652780257);
    EXPECT_BITS(atan(0.23), 0.2260683879938839);
    EXPECT_BITS(atan(0.58), 0.5255837935516101);
    EXPECT_BITS(acos(1), 0.0);
    EXPECT_BITS(acos(-1), 3.141592653589793);
    EXPECT_TRUE(std::isnan(deterministic::acos(1.5)));
    EXPECT_NEAR(deterministic::exp(-709), 1.2e-308, 1e-309);
}

TEST(DeterministicMath, Atan2KnowsAllQuadrants) {
    EXPECT_BITS(atan2(0, -1), M_PI);
    EXPECT_BITS(atan2(-0.0, -1), -M_PI);
    EXPECT_BITS(atan2(-0.0, 3), -0.0);
    EXPECT_BITS(atan2(1, 0), M_PI / 2);
    EXPECT_BITS(atan2(-1, -0.0), -M_PI / 2);
    EXPECT_BITS(atan2(1e300, -1), M_PI / 2);
    EXPECT_BITS(atan2(-1e300, 1), -M_PI / 2);
    EXPECT_BITS(atan2(1, -INF), M_PI);
    EXPECT_TRUE(std::isnan(deterministic::atan2(NAN, 1)));
}

TEST(DeterministicMath, HypotHandlesExtremeValues) {
    EXPECT_BITS(hypot(3, -4), 5.0);
    EXPECT_BITS(hypot(0, 0), 0.0);
    EXPECT_BITS(hypot(INF, NAN), INF);
    EXPECT_TRUE(std::isnan(deterministic::hypot(1, NAN)));
    EXPECT_NEAR(deterministic::hypot(1e300, 1e300) / 1e300, std::sqrt(2), 1e-15);
    EXPECT_BITS(hypot(std::span<const double>()), 0.0);
}

// Tests numbers of all sizes, and especially multiples of π/2, where reducing the angle loses the most digits.
TEST(DeterministicMath, IsExactExceptForTheLastDigit) {
    // Returns whether a result is the double nearest to the exact one, or a neighbour of that.
    const auto is_close = [](double actual, long double exact) {
        const double nearest = double(exact);
        return actual == nearest || actual == std::nextafter(nearest, INF) || actual == std::nextafter(nearest, -INF);
    };
    for (int i = 1; i < 20000; i++) {
        const double sign = i % 2 ? 1 : -1;
        const double any_size = sign * std::exp2(i * 0.0037 - 54);  // from 2⁻⁵⁴ to 2²⁰
        const double right_angles = i * (M_PI / 2);
        const double unit = i / 10000.0 - 1;  // from -1 to 1
        for (double x : {any_size, right_angles, std::nextafter(right_angles, 0), right_angles + 1e-5}) {
            ASSERT_TRUE(is_close(deterministic::sin(x), sinl(x))) << "sin " << x;
            ASSERT_TRUE(is_close(deterministic::cos(x), cosl(x))) << "cos " << x;
            ASSERT_TRUE(is_close(deterministic::atan(x), atanl(x))) << "atan " << x;
        }
        ASSERT_TRUE(is_close(deterministic::exp(unit * 700), expl(unit * 700))) << "exp " << unit * 700;
        ASSERT_TRUE(is_close(deterministic::acos(unit), acosl(unit))) << "acos " << unit;
    }
}

}  // namespace
}  // namespace tuft
