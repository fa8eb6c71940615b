// What lies over the kitchen: the thirst bar, time and stars, the cards, and hints for whoever plays for the first time.
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/drip/picture.h"

namespace tuft::drip {

static constexpr double BAR_X = 86, BAR_W = 204;  // the thirst bar's trough
static constexpr double HURRY = 10;               // seconds left

Vec2 bar_end(const DripRun& run) { return {BAR_X + BAR_W * run.thirst(), run.fit.hud_top + 22}; }

// ---- the display

static void paint_thirst(Ctx& c, const DripRun& run) {
    const double y = run.fit.hud_top, t = run.t;
    const Rect trough = {BAR_X, y + 13, BAR_W, 18};
    draw_card(c, {62, y + 2, BAR_X + BAR_W + 14 - 62, 40}, 20);
    c.fillStyle = "#DCEFF8";
    fill_box(c, trough, 9);
    c.fillStyle = shadow_colour(0.1);
    fill_box(c, {trough.x + 5, trough.y + 0.5, trough.w - 10, 2.8}, 1.4);
    {
        const auto kept = c.scoped_save();
        rounded_rect_path(c, trough.x, trough.y, trough.w, trough.h, 9);
        c.clip();
        const double full = BAR_W * run.thirst();
        c.fillStyle = vertical_gradient(trough.y, trough.bottom(), {{0, "#A9DEF6"}, {1, WATER_DEEP}});
        if (full > 0) {
            c.beginPath();
            c.moveTo(trough.x, trough.bottom());
            for (double d = 0;; d = std::min(d + 6, full)) {
                c.lineTo(trough.x + d, trough.y + 2.5 + 1.6 * std::sin(0.3 * d + 5 * t) + 0.45 * std::sin(6 * t));
                if (d >= full) break;
            }
            c.lineTo(trough.x + full, trough.bottom());
            c.fill();
            c.fillStyle = "rgba(255,255,255,.45)";
            if (full > 14) fill_box(c, {trough.x + 7, trough.y + 6.5, full - 12, 2.4}, 1.2);
        }
    }
    c.strokeStyle = PALETTE.plum.with_alpha(0.35f);
    c.lineWidth = 1;
    c.beginPath();
    for (int i = 1; i < run.level.goal; i++) {
        const double x = trough.x + trough.w * i / run.level.goal;
        c.moveTo(x, trough.y + 12);
        c.lineTo(x, trough.bottom() - 1);
    }
    c.stroke();
    c.strokeStyle = outline_colour(WATER);
    c.lineWidth = 1.5;
    rounded_rect_path(c, trough.x, trough.y, trough.w, trough.h, 9);
    c.stroke();
    paint_drop(c, {BAR_X - 5, y + 23}, 8.5);
}

static void paint_time(Ctx& c, const DripRun& run) {
    const Vec2 at = {std::min(run.fit.view.right(), 424.0) - 32, run.fit.hud_top + 22};
    const bool hurry = run.phase == Run::Phase::play && run.time_left < HURRY;
    const double left = run.time_left / run.level.time_limit, r = hurry ? 17 + 1.5 * std::sin(10 * run.t) : 17;
    draw_round_button(c, at, 21);
    if (left > 0) {
        c.fillStyle = hurry ? PALETTE.rose_deep : PALETTE.butter;
        c.beginPath();
        c.moveTo(at.x, at.y);
        c.arc(at.x, at.y, r - 2, -PI / 2, -PI / 2 + TAU * std::min(1.0, left));
        c.closePath();
        c.fill();
    }
    ring(c, outline_colour(hurry ? PALETTE.rose_deep : PALETTE.butter_deep), 2, at, r);
}

void paint_display(Ctx& c, const DripRun& run) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    paint_thirst(c, run);
    paint_time(c, run);
    draw_goal_stars(c, run, {BAR_X + BAR_W / 2, run.fit.hud_top + 54}, 20, 7, {true, run.spotless(), run.misses == 0});
}

// ---- the opening card's lessons, each a little film

// An arc with a head at its end; it runs clockwise where `to` is the larger angle.
static void bent_arrow(Ctx& c, Vec2 at, double r, double from, double to) {
    c.beginPath();
    c.arc(at.x, at.y, r, from, to, to < from);
    const Vec2 tip = at + Vec2{std::cos(to), std::sin(to)} * r;
    const double way = to + (to < from ? -PI / 2 : PI / 2);
    for (const double side : {-0.6, 0.6}) {
        c.moveTo(tip.x, tip.y);
        c.lineTo(tip.x - 7 * std::cos(way + side), tip.y - 7 * std::sin(way + side));
    }
    c.stroke();
}

