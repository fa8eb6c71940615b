// The display during play, the icons of the opening, and the cards at the beginning and the end.
#include "base/numbers.h"
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/sneak/picture.h"

namespace tuft::sneak {

// ---- signs for the goals ----

// Draws the sign for the goal that the Fip is never caught: a crossed-out eye. If the goal is missed, the eye isn't
// crossed out, and is fainter.
static void eye_sign(Ctx& c, Vec2 at, bool unseen) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    const Colour edge = unseen ? PALETTE.plum : PALETTE.plum.with_alpha(0.5f);
    c.beginPath();
    c.moveTo(-11, 0);
    c.quadraticCurveTo(0, -14, 11, 0);
    c.quadraticCurveTo(0, 14, -11, 0);
    c.closePath();
    c.fillStyle = "#FFFFFF";
    c.fill();
    c.strokeStyle = edge;
    c.lineWidth = 2;
    c.stroke();
    fill_disc(c, edge, {0, 0}, 4);
    if (!unseen) return;
    fill_disc(c, "#FFFFFF", {-1.4, -1.4}, 1.3);
    line(c, PALETTE.cream, 4.6, {{-11, 9}, {11, -9}});
    line(c, PALETTE.rose_deep, 2.4, {{-12, 9}, {12, -9}});
}

static void clock_hands(Ctx& c, Vec2 centre, double r) {
    for (const Vec2 hand : {Vec2{0, -0.54}, Vec2{0.4, 0.16}}) line(c, PALETTE.plum, 2, {centre, centre + hand * r});
}

// ---- the display ----

// Draws the card with the goals "unseen" and "bonus", and the dots for the levels.
static void draw_goals(Ctx& c, const SneakRun& run) {
    const StarGoals goals = run.star_goals();
    draw_card(c, {78, 2, 244, 46}, 23);
    eye_sign(c, {200, 22}, goals.is_unseen);
    if (run.times_caught) {
        c.fillStyle = outline_colour(PALETTE.rose_deep);
        c.font = "700 12px Fredoka, sans-serif";
        c.fillText("×" + number_text(run.times_caught), 184, 42);
    }
    draw_bonus_fish(c, {270, 21}, 1.35, goals.has_bonus);
    draw_star(c, {218, 33}, 6.5, goals.is_unseen);
    draw_star(c, {288, 33}, 6.5, goals.has_bonus);
    draw_level_dots(c, run, {365, 22}, 10, 4);
}

// Draws a clock that shows how much time is left for the goal "quick".
static void draw_clock(Ctx& c, const SneakRun& run) {
    constexpr Vec2 CENTRE = {130, 22};
    constexpr double RADIUS = 13;
    const double time_left = std::clamp(1 - run.play_t / run.level.star_seconds, 0.0, 1.0);  // 0 to 1
    const auto kept = c.scoped_save();
    fill_disc(c, "#F1E6F4", CENTRE, RADIUS);
    if (time_left > 0) {
        c.fillStyle = PALETTE.butter;
        c.beginPath();
        c.moveTo(CENTRE.x, CENTRE.y);
        c.arc(CENTRE.x, CENTRE.y, RADIUS, -PI / 2, -PI / 2 + TAU * time_left);
        c.closePath();
        c.fill();
    }
    ring(c, outline_colour(time_left > 0 ? PALETTE.butter_deep : PALETTE.lilac), 1.6, CENTRE, RADIUS);
    clock_hands(c, CENTRE, RADIUS);
    draw_star(c, CENTRE + Vec2{18, 11}, 6.5, run.star_goals().is_quick);
}

void draw_display(Ctx& c, const SneakRun& run) {
    draw_quit_button(c, run);
    {
        const auto kept = c.scoped_save();
        c.translate(0, run.fit.hud_top);
        const auto key = hash_of("sneak display", run.options.level_index, run.times_caught, run.has_eaten_bonus);
        c.draw_cached(key, [&] { draw_goals(c, run); });
        draw_clock(c, run);
    }
    const bool needs_hint = run.phase == Run::Phase::play && run.options.level_index == 0 && !run.has_sent_fip;
    if (needs_hint) draw_finger_taps(c, middle_of(HINTED_HIDING_PLACE) + Vec2{0, 20}, run.t, 0.9);
}

// ---- the icons of the opening ----

static constexpr Colour GAZE = "#F2B544";  // colour of lines that show where the human looks

