// Generates the tones and noises of mini-games, as lists of samples.
#pragma once
#include <vector>

#include "base/random.h"
#include "sound/sound_table.h"

namespace tuft {

// Returns a tone that fades from `volume` to 0.001. If `end_hz` is above 0, the tone glides from `hz` to `end_hz`.
// All samples are 0 if an argument is invalid, such as a negative volume.
std::vector<double> tone_samples(double hz, double seconds, Wave wave, double volume, double end_hz);
// Returns white noise that fades evenly to silence, without the frequencies below `low_cut_hz`.
std::vector<double> noise_samples(double seconds, double volume, double low_cut_hz, const Random& random);

// A filter that removes low frequencies: 12 dB for each octave below `hz`.
class HighPass {
public:
    explicit HighPass(double hz);
    // Takes the next sample and returns it filtered.
    double operator()(double x);

    // Coefficients of a biquad filter: b for its input, a for its output.
    double b0, b1, b2, a1, a2;

private:
    double x1_ = 0, x2_ = 0, y1_ = 0, y2_ = 0;  // the last two samples that went in (x) and came out (y)
};

}  // namespace tuft
