#include "base/deterministic_math.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <limits>

namespace tuft {
namespace {

constexpr double INF = std::numeric_limits<double>::infinity();

// Equal to the last bit: these results stand for all machines, and seeded games follow from them.
void expect_bits(double got, double expected, const char* what) { EXPECT_EQ(std::bit_cast<uint64_t>(got), std::bit_cast<uint64_t>(expected)) << what << " gives " << got; }
#define BITS(call, expected) expect_bits(deterministic::call, expected, #call)

TEST(DeterministicMath, LastDigits) {
    BITS(exp(0), 1.0);
    BITS(exp(1), 2.718281828459045);
    BITS(exp(0.27), 1.3099644507332475);
    BITS(exp(0.32), 1.377127764335957);
    BITS(exp(1e-30), 1.0);
    BITS(exp(710), INF);
    BITS(exp(-800), 0.0);
    BITS(sin(0.117), 0.11673324714446585);
    BITS(sin(0.369), 0.3606829239670429);
    BITS(cos(0.1), 0.9950041652780257);
    BITS(atan(0.23), 0.2260683879938839);
    BITS(atan(0.58), 0.5255837935516101);
    BITS(acos(1), 0.0);
    BITS(acos(-1), 3.141592653589793);
    EXPECT_TRUE(std::isnan(deterministic::acos(1.5)));
    EXPECT_NEAR(deterministic::exp(-709), 1.2e-308, 1e-309);
}

TEST(DeterministicMath, Quadrants) {
    const double pi = 3.141592653589793;
    BITS(atan2(0, -1), pi);
    BITS(atan2(-0.0, -1), -pi);
    BITS(atan2(-0.0, 3), -0.0);
    BITS(atan2(1, 0), pi / 2);
    BITS(atan2(-1, -0.0), -pi / 2);
    BITS(atan2(1e300, -1), 1.5707963267948966);
    BITS(atan2(-1e300, 1), -1.5707963267948966);
    BITS(atan2(1, -INF), pi);
    EXPECT_TRUE(std::isnan(deterministic::atan2(NAN, 1)));
}

TEST(DeterministicMath, Hypotenuse) {
    BITS(hypot(3, -4), 5.0);
    BITS(hypot(0, 0), 0.0);
    BITS(hypot(INF, NAN), INF);
    EXPECT_TRUE(std::isnan(deterministic::hypot(1, NAN)));
    EXPECT_NEAR(deterministic::hypot(1e300, 1e300) / 1e300, std::sqrt(2), 1e-15);
    BITS(hypot(std::span<const double>()), 0.0);
}

// The whole range, around every multiple of a quarter turn too, where most digits cancel.
TEST(DeterministicMath, StaysWithinTheLastDigitOfTheTruth) {
    const auto near = [](double got, long double truth) {
        const double nearest = double(truth);
        return got == nearest || got == std::nextafter(nearest, INF) || got == std::nextafter(nearest, -INF);
    };
    for (int i = 1; i < 20000; i++) {
        const double wide = (i % 2 ? 1 : -1) * std::exp2(i * 0.0037 - 54), quarter = i * (M_PI / 2), unit = i / 10000.0 - 1;
        for (double x : {wide, quarter, std::nextafter(quarter, 0), quarter + 1e-5}) {
            ASSERT_TRUE(near(deterministic::sin(x), sinl(x))) << "sin " << x;
            ASSERT_TRUE(near(deterministic::cos(x), cosl(x))) << "cos " << x;
            ASSERT_TRUE(near(deterministic::atan(x), atanl(x))) << "atan " << x;
        }
        ASSERT_TRUE(near(deterministic::exp(unit * 700), expl(unit * 700))) << "exp " << unit * 700;
        ASSERT_TRUE(near(deterministic::acos(unit), acosl(unit))) << "acos " << unit;
    }
}

}  // namespace
}  // namespace tuft
