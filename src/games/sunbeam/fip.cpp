#include <algorithm>

#include "figures/fip.h"
#include "games/common/puzzle.h"
#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

static constexpr double MS = 0.95;  // the Fip's size on the board

// The nap, moment by moment: it starts up, stretches, drops, rolls, and closes its eyes at last.
static void fall_asleep(FipOptions& o, double w) {
    o.scale = MS * (1 + 0.22 * ease_out_cubic(w / 1.2));
    if (w < 0.5) {
        o.eyes = FipEyes::wide;
        o.ears = FipEars::twitch;
        o.squash = -0.12 * std::sin(w / 0.5 * PI);
    } else if (w < 1.7) {
        o.pose = FipPose::stretch;
        o.pose_progress = w < 1.6 ? smoothstep((w - 0.5) / 0.6) * (1 - smoothstep((w - 1.4) / 0.3)) : 1 - smoothstep((w - 1.4) / 0.3);
        o.tail = FipTail::up;
    } else if (w < 2) {
        o.pose = FipPose::lie;
        o.squash = 0.35 * (1 - ease_out_cubic((w - 1.7) / 0.3));
        o.happy = true;
    } else if (w < 3.6) {
        o.pose = FipPose::roll;
        o.pose_progress = std::fmod((w - 2) * 1.1, 1);
        o.happy = true;
    } else {
        o.pose = FipPose::loaf;
        o.squash = 0.3 * (1 - ease_out_cubic((w - 3.6) / 0.2));
        o.eyes = w < 4.1 || (w >= 4.6 && w < 5) ? FipEyes::slow : FipEyes::closed;
    }
}

static void wait_for_sun(FipOptions& o, const SunbeamRun& run) {
    const Fip& fip = run.fip;
    o.squash = fip.squash;
    o.blink = fip.blink.shut();
    o.happy = fip.happy_left > 0;
    if (run.light.is_dim(run.nap)) {
        o.eyes = FipEyes::slow;
    } else if (fip.idle == Fip::Idle::yawn) {
        o.pose = FipPose::stretch;
        o.pose_progress = 0.5 * std::sin(std::min(1.0, fip.idle_t / Fip::YAWN_SECONDS) * PI);
        o.eyes = FipEyes::slow;
    } else if (fip.idle == Fip::Idle::groom) {
        o.pose = FipPose::groom;
        o.pose_progress = std::fmod(0.5 * fip.idle_t, 1);
    } else {
        if (!run.light.segs.empty()) o.ears = FipEars::forward;
        o.tail = FipTail::swish;
    }
}

void paint_fip(Ctx& c, const SunbeamRun& run) {
    const Vec2 at = run.nap_px() + Vec2{0, 12};
    const Turn turn = turn_for_figure(run.fip.turn);
    FipOptions o{.look = run.options.fip_look, .x = at.x, .y = at.y, .scale = MS, .pose = FipPose::sit, .dir = turn.dir, .turn = turn.turn, .t = run.t};
    if (run.ending && run.ending->won) fall_asleep(o, run.end_t);
    else wait_for_sun(o, run);
    draw_fip(c, o);
}

// ---- what stands over the board

// The light reaches the Fip, but it is too weak.
static void paint_question(Ctx& c, const SunbeamRun& run) {
    const auto kept = c.scoped_save();
    const Vec2 at = run.nap_px() + Vec2{10, -78 + 2 * std::sin(2.4 * run.t)};
    draw_card(c, {at.x, at.y, 30, 30}, 15);
    c.fillStyle = PALETTE.plum;
    c.font = "700 20px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("?", at.x + 15, at.y + 22);
}

static void paint_tutorial(Ctx& c, const SunbeamRun& run) {
    const auto pane = std::find_if(run.board.objs.begin(), run.board.objs.end(), [](const BeamObject& thing) { return thing.rot; });
    if (pane == run.board.objs.end()) return;
    const Vec2 at = cell_px(pane->at);
    draw_tap_hint(c, at - Vec2{0, 8}, 20, at + Vec2{8, 28}, run.t);
}

void paint_signs(Ctx& c, const SunbeamRun& run) {
    draw_effects(c, run.effects);
    if (run.phase != Run::Phase::play || run.solved_at) return;
    if (run.light.is_dim(run.nap) && run.fully_grown()) paint_question(c, run);
    if (run.tutorial) paint_tutorial(c, run);
}

}  // namespace tuft::sunbeam
