// Taps, chimes and the notes of the music. The chimes use only the white keys of a piano, so that they sound good
// together.
#include "recipes.h"

namespace make {

// The MIDI numbers of notes. C4 is middle C.
enum Note : int {
    D3 = 50, A3 = 57,
    C4 = 60, D4 = 62, E4 = 64, G4 = 67, A4 = 69, B4 = 71,
    C5 = 72, D5 = 74, E5 = 76, G5 = 79, B5 = 83,
    C6 = 84, D6 = 86, E6 = 88, G6 = 91, B6 = 95,
    C7 = 96, D7 = 98,
};
constexpr int OCTAVE = 12;

static double frequency_of(int note) { return 440 * std::exp2((note - A4) / 12.0); }

// ---- Instruments

struct Chime {
    int note;
    double half_life;  // seconds in which its level halves
};

// Returns the sound of a marimba's wooden bar, which is round and warm.
static Samples marimba(const Chime& chime) {
    const double hz = frequency_of(chime.note), half_life = chime.half_life;
    return struck_object({
        .partials = {
            {.hz = hz, .level = 1, .half_life = half_life},
            {.hz = hz * 2, .level = 0.5, .half_life = half_life * 0.7},
            {.hz = hz * 3.93, .level = 0.28, .half_life = half_life * 0.3},
            {.hz = hz * 9.2, .level = 0.07, .half_life = half_life * 0.1},
        },
        .seconds = half_life * 7,
        .attack = 0.0012,
    });
}

// Returns the sound of a glockenspiel's metal bar, which is bright.
static Samples glockenspiel(const Chime& chime) {
    const double hz = frequency_of(chime.note), half_life = chime.half_life;
    return struck_object({
        .partials = {
            {.hz = hz, .level = 1, .half_life = half_life},
            {.hz = hz * 2.003, .level = 0.35, .half_life = half_life * 0.7},
            {.hz = hz * 2.76, .level = 0.22, .half_life = half_life * 0.45},
            {.hz = hz * 5.4, .level = 0.08, .half_life = half_life * 0.2},
        },
        .seconds = half_life * 6,
        .attack = 0.001,
    });
}

// Adds a sine tone that fades out. `phase_sine` is the sine of the phase at which it starts.
static void add_fading_tone(Samples& samples, double hz, double level, double half_life, double phase_sine) {
    const double angle = TWO_PI * hz / SAMPLE_RATE;  // from one sample to the next
    const double angle_sine = std::sin(angle), angle_cosine = std::cos(angle);
    const double decay = std::exp2(-1 / (half_life * SAMPLE_RATE));
    double sine = phase_sine, cosine = std::sqrt(1 - sine * sine);
    for (double& sample : samples) {
        sample += level * sine;
        // The angle addition formulas are much faster than a call of std::sin for each sample.
        const double next_sine = sine * angle_cosine + cosine * angle_sine;
        cosine = cosine * angle_cosine - sine * angle_sine;
        sine = next_sine;
        level *= decay;
    }
}

struct PluckedString {
    int note;
    double seconds;
    double brightness;  // Hz; a higher value makes the high overtones louder
};
// Returns the sound of a string that is plucked with a fingertip.
static Samples plucked_string(const PluckedString& string, RandomNumbers& random) {
    constexpr int MAX_OVERTONES = 24;
    constexpr double MAX_HZ = 15000;
    constexpr double FINGER_POSITION = 0.23;  // share of the string's length
    constexpr double STIFFNESS = 0.00012;     // makes the overtones a little higher than multiples of the pitch
    constexpr double DETUNING = 0.35;         // Hz
    const double hz = frequency_of(string.note);
    const double half_life = 0.55 * std::exp2((C4 - string.note) / 28.0);

    Samples samples(sample_count(string.seconds));
    for (int k = 1; k <= MAX_OVERTONES && k * hz < MAX_HZ; k++) {
        const double pluck_level = std::sin(M_PI * k * FINGER_POSITION) / std::pow(k, 1.1);
        const double level = pluck_level * std::exp(-k * hz / string.brightness);
        const double overtone_hz = k * hz * std::sqrt(1 + STIFFNESS * k * k);
        // High overtones fade faster than low ones.
        const double overtone_half_life = half_life / (1 + 0.32 * (k - 1) + k * hz / 6000);
        // Each overtone is two tones with slightly different pitches. Together they sound livelier than one.
        for (const double detuning : {-DETUNING, DETUNING}) {
            const double phase_sine = std::sin(random.between(0, 0.6));
            const double tone_hz = overtone_hz + detuning * std::sqrt(k);
            add_fading_tone(samples, tone_hz, 0.5 * level, overtone_half_life, phase_sine);
        }
    }

    const Samples finger = filtered_noise({
        .seconds = 0.03,
        .hz = {{0, 1800}, {0.03, 500}},
        .q = 0.9,
        .volume = {{0, 0}, {0.003, 1}, {0.03, 0}},
    }, random);
    mix_in(samples, finger, {.gain = 0.06});
    const Samples wooden_body = struck_object({
        .partials = {{.hz = 185, .level = 1, .half_life = 0.02}, {.hz = 270, .level = 0.5, .half_life = 0.015}},
        .seconds = 0.12,
        .attack = 0.003,
    });
    mix_in(samples, wooden_body, {.gain = 0.10});
    fade_in_and_out(samples, 0.0015, 0.25);
    return samples;
}

Samples pluck(int midi_note, RandomNumbers& random) {
    const double seconds = midi_note < D4 ? 2.0 : 1.7;
    return plucked_string({.note = midi_note, .seconds = seconds, .brightness = 3200}, random);
}

// ---- Touches

// The player taps a button. Variant 0 is a hard tap, and variant 1 is softer.
Samples tap(int variant, RandomNumbers& random) {
    const StruckObject hard{
        .partials = {{.hz = 900, .level = 1, .half_life = 0.008}, {.hz = 2150, .level = 0.25, .half_life = 0.003}},
        .seconds = 0.05,
        .attack = 0.0015,
        .pitch_bend = 1.1,
    };
    const StruckObject soft{
        .partials = {{.hz = 930, .level = 1, .half_life = 0.012}, {.hz = 1790, .level = 0.3, .half_life = 0.005}},
        .seconds = 0.06,
        .attack = 0.003,
        .pitch_bend = 1.04,
    };
    Samples samples = struck_object(variant == 0 ? hard : soft);
    const Samples click = filtered_noise(
        {.seconds = 0.012, .hz = 2500, .q = 0.8, .volume = {{0, 0}, {0.002, 1}, {0.012, 0}}}, random);
    mix_in(samples, click, {.gain = variant == 0 ? 0.2 : 0.08});
    return samples;
}

// The player picks up a thing, for example to move it to another place in the den.
Samples pick_up(int, RandomNumbers&) {
    return bubble({.hz = 560, .pitch_bend = 1.9, .half_life = 0.03, .seconds = 0.085});
}

// The player puts a thing down on the floor.
Samples put_down(int, RandomNumbers&) {
    Samples samples = bubble({.hz = 880, .pitch_bend = 0.52, .half_life = 0.03, .seconds = 0.085});
    const Samples floor = struck_object({
        .partials = {{.hz = 260, .level = 1, .half_life = 0.01}},
        .seconds = 0.05,
        .attack = 0.002,
    });
    mix_in(samples, floor, {.start = 0.05, .gain = 0.5});
    return samples;
}

// ---- Rewards

// The player gets biscuits. A biscuit snaps, and two rising notes follow. Variant 1 has a third, soft note.
Samples coin(int variant, RandomNumbers& random) {
    Samples samples = crackling({
        .seconds = 0.012,
        .clicks_per_second = 1200,
        .min_hz = 2500,
        .max_hz = 7000,
        .half_life = 0.0006,
    }, random);
    scale(samples, 0.25);
    mix_in(samples, glockenspiel({.note = B5, .half_life = 0.045}), {.start = 0.002, .gain = 0.7});
    if (variant == 0) {
        mix_in(samples, glockenspiel({.note = E6, .half_life = 0.06}), {.start = 0.065});
        mix_in(samples, marimba({.note = E5, .half_life = 0.05}), {.start = 0.065, .gain = 0.5});
    } else {
        mix_in(samples, glockenspiel({.note = E6, .half_life = 0.055}), {.start = 0.08});
        mix_in(samples, glockenspiel({.note = B6, .half_life = 0.05}), {.start = 0.15, .gain = 0.45});
    }
    return samples;
}

// The player buys something. Two rising notes follow the sound that `coin` returns.
Samples buy(int variant, RandomNumbers& random) {
    const Note first_note = variant == 0 ? G5 : E5;
    const Note second_note = variant == 0 ? C6 : B5;
    Samples samples = coin(0, random);
    scale(samples, 0.6);
    mix_in(samples, marimba({.note = first_note, .half_life = 0.08}), {.start = 0.1, .gain = 0.9});
    mix_in(samples, marimba({.note = second_note, .half_life = 0.1}), {.start = 0.2});
    mix_in(samples, glockenspiel({.note = second_note + OCTAVE, .half_life = 0.07}), {.start = 0.2, .gain = 0.35});
    return samples;
}

// The player gets a star: three rising notes. Variant 1 has a fourth, soft note.
Samples star(int variant, RandomNumbers&) {
    static constexpr struct { Note notes[3]; double interval; } VARIANTS[] = {
        {.notes = {C6, E6, G6}, .interval = 0.06},
        {.notes = {D6, G6, B6}, .interval = 0.05},
        {.notes = {E6, G6, C7}, .interval = 0.07},
    };
    const auto& [notes, interval] = VARIANTS[variant];
    Samples samples;
    for (int i = 0; i < 3; i++) {
        const Samples note = glockenspiel({.note = notes[i], .half_life = 0.055 + 0.015 * i});
        mix_in(samples, note, {.start = interval * i, .gain = 0.7 + 0.15 * i});
    }
    if (variant == 1) mix_in(samples, glockenspiel({.note = D7, .half_life = 0.05}), {.start = 0.17, .gain = 0.4});
    return samples;
}

// The player has won a level: a rising tune that ends in a chord.
Samples win(int variant, RandomNumbers& random) {
    struct TuneNote {
        double start;  // seconds
        Note note;
    };
    static const std::vector<TuneNote> TUNES[] = {
        {{0, G4}, {0.11, B4}, {0.22, D5}, {0.33, G5}, {0.33, B4}},
        {{0, G4}, {0.1, D5}, {0.2, B4}, {0.3, E5}, {0.45, G5}, {0.45, D5}, {0.45, G4}},
    };
    Samples samples;
    for (const auto& [start, note] : TUNES[variant]) {
        const Samples string = plucked_string({.note = note, .seconds = 0.85, .brightness = 4200}, random);
        mix_in(samples, string, {.start = start, .gain = 0.8});
        mix_in(samples, glockenspiel({.note = note + OCTAVE, .half_life = 0.07}), {.start = start, .gain = 0.22});
    }
    return samples;
}

// ---- Failures

// Something has failed: two falling notes. In variant 1, a low note sounds together with the second one.
Samples fail(int variant, RandomNumbers&) {
    const Note first_note = variant == 0 ? E4 : G4;
    const Note second_note = variant == 0 ? C4 : D4;
    Samples samples = marimba({.note = first_note, .half_life = 0.06});
    mix_in(samples, marimba({.note = second_note, .half_life = 0.08}), {.start = 0.13});
    if (variant == 1) mix_in(samples, marimba({.note = D3, .half_life = 0.08}), {.start = 0.13, .gain = 0.5});
    return samples;
}

// The Fip was caught: two falling notes. The second one sounds together with the same note an octave lower.
Samples caught(int, RandomNumbers&) {
    Samples samples = marimba({.note = C5, .half_life = 0.07});
    mix_in(samples, marimba({.note = A4, .half_life = 0.1}), {.start = 0.15});
    mix_in(samples, marimba({.note = A3, .half_life = 0.1}), {.start = 0.15, .gain = 0.45});
    return samples;
}

}  // namespace make
