// Draws everything on top of the kitchen: the display, the opening card with its lessons, the end card, and hints
// during play.
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/drip/picture.h"

namespace tuft::drip {

static constexpr double BAR_X = 86, BAR_WIDTH = 204;  // left edge and width of the thirst bar
static constexpr double HURRY_SECONDS = 10;           // when fewer seconds are left, the clock turns red
static constexpr Colour PALE_WATER = "#DCEFF8";       // the part of the thirst bar that is still empty

Vec2 thirst_bar_end(const DripRun& run) { return {BAR_X + BAR_WIDTH * run.quenched(), run.fit.hud_top + 22}; }

// ---- the display ----

// Draws the water in the thirst bar, with small waves. `w` is its width.
static void bar_water(Ctx& c, const Rect& trough, double w, double t) {
    constexpr double STEP = 6;  // distance between the points of the surface
    const auto kept = c.scoped_save();
    rounded_rect_path(c, trough.x, trough.y, trough.w, trough.h, 9);
    c.clip();
    if (w <= 0) return;

    c.fillStyle = vertical_gradient(trough.y, trough.bottom(), {{0, "#A9DEF6"}, {1, DEEP_WATER}});
    c.beginPath();
    c.moveTo(trough.x, trough.bottom());
    for (double x = 0;; x = std::min(x + STEP, w)) {
        c.lineTo(trough.x + x, trough.y + 2.5 + 1.6 * std::sin(0.3 * x + 5 * t) + 0.45 * std::sin(6 * t));
        if (x >= w) break;
    }
    c.lineTo(trough.x + w, trough.bottom());
    c.fill();
    c.fillStyle = "rgba(255,255,255,.45)";
    if (w > 14) fill_box(c, {trough.x + 7, trough.y + 6.5, w - 12, 2.4}, 1.2);
}

// Draws short lines that divide the thirst bar into one section for each drop.
static void bar_divisions(Ctx& c, const Rect& trough, int drops) {
    c.strokeStyle = PALETTE.plum.with_alpha(0.35f);
    c.lineWidth = 1;
    c.beginPath();
    for (int i = 1; i < drops; i++) {
        const double x = trough.x + trough.w * i / drops;
        c.moveTo(x, trough.y + 12);
        c.lineTo(x, trough.bottom() - 1);
    }
    c.stroke();
}

static void thirst_bar(Ctx& c, const DripRun& run) {
    const double top = run.fit.hud_top;
    const Rect trough = {BAR_X, top + 13, BAR_WIDTH, 18};
    draw_card(c, {62, top + 2, BAR_X + BAR_WIDTH + 14 - 62, 40}, 20);
    c.fillStyle = PALE_WATER;
    fill_box(c, trough, 9);
    c.fillStyle = shadow_colour(0.1);
    fill_box(c, {trough.x + 5, trough.y + 0.5, trough.w - 10, 2.8}, 1.4);

    bar_water(c, trough, BAR_WIDTH * run.quenched(), run.t);
    bar_divisions(c, trough, run.level.goal);
    c.strokeStyle = outline_colour(WATER);
    c.lineWidth = 1.5;
    rounded_rect_path(c, trough.x, trough.y, trough.w, trough.h, 9);
    c.stroke();
    draw_drop(c, {BAR_X - 5, top + 23}, 8.5);
}

// Draws a clock whose coloured sector shows how much time is left.
static void clock_face(Ctx& c, const DripRun& run) {
    const Vec2 at = {std::min(run.fit.view.right(), 424.0) - 32, run.fit.hud_top + 22};
    const bool is_urgent = run.phase == Run::Phase::play && run.time_left < HURRY_SECONDS;
    const double share_left = run.time_left / run.level.time_limit;
    const double r = is_urgent ? 17 + 1.5 * std::sin(10 * run.t) : 17;
    draw_round_button(c, at, 21);
    if (share_left > 0) {
        c.fillStyle = is_urgent ? PALETTE.rose_deep : PALETTE.butter;
        c.beginPath();
        c.moveTo(at.x, at.y);
        c.arc(at.x, at.y, r - 2, -PI / 2, -PI / 2 + TAU * std::min(1.0, share_left));
        c.closePath();
        c.fill();
    }
    ring(c, outline_colour(is_urgent ? PALETTE.rose_deep : PALETTE.butter_deep), 2, at, r);
}

void draw_display(Ctx& c, const DripRun& run) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    thirst_bar(c, run);
    clock_face(c, run);
    const Vec2 stars_at = {BAR_X + BAR_WIDTH / 2, run.fit.hud_top + 54};
    draw_goal_stars(c, run, stars_at, 20, 7, {true, run.is_unharmed(), run.missed == 0});
}

