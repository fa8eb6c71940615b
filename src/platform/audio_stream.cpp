/*
 * Turns audio files or computed samples into single-channel 16-bit sounds that are shared and no
 * longer change, and passes live samples from the game's thread to the mixing thread. A file is
 * decoded block by block, and each block is mixed down before it is appended. The feed takes no
 * lock: push() alone moves the written count and take() alone the read count, so it needs exactly
 * one thread on each side.
 */
#include "platform/audio_stream.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <numeric>

#include "platform/files.h"

namespace tuft {
namespace {

// NaN is handled first because clamping keeps it, and its conversion to an integer is undefined.
int16_t to_16_bit(double x) { return std::isnan(x) ? int16_t(0) : int16_t(std::clamp(x, -1.0, 1.0) * 32767); }

// Replaces each frame by the average of its samples. A frame has one sample for each channel.
void mix_channels(std::vector<int16_t>& samples, size_t frames, size_t channels) {
    if (channels == 1) return;
    // Works in place, since frame i is written at i, never past its first sample at i * channels.
    // In stereo, 100 and 201 become 150.
    for (size_t i = 0; i < frames; i++) {
        const auto frame = samples.begin() + std::ptrdiff_t(i * channels);
        samples[i] = int16_t(std::accumulate(frame, frame + std::ptrdiff_t(channels), 0) / int(channels));
    }
}

// Reads up to ten minutes of sound. Reads small blocks until the file ends, because a damaged file may state a wrong
// length.
std::vector<int16_t> read_samples(SNDFILE* file, size_t channels) {
    constexpr size_t BLOCK = 1 << 13, MAX_SAMPLES = size_t(SOUND_RATE) * 600;
    std::vector<int16_t> samples, block(BLOCK * channels);
    while (samples.size() < MAX_SAMPLES) {
        const sf_count_t frames = sf_readf_short(file, block.data(), BLOCK);
        if (frames <= 0) break;
        mix_channels(block, size_t(frames), channels);
        samples.insert(samples.end(), block.begin(), block.begin() + std::ptrdiff_t(frames));
    }
    samples.shrink_to_fit();
    return samples;
}

}  // namespace

SoundPtr load_sound(const std::string& path) {
    if (!file_exists(path)) return nullptr;
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) {
        log_line("can't read the sound " + path + ": " + sf_strerror(nullptr));
        return nullptr;
    }
    // Without these two settings, floating-point files would be read as near silence, and peaks
    // beyond the range could wrap around.
    sf_command(file, SFC_SET_SCALE_FLOAT_INT_READ, nullptr, SF_TRUE);
    sf_command(file, SFC_SET_CLIPPING, nullptr, SF_TRUE);
    auto sound = std::make_shared<SoundData>();
    sound->rate = info.samplerate;
    sound->samples = read_samples(file, size_t(std::max(info.channels, 1)));
    sf_close(file);
    if (sound->samples.empty() || sound->rate <= 0) {
        log_line("there is no sound in " + path);
        return nullptr;
    }
    return sound;
}

SoundPtr make_sound(std::span<const double> samples, int rate) {
    auto sound = std::make_shared<SoundData>();
    sound->rate = rate;
    sound->samples.reserve(samples.size());
    for (const double x : samples) sound->samples.push_back(to_16_bit(x));
    return sound;
}

// Holds at least one sample, because positions are taken modulo the size.
SoundFeed::SoundFeed(int rate, double seconds) : rate_(rate), ring_(size_t(std::max(1.0, rate * seconds))) {}

// The counts never wrap back to the ring's start: with 4 places, 10 written and 7 read, 3 are
// unread and 1 is free.
int SoundFeed::free_samples() const {
    const uint64_t unread_samples =
        written_count_.load(std::memory_order_relaxed) - read_count_.load(std::memory_order_acquire);
    return int(ring_.size() - size_t(unread_samples));
}

void SoundFeed::push(std::span<const float> samples) {
    uint64_t at = written_count_.load(std::memory_order_relaxed);
    for (const float x : samples.first(std::min(samples.size(), size_t(free_samples())))) {
        ring_[at % ring_.size()] = std::isnan(x) ? 0 : std::clamp(x, -1.0f, 1.0f);
        at++;
    }
    // Published only after the samples are stored, so take() can't see a count that covers
    // unwritten places.
    written_count_.store(at, std::memory_order_release);
}

bool SoundFeed::take(float& sample) {
    const uint64_t at = read_count_.load(std::memory_order_relaxed);
    if (at == written_count_.load(std::memory_order_acquire)) return false;
    sample = ring_[at % ring_.size()];
    // Released after the copy, because push() may then overwrite this place.
    read_count_.store(at + 1, std::memory_order_release);
    return true;
}

}  // namespace tuft
