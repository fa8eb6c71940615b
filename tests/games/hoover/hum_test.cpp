// The synthesised sound of the hoover and the robot.
#include "games/hoover/hum.h"

#include <gtest/gtest.h>

namespace tuft::hoover {
namespace {

struct Measured {
    double loudness = 0;      // root mean square of the samples
    int zero_crossings = 0;   // the higher the sound, the more of them
};
// Measures the next `seconds` of a hum that changes to `target`.
Measured measure(HumVoice& hum, const Hum& target, double seconds) {
    std::vector<float> samples(size_t(seconds * HumVoice::RATE));
    hum.synthesise(samples, target);
    Measured measured;
    for (size_t i = 1; i < samples.size(); i++) {
        measured.loudness += samples[i] * samples[i] / double(samples.size());
        measured.zero_crossings += (samples[i] < 0) != (samples[i - 1] < 0);
    }
    measured.loudness = std::sqrt(measured.loudness);
    return measured;
}

TEST(Hum, ChangesVolumeAndPitchSmoothly) {
    for (const HumVoice::Kind kind : {HumVoice::hoover, HumVoice::robot}) {
        HumVoice hum(kind);
        EXPECT_EQ(measure(hum, {}, 0.1).loudness, 0);
        const double beginning = measure(hum, {0.1, 1}, 0.01).loudness;
        measure(hum, {0.1, 1}, 1);
        const Measured steady = measure(hum, {0.1, 1}, 1);
        EXPECT_LT(beginning, 0.3 * steady.loudness) << "it doesn't begin with a click";
        measure(hum, {0.1, 1.35}, 1);
        EXPECT_GT(measure(hum, {0.1, 1.35}, 1).zero_crossings, 1.05 * steady.zero_crossings) << "a higher pitch";
        measure(hum, {}, 0.7);
        EXPECT_LT(measure(hum, {}, 0.1).loudness, 0.001 * steady.loudness);
    }
}

}  // namespace
}  // namespace tuft::hoover
