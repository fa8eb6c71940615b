// Below the board: the poses that the Fip knows, and the mat on which it waits.
#include <algorithm>

#include "art/light.h"
#include "art/materials.h"
#include "art/props.h"
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/common/hud_parts.h"
#include "games/common/puzzle.h"
#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

// ---- its poses

static void paint_pose(Ctx& c, const PourRun& run, size_t i) {
    const Pose pose = run.level.poses[i];
    const Form& form = form_of(pose, 0);
    const bool chosen = pose == run.pose;
    const auto kept = c.scoped_save();
    const Vec2 at = run.pose_button(i);
    c.translate(at.x, at.y - 2 * chosen);
    if (run.pressed == pose) c.scale(1 + 0.4 * std::max(0.0, 0.3 - run.turned));
    c.draw_cached(hash_of("du_r_uruz pose", fip_look_key(run.options.fip_look), pose, chosen), [&] {
        c.fillStyle = shadow_colour(0.2);
        fill_disc(c, {0, 4 + 2.0 * chosen}, POSE_R);
        cel_disc(c, {0, 0}, POSE_R, chosen ? Colour("#FFE9A8") : PALETTE.cream);
        if (chosen) ring(c, PALETTE.plum, 3, {0, 0}, POSE_R);
        paint_fip(c, run, form, {0, 1}, std::min(17.0, 42.0 / std::max(form.w, form.h)));
    });
}

// ---- the mat

static void paint_mat(Ctx& c) {
    const Rect mat = {-DOCK.x / 2, -DOCK.y / 2, DOCK.x, DOCK.y};
    c.fillStyle = shadow_colour(0.2);
    fill_box(c, {mat.x, mat.y + 4, mat.w, mat.h}, 18);
    cel_box(c, mat, 18, "#E9C79A", 1.7, [&](Ctx& c) {
        c.strokeStyle = "rgba(150,104,60,.2)";
        c.lineWidth = 1.3;
        c.beginPath();
        for (double x = mat.x + 3; x < mat.right(); x += 5) polyline_path(c, {{x, mat.y}, {x, mat.bottom()}});
        c.stroke();
    });
    stitches(c, [&](Ctx& c) { c.roundRect(mat.x + 6, mat.y + 6, mat.w - 12, mat.h - 12, 13); }, "rgba(255,246,236,.85)", 2, 6, 6);
}

// A tap turns it.
static void paint_turn_badge(Ctx& c, Vec2 at) {
    draw_round_button(c, at, 13);
    c.strokeStyle = c.fillStyle = PALETTE.plum;
    c.lineWidth = 2.6;
    c.beginPath();
    c.arc(at.x, at.y, 6, -0.4, 1.4 * PI);
    c.stroke();
    c.beginPath();
    c.moveTo(at.x - 1, at.y - 10);
    c.lineTo(at.x - 1, at.y - 2.5);
    c.lineTo(at.x + 4.5, at.y - 6.2);
    c.closePath();
    c.fill();
}

static void paint_dock(Ctx& c, const PourRun& run) {
    const auto kept = c.scoped_save();
    const Vec2 at = run.dock();
    c.translate(at.x, at.y);
    c.draw_cached(hash_of("du_r_uruz mat"), [&] { paint_mat(c); });
    if (!run.home()) {
        for (int i = 0; i < 3; i++) paw_print(c, {30.0 * (i - 1), i % 2 ? -7.0 : 7.0}, 7, "rgba(150,104,60,.3)", 0.4);
        return;
    }
    const Form& form = run.form();
    const double size = std::min({0.66, (DOCK.y - 14) / (form.h * CELL_SIZE), (DOCK.x - 28) / (form.w * CELL_SIZE)});
    const double u = std::clamp(run.turned / 0.22, 0.0, 1.0);
    {
        const auto turned = c.scoped_save();
        c.translate(0, -5);  // a tail that hangs down stays in the picture
        c.rotate(-(1 - smoothstep(u)) * PI / 2);
        const bool touched = run.fip_touched();
        paint_fip(c, run, form, {0, 1}, size * CELL_SIZE,
                  {.squash = 0.2 * std::sin(PI * u) + 0.25 * touched,
                   .eyes = touched ? FipEyes::wide : FipEyes::open,
                   .ears = std::sin(0.7 * run.t) > 0.93 ? FipEars::twitch : FipEars::upright,
                   .blink = run.blink.shut() && !touched});
    }
    c.draw_cached(hash_of("du_r_uruz badge"), [&] { paint_turn_badge(c, {DOCK.x / 2 - 6, -DOCK.y / 2 + 5}); });
}

void paint_controls(Ctx& c, const PourRun& run) {
    for (size_t i = 0; i < run.level.poses.size(); i++) paint_pose(c, run, i);
    paint_dock(c, run);
}

// ---- hints in the first level

void paint_hints(Ctx& c, const PourRun& run) {
    if (run.phase != Run::Phase::play || run.sitting || run.options.level_index > 0 || run.touched()) return;
    const auto box = std::find_if(run.board.things.begin(), run.board.things.end(), [](const Thing& thing) { return thing.kind == Kind::box; });
    const Vec2 middle = BOARD_LAYOUT.to_stage(to_vec(first(box->cells)) + Vec2{1, 1});
    if (run.tutorial && box->closed) return draw_tap_hint(c, middle, 22, middle + Vec2{6, 32}, run.t);
    if (run.move_count() == 0 || !run.home()) return;
    const auto kept = c.scoped_save();
    const double f = std::fmod(0.55 * run.t, 1);
    c.globalAlpha = 0.9 * std::clamp(std::min(f, 1 - f) / 0.15, 0.0, 1.0);
    // Who follows it exactly gets the Fip exactly into the box.
    const Seat& seat = run.level.seat;
    const Vec2 grab = run.dock() + Vec2{0, 20}, let_go = PourRun::drop_point(seat.form(), seat.at);
    const double way = smoothstep((f - 0.1) / 0.7);
    const Vec2 tip = grab + (let_go - grab) * way;
    if (way > 0) {
        const auto faint = c.scoped_save();
        c.globalAlpha = 0.5 * c.globalAlpha * std::min(1.0, 4 * way);
        paint_fip(c, run, seat.form(), tip - Vec2{0, 20 + (LIFT - 20) * way}, CELL_SIZE * (0.66 + 0.28 * way), {.eyes = FipEyes::wide});
    }
    draw_finger(c, tip + Vec2{0, 24});
}

// ---- the end

void paint_end(Ctx& c, const PourRun& run) {
    static constexpr std::string_view TITLES[] = {"", "Squished in!", "I fits, I sits", "Purr-fect fit!"};
    if (run.ending) draw_end_banner(c, run, {.title = TITLES[run.ending->stars], .fill = "#FFF1C9"});
}

}  // namespace tuft::du_r_uruz
