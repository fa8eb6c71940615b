#include "platform/audio_stream.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <numeric>

#include "platform/files.h"

namespace tuft {

static int16_t to_16_bit(double x) { return std::isnan(x) ? int16_t(0) : int16_t(std::clamp(x, -1.0, 1.0) * 32767); }

SoundPtr load_sound(const std::string& path) {
    if (!file_exists(path)) return nullptr;
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) {
        log_line("no sound in " + path + ": " + sf_strerror(nullptr));
        return nullptr;
    }
    auto sound = std::make_shared<SoundData>();
    sound->rate = info.samplerate;
    sf_command(file, SFC_SET_SCALE_FLOAT_INT_READ, nullptr, SF_TRUE);
    sf_command(file, SFC_SET_CLIPPING, nullptr, SF_TRUE);
    // Read piece by piece: the length that a damaged file tells may be anything.
    constexpr size_t PIECE = 1 << 13, LONGEST = size_t(SOUND_RATE) * 600;
    const size_t channels = size_t(std::max(info.channels, 1));
    std::vector<int16_t>& samples = sound->samples;
    std::vector<int16_t> piece(PIECE * channels);
    while (samples.size() < LONGEST) {
        const size_t frames = size_t(std::max<sf_count_t>(0, sf_readf_short(file, piece.data(), PIECE)));
        if (frames == 0) break;
        for (size_t i = 0; i < frames && channels > 1; i++) {  // several become one
            const auto frame = piece.begin() + std::ptrdiff_t(i * channels);
            piece[i] = int16_t(std::accumulate(frame, frame + std::ptrdiff_t(channels), 0) / int(channels));
        }
        samples.insert(samples.end(), piece.begin(), piece.begin() + std::ptrdiff_t(frames));
    }
    sf_close(file);
    if (sound->samples.empty() || sound->rate <= 0) {
        log_line("no sound in " + path);
        return nullptr;
    }
    sound->samples.shrink_to_fit();
    return sound;
}

SoundPtr make_sound(std::span<const double> samples, int rate) {
    auto sound = std::make_shared<SoundData>();
    sound->rate = rate;
    sound->samples.reserve(samples.size());
    for (double x : samples) sound->samples.push_back(to_16_bit(x));
    return sound;
}

SoundFeed::SoundFeed(int rate, double seconds) : rate_(rate), ring_(size_t(std::max(1.0, rate * seconds))) {}

int SoundFeed::free_samples() const {
    return int(ring_.size() - size_t(written_.load(std::memory_order_relaxed) - read_.load(std::memory_order_acquire)));
}

void SoundFeed::push(std::span<const float> samples) {
    uint64_t at = written_.load(std::memory_order_relaxed);
    for (float x : samples.first(std::min(samples.size(), size_t(free_samples())))) ring_[at++ % ring_.size()] = std::isnan(x) ? 0 : std::clamp(x, -1.0f, 1.0f);
    written_.store(at, std::memory_order_release);
}

bool SoundFeed::take(float& sample) {
    const uint64_t at = read_.load(std::memory_order_relaxed);
    if (at == written_.load(std::memory_order_acquire)) return false;
    sample = ring_[at % ring_.size()];
    read_.store(at + 1, std::memory_order_release);
    return true;
}

}  // namespace tuft
