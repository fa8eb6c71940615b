// Tests of the mixer. Most tests record its output, and check the loudness at certain moments.
#include "platform/audio_mixer.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>
#include <thread>

#include "platform/internal/audio_effects.h"

namespace tuft {
namespace {

// The process id in the name keeps test processes that run at the same time from writing to each
// other's files. Within one process the same name gives the same path, so a test has to remove its
// file before the name is used again.
std::string temp_file(const std::string& name) {
    return testing::TempDir() + "tuftwick-" + std::to_string(getpid()) + "-" + name;
}

// The sound starts at phase zero, so its first sample is 0. The number of samples is rounded down,
// and a rate other than SOUND_RATE changes that number but not the duration or the pitch.
SoundPtr sine(double hz, double seconds, double amplitude, int rate = SOUND_RATE) {
    std::vector<double> samples(size_t(seconds * rate));
    // The phase is computed from the index instead of being added up, so that rounding errors
    // don't grow over a long sound.
    for (size_t i = 0; i < samples.size(); i++) samples[i] = amplitude * std::sin(2 * M_PI * hz * double(i) / rate);
    return make_sound(samples, rate);
}

// Returns a sound whose samples all have the same value.
SoundPtr constant(double value, double seconds) {
    // With a constant sound, each recorded sample is simply this value times the current gain, so
    // tests can read fades and volumes directly from the output. It also starts and ends at full
    // level, so a sudden cut shows up as a large jump.
    return make_sound(std::vector<double>(size_t(seconds * SOUND_RATE), value));
}

// A mixer with two buses, whose output can be recorded. Time only passes in `record` and `mixer.advance`.
struct Studio {
    Mixer mixer{Mixer::Clock::frames};
    // Members are initialised in the order of their declaration, so the mixer has to stay above
    // the buses that are added to it.
    int master = mixer.add_bus("Master");
    int sfx = mixer.add_bus("Sfx");

