#include "sound/audio.h"

#include "support.h"

namespace tuft {
namespace {

double level(Audio& sound, const char* bus) { return sound.mixer().volume(sound.mixer().find_bus(bus)); }

// ---- Volumes

TEST_F(SoundTest, BusesStandWhereTheSettingsPutThem) {
    sound->start_ambience();
    EXPECT_NEAR(level(*sound, "Sfx"), -1.94, 0.01);
    EXPECT_NEAR(level(*sound, "Music"), -14.31, 0.01);
    EXPECT_NEAR(level(*sound, "Amb"), -9.12, 0.01);

    sound->set_hidden(true);
    EXPECT_NEAR(level(*sound, "Sfx"), -1.94, 0.01);
    EXPECT_EQ(level(*sound, "Music"), -80);
    EXPECT_EQ(level(*sound, "Amb"), -80);
    sound->set_hidden(false);
    EXPECT_NEAR(level(*sound, "Music"), -14.31, 0.01);

    sound->stop_music();
    sound->stop_ambience();
    EXPECT_EQ(level(*sound, "Music"), -80);
    EXPECT_EQ(level(*sound, "Amb"), -80);

    EXPECT_EQ(to_db(0.0001), -80);
    EXPECT_NEAR(to_db(0.00011), -79.2, 0.05);
}

TEST_F(SoundTest, ASettingIsHeardAtOnceAndSavedWhenItIsLetGo) {
    EXPECT_EQ(sound->volumes(), Volumes{});
    sound->set_volume(SoundBus::sfx, 0.25, false);
    EXPECT_NEAR(level(*sound, "Sfx"), -12.04, 0.01);
    EXPECT_FALSE(file_exists(store->path()));
    sound->set_volume(SoundBus::ambience, 7);
    sound->set_volume(SoundBus::music, std::nan(""));
    EXPECT_EQ(sound->volumes(), (Volumes{0.25, 0, 1}));
    store->write_pending();
    Store again(store->path());
    ASSERT_TRUE(again.get_save().audio);
    EXPECT_EQ(again.get_save().audio->sfx, 0.25);
}

TEST_F(SoundTest, MuteRefusesAtOnceAndIsLiftedByTheNextSound) {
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

TEST_F(SoundTest, EveryTagSoundsWithEachOfItsVariants) {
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

TEST_F(SoundTest, ATagWaitsForItsGap) {
    EXPECT_TRUE(sound->play("fail"));
    EXPECT_FALSE(sound->play("nope"));  // its other name
    EXPECT_EQ(sound->stats().limited["fail"], 1);
    EXPECT_TRUE(sound->play("nope", {.force = true}));
    pass(0.31);
    EXPECT_TRUE(sound->play("nope"));
    sound->reset_stats();
    EXPECT_TRUE(sound->play("fail"));
    EXPECT_FALSE(sound->play("shutter"));
    EXPECT_EQ(sound->stats().errors, std::vector<std::string>{"unknown tag shutter"});
}

TEST_F(SoundTest, AMeowThatComesTooSoonIsABrrrt) {
    EXPECT_EQ(sound->play("meow").tag, "meow");
    pass(1);
    EXPECT_EQ(sound->play("meow").tag, "brrrt");
    pass(0.5);
    EXPECT_FALSE(sound->play("meow"));  // brrrt has a gap of its own
    pass(3.6);
    EXPECT_EQ(sound->play("meow").tag, "meow");  // counted from the first
    EXPECT_EQ(sound->stats().substituted, 1);
}

TEST_F(SoundTest, SixteenEffectsSoundAtOnce) {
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

TEST_F(SoundTest, VariantsTakeTurnsAndCanBeChosen) {
    int last = -1;
    std::array<int, 4> times{};
    for (int i = 0; i < 400; i++) {
        const int variant = sound->play("tweet", {.force = true}).variant;
        EXPECT_NE(variant, last);
        times.at(size_t(variant))++;
        last = variant;
        pass(0.5, 0.5);
    }
    for (const int n : times) EXPECT_NEAR(n, 100, 30);
    EXPECT_EQ(sound->play("star", {.force = true, .variant = 9}).variant, 2);
    EXPECT_EQ(sound->play("star", {.force = true, .variant = -1}).variant, 0);
}

TEST_F(SoundTest, AHandleStopsItsOwnSoundOnly) {
    SoundHandle win = sound->play("win");
    pass(0.2);
    win.stop();
    EXPECT_GT(rms(hear(0.03)), 0.002);
    EXPECT_LT(rms(hear(0.1)), 0.02);
    EXPECT_EQ(rms(hear(0.1)), 0);
    pass(2);
    ASSERT_TRUE(sound->play("win"));  // on the same player
    win.stop();
    pass(0.2);
    EXPECT_GT(rms(hear(0.2)), 0.005);
}

TEST_F(SoundTest, MissingAndBrokenFilesAreSilentAndNothingElse) {
    sound.reset();
    const std::string real = asset_path("");
    std::filesystem::create_directories(folder + "/audio/synth");
    std::filesystem::copy(real + "audio/synth/tap_0.wav", folder + "/audio/synth");
    ASSERT_TRUE(write_file(folder + "/audio/synth/coin_0.wav", "RIFF\xff\xff\xff\xffWAVEdata\xff\xff\xff\x7f" + std::string(60, '\x40')));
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
    const PreparedFileMeasures broken = sound->measure_prepared_file("coin");  // tells of more than it holds
    EXPECT_FALSE(broken.missing);
    EXPECT_NEAR(broken.peak, 0x4040 / 32768.0, 1e-9);
    EXPECT_LE(broken.seconds, 30 / 44100.0);
    set_asset_folder(real.substr(0, real.size() - 1));
    EXPECT_NEAR(sound->measure_prepared_file("tap").seconds, 0.05, 0.02);
}

// ---- From outside

TEST_F(SoundTest, AnOutsideDriverCanAskForAnythingAndIsNeverThrownAt) {
    const auto ask = [&](const char* operation, const char* arguments) { return sound->operations.call(operation, parse_json(arguments)).value_or("none of that name"); };
    EXPECT_EQ(ask("tags", "[]").size(), sound_tags().size());
    EXPECT_EQ(ask("info", R"(["jump"])")["gap"], 120);
    const Json purr = ask("loop", R"(["purr", {"vol": 0.4}])");
    EXPECT_EQ(ask("stats", "[]")["loops"], Json::array({"purr"}));
    EXPECT_TRUE(sound->operations.call("stop", Json::array({purr, 0.1})));
    EXPECT_TRUE(ask("stats", "[]")["loops"].empty());
    sound->play_tone(440, 1);
    ask("stop", "[null]");  // what didn't start can't be stopped, nor anything in its place
    pass(0.2);
    EXPECT_GT(rms(hear(0.1)), 0.01);
    ask("ambience_preview", R"([{"phase": "night", "rain": true}])");
    EXPECT_EQ(ask("ambience_now", "[]")["phase"], "night");
    EXPECT_EQ(ask("render_check", R"(["meow", 2])")["source"], "synth");
    EXPECT_FALSE(sound->operations.call("explode", {}));
    for (const char* operation : {"play", "loop", "stop", "preview", "ambience_preview", "settings_set", "info", "variants", "render_check", "time_offset_ms"})
        for (const char* arguments : {"null", "5", "{}", "[]", "[null]", "[5, 5, 5]", R"([{"tag": [], "number": 1e99}, "x"])", R"(["../../../etc/passwd", -1e300])"})
            EXPECT_TRUE(sound->operations.call(operation, parse_json(arguments))) << operation << arguments;
}

}  // namespace
}  // namespace tuft
