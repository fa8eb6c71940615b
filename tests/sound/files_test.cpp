// Tests the quality of the generated sound files, as far as it can be measured.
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

struct Measures { double peak = 0, mean = 0, biggest_step = 0; };
// Scales 16-bit samples to -1..1, and measures them.
Measures scale_and_measure(std::vector<double>& samples) {
    Measures measures;
    for (size_t i = 0; i < samples.size(); i++) {
        samples[i] /= 32768;
        measures.peak = std::max(measures.peak, std::abs(samples[i]));
        measures.mean += samples[i] / double(samples.size());
        if (i > 0) measures.biggest_step = std::max(measures.biggest_step, std::abs(samples[i] - samples[i - 1]));
    }
    return measures;
}

TEST(Files, EffectsAreCleanAndSimilarlyLoud) {
    double softest = 0, loudest = -100;
    for (const SoundTag& tag : sound_tags())
        for (int variant = 0; variant < tag.variants; variant++) {
            const std::string name = std::string(tag.tag) + "_" + std::to_string(variant);
            auto samples = samples_of("synth/" + name + ".wav");
            ASSERT_GT(samples.size(), 0.04 * SOUND_RATE) << name;
            const Measures measures = scale_and_measure(samples);
            EXPECT_LT(measures.peak, 0.95) << name;
            EXPECT_LT(std::abs(measures.mean), 0.002) << name;
            EXPECT_LT(std::abs(samples.front()), 0.01) << name;
            EXPECT_LT(std::abs(samples.back()), 0.01) << name;
            const double loudness = make::loudness(samples);
            softest = std::min(softest, loudness);
            loudest = std::max(loudest, loudness);
        }
    EXPECT_LT(loudest - softest, 6);
    EXPECT_GT(softest, -30);
}

TEST(Files, EffectsAreAudibleOnAPhone) {
    for (const SoundTag& tag : sound_tags())
        for (int variant = 0; variant < tag.variants; variant++) {
            const std::string name = std::string(tag.tag) + "_" + std::to_string(variant);
            auto samples = samples_of("synth/" + name + ".wav");
            scale_and_measure(samples);
            HighPass first(400), second(400);  // a phone's loudspeaker has hardly any lower frequencies
            for (double& x : samples) x = second(first(x));
            EXPECT_GT(make::loudness(samples), -30) << name;
        }
}

TEST(Files, LoopsRepeatWithoutAClick) {
    for (const char* name : {"synth/purr_1.wav", "synth/room_loop.wav", "synth/rain_loop.wav"}) {
        auto samples = samples_of(name);
        ASSERT_FALSE(samples.empty()) << name;
        const Measures measures = scale_and_measure(samples);
        EXPECT_LT(std::abs(samples.front() - samples.back()), measures.biggest_step) << name;
        EXPECT_LT(measures.peak, 0.95) << name;
    }
    EXPECT_GT(samples_of("purr_1.mp3").size(), 7u * SOUND_RATE);  // `loop` may start up to 5 seconds into it
}

TEST(Files, NotesHaveThePitchOfTheirFileNames) {
    for (const int midi : {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71, 72, 74, 76, 77, 79, 81, 83, 84, 86, 88}) {
        auto samples = samples_of("synth/pluck_" + std::to_string(midi) + ".wav");
        ASSERT_GT(samples.size(), 1.4 * SOUND_RATE) << midi;
        // Returns how strong a frequency is in the sound, given as a MIDI note. (This is one term of a Fourier transform.)
        const auto strength_of = [&](double note) {
            const double angle = 2 * M_PI * 440 * std::exp2((note - 69) / 12) / SOUND_RATE;  // for each sample
            double s = 0, c = 0;
            for (size_t i = 4410; i < 4410 + 22050; i++) {
                s += samples[i] * std::sin(angle * double(i));
                c += samples[i] * std::cos(angle * double(i));
            }
            return std::hypot(s, c);
        };
        EXPECT_GT(strength_of(midi), 1.5 * strength_of(midi - 0.33)) << midi;
        EXPECT_GT(strength_of(midi), 1.5 * strength_of(midi + 0.33)) << midi;
    }
}

TEST(Files, VariantsDifferInMoreThanTheirPitch) {
    // Returns how a sound's volume is distributed over its length, as the shares of 24 equal parts.
    const auto volume_curve = [](const std::vector<double>& samples) {
        std::vector<double> parts(24);
        for (size_t i = 0; i < samples.size(); i++) parts[i * 24 / samples.size()] += samples[i] * samples[i];
        double sum = 0;
        for (double& p : parts) {
            p = std::sqrt(p);
            sum += p;
        }
        for (double& p : parts) p /= sum;
        return parts;
    };
    for (const SoundTag& tag : sound_tags())
        for (int a = 0; a < tag.variants; a++)
            for (int b = a + 1; b < tag.variants; b++) {
                const auto first = volume_curve(samples_of("synth/" + std::string(tag.tag) + "_" + std::to_string(a) + ".wav"));
                const auto second = volume_curve(samples_of("synth/" + std::string(tag.tag) + "_" + std::to_string(b) + ".wav"));
                double difference = 0;
                for (size_t i = 0; i < 24; i++) difference += std::abs(first[i] - second[i]);
                EXPECT_GT(difference, 0.04) << tag.tag << a << b;
            }
}

}  // namespace
}  // namespace tuft
