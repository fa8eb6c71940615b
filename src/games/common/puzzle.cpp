/*
 * Draws the parts that puzzle games share, builds their chime and adds their driver operations.
 * The drawing functions keep no state: they read the run, or a time from the caller, in each
 * frame. Counters and buttons are cached under keys, while movement, size and opacity are applied
 * outside the recordings. The lesson functions turn lesson time into a FingerPress, whose `t` is 0
 * when the move begins, and share one function for the hand. A move asked for by a driver is first
 * matched by the run and then carried out by it.
 */
#include "games/common/puzzle.h"

#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/common/game.h"
#include "games/common/hud_parts.h"

namespace tuft {

// ---- the display

// Draws a paw print, which stands for moves.
static void draw_paw(Ctx& c, Vec2 at) {
    constexpr Vec2 TOES[] = {{-7, -2.5}, {-2.6, -6}, {2.6, -6}, {7, -2.5}};
    fill_oval(c, PALETTE.rose_deep, {at.x, at.y + 3}, 6, 5);
    for (const Vec2 toe : TOES) fill_oval(c, PALETTE.rose_deep, at + toe, 2.3, 2.3);
}

static void draw_counters(Ctx& c, const PuzzleRun& run, const PuzzleDisplay& look) {
    // The card and everything on it start further right in a hosted game. The level dots don't
    // follow: they keep their place at 356, beyond the card's right edge at 284 or 308.
    const double x = run.options.hosted ? 108 : 84;
    draw_card(c, {x, 12, 200, 46}, 23);
    for (int i = 0; i < 3; i++) {
        const Vec2 at = {x + 30 + 36 * i, 35};
        // Marks light up from the left: with 2 stars, those at x + 30 and x + 66 are lit and the
        // one at x + 102 is not.
        const bool lit = i < run.stars_now();
        if (look.draw_mark) look.draw_mark(c, at, look.mark_radius, lit);
        else draw_star(c, at, look.mark_radius, lit);
    }
    draw_paw(c, {x + 140, 35});
    c.fillStyle = INK;
    c.font = "700 22px Fredoka, sans-serif";
    c.fillText(number_text(run.move_count()), x + 156, 43);
    draw_level_dots(c, run, {356, 35}, 12, 5);
}

void draw_puzzle_display(Ctx& c, const PuzzleRun& run, const PuzzleDisplay& look) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    // Comes after the quit button, which is therefore not moved down by `hud_top`.
    c.translate(0, run.fit.hud_top);
    const GameOptions& options = run.options;
    // Whatever draw_counters() shows has to change this key when it changes, or the display keeps
    // an old picture.
    const uint64_t key =
        hash_of("puzzle display", look.mark_radius, options.hosted, options.level_index, run.move_count());
    c.draw_cached(key, [&] { draw_counters(c, run, look); });
}

// ---- undo and reset

// `flash` is the number of seconds until the button returns to its normal size after a press.
static void draw_button(Ctx& c, Vec2 at, bool enabled, double flash, uint64_t key, DrawFunctionRef draw_icon) {
    const auto kept = c.scoped_save();
    c.globalAlpha = enabled ? 1 : 0.45;
    c.translate(at.x, at.y);
    // A flash of 0.2 gives a scale of 1.06. Scale and opacity stay out of the recording, so one
    // picture serves for every state of the button.
    c.scale(1 + 0.3 * flash);
    c.draw_cached(key, [&] {
        c.fillStyle = shadow_colour(0.2);
        fill_disc(c, {0, 4}, PuzzleRun::BUTTON_R);
        cel_disc(c, {0, 0}, PuzzleRun::BUTTON_R, PALETTE.cream);
        // The curve of an icon is stroked but its arrow head is also filled, so both styles need
        // the colour.
        c.strokeStyle = c.fillStyle = PALETTE.plum;
        c.lineWidth = 4.2;
        draw_icon(c);
    });
}

