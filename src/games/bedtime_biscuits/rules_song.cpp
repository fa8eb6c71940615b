#include <algorithm>

#include "games/bedtime_biscuits/song.h"

namespace tuft::bedtime_biscuits {

static constexpr double SILENCE = 1;  // seconds before the first note
static constexpr double LEAD = 2;     // beats

struct Bar {
    int melody[4], bass;
};
static constexpr Bar TUNE[] = {
    {{69, 72, 69, 65}, 41}, {{67, 69, 67, 0}, 48}, {{69, 72, 74, 72}, 46}, {{69, 67, 65, 0}, 41},
    {{74, 72, 69, 72}, 50}, {{72, 69, 67, 0}, 46}, {{65, 69, 67, 64}, 48}, {{65, 0, 0, 0}, 41},
};
static constexpr Bar WALTZ[] = {
    {{72, 69, 65}, 41}, {{67, 69, 70}, 48}, {{72, 0, 69}, 41}, {{67, 0, 0}, 48},
    {{69, 65, 62}, 50}, {{64, 65, 67}, 48}, {{69, 67, 64}, 48}, {{65, 0, 0}, 41},
};

static bool has(const StaticVector<int>& bars, int bar) {
    return std::find(bars.begin(), bars.end(), bar) != bars.end();
}

static Mark mark_of(const Level& level, int bar, int number) {
    if (has(level.shift, bar)) return Mark::shift;
    if (bar == 0) return Mark::rest;  // it counts in
    const std::string_view cues = level.bar_cues[size_t(bar - 1) % level.bar_cues.size()];
    const char letter = cues[size_t(number)];
    return letter == 'x' ? Mark::knead : letter == 'd' ? Mark::twice : Mark::rest;
}

Song::Song(const Level& level) : end(SILENCE) {
    const auto& tune = level.meter == 3 ? WALTZ : TUNE;
    for (int bar = 0; bar < level.bars; bar++) {
        const int slow_bar = bar - (level.bars - level.slowing) + 1;  // from 1
        const double pace = slow_bar > 0 && level.slowing > 0 ? 1 - 0.25 * slow_bar / level.slowing : 1;
        const double seconds = 60 / (level.bpm * pace);
        const Bar& notes = tune[size_t(bar) % std::size(tune)];
        for (int i = 0; i < level.meter; i++, end += seconds) {
            const Mark mark = mark_of(level, bar, i);
            beats.push_back({end, seconds, bar, i, notes.melody[i], i == 0 ? notes.bass : 0, mark, has(level.hush, bar)});
            if (mark == Mark::knead || mark == Mark::twice) cues.push_back({.at = end, .lead = LEAD * seconds});
            if (mark == Mark::twice) cues.push_back({.at = end + seconds / 2, .lead = LEAD * seconds, .half = true});
        }
    }
}

}  // namespace tuft::bedtime_biscuits
