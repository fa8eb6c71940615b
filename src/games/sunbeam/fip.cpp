// Draws the Fip, which waits for the sun on its cushion and naps there, and the signs above the board.
#include "figures/fip.h"

#include <algorithm>

#include "games/common/puzzle.h"
#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

static constexpr double FIP_SCALE = 0.95;

// Returns how far the Fip is stretched, 0 to 1, `t` seconds into the closing scene. It begins to stretch after 0.5
// seconds, and to relax after 1.4.
static double stretch_progress(double t) {
    const double relaxed = 1 - smoothstep((t - 1.4) / 0.3);
    if (t >= 1.6) return relaxed;
    return smoothstep((t - 0.5) / 0.6) * relaxed;
}

// Sets the pose of the closing scene: the Fip is startled, stretches, drops on its side, rolls, curls up and closes its
// eyes. `t` is the number of seconds since the scene began.
static void pose_for_nap(FipOptions& fip, double t) {
    fip.scale = FIP_SCALE * (1 + 0.22 * ease_out_cubic(t / 1.2));
    if (t < 0.5) {
        fip.eyes = FipEyes::wide;
        fip.ears = FipEars::twitch;
        fip.squash = -0.12 * std::sin(t / 0.5 * PI);
    } else if (t < 1.7) {
        fip.pose = FipPose::stretch;
        fip.pose_progress = stretch_progress(t);
        fip.tail = FipTail::up;
    } else if (t < 2) {
        fip.pose = FipPose::lie;
        fip.squash = 0.35 * (1 - ease_out_cubic((t - 1.7) / 0.3));
        fip.happy = true;
    } else if (t < 3.6) {
        fip.pose = FipPose::roll;
        fip.pose_progress = std::fmod((t - 2) * 1.1, 1);
        fip.happy = true;
    } else {
        fip.pose = FipPose::loaf;
        fip.squash = 0.3 * (1 - ease_out_cubic((t - 3.6) / 0.2));
        const bool is_blinking_slowly = t < 4.1 || (t >= 4.6 && t < 5);
        fip.eyes = is_blinking_slowly ? FipEyes::half_closed : FipEyes::closed;
    }
}

// Sets the pose of the Fip while the player solves the puzzle.
static void pose_for_waiting(FipOptions& figure, const SunbeamRun& run) {
    const Fip& fip = run.fip;
    figure.squash = fip.squash;
    figure.blink = fip.blink.shut();
    figure.happy = fip.happy_seconds_left > 0;
    if (run.light.is_dim(run.fip_target)) {
        figure.eyes = FipEyes::half_closed;
    } else if (fip.idle_action == Fip::IdleAction::yawn) {
        figure.pose = FipPose::stretch;
        figure.pose_progress = 0.5 * std::sin(std::min(1.0, fip.idle_action_t / Fip::YAWN_SECONDS) * PI);
        figure.eyes = FipEyes::half_closed;
    } else if (fip.idle_action == Fip::IdleAction::groom) {
        figure.pose = FipPose::groom;
        figure.pose_progress = std::fmod(0.5 * fip.idle_action_t, 1);
    } else {
        if (!run.light.segments.empty()) figure.ears = FipEars::forward;
        figure.tail = FipTail::swish;
    }
}

void draw_fip_on_cushion(Ctx& c, const SunbeamRun& run) {
    const Vec2 feet = run.fip_cushion() + Vec2{0, 12};
    const Turn turn = turn_for_figure(run.fip.turn);
    FipOptions figure{
        .look = run.options.fip_look,
        .x = feet.x,
        .y = feet.y,
        .scale = FIP_SCALE,
        .pose = FipPose::sit,
        .dir = turn.dir,
        .turn = turn.turn,
        .t = run.t,
    };
    const bool has_won = run.ending && run.ending->won;
    if (has_won) pose_for_nap(figure, run.since_end);
    else pose_for_waiting(figure, run);
    draw_fip(c, figure);
}

// ---- signs above the board

// Draws a question mark above the Fip, which gets only weak light.
static void question_mark(Ctx& c, const SunbeamRun& run) {
    const auto kept = c.scoped_save();
    const Vec2 corner = run.fip_cushion() + Vec2{10, -78 + 2 * std::sin(2.4 * run.t)};
    draw_card(c, {corner.x, corner.y, 30, 30}, 15);
    c.fillStyle = PALETTE.plum;
    c.font = "700 20px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("?", corner.x + 15, corner.y + 22);
}

// Draws a hand that taps the first thing that can be turned.
static void first_move_hint(Ctx& c, const SunbeamRun& run) {
    const auto pane = std::ranges::find_if(run.board.things, &Thing::can_turn);
    if (pane == run.board.things.end()) return;
    const Vec2 at = centre_on_stage(pane->at);
    draw_tap_hint(c, at - Vec2{0, 8}, 20, at + Vec2{8, 28}, run.t);
}

void draw_signs(Ctx& c, const SunbeamRun& run) {
    draw_effects(c, run.effects);
    if (run.phase != Run::Phase::play || run.solved_at) return;
    if (run.light.is_dim(run.fip_target) && run.has_light_spread()) question_mark(c, run);
    if (run.shows_tap_hint) first_move_hint(c, run);
}

}  // namespace tuft::sunbeam
