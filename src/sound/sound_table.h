// The sounds of a mini-game, as a table. Each sound has a name and consists of tones, noises and effects:
//
//     const SoundTable SOUNDS = {
//         {"lap", {Tone{.hz = 520, .seconds = 0.07, .volume = 0.12, .end_hz = 860}}},
//         {"fwump", {Sfx{.tag = "thump", .volume = 0.35}, Sfx{.delay_ms = 60, .tag = "rustle", .volume = 0.5}}},
//         {"quiet", {}},  // no sound
//     };
#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace tuft {

enum class Wave : uint8_t { sine, square, sawtooth, triangle };

// All delays are counted from the start of the whole sound.
struct Tone {
    double delay_ms = 0;
    double hz = 440;
    double seconds = 0.1;
    Wave wave = Wave::sine;
    double volume = 0.15;
    double end_hz = 0;  // frequency at the end, if the tone glides; 0 if it doesn't
};
struct Noise {
    double delay_ms = 0;
    double seconds = 0.1;
    double volume = 0.2;
    double low_cut_hz = 1200;  // lower frequencies are removed from the noise
};
// An effect of the sound engine. The last three fields are explained in SoundOptions.
struct Sfx {
    double delay_ms = 0;
    std::string_view tag = {};
    double volume = 1;
    bool force = false;
    std::optional<int> variant = {};
};
using SoundStep = std::variant<Tone, Noise, Sfx>;

using SoundTable = std::map<std::string, std::vector<SoundStep>, std::less<>>;

}  // namespace tuft