// Draws small floor tiles. Cell (0, 0) is in the middle of the icon. `is_lit` says which cells the human sees.
template <class IsLit>
static void floor_tiles(Ctx& c, Cell first, Cell last, IsLit&& is_lit) {
    for (int y = first.y; y <= last.y; y++) {
        for (int x = first.x; x <= last.x; x++) {
            const Rect tile = {16.0 * x - 7, 16.0 * y - 7, 14, 14};
            fill_box(c, (x + y) % 2 ? Colour("#D6F0E3") : Colour("#FFF8EF"), tile, 3);
            if (is_lit(Cell{x, y})) fill_box(c, "rgba(255,205,90,.85)", tile, 3);
        }
    }
}

static void resting_fip(Ctx& c, const SneakRun& run, Vec2 feet, double size) {
    draw_fip(c, {.look = run.options.fip_look,
                 .x = feet.x,
                 .y = feet.y,
                 .scale = size,
                 .pose = FipPose::loaf,
                 .eyes = FipEyes::half_closed,
                 .shadow = false});
}

static void line_of_sight(Ctx& c, Vec2 from, Vec2 to) {
    const auto kept = c.scoped_save();
    c.lineCap = Cap::butt;
    c.setLineDash({4, 4});
    c.strokeStyle = GAZE;
    c.lineWidth = 2.6;
    c.beginPath();
    polyline_path(c, {from, to});
    c.stroke();
}

static void paw_prints_icon(Ctx& c) {
    floor_tiles(c, {-2, -1}, {2, 2}, [](Cell) { return false; });
    const Colour colour = PALETTE.plum.with_alpha(0.6f);
    paw_print(c, {-16, 16}, 6.5, colour, 0);
    paw_print(c, {-16, 0}, 6.5, colour, 0);
    paw_print(c, {0, 0}, 6.5, colour, PI / 2);
}

static void table_icon(Ctx& c, const SneakRun& run) {
    resting_fip(c, run, {4, 31}, 0.72);
    cel_box(c, {-40, -34, 80, 22}, 4, "#FBE9E4", 1.4, [](Ctx& c) {
        for (double x = -38; x < 40; x += 12) fill_box(c, "rgba(244,179,176,.45)", {x, -40, 6, 40}, 0);
    });
    // the lower edge of the tablecloth
    for (int i = -4; i <= 4; i++) cel_box(c, {10.0 * i - 5, -14, 10, 8}, 4, PALETTE.rose, 1);
}

// Draws the human's face, and a dashed arc that shows how far it sees while it hums.
static void humming_icon(Ctx& c, const SneakRun& run) {
    c.setLineDash({4, 4});
    c.strokeStyle = GAZE;
    c.lineWidth = 2.6;
    c.beginPath();
    c.arc(0, 18, 26, -0.8 * PI, -0.2 * PI);
    c.stroke();
    c.setLineDash({});
    draw_human_face(c, run.options.human_look, {0, 12}, 13);
}

static void cupboard_icon(Ctx& c, const SneakRun& run) {
    cel_box(c, {-24, -20, 44, 42}, 5, DARK_INSIDE, 1.4);
    resting_fip(c, run, {-2, 20}, 0.55);
    cel_polygon(c, {{20, -20}, {32, -13}, {32, 26}, {20, 22}}, PALETTE.mint, 1.4);  // the open door
}

static void island_icon(Ctx& c, const SneakRun& run) {
    line_of_sight(c, {-17, -17}, {2, 4});
    line_of_sight(c, {-18, -14}, {-5, 12});
    resting_fip(c, run, {21, 26}, 0.42);
    cel_box(c, {-9, 4, 24, 24}, 4, PALETTE.mint, 1.4);
    cel_box(c, {-12, -2, 30, 8}, 3, WORKTOP, 1.4);
    draw_human_face(c, run.options.human_look, {-21, -18}, 9);
}

// Draws the parts of an icon that don't move.
static void draw_still_icon(Ctx& c, const SneakRun& run, Lesson lesson) {
    const HumanLook& human_look = run.options.human_look;
    switch (lesson) {
        case Lesson::tap: return paw_prints_icon(c);
        case Lesson::cone:
            floor_tiles(c, {-2, -1}, {2, 2}, [](Cell cell) { return std::abs(cell.x) <= cell.y + 1; });
            return draw_human_face(c, human_look, {0, -21}, 9);
        case Lesson::hide: return table_icon(c, run);
        case Lesson::walk:
            floor_tiles(c, {-2, -2}, {2, 2}, [](Cell cell) {
                return cell.y <= 0 && cell.x >= 0 && cell.x <= 1 - cell.y;
            });
            return draw_human_face(c, human_look, {-14, 6}, 9);
        case Lesson::hum: return humming_icon(c, run);
        case Lesson::cupboard: return cupboard_icon(c, run);
        case Lesson::island: return island_icon(c, run);
        case Lesson::all:
            draw_treat(c, {0, 14}, run.level.treat, 1.1);
            for (const Vec2 at : {Vec2{-18, -15}, {0, -22}, {18, -15}}) draw_star(c, at, 7, true);
            return;
        case Lesson::crinkle:
        case Lesson::spoon: return;  // everything in these icons moves
    }
}

