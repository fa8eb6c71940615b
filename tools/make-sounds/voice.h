// A synthesizer for the voice of a small animal. The throat produces a tone with overtones, and the mouth amplifies
// some of them, as in a human vowel.
#pragma once
#include <vector>

#include "synthesis.h"

namespace make {

// A resonance of the mouth: it amplifies the overtones around a frequency. An opening mouth raises its formants.
struct Formant {
    Curve hz;
    double width;  // Hz
    Curve level = 1;
};

// One sound that the animal makes without a pause, such as a meow.
struct Utterance {
    double seconds;
    Curve pitch;  // Hz
    Curve volume;
    std::vector<Formant> mouth;
    Curve overtone_falloff = 6;  // dB per octave by which overtones get softer; a higher value makes the voice duller
    Curve breath = 0.02;         // level of the audible breath
    double unsteadiness = 0.01;  // share by which the pitch wavers; the volume wavers about three times as much
    double trill_hz = 0;         // interruptions per second by a rolled "r", 0 for none
    Curve trill_depth = 0;       // 0 to 1; at 1, each interruption silences the voice completely
};

// Returns the sound of an utterance.
Samples animal_voice(const Utterance& utterance, RandomNumbers& random);

}  // namespace make
