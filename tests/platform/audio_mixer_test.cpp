// What is heard is recorded to a file and read back, as an outside driver does it.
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

std::string temp_file(const std::string& name) { return testing::TempDir() + "tuftwick-" + std::to_string(getpid()) + "-" + name; }

SoundPtr sine(double hz, double seconds, double volume, int rate = SOUND_RATE) {
    std::vector<double> samples(size_t(seconds * rate));
    for (size_t i = 0; i < samples.size(); i++) samples[i] = volume * std::sin(2 * M_PI * hz * double(i) / rate);
    return make_sound(samples, rate);
}

SoundPtr level(double value, double seconds) { return make_sound(std::vector<double>(size_t(seconds * SOUND_RATE), value)); }

struct Desk {
    Mixer mixer{Mixer::Clock::frames};
    int master = mixer.add_bus("Master");
    int sfx = mixer.add_bus("Sfx");

    // What is heard in the next seconds, -1 to 1.
    std::vector<double> hear(double seconds) {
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

double peak(const std::vector<double>& heard, double from, double to) {
    double most = 0;
    for (size_t i = size_t(from * SOUND_RATE); i < std::min(heard.size(), size_t(to * SOUND_RATE)); i++) most = std::max(most, std::abs(heard[i]));
    return most;
}

double biggest_step(const std::vector<double>& heard) {
    double most = 0;
    for (size_t i = 1; i < heard.size(); i++) most = std::max(most, std::abs(heard[i] - heard[i - 1]));
    return most;
}

TEST(Mixer, ASoundAtItsOwnPitchIsHeardSampleForSample) {
    Desk desk;
    SoundPlayer player(desk.mixer);
    const SoundPtr sound = sine(440, 0.2, 0.5);
    player.play(sound, {.bus = desk.sfx});
    const auto heard = desk.hear(0.3);
    ASSERT_NEAR(double(heard.size()), 0.3 * SOUND_RATE, 1);
    for (size_t i = 0; i < heard.size(); i++)
        ASSERT_NEAR(heard[i], i < sound->samples.size() ? sound->samples[i] / 32767.0 : 0, 1e-4) << i;
    EXPECT_FALSE(player.is_playing());
}

TEST(Mixer, PitchOffsetAndFileRateChangeHowLongASoundLasts) {
    struct Case { int rate; double pitch, from, seconds; };
    for (const Case& c : {Case{SOUND_RATE, 2, 0, 0.5}, {SOUND_RATE, 0.5, 0, 2}, {SOUND_RATE, 1, 0.75, 0.25}, {22050, 1, 0, 1}, {22050, 2, 0.5, 0.25}}) {
        Desk desk;
        SoundPlayer player(desk.mixer);
        player.play(sine(300, 1, 0.5, c.rate), {.bus = desk.sfx, .pitch = c.pitch, .start_at = c.from});
        desk.mixer.advance(c.seconds - 0.02);
        EXPECT_TRUE(player.is_playing()) << c.rate << " " << c.pitch;
        desk.mixer.advance(0.04);
        EXPECT_FALSE(player.is_playing()) << c.rate << " " << c.pitch;
    }
}

TEST(Mixer, ALoopJoinsItsEndsAndMayLeaveOutItsBeginning) {
    Desk desk;
    SoundPlayer player(desk.mixer);
    player.play(sine(100, 0.1, 0.5), {.bus = desk.sfx, .pitch = 1.03, .loop = true});  // ten whole waves
    EXPECT_LT(biggest_step(desk.hear(1)), 0.5 * 2 * M_PI * 103 / SOUND_RATE * 1.05);
    EXPECT_TRUE(player.is_playing());

    std::vector<double> samples(4410, 0.25);
    std::fill_n(samples.begin(), 2205, 0.75);  // heard once
    player.play(make_sound(samples), {.bus = desk.sfx, .loop = true, .loop_start = 0.05});
    const auto heard = desk.hear(0.5);
    EXPECT_NEAR(peak(heard, 0.02, 0.049), 0.75, 0.01);
    EXPECT_NEAR(peak(heard, 0.06, 0.5), 0.25, 0.01);
}

TEST(Mixer, FadesRunEvenlyInDecibelsOneAfterTheOther) {
    Desk desk;
    SoundPlayer player(desk.mixer);
    player.play(level(1, 5), {.bus = desk.sfx, .db = -60});
    player.fade({{-20, 0.4}, {-20, 0.2}, {-60, 0.4}}, true);
    const auto heard = desk.hear(1.1);
    const auto db_at = [&](double t) { return 20 * std::log10(std::abs(heard[size_t(t * SOUND_RATE)])); };
    EXPECT_NEAR(db_at(0.2), -40, 0.5);
    EXPECT_NEAR(db_at(0.5), -20, 0.1);
    EXPECT_NEAR(db_at(0.8), -40, 0.5);
    EXPECT_EQ(peak(heard, 1.01, 1.1), 0);
    EXPECT_FALSE(player.is_playing());
}

TEST(Mixer, ASoundThatIsCutOffDoesNotClick) {
    Desk desk;
    SoundPlayer player(desk.mixer);
    for (int what = 0; what < 3; what++) {
        auto doomed = std::make_unique<SoundPlayer>(desk.mixer);
        doomed->play(level(0.5, 1), {.bus = desk.sfx});
        desk.mixer.advance(0.1);
        if (what == 0) doomed->stop();
        if (what == 1) doomed.reset();
        if (what == 2) doomed->play(level(0, 1), {.bus = desk.sfx});
        const auto heard = desk.hear(0.1);
        EXPECT_LT(biggest_step(heard), 0.005) << what;
        EXPECT_EQ(peak(heard, 0.01, 0.1), 0) << what;
    }
}

TEST(Mixer, ASoundCanBeToldToWait) {
    Desk desk;
    SoundPlayer player(desk.mixer);
    player.play(level(0.5, 0.1), {.bus = desk.sfx, .delay = 0.1});
    const auto heard = desk.hear(0.3);
    EXPECT_EQ(peak(heard, 0, 0.0999), 0);
    EXPECT_EQ(heard[4410], heard[8819]);
    EXPECT_NEAR(heard[4410], 0.5, 0.001);
    EXPECT_EQ(peak(heard, 0.2, 0.3), 0);
}

TEST(Mixer, NumbersThatAreNoneHarmNothing) {
    const double nan = std::nan(""), inf = INFINITY;
    for (const double bad : {nan, inf, -inf}) {
        Desk desk;
        SoundPlayer player(desk.mixer), other(desk.mixer);
        player.play(level(0.5, 1), {.bus = desk.sfx, .db = bad, .pitch = bad, .start_at = bad, .loop = true, .loop_start = bad});
        player.fade({{bad, bad}});
        other.play(level(0.5, 1), {.bus = desk.sfx, .delay = bad});
        desk.mixer.set_volume(desk.sfx, bad);
        desk.mixer.advance(bad);
        for (const double x : desk.hear(0.1)) ASSERT_LE(std::abs(x), 1);
        player.play(level(0.5, 1), {.bus = desk.master});
        EXPECT_GT(peak(desk.hear(0.1), 0, 0.1), 0.49) << "the sound goes on";
    }
}

TEST(Mixer, BusesTurnDownMuteAndPassOn) {
    Desk desk;
    SoundPlayer player(desk.mixer);
    player.play(level(0.5, 100), {.bus = desk.sfx});
    const auto heard_after = [&] { return peak(desk.hear(0.1), 0.05, 0.1); };
    EXPECT_NEAR(heard_after(), 0.5, 0.001);
    desk.mixer.set_volume(desk.sfx, -6);
    EXPECT_NEAR(heard_after(), 0.5 * 0.501, 0.001);
    desk.mixer.set_volume(desk.master, -6);
    EXPECT_NEAR(heard_after(), 0.5 * 0.251, 0.001);
    desk.mixer.set_muted(desk.master, true);
    EXPECT_EQ(heard_after(), 0);
    desk.mixer.set_muted(desk.master, false);
    desk.mixer.set_volume(desk.sfx, -80);
    EXPECT_EQ(heard_after(), 0);

    SoundPlayer brief(desk.mixer);  // time passes on a silent bus as well
    brief.play(level(0.5, 0.2), {.bus = desk.sfx});
    desk.mixer.advance(0.3);
    EXPECT_FALSE(brief.is_playing());
}

TEST(Mixer, ABusMayTakeItsTimeToANewVolume) {
    Desk desk;
    SoundPlayer player(desk.mixer);
    player.play(level(0.5, 100), {.bus = desk.sfx});
    desk.mixer.set_volume(desk.sfx, -6, 0.2);
    EXPECT_NEAR(peak(desk.hear(0.1), 0.05, 0.1), 0.25, 0.001);  // the first one holds at once
    struct Case { double db, half_way, there; };
    for (const Case& c : {Case{-80, 0.125, 0}, {0, 0.25, 0.5}}) {
        desk.mixer.set_volume(desk.sfx, c.db, 0.2);
        const auto heard = desk.hear(0.25);
        EXPECT_LT(biggest_step(heard), 0.0002) << c.db;
        EXPECT_NEAR(heard[4410], c.half_way, 0.002) << c.db;
        EXPECT_NEAR(peak(heard, 0.201, 0.25), c.there, c.there * 0.001) << c.db;
    }
    desk.mixer.set_volume(desk.sfx, -80, 0.2);
    desk.mixer.advance(0.1);
    desk.mixer.set_volume(desk.sfx, -80, 0.2);  // asked for again on its way: it takes no longer
    desk.mixer.advance(0.11);
    EXPECT_EQ(peak(desk.hear(0.1), 0, 0.1), 0);
}

TEST(Mixer, TooMuchAtOnceNeverReachesFullScale) {
    double last = 0;
    for (const double volume : {0.3, 0.45, 0.6, 0.9}) {
        Desk desk;
        SoundPlayer one(desk.mixer), other(desk.mixer);
        one.play(sine(200, 0.2, volume), {.bus = desk.sfx});
        other.play(sine(200, 0.2, volume), {.bus = desk.sfx});
        const double most = peak(desk.hear(0.2), 0, 0.2);
        EXPECT_LT(most, 0.999) << volume;
        EXPECT_GT(most, last + 0.01) << volume;  // louder is still louder: nothing is cut off flat
        last = most;
    }
}

TEST(Mixer, TheCompressorHoldsWhatIsAboveItsThreshold) {
    for (const auto& [in, out] : {std::pair{-12.0, -12.0}, {-7.0, -7.0}, {0.0, -5.5}, {6.0, -5.0}}) {
        Compressor compressor{BusCompressor()};
        std::vector<float> samples(SOUND_RATE, float(from_db(in)));
        compressor.run(samples);
        EXPECT_NEAR(to_db(samples.back()), out, 0.05) << in;
    }
}

TEST(Mixer, TheEchoComesBackFainterAndDullerAndThenEnds) {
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
    EXPECT_NEAR(energy(late * 2), 0.35 * 0.32, 2e-3);        // all of its weight …
    EXPECT_LT(samples[late * 2], 0.35 * 0.32 * 0.4);          // … but spread: the edge is gone
    EXPECT_NEAR(energy(late * 3), 0.35 * 0.32 * 0.32, 2e-3);
    EXPECT_TRUE(echo.ringing());
    for (int i = 0; i < 8; i++) {
        std::fill(samples.begin(), samples.end(), 0.0f);
        echo.run(samples);
    }
    EXPECT_FALSE(echo.ringing());
}

TEST(Mixer, AFeedIsHeardAsLongAsItIsFilled) {
    Desk desk;
    const auto feed = std::make_shared<SoundFeed>(22050, 0.12);
    EXPECT_EQ(feed->free_samples(), 2646);
    SoundPlayer player(desk.mixer);
    player.play(feed, {.bus = desk.master});
    const auto fill = [&] { feed->push(std::vector<float>(size_t(feed->free_samples()), 0.5f)); };
    fill();
    EXPECT_EQ(feed->free_samples(), 0);
    desk.mixer.advance(0.06);
    EXPECT_NEAR(feed->free_samples(), 1323, 4);
    fill();
    const auto heard = desk.hear(0.2);
    EXPECT_NEAR(peak(heard, 0.05, 0.11), 0.5, 0.001);
    EXPECT_LT(peak(heard, 0.14, 0.2), 0.01);  // ran dry
    fill();
    EXPECT_NEAR(peak(desk.hear(0.1), 0.05, 0.1), 0.5, 0.001);
}

TEST(Mixer, DamagedSoundFilesAreSilentOnesAndNoMore) {
    const std::string file = temp_file("damaged.wav");
    EXPECT_EQ(load_sound(file), nullptr);  // none there

    Desk desk;
    SoundPlayer player(desk.mixer);
    player.play(sine(440, 0.2, 0.5), {});
    ASSERT_TRUE(desk.mixer.record(file));
    desk.mixer.advance(0.2);
    ASSERT_TRUE(desk.mixer.record(""));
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
    // Any byte of the head may be wrong: whatever comes out, it is a sound that can be played, or none.
    for (size_t i = 0; i < 44; i++) {
        std::string bad = whole;
        bad[i] = char(0xFF);
        if (const SoundPtr sound = load(bad)) {
            EXPECT_LE(sound->samples.size(), whole.size());
            player.play(sound, {.loop = true});
            desk.mixer.advance(0.05);
        }
    }
    std::filesystem::remove(file);
}

TEST(Mixer, RecordsOnlyWhatItCanWrite) {
    Desk desk;
    EXPECT_FALSE(desk.mixer.record("/no/such/folder/heard.wav"));
    desk.mixer.advance(0.1);
    EXPECT_TRUE(desk.mixer.record(""));
}

// The device's thread mixes while the game starts, stops and forgets sounds: the sanitizers watch.
TEST(Mixer, TheDeviceMixesWhileTheGameGoesOn) {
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
    last.play(level(0.1, 0.05), {});
    for (int i = 0; i < 200 && last.is_playing(); i++) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(last.is_playing());
    EXPECT_FALSE(mixer.record(temp_file("never.wav")));
}

TEST(Mixer, SoundSinksToNothingBeforeTheDeviceIsLetGo) {
    const std::string file = temp_file("heard.raw");
    SDL_setenv("SDL_AUDIODRIVER", "disk", 1);
    SDL_setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    SDL_setenv("SDL_DISKAUDIODELAY", "1", 1);  // ms between buffers: a busy machine is in time, too
    for (const bool closed : {false, true}) {
        {
            Mixer mixer(Mixer::Clock::device);
            mixer.add_bus("Master");
            SoundPlayer player(mixer);
            player.play(level(0.5, 1), {.loop = true});
            for (int i = 0; i < 5000 && mixer.playing_count() == 0; i++) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            if (!closed) mixer.set_suspended(true);
            EXPECT_FALSE(mixer.is_muted(0));
        }
        std::vector<float> heard(std::filesystem::file_size(file) / sizeof(float));
        std::ifstream(file, std::ios::binary).read(reinterpret_cast<char*>(heard.data()), std::streamsize(heard.size() * sizeof(float)));
        ASSERT_GT(std::ranges::count_if(heard, [](float x) { return x > 0.49; }), 100);
        EXPECT_EQ(heard.back(), 0) << closed;
    }
    std::filesystem::remove(file);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
}

TEST(Mixer, WithoutADeviceSoundsPassUnheard) {
    SDL_InitSubSystem(SDL_INIT_EVENTS);  // as the window does
    SDL_setenv("SDL_AUDIODRIVER", "none of them", 1);
    {
        Mixer mixer(Mixer::Clock::device);
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        ASSERT_FALSE(mixer.has_device());
        mixer.add_bus("Master");
        SoundPlayer player(mixer);
        player.play(level(0.5, 0.5), {});
        mixer.advance(0.4);
        EXPECT_TRUE(player.is_playing());
        mixer.advance(0.2);
        EXPECT_FALSE(player.is_playing());
    }
    EXPECT_TRUE(SDL_WasInit(SDL_INIT_EVENTS)) << "those are the window's";
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

}  // namespace
}  // namespace tuft
