#include "games/flutter/picture.h"

namespace tuft::flutter {

// Sits still and turns to face us.
static void face_us(FipOptions& look, double k) {
    look.pose = k >= 1 ? FipPose::front : FipPose::sit;
    if (k < 1) look.turn = 0.5 * k;
}

static void leaping(FipOptions& look, const Leap& leap) {
    look.y = GROUND_Y - leap.height();
    look.squash = leap.progress < 0.2 ? -0.25 : leap.progress > 0.9 ? 0.2 : 0;
    look.shadow = false;
    look.dir = leap.dir;
    if (!leap.is_high) {
        look.pose = FipPose::pounce;
        look.pose_progress = leap.progress;
        look.eyes = FipEyes::focus;
        return;
    }
    // It leans back and stretches, until its paw is on the butterfly.
    const double reach = std::sin(PI * leap.progress);
    const double behind = leap.dir > 0 ? leap.x() : 400 - leap.x(), room = std::clamp((behind - 20) / 70, 0.0, 1.0);  // its head stays in sight
    look.pose = leap.progress < 0.85 ? FipPose::rear : FipPose::air;
    look.swipe_progress = smoothstep((leap.progress - 0.15) / 0.33);
    look.tilt = -0.45 * reach * room;
    look.x += 18 * leap.dir * reach * (1 - room);
    look.y -= 20 * reach;
    look.squash = -0.3 * reach;
    look.ears = FipEars::forward;
    look.eyes = FipEyes::wide;
}

FipOptions fip_shown(const FlutterRun& run) {
    const Fip& fip = run.fip;
    FipOptions look = {.look = run.options.fip_look, .x = fip.x, .y = GROUND_Y, .scale = FIP_SCALE, .pose = FipPose::sit, .dir = fip.turn.dir, .t = run.t,
                       .squash = fip.squash, .happy = fip.happy_left > 0, .gaze = fip.gaze, .tail = FipTail::swish};
    if (run.ending && !run.ending->quit) {
        face_us(look, fip.facing_player);
        look.happy = true;
        look.tail = FipTail::up;
    } else if (fip.leap) {
        leaping(look, *fip.leap);
    } else if (fip.stun_left > 0) {
        look.ears = FipEars::flat;
        look.eyes = fip.stun_left > 0.9 && fip.stun_left < 1.05 ? FipEyes::closed : FipEyes::wide;  // the sneeze
        look.tail = FipTail::puff;
    } else if (fip.holding_finger || fip.facing_player > 0) {
        const Flyer* guest = run.guest_on(Perch::nose);
        face_us(look, fip.facing_player);
        look.tail = FipTail::low;
        if (guest && guest->state == Flyer::sits) look.eyes = FipEyes::wide;
        else if (fip.calmness >= 1) look.eyes = FipEyes::slow;
    } else if (fip.eagerness > 0.4) {
        look.pose = FipPose::crouch;
        look.wiggle = fip.eagerness;
    } else if (fip.crouch_left > 0) {
        look.pose = FipPose::crouch;
    }
    return look;
}

void paint_fip(Ctx& c, const FlutterRun& run, FipFigure& figure) {
    if (const auto& leap = run.fip.leap) {
        const double far = 1 - leap->height() / (1.6 * MAX_LEAP_HEIGHT);
        fill_oval(c, shadow_colour(0.18), {run.fip.x, GROUND_Y + 2}, 26 * FIP_SCALE * far, 3.4 * FIP_SCALE * far);
    }
    figure.draw(c);
}

}  // namespace tuft::flutter
