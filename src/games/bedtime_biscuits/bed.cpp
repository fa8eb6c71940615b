#include <algorithm>

#include "art/bedroom.h"
#include "figures/human_in_bed.h"
#include "games/bedtime_biscuits/picture.h"

namespace tuft::bedtime_biscuits {

void paint_human(Ctx& c, const LullabyRun& run) {
    const Human& human = run.human;
    const double t = run.t, roll = human.roll;
    const bool asleep = human.asleep();
    HumanInBed head = {.look = run.options.human_look, .lids_closed = human.shut(), .blush = run.cosy / 100};
    head.blink = human.blink.shut() || human.heave() > 0.3;
    head.yawn = std::sin(PI * human.yawn / Human::YAWN);
    head.snore_mouth = asleep ? 0.4 + 0.3 * std::sin(1.6 * t) : 0;
    head.tilt = (asleep ? 0.04 * std::sin(0.7 * t) : 0.025 * std::sin(1.1 * t)) + 1.8 * roll;
    draw_human_in_bed(c, head, BED_HEAD + Vec2{40 * roll, 6 * std::abs(roll) - 9});
    duvet(c, {.breath = 0.5 + 0.5 * std::sin((run.sleeps() ? 1.6 : 2.2) * t), .roll = roll, .heave = human.heave(), .lamp_is_on = run.dark() < 0.5});
}

void paint_dents(Ctx& c, const LullabyRun& run) {
    if (run.sleeps() && run.end_t > 0.75) return;
    const auto tint = [](double alpha) { return Colour("#465C96").with_alpha(float(alpha)); };
    const auto kept = c.scoped_save();
    c.translate(0, -run.lifted());
    fill_oval(c, tint(0.16), KNEADS + Vec2{0, 2}, 50, 13);
    const double pressed = std::max(0.0, 1 - run.fip.pressed / 0.25);
    for (const int paw : {0, 1}) {
        const double press = paw == run.fip.paw ? pressed : 0;
        const Vec2 at = KNEADS + Vec2{paw ? 13.0 : -13.0, 3};
        fill_oval(c, tint(0.1 + 0.16 * press), at, 11 + 5 * press, 4 + 2 * press);
        if (press < 0.2) continue;
        for (const int side : {-1, 1}) {  // folds run outward
            const auto fold = [&](double x, double grows, double y) { return at + Vec2{side * (x + grows * press), y}; };
            line(c, tint(0.3 * press), 1.6, {fold(13, 5, 0), fold(17, 8, -2), fold(21, 10, 1)});
        }
    }
}

void paint_darkness(Ctx& c, const LullabyRun& run) {
    const double dark = run.dark();
    if (dark <= 0) return;
    fill_view(c, run.fit.view, Colour("#221C48").with_alpha(float(0.34 * dark)));
    additive_glow(c, {68, 140}, 150, 130, "#C8D6FF", 0.16 * dark);
}

}  // namespace tuft::bedtime_biscuits
