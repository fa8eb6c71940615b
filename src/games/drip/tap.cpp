// Draws the water tap, its water, and soap bubbles.
#include "games/drip/picture.h"

namespace tuft::drip {

static constexpr Vec2 SPOUT_PIVOT = {344, 150};  // the spout turns about this point
static constexpr Vec2 LEVER_PIVOT = {350, 366};
// The 30s in lever() repeat this length, because it draws the bar and knob with its own numbers.
// Change them together, or lever_knob() will point beside the red knob.
static constexpr double LEVER_LENGTH = 30;
static constexpr Colour WARNING_RED = "#E58A8C";

// The star's size follows a sine of time, and at.x shifts its phase, so glints at different places
// twinkle out of step. Below 0.5 nothing is drawn, which also drops the negative half of the wave;
// a negative radius would still trace a star.
void draw_glint(Ctx& c, Vec2 at, double size, double t) {
    const double r = size * std::sin(7 * t + 0.05 * at.x);
    if (r <= 0.5) return;
    const auto kept = c.scoped_save();
    c.fillStyle = "rgba(255,255,255,.95)";
    c.beginPath();
    c.moveTo(at.x, at.y - r);
    for (int i = 1; i < 8; i++) {  // a star with four points
        // Even corners are tips at the full radius, and odd ones are notches at 0.22 of it. Corner
        // 0 is the moveTo() above, so the loop starts at 1.
        const double angle = i * PI / 4, corner_r = i % 2 ? 0.22 * r : r;
        c.lineTo(at.x + corner_r * std::sin(angle), at.y - corner_r * std::cos(angle));
    }
    c.closePath();
    c.fill();
}

void draw_soap_bubble(Ctx& c, Vec2 at, double r, double t) {
    const auto kept = c.scoped_save();
    // Width and height change in opposite directions, so the bubble's area stays nearly the same:
    // 1.06 wide goes with 0.94 high.
    const double wobble = 1 + 0.06 * std::sin(6 * t);
    c.translate(at.x, at.y);
    c.scale(wobble, 2 - wobble);

    CanvasGradient film = c.createRadialGradient(-0.3 * r, -0.3 * r, 1, 0, 0, r);
    film.addColorStop(0, "rgba(255,255,255,.15)");
    film.addColorStop(0.7, "rgba(227,211,238,.3)");
    film.addColorStop(1, "rgba(191,227,245,.65)");
    c.fillStyle = film;
    fill_disc(c, {0, 0}, r);
    c.strokeStyle = "rgba(183,155,208,.85)";
    c.lineWidth = 1.5;
    // No new path is begun here, so this outlines the circle left by fill_disc().
    c.stroke();

    // reflections: an arc on the left, and a dot on the right
    c.strokeStyle = "rgba(255,255,255,.95)";
    c.lineWidth = 2.4;
    c.beginPath();
    c.arc(0, 0, 0.68 * r, 3.6, 4.5);
    c.stroke();
    c.fillStyle = "#fff";
    fill_disc(c, {0.35 * r, -0.45 * r}, 1.8);
}

// ---- the tap ----

// Returns the angle of the lever in radians, clockwise from upright.
static double lever_angle(const Gush& gush) {
    constexpr double CLOSED = 0.5, TURN_TO_OPEN = 0.9;
    switch (gush.state) {
        // The lever rests for 0.8 seconds, then turns for 0.5. Halfway, at 1.05 seconds, it is at
        // 0.5 + 0.9 * 0.5 = 0.95. The state has to last at least 1.3 seconds, or the lever jumps
        // when the water starts.
        case Gush::hand_reaches: return CLOSED + TURN_TO_OPEN * smoothstep((gush.seconds_in_state - 0.8) / 0.5);
        case Gush::water_gushes: return CLOSED + TURN_TO_OPEN;
        case Gush::hand_leaves: return CLOSED + TURN_TO_OPEN * (1 - smoothstep(gush.seconds_in_state / 0.4));
        case Gush::off: break;
    }
    return CLOSED;
}

// Uses the same angle as draw_tap(), so the point stays on the drawn knob while the lever turns.
// As y grows downwards, the cosine is negated: the closed angle 0.5 gives about (364.4, 339.7).
Vec2 lever_knob(const DripRun& run) {
    const double angle = lever_angle(run.gush);
    return LEVER_PIVOT + Vec2{std::sin(angle), -std::cos(angle)} * LEVER_LENGTH;
}

static void lever(Ctx& c, double angle) {
    const auto kept = c.scoped_save();
    c.translate(LEVER_PIVOT.x, LEVER_PIVOT.y);
    c.rotate(angle);
    // The picture is upright and doesn't depend on the angle, so one cache entry serves the whole
    // turn. Anything that varies would have to go into the key.
    c.draw_cached_any_angle(hash_of("tap's lever"), [&] {
        cel_box(c, {-4, -30, 8, 30}, 4, "#E4DDE9", 1.4);
        cel_disc(c, {0, -30}, 5.5, WARNING_RED, 1.4);
        cel_disc(c, {0, 0}, 7.5, STEEL, 1.4);
    });
}

// Draws the bent pipe from the pivot to the nozzle at `nozzle_x`.
static void pipe(Ctx& c, double nozzle_x) {
    const auto pipe_path = [&](double up) {
        c.beginPath();
        c.moveTo(SPOUT_PIVOT.x, SPOUT_PIVOT.y - up);
        // The pipe ends at y = 164, below the nozzle's upper edge at 156, so the nozzle, which is
        // drawn later, hides the cut end.
        c.quadraticCurveTo((SPOUT_PIVOT.x + nozzle_x) / 2, 136 - up, nozzle_x, 164 - up);
    };
    pipe_path(0);
    stroke_outlined(c, STEEL, 11, 1.75);
    // light on the pipe's upper side
    pipe_path(1.5);
    c.strokeStyle = "#EEE8F2";
    c.lineWidth = 7;
    c.stroke();
    pipe_path(3);
    c.strokeStyle = "rgba(255,255,255,.9)";
    c.lineWidth = 3;
    c.stroke();
}

static void hub(Ctx& c) {
    CanvasGradient metal = c.createRadialGradient(340, 146, 1, 344, 150, 13);
    metal.addColorStop(0, "#fff");
    metal.addColorStop(1, "#C2B8CC");
    c.fillStyle = metal;
    fill_disc(c, SPOUT_PIVOT, 12);
    c.strokeStyle = outline_colour(STEEL);
    c.lineWidth = 1.6;
    c.stroke();
}

static void hanging_drop(Ctx& c, const DripRun& run) {
    const double r = run.forming_radius;
    // 188 is the nozzle's lower edge (156 + 32). The centre sinks as the drop grows: a radius of
    // 10 puts it at y = 199.
    const Vec2 at = {run.spout_x, 188 + 1.1 * r};
    const double tremble = 1 + 0.05 * std::sin(30 * run.t);
    draw_drop(c, at, r * tremble, 1 + r / 14);
    draw_glint(c, at - Vec2{0.4 * r, 0.3 * r}, 1.1 * r, run.t);
}

static void nozzle(Ctx& c, double x) {
    c.fillStyle = horizontal_gradient(x - 9, x + 9, {{0, "#D9D1E0"}, {0.35f, "#FBF8FC"}, {1, "#B3A8C0"}});
    fill_box(c, {x - 9, 156, 18, 32}, 5);
    c.strokeStyle = outline_colour(STEEL);
    c.lineWidth = 1.6;
    c.stroke();
    c.fillStyle = "#7E7290";
    fill_oval(c, {x, 187}, 6, 2.2);
}

// Draws a round sign with an exclamation mark below the spout.
static void warning_sign(Ctx& c, double x, double t) {
    const auto kept = c.scoped_save();
    c.translate(x, 216);
    c.scale(std::sin(14 * t) > 0 ? 1 : 0.85);
    c.fillStyle = WARNING_RED;
    fill_disc(c, {0, 0}, 14);
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 3;
    c.stroke();
    // The cream stroke reaches 14 + 1.5 = 15.5, so this ring runs along its outer edge.
    ring(c, outline_colour(WARNING_RED), 1.2, {0, 0}, 15.6);

    // "!"
    c.fillStyle = PALETTE.cream;
    fill_box(c, {-2.5, -9, 5, 11}, 2.5);
    fill_disc(c, {0, 6}, 2.6);
}

void draw_tap(Ctx& c, const DripRun& run) {
    // Several of the parts below set colours and line widths without saving them, so this keeps
    // their changes from the caller.
    const auto kept = c.scoped_save();
    lever(c, lever_angle(run.gush));
    pipe(c, run.spout_x);
    hub(c);
    // The drop comes out of the nozzle, so the nozzle's edge covers it.
    if (run.forming_radius > 0) hanging_drop(c, run);
    nozzle(c, run.spout_x);
    if (run.gush.state == Gush::hand_reaches) warning_sign(c, run.spout_x, run.t);
}

// ---- the gush ----

// Draws a dashed frame where the water will come down.
static void danger_area(Ctx& c, double x, double t) {
    const auto kept = c.scoped_save();
    rounded_rect_path(c, x - STREAM_HALF_WIDTH, 234, 2 * STREAM_HALF_WIDTH, 280, 12);
    c.strokeStyle = "rgba(79,163,209,.55)";
    c.lineWidth = 2;
    c.setLineDash({6, 6});
    c.stroke();
    c.fillStyle = WATER.with_alpha(float(0.3 + 0.12 * std::sin(16 * t)));
    c.fill();
}

static void water_stream(Ctx& c, double x, double seconds_in_state, double t) {
    const auto kept = c.scoped_save();
    // The stream's foot reaches full width after a sixth of a second; at 0.1 seconds it has 60% of
    // it. The top stays 12 wide.
    const double half_width = STREAM_HALF_WIDTH * std::min(1.0, 6 * seconds_in_state);
    c.fillStyle = horizontal_gradient(
        x - half_width, x + half_width,
        {{0, "rgba(124,200,238,.75)"}, {0.5f, "rgba(220,244,255,.95)"}, {1, "rgba(61,147,196,.75)"}});
    c.beginPath();
    c.moveTo(x - 6, SPOUT_Y);
    c.lineTo(x + 6, SPOUT_Y);
    c.lineTo(x + half_width, SINK_FLOOR_Y);
    c.lineTo(x - half_width, SINK_FLOOR_Y);
    c.fill();

    // white streaks that run down
    c.strokeStyle = "rgba(255,255,255,.8)";
    c.lineWidth = 2;
    c.beginPath();
    for (int i = 0; i < 3; i++) {
        const double streak_x = x - 4 + 4 * i;
        // The remainder sends a streak back to the spout once it reaches the sink floor. The
        // offsets of 110 keep the three apart.
        const double y = SPOUT_Y + std::fmod(600 * t + 110 * i, SINK_FLOOR_Y - SPOUT_Y);
        c.moveTo(streak_x, y);
        c.lineTo(streak_x, y + 22);
    }
    c.stroke();

    c.fillStyle = FOAM;
    fill_oval(c, {x, SINK_FLOOR_Y}, half_width + 12, 6);
}

// Nothing is drawn in the other states, so the water vanishes at once when the hand leaves, while
// the lever still takes 0.4 seconds to close.
void draw_gush(Ctx& c, const DripRun& run) {
    if (run.gush.state == Gush::hand_reaches) danger_area(c, run.spout_x, run.t);
    if (run.gush.state == Gush::water_gushes) water_stream(c, run.spout_x, run.gush.seconds_in_state, run.t);
}

}  // namespace tuft::drip
