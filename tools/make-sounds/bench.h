// The workbench: what every sound here is made of. Times are seconds, levels are factors, and all chance is seeded, so that
// the same program always makes the same sounds.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <initializer_list>
#include <vector>

#include "base/random.h"

namespace make {

inline constexpr double RATE = 44100;
inline constexpr double TURN = 2 * M_PI;

using Samples = std::vector<double>;
inline size_t count(double seconds) { return size_t(seconds * RATE + 0.5); }

class Dice {
public:
    explicit Dice(uint32_t seed) : draw_{seed * 2654435761u + 1} {}
    double operator()() { return draw_(); }
    double operator()(double a, double b) { return a + (b - a) * draw_(); }
    double white() { return 2 * draw_() - 1; }

private:
    tuft::Mulberry32 draw_;
};

// A value that moves smoothly from point to point: {{0, 320}, {0.3, 520}}. Before the first and after the last it stands still.
class Curve {
public:
    struct Point {
        double at, value;
    };
    Curve(double steady = 0) : points_{{0, steady}} {}
    Curve(std::initializer_list<Point> points) : points_(points) {}
    double operator()(double t) const;
    // The same points in time, with other values.
    template <class F>
    Curve map(F&& to) const {
        Curve result = *this;
        for (Point& p : result.points_) p.value = to(p.value);
        return result;
    }

private:
    std::vector<Point> points_;
};

// ---- Filters

// One second-order filter that gives low, band and high at once and may be retuned at any moment.
class Filter {
public:
    Filter() = default;
    Filter(double hz, double q) { tune(hz, q); }
    void tune(double hz, double q);
    void run(double x);
    double low = 0, band = 0, high = 0;  // `band` peaks at 1
    double take_low(double x) { run(x); return low; }
    double take_band(double x) { run(x); return band; }
    double take_high(double x) { run(x); return high; }

private:
    double g_ = 0, k_ = 1, a_ = 1, s1_ = 0, s2_ = 0;
};

// Noise that gets fainter the higher it is: 3 dB an octave.
class PinkNoise {
public:
    explicit PinkNoise(Dice& dice) : dice_(dice) {}
    double operator()();

private:
    Dice& dice_;
    double a_ = 0, b_ = 0, c_ = 0;
};

// A value that wanders around 0, at most about 1, slower than the given frequency.
class Wander {
public:
    Wander(Dice& dice, double hz) : dice_(dice), hz_(hz), to_(dice.white()) {}
    double operator()();

private:
    Dice& dice_;
    double hz_, from_ = 0, to_, at_ = 0;
};

// ---- Putting sounds together

// Mixes `what` in, beginning at a time; the sound grows where it must.
void add(Samples& to, const Samples& what, double at = 0, double gain = 1);
// The same in a loop: what reaches beyond its end goes on at its beginning.
void add_round(Samples& loop, const Samples& what, double at, double gain = 1);
void shape(Samples& samples, const Curve& volume);
// Rounds off the highest peaks. A deep sound gets overtones from it, without which a phone's small loudspeaker keeps it to itself.
void warm(Samples& samples, double drive);
// Rises and falls over these times, so that neither end clicks.
void soften_ends(Samples& samples, double in, double out);

// Puts it into a small furnished room, of which so much comes back. Without one, made sounds seem to come from nowhere.
void in_a_room(Samples& samples, double level);

// ---- Things that sound

// One tone that dies away: `half` is the time in which it halves.
struct Ring {
    double hz, level, half;
};
// Something struck: all its tones begin together and glide by the factor `bend` as they fade.
Samples strike(std::initializer_list<Ring> rings, double seconds, double attack = 0.001, double bend = 1);
// A drop of water: a bubble that shrinks as it rings.
Samples bubble(double hz, double rise, double half, double seconds);
// Noise between two frequencies, which may move; q tells how narrow it is.
Samples wind(double seconds, const Curve& hz, double q, const Curve& volume, Dice& dice);
// Many tiny breaks, so many a second, each ringing for a moment around a frequency.
Samples crackle(double seconds, const Curve& per_second, double low_hz, double high_hz, double ring, Dice& dice);

}  // namespace make
