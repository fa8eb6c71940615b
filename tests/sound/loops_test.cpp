#include "sound/synth.h"

#include "../../tools/make-sounds/loudness.h"
#include "support.h"

namespace tuft {
namespace {

TEST_F(SoundTest, APurrGoesOnUntilItsOwnHandleStopsIt) {
    sound->stop_music();
    SoundHandle purr = sound->loop("purr", {.volume = 0.5});
    ASSERT_TRUE(purr);
    EXPECT_EQ(sound->loop("purr", {.volume = 1}).number, purr.number);
    pass(20);
    EXPECT_GT(rms(hear(2)), 0.005);
    purr.stop(0.6);
    EXPECT_TRUE(sound->play("tap"));  // doesn't take the place of the purr that fades
    EXPECT_GT(rms(hear(0.3)), 0.002);
    pass(0.4);
    EXPECT_EQ(rms(hear(0.2)), 0);

    SoundHandle next = sound->loop("purr");
    EXPECT_NE(next.number, purr.number);
    purr.stop();
    EXPECT_EQ(sound->stats().loops, std::vector<std::string>{"purr"});
    next.stop();
    next.stop();
    EXPECT_TRUE(sound->stats().loops.empty());
}

TEST_F(SoundTest, OtherTagsAreStartedAgainAndAgain) {
    SoundHandle scratch = sound->loop("scratch");
    pass(11);
    EXPECT_NEAR(sound->stats().played["scratch"], 11 / 0.55 + 1, 4);  // 400 to 700 ms apart, and the loop itself
    scratch.stop();
    const int so_far = sound->stats().played["scratch"];
    pass(2);
    EXPECT_EQ(sound->stats().played["scratch"], so_far);

    SoundHandle unknown = sound->loop("shutter");
    pass(120);
    EXPECT_EQ(sound->stats().errors.size(), 100u);  // the last ones
    unknown.stop();
}

// ---- Tones and noises

TEST(Synth, TonesBeginAsTheirWaveDoesAndDieAway) {
    const auto samples = [](Wave wave) { return tone_samples(441, 0.1, wave, 0.5, 0); };
    EXPECT_EQ(samples(Wave::sine).size(), 4410u);
    EXPECT_EQ(samples(Wave::sine)[0], 0);
    EXPECT_EQ(samples(Wave::square)[0], 0.5);
    EXPECT_EQ(samples(Wave::sawtooth)[0], -0.5);
    EXPECT_EQ(samples(Wave::triangle)[0], 0.5);
    EXPECT_NEAR(std::abs(samples(Wave::square)[4409]), 0.001, 1e-5);
    EXPECT_TRUE(tone_samples(440, 0, Wave::sine, 1, 0).empty());

    const auto up = tone_samples(200, 1, Wave::sine, 0.5, 800);
    const auto waves = [&](size_t from, size_t to) {
        int crossings = 0;
        for (size_t i = from + 1; i < to; i++) crossings += up[i - 1] < 0 && up[i] >= 0;
        return crossings;
    };
    EXPECT_NEAR(waves(22050 - 2205, 22050 + 2205), 40, 1);  // half way, an octave higher: 400 Hz
    EXPECT_NEAR(waves(44100 - 2205, 44100), 39, 1);         // 800 Hz at the end
}

TEST(Synth, TonesThatNoFormulaCanMakeAreSilent) {
    for (const auto& [hz, volume, to] : {std::array{440.0, 0.0, 0.0}, {440.0, -1.0, 0.0}, {0.0, 0.5, 440.0}, {-5.0, 0.5, 440.0}, {440.0, std::nan(""), 0.0}})
        for (const double x : tone_samples(hz, 0.05, Wave::sine, volume, to)) ASSERT_EQ(x, 0) << hz << " " << volume;
}

TEST(Synth, TheHighPassTakesOutWhatIsDeep) {
    HighPass filter(1200);
    EXPECT_NEAR(filter.b0, 0.922748677, 1e-9);
    EXPECT_NEAR(filter.b1, -1.845497355, 1e-9);
    EXPECT_NEAR(filter.a1, -1.831944901, 1e-9);
    EXPECT_NEAR(filter.a2, 0.859049808, 1e-9);
    for (const auto& [in, out] : {std::pair{1.0, 0.9227487}, {0.0, -0.1550726}, {0.0, -0.1540229}, {0.0, -0.1489463}}) EXPECT_NEAR(filter(in), out, 1e-7);
}

TEST_F(SoundTest, EqualNoisesAreTheSameNoise) {
    std::vector<std::vector<double>> heard;
    pass(0.1);
    for (const double above : {1200.0, 1200.0, 1300.0}) {
        sound->play_noise(0.05, 0.2, above);
        heard.push_back(hear(0.1));
    }
    EXPECT_GT(rms(heard[0]), 0.005);
    EXPECT_EQ(heard[0], heard[1]);
    EXPECT_NE(heard[0], heard[2]);
}

// ---- Mini-games

TEST_F(SoundTest, WhatAGameSaysStandsAboveTheMusic) {
    const double music = make::loudness(hear(14));
    sound->stop_music();
    pass(5);
    sound->play_tone(1047, 0.5, Wave::sine, 0.035);  // the cat next door blinks: now
    EXPECT_GT(make::loudness(hear(0.6)), music + 4);
}

TEST_F(SoundTest, ADeepToneBeginsWithoutAClick) {
    sound->play_tone(196, 0.3, Wave::triangle, 0.045, 185);  // a wrong key
    const auto heard = hear(0.4);
    double last = 0, steepest = 0, most = 0;
    for (const double x : heard) {
        steepest = std::max(steepest, std::abs(x - std::exchange(last, x)));
        most = std::max(most, std::abs(x));
    }
    EXPECT_GT(most, 0.1);
    EXPECT_LT(steepest, most / 20);
}

TEST_F(SoundTest, AGameSoundIsPlayedStepByStep) {
    const SoundTable table = {
        {"three", {Tone{.hz = 500, .seconds = 0.05}, Tone{.delay_ms = 120, .hz = 600, .seconds = 0.05}, Noise{.delay_ms = 230, .seconds = 0.05}}},
        {"win", {Sfx{.tag = "coin", .volume = 0.5}}},
        {"quiet", {}},
    };
    const auto sfx = sound->game_sound_player(table);
    sfx("three");
    EXPECT_EQ(sound->stats().tones_and_noises, 1);
    pass(0.15);
    EXPECT_EQ(sound->stats().tones_and_noises, 2);
    pass(0.1);
    EXPECT_EQ(sound->stats().tones_and_noises, 3);
    sfx("win");  // the game's own, not the engine's
    sfx("quiet");
    EXPECT_EQ(sound->stats().played, (SoundStats::ByTag<int>{{"coin", 1}}));
    sfx("jump");
    EXPECT_EQ(sound->stats().played["hop"], 1);
    sfx("no such sound");
    EXPECT_EQ(sound->stats().errors.size(), 1u);
    sound.reset();
    sfx("three");  // the game may outlive the engine
}

}  // namespace
}  // namespace tuft
