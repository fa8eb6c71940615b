/*
 * Computes sounds as buffers of doubles, one value per sample. Generators such as strike and wind
 * return a new buffer, while the mixing and shaping functions change the one they are given; add
 * and add_round put no limit on the sum. Curves are read at sample times to steer pitch and
 * volume, and filters and noise sources advance one sample per call. Random sources draw from the
 * caller's Dice, so changing the order of draws changes the sound.
 */
#include "bench.h"

namespace make {

// Passes through every point without going beyond any of them: where it turns it is level, elsewhere it keeps its course.
double Curve::operator()(double t) const {
    if (t <= points_.front().at) return points_.front().value;
    const auto slope = [&](size_t i) { return (points_[i].value - points_[i - 1].value) / std::max(points_[i].at - points_[i - 1].at, 1e-9); };
    // The harmonic mean leans towards the flatter side, which prevents overshoot: slopes 1 and 3
    // give 1.5, not 2.
    const auto course = [&](size_t i) {
        if (i == 0) return slope(1);
        if (i + 1 == points_.size()) return slope(i);
        const double before = slope(i), after = slope(i + 1);
        return before * after > 0 ? 2 * before * after / (before + after) : 0.0;
    };
    for (size_t i = 1; i < points_.size(); i++) {
        // Points must be in order of time. Where two share a time, the earlier value holds at that
        // moment and the later one right after it.
        if (t > points_[i].at) continue;
        const Point &a = points_[i - 1], &b = points_[i];
        const double width = std::max(b.at - a.at, 1e-9), u = (t - a.at) / width, v = 1 - u;
        return a.value * (1 + 2 * u) * v * v + b.value * u * u * (3 - 2 * u) + width * u * v * (course(i - 1) * v - course(i) * u);
    }
    return points_.back().value;
}

void Filter::tune(double hz, double q) {
    // The tangent has a pole at half of RATE, so the frequency stops at 19845 Hz. Tuning leaves
    // s1_ and s2_ alone, so a running sound continues without a reset.
    g_ = std::tan(M_PI * std::clamp(hz, 5.0, RATE * 0.45) / RATE);
    k_ = 1 / q;
    a_ = 1 / (1 + g_ * (g_ + k_));
}

void Filter::run(double x) {
    const double v3 = x - s2_;
    const double v1 = a_ * (s1_ + g_ * v3), v2 = s2_ + g_ * v1;
    s1_ = 2 * v1 - s1_;
    s2_ = 2 * v2 - s2_;
    low = v2;
    band = k_ * v1;
    high = x - k_ * v1 - v2;
}

double PinkNoise::operator()() {
    const double w = dice_.white();
    // One draw feeds three low-passes with different memories, whose staggered slopes add up to
    // roughly the pink fall.
    a_ = 0.997 * a_ + 0.03 * w;
    b_ = 0.963 * b_ + 0.09 * w;
    c_ = 0.57 * c_ + 0.32 * w;
    return a_ + b_ + c_ + 0.06 * w;
}

double Wander::operator()() {
    at_ += hz_ / RATE;
    if (at_ >= 1) {
        // Keeping the overshoot keeps the pace: at 5 Hz a new target comes every 8820 samples.
        at_ -= 1;
        from_ = to_;
        to_ = dice_.white();
    }
    return from_ + (to_ - from_) * at_ * at_ * (3 - 2 * at_);
}

void add(Samples& to, const Samples& what, double at, double gain) {
    // The time must not be negative, because count converts to an unsigned number.
    const size_t from = count(at);
    if (to.size() < from + what.size()) to.resize(from + what.size());
    for (size_t i = 0; i < what.size(); i++) to[from + i] += what[i] * gain;
}

void add_round(Samples& loop, const Samples& what, double at, double gain) {
    const size_t from = count(at);
    for (size_t i = 0; i < what.size(); i++) loop[(from + i) % loop.size()] += what[i] * gain;
}

void shape(Samples& samples, const Curve& volume) {
    for (size_t i = 0; i < samples.size(); i++) samples[i] *= volume(double(i) / RATE);
}

void warm(Samples& samples, double drive) {
    // The tiny floor keeps silence from dividing zero by zero.
    double most = 1e-9;
    for (double x : samples) most = std::max(most, std::abs(x));
    for (double& x : samples) x = std::tanh(drive * x / most);
}

void soften_ends(Samples& samples, double in, double out) {
    const double end = double(samples.size()) / RATE;
    // The two times together must fit into the sound, or the points are out of order. With `in` at
    // 0, only the first sample is silenced.
    shape(samples, {{0, 0}, {in, 1}, {end - out, 1}, {end, 0}});
}

void in_a_room(Samples& samples, double level) {
    struct Line {
        Samples past;
        size_t at = 0;
        explicit Line(size_t length) : past(length) {}
        double out() const { return past[at]; }
        void in(double x) {
            past[at] = x;
            at = (at + 1) % past.size();
        }
    };
    // Two that blur, then four walls that pass everything on to each other; curtains and carpets swallow the high tones first.
    Line blurs[] = {Line(113), Line(227)}, walls[] = {Line(337), Line(443), Line(563), Line(701)};
    double soft[4] = {};
    constexpr double BACK = 0.78, CARPET = 0.45;
    samples.resize(samples.size() + count(0.14));
    for (double& sample : samples) {
        double x = sample;
        for (Line& blur : blurs) {
            // An all-pass: it smears the sound in time but leaves the level of each frequency as
            // it was.
            const double late = blur.out(), in = x + 0.6 * late;
            blur.in(in);
            x = late - 0.6 * in;
        }
        double sum = 0, heard = 0;
        for (int i = 0; i < 4; i++) {
            soft[i] += (walls[i].out() - soft[i]) * CARPET;
            sum += soft[i];
            heard += i % 2 ? -soft[i] : soft[i];
        }
        // Subtracting half the sum mixes the walls without changing their energy: 1, 0, 0, 0
        // becomes 0.5, -0.5, -0.5, -0.5. So BACK, being below 1, makes the echo die out.
        for (int i = 0; i < 4; i++) walls[i].in(x + BACK * (soft[i] - sum / 2));
        sample += heard * level;
    }
    soften_ends(samples, 0, 0.08);
}

Samples strike(std::initializer_list<Ring> rings, double seconds, double attack, double bend) {
    Samples samples(count(seconds));
    for (const Ring& ring : rings) {
        double phase = 0;
        for (size_t i = 0; i < samples.size(); i++) {
            const double t = double(i) / RATE;
            const double fade = std::exp2(-t / ring.half);
            samples[i] += ring.level * fade * std::sin(TURN * phase) * std::min(t / attack, 1.0);
            // Phase is summed in turns because the pitch moves. With bend 1.1, a 900 Hz ring
            // starts at 900, reaches 945 after one half and approaches 990.
            phase += ring.hz * (bend + (1 - bend) * fade) / RATE;
        }
    }
    soften_ends(samples, 0, std::min(0.02, seconds / 4));
    return samples;
}

Samples bubble(double hz, double rise, double half, double seconds) {
    Samples samples(count(seconds));
    double phase = 0;
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = double(i) / RATE;
        samples[i] = std::sin(TURN * phase) * std::exp2(-t / half) * std::min(t / 0.0015, 1.0);
        phase += hz * std::pow(rise, t / seconds) / RATE;
    }
    soften_ends(samples, 0, seconds / 5);
    return samples;
}

