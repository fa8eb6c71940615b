// Measures how loud a sound is to the human ear. The program make-sounds uses this, and so do tests and the program
// contact-sheet.
#pragma once
#include <algorithm>
#include <cmath>
#include <span>

namespace make {

class FirstOrderHighPass {
public:
    FirstOrderHighPass(double hz, double rate) : decay_(std::exp(-2 * M_PI * hz / rate)) {}
    double next(double sample) {
        output_ = decay_ * (output_ + sample - previous_);
        previous_ = sample;
        return output_;
    }

private:
    double decay_, previous_ = 0, output_ = 0;
};

// Returns the loudness of a sound in dB: the highest value that a sound level meter would show (A-weighted, "fast"). A
// square wave of 1000 Hz between -1 and 1 has about 0 dB, and all quieter sounds have negative values.
inline double loudness(std::span<const double> samples, double samples_per_second = 44100) {
    const double rate = samples_per_second;
    // The A-weighting imitates the ear, which is most sensitive to middle frequencies. 20.6, 107.7, 737.9 and 12194 Hz
    // are the corner frequencies of its filters.
    FirstOrderHighPass high_passes[] = {{20.6, rate}, {20.6, rate}, {107.7, rate}, {737.9, rate}};
    const double low_pass_share = 1 - std::exp(-2 * M_PI * 12194 / rate);
    constexpr double GAIN_AT_1000_HZ = 1.78;  // 2.5 dB, so that the filters don't change the loudness of a 1000 Hz tone

    constexpr double AVERAGING_SECONDS = 0.125;  // The ear needs about this time to judge how loud a sound is.
    const double averaging_share = 1 - std::exp(-1 / (AVERAGING_SECONDS * rate));

    double low_passed = 0, low_passed_twice = 0, average_power = 0, max_power = 0;
    const size_t silence_at_end = size_t(0.05 * rate);
    for (size_t i = 0; i < samples.size() + silence_at_end; i++) {
        double x = i < samples.size() ? samples[i] : 0;
        for (FirstOrderHighPass& high_pass : high_passes) x = high_pass.next(x);
        low_passed += (x - low_passed) * low_pass_share;
        low_passed_twice += (low_passed - low_passed_twice) * low_pass_share;
        const double power = low_passed_twice * low_passed_twice * GAIN_AT_1000_HZ;
        average_power += (power - average_power) * averaging_share;
        max_power = std::max(max_power, average_power);
    }
    return 10 * std::log10(std::max(max_power, 1e-12));
}

}  // namespace make
