#include <gtest/gtest.h>

#include "base/timeline.h"

namespace tuft {
namespace {

// Both tasks log the time whenever they have waited.
Task inner(std::vector<double>& log, const double& clock) {
    for (double t = 0; t < 0.2;) t += co_await next_frame();
    log.push_back(clock);
}

Task outer(std::vector<double>& log, const double& clock) {
    co_await inner(log, clock);
    co_await seconds(1);
    log.push_back(clock);
    co_await inner(log, clock);
    co_await seconds(0.05);
    co_await seconds(0.05);
    log.push_back(clock);
}

// Pauses have the right length after another task, after a frame and after another pause.
TEST(Task, PausesForTheRightTime) {
    Timeline timeline;
    std::vector<double> log;
    double clock = 0;
    timeline.start(outer(log, clock));
    while (timeline.busy() && clock < 5) {
        clock += 0.1;
        timeline.step(0.1);
        if (log.size() == 1) {
            EXPECT_GT(timeline.idle_seconds(), 0);
        }
    }
    ASSERT_EQ(log.size(), 4u);
    EXPECT_NEAR(log[1] - log[0], 1, 0.11);
    EXPECT_NEAR(log[2] - log[1], 0.2, 0.11);
    EXPECT_NEAR(log[3] - log[2], 0.1, 0.11);
}

}  // namespace
}  // namespace tuft
