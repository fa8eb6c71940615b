// A level's lullaby: the notes that the music box plays, and the moments at which the Fip has to knead.
//
// Times are in seconds since play began, like Run::play_t. Notes are MIDI numbers: 69 is an A of 440 Hz, and each
// semitone adds 1.
#pragma once
#include <vector>

#include "games/bedtime_biscuits/levels.h"

namespace tuft::bedtime_biscuits {

// The kinds of beats.
enum class BeatKind : uint8_t {
    rest,         // the Fip doesn't have to knead
    knead,        // the Fip has to knead on the beat
    knead_twice,  // the Fip has to knead on the beat, and again half a beat later
    roll_over,    // the human rolls over, so the Fip can't knead
};

struct Beat {
    double at;               // when the beat begins
    double seconds;          // length of the beat
    int bar;                 // index of the bar in the song
    int index_in_bar;        // from 0
    int melody_note;         // 0 if no new note begins
    int bass_note;           // 0 if no new note begins
    BeatKind kind;
    bool is_silent;          // whether the music box leaves out the notes

    double end() const { return at + seconds; }
};

// A moment at which the Fip has to knead. Before it, a ring closes in on the Fip's paws.
struct Cue {
    double at;
    double ring_seconds;       // time that the ring takes to reach the paws
    bool is_off_beat = false;  // whether this is the second knead of a beat

    enum Outcome : uint8_t {
        open,  // the player can still knead for this cue
        missed,
        good,
        perfect,
    } outcome = open;
    double since_outcome = 0;  // seconds since the outcome was decided

    bool was_met() const { return outcome >= good; }
};

struct Song {
    explicit Song(const Level& level);

    std::vector<Beat> beats;
    std::vector<Cue> cues;   // in the order of their times
    double end = 0;          // when the last beat ends
};

}  // namespace tuft::bedtime_biscuits
