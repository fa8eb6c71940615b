// The pages of the opening: what a paw may pat, and what it had better leave alone. No words.
#include "art/bedroom.h"
#include "figures/human.h"
#include "games/common/cards.h"
#include "games/toes/picture.h"

namespace tuft::toes {

static constexpr double SNORE = 1.2;  // seconds, on its page

// The hem under which feet hang; (0, 0) is the place of an ankle below it.
static void hem(Ctx& c, double w) { duvet_piece(c, {-w / 2, -26, w, 26}); }

static void arm_page(Ctx& c, const HumanColours& human, double t) {
    const double sway = 3 * std::sin(3 * t);
    const Arm arm = {{22, -34}, {-34, -20}, {-24 + 0.4 * sway, 22}};
    draw_sleeve(c, human.top, arm);
    draw_hand_and_cuff(c, human.skin, human.top, arm, 1, {.angle = -0.12 + 0.02 * sway, .finger_spread = 0.45, .finger_curl = 0.35});
    duvet_piece(c, {4, -64, 48, 112});
}

static void twitch_page(Ctx& c, double t) {
    {
        const auto kept = c.scoped_save();
        c.translate(0, 6);
        c.rotate(0.12 * std::sin(36 * t));
        cel(c, [](Ctx& c) {
            c.ellipse(0, 0, 40, 26, 0, PI, TAU);
            c.closePath();
        }, DUVET_BLUE, -26, 0, 1.8);
        for (const double side : {-1.0, 1.0}) {
            line(c, PALETTE.plum, 2.6, {{46 * side, -12}, {56 * side, -18}});
            line(c, PALETTE.plum, 2.6, {{46 * side, -2}, {58 * side, -2}});
        }
    }
    const auto kept = c.scoped_save();
    c.translate(0, 30);
    hem(c, 96);
}

static void snore_page(Ctx& c, const HumanLook& look, double t) {
    const double beat = std::fmod(t, SNORE) / SNORE;
    draw_human_face(c, look, {-6, 2}, 27, true);
    fill_oval(c, "#7A3A4A", {-6, 21}, 4, 1 + 5 * (1 - beat));
    c.globalAlpha *= 1 - beat;
    c.font = Font(17 + 10 * beat, 700);
    c.fillStyle = PALETTE.plum;
    c.fillText("z", 24 + 18 * beat, -20 - 26 * beat);
}

static void paint_film(Ctx& c, const ToesRun& run, Lesson lesson, double t) {
    const HumanColours human(run.options.human_look);
    const FootPose wiggling = {.bend = std::sin(7.5 * t), .wiggle_phase = 11 * t};
    switch (lesson) {
        case Lesson::toes:
            draw_foot(c, human.skin, {0, -22}, 1.5, 1, wiggling);
            c.translate(0, -22);
            return hem(c, 88);
        case Lesson::two:
            for (const int side : {-1, 1}) draw_foot(c, human.skin, {-27.0 * side, -20}, 1.15, side, wiggling);
            c.translate(0, -20);
            return hem(c, 124);
        case Lesson::sock:
            draw_sock(c, {0, -22}, 1.5, 1);
            c.translate(0, -22);
            return hem(c, 88);
        case Lesson::arm: return arm_page(c, human, t);
        case Lesson::twitch: return twitch_page(c, t);
        case Lesson::snore: return snore_page(c, run.options.human_look, t);
    }
}

static void tick(Ctx& c, Vec2 at) {
    c.strokeStyle = PALETTE.mint_deep;
    c.lineWidth = 8;
    c.beginPath();
    polyline_path(c, {at + Vec2{-14, 0}, at + Vec2{-3, 12}, at + Vec2{16, -14}});
    c.stroke();
}

static void cross(Ctx& c, Vec2 at) {
    line(c, PALETTE.rose_deep, 8, {at - Vec2{13, 13}, at + Vec2{13, 13}});
    line(c, PALETTE.rose_deep, 8, {at + Vec2{-13, 13}, at + Vec2{13, -13}});
}

void paint_lessons(Ctx& c, const ToesRun& run) {
    draw_intro_page(c, run, {.box = {50, 210, 300, 240}, .veil = "rgba(42,36,72,.5)", .paint = [&](Ctx& c, int page, double t) {
        const Lesson lesson = run.level.lessons[size_t(page)];
        const bool leave_it = lesson == Lesson::sock || lesson == Lesson::twitch;
        {
            const auto film = c.scoped_save();
            c.translate(-56, -10);
            c.scale(1.25);
            paint_film(c, run, lesson, t);
        }
        const Vec2 sign = {96, -8};
        if (lesson == Lesson::snore) {  // one comes with each snore
            c.fillStyle = PALETTE.plum;
            c.textAlign = Align::center;
            c.font = "700 34px Fredoka, sans-serif";
            c.fillText("♪", sign.x, sign.y + 10);
            for (int i = 0; i < 3; i++) fill_disc(c, PALETTE.plum.with_alpha(i == int(t / SNORE) % 3 ? 1 : 0.25f), {30.0 * (i - 1), 68}, 7);
        } else if (leave_it) {
            cross(c, sign);
        } else {
            tick(c, sign);
        }
        if (lesson == Lesson::snore) return;
        // The paw pats what it may, and keeps off the rest.
        constexpr Vec2 RESTS = {26, 52};
        const Vec2 toes = lesson == Lesson::arm ? Vec2{-82, 42} : lesson == Lesson::two ? Vec2{-24, 34} : Vec2{-48, 40};
        const double beat = std::fmod(t, 1.4) / 1.4, way = leave_it ? 0 : smoothstep((beat - 0.2) / 0.15) - smoothstep((beat - 0.6) / 0.25);
        paint_paw(c, RESTS + (toes - RESTS) * way, 26, run.options.fip_look);
    }});
}

}  // namespace tuft::toes
