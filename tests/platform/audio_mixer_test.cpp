// These tests record the mixer to a file, as the outside driver does, and look at the samples.
#include "platform/audio_mixer.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <thread>

#include "platform/internal/audio_effects.h"

namespace tuft {
namespace {

std::string temp_file(const std::string& name) {
    return testing::TempDir() + "tuftwick-" + std::to_string(getpid()) + "-" + name;
}

SoundPtr sine(double hz, double seconds, double volume, int rate = SOUND_RATE) {
    std::vector<double> samples(size_t(seconds * rate));
    for (size_t i = 0; i < samples.size(); i++) samples[i] = volume * std::sin(2 * M_PI * hz * double(i) / rate);
    return make_sound(samples, rate);
}

// Returns a sound whose samples all have the same value.
SoundPtr constant(double value, double seconds) {
    return make_sound(std::vector<double>(size_t(seconds * SOUND_RATE), value));
}

// A mixer with two buses, whose output can be recorded.
struct Studio {
    Mixer mixer{Mixer::Clock::frames};
    int master = mixer.add_bus("Master");
    int sfx = mixer.add_bus("Sfx");

    // Lets time pass, and returns the samples that are heard meanwhile, from -1 to 1.
    std::vector<double> record(double seconds) {
        const std::string file = temp_file("heard.wav");
        EXPECT_TRUE(mixer.record(file));
        for (double left = seconds; left > 1e-9; left -= 1.0 / 60) mixer.advance(std::min(left, 1.0 / 60));
        EXPECT_TRUE(mixer.record(""));
        const SoundPtr sound = load_sound(file);
        std::filesystem::remove(file);
        std::vector<double> heard;
        if (sound)
            for (int16_t x : sound->samples) heard.push_back(x / 32767.0);
        return heard;
    }
};

// Returns the largest sample between two moments, in seconds.
double peak(const std::vector<double>& heard, double from, double to) {
    const size_t end = std::min(heard.size(), size_t(to * SOUND_RATE));
    double largest = 0;
    for (size_t i = size_t(from * SOUND_RATE); i < end; i++) largest = std::max(largest, std::abs(heard[i]));
    return largest;
}

// Returns the largest difference between neighbouring samples. A large one is heard as a click.
double largest_jump(const std::vector<double>& heard) {
    double largest = 0;
    for (size_t i = 1; i < heard.size(); i++) largest = std::max(largest, std::abs(heard[i] - heard[i - 1]));
    return largest;
}

TEST(Mixer, SoundAtItsOwnPitchIsUnchanged) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    const SoundPtr sound = sine(440, 0.2, 0.5);
    player.play(sound, {.bus = studio.sfx});
    const auto heard = studio.record(0.3);
    ASSERT_NEAR(double(heard.size()), 0.3 * SOUND_RATE, 1);
    for (size_t i = 0; i < heard.size(); i++)
        ASSERT_NEAR(heard[i], i < sound->samples.size() ? sound->samples[i] / 32767.0 : 0, 1e-4) << i;
    EXPECT_FALSE(player.is_playing());
}

TEST(Mixer, PitchStartAndSampleRateChangeTheDuration) {
    struct Case { int rate; double pitch, from, seconds; };
    constexpr Case CASES[] = {
        {SOUND_RATE, 2, 0, 0.5}, {SOUND_RATE, 0.5, 0, 2}, {SOUND_RATE, 1, 0.75, 0.25}, {22050, 1, 0, 1}, {22050, 2, 0.5, 0.25},
    };
    for (const Case& c : CASES) {
        Studio studio;
        SoundPlayer player(studio.mixer);
        player.play(sine(300, 1, 0.5, c.rate), {.bus = studio.sfx, .pitch = c.pitch, .start_at = c.from});
        studio.mixer.advance(c.seconds - 0.02);
        EXPECT_TRUE(player.is_playing()) << c.rate << " " << c.pitch;
        studio.mixer.advance(0.04);
        EXPECT_FALSE(player.is_playing()) << c.rate << " " << c.pitch;
    }
}

TEST(Mixer, LoopsRepeatWithoutAClickFromTheirLoopStart) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    const SoundPtr ten_waves = sine(100, 0.1, 0.5);  // whole ones, so that the end continues at the beginning
    player.play(ten_waves, {.bus = studio.sfx, .pitch = 1.03, .loop = true});
    EXPECT_LT(largest_jump(studio.record(1)), 0.5 * 2 * M_PI * 103 / SOUND_RATE * 1.05);
    EXPECT_TRUE(player.is_playing());

    std::vector<double> samples(4410, 0.25);
    std::fill_n(samples.begin(), 2205, 0.75);  // this part is skipped when the loop repeats
    player.play(make_sound(samples), {.bus = studio.sfx, .loop = true, .loop_start = 0.05});
    const auto heard = studio.record(0.5);
    EXPECT_NEAR(peak(heard, 0.02, 0.049), 0.75, 0.01);
    EXPECT_NEAR(peak(heard, 0.06, 0.5), 0.25, 0.01);
}

