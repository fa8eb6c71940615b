// Paws, and the things they reach: cushions, cardboard, wool, wood and rubber.
#include "recipes.h"

namespace make {

// A soft weight that comes down: a low tone that sinks, and the stuff it lands on.
static Samples fall(double from_hz, double to_hz, double half, double seconds, double cloth, double cloth_hz, Dice& dice) {
    Samples samples = strike({{to_hz, 1, half}, {to_hz * 2.02, 0.45, half * 0.6}, {to_hz * 3.1, 0.2, half * 0.35}}, seconds, 0.002, 1);
    double phase = 0;  // the sinking part
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = double(i) / RATE;
        phase += (to_hz + (from_hz - to_hz) * std::exp2(-t / 0.018)) / RATE;
        samples[i] = 0.6 * samples[i] + std::sin(TURN * phase) * std::exp2(-t / half) * std::min(t / 0.003, 1.0);
    }
    add(samples, wind(seconds * 0.8, {{0, cloth_hz * 1.6}, {seconds * 0.6, cloth_hz}}, 0.8, {{0, 0}, {0.005, 1}, {0.03, 0.5}, {seconds * 0.8, 0}}, dice), 0, cloth);
    warm(samples, 2.2);
    // Fur brushes over it: all that a phone's small loudspeaker lets be heard of a landing.
    add(samples, wind(0.08, {{0, 1000}, {0.08, 600}}, 0.7, {{0, 0}, {0.003, 1}, {0.025, 0.45}, {0.08, 0}}, dice), 0, 1.5);
    soften_ends(samples, 0.001, 0.03);
    return samples;
}

Samples pounce(int variant, Dice& dice) {
    if (variant == 1) {  // front paws first
        Samples samples = fall(260, 120, 0.022, 0.14, 0.4, 700, dice);
        add(samples, fall(210, 98, 0.028, 0.15, 0.45, 520, dice), 0.045, 0.9);
        return samples;
    }
    return variant == 0 ? fall(280, 110, 0.032, 0.18, 0.45, 620, dice) : fall(230, 128, 0.028, 0.18, 0.7, 900, dice);
}

Samples land(int variant, Dice& dice) {
    Samples samples = fall(variant == 0 ? 250 : 215, variant == 0 ? 138 : 124, 0.02, 0.12, variant == 0 ? 0.3 : 0.5, 560, dice);
    if (variant == 1) add(samples, fall(240, 150, 0.014, 0.08, 0.25, 700, dice), 0.035, 0.6);
    return samples;
}

Samples thump(int variant, Dice& dice) {
    Samples samples = fall(variant == 0 ? 190 : 230, variant == 0 ? 78 : 88, 0.045, 0.27, 0.35, 380, dice);
    add(samples, strike({{variant == 0 ? 186.0 : 204.0, 0.9, 0.03}, {variant == 0 ? 352.0 : 365.0, 0.8, 0.02}, {640, 0.4, 0.012}}, 0.15, 0.002), 0, variant == 0 ? 1.2 : 0.9);  // the floor
    if (variant == 1) add(samples, fall(180, 104, 0.02, 0.1, 0.2, 500, dice), 0.085, 0.35);  // it bounces a little
    warm(samples, 1.6);
    return samples;
}

Samples hop(int variant, Dice& dice) {
    const double top = variant == 0 ? 2400 : 1700;
    Samples samples = wind(0.18, {{0, 420}, {0.15, top}}, 1.6, {{0, 0}, {0.04, 0.7}, {0.1, 1}, {0.18, 0}}, dice);
    Samples push = strike({{variant == 0 ? 190.0 : 230.0, 1, 0.014}}, 0.08, 0.003, 1.5);
    add(samples, push, 0, 0.8);
    if (variant == 1) add(samples, bubble(330, 1.9, 0.05, 0.15), 0.01, 0.35);  // with a spring in it
    return samples;
}

Samples swat(int variant, Dice& dice) {
    static constexpr double TAPS[] = {0.062, 0.05, 0.075};
    const double at = TAPS[variant];
    Samples samples = wind(at + 0.03, {{0, 1100}, {at, variant == 1 ? 4200.0 : 3100.0}}, 1.4, {{0, 0}, {at * 0.8, 1}, {at + 0.03, 0}}, dice);
    add(samples, strike({{310, 0.9, 0.008}, {560, 0.6, 0.006}, {variant == 2 ? 1900.0 : 1450.0, 0.35, 0.003}}, 0.07, 0.0006), at, 1.1);
    if (variant == 2) add(samples, strike({{350, 0.8, 0.008}, {620, 0.5, 0.005}}, 0.05, 0.0006), at + 0.042, 0.7);  // two taps
    return samples;
}

