// How the machine sounds for as long as it runs: made sample by sample, so that it can swell, strain and run down.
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

    // Once a frame: glides to what the run wants. It begins to play when it is first to be heard, and ends with the run.
    void update(const HooverRun& run, bool quiet);
    bool made() const { return player_.has_value(); }  // it has begun

    // The next samples, on the way to this volume and pitch.
    static constexpr int RATE = 22050;
    void make(std::span<float> samples, const Hum& wanted);

private:
    Kind kind_;
    FeedPtr feed_;
    std::optional<SoundPlayer> player_;
    Mulberry32 noise_{1};
    Hum now_{0, 1};
    double rumble_ = 0, air_ = 0, hiss_ = 0, motor_ = 0;      // what the filters hold
    double motor_turn_ = 0, whine_turn_ = 0;                  // 0 to 1
};

}  // namespace tuft::hoover
