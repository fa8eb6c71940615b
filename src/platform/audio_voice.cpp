#include "platform/internal/audio_voice.h"

#include <algorithm>
#include <cmath>

#include "platform/audio_mixer.h"

namespace tuft {

void FadingVolume::set(double db) {
    db_ = std::max(db, SILENCE_DB);
    gain_ = float(from_db(db_));
    clear_steps();
}

void FadingVolume::add(Step step) {
    if (steps_ < MOST_STEPS) list_[size_t(steps_++)] = {std::max(step.db, SILENCE_DB), std::max(step.samples, 1)};
}

int FadingVolume::move(int samples) {
    if (!fading()) return samples;
    Step& step = list_[size_t(at_)];
    const int n = std::min(samples, step.samples);
    db_ += (step.db - db_) * n / step.samples;
    step.samples -= n;
    if (step.samples == 0) {
        db_ = step.db;
        at_++;
    }
    gain_ = float(from_db(db_));
    return n;
}

// Between b and c, at t from 0 to 1: a curve that also leans on their neighbours, so that a changed pitch stays clean.
static float between(float a, float b, float c, float d, float t) {
    const float slope = 0.5f * (c - a);
    const float bend = a - 2.5f * b + 2 * c - 0.5f * d, twist = 0.5f * (d - a) + 1.5f * (b - c);
    return ((twist * t + bend) * t + slope) * t + b;
}

float Voice::sample(int64_t i) const {
    const int64_t size = int64_t(end);
    if (i >= size) {
        if (!loop) return 0;
        i = int64_t(again) + (i - size) % std::max<int64_t>(size - int64_t(again), 1);
    } else if (i < 0) {
        if (!loop) return 0;
        i = size - 1;
    }
    return sound->samples[size_t(i)];
}

// Where the sound stands n samples later. False when that is beyond its end.
bool Voice::pass(int n) {
    at += step * n;
    if (at < end) return true;
    if (!loop) return false;
    at = again + std::fmod(at - end, end - again);
    return true;
}

void Voice::read(float* to, int n, float gain, float gain_step) {
    gain /= 32768;
    gain_step /= 32768;
    const int16_t* samples = sound->samples.data();
    const double whole = std::floor(at);
    if (step == 1 && at == whole && at + n <= end) {  // at its own pitch: nothing lies between
        const int16_t* from = samples + size_t(whole);
        for (int i = 0; i < n; i++) to[i] += from[i] * (gain + gain_step * float(i));
        return;
    }
    for (int i = 0; i < n; i++, gain += gain_step) {
        const double place = at + step * i;
        const int64_t k = int64_t(place);
        const float t = float(place - double(k));
        if (k >= 1 && double(k + 2) < end) to[i] += gain * between(samples[k - 1], samples[k], samples[k + 1], samples[k + 2], t);
        else to[i] += gain * between(sample(k - 1), sample(k), sample(k + 1), sample(k + 2), t);
    }
}

void Voice::read_feed(float* to, int n, float gain, float gain_step) {
    for (int i = 0; i < n; i++, gain += gain_step) {
        for (at += step; at >= 1; at -= 1) {
            std::rotate(heard.begin(), heard.begin() + 1, heard.end());
            if (!feed->take(heard[3])) heard[3] = heard[2] * 0.97f;  // run dry: it sinks to nothing without a click
        }
        if (to) to[i] += gain * between(heard[0], heard[1], heard[2], heard[3], float(at));
    }
}

bool Voice::add_to(float* to, int n) {
    constexpr int PIECE = 64;  // a fade bends its volume this often
    const int silent = std::min(wait, n);
    wait -= silent;
    n -= silent;
    if (to) to += silent;
    while (n > 0) {
        const float before = volume.gain();
        const int now = volume.fading() ? volume.move(std::min(n, PIECE)) : n;
        const float change = (volume.gain() - before) / float(now);
        if (feed) {
            read_feed(to, now, before, change);
        } else {
            if (to && (before > 0 || change != 0)) read(to, now, before, change);
            if (!pass(now)) return false;
        }
        if (stop_after_fade && !volume.fading()) return false;
        if (to) to += now;
        n -= now;
    }
    return true;
}

}  // namespace tuft