static void small_spout(Ctx& c, double x, double y) {
    cel_box(c, {x - 7, y, 14, 17}, 4, "#D8D0DE", 1.5);
    c.fillStyle = "#7E7290";
    fill_oval(c, {x, y + 16.5}, 4.5, 1.6);
}

static void lesson_drag(Ctx& c, double t) {
    const double x = 16 * std::sin(3 * t);
    paint_drop(c, {0, -24 + std::fmod(40 * t, 14)}, 4.5);
    arrow(c, {0, 2}, {-26, 2}, PALETTE.plum);
    arrow(c, {0, 2}, {26, 2}, PALETTE.plum);
    draw_finger(c, {x, 18}, 0.55);
}

static void lesson_tap(Ctx& c, double t) {
    c.beginPath();
    c.moveTo(-26, 18);
    c.quadraticCurveTo(-12, 18, -10, 2);
    stroke_outlined(c, TONGUE_PINK, 8, 1.3);
    paint_drop(c, {-9, -18 + std::fmod(30 * t, 8)}, 4.5);
    draw_finger_taps(c, {14, 10}, t, 0.6);
}

static void lesson_sway(Ctx& c, double t) {
    const double x = 14 * std::sin(2.5 * t);
    bent_arrow(c, {0, -8}, 24, PI / 2, PI / 2 + 0.9);
    bent_arrow(c, {0, -8}, 24, PI / 2, PI / 2 - 0.9);
    small_spout(c, x, -28);
    paint_drop(c, {x, -4 + std::fmod(30 * t, 12)}, 3.6);
}

static void lesson_slip(Ctx& c, double t) {
    const double x = 8 * std::sin(4 * t);
    cel_box(c, {-30, 12, 60, 9}, 4.5, "#E4DDE9", 1.4);
    paint_bubble(c, {-20, 9}, 4, t);
    paint_bubble(c, {22, 8}, 5, t + 1);
    for (const double side : {-1.0, 1.0})
        for (const double y : {-6.0, 2.0}) {
            c.beginPath();
            c.moveTo(side * 22, y);
            c.lineTo(side * (28 + 2 * std::sin(8 * t)), y);
            c.stroke();
        }
    c.translate(x, 2);
    c.rotate(0.15 * std::sin(4 * t + 1));
    cel_oval(c, {0, 2}, 11, 9, "#F2A65A", 1.6);
    for (const double toe : {-8.0, -2.8, 2.8, 8.0}) cel_oval(c, {toe, -6 - (std::abs(toe) < 5 ? 2.5 : 0)}, 3.2, 3.8, "#F2A65A", 1.3);
}

static void lesson_gush(Ctx& c, double t, Colour skin) {
    small_spout(c, -8, -28);
    c.fillStyle = horizontal_gradient(-15, -1, {{0, "#8FD0F0"}, {0.5f, "#DCF4FF"}, {1, "#6DB8DE"}});
    fill_box(c, {-14, -11, 12, 36}, 3);
    c.fillStyle = "rgba(220,244,255,.95)";
    fill_oval(c, {-8, 24}, 14 + std::sin(12 * t), 4);
    cel_oval(c, {8, -25}, 9, 7, skin, 1.5, -0.4);
    for (const double y : {-29.0, -24.0, -20.0}) cel_oval(c, {0, y}, 3.4, 2.4, skin, 1.1);
    FipLook ginger;
    ginger.base_colour = 2;
    ginger.pattern = Pattern::solid;
    ginger.collar = NO_COLLAR;
    draw_fip(c, {.look = ginger, .x = 19 + std::sin(6 * t), .y = 24, .scale = 0.4, .pose = FipPose::walk, .t = t, .walk_phase = 1.4 * t, .shadow = false});
    c.lineWidth = 1.8;
    for (const double y : {10.0, 16.0}) {
        c.beginPath();
        c.moveTo(2, y);
        c.lineTo(7, y);
        c.stroke();
    }
}

static void lesson_bubble(Ctx& c, double t) {
    bent_arrow(c, {0, 0}, 25, -2.4, 0.7);
    paint_bubble(c, {0, 4 * std::sin(3 * t)}, 15, t);
}

