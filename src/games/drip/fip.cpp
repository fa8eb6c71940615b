// The Fip on the rim: lapping, sneezing or soaked.
#include "figures/fip.h"
#include "games/drip/picture.h"

namespace tuft::drip {

static constexpr double FIP_SCALE = 2.2;
static constexpr double OPEN_MOUTH_SECONDS = 0.4;  // time at the start of a sneeze, before the drop appears at the nose
static constexpr Colour MOUTH_RED = "#8E3F55", CLOUD_GREY = "#D8D3E6";

// Draws the open mouth and the tongue, which shoots out and up.
static void tongue(Ctx& c, const Fip& fip) {
    const double facing = fip.turn.facing();
    // 1 if the tongue is fully stretched.
    const double length = std::min(1.0, 12 * (0.42 - std::min(fip.lap_seconds_left, 0.42)) + 0.35);
    const Vec2 root = {22 * facing, -60};
    const Vec2 tip = {facing * (22 + 18 * length), -65 - 25 * length};

    c.fillStyle = MOUTH_RED;
    fill_oval(c, {root.x, root.y - 0.5}, 7, 5);

    c.beginPath();
    c.moveTo(root.x, root.y);
    c.quadraticCurveTo(facing * (24 + 22 * length), -62 - 4 * length, tip.x, tip.y);
    stroke_outlined(c, TONGUE_PINK, 8, 1.3);

    // the round tip, with a spot of light
    c.fillStyle = "#F7A6BA";
    fill_disc(c, tip, 5.6);
    c.strokeStyle = outline_colour(TONGUE_PINK);
    c.lineWidth = 1.4;
    c.stroke();
    c.fillStyle = "rgba(255,250,240,.6)";
    fill_disc(c, tip - Vec2{1.8, 1.8}, 1.8);

    // the groove along the middle
    c.beginPath();
    c.moveTo(25 * facing, -61);
    c.quadraticCurveTo(facing * (24 + 18 * length), -63 - 4 * length, tip.x - 2 * facing, tip.y + 3);
    c.strokeStyle = "#E58A9E";
    c.lineWidth = 1.3;
    c.stroke();
}

// Draws an open mouth at first, and then a drop that hangs from the nose until the Fip has recovered.
static void sneeze(Ctx& c, const Fip& fip) {
    const double t = fip.stun_seconds - fip.stun_seconds_left, mouth_x = 22 * fip.turn.facing();
    if (t < OPEN_MOUTH_SECONDS) {
        c.fillStyle = MOUTH_RED;
        fill_oval(c, {mouth_x, -60}, 6.5, 7 * std::sin(PI * t / OPEN_MOUTH_SECONDS));
    } else {
        draw_drop(c, {mouth_x, -62 + 5 * (t - OPEN_MOUTH_SECONDS)}, 3, 1 + 0.15 * std::sin(20 * t));
    }
}

static void water_running_down_fur(Ctx& c, double t) {
    static constexpr Vec2 PLACES[] = {{-20, -60}, {0, -90}, {20, -70}, {-8, -30}, {24, -28}};
    c.fillStyle = WATER.with_alpha(0.6f);
    for (int i = 0; i < int(std::size(PLACES)); i++) {
        const double fallen = std::fmod(60 * t + 13 * i, 22);
        fill_oval(c, {PLACES[i].x, PLACES[i].y + fallen}, 3, 4.5);
    }
}

// Draws a small rain cloud, which shows how a soaked Fip feels.
static void rain_cloud(Ctx& c, Vec2 at, double t) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    const auto puffs = [](Ctx& c) {
        c.arc(-12, 0, 10, 0, TAU);
        c.closePath();
        c.moveTo(15, -6);
        c.arc(2, -6, 13, 0, TAU);
        c.closePath();
        c.moveTo(24, 0);
        c.arc(15, 0, 9, 0, TAU);
        c.closePath();
        c.rect(-12, -1, 28, 10);
    };
    // Stroke the puffs before filling them. The fill then covers the lines inside the cloud, and its outline remains.
    c.beginPath();
    puffs(c);
    c.strokeStyle = outline_colour(CLOUD_GREY);
    c.lineWidth = 3.2;
    c.stroke();
    shaded_part(c, puffs, CLOUD_GREY, -19, 10, {.outlined = false});

    c.fillStyle = WATER;
    for (int i = 0; i < 3; i++) fill_disc(c, {-8.0 + 9 * i, 14 + std::fmod(90 * t + 9 * i, 24)}, 2);
}

// Draws the Fip, and its tongue, its sneeze or the water on its fur. The origin is between the Fip's feet.
static void fip_and_its_state(Ctx& c, const DripRun& run) {
    const Fip& fip = run.fip;
    const Turn turn = turn_for_figure(fip.turn);
    const double squash = std::clamp((1 - fip.squash.value) * 2.6, -1.0, 1.0);  // 1: lowest, −1: tallest
    const bool has_shut_eyes = fip.is_stunned() && fip.last_stun != Stun::bubble;
    draw_fip(c, {.look = run.options.fip_look,
                 .scale = FIP_SCALE,
                 .pose = FipPose::sit,
                 .dir = turn.dir,
                 .turn = turn.turn,
                 .t = run.t,
                 .squash = std::clamp(squash + (fip.is_soaked() ? 0.18 : 0), -1.0, 1.0),
                 .happy = fip.happy_seconds_left > 0 || fip.is_lapping(),
                 .blink = fip.blink.shut() || has_shut_eyes});

    c.scale(1 + 0.25 * squash, 1 - 0.25 * squash);
    if (fip.is_lapping()) tongue(c, fip);
    if (fip.is_soaked()) water_running_down_fur(c, run.t);
    else if (fip.is_stunned()) sneeze(c, fip);
}

void draw_fip_on_rim(Ctx& c, const DripRun& run) {
    const Fip& fip = run.fip;
    {
        const auto kept = c.scoped_save();
        c.translate(fip.body_x(), RIM_Y + fip.bob_y);
        c.rotate(fip.lean.value);
        fip_and_its_state(c, run);
    }
    if (!fip.is_soaked()) return;
    if (run.gush.state == Gush::water_gushes) {  // foam where the water hits the head
        c.fillStyle = FOAM;
        fill_oval(c, {run.spout_x, fip.face().y - 33}, 21 + 2 * std::sin(40 * run.t), 6);
    }
    rain_cloud(c, fip.face() + Vec2{0, -64 + 2 * std::sin(4 * run.t)}, run.t);
}

}  // namespace tuft::drip
