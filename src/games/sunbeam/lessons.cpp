// The pages of the opening: a small puzzle, a hand that makes the one move it needs, and the light that runs to its cushion.
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/common/puzzle.h"
#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

// A page plays over and over: look, move, look what it did.
static constexpr double LOOP = 3.6, LIT_FROM = 2;
static constexpr LessonMove MOVE;
static constexpr double CELL = 52, SMALL = CELL / CELL_SIZE;

// Puts the pen where a thing of the small board stands.
static void go_to_cell(Ctx& c, const BoardLayout& layout, Vec2 cell) {
    const Vec2 at = layout.to_stage(cell + Vec2{0.5, 0.5}) + Vec2{0, 6};
    c.translate(at.x, at.y);
    c.scale(SMALL);
}

static void paint_target(Ctx& c, const SunbeamRun& run, const BeamTarget& target, bool lit, double since) {
    if (target.seed) {
        paint_seedling(c, lit ? 1 : 0, run.t);
    } else {
        paint_cushion(c, lit);
        draw_fip(c, {.look = run.options.fip_look, .y = 2, .scale = 0.62, .pose = lit ? FipPose::loaf : FipPose::sit, .dir = -1, .t = run.t,
                     .eyes = lit ? FipEyes::closed : FipEyes::by_pose});
    }
    if (!lit) return;
    c.fillStyle = "#F2A7B8";
    heart(c, 14, -40 - 10 * since, 5);
}

static void paint_puzzle(Ctx& c, const SunbeamRun& run, const LessonPage& page, double t) {
    BeamBoard board = parse_level(page.before);
    const BoardMove act = *move_by_cell(board, page.act);
    const BeamObject before = board.objs[size_t(act.id)];
    if (t >= MOVE.begins_at) apply_move(board, act);
    const BeamTrace light = trace(board);
    const BoardLayout layout = {{-2 * CELL, -74}, CELL, board.cols, board.rows};
    const double moved = MOVE.progress(t);

    c.fillStyle = GROUT;
    fill_box(c, layout.area().expanded(6), 12);
    paint_tiles(c, layout);
    Vec2 cushion;
    for (const BeamTarget& target : board.targets)
        if (!target.seed) cushion = layout.to_stage(cell_centre(target.at));
    const double light_reach = t < MOVE.begins_at ? 99 : t < MOVE.ends_at ? 0 : 14 * (t - MOVE.ends_at);
    paint_beam(c, light.segs, {.layout = layout, .prog = light_reach, .t = run.t, .cushion = cushion, .beside = 6});
    for (const SunSource& sun : board.sources) {
        const Vec2 at = layout.to_stage(cell_centre(sun.at) + unit_vector(sun.d) * 0.2);
        sun_glow(c, at, 28, 0.8);
        sun_icon(c, at, 9, true);
    }
    for (size_t i = 0; i < board.targets.size(); i++) {
        const BeamTarget& target = board.targets[i];
        const auto kept = c.scoped_save();
        go_to_cell(c, layout, to_vec(target.at));
        paint_target(c, run, target, light.is_lit(i) && t > LIT_FROM, t - LIT_FROM);
    }
    for (size_t id = 0; id < board.objs.size(); id++) {
        const BeamObject& thing = board.objs[id];
        Vec2 at = to_vec(thing.at);
        double angle = thing.o ? PI / 4 : -PI / 4;
        if (int(id) == act.id && t >= MOVE.begins_at) {
            at = to_vec(before.at) + (at - to_vec(before.at)) * moved;
            if (!act.push) angle = (before.o ? PI / 4 : -PI / 4) + PI / 2 * moved;
        }
        const auto kept = c.scoped_save();
        go_to_cell(c, layout, at);
        const bool moving = MOVE.is_running(t);
        paint_thing(c, thing, {.angle = angle, .turning = moving, .t = run.t, .touched = !moving && light.touches(int(id))});
    }
    draw_lesson_hand(c, MOVE, layout, page.act, t);
}

void paint_lessons(Ctx& c, const SunbeamRun& run) {
    draw_intro_page(c, run, {.paint = [&](Ctx& c, int i, double since) {
        const Lesson lesson = run.level.lessons[size_t(i)];
        const double t = std::fmod(since, LOOP);
        paint_puzzle(c, run, MINI[int(lesson)], t);
        if (t > MOVE.ends_at + 0.6) draw_lesson_tick(c);
        if (lesson == Lesson::plant && t < MOVE.begins_at) {
            c.fillStyle = PALETTE.plum;
            c.font = "700 22px Fredoka, sans-serif";
            c.textAlign = Align::center;
            c.fillText("?", 96, -44);
        }
    }});
}

}  // namespace tuft::sunbeam
