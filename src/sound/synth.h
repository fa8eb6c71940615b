// Tones and noises that are made when a mini-game first asks for them.
#pragma once
#include <vector>

#include "base/random.h"
#include "sound/sound_table.h"

namespace tuft {

// Dies away from its volume to a thousandth. A tone that no formula can make is silent.
std::vector<double> tone_samples(double hz, double seconds, Wave wave, double volume, double end_hz);
// White noise that fades evenly, without what lies below `low_cut_hz`.
std::vector<double> noise_samples(double seconds, double volume, double low_cut_hz, const Random& random);

// Takes out what lies below a frequency: 12 dB less for each octave further down.
class HighPass {
public:
    explicit HighPass(double hz);
    double operator()(double x);

    double b0, b1, b2, a1, a2;

private:
    double x1_ = 0, x2_ = 0, y1_ = 0, y2_ = 0;
};

}  // namespace tuft
