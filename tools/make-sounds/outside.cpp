// Water, birds and crickets, and the air in the rooms.
#include "recipes.h"

namespace make {

// ---- Birds

// One whistled note: almost a pure tone that glides, with a breath of its octave.
static Samples whistle(double seconds, const Curve& hz, double level = 1, double warble_hz = 0, double warble = 0) {
    Samples samples(count(seconds));
    double phase = 0;
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = double(i) / RATE;
        phase += hz(t) * (1 + warble * std::sin(TURN * warble_hz * t)) / RATE;
        samples[i] = level * (std::sin(TURN * phase) + 0.12 * std::sin(TURN * 2 * phase));
    }
    soften_ends(samples, std::min(0.012, seconds / 3), std::min(0.025, seconds / 2));
    return samples;
}

Samples tweet(int variant, Dice& dice) {
    Samples samples;
    if (variant == 0) {  // "tsee-tsee-tu": a tit
        add(samples, whistle(0.075, {{0, 4700}, {0.07, 4300}}), 0);
        add(samples, whistle(0.075, {{0, 4750}, {0.07, 4350}}), 0.105);
        add(samples, whistle(0.12, {{0, 3500}, {0.12, 3250}}, 0.9), 0.21);
    } else if (variant == 1) {  // "chirrup": a sparrow
        add(samples, whistle(0.06, {{0, 2900}, {0.03, 4100}, {0.06, 3300}}), 0);
        add(samples, whistle(0.09, {{0, 3000}, {0.04, 4500}, {0.09, 2800}}, 0.9, 70, 0.03), 0.085);
        add(samples, whistle(0.07, {{0, 3300}, {0.07, 2600}}, 0.6), 0.2);
    } else if (variant == 2) {  // slow, low and sweet: a blackbird that thinks of a tune
        add(samples, whistle(0.14, {{0, 2500}, {0.06, 2750}, {0.14, 2650}}), 0);
        add(samples, whistle(0.12, {{0, 3150}, {0.12, 2950}}, 0.9), 0.17);
        add(samples, whistle(0.16, {{0, 2550}, {0.08, 3600}, {0.16, 4300}}, 0.55, 45, 0.04), 0.32);
    } else {  // a quick little rattle that falls
        for (int i = 0; i < 6; i++) {
            const double hz = 5000 - 260 * i;
            add(samples, whistle(0.035, {{0, hz * 1.08}, {0.035, hz * 0.9}}, 1 - 0.08 * i), 0.048 * i * dice(0.98, 1.02));
        }
    }
    return samples;
}

// Wings: fourteen beats a second, the bird is soon far away.
Samples flutter(int variant, Dice& dice) {
    Samples samples(count(0.75));
    const int birds = variant == 0 ? 1 : 2;
    for (int bird = 0; bird < birds; bird++) {
        Samples beats = wind(0.72, {{0, 900}, {0.72, 1700}}, 0.8, 1, dice);
        add(beats, wind(0.72, 3600, 0.8, 1, dice), 0, 0.35);
        double phase = 0.1 * bird;
        for (size_t i = 0; i < beats.size(); i++) {
            const double t = double(i) / RATE;
            phase += (14 + 3 * bird + 5 * t) / RATE;
            beats[i] *= std::pow(0.5 + 0.5 * std::sin(TURN * phase), 2.2);
        }
        shape(beats, {{0, 0}, {0.03, 1}, {0.2, 0.8}, {0.72, 0}});
        add(samples, beats, 0.03 * bird, bird == 0 ? 1 : 0.7);
    }
    if (variant == 0) add(samples, whistle(0.05, {{0, 3600}, {0.05, 4500}}), 0.02, 0.12);  // it says something, too
    return samples;
}

// ---- Water

Samples drip(int variant, Dice&) {
    Samples samples = strike({{2600, 1, 0.0012}}, 0.012, 0.0003);  // the surface
    for (double& x : samples) x *= 0.25;
    if (variant == 0) add(samples, bubble(700, 2.0, 0.016, 0.12), 0.006);
    if (variant == 1) {
        add(samples, bubble(820, 1.6, 0.011, 0.09), 0.004, 0.8);
        add(samples, bubble(1250, 1.5, 0.010, 0.08), 0.035);
    }
    if (variant == 2) add(samples, bubble(560, 2.5, 0.020, 0.14), 0.008);
    return samples;
}

