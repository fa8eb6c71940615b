// Tests the quality of the generated sound files, as far as it can be measured.
#include "sound/synth.h"
#include "support.h"

namespace tuft {
namespace {

// Returns the names of the files with a tag's variants.
std::vector<std::string> variant_files(const SoundTag& tag) {
    std::vector<std::string> files;
    // Variant numbers start at 0: a tag "x" with two variants gives synth/x_0.wav and
    // synth/x_1.wav.
    for (int variant = 0; variant < tag.variants; variant++)
        files.push_back("synth/" + std::string(tag.tag) + "_" + std::to_string(variant) + ".wav");
    return files;
}

// Returns the samples of a file, from -1 to 1. Returns an empty list if the file can't be read.
std::vector<double> read_samples(const std::string& file) {
    const SoundPtr sound = load_sound(asset_path("audio/" + file));
    // Tests that call front() or back() or read a fixed range of samples must first assert the
    // size, because an empty list has none of these.
    if (!sound) return {};
    // The tests convert seconds to sample counts with SOUND_RATE, so a file with another rate
    // would make their lengths and pitches wrong.
    EXPECT_EQ(sound->rate, SOUND_RATE) << file;
    std::vector<double> samples;
    // -32768 becomes exactly -1, and 32767 stays just below 1.
    for (const int16_t sample : sound->samples) samples.push_back(sample / 32768.0);
    return samples;
}

double peak_of(const std::vector<double>& samples) {
    double peak = 0;
    for (const double sample : samples) peak = std::max(peak, std::abs(sample));
    return peak;
}

double mean_of(const std::vector<double>& samples) {
    double mean = 0;
    // Dividing inside the loop makes the mean of an empty list 0 instead of 0 / 0.
    for (const double sample : samples) mean += sample / double(samples.size());
    return mean;
}

// Returns the biggest difference between two successive samples.
double biggest_step_of(const std::vector<double>& samples) {
    double biggest_step = 0;
    for (size_t i = 1; i < samples.size(); i++)
        biggest_step = std::max(biggest_step, std::abs(samples[i] - samples[i - 1]));
    return biggest_step;
}

TEST(Files, EffectsAreNotClippedAndDoNotClick) {
    constexpr double MIN_SECONDS = 0.04, MAX_PEAK = 0.95, MAX_OFFSET = 0.002, MAX_SAMPLE_AT_ENDS = 0.01;
    for (const SoundTag& tag : sound_tags())
        for (const std::string& file : variant_files(tag)) {
            const std::vector<double> samples = read_samples(file);
            // This must be an ASSERT, because front() and back() below need at least one sample.
            // It ends the whole test at the first file that is too short.
            ASSERT_GT(samples.size(), MIN_SECONDS * SOUND_RATE) << file;
            EXPECT_LT(peak_of(samples), MAX_PEAK) << file;
            EXPECT_LT(std::abs(mean_of(samples)), MAX_OFFSET) << file;
            EXPECT_LT(std::abs(samples.front()), MAX_SAMPLE_AT_ENDS) << file << " starts with a click";
            EXPECT_LT(std::abs(samples.back()), MAX_SAMPLE_AT_ENDS) << file << " ends with a click";
        }
}

TEST(Files, EffectsAreSimilarlyLoud) {
    // Any loudness between -100 and 0 dB replaces both start values, so the first file sets both.
    double softest = 0, loudest = -100;
    for (const SoundTag& tag : sound_tags())
        for (const std::string& file : variant_files(tag)) {
            const double file_loudness = loudness(read_samples(file));
            softest = std::min(softest, file_loudness);
            loudest = std::max(loudest, file_loudness);
        }
    constexpr double MAX_DIFFERENCE = 6, MIN_LOUDNESS = -30;  // dB
    EXPECT_LT(loudest - softest, MAX_DIFFERENCE);
    EXPECT_GT(softest, MIN_LOUDNESS);
}

TEST(Files, EffectsAreAudibleOnAPhone) {
    constexpr double PHONE_MIN_HZ = 400;  // A phone's loudspeaker hardly plays any lower frequencies.
    for (const SoundTag& tag : sound_tags())
        for (const std::string& file : variant_files(tag)) {
            std::vector<double> samples = read_samples(file);
            HighPass first(PHONE_MIN_HZ), second(PHONE_MIN_HZ);
            // Each sample passes both filters, which weakens low frequencies twice. The filters
            // remember earlier samples, so each file needs a new pair, or the end of one file
            // would affect the start of the next.
            for (double& sample : samples) sample = second(first(sample));
            EXPECT_GT(loudness(samples), -30) << file;
        }
}

TEST(Files, LoopsRepeatWithoutAClick) {
    for (const char* file : {"synth/purr_1.wav", "synth/room_loop.wav", "synth/rain_loop.wav"}) {
        const std::vector<double> samples = read_samples(file);
        ASSERT_FALSE(samples.empty()) << file;
        // In a loop, the first sample follows the last one. This step may not exceed the biggest
        // one inside the sound, so it doesn't stand out.
        const double step_at_repetition = std::abs(samples.front() - samples.back());
        EXPECT_LT(step_at_repetition, biggest_step_of(samples)) << file;
        EXPECT_LT(peak_of(samples), 0.95) << file;
    }
}

TEST(Files, PurrRecordingIsLongEnoughForARandomStart) {
    const size_t latest_start = 5 * SOUND_RATE;  // The engine starts the purr up to 5 seconds into the recording.
    const size_t min_length_after_start = 2 * SOUND_RATE;
    // More than 7 seconds are needed. A file that can't be read gives 0 samples and fails here
    // too.
    EXPECT_GT(read_samples("purr_1.mp3").size(), latest_start + min_length_after_start);
}

// Returns how strong the frequency of a note is in half a second of a sound. (This is one term of a Fourier transform.)
double strength_of(double midi_note, const std::vector<double>& samples) {
    // Note 69 has 440 Hz, and 12 notes more double the frequency: note 81 has 880 Hz.
    const double hz = 440 * std::exp2((midi_note - 69) / 12);
    const double angle_per_sample = 2 * M_PI * hz / SOUND_RATE;
    // The range ends 0.6 seconds into the sound and isn't checked against its size. The caller has
    // to make sure that the sound is long enough.
    const size_t start = SOUND_RATE / 10, length = SOUND_RATE / 2;
    double sine_sum = 0, cosine_sum = 0;
    for (size_t i = start; i < start + length; i++) {
        sine_sum += samples[i] * std::sin(angle_per_sample * double(i));
        cosine_sum += samples[i] * std::cos(angle_per_sample * double(i));
    }
    // Combining both sums makes the result independent of the wave's phase. It still grows with
    // the volume, so only results for the same samples can be compared.
    return std::hypot(sine_sum, cosine_sum);
}

TEST(Files, NotesHaveThePitchOfTheirFileNames) {
    constexpr double MIN_SECONDS = 1.4;
    constexpr double THIRD_OF_A_SEMITONE = 0.33;
    for (const int midi : {50, 52, 53, 55, 58, 60, 62, 65, 67, 69, 71, 72, 74, 76, 77, 79, 81, 83, 84, 86, 88}) {
        const std::vector<double> samples = read_samples("synth/pluck_" + std::to_string(midi) + ".wav");
        ASSERT_GT(samples.size(), MIN_SECONDS * SOUND_RATE) << midi;
        const double strength = strength_of(midi, samples);
        // The comparison is a ratio, so the file's volume doesn't matter. For note 69, a third of
        // a semitone lower is about 431.7 Hz, which is some four periods fewer in half a second.
        EXPECT_GT(strength, 1.5 * strength_of(midi - THIRD_OF_A_SEMITONE, samples)) << midi;
        EXPECT_GT(strength, 1.5 * strength_of(midi + THIRD_OF_A_SEMITONE, samples)) << midi;
    }
}

constexpr size_t CURVE_PARTS = 24;
// Returns how the volume of a sound is distributed over its length, as the shares of equally long parts.
std::array<double, CURVE_PARTS> volume_curve(const std::vector<double>& samples) {
    std::array<double, CURVE_PARTS> parts{};
    // The integer division gives indexes from 0 to 23. With 48 samples, samples 0 and 1 go to part
    // 0, and sample 47 goes to part 47 * 24 / 48 = 23.
    for (size_t i = 0; i < samples.size(); i++) parts[i * CURVE_PARTS / samples.size()] += samples[i] * samples[i];
    double sum = 0;
    for (double& part : parts) {
        part = std::sqrt(part);
        sum += part;
    }
    // The shares add up to 1, so the overall volume cancels out. Without any sound the sum is 0
    // and the shares are NaN, which fails the comparison in the test below.
    for (double& part : parts) part /= sum;
    return parts;
}

TEST(Files, VariantsDifferInMoreThanTheirPitch) {
    for (const SoundTag& tag : sound_tags()) {
        const std::vector<std::string> files = variant_files(tag);
        // Each pair is compared once, and a tag with a single variant has no pairs.
        for (size_t a = 0; a < files.size(); a++)
            for (size_t b = a + 1; b < files.size(); b++) {
                const auto first = volume_curve(read_samples(files[a])), second = volume_curve(read_samples(files[b]));
                double difference = 0;
                // The difference is 0 for equal curves and at most 2 for curves that don't
                // overlap. Playing a sound faster hardly changes its curve, since the parts are
                // relative to its length, so a mere change of pitch isn't enough.
                for (size_t i = 0; i < CURVE_PARTS; i++) difference += std::abs(first[i] - second[i]);
                EXPECT_GT(difference, 0.04) << files[a] << " and " << files[b] << " have the same volume curve";
            }
    }
}

}  // namespace
}  // namespace tuft
