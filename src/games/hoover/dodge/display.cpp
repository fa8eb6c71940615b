#include "games/hoover/dodge/picture.h"

namespace tuft::hoover {

// How much of the floor is done.
static void paint_progress(Ctx& c, const DodgeRun& run, double w) {
    const double done = std::clamp((run.play_t - Route::START) / (run.route.end() - Route::START), 0.0, 1.0), filled = std::max(10.0, done * w);
    fill_box(c, mix(PALETTE.lilac, PALETTE.cream, 0.35), {0, -5, w, 10}, 5);
    fill_box(c, PALETTE.lilac_deep, {0, -5, filled, 10}, 5);
    fill_disc(c, PALETTE.plum, {w + 8, 0}, 3);
    paint_hoover_head(c, {filled, 5}, 1, 0.42, run.runs(), run.t);
}

void paint_dodge_display(Ctx& c, const DodgeRun& run) {
    paint_panel(c, run, {.kept = run.kept(), .of = int(run.quarries.size()), .lost = run.gone(), .rest = [&](Ctx& c, double w) { paint_progress(c, run, w); }});
}

void paint_dodge_hint(Ctx& c, const DodgeRun& run) {
    if (const auto at = run.hinted()) draw_finger_taps(c, *at + Vec2{0, 20}, run.t);
}

}  // namespace tuft::hoover
