/*
 * Checks the sound engine by what a caller can observe: the levels of its buses, the handles that
 * play() and loop() return, the samples that can be heard, and the counters in stats(). The
 * SoundTest fixture supplies the engine, its store and the waiting functions, and the derived
 * fixtures bring the engine into a certain state first. Gaps, fades and the limit on simultaneous
 * effects depend on the time that has passed, so the order of calls and waits within a test
 * matters. The later tests replace the asset folder by one with damaged files, and then drive the
 * engine through its JSON operations.
 */
#include "sound/audio.h"

#include "support.h"

namespace tuft {
namespace {

// ---- Volumes

class BusVolumeTest : public SoundTest {
protected:
    // Without a running ambience its bus is silent, and its level couldn't be compared with the
    // settings.
    BusVolumeTest() { sound->start_ambience(); }

    // A level is 20 * log10(factor), so -1.94 dB is a factor of 0.8. These numbers have to change
    // together with the default settings.
    static constexpr double SFX_DB = -1.94, MUSIC_DB = -14.31, AMBIENCE_DB = -9.12;  // with default settings
    // Silence is a fixed level of -80 dB and not minus infinity, so tests can compare it exactly.
    static constexpr double SILENT = -80, TOLERANCE = 0.01;
};

TEST_F(BusVolumeTest, FollowsTheSettings) {
    EXPECT_NEAR(bus_db("Sfx"), SFX_DB, TOLERANCE);
    EXPECT_NEAR(bus_db("Music"), MUSIC_DB, TOLERANCE);
    EXPECT_NEAR(bus_db("Amb"), AMBIENCE_DB, TOLERANCE);
}

TEST_F(BusVolumeTest, WhileTheGameIsHiddenOnlyEffectsAreAudible) {
    sound->set_hidden(true);
    EXPECT_NEAR(bus_db("Sfx"), SFX_DB, TOLERANCE);
    EXPECT_EQ(bus_db("Music"), SILENT);
    EXPECT_EQ(bus_db("Amb"), SILENT);
    sound->set_hidden(false);
    EXPECT_NEAR(bus_db("Music"), MUSIC_DB, TOLERANCE);
}

TEST_F(BusVolumeTest, StoppingMusicAndAmbienceSilencesTheirBuses) {
    sound->stop_music();
    sound->stop_ambience();
    EXPECT_EQ(bus_db("Music"), SILENT);
    EXPECT_EQ(bus_db("Amb"), SILENT);
}

TEST(Volume, VerySmallFactorsAreSilence) {
    // 20 * log10(0.0001) is exactly -80, the level of silence. The slightly larger 0.00011 gives
    // about -79.17 and must still follow the formula.
    EXPECT_EQ(to_db(0.0001), -80);
    EXPECT_NEAR(to_db(0.00011), -79.2, 0.05);
}

TEST_F(SoundTest, AVolumeChangeIsAudibleAtOnceAndOnlySavedOnRequest) {
    EXPECT_EQ(sound->volumes(), Volumes{});
    const bool persist = false;
    sound->set_volume(SoundBus::sfx, 0.25, persist);
    EXPECT_NEAR(bus_db("Sfx"), -12.04, 0.01);
    EXPECT_FALSE(file_exists(store->path()));

    // The volume is already 0.25, but it must be saved nevertheless: the request to save counts,
    // not whether the value changes.
    sound->set_volume(SoundBus::sfx, 0.25);
    store->write_pending();
    // A second store reads the file anew, so the volume must really have reached the disk.
    Store reloaded(store->path());
    ASSERT_TRUE(reloaded.get_save().audio);
    EXPECT_EQ(reloaded.get_save().audio->sfx, 0.25);
}

TEST_F(SoundTest, InvalidVolumesAreLimited) {
    // Every comparison with NaN is false, so limiting it with std::clamp would leave it as it is.
    // The engine must turn it into 0, while 7 becomes 1.
    const double too_high = 7, not_a_number = std::nan("");
    sound->set_volume(SoundBus::sfx, 0.25);
    sound->set_volume(SoundBus::ambience, too_high);
    sound->set_volume(SoundBus::music, not_a_number);
    EXPECT_EQ(sound->volumes(), (Volumes{.sfx = 0.25, .music = 0, .ambience = 1}));
}

TEST_F(SoundTest, MuteRefusesAllSounds) {
    constexpr int MASTER_BUS = 0;
    save().muted = true;
    // Even a forced sound is refused. The loop, the tone and the noise below are counted as well,
    // which makes 4.
    EXPECT_FALSE(sound->play("brrrt", {.force = true}));
    EXPECT_FALSE(sound->loop("purr"));
    sound->play_tone(440, 0.1);
    sound->play_noise(0.1);
    EXPECT_EQ(sound->stats().muted, 4);
    EXPECT_TRUE(sound->stats().loops.empty());
    // The test changes the save directly, without telling the engine, so the engine needs time to
    // notice it before the master bus is muted.
    wait_for_settings();
    EXPECT_TRUE(sound->mixer().is_muted(MASTER_BUS));

    save().muted = false;
    // There is no wait here: play() itself must apply the changed setting and open the master bus.
    EXPECT_TRUE(sound->play("tap"));
    EXPECT_FALSE(sound->mixer().is_muted(MASTER_BUS));
}

// ---- Effects

TEST_F(SoundTest, EveryVariantOfEveryTagCanBePlayed) {
    // With an empty list the loop below would check nothing and the test would pass.
    ASSERT_FALSE(sound_tags().empty());
    for (const SoundTag& tag : sound_tags())
        for (int variant = 0; variant < tag.variants; variant++) {
            // `force` gets past the gaps and the limit on simultaneous effects, which so many
            // starts in a row would run into. `prefer_prepared` chooses the prepared files even
            // for "meow" and "purr", which have recordings.
            const SoundOptions options{.force = true, .prefer_prepared = true, .variant = variant};
            const SoundHandle handle = sound->play(tag.tag, options);
            EXPECT_TRUE(handle) << tag.tag << variant;
            EXPECT_EQ(handle.variant, variant);
            EXPECT_FALSE(handle.is_recording);
        }
    EXPECT_TRUE(sound->stats().errors.empty());
}

TEST_F(SoundTest, VariantCountIsThatOfTheRecordingsIfThereAreAny) {
    const size_t recordings = sound->stats().samples.size();
    EXPECT_EQ(recordings, 4u);  // three of "meow", one of "purr"
    EXPECT_EQ(sound->variant_count("purr"), 1);
    EXPECT_EQ(sound->variant_count("sparkle"), 3);  // an alias of "star"
    EXPECT_EQ(sound->variant_count("shutter"), 0);  // no such tag
}

TEST_F(SoundTest, EffectsAreRefusedWithinTheirGap) {
    const char* const alias_of_fail = "nope";
    EXPECT_TRUE(sound->play("fail"));
    // An alias shares the gap of its tag, and the refusal is counted under the tag, not under the
    // alias.
    EXPECT_FALSE(sound->play(alias_of_fail));
    EXPECT_EQ(sound->stats().limited["fail"], 1);
    EXPECT_TRUE(sound->play(alias_of_fail, {.force = true}));
    const double longer_than_gap = 0.31;  // seconds
    wait_seconds(longer_than_gap);
    EXPECT_TRUE(sound->play(alias_of_fail));
    sound->reset_stats();
    EXPECT_TRUE(sound->play("fail")) << "resetting the statistics must end the gap";
}

TEST_F(SoundTest, UnknownTagIsRefusedAndReported) {
    EXPECT_FALSE(sound->play("shutter"));
    EXPECT_EQ(sound->stats().errors, std::vector<std::string>{"unknown tag shutter"});
}

// Each sound has a gap, which is the minimum time between two starts: 5 seconds for "meow", and 0.6 for "brrrt".
TEST_F(SoundTest, MeowWithinItsGapBecomesABrrrt) {
    // The meow starts at 0 s and the brrrt at 1 s. At 1.5 s both gaps are still running, until 5 s
    // and 1.6 s. At 5.1 s the meow is free again, so neither the brrrt nor the refused call has
    // extended its gap.
    EXPECT_EQ(sound->play("meow").tag, "meow");
    wait_seconds(1);
    EXPECT_EQ(sound->play("meow").tag, "brrrt");
    wait_seconds(0.5);
    EXPECT_FALSE(sound->play("meow")) << "the gaps of both sounds haven't ended yet";
    wait_seconds(3.6);
    EXPECT_EQ(sound->play("meow").tag, "meow") << "5.1 seconds have passed since the first meow";
    // Only the call at 1 s counts; the one at 1.5 s played nothing.
    EXPECT_EQ(sound->stats().substituted, 1);
}

class SixteenEffectsTest : public SoundTest {
protected:
    SixteenEffectsTest() {
        // Uses sixteen different tags, because a repeated one would be refused for its gap. The
        // list must have at least that many.
        for (int i = 0; i < 16; i++) EXPECT_TRUE(sound->play(sound_tags()[size_t(i)].tag)) << i;
        EXPECT_EQ(sound->stats().voices, 16);
    }
};

TEST_F(SixteenEffectsTest, LeaveNoRoomForAnotherUnlessItIsForced) {
    EXPECT_FALSE(sound->play("win"));
    // The refusal must be counted as one for lack of room, not as one for a gap.
    EXPECT_EQ(sound->stats().capped, 1);
    EXPECT_TRUE(sound->play("win", {.force = true}));
}

TEST_F(SixteenEffectsTest, DontPreventATone) {
    sound->play_tone(440, 0.1);
    // Tones and noises have their own counter and aren't subject to the limit of sixteen effects.
    EXPECT_EQ(sound->stats().tones_and_noises, 1);
}

TEST_F(SixteenEffectsTest, MakeRoomWhenTheyEnd) {
    const double all_have_ended = 2;
    wait_seconds(all_have_ended);
    EXPECT_EQ(sound->stats().voices, 0);
    EXPECT_TRUE(sound->play("coin"));
}

TEST_F(SoundTest, RandomVariantsAreEquallyFrequentAndNeverRepeated) {
    // No variant has this number, so the first comparison always holds.
    int last_variant = -1;
    std::array<int, 4> counts{};
    for (int i = 0; i < 400; i++) {
        const int variant = sound->play("tweet", {.force = true}).variant;
        EXPECT_NE(variant, last_variant);
        // at() throws if the number isn't from 0 to 3, instead of writing outside the array.
        counts.at(size_t(variant))++;
        last_variant = variant;
        wait_quickly(0.5);
    }
    // 400 sounds over 4 variants give 100 each on average; the 30 leaves room for chance.
    for (const int count : counts) EXPECT_NEAR(count, 100, 30);
}

TEST_F(SoundTest, RequestedVariantIsClamped) {
    // "star" has variants 0 to 2, so 9 becomes 2 and -1 becomes 0.
    EXPECT_EQ(sound->play("star", {.force = true, .variant = 9}).variant, 2);
    EXPECT_EQ(sound->play("star", {.force = true, .variant = -1}).variant, 0);
}

TEST_F(SoundTest, HandleStopsOnlyItsOwnSound) {
    SoundHandle first_win = sound->play("win");
    wait_seconds(0.2);
    first_win.stop();
    // Listening also lets time pass, so the three checks cover 0 to 0.03 s, 0.03 to 0.13 s and
    // 0.13 to 0.23 s after the stop: still audible, almost gone, and exactly silent.
    EXPECT_GT(rms(listen_for(0.03)), 0.002) << "the sound must fade out, not break off";
    EXPECT_LT(rms(listen_for(0.1)), 0.02);
    EXPECT_EQ(rms(listen_for(0.1)), 0);

    wait_seconds(2);  // until "win" may be played again
    // Stops the test if nothing plays, since the silence would otherwise be blamed on the old
    // handle.
    ASSERT_TRUE(sound->play("win"));
    first_win.stop();
    wait_seconds(0.2);
    EXPECT_GT(rms(listen_for(0.2)), 0.005) << "the handle of the first sound has stopped the second one";
}

// ---- Missing and damaged files

// Returns a WAV file with a few equal samples, whose header promises many more.
constexpr size_t TRUNCATED_WAV_SAMPLES = 30;
// Both bytes of each sample are 0x40, so its value is 0x4040 in either byte order: 16448 / 32768,
// or about 0.502.
constexpr double TRUNCATED_WAV_PEAK = 0x4040 / 32768.0;
std::string truncated_wav() {
    // The size of the data is given as 0x7fffffff bytes, but only 60 follow. The header contains
    // no zero byte, which would end the string early when it is made from a literal.
    const std::string header = "RIFF\xff\xff\xff\xffWAVEdata\xff\xff\xff\x7f";
    constexpr size_t BYTES_PER_SAMPLE = 2;
    const std::string samples(TRUNCATED_WAV_SAMPLES * BYTES_PER_SAMPLE, '\x40');
    return header + samples;
}

// Replaces the game's assets by a folder with a valid file for "tap" and a damaged one for "coin". All other sounds
// have no file.
class DamagedFilesTest : public SoundTest {
protected:
    DamagedFilesTest() {
        // The engine is removed before its folder changes and built again afterwards, because it
        // looks for the recordings when it is created.
        sound.reset();
        std::filesystem::create_directories(folder + "/audio/synth");
        std::filesystem::copy(real_assets + "audio/synth/tap_0.wav", folder + "/audio/synth");
        EXPECT_TRUE(write_file(folder + "/audio/synth/coin_0.wav", truncated_wav()));
        set_asset_folder(folder);
        const bool without_device = true;
        sound.emplace(*store, without_device);
    }
    // The asset folder is a global setting, so it would otherwise stay in force for the tests that
    // follow.
    ~DamagedFilesTest() override { set_asset_folder(real_assets); }

