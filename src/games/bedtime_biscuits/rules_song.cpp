// The two tunes of the music box, and how a level's song is made from them.
#include <algorithm>

#include "games/bedtime_biscuits/song.h"

namespace tuft::bedtime_biscuits {

static constexpr double SECONDS_BEFORE_SONG = 1;
static constexpr double RING_BEATS = 2;       // time that a cue's ring takes to reach the paws, in beats
static constexpr double MAX_SLOWDOWN = 0.25;  // share of the normal speed by which the last bar is slower

// The notes of a bar, as MIDI numbers.
struct BarNotes {
    int melody[4];  // a note for each beat; 0 if no new note begins
    int bass;       // a note that begins with the bar
};
static constexpr BarNotes FOUR_BEAT_TUNE[] = {
    {{69, 72, 69, 65}, 41}, {{67, 69, 67, 0}, 48}, {{69, 72, 74, 72}, 46}, {{69, 67, 65, 0}, 41},
    {{74, 72, 69, 72}, 50}, {{72, 69, 67, 0}, 46}, {{65, 69, 67, 64}, 48}, {{65, 0, 0, 0}, 41},
};
static constexpr BarNotes WALTZ[] = {
    {{72, 69, 65}, 41}, {{67, 69, 70}, 48}, {{72, 0, 69}, 41}, {{67, 0, 0}, 48},
    {{69, 65, 62}, 50}, {{64, 65, 67}, 48}, {{69, 67, 64}, 48}, {{65, 0, 0}, 41},
};

static bool contains(const StaticVector<int>& bars, int bar) {
    return std::find(bars.begin(), bars.end(), bar) != bars.end();
}

static BeatKind beat_kind(const Level& level, int bar, int index_in_bar) {
    if (contains(level.roll_over_bars, bar)) return BeatKind::roll_over;
    if (bar == 0) return BeatKind::rest;
    const std::string_view rhythm = level.rhythms[size_t(bar - 1) % level.rhythms.size()];
    switch (rhythm[size_t(index_in_bar)]) {
        case 'x': return BeatKind::knead;
        case 'd': return BeatKind::knead_twice;
        default: return BeatKind::rest;
    }
}

// Returns the speed of a bar: 1 is the level's normal speed. In the last bars of some levels, it decreases bar by bar.
static double bar_speed(const Level& level, int bar) {
    const int first_slow_bar = level.bar_count - level.slowing_bars;
    if (bar < first_slow_bar) return 1;
    const int slow_bar_number = bar - first_slow_bar + 1;  // from 1
    return 1 - MAX_SLOWDOWN * slow_bar_number / level.slowing_bars;
}

Song::Song(const Level& level) : end(SECONDS_BEFORE_SONG) {
    const auto& tune = level.beats_per_bar == 3 ? WALTZ : FOUR_BEAT_TUNE;
    for (int bar = 0; bar < level.bar_count; bar++) {
        const double seconds = 60 / (level.beats_per_minute * bar_speed(level, bar));
        const double ring_seconds = RING_BEATS * seconds;
        const BarNotes& notes = tune[size_t(bar) % std::size(tune)];
        for (int i = 0; i < level.beats_per_bar; i++) {
            const BeatKind kind = beat_kind(level, bar, i);
            beats.push_back({
                .at = end,
                .seconds = seconds,
                .bar = bar,
                .index_in_bar = i,
                .melody_note = notes.melody[i],
                .bass_note = i == 0 ? notes.bass : 0,
                .kind = kind,
                .is_silent = contains(level.silent_bars, bar),
            });
            if (kind == BeatKind::knead || kind == BeatKind::knead_twice) {
                cues.push_back({.at = end, .ring_seconds = ring_seconds});
            }
            if (kind == BeatKind::knead_twice) {
                cues.push_back({.at = end + seconds / 2, .ring_seconds = ring_seconds, .is_off_beat = true});
            }
            end += seconds;
        }
    }
}

}  // namespace tuft::bedtime_biscuits
