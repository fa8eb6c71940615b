#include "games/hoover/hum.h"

#include <algorithm>
#include <cmath>

#include "sound/audio.h"

namespace tuft::hoover {

static constexpr double BUFFER = 0.12;  // seconds ahead of what is heard

// A motor: air that is drawn in, a buzz and a whine, in Hz.
struct Motor {
    double air, buzz, buzz_below, whine, buzz_part, whine_part;
};
static constexpr Motor MOTORS[] = {{900, 112, 380, 1180, 0.3, 0.025}, {2600, 210, 800, 1660, 0.12, 0.02}};

// How far something gets to its target within a sample.
static double share(double hz) { return 1 - std::exp(-TAU * hz / HumVoice::RATE); }
static double share_of(double seconds) { return 1 - std::exp(-1 / (HumVoice::RATE * seconds)); }

void HumVoice::make(std::span<float> samples, const Hum& wanted) {
    static const double LOUDER = share_of(0.09), HIGHER = share_of(0.12);
    const Motor& is = MOTORS[kind_];
    const double air = share(is.air * now_.pitch), buzz = share(is.buzz_below * now_.pitch);
    for (float& sample : samples) {
        now_.volume += (wanted.volume - now_.volume) * LOUDER;
        now_.pitch += (wanted.pitch - now_.pitch) * HIGHER;
        const double w = 2 * noise_() - 1;
        double sound = 0;
        if (kind_ == hoover) {
            rumble_ = (rumble_ + 0.05 * w) / 1.05;
            air_ += (3.4 * rumble_ - air_) * air;
            sound = air_;
        } else {
            air_ += (0.6 * w - air_) * air;
            hiss_ += (air_ - hiss_) * 0.5 * air;
            sound = 1.4 * (air_ - hiss_);
        }
        motor_turn_ = std::fmod(motor_turn_ + is.buzz * now_.pitch / RATE, 1);
        motor_ += (2 * motor_turn_ - 1 - motor_) * buzz;
        whine_turn_ = std::fmod(whine_turn_ + is.whine * now_.pitch / RATE, 1);
        sound += is.buzz_part * motor_ + is.whine_part * std::sin(TAU * whine_turn_);
        sample = float(std::clamp(sound * now_.volume, -1.0, 1.0));
    }
}

void HumVoice::update(const HooverRun& run, bool quiet) {
    if (run.has_halted()) {
        if (player_) player_->fade({{SILENCE_DB, 0.1}}, true);  // nobody fills the feed any more
        return;
    }
    const Hum wanted = quiet ? Hum{0, now_.pitch} : run.hum();
    Audio* const sound = audio();
    if (!player_) {
        if (!sound || wanted.volume <= 0) return;
        feed_ = std::make_shared<SoundFeed>(RATE, BUFFER);
        player_.emplace(sound->mixer());
        player_->play(feed_, {.bus = sound->mixer().find_bus("Sfx")});
    }
    std::array<float, size_t(RATE * BUFFER) + 1> samples;
    const auto next = std::span(samples).first(std::min(samples.size(), size_t(feed_->free_samples())));
    make(next, wanted);
    feed_->push(next);
}

}  // namespace tuft::hoover
