/*
 * Runs a coroutine on a Timeline and checks how long its waits take. The test moves the time
 * itself: it advances its clock by a frame, then steps the timeline by the same amount, and the
 * task notes the clock whenever a wait has ended.
 */
#include <gtest/gtest.h>

#include "base/timeline.h"

namespace tuft {
namespace {

constexpr double SEVERAL_FRAMES = 0.2, LONG_PAUSE = 1, SHORT_PAUSE = 0.05;  // seconds

Task wait_frame_by_frame() {
    // next_frame() returns the length of the frame, so t is the time that has passed since the
    // start of the wait.
    for (double t = 0; t < SEVERAL_FRAMES;) t += co_await next_frame();
}

// Waits four times, and adds the time to `ends_of_waits` after each.
Task wait_in_three_ways(std::vector<double>& ends_of_waits, const double& clock) {
    co_await wait_frame_by_frame();
    ends_of_waits.push_back(clock);
    co_await seconds(LONG_PAUSE);
    ends_of_waits.push_back(clock);
    co_await wait_frame_by_frame();
    ends_of_waits.push_back(clock);
    co_await seconds(SHORT_PAUSE);
    co_await seconds(SHORT_PAUSE);
    ends_of_waits.push_back(clock);
}

TEST(Task, WaitsForTheRightTimeWhicheverWayItWaits) {
    constexpr double FRAME = 0.1, TOLERANCE = 0.11;  // seconds: a little more than a frame
    Timeline timeline;
    std::vector<double> ends_of_waits;
    double clock = 0;
    // The coroutine holds references to both variables, so they have to exist until it has ended.
    timeline.start(wait_in_three_ways(ends_of_waits, clock));
    // The limit of 5 seconds ends the loop if the task never finishes.
    while (timeline.busy() && clock < 5) {
        clock += FRAME;
        timeline.step(FRAME);
        const bool is_in_long_pause = ends_of_waits.size() == 1;
        if (is_in_long_pause) {
            EXPECT_GT(timeline.seconds_until_due(), 0);
        }
    }
    ASSERT_EQ(ends_of_waits.size(), 4u);
    const auto length_of_wait = [&](size_t i) { return ends_of_waits[i] - ends_of_waits[i - 1]; };
    EXPECT_NEAR(length_of_wait(1), LONG_PAUSE, TOLERANCE);
    EXPECT_NEAR(length_of_wait(2), SEVERAL_FRAMES, TOLERANCE);
    EXPECT_NEAR(length_of_wait(3), SHORT_PAUSE + SHORT_PAUSE, TOLERANCE);
}

}  // namespace
}  // namespace tuft
