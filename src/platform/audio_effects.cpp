#include "platform/internal/audio_effects.h"

#include <algorithm>
#include <cmath>

#include "platform/audio_stream.h"

namespace tuft {

// Returns the smoothing factor for a time constant. In each sample, a smoothed value moves towards the current one by
// this share of their difference.
static float smoothing_for(double ms) { return float(1 - std::exp(-1000.0 / (std::max(ms, 0.01) * SOUND_RATE))); }

Compressor::Compressor(const BusCompressor& settings)
    : threshold_(float(std::pow(10, settings.threshold_db / 20))),
      exponent_(float(1 / std::max(settings.ratio, 1.0) - 1)),
      attack_(smoothing_for(settings.attack_ms)),
      release_(smoothing_for(settings.release_ms)) {}

void Compressor::run(std::span<float> samples) {
    for (float& x : samples) {
        const float peak = std::abs(x);
        level_ += (peak - level_) * (peak > level_ ? attack_ : release_);
        if (level_ > threshold_) x *= std::pow(level_ / threshold_, exponent_);
    }
    if (level_ < 1e-9f) level_ = 0;  // computing with denormal numbers is slow
}

// Returns how often an echo repeats until it is 100 dB quieter.
static double audible_repeats(double feedback) {
    const double decades_per_repeat = -std::log10(std::max(feedback, 1e-5));
    return 5 / std::max(0.02, decades_per_repeat);
}

Echo::Echo(const BusEcho& settings)
    : delay_line_(size_t(std::clamp(settings.delay_ms, 1.0, 5000.0) * SOUND_RATE / 1000)),
      level_(float(settings.level)),
      feedback_(float(std::clamp(settings.feedback, 0.0, 0.95))),
      low_pass_(float(1 - std::exp(-2 * M_PI * settings.low_pass_hz / SOUND_RATE))),
      fade_samples_(int(double(delay_line_.size()) * (2 + audible_repeats(feedback_)))) {}

void Echo::reset() {
    std::fill(delay_line_.begin(), delay_line_.end(), 0.0f);
    low_passed_ = 0;
    samples_left_ = 0;
}

void Echo::run(std::span<float> samples) {
    const bool is_audible = std::any_of(samples.begin(), samples.end(), [](float x) { return std::abs(x) > 1e-6f; });
    if (is_audible) samples_left_ = fade_samples_;
    if (!is_ringing()) return;
    for (float& x : samples) {
        const float delayed = delay_line_[oldest_];
        low_passed_ += (delayed - low_passed_) * low_pass_;
        delay_line_[oldest_] = x + low_passed_ * feedback_;
        oldest_++;
        if (oldest_ == delay_line_.size()) oldest_ = 0;
        x += delayed * level_;
    }
    samples_left_ -= int(samples.size());
    if (!is_ringing()) reset();  // the rest is too quiet to be heard
}

}  // namespace tuft
