// Draws the pages of the opening. Each page has a short demonstration that repeats: a hand makes the one move that
// solves a small board, and the light spreads to the board's targets.
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/common/puzzle.h"
#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

static constexpr double DEMO_SECONDS = 3.6;  // duration of a demonstration
static constexpr double LIT_AFTER = 2;       // seconds from the demonstration's start until its targets look lit
static constexpr LessonTiming MOVE;            // the times at which the hand begins and ends its move
static constexpr double SMALL_CELL = 52;     // size of the small board's cells
static constexpr double THING_SCALE = SMALL_CELL / CELL_SIZE;

// One moment of a demonstration.
struct Demo {
    const SunbeamRun& run;  // has the look of the Fip, and the time that moves leaves and dust
    double t;               // seconds since the demonstration began
    CellMove shown_move;    // the move that the hand makes
    BoardMove move;         // `shown_move` as a move of a thing
    Thing moved_before;     // the moved thing as it was before the move
    Board board;            // the board, on which the move is already made when the hand begins it
    Light light;
    BoardLayout layout;

    bool has_moved() const { return t >= MOVE.begins_at; }
};

static Demo demo_at(const SunbeamRun& run, const LessonPage& page, double t) {
    Board board = parse_board(page.plan);
    const BoardMove move = *move_by_cell(board, page.move);
    const Thing before = board.things[size_t(move.id)];
    if (t >= MOVE.begins_at) apply_move(board, move);
    return {
        .run = run,
        .t = t,
        .shown_move = page.move,
        .move = move,
        .moved_before = before,
        .board = board,
        .light = trace_light(board),
        .layout = {{-2 * SMALL_CELL, -74}, SMALL_CELL, board.cols, board.rows},
    };
}

// Moves the origin to the foot of a thing on the small board. `at` is the upper left corner of its cell, in cells.
static void translate_to_foot(Ctx& c, const BoardLayout& layout, Vec2 at) {
    const Vec2 foot = layout.to_stage(at + Vec2{0.5, 0.5}) + Vec2{0, 6};
    c.translate(foot.x, foot.y);
    c.scale(THING_SCALE);
}

static void tiled_floor(Ctx& c, const BoardLayout& layout) {
    c.fillStyle = GROUT;
    fill_box(c, layout.area().expanded(6), 12);
    draw_tiles(c, layout);
}

// Returns how far the light has spread, in cells. The light disappears when the move begins, and spreads again after
// the move.
static double light_reach(double t) {
    if (t < MOVE.begins_at) return 99;
    if (t < MOVE.ends_at) return 0;
    return 14 * (t - MOVE.ends_at);
}

static void light_and_suns(Ctx& c, const Demo& demo) {
    Vec2 cushion;
    for (const Target& target : demo.board.targets)
        if (!target.is_seedling) cushion = demo.layout.to_stage(cell_centre(target.at));
    draw_light(c, demo.light.segments, {
        .layout = demo.layout,
        .reach = light_reach(demo.t),
        .t = demo.run.t,
        .cushion = cushion,
        .margin = 6,
    });
    for (const Sun& sun : demo.board.suns) {
        const Vec2 at = demo.layout.to_stage(cell_centre(sun.at) + unit_vector(sun.direction) * 0.2);
        draw_sun_glow(c, at, 28, 0.8);
        draw_sun_mark(c, at, 9, true);
    }
}

static void cushion_with_fip(Ctx& c, const SunbeamRun& run, bool is_lit) {
    draw_cushion(c, is_lit);
    draw_fip(c, {
        .look = run.options.fip_look,
        .y = 2,
        .scale = 0.62,
        .pose = is_lit ? FipPose::loaf : FipPose::sit,
        .dir = -1,
        .t = run.t,
        .eyes = is_lit ? FipEyes::closed : FipEyes::by_pose,
    });
}

static void draw_demo_target(Ctx& c, const Demo& demo, size_t index) {
    const Target& target = demo.board.targets[index];
    const bool is_lit = demo.light.is_lit(index) && demo.t > LIT_AFTER;
    const auto kept = c.scoped_save();
    translate_to_foot(c, demo.layout, to_vec(target.at));
    if (target.is_seedling) draw_seedling(c, is_lit ? 1 : 0, demo.run.t);
    else cushion_with_fip(c, demo.run, is_lit);
    if (!is_lit) return;

    const double rise = 10 * (demo.t - LIT_AFTER);
    c.fillStyle = "#F2A7B8";
    heart(c, 14, -40 - rise, 5);
}

static void draw_demo_thing(Ctx& c, const Demo& demo, size_t id) {
    const Thing& thing = demo.board.things[id];
    Vec2 at = to_vec(thing.at);
    double angle = pane_angle(thing);
    if (int(id) == demo.move.id && demo.has_moved()) {
        const Vec2 start = to_vec(demo.moved_before.at);
        const double progress = MOVE.progress(demo.t);
        at = start + (at - start) * progress;
        const bool is_turn = !demo.move.push;
        if (is_turn) angle = pane_angle(demo.moved_before) + PI / 2 * progress;
    }
    const auto kept = c.scoped_save();
    translate_to_foot(c, demo.layout, at);
    const bool is_moving = MOVE.is_running(demo.t);
    draw_thing(c, thing, {
        .angle = angle,
        .is_turning = is_moving,
        .t = demo.run.t,
        .is_lit = !is_moving && demo.light.hits_thing(int(id)),
    });
}

static void draw_demo(Ctx& c, const Demo& demo) {
    tiled_floor(c, demo.layout);
    light_and_suns(c, demo);
    for (size_t i = 0; i < demo.board.targets.size(); i++) draw_demo_target(c, demo, i);
    for (size_t id = 0; id < demo.board.things.size(); id++) draw_demo_thing(c, demo, id);
    draw_lesson_hand(c, MOVE, demo.layout, demo.shown_move, demo.t);
}

// Draws a question mark beside the Fip, which gets only weak light.
static void question_mark(Ctx& c) {
    c.fillStyle = PALETTE.plum;
    c.font = "700 22px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("?", 96, -44);
}

void draw_lessons(Ctx& c, const SunbeamRun& run) {
    draw_intro_page(c, run, {.paint = [&](Ctx& c, int page, double page_t) {
        const Lesson lesson = run.level.lessons[size_t(page)];
        const double t = std::fmod(page_t, DEMO_SECONDS);
        draw_demo(c, demo_at(run, LESSON_PAGES[int(lesson)], t));
        if (t > MOVE.ends_at + 0.6) draw_lesson_tick(c);
        if (lesson == Lesson::plant && t < MOVE.begins_at) question_mark(c);
    }});
}

}  // namespace tuft::sunbeam
