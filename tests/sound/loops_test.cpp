// Tests loops, generated tones and noises, and the sounds of mini-games.
#include "sound/synth.h"
#include "support.h"

namespace tuft {
namespace {

// ---- Loops

TEST_F(SoundTest, PurrContinuesUntilItsHandleStopsIt) {
    // The music would be measured together with the purr, and the exact silence at the end would
    // be impossible.
    sound->stop_music();
    SoundHandle purr = sound->loop("purr", {.volume = 0.5});
    ASSERT_TRUE(purr);
    EXPECT_EQ(sound->loop("purr", {.volume = 1}).number, purr.number) << "a second request must return the same loop";
    wait_seconds(20);
    EXPECT_GT(rms(listen_for(2)), 0.005);

    const double fade_seconds = 0.6;
    purr.stop(fade_seconds);
    EXPECT_TRUE(sound->play("tap"));
    EXPECT_GT(rms(listen_for(0.3)), 0.002) << "the tap has cut off the purr, which is still fading";
    // Together with the 0.3 seconds of listening, 0.7 seconds have passed since the stop. The fade
    // of 0.6 seconds is over, so exact silence is expected.
    wait_seconds(0.4);
    EXPECT_EQ(rms(listen_for(0.2)), 0);
}

TEST_F(SoundTest, OldHandleDoesNotStopANewPurr) {
    SoundHandle old_purr = sound->loop("purr");
    old_purr.stop();
    wait_seconds(1);
    SoundHandle new_purr = sound->loop("purr");
    EXPECT_NE(new_purr.number, old_purr.number);
    // The old handle has the same tag as the running loop but another number. Stopping by tag
    // alone would end the new purr here.
    old_purr.stop();
    EXPECT_EQ(sound->stats().loops, std::vector<std::string>{"purr"}) << "the new purr must go on";
    new_purr.stop();
    new_purr.stop();  // stopping a purr twice must do no harm
    EXPECT_TRUE(sound->stats().loops.empty());
}

TEST_F(SoundTest, LoopsOfOtherTagsRepeatTheEffect) {
    const double loop_seconds = 11;
    SoundHandle scratch = sound->loop("scratch");
    wait_seconds(loop_seconds);
    const double average_interval = 0.55;  // seconds; each interval is random, from 0.4 to 0.7 seconds
    const double expected_plays = 1 + loop_seconds / average_interval;  // the first scratch, and its repetitions
    // 1 + 11 / 0.55 = 21 plays are expected, so 17 to 25 are accepted to allow for the random
    // intervals.
    EXPECT_NEAR(sound->stats().played["scratch"], expected_plays, 4);

    scratch.stop();
    const int plays_before_stop = sound->stats().played["scratch"];
    // Two seconds are longer than the longest interval of 0.7 seconds, so a repetition that was
    // still planned would show up in the count.
    wait_seconds(2);
    EXPECT_EQ(sound->stats().played["scratch"], plays_before_stop);
}

TEST_F(SoundTest, OnlyTheLastHundredErrorsAreKept) {
    SoundHandle unknown_effect = sound->loop("shutter");  // There is no such effect, so each repetition is an error.
    const double long_enough_for_more_errors = 120;  // seconds
    // With an average interval of 0.55 seconds, this gives about 218 errors, far more than the
    // list may keep.
    wait_seconds(long_enough_for_more_errors);
    EXPECT_EQ(sound->stats().errors.size(), 100u);
    unknown_effect.stop();
}

// ---- Tones and noises

std::vector<double> samples_of(const Tone& tone) {
    return tone_samples(tone.hz, tone.seconds, tone.wave, tone.volume, tone.end_hz);
}

TEST(Synth, TonesHaveTheRightWaveAndFadeAway) {
    const auto make_tone = [](Wave wave) {
        return samples_of({.hz = 441, .seconds = 0.1, .wave = wave, .volume = 0.5});
    };
    // 0.1 seconds at 44100 samples per second are 4410 samples.
    EXPECT_EQ(make_tone(Wave::sine).size(), 4410u);
    EXPECT_EQ(make_tone(Wave::sine).front(), 0);
    EXPECT_EQ(make_tone(Wave::square).front(), 0.5);
    EXPECT_EQ(make_tone(Wave::sawtooth).front(), -0.5);
    EXPECT_EQ(make_tone(Wave::triangle).front(), 0.5);
    // A square wave has no values between its two extremes, so its last sample shows directly how
    // far the tone has faded. The sign depends on the phase and is ignored.
    EXPECT_NEAR(std::abs(make_tone(Wave::square).back()), 0.001, 1e-5);
    EXPECT_TRUE(samples_of({.hz = 440, .seconds = 0, .volume = 1}).empty());
}

TEST(Synth, PitchOfAGlidingToneRisesEvenlyInOctaves) {
    // From 200 to 800 Hz are two octaves. Halfway, the tone has risen by one octave to 400 Hz,
    // whereas an even rise in Hz would give 500 Hz.
    const std::vector<double> glide = samples_of({.hz = 200, .seconds = 1, .volume = 0.5, .end_hz = 800});
    // Returns the number of periods that start between two times, in milliseconds.
    const auto count_periods = [&](size_t start_ms, size_t end_ms) {
        const size_t start = start_ms * SOUND_RATE / 1000, end = end_ms * SOUND_RATE / 1000;
        int periods = 0;
        for (size_t i = start + 1; i < end; i++) {
            const bool period_starts = glide[i - 1] < 0 && glide[i] >= 0;
            if (period_starts) periods++;
        }
        return periods;
    };
    EXPECT_NEAR(count_periods(450, 550), 40, 1) << "the tone must have 400 Hz in the middle";
    // The frequency rises from about 746 to 800 Hz in these 50 milliseconds. The average of about
    // 773 Hz gives 773 * 0.05 = 38.6 periods.
    EXPECT_NEAR(count_periods(950, 1000), 39, 1) << "the tone must have nearly 800 Hz at the end";
}

TEST(Synth, InvalidTonesAreSilent) {
    // NaN needs its own case, because every comparison such as volume <= 0 is false for it.
    const Tone invalid_tones[] = {
        {.hz = 440, .volume = 0},
        {.hz = 440, .volume = -1},
        {.hz = 0, .volume = 0.5, .end_hz = 440},
        {.hz = -5, .volume = 0.5, .end_hz = 440},
        {.hz = 440, .volume = std::nan("")},
    };
    for (Tone tone : invalid_tones) {
        tone.seconds = 0.05;
        // Both an empty list and a list of zeros count as silent.
        for (const double sample : samples_of(tone)) ASSERT_EQ(sample, 0) << tone.hz << " Hz, volume " << tone.volume;
    }
}

TEST(Synth, HighPassHasTheRightCoefficients) {
    HighPass filter(1200);
    EXPECT_NEAR(filter.b0, 0.922748677, 1e-9);
    EXPECT_NEAR(filter.b1, -1.845497355, 1e-9);
    EXPECT_NEAR(filter.a1, -1.831944901, 1e-9);
    EXPECT_NEAR(filter.a2, 0.859049808, 1e-9);

    // The outputs depend on the earlier inputs, so the filter must be unused before this loop. For
    // example, the second output is b1 - a1 * b0 = -1.8454974 + 1.8319449 * 0.9227487 = -0.15507.
    const struct { double input, output; } impulse_response[] = {
        {.input = 1, .output = 0.9227487},
        {.input = 0, .output = -0.1550726},
        {.input = 0, .output = -0.1540229},
        {.input = 0, .output = -0.1489463},
    };
    for (const auto& [input, output] : impulse_response) EXPECT_NEAR(filter(input), output, 1e-7);
}

TEST_F(SoundTest, EqualNoisesAreGeneratedOnce) {
    const auto play_noise = [&](double low_cut_hz) {
        const double seconds = 0.05, volume = 0.2;
        sound->play_noise(seconds, volume, low_cut_hz);
        // Listening for longer than the noise lasts lets it end before the next one starts, so the
        // recordings can be compared sample by sample.
        return listen_for(0.1);
    };
    wait_seconds(0.1);  // Just after the engine's start, the volume still changes.
    const std::vector<double> noise = play_noise(1200);
    const std::vector<double> equal_noise = play_noise(1200);
    const std::vector<double> other_noise = play_noise(1300);
    EXPECT_GT(rms(noise), 0.005);
    EXPECT_EQ(noise, equal_noise) << "the engine must play the same samples again, not generate new random ones";
    EXPECT_NE(noise, other_noise);
}

// ---- Mini-games

TEST_F(SoundTest, TonesAreLouderThanTheMusic) {
    // The music has to be measured first, because it is silenced before the tone is played.
    const double music_loudness = loudness(listen_for(SECONDS_FOR_A_PHRASE));
    silence_music();
    const double hz = 1047, seconds = 0.5, quiet_volume = 0.035;  // as quiet as the signals of mini-games
    sound->play_tone(hz, seconds, Wave::sine, quiet_volume);
    const double tone_loudness = loudness(listen_for(0.6));
    constexpr double CLEARLY_LOUDER = 4;  // dB
    EXPECT_GT(tone_loudness, music_loudness + CLEARLY_LOUDER);
}

TEST_F(SoundTest, LowTonesStartWithoutAClick) {
    const double hz = 196, seconds = 0.3, volume = 0.045, end_hz = 185;
    sound->play_tone(hz, seconds, Wave::triangle, volume, end_hz);
    // Starting from 0 makes the jump from silence to the first sample count as a step. A triangle
    // wave begins at its full volume, so without a smooth start this step would be as big as the
    // peak.
    double previous = 0, biggest_step = 0, peak = 0;
    for (const double sample : listen_for(0.4)) {
        biggest_step = std::max(biggest_step, std::abs(sample - previous));
        peak = std::max(peak, std::abs(sample));
        previous = sample;
    }
    EXPECT_GT(peak, 0.1);
    // A triangle wave of 196 Hz has a period of 225 samples and changes by about peak / 56 per
    // sample, so the wave itself stays well below this limit.
    EXPECT_LT(biggest_step, peak / 20);
}

const SoundTable GAME_SOUNDS = {
    {"three steps",
     {Tone{.hz = 500, .seconds = 0.05},
      Tone{.delay_ms = 120, .hz = 600, .seconds = 0.05},
      Noise{.delay_ms = 230, .seconds = 0.05}}},
    {"win", {Sfx{.tag = "coin", .volume = 0.5}}},
    {"quiet", {}},
};

TEST_F(SoundTest, GameSoundsArePlayedStepByStep) {
    const auto play = sound->game_sound_player(GAME_SOUNDS);
    play("three steps");
    EXPECT_EQ(sound->stats().tones_and_noises, 1);
    // The delays count from the call of play, not from the previous step: the second step is due
    // at 120 ms and checked at 150 ms, and the third is due at 230 ms and checked at 250 ms.
    wait_seconds(0.15);
    EXPECT_EQ(sound->stats().tones_and_noises, 2);
    wait_seconds(0.1);
    EXPECT_EQ(sound->stats().tones_and_noises, 3);

    sound.reset();
    play("three steps");  // must do no harm, although the engine doesn't exist any more
}

TEST_F(SoundTest, GameSoundsArePreferredToEffectsOfTheSameName) {
    const auto play = sound->game_sound_player(GAME_SOUNDS);
    play("win");
    play("quiet");
    // Comparing the whole map shows that "quiet" has played nothing. Its empty list in the table
    // is a valid sound, not a missing one.
    EXPECT_EQ(sound->stats().played, (SoundStats::ByTag<int>{{"coin", 1}}));
    play("jump");  // isn't in the game's table, but an alias of the effect "hop"
    EXPECT_EQ(sound->stats().played["hop"], 1);
    play("no such sound");
    // A single error means that neither "quiet" nor the alias "jump" was reported as unknown.
    EXPECT_EQ(sound->stats().errors.size(), 1u);
}

}  // namespace
}  // namespace tuft