// The outline, 2 units wide, makes the filled triangle 1 unit larger on each side. The line width
// stays at 2 afterwards, so an icon must stroke its curve before it calls this.
static void draw_arrow_head(Ctx& c, Vec2 left, Vec2 right, Vec2 tip) {
    c.beginPath();
    c.moveTo(left.x, left.y);
    c.lineTo(right.x, right.y);
    c.lineTo(tip.x, tip.y);
    c.closePath();
    c.lineWidth = 2;
    c.fill();
    c.stroke();
}

// Draws an arrow that bends back.
static void draw_undo_icon(Ctx& c) {
    c.beginPath();
    // Runs clockwise from the left over the top to the bottom. The head sits at the start of the
    // curve and points down, which makes the arrow turn back.
    c.arc(2, 3, 10, -0.95 * PI, 0.5 * PI);
    c.stroke();
    draw_arrow_head(c, {-15, 1}, {-3, -1}, {-10, 9});
}

// Draws an arrow that runs in a circle.
static void draw_reset_icon(Ctx& c) {
    c.beginPath();
    // Leaves a gap at the upper right. The curve ends at the top, where the head points right into
    // the gap.
    c.arc(0, 0, 11, -0.4, 1.5 * PI);
    c.stroke();
    draw_arrow_head(c, {2, -16}, {2, -6}, {10, -11});
}

// `enabled` only dims the buttons here; it has no effect on touches.
void draw_undo_buttons(Ctx& c, const PuzzleRun& run, bool enabled) {
    if (run.phase == Run::Phase::end) return;
    draw_button(c, run.undo_button(), enabled, run.undo_flash, hash_of("puzzle undo"), draw_undo_icon);
    draw_button(c, run.reset_button(), enabled, run.reset_flash, hash_of("puzzle reset"), draw_reset_icon);
}

void draw_tap_hint(Ctx& c, Vec2 at, double r, Vec2 hand, double t) {
    // Swings between 0 and 1 about once a second. The ring grows by up to 10 units while its
    // opacity falls from 0.8 to 0.2. The hand taps in its own rhythm of 0.75 s.
    const double beat = std::abs(std::sin(3 * t));
    ring(c, PALETTE.cream.with_alpha(float(0.8 - 0.6 * beat)), 3, at, r + 10 * beat);
    draw_finger_taps(c, hand, t);
}

// ---- the sound of a solved puzzle

std::vector<SoundStep> solved_chime(const SolvedChime& how) {
    constexpr double C5 = 523.25, E5 = 659.25, G5 = 783.99, C6 = 1046.5;  // hertz
    std::vector<SoundStep> steps;
    double delay_ms = 0;
    for (const double hz : {C5, E5, G5, C6}) {
        steps.push_back(Tone{.delay_ms = delay_ms, .hz = hz, .seconds = how.seconds, .volume = how.volume});
        // Each note is doubled an octave higher, at the same delay. With a spacing of 100 ms, the
        // four pairs start at 0, 100, 200 and 300 ms.
        steps.push_back(Tone{.delay_ms = delay_ms, .hz = 2 * hz, .seconds = how.octave_seconds, .wave = Wave::triangle,
                             .volume = how.octave_volume});
        delay_ms += how.note_spacing_ms;
    }
    return steps;
}

// ---- lessons

// Draws the hand of a lesson. It comes in from the lower right before the move, and disappears soon after it.
static void draw_moving_hand(Ctx& c, const LessonTiming& timing, Vec2 at, const FingerPress& press) {
    const double t = timing.begins_at + press.t;  // seconds since the lesson began
    // The 0.4 s leave time for the hand to lift before it disappears.
    if (t >= timing.ends_at + 0.4) return;
    // The hand arrives 0.2 s before the move, so `begins_at` must be greater than 0.2. If it is
    // 1.2, the hand is halfway at 0.5 s, still 30 units to the right and 40 below.
    const double arrival = smoothstep(t / (timing.begins_at - 0.2));
    const Vec2 distance_left = Vec2{60, 80} * (1 - arrival);
    // The fingertip is 24 units above the point that draw_finger() gets, so the hand is lowered by
    // 24 to put the tip on the target.
    draw_finger_press(c, at + distance_left + Vec2{0, 24}, press);
}

