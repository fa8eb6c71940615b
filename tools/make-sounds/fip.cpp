// The Fip's voice, purring, eating and drinking. The Fip sounds like a small cat.
#include "recipes.h"
#include "voice.h"

namespace make {

// Returns the formants of a mouth that opens and closes: 0 is closed ("mm"), 0.5 half open ("ee"), 1 wide open ("ah").
static std::vector<Formant> mouth_opening(const Curve& opening) {
    const auto between = [&](double closed, double open) {
        return opening.map([=](double x) { return closed + (open - closed) * x; });
    };
    return {
        {.hz = between(420, 1250), .width = 330},
        {.hz = between(1500, 2600), .width = 400, .level = between(0.15, 0.9)},
        {.hz = between(3300, 4500), .width = 650, .level = between(0.05, 0.5)},
    };
}

// ---- Greeting

Samples brrrt(int variant, RandomNumbers& random) {
    static const Utterance VARIANTS[] = {
        // "brrr-t?" rises, especially at its end.
        {.seconds = 0.42,
         .pitch = {{0, 330}, {0.26, 390}, {0.40, 560}},
         .volume = {{0, 0}, {0.03, 0.8}, {0.3, 1}, {0.37, 0.9}, {0.42, 0}},
         .mouth = mouth_opening({{0, 0.1}, {0.25, 0.3}, {0.38, 0.8}}),
         .overtone_falloff = 4,
         .breath = 0.03,
         .trill_hz = 25,
         .trill_depth = {{0, 0.9}, {0.24, 0.8}, {0.33, 0}}},
        // "brrrao" rises and falls.
        {.seconds = 0.48,
         .pitch = {{0, 320}, {0.2, 480}, {0.34, 470}, {0.48, 380}},
         .volume = {{0, 0}, {0.04, 0.7}, {0.22, 1}, {0.4, 0.6}, {0.48, 0}},
         .mouth = mouth_opening({{0, 0.05}, {0.2, 0.4}, {0.34, 0.7}, {0.48, 0.2}}),
         .overtone_falloff = 4,
         .breath = 0.03,
         .trill_hz = 27,
         .trill_depth = {{0, 0.85}, {0.26, 0.7}, {0.36, 0}}},
        // "brrt!" is short and eager.
        {.seconds = 0.35,
         .pitch = {{0, 380}, {0.34, 590}},
         .volume = {{0, 0}, {0.02, 0.9}, {0.28, 1}, {0.35, 0}},
         .mouth = mouth_opening({{0, 0.2}, {0.3, 0.75}}),
         .overtone_falloff = 3.8,
         .breath = 0.04,
         .trill_hz = 28,
         .trill_depth = {{0, 0.9}, {0.2, 0.75}, {0.27, 0}}},
        // "brr-rrt" has two parts, and the second is higher.
        {.seconds = 0.5,
         .pitch = {{0, 310}, {0.16, 400}, {0.2, 370}, {0.48, 540}},
         .volume = {{0, 0}, {0.03, 0.8}, {0.15, 0.9}, {0.2, 0.25}, {0.26, 0.9}, {0.42, 1}, {0.5, 0}},
         .mouth = mouth_opening({{0, 0.1}, {0.15, 0.35}, {0.2, 0.1}, {0.46, 0.7}}),
         .overtone_falloff = 4,
         .breath = 0.03,
         .trill_hz = 24,
         .trill_depth = {{0, 0.85}, {0.36, 0.8}, {0.43, 0}}},
    };
    return animal_voice(VARIANTS[variant], random);
}

Samples chirp(int variant, RandomNumbers& random) {
    static const Utterance VARIANTS[] = {
        // "mrp!"
        {.seconds = 0.17,
         .pitch = {{0, 370}, {0.15, 640}},
         .volume = {{0, 0}, {0.02, 0.6}, {0.11, 1}, {0.17, 0}},
         .mouth = mouth_opening({{0, 0}, {0.06, 0.15}, {0.13, 0.8}}),
         .overtone_falloff = 4.5},
        // "mrrp?" falls a little before it rises.
        {.seconds = 0.2,
         .pitch = {{0, 440}, {0.07, 390}, {0.18, 690}},
         .volume = {{0, 0}, {0.025, 0.7}, {0.14, 1}, {0.2, 0}},
         .mouth = mouth_opening({{0, 0.05}, {0.1, 0.3}, {0.17, 0.65}}),
         .overtone_falloff = 5},
        // "mep" rises and falls.
        {.seconds = 0.16,
         .pitch = {{0, 420}, {0.08, 620}, {0.15, 540}},
         .volume = {{0, 0}, {0.02, 0.8}, {0.09, 1}, {0.16, 0}},
         .mouth = mouth_opening({{0, 0.1}, {0.07, 0.9}, {0.15, 0.4}}),
         .overtone_falloff = 4},
    };
    return animal_voice(VARIANTS[variant], random);
}

Samples hmm(int variant, RandomNumbers& random) {
    static const Utterance VARIANTS[] = {
        // "hmm?" rises at its end, like a question.
        {.seconds = 0.36,
         .pitch = {{0, 350}, {0.16, 330}, {0.34, 470}},
         .volume = {{0, 0}, {0.05, 0.9}, {0.28, 1}, {0.36, 0}},
         .mouth = mouth_opening({{0, 0.05}, {0.34, 0.16}}),
         .overtone_falloff = 7},
        // "m-hmm?" has two parts.
        {.seconds = 0.4,
         .pitch = {{0, 400}, {0.12, 380}, {0.18, 360}, {0.38, 520}},
         .volume = {{0, 0}, {0.04, 0.8}, {0.12, 0.8}, {0.16, 0.2}, {0.22, 1}, {0.33, 0.9}, {0.4, 0}},
         .mouth = mouth_opening({{0, 0}, {0.38, 0.2}}),
         .overtone_falloff = 7},
    };
    return animal_voice(VARIANTS[variant], random);
}

// ---- Meowing

// In "mee-ow", the mouth opens while the pitch rises, and closes again while it falls.
Samples meow(int variant, RandomNumbers& random) {
    static const Utterance VARIANTS[] = {
        // "meeow"
        {.seconds = 0.7,
         .pitch = {{0, 450}, {0.2, 690}, {0.42, 640}, {0.7, 400}},
         .volume = {{0, 0}, {0.07, 0.5}, {0.24, 1}, {0.45, 0.85}, {0.7, 0}},
         .mouth = mouth_opening({{0, 0}, {0.1, 0.2}, {0.3, 1}, {0.48, 0.7}, {0.68, 0.1}}),
         .overtone_falloff = 3.6,
         .breath = {{0, 0.01}, {0.4, 0.02}, {0.7, 0.07}}},
        // "meh?" is short and stays high.
        {.seconds = 0.6,
         .pitch = {{0, 500}, {0.14, 660}, {0.36, 610}, {0.58, 680}},
         .volume = {{0, 0}, {0.05, 0.6}, {0.2, 1}, {0.42, 0.8}, {0.6, 0}},
         .mouth = mouth_opening({{0, 0}, {0.08, 0.3}, {0.24, 0.85}, {0.44, 0.6}, {0.6, 0.3}}),
         .overtone_falloff = 3.6,
         .breath = {{0, 0.01}, {0.6, 0.05}}},
        // "mrreow" is long and demanding.
        {.seconds = 0.8,
         .pitch = {{0, 380}, {0.15, 430}, {0.34, 720}, {0.52, 650}, {0.8, 390}},
         .volume = {{0, 0}, {0.06, 0.5}, {0.32, 1}, {0.55, 0.9}, {0.8, 0}},
         .mouth = mouth_opening({{0, 0}, {0.18, 0.1}, {0.38, 1}, {0.58, 0.7}, {0.78, 0.05}}),
         .overtone_falloff = 3.6,
         .breath = {{0, 0.02}, {0.5, 0.02}, {0.8, 0.07}},
         .trill_hz = 26,
         .trill_depth = {{0, 0.6}, {0.12, 0.5}, {0.2, 0}}},
    };
    return animal_voice(VARIANTS[variant], random);
}

// These meows are like those of `meow`, but sound closer to the listener: they are breathier and less steady, and they
// fade out more slowly.
Samples long_meow(int variant, RandomNumbers& random) {
    static const Utterance VARIANTS[] = {
        // "meeow"
        {.seconds = 0.78,
         .pitch = {{0, 430}, {0.08, 470}, {0.26, 705}, {0.46, 650}, {0.78, 385}},
         .volume = {{0, 0}, {0.06, 0.45}, {0.26, 1}, {0.5, 0.8}, {0.66, 0.35}, {0.78, 0}},
         .mouth = mouth_opening({{0, 0}, {0.1, 0.1}, {0.32, 1}, {0.52, 0.75}, {0.74, 0.05}}),
         .overtone_falloff = 3.2,
         .breath = {{0, 0.02}, {0.3, 0.025}, {0.78, 0.12}},
         .unsteadiness = 0.016},
        // "meh?"
        {.seconds = 0.64,
         .pitch = {{0, 520}, {0.16, 700}, {0.34, 640}, {0.62, 730}},
         .volume = {{0, 0}, {0.05, 0.6}, {0.2, 1}, {0.4, 0.75}, {0.52, 0.7}, {0.64, 0}},
         .mouth = mouth_opening({{0, 0}, {0.08, 0.3}, {0.24, 0.95}, {0.44, 0.6}, {0.62, 0.35}}),
         .overtone_falloff = 3.2,
         .breath = {{0, 0.02}, {0.64, 0.08}},
         .unsteadiness = 0.018},
        // "mrreow"
        {.seconds = 0.9,
         .pitch = {{0, 360}, {0.18, 420}, {0.38, 735}, {0.6, 660}, {0.9, 370}},
         .volume = {{0, 0}, {0.06, 0.5}, {0.36, 1}, {0.62, 0.85}, {0.78, 0.3}, {0.9, 0}},
         .mouth = mouth_opening({{0, 0}, {0.2, 0.1}, {0.42, 1}, {0.64, 0.75}, {0.86, 0.05}}),
         .overtone_falloff = 3.2,
         .breath = {{0, 0.03}, {0.5, 0.03}, {0.9, 0.12}},
         .unsteadiness = 0.016,
         .trill_hz = 25,
         .trill_depth = {{0, 0.65}, {0.14, 0.55}, {0.24, 0}}},
    };
    return animal_voice(VARIANTS[variant], random);
}

// ---- Purring

// A purr consists of soft pulses in the throat, about 25 per second, which make the chest resonate. Purring continues
// while the Fip breathes in and out.
enum class Breathing { in, out };

struct PurringBreath {
    double start, end;  // seconds from the start of the purr
    double pulses_per_second;
    double level;
    Breathing direction;
};

// Returns one pulse. `fullness` (0 to 1) is the level of its high frequencies.
static Samples purr_pulse(Breathing direction, double fullness, RandomNumbers& random) {
    const bool is_in = direction == Breathing::in;
    const double pitch = is_in ? 1.12 : 1.0;
    Samples samples = struck_object({
        .partials = {
            {.hz = 88 * pitch * random.between(0.97, 1.03), .level = 0.7, .half_life = 0.016},
            {.hz = 178 * pitch * random.between(0.97, 1.03), .level = 1.0, .half_life = 0.014},
            {.hz = 265 * pitch * random.between(0.96, 1.04), .level = 0.8, .half_life = 0.012},
            {.hz = 410 * pitch * random.between(0.95, 1.05), .level = 0.55 * fullness, .half_life = 0.010},
            {.hz = 640 * pitch * random.between(0.93, 1.07), .level = 0.32 * fullness, .half_life = 0.009},
            {.hz = 980 * pitch * random.between(0.9, 1.1), .level = 0.15 * fullness, .half_life = 0.007},
        },
        .seconds = 0.06,
        .attack = 0.004,
    });
    const Samples air = filtered_noise({
        .seconds = 0.045,
        .hz = 1300 * pitch,
        .q = 0.5,
        .volume = {{0, 0}, {0.008, 1}, {0.02, 0.6}, {0.045, 0}},
    }, random);
    mix_in(samples, air, {.gain = 0.25 * (is_in ? 1.6 : 1)});
    return samples;
}

static void mix_purring_into_loop(Samples& loop, const PurringBreath& breath, RandomNumbers& random) {
    const bool is_in = breath.direction == Breathing::in;
    const double length = breath.end - breath.start;
    const int pulses = int(std::lround(length * breath.pulses_per_second));
    // The level drifts to five new values per second. The rate is converted, because `next` is called only once per
    // pulse and not for every sample.
    RandomDrift level_drift(random, 5 * SAMPLE_RATE / breath.pulses_per_second);
    for (int i = 0; i < pulses; i++) {
        const double progress = (i + 0.5) / pulses;
        // The purring gets louder and softer with each breath. It is loudest a little before the middle.
        const double uneven_progress = std::pow(progress, is_in ? 0.9 : 0.75);
        const double swell = std::pow(std::sin(M_PI * uneven_progress), 0.6);
        const double start = breath.start + length * i / pulses + random.between(-0.001, 0.001);
        const double level = breath.level * swell * (1 + 0.12 * level_drift.next());
        const Samples pulse = purr_pulse(breath.direction, 0.5 + 0.5 * swell, random);
        mix_into_loop(loop, pulse, {.start = std::max(start, 0.0), .gain = level});
    }

    const Curve air_in_hz = {{0, 1100}, {length, 1500}}, air_out_hz = {{0, 900}, {length, 600}};
    const Samples air = filtered_noise({
        .seconds = length,
        .hz = is_in ? air_in_hz : air_out_hz,
        .q = 0.9,
        .volume = {{0, 0}, {length * 0.4, 1}, {length, 0}},
    }, random);
    mix_into_loop(loop, air, {.start = breath.start, .gain = 0.025});
}

// The Fip purrs. Variant 0 is a single breath. Variant 1 is a loop of a breath out and a breath in.
Samples purr(int variant, RandomNumbers& random) {
    if (variant == 0) {
        constexpr PurringBreath BREATH{
            .start = 0, .end = 1.16, .pulses_per_second = 25, .level = 1, .direction = Breathing::out};
        Samples samples(sample_count(1.25));
        mix_purring_into_loop(samples, BREATH, random);
        fade_in_and_out(samples, 0.03, 0.1);
        return samples;
    }
    constexpr PurringBreath BREATH_OUT{
        .start = 0, .end = 1.12, .pulses_per_second = 25, .level = 1, .direction = Breathing::out};
    constexpr PurringBreath BREATH_IN{
        .start = 1.12, .end = 2.0, .pulses_per_second = 25, .level = 0.72, .direction = Breathing::in};
    Samples loop(sample_count(BREATH_IN.end));
    mix_purring_into_loop(loop, BREATH_OUT, random);
    mix_purring_into_loop(loop, BREATH_IN, random);
    return loop;
}

// The Fip purrs for a long time. This is a loop of ten different breaths and a little sigh.
Samples long_purr(int, RandomNumbers& random) {
    static constexpr PurringBreath BREATHS[] = {
        // start and end in seconds, pulses per second, level, direction
        {0.00, 1.25, 24.8, 0.95, Breathing::out},
        {1.30, 2.25, 26.5, 0.70, Breathing::in},
        {2.30, 3.65, 24.2, 1.00, Breathing::out},
        {3.70, 4.60, 26.9, 0.74, Breathing::in},
        {4.65, 5.80, 24.6, 0.90, Breathing::out},
        {5.85, 6.85, 26.2, 0.66, Breathing::in},
        {6.90, 8.35, 23.9, 1.00, Breathing::out},
        {8.42, 9.35, 26.6, 0.72, Breathing::in},
        {9.40, 10.6, 24.7, 0.94, Breathing::out},
        {10.65, 11.5, 26.8, 0.70, Breathing::in},
    };
    constexpr double LOOP_SECONDS = 11.6;
    // When the game repeats the file, it skips the first 0.05 seconds. No breath may start there.
    constexpr double FIRST_BREATH_START = 0.08;
    Samples loop(sample_count(LOOP_SECONDS));
    for (PurringBreath breath : BREATHS) {
        breath.start += FIRST_BREATH_START;
        breath.end += FIRST_BREATH_START;
        mix_purring_into_loop(loop, breath, random);
    }
    const Utterance sigh{
        .seconds = 0.5,
        .pitch = {{0, 330}, {0.5, 250}},
        .volume = {{0, 0}, {0.12, 1}, {0.5, 0}},
        .mouth = mouth_opening(0.08),
        .overtone_falloff = 8,
        .breath = 0.12,
    };
    mix_into_loop(loop, animal_voice(sigh, random), {.start = 7.6, .gain = 0.25});
    return loop;
}

// ---- Other sounds of the mouth

// The chattering of a cat that is watching a bird: very short cries, which get a little faster and louder.
Samples chatter(int variant, RandomNumbers& random) {
    Samples samples;
    const int cries = variant == 0 ? 9 : 10;
    double start = 0;
    for (int i = 0; i < cries; i++) {
        const double progress = double(i) / (cries - 1);
        const double pitch = variant == 0 ? 760 + 90 * progress : 820 - 60 * std::sin(M_PI * progress);
        const Utterance cry{
            .seconds = 0.032,
            .pitch = {{0, pitch}, {0.03, pitch * 0.78}},
            .volume = {{0, 0}, {0.004, 1}, {0.032, 0}},
            .mouth = mouth_opening(random.between(0.55, 0.85)),
            .overtone_falloff = 3,
            .breath = 0.16,
            .unsteadiness = 0.05,
        };
        const bool is_soft = variant == 1 && i % 3 == 2;
        const double level = (0.55 + 0.45 * progress) * (is_soft ? 0.55 : 1) * random.between(0.85, 1.1);
        mix_in(samples, animal_voice(cry, random), {.start = start, .gain = level});

        const Samples teeth = struck_object({
            .partials = {
                {.hz = 2900, .level = 0.5, .half_life = 0.001},
                {.hz = 4600, .level = 0.35, .half_life = 0.001},
            },
            .seconds = 0.01,
            .attack = 0.0002,
        });
        mix_in(samples, teeth, {.start = start, .gain = 0.5 * level});

        const double cries_per_second = 17 + 3 * progress;
        start += 1 / cries_per_second * random.between(0.93, 1.07);
    }
    return samples;
}

// The Fip breathes in and then yawns. In variant 1, the yawn ends in a squeak.
Samples yawn(int variant, RandomNumbers& random) {
    constexpr double VOICE_START = 0.22;
    const double voice_seconds = (variant == 0 ? 1.0 : 1.15) - VOICE_START;
    Samples samples = filtered_noise({
        .seconds = 0.3,
        .hz = {{0, 900}, {0.28, 2000}},
        .q = 1.2,
        .volume = {{0, 0}, {0.2, 0.5}, {0.3, 0}},
    }, random);
    Utterance voice{
        .seconds = voice_seconds,
        .pitch = {{0, 420}, {0.12, 540}, {0.75, 290}},
        .volume = {{0, 0}, {0.14, 0.8}, {0.35, 1}, {0.6, 0.5}, {voice_seconds, 0}},
        .mouth = mouth_opening({{0, 0.3}, {0.25, 1}, {0.7, 0.2}}),
        .overtone_falloff = 7,
        .breath = {{0, 0.1}, {0.3, 0.14}, {0.7, 0.22}},
    };
    if (variant == 1) {
        voice.pitch = {{0, 400}, {0.12, 510}, {0.6, 330}, {0.68, 340}, {0.76, 880}, {0.9, 760}};
        voice.volume = {{0, 0}, {0.14, 0.9}, {0.35, 1}, {0.62, 0.35}, {0.7, 0.3}, {0.78, 0.75}, {0.93, 0}};
    }
    mix_in(samples, animal_voice(voice, random), {.start = VOICE_START});
    return samples;
}

// The Fip sneezes: "A-tshi!" In variant 1, it breathes in twice.
Samples sneeze(int variant, RandomNumbers& random) {
    Samples samples = filtered_noise({
        .seconds = 0.1,
        .hz = {{0, 1500}, {0.1, 3200}},
        .q = 1.5,
        .volume = {{0, 0}, {0.08, 0.3}, {0.1, 0}},
    }, random);

    const double sneeze_start = variant == 0 ? 0.11 : 0.14;
    const double squeak_end_pitch = variant == 0 ? 620 : 1050;
    const Utterance squeak{
        .seconds = 0.09,
        .pitch = {{0, 900}, {0.09, squeak_end_pitch}},
        .volume = {{0, 0}, {0.008, 1}, {0.09, 0}},
        .mouth = mouth_opening(0.4),
        .overtone_falloff = 6,
        .breath = 0.1,
    };
    mix_in(samples, animal_voice(squeak, random), {.start = sneeze_start, .gain = 0.9});
    const Samples hiss = filtered_noise({
        .seconds = 0.16,
        .hz = {{0, 5200}, {0.16, 3400}},
        .q = 0.8,
        .volume = {{0, 0}, {0.006, 1}, {0.05, 0.5}, {0.16, 0}},
    }, random);
    mix_in(samples, hiss, {.start = sneeze_start, .gain = 0.9});

    if (variant == 1) {
        const Samples second_breath = filtered_noise(
            {.seconds = 0.05, .hz = 4200, .q = 1, .volume = {{0, 0}, {0.01, 0.6}, {0.05, 0}}}, random);
        mix_in(samples, second_breath, {.start = sneeze_start - 0.06, .gain = 0.5});
    }
    return samples;
}

// ---- Eating and drinking

// The Fip eats dry food, which breaks three or four times. One of these bites is louder than the others.
Samples crunch(int variant, RandomNumbers& random) {
    const int bites = variant == 1 ? 4 : 3;
    const int loud_bite = variant == 2 ? 1 : 0;
    Samples samples;
    double start = 0;
    for (int i = 0; i < bites; i++) {
        const double level = (i == loud_bite ? 1 : 0.6) * random.between(0.8, 1);
        const Samples crumbs = crackling({
            .seconds = 0.045,
            .clicks_per_second = {{0, 3500}, {0.02, 900}, {0.045, 150}},
            .min_hz = 900,
            .max_hz = 5200,
            .half_life = 0.0009,
        }, random);
        mix_in(samples, crumbs, {.start = start, .gain = level});
        const Samples jaw = struck_object({
            .partials = {
                {.hz = random.between(330, 420), .level = 0.5, .half_life = 0.005},
                {.hz = random.between(720, 900), .level = 0.4, .half_life = 0.003},
            },
            .seconds = 0.03,
            .attack = 0.0008,
        });
        mix_in(samples, jaw, {.start = start, .gain = 0.7 * level});
        start += random.between(0.022, 0.036);
    }
    return samples;
}

// The Fip drinks: its tongue dips into the water twice.
Samples lap(int variant, RandomNumbers& random) {
    static constexpr struct { double first_hz, second_hz, second_start, second_gain; } VARIANTS[] = {
        {.first_hz = 520, .second_hz = 610, .second_start = 0.055, .second_gain = 0.7},
        {.first_hz = 470, .second_hz = 690, .second_start = 0.045, .second_gain = 0.7},
        {.first_hz = 580, .second_hz = 500, .second_start = 0.055, .second_gain = 1},
    };
    const auto& laps = VARIANTS[variant];
    Samples samples = bubble({.hz = laps.first_hz, .pitch_bend = 1.7, .half_life = 0.010, .seconds = 0.05});
    const Samples second = bubble({.hz = laps.second_hz, .pitch_bend = 1.9, .half_life = 0.012, .seconds = 0.06});
    mix_in(samples, second, {.start = laps.second_start, .gain = laps.second_gain});
    const Samples tongue = filtered_noise(
        {.seconds = 0.03, .hz = 2600, .q = 1, .volume = {{0, 0}, {0.004, 1}, {0.03, 0}}}, random);
    mix_in(samples, tongue, {.gain = 0.12});
    return samples;
}

}  // namespace make