// Draws a packet of crisps that shakes for half of the time, with two lines on each side.
static void crinkling_packet(Ctx& c, double t) {
    const bool shakes = std::fmod(t, 1.4) < 0.7;
    const double offset = 2 * std::sin(20 * t) * shakes;
    draw_packet(c, {offset, 0}, -0.25 + 0.04 * offset, 1.35);
    for (const double side : {-1.0, 1.0}) {
        for (const double y : {-10.0, 8.0})
            line(c, PALETTE.plum, 2, {{side * (25 + offset), y}, {side * (30 + offset), y + 0.3 * y}});
    }
}

// Draws the parts of an icon that move. `t` is in seconds.
static void draw_moving_icon(Ctx& c, Lesson lesson, double t) {
    const auto kept = c.scoped_save();
    c.fillStyle = PALETTE.plum;
    c.textAlign = Align::center;
    switch (lesson) {
        case Lesson::tap: return draw_finger_taps(c, {17, 6}, t, 0.62);
        case Lesson::walk: {
            const double x = -22 + 40 * std::fmod(0.5 * t, 1);
            c.lineWidth = 2.4;
            return arrow(c, {x, 22}, {x + 14, 22}, PALETTE.plum);
        }
        case Lesson::crinkle: return crinkling_packet(c, t);
        case Lesson::hum:
            c.font = "700 22px Fredoka, sans-serif";
            c.fillText("♪", -20, -4 + 3 * std::sin(4 * t));
            return c.fillText("♫", 20, -10 + 3 * std::cos(4 * t));
        case Lesson::spoon:
            draw_spoon(c, {0, -5}, -0.5 + 0.3 * std::sin(3 * t), 1.15);
            c.font = "700 13px Fredoka, sans-serif";
            return c.fillText("clatter!", 0, 25);
        default: return;
    }
}

// Draws icon `i` of the level's opening in a round frame.
static void draw_lesson(Ctx& c, const SneakRun& run, int i, double t) {
    constexpr double RADIUS = 40;
    const Lesson lesson = run.level.lessons[size_t(i)];
    c.draw_cached(hash_of("sneak cue", lesson, run.options.level_index), [&] {
        fill_disc(c, "#F1E6F4", {0, 0}, RADIUS);
        const auto kept = c.scoped_save();
        c.beginPath();
        c.arc(0, 0, RADIUS, 0, TAU);
        c.clip();
        draw_still_icon(c, run, lesson);
    });
    draw_moving_icon(c, lesson, t);
    ring(c, outline_colour(PALETTE.lilac), 1.5, {0, 0}, RADIUS);
}

// ---- the cards ----

// Draws a sign for each goal. The signs of missed goals are faint.
static void draw_star_reasons(Ctx& c, const SneakRun& run) {
    const StarGoals goals = run.star_goals();
    const auto draw_sign = [&](bool is_met, auto&& paint) {
        const auto kept = c.scoped_save();
        if (!is_met) c.globalAlpha *= 0.35;
        paint();
    };
    draw_sign(goals.is_quick, [&] {
        ring(c, PALETTE.plum, 2, {-46, 0}, 9);
        clock_hands(c, {-46, 0}, 9);
    });
    draw_sign(goals.is_unseen, [&] { eye_sign(c, {0, 0}, true); });
    draw_sign(goals.has_bonus, [&] { draw_bonus_fish(c, {46, 0}, 1.2, true); });
}

void draw_cards(Ctx& c, const SneakRun& run) {
    // For one, two and three stars.
    static constexpr std::string_view TITLES[] = {"Snack snaffled!", "Sneaky!", "Purr-fect sneak!"};
    draw_intro_card(c, run, {.centre = {200, 330},
                             .title = run.level.name,
                             .draw_icon = [&](Ctx& c, int i, double t) { draw_lesson(c, run, i, t); },
                             .draw_level_mark = [](Ctx& c, Vec2 at) { draw_bonus_fish(c, at, 0.8, true); }});
    if (run.phase != Run::Phase::end) return;
    const Ending& end = *run.ending;
    const std::string_view title = end.quit ? "See you soon!" : TITLES[std::clamp(end.stars, 1, 3) - 1];
    draw_end_card(c, run, {.title = title,
                           .centre = {200, 470},
                           .draw_star_reasons = [&](Ctx& c) { draw_star_reasons(c, run); }});
}

}  // namespace tuft::sneak
