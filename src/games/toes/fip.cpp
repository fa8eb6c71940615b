#include "figures/fip.h"

#include <algorithm>

#include "art/props.h"
#include "games/toes/picture.h"

namespace tuft::toes {

static double squash_of(const Fip& fip) {
    if (fip.hop < 0) return 0.4;
    if (fip.hop < 1) return fip.hop < 0.45 ? -0.3 * (1 - fip.hop / 0.45) : 0;
    if (fip.landed < 0.15) return 0.35 * (1 - ease_out_cubic(fip.landed / 0.15));
    return fip.landed < 0.32 ? -0.16 * std::sin(PI * (fip.landed - 0.15) / 0.17) : 0;
}

void paint_fip(Ctx& c, const ToesRun& run) {
    using Outcome = ToesRun::Outcome;
    if (run.outcome == Outcome::woke && run.end_t > 0.9) return;  // it is being hugged
    const Fip& fip = run.fip;
    const Turn turn = turn_for_figure(fip.turn);
    const bool pleased = fip.swat > 0.15 && std::any_of(run.prints.begin(), run.prints.end(), [](const Print& print) { return !print.missed; });
    const FipPose pose = fip.hop < 0 ? FipPose::sit : fip.hop < 1 ? FipPose::air : fip.swat > 0 ? FipPose::swat : FipPose::sit;
    draw_fip(c, {.look = run.options.fip_look, .x = fip.at.x, .y = fip.at.y, .scale = 1.15, .pose = pose, .dir = turn.dir, .turn = turn.turn, .t = run.night,
                 .squash = squash_of(fip), .happy = run.outcome == Outcome::won || pleased, .blink = fip.blink.shut()});
}

void paint_paw(Ctx& c, Vec2 at, double s, const FipLook& look) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(s / 24);
    draw_cached(c, hash_of("patting paw", look.base_colour.index()), [&] {
        const Colour fur = COAT_COLOURS[look.base_colour].colour;
        constexpr Vec2 BEANS[] = {{-13.2, -8.4}, {-4.8, -14.9}, {4.8, -14.9}, {13.2, -8.4}};
        for (const Vec2 bean : BEANS) cel_oval(c, bean, 5.3, 6.2, fur, 1.6);
        cel_oval(c, {0, 6}, 14.9, 12, fur, 1.8);
        for (const Vec2 bean : BEANS) fill_oval(c, "#F4A3AE", bean, 2.6, 3.2);
        fill_oval(c, "#F4A3AE", {0, 7}, 8, 6);
    });
}

void paint_prints(Ctx& c, const ToesRun& run) {
    for (const Print& print : run.prints) {
        const auto kept = c.scoped_save();
        const double k = print.t / Print::SECONDS;
        const double s = (print.missed ? 20 : 24) * (k < 0.3 ? 1.15 * ease_out_cubic(k / 0.3) : 1.15 - 0.15 * k);
        c.globalAlpha = std::min(1.0, (1 - k) / 0.3);
        c.translate(print.at.x, print.at.y - 8);
        paint_paw(c, {0, 0}, std::max(1.0, s), run.options.fip_look);
        for (int i = 0; i < 5 && print.missed; i++) {
            const double angle = TAU * i / 5 + 0.3;
            const Vec2 way = {std::cos(angle), std::sin(angle)};
            line(c, "rgba(255,246,236,.85)", 3, {{1.1 * s * way.x, 0.6 * s * way.y + 0.2 * s}, {1.5 * s * way.x, 0.8 * s * way.y + 0.2 * s}});
        }
    }
}

}  // namespace tuft::toes
