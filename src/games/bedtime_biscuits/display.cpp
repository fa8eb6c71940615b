#include <algorithm>

#include "base/numbers.h"
#include "games/bedtime_biscuits/picture.h"
#include "games/common/cards.h"
#include "games/common/sleep_bar.h"

namespace tuft::bedtime_biscuits {

void paint_display(Ctx& c, const LullabyRun& run) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    c.translate(run.options.hosted ? -26 : 0, run.fit.hud_top);  // bar and biscuits stand in the middle where no quit button needs room
    const double cosy = run.sleeps() ? lerp(run.cosy_by_then, 100, smoothstep(run.end_t / 0.9)) : run.cosy;
    draw_cosy_bar(
        c, {.human = run.options.human_look, .cosy = cosy, .song_left = 1 - run.play_t / run.song.end, .t = run.t});
    const int earned = int(run.biscuits_earned());
    draw_cached(c, hash_of("lullaby biscuits", earned), [&] {
        draw_card(c, {314, 12, 80, 38}, 16);
        draw_biscuit(c, {334, 31}, 10);
        c.fillStyle = INK;
        c.font = "700 17px Fredoka, sans-serif";
        c.fillText(number_text(earned), 350, 37);
    });
}

void paint_mark(Ctx& c, Vec2 at, Mark mark, bool sounds, double lit) {
    const double r = 6 + 3 * lit;
    const Colour knead = sounds ? PALETTE.butter_deep : PALETTE.rose_deep, rest = sounds ? PALETTE.butter_deep : Colour("#C9B7CC");
    switch (mark) {
        case Mark::shift:
            c.strokeStyle = sounds ? PALETTE.plum : PALETTE.lilac_deep;
            c.lineWidth = 2.6;
            c.beginPath();
            c.moveTo(at.x - 8, at.y);
            c.quadraticCurveTo(at.x - 4, at.y - 7 - 2 * lit, at.x, at.y);
            c.quadraticCurveTo(at.x + 4, at.y + 7 + 2 * lit, at.x + 8, at.y);
            c.stroke();
            break;
        case Mark::rest:
            ring(c, rest, 2, at, r - 1);
            break;
        case Mark::twice: fill_disc(c, knead, at + Vec2{MARKS_APART / 2, 0}, 0.6 * r); [[fallthrough]];
        case Mark::knead: fill_disc(c, knead, at, r);
    }
}

void paint_bar(Ctx& c, const LullabyRun& run) {
    if (!run.beat()) return;
    constexpr double EDGE = 29, Y = 566;
    const auto& beats = run.song.beats;
    const Beat& now = *run.beat();
    const double since = (run.play_t - now.at) / now.seconds;
    // Before its last beat is over, the next bar shows.
    const int meter = run.level.meter, bar = std::min(now.bar + (now.number == meter - 1 && since > 0.5), run.level.bars - 1);
    const double first = 200 - MARKS_APART * (meter - 1) / 2;
    const auto kept = c.scoped_save();
    draw_cached(c, hash_of("lullaby bar", meter), [&] { draw_card(c, {first - EDGE, Y - 16, MARKS_APART * (meter - 1) + 2 * EDGE, 32}, 16); });
    for (int i = 0; i < meter; i++) {
        const Beat& beat = beats[size_t(bar * meter + i)];
        const bool sounds = &beat == &now;
        paint_mark(c, {first + MARKS_APART * i, Y}, beat.mark, sounds, sounds ? std::clamp(1 - since, 0.0, 1.0) : 0);
    }
}

void paint_end(Ctx& c, const LullabyRun& run) {
    static constexpr std::string_view TITLES[] = {"", "Sweet dreams", "Snug as a bug", "Purr-fect night"};
    if (run.sleeps()) draw_end_banner(c, run, {.title = TITLES[run.ending->stars], .h = 90, .min_top = 452, .fill = PALETTE.lilac});
}

}  // namespace tuft::bedtime_biscuits
