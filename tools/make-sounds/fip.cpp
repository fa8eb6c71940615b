// The Fip's voice: half a cat's, a little smaller and rounder.
#include "recipes.h"
#include "voice.h"

namespace make {

// A closed mouth hums, a half-open one says "ee", a wide one "ah", and a pursed one "oo".
static std::vector<Formant> mouth(const Curve& open) {
    const auto through = [&](double closed, double wide) { return open.map([=](double o) { return closed + (wide - closed) * o; }); };
    return {{through(420, 1250), 330}, {through(1500, 2600), 400, through(0.15, 0.9)}, {through(3300, 4500), 650, through(0.05, 0.5)}};
}

// ---- Hello

Samples brrrt(int variant, Dice& dice) {
    static const Song SONGS[] = {
        // "brrr-t?": up, with a flick at the end
        {.seconds = 0.42, .pitch = {{0, 330}, {0.26, 390}, {0.40, 560}}, .loud = {{0, 0}, {0.03, 0.8}, {0.3, 1}, {0.37, 0.9}, {0.42, 0}},
         .mouth = mouth({{0, 0.1}, {0.25, 0.3}, {0.38, 0.8}}), .dull = 4, .breath = 0.03, .trill_hz = 25, .trill = {{0, 0.9}, {0.24, 0.8}, {0.33, 0}}},
        // "brrrao": over a hill
        {.seconds = 0.48, .pitch = {{0, 320}, {0.2, 480}, {0.34, 470}, {0.48, 380}}, .loud = {{0, 0}, {0.04, 0.7}, {0.22, 1}, {0.4, 0.6}, {0.48, 0}},
         .mouth = mouth({{0, 0.05}, {0.2, 0.4}, {0.34, 0.7}, {0.48, 0.2}}), .dull = 4, .breath = 0.03, .trill_hz = 27, .trill = {{0, 0.85}, {0.26, 0.7}, {0.36, 0}}},
        // "brrt!": short and eager
        {.seconds = 0.35, .pitch = {{0, 380}, {0.34, 590}}, .loud = {{0, 0}, {0.02, 0.9}, {0.28, 1}, {0.35, 0}},
         .mouth = mouth({{0, 0.2}, {0.3, 0.75}}), .dull = 3.8, .breath = 0.04, .trill_hz = 28, .trill = {{0, 0.9}, {0.2, 0.75}, {0.27, 0}}},
        // "brr-rrt": twice, the second one higher
        {.seconds = 0.5, .pitch = {{0, 310}, {0.16, 400}, {0.2, 370}, {0.48, 540}}, .loud = {{0, 0}, {0.03, 0.8}, {0.15, 0.9}, {0.2, 0.25}, {0.26, 0.9}, {0.42, 1}, {0.5, 0}},
         .mouth = mouth({{0, 0.1}, {0.15, 0.35}, {0.2, 0.1}, {0.46, 0.7}}), .dull = 4, .breath = 0.03, .trill_hz = 24, .trill = {{0, 0.85}, {0.36, 0.8}, {0.43, 0}}},
    };
    return sing(SONGS[variant], dice);
}

Samples chirp(int variant, Dice& dice) {
    static const Song SONGS[] = {
        // "mrp!"
        {.seconds = 0.17, .pitch = {{0, 370}, {0.15, 640}}, .loud = {{0, 0}, {0.02, 0.6}, {0.11, 1}, {0.17, 0}}, .mouth = mouth({{0, 0}, {0.06, 0.15}, {0.13, 0.8}}), .dull = 4.5},
        // "mrrp?": a little bend before it rises
        {.seconds = 0.2, .pitch = {{0, 440}, {0.07, 390}, {0.18, 690}}, .loud = {{0, 0}, {0.025, 0.7}, {0.14, 1}, {0.2, 0}}, .mouth = mouth({{0, 0.05}, {0.1, 0.3}, {0.17, 0.65}}), .dull = 5},
        // "mep": up and down again
        {.seconds = 0.16, .pitch = {{0, 420}, {0.08, 620}, {0.15, 540}}, .loud = {{0, 0}, {0.02, 0.8}, {0.09, 1}, {0.16, 0}}, .mouth = mouth({{0, 0.1}, {0.07, 0.9}, {0.15, 0.4}}), .dull = 4},
    };
    return sing(SONGS[variant], dice);
}

Samples hmm(int variant, Dice& dice) {
    static const Song SONGS[] = {
        // "hmm?": the question is in the last third
        {.seconds = 0.36, .pitch = {{0, 350}, {0.16, 330}, {0.34, 470}}, .loud = {{0, 0}, {0.05, 0.9}, {0.28, 1}, {0.36, 0}}, .mouth = mouth({{0, 0.05}, {0.34, 0.16}}), .dull = 7},
        // "m-hmm?": two notes
        {.seconds = 0.4, .pitch = {{0, 400}, {0.12, 380}, {0.18, 360}, {0.38, 520}}, .loud = {{0, 0}, {0.04, 0.8}, {0.12, 0.8}, {0.16, 0.2}, {0.22, 1}, {0.33, 0.9}, {0.4, 0}}, .mouth = mouth({{0, 0}, {0.38, 0.2}}), .dull = 7},
    };
    return sing(SONGS[variant], dice);
}

// ---- Asking

// "Mee-ow": the mouth opens with the pitch and closes again, last of all to an "oo".
Samples meow(int variant, Dice& dice) {
    static const Song SONGS[] = {
        {.seconds = 0.7, .pitch = {{0, 450}, {0.2, 690}, {0.42, 640}, {0.7, 400}}, .loud = {{0, 0}, {0.07, 0.5}, {0.24, 1}, {0.45, 0.85}, {0.7, 0}},
         .mouth = mouth({{0, 0}, {0.1, 0.2}, {0.3, 1}, {0.48, 0.7}, {0.68, 0.1}}), .dull = 3.6, .breath = {{0, 0.01}, {0.4, 0.02}, {0.7, 0.07}}},
        // Short, and it stays up: "meh?"
        {.seconds = 0.6, .pitch = {{0, 500}, {0.14, 660}, {0.36, 610}, {0.58, 680}}, .loud = {{0, 0}, {0.05, 0.6}, {0.2, 1}, {0.42, 0.8}, {0.6, 0}},
         .mouth = mouth({{0, 0}, {0.08, 0.3}, {0.24, 0.85}, {0.44, 0.6}, {0.6, 0.3}}), .dull = 3.6, .breath = {{0, 0.01}, {0.6, 0.05}}},
        // Long, and it means it: "mrreow"
        {.seconds = 0.8, .pitch = {{0, 380}, {0.15, 430}, {0.34, 720}, {0.52, 650}, {0.8, 390}}, .loud = {{0, 0}, {0.06, 0.5}, {0.32, 1}, {0.55, 0.9}, {0.8, 0}},
         .mouth = mouth({{0, 0}, {0.18, 0.1}, {0.38, 1}, {0.58, 0.7}, {0.78, 0.05}}), .dull = 3.6, .breath = {{0, 0.02}, {0.5, 0.02}, {0.8, 0.07}},
         .trill_hz = 26, .trill = {{0, 0.6}, {0.12, 0.5}, {0.2, 0}}},
    };
    return sing(SONGS[variant], dice);
}

// ---- Content

// A purr is a row of soft knocks in the throat, 25 a second, and each of them makes the chest ring. Breathing out is lower and fuller.
struct Breath {
    double from, to;  // seconds
    double rate;      // knocks a second
    double level;
    bool in;
};

static Samples knock(const Breath& breath, double fullness, Dice& dice) {
    const double high = breath.in ? 1.12 : 1.0;
    Samples samples = strike({{88 * high * dice(0.97, 1.03), 0.7, 0.016},
                              {178 * high * dice(0.97, 1.03), 1.0, 0.014},
                              {265 * high * dice(0.96, 1.04), 0.8, 0.012},
                              {410 * high * dice(0.95, 1.05), 0.55 * fullness, 0.010},
                              {640 * high * dice(0.93, 1.07), 0.32 * fullness, 0.009},
                              {980 * high * dice(0.9, 1.1), 0.15 * fullness, 0.007}},
                             0.06, 0.004);
    Samples air = wind(0.045, 1300 * high, 0.5, {{0, 0}, {0.008, 1}, {0.02, 0.6}, {0.045, 0}}, dice);
    add(samples, air, 0, 0.25 * (breath.in ? 1.6 : 1));
    return samples;
}

static void purr_into(Samples& loop, const Breath& breath, Dice& dice) {
    const double length = breath.to - breath.from;
    const int knocks = int(std::lround(length * breath.rate));
    Wander mood(dice, 5 * RATE / breath.rate);  // moves once a knock
    for (int i = 0; i < knocks; i++) {
        const double u = (i + 0.5) / knocks;
        const double swell = std::pow(std::sin(M_PI * std::pow(u, breath.in ? 0.9 : 0.75)), 0.6);
        const double at = breath.from + length * i / knocks + dice(-0.001, 0.001);
        const double level = breath.level * swell * (1 + 0.12 * mood());
        add_round(loop, knock(breath, 0.5 + 0.5 * swell, dice), std::max(at, 0.0), level);
    }
    // The air itself, hardly there.
    Samples air = wind(length, breath.in ? Curve{{0, 1100}, {length, 1500}} : Curve{{0, 900}, {length, 600}}, 0.9,
                       {{0, 0}, {length * 0.4, 1}, {length, 0}}, dice);
    add_round(loop, air, breath.from, 0.025);
}

Samples purr(int variant, Dice& dice) {
    if (variant == 0) {
        Samples once(count(1.25));
        purr_into(once, {0, 1.16, 25, 1, false}, dice);
        soften_ends(once, 0.03, 0.1);
        return once;
    }
    Samples loop(count(2.0));  // one breath out, one in, fifty knocks
    purr_into(loop, {0, 1.12, 25, 1, false}, dice);
    purr_into(loop, {1.12, 2.0, 25, 0.72, true}, dice);
    return loop;
}

// Several breaths, no two alike, with a little sigh in the middle. It goes round as well.
Samples long_purr(int, Dice& dice) {
    static constexpr Breath BREATHS[] = {
        {0.00, 1.25, 24.8, 0.95, false}, {1.30, 2.25, 26.5, 0.70, true}, {2.30, 3.65, 24.2, 1.00, false}, {3.70, 4.60, 26.9, 0.74, true},
        {4.65, 5.80, 24.6, 0.90, false}, {5.85, 6.85, 26.2, 0.66, true}, {6.90, 8.35, 23.9, 1.00, false}, {8.42, 9.35, 26.6, 0.72, true},
        {9.40, 10.6, 24.7, 0.94, false}, {10.65, 11.5, 26.8, 0.70, true},
    };
    constexpr double FIRST = 0.08;  // repeats begin a moment into the recording: between two breaths
    Samples loop(count(11.6));
    for (const Breath& breath : BREATHS) purr_into(loop, {breath.from + FIRST, breath.to + FIRST, breath.rate, breath.level, breath.in}, dice);
    const Song sigh{.seconds = 0.5, .pitch = {{0, 330}, {0.5, 250}}, .loud = {{0, 0}, {0.12, 1}, {0.5, 0}}, .mouth = mouth(0.08), .dull = 8, .breath = 0.12};
    add_round(loop, sing(sigh, dice), 7.6, 0.25);
    return loop;
}

// The same animal as in meow, recorded closer: a wetter mouth, more air, and it trails off.
Samples long_meow(int variant, Dice& dice) {
    static const Song SONGS[] = {
        {.seconds = 0.78, .pitch = {{0, 430}, {0.08, 470}, {0.26, 705}, {0.46, 650}, {0.78, 385}}, .loud = {{0, 0}, {0.06, 0.45}, {0.26, 1}, {0.5, 0.8}, {0.66, 0.35}, {0.78, 0}},
         .mouth = mouth({{0, 0}, {0.1, 0.1}, {0.32, 1}, {0.52, 0.75}, {0.74, 0.05}}), .dull = 3.2, .breath = {{0, 0.02}, {0.3, 0.025}, {0.78, 0.12}}, .shaky = 0.016},
        {.seconds = 0.64, .pitch = {{0, 520}, {0.16, 700}, {0.34, 640}, {0.62, 730}}, .loud = {{0, 0}, {0.05, 0.6}, {0.2, 1}, {0.4, 0.75}, {0.52, 0.7}, {0.64, 0}},
         .mouth = mouth({{0, 0}, {0.08, 0.3}, {0.24, 0.95}, {0.44, 0.6}, {0.62, 0.35}}), .dull = 3.2, .breath = {{0, 0.02}, {0.64, 0.08}}, .shaky = 0.018},
        {.seconds = 0.9, .pitch = {{0, 360}, {0.18, 420}, {0.38, 735}, {0.6, 660}, {0.9, 370}}, .loud = {{0, 0}, {0.06, 0.5}, {0.36, 1}, {0.62, 0.85}, {0.78, 0.3}, {0.9, 0}},
         .mouth = mouth({{0, 0}, {0.2, 0.1}, {0.42, 1}, {0.64, 0.75}, {0.86, 0.05}}), .dull = 3.2, .breath = {{0, 0.03}, {0.5, 0.03}, {0.9, 0.12}}, .shaky = 0.016,
         .trill_hz = 25, .trill = {{0, 0.65}, {0.14, 0.55}, {0.24, 0}}},
    };
    return sing(SONGS[variant], dice);
}

// ---- Watching birds, being tired, being small

// Teeth that chatter behind a bird: short bleats, a little faster and louder towards the end.
Samples chatter(int variant, Dice& dice) {
    Samples samples;
    const int bleats = variant == 0 ? 9 : 10;
    double at = 0;
    for (int i = 0; i < bleats; i++) {
        const double u = double(i) / (bleats - 1);
        const double top = variant == 0 ? 760 + 90 * u : 820 - 60 * std::sin(M_PI * u);
        const Song bleat{.seconds = 0.032, .pitch = {{0, top}, {0.03, top * 0.78}}, .loud = {{0, 0}, {0.004, 1}, {0.032, 0}},
                         .mouth = mouth(dice(0.55, 0.85)), .dull = 3, .breath = 0.16, .shaky = 0.05};
        const double level = (0.55 + 0.45 * u) * (variant == 1 && i % 3 == 2 ? 0.55 : 1) * dice(0.85, 1.1);
        add(samples, sing(bleat, dice), at, level);
        add(samples, strike({{2900, 0.5, 0.001}, {4600, 0.35, 0.001}}, 0.01, 0.0002), at, 0.5 * level);  // the teeth
        at += 1 / (17 + 3 * u) * dice(0.93, 1.07);
    }
    return samples;
}

Samples yawn(int variant, Dice& dice) {
    const double end = variant == 0 ? 1.0 : 1.15;
    Samples samples = wind(0.3, {{0, 900}, {0.28, 2000}}, 1.2, {{0, 0}, {0.2, 0.5}, {0.3, 0}}, dice);  // draws breath
    Song voice{.seconds = end - 0.22, .pitch = {{0, 420}, {0.12, 540}, {0.75, 290}}, .loud = {{0, 0}, {0.14, 0.8}, {0.35, 1}, {0.6, 0.5}, {end - 0.22, 0}},
               .mouth = mouth({{0, 0.3}, {0.25, 1}, {0.7, 0.2}}), .dull = 7, .breath = {{0, 0.1}, {0.3, 0.14}, {0.7, 0.22}}};
    if (variant == 1) {  // its jaw closes on a squeak
        voice.pitch = {{0, 400}, {0.12, 510}, {0.6, 330}, {0.68, 340}, {0.76, 880}, {0.9, 760}};
        voice.loud = {{0, 0}, {0.14, 0.9}, {0.35, 1}, {0.62, 0.35}, {0.7, 0.3}, {0.78, 0.75}, {0.93, 0}};
    }
    add(samples, sing(voice, dice), 0.22);
    return samples;
}

Samples sneeze(int variant, Dice& dice) {
    Samples samples = wind(0.1, {{0, 1500}, {0.1, 3200}}, 1.5, {{0, 0}, {0.08, 0.3}, {0.1, 0}}, dice);  // "a-"
    const double at = variant == 0 ? 0.11 : 0.14;
    const Song squeak{.seconds = 0.09, .pitch = {{0, 900}, {0.09, variant == 0 ? 620.0 : 1050.0}}, .loud = {{0, 0}, {0.008, 1}, {0.09, 0}}, .mouth = mouth(0.4), .dull = 6, .breath = 0.1};
    add(samples, sing(squeak, dice), at, 0.9);
    add(samples, wind(0.16, {{0, 5200}, {0.16, 3400}}, 0.8, {{0, 0}, {0.006, 1}, {0.05, 0.5}, {0.16, 0}}, dice), at, 0.9);  // "-tshi"
    if (variant == 1) add(samples, wind(0.05, 4200, 1, {{0, 0}, {0.01, 0.6}, {0.05, 0}}, dice), at - 0.06, 0.5);  // it took two
    return samples;
}

// ---- At the bowl

// Dry food breaks in three or four places, one after the other.
Samples crunch(int variant, Dice& dice) {
    Samples samples;
    const int bites = variant == 1 ? 4 : 3;
    double at = 0;
    for (int i = 0; i < bites; i++) {
        const double level = (i == (variant == 2 ? 1 : 0) ? 1 : 0.6) * dice(0.8, 1);
        add(samples, crackle(0.045, {{0, 3500}, {0.02, 900}, {0.045, 150}}, 900, 5200, 0.0009, dice), at, level);
        add(samples, strike({{dice(330, 420), 0.5, 0.005}, {dice(720, 900), 0.4, 0.003}}, 0.03, 0.0008), at, 0.7 * level);
        at += dice(0.022, 0.036);
    }
    return samples;
}

// The tongue leaves the water twice.
Samples lap(int variant, Dice& dice) {
    static constexpr double FIRST[] = {520, 470, 580}, SECOND[] = {610, 690, 500};
    Samples samples = bubble(FIRST[variant], 1.7, 0.010, 0.05);
    add(samples, bubble(SECOND[variant], 1.9, 0.012, 0.06), variant == 1 ? 0.045 : 0.055, variant == 2 ? 1 : 0.7);
    add(samples, wind(0.03, 2600, 1, {{0, 0}, {0.004, 1}, {0.03, 0}}, dice), 0, 0.12);
    return samples;
}

}  // namespace make
