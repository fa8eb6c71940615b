// What a player can play: a sound held in memory, or a feed that the game fills while it plays.
#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace tuft {

inline constexpr int SOUND_RATE = 44100;

struct SoundData {
    std::vector<int16_t> samples;  // one channel
    int rate = SOUND_RATE;

    double seconds() const { return double(samples.size()) / rate; }
};
using SoundPtr = std::shared_ptr<const SoundData>;

// Reads a whole WAV or MP3 file; several channels become one. Null where there is none, or where it holds no sound.
SoundPtr load_sound(const std::string& path);
// From samples of -1 to 1; what lies beyond is cut off.
SoundPtr make_sound(std::span<const double> samples, int rate = SOUND_RATE);

// A stream that the game fills each frame. Runs it dry, it is silent until there is more.
class SoundFeed {
public:
    SoundFeed(int rate, double seconds);  // holds that much sound

    int rate() const { return rate_; }
    int space() const;                        // samples that fit in now
    void push(std::span<const float> samples);  // what doesn't fit is dropped

    // For the mixer: takes the next sample; false while there is none.
    bool take(float& sample);

private:
    const int rate_;
    std::vector<float> ring_;
    std::atomic<uint64_t> written_ = 0, read_ = 0;
};
using FeedPtr = std::shared_ptr<SoundFeed>;

}  // namespace tuft