// ---- lessons on the opening card. Each is an animated icon around (0, 0); `t` is in seconds. ----

// Draws an arc with an arrowhead at the angle `to`. If `to` is larger than `from`, the arrow points clockwise.
static void bent_arrow(Ctx& c, Vec2 centre, double r, double from, double to) {
    const bool is_counterclockwise = to < from;
    c.beginPath();
    c.arc(centre.x, centre.y, r, from, to, is_counterclockwise);
    const Vec2 tip = centre + Vec2{std::cos(to), std::sin(to)} * r;
    const double direction = to + (is_counterclockwise ? -PI / 2 : PI / 2);
    for (const double side : {-0.6, 0.6}) {
        c.moveTo(tip.x, tip.y);
        c.lineTo(tip.x - 7 * std::cos(direction + side), tip.y - 7 * std::sin(direction + side));
    }
    c.stroke();
}

static void small_spout(Ctx& c, double x, double y) {
    cel_box(c, {x - 7, y, 14, 17}, 4, STEEL, 1.5);
    c.fillStyle = "#7E7290";
    fill_oval(c, {x, y + 16.5}, 4.5, 1.6);
}

static void drag_lesson(Ctx& c, double t) {
    const double finger_x = 16 * std::sin(3 * t);
    draw_drop(c, {0, -24 + std::fmod(40 * t, 14)}, 4.5);
    arrow(c, {0, 2}, {-26, 2}, PALETTE.plum);
    arrow(c, {0, 2}, {26, 2}, PALETTE.plum);
    draw_finger(c, {finger_x, 18}, 0.55);
}

static void tap_lesson(Ctx& c, double t) {
    c.beginPath();  // a tongue
    c.moveTo(-26, 18);
    c.quadraticCurveTo(-12, 18, -10, 2);
    stroke_outlined(c, TONGUE_PINK, 8, 1.3);
    draw_drop(c, {-9, -18 + std::fmod(30 * t, 8)}, 4.5);
    draw_finger_taps(c, {14, 10}, t, 0.6);
}

static void sway_lesson(Ctx& c, double t) {
    const double spout_x = 14 * std::sin(2.5 * t);
    bent_arrow(c, {0, -8}, 24, PI / 2, PI / 2 + 0.9);
    bent_arrow(c, {0, -8}, 24, PI / 2, PI / 2 - 0.9);
    small_spout(c, spout_x, -28);
    draw_drop(c, {spout_x, -4 + std::fmod(30 * t, 12)}, 3.6);
}

static void slip_lesson(Ctx& c, double t) {
    constexpr Colour FUR = "#F2A65A";
    const double paw_x = 8 * std::sin(4 * t);
    cel_box(c, {-30, 12, 60, 9}, 4.5, "#E4DDE9", 1.4);  // the rim
    draw_soap_bubble(c, {-20, 9}, 4, t);
    draw_soap_bubble(c, {22, 8}, 5, t + 1);

    // lines that show the movement
    for (const double side : {-1.0, 1.0}) {
        for (const double y : {-6.0, 2.0}) {
            c.beginPath();
            c.moveTo(side * 22, y);
            c.lineTo(side * (28 + 2 * std::sin(8 * t)), y);
            c.stroke();
        }
    }

    // a sliding paw
    c.translate(paw_x, 2);
    c.rotate(0.15 * std::sin(4 * t + 1));
    cel_oval(c, {0, 2}, 11, 9, FUR, 1.6);
    for (const double toe_x : {-8.0, -2.8, 2.8, 8.0}) {
        const bool is_inner = std::abs(toe_x) < 5;
        cel_oval(c, {toe_x, -6 - (is_inner ? 2.5 : 0)}, 3.2, 3.8, FUR, 1.3);
    }
}

