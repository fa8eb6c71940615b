#include "platform/internal/audio_effects.h"

#include <algorithm>
#include <cmath>

#include "platform/audio_stream.h"

namespace tuft {

// How much of the way to a new value is gone in one sample, for a time constant in ms.
static float step_for(double ms) { return float(1 - std::exp(-1000.0 / (std::max(ms, 0.01) * SOUND_RATE))); }

Compressor::Compressor(const BusCompressor& settings)
    : threshold_(float(std::pow(10, settings.threshold_db / 20))),
      slope_(float(1 / std::max(settings.ratio, 1.0) - 1)),
      attack_(step_for(settings.attack_ms)),
      release_(step_for(settings.release_ms)) {}

void Compressor::run(std::span<float> samples) {
    for (float& x : samples) {
        const float peak = std::abs(x);
        level_ += (peak - level_) * (peak > level_ ? attack_ : release_);
        if (level_ > threshold_) x *= std::pow(level_ / threshold_, slope_);
    }
    if (level_ < 1e-9f) level_ = 0;
}

Echo::Echo(const BusEcho& settings)
    : line_(size_t(std::clamp(settings.delay_ms, 1.0, 5000.0) * SOUND_RATE / 1000)),
      level_(float(settings.level)),
      feedback_(float(std::clamp(settings.feedback, 0.0, 0.95))),
      smooth_(float(1 - std::exp(-2 * M_PI * settings.low_pass_hz / SOUND_RATE))),
      // Until the echoes of echoes are 100 dB down.
      tail_(int(double(line_.size()) * (2 + 5 / std::max(0.02, -std::log10(std::max(double(feedback_), 1e-5)))))) {}

void Echo::reset() {
    std::fill(line_.begin(), line_.end(), 0.0f);
    low_ = 0;
    ringing_ = 0;
}

void Echo::run(std::span<float> samples) {
    const bool heard = std::any_of(samples.begin(), samples.end(), [](float x) { return std::abs(x) > 1e-6f; });
    if (heard) ringing_ = tail_;
    if (!ringing()) return;
    for (float& x : samples) {
        const float late = line_[at_];
        low_ += (late - low_) * smooth_;
        line_[at_] = x + low_ * feedback_;
        if (++at_ == line_.size()) at_ = 0;
        x += late * level_;
    }
    ringing_ -= int(samples.size());
    if (!ringing()) reset();  // what is left is too faint to hear and would only cost time
}

}  // namespace tuft
