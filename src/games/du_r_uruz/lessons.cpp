// Draws the pages of the opening. Each page shows a film, a short animation that repeats. In the film, a hand does what
// the page explains on a small board, and the Fip sits down at the end.
#include "games/common/cards.h"
#include "games/common/hud_parts.h"
#include "games/common/puzzle.h"
#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

static constexpr double FILM_SECONDS = 3.8;    // length of a film
// Moments of a film, in seconds since it began.
static constexpr double TURNS_AT = 1.3;        // the Fip turns, if the page shows that
static constexpr double SITS_AT = 1.7;         // the Fip lands in its seat
static constexpr double TICK_AT = 2.2;         // a tick appears
static constexpr LessonTiming MOVE = {.begins_at = 1.1, .ends_at = 1.5};

static constexpr double SMALL_CELL = 50;       // size of the small board's cells
static constexpr double WAITING_SCALE = 0.55;  // size of the waiting Fip, compared with its size on the board
static constexpr BoardLayout SMALL_BOARD = {{-2 * SMALL_CELL, -150}, SMALL_CELL, 4, 4};
static constexpr Vec2 WAITING_POINT = {0, 88};

static void board_floor(Ctx& c) {
    const Rect floor = SMALL_BOARD.area().expanded(6);
    cel_box(c, floor, 14, "#EBC19B", 1.6, [&](Ctx& c) {
        // gaps between the floorboards
        c.fillStyle = "rgba(150,98,70,.16)";
        for (double y = floor.y + 14; y < floor.bottom(); y += 14) c.fillRect(floor.x, y, floor.w, 1.3);
    });
    draw_cells(c, SMALL_BOARD, "rgba(122,74,126,.09)");
}

// Draws the Fip below the board as it is turned by a tap.
static void turning_fip(Ctx& c, const PourRun& run, const LessonPage& page, double t) {
    const bool has_turned = t >= TURNS_AT;
    const int turns = page.seat.turns - page.fip_turns + has_turned;
    const double turn_progress = has_turned ? std::min(1.0, (t - TURNS_AT) / 0.22) : 1;
    const auto kept = c.scoped_save();
    c.translate(WAITING_POINT.x, WAITING_POINT.y);
    c.rotate(-(1 - smoothstep(turn_progress)) * PI / 2);
    draw_fip_shape(c, run, shape_of(page.seat.pose, turns), {}, WAITING_SCALE * SMALL_CELL,
                   {.squash = 0.2 * std::sin(PI * turn_progress)});
}

// Draws the Fip and the hand that carries it to its seat.
static void fip_carried_by_hand(Ctx& c, const PourRun& run, const Seat& seat, double t) {
    const Vec2 to = SMALL_BOARD.to_stage(seat.middle());
    const double progress = smoothstep((t - 0.5) / 1.1);
    const double scale = WAITING_SCALE + (1 - WAITING_SCALE) * progress;
    const Vec2 at = WAITING_POINT + (to - WAITING_POINT) * progress;
    draw_fip_shape(c, run, seat.shape(), at, scale * SMALL_CELL,
                   {.height = 6 * progress, .eyes = progress > 0 ? FipEyes::wide : FipEyes::open});
    draw_finger(c, at + Vec2{0, 24 + WAITING_SCALE * CARRY_HEIGHT * scale});
}

static void seated_fip(Ctx& c, const PourRun& run, const Seat& seat, double since_landing) {
    draw_fip_shape(c, run, seat.shape(), SMALL_BOARD.to_stage(seat.middle()), SMALL_CELL, {
        .drop_centre = seat.shape().middle(),
        .flow_time = since_landing,
        .squash = 0.5 * std::exp(-7 * since_landing) * std::cos(16 * since_landing),
        .eyes = FipEyes::wide,
        .happy = since_landing > 0.9,
    });
}

// Makes the page's move on the board, and sets how much of it is visible after `t` seconds.
static void make_move(Board& board, std::vector<ThingMotion>& motions, const CellMove& shown_move, double t) {
    const BoardMove move = *move_by_cell(board, shown_move);
    ThingMotion& motion = motions[size_t(move.id)];
    if (move.push) motion.offset = unit_vector(*move.push) * (-SMALL_CELL * (1 - MOVE.progress(t)));
    else motion.opened = MOVE.progress(t);
    apply_move(board, move);
}

static void film(Ctx& c, const PourRun& run, const LessonPage& page, double t) {
    Board board = parse_board(page.plan);
    std::vector<ThingMotion> motions = motions_at_rest(board);
    if (page.move && t >= MOVE.begins_at) make_move(board, motions, *page.move, t);

    // Before the move, the Fip doesn't fit into its seat yet, so seat_at() may return nullopt.
    const Seat seat = seat_at(board, page.seat.pose, page.seat.turns, page.seat.at).value_or(page.seat);
    const double since_landing = t - SITS_AT;
    const bool sits = t >= SITS_AT;
    if (sits) motions[size_t(seat.holder)].bounce = std::max(0.0, 1 - 1.2 * since_landing);

    board_floor(c);
    draw_board(c, board, {
        .layout = SMALL_BOARD,
        .t = run.t,
        .motions = motions,
        .seat_holder = sits ? seat.holder : NO_THING,
        .draw_fip = [&](Ctx& c) { seated_fip(c, run, seat, since_landing); },
    });
    const bool shows_fip_below = !sits && !page.move;
    if (shows_fip_below) {
        if (page.fip_turns) turning_fip(c, run, page, t);
        else fip_carried_by_hand(c, run, page.seat, t);
    }
    if (page.move) draw_lesson_hand(c, MOVE, SMALL_BOARD, *page.move, t);
    else if (page.fip_turns) draw_lesson_tap(c, MOVE, WAITING_POINT + Vec2{12, 24}, t);
}

void draw_lessons(Ctx& c, const PourRun& run) {
    draw_intro_page(c, run, {.box = {40, 190, 320, 340}, .paint = [&](Ctx& c, int page, double page_t) {
        const Lesson lesson = run.level.lessons[size_t(page)];
        const double t = std::fmod(page_t, FILM_SECONDS);
        film(c, run, LESSON_PAGES[int(lesson)], t);
        if (t < TICK_AT) return;
        draw_lesson_tick(c);
        if (lesson == Lesson::overhang) draw_star(c, {126, -136}, 15, true);
    }});
}

}  // namespace tuft::du_r_uruz