// Claws run down a post that is wound with rope: each stroke ticks over the windings.
Samples scratch(int variant, Dice& dice) {
    Samples samples;
    double at = 0;
    for (int i = 0; i < 5; i++) {
        const double length = dice(0.06, 0.075), up = i % 2;
        const double windings = variant == 0 ? 330 : 260;
        Samples stroke = crackle(length, {{0, windings}, {length * 0.7, windings * 2.4}, {length, windings}}, up > 0 ? 1300 : 1000, up > 0 ? 5200 : 4000, 0.0011, dice);
        add(stroke, wind(length, {{0, 1600}, {length, up > 0 ? 3000.0 : 2300.0}}, 1, 1, dice), 0, 0.22);
        add(stroke, strike({{210, 0.5, 0.012}, {460, 0.3, 0.008}}, length, 0.002), 0, 0.35);  // the post shakes
        shape(stroke, {{0, 0}, {length * 0.3, 1}, {length * 0.7, 0.8}, {length, 0}});
        add(samples, stroke, at, variant == 0 ? dice(0.8, 1) : 1 - 0.09 * i);
        at += length + dice(0.008, 0.018);
    }
    return samples;
}

Samples rustle(int variant, Dice& dice) {
    static const Curve BUSY[] = {{{0, 300}, {0.08, 1500}, {0.2, 500}, {0.35, 100}}, {{0, 900}, {0.07, 150}, {0.15, 1300}, {0.34, 80}}, {{0, 200}, {0.22, 1600}, {0.36, 150}}};
    const double low = variant == 2 ? 500 : 1100;  // the last one is a box
    Samples samples = crackle(0.35, BUSY[variant], low, variant == 2 ? 4200 : 7500, 0.0012, dice);
    add(samples, wind(0.35, {{0, 2600}, {0.17, 3600}, {0.35, 2400}}, 0.8, BUSY[variant].map([](double n) { return n / 1600; }), dice), 0, 0.2);
    if (variant == 2) add(samples, strike({{165, 0.8, 0.02}, {290, 0.6, 0.016}, {470, 0.3, 0.01}}, 0.12, 0.003), 0.19, 0.5);
    soften_ends(samples, 0.01, 0.06);
    return samples;
}

// A feather on a spring: one tone that swings, ever narrower.
Samples boing(int variant, Dice&) {
    Samples samples(count(0.5));
    double phase = 0;
    const double swing = variant == 0 ? 15 : 19, middle = variant == 0 ? 215 : 250;
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = double(i) / RATE, fade = std::exp2(-t / 0.12);
        phase += middle * (1 + (variant == 0 ? 0.24 : 0.3) * fade * std::sin(TURN * swing * t + (variant == 0 ? 1.6 : 0)) + (variant == 0 ? 0 : 0.35 * t)) / RATE;
        const double metal = std::sin(TURN * phase) + 0.55 * std::sin(TURN * 2 * phase) + 0.3 * std::sin(TURN * 3.01 * phase) + 0.16 * std::sin(TURN * 5.03 * phase);
        samples[i] = metal * fade * std::min(t / 0.003, 1.0) * (0.8 + 0.2 * std::cos(TURN * swing * 2 * t));
    }
    soften_ends(samples, 0, 0.05);
    return samples;
}

// A little round bell: the pellet inside hits it more than once.
Samples bell(int variant, Dice& dice) {
    static constexpr double BODY[] = {2210, 2380, 2080};
    static const std::vector<std::vector<Curve::Point>> HITS = {{{0, 1}, {0.07, 0.5}, {0.19, 0.3}}, {{0, 0.6}, {0.045, 1}, {0.15, 0.45}, {0.24, 0.25}}, {{0, 1}, {0.11, 0.7}}};
    Samples samples;
    for (const Curve::Point& hit : HITS[size_t(variant)]) {
        const double hz = BODY[variant] * dice(0.998, 1.002);
        add(samples, strike({{hz, 1, 0.08}, {hz * 1.347, 0.6, 0.055}, {hz * 1.86, 0.35, 0.035}, {hz * 2.74, 0.12, 0.012}}, 0.4, 0.0007), hit.at, hit.value);
    }
    return samples;
}

// A ball of wool: it has no round side, so it rumbles about nine times a second.
Samples roll(int variant, Dice& dice) {
    const double end = 0.42;
    Samples samples = wind(end, variant == 0 ? Curve(240) : Curve{{0, 300}, {end, 190}}, 0.9, {{0, 0}, {0.06, 1}, {0.3, 0.8}, {end, 0}}, dice);
    add(samples, wind(end, 900, 0.8, {{0, 0}, {0.08, 0.5}, {end, 0}}, dice), 0, 0.3);
    const double turns = variant == 0 ? 9 : 11;
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = double(i) / RATE, slower = variant == 0 ? t : t - 0.35 * t * t;
        samples[i] *= 0.35 + 0.65 * std::pow(0.5 + 0.5 * std::sin(TURN * turns * slower - 1.2), 1.5);
    }
    return samples;
}

