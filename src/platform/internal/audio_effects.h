// The effects that run on the mixer's buses. BusCompressor and BusEcho in audio_mixer.h explain their settings.
#pragma once
#include <span>
#include <variant>
#include <vector>

#include "platform/audio_mixer.h"

namespace tuft {

class Compressor {
public:
    Compressor(const BusCompressor& settings);

    // Changes the samples in place.
    void run(std::span<float> samples);
    void reset() { level_ = 0; }

private:
    float threshold_;  // as a factor, not in dB
    float exponent_;   // the gain is (level / threshold) to this power
    float level_ = 0;  // smoothed loudness of the sound
    // In each sample, level_ moves towards the current loudness by this share of their difference: attack_ if the sound
    // gets louder, release_ if it gets quieter.
    float attack_, release_;
};

class Echo {
public:
    Echo(const BusEcho& settings);

    // Changes the samples in place.
    void run(std::span<float> samples);
    void reset();
    // Returns whether echoes can still be heard.
    bool is_ringing() const { return samples_left_ > 0; }

private:
    std::vector<float> delay_line_;  // a ring buffer, as long as the delay
    size_t oldest_ = 0;                  // index of the oldest sample in delay_line_, which is replaced next
    float level_, feedback_;
    float low_pass_;  // in each sample, low_passed_ moves towards the echo by this share of their difference
    float low_passed_ = 0;
    int fade_samples_;      // samples from the end of a sound until its echoes can't be heard any more
    int samples_left_ = 0;  // samples until the current echoes can't be heard any more
};

using Effect = std::variant<Compressor, Echo>;

}  // namespace tuft