    // Runs the mixer for this time, and returns the samples of its output, from -1 to 1.
    std::vector<double> record(double seconds) {
        constexpr double FRAME = 1.0 / 60;
        const std::string file = temp_file("heard.wav");
        // This is EXPECT and not ASSERT, because ASSERT can only be used in functions that return
        // void.
        EXPECT_TRUE(mixer.record(file));
        // Repeated subtraction of 1/60 leaves a tiny rounding error. Without the limit of 1e-9, a
        // recording of 0.1 seconds could get another, nearly empty step after its six frames. The
        // minimum below shortens the last step if the time isn't a whole number of frames.
        for (double seconds_left = seconds; seconds_left > 1e-9; seconds_left -= FRAME)
            mixer.advance(std::min(seconds_left, FRAME));
        // The recording has to end before the file is loaded below.
        EXPECT_TRUE(mixer.record("")) << "ends the recording";
        const SoundPtr sound = load_sound(file);
        std::filesystem::remove(file);
        std::vector<double> heard;
        // If the file can't be loaded, the result is empty. `peak` then returns 0, but `sample_at`
        // doesn't check its index, so its callers need a recording that reaches beyond their
        // moment.
        if (sound)
            for (const int16_t sample : sound->samples) heard.push_back(sample / 32767.0);
        return heard;
    }
};

// Returns the sample at a moment, in seconds.
double sample_at(const std::vector<double>& heard, double seconds) { return heard[size_t(seconds * SOUND_RATE)]; }

// Returns the largest absolute value of all samples between two moments, in seconds.
double peak(const std::vector<double>& heard, double from, double to) {
    // The end is limited to the recording, so callers can pass its full duration even if rounding
    // has made it a sample shorter. A range without samples gives 0.
    const size_t end = std::min(heard.size(), size_t(to * SOUND_RATE));
    double largest = 0;
    for (size_t i = size_t(from * SOUND_RATE); i < end; i++) largest = std::max(largest, std::abs(heard[i]));
    return largest;
}

// Returns the largest difference between neighbouring samples. A large one is heard as a click.
double largest_jump(const std::vector<double>& heard) {
    double largest = 0;
    // Only samples within the recording are compared. A jump between the last sample before the
    // recording and its first one isn't seen.
    for (size_t i = 1; i < heard.size(); i++) largest = std::max(largest, std::abs(heard[i] - heard[i - 1]));
    return largest;
}

TEST(Mixer, ASoundAtItsOwnPitchIsUnchanged) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    const SoundPtr sound = sine(440, 0.2, 0.5);
    player.play(sound, {.bus = studio.sfx});
    // This records 0.1 seconds more than the sound lasts, so that the loop below also checks the
    // silence after its end.
    const auto heard = studio.record(0.3);
    // Without this check, an empty recording would pass the loop below, as nothing would be
    // compared.
    ASSERT_NEAR(double(heard.size()), 0.3 * SOUND_RATE, 1);
    for (size_t i = 0; i < heard.size(); i++) {
        const bool has_ended = i >= sound->samples.size();
        const double expected = has_ended ? 0 : sound->samples[i] / 32767.0;
        // The tolerance is about three steps of a 16-bit sample, as one step is 1 / 32767 or about
        // 0.00003. ASSERT stops at the first wrong sample instead of reporting thousands.
        ASSERT_NEAR(heard[i], expected, 1e-4) << "sample " << i;
    }
    EXPECT_FALSE(player.is_playing());
}

// The time heard is what remains after the start, divided by the pitch. In the last case that is
// (1 - 0.5) / 2 = 0.25 seconds. The sample rate has no influence on it, as a sound with half the
// rate also has half as many samples.
TEST(Mixer, PitchStartAndSampleRateChangeTheDuration) {
    constexpr double SOUND_SECONDS = 1;
    struct Case {
        int sample_rate;
        double pitch, start_at;
        double seconds_heard;
    };
    constexpr Case CASES[] = {
        {SOUND_RATE, 2, 0, 0.5},
        {SOUND_RATE, 0.5, 0, 2},
        {SOUND_RATE, 1, 0.75, 0.25},
        {SOUND_RATE / 2, 1, 0, 1},
        {SOUND_RATE / 2, 2, 0.5, 0.25},
    };
    for (const Case& c : CASES) {
        SCOPED_TRACE("rate " + std::to_string(c.sample_rate) + ", pitch " + std::to_string(c.pitch));
        Studio studio;
        SoundPlayer player(studio.mixer);
        const SoundPtr sound = sine(300, SOUND_SECONDS, 0.5, c.sample_rate);
        player.play(sound, {.bus = studio.sfx, .pitch = c.pitch, .start_at = c.start_at});
        // The end is checked from both sides, 0.02 seconds before the expected moment and 0.02
        // seconds after it. For 0.25 seconds, the sound must still play at 0.23 and have ended at
        // 0.27.
        studio.mixer.advance(c.seconds_heard - 0.02);
        EXPECT_TRUE(player.is_playing());
        studio.mixer.advance(0.04);
        EXPECT_FALSE(player.is_playing());
    }
}

TEST(Mixer, ALoopRepeatsWithoutAClick) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    constexpr double HZ = 100, AMPLITUDE = 0.5, PITCH = 1.03;
    // Ten waves of 0.01 seconds each fill the sound exactly, so its end continues into its start,
    // and a click can only come from the mixer. At a pitch of 1.03, the mixer moves by a fraction
    // of a sample each time, so the loop's end must be handled between samples, too.
    const SoundPtr ten_whole_waves = sine(HZ, 10 / HZ, AMPLITUDE);
    player.play(ten_whole_waves, {.bus = studio.sfx, .pitch = PITCH, .loop = true});
    // A sine wave is steepest where it crosses zero. There it changes by amplitude × 2π ×
    // frequency per second, here about 324, and dividing by the sample rate gives the change per
    // sample. The 5% added below leave room for rounding and interpolation.
    const double steepest_step_of_wave = AMPLITUDE * 2 * M_PI * HZ * PITCH / SOUND_RATE;
    // In one second at this pitch, 1.03 seconds of the sound are played, so the loop's end is
    // passed ten times.
    EXPECT_LT(largest_jump(studio.record(1)), 1.05 * steepest_step_of_wave);
    EXPECT_TRUE(player.is_playing());
}

TEST(Mixer, ALoopRepeatsFromItsLoopStart) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    constexpr double LOOP_START = 0.05, SOUND_SECONDS = 0.1;
    constexpr double LOUD = 0.75, QUIET = 0.25;  // samples before the loop start, and after it
    std::vector<double> samples(size_t(SOUND_SECONDS * SOUND_RATE), QUIET);
    // Overwrites the first half of the quiet samples. The level thus changes exactly at the loop
    // start and tells which part of the sound is being heard.
    std::fill_n(samples.begin(), size_t(LOOP_START * SOUND_RATE), LOUD);
    player.play(make_sound(samples), {.bus = studio.sfx, .loop = true, .loop_start = LOOP_START});
    const auto heard = studio.record(0.5);
    // Both ranges keep some distance from the change of level at 0.05 seconds. A loop that went
    // back to the very beginning would be loud again from 0.1 to 0.15 seconds, which the second
    // range would catch.
    EXPECT_NEAR(peak(heard, 0.02, 0.049), LOUD, 0.01);
    EXPECT_NEAR(peak(heard, 0.06, 0.5), QUIET, 0.01) << "the loud part must be heard only once";
}

