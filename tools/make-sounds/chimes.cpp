// What the game itself says: taps, chimes and the notes of its music. All of it keeps to the white keys, so that nothing clashes.
#include "recipes.h"

namespace make {

static double hz_of(double midi) { return 440 * std::exp2((midi - 69) / 12); }

// Keys of wood with a tube below: round, warm, soon gone.
static Samples marimba(double midi, double half = 0.07) {
    const double hz = hz_of(midi);
    return strike({{hz, 1, half}, {hz * 2, 0.5, half * 0.7}, {hz * 3.93, 0.28, half * 0.3}, {hz * 9.2, 0.07, half * 0.1}}, half * 7, 0.0012);
}

// Little bars of metal, for what glitters.
static Samples glass(double midi, double half = 0.1) {
    const double hz = hz_of(midi);
    return strike({{hz, 1, half}, {hz * 2.003, 0.35, half * 0.7}, {hz * 2.76, 0.22, half * 0.45}, {hz * 5.4, 0.08, half * 0.2}}, half * 6, 0.001);
}

// A string, plucked with the fingertip: the higher an overtone, the sooner it is gone. Two that are hardly apart make it live.
static Samples string(double midi, double seconds, double bright, Dice& dice) {
    const double hz = hz_of(midi), half = 0.55 * std::exp2((60 - midi) / 28);
    Samples samples(count(seconds));
    constexpr double PLACE = 0.23;  // of its length, where the finger is
    for (int k = 1; k <= 24 && k * hz < 15000; k++) {
        const double level = std::sin(M_PI * k * PLACE) / std::pow(k, 1.1) * std::exp(-k * hz / bright);
        const double over = k * hz * std::sqrt(1 + 0.00012 * k * k), fade = half / (1 + 0.32 * (k - 1) + k * hz / 6000);
        for (const double apart : {-0.35, 0.35}) {
            double s = std::sin(dice(0, 0.6)), c = std::sqrt(1 - s * s);
            const double turn = TURN * (over + apart * std::sqrt(k)) / RATE, ts = std::sin(turn), tc = std::cos(turn);
            const double keep = std::exp2(-1 / (fade * RATE));
            double now = 0.5 * level;
            for (double& x : samples) {
                x += now * s;
                const double next = s * tc + c * ts;
                c = c * tc - s * ts;
                s = next;
                now *= keep;
            }
        }
    }
    Samples finger = wind(0.03, {{0, 1800}, {0.03, 500}}, 0.9, {{0, 0}, {0.003, 1}, {0.03, 0}}, dice);
    add(samples, finger, 0, 0.06);
    add(samples, strike({{185, 1, 0.02}, {270, 0.5, 0.015}}, 0.12, 0.003), 0, 0.10);  // the wood behind it
    soften_ends(samples, 0.0015, 0.25);
    return samples;
}

Samples pluck(int midi, Dice& dice) { return string(midi, midi < 62 ? 2.0 : 1.7, 3200, dice); }

// ---- Under the finger

Samples tap(int variant, Dice& dice) {
    Samples samples = variant == 0 ? strike({{900, 1, 0.008}, {2150, 0.25, 0.003}}, 0.05, 0.0015, 1.1)
                                   : strike({{930, 1, 0.012}, {1790, 0.3, 0.005}}, 0.06, 0.003, 1.04);
    add(samples, wind(0.012, 2500, 0.8, {{0, 0}, {0.002, 1}, {0.012, 0}}, dice), 0, variant == 0 ? 0.2 : 0.08);
    return samples;
}

Samples pick(int, Dice&) { return bubble(560, 1.9, 0.03, 0.085); }
Samples drop(int, Dice&) {
    Samples samples = bubble(880, 0.52, 0.03, 0.085);
    add(samples, strike({{260, 1, 0.01}}, 0.05, 0.002), 0.05, 0.5);  // it stands
    return samples;
}

// ---- Worth having

// Two notes, the second a fourth higher and longer: B and E. A biscuit is crisp, so there is a tiny snap before them.
Samples coin(int variant, Dice& dice) {
    Samples samples = crackle(0.012, 1200, 2500, 7000, 0.0006, dice);
    for (double& x : samples) x *= 0.25;
    add(samples, glass(83, 0.045), 0.002, 0.7);
    if (variant == 0) {
        add(samples, glass(88, 0.06), 0.065);
        add(samples, marimba(76, 0.05), 0.065, 0.5);
    } else {
        add(samples, glass(88, 0.055), 0.08);
        add(samples, glass(95, 0.05), 0.15, 0.45);  // and a glint
    }
    return samples;
}

Samples buy(int variant, Dice& dice) {
    Samples samples = coin(0, dice);
    for (double& x : samples) x *= 0.6;
    static constexpr int NOTES[][2] = {{79, 84}, {76, 83}};
    add(samples, marimba(NOTES[variant][0], 0.08), 0.1, 0.9);
    add(samples, marimba(NOTES[variant][1], 0.1), 0.2);
    add(samples, glass(NOTES[variant][1] + 12, 0.07), 0.2, 0.35);
    return samples;
}

Samples star(int variant, Dice&) {
    static constexpr int NOTES[][4] = {{84, 88, 91, 96}, {86, 91, 95, 98}, {88, 91, 96, 100}};
    static constexpr double GAPS[] = {0.06, 0.05, 0.07};
    Samples samples;
    for (int i = 0; i < 3; i++) add(samples, glass(NOTES[variant][i], 0.055 + 0.015 * i), GAPS[variant] * i, 0.7 + 0.15 * i);
    if (variant == 1) add(samples, glass(NOTES[1][3], 0.05), 0.17, 0.4);
    return samples;
}

// Up the chord, and the last note stays with a friend below it.
Samples win(int variant, Dice& dice) {
    static const std::vector<std::vector<Curve::Point>> TUNES = {
        {{0, 67}, {0.11, 71}, {0.22, 74}, {0.33, 79}, {0.33, 71}},
        {{0, 67}, {0.1, 74}, {0.2, 71}, {0.3, 76}, {0.45, 79}, {0.45, 74}, {0.45, 67}},
    };
    Samples samples;
    for (const auto& [at, midi] : TUNES[size_t(variant)]) {
        add(samples, string(midi, 0.85, 4200, dice), at, 0.8);
        add(samples, glass(midi + 12, 0.07), at, 0.22);
    }
    return samples;
}

// ---- Not yet

Samples fail(int variant, Dice&) {
    Samples samples = marimba(variant == 0 ? 64 : 67, 0.06);
    add(samples, marimba(variant == 0 ? 60 : 62, 0.08), 0.13);
    if (variant == 1) add(samples, marimba(50, 0.08), 0.13, 0.5);
    return samples;
}

Samples caught(int, Dice&) {
    Samples samples = marimba(72, 0.07);
    add(samples, marimba(69, 0.1), 0.15);
    add(samples, marimba(57, 0.1), 0.15, 0.45);
    return samples;
}

}  // namespace make
