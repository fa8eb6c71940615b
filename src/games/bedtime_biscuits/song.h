// A level's lullaby: what the music box plays, and when paws are wanted.
#pragma once
#include <vector>

#include "games/bedtime_biscuits/levels.h"

namespace tuft::bedtime_biscuits {

// What a bar says of a beat.
enum class Mark : uint8_t {
    rest,
    knead,
    twice,  // on the beat and half a beat later
    shift,  // the human rolls over
};

// All times are seconds from the beginning of play.
struct Beat {
    double at, seconds;
    int bar, number;    // in its bar, from 0
    int melody, bass;   // notes, 69 being an A of 440 Hz; 0: none
    Mark mark;
    bool hush;          // the music box is silent

    double end() const { return at + seconds; }
};

// A moment that wants a knead.
struct Cue {
    double at;
    double lead;        // seconds before it in which its ring closes in: two beats
    bool half = false;  // the second within a beat

    enum Judged : uint8_t { open, missed, good, perfect } judged = open;
    double since = 0;   // seconds since it was judged

    bool kneaded() const { return judged >= good; }
};

struct Song {
    explicit Song(const Level& level);

    std::vector<Beat> beats;
    std::vector<Cue> cues;
    double end = 0;
};

}  // namespace tuft::bedtime_biscuits