TEST(Mixer, FadesChangeEvenlyInDecibels) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    player.play(constant(1, 5), {.bus = studio.sfx, .db = -60});
    player.fade({{-20, 0.4}, {-20, 0.2}, {-60, 0.4}}, true);
    const auto heard = studio.record(1.1);
    const auto db_at = [&](double t) { return 20 * std::log10(std::abs(heard[size_t(t * SOUND_RATE)])); };
    EXPECT_NEAR(db_at(0.2), -40, 0.5);
    EXPECT_NEAR(db_at(0.5), -20, 0.1);
    EXPECT_NEAR(db_at(0.8), -40, 0.5);
    EXPECT_EQ(peak(heard, 1.01, 1.1), 0);
    EXPECT_FALSE(player.is_playing());
}

TEST(Mixer, EndingASoundEarlyDoesNotClick) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    enum Way { stopped, destroyed, replaced };
    for (const Way way : {stopped, destroyed, replaced}) {
        auto doomed = std::make_unique<SoundPlayer>(studio.mixer);
        doomed->play(constant(0.5, 1), {.bus = studio.sfx});
        studio.mixer.advance(0.1);
        if (way == stopped) doomed->stop();
        if (way == destroyed) doomed.reset();
        if (way == replaced) doomed->play(constant(0, 1), {.bus = studio.sfx});
        const auto heard = studio.record(0.1);
        EXPECT_LT(largest_jump(heard), 0.005) << way;
        EXPECT_EQ(peak(heard, 0.01, 0.1), 0) << way;
    }
}

TEST(Mixer, SoundsCanStartWithADelay) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    player.play(constant(0.5, 0.1), {.bus = studio.sfx, .delay = 0.1});
    const auto heard = studio.record(0.3);
    EXPECT_EQ(peak(heard, 0, 0.0999), 0);
    EXPECT_EQ(heard[4410], heard[8819]);
    EXPECT_NEAR(heard[4410], 0.5, 0.001);
    EXPECT_EQ(peak(heard, 0.2, 0.3), 0);
}

TEST(Mixer, NanAndInfinityAreHarmless) {
    const double nan = std::nan(""), inf = INFINITY;
    for (const double bad : {nan, inf, -inf}) {
        Studio studio;
        SoundPlayer player(studio.mixer), other(studio.mixer);
        player.play(constant(0.5, 1),
                    {.bus = studio.sfx, .db = bad, .pitch = bad, .start_at = bad, .loop = true, .loop_start = bad});
        player.fade({{bad, bad}});
        other.play(constant(0.5, 1), {.bus = studio.sfx, .delay = bad});
        studio.mixer.set_volume(studio.sfx, bad);
        studio.mixer.advance(bad);
        for (const double x : studio.record(0.1)) ASSERT_LE(std::abs(x), 1);
        player.play(constant(0.5, 1), {.bus = studio.master});
        EXPECT_GT(peak(studio.record(0.1), 0, 0.1), 0.49) << "later sounds are still heard";
    }
}

TEST(Mixer, BusesApplyVolumeAndMuting) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    player.play(constant(0.5, 100), {.bus = studio.sfx});
    const auto heard_after = [&] { return peak(studio.record(0.1), 0.05, 0.1); };
    EXPECT_NEAR(heard_after(), 0.5, 0.001);
    studio.mixer.set_volume(studio.sfx, -6);
    EXPECT_NEAR(heard_after(), 0.5 * 0.501, 0.001);
    studio.mixer.set_volume(studio.master, -6);
    EXPECT_NEAR(heard_after(), 0.5 * 0.251, 0.001);
    studio.mixer.set_muted(studio.master, true);
    EXPECT_EQ(heard_after(), 0);
    studio.mixer.set_muted(studio.master, false);
    studio.mixer.set_volume(studio.sfx, -80);
    EXPECT_EQ(heard_after(), 0);

    SoundPlayer brief(studio.mixer);  // sounds also end on a silent bus
    brief.play(constant(0.5, 0.2), {.bus = studio.sfx});
    studio.mixer.advance(0.3);
    EXPECT_FALSE(brief.is_playing());
}

