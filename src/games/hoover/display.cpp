// Draws what both modes show on top of the lounge: the panel, the pages of the opening, warnings and the final banner.
#include "art/props.h"
#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

// ---- the Fip ----

FipOptions fip_options(const HooverRun& run, Vec2 feet, double scale) {
    // The result is a starting point for a pose: the mode's own functions change its fields
    // afterwards, so what they set wins over the mood, blink and ears chosen here.
    const Turn turn = turn_for_figure(run.turn);
    FipOptions fip{.look = run.options.fip_look, .x = feet.x, .y = feet.y, .scale = scale, .dir = turn.dir,
                   .turn = turn.turn, .t = run.t, .squash = run.squash};
    fip.happy = run.happy_seconds_left > 0;
    fip.blink = run.blink.shut();
    if (run.ear_twitch_seconds_left > 0) fip.ears = FipEars::twitch;
    return fip;
}

// Call it after fip_options, whose twitching ears it overrides.
void look_frightened(FipOptions& fip) {
    fip.ears = FipEars::flat;
    fip.eyes = FipEyes::wide;
    fip.tail = FipTail::puff;
}

// ---- the panel ----

// Draws a treat and the number of saved toys, such as "2/5", and the number of lost ones.
static void toy_counts(Ctx& c, const Panel& panel) {
    draw_toy(c, {22, 7}, ToyKind::treat, 1.15);
    const std::string kept = number_text(panel.kept) + "/" + number_text(panel.total);
    c.fillStyle = INK;
    c.font = "700 19px Fredoka, sans-serif";
    c.fillText(kept, 40, 7);
    if (panel.lost == 0) return;
    // The width must be measured while the 19 px font is still set, because the lost count starts
    // 5 units after that text.
    const double end = 40 + c.measureText(kept).width;
    c.fillStyle = mix(PALETTE.plum, "#FFFFFF", 0.3);
    c.font = "700 12px Fredoka, sans-serif";
    c.fillText("-" + number_text(panel.lost), end + 5, 6);
}

void draw_panel(Ctx& c, const HooverRun& run, const Panel& panel) {
    draw_quit_button(c, run);
    // Without a host, the panel leaves more space for the game's own pause button.
    const double x = run.options.hosted ? 54 : 62, w = run.options.hosted ? 292 : 280;
    const auto kept = c.scoped_save();
    c.translate(x, run.fit.hud_top + 30);
    // The width in the key tells a hosted panel, 292, from another, 280. The level is in it
    // because of the dots.
    c.draw_cached(hash_of("hoover panel", run.options.level_index, w, panel.kept, panel.total, panel.lost), [&] {
        draw_card(c, {0, -21, w, 42}, 21);
        toy_counts(c, panel);
        draw_level_dots(c, run, {w / 2, 30}, 10, 3.6);
    });
    c.translate(120, 0);
    // This stays outside the recording since it can change from frame to frame, as the progress
    // bar of "dodge" does. It gets 152 units with a host and 140 without, which leaves 20 free at
    // the right end.
    panel.draw_rest(c, w - 140);
}

// ---- the opening ----

static constexpr Rect FILM_BOX = {-120, -132, 240, 170};  // the film's place on the page

static std::string_view caption_of(Lesson lesson) {
    // The captions follow the numeric values of Lesson, so a new lesson needs its caption at the
    // same position.
    static constexpr std::string_view CAPTIONS[] = {
        "Tap a seat or the floor to hop there",
        "Grab a toy, then hop back up to keep it",
        "Your human drops treats. Grab them first!",
        "The nozzle! Hop off that seat",
        "Careful: they double back!",
        "Hold, tap or drag to lean the robot",
        "Roll over toys to grab them",
        "Keep away from the stairs!",
        "Socks jam the brush. Steer round them",
        "Too low! Don't let it go under the sofa",
        "Another robot! Get the treats first",
    };
    return CAPTIONS[int(lesson)];
}

// Splits text into rows of about the same width, which are at most 250 units wide in the current font.
static std::vector<std::string> wrapped_rows(Ctx& c, std::string_view text) {
    const double full_width = c.measureText(text).width;
    // A text 300 wide gets rows of up to 186: half of it, plus 36 to spare because words seldom
    // split evenly. At 500 the limit of 250 applies, and the text can need a third row.
    const double row_width = full_width > 250 ? std::min(250.0, full_width / 2 + 36) : full_width;
    std::vector<std::string> rows;
    std::string row;
    while (!text.empty()) {
        const size_t word_end = std::min(text.find(' '), text.size());
        const std::string word(text.substr(0, word_end));
        const std::string longer_row = row.empty() ? word : row + " " + word;
        // The check for an empty row lets a word that is wider than the limit stand alone, without
        // an empty row before it.
        if (!row.empty() && c.measureText(longer_row).width > row_width) {
            rows.push_back(row);
            row = word;
        } else {
            row = longer_row;
        }
        // Takes the space along with the word. The last word has none after it, so the min keeps
        // this within the text.
        text.remove_prefix(std::min(word_end + 1, text.size()));
    }
    // The last row is still pending here; an empty text gives one empty row.
    rows.push_back(row);
    return rows;
}

