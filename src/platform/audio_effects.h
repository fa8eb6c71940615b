// What a bus can do to the sound that passes through it.
#pragma once
#include <span>
#include <variant>
#include <vector>

namespace tuft {

// Turns down what is louder than the threshold: the part above it grows only by 1/ratio. Hard knee, no make-up gain.
class BusCompressor {
public:
    struct Settings {
        double threshold_db = -6, ratio = 12;
        double attack_ms = 3, release_ms = 200;
    };
    explicit BusCompressor(const Settings& settings);
    BusCompressor() : BusCompressor(Settings{}) {}

    void run(std::span<float> samples);
    void reset() { level_ = 0; }

private:
    float threshold_, slope_, attack_, release_;
    float level_ = 0;  // of the recent peaks
};

// An echo, and echoes of it, each duller than the one before.
class BusEcho {
public:
    struct Settings {
        double ms = 330;
        double level = 0.35;       // of the first echo
        double feedback = 0.32;    // of each further one
        double low_pass_hz = 2400;
    };
    explicit BusEcho(const Settings& settings);
    BusEcho() : BusEcho(Settings{}) {}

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

using BusEffect = std::variant<BusCompressor, BusEcho>;

}  // namespace tuft