Samples wind(double seconds, const Curve& hz, double q, const Curve& volume, Dice& dice) {
    Samples samples(count(seconds));
    Filter first, second;  // two in a row: one alone lets too much of the rest through
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = double(i) / RATE;
        // Retuning needs a tangent, so it is done once per 16 samples. It must include sample 0,
        // as an untuned filter lets no band through.
        if (i % 16 == 0) {
            first.tune(hz(t), q);
            second.tune(hz(t), q);
        }
        // A narrower band passes less noise; the root of q makes up for that.
        samples[i] = second.take_band(first.take_band(dice.white())) * volume(t) * std::sqrt(q) * 2;
    }
    return samples;
}

Samples crackle(double seconds, const Curve& per_second, double low_hz, double high_hz, double ring, Dice& dice) {
    Samples samples(count(seconds));
    for (double t = 0; t < seconds;) {
        // Random gaps average about one over the rate. The 0.999 keeps the logarithm finite, and
        // the floor of 1 prevents division by a rate of zero.
        t += -std::log(1 - dice() * 0.999) / std::max(per_second(t), 1.0);
        const double hz = low_hz * std::pow(high_hz / low_hz, dice()), half = ring * dice(0.5, 1.5);
        const double level = std::pow(dice(), 3);  // few are loud
        const size_t from = count(t);
        const double phase = dice(0, TURN);
        // After eight halvings a crack is down to 1/256 and can stop. The second test also drops a
        // crack that falls beyond the end.
        for (size_t i = 0; i < count(half * 8) && from + i < samples.size(); i++) {
            const double s = double(i) / RATE;
            samples[from + i] += level * std::sin(phase + TURN * hz * s) * std::exp2(-s / half) * std::min(s / 0.0002, 1.0);
        }
    }
    return samples;
}

}  // namespace make
