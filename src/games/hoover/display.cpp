// What lies over the lounge in both modes: the panel, the opening's pages, the end.
#include "art/props.h"
#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

FipOptions fip_shown(const HooverRun& run, Vec2 feet, double scale) {
    const Turn turn = turn_for_figure(run.turn);
    FipOptions o{.look = run.options.fip_look, .x = feet.x, .y = feet.y, .scale = scale, .dir = turn.dir, .turn = turn.turn, .t = run.t, .squash = run.squash};
    o.happy = run.happy_left > 0;
    o.blink = run.blink.shut();
    if (run.flick > 0) o.ears = FipEars::twitch;
    return o;
}

void bristle(FipOptions& fip) {
    fip.ears = FipEars::flat;
    fip.eyes = FipEyes::wide;
    fip.tail = FipTail::puff;
}

// ---- the panel

static void paint_counts(Ctx& c, const Panel& panel) {
    paint_toy(c, {22, 7}, Toy::treat, 1.15);
    const std::string count = number_text(panel.kept) + "/" + number_text(panel.of);
    c.fillStyle = INK;
    c.font = "700 19px Fredoka, sans-serif";
    c.fillText(count, 40, 7);
    if (panel.lost == 0) return;
    const double end = 40 + c.measureText(count).width;
    c.fillStyle = mix(PALETTE.plum, "#FFFFFF", 0.3);
    c.font = "700 12px Fredoka, sans-serif";
    c.fillText("-" + number_text(panel.lost), end + 5, 6);
}

void paint_panel(Ctx& c, const HooverRun& run, const Panel& panel) {
    draw_quit_button(c, run);
    const double x = run.options.hosted ? 54 : 62, w = run.options.hosted ? 292 : 280;
    const auto kept = c.scoped_save();
    c.translate(x, run.fit.hud_top + 30);
    c.draw_cached(hash_of("hoover panel", run.options.level_index, w, panel.kept, panel.of, panel.lost), [&] {
        draw_card(c, {0, -21, w, 42}, 21);
        paint_counts(c, panel);
        draw_level_dots(c, run, {w / 2, 30}, 10, 3.6);
    });
    c.translate(120, 0);
    panel.rest(c, w - 140);
}

// ---- the opening

static constexpr Rect FILM = {-120, -132, 240, 170};

static std::string_view caption_of(Lesson lesson) {
    static constexpr std::string_view CAPTIONS[] = {
        "Tap a seat or the floor to hop there", "Grab a toy, then hop back up to keep it", "Your human drops treats. Grab them first!", "The nozzle! Hop off that seat",
        "Careful: they double back!", "Hold, tap or drag to lean the robot", "Roll over toys to grab them", "Keep away from the stairs!",
        "Socks jam the brush. Steer round them", "Too low! Don't let it go under the sofa", "Another robot! Get the treats first"};
    return CAPTIONS[int(lesson)];
}

// At most 250 wide, in rows of about the same length.
static void paint_wrapped(Ctx& c, std::string_view text, double y) {
    const double all = c.measureText(text).width, widest = all > 250 ? std::min(250.0, all / 2 + 36) : all;
    std::string row;
    const auto write = [&] {
        c.fillText(std::exchange(row, {}), 0, y);
        y += 22;
    };
    while (!text.empty()) {
        const size_t end = std::min(text.find(' '), text.size());
        const std::string longer = row.empty() ? std::string(text.substr(0, end)) : row + " " + std::string(text.substr(0, end));
        if (!row.empty() && c.measureText(longer).width > widest) {
            write();
            continue;
        }
        row = longer;
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    write();
}

void paint_lessons(Ctx& c, const HooverRun& run, std::span<const Lesson> lessons, FunctionRef<void(Ctx&, Lesson, double)> paint) {
    draw_intro_page(c, run, {.box = {50, 250, 300, 300}, .paint = [&](Ctx& c, int page, double t) {
        const Lesson lesson = lessons[size_t(page)];
        {
            const auto kept = c.scoped_save();
            c.translate(0, FILM.centre().y);
            const Rect film = {FILM.x, -FILM.h / 2, FILM.w, FILM.h};
            c.fillStyle = vertical_gradient(film.y, FILM_FLOOR, {{0, "#F6DECF"}, {1, "#F9E7DA"}});
            c.beginPath();
            c.roundRect(film.x, film.y, film.w, film.h, 12);
            c.fill();
            c.scissor(film);
            c.fillStyle = vertical_gradient(FILM_FLOOR, film.bottom(), {{0, "#E5B092"}, {1, "#EABB9C"}});
            c.beginPath();
            c.roundRect(film.x, FILM_FLOOR, film.w, film.bottom() - FILM_FLOOR, std::array{0.0, 0.0, 12.0, 12.0});
            c.fill();
            fill_box(c, PALETTE.cream, {film.x, FILM_FLOOR - 6, film.w, 6}, 0);
            paint(c, lesson, std::fmod(t, FILM_SECONDS));
        }
        c.fillStyle = INK;
        c.font = "700 17px Fredoka, sans-serif";
        c.textAlign = Align::center;
        paint_wrapped(c, caption_of(lesson), 76);
    }});
}

void paint_warning(Ctx& c, Vec2 at, double t) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(1 + 0.08 * std::sin(14 * t));
    draw_cached(c, hash_of("hoover warning"), [&] {
        cel_disc(c, {0, 0}, 12, PALETTE.butter, 1.6);
        c.fillStyle = PALETTE.plum;
        c.font = "700 17px Fredoka, sans-serif";
        c.textAlign = Align::center;
        c.fillText("!", 0, 6);
    });
}

// ---- the end

void paint_end(Ctx& c, const HooverRun& run, std::span<const std::string_view> titles, std::string_view kept) {
    if (run.phase != Run::Phase::end) return;
    const int stars = run.ending->stars;
    const std::string_view title = stars > 0 ? titles[size_t(stars) - 1] : "Nearly!";
    const auto draw_score = [&](Ctx& c) {
        const Score score = run.score();
        c.fillStyle = PALETTE.plum;
        c.font = "700 15px Fredoka, sans-serif";
        c.fillText(std::string(kept) + " " + number_text(score.kept) + " of " + number_text(score.of), 0, 21);
    };
    draw_end_banner(c, run, {.title = title, .h = 112, .min_top = 96, .fill = "#FFF1C9", .draw_subtitle = draw_score});
}

}  // namespace tuft::hoover
