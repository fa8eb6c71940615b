#include "synthesis.h"

namespace make {

// ---- Curve

double Curve::slope_before(size_t point) const {
    const Point &start = points_[point - 1], &end = points_[point];
    return (end.value - start.value) / std::max(end.seconds - start.seconds, 1e-9);
}

double Curve::slope_at(size_t point) const {
    if (point == 0) return slope_before(1);
    if (point + 1 == points_.size()) return slope_before(point);
    const double before = slope_before(point), after = slope_before(point + 1);
    const bool is_turning_point = before * after <= 0;
    return is_turning_point ? 0.0 : 2 * before * after / (before + after);
}

// Uses monotone cubic interpolation: the curve is smooth, passes through every point, and never overshoots one.
double Curve::operator()(double seconds) const {
    if (seconds <= points_.front().seconds) return points_.front().value;
    for (size_t i = 1; i < points_.size(); i++) {
        const Point &start = points_[i - 1], &end = points_[i];
        if (seconds > end.seconds) continue;
        const double length = std::max(end.seconds - start.seconds, 1e-9);
        const double u = (seconds - start.seconds) / length, v = 1 - u;
        const double start_part = start.value * (1 + 2 * u) * v * v;
        const double end_part = end.value * u * u * (3 - 2 * u);
        const double slope_part = length * u * v * (slope_at(i - 1) * v - slope_at(i) * u);
        return start_part + end_part + slope_part;
    }
    return points_.back().value;
}

// ---- Combining and changing sounds

void mix_in(Samples& samples, const Samples& sound, Placement placement) {
    const size_t start = sample_count(placement.start);
    if (samples.size() < start + sound.size()) samples.resize(start + sound.size());
    for (size_t i = 0; i < sound.size(); i++) samples[start + i] += sound[i] * placement.gain;
}

void mix_into_loop(Samples& loop, const Samples& sound, Placement placement) {
    const size_t start = sample_count(placement.start);
    for (size_t i = 0; i < sound.size(); i++) loop[(start + i) % loop.size()] += sound[i] * placement.gain;
}

void scale(Samples& samples, double gain) {
    for (double& sample : samples) sample *= gain;
}

void apply_volume(Samples& samples, const Curve& volume) {
    for (size_t i = 0; i < samples.size(); i++) samples[i] *= volume(time_of(i));
}

void fade_in_and_out(Samples& samples, double in_seconds, double out_seconds) {
    const double end = time_of(samples.size());
    apply_volume(samples, {{0, 0}, {in_seconds, 1}, {end - out_seconds, 1}, {end, 0}});
}

void saturate(Samples& samples, double drive) {
    double peak = 1e-9;
    for (const double sample : samples) peak = std::max(peak, std::abs(sample));
    for (double& sample : samples) sample = std::tanh(drive * sample / peak);
}

// ---- Reverb

namespace {

// Returns each sample again after a fixed number of samples.
class DelayLine {
public:
    explicit DelayLine(size_t length) : samples_(length) {}
    double read() const { return samples_[position_]; }
    // Replaces the sample that `read` returned, and moves on to the next one.
    void write(double sample) {
        samples_[position_] = sample;
        position_ = (position_ + 1) % samples_.size();
    }

private:
    Samples samples_;
    size_t position_ = 0;
};

// An all-pass filter. It spreads a sound over time, and keeps the balance of its frequencies.
class Diffuser {
public:
    explicit Diffuser(size_t length) : delay_(length) {}
    double next(double sample) {
        const double delayed = delay_.read();
        const double input = sample + 0.6 * delayed;
        delay_.write(input);
        return delayed - 0.6 * input;
    }

private:
    DelayLine delay_;
};

// A room with four walls that reflect the sound to each other (a feedback delay network).
class Room {
public:
    // Puts a sample into the room, and returns the next sample of its echoes.
    double next(double sample) {
        for (Diffuser& diffuser : diffusers_) sample = diffuser.next(sample);
        double sum = 0, audible = 0;
        for (size_t i = 0; i < WALLS; i++) {
            reflections_[i] += (walls_[i].read() - reflections_[i]) * BRIGHTNESS;
            sum += reflections_[i];
            audible += i % 2 == 0 ? reflections_[i] : -reflections_[i];
        }
        for (size_t i = 0; i < WALLS; i++) walls_[i].write(sample + FEEDBACK * (reflections_[i] - sum / 2));
        return audible;
    }

private:
    static constexpr size_t WALLS = 4;
    static constexpr double FEEDBACK = 0.78;    // share of the sound that each wall reflects
    static constexpr double BRIGHTNESS = 0.45;  // 0 to 1; low if curtains and carpets absorb the high frequencies

