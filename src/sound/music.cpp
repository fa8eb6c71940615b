#include "sound/music.h"

namespace tuft {

// ---- Phrases
//
// A phrase has two halves of four beats, with two melody notes to a beat. The second half repeats the melody of the
// first half with another ending, on the root note. There is a bass note every two beats, and one last note at the end.

static constexpr int SCALE[] = {0, 2, 4, 7, 9};    // semitones above the root note; all of these sound good together
static constexpr int ROOTS[] = {65, 67, 67};       // MIDI notes of which one is the root note: F, or more often G
static constexpr int BASS[] = {-12, -15, -7, -5};  // the four bass notes, in semitones from the root note
// Possible intervals between two melody notes, in notes of the scale. Frequent ones are listed twice.
static constexpr int MELODY_STEPS[] = {-2, -1, -1, 0, 1, 1, 2};
static constexpr double MELODY_VOLUME = 0.055, BASS_VOLUME = 0.04, LAST_NOTE_VOLUME = 0.05;
static constexpr double LAST_NOTE_SECONDS = 1.5;
static constexpr double NOTE_PROBABILITY = 0.78;  // probability that a melody note is played and isn't a rest

// Eight notes as indices into the scale. Indices from 5 to 9 are the same notes an octave higher. REST is a pause.
using Melody = std::array<int, 8>;
static constexpr int REST = -1;

static int choose_from(std::span<const int> list, const Random& random) {
    return list[size_t(random() * double(list.size()))];
}

static double random_between(double a, double b, const Random& random) { return a + (b - a) * random(); }

static int midi_note(int scale_index, int root) { return root + 12 * (scale_index / 5) + SCALE[scale_index % 5]; }

static Melody random_melody(const Random& random) {
    Melody melody;
    int scale_index = random() < 0.5 ? 4 : 2;
    for (int& note : melody) {
        scale_index = std::clamp(scale_index + choose_from(MELODY_STEPS, random), 0, 9);
        note = random() < NOTE_PROBABILITY ? scale_index : REST;
    }
    return melody;
}

static void add_melody(Phrase& phrase, const Melody& melody, double start, double beat, int root) {
    for (size_t i = 0; i < melody.size(); i++) {
        if (melody[i] == REST) continue;
        const bool is_accented = i % 4 == 0;
        phrase.notes.push_back({.start = start + double(i) * beat / 2,
                                .midi = midi_note(melody[i], root),
                                .volume = is_accented ? MELODY_VOLUME : MELODY_VOLUME * 0.8});
    }
}

Phrase make_phrase(const Random& random) {
    const int root = choose_from(ROOTS, random);
    const double beats_per_minute = random_between(62, 72, random);
    const double beat = 60 / beats_per_minute;  // seconds
    const Melody first_half = random_melody(random);
    Melody second_half = first_half;
    second_half[6] = choose_from(std::array{1, 2, REST}, random);
    second_half[7] = 0;  // the root note

    Phrase phrase;
    add_melody(phrase, first_half, 0, beat, root);
    add_melody(phrase, second_half, 4 * beat, beat, root);
    for (size_t i = 0; i < std::size(BASS); i++)
        phrase.notes.push_back({.start = double(i) * 2 * beat, .midi = root + BASS[i], .volume = BASS_VOLUME});
    phrase.notes.push_back({.start = 8 * beat, .midi = root, .volume = LAST_NOTE_VOLUME});
    std::ranges::stable_sort(phrase.notes, {}, &Phrase::Note::start);
    phrase.seconds = 8 * beat + LAST_NOTE_SECONDS;
    return phrase;
}

// ---- Schedule

static constexpr double PLAN_AHEAD = 0.4;  // a phrase is composed this many seconds before it starts
static constexpr double PLAY_AHEAD = 0.3;  // a note is passed to the mixer this many seconds before it starts
static constexpr double MAX_DELAY = 1;     // a note that is this many seconds late isn't played

void MusicSchedule::plan(double now, const Random& random) {
    const bool is_first = next_phrase_start_ < 0;
    if (is_first) next_phrase_start_ = now + random_between(2, 5, random);
    if (now + PLAN_AHEAD < next_phrase_start_) return;

    const Phrase phrase = make_phrase(random);
    const double earliest_start = now + 0.1;
    const double start = std::max(earliest_start, next_phrase_start_);
    for (Phrase::Note note : phrase.notes) {
        note.start += start;
        queue_.push_back(note);
    }
    const double pause = random() < 0.4 ? 0 : random_between(8, 16, random);
    next_phrase_start_ = start + phrase.seconds + pause;
}

void MusicSchedule::play_due_notes(double now, FunctionRef<void(int midi, double volume, double delay)> pluck) {
    while (!queue_.empty() && queue_.front().start <= now + PLAY_AHEAD) {
        const Phrase::Note note = queue_.front();
        queue_.pop_front();
        const bool is_overdue = now - note.start >= MAX_DELAY;
        if (!is_overdue) pluck(note.midi, note.volume, std::max(0.0, note.start - now));
    }
}

}  // namespace tuft
