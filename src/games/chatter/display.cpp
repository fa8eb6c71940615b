// The display at the top, the sticker book, and the cards.
#include <algorithm>

#include "games/chatter/picture.h"
#include "games/common/cards.h"

namespace tuft::chatter {

// ---- the book

Rect book_page(const Rect& view) {
    constexpr double TOP = SILL_Y + 24;
    const double available = view.bottom() - 8 - TOP;
    const double h = std::clamp(available, 104.0, 150.0);
    const double y = TOP + std::max(0.0, (available - h) / 2);
    return {16, y, 368, h};
}

std::vector<StickerPlace> book_places(const ChatterRun& run) {
    const Rect page = book_page(run.fit.view);
    const int kinds = int(run.book.size());
    const Rect below_title = {28, page.y + 30, 344, page.h - 38};
    const int rows = kinds > 5 ? 2 : 1;
    return sticker_places(kinds, below_title, rows, 30);
}

// Draws a sticker of the book with the radius `r`. If it isn't collected yet, it is a silhouette.
static void sticker(Ctx& c, Visitor kind, double r, bool is_collected, double t) {
    const Colour silhouette = mix(PALETTE.cream, PALETTE.plum, 0.2);
    if (kind == squirrel) {
        const Vec2 feet = Vec2{0.25, 0.72} * r;
        if (is_collected) draw_small_squirrel(c, feet, 0.035 * r, t);
        else draw_squirrel_silhouette(c, feet, 0.035 * r, silhouette);
        return;
    }
    const double scale = 0.092 * r / BIRDS[kind].size;              // all birds are equally large here
    const double x = BIRDS[kind].tail == Tail::magpie ? 3.0 : 0.0;  // makes room for the long tail
    const Vec2 feet = {x, 0.74 * r};
    if (is_collected) draw_bird(c, kind, feet, {.scale = scale});
    else draw_bird_silhouette(c, kind, feet, scale, silhouette);
}

void draw_book(Ctx& c, const ChatterRun& run) {
    const auto squirrel_index = std::ranges::find(run.book, squirrel) - run.book.begin();
    StickerLook look = {.key = hash_of("chatter book", run.options.level_index),
                        .places = book_places(run),
                        .count_at = {0.84, 0.72},
                        .animated_kind = int(squirrel_index)};
    look.paint = [&](Ctx& c, int i, double r, bool is_collected) {
        sticker(c, run.book[size_t(i)], r, is_collected, run.t);
    };
    draw_stickers(c, run.stickers, look);
    draw_flying_stickers(c, run.stickers, look);
}

// ---- the display

// Draws a heart, and a dot for each visit of the level. The dot is yellow if the bird became a friend, an empty ring if
// it left, and faint if neither has happened yet.
static void visit_dots(Ctx& c, const ChatterRun& run, double y) {
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 86, y - 6, 7.4);
    const size_t visits = run.level.visits.size();
    const double gap = std::min(20.0, 150 / std::max(1.0, double(visits) - 1));
    for (size_t i = 0; i < visits; i++) {
        const Vec2 at = {106 + gap * double(i), y};
        if (i >= run.became_friend.size()) {
            fill_disc(c, INK.with_alpha(0.14f), at, 3.6);
        } else if (run.became_friend[i]) {
            cel_disc(c, at, 5.2, PALETTE.butter, 1.2);
        } else {
            ring(c, PALETTE.plum.with_alpha(0.45f), 1.6, at, 4.2);
        }
    }
}

// Draws a label above the Fip's head with the number of correct answers in a row. The label grows for a moment when the
// Fip chatters.
static void streak_label(Ctx& c, const ChatterRun& run) {
    const auto kept = c.scoped_save();
    const std::string text = "ek ×" + std::to_string(run.streak);
    c.translate(FIP_X, SILL_Y - 176);
    c.scale(1 + 0.6 * std::max(0.0, run.fip.chatter_seconds_left - 0.2));
    c.font = Font(16, 700);
    c.textAlign = Align::center;
    const double w = c.measureText(text).width + 22;
    draw_card(c, {-w / 2, -14, w, 28}, 14);
    c.fillStyle = PALETTE.plum;
    c.fillText(text, 0, 6);
}

// Draws dots above the Fip's head that count recent mistimed taps. When all dots are full, another mistimed tap soon
// afterwards makes the Fip thump on the glass.
static void eagerness_dots(Ctx& c, double eagerness) {
    for (int i = 0; i < THUMP_AFTER - 1; i++) {
        const Vec2 at = {FIP_X - 9 + 18 * i, SILL_Y - 150};
        const bool is_full = i < std::ceil(eagerness - 0.01);
        fill_disc(c, PALETTE.cream, at, 7);
        fill_disc(c, is_full ? PALETTE.rose_deep : PALETTE.rose_deep.with_alpha(0.25f), at, 5);
    }
}