static void paint_lesson(Ctx& c, Lesson lesson, double t, Colour skin) {
    c.fillStyle = "#E3F4EC";
    fill_disc(c, {0, 0}, 36);
    c.strokeStyle = outline_colour(PALETTE.mint);
    c.lineWidth = 1.4;
    c.stroke();
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 3;
    switch (lesson) {
        case Lesson::drag: return lesson_drag(c, t);
        case Lesson::tap: return lesson_tap(c, t);
        case Lesson::sway: return lesson_sway(c, t);
        case Lesson::slip: return lesson_slip(c, t);
        case Lesson::gush: return lesson_gush(c, t, skin);
        case Lesson::bubble: return lesson_bubble(c, t);
    }
}

// For levels without a lesson: drops fill the bar.
static void paint_aim(Ctx& c) {
    paint_drop(c, {-46, 16}, 11);
    c.lineWidth = 3.2;
    arrow(c, {-26, 14}, {-6, 14}, PALETTE.plum);
    c.fillStyle = "#DCEFF8";
    fill_box(c, {6, 5, 54, 18}, 9);
    c.fillStyle = WATER;
    fill_box(c, {6, 5, 36, 18}, 9);
    c.strokeStyle = outline_colour(WATER);
    c.lineWidth = 1.5;
    rounded_rect_path(c, 6, 5, 54, 18, 9);
    c.stroke();
}

void paint_cards(Ctx& c, const DripRun& run) {
    const Colour skin = SKINS[run.options.human_look.skin];
    draw_intro_card(c, run, {.centre = {200, 230}, .min_width = 150, .width_per_icon = 92, .extra_width = 30, .h = 140,
                             .draw_icon = [&](Ctx& c, int i, double t) { paint_lesson(c, run.level.lessons[size_t(i)], t, skin); }, .icons_y = 12,
                             .draw_without_icons = paint_aim,
                             .draw_level_mark = [](Ctx& c, Vec2 at) { paint_drop(c, at, 4); }, .level_marks_y = -48, .level_mark_spacing = 16});
    if (!run.ending) return;
    static constexpr std::string_view WON[] = {"Bowl time!", "Slurp!", "Slurp-tastic!", "Purr-fect drip!"};
    draw_end_card(c, run, {.title = run.ending->quit ? "See you soon!" : WON[run.ending->stars]});
}

// ---- hints

// Points to where the next drop comes down.
static void paint_way(Ctx& c, const DripRun& run, Vec2 face) {
    if (!run.level.laps_alone || run.caught >= 4 || (run.forming <= 0 && run.drops.empty())) return;
    const double aim = run.drops.empty() ? run.tip : run.drops.front().at.x;
    if (std::abs(aim - face.x) <= 22) return;
    const auto kept = c.scoped_save();
    const double side = aim > face.x ? 1 : -1;
    c.translate(face.x + side * (46 + 5 * std::sin(9 * run.t)), face.y - 12);
    c.scale(side, 1);
    c.beginPath();
    c.moveTo(-14, -7);
    for (const Vec2 p : {Vec2{2, -7}, {2, -15}, {18, 0}, {2, 15}, {2, 7}, {-14, 7}}) c.lineTo(p.x, p.y);
    c.closePath();
    c.fillStyle = PALETTE.butter;
    c.fill();
    c.strokeStyle = outline_colour(PALETTE.butter_deep);
    c.lineWidth = 2;
    c.stroke();
}

void paint_hints(Ctx& c, const DripRun& run) {
    if (run.phase != Run::Phase::play) return;
    const auto kept = c.scoped_save();
    const Vec2 face = run.fip.face();
    paint_way(c, run, face);

    const bool first_laps = run.options.level_index == 2 && run.own_laps < 3;
    const auto close = [&](const Drop& drop) { return drop.at.y > face.y - 210 && std::abs(drop.at.x - face.x) < 50; };
    if (first_laps && std::any_of(run.drops.begin(), run.drops.end(), close))
        draw_finger_taps(c, {face.x + (face.x < 200 ? 70 : -70), face.y - 30}, run.t);

    for (const Drop& drop : run.drops) {
        const double near = std::clamp((drop.at.y - TIP_Y) / (RIM - TIP_Y), 0.0, 1.0);
        c.fillStyle = "rgba(79,163,209,.22)";
        fill_oval(c, {drop.at.x, RIM - 2}, 6 + 8 * near, 2.4 + 1.4 * near);
    }
    if (run.level.spots.empty() || run.forming <= 0) return;
    c.strokeStyle = "rgba(79,163,209,.3)";
    c.lineWidth = 2.5;
    c.setLineDash({3, 7});
    c.beginPath();
    c.moveTo(run.tip, 202);
    c.lineTo(run.tip, 506);
    c.stroke();
}

}  // namespace tuft::drip
