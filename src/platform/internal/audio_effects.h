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
    // How fast level_ follows louder and quieter sound: the share of the difference that it catches up in each sample.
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
    size_t at_ = 0;                  // the oldest sample in it, and the next one to be replaced
    float level_, feedback_;
    float low_pass_;  // how fast low_passed_ follows the sound: a share of the difference for each sample
    float low_passed_ = 0;
    int fade_samples_;      // from a sound until its last echo can't be heard any more
    int samples_left_ = 0;  // until the last echo of the recent sound can't be heard any more
};

using Effect = std::variant<Compressor, Echo>;

}  // namespace tuft