void draw_display(Ctx& c, const ChatterRun& run) {
    const auto kept = c.scoped_save();
    const double y = run.fit.hud_top;
    const int stars = run.ending ? run.ending->stars : run.stars();
    draw_quit_button(c, run);
    draw_card(c, {64, y + 2, 290, 44}, 22);
    visit_dots(c, run, y + 24);
    draw_star_row(c, {312, y + 24}, 22, 8.5, {stars > 0, stars > 1, stars > 2});
    c.draw_group(play_opacity(run), [&] {
        if (run.streak >= 2) streak_label(c, run);
        if (run.eagerness > 0.05) eagerness_dots(c, run.eagerness);
    });
}

// ---- the animated icons of the lessons; `t` is in seconds

static void listen_lesson(Ctx& c, double t) {
    const double progress = fraction(1.6 * t);  // progress of the animation, 0 to 1
    draw_bird(c, robin, {-4, 22}, {.pose = progress < 0.3 ? Posture::sings : Posture::stands, .scale = 2.4});
    c.fillStyle = PALETTE.rose_deep.with_alpha(float(1 - progress));
    c.font = Font(24, 700);
    c.fillText("♪", 12 + 10 * progress, -4 - 16 * progress);
}

static void answer_lesson(Ctx& c, double t) {
    const double progress = fraction(0.9 * t);  // progress of the animation, 0 to 1
    const bool is_time_to_tap = progress > 0.66 && progress < 0.85;
    const double closing_radius = 14 + 22 * (1 - std::min(progress / 0.7, 1.0));
    draw_bird(c, bluetit, {-4, 22}, {.scale = 2.4});
    if (is_time_to_tap) ring(c, PALETTE.mint_deep, 3, {-2, 0}, 18);
    else ring(c, PALETTE.butter_deep, 3, {-2, 0}, closing_radius);
    draw_finger_press(c, {14, 20}, {(progress - 0.66) / 0.9}, 0.6);
}

static void shoo_lesson(Ctx& c, double t) {
    draw_small_squirrel(c, {-4, 28}, 0.95, t);
    const int taps = int(2.4 * t) % 4;
    for (int i = 0; i < 3; i++)
        fill_disc(c, i < taps ? PALETTE.plum : PALETTE.plum.with_alpha(0.25f), {-12.0 + 12 * i, -27}, 3.4);
    draw_finger_press(c, {16, 18}, {fraction(2.4 * t) / 2.4, 0.1}, 0.55);
}

static void tease_lesson(Ctx& c, double t) {
    draw_bird(c, magpie, {2, 24}, {.scale = 2});
    c.setLineDash({6, 5});
    ring(c, PALETTE.rose_deep, 2.6, {0, 4}, 18 + 10 * (0.5 + 0.5 * std::sin(3 * t)));
    c.setLineDash({});
    // a cross, for "don't tap"
    line(c, PALETTE.rose_deep, 3.4, {{12, -26}, {26, -12}});
    line(c, PALETTE.rose_deep, 3.4, {{26, -26}, {12, -12}});
}

static void lesson_icon(Ctx& c, Lesson lesson, double t) {
    fill_disc(c, "#F1E6F4", {0, 0}, 40);
    c.strokeStyle = outline_colour(PALETTE.lilac);
    c.lineWidth = 1.4;
    c.stroke();
    switch (lesson) {
        case Lesson::listen: return listen_lesson(c, t);
        case Lesson::answer: return answer_lesson(c, t);
        case Lesson::shoo: return shoo_lesson(c, t);
        case Lesson::tease: return tease_lesson(c, t);
    }
}

// Draws three birds that sing in turn, for the opening card of levels without a lesson. They are the last three kinds
// in the level's sticker book.
static void three_singers(Ctx& c, const ChatterRun& run) {
    std::vector<Visitor> birds = run.book;
    std::erase(birds, squirrel);
    const double t = run.intro_t;
    for (int i = 0; i < 3; i++) {
        const Visitor kind = birds[birds.size() - 3 + size_t(i)];
        const bool sings = int(3 * t) % 3 == i;
        draw_bird(c, kind, {-62.0 + 60 * i, 40},
                  {.pose = sings ? Posture::sings : Posture::bobs, .t = t + i, .scale = 2.2});
    }
}

void draw_cards(Ctx& c, const ChatterRun& run) {
    const auto draw_icon = [&](Ctx& c, int i, double t) { lesson_icon(c, run.level.lessons[size_t(i)], t); };
    draw_intro_card(c, run, {.centre = {200, 300},
                             .min_width = 220,
                             .h = 152,
                             .draw_icon = draw_icon,
                             .icons_y = 14,
                             .draw_without_icons = [&](Ctx& c) { three_singers(c, run); },
                             .level_marks_y = -56});
    if (!run.ending) return;
    static constexpr std::string_view TITLES[] = {  // by stars
        "Good watching!", "New friends!", "Lovely chatter!", "Bird whisperer!"};
    const std::string_view title = run.ending->quit ? "See you soon!" : TITLES[run.ending->stars];
    draw_end_card(c, run, {.title = title, .centre = {200, 270}});
}

}  // namespace tuft::chatter