TEST(Mixer, FadesChangeEvenlyInDecibels) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    // The samples are 1, so the output is the gain itself, and its logarithm gives the decibels.
    // The sound lasts 5 seconds, so its end at 1 second can only come from the fades.
    player.play(constant(1, 5), {.bus = studio.sfx, .db = -60});
    // The fades run one after the other: the rise until 0.4 seconds, the hold until 0.6 and the
    // fall until 1. The hold is a fade to the level that is already reached, so it works as a
    // pause.
    const SoundPlayer::Fade rise{.db = -20, .seconds = 0.4}, hold{.db = -20, .seconds = 0.2};
    const SoundPlayer::Fade fall{.db = -60, .seconds = 0.4};
    constexpr bool THEN_STOP = true;
    player.fade({rise, hold, fall}, THEN_STOP);
    const auto heard = studio.record(1.1);
    const auto db_at = [&](double seconds) { return 20 * std::log10(std::abs(sample_at(heard, seconds))); };
    const double half_way_up = rise.seconds / 2;
    const double in_hold = rise.seconds + hold.seconds / 2;
    const double half_way_down = rise.seconds + hold.seconds + fall.seconds / 2;
    // Half-way between -60 and -20 dB lies -40 dB, a sample of 0.01. A fade that was even in
    // samples instead of decibels would be at (0.001 + 0.1) / 2 there, which is about -26 dB.
    EXPECT_NEAR(db_at(half_way_up), -40, 0.5);
    EXPECT_NEAR(db_at(in_hold), -20, 0.1);
    EXPECT_NEAR(db_at(half_way_down), -40, 0.5);
    // Exactly 0 is expected, which proves the stop: a sound that went on at -60 dB would still
    // have samples of about 0.001.
    EXPECT_EQ(peak(heard, 1.01, 1.1), 0) << "the sound stops after the last fade";
    EXPECT_FALSE(player.is_playing());
}

TEST(Mixer, EndingASoundEarlyDoesNotClick) {
    Studio studio;
    using PlayerPtr = std::unique_ptr<SoundPlayer>;
    const struct {
        const char* name;
        // The function gets a reference to the test's own pointer, so that `reset` destroys the
        // player itself.
        std::function<void(PlayerPtr&)> end_sound;
    } cases[] = {
        {"the player is stopped", [](PlayerPtr& player) { player->stop(); }},
        {"the player is destroyed", [](PlayerPtr& player) { player.reset(); }},
        {"silence replaces the sound", [&](PlayerPtr& player) { player->play(constant(0, 1), {.bus = studio.sfx}); }},
    };
    for (const auto& c : cases) {
        auto player = std::make_unique<SoundPlayer>(studio.mixer);
        player->play(constant(0.5, 1), {.bus = studio.sfx});
        // The sound must be playing before it is ended. The recording only starts afterwards, so
        // it holds just the way from 0.5 down to silence.
        studio.mixer.advance(0.1);
        c.end_sound(player);
        const auto heard = studio.record(0.1);
        // A sudden cut would be a jump of 0.5. With at most 0.005 per sample, the fall must take
        // at least 100 samples, and the next check demands that it is over within 0.01 seconds.
        EXPECT_LT(largest_jump(heard), 0.005) << c.name;
        EXPECT_EQ(peak(heard, 0.01, 0.1), 0) << c.name;
    }
}

TEST(Mixer, ASoundCanStartWithADelay) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    constexpr double DELAY = 0.1, SOUND_SECONDS = 0.1, AMPLITUDE = 0.5;
    player.play(constant(AMPLITUDE, SOUND_SECONDS), {.bus = studio.sfx, .delay = DELAY});
    const auto heard = studio.record(0.3);
    const size_t first_sample = size_t(DELAY * SOUND_RATE), sample_count = size_t(SOUND_SECONDS * SOUND_RATE);
    // The range ends shortly before the start of the sound, so that rounding a moment to a sample
    // can't include the first loud one.
    EXPECT_EQ(peak(heard, 0, DELAY - 0.0001), 0);
    // The sound must be at its full level from its first sample on. Together with the two checks
    // below, this shows that a sound which isn't ended early gets no fade at its start or end, and
    // isn't shortened by its delay.
    EXPECT_NEAR(heard[first_sample], AMPLITUDE, 0.001);
    EXPECT_EQ(heard[first_sample], heard[first_sample + sample_count - 1]) << "the last sample is as loud as the first";
    EXPECT_EQ(peak(heard, DELAY + SOUND_SECONDS, 0.3), 0);
}

