/*
 * Checks that time and randomness can be controlled by tests, and that the UTC offset follows the
 * time zone. The frozen clock, the TZ variable and the random generator are shared by the whole
 * process, so each test sets the state that it needs.
 */
#include "platform/clock.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

namespace tuft {
namespace {

TEST(ClockTest, AFrozenClockMovesOnlyByAdvanceAndSet) {
    constexpr int64_t SOME_DAY = 1'707'134'400'000;
    constexpr double FRAME_MS = 16.5;
    freeze_clock(SOME_DAY + 0.4);
    EXPECT_EQ(wall_clock_ms(), SOME_DAY) << "the wall clock shows whole milliseconds";
    const double start = steady_ms();
    advance_clock(FRAME_MS);
    advance_clock(-5);  // ignored, as time never runs backwards
    EXPECT_EQ(steady_ms() - start, FRAME_MS);
    // 0.4 + 16.5 makes 16.9 ms, which is cut to 16 and not rounded to 17.
    EXPECT_EQ(wall_clock_ms(), SOME_DAY + 16);
    set_wall_clock(5000);
    EXPECT_EQ(wall_clock_ms(), 5000);
    EXPECT_EQ(steady_ms() - start, FRAME_MS) << "set_wall_clock must not change the steady clock";
}

TEST(ClockTest, TheUtcOffsetFollowsSummerTimeAndTravel) {
    const char* const tz_variable = std::getenv("TZ");
    // Copies the value, as the calls of `setenv` below can invalidate the pointer.
    const std::string old_time_zone = tz_variable ? tz_variable : "";

    constexpr int64_t IN_JANUARY = 1'705'320'000'000, IN_JULY = 1'721'044'800'000;
    // In such TZ strings the sign is reversed: CET-1 is one hour ahead of UTC.
    const char* const central_europe = "CET-1CEST,M3.5.0,M10.5.0/3";
    const char* const japan = "JST-9";
    setenv("TZ", central_europe, 1);
    EXPECT_EQ(utc_offset_minutes(IN_JANUARY), 1 * 60);
    EXPECT_EQ(utc_offset_minutes(IN_JULY), 2 * 60);
    setenv("TZ", japan, 1);
    EXPECT_EQ(utc_offset_minutes(IN_JANUARY), 9 * 60) << "the time zone changed while the game was open";

    // An unset variable differs from an empty one, so it has to be removed again.
    if (tz_variable) setenv("TZ", old_time_zone.c_str(), 1);
    else unsetenv("TZ");
    tzset();
}

TEST(ClockTest, SeededRandomNumbersRepeat) {
    constexpr uint32_t SEED = 7;
    seed_system_random(SEED);
    const double first_number = system_random();
    const uint32_t first_bits = system_random_bits();
    seed_system_random(SEED);
    EXPECT_EQ(system_random(), first_number);
    EXPECT_EQ(system_random_bits(), first_bits);
    EXPECT_GE(first_number, 0);
    EXPECT_LT(first_number, 1);
}

}  // namespace
}  // namespace tuft
