// The display: how cosy the human is, the biscuits earned, the current bar of the song, and the banner at the end.
#include <algorithm>

#include "base/numbers.h"
#include "games/bedtime_biscuits/picture.h"
#include "games/common/cards.h"
#include "games/common/sleep_bar.h"

namespace tuft::bedtime_biscuits {

// Returns how full the cosy bar is, 0 to 100. When the human falls asleep early, the rest fills up quickly.
static double shown_cosy(const LullabyRun& run) {
    return run.is_bedtime() ? lerp(run.cosy_before_end, 100, smoothstep(run.since_end / 0.9)) : run.cosy;
}

static void biscuit_card(Ctx& c, int biscuits) {
    draw_cached(c, hash_of("lullaby biscuits", biscuits), [&] {
        draw_card(c, {314, 12, 80, 38}, 16);
        draw_biscuit(c, {334, 31}, 10);
        c.fillStyle = INK;
        c.font = "700 17px Fredoka, sans-serif";
        c.fillText(number_text(biscuits), 350, 37);
    });
}

void draw_display(Ctx& c, const LullabyRun& run) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    // If the host shows the quit button, there is none on the left, so the display moves to the middle.
    const double offset_x = run.options.hosted ? -26 : 0;
    c.translate(offset_x, run.fit.hud_top);
    draw_cosy_bar(c, {.human = run.options.human_look,
                      .cosy = shown_cosy(run),
                      .song_left = 1 - run.play_t / run.song.end,
                      .t = run.t});
    biscuit_card(c, int(run.biscuits_earned()));
}

// ---- the bar of the song ----

// Draws a wave, which means that the human rolls over.
static void mark_where_human_rolls_over(Ctx& c, Vec2 at, bool is_current, double glow) {
    c.strokeStyle = is_current ? PALETTE.plum : PALETTE.lilac_deep;
    c.lineWidth = 2.6;
    c.beginPath();
    c.moveTo(at.x - 8, at.y);
    c.quadraticCurveTo(at.x - 4, at.y - 7 - 2 * glow, at.x, at.y);
    c.quadraticCurveTo(at.x + 4, at.y + 7 + 2 * glow, at.x + 8, at.y);
    c.stroke();
}

void draw_beat_mark(Ctx& c, Vec2 at, BeatKind kind, bool is_current, double glow) {
    const double r = 6 + 3 * glow;
    const Colour knead_colour = is_current ? PALETTE.butter_deep : PALETTE.rose_deep;
    const Colour rest_colour = is_current ? PALETTE.butter_deep : Colour("#C9B7CC");
    switch (kind) {
        case BeatKind::roll_over: return mark_where_human_rolls_over(c, at, is_current, glow);
        case BeatKind::rest: return ring(c, rest_colour, 2, at, r - 1);
        case BeatKind::knead: return fill_disc(c, knead_colour, at, r);
        case BeatKind::knead_twice:
            fill_disc(c, knead_colour, at + Vec2{MARK_SPACING / 2, 0}, 0.6 * r);
            return fill_disc(c, knead_colour, at, r);
    }
}

void draw_bar(Ctx& c, const LullabyRun& run) {
    constexpr double MARGIN = 29, Y = 566;
    if (!run.current_beat()) return;
    const Beat& current = *run.current_beat();
    const int beats_per_bar = run.level.beats_per_bar;
    const double beat_progress = (run.play_t - current.at) / current.seconds;
    // The next bar appears half a beat early, so that the player can see its first beat in time.
    const bool shows_next_bar = current.index_in_bar == beats_per_bar - 1 && beat_progress > 0.5;
    const int bar = std::min(current.bar + shows_next_bar, run.level.bar_count - 1);

    const auto kept = c.scoped_save();
    const double first_x = 200 - MARK_SPACING * (beats_per_bar - 1) / 2;
    draw_cached(c, hash_of("lullaby bar", beats_per_bar), [&] {
        draw_card(c, {first_x - MARGIN, Y - 16, MARK_SPACING * (beats_per_bar - 1) + 2 * MARGIN, 32}, 16);
    });
    for (int i = 0; i < beats_per_bar; i++) {
        const Beat& beat = run.song.beats[size_t(bar * beats_per_bar + i)];
        const bool is_current = &beat == &current;
        const double glow = is_current ? std::clamp(1 - beat_progress, 0.0, 1.0) : 0;
        draw_beat_mark(c, {first_x + MARK_SPACING * i, Y}, beat.kind, is_current, glow);
    }
}

// ---- the end ----

void draw_end(Ctx& c, const LullabyRun& run) {
    static constexpr std::string_view TITLES[] = {"", "Sweet dreams", "Snug as a bug", "Purr-fect night"};  // by stars
    if (!run.is_bedtime()) return;
    draw_end_banner(c, run, {.title = TITLES[run.ending->stars], .h = 90, .min_top = 452, .fill = PALETTE.lilac});
}

}  // namespace tuft::bedtime_biscuits