    // The lengths are prime numbers, so that the echoes don't coincide.
    Diffuser diffusers_[2] = {Diffuser(113), Diffuser(227)};
    DelayLine walls_[WALLS] = {DelayLine(337), DelayLine(443), DelayLine(563), DelayLine(701)};
    double reflections_[WALLS] = {};
};

}  // namespace

void add_reverb(Samples& samples, double level) {
    constexpr double TAIL_SECONDS = 0.14, FADE_SECONDS = 0.08;
    samples.resize(samples.size() + sample_count(TAIL_SECONDS));
    Room room;
    for (double& sample : samples) sample += room.next(sample) * level;
    fade_in_and_out(samples, 0, FADE_SECONDS);
}

// ---- Filters and random signals

void Filter::tune(double hz, double q) {
    tangent_ = std::tan(M_PI * std::clamp(hz, 5.0, SAMPLE_RATE * 0.45) / SAMPLE_RATE);
    damping_ = 1 / q;
    scale_ = 1 / (1 + tangent_ * (tangent_ + damping_));
}

void Filter::process(double sample) {
    const double band = scale_ * (state1_ + tangent_ * (sample - state2_));
    const double low = state2_ + tangent_ * band;
    state1_ = 2 * band - state1_;
    state2_ = 2 * low - state2_;
    low_ = low;
    band_ = damping_ * band;  // A tone in the middle of the band keeps its level.
    high_ = sample - damping_ * band - low;
}

double PinkNoise::next() {
    const double white = random_.white_noise();
    low_ = 0.997 * low_ + 0.03 * white;
    middle_ = 0.963 * middle_ + 0.09 * white;
    high_ = 0.57 * high_ + 0.32 * white;
    return low_ + middle_ + high_ + 0.06 * white;
}

double RandomDrift::next() {
    progress_ += hz_ / SAMPLE_RATE;
    if (progress_ >= 1) {
        progress_ -= 1;
        start_ = target_;
        target_ = random_.white_noise();
    }
    return start_ + (target_ - start_) * progress_ * progress_ * (3 - 2 * progress_);
}

// ---- Generating sounds

Samples struck_object(const StruckObject& object) {
    Samples samples(sample_count(object.seconds));
    for (const Partial& partial : object.partials) {
        double phase = 0;  // in periods
        for (size_t i = 0; i < samples.size(); i++) {
            const double t = time_of(i);
            const double decay = std::exp2(-t / partial.half_life);
            samples[i] += partial.level * decay * std::sin(TWO_PI * phase) * std::min(t / object.attack, 1.0);
            phase += partial.hz * (object.pitch_bend + (1 - object.pitch_bend) * decay) / SAMPLE_RATE;
        }
    }
    fade_in_and_out(samples, 0, std::min(0.02, object.seconds / 4));
    return samples;
}

Samples bubble(const Bubble& bubble) {
    constexpr double ATTACK = 0.0015;
    Samples samples(sample_count(bubble.seconds));
    double phase = 0;  // in periods
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = time_of(i);
        samples[i] = std::sin(TWO_PI * phase) * std::exp2(-t / bubble.half_life) * std::min(t / ATTACK, 1.0);
        phase += bubble.hz * std::pow(bubble.pitch_bend, t / bubble.seconds) / SAMPLE_RATE;
    }
    fade_in_and_out(samples, 0, bubble.seconds / 5);
    return samples;
}

Samples filtered_noise(const NoiseBand& band, RandomNumbers& random) {
    constexpr size_t TUNING_INTERVAL = 16;  // in samples
    Samples samples(sample_count(band.seconds));
    Filter first, second;  // One filter alone would let through too much outside the band.
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = time_of(i);
        if (i % TUNING_INTERVAL == 0) {
            first.tune(band.hz(t), band.q);
            second.tune(band.hz(t), band.q);
        }
        const double noise = second.band_pass(first.band_pass(random.white_noise()));
        const double narrow_band_gain = std::sqrt(band.q);  // A narrow band lets through less of the noise.
        samples[i] = noise * band.volume(t) * narrow_band_gain * 2;
    }
    return samples;
}

Samples crackling(const Crackling& crackling, RandomNumbers& random) {
    constexpr double ATTACK = 0.0002;
    Samples samples(sample_count(crackling.seconds));
    for (double t = 0; t < crackling.seconds;) {
        // The clicks are independent of each other, so the pauses between them have an exponential distribution.
        const double clicks_per_second = std::max(crackling.clicks_per_second(t), 1.0);
        t += -std::log(1 - random.next() * 0.999) / clicks_per_second;
        const double hz = crackling.min_hz * std::pow(crackling.max_hz / crackling.min_hz, random.next());
        const double half_life = crackling.half_life * random.between(0.5, 1.5);
        const double level = std::pow(random.next(), 3);  // Only a few clicks are loud.
        const double phase = random.between(0, TWO_PI);

        const size_t start = sample_count(t);
        const size_t length = sample_count(half_life * 8);
        for (size_t i = 0; i < length && start + i < samples.size(); i++) {
            const double age = time_of(i);
            const double wave = level * std::sin(phase + TWO_PI * hz * age);
            samples[start + i] += wave * std::exp2(-age / half_life) * std::min(age / ATTACK, 1.0);
        }
    }
    return samples;
}

}  // namespace make
