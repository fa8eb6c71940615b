// The human: asleep, mumbling, or awake and hugging the Fip.
#include "figures/human_in_bed.h"

#include <algorithm>

#include "art/bedroom.h"
#include "art/props.h"
#include "figures/fip.h"
#include "games/toes/picture.h"

namespace tuft::toes {

// Returns the angle of the head in radians. The head moves more if the sleeper is wakeful.
static double head_tilt(const ToesRun& run) {
    const double t = run.night_t;
    double tilt = run.sitting_up() > 0 ? 0 : 0.04 * std::sin(0.7 * t);
    if (run.mumble_seconds_left > 0)
        tilt += 0.08 * std::sin(18 * t) * run.mumble_seconds_left / ToesRun::MUMBLE_SECONDS;
    else if (run.wakefulness > 60) tilt += 0.03 * std::sin(5 * t);
    return tilt;
}

// Returns how far the mouth is open for a snore, 0 to 1.
static double snore_mouth(const ToesRun& run) {
    constexpr double SNORE_SECONDS = 0.6;
    const bool has_snored = run.phase == Run::Phase::play && run.breaths >= 1 && run.is_snoring();
    return has_snored && run.since_snore < SNORE_SECONDS ? 1 - run.since_snore / SNORE_SECONDS : 0;
}

void draw_sleeper(Ctx& c, const ToesRun& run) {
    const double sitting_up = run.sitting_up(), lift = 16 * sitting_up;
    draw_human_in_bed(c,
                      {.look = run.options.human_look,
                       .restlessness = run.wakefulness / 100,
                       .snore_mouth = snore_mouth(run),
                       .lids_closed = sitting_up > 0.3 ? 0 : 1.0,
                       .tilt = head_tilt(run)},
                      BED_HEAD - Vec2{0, lift});
}

void draw_mumbling(Ctx& c, const ToesRun& run) {
    const bool has_woken = run.outcome == ToesRun::Outcome::woke;
    const bool is_visible = has_woken ? run.since_end < 1.3 : run.mumble_seconds_left > 0;
    if (!is_visible) return;
    const auto kept = c.scoped_save();
    c.globalAlpha = has_woken ? 1 : std::min(1.0, 2 * run.mumble_seconds_left);
    draw_empty_speech_bubble(c, {240, 126, 78, 42}, {236, 184});

    // A wavy line stands for the mumbled words.
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 3;
    c.beginPath();
    const double x = has_woken ? 250 : 258;
    for (int i = 0; i <= 40; i++) c.lineTo(x + i, 147 + 5 * std::sin(0.6 * i + 10 * run.night_t));
    c.stroke();
    if (!has_woken) return;

    c.fillStyle = PALETTE.plum;
    c.font = "700 22px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("?", 304, 155);
}

// Draws an arm around the Fip. `side` is 1 for the arm on the right, −1 for the one on the left.
static void hugging_arm(Ctx& c, const HumanColours& human, int side) {
    const auto kept = c.scoped_save();
    c.translate(200, 0);
    c.scale(side, 1);
    const Arm arm = {.shoulder = {44, 262}, .elbow = {62, 302}, .wrist = {26, 312}};
    draw_sleeve(c, human.top, arm);
    draw_hand_and_cuff(c, human.skin, human.top, arm, 0.95,
                       {.angle = PI / 2 + 0.25, .finger_spread = 0.1, .finger_curl = 0.3});
}

void draw_hug(Ctx& c, const ToesRun& run) {
    const double t = run.since_end - HUG_BEGINS_AT;
    if (run.outcome != ToesRun::Outcome::woke || t <= 0) return;
    const HumanColours human(run.options.human_look);
    const double alpha = std::min(1.0, 3 * t);
    c.draw_group(alpha, [&] {
        draw_fip(c, {.look = run.options.fip_look,
                     .x = 200,
                     .y = 326,
                     .scale = 1.45,
                     .pose = FipPose::front,
                     .t = run.night_t,
                     .happy = true,
                     .shadow = false});
        for (const int side : {-1, 1}) hugging_arm(c, human, side);
    });

    // rising hearts
    const auto kept = c.scoped_save();
    c.fillStyle = "#F4B3B0";
    for (int i = 0; i < 4; i++) {
        const double progress = std::fmod(0.6 * run.since_end + 0.25 * i, 1);
        c.globalAlpha = alpha * (1 - progress);
        heart(c, 155 + 30 * i, 250 - 60 * progress, 7);
    }
}

}  // namespace tuft::toes
