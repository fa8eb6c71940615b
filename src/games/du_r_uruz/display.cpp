// Draws the controls below the board: buttons for the poses, and the mat on which the Fip waits. Also draws the hints
// of the first level, and the banner of the closing scene.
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

// ---- the buttons for the poses

static void pose_button(Ctx& c, const PourRun& run, size_t i) {
    const Pose pose = run.level.poses[i];
    const bool is_chosen = pose == run.pose;
    const auto kept = c.scoped_save();
    const Vec2 at = run.pose_button(i);
    c.translate(at.x, at.y - 2 * is_chosen);
    if (run.pressed_pose == pose) c.scale(1 + 0.4 * std::max(0.0, 0.3 - run.since_shape_change));
    c.draw_cached(hash_of("du_r_uruz pose", fip_look_key(run.options.fip_look), pose, is_chosen), [&] {
        c.fillStyle = shadow_colour(0.2);
        fill_disc(c, {0, 4 + 2.0 * is_chosen}, POSE_BUTTON_RADIUS);
        cel_disc(c, {0, 0}, POSE_BUTTON_RADIUS, is_chosen ? Colour("#FFE9A8") : PALETTE.cream);
        if (is_chosen) ring(c, PALETTE.plum, 3, {0, 0}, POSE_BUTTON_RADIUS);
        const FipShape& shape = shape_of(pose, 0);
        const double cell_size = std::min(17.0, 42.0 / std::max(shape.w, shape.h));
        draw_fip_shape(c, run, shape, {0, 1}, cell_size);
    });
}

// ---- the mat

static void empty_mat(Ctx& c) {
    const Rect mat = {-MAT_SIZE.x / 2, -MAT_SIZE.y / 2, MAT_SIZE.x, MAT_SIZE.y};
    c.fillStyle = shadow_colour(0.2);
    fill_box(c, {mat.x, mat.y + 4, mat.w, mat.h}, 18);
    cel_box(c, mat, 18, "#E9C79A", 1.7, [&](Ctx& c) {
        // woven lines
        c.strokeStyle = "rgba(150,104,60,.2)";
        c.lineWidth = 1.3;
        c.beginPath();
        for (double x = mat.x + 3; x < mat.right(); x += 5) polyline_path(c, {{x, mat.y}, {x, mat.bottom()}});
        c.stroke();
    });
    const auto seam = [&](Ctx& c) { c.roundRect(mat.x + 6, mat.y + 6, mat.w - 12, mat.h - 12, 13); };
    stitches(c, seam, "rgba(255,246,236,.85)", 2, 6, 6);
}

static void paw_prints(Ctx& c) {
    for (int i = 0; i < 3; i++) {
        const Vec2 at = {30.0 * (i - 1), i % 2 ? -7.0 : 7.0};
        paw_print(c, at, 7, "rgba(150,104,60,.3)", 0.4);
    }
}

// Draws a badge with a circular arrow, which shows that a tap turns the Fip.
static void turn_badge(Ctx& c, Vec2 at) {
    draw_round_button(c, at, 13);
    c.strokeStyle = c.fillStyle = PALETTE.plum;
    c.lineWidth = 2.6;
    c.beginPath();
    c.arc(at.x, at.y, 6, -0.4, 1.4 * PI);
    c.stroke();
    // the tip of the arrow
    c.beginPath();
    c.moveTo(at.x - 1, at.y - 10);
    c.lineTo(at.x - 1, at.y - 2.5);
    c.lineTo(at.x + 4.5, at.y - 6.2);
    c.closePath();
    c.fill();
}