// Passes each invalid value to all the parameters at once, and to the volume of a bus and the
// clock. The test doesn't demand what is heard then, only that the output stays in range and that
// the mixer works afterwards.
TEST(Mixer, NanAndInfinityAreHarmless) {
    for (const double invalid : {double(NAN), double(INFINITY), -double(INFINITY)}) {
        Studio studio;
        SoundPlayer player(studio.mixer), delayed_player(studio.mixer);
        player.play(constant(0.5, 1), {.bus = studio.sfx,
                                       .db = invalid,
                                       .pitch = invalid,
                                       .start_at = invalid,
                                       .loop = true,
                                       .loop_start = invalid});
        player.fade({{.db = invalid, .seconds = invalid}});
        delayed_player.play(constant(0.5, 1), {.bus = studio.sfx, .delay = invalid});
        studio.mixer.set_volume(studio.sfx, invalid);
        studio.mixer.advance(invalid);
        for (const double sample : studio.record(0.1)) ASSERT_LE(std::abs(sample), 1);
        // This sound goes straight to the master bus, as the volume of the other bus was set to an
        // invalid value and might be silent. An invalid number that stayed in the mixer's state
        // would spoil this sound, too.
        player.play(constant(0.5, 1), {.bus = studio.master});
        EXPECT_GT(peak(studio.record(0.1), 0, 0.1), 0.49) << "later sounds must still be heard";
    }
}

// Plays a sound on the bus "Sfx", which sends it on to the bus "Master".
class BusTest : public testing::Test {
protected:
    // The sound lasts 100 seconds, far longer than the recordings of a test, so silence is never
    // caused by its end.
    BusTest() { player.play(constant(FULL, 100), {.bus = studio.sfx}); }
    // Records 0.1 seconds but measures only the second half, so that a short transition after a
    // change of volume or muting doesn't count. Each call also moves the mixer's time on.
    double loudness() { return peak(studio.record(0.1), 0.05, 0.1); }

    static constexpr double FULL = 0.5;
    Studio studio;
    // The player is declared after the studio, so it is created after the mixer that it uses and
    // destroyed before it.
    SoundPlayer player{studio.mixer};
};

TEST_F(BusTest, ASoundPassesThroughTheVolumesOfBothBuses) {
    // -6 dB is a factor of 10^(-6/20), about 0.501. The sample of 0.5 therefore becomes about
    // 0.251 after one bus and 0.126 after both.
    const double half = from_db(-6);  // each bus with a volume of -6 dB halves the sound
    EXPECT_NEAR(half, 0.501, 0.001);
    EXPECT_NEAR(loudness(), FULL, 0.001);
    studio.mixer.set_volume(studio.sfx, -6);
    EXPECT_NEAR(loudness(), FULL * half, 0.001);
    studio.mixer.set_volume(studio.master, -6);
    EXPECT_NEAR(loudness(), FULL * half * half, 0.001);
}

TEST_F(BusTest, AMutedBusIsSilent) {
    studio.mixer.set_muted(studio.master, true);
    EXPECT_EQ(loudness(), 0);
    // Muting must keep the volume of the bus, as the sound has to return at its former level
    // without another call of `set_volume`.
    studio.mixer.set_muted(studio.master, false);
    EXPECT_NEAR(loudness(), FULL, 0.001);
}

TEST_F(BusTest, SoundsAlsoEndOnASilentBus) {
    studio.mixer.set_volume(studio.sfx, SILENCE_DB);
    EXPECT_EQ(loudness(), 0);
    SoundPlayer short_player(studio.mixer);
    // The sound of 0.2 seconds must be over after 0.3, although nothing of it is heard. If the
    // mixer skipped sounds on silent buses without moving them on, this player would go on playing
    // forever.
    short_player.play(constant(0.5, 0.2), {.bus = studio.sfx});
    studio.mixer.advance(0.3);
    EXPECT_FALSE(short_player.is_playing());
}

