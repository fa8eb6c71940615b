// The display over the room, the buttons below it, and the card at the end.
#include "base/numbers.h"
#include "games/frame/cards.h"
#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

void sun_icon(Ctx& c, Vec2 at, double r, bool lit) {
    const auto kept = c.scope();
    const Colour fill = lit ? STYLE_D.butter : "rgba(255,246,236,.9)", edge = outline(lit ? STYLE_D.butterDeep : STYLE_D.wallDeep);
    c.translate(at.x, at.y);
    c.lineWidth = 1.5;
    c.strokeStyle = edge;
    c.fillStyle = fill;
    for (int i = 0; i < 8; i++) {
        const auto ray = c.scope();
        c.rotate(i * TAU / 8);
        c.beginPath();
        c.moveTo(r + 1, -3);
        c.lineTo(r + 7, 0);
        c.lineTo(r + 1, 3);
        c.closePath();
        c.fill();
        c.stroke();
    }
    fill_disc(c, {0, 0}, r);
    c.stroke();
    if (!lit) return;
    fill_oval(c, INK, {-3, -1}, 1.3, 1.3);
    fill_oval(c, INK, {3, -1}, 1.3, 1.3);
    c.strokeStyle = INK;
    c.beginPath();
    c.arc(0, 0.5, 3, 0.3, 2.8);
    c.stroke();
}

static void paint_paw(Ctx& c, Vec2 at) {
    fill_oval(c, STYLE_D.roseDeep, {at.x, at.y + 3}, 6, 5);
    for (const Vec2 toe : {Vec2{-7, -2.5}, {-2.6, -6}, {2.6, -6}, {7, -2.5}}) fill_oval(c, STYLE_D.roseDeep, {at.x + toe.x, at.y + toe.y}, 2.3, 2.3);
}

static void paint_counters(Ctx& c, const SunbeamRun& run) {
    const double x = run.options.hosted ? 108 : 84;
    card(c, {x, 12, 200, 46}, 23);
    for (int i = 0; i < 3; i++) sun_icon(c, {x + 30 + 36 * i, 35}, 9, i < run.stars_now());
    paint_paw(c, {x + 140, 35});
    c.fillStyle = INK;
    c.font = "700 22px Fredoka, sans-serif";
    c.fillText(number_text(run.moves()), x + 156, 43);
    for (int i = 0; i < 6; i++) {
        const int level = run.options.level;
        const Colour colour = i == level ? STYLE_D.plum : i < level ? STYLE_D.lilacDeep : STYLE_D.plum.with_alpha(0.22f);
        fill_disc(c, colour, {326 + 12. * i, 35}, i == level ? 5 : 4);
    }
}

void paint_display(Ctx& c, const SunbeamRun& run) {
    const auto kept = c.scope();
    leave_button(c, run);
    c.translate(0, run.fit.hud);
    c.cached(hash_of("sunbeam display", run.options.hosted, run.options.level, run.moves()), [&] { paint_counters(c, run); });
}

// ---- undo and reset

// A pressed button swells for a moment.
static void round_button(Ctx& c, Vec2 at, bool on, double flash, uint64_t key, const Drawing& icon) {
    const auto kept = c.scope();
    c.globalAlpha = on ? 1 : 0.45;
    c.translate(at.x, at.y);
    c.scale(1 + 0.3 * flash);
    c.cached(key, [&] {
        c.fillStyle = shadow(0.2);
        fill_disc(c, {0, 4}, BUTTON_R);
        cel_disc(c, {0, 0}, BUTTON_R, STYLE_D.cream);
        c.strokeStyle = c.fillStyle = STYLE_D.plum;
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

void paint_buttons(Ctx& c, const SunbeamRun& run) {
    if (run.phase == Run::Phase::end) return;
    const bool on = !run.win && run.moves() > 0;
    round_button(c, run.undo_button(), on, run.undo_flash, hash_of("sunbeam undo"), [](Ctx& c) {
        c.beginPath();
        c.arc(2, 3, 10, -0.95 * PI, 0.5 * PI);
        c.stroke();
        arrow_head(c, {-15, 1}, {-3, -1}, {-10, 9});
    });
    round_button(c, run.reset_button(), on, run.reset_flash, hash_of("sunbeam reset"), [](Ctx& c) {
        c.beginPath();
        c.arc(0, 0, 11, -0.4, 1.5 * PI);
        c.stroke();
        arrow_head(c, {2, -16}, {2, -6}, {10, -11});
    });
}

// ---- the end

void paint_end(Ctx& c, const SunbeamRun& run) {
    static constexpr std::string_view TITLES[] = {"", "Warm paws", "Toasty", "Purr-fect nap"};
    if (run.ending) end_banner(c, run, {.title = TITLES[run.ending->stars], .sign = sun_icon, .sign_r = 11});
}

}  // namespace tuft::sunbeam
