// A small animal's voice: a throat that gives a tone and its overtones, and a mouth that colours them.
#pragma once
#include <vector>

#include "bench.h"

namespace make {

// What the mouth lets through best. A mouth that opens raises the first of these.
struct Formant {
    Curve hz;
    double width;  // Hz
    Curve level = 1;
};

struct Song {
    double seconds;
    Curve pitch;                    // Hz
    Curve loud;
    std::vector<Formant> mouth;
    Curve dull = 6;                 // overtones lose so many dB an octave
    Curve breath = 0.02;            // air beside the tone
    double shaky = 0.01;            // how unsteady pitch and loudness are
    double trill_hz = 0;            // the rolled r
    Curve trill = 0;                // its depth, 0 to 1
};

Samples sing(const Song& song, Dice& dice);

}  // namespace make