TEST(Mixer, BusesFadeToANewVolume) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    player.play(constant(0.5, 100), {.bus = studio.sfx});
    constexpr double FADE_SECONDS = 0.2;
    studio.mixer.set_volume(studio.sfx, -6, FADE_SECONDS);
    // With a fade from 0 dB, the peak would still be about 0.44 at 0.05 seconds, where the
    // measured range begins.
    EXPECT_NEAR(peak(studio.record(0.1), 0.05, 0.1), 0.25, 0.001) << "nothing was mixed yet, so there is no fade";

    struct Case {
        const char* name;
        double db;
        double half_way, at_end;  // expected samples; those of the sound itself are 0.5
    };
    // The cases depend on their order, as each starts at the volume that the one before has
    // reached. Unlike the fades of a player, those of a bus are even in samples and not in
    // decibels: half-way from 0.25 to silence is 0.125.
    const Case cases[] = {
        {"from -6 dB to silence", SILENCE_DB, 0.125, 0},
        {"from silence to 0 dB", 0, 0.25, 0.5},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        studio.mixer.set_volume(studio.sfx, c.db, FADE_SECONDS);
        const auto heard = studio.record(0.25);
        // At most 0.0002 per sample means that the rise to 0.5 is spread over at least 2500
        // samples, without any visible stairs.
        EXPECT_LT(largest_jump(heard), 0.0002);
        EXPECT_NEAR(sample_at(heard, FADE_SECONDS / 2), c.half_way, 0.002);
        // The tolerance is relative to the expected sample. For silence it is 0, so the fade must
        // end at exactly 0.
        EXPECT_NEAR(peak(heard, FADE_SECONDS + 0.001, 0.25), c.at_end, c.at_end * 0.001);
    }
}

TEST(Mixer, SettingTheSameVolumeAgainDoesNotRestartAFade) {
    Studio studio;
    SoundPlayer player(studio.mixer);
    player.play(constant(0.5, 100), {.bus = studio.sfx});
    // Something has to be mixed first, as a volume that is set before that applies at once,
    // without a fade.
    studio.mixer.advance(0.1);
    constexpr double FADE_SECONDS = 0.2;
    studio.mixer.set_volume(studio.sfx, SILENCE_DB, FADE_SECONDS);
    studio.mixer.advance(FADE_SECONDS / 2);
    // This call comes half-way through the fade. If it started a new one, that would last until
    // 0.3 seconds after the first call, and would still be heard by the recording, which starts at
    // 0.21.
    studio.mixer.set_volume(studio.sfx, SILENCE_DB, FADE_SECONDS);
    studio.mixer.advance(FADE_SECONDS / 2 + 0.01);
    EXPECT_EQ(peak(studio.record(0.1), 0, 0.1), 0) << "the first fade must have ended";
}

// Both sounds start together and have the same phase, so their samples add up to peaks of 0.6,
// 0.9, 1.2 and 1.8. The last two are beyond the range of the output. If they were simply cut off,
// both would give the same peak, and the comparison with the last peak would fail.
TEST(Mixer, LoudSoundsAreCompressedNotCutOff) {
    double last_peak = 0;
    for (const double amplitude : {0.3, 0.45, 0.6, 0.9}) {
        Studio studio;
        SoundPlayer first(studio.mixer), second(studio.mixer);
        first.play(sine(200, 0.2, amplitude), {.bus = studio.sfx});
        second.play(sine(200, 0.2, amplitude), {.bus = studio.sfx});
        const double highest_peak = peak(studio.record(0.2), 0, 0.2);
        EXPECT_LT(highest_peak, 0.999) << amplitude;
        EXPECT_GT(highest_peak, last_peak + 0.01) << "louder sounds must still be louder: " << amplitude;
        last_peak = highest_peak;
    }
}

TEST(Mixer, TheCompressorReducesLevelsAboveItsThreshold) {
    struct Case {
        double db_before, db_after;
    };
    // With the default settings, the compressor turns each 12 dB above the threshold of -6 dB into 1 dB.
    for (const Case& c : {Case{-12, -12}, {-7, -7}, {0, -5.5}, {6, -5}}) {
        Compressor compressor{BusCompressor()};
        // A constant level for a whole second gives the compressor time to settle, so only the
        // last sample is checked. The level of 6 dB is a sample of about 2, which is possible as
        // the samples are floats.
        std::vector<float> one_second(SOUND_RATE, float(from_db(c.db_before)));
        compressor.run(one_second);
        // An input of 0 dB is 6 dB above the threshold, of which 0.5 dB remain, so -5.5 dB are
        // expected. Inputs of -12 and -7 dB are below it and must stay as they are.
        EXPECT_NEAR(to_db(one_second.back()), c.db_after, 0.05) << c.db_before;
    }
}

