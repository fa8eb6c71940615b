// Composes the game's music: short random phrases on a scale of five notes, with pauses between them.
#pragma once
#include <deque>

#include "base/function_ref.h"
#include "base/random.h"
#include "sound/audio.h"

namespace tuft {

Phrase make_phrase(const Random& random);

// Decides when phrases start, and plays their notes on time. All times are in seconds, on the sound engine's clock.
class MusicSchedule {
public:
    // Adds a phrase if it is time for the next one. Call it repeatedly while music can be heard.
    void plan(double now, const Random& random);

    // Calls `pluck` for each note that starts soon. `delay` is the number of seconds until the note starts. Notes are
    // passed on early, because frames are too far apart to start each note exactly on time, especially while nothing
    // moves on the screen. Notes that are more than a second late aren't played. After the program was suspended, they
    // would all play at once.
    void play_due_notes(double now, FunctionRef<void(int midi, double volume, double delay)> pluck);

    // Returns the earliest time at which the next phrase starts, or a negative number before the first call of `plan`.
    double next_phrase_start() const { return next_phrase_start_; }
    size_t queued_notes() const { return queue_.size(); }

private:
    double next_phrase_start_ = -1;
    std::deque<Phrase::Note> queue_;  // notes that haven't been played yet; `start` is a time on the engine's clock
};

}  // namespace tuft
