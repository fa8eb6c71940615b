// The mixer's side of a player: what it reads, how loud, and where it stands. Only the thread that mixes touches one.
#pragma once
#include <array>
#include <atomic>
#include <cstdint>
#include <span>

#include "platform/audio_stream.h"

namespace tuft {

// A volume in dB that moves evenly through a few others.
class FadingVolume {
public:
    struct Step {
        double db;
        int samples;
    };
    static constexpr int MOST_STEPS = 4;

    void set(double db);
    void add(Step step);
    void clear_steps() { steps_ = at_ = 0; }
    bool fading() const { return at_ < steps_; }
    float gain() const { return gain_; }
    // Moves on by at most this many samples, never beyond the end of a step; answers by how many.
    int move(int samples);

private:
    double db_ = 0;
    float gain_ = 1;
    std::array<Step, MOST_STEPS> list_;
    int steps_ = 0, at_ = 0;
};

struct Voice {
    const SoundData* sound = nullptr;
    SoundFeed* feed = nullptr;
    int bus = 0;
    bool loop = false;
    double at = 0, step = 1;     // in samples of the sound
    double end = 0, again = 0;   // where it ends, and where a loop goes on from there
    int wait = 0;                // samples until it begins
    std::array<float, 4> heard{};  // the last samples of a feed
    FadingVolume volume;
    bool stop_after_fade = false;

    uint32_t take = 0;                 // counts the sounds that this voice was given
    std::atomic<uint32_t> ended = 0;   // the last of them that has ended
    Voice* next = nullptr;             // in the mixer's list of those that sound
    bool listed = false;

    // Adds its next samples to those given. Without a place to add them, time passes all the same. False when it has ended.
    bool add_to(float* to, int n);

private:
    void read(float* to, int n, float gain, float gain_step);
    void read_feed(float* to, int n, float gain, float gain_step);
    float sample(int64_t i) const;
    bool pass(int n);
};

}  // namespace tuft