TEST(Mixer, EchoesGetQuieterAndDullerAndEnd) {
    const BusEcho settings;
    Echo echo{settings};
    std::vector<float> samples(SOUND_RATE * 2, 0.0f);
    samples[0] = 1;  // a click
    echo.run(samples);
    const size_t delay = size_t(settings.delay_ms / 1000 * SOUND_RATE);
    const size_t first_echo = delay, second_echo = 2 * delay, third_echo = 3 * delay;
    // The first echo hasn't passed the filter yet, so the click is still a single sample with the
    // full level of the echo.
    EXPECT_NEAR(samples[first_echo], settings.level, 1e-3);

    // The low-pass filter spreads a click over several samples, whose sum stays the same.
    const auto sum_of_echo = [&](size_t start) {
        double sum = 0;
        // Half a delay is long enough for a spread click, and ends well before the next echo.
        for (size_t i = start; i < start + delay / 2; i++) sum += samples[i];
        return sum;
    };
    // Each further round multiplies the echo by the feedback once more, so the third echo has
    // level × feedback × feedback.
    const double second_level = settings.level * settings.feedback, third_level = second_level * settings.feedback;
    EXPECT_NEAR(sum_of_echo(second_echo), second_level, 2e-3);
    // The sum is unchanged, so a first sample of less than 40% of it shows that the filter has
    // spread the click.
    EXPECT_LT(samples[second_echo], 0.4 * second_level) << "the second echo must be duller than the first";
    EXPECT_NEAR(sum_of_echo(third_echo), third_level, 2e-3);
    EXPECT_TRUE(echo.is_ringing());

    for (int i = 0; i < 8; i++) {
        // `run` writes its output into the same samples, so they have to be cleared, or the old
        // echoes would be fed in as new sound.
        std::ranges::fill(samples, 0.0f);
        echo.run(samples);
    }
    EXPECT_FALSE(echo.is_ringing()) << "after 16 seconds of silence";
}

TEST(Mixer, AFeedPlaysWhileItIsFilled) {
    Studio studio;
    constexpr int RATE = 22050;
    constexpr double CAPACITY_SECONDS = 0.12;
    constexpr int CAPACITY_SAMPLES = 2646;  // RATE * CAPACITY_SECONDS
    const auto feed = std::make_shared<SoundFeed>(RATE, CAPACITY_SECONDS);
    EXPECT_EQ(feed->free_samples(), CAPACITY_SAMPLES);
    SoundPlayer player(studio.mixer);
    player.play(feed, {.bus = studio.master});
    // Pushes exactly as many samples as there is room for, so the feed is full afterwards, however
    // much was played before.
    const auto fill_feed = [&] { feed->push(std::vector<float>(size_t(feed->free_samples()), 0.5f)); };
    fill_feed();
    EXPECT_EQ(feed->free_samples(), 0);
    studio.mixer.advance(CAPACITY_SECONDS / 2);
    // The mixer may read a few samples ahead to convert the feed's rate to its own, which the
    // tolerance of 4 allows.
    EXPECT_NEAR(feed->free_samples(), CAPACITY_SAMPLES / 2, 4) << "half of the feed has been played";

    // Fills the feed again while it plays, so that the recording starts with 0.12 seconds of
    // sound. The ranges below stay clear of the moment when it runs empty.
    fill_feed();
    const auto heard = studio.record(0.2);
    EXPECT_NEAR(peak(heard, 0.05, 0.11), 0.5, 0.001);
    EXPECT_LT(peak(heard, 0.14, 0.2), 0.01) << "the feed is empty";
    // There is no second call of `play`: the player must stay with the empty feed and continue as
    // soon as samples arrive.
    fill_feed();
    EXPECT_NEAR(peak(studio.record(0.1), 0.05, 0.1), 0.5, 0.001) << "an empty feed must play again once it is filled";
}

// Records a sound to a file, whose bytes a test can then damage.
class SoundFileTest : public testing::Test {
protected:
    SoundFileTest() {
        EXPECT_EQ(load_sound(file), nullptr) << "the file doesn't exist yet";
        player.play(sine(440, 0.2, 0.5), {});
        // This doesn't use `Studio::record`, which removes its file and returns samples, while
        // these tests need the bytes.
        EXPECT_TRUE(studio.mixer.record(file));
        studio.mixer.advance(0.2);
        EXPECT_TRUE(studio.mixer.record("")) << "ends the recording";
        std::ifstream in(file, std::ios::binary);
        undamaged.assign(std::istreambuf_iterator<char>(in), {});
        EXPECT_GT(undamaged.size(), 0.19 * SOUND_RATE * BYTES_PER_SAMPLE) << "the file must contain the whole sound";
    }
    ~SoundFileTest() override { std::filesystem::remove(file); }

