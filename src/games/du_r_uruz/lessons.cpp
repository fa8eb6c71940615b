// The opening's pages: a small board, a hand that does what is needed, and a Fip that sits.
#include "games/common/cards.h"
#include "games/common/hud_parts.h"
#include "games/common/puzzle.h"
#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

// A page plays over and over: look, act, look what it did.
static constexpr double LOOP = 3.8, SAT = 1.7;
static constexpr LessonMove MOVE = {.begins_at = 1.1, .ends_at = 1.5};
static constexpr double CELL = 50, SMALL = 0.55;
static constexpr BoardLayout BOARD = {{-2 * CELL, -150}, CELL, 4, 4};
static constexpr Vec2 DOCK_POINT = {0, 88};

static void paint_floor(Ctx& c) {
    const Rect floor = BOARD.area().expanded(6);
    cel_box(c, floor, 14, "#EBC19B", 1.6, [&](Ctx& c) {
        c.fillStyle = "rgba(150,98,70,.16)";
        for (double y = floor.y + 14; y < floor.bottom(); y += 14) c.fillRect(floor.x, y, floor.w, 1.3);
    });
    paint_cells(c, BOARD, "rgba(122,74,126,.09)");
}

// On its way: turned by a tap, or carried to its seat.
static void paint_waiting(Ctx& c, const PourRun& run, const LessonPage& page, double t) {
    const Seat& seat = page.seat;
    if (page.turns) {
        const int turns = seat.turns - page.turns + (t >= 1.3);
        const double since = t - 1.3, u = since < 0 ? 1 : std::min(1.0, since / 0.22);
        const auto kept = c.scoped_save();
        c.translate(DOCK_POINT.x, DOCK_POINT.y);
        c.rotate(-(1 - smoothstep(u)) * PI / 2);
        return paint_fip(c, run, form_of(seat.pose, turns), {}, SMALL * CELL, {.squash = 0.2 * std::sin(PI * u)});
    }
    const Vec2 to = BOARD.to_stage(seat.middle());
    const double way = smoothstep((t - 0.5) / 1.1), size = SMALL + (1 - SMALL) * way;
    const Vec2 at = DOCK_POINT + (to - DOCK_POINT) * way;
    paint_fip(c, run, seat.form(), at, size * CELL, {.height = 6 * way, .eyes = way > 0 ? FipEyes::wide : FipEyes::open});
    draw_finger(c, at + Vec2{0, 24 + SMALL * LIFT * size});
}

static void paint_scene(Ctx& c, const PourRun& run, const LessonPage& page, double t) {
    Board board = parse_level(page.before);
    std::vector<Moving> moving = all_still(board);
    const bool acts = page.act && t >= MOVE.begins_at;
    if (acts) {
        const BoardMove move = *move_by_cell(board, *page.act);
        Moving& m = moving[size_t(move.id)];
        if (move.push) m.off = unit_vector(*move.push) * (-CELL * (1 - MOVE.progress(t)));
        else m.flap = MOVE.progress(t);
        apply_move(board, move);
    }
    const Seat seat = fit_at(board, page.seat.pose, page.seat.turns, page.seat.at).value_or(page.seat);
    const bool sat = t >= SAT;
    const double landed = t - SAT;
    if (sat) moving[size_t(seat.in)].bounce = std::max(0.0, 1 - 1.2 * landed);

    paint_floor(c);
    paint_board(c, board, {.layout = BOARD, .t = run.t, .moving = moving, .seat = sat ? seat.in : -1, .sitter = [&](Ctx& c) {
        const Form& form = seat.form();
        paint_fip(c, run, form, BOARD.to_stage(seat.middle()), CELL,
                  {.drop_centre = form.middle(), .flow_time = landed, .squash = 0.5 * std::exp(-7 * landed) * std::cos(16 * landed), .eyes = FipEyes::wide, .happy = landed > 0.9});
    }});
    if (!sat && !page.act) paint_waiting(c, run, page, t);
    if (page.act) draw_lesson_hand(c, MOVE, BOARD, *page.act, t);
    else if (page.turns) draw_lesson_tap(c, MOVE, DOCK_POINT + Vec2{12, 24}, t);
}

void paint_lessons(Ctx& c, const PourRun& run) {
    draw_intro_page(c, run, {.box = {40, 190, 320, 340}, .paint = [&](Ctx& c, int i, double since) {
        const Lesson lesson = run.level.lessons[size_t(i)];
        const double t = std::fmod(since, LOOP);
        paint_scene(c, run, MINI[int(lesson)], t);
        if (t < 2.2) return;
        draw_lesson_tick(c);
        if (lesson == Lesson::ooze) draw_star(c, {126, -136}, 15, true);
    }});
}

}  // namespace tuft::du_r_uruz
