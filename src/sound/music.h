// The game's music makes itself: short phrases over five notes, with rests between them.
#pragma once
#include <deque>

#include "base/function_ref.h"
#include "base/random.h"
#include "sound/audio.h"

namespace tuft {

Phrase make_phrase(const Random& random);

// Which notes are due when; times are seconds on the engine's clock.
class MusicSchedule {
public:
    // Plans the next phrase once its time has come. Called while music may be heard.
    void plan(double now, const Random& random);
    // Hands out the notes of the next moment, each with the seconds until it is due: frames come too seldom to keep the beat, above all
    // while nothing moves on the screen. Notes that are long past are left out: after a pause of the whole program they would all sound
    // at once.
    void flush(double now, FunctionRef<void(int midi, double volume, double wait)> pluck);

    double next() const { return next_; }  // when the next phrase may begin; below 0 before the first
    size_t waiting() const { return queue_.size(); }

private:
    double next_ = -1;
    std::deque<Phrase::Note> queue_;
};

}  // namespace tuft
