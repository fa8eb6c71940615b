// What lies over the kitchen: the three stars as they stand, the opening's little films, the first hint, the card at the end.
#include "base/numbers.h"
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/sneak/picture.h"

namespace tuft::sneak {

// ---- signs

// An eye with a line through it: nobody saw anything. Or an open one, faint.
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

static void clock_sign(Ctx& c, Vec2 at, double r) {
    for (const Vec2 hand : {Vec2{0, -0.54}, Vec2{0.4, 0.16}}) line(c, PALETTE.plum, 2, {at, at + hand * r});
}

// ---- the display

static void paint_marks(Ctx& c, const SneakRun& run) {
    const StarGoals marks = run.star_goals();
    draw_card(c, {78, 2, 244, 46}, 23);
    eye_sign(c, {200, 22}, marks.is_unseen);
    if (run.times_caught) {
        c.fillStyle = outline_colour(PALETTE.rose_deep);
        c.font = "700 12px Fredoka, sans-serif";
        c.fillText("×" + number_text(run.times_caught), 184, 42);
    }
    small_fish(c, {270, 21}, 1.35, marks.has_bonus);
    draw_star(c, {218, 33}, 6.5, marks.is_unseen);
    draw_star(c, {288, 33}, 6.5, marks.has_bonus);
    draw_level_dots(c, run, {365, 22}, 10, 4);
}

static void paint_par(Ctx& c, const SneakRun& run) {
    const Vec2 at = {130, 22};
    const double left = std::clamp(1 - run.play_t / run.level.star_seconds, 0.0, 1.0);
    const auto kept = c.scoped_save();
    fill_disc(c, "#F1E6F4", at, 13);
    if (left > 0) {
        c.fillStyle = PALETTE.butter;
        c.beginPath();
        c.moveTo(at.x, at.y);
        c.arc(at.x, at.y, 13, -PI / 2, -PI / 2 + TAU * left);
        c.closePath();
        c.fill();
    }
    ring(c, outline_colour(left > 0 ? PALETTE.butter_deep : PALETTE.lilac), 1.6, at, 13);
    clock_sign(c, at, 13);
    draw_star(c, at + Vec2{18, 11}, 6.5, run.star_goals().is_quick);
}

void paint_display(Ctx& c, const SneakRun& run) {
    draw_quit_button(c, run);
    {
        const auto kept = c.scoped_save();
        c.translate(0, run.fit.hud_top);
        c.draw_cached(hash_of("sneak display", run.options.level_index, run.times_caught, run.has_eaten_bonus), [&] { paint_marks(c, run); });
        paint_par(c, run);
    }
    if (run.phase == Run::Phase::play && run.options.level_index == 0 && !run.has_sent_fip) draw_finger_taps(c, middle_of(HINT) + Vec2{0, 20}, run.t, 0.9);
}

// ---- the opening

// Floor tiles of 14, so many to the left, right, up and down; `lit` says which of them the human sees.
template <class Lit>
static void small_floor(Ctx& c, Cell first, Cell last, Lit&& lit) {
    for (int y = first.y; y <= last.y; y++)
        for (int x = first.x; x <= last.x; x++) {
            const Rect tile = {16.0 * x - 7, 16.0 * y - 7, 14, 14};
            fill_box(c, (x + y) % 2 ? Colour("#D6F0E3") : Colour("#FFF8EF"), tile, 3);
            if (lit(Cell{x, y})) fill_box(c, "rgba(255,205,90,.85)", tile, 3);
        }
}

static void small_fip(Ctx& c, const SneakRun& run, Vec2 feet, double size) {
    draw_fip(c, {.look = run.options.fip_look, .x = feet.x, .y = feet.y, .scale = size, .pose = FipPose::loaf, .eyes = FipEyes::slow, .shadow = false});
}

static void dashed(Ctx& c, Colour colour, double width, std::initializer_list<Vec2> points) {
    const auto kept = c.scoped_save();
    c.lineCap = Cap::butt;
    c.setLineDash({4, 4});
    c.strokeStyle = colour;
    c.lineWidth = width;
    c.beginPath();
    polyline_path(c, points);
    c.stroke();
}

// What doesn't move in a lesson's film.
static void paint_lesson_still(Ctx& c, const SneakRun& run, Lesson lesson) {
    constexpr Colour GAZE = "#F2B544";
    const auto none = [](Cell) { return false; };
    switch (lesson) {
        case Lesson::tap:
            small_floor(c, {-2, -1}, {2, 2}, none);
            for (const auto& [x, y, turned] : {std::tuple{-16, 16, 0.0}, {-16, 0, 0.0}, {0, 0, PI / 2}}) paw_print(c, {double(x), double(y)}, 6.5, PALETTE.plum.with_alpha(0.6f), turned);
            return;
        case Lesson::cone:
            small_floor(c, {-2, -1}, {2, 2}, [](Cell cell) { return std::abs(cell.x) <= cell.y + 1; });
            return draw_human_face(c, run.options.human_look, {0, -21}, 9);
        case Lesson::hide:
            small_fip(c, run, {4, 31}, 0.72);
            cel_box(c, {-40, -34, 80, 22}, 4, "#FBE9E4", 1.4, [](Ctx& c) {
                for (double x = -38; x < 40; x += 12) fill_box(c, "rgba(244,179,176,.45)", {x, -40, 6, 40}, 0);
            });
            for (int i = -4; i <= 4; i++) cel_box(c, {10.0 * i - 5, -14, 10, 8}, 4, PALETTE.rose, 1);
            return;
        case Lesson::walk:
            small_floor(c, {-2, -2}, {2, 2}, [](Cell cell) { return cell.y <= 0 && cell.x >= 0 && cell.x <= 1 - cell.y; });
            return draw_human_face(c, run.options.human_look, {-14, 6}, 9);
        case Lesson::crinkle: return;
        case Lesson::hum: {
            c.setLineDash({4, 4});
            c.strokeStyle = GAZE;
            c.lineWidth = 2.6;
            c.beginPath();
            c.arc(0, 18, 26, -0.8 * PI, -0.2 * PI);
            c.stroke();
            c.setLineDash({});
            return draw_human_face(c, run.options.human_look, {0, 12}, 13);
        }
        case Lesson::spoon: return;
        case Lesson::cupboard:
            cel_box(c, {-24, -20, 44, 42}, 5, DARK, 1.4);
            small_fip(c, run, {-2, 20}, 0.55);
            return cel_polygon(c, {{20, -20}, {32, -13}, {32, 26}, {20, 22}}, PALETTE.mint, 1.4);
        case Lesson::island:
            dashed(c, GAZE, 2.6, {{-17, -17}, {2, 4}});
            dashed(c, GAZE, 2.6, {{-18, -14}, {-5, 12}});
            small_fip(c, run, {21, 26}, 0.42);
            cel_box(c, {-9, 4, 24, 24}, 4, PALETTE.mint, 1.4);
            cel_box(c, {-12, -2, 30, 8}, 3, WORKTOP, 1.4);
            return draw_human_face(c, run.options.human_look, {-21, -18}, 9);
        case Lesson::all:
            paint_treat(c, {0, 14}, run.level.treat, 1.1);
            for (const Vec2 at : {Vec2{-18, -15}, {0, -22}, {18, -15}}) draw_star(c, at, 7, true);
            return;
    }
}

static void paint_lesson_moving(Ctx& c, Lesson lesson, double t) {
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
        case Lesson::crinkle: {
            const double shake = 2 * std::sin(20 * t) * (std::fmod(t, 1.4) < 0.7);
            paint_packet(c, {shake, 0}, -0.25 + 0.04 * shake, 1.35);
            for (const double side : {-1.0, 1.0})
                for (const double y : {-10.0, 8.0}) line(c, PALETTE.plum, 2, {{side * (25 + shake), y}, {side * (30 + shake), y + 0.3 * y}});
            return;
        }
        case Lesson::hum:
            c.font = "700 22px Fredoka, sans-serif";
            c.fillText("♪", -20, -4 + 3 * std::sin(4 * t));
            return c.fillText("♫", 20, -10 + 3 * std::cos(4 * t));
        case Lesson::spoon:
            paint_spoon(c, {0, -5}, -0.5 + 0.3 * std::sin(3 * t), 1.15);
            c.font = "700 13px Fredoka, sans-serif";
            return c.fillText("clatter!", 0, 25);
        default: return;
    }
}

