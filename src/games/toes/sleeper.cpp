#include "figures/human_in_bed.h"

#include <algorithm>

#include "art/bedroom.h"
#include "art/props.h"
#include "figures/fip.h"
#include "games/toes/picture.h"

namespace tuft::toes {

void paint_sleeper(Ctx& c, const ToesRun& run) {
    const double t = run.night, risen = run.risen(), lift = 16 * risen;
    double tilt = risen > 0 ? 0 : 0.04 * std::sin(0.7 * t);
    if (run.mumble > 0) tilt += 0.08 * std::sin(18 * t) * run.mumble / 1.4;
    else if (run.stir > 60) tilt += 0.03 * std::sin(5 * t);
    const double snore = run.phase == Run::Phase::play && run.breaths >= 1 && run.snores() && run.beat < 0.6 ? 1 - run.beat / 0.6 : 0;
    draw_human_in_bed(c,
                      {.look = run.options.human_look,
                       .restlessness = run.stir / 100,
                       .snore_mouth = snore,
                       .lids_closed = risen > 0.3 ? 0 : 1.0,
                       .tilt = tilt},
                      BED_HEAD - Vec2{0, lift});
}

// Words that nobody understands.
void paint_mumble(Ctx& c, const ToesRun& run) {
    const bool woke = run.outcome == ToesRun::Outcome::woke;
    if (woke ? run.end_t >= 1.3 : run.mumble <= 0) return;
    const auto kept = c.scoped_save();
    c.globalAlpha = woke ? 1 : std::min(1.0, 2 * run.mumble);
    draw_empty_speech_bubble(c, {240, 126, 78, 42}, {236, 184});
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 3;
    c.beginPath();
    const double x = woke ? 250 : 258;
    for (int i = 0; i <= 40; i++) c.lineTo(x + i, 147 + 5 * std::sin(0.6 * i + 10 * run.night));
    c.stroke();
    if (!woke) return;
    c.fillStyle = PALETTE.plum;
    c.font = "700 22px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("?", 304, 155);
}

// Whoever wakes its human is hugged.
void paint_cuddle(Ctx& c, const ToesRun& run) {
    const double since = run.end_t - 0.9;
    if (run.outcome != ToesRun::Outcome::woke || since <= 0) return;
    const HumanColours human(run.options.human_look);
    const double alpha = std::min(1.0, 3 * since);
    c.draw_group(alpha, [&] {
        draw_fip(c, {.look = run.options.fip_look, .x = 200, .y = 326, .scale = 1.45, .pose = FipPose::front, .t = run.night, .happy = true, .shadow = false});
        for (const int side : {-1, 1}) {
            const auto place = c.scoped_save();
            c.translate(200, 0);
            c.scale(side, 1);
            const Arm arm = {{44, 262}, {62, 302}, {26, 312}};
            draw_sleeve(c, human.top, arm);
            draw_hand_and_cuff(c, human.skin, human.top, arm, 0.95, {.angle = PI / 2 + 0.25, .finger_spread = 0.1, .finger_curl = 0.3});
        }
    });
    const auto kept = c.scoped_save();
    c.fillStyle = "#F4B3B0";
    for (int i = 0; i < 4; i++) {
        const double h = std::fmod(0.6 * run.end_t + 0.25 * i, 1);
        c.globalAlpha = alpha * (1 - h);
        heart(c, 155 + 30 * i, 250 - 60 * h, 7);
    }
}

}  // namespace tuft::toes
