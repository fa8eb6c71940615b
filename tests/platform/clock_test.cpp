#include "platform/clock.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

namespace tuft {
namespace {

TEST(ClockTest, AFrozenClockMovesOnlyByAdvanceAndSet) {
    freeze_clock(1'707'134'400'000.4);
    EXPECT_EQ(wall_clock_ms(), 1'707'134'400'000);
    const double start = steady_ms();
    advance_clock(16.5);
    advance_clock(-5);
    EXPECT_EQ(steady_ms() - start, 16.5);
    EXPECT_EQ(wall_clock_ms(), 1'707'134'400'016);
    set_wall_clock(5000);
    EXPECT_EQ(wall_clock_ms(), 5000);
    EXPECT_EQ(steady_ms() - start, 16.5);
}

TEST(ClockTest, UtcOffsetFollowsSummerTimeAndTravel) {
    const char* before = std::getenv("TZ");
    const std::string old_zone = before ? before : "";
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    EXPECT_EQ(utc_offset_minutes(1'705'320'000'000), 60);   // January
    EXPECT_EQ(utc_offset_minutes(1'721'044'800'000), 120);  // July
    setenv("TZ", "JST-9", 1);
    EXPECT_EQ(utc_offset_minutes(1'705'320'000'000), 540) << "the time zone changed while the game was open";
    before ? setenv("TZ", old_zone.c_str(), 1) : unsetenv("TZ");
    tzset();
}

TEST(ClockTest, SeededRandomNumbersRepeat) {
    seed_system_random(7);
    const double a = system_random();
    const uint32_t b = system_random_bits();
    seed_system_random(7);
    EXPECT_EQ(system_random(), a);
    EXPECT_EQ(system_random_bits(), b);
    EXPECT_GE(a, 0);
    EXPECT_LT(a, 1);
}

}  // namespace
}  // namespace tuft