static void paint_lesson(Ctx& c, const SneakRun& run, int i, double t) {
    const Lesson lesson = run.level.lessons[size_t(i)];
    c.draw_cached(hash_of("sneak cue", lesson, run.options.level_index), [&] {
        fill_disc(c, "#F1E6F4", {0, 0}, 40);
        const auto kept = c.scoped_save();
        c.beginPath();
        c.arc(0, 0, 40, 0, TAU);
        c.clip();
        paint_lesson_still(c, run, lesson);
    });
    paint_lesson_moving(c, lesson, t);
    ring(c, outline_colour(PALETTE.lilac), 1.5, {0, 0}, 40);
}

// ---- the cards

static void paint_won_for(Ctx& c, const SneakRun& run) {
    const StarGoals marks = run.star_goals();
    const auto faded = [&](bool won, auto&& paint) {
        const auto kept = c.scoped_save();
        if (!won) c.globalAlpha *= 0.35;
        paint();
    };
    faded(marks.is_quick, [&] {
        ring(c, PALETTE.plum, 2, {-46, 0}, 9);
        clock_sign(c, {-46, 0}, 9);
    });
    faded(marks.is_unseen, [&] { eye_sign(c, {0, 0}, true); });
    faded(marks.has_bonus, [&] { small_fish(c, {46, 0}, 1.2, true); });
}

void paint_cards(Ctx& c, const SneakRun& run) {
    static constexpr std::string_view TITLES[] = {"Snack snaffled!", "Sneaky!", "Purr-fect sneak!"};
    draw_intro_card(c, run, {.centre = {200, 330}, .title = run.level.name, .draw_icon = [&](Ctx& c, int i, double t) { paint_lesson(c, run, i, t); },
                        .draw_level_mark = [](Ctx& c, Vec2 at) { small_fish(c, at, 0.8, true); }});
    if (run.phase != Run::Phase::end) return;
    const Ending& end = *run.ending;
    draw_end_card(c, run, {.title = end.quit ? "See you soon!" : TITLES[std::clamp(end.stars, 1, 3) - 1], .centre = {200, 470},
                      .draw_star_reasons = [&](Ctx& c) { paint_won_for(c, run); }});
}

}  // namespace tuft::sneak
