// Shared by the tests of the sound engine: an engine with its own save file, and a clock that only `pass` moves on.
#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "platform/audio_mixer.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "sound/audio.h"
#include "store/store.h"

namespace tuft {

class SoundTest : public testing::Test {
protected:
    SoundTest() : folder((std::filesystem::temp_directory_path() / ("tuftwick-sound-" + std::to_string(getpid()))).string()) {
        freeze_clock(1'707'134'400'000);
        seed_system_random(7);
        store.emplace(folder + "/save.json");
        sound.emplace(*store, true);
    }
    ~SoundTest() override {
        sound.reset();  // before the store that it uses
        store.reset();
        std::filesystem::remove_all(folder);
    }

    // Lets time pass, in frames of a certain length.
    void pass(double seconds, double frame = 1.0 / 60) {
        for (; seconds > 1e-9; seconds -= frame) {
            const double dt = std::min(seconds, frame);
            advance_clock(dt * 1000);
            sound->update(dt);
        }
    }
    // Lets time pass, and returns the samples that can be heard meanwhile, from -1 to 1.
    std::vector<double> hear(double seconds) {
        const std::string file = folder + "/heard.wav";
        std::filesystem::create_directories(folder);
        EXPECT_TRUE(sound->mixer().record(file));
        pass(seconds);
        EXPECT_TRUE(sound->mixer().record(""));
        const SoundPtr heard = load_sound(file);
        std::vector<double> samples;
        if (heard)
            for (const int16_t x : heard->samples) samples.push_back(x / 32767.0);
        return samples;
    }
    Save& save() { return store->get_save(); }

    const std::string folder;
    std::optional<Store> store;
    std::optional<Audio> sound;
};

// Returns the average loudness of samples.
inline double rms(std::span<const double> samples) {
    double sum = 0;
    for (const double x : samples) sum += x * x;
    return std::sqrt(sum / double(std::max<size_t>(samples.size(), 1)));
}

}  // namespace tuft
