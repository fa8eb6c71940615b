#include "voice.h"

namespace make {

// How much the mouth lets through at a frequency.
static double colour(const Song& song, double hz, double t) {
    double sum = 0.012;
    for (const Formant& f : song.mouth) {
        const double off = (hz - f.hz(t)) / f.width;
        sum += f.level(t) / (1 + off * off);
    }
    return sum;
}

Samples sing(const Song& song, Dice& dice) {
    constexpr size_t STEP = 64;  // the mouth moves this often
    constexpr int MOST = 48;     // overtones
    Samples samples(count(song.seconds));
    std::vector<double> level(MOST + 1), change(MOST + 1);
    std::vector<Filter> air(song.mouth.size());
    Wander pitch_drift(dice, 9), pitch_shake(dice, 70), loud_shake(dice, 40);
    double phase = 0, roll = 0, held = 0;

    for (size_t i = 0; i < samples.size(); i++) {
        const double t = double(i) / RATE;
        const double shake = 1 + song.shaky * (pitch_drift() + 0.5 * pitch_shake());
        const double hz = song.pitch(t) * shake * (1 - 0.05 * held);
        if (i % STEP == 0) {
            const double then = t + STEP / RATE, dull = song.dull(then) / 6.02;
            for (int k = 1; k <= MOST; k++) {
                const double over = k * song.pitch(then);
                const double aim = over < 14000 ? colour(song, over, then) * std::pow(k, -dull) : 0;
                if (i == 0) level[size_t(k)] = aim;
                change[size_t(k)] = (aim - level[size_t(k)]) / STEP;
            }
            for (size_t f = 0; f < air.size(); f++) air[f].tune(song.mouth[f].hz(t), std::max(song.mouth[f].hz(t) / song.mouth[f].width, 0.5));
        }

        // Overtones by turning one sine and cosine on: sin(kx) from sin((k-1)x).
        const double s = std::sin(TURN * phase), c = std::cos(TURN * phase);
        double sk = s, ck = c, tone = 0;
        for (size_t k = 1; k <= MOST; k++) {
            level[k] += change[k];
            tone += level[k] * sk;
            const double next = sk * c + ck * s;
            ck = ck * c - sk * s;
            sk = next;
        }
        phase += hz / RATE;
        phase -= std::floor(phase);

        double breath = 0;
        const double air_now = dice.white() * song.breath(t) * (0.6 + 0.4 * c);  // the throat lets it through in puffs
        for (size_t f = 0; f < air.size(); f++) breath += air[f].take_band(air_now) * song.mouth[f].level(t) * 6;

        // A rolled r shuts off quickly and opens slowly.
        roll += song.trill_hz * (1 + 0.1 * pitch_drift()) / RATE;
        roll -= std::floor(roll);
        const double shut = song.trill_hz > 0 ? std::pow(0.5 + 0.5 * std::cos(TURN * std::pow(roll, 0.7)), 1.5) : 0;
        held = song.trill(t) * shut;
        samples[i] = (tone + breath) * song.loud(t) * (1 - held) * (1 + 4 * song.shaky * loud_shake());
    }
    soften_ends(samples, 0.002, 0.006);
    return samples;
}

}  // namespace make
