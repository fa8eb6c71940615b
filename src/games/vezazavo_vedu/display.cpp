// The display during the race, the countdown, and the end card.
#include "games/common/cards.h"
#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

// Writes a place in the race, such as "2nd".
static void place_text(Ctx& c, int place, Vec2 at, double size) {
    static constexpr const char* ENDINGS[] = {"th", "st", "nd", "rd"};
    const std::string text = std::to_string(place) + ENDINGS[place < 4 ? place : 0];
    const Colour dark_gold = "#A86A12";  // dark enough to be readable on a cream card
    c.font = Font(size, 700);
    c.textAlign = Align::center;
    c.fillStyle = place == 1 ? dark_gold : PALETTE.plum;
    c.fillText(text, at.x, at.y);
}

// ---- during the race

// Draws the race as a line that ends at the sill, with a small drop for each racer. `left` is the left edge of the
// card.
static void progress_track(Ctx& c, const Race& race, double left) {
    const double start = left + 18, finish = left + 174;
    line(c, PALETTE.sky_deep.with_alpha(0.45f), 5, {{start, 30}, {finish, 30}});
    fill_box(c, PALETTE.mint_deep, {finish + 3, 21, 5, 18}, 2);

    const auto marker = [&](const Drop& drop) {
        const double fallen = std::clamp((drop.at.y - PANE.y - 20) / (PANE.h - 20 - drop.radius), 0.0, 1.0);
        const Vec2 at = {lerp(start, finish, drop.has_arrived() ? 1 : fallen), 30};
        if (drop.id == race.own_id) draw_drop(c, at, 6.5, {.face = DropLook::own, .has_ears = true});
        else draw_drop(c, at, 4.4, {.is_round = true});
    };
    for (const Drop& racer : race.racers())
        if (!racer.is_gone && racer.id != race.own_id) marker(racer);
    if (race.own_drop()) marker(*race.own_drop());
}

// Draws the number of the countdown in a drop that grows and fades.
static void countdown(Ctx& c, const RaindropRun& run) {
    const int number = run.countdown_number();
    if (number < 1 || number > 3) return;
    const auto kept = c.scoped_save();
    const double progress = 1 - (run.race.countdown / SECONDS_PER_COUNT - (number - 1));
    c.globalAlpha = std::clamp(1.3 - progress, 0.0, 1.0);
    const Vec2 at = {200, 390};
    draw_drop(c, at, 44 + 8 * progress);
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 5;
    c.lineJoin = Join::round;
    c.textAlign = Align::center;
    c.font = Font(52, 700);
    c.strokeText(std::to_string(number), at.x, at.y + 20);
    c.fillStyle = PALETTE.plum;
    c.fillText(std::to_string(number), at.x, at.y + 20);
}

void draw_display(Ctx& c, const RaindropRun& run) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    c.translate(0, run.fit.hud_top);
    const double left = run.options.hosted ? 78 : 66;
    draw_card(c, {left, 10, 244, 40}, 20);
    progress_track(c, run.race, left);
    if (run.race.phase >= Race::running) {
        const int place = run.race.final_place ? run.race.final_place : run.race.current_place();
        place_text(c, place, {left + 210, 37}, 19);
    } else {
        draw_level_dots(c, run, {left + 211.5, 30}, 8.6, 3.6);
    }
    c.translate(0, -run.fit.hud_top);
    countdown(c, run);
}

// ---- the end

void draw_end_card(Ctx& c, const RaindropRun& run) {
    // for 0 to 3 stars
    static constexpr std::string_view TITLES[] = {"", "Plip plop!", "Splish splash!", "First to the sill!"};
    if (!run.ending) return;
    const int place = run.race.final_place;
    draw_end_banner(c, run, {.title = TITLES[run.ending->stars],
                             .h = 112,
                             .min_top = 110,
                             .fill = "#FFF1C9",
                             .draw_subtitle = [place](Ctx& c) { place_text(c, place, {0, 22}, 16); }});
}

}  // namespace tuft::vezazavo_vedu