void draw_lesson_tap(Ctx& c, const LessonTiming& timing, Vec2 at, double t) {
    draw_moving_hand(c, timing, at, {.t = t - timing.begins_at});
}

void draw_lesson_hand(Ctx& c, const LessonTiming& timing, const BoardLayout& layout, const CellMove& move, double t) {
    const Vec2 from = cell_centre(move.at);
    if (!move.push) return draw_lesson_tap(c, timing, layout.to_stage(from), t);
    // The finger travels with the pushed piece: at a progress of 0.5, it is half a cell from where
    // it started.
    const Vec2 at = layout.to_stage(from + unit_vector(*move.push) * timing.progress(t));
    // The finger stays down for the whole move, so that it lifts exactly at `ends_at`.
    const double seconds = timing.ends_at - timing.begins_at;
    draw_moving_hand(c, timing, at, {.t = t - timing.begins_at, .hold_seconds = seconds, .moves = true});
}

// Doesn't save the context: the stroke colour and the line width remain set for whatever the
// caller draws next.
void draw_lesson_tick(Ctx& c) {
    c.strokeStyle = PALETTE.mint_deep;
    c.lineWidth = 7;
    c.beginPath();
    c.moveTo(108, 104);
    c.lineTo(118, 116);
    c.lineTo(136, 92);
    c.stroke();
}

// ---- for a program that drives the game

static std::optional<Direction> read_direction(const Json& letter) {
    if (letter == "U") return Direction::up;
    if (letter == "D") return Direction::down;
    if (letter == "L") return Direction::left;
    if (letter == "R") return Direction::right;
    return {};
}

// Reads a move from the arguments of dbg_move. Returns nullopt if they aren't valid.
static std::optional<CellMove> read_move(const Json& move, std::string_view tap) {
    // The size is checked before any part is read. A push has four parts, such as ["p", 2, 3,
    // "R"]; a tap needs only the first three, with the game's own word `tap` in front.
    if (!move.is_array() || move.size() < 3 || !move[0].is_string()) return {};
    const Cell at = {to_int(number_or_zero(move[1])), to_int(number_or_zero(move[2]))};
    if (move[0] == tap) return CellMove{at, {}};
    if (move[0] != "p" || move.size() < 4) return {};
    const std::optional<Direction> push = read_direction(move[3]);
    if (!push) return {};
    return CellMove{at, push};
}

// The operations keep references to `game` and `run`, and `tap` without a copy of its text. All
// three must exist for as long as the operations can be called.
void add_puzzle_operations(Game& game, PuzzleRun& run, std::string_view tap) {
    Operations& operations = game.operations;
    operations.add("cell", [&](const Arguments& a) {
        const Cell cell = {a.integer(0), a.integer(1)};
        // The layout is read at each call, so the answer is still right after the window changes
        // its size.
        return game.view_point(run.layout.to_stage(cell_centre(cell)));
    });
    operations.add("undo_button", [&] { return game.view_point(run.undo_button()); });
    operations.add("reset_button", [&] { return game.view_point(run.reset_button()); });
    operations.add("dbg_move", [&run, tap](const Arguments& a) {
        // The arguments can be the parts of the move, or a single list with all parts.
        const auto asked = read_move(a[0].is_array() ? a[0] : a.all(), tap);
        // The run decides whether the request matches a move. If it can't be read or matches none,
        // the operation answers false and do_move() isn't called.
        const auto move = asked ? run.move_at(*asked) : std::nullopt;
        return move && run.do_move(*move);
    });
    operations.add("dbg_finish_now", [&run] { run.solve_now(); });
}

}  // namespace tuft
