// Whether the sounds that the build makes are worth hearing, as far as figures can tell.
#include "../../tools/make-sounds/loudness.h"
#include "sound/synth.h"
#include "support.h"

namespace tuft {
namespace {

std::vector<double> samples_of(const std::string& name) {
    const SoundPtr sound = load_sound(asset_path("audio/" + name));
    if (!sound) return {};
    EXPECT_EQ(sound->rate, SOUND_RATE) << name;
    return {sound->samples.begin(), sound->samples.end()};
}

struct Figures { double peak = 0, mean = 0, biggest_step = 0; };
Figures figures(std::vector<double>& samples) {
    Figures f;
    for (size_t i = 0; i < samples.size(); i++) {
        samples[i] /= 32768;
        f.peak = std::max(f.peak, std::abs(samples[i]));
        f.mean += samples[i] / double(samples.size());
        if (i > 0) f.biggest_step = std::max(f.biggest_step, std::abs(samples[i] - samples[i - 1]));
    }
    return f;
}

TEST(Files, EffectsAreCleanAndOfALikeLoudness) {
    double softest = 0, loudest = -100;
    for (const SoundTag& tag : sound_tags())
        for (int variant = 0; variant < tag.variants; variant++) {
            const std::string name = std::string(tag.tag) + "_" + std::to_string(variant);
            auto samples = samples_of("synth/" + name + ".wav");
            ASSERT_GT(samples.size(), 0.04 * SOUND_RATE) << name;
            const Figures f = figures(samples);
            EXPECT_LT(f.peak, 0.95) << name;
            EXPECT_LT(std::abs(f.mean), 0.002) << name;
            EXPECT_LT(std::abs(samples.front()), 0.01) << name;
            EXPECT_LT(std::abs(samples.back()), 0.01) << name;
            const double loud = make::loudness(samples);
            softest = std::min(softest, loud);
            loudest = std::max(loudest, loud);
        }
    EXPECT_LT(loudest - softest, 6);
    EXPECT_GT(softest, -30);
}

TEST(Files, APhoneLetsEachEffectBeHeard) {
    for (const SoundTag& tag : sound_tags())
        for (int variant = 0; variant < tag.variants; variant++) {
            const std::string name = std::string(tag.tag) + "_" + std::to_string(variant);
            auto samples = samples_of("synth/" + name + ".wav");
            figures(samples);
            HighPass first(400), second(400);  // its loudspeaker has nothing deeper
            for (double& x : samples) x = second(first(x));
            EXPECT_GT(make::loudness(samples), -30) << name;
        }
}

TEST(Files, LoopsJoinTheirEnds) {
    for (const char* name : {"synth/purr_1.wav", "synth/room_loop.wav", "synth/rain_loop.wav"}) {
        auto samples = samples_of(name);
        ASSERT_FALSE(samples.empty()) << name;
        const Figures f = figures(samples);
        EXPECT_LT(std::abs(samples.front() - samples.back()), f.biggest_step) << name;
        EXPECT_LT(f.peak, 0.95) << name;
    }
    EXPECT_GT(samples_of("purr_1.mp3").size(), 7u * SOUND_RATE);  // a loop may begin 5 s into it
}

TEST(Files, EachNoteIsTheNoteItsNameTells) {
    for (const int midi : {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71, 72, 74, 76, 77, 79, 81, 83, 84, 86, 88}) {
        auto samples = samples_of("synth/pluck_" + std::to_string(midi) + ".wav");
        ASSERT_GT(samples.size(), 1.4 * SOUND_RATE) << midi;
        // The right pitch answers louder than its neighbours a third of a semitone away.
        const auto answer = [&](double note) {
            const double turn = 2 * M_PI * 440 * std::exp2((note - 69) / 12) / SOUND_RATE;
            double s = 0, c = 0;
            for (size_t i = 4410; i < 4410 + 22050; i++) {
                s += samples[i] * std::sin(turn * double(i));
                c += samples[i] * std::cos(turn * double(i));
            }
            return std::hypot(s, c);
        };
        EXPECT_GT(answer(midi), 1.5 * answer(midi - 0.33)) << midi;
        EXPECT_GT(answer(midi), 1.5 * answer(midi + 0.33)) << midi;
    }
}

TEST(Files, VariantsAreNotOneSoundAtOtherPitches) {
    // Where in time a sound's strength lies, in 24 parts: shapes that are all but equal would be one sound.
    const auto shape = [](const std::vector<double>& samples) {
        std::vector<double> parts(24);
        for (size_t i = 0; i < samples.size(); i++) parts[i * 24 / samples.size()] += samples[i] * samples[i];
        double sum = 0;
        for (double& p : parts) sum += p = std::sqrt(p);
        for (double& p : parts) p /= sum;
        return parts;
    };
    for (const SoundTag& tag : sound_tags())
        for (int a = 0; a < tag.variants; a++)
            for (int b = a + 1; b < tag.variants; b++) {
                const auto first = shape(samples_of("synth/" + std::string(tag.tag) + "_" + std::to_string(a) + ".wav"));
                const auto second = shape(samples_of("synth/" + std::string(tag.tag) + "_" + std::to_string(b) + ".wav"));
                double differ = 0;
                for (size_t i = 0; i < 24; i++) differ += std::abs(first[i] - second[i]);
                EXPECT_GT(differ, 0.04) << tag.tag << a << b;
            }
}

}  // namespace
}  // namespace tuft