static void gush_lesson(Ctx& c, double t, Colour skin) {
    small_spout(c, -8, -28);
    c.fillStyle = horizontal_gradient(-15, -1, {{0, "#8FD0F0"}, {0.5f, "#DCF4FF"}, {1, "#6DB8DE"}});
    fill_box(c, {-14, -11, 12, 36}, 3);
    c.fillStyle = "rgba(220,244,255,.95)";
    fill_oval(c, {-8, 24}, 14 + std::sin(12 * t), 4);

    // the human's hand on the spout
    cel_oval(c, {8, -25}, 9, 7, skin, 1.5, -0.4);
    for (const double y : {-29.0, -24.0, -20.0}) cel_oval(c, {0, y}, 3.4, 2.4, skin, 1.1);

    // a Fip that walks away from the water
    FipLook ginger;
    ginger.base_colour = 2;
    ginger.pattern = Pattern::solid;
    ginger.collar = NO_COLLAR;
    draw_fip(c, {.look = ginger,
                 .x = 19 + std::sin(6 * t),
                 .y = 24,
                 .scale = 0.4,
                 .pose = FipPose::walk,
                 .t = t,
                 .walk_phase = 1.4 * t,
                 .shadow = false});
    c.lineWidth = 1.8;
    for (const double y : {10.0, 16.0}) {
        c.beginPath();
        c.moveTo(2, y);
        c.lineTo(7, y);
        c.stroke();
    }
}

static void bubble_lesson(Ctx& c, double t) {
    bent_arrow(c, {0, 0}, 25, -2.4, 0.7);
    draw_soap_bubble(c, {0, 4 * std::sin(3 * t)}, 15, t);
}

static void lesson_icon(Ctx& c, Lesson lesson, double t, Colour skin) {
    c.fillStyle = "#E3F4EC";
    fill_disc(c, {0, 0}, 36);
    c.strokeStyle = outline_colour(PALETTE.mint);
    c.lineWidth = 1.4;
    c.stroke();

    // The lessons draw their lines in this style.
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 3;
    switch (lesson) {
        case Lesson::drag: return drag_lesson(c, t);
        case Lesson::tap: return tap_lesson(c, t);
        case Lesson::sway: return sway_lesson(c, t);
        case Lesson::slip: return slip_lesson(c, t);
        case Lesson::gush: return gush_lesson(c, t, skin);
        case Lesson::bubble: return bubble_lesson(c, t);
    }
}

// Draws an arrow from a drop to the thirst bar, because the player has to fill the bar with drops. Levels without
// lessons show this icon.
static void goal_icon(Ctx& c) {
    draw_drop(c, {-46, 16}, 11);
    c.lineWidth = 3.2;
    arrow(c, {-26, 14}, {-6, 14}, PALETTE.plum);
    c.fillStyle = PALE_WATER;
    fill_box(c, {6, 5, 54, 18}, 9);
    c.fillStyle = WATER;
    fill_box(c, {6, 5, 36, 18}, 9);
    c.strokeStyle = outline_colour(WATER);
    c.lineWidth = 1.5;
    rounded_rect_path(c, 6, 5, 54, 18, 9);
    c.stroke();
}

// ---- cards ----

static void opening_card(Ctx& c, const DripRun& run) {
    const Colour skin = SKINS[run.options.human_look.skin];
    const auto draw_lesson = [&](Ctx& c, int i, double t) { lesson_icon(c, run.level.lessons[size_t(i)], t, skin); };
    draw_intro_card(c, run, {.centre = {200, 230},
                             .min_width = 150,
                             .width_per_icon = 92,
                             .extra_width = 30,
                             .h = 140,
                             .draw_icon = draw_lesson,
                             .icons_y = 12,
                             .draw_without_icons = goal_icon,
                             .draw_level_mark = [](Ctx& c, Vec2 at) { draw_drop(c, at, 4); },
                             .level_marks_y = -48,
                             .level_mark_spacing = 16});
}

