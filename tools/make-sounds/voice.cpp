#include "voice.h"

namespace make {

namespace {

// number of samples after which the mouth and the levels of the overtones are updated
constexpr size_t UPDATE_INTERVAL = 64;

// Produces the tone of the voice, without the breath.
class Overtones {
public:
    explicit Overtones(const Utterance& utterance) : utterance_(utterance) {
        for (size_t k = 1; k <= COUNT; k++) levels_[k] = level_at(k, NEXT_UPDATE);
    }

    // Makes each level move evenly to the value that it should have at the next update. `t` is the current time.
    void update(double t) {
        for (size_t k = 1; k <= COUNT; k++) steps_[k] = (level_at(k, t + NEXT_UPDATE) - levels_[k]) / UPDATE_INTERVAL;
    }

    // Returns the next sample. The arguments are the sine and the cosine of the pitch's phase.
    double next(double sine, double cosine) {
        double sum = 0;
        double sine_k = sine, cosine_k = cosine;  // sine and cosine of k times the phase
        for (size_t k = 1; k <= COUNT; k++) {
            levels_[k] += steps_[k];
            sum += levels_[k] * sine_k;
            // The angle addition formulas are much faster than a call of std::sin for each overtone.
            const double next_sine = sine_k * cosine + cosine_k * sine;
            cosine_k = cosine_k * cosine - sine_k * sine;
            sine_k = next_sine;
        }
        return sum;
    }

private:
    static constexpr size_t COUNT = 48;
    static constexpr double MAX_HZ = 14000;
    static constexpr double NEXT_UPDATE = UPDATE_INTERVAL / SAMPLE_RATE;  // seconds

    // Returns the level of the overtone with k times the pitch. The first one is the pitch itself.
    double level_at(size_t k, double t) const {
        const double hz = double(k) * utterance_.pitch(t);
        if (hz >= MAX_HZ) return 0;
        const double falloff = utterance_.overtone_falloff(t) / 6.02;  // 6.02 dB are a factor of 2
        return mouth_gain(hz, t) * std::pow(double(k), -falloff);
    }

    double mouth_gain(double hz, double t) const {
        double gain = 0.012;
        for (const Formant& formant : utterance_.mouth) {
            const double distance = (hz - formant.hz(t)) / formant.width;
            gain += formant.level(t) / (1 + distance * distance);
        }
        return gain;
    }

    const Utterance& utterance_;
    double levels_[COUNT + 1] = {}, steps_[COUNT + 1] = {};  // for each overtone; [0] is unused
};

// Produces the breath: noise that passes through the mouth's formants.
class Breath {
public:
    explicit Breath(const Utterance& utterance) : utterance_(utterance), filters_(utterance.mouth.size()) {}

    void update(double t) {
        for (size_t i = 0; i < filters_.size(); i++) {
            const Formant& formant = utterance_.mouth[i];
            filters_[i].tune(formant.hz(t), std::max(formant.hz(t) / formant.width, 0.5));
        }
    }

    double next(double noise, double t) {
        double sum = 0;
        for (size_t i = 0; i < filters_.size(); i++) {
            sum += filters_[i].band_pass(noise) * utterance_.mouth[i].level(t) * 6;
        }
        return sum;
    }

private:
    const Utterance& utterance_;
    std::vector<Filter> filters_;  // one for each formant
};

// Returns how far the tongue blocks the voice in a rolled "r", from 0 to 1. `phase` runs from 0 to 1 in each
// interruption.
double tongue_closure(double phase) {
    // The tongue closes quickly and opens slowly.
    const double uneven_phase = std::pow(phase, 0.7);
    return std::pow(0.5 + 0.5 * std::cos(TWO_PI * uneven_phase), 1.5);
}

double fraction(double x) { return x - std::floor(x); }

}  // namespace

Samples animal_voice(const Utterance& utterance, RandomNumbers& random) {
    Samples samples(sample_count(utterance.seconds));
    Overtones overtones(utterance);
    Breath breath(utterance);
    constexpr double DRIFT_HZ = 9, PITCH_TREMOR_HZ = 70, VOLUME_TREMOR_HZ = 40;
    RandomDrift pitch_drift(random, DRIFT_HZ);
    RandomDrift pitch_tremor(random, PITCH_TREMOR_HZ);
    RandomDrift volume_tremor(random, VOLUME_TREMOR_HZ);
    double pitch_phase = 0, trill_phase = 0;  // in periods, 0 to 1
    double interruption = 0;                  // how far the trill silences the voice, 0 to 1

    for (size_t i = 0; i < samples.size(); i++) {
        const double t = time_of(i);
        if (i % UPDATE_INTERVAL == 0) {
            overtones.update(t);
            breath.update(t);
        }

        const double drift = pitch_drift.next(), tremor = pitch_tremor.next();
        const double pitch_change = 1 + utterance.unsteadiness * (drift + 0.5 * tremor);
        const double hz = utterance.pitch(t) * pitch_change * (1 - 0.05 * interruption);
        const double sine = std::sin(TWO_PI * pitch_phase), cosine = std::cos(TWO_PI * pitch_phase);
        pitch_phase = fraction(pitch_phase + hz / SAMPLE_RATE);

        const double tone = overtones.next(sine, cosine);
        const double throat_opening = 0.6 + 0.4 * cosine;  // The throat lets the breath through in puffs.
        const double noise = random.white_noise() * utterance.breath(t) * throat_opening;
        const double voice = tone + breath.next(noise, t);

        trill_phase = fraction(trill_phase + utterance.trill_hz * (1 + 0.1 * pitch_drift.next()) / SAMPLE_RATE);
        const double closure = utterance.trill_hz > 0 ? tongue_closure(trill_phase) : 0;
        interruption = utterance.trill_depth(t) * closure;

        const double volume_change = 1 + 4 * utterance.unsteadiness * volume_tremor.next();
        samples[i] = voice * utterance.volume(t) * (1 - interruption) * volume_change;
    }
    fade_in_and_out(samples, 0.002, 0.006);
    return samples;
}

}  // namespace make
