// Measures the cost of sound: mixing, and what the sound engine does in each frame.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "platform/audio_mixer.h"
#include "platform/clock.h"
#include "sound/audio.h"
#include "store/store.h"

namespace tuft {
namespace {

const std::string FILE_PATH = (std::filesystem::temp_directory_path() / "tuftwick-bench.wav").string();

SoundPtr make_hum() {
    std::vector<double> wave(SOUND_RATE);
    for (size_t i = 0; i < wave.size(); i++) wave[i] = 0.3 * std::sin(0.06 * double(i));
    return make_sound(wave);
}

// Measures mixing one second of sound. If that takes 10 ms, mixing uses 1 % of a processor core. The argument is the
// number of looped sounds. They have different pitches, and pass through an echo and a compressor. The output is
// recorded to a file. Otherwise the mixer would skip the work, because there is no sound device.
void mix_one_second(benchmark::State& state) {
    const int loops = int(state.range(0));
    Mixer mixer(Mixer::Clock::frames);
    mixer.add_bus("Master", {BusCompressor{}});
    const int music = mixer.add_bus("Music", {BusEcho{}});
    const SoundPtr hum = make_hum();
    std::vector<SoundPlayer> players;
    for (int i = 0; i < loops; i++) {
        players.emplace_back(mixer);
        players.back().play(hum, {.bus = music, .db = -6, .pitch = 0.95 + 0.004 * i, .loop = true});
    }
    constexpr double ONE_SECOND = 1;
    mixer.record(FILE_PATH);
    for (auto _ : state) mixer.advance(ONE_SECOND);
    constexpr const char* END_RECORDING = "";
    mixer.record(END_RECORDING);
    std::filesystem::remove(FILE_PATH);
}
BENCHMARK(mix_one_second)->ArgName("loops")->Arg(0)->Arg(1)->Arg(24)->Unit(benchmark::kMillisecond);

// Measures the sound engine's work in a frame, while the ambience plays. Mixing isn't included.
void update_sounds(benchmark::State& state) {
    constexpr double NOON = 1707134400000;  // 5 February 2024, 12:00 UTC
    constexpr bool WITHOUT_DEVICE = true;
    freeze_clock(NOON);
    Store store(FILE_PATH + ".json");
    Audio audio(store, WITHOUT_DEVICE);
    audio.start_ambience();
    for (auto _ : state) {
        advance_clock(1000.0 / 60);
        audio.update(1.0 / 60);
    }
}
BENCHMARK(update_sounds)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tuft
