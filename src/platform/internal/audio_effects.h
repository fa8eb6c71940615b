// The effects of the mixer's buses at work.
#pragma once
#include <span>
#include <variant>
#include <vector>

#include "platform/audio_mixer.h"

namespace tuft {

class Compressor {
public:
    Compressor(const BusCompressor& settings);

    void run(std::span<float> samples);
    void reset() { level_ = 0; }

private:
    float threshold_, slope_, attack_, release_;
    float level_ = 0;  // of the recent peaks
};

class Echo {
public:
    Echo(const BusEcho& settings);

    void run(std::span<float> samples);
    void reset();
    bool ringing() const { return ringing_ > 0; }  // echoes can still be heard

private:
    std::vector<float> line_;
    size_t at_ = 0;
    float level_, feedback_, smooth_, low_ = 0;
    int tail_;         // samples until an echo has died away
    int ringing_ = 0;  // samples until this one has
};

using Effect = std::variant<Compressor, Echo>;

}  // namespace tuft
