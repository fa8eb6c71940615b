// Helpers for tests of the sound engine. The class SoundTest has an engine with its own save file, and a clock that
// stands still unless a test waits or listens.
#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "../../tools/make-sounds/loudness.h"
#include "platform/audio_mixer.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "sound/audio.h"
#include "store/store.h"

namespace tuft {

using make::loudness;

class SoundTest : public testing::Test {
protected:
    SoundTest()
        : folder((std::filesystem::temp_directory_path() / ("tuftwick-sound-" + std::to_string(getpid()))).string()) {
        constexpr double START_MS = 1'707'134'400'000;  // 5 February 2024, 12:00 UTC
        freeze_clock(START_MS);
        seed_system_random(7);
        store.emplace(folder + "/save.json");
        const bool without_device = true;
        sound.emplace(*store, without_device);
    }
    ~SoundTest() override {
        sound.reset();  // The engine uses the store, so it has to be destroyed first.
        store.reset();
        std::filesystem::remove_all(folder);
    }

    // Runs the engine for some seconds, in frames of the given length.
    void wait_seconds(double seconds, double frame_seconds = 1.0 / 60) {
        double seconds_left = seconds;
        while (seconds_left > 1e-9) {
            const double dt = std::min(seconds_left, frame_seconds);
            advance_clock(dt * 1000);
            sound->update(dt);
            seconds_left -= frame_seconds;
        }
    }
    // Like `wait_seconds`, but with one frame per second. This is much faster, and less precise.
    void wait_quickly(double seconds) { wait_seconds(seconds, 1); }

    // Waits until the engine has read the mute setting and the volumes again, which it does once a second.
    void wait_for_settings() { wait_seconds(1.1); }
    // Stops the music, and waits until it has faded out.
    void silence_music() {
        sound->stop_music();
        wait_seconds(5);
    }

    // Runs the engine for some seconds, and returns the samples that are played in this time, from -1 to 1.
    std::vector<double> listen_for(double seconds) {
        const std::string file = folder + "/heard.wav";
        std::filesystem::create_directories(folder);
        EXPECT_TRUE(sound->mixer().record(file));
        wait_seconds(seconds);
        const std::string end_recording;
        EXPECT_TRUE(sound->mixer().record(end_recording));
        const SoundPtr heard = load_sound(file);
        if (!heard) return {};
        std::vector<double> samples;
        for (const int16_t sample : heard->samples) samples.push_back(sample / 32767.0);
        return samples;
    }

    // Returns the current volume of the bus "Sfx", "Music" or "Amb".
    double bus_db(const char* bus) { return sound->mixer().volume(sound->mixer().find_bus(bus)); }
    Save& save() { return store->get_save(); }

    // The music pauses between its phrases. In this many seconds after the start, it plays at least one whole phrase.
    static constexpr double SECONDS_FOR_A_PHRASE = 14;

    const std::string folder;
    std::optional<Store> store;
    std::optional<Audio> sound;
};

// Returns the average level of samples (their root mean square).
inline double rms(std::span<const double> samples) {
    double sum = 0;
    for (const double sample : samples) sum += sample * sample;
    return std::sqrt(sum / double(std::max<size_t>(samples.size(), 1)));
}

}  // namespace tuft
