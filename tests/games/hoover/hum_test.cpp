// The machine's voice, sample by sample.
#include "games/hoover/hum.h"

#include <gtest/gtest.h>

namespace tuft::hoover {
namespace {

// How loud the next samples are, and how often they cross zero.
struct Heard {
    double loud = 0;
    int crossings = 0;
};
Heard listen(HumVoice& hum, const Hum& wanted, double seconds) {
    std::vector<float> samples(size_t(seconds * HumVoice::RATE));
    hum.make(samples, wanted);
    Heard heard;
    for (size_t i = 1; i < samples.size(); i++) {
        heard.loud += samples[i] * samples[i] / double(samples.size());
        heard.crossings += (samples[i] < 0) != (samples[i - 1] < 0);
    }
    heard.loud = std::sqrt(heard.loud);
    return heard;
}

TEST(Hum, SwellsStrainsAndFades) {
    for (const HumVoice::Kind kind : {HumVoice::hoover, HumVoice::robot}) {
        HumVoice hum(kind);
        EXPECT_EQ(listen(hum, {}, 0.1).loud, 0);
        const double begins = listen(hum, {0.1, 1}, 0.01).loud;
        listen(hum, {0.1, 1}, 1);
        const Heard even = listen(hum, {0.1, 1}, 1);
        EXPECT_LT(begins, 0.3 * even.loud) << "it doesn't begin with a click";
        listen(hum, {0.1, 1.35}, 1);
        EXPECT_GT(listen(hum, {0.1, 1.35}, 1).crossings, 1.05 * even.crossings) << "higher when it spins";
        listen(hum, {}, 0.7);
        EXPECT_LT(listen(hum, {}, 0.1).loud, 0.001 * even.loud);
    }
}

}  // namespace
}  // namespace tuft::hoover