Samples splash(int variant, Dice& dice) {
    const double size = variant == 0 ? 1 : 0.75;
    Samples samples = wind(0.36, {{0, 1300 / size}, {0.05, 2600 / size}, {0.36, 1500 / size}}, 0.8, {{0, 0}, {0.012, 1}, {0.07, 0.55}, {0.36, 0}}, dice);
    add(samples, strike({{170 / size, 1, 0.02}}, 0.12, 0.004, 1.6), 0, 0.8 * size);
    for (int i = 0; i < (variant == 0 ? 9 : 14); i++) {  // what flew up comes down
        const double at = 0.05 + 0.33 * std::pow(dice(), 0.8);
        const double level = 0.5 * dice(0.4, 1) * (1 - at), rise = dice(1.3, 2), hz = dice(600, 1500) / size;
        add(samples, bubble(hz, rise, 0.008, 0.05), at, level);
    }
    return samples;
}

// ---- Loops. What goes through a filter twice comes out with its end and its beginning joined.

static Samples round_noise(double seconds, double from_hz, double to_hz, bool pink, Dice& dice) {
    Samples loop(count(seconds));
    PinkNoise noise(dice);
    for (double& x : loop) x = pink ? noise() : dice.white();
    Filter deep(from_hz, 0.6), high(to_hz, 0.6);
    for (double x : loop) high.run(deep.take_high(x));
    for (double& x : loop) x = high.take_low(deep.take_high(x));
    return loop;
}

// The air in a quiet room, and a refrigerator somewhere.
Samples room_loop(int, Dice& dice) {
    constexpr double SECONDS = 8;
    Samples loop = round_noise(SECONDS, 45, 320, true, dice);
    add(loop, round_noise(SECONDS, 45, 2400, true, dice), 0, 0.12);
    for (size_t i = 0; i < loop.size(); i++) {
        const double t = double(i) / RATE;
        const double swell = 1 + 0.2 * std::sin(TURN * t / SECONDS) + 0.12 * std::sin(TURN * 3 * t / SECONDS + 1);
        const double hum = std::sin(TURN * 100 * t) + 0.4 * std::sin(TURN * 200 * t + 1) + 0.15 * std::sin(TURN * 300 * t + 2);
        loop[i] = loop[i] * swell + 0.01 * hum * (1 + 0.3 * std::sin(TURN * 2 * t / SECONDS));
    }
    return loop;
}

// Rain behind a window: a steady hiss far off, and drops near by on leaves, sill and glass. No drop stands out: it would come back every
// eight seconds.
Samples rain_loop(int, Dice& dice) {
    constexpr double SECONDS = 8;
    Samples loop = round_noise(SECONDS, 260, 5200, true, dice);
    add(loop, round_noise(SECONDS, 600, 3000, false, dice), 0, 0.35);
    for (size_t i = 0; i < loop.size(); i++) loop[i] *= 0.5 + 0.06 * std::sin(TURN * 2 * double(i) / double(loop.size()));
    for (int i = 0; i < 1500; i++) {
        const double hz = dice(1400, 6500), level = 0.16 * std::pow(dice(), 2), at = dice(0, SECONDS);
        add_round(loop, strike({{hz, 1, dice(0.0008, 0.002)}}, 0.016, 0.0003), at, level);
    }
    for (int i = 0; i < 56; i++) {
        const double level = 0.12 * dice(0.5, 1), at = dice(0, SECONDS), half = dice(0.006, 0.014), rise = dice(1.2, 1.8), hz = dice(500, 1300);
        add_round(loop, bubble(hz, rise, half, 0.07), at, level);
    }
    for (int i = 0; i < 20; i++) {
        const double level = 0.1 * dice(0.5, 1), at = dice(0, SECONDS);
        add_round(loop, strike({{dice(280, 420), 1, 0.012}, {dice(700, 900), 0.4, 0.006}}, 0.08, 0.001), at, level);
    }
    return loop;
}

// Three strokes of the wings make a chirp; some chirps make a call.
Samples cricket(int variant, Dice&) {
    static constexpr double HZ[] = {4500, 4320, 4680};
    static constexpr int CHIRPS[] = {3, 2, 4};
    static constexpr double GAP[] = {0.25, 0.33, 0.2};
    Samples samples;
    for (int chirp = 0; chirp < CHIRPS[variant]; chirp++) {
        for (int stroke = 0; stroke < 3; stroke++) {
            Samples one = whistle(0.024, {{0, HZ[variant]}, {0.024, HZ[variant] * 0.985}});
            shape(one, {{0, 0}, {0.014, 1}, {0.024, 0}});
            add(samples, one, GAP[variant] * chirp + 0.034 * stroke, (0.7 + 0.15 * stroke) * (chirp == 0 ? 0.75 : 1));
        }
    }
    return samples;
}

}  // namespace make