void draw_cards(Ctx& c, const DripRun& run) {
    static constexpr std::string_view TITLES_BY_STARS[] = {"Bowl time!", "Slurp!", "Slurp-tastic!", "Purr-fect drip!"};
    opening_card(c, run);
    if (!run.ending) return;
    draw_end_card(c, run, {.title = run.ending->quit ? "See you soon!" : TITLES_BY_STARS[run.ending->stars]});
}

// ---- hints ----

// Draws an arrow beside the Fip's face, which points to the next drop. The arrow only appears in levels in which the
// Fip laps by itself, until the Fip has caught four drops.
static void direction_arrow(Ctx& c, const DripRun& run, Vec2 face) {
    constexpr int DROPS_WITH_HINT = 4;
    const bool has_next_drop = run.forming_radius > 0 || !run.drops.empty();
    if (!run.level.laps_automatically || run.caught >= DROPS_WITH_HINT || !has_next_drop) return;
    const double drop_x = run.drops.empty() ? run.spout_x : run.drops.front().at.x;
    if (std::abs(drop_x - face.x) <= 22) return;

    const auto kept = c.scoped_save();
    const double side = drop_x > face.x ? 1 : -1;
    c.translate(face.x + side * (46 + 5 * std::sin(9 * run.t)), face.y - 12);
    c.scale(side, 1);
    c.beginPath();
    c.moveTo(-14, -7);
    for (const Vec2 corner : {Vec2{2, -7}, {2, -15}, {18, 0}, {2, 15}, {2, 7}, {-14, 7}}) c.lineTo(corner.x, corner.y);
    c.closePath();
    c.fillStyle = PALETTE.butter;
    c.fill();
    c.strokeStyle = outline_colour(PALETTE.butter_deep);
    c.lineWidth = 2;
    c.stroke();
}

// Draws a tapping hand while a drop comes near, in the first level in which the player has to tap. The hand doesn't
// appear any more after three taps.
static void tap_hint(Ctx& c, const DripRun& run, Vec2 face) {
    constexpr int FIRST_LEVEL_WITH_TAPS = 2, TAPS_WITH_HINT = 3;
    if (run.options.level_index != FIRST_LEVEL_WITH_TAPS || run.player_laps >= TAPS_WITH_HINT) return;
    const auto is_close = [&](const Drop& drop) {
        return drop.at.y > face.y - 210 && std::abs(drop.at.x - face.x) < 50;
    };
    if (std::none_of(run.drops.begin(), run.drops.end(), is_close)) return;
    const double hand_from_face = face.x < 200 ? 70 : -70;
    draw_finger_taps(c, {face.x + hand_from_face, face.y - 30}, run.t);
}

// Draws a shadow on the rim below each drop. It grows while the drop falls.
static void drop_shadows(Ctx& c, const DripRun& run) {
    for (const Drop& drop : run.drops) {
        const double fallen = std::clamp((drop.at.y - SPOUT_Y) / (RIM_Y - SPOUT_Y), 0.0, 1.0);
        c.fillStyle = "rgba(79,163,209,.22)";
        fill_oval(c, {drop.at.x, RIM_Y - 2}, 6 + 8 * fallen, 2.4 + 1.4 * fallen);
    }
}

// Draws a dotted line below the spout while a drop forms, in levels in which the spout doesn't sway.
static void drop_path(Ctx& c, const DripRun& run) {
    if (run.level.spout_spots.empty() || run.forming_radius <= 0) return;
    c.strokeStyle = "rgba(79,163,209,.3)";
    c.lineWidth = 2.5;
    c.setLineDash({3, 7});
    c.beginPath();
    c.moveTo(run.spout_x, 202);
    c.lineTo(run.spout_x, 506);
    c.stroke();
}

void draw_hints(Ctx& c, const DripRun& run) {
    if (run.phase != Run::Phase::play) return;
    const auto kept = c.scoped_save();
    const Vec2 face = run.fip.face();
    direction_arrow(c, run, face);
    tap_hint(c, run, face);
    drop_shadows(c, run);
    drop_path(c, run);
}

}  // namespace tuft::drip