    // Members are initialised before the constructor's body runs, so this still reads the real
    // folder.
    const std::string real_assets = asset_path("");
};

TEST_F(DamagedFilesTest, AreSilentAndReported) {
    EXPECT_EQ(sound->stats().fallback.size(), 4u) << "all recordings must be reported as missing";
    EXPECT_TRUE(sound->play("tap", {.variant = 0}));
    EXPECT_FALSE(sound->play("coin", {.variant = 0}));
    EXPECT_FALSE(sound->play("win", {.variant = 1}));
    EXPECT_EQ(sound->stats().errors, (std::vector<std::string>{"coin: no sound 0", "win: no sound 1"}));
}

// Without their files, these sounds must at least not crash the game.
TEST_F(DamagedFilesTest, DontStopLoopsMusicAmbienceAndPreviews) {
    // A loop without a file still gives a valid handle, which can be stopped as usual.
    SoundHandle purr = sound->loop("purr");
    EXPECT_TRUE(purr);
    sound->start_ambience();
    for (const SoundBus bus : {SoundBus::sfx, SoundBus::music, SoundBus::ambience}) sound->preview(bus);
    wait_seconds(20);
    purr.stop();
}

TEST_F(DamagedFilesTest, CanBeMeasured) {
    EXPECT_TRUE(sound->measure_prepared_file("win").missing);
    const PreparedFileMeasures damaged = sound->measure_prepared_file("coin");
    // A damaged file is not a missing one. Its length must come from the 30 samples that are
    // there, at most 0.0007 s, and not from the size in the header.
    EXPECT_FALSE(damaged.missing);
    EXPECT_NEAR(damaged.peak, TRUNCATED_WAV_PEAK, 1e-9);
    EXPECT_LE(damaged.seconds, TRUNCATED_WAV_SAMPLES / 44100.0);
}

TEST_F(SoundTest, TheAssetFolderMayBeSetWithoutASlashAtItsEnd) {
    const std::string real_assets = asset_path("");
    const std::string without_slash = real_assets.substr(0, real_assets.size() - 1);
    set_asset_folder(without_slash);
    // If the slash weren't added, the file wouldn't be found and couldn't have its length of about
    // 0.05 s.
    EXPECT_NEAR(sound->measure_prepared_file("tap").seconds, 0.05, 0.02);
}

// ---- Operations for programs that drive the game

// Calls the engine's operations, as a program that drives the game does.
class SoundOperationsTest : public SoundTest {
protected:
    // The arguments are the text of a JSON array. An unknown operation gives no value, which
    // becomes a text here so that a comparison fails readably.
    Json call(const char* operation, const char* arguments = "[]") {
        return sound->operations.call(operation, parse_json(arguments)).value_or("no such operation");
    }
};

TEST_F(SoundOperationsTest, DescribeTheSounds) {
    EXPECT_EQ(call("tags").size(), sound_tags().size());
    EXPECT_EQ(call("info", R"(["jump"])")["gap"], 120);
    // "meow" has recordings, but this check must use the synthesised sound.
    EXPECT_EQ(call("render_check", R"(["meow", 2])")["source"], "synth");
    EXPECT_FALSE(sound->operations.call("explode", {})) << "there is no such operation";
}

TEST_F(SoundOperationsTest, StartAndStopALoop) {
    const Json purr = call("loop", R"(["purr", {"vol": 0.4}])");
    EXPECT_EQ(call("stats")["loops"], Json::array({"purr"}));
    const double fade_seconds = 0.1;
    EXPECT_TRUE(sound->operations.call("stop", Json::array({purr, fade_seconds})));
    // The loop leaves the statistics at once, not only after its fade of 0.1 s.
    EXPECT_TRUE(call("stats")["loops"].empty());
}

TEST_F(SoundOperationsTest, StoppingAnEmptyHandleStopsNothing) {
    sound->play_tone(440, 1);
    const char* const empty_handle = "[null]";
    // A null handle must not be taken as a request to stop everything.
    call("stop", empty_handle);
    wait_seconds(0.2);
    EXPECT_GT(rms(listen_for(0.1)), 0.01) << "the tone must go on";
}

TEST_F(SoundOperationsTest, PreviewAnAmbience) {
    call("ambience_preview", R"([{"phase": "night", "rain": true}])");
    EXPECT_EQ(call("ambience_now")["phase"], "night");
}

TEST_F(SoundTest, InvalidArgumentsAreHarmless) {
    const char* const operations[] = {"play", "loop", "stop", "preview", "ambience_preview", "settings_set", "info",
                                      "variants", "render_check", "time_offset_ms"};
    const char* const invalid_arguments[] = {"null", "5", "{}", "[]", "[null]", "[5, 5, 5]",
                                             R"([{"tag": [], "number": 1e99}, "x"])",
                                             R"(["../../../etc/passwd", -1e300])"};
    // All 80 combinations run on the same engine, so a call must also leave it able to answer the
    // next one. Only the existence of an answer is checked, not its content.
    for (const char* operation : operations)
        for (const char* arguments : invalid_arguments)
            EXPECT_TRUE(sound->operations.call(operation, parse_json(arguments)))
                << operation << " gave no answer to " << arguments;
}

}  // namespace
}  // namespace tuft
