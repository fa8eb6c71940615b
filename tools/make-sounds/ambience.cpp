// Birds, crickets, water, and the two background loops.
#include "recipes.h"

namespace make {

// ---- Birds and crickets

struct Whistle {
    double seconds;
    Curve hz;
    double level = 1;
    double vibrato_hz = 0;
    double vibrato_depth = 0;  // share of the pitch
};
// Returns a whistled note: a sine tone with a soft octave.
static Samples whistle(const Whistle& note) {
    Samples samples(sample_count(note.seconds));
    double phase = 0;  // in periods
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = time_of(i);
        const double vibrato = 1 + note.vibrato_depth * std::sin(TWO_PI * note.vibrato_hz * t);
        phase += note.hz(t) * vibrato / SAMPLE_RATE;
        samples[i] = note.level * (std::sin(TWO_PI * phase) + 0.12 * std::sin(TWO_PI * 2 * phase));
    }
    fade_in_and_out(samples, std::min(0.012, note.seconds / 3), std::min(0.025, note.seconds / 2));
    return samples;
}

// The call of a tit: "tsee-tsee-tu".
static Samples tit_call() {
    Samples samples = whistle({.seconds = 0.075, .hz = {{0, 4700}, {0.07, 4300}}});
    mix_in(samples, whistle({.seconds = 0.075, .hz = {{0, 4750}, {0.07, 4350}}}), {.start = 0.105});
    mix_in(samples, whistle({.seconds = 0.12, .hz = {{0, 3500}, {0.12, 3250}}, .level = 0.9}), {.start = 0.21});
    return samples;
}

// The call of a sparrow: "chirrup".
static Samples sparrow_call() {
    const Samples warble = whistle({
        .seconds = 0.09,
        .hz = {{0, 3000}, {0.04, 4500}, {0.09, 2800}},
        .level = 0.9,
        .vibrato_hz = 70,
        .vibrato_depth = 0.03,
    });
    Samples samples = whistle({.seconds = 0.06, .hz = {{0, 2900}, {0.03, 4100}, {0.06, 3300}}});
    mix_in(samples, warble, {.start = 0.085});
    mix_in(samples, whistle({.seconds = 0.07, .hz = {{0, 3300}, {0.07, 2600}}, .level = 0.6}), {.start = 0.2});
    return samples;
}

// The call of a blackbird: three notes, slower and lower than those of smaller birds.
static Samples blackbird_call() {
    const Samples rising_warble = whistle({
        .seconds = 0.16,
        .hz = {{0, 2550}, {0.08, 3600}, {0.16, 4300}},
        .level = 0.55,
        .vibrato_hz = 45,
        .vibrato_depth = 0.04,
    });
    Samples samples = whistle({.seconds = 0.14, .hz = {{0, 2500}, {0.06, 2750}, {0.14, 2650}}});
    mix_in(samples, whistle({.seconds = 0.12, .hz = {{0, 3150}, {0.12, 2950}}, .level = 0.9}), {.start = 0.17});
    mix_in(samples, rising_warble, {.start = 0.32});
    return samples;
}

// The call of a small bird: six quick notes, each lower than the one before.
static Samples falling_trill(RandomNumbers& random) {
    Samples samples;
    for (int i = 0; i < 6; i++) {
        const double hz = 5000 - 260 * i;
        const Samples note = whistle({
            .seconds = 0.035,
            .hz = {{0, hz * 1.08}, {0.035, hz * 0.9}},
            .level = 1 - 0.08 * i,
        });
        mix_in(samples, note, {.start = 0.048 * i * random.between(0.98, 1.02)});
    }
    return samples;
}

Samples tweet(int variant, RandomNumbers& random) {
    switch (variant) {
        case 0: return tit_call();
        case 1: return sparrow_call();
        case 2: return blackbird_call();
        default: return falling_trill(random);
    }
}

// The wings of a bird that flies away. Bird 1 beats its wings a little faster than bird 0.
static Samples wing_beats(int bird, RandomNumbers& random) {
    constexpr double SECONDS = 0.72;
    Samples samples = filtered_noise({.seconds = SECONDS, .hz = {{0, 900}, {SECONDS, 1700}}, .q = 0.8}, random);
    mix_in(samples, filtered_noise({.seconds = SECONDS, .hz = 3600, .q = 0.8}, random), {.gain = 0.35});
    double phase = 0.1 * bird;  // in wing beats
    for (size_t i = 0; i < samples.size(); i++) {
        const double beats_per_second = 14 + 3 * bird + 5 * time_of(i);
        phase += beats_per_second / SAMPLE_RATE;
        const double wing_speed = 0.5 + 0.5 * std::sin(TWO_PI * phase);
        samples[i] *= std::pow(wing_speed, 2.2);
    }
    apply_volume(samples, {{0, 0}, {0.03, 1}, {0.2, 0.8}, {SECONDS, 0}});
    return samples;
}

