// The sounds of a mini-game, written as a table: each of its sound names is a few tones, noises and effects, one after the other.
//
//     const SoundTable SOUNDS = {
//         {"lap", {Tone{.hz = 520, .seconds = 0.07, .volume = 0.12, .end_hz = 860}}},
//         {"fwump", {Sfx{.tag = "thump", .volume = 0.35}, Sfx{.delay_ms = 60, .tag = "rustle", .volume = 0.5}}},
//         {"quiet", {}},  // plays nothing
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

// `delay_ms` counts from the moment the sound is asked for.
struct Tone {
    double delay_ms = 0;
    double hz = 440;
    double seconds = 0.1;
    Wave wave = Wave::sine;
    double volume = 0.15;
    double end_hz = 0;  // above 0: the frequency it glides to
};
struct Noise {
    double delay_ms = 0;
    double seconds = 0.1;
    double volume = 0.2;
    double low_cut_hz = 1200;  // what lies below is taken out
};
struct Sfx {
    double delay_ms = 0;
    std::string_view tag = {};  // one of the engine's effects, "brrrt"
    double volume = 1;
    bool force = false;               // also where the engine would leave it out, since it has just played or too much sounds at once
    std::optional<int> variant = {};  // a certain one of the effect's variants, from 0
};
using SoundStep = std::variant<Tone, Noise, Sfx>;

using SoundTable = std::map<std::string, std::vector<SoundStep>, std::less<>>;

}  // namespace tuft
