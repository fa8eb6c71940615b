// A synthesizer for the voice of a small animal. Its throat produces a tone with overtones, and its mouth amplifies some of
// them, as in a human vowel.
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
    Curve overtone_falloff = 6;   // dB per octave: the higher, the duller is the voice
    Curve breath = 0.02;          // level of the audible breath
    double unsteadiness = 0.01;   // of pitch and volume, as a share of them
    double trill_hz = 0;          // how often a rolled "r" interrupts the voice in a second, 0 without one
    Curve trill_depth = 0;        // 0 to 1: at 1 the trill silences the voice completely
};

Samples animal_voice(const Utterance& utterance, RandomNumbers& random);

}  // namespace make
