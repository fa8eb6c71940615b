#include "sound/music.h"

namespace tuft {

static constexpr int SCALE[] = {0, 2, 4, 7, 9};  // semitones above the root: no two of them clash
static constexpr int ROOTS[] = {65, 67, 67};     // F, and more often G
static constexpr int STEPS[] = {-2, -1, -1, 0, 1, 1, 2};
static constexpr int BASS[] = {-12, -15, -7, -5};  // under each second beat
static constexpr int REST = -1;
static constexpr double AHEAD = 0.3, TOO_LATE = 1;  // seconds

static int pick(std::span<const int> list, const Random& random) { return list[size_t(random() * double(list.size()))]; }

static double between(double a, double b, const Random& random) { return a + (b - a) * random(); }

static int pitch(int degree, int root) { return root + 12 * (degree / 5) + SCALE[degree % 5]; }

Phrase make_phrase(const Random& random) {
    Phrase phrase;
    const int root = pick(ROOTS, random);
    const double beat = 60 / between(62, 72, random);

    std::array<int, 8> motif;
    int degree = random() < 0.5 ? 4 : 2;
    for (int& step : motif) {
        degree = std::clamp(degree + pick(STEPS, random), 0, 9);
        step = random() < 0.78 ? degree : REST;
    }
    std::array<int, 8> answer = motif;  // says it again, and comes home
    answer[6] = pick(std::array{1, 2, REST}, random);
    answer[7] = 0;

    const auto add = [&](const std::array<int, 8>& melody, double from) {
        for (size_t i = 0; i < melody.size(); i++)
            if (melody[i] != REST) phrase.notes.push_back({from + double(i) * beat / 2, pitch(melody[i], root), i % 4 == 0 ? 0.055 : 0.055 * 0.8});
    };
    add(motif, 0);
    add(answer, 4 * beat);
    for (size_t i = 0; i < 4; i++) phrase.notes.push_back({double(i) * 2 * beat, root + BASS[i], 0.04});
    phrase.notes.push_back({8 * beat, root, 0.05});
    std::stable_sort(phrase.notes.begin(), phrase.notes.end(), [](const auto& a, const auto& b) { return a.start < b.start; });
    phrase.seconds = 8 * beat + 1.5;
    return phrase;
}

void MusicSchedule::plan(double now, const Random& random) {
    if (next_ < 0) next_ = now + between(2, 5, random);
    if (now + 0.4 < next_) return;
    const Phrase phrase = make_phrase(random);
    const double start = std::max(now + 0.1, next_);
    for (Phrase::Note note : phrase.notes) {
        note.start += start;
        queue_.push_back(note);
    }
    next_ = start + phrase.seconds + (random() < 0.4 ? 0 : between(8, 16, random));
}

void MusicSchedule::flush(double now, FunctionRef<void(int, double, double)> pluck) {
    while (!queue_.empty() && queue_.front().start <= now + AHEAD) {
        const Phrase::Note note = queue_.front();
        queue_.pop_front();
        if (now - note.start < TOO_LATE) pluck(note.midi, note.volume, std::max(0.0, note.start - now));
    }
}

}  // namespace tuft
