#include "sound/synth.h"

#include <cmath>
#include <utility>

#include "platform/audio_stream.h"

namespace tuft {

// A minute is more than any game asks for; the bound keeps a wrong number from filling the memory.
static size_t sample_count(double seconds) { return seconds > 0 ? size_t(SOUND_RATE * std::min(seconds, 60.0)) : 0; }

static double wave_at(Wave wave, double phase) {
    switch (wave) {
        case Wave::square: return phase < 0.5 ? 1 : -1;
        case Wave::sawtooth: return 2 * phase - 1;
        case Wave::triangle: return 4 * std::abs(phase - 0.5) - 1;
        default: return std::sin(2 * M_PI * phase);
    }
}

std::vector<double> tone_samples(double hz, double seconds, Wave wave, double volume, double end_hz) {
    std::vector<double> samples(sample_count(seconds));
    const bool glides = end_hz > 0;
    if (!(volume > 0) || !std::isfinite(volume + hz + end_hz) || (glides && !(hz > 0))) return samples;
    double phase = 0;
    for (size_t i = 0; i < samples.size(); i++) {
        const double passed = double(i) / SOUND_RATE / seconds;
        const double now = glides ? hz * std::pow(end_hz / hz, passed) : hz;
        samples[i] = wave_at(wave, phase) * volume * std::pow(0.001 / volume, passed);
        phase += now / SOUND_RATE;
        phase -= std::floor(phase);
    }
    return samples;
}

HighPass::HighPass(double hz) {
    const double w = 2 * M_PI * hz / SOUND_RATE, q = std::pow(10, 1.0 / 20);
    const double alpha = std::sin(w) / (2 * q), a0 = 1 + alpha;
    b0 = b2 = (1 + std::cos(w)) / 2 / a0;
    b1 = -(1 + std::cos(w)) / a0;
    a1 = -2 * std::cos(w) / a0;
    a2 = (1 - alpha) / a0;
}

double HighPass::operator()(double x) {
    const double y = b0 * x + b1 * x1_ + b2 * x2_ - a1 * y1_ - a2 * y2_;
    x2_ = std::exchange(x1_, x);
    y2_ = std::exchange(y1_, y);
    return y;
}

std::vector<double> noise_samples(double seconds, double volume, double low_cut_hz, const Random& random) {
    std::vector<double> samples(sample_count(seconds));
    HighPass filter(low_cut_hz);
    for (size_t i = 0; i < samples.size(); i++)
        samples[i] = filter((2 * random() - 1) * (1 - double(i) / double(samples.size()))) * volume;
    return samples;
}

}  // namespace tuft
