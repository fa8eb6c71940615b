// The display, the little films of the opening, and the cards.
#include <algorithm>

#include "art/props.h"
#include "base/hash.h"
#include "games/common/cards.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

// Now the player watches.
static void paint_eye(Ctx& c, Vec2 at) {
    cel(c, [&](Ctx& c) {
        c.moveTo(at.x - 12, at.y);
        c.quadraticCurveTo(at.x, at.y - 12, at.x + 12, at.y);
        c.quadraticCurveTo(at.x, at.y + 12, at.x - 12, at.y);
        c.closePath();
    }, "#FFFFFF", at.y - 7, at.y + 7, 1.6);
    fill_disc(c, PALETTE.plum, at, 4.4);
    fill_disc(c, "#FFFFFF", at + Vec2{-1.4, -1.6}, 1.4);
}

// ---- the display

static void dot(Ctx& c, Vec2 at, double r, Colour fill, Colour edge) {
    fill_disc(c, fill, at, r);
    ring(c, edge, 1.5, at, r);
}

// A dot for every key of the longest row: tapped, still to tap, reached before, to come.
static void paint_row(Ctx& c, const KeyboardRun& run, double y) {
    const int goal = run.level.goal, length = int(run.row.size());
    const bool playing = run.phase == Run::Phase::play && run.state == KeyboardRun::State::input;
    const double apart = std::min(15.0, 118.0 / std::max(1, goal - 1));
    for (int i = 0; i < goal; i++) {
        const Vec2 at = {124 + apart * i, y};
        if (playing && i < run.entered) dot(c, at, 5.2, PALETTE.mint_deep, outline_colour(PALETTE.mint_deep));
        else if (i < run.longest && !(playing && i < length)) dot(c, at, 5.2, PALETTE.butter, outline_colour(PALETTE.butter_deep));
        else if (i < length) dot(c, at, 4.6, PALETTE.cream, PALETTE.rose_deep);
        else fill_disc(c, INK.with_alpha(0.16f), at, 3.6);
    }
}

void paint_display(Ctx& c, const KeyboardRun& run) {
    using State = KeyboardRun::State;
    draw_quit_button(c, run);
    const double y = run.fit.hud_top + 24;
    const bool watching = run.phase == Run::Phase::intro || (run.phase == Run::Phase::play && (run.state == State::home || run.state == State::show));
    const bool playing = run.phase == Run::Phase::play && run.state == State::input;
    const int stars = run.stars();
    c.draw_cached(hash_of("keyboard display", watching, playing, run.entered, run.longest, run.row.size(), run.level.goal, stars), [&] {
        const auto kept = c.scoped_save();
        draw_card(c, {70, y - 22, 260, 44}, 22);
        if (watching) paint_eye(c, {98, y});
        else paw_print(c, {98, y}, 7.5, PALETTE.plum.with_alpha(playing ? 1 : 0.45f));
        paint_row(c, run, y);
        draw_star_row(c, {286, y}, 22, 8.5, {stars > 0, stars > 1, stars > 2});
    }, 2);
}

// ---- the opening

static void paint_watch(Ctx& c, double t) {
    const int now = int(2.2 * t) % 4;
    static constexpr Vec2 PLACES[] = {{-25, 14}, {0, 4}, {25, 14}};
    static constexpr std::string_view LETTERS[] = {"A", "S", "D"};
    for (int i = 0; i < 3; i++) paint_small_key(c, PLACES[i], LETTERS[i], i == now);
    paint_eye(c, {0, -24});
}

static void paint_tap(Ctx& c, double t) {
    const double p = std::fmod(1.1 * t, 1);
    const bool second = p >= 0.5;
    static constexpr std::string_view LETTERS[] = {"A", "S", "D"};
    for (int i = 0; i < 3; i++) {
        const Vec2 at = {-26.0 + 26 * i, -4};
        paint_small_key(c, at, LETTERS[i]);
        if (i == 0 || (i == 1 && second)) paw_print(c, at - Vec2{0, 22}, 6, PALETTE.mint_deep);
    }
    draw_finger_press(c, {second ? 0.0 : -26.0, 20}, {(std::fmod(p, 0.5) - 0.15) / 1.1}, 0.6);
}

static void paint_busy(Ctx& c, const KeyboardRun& run, double t) {
    paint_small_key(c, {-15, 2}, "F");
    paint_small_key(c, {15, 2}, "G");
    const Colour skin = SKINS[run.options.human_look.skin];
    const double bob = 1.5 * std::sin(10 * t);
    cel_box(c, {9, -34 + bob, 15, 20}, 5, TOPS[run.options.human_look.top_colour], 1.4);
    cel_oval(c, {16.5, -10 + bob}, 9, 8, skin, 1.5);
    c.strokeStyle = PALETTE.rose_deep.with_alpha(0.85f);
    c.lineWidth = 4;
    c.beginPath();
    c.arc(0, 2, 30, 0, TAU);
    c.moveTo(-21, 23);
    c.lineTo(21, -19);
    c.stroke();
}

static void paint_lesson(Ctx& c, const KeyboardRun& run, Lesson lesson, double t) {
    fill_disc(c, PALETTE.lilac.with_alpha(0.55f), {0, 0}, 42);
    c.strokeStyle = PALETTE.lilac_deep;
    c.lineWidth = 1.4;
    c.stroke();
    if (lesson == Lesson::watch) paint_watch(c, t);
    else if (lesson == Lesson::tap) paint_tap(c, t);
    else paint_busy(c, run, t);
}

static void paint_plain(Ctx& c, double t) {
    static constexpr std::string_view LETTERS[] = {"K", "A", "T"};
    for (int i = 0; i < 3; i++) paint_small_key(c, {34.0 * (i - 1), 4}, LETTERS[i], int(3 * t) % 3 == i);
    paw_print(c, {0, 40}, 8, PALETTE.mint_deep);
}

static std::string_view title(const KeyboardRun& run) {
    if (!run.ending || run.ending->quit) return "See you soon!";
    if (run.ending->won) return "Purr-fect typing!";
    static constexpr std::string_view BY_STARS[] = {"Good try!", "Nice paws!", "So close!"};
    return BY_STARS[std::min(2, run.ending->stars)];
}

void paint_cards(Ctx& c, const KeyboardRun& run) {
    const Vec2 centre = run.desk.monitor().centre();  // beside the human's face
    draw_intro_card(
        c, run,
        {.centre = centre,
         .min_width = 180,
         .h = 152,
         .draw_icon = [&](Ctx& c, int i, double t) { paint_lesson(c, run, run.level.lessons[size_t(i)], t); },
         .icons_y = 14,
         .draw_without_icons = [&](Ctx& c) { paint_plain(c, run.intro_t); },
         .level_marks_y = -56});
    draw_end_card(c, run, {.title = title(run), .centre = centre});
}

}  // namespace tuft::rizeziva_viz
