#include "sound/synth.h"

#include "../../tools/make-sounds/loudness.h"
#include "support.h"

namespace tuft {
namespace {

TEST_F(SoundTest, PurrContinuesUntilItsHandleStopsIt) {
    sound->stop_music();
    SoundHandle purr = sound->loop("purr", {.volume = 0.5});
    ASSERT_TRUE(purr);
    EXPECT_EQ(sound->loop("purr", {.volume = 1}).number, purr.number);
    pass(20);
    EXPECT_GT(rms(hear(2)), 0.005);
    purr.stop(0.6);
    EXPECT_TRUE(sound->play("tap"));  // must not take the voice of the purr, which is still fading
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

TEST_F(SoundTest, LoopsOfOtherTagsRepeatTheEffect) {
    SoundHandle scratch = sound->loop("scratch");
    pass(11);
    EXPECT_NEAR(sound->stats().played["scratch"], 11 / 0.55 + 1, 4);  // every 400 to 700 ms; the loop itself counts as well
    scratch.stop();
    const int played = sound->stats().played["scratch"];
    pass(2);
    EXPECT_EQ(sound->stats().played["scratch"], played);

    SoundHandle unknown = sound->loop("shutter");
    pass(120);
    EXPECT_EQ(sound->stats().errors.size(), 100u);  // older ones are dropped
    unknown.stop();
}

// ---- Tones and noises

TEST(Synth, TonesHaveTheRightWaveAndFadeAway) {
    const auto samples = [](Wave wave) { return tone_samples(441, 0.1, wave, 0.5, 0); };
    EXPECT_EQ(samples(Wave::sine).size(), 4410u);
    EXPECT_EQ(samples(Wave::sine)[0], 0);
    EXPECT_EQ(samples(Wave::square)[0], 0.5);
    EXPECT_EQ(samples(Wave::sawtooth)[0], -0.5);
    EXPECT_EQ(samples(Wave::triangle)[0], 0.5);
    EXPECT_NEAR(std::abs(samples(Wave::square)[4409]), 0.001, 1e-5);
    EXPECT_TRUE(tone_samples(440, 0, Wave::sine, 1, 0).empty());

    const auto glide = tone_samples(200, 1, Wave::sine, 0.5, 800);
    const auto count_periods = [&](size_t start, size_t end) {
        int periods = 0;
        for (size_t i = start + 1; i < end; i++) periods += glide[i - 1] < 0 && glide[i] >= 0;
        return periods;
    };
    EXPECT_NEAR(count_periods(22050 - 2205, 22050 + 2205), 40, 1);  // 400 Hz in the middle
    EXPECT_NEAR(count_periods(44100 - 2205, 44100), 39, 1);         // 800 Hz at the end
}

TEST(Synth, InvalidTonesAreSilent) {
    const struct {
        double hz, volume, end_hz;
    } cases[] = {{440, 0, 0}, {440, -1, 0}, {0, 0.5, 440}, {-5, 0.5, 440}, {440, std::nan(""), 0}};
    for (const auto& [hz, volume, end_hz] : cases)
        for (const double x : tone_samples(hz, 0.05, Wave::sine, volume, end_hz)) ASSERT_EQ(x, 0) << hz << " " << volume;
}

TEST(Synth, HighPassHasTheRightCoefficients) {
    HighPass filter(1200);
    EXPECT_NEAR(filter.b0, 0.922748677, 1e-9);
    EXPECT_NEAR(filter.b1, -1.845497355, 1e-9);
    EXPECT_NEAR(filter.a1, -1.831944901, 1e-9);
    EXPECT_NEAR(filter.a2, 0.859049808, 1e-9);
    const std::pair<double, double> response[] = {{1, 0.9227487}, {0, -0.1550726}, {0, -0.1540229}, {0, -0.1489463}};
    for (const auto& [input, output] : response) EXPECT_NEAR(filter(input), output, 1e-7);
}

TEST_F(SoundTest, EqualNoisesAreGeneratedOnce) {
    std::vector<std::vector<double>> heard;
    pass(0.1);
    for (const double low_cut_hz : {1200.0, 1200.0, 1300.0}) {
        sound->play_noise(0.05, 0.2, low_cut_hz);
        heard.push_back(hear(0.1));
    }
    EXPECT_GT(rms(heard[0]), 0.005);
    EXPECT_EQ(heard[0], heard[1]);
    EXPECT_NE(heard[0], heard[2]);
}

// ---- Mini-games

TEST_F(SoundTest, TonesAreLouderThanTheMusic) {
    const double music = make::loudness(hear(14));
    sound->stop_music();
    pass(5);
    sound->play_tone(1047, 0.5, Wave::sine, 0.035);  // the signal of a mini-game
    EXPECT_GT(make::loudness(hear(0.6)), music + 4);
}

TEST_F(SoundTest, LowTonesStartWithoutAClick) {
    sound->play_tone(196, 0.3, Wave::triangle, 0.045, 185);
    double previous = 0, biggest_step = 0, peak = 0;
    for (const double sample : hear(0.4)) {
        biggest_step = std::max(biggest_step, std::abs(sample - previous));
        peak = std::max(peak, std::abs(sample));
        previous = sample;
    }
    EXPECT_GT(peak, 0.1);
    EXPECT_LT(biggest_step, peak / 20);
}

TEST_F(SoundTest, GameSoundsArePlayedStepByStep) {
    const SoundTable table = {
        {"three",
         {Tone{.hz = 500, .seconds = 0.05},
          Tone{.delay_ms = 120, .hz = 600, .seconds = 0.05},
          Noise{.delay_ms = 230, .seconds = 0.05}}},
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
    sfx("win");  // the game's own sound, not the effect with this tag
    sfx("quiet");
    EXPECT_EQ(sound->stats().played, (SoundStats::ByTag<int>{{"coin", 1}}));
    sfx("jump");
    EXPECT_EQ(sound->stats().played["hop"], 1);
    sfx("no such sound");
    EXPECT_EQ(sound->stats().errors.size(), 1u);
    sound.reset();
    sfx("three");  // the function may be used after the engine has gone
}

}  // namespace
}  // namespace tuft