TEST(Mixer, BusesFadeToANewVolume) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    player.play(constant(0.5, 100), {.bus = studio.sfx});
    studio.mixer.set_volume(studio.sfx, -6, 0.2);
    EXPECT_NEAR(peak(studio.record(0.1), 0.05, 0.1), 0.25, 0.001);  // the first volume holds at once
    struct Case { double db, half_way, there; };
    for (const Case& c : {Case{-80, 0.125, 0}, {0, 0.25, 0.5}}) {
        studio.mixer.set_volume(studio.sfx, c.db, 0.2);
        const auto heard = studio.record(0.25);
        EXPECT_LT(largest_jump(heard), 0.0002) << c.db;
        EXPECT_NEAR(heard[4410], c.half_way, 0.002) << c.db;
        EXPECT_NEAR(peak(heard, 0.201, 0.25), c.there, c.there * 0.001) << c.db;
    }
    studio.mixer.set_volume(studio.sfx, -80, 0.2);
    studio.mixer.advance(0.1);
    studio.mixer.set_volume(studio.sfx, -80, 0.2);  // setting the same volume again doesn't restart the fade
    studio.mixer.advance(0.11);
    EXPECT_EQ(peak(studio.record(0.1), 0, 0.1), 0);
}

TEST(Mixer, LoudSoundsNeverReachFullScale) {
    double last = 0;
    for (const double volume : {0.3, 0.45, 0.6, 0.9}) {
        Studio studio;
        SoundPlayer one(studio.mixer), other(studio.mixer);
        one.play(sine(200, 0.2, volume), {.bus = studio.sfx});
        other.play(sine(200, 0.2, volume), {.bus = studio.sfx});
        const double most = peak(studio.record(0.2), 0, 0.2);
        EXPECT_LT(most, 0.999) << volume;
        EXPECT_GT(most, last + 0.01) << volume;  // a louder sound is still louder, so peaks are compressed, not cut off
        last = most;
    }
}

TEST(Mixer, TheCompressorReducesLevelsAboveItsThreshold) {
    for (const auto& [in, out] : {std::pair{-12.0, -12.0}, {-7.0, -7.0}, {0.0, -5.5}, {6.0, -5.0}}) {
        Compressor compressor{BusCompressor()};
        std::vector<float> samples(SOUND_RATE, float(from_db(in)));
        compressor.run(samples);
        EXPECT_NEAR(to_db(samples.back()), out, 0.05) << in;
    }
}

TEST(Mixer, EchoesGetQuieterAndDullerAndEnd) {
    Echo echo{BusEcho()};
    std::vector<float> samples(SOUND_RATE * 2, 0.0f);
    samples[0] = 1;
    echo.run(samples);
    const size_t late = size_t(0.33 * SOUND_RATE);
    EXPECT_NEAR(samples[late], 0.35, 1e-3);
    const auto energy = [&](size_t from) {
        double sum = 0;
        for (size_t i = from; i < from + late / 2; i++) sum += samples[i];
        return sum;
    };
    EXPECT_NEAR(energy(late * 2), 0.35 * 0.32, 2e-3);        // as loud as it should be,
    EXPECT_LT(samples[late * 2], 0.35 * 0.32 * 0.4);          // but softened by the low-pass filter
    EXPECT_NEAR(energy(late * 3), 0.35 * 0.32 * 0.32, 2e-3);
    EXPECT_TRUE(echo.is_ringing());
    for (int i = 0; i < 8; i++) {
        std::fill(samples.begin(), samples.end(), 0.0f);
        echo.run(samples);
    }
    EXPECT_FALSE(echo.is_ringing());
}

TEST(Mixer, AFeedPlaysWhileItIsFilled) {
    Studio studio;
    const auto feed = std::make_shared<SoundFeed>(22050, 0.12);
    EXPECT_EQ(feed->free_samples(), 2646);
    SoundPlayer player(studio.mixer);
    player.play(feed, {.bus = studio.master});
    const auto fill = [&] { feed->push(std::vector<float>(size_t(feed->free_samples()), 0.5f)); };
    fill();
    EXPECT_EQ(feed->free_samples(), 0);
    studio.mixer.advance(0.06);
    EXPECT_NEAR(feed->free_samples(), 1323, 4);
    fill();
    const auto heard = studio.record(0.2);
    EXPECT_NEAR(peak(heard, 0.05, 0.11), 0.5, 0.001);
    EXPECT_LT(peak(heard, 0.14, 0.2), 0.01);  // the feed is empty
    fill();
    EXPECT_NEAR(peak(studio.record(0.1), 0.05, 0.1), 0.5, 0.001);
}

