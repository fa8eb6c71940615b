#include "games/common/puzzle.h"

#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/common/game.h"
#include "games/common/hud_parts.h"

namespace tuft {

// ---- the display

static void paint_paw(Ctx& c, Vec2 at) {
    fill_oval(c, PALETTE.rose_deep, {at.x, at.y + 3}, 6, 5);
    constexpr Vec2 TOES[] = {{-7, -2.5}, {-2.6, -6}, {2.6, -6}, {7, -2.5}};
    for (const Vec2 toe : TOES) fill_oval(c, PALETTE.rose_deep, at + toe, 2.3, 2.3);
}

static void paint_counters(Ctx& c, const PuzzleRun& run, const PuzzleDisplay& look) {
    const double x = run.options.hosted ? 108 : 84;
    draw_card(c, {x, 12, 200, 46}, 23);
    const auto paint_star = look.draw_mark ? look.draw_mark : draw_star;
    for (int i = 0; i < 3; i++) paint_star(c, {x + 30 + 36 * i, 35}, look.mark_radius, i < run.stars_now());
    paint_paw(c, {x + 140, 35});
    c.fillStyle = INK;
    c.font = "700 22px Fredoka, sans-serif";
    c.fillText(number_text(run.move_count()), x + 156, 43);
    draw_level_dots(c, run, {356, 35}, 12, 5);
}

void draw_puzzle_display(Ctx& c, const PuzzleRun& run, const PuzzleDisplay& look) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    c.translate(0, run.fit.hud_top);
    const GameOptions& options = run.options;
    const uint64_t key = hash_of("puzzle display", look.mark_radius, options.hosted, options.level_index, run.move_count());
    c.draw_cached(key, [&] { paint_counters(c, run, look); });
}

// ---- undo and reset

// A pressed button swells for a moment.
static void paint_button(Ctx& c, Vec2 at, bool enabled, double flash, uint64_t key, DrawFunctionRef icon) {
    const auto kept = c.scoped_save();
    c.globalAlpha = enabled ? 1 : 0.45;
    c.translate(at.x, at.y);
    c.scale(1 + 0.3 * flash);
    c.draw_cached(key, [&] {
        c.fillStyle = shadow_colour(0.2);
        fill_disc(c, {0, 4}, PuzzleRun::BUTTON_R);
        cel_disc(c, {0, 0}, PuzzleRun::BUTTON_R, PALETTE.cream);
        c.strokeStyle = c.fillStyle = PALETTE.plum;
        c.lineWidth = 4.2;
        icon(c);
    });
}

static void arrow_head(Ctx& c, Vec2 a, Vec2 b, Vec2 tip) {
    c.beginPath();
    c.moveTo(a.x, a.y);
    c.lineTo(b.x, b.y);
    c.lineTo(tip.x, tip.y);
    c.closePath();
    c.lineWidth = 2;
    c.fill();
    c.stroke();
}

void draw_undo_buttons(Ctx& c, const PuzzleRun& run, bool enabled) {
    if (run.phase == Run::Phase::end) return;
    paint_button(c, run.undo_button(), enabled, run.undo_flash, hash_of("puzzle undo"), [](Ctx& c) {
        c.beginPath();
        c.arc(2, 3, 10, -0.95 * PI, 0.5 * PI);
        c.stroke();
        arrow_head(c, {-15, 1}, {-3, -1}, {-10, 9});
    });
    paint_button(c, run.reset_button(), enabled, run.reset_flash, hash_of("puzzle reset"), [](Ctx& c) {
        c.beginPath();
        c.arc(0, 0, 11, -0.4, 1.5 * PI);
        c.stroke();
        arrow_head(c, {2, -16}, {2, -6}, {10, -11});
    });
}

// ---- the chime

std::vector<SoundStep> solved_chime(const SolvedChime& how) {
    std::vector<SoundStep> steps;
    double at = 0;
    for (const double hz : {523.25, 659.25, 783.99, 1046.5}) {
        steps.push_back(Tone{.delay_ms = at, .hz = hz, .seconds = how.seconds, .volume = how.volume});
        steps.push_back(Tone{.delay_ms = at, .hz = 2 * hz, .seconds = how.octave_seconds, .wave = Wave::triangle,
                             .volume = how.octave_volume});
        at += how.note_spacing_ms;
    }
    return steps;
}

// ---- for an outside driver

static std::optional<CellMove> read_move(const Json& move, std::string_view tap) {
    if (!move.is_array() || move.size() < 3 || !move[0].is_string()) return {};
    const Cell at = {to_int(number_or_zero(move[1])), to_int(number_or_zero(move[2]))};
    if (move[0] == tap) return CellMove{at, {}};
    const bool is_push = move[0] == "p" && move.size() > 3;
    if (!is_push) return {};
    for (const Direction direction : DIRECTIONS)
        if (move[3] == std::string(1, "UDLR"[int(direction)])) return CellMove{at, direction};
    return {};
}

void add_puzzle_operations(Game& game, PuzzleRun& run, std::string_view tap) {
    Operations& operations = game.operations;
    operations.add("cell", [&](const Arguments& a) {
        const Cell cell = {a.integer(0), a.integer(1)};
        return game.view_point(run.layout.to_stage(cell_centre(cell)));
    });
    operations.add("undo_button", [&] { return game.view_point(run.undo_button()); });
    operations.add("reset_button", [&] { return game.view_point(run.reset_button()); });
    operations.add("dbg_move", [&run, tap](const Arguments& a) {
        const auto asked = read_move(a[0].is_array() ? a[0] : a.all(), tap);
        const auto move = asked ? run.move_at(*asked) : std::nullopt;
        return move && run.do_move(*move);
    });
    operations.add("dbg_finish_now", [&run] { run.solve_now(); });
}

// ---- lessons

// The hand comes from aside, and is gone soon after the move.
static void draw_lesson_hand(Ctx& c, const LessonMove& move, Vec2 at, const FingerPress& press) {
    const double t = move.begins_at + press.t;
    const Vec2 aside = Vec2{60, 80} * (1 - smoothstep(t / (move.begins_at - 0.2)));
    if (t < move.ends_at + 0.4) draw_finger_press(c, at + aside + Vec2{0, 24}, press);
}

void draw_lesson_tap(Ctx& c, const LessonMove& move, Vec2 at, double t) {
    draw_lesson_hand(c, move, at, {.t = t - move.begins_at});
}

void draw_lesson_hand(Ctx& c, const LessonMove& move, const BoardLayout& layout, const CellMove& act, double t) {
    if (!act.push) return draw_lesson_tap(c, move, layout.to_stage(cell_centre(act.at)), t);
    const Vec2 at = layout.to_stage(cell_centre(act.at) + unit_vector(*act.push) * move.progress(t));
    const double seconds = move.ends_at - move.begins_at;
    draw_lesson_hand(c, move, at, {.t = t - move.begins_at, .hold_seconds = seconds, .moves = true});
}

void draw_lesson_tick(Ctx& c) {
    c.strokeStyle = PALETTE.mint_deep;
    c.lineWidth = 7;
    c.beginPath();
    c.moveTo(108, 104);
    c.lineTo(118, 116);
    c.lineTo(136, 92);
    c.stroke();
}

// ---- the first level

void draw_tap_hint(Ctx& c, Vec2 at, double r, Vec2 hand, double t) {
    const double beat = std::abs(std::sin(3 * t));
    ring(c, PALETTE.cream.with_alpha(float(0.8 - 0.6 * beat)), 3, at, r + 10 * beat);
    draw_finger_taps(c, hand, t);
}

}  // namespace tuft