// Birds fly away. Variant 0 is one bird, which also calls softly. Variant 1 is two birds.
Samples flutter(int variant, RandomNumbers& random) {
    Samples samples(sample_count(0.75));
    mix_in(samples, wing_beats(0, random));
    if (variant == 0) {
        mix_in(samples, whistle({.seconds = 0.05, .hz = {{0, 3600}, {0.05, 4500}}}), {.start = 0.02, .gain = 0.12});
    } else {
        mix_in(samples, wing_beats(1, random), {.start = 0.03, .gain = 0.7});
    }
    return samples;
}

// A cricket's call is a few chirps, and each chirp is three strokes of its wings.
Samples cricket(int variant, RandomNumbers&) {
    static constexpr struct { double hz; int chirps; double chirp_interval; } VARIANTS[] = {
        {.hz = 4500, .chirps = 3, .chirp_interval = 0.25},
        {.hz = 4320, .chirps = 2, .chirp_interval = 0.33},
        {.hz = 4680, .chirps = 4, .chirp_interval = 0.2},
    };
    constexpr double STROKE_SECONDS = 0.024, STROKE_INTERVAL = 0.034;
    const auto& call = VARIANTS[variant];
    const Curve falling_hz = {{0, call.hz}, {STROKE_SECONDS, call.hz * 0.985}};
    Samples stroke_sound = whistle({.seconds = STROKE_SECONDS, .hz = falling_hz});
    apply_volume(stroke_sound, {{0, 0}, {0.014, 1}, {STROKE_SECONDS, 0}});

    Samples samples;
    for (int chirp = 0; chirp < call.chirps; chirp++) {
        const double chirp_level = chirp == 0 ? 0.75 : 1;
        for (int stroke = 0; stroke < 3; stroke++) {
            const double start = call.chirp_interval * chirp + STROKE_INTERVAL * stroke;
            mix_in(samples, stroke_sound, {.start = start, .gain = (0.7 + 0.15 * stroke) * chirp_level});
        }
    }
    return samples;
}

// ---- Water

Samples drip(int variant, RandomNumbers&) {
    Samples samples = struck_object({
        .partials = {{.hz = 2600, .level = 1, .half_life = 0.0012}},
        .seconds = 0.012,
        .attack = 0.0003,
    });
    scale(samples, 0.25);
    if (variant == 0) {
        const Samples drop = bubble({.hz = 700, .pitch_bend = 2.0, .half_life = 0.016, .seconds = 0.12});
        mix_in(samples, drop, {.start = 0.006});
    } else if (variant == 1) {
        const Samples first_drop = bubble({.hz = 820, .pitch_bend = 1.6, .half_life = 0.011, .seconds = 0.09});
        const Samples second_drop = bubble({.hz = 1250, .pitch_bend = 1.5, .half_life = 0.010, .seconds = 0.08});
        mix_in(samples, first_drop, {.start = 0.004, .gain = 0.8});
        mix_in(samples, second_drop, {.start = 0.035});
    } else {
        const Samples large_drop = bubble({.hz = 560, .pitch_bend = 2.5, .half_life = 0.020, .seconds = 0.14});
        mix_in(samples, large_drop, {.start = 0.008});
    }
    return samples;
}

// Something falls into water, and drops splash up and fall back. Variant 1 is a smaller thing with more drops.
Samples splash(int variant, RandomNumbers& random) {
    const double size = variant == 0 ? 1 : 0.75;
    const int drops = variant == 0 ? 9 : 14;
    Samples samples = filtered_noise({
        .seconds = 0.36,
        .hz = {{0, 1300 / size}, {0.05, 2600 / size}, {0.36, 1500 / size}},
        .q = 0.8,
        .volume = {{0, 0}, {0.012, 1}, {0.07, 0.55}, {0.36, 0}},
    }, random);
    const Samples impact = struck_object({
        .partials = {{.hz = 170 / size, .level = 1, .half_life = 0.02}},
        .seconds = 0.12,
        .attack = 0.004,
        .pitch_bend = 1.6,
    });
    mix_in(samples, impact, {.gain = 0.8 * size});
    for (int i = 0; i < drops; i++) {
        const double start = 0.05 + 0.33 * std::pow(random.next(), 0.8);
        const double level = 0.5 * random.between(0.4, 1) * (1 - start);
        const double pitch_bend = random.between(1.3, 2);
        const double hz = random.between(600, 1500) / size;
        const Samples drop = bubble({.hz = hz, .pitch_bend = pitch_bend, .half_life = 0.008, .seconds = 0.05});
        mix_in(samples, drop, {.start = start, .gain = level});
    }
    return samples;
}

