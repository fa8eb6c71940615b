#include "games/drip/picture.h"

namespace tuft::drip {

static constexpr Vec2 PIVOT = {344, 150};  // the spout turns about it
static constexpr Vec2 HINGE = {350, 366};  // the lever does, in the human's reach
static constexpr Colour STEEL = "#D8D0DE";

void paint_glint(Ctx& c, Vec2 at, double size, double t) {
    const double r = size * std::sin(7 * t + 0.05 * at.x);
    if (r <= 0.5) return;
    const auto kept = c.scoped_save();
    c.fillStyle = "rgba(255,255,255,.95)";
    c.beginPath();
    c.moveTo(at.x, at.y - r);
    for (int i = 1; i < 8; i++) {
        const double angle = i * PI / 4, far = i % 2 ? 0.22 * r : r;
        c.lineTo(at.x + far * std::sin(angle), at.y - far * std::cos(angle));
    }
    c.closePath();
    c.fill();
}

void paint_bubble(Ctx& c, Vec2 at, double r, double t) {
    const auto kept = c.scoped_save();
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
    c.stroke();
    c.strokeStyle = "rgba(255,255,255,.95)";
    c.lineWidth = 2.4;
    c.beginPath();
    c.arc(0, 0, 0.68 * r, 3.6, 4.5);
    c.stroke();
    c.fillStyle = "#fff";
    fill_disc(c, {0.35 * r, -0.45 * r}, 1.8);
}

// How far the lever is turned, in radians.
static double lever(const Gush& gush) {
    constexpr double SHUT = 0.5, OPENS = 0.9;
    switch (gush.state) {
        case Gush::reach: return SHUT + OPENS * smoothstep((gush.state_t - 0.8) / 0.5);
        case Gush::gush: return SHUT + OPENS;
        case Gush::leave: return SHUT + OPENS * (1 - smoothstep(gush.state_t / 0.4));
        default: return SHUT;
    }
}

Vec2 knob(const DripRun& run) { return HINGE + Vec2{std::sin(lever(run.gush)), -std::cos(lever(run.gush))} * 30; }

static void paint_arm(Ctx& c, double x) {
    const auto along = [&](double up) {
        c.beginPath();
        c.moveTo(PIVOT.x, PIVOT.y - up);
        c.quadraticCurveTo((PIVOT.x + x) / 2, 136 - up, x, 164 - up);
    };
    along(0);
    stroke_outlined(c, STEEL, 11, 1.75);
    along(1.5);
    c.strokeStyle = "#EEE8F2";
    c.lineWidth = 7;
    c.stroke();
    along(3);
    c.strokeStyle = "rgba(255,255,255,.9)";
    c.lineWidth = 3;
    c.stroke();
}

// A sign that a gush will come.
static void paint_warning(Ctx& c, double x, double t) {
    const auto kept = c.scoped_save();
    c.translate(x, 216);
    c.scale(std::sin(14 * t) > 0 ? 1 : 0.85);
    c.fillStyle = "#E58A8C";
    fill_disc(c, {0, 0}, 14);
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 3;
    c.stroke();
    ring(c, outline_colour("#E58A8C"), 1.2, {0, 0}, 15.6);
    c.fillStyle = PALETTE.cream;
    fill_box(c, {-2.5, -9, 5, 11}, 2.5);
    fill_disc(c, {0, 6}, 2.6);
}

void paint_tap(Ctx& c, const DripRun& run) {
    const auto kept = c.scoped_save();
    const double x = run.tip;
    {
        const auto turned = c.scoped_save();
        c.translate(HINGE.x, HINGE.y);
        c.rotate(lever(run.gush));
        c.draw_cached_any_angle(hash_of("tap's lever"), [&] {
            cel_box(c, {-4, -30, 8, 30}, 4, "#E4DDE9", 1.4);
            cel_disc(c, {0, -30}, 5.5, "#E58A8C", 1.4);
            cel_disc(c, {0, 0}, 7.5, STEEL, 1.4);
        });
    }
    paint_arm(c, x);

    CanvasGradient hub = c.createRadialGradient(340, 146, 1, 344, 150, 13);
    hub.addColorStop(0, "#fff");
    hub.addColorStop(1, "#C2B8CC");
    c.fillStyle = hub;
    fill_disc(c, PIVOT, 12);
    c.strokeStyle = outline_colour(STEEL);
    c.lineWidth = 1.6;
    c.stroke();

    // It swells out of the nozzle, so it hangs behind its edge.
    if (const double r = run.forming; r > 0) {
        const Vec2 at = {x, 188 + 1.1 * r};
        paint_drop(c, at, r * (1 + 0.05 * std::sin(30 * run.t)), 1 + r / 14);
        paint_glint(c, at - Vec2{0.4 * r, 0.3 * r}, 1.1 * r, run.t);
    }

    c.fillStyle = horizontal_gradient(x - 9, x + 9, {{0, "#D9D1E0"}, {0.35f, "#FBF8FC"}, {1, "#B3A8C0"}});
    fill_box(c, {x - 9, 156, 18, 32}, 5);
    c.stroke();
    c.fillStyle = "#7E7290";
    fill_oval(c, {x, 187}, 6, 2.2);

    if (run.gush.state == Gush::reach) paint_warning(c, x, run.t);
}

// Where it will come down.
static void paint_danger(Ctx& c, double x, double t) {
    const auto kept = c.scoped_save();
    rounded_rect_path(c, x - 17, 234, 34, 280, 12);
    c.strokeStyle = "rgba(79,163,209,.55)";
    c.lineWidth = 2;
    c.setLineDash({6, 6});
    c.stroke();
    c.fillStyle = WATER.with_alpha(float(0.3 + 0.12 * std::sin(16 * t)));
    c.fill();
}

void paint_stream(Ctx& c, const DripRun& run) {
    if (run.gush.state == Gush::reach) paint_danger(c, run.tip, run.t);
    if (run.gush.state != Gush::gush) return;
    const auto kept = c.scoped_save();
    const double x = run.tip, w = 17 * std::min(1.0, 6 * run.gush.state_t);
    c.fillStyle = horizontal_gradient(x - w, x + w, {{0, "rgba(124,200,238,.75)"}, {0.5f, "rgba(220,244,255,.95)"}, {1, "rgba(61,147,196,.75)"}});
    c.beginPath();
    c.moveTo(x - 6, TIP_Y);
    c.lineTo(x + 6, TIP_Y);
    c.lineTo(x + w, SINK_FLOOR);
    c.lineTo(x - w, SINK_FLOOR);
    c.fill();

    c.strokeStyle = "rgba(255,255,255,.8)";
    c.lineWidth = 2;
    c.beginPath();
    for (int i = 0; i < 3; i++) {
        const double y = TIP_Y + std::fmod(600 * run.t + 110 * i, SINK_FLOOR - TIP_Y);
        c.moveTo(x - 4 + 4 * i, y);
        c.lineTo(x - 4 + 4 * i, y + 22);
    }
    c.stroke();
    c.fillStyle = "rgba(220,244,255,.9)";
    fill_oval(c, {x, SINK_FLOOR}, w + 12, 6);
}

}  // namespace tuft::drip
