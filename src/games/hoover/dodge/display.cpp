#include "games/hoover/dodge/picture.h"

namespace tuft::hoover {

static constexpr double TO_FETCH = 2;  // seconds before the machine comes by in which a newcomer still gets a toy

// How much of the floor is done.
static void paint_progress(Ctx& c, const DodgeRun& run, double w) {
    const double done = std::clamp((run.play_t - Route::START) / (run.route.end() - Route::START), 0.0, 1.0), filled = std::max(10.0, done * w);
    fill_box(c, mix(STYLE_D.lilac, STYLE_D.cream, 0.35), {0, -5, w, 10}, 5);
    fill_box(c, STYLE_D.lilacDeep, {0, -5, filled, 10}, 5);
    fill_disc(c, STYLE_D.plum, {w + 8, 0}, 3);
    paint_hoover_head(c, {filled, 5}, 1, 0.42, run.runs(), run.t);
}

void paint_dodge_display(Ctx& c, const DodgeRun& run) {
    paint_panel(c, run, {.kept = run.kept(), .of = int(run.quarries.size()), .lost = run.lost(), .rest = [&](Ctx& c, double w) { paint_progress(c, run, w); }});
}

// A hand leads through the first toy: down to it, and back up. It never sends anybody before the machine.
void paint_dodge_hint(Ctx& c, const DodgeRun& run) {
    using Hint = DodgeRun::Hint;
    if (run.hint == Hint::none || !run.undecided() || run.fip.leap || run.fip.refuses()) return;
    std::optional<Vec2> at;
    if (run.fip.mouth) {
        at = place_of(Seat::sofa).at - Vec2{0, 8};
    } else if (run.fip.seat) {
        const auto first = std::ranges::find_if(run.quarries, [&](const Quarry& q) { return q.lies() && q.reached > run.play_t + TO_FETCH; });
        if (first != run.quarries.end()) at = first->at;
    }
    if (at) tapping_finger(c, *at + Vec2{0, 20}, run.t);
}

}  // namespace tuft::hoover
