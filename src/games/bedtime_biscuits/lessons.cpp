// The opening's page: the ring closes in, a finger taps, a paw kneads. No words.
#include <algorithm>

#include "art/bedroom.h"
#include "figures/fip.h"
#include "figures/human.h"
#include "games/bedtime_biscuits/picture.h"
#include "games/common/cards.h"

namespace tuft::bedtime_biscuits {

static constexpr Vec2 PAWS = {-44, 20}, FINGER = {96, 8};

// The bar that is played over and over, and where in it the film is; all in beats.
struct Film {
    std::vector<Mark> bar;
    double t;

    Mark mark(int beat) const { return beat < 0 ? Mark::rest : bar[size_t(beat) % bar.size()]; }
    int beat() const { return int(t); }
    // How long ago the last knead was, and how far the next one is.
    double since() const {
        for (int i = beat(); i >= 0; i--) {
            if (mark(i) == Mark::twice && t >= i + 0.5) return t - i - 0.5;
            if (mark(i) == Mark::twice || mark(i) == Mark::knead) return t - i;
        }
        return 99;
    }
    double until() const {
        if (mark(beat()) == Mark::twice && t < beat() + 0.5) return beat() + 0.5 - t;
        for (int i = beat() + 1;; i++)
            if (mark(i) == Mark::twice || mark(i) == Mark::knead) return i - t;
    }
};

static std::vector<Mark> bar_of(Lesson lesson) {
    using enum Mark;
    switch (lesson) {
        case Lesson::rest: return {knead, knead, rest, knead};
        case Lesson::shift: return {shift, shift, shift, shift};
        case Lesson::waltz: return {knead, knead, knead};
        case Lesson::twice: return {knead, twice};
        default: return {knead, knead, knead, knead};
    }
}

static void paint_little_duvet(Ctx& c, double up) { duvet_piece(c, {PAWS.x - 80, PAWS.y - 2 - up, 160, 24 + up}); }

static void paint_ring(Ctx& c, double k, bool near) {
    const auto half = [&](double rx, double ry) {
        c.beginPath();
        c.ellipse(PAWS.x, PAWS.y + 2, rx, ry, 0, near ? 0 : PI, near ? PI : TAU);
        c.stroke();
    };
    c.strokeStyle = Colour(PALETTE.plum).with_alpha(0.4f);
    c.lineWidth = 2;
    c.setLineDash({4, 5});
    half(36, 12);
    c.setLineDash({});
    if (k > 1) return;
    c.strokeStyle = k < 0.2 ? PALETTE.butter_deep : PALETTE.plum;
    c.lineWidth = 3.6;
    half(36 + 46 * k, 12 + 15 * k);
}

static void paint_bar_of(Ctx& c, const Film& film) {
    constexpr double Y = 64;
    const double first = -MARKS_APART * (double(film.bar.size()) - 1) / 2;
    for (size_t i = 0; i < film.bar.size(); i++) {
        const bool sounds = size_t(film.beat()) % film.bar.size() == i;
        paint_mark(c, {first + MARKS_APART * double(i), Y}, film.bar[i], sounds, sounds ? 1 - (film.t - film.beat()) : 0);
    }
}

static void paint_kneading(Ctx& c, const LullabyRun& run, const Film& film) {
    const double since = film.since();
    const bool down = since < 0.3;
    paint_little_duvet(c, 0);
    paint_ring(c, film.until(), false);
    draw_fip(c, {.look = run.options.fip_look, .x = PAWS.x, .y = PAWS.y + 2, .scale = 1.9, .pose = FipPose::knead, .turn = 0.5, .t = run.t,
                 .pose_progress = !down ? 0.5 : film.beat() % 2 ? 0 : 1, .squash = down ? 0.22 : 0, .happy = down});
    paint_ring(c, film.until(), true);
    for (const double side : {-1.0, 1.0}) {
        if (since > 0.8) break;
        c.fillStyle = Colour("#F2A7B8").with_alpha(float(1 - since / 0.8));
        heart(c, PAWS.x + 62 * side, PAWS.y - 44 - 30 * since, 6);
    }
    draw_finger_press(c, FINGER, {film.until() < 0.2 ? -film.until() : since}, 1.3);  // taps with each knead
}

static void paint_rolling(Ctx& c, const LullabyRun& run, double t) {
    const double way = std::sin(2.2 * t), up = 8 * std::abs(way);
    constexpr Vec2 HEAD = PAWS + Vec2{-30, -34};
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 3.4;
    c.beginPath();
    c.arc(HEAD.x, HEAD.y, 46, -2.5 + 0.3 * way, -0.9 + 0.3 * way);
    c.stroke();
    {
        const auto kept = c.scoped_save();
        c.scissor({HEAD.x - 80, HEAD.y - 80, 160, 120});  // long hair ends under the duvet
        c.translate(HEAD.x, HEAD.y);
        c.rotate(0.35 * way);
        draw_human_face(c, run.options.human_look, {0, 0}, 27, true);
    }
    paint_little_duvet(c, up);
    draw_fip(c, {.look = run.options.fip_look,
                 .x = PAWS.x + 46,
                 .y = PAWS.y + 2 - up,
                 .scale = 1.5,
                 .pose = FipPose::knead,
                 .turn = 0.5,
                 .t = run.t,
                 .pose_progress = 0.5,
                 .ears = FipEars::flat,
                 .eyes = FipEyes::wide});
    draw_finger(c, FINGER + Vec2{0, 7}, 1.3);
    line(c, PALETTE.rose_deep, 7, {FINGER + Vec2{-22, -26}, FINGER + Vec2{22, 30}});
}

void paint_lesson(Ctx& c, const LullabyRun& run) {
    const auto paint = [&](Ctx& c, int, double t) {
        const Lesson lesson = run.level.lesson;
        const Film film = {bar_of(lesson), t / 0.9};
        if (lesson == Lesson::shift) paint_rolling(c, run, t);
        else paint_kneading(c, run, film);
        paint_bar_of(c, film);
        c.textAlign = Align::center;
        c.fillStyle = PALETTE.plum;
        if (lesson == Lesson::hush) {
            c.font = "700 32px Fredoka, sans-serif";
            c.fillText("♪", FINGER.x, -62);
            line(c, PALETTE.rose_deep, 4, {{FINGER.x - 16, -86}, {FINGER.x + 16, -58}});
        }
        if (lesson == Lesson::rest && film.mark(film.beat()) == Mark::rest) {
            c.font = "700 24px Fredoka, sans-serif";
            c.fillText("z", PAWS.x + 62, -56);
        }
    };
    draw_intro_page(c, run, {.box = {50, 210, 300, 240}, .veil = "rgba(42,36,72,.5)", .paint = paint});
}

}  // namespace tuft::bedtime_biscuits