    // Replaces the file's content, and loads the file.
    SoundPtr load(const std::string& bytes) const {
        // The stream is a temporary object, so it is closed at the end of this statement, and all
        // bytes are in the file before it is loaded.
        std::ofstream(file, std::ios::binary) << bytes;
        return load_sound(file);
    }

    // The header of a simple WAV file has 44 bytes, and each sample has 16 bits.
    static constexpr size_t HEADER_SIZE = 44, BYTES_PER_SAMPLE = 2;
    const std::string file = temp_file("damaged.wav");
    Studio studio;
    SoundPlayer player{studio.mixer};
    std::string undamaged;
};

TEST_F(SoundFileTest, AFileWithoutSamplesIsNotLoaded) {
    EXPECT_EQ(load(""), nullptr);
    EXPECT_EQ(load("RIFF"), nullptr);
    // This text is longer than a header, so it must be refused for its content and not just for
    // its size. The next case has a complete header, but no samples after it.
    EXPECT_EQ(load("This is no sound at all, but a letter to the Fip."), nullptr);
    EXPECT_EQ(load(undamaged.substr(0, HEADER_SIZE)), nullptr);
}

TEST_F(SoundFileTest, AFileThatWasCutOffKeepsTheSoundUpToThere) {
    const size_t half_size = undamaged.size() / 2;
    // The header still announces the full length, so the loader must go by the bytes that are
    // really there. Half of the file includes the header, so it holds fewer samples than half_size
    // / 2.
    const SoundPtr first_half = load(undamaged.substr(0, half_size));
    ASSERT_TRUE(first_half);
    EXPECT_LT(first_half->samples.size(), half_size / BYTES_PER_SAMPLE);
}

TEST_F(SoundFileTest, AFileWithADamagedHeaderIsRefusedOrCanBePlayed) {
    for (size_t damaged_byte = 0; damaged_byte < HEADER_SIZE; damaged_byte++) {
        std::string damaged = undamaged;
        // Replaces one byte of the header at a time. In a field for a size, this can announce far
        // more data than the file has, so the number of samples is checked below.
        damaged[damaged_byte] = char(0xFF);
        if (const SoundPtr sound = load(damaged)) {
            EXPECT_LE(sound->samples.size(), undamaged.size());
            // A damaged header can still load with an odd format, such as a strange sample rate.
            // Playing it in a loop shows that the mixer copes with that as well.
            player.play(sound, {.loop = true});
            studio.mixer.advance(0.05);
        }
    }
}

TEST(Mixer, RecordingFailsIfTheFileCannotBeWritten) {
    Studio studio;
    EXPECT_FALSE(studio.mixer.record("/no/such/folder/heard.wav"));
    studio.mixer.advance(0.1);
    EXPECT_TRUE(studio.mixer.record("")) << "there is no recording to end, which isn't an error";
}

