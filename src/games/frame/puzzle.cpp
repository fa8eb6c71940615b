/*
 * Draws what puzzles share around their board: stars and a move count, undo and reset buttons, and
 * a finger that demonstrates moves. The drawing functions take the run as const, and the lesson
 * drawings get their time as an argument. The rest builds the chime as a list of timed tones and
 * registers operations through which a driver finds cells and buttons, plays a move or ends the
 * puzzle.
 */
#include "games/frame/puzzle.h"

#include "base/numbers.h"
#include "games/frame/cards.h"
#include "games/frame/game.h"
#include "games/frame/signs.h"

namespace tuft {

// ---- the display

static void paint_paw(Ctx& c, Vec2 at) {
    fill_oval(c, STYLE_D.roseDeep, {at.x, at.y + 3}, 6, 5);
    for (const Vec2 toe : {Vec2{-7, -2.5}, {-2.6, -6}, {2.6, -6}, {7, -2.5}}) fill_oval(c, STYLE_D.roseDeep, {at.x + toe.x, at.y + toe.y}, 2.3, 2.3);
}

static void paint_counters(Ctx& c, const PuzzleRun& run, const PuzzleDisplay& look) {
    const double x = run.options.hosted ? 108 : 84;
    card(c, {x, 12, 200, 46}, 23);
    for (int i = 0; i < 3; i++) (look.sign ? look.sign : star_pip)(c, {x + 30 + 36 * i, 35}, look.sign_r, i < run.stars_now());
    paint_paw(c, {x + 140, 35});
    c.fillStyle = INK;
    c.font = "700 22px Fredoka, sans-serif";
    c.fillText(number_text(run.moves()), x + 156, 43);
    level_dots(c, run, {356, 35}, 12, 5);
}

void puzzle_display(Ctx& c, const PuzzleRun& run, const PuzzleDisplay& look) {
    const auto kept = c.scope();
    leave_button(c, run);
    c.translate(0, run.fit.hud);
    c.cached(hash_of("puzzle display", look.sign_r, run.options.hosted, run.options.level, run.moves()), [&] { paint_counters(c, run, look); });
}

// ---- undo and reset

// A pressed button swells for a moment.
static void round_button(Ctx& c, Vec2 at, bool on, double flash, uint64_t key, Draw icon) {
    const auto kept = c.scope();
    c.globalAlpha = on ? 1 : 0.45;
    c.translate(at.x, at.y);
    c.scale(1 + 0.3 * flash);
    // Fade, place and swelling are applied outside the recording, so one recording per key serves
    // a button that is on, off or flashing. A flash of 1 draws it 1.3 times as large.
    c.cached(key, [&] {
        c.fillStyle = shadow(0.2);
        fill_disc(c, {0, 4}, PuzzleRun::BUTTON_R);
        cel_disc(c, {0, 0}, PuzzleRun::BUTTON_R, STYLE_D.cream);
        c.strokeStyle = c.fillStyle = STYLE_D.plum;
        c.lineWidth = 4.2;
        icon(c);
    });
}

// It sets the line width to 2, so an icon must stroke its arc at the button's 4.2 before it calls
// this.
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

void undo_buttons(Ctx& c, const PuzzleRun& run, bool on) {
    if (run.phase == Run::Phase::end) return;
    round_button(c, run.undo_button(), on, run.undo_flash, hash_of("puzzle undo"), [](Ctx& c) {
        c.beginPath();
        // Angles grow clockwise, as y points down. The arc starts at the left, near (-8, 1), where
        // the head points down, so the arrow seems to run backwards.
        c.arc(2, 3, 10, -0.95 * PI, 0.5 * PI);
        c.stroke();
        arrow_head(c, {-15, 1}, {-3, -1}, {-10, 9});
    });
    round_button(c, run.reset_button(), on, run.reset_flash, hash_of("puzzle reset"), [](Ctx& c) {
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
    // Each note starts `apart` after the one before, together with its octave. With 0.1 they start
    // at 0, 0.1, 0.2 and 0.3, and they overlap when `seconds` is longer than `apart`.
    for (const double hz : {523.25, 659.25, 783.99, 1046.5}) {
        steps.push_back(Tone{.at = at, .hz = hz, .seconds = how.seconds, .volume = how.volume});
        steps.push_back(Tone{.at = at, .hz = 2 * hz, .seconds = how.octave_seconds, .wave = Wave::triangle, .volume = how.octave_volume});
        at += how.apart;
    }
    return steps;
}

// ---- for an outside driver

static std::optional<CellMove> read_move(const Json& move, std::string_view tap) {
    // A tap is [tap, 2, 3] and a push is ["p", 2, 3, "L"]; input of another shape gives no move.
    if (!move.is_array() || move.size() < 3 || !move[0].is_string()) return {};
    const Cell at = {whole(n0(move[1])), whole(n0(move[2]))};
    if (move[0] == tap) return CellMove{at, {}};
    // The letter is looked up by the number of the way, so the order of "UDLR" must match the
    // values of Way.
    for (const Way way : WAYS)
        if (move[0] == "p" && move.size() > 3 && move[3] == std::string(1, "UDLR"[int(way)])) return CellMove{at, way};
    return {};
}

void add_puzzle_operations(Game& game, PuzzleRun& run, std::string_view tap) {
    Operations& operations = game.operations;
    operations.add("cell", [&](const Arguments& a) { return game.in_view(run.place(centre({a.count(0), a.count(1)}))); });
    operations.add("undo_button", [&] { return game.in_view(run.undo_button()); });
    operations.add("reset_button", [&] { return game.in_view(run.reset_button()); });
    // `tap` is captured by value since the parameter is gone when the operation runs, but the
    // characters it views must live on, as must the run.
    operations.add("dbg_move", [&run, tap](const Arguments& a) {
        const auto asked = read_move(a[0].is_array() ? a[0] : a.all(), tap);
        const auto move = asked ? run.move_at(*asked) : std::nullopt;
        return move && run.do_move(*move);
    });
    operations.add("dbg_finish_now", [&run] { run.solve_now(); });
}

// ---- lessons

// It comes from aside, and is gone soon after.
static void lesson_hand(Ctx& c, const LessonMove& move, Vec2 at, const Press& press) {
    const double t = move.from + press.t;
    // The hand starts 60 to the right and 80 below, and arrives 0.2 s before the press: with
    // `from` at 1.2 it travels for 1 s. `from` must therefore be above 0.2.
    if (t < move.to + 0.4) pressing_finger(c, at + Vec2{60, 80} * (1 - smoothstep(t / (move.from - 0.2))) + Vec2{0, 24}, press);
}

void lesson_tap(Ctx& c, const LessonMove& move, Vec2 at, double t) { lesson_hand(c, move, at, {t - move.from}); }

void lesson_hand(Ctx& c, const LessonMove& move, const BoardPlace& place, const CellMove& act, double t) {
    if (!act.push) return lesson_tap(c, move, place(centre(act.at)), t);
    // The offset is added in cells before `place` maps it to the canvas, so a `done` of 0.5 puts
    // the finger half a cell along.
    lesson_hand(c, move, place(centre(act.at) + unit(*act.push) * move.done(t)), {t - move.from, move.to - move.from, true});
}

void lesson_tick(Ctx& c) {
    c.strokeStyle = STYLE_D.mintDeep;
    c.lineWidth = 7;
    c.beginPath();
    c.moveTo(108, 104);
    c.lineTo(118, 116);
    c.lineTo(136, 92);
    c.stroke();
}

// ---- the first level

void tap_hint(Ctx& c, Vec2 at, double r, Vec2 hand, double t) {
    const double beat = std::abs(std::sin(3 * t));
    ring(c, STYLE_D.cream.with_alpha(float(0.8 - 0.6 * beat)), 3, at, r + 10 * beat);
    tapping_finger(c, hand, t);
}

}  // namespace tuft