// A rubber duck: a reed that speaks when air goes out, and again, higher, when it comes back.
Samples squeak(int variant, Dice& dice) {
    const auto reed = [&](const Curve& hz, double seconds, double air) {
        Samples samples(count(seconds));
        double phase = 0;
        Filter body(1750, 2.5);
        for (size_t i = 0; i < samples.size(); i++) {
            const double t = double(i) / RATE;
            phase += hz(t) / RATE;
            double pulse = 0;  // a narrow one, without what would fold back
            for (int k = 1; k * hz(t) < 11000; k++) pulse += std::cos(TURN * k * phase) * std::exp(-0.22 * k);
            const double x = pulse + air * dice.white();
            samples[i] = 0.5 * x + 1.2 * body.take_band(x);
        }
        shape(samples, {{0, 0}, {0.012, 1}, {seconds * 0.7, 0.8}, {seconds, 0}});
        return samples;
    };
    if (variant == 0) return reed({{0, 900}, {0.07, 1500}, {0.2, 1000}}, 0.2, 0.25);
    Samples samples = reed({{0, 880}, {0.05, 1350}, {0.1, 1150}}, 0.1, 0.3);
    add(samples, reed({{0, 1300}, {0.06, 1720}, {0.09, 1600}}, 0.09, 0.4), 0.12, 0.6);
    return samples;
}

Samples footsteps(int variant, Dice& dice) {
    static const std::vector<std::vector<Curve::Point>> STEPS = {{{0, 1}, {0.13, 0.8}}, {{0, 0.8}, {0.09, 1}, {0.2, 0.7}}};
    Samples samples;
    for (const Curve::Point& step : STEPS[size_t(variant)]) {
        const double hz = dice(185, 235);
        Samples pad = strike({{hz, 1, 0.012}, {hz * 2.3, 0.4, 0.007}}, 0.08, 0.003, 1.25);
        add(pad, wind(0.05, 1300, 0.9, {{0, 0}, {0.006, 1}, {0.05, 0}}, dice), 0, 0.7);
        add(samples, pad, step.at, step.value);
    }
    warm(samples, 1.8);
    return samples;
}

// A cat flap: the clack of the latch, then the flap swings out against its frame.
Samples flap(int variant, Dice& dice) {
    const auto clack = [&](double hz, double half) {
        Samples samples = strike({{hz, 1, half}, {hz * 1.62, 0.7, half * 0.7}, {hz * 2.9, 0.45, half * 0.4}, {hz * 4.7, 0.2, half * 0.2}}, half * 9, 0.0006);
        add(samples, wind(0.02, 2400, 0.8, {{0, 1}, {0.02, 0}}, dice), 0, 0.3);
        return samples;
    };
    Samples samples = clack(variant == 0 ? 420 : 370, 0.014);
    const double first = variant == 0 ? 0.13 : 0.10;
    double gap = variant == 0 ? 0.105 : 0.12, at = first, level = 0.6;
    for (int swing = 0; swing < 3; swing++) {
        add(samples, wind(gap * 0.8, {{0, 500}, {gap * 0.4, 800}, {gap, 450}}, 1, {{0, 0}, {gap * 0.4, 1}, {gap * 0.8, 0}}, dice), at - gap * 0.8, level * 0.18);
        add(samples, clack(variant == 0 ? 300 : 265, 0.011), at, level);
        at += gap;
        gap *= 0.8;
        level *= 0.55;
    }
    return samples;
}

// Small wooden things fall off a shelf. Nothing breaks.
Samples crash(int variant, Dice& dice) {
    Samples samples;
    const int pieces = variant == 0 ? 7 : 8;
    double at = 0;
    for (int i = 0; i < pieces; i++) {
        const double hz = dice(330, 900), level = (i == 0 ? 1 : dice(0.35, 0.9)) * (1 - 0.07 * i);
        Samples knock = strike({{hz, 1, 0.018}, {hz * 2.4, 0.5, 0.009}, {hz * 4.1, 0.25, 0.005}}, 0.14, 0.0006);
        add(knock, strike({{dice(150, 200), 0.8, 0.016}}, 0.1, 0.002), 0, 0.7);  // the floor
        add(samples, knock, at, level);
        at += (variant == 0 ? 0.045 + 0.012 * i : 0.09 - 0.007 * i) * dice(0.7, 1.3);
    }
    if (variant == 1) {  // and one of them rolls away
        double gap = 0.05;
        for (int i = 0; i < 4; i++, gap *= 0.82) add(samples, strike({{620, 1, 0.01}, {1480, 0.4, 0.005}}, 0.06, 0.0006), at += gap, 0.3 - 0.05 * i);
    }
    return samples;
}

}  // namespace make
