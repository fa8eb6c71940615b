#include "sound/synth.h"

#include <algorithm>
#include <cmath>

#include "platform/audio_stream.h"

namespace tuft {

// The longest sound that can be generated. Mini-games need much less, but a wrong number mustn't use up the memory.
static constexpr double MAX_SECONDS = 60;

static size_t sample_count(double seconds) {
    return seconds > 0 ? size_t(SOUND_RATE * std::min(seconds, MAX_SECONDS)) : 0;
}

// Returns a wave's value from -1 to 1. The phase is the progress within the current period, from 0 to 1.
static double wave_value(Wave wave, double phase) {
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
    const bool is_valid = volume > 0 && std::isfinite(volume + hz + end_hz) && (!glides || hz > 0);
    if (!is_valid) return samples;

    double phase = 0;
    for (size_t i = 0; i < samples.size(); i++) {
        const double progress = double(i) / SOUND_RATE / seconds;
        const double current_hz = glides ? hz * std::pow(end_hz / hz, progress) : hz;
        samples[i] = wave_value(wave, phase) * volume * std::pow(0.001 / volume, progress);
        phase += current_hz / SOUND_RATE;
        phase -= std::floor(phase);
    }
    return samples;
}

// Computes the coefficients with the usual formula for a high-pass biquad filter, with a resonance of 1 dB.
HighPass::HighPass(double hz) {
    const double angle = 2 * M_PI * hz / SOUND_RATE;
    const double resonance = std::pow(10, 1.0 / 20);
    const double alpha = std::sin(angle) / (2 * resonance);
    const double a0 = 1 + alpha;
    b0 = b2 = (1 + std::cos(angle)) / 2 / a0;
    b1 = -(1 + std::cos(angle)) / a0;
    a1 = -2 * std::cos(angle) / a0;
    a2 = (1 - alpha) / a0;
}

double HighPass::operator()(double x) {
    const double y = b0 * x + b1 * x1_ + b2 * x2_ - a1 * y1_ - a2 * y2_;
    x2_ = x1_;
    x1_ = x;
    y2_ = y1_;
    y1_ = y;
    return y;
}

std::vector<double> noise_samples(double seconds, double volume, double low_cut_hz, const Random& random) {
    std::vector<double> samples(sample_count(seconds));
    HighPass filter(low_cut_hz);
    for (size_t i = 0; i < samples.size(); i++) {
        const double white_noise = 2 * random() - 1;
        const double fade = 1 - double(i) / double(samples.size());
        samples[i] = filter(white_noise * fade) * volume;
    }
    return samples;
}

}  // namespace tuft
