// Tests the synthesised sound of the hoover and the robot.
#include "games/hoover/hum.h"

#include <gtest/gtest.h>

namespace tuft::hoover {
namespace {

struct Measured {
    double loudness = 0;     // root mean square of the samples
    int zero_crossings = 0;  // number of times that the sign changes; the higher the pitch, the larger this number
};
// Plays a hum for some seconds, and measures it. Meanwhile, its volume and pitch approach those of `target`.
Measured measure(HumVoice& hum, const Hum& target, double seconds) {
    std::vector<float> samples(size_t(seconds * HumVoice::RATE));
    hum.synthesise(samples, target);
    Measured measured;
    for (size_t i = 1; i < samples.size(); i++) {
        measured.loudness += samples[i] * samples[i] / double(samples.size());
        const bool has_crossed_zero = (samples[i] < 0) != (samples[i - 1] < 0);
        if (has_crossed_zero) measured.zero_crossings++;
    }
    measured.loudness = std::sqrt(measured.loudness);
    return measured;
}

// Plays a hum until its volume and pitch are those of `target`.
void play_until_steady(HumVoice& hum, const Hum& target) { measure(hum, target, 1); }

TEST(Hum, ChangesVolumeAndPitchSmoothly) {
    const Hum silence = {.volume = 0}, normal = {.volume = 0.1, .pitch = 1}, high = {.volume = 0.1, .pitch = 1.35};
    for (const HumVoice::Kind kind : {HumVoice::hoover, HumVoice::robot}) {
        HumVoice hum(kind);
        EXPECT_EQ(measure(hum, silence, 0.1).loudness, 0);

        const double first_loudness = measure(hum, normal, 0.01).loudness;
        play_until_steady(hum, normal);
        const Measured steady = measure(hum, normal, 1);
        EXPECT_LT(first_loudness, 0.3 * steady.loudness) << "the hum begins with a click";

        play_until_steady(hum, high);
        EXPECT_GT(measure(hum, high, 1).zero_crossings, 1.05 * steady.zero_crossings) << "the pitch hasn't risen";

        constexpr double FADE_SECONDS = 0.7;
        measure(hum, silence, FADE_SECONDS);
        EXPECT_LT(measure(hum, silence, 0.1).loudness, 0.001 * steady.loudness) << "the hum has to fade";
    }
}

}  // namespace
}  // namespace tuft::hoover