static void lesson_caption(Ctx& c, Lesson lesson) {
    c.fillStyle = INK;
    c.font = "700 17px Fredoka, sans-serif";
    c.textAlign = Align::center;
    double y = 76;
    for (const std::string& row : wrapped_rows(c, caption_of(lesson))) {
        c.fillText(row, 0, y);
        y += 22;
    }
}

// Draws the wall and the floor behind a film, and clips what is drawn later to the area of the film.
static void begin_film(Ctx& c, const Rect& film) {
    c.fillStyle = vertical_gradient(film.y, FILM_FLOOR_Y, {{0, "#F6DECF"}, {1, "#F9E7DA"}});
    c.beginPath();
    c.roundRect(film.x, film.y, film.w, film.h, 12);
    c.fill();
    // The clip stays on after the return, so the caller needs a scope around the film.
    // draw_lessons closes its own before it writes the caption.
    c.scissor(film);
    c.fillStyle = vertical_gradient(FILM_FLOOR_Y, film.bottom(), {{0, "#E5B092"}, {1, "#EABB9C"}});
    c.beginPath();
    // Only the lower corners are round, to match the wall behind; the clip is a plain rectangle
    // and would not round them.
    c.roundRect(film.x, FILM_FLOOR_Y, film.w, film.bottom() - FILM_FLOOR_Y, std::array{0.0, 0.0, 12.0, 12.0});
    c.fill();
    fill_box(c, PALETTE.cream, {film.x, FILM_FLOOR_Y - 6, film.w, 6}, 0);
}

void draw_lessons(Ctx& c, const HooverRun& run, std::span<const Lesson> lessons,
                  FunctionRef<void(Ctx&, Lesson, double)> draw_film) {
    const auto draw_page = [&](Ctx& c, int page, double t) {
        const Lesson lesson = lessons[size_t(page)];
        {
            const auto kept = c.scoped_save();
            // Moves y = 0 to the middle of the film, 47 above the page's origin, so the film spans
            // -85 to 85.
            c.translate(0, FILM_BOX.centre().y);
            begin_film(c, {FILM_BOX.x, -FILM_BOX.h / 2, FILM_BOX.w, FILM_BOX.h});
            draw_film(c, lesson, std::fmod(t, FILM_SECONDS));
        }
        lesson_caption(c, lesson);
    };
    draw_intro_page(c, run, {.box = {50, 250, 300, 300}, .paint = draw_page});
}

// ---- warnings ----

void draw_warning(Ctx& c, Vec2 at, double t) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    // The sign swells and shrinks by 8% about every 0.45 s. This happens outside the recording,
    // which can thus stay the same.
    c.scale(1 + 0.08 * std::sin(14 * t));
    draw_cached(c, hash_of("hoover warning"), [&] {
        cel_disc(c, {0, 0}, 12, PALETTE.butter, 1.6);
        c.fillStyle = PALETTE.plum;
        c.font = "700 17px Fredoka, sans-serif";
        c.textAlign = Align::center;
        c.fillText("!", 0, 6);
    });
}

// ---- the end ----

void draw_ending(Ctx& c, const HooverRun& run, std::span<const std::string_view> titles, std::string_view kept_verb) {
    if (run.phase != Run::Phase::end) return;
    const int stars = run.ending->stars;
    // The first title is for one star, so the span needs a title for each number of stars that a
    // run can reach.
    const std::string_view title = stars > 0 ? titles[size_t(stars) - 1] : "Nearly!";
    const auto draw_score = [&](Ctx& c) {
        const Score score = run.score();
        c.fillStyle = PALETTE.plum;
        c.font = "700 15px Fredoka, sans-serif";
        c.fillText(std::string(kept_verb) + " " + number_text(score.kept) + " of " + number_text(score.total), 0, 21);
    };
    draw_end_banner(c, run, {.title = title, .h = 112, .min_top = 96, .fill = "#FFF1C9", .draw_subtitle = draw_score});
}

}  // namespace tuft::hoover
