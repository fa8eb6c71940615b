// Building blocks for the game's sounds. Some functions generate simple sounds: struck objects, bubbles, filtered noise
// and crackling. Others mix these sounds together and change them. The recipes in recipes.h are made of both.
//
// Times are in seconds, frequencies in Hz, and levels are factors. Random numbers are seeded, so the program always
// makes the same files.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <initializer_list>
#include <vector>

#include "base/random.h"

namespace make {

inline constexpr double SAMPLE_RATE = 44100;
inline constexpr double TWO_PI = 2 * M_PI;

// A mono sound. A recipe may return it at any level, because main.cpp scales every sound to the right loudness.
using Samples = std::vector<double>;

inline size_t sample_count(double seconds) { return size_t(seconds * SAMPLE_RATE + 0.5); }
// Returns the time of a sample, in seconds from the start of its sound.
inline double time_of(size_t sample) { return double(sample) / SAMPLE_RATE; }

class RandomNumbers {
public:
    explicit RandomNumbers(uint32_t seed) : generator_{seed * 2654435761u + 1} {}
    // Returns a number from 0 to just below 1.
    double next() { return generator_(); }
    double between(double min, double max) { return min + (max - min) * generator_(); }
    // Returns a number from -1 to just below 1: a sample of white noise.
    double white_noise() { return 2 * generator_() - 1; }

private:
    tuft::Mulberry32 generator_;
};

// A value that changes smoothly over time, such as a pitch or a volume. It is written as a list of points
// {seconds, value}: {{0, 320}, {0.3, 520}} rises from 320 to 520 within 0.3 seconds, and then stays at 520. A single
// number is a constant value.
class Curve {
public:
    struct Point {
        double seconds, value;
    };
    Curve(double constant = 0) : points_{{0, constant}} {}
    Curve(std::initializer_list<Point> points) : points_(points) {}
    double operator()(double seconds) const;
    // Returns a curve with the same times, in which `convert` was applied to the value of each point.
    template <class F>
    Curve map(F&& convert) const {
        Curve result = *this;
        for (Point& point : result.points_) point.value = convert(point.value);
        return result;
    }

private:
    // Returns the slope of the straight line that leads to a point from the previous one.
    double slope_before(size_t point) const;
    // Returns the slope that the curve has at a point.
    double slope_at(size_t point) const;

    std::vector<Point> points_;  // at least one
};

// ---- Combining and changing sounds

// The place and the volume at which a sound is mixed into another one.
struct Placement {
    double start = 0;  // seconds from the start of the other sound
    double gain = 1;
};
// Adds `sound` to `samples`, which becomes longer if necessary.
void mix_in(Samples& samples, const Samples& sound, Placement placement = {});
// Adds `sound` to a loop. If it is too long for the loop's end, the rest continues at the loop's start.
void mix_into_loop(Samples& loop, const Samples& sound, Placement placement);

void scale(Samples& samples, double gain);
void apply_volume(Samples& samples, const Curve& volume);
// Fades a sound in and out within the given seconds, so that neither end clicks.
void fade_in_and_out(Samples& samples, double in_seconds, double out_seconds);

// Amplifies a sound to the peak `drive`, and then limits it softly to 1. This adds overtones to a low sound, which make
// it audible on a phone's small loudspeaker.
void saturate(Samples& samples, double drive);
// Adds the echoes of a small furnished room. `level` is their volume, about 0.16 for the sounds of this game.
void add_reverb(Samples& samples, double level);

// ---- Filters and random signals, for recipes that compute their samples one by one

// A second-order filter with a low-pass, a band-pass and a high-pass output (a state-variable filter). Its frequency
// may be changed at any time.
class Filter {
public:
    Filter() = default;
    Filter(double hz, double q) { tune(hz, q); }
    // Sets the cutoff frequency and the resonance. The higher `q` is, the narrower is the band of the band-pass.
    void tune(double hz, double q);

    // Each of these functions filters the next sample.
    double low_pass(double sample) { process(sample); return low_; }
    double band_pass(double sample) { process(sample); return band_; }
    double high_pass(double sample) { process(sample); return high_; }

private:
    void process(double sample);

    double low_ = 0, band_ = 0, high_ = 0;          // the latest outputs
    double tangent_ = 0, damping_ = 1, scale_ = 1;  // coefficients
    double state1_ = 0, state2_ = 0;                // states of the filter's two integrators
};

// Noise that gets softer towards high frequencies, by 3 dB per octave.
class PinkNoise {
public:
    explicit PinkNoise(RandomNumbers& random) : random_(random) {}
    double next();

private:
    RandomNumbers& random_;
    double low_ = 0, middle_ = 0, high_ = 0;  // white noise after three low-pass filters
};

// A value that drifts between -1 and 1. It moves towards a new random value `hz` times a second.
class RandomDrift {
public:
    RandomDrift(RandomNumbers& random, double hz) : random_(random), hz_(hz), target_(random.white_noise()) {}
    // Returns the value for the next sample.
    double next();

private:
    RandomNumbers& random_;
    double hz_;
    double start_ = 0, target_;
    double progress_ = 0;  // from `start_` (0) to `target_` (1)
};

// ---- Generating sounds

// One of the sine tones that make up the sound of a struck object.
struct Partial {
    double hz;
    double level;
    double half_life;  // seconds in which the level halves
};
struct StruckObject {
    std::vector<Partial> partials;
    double seconds;
    double attack = 0.001;  // seconds until the full level is reached
    double pitch_bend = 1;  // factor by which all pitches change until the sound has faded: 2 is an octave up
};
// Returns the sound of an object that was struck once, such as a bar of wood or metal, a floor or a box.
Samples struck_object(const StruckObject& object);

struct Bubble {
    double hz;          // at the start
    double pitch_bend;  // factor by which the pitch changes until the end: 2 is an octave up
    double half_life;   // seconds in which the level halves
    double seconds;
};
// Returns the sound of a drop that falls into water: a sine tone whose pitch glides while it fades.
Samples bubble(const Bubble& bubble);

struct NoiseBand {
    double seconds;
    Curve hz;          // middle of the band
    double q;          // Q factor, the sharpness of the band: 0.5 is wide, 2 is narrow
    Curve volume = 1;
};
// Returns noise around a frequency, for air, cloth, fur and everything else that hisses.
Samples filtered_noise(const NoiseBand& band, RandomNumbers& random);

struct Crackling {
    double seconds;
    Curve clicks_per_second;
    double min_hz, max_hz;  // range of the clicks' frequencies
    double half_life;       // average seconds in which a click's level halves
};
// Returns many short clicks at random times, for things that break, rustle or scratch.
Samples crackling(const Crackling& crackling, RandomNumbers& random);

}  // namespace make
