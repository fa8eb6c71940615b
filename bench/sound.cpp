// Measures the cost of sound: mixing one second (10 ms are 1 % of a core), and one frame of the engine.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "platform/audio_mixer.h"
#include "platform/clock.h"
#include "sound/audio.h"
#include "store/store.h"

namespace tuft {
namespace {

const std::string FILE_PATH = (std::filesystem::temp_directory_path() / "tuftwick-bench.wav").string();

// Mixes a number of endless loops with different pitches, through the compressor and the echo. The result is recorded to a
// file, because without a sound device the mixer only calculates what is recorded.
void mix_a_second(benchmark::State& state) {
    Mixer mixer(Mixer::Clock::frames);
    mixer.add_bus("Master", {BusCompressor{}});
    const int music = mixer.add_bus("Music", {BusEcho{}});
    std::vector<double> wave(SOUND_RATE);
    for (size_t i = 0; i < wave.size(); i++) wave[i] = 0.3 * std::sin(0.06 * double(i));
    const SoundPtr sound = make_sound(wave);
    std::vector<SoundPlayer> players;
    for (int i = 0; i < state.range(0); i++) {
        players.emplace_back(mixer);
        players.back().play(sound, {.bus = music, .db = -6, .pitch = 0.95 + 0.004 * i, .loop = true});
    }
    mixer.record(FILE_PATH);
    for (auto _ : state) mixer.advance(1);
    mixer.record("");
    std::filesystem::remove(FILE_PATH);
}
BENCHMARK(mix_a_second)->Arg(0)->Arg(1)->Arg(24)->Unit(benchmark::kMillisecond);

void one_frame(benchmark::State& state) {
    freeze_clock(1'707'134'400'000);
    Store store(FILE_PATH + ".json");
    Audio sound(store, true);
    sound.start_ambience();
    for (auto _ : state) {
        advance_clock(1000.0 / 60);
        sound.update(1.0 / 60);
    }
}
BENCHMARK(one_frame)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tuft
