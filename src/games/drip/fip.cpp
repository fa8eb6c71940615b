#include "figures/fip.h"
#include "games/drip/picture.h"

namespace tuft::drip {

static constexpr double FIP_SCALE = 2.2;
static constexpr double ACHOO = 0.4;  // seconds of a sneeze with an open mouth

static void paint_tongue(Ctx& c, const Fip& m) {
    const double d = m.turn.facing(), out = std::min(1.0, 12 * (0.42 - std::min(m.lap, 0.42)) + 0.35);
    const Vec2 root = {22 * d, -60}, tip = {d * (22 + 18 * out), -65 - 25 * out};
    c.fillStyle = "#8E3F55";  // the open mouth
    fill_oval(c, {root.x, root.y - 0.5}, 7, 5);
    c.beginPath();
    c.moveTo(root.x, root.y);
    c.quadraticCurveTo(d * (24 + 22 * out), -62 - 4 * out, tip.x, tip.y);
    stroke_outlined(c, TONGUE_PINK, 8, 1.3);
    c.fillStyle = "#F7A6BA";
    fill_disc(c, tip, 5.6);
    c.strokeStyle = outline_colour(TONGUE_PINK);
    c.lineWidth = 1.4;
    c.stroke();
    c.fillStyle = "rgba(255,250,240,.6)";
    fill_disc(c, tip - Vec2{1.8, 1.8}, 1.8);
    c.beginPath();
    c.moveTo(25 * d, -61);
    c.quadraticCurveTo(d * (24 + 18 * out), -63 - 4 * out, tip.x - 2 * d, tip.y + 3);
    c.strokeStyle = "#E58A9E";
    c.lineWidth = 1.3;
    c.stroke();
}

// The mouth flies open; then the drop hangs from the nose until it is over.
static void paint_sneeze(Ctx& c, const Fip& m) {
    const double t = m.stun_length - m.stunned, x = 22 * m.turn.facing();
    if (t < ACHOO) {
        c.fillStyle = "#8E3F55";
        fill_oval(c, {x, -60}, 6.5, 7 * std::sin(PI * t / ACHOO));
    } else {
        paint_drop(c, {x, -62 + 5 * (t - ACHOO)}, 3, 1 + 0.15 * std::sin(20 * t));
    }
}

static void paint_dripping_fur(Ctx& c, double t) {
    static constexpr Vec2 PLACES[] = {{-20, -60}, {0, -90}, {20, -70}, {-8, -30}, {24, -28}};
    c.fillStyle = WATER.with_alpha(0.6f);
    int i = 0;
    for (const Vec2& at : PLACES) fill_oval(c, {at.x, at.y + std::fmod(60 * t + 13 * i++, 22)}, 3, 4.5);
}

// A small cloud over a soaked head, because that is how it feels.
static void paint_cloud(Ctx& c, Vec2 at, double t) {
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
    c.beginPath();
    puffs(c);
    c.strokeStyle = outline_colour("#D8D3E6");
    c.lineWidth = 3.2;
    c.stroke();  // beneath the puffs, so that it only runs around all of them
    shaded_part(c, puffs, Colour("#D8D3E6"), -19, 10, {.outlined = false});
    c.fillStyle = WATER;
    for (int i = 0; i < 3; i++) fill_disc(c, {-8.0 + 9 * i, 14 + std::fmod(90 * t + 9 * i, 24)}, 2);
}

void paint_fip(Ctx& c, const DripRun& run) {
    const Fip& m = run.fip;
    const bool stunned = m.stunned > 0, soaked = stunned && m.stun == Stun::soak;
    const double squash = std::clamp((1 - m.squash.value) * 2.6, -1.0, 1.0);
    const Turn turn = turn_for_figure(m.turn);
    {
        const auto kept = c.scoped_save();
        c.translate(m.body(), RIM + m.hop);
        c.rotate(m.lean.value);
        draw_fip(c, {.look = run.options.fip_look,
                     .scale = FIP_SCALE,
                     .pose = FipPose::sit,
                     .dir = turn.dir,
                     .turn = turn.turn,
                     .t = run.t,
                     .squash = std::clamp(squash + (soaked ? 0.18 : 0), -1.0, 1.0),
                     .happy = m.happy_left > 0 || m.lap > 0,  // the tongue lies across its face
                     .blink = m.blink.shut() || (stunned && m.stun != Stun::bubble)});
        c.scale(1 + 0.25 * squash, 1 - 0.25 * squash);
        if (m.lap > 0) paint_tongue(c, m);
        if (stunned && !soaked) paint_sneeze(c, m);
        if (soaked) paint_dripping_fur(c, run.t);
    }
    if (soaked && run.gush.state == Gush::gush) {  // the stream breaks on its head
        c.fillStyle = "rgba(220,244,255,.9)";
        fill_oval(c, {run.tip, m.face().y - 33}, 21 + 2 * std::sin(40 * run.t), 6);
    }
    if (soaked) paint_cloud(c, m.face() + Vec2{0, -64 + 2 * std::sin(4 * run.t)}, run.t);
}

}  // namespace tuft::drip
