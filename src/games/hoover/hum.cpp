#include "games/hoover/hum.h"

#include <algorithm>
#include <cmath>

#include "sound/audio.h"

namespace tuft::hoover {

static constexpr double BUFFER_SECONDS = 0.12;  // length of the sound that is computed in advance

// A motor sounds like rushing air, which is filtered noise, with a buzz and a soft whine. Frequencies are in Hz.
struct Motor {
    double air_cutoff;
    double buzz, buzz_cutoff;
    double whine;
    double buzz_volume, whine_volume;
};
static constexpr Motor MOTORS[] = {
    // in the order of HumVoice::Kind
    {.air_cutoff = 900, .buzz = 112, .buzz_cutoff = 380, .whine = 1180, .buzz_volume = 0.3, .whine_volume = 0.025},
    {.air_cutoff = 2600, .buzz = 210, .buzz_cutoff = 800, .whine = 1660, .buzz_volume = 0.12, .whine_volume = 0.02},
};

// Returns the factor `k` of a simple low-pass filter, which computes `output += (input - output) * k` for each sample.
static double low_pass_factor(double cutoff_hz) { return 1 - std::exp(-TAU * cutoff_hz / HumVoice::RATE); }
// Like low_pass_factor(), but for a time constant: the seconds in which the output covers 63 % of the way to the input.
static double smoothing_factor(double seconds) { return 1 - std::exp(-1 / (HumVoice::RATE * seconds)); }

void HumVoice::synthesise(std::span<float> samples, const Hum& target) {
    static const double VOLUME_FACTOR = smoothing_factor(0.09), PITCH_FACTOR = smoothing_factor(0.12);
    const Motor& motor = MOTORS[kind_];
    const double air_factor = low_pass_factor(motor.air_cutoff * now_.pitch);
    const double buzz_factor = low_pass_factor(motor.buzz_cutoff * now_.pitch);
    for (float& sample : samples) {
        now_.volume += (target.volume - now_.volume) * VOLUME_FACTOR;
        now_.pitch += (target.pitch - now_.pitch) * PITCH_FACTOR;

        // air: a deep rumble for the hoover, a hiss without low frequencies for the robot
        const double white_noise = 2 * noise_() - 1;
        double sound = 0;
        if (kind_ == hoover) {
            rumble_ = (rumble_ + 0.05 * white_noise) / 1.05;
            air_ += (3.4 * rumble_ - air_) * air_factor;
            sound = air_;
        } else {
            air_ += (0.6 * white_noise - air_) * air_factor;
            hiss_ += (air_ - hiss_) * 0.5 * air_factor;
            sound = 1.4 * (air_ - hiss_);
        }

        // a filtered sawtooth wave, and a sine wave
        buzz_phase_ = std::fmod(buzz_phase_ + motor.buzz * now_.pitch / RATE, 1);
        buzz_ += (2 * buzz_phase_ - 1 - buzz_) * buzz_factor;
        whine_phase_ = std::fmod(whine_phase_ + motor.whine * now_.pitch / RATE, 1);
        sound += motor.buzz_volume * buzz_ + motor.whine_volume * std::sin(TAU * whine_phase_);
        sample = float(std::clamp(sound * now_.volume, -1.0, 1.0));
    }
}

void HumVoice::update(const HooverRun& run, bool quiet) {
    if (run.has_stopped_for_good()) {
        // No more samples are computed from now on, so fade out those that are still in the feed.
        if (player_) player_->fade({{SILENCE_DB, 0.1}}, true);
        return;
    }
    const Hum target = quiet ? Hum{0, now_.pitch} : run.hum();
    if (!player_) {
        Audio* const sound = audio();
        if (!sound || target.volume <= 0) return;
        feed_ = std::make_shared<SoundFeed>(RATE, BUFFER_SECONDS);
        player_.emplace(sound->mixer());
        player_->play(feed_, {.bus = sound->mixer().find_bus("Sfx")});
    }
    std::array<float, size_t(RATE * BUFFER_SECONDS) + 1> buffer;
    const auto samples = std::span(buffer).first(std::min(buffer.size(), size_t(feed_->free_samples())));
    synthesise(samples, target);
    feed_->push(samples);
}

}  // namespace tuft::hoover
