#include <gtest/gtest.h>

#include "base/timeline.h"

namespace tuft {
namespace {

// Both tasks add the time to `log` when a wait is over. The comments say which entry that is.
Task wait_frame_by_frame(std::vector<double>& log, const double& clock) {
    for (double t = 0; t < 0.2;) t += co_await next_frame();
    log.push_back(clock);
}

Task wait_in_three_ways(std::vector<double>& log, const double& clock) {
    co_await wait_frame_by_frame(log, clock);  // log[0]
    co_await seconds(1);
    log.push_back(clock);                      // log[1]
    co_await wait_frame_by_frame(log, clock);  // log[2]
    co_await seconds(0.05);
    co_await seconds(0.05);
    log.push_back(clock);                      // log[3]
}

TEST(Task, WaitsForTheRightTimeAfterAnotherTaskAFrameAndAPause) {
    constexpr double FRAME = 0.1, TOLERANCE = 0.11;  // seconds: a little more than a frame
    Timeline timeline;
    std::vector<double> log;
    double clock = 0;
    timeline.start(wait_in_three_ways(log, clock));
    while (timeline.busy() && clock < 5) {
        clock += FRAME;
        timeline.step(FRAME);
        const bool is_in_long_pause = log.size() == 1;
        if (is_in_long_pause) {
            EXPECT_GT(timeline.idle_seconds(), 0);
        }
    }
    ASSERT_EQ(log.size(), 4u);
    EXPECT_NEAR(log[1] - log[0], 1, TOLERANCE);
    EXPECT_NEAR(log[2] - log[1], 0.2, TOLERANCE);
    EXPECT_NEAR(log[3] - log[2], 0.05 + 0.05, TOLERANCE);
}

}  // namespace
}  // namespace tuft