// ---- Background loops

constexpr double LOOP_SECONDS = 8;

enum class NoiseColour { white, pink };

// Returns noise that can be repeated without a click, with frequencies from `min_hz` to `max_hz`.
static Samples noise_loop(NoiseColour colour, double min_hz, double max_hz, RandomNumbers& random) {
    Samples loop(sample_count(LOOP_SECONDS));
    PinkNoise pink_noise(random);
    for (double& sample : loop) sample = colour == NoiseColour::pink ? pink_noise.next() : random.white_noise();

    Filter low_cut(min_hz, 0.6), high_cut(max_hz, 0.6);
    const auto filtered = [&](double sample) { return high_cut.low_pass(low_cut.high_pass(sample)); };
    // A loop clicks when it repeats, unless the filters start in the state that they have at the end of the loop.
    const auto settle_filters = [&] {
        for (const double sample : loop) filtered(sample);
    };
    settle_filters();
    for (double& sample : loop) sample = filtered(sample);
    return loop;
}

// The air in a quiet room, with the hum of a distant refrigerator. Each sine completes a whole number of periods within
// the loop, so that it repeats without a click.
Samples room_loop(int, RandomNumbers& random) {
    Samples loop = noise_loop(NoiseColour::pink, 45, 320, random);
    mix_in(loop, noise_loop(NoiseColour::pink, 45, 2400, random), {.gain = 0.12});
    for (size_t i = 0; i < loop.size(); i++) {
        const double t = time_of(i);
        const double air_level = 1 + 0.2 * std::sin(TWO_PI * t / LOOP_SECONDS)
                                 + 0.12 * std::sin(TWO_PI * 3 * t / LOOP_SECONDS + 1);
        const double hum = std::sin(TWO_PI * 100 * t) + 0.4 * std::sin(TWO_PI * 200 * t + 1)
                           + 0.15 * std::sin(TWO_PI * 300 * t + 2);
        const double hum_level = 1 + 0.3 * std::sin(TWO_PI * 2 * t / LOOP_SECONDS);
        loop[i] = loop[i] * air_level + 0.01 * hum * hum_level;
    }
    return loop;
}

// Rain outside a window: a steady hiss, and single drops nearby. No drop may stand out, because players would notice
// that it is repeated every eight seconds.
Samples rain_loop(int, RandomNumbers& random) {
    Samples loop = noise_loop(NoiseColour::pink, 260, 5200, random);
    mix_in(loop, noise_loop(NoiseColour::white, 600, 3000, random), {.gain = 0.35});
    for (size_t i = 0; i < loop.size(); i++) {
        const double phase = TWO_PI * 2 * double(i) / double(loop.size());  // The rain gets heavier twice in a loop.
        loop[i] *= 0.5 + 0.06 * std::sin(phase);
    }

    constexpr int BRIGHT_DROPS = 1500, BUBBLES = 56, DULL_DROPS = 20;
    for (int i = 0; i < BRIGHT_DROPS; i++) {
        const double hz = random.between(1400, 6500);
        const double level = 0.16 * std::pow(random.next(), 2);
        const double start = random.between(0, LOOP_SECONDS);
        const Samples drop = struck_object({
            .partials = {{.hz = hz, .level = 1, .half_life = random.between(0.0008, 0.002)}},
            .seconds = 0.016,
            .attack = 0.0003,
        });
        mix_into_loop(loop, drop, {.start = start, .gain = level});
    }
    for (int i = 0; i < BUBBLES; i++) {
        const double level = 0.12 * random.between(0.5, 1);
        const double start = random.between(0, LOOP_SECONDS);
        const double half_life = random.between(0.006, 0.014);
        const double pitch_bend = random.between(1.2, 1.8);
        const double hz = random.between(500, 1300);
        const Samples drop = bubble({.hz = hz, .pitch_bend = pitch_bend, .half_life = half_life, .seconds = 0.07});
        mix_into_loop(loop, drop, {.start = start, .gain = level});
    }
    for (int i = 0; i < DULL_DROPS; i++) {
        const double level = 0.1 * random.between(0.5, 1);
        const double start = random.between(0, LOOP_SECONDS);
        const Samples drop = struck_object({
            .partials = {
                {.hz = random.between(280, 420), .level = 1, .half_life = 0.012},
                {.hz = random.between(700, 900), .level = 0.4, .half_life = 0.006},
            },
            .seconds = 0.08,
            .attack = 0.001,
        });
        mix_into_loop(loop, drop, {.start = start, .gain = level});
    }
    return loop;
}

}  // namespace make
