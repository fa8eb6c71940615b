// What a SoundPlayer can play: a sound whose samples are all in memory, or a SoundFeed, into which the game writes new
// samples in each frame, so that it can change the sound while it is heard.
#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace tuft {

inline constexpr int SOUND_RATE = 44100;  // samples in a second

struct SoundData {
    std::vector<int16_t> samples;  // one channel
    int rate = SOUND_RATE;

    double seconds() const { return double(samples.size()) / rate; }
};
using SoundPtr = std::shared_ptr<const SoundData>;

// Reads a WAV or MP3 file, and mixes its channels into one. Returns null if the file doesn't exist or holds no sound.
SoundPtr load_sound(const std::string& path);
// Makes a sound from samples between -1 and 1. Clamps samples beyond that.
SoundPtr make_sound(std::span<const double> samples, int rate = SOUND_RATE);

// A ring buffer of samples. The game's thread fills it in each frame, and the mixing thread empties it. An empty buffer
// is heard as silence.
class SoundFeed {
public:
    SoundFeed(int rate, double seconds);  // `seconds` of sound fit into the buffer

    int rate() const { return rate_; }
    // Returns how many samples can be pushed now.
    int free_samples() const;
    // Appends samples between -1 and 1. Drops those that don't fit.
    void push(std::span<const float> samples);

    // Reads the next sample. Returns false if the buffer is empty. For the mixer.
    bool take(float& sample);

private:
    const int rate_;
    std::vector<float> ring_;
    // Numbers of samples that were ever written and read.
    std::atomic<uint64_t> written_count_ = 0, read_count_ = 0;
};
using FeedPtr = std::shared_ptr<SoundFeed>;

}  // namespace tuft
