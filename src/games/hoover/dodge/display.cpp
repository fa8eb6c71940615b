#include "games/hoover/dodge/picture.h"

namespace tuft::hoover {

// Draws a bar that shows how much of the floor has been hoovered, with a small hoover at its end.
static void progress_bar(Ctx& c, const DodgeRun& run, double w) {
    const double duration = run.route.end_time() - Route::START_TIME;
    const double progress = std::clamp((run.play_t - Route::START_TIME) / duration, 0.0, 1.0);
    const double filled_w = std::max(10.0, progress * w);
    fill_box(c, mix(PALETTE.lilac, PALETTE.cream, 0.35), {0, -5, w, 10}, 5);
    fill_box(c, PALETTE.lilac_deep, {0, -5, filled_w, 10}, 5);
    fill_disc(c, PALETTE.plum, {w + 8, 0}, 3);
    draw_hoover_head(c, {filled_w, 5}, 1, 0.42, run.is_hoovering(), run.t);
}

void draw_dodge_panel(Ctx& c, const DodgeRun& run) {
    const auto progress = [&](Ctx& c, double w) { progress_bar(c, run, w); };
    draw_panel(c, run, {.kept = run.saved_count(), .total = int(run.toys.size()), .lost = run.lost_count(),
                        .draw_rest = progress});
}

void draw_tapping_hand(Ctx& c, const DodgeRun& run) {
    if (const auto at = run.hinted_tap()) draw_finger_taps(c, *at + Vec2{0, 20}, run.t);
}

}  // namespace tuft::hoover