// Draws the Fip on its mat. When its shape has changed, it rotates into place.
static void waiting_fip(Ctx& c, const PourRun& run) {
    const FipShape& shape = run.shape();
    const double scale =
        std::min({0.66, (MAT_SIZE.y - 14) / (shape.h * CELL_SIZE), (MAT_SIZE.x - 28) / (shape.w * CELL_SIZE)});
    const double turn_progress = std::clamp(run.since_shape_change / 0.22, 0.0, 1.0);
    const bool is_touched = run.is_fip_touched();
    const auto kept = c.scoped_save();
    c.translate(0, -5);  // so that a tail that hangs down stays on the screen
    c.rotate(-(1 - smoothstep(turn_progress)) * PI / 2);
    draw_fip_shape(c, run, shape, {0, 1}, scale * CELL_SIZE, {
        .squash = 0.2 * std::sin(PI * turn_progress) + 0.25 * is_touched,
        .eyes = is_touched ? FipEyes::wide : FipEyes::open,
        .ears = std::sin(0.7 * run.t) > 0.93 ? FipEars::twitch : FipEars::upright,
        .blink = run.blink.shut() && !is_touched,
    });
}

static void mat(Ctx& c, const PourRun& run) {
    const auto kept = c.scoped_save();
    const Vec2 at = run.mat();
    c.translate(at.x, at.y);
    c.draw_cached(hash_of("du_r_uruz mat"), [&] { empty_mat(c); });
    if (!run.is_fip_on_mat()) return paw_prints(c);
    waiting_fip(c, run);
    c.draw_cached(hash_of("du_r_uruz badge"), [&] { turn_badge(c, {MAT_SIZE.x / 2 - 6, -MAT_SIZE.y / 2 + 5}); });
}

void draw_controls(Ctx& c, const PourRun& run) {
    for (size_t i = 0; i < run.level.poses.size(); i++) pose_button(c, run, i);
    mat(c, run);
}

// ---- hints in the first level

// Draws a hand that carries a pale Fip from the mat to the level's seat, again and again.
static void carry_hint(Ctx& c, const PourRun& run) {
    const auto kept = c.scoped_save();
    const double hint_progress = std::fmod(0.55 * run.t, 1);  // goes from 0 to 1 again and again
    c.globalAlpha = 0.9 * std::clamp(std::min(hint_progress, 1 - hint_progress) / 0.15, 0.0, 1.0);

    // The hand lifts exactly where a player's finger has to lift.
    const Seat& seat = run.level.seat;
    const Vec2 from = run.mat() + Vec2{0, 20};
    const Vec2 to = PourRun::drop_point(seat.shape(), seat.at);
    const double progress = smoothstep((hint_progress - 0.1) / 0.7);
    const Vec2 fingertip = from + (to - from) * progress;
    if (progress > 0) {
        const auto faint = c.scoped_save();
        c.globalAlpha = 0.5 * c.globalAlpha * std::min(1.0, 4 * progress);
        const double height = 20 + (CARRY_HEIGHT - 20) * progress;
        const double cell_size = CELL_SIZE * (0.66 + 0.28 * progress);
        draw_fip_shape(c, run, seat.shape(), fingertip - Vec2{0, height}, cell_size, {.eyes = FipEyes::wide});
    }
    draw_finger(c, fingertip + Vec2{0, 24});
}

void draw_hints(Ctx& c, const PourRun& run) {
    const bool is_first_level = run.options.level_index == 0;
    if (!is_first_level || run.phase != Run::Phase::play || run.sitting || run.is_finger_down()) return;
    const auto box = std::ranges::find(run.board.things, ThingKind::box, &Thing::kind);
    if (run.shows_tap_hint && box->is_closed) {
        const Vec2 middle = BOARD_LAYOUT.to_stage(to_vec(first_cell(box->cells)) + Vec2{1, 1});
        draw_tap_hint(c, middle, 22, middle + Vec2{6, 32}, run.t);
    } else if (run.move_count() > 0 && run.is_fip_on_mat()) {
        carry_hint(c, run);
    }
}

// ---- the end

void draw_ending(Ctx& c, const PourRun& run) {
    // by the number of stars
    static constexpr std::string_view TITLES[] = {"", "Squished in!", "I fits, I sits", "Purr-fect fit!"};
    if (run.ending) draw_end_banner(c, run, {.title = TITLES[run.ending->stars], .fill = "#FFF1C9"});
}

}  // namespace tuft::du_r_uruz
