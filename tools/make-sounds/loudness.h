// How loud a sound is to the ear, which hears the middle best and takes about an eighth of a second to judge: the reading of a sound
// level meter at its highest (A-weighted, "fast"), in dB below a full square wave.
#pragma once
#include <algorithm>
#include <cmath>
#include <span>

namespace make {

inline double loudness(std::span<const double> samples, double rate = 44100) {
    // Two slopes at 20.6 Hz, one at 107.7 and 737.9 Hz, and two at 12194 Hz, each a filter of the first order.
    struct HighPass {
        double keep, x = 0, y = 0;
        double operator()(double in) {
            y = keep * (y + in - x);
            x = in;
            return y;
        }
    };
    const auto high = [&](double hz) { return HighPass{std::exp(-2 * M_PI * hz / rate)}; };
    HighPass lows[] = {high(20.6), high(20.6), high(107.7), high(737.9)};
    const double step = 1 - std::exp(-2 * M_PI * 12194 / rate), slow = 1 - std::exp(-1 / (0.125 * rate));
    double soft = 0, softer = 0, power = 0, most = 0;
    for (size_t i = 0; i < samples.size() + size_t(0.05 * rate); i++) {
        double x = i < samples.size() ? samples[i] : 0;
        for (HighPass& low : lows) x = low(x);
        soft += (x - soft) * step;
        softer += (soft - softer) * step;
        power += (softer * softer * 1.78 - power) * slow;  // 2.5 dB: a tone of 1000 Hz counts as it is
        most = std::max(most, power);
    }
    return 10 * std::log10(std::max(most, 1e-12));
}

}  // namespace make
