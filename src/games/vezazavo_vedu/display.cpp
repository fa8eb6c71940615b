// The race at a glance, the countdown, and the card at the end.
#include "games/common/cards.h"
#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static void write_place(Ctx& c, int place, Vec2 at, double size) {
    static constexpr const char* ENDS[] = {"th", "st", "nd", "rd"};
    const std::string text = std::to_string(place) + ENDS[place < 4 ? place : 0];
    c.font = Font(size, 700);
    c.textAlign = Align::center;
    c.fillStyle = place == 1 ? Colour("#A86A12") : PALETTE.plum;  // gold as dark as cream needs it
    c.fillText(text, at.x, at.y);
}

// ---- while it runs

static void paint_track(Ctx& c, const RaindropRun& run, double x) {
    const Race& race = run.race;
    const double from = x + 18, to = x + 174;
    line(c, PALETTE.sky_deep.with_alpha(0.45f), 5, {{from, 30}, {to, 30}});
    fill_box(c, PALETTE.mint_deep, {to + 3, 21, 5, 18}, 2);
    const auto marker = [&](const Drop& d) {
        const double way = d.arrived >= 0 ? 1 : std::clamp((d.at.y - PANE.y - 20) / (PANE.h - 20 - d.radius), 0.0, 1.0);
        const bool own = d.id == race.mine;
        paint_drop(c, {lerp(from, to, way), 30}, own ? 6.5 : 4.4, {.face = own ? DropLook::mine : DropLook::none, .ears = own, .round = !own});
    };
    for (const Drop& d : race.racers())
        if (!d.out && d.id != race.mine) marker(d);
    if (race.own()) marker(*race.own());
}

static void paint_countdown(Ctx& c, const RaindropRun& run) {
    const int n = run.count();
    if (n < 1 || n > 3) return;
    const auto kept = c.scoped_save();
    const double k = 1 - (run.race.countdown / COUNT - (n - 1));
    c.globalAlpha = std::clamp(1.3 - k, 0.0, 1.0);
    const Vec2 at = {200, 390};
    paint_drop(c, at, 44 + 8 * k);
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 5;
    c.lineJoin = Join::round;
    c.textAlign = Align::center;
    c.font = Font(52, 700);
    c.strokeText(std::to_string(n), at.x, at.y + 20);
    c.fillStyle = PALETTE.plum;
    c.fillText(std::to_string(n), at.x, at.y + 20);
}

void paint_display(Ctx& c, const RaindropRun& run) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    c.translate(0, run.fit.hud_top);
    const double x = run.options.hosted ? 78 : 66;
    draw_card(c, {x, 10, 244, 40}, 20);
    paint_track(c, run, x);
    if (run.race.phase >= Race::running) {
        const int place = run.race.place ? run.race.place : run.race.place_now();
        write_place(c, place, {x + 210, 37}, 19);
    } else {
        draw_level_dots(c, run, {x + 211.5, 30}, 8.6, 3.6);
    }
    c.translate(0, -run.fit.hud_top);
    paint_countdown(c, run);
}

// ---- the end

void paint_end(Ctx& c, const RaindropRun& run) {
    static constexpr std::string_view TITLES[] = {"", "Plip plop!", "Splish splash!", "First to the sill!"};
    if (!run.ending) return;
    const int place = run.race.place;
    draw_end_banner(c, run, {.title = TITLES[run.ending->stars],
                             .h = 112,
                             .min_top = 110,
                             .fill = "#FFF1C9",
                             .draw_subtitle = [place](Ctx& c) { write_place(c, place, {0, 22}, 16); }});
}

}  // namespace tuft::vezazavo_vedu