TEST(Mixer, DamagedSoundFilesAreHarmless) {
    const std::string file = temp_file("damaged.wav");
    EXPECT_EQ(load_sound(file), nullptr);  // the file doesn't exist

    Studio studio;
    SoundPlayer player(studio.mixer);
    player.play(sine(440, 0.2, 0.5), {});
    ASSERT_TRUE(studio.mixer.record(file));
    studio.mixer.advance(0.2);
    ASSERT_TRUE(studio.mixer.record(""));
    std::ifstream in(file, std::ios::binary);
    const std::string whole((std::istreambuf_iterator<char>(in)), {});
    ASSERT_GT(whole.size(), 17000u);

    const auto load = [&](const std::string& bytes) {
        std::ofstream(file, std::ios::binary) << bytes;
        return load_sound(file);
    };
    EXPECT_EQ(load(""), nullptr);
    EXPECT_EQ(load("RIFF"), nullptr);
    EXPECT_EQ(load("This is no sound at all, but a letter to the Fip."), nullptr);
    EXPECT_EQ(load(whole.substr(0, 44)), nullptr);
    const SoundPtr half = load(whole.substr(0, 9000));
    ASSERT_TRUE(half);
    EXPECT_LT(half->samples.size(), 4500u);
    // Damage each byte of the header in turn. The file must give no sound, or one that can be played.
    for (size_t i = 0; i < 44; i++) {
        std::string bad = whole;
        bad[i] = char(0xFF);
        if (const SoundPtr sound = load(bad)) {
            EXPECT_LE(sound->samples.size(), whole.size());
            player.play(sound, {.loop = true});
            studio.mixer.advance(0.05);
        }
    }
    std::filesystem::remove(file);
}

TEST(Mixer, RecordingFailsIfTheFileCannotBeWritten) {
    Studio studio;
    EXPECT_FALSE(studio.mixer.record("/no/such/folder/heard.wav"));
    studio.mixer.advance(0.1);
    EXPECT_TRUE(studio.mixer.record(""));
}

// Lets the device's thread mix while the game starts, stops and frees sounds. Sanitizers find errors between the
// threads.
TEST(Mixer, TheDeviceThreadMixesWhileTheGameChangesSounds) {
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    Mixer mixer(Mixer::Clock::device);
    ASSERT_TRUE(mixer.has_device());
    mixer.add_bus("Master", {BusCompressor{}});
    mixer.add_bus("Music", {BusEcho{}});
    std::vector<SoundPlayer> players;
    for (int i = 0; i < 400; i++) {
        if (players.size() < 40) players.emplace_back(mixer);
        SoundPlayer& player = players[size_t(i * 7) % players.size()];
        player.play(sine(200 + i, 0.02 + 0.001 * i, 0.3), {.bus = i % 2, .loop = i % 5 == 0});
        if (i % 3 == 0) player.fade({{-30, 0.01}}, i % 2 == 0);
        if (i % 11 == 0) players.erase(players.begin());
        if (i % 13 == 0) mixer.set_muted(0, i % 2 == 0);
        if (i % 50 == 0) mixer.change_device();
        mixer.advance(0.001);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    players.clear();
    SoundPlayer last(mixer);
    last.play(constant(0.1, 0.05), {});
    for (int i = 0; i < 200 && last.is_playing(); i++) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(last.is_playing());
    EXPECT_FALSE(mixer.record(temp_file("never.wav")));
}

TEST(Mixer, SoundFadesOutBeforeTheDeviceCloses) {
    const std::string file = temp_file("heard.raw");
    SDL_setenv("SDL_AUDIODRIVER", "disk", 1);
    SDL_setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    SDL_setenv("SDL_DISKAUDIODELAY", "1", 1);  // milliseconds between two buffers
    for (const bool closed : {false, true}) {
        {
            Mixer mixer(Mixer::Clock::device);
            mixer.add_bus("Master");
            SoundPlayer player(mixer);
            player.play(constant(0.5, 1), {.loop = true});
            for (int i = 0; i < 5000 && mixer.playing_count() == 0; i++)
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            if (!closed) mixer.set_suspended(true);
            EXPECT_FALSE(mixer.is_muted(0));
        }
        std::vector<float> heard(std::filesystem::file_size(file) / sizeof(float));
        std::ifstream in(file, std::ios::binary);
        in.read(reinterpret_cast<char*>(heard.data()), std::streamsize(heard.size() * sizeof(float)));
        ASSERT_GT(std::ranges::count_if(heard, [](float x) { return x > 0.49; }), 100);
        EXPECT_EQ(heard.back(), 0) << closed;
    }
    std::filesystem::remove(file);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
}

TEST(Mixer, SoundsEndEvenWithoutADevice) {
    SDL_InitSubSystem(SDL_INIT_EVENTS);  // the window does this in the game
    SDL_setenv("SDL_AUDIODRIVER", "none of them", 1);
    {
        Mixer mixer(Mixer::Clock::device);
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        ASSERT_FALSE(mixer.has_device());
        mixer.add_bus("Master");
        SoundPlayer player(mixer);
        player.play(constant(0.5, 0.5), {});
        mixer.advance(0.4);
        EXPECT_TRUE(player.is_playing());
        mixer.advance(0.2);
        EXPECT_FALSE(player.is_playing());
    }
    EXPECT_TRUE(SDL_WasInit(SDL_INIT_EVENTS)) << "the window still needs SDL's events";
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

}  // namespace
}  // namespace tuft
