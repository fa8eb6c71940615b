// A voice: the mixer's side of a SoundPlayer. Only the mixing thread uses it, but the game's thread reads
// `finished_play`.
#pragma once
#include <array>
#include <atomic>
#include <cstdint>
#include <span>

#include "platform/audio_stream.h"

namespace tuft {

// A volume that fades through several others, one after another. It changes evenly in dB.
class FadingVolume {
public:
    struct Step {
        double db;    // volume at the end of the step
        int samples;  // length of the step
    };
    static constexpr int MAX_STEPS = 4;

    // Sets the volume at once, and ends the fade.
    void set(double db);
    // Adds a step to the fade. Ignores it if there are MAX_STEPS already.
    void add(Step step);
    void stop_fading() { step_count_ = current_step_ = 0; }
    bool is_fading() const { return current_step_ < step_count_; }
    float gain() const { return gain_; }
    // Advances the fade by at most this many samples, and not beyond the end of the current step. Returns how many
    // samples it advanced.
    int advance(int samples);

private:
    double db_ = 0;
    float gain_ = 1;  // db_ as a factor
    std::array<Step, MAX_STEPS> steps_;
    int step_count_ = 0, current_step_ = 0;
};

struct Voice {
    // The source: a sound, a feed, or neither.
    const SoundData* sound = nullptr;
    SoundFeed* feed = nullptr;

    int bus = 0;
    int delay = 0;        // samples of the mix until the sound starts
    // For a sound: the sample that is played next. For a feed: the position between recent_samples[1] and
    // recent_samples[2], from 0 to 1.
    double position = 0;
    double speed = 1;     // samples of the sound, or the feed, for each sample of the mix
    FadingVolume volume;
    bool stop_after_fade = false;

    // Used for sounds, but not for feeds. Both positions are in samples of the sound.
    double end = 0;
    bool loop = false;
    double loop_start = 0;

    std::array<float, 4> recent_samples{};  // the last samples of a feed, oldest first

    // The player numbers all sounds and feeds that it plays. `play_number` is the number of the current one.
    // `finished_play` is the number of the last one that has finished. The game's thread reads `finished_play` to find
    // out whether its latest sound is still playing.
    uint32_t play_number = 0;
    std::atomic<uint32_t> finished_play = 0;

    // The mixer's list of voices that are playing.
    Voice* next = nullptr;
    bool is_listed = false;

    // Adds the voice's next n samples to `out`. If `out` is null, only advances the sound. Returns false once the sound
    // has ended.
    bool mix(float* out, int n);

private:
    void mix_sound(float* out, int n, float gain, float gain_step) const;
    void mix_feed(float* out, int n, float gain, float gain_step);
    float sample_at(int64_t i) const;
    bool advance(int n);
};

}  // namespace tuft
