// The sound of the hoover or the robot while it runs. It is synthesised sample by sample, so that it can change
// smoothly in volume and pitch.
//
//     void update_looped_sounds(bool quiet) override { hum_.update(run, quiet); }
#pragma once
#include <optional>

#include "base/random.h"
#include "games/hoover/rules.h"
#include "platform/audio_mixer.h"

namespace tuft::hoover {

class HumVoice {
public:
    enum Kind : uint8_t { hoover, robot };
    explicit HumVoice(Kind kind) : kind_(kind) {}

    // Provides the sound for the next moment. Call this in every frame. Playback begins when the hum is first audible,
    // and ends when the run has ended. If `quiet`, the hum fades to silence.
    void update(const HooverRun& run, bool quiet);
    bool has_begun() const { return player_.has_value(); }

    // Computes the next samples. Volume and pitch approach those of `target` within about a tenth of a second.
    static constexpr int RATE = 22050;  // samples a second
    void synthesise(std::span<float> samples, const Hum& target);

private:
    Kind kind_;
    FeedPtr feed_;
    std::optional<SoundPlayer> player_;         // empty until playback begins
    Mulberry32 noise_{1};
    Hum now_{0, 1};                             // present volume and pitch
    double rumble_ = 0, air_ = 0, hiss_ = 0;    // last outputs of the filters for the noise
    double buzz_ = 0;                           // last output of the filter for the buzz
    double buzz_phase_ = 0, whine_phase_ = 0;   // share of the current oscillation that is over, 0 to 1
};

}  // namespace tuft::hoover
