#include "sound/audio.h"

#include "support.h"

namespace tuft {
namespace {

// Returns a bus's volume in dB.
double volume_of(Audio& sound, const char* bus) { return sound.mixer().volume(sound.mixer().find_bus(bus)); }

// ---- Volumes

TEST_F(SoundTest, SettingsDetermineTheBusVolumes) {
    sound->start_ambience();
    EXPECT_NEAR(volume_of(*sound, "Sfx"), -1.94, 0.01);
    EXPECT_NEAR(volume_of(*sound, "Music"), -14.31, 0.01);
    EXPECT_NEAR(volume_of(*sound, "Amb"), -9.12, 0.01);

    sound->set_hidden(true);
    EXPECT_NEAR(volume_of(*sound, "Sfx"), -1.94, 0.01);
    EXPECT_EQ(volume_of(*sound, "Music"), -80);
    EXPECT_EQ(volume_of(*sound, "Amb"), -80);
    sound->set_hidden(false);
    EXPECT_NEAR(volume_of(*sound, "Music"), -14.31, 0.01);

    sound->stop_music();
    sound->stop_ambience();
    EXPECT_EQ(volume_of(*sound, "Music"), -80);
    EXPECT_EQ(volume_of(*sound, "Amb"), -80);

    EXPECT_EQ(to_db(0.0001), -80);
    EXPECT_NEAR(to_db(0.00011), -79.2, 0.05);
}

TEST_F(SoundTest, VolumeChangesAreAudibleAtOnceAndSavedOnRequest) {
    EXPECT_EQ(sound->volumes(), Volumes{});
    sound->set_volume(SoundBus::sfx, 0.25, false);
    EXPECT_NEAR(volume_of(*sound, "Sfx"), -12.04, 0.01);
    EXPECT_FALSE(file_exists(store->path()));
    sound->set_volume(SoundBus::ambience, 7);
    sound->set_volume(SoundBus::music, std::nan(""));
    EXPECT_EQ(sound->volumes(), (Volumes{0.25, 0, 1}));
    store->write_pending();
    Store reloaded(store->path());
    ASSERT_TRUE(reloaded.get_save().audio);
    EXPECT_EQ(reloaded.get_save().audio->sfx, 0.25);
}

TEST_F(SoundTest, MuteRefusesAllSounds) {
    save().muted = true;
    EXPECT_FALSE(sound->play("brrrt", {.force = true}));
    EXPECT_FALSE(sound->loop("purr"));
    sound->play_tone(440, 0.1);
    sound->play_noise(0.1);
    EXPECT_EQ(sound->stats().muted, 4);
    EXPECT_TRUE(sound->stats().loops.empty());
    pass(1.1);
    EXPECT_TRUE(sound->mixer().is_muted(0));
    save().muted = false;
    EXPECT_TRUE(sound->play("tap"));
    EXPECT_FALSE(sound->mixer().is_muted(0));
}

// ---- Effects

TEST_F(SoundTest, EveryVariantOfEveryTagCanBePlayed) {
    ASSERT_FALSE(sound_tags().empty());
    for (const SoundTag& tag : sound_tags())
        for (int variant = 0; variant < tag.variants; variant++) {
            const SoundHandle handle = sound->play(tag.tag, {.force = true, .prefer_prepared = true, .variant = variant});
            EXPECT_TRUE(handle) << tag.tag << variant;
            EXPECT_EQ(handle.variant, variant);
            EXPECT_FALSE(handle.is_recording);
        }
    EXPECT_TRUE(sound->stats().errors.empty());
    EXPECT_EQ(sound->stats().samples.size(), 4u);
    EXPECT_EQ(sound->variant_count("purr"), 1);
    EXPECT_EQ(sound->variant_count("sparkle"), 3);
    EXPECT_EQ(sound->variant_count("shutter"), 0);
}

TEST_F(SoundTest, EffectsAreRefusedWithinTheirGap) {
    EXPECT_TRUE(sound->play("fail"));
    EXPECT_FALSE(sound->play("nope"));  // an alias of "fail"
    EXPECT_EQ(sound->stats().limited["fail"], 1);
    EXPECT_TRUE(sound->play("nope", {.force = true}));
    pass(0.31);
    EXPECT_TRUE(sound->play("nope"));
    sound->reset_stats();
    EXPECT_TRUE(sound->play("fail"));
    EXPECT_FALSE(sound->play("shutter"));
    EXPECT_EQ(sound->stats().errors, std::vector<std::string>{"unknown tag shutter"});
}

TEST_F(SoundTest, MeowWithinItsGapBecomesABrrrt) {
    EXPECT_EQ(sound->play("meow").tag, "meow");
    pass(1);
    EXPECT_EQ(sound->play("meow").tag, "brrrt");
    pass(0.5);
    EXPECT_FALSE(sound->play("meow"));  // brrrt has a gap of its own
    pass(3.6);
    EXPECT_EQ(sound->play("meow").tag, "meow");  // 5.1 seconds after the first one
    EXPECT_EQ(sound->stats().substituted, 1);
}

TEST_F(SoundTest, SixteenEffectsCanPlayAtOnce) {
    for (int i = 0; i < 16; i++) EXPECT_TRUE(sound->play(sound_tags()[size_t(i)].tag)) << i;
    EXPECT_EQ(sound->stats().voices, 16);
    EXPECT_FALSE(sound->play("win"));
    EXPECT_EQ(sound->stats().capped, 1);
    EXPECT_TRUE(sound->play("win", {.force = true}));
    sound->play_tone(440, 0.1);
    EXPECT_EQ(sound->stats().tones_and_noises, 1);
    pass(2);
    EXPECT_EQ(sound->stats().voices, 0);
    EXPECT_TRUE(sound->play("coin"));
}

TEST_F(SoundTest, VariantsChangeAndCanBeRequested) {
    int last = -1;
    std::array<int, 4> counts{};
    for (int i = 0; i < 400; i++) {
        const int variant = sound->play("tweet", {.force = true}).variant;
        EXPECT_NE(variant, last);
        counts.at(size_t(variant))++;
        last = variant;
        pass(0.5, 0.5);
    }
    for (const int count : counts) EXPECT_NEAR(count, 100, 30);
    EXPECT_EQ(sound->play("star", {.force = true, .variant = 9}).variant, 2);
    EXPECT_EQ(sound->play("star", {.force = true, .variant = -1}).variant, 0);
}

TEST_F(SoundTest, HandleStopsOnlyItsOwnSound) {
    SoundHandle win = sound->play("win");
    pass(0.2);
    win.stop();
    EXPECT_GT(rms(hear(0.03)), 0.002);
    EXPECT_LT(rms(hear(0.1)), 0.02);
    EXPECT_EQ(rms(hear(0.1)), 0);
    pass(2);
    ASSERT_TRUE(sound->play("win"));  // uses the same voice again
    win.stop();
    pass(0.2);
    EXPECT_GT(rms(hear(0.2)), 0.005);
}

TEST_F(SoundTest, MissingAndDamagedFilesAreSilent) {
    sound.reset();
    const std::string real = asset_path("");
    std::filesystem::create_directories(folder + "/audio/synth");
    std::filesystem::copy(real + "audio/synth/tap_0.wav", folder + "/audio/synth");
    // The header promises more samples than the file has.
    const std::string damaged_wav = "RIFF\xff\xff\xff\xffWAVEdata\xff\xff\xff\x7f" + std::string(60, '\x40');
    ASSERT_TRUE(write_file(folder + "/audio/synth/coin_0.wav", damaged_wav));
    set_asset_folder(folder);
    sound.emplace(*store, true);
    EXPECT_EQ(sound->stats().fallback.size(), 4u);
    EXPECT_TRUE(sound->play("tap", {.variant = 0}));
    EXPECT_FALSE(sound->play("coin", {.variant = 0}));
    EXPECT_FALSE(sound->play("win", {.variant = 1}));
    EXPECT_EQ(sound->stats().errors, (std::vector<std::string>{"coin: no sound 0", "win: no sound 1"}));
    SoundHandle purr = sound->loop("purr");
    EXPECT_TRUE(purr);
    sound->start_ambience();
    for (const SoundBus bus : {SoundBus::sfx, SoundBus::music, SoundBus::ambience}) sound->preview(bus);
    pass(20);
    purr.stop();

    EXPECT_TRUE(sound->measure_prepared_file("win").missing);
    const PreparedFileMeasures damaged = sound->measure_prepared_file("coin");
    EXPECT_FALSE(damaged.missing);
    EXPECT_NEAR(damaged.peak, 0x4040 / 32768.0, 1e-9);
    EXPECT_LE(damaged.seconds, 30 / 44100.0);
    set_asset_folder(real.substr(0, real.size() - 1));
    EXPECT_NEAR(sound->measure_prepared_file("tap").seconds, 0.05, 0.02);
}

// ---- The outside driver

TEST_F(SoundTest, OperationsAcceptAnyArguments) {
    const auto call = [&](const char* operation, const char* arguments) {
        return sound->operations.call(operation, parse_json(arguments)).value_or("no such operation");
    };
    EXPECT_EQ(call("tags", "[]").size(), sound_tags().size());
    EXPECT_EQ(call("info", R"(["jump"])")["gap"], 120);
    const Json purr = call("loop", R"(["purr", {"vol": 0.4}])");
    EXPECT_EQ(call("stats", "[]")["loops"], Json::array({"purr"}));
    EXPECT_TRUE(sound->operations.call("stop", Json::array({purr, 0.1})));
    EXPECT_TRUE(call("stats", "[]")["loops"].empty());
    sound->play_tone(440, 1);
    call("stop", "[null]");  // an empty handle stops nothing
    pass(0.2);
    EXPECT_GT(rms(hear(0.1)), 0.01);
    call("ambience_preview", R"([{"phase": "night", "rain": true}])");
    EXPECT_EQ(call("ambience_now", "[]")["phase"], "night");
    EXPECT_EQ(call("render_check", R"(["meow", 2])")["source"], "synth");
    EXPECT_FALSE(sound->operations.call("explode", {}));
    for (const char* operation : {"play", "loop", "stop", "preview", "ambience_preview", "settings_set", "info", "variants",
                                  "render_check", "time_offset_ms"})
        for (const char* arguments : {"null", "5", "{}", "[]", "[null]", "[5, 5, 5]", R"([{"tag": [], "number": 1e99}, "x"])",
                                      R"(["../../../etc/passwd", -1e300])"})
            EXPECT_TRUE(sound->operations.call(operation, parse_json(arguments))) << operation << arguments;
}

}  // namespace
}  // namespace tuft
