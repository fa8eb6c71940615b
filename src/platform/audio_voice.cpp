#include "platform/internal/audio_voice.h"

#include <algorithm>
#include <cmath>

#include "platform/audio_mixer.h"

namespace tuft {

void FadingVolume::set(double db) {
    db_ = std::max(db, SILENCE_DB);
    gain_ = float(from_db(db_));
    stop_fading();
}

void FadingVolume::add(Step step) {
    if (step_count_ == MAX_STEPS) return;
    steps_[size_t(step_count_)] = {std::max(step.db, SILENCE_DB), std::max(step.samples, 1)};
    step_count_++;
}

int FadingVolume::advance(int samples) {
    if (!is_fading()) return samples;
    Step& step = steps_[size_t(current_step_)];
    const int n = std::min(samples, step.samples);
    db_ += (step.db - db_) * n / step.samples;
    step.samples -= n;
    if (step.samples == 0) {
        db_ = step.db;
        current_step_++;
    }
    gain_ = float(from_db(db_));
    return n;
}

// Interpolates between b and c, at t from 0 to 1, by a Catmull-Rom spline. a and d are the samples before and after
// them.
static float interpolate(float a, float b, float c, float d, float t) {
    const float linear = 0.5f * (c - a);
    const float quadratic = a - 2.5f * b + 2 * c - 0.5f * d;
    const float cubic = 0.5f * (d - a) + 1.5f * (b - c);
    return ((cubic * t + quadratic) * t + linear) * t + b;
}

// Returns a sample of the sound. Beyond the ends of the sound, a loop continues, and other sounds are 0.
float Voice::sample_at(int64_t i) const {
    const int64_t size = int64_t(end);
    if (i < 0 || i >= size) {
        if (!loop) return 0;
        const int64_t start = int64_t(loop_start), length = std::max<int64_t>(size - start, 1);
        i = i < 0 ? size - 1 : start + (i - size) % length;
    }
    return sound->samples[size_t(i)];
}

// Advances the position in the sound by n samples of the mix. Returns false if the sound has ended.
bool Voice::advance(int n) {
    position += speed * n;
    if (position < end) return true;
    if (!loop) return false;
    position = loop_start + std::fmod(position - end, end - loop_start);
    return true;
}

void Voice::mix_sound(float* out, int n, float gain, float gain_step) const {
    // Samples are from -32768 to 32767, and the mix is from -1 to 1.
    constexpr float SAMPLE_RANGE = 32768;
    gain /= SAMPLE_RANGE;
    gain_step /= SAMPLE_RANGE;
    const int16_t* samples = sound->samples.data();
    const double whole = std::floor(position);
    const bool needs_no_interpolation = speed == 1 && position == whole && position + n <= end;
    if (needs_no_interpolation) {
        const int16_t* from = samples + size_t(whole);
        for (int i = 0; i < n; i++) out[i] += from[i] * (gain + gain_step * float(i));
        return;
    }
    for (int i = 0; i < n; i++, gain += gain_step) {
        const double at = position + speed * i;
        const int64_t k = int64_t(at);
        const float t = float(at - double(k));
        const bool is_inside = k >= 1 && double(k + 2) < end;
        const float sample =
            is_inside ? interpolate(samples[k - 1], samples[k], samples[k + 1], samples[k + 2], t)
                      : interpolate(sample_at(k - 1), sample_at(k), sample_at(k + 1), sample_at(k + 2), t);
        out[i] += gain * sample;
    }
}

void Voice::mix_feed(float* out, int n, float gain, float gain_step) {
    for (int i = 0; i < n; i++, gain += gain_step) {
        for (position += speed; position >= 1; position -= 1) {
            std::rotate(recent_samples.begin(), recent_samples.begin() + 1, recent_samples.end());
            const bool is_empty = !feed->take(recent_samples[3]);
            // Fade out quickly, because a sudden end would click.
            if (is_empty) recent_samples[3] = recent_samples[2] * 0.97f;
        }
        const auto& [a, b, c, d] = recent_samples;
        if (out) out[i] += gain * interpolate(a, b, c, d, float(position));
    }
}

bool Voice::mix(float* out, int n) {
    constexpr int FADE_BLOCK = 64;  // samples; the volume is computed once for each block, and interpolated within it
    const int silent = std::min(delay, n);
    delay -= silent;
    n -= silent;
    if (out) out += silent;
    while (n > 0) {
        const float gain = volume.gain();
        const int block = volume.is_fading() ? volume.advance(std::min(n, FADE_BLOCK)) : n;
        const float gain_step = (volume.gain() - gain) / float(block);
        if (feed) {
            mix_feed(out, block, gain, gain_step);
        } else {
            const bool is_audible = out && (gain > 0 || gain_step != 0);
            if (is_audible) mix_sound(out, block, gain, gain_step);
            if (!advance(block)) return false;
        }
        if (stop_after_fade && !volume.is_fading()) return false;
        if (out) out += block;
        n -= block;
    }
    return true;
}

}  // namespace tuft