// Starts, stops and frees many sounds while the sound device's thread mixes them. In builds with sanitizers, this test
// also finds sounds that one thread frees while the other one still uses them.
TEST(Mixer, TheDeviceThreadMixesWhileTheGameChangesSounds) {
    // SDL's dummy driver plays nothing, but still has a thread that asks for sound. SDL reads the
    // variable when its audio starts, so it has to be set before the mixer is created.
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    Mixer mixer(Mixer::Clock::device);
    ASSERT_TRUE(mixer.has_device());
    const int master = mixer.add_bus("Master", {BusCompressor{}});
    const int music = mixer.add_bus("Music", {BusEcho{}});
    std::vector<SoundPlayer> players;
    for (int i = 0; i < 400; i++) {
        const auto happens_every = [i](int n) { return i % n == 0; };
        // Adding players can make the vector grow, and erasing the first one shifts the others, so
        // players are also moved while their sounds are being mixed.
        if (players.size() < 40) players.emplace_back(mixer);
        // The vector is never empty here, as a player was added above if there were fewer than 40.
        // The reference below is valid until a player is erased, so it isn't used after that.
        const size_t any_player = size_t(i * 7) % players.size();
        SoundPlayer& player = players[any_player];
        const SoundPtr sound = sine(200 + i, 0.02 + 0.001 * i, 0.3);
        player.play(sound, {.bus = happens_every(2) ? master : music, .loop = happens_every(5)});
        const bool then_stop = happens_every(2);
        if (happens_every(3)) player.fade({{.db = -30, .seconds = 0.01}}, then_stop);
        if (happens_every(11)) players.erase(players.begin());
        // The last change, at i = 390, leaves the master bus muted. That is no problem for the end
        // of the test, which only checks that a sound ends.
        if (happens_every(13)) mixer.set_muted(master, happens_every(2));
        if (happens_every(50)) mixer.change_device();
        mixer.advance(0.001);
        // Gives the device's thread time to mix between two changes.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    players.clear();

    SoundPlayer last_player(mixer);
    const SoundPtr short_sound = constant(0.1, 0.05);
    last_player.play(short_sound, {});
    // The device's thread runs in real time, so the test waits up to about 2 seconds for a sound
    // of 0.05 seconds, and goes on as soon as it has ended.
    for (int i = 0; i < 200 && last_player.is_playing(); i++)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(last_player.is_playing()) << "the device's thread must still work, and end the sound";
    EXPECT_FALSE(mixer.record(temp_file("never.wav"))) << "only a mixer with Clock::frames can record";
}

TEST(Mixer, SoundFadesOutBeforeTheDeviceCloses) {
    // SDL's "disk" driver writes the sound to a file instead of playing it.
    const std::string file = temp_file("heard.raw");
    SDL_setenv("SDL_AUDIODRIVER", "disk", 1);
    SDL_setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    SDL_setenv("SDL_DISKAUDIODELAY", "1", 1);  // milliseconds between two buffers
    for (const bool is_suspended_first : {true, false}) {
        SCOPED_TRACE(is_suspended_first ? "the game is suspended" : "the mixer is destroyed");
        {
            Mixer mixer(Mixer::Clock::device);
            mixer.add_bus("Master");
            SoundPlayer player(mixer);
            player.play(constant(0.5, 1), {.loop = true});
            const auto has_started = [&] { return mixer.playing_count() > 0; };
            // Waits until the sound is being played, for about 5 seconds at the least before
            // giving up. Otherwise the device could close before there was any sound to fade out.
            for (int i = 0; i < 5000 && !has_started(); i++)
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            if (is_suspended_first) mixer.set_suspended(true);
            EXPECT_FALSE(mixer.is_muted(0)) << "the game would stay silent when it is resumed";
        }
        // The file is read after the block above, whose end destroys the mixer and closes the
        // device. It has no header, just floats.
        std::vector<float> heard(std::filesystem::file_size(file) / sizeof(float));
        std::ifstream in(file, std::ios::binary);
        in.read(reinterpret_cast<char*>(heard.data()), std::streamsize(heard.size() * sizeof(float)));
        const auto is_full_volume = [](float sample) { return sample > 0.49; };
        // Shows that the sound was really playing at full volume. Without this, a file with
        // nothing but silence would pass the check of the last sample.
        ASSERT_GT(std::ranges::count_if(heard, is_full_volume), 100);
        EXPECT_EQ(heard.back(), 0) << "the sound must fade to silence before the end";
    }
    std::filesystem::remove(file);
    // The environment belongs to the whole process, so later tests would otherwise write to the
    // disk, too.
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
}

TEST(Mixer, SoundsEndEvenWithoutADevice) {
    SDL_InitSubSystem(SDL_INIT_EVENTS);  // the window does this in the game
    // With an unknown driver, SDL can't open a device. The variable is set back as soon as the
    // mixer has been created, so that it doesn't affect later tests.
    SDL_setenv("SDL_AUDIODRIVER", "no such driver", 1);
    {
        Mixer mixer(Mixer::Clock::device);
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        ASSERT_FALSE(mixer.has_device());
        mixer.add_bus("Master");
        SoundPlayer player(mixer);
        const SoundPtr half_a_second = constant(0.1, 0.5);
        player.play(half_a_second, {});
        // Without a device, `advance` has to move the sounds on. The two checks are at 0.4 and 0.6
        // seconds, on both sides of the sound's end at 0.5.
        mixer.advance(0.4);
        EXPECT_TRUE(player.is_playing());
        mixer.advance(0.2);
        EXPECT_FALSE(player.is_playing());
    }
    EXPECT_TRUE(SDL_WasInit(SDL_INIT_EVENTS)) << "the window still needs SDL's events";
    // SDL counts the starts of each subsystem, so this balances the call at the top of the test.
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

}  // namespace
}  // namespace tuft
