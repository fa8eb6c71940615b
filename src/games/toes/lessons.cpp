// The pages of the opening. Without words, they show what the player should pat, and what to leave alone.
#include "art/bedroom.h"
#include "figures/human.h"
#include "games/common/cards.h"
#include "games/toes/picture.h"

namespace tuft::toes {

static constexpr double SNORE_INTERVAL = 1.2;  // seconds between two snores on the page about snoring

// ---- pictures of what comes out of the bed. `t` is in seconds. ----

// Draws a piece of the duvet's lower edge. The ankle below it is at (0, 0).
static void duvet_edge(Ctx& c, double w) { duvet_piece(c, {-w / 2, -26, w, 26}); }

static void bare_foot(Ctx& c, const HumanColours& human, const FootPose& pose) {
    draw_foot(c, human.skin, {0, -22}, 1.5, 1, pose);
    c.translate(0, -22);
    duvet_edge(c, 88);
}

static void two_feet(Ctx& c, const HumanColours& human, const FootPose& pose) {
    for (const int side : {-1, 1}) draw_foot(c, human.skin, {-27.0 * side, -20}, 1.15, side, pose);
    c.translate(0, -20);
    duvet_edge(c, 124);
}

static void foot_in_sock(Ctx& c) {
    draw_sock(c, {0, -22}, 1.5, 1);
    c.translate(0, -22);
    duvet_edge(c, 88);
}

static void hanging_arm(Ctx& c, const HumanColours& human, double t) {
    const double sway = 3 * std::sin(3 * t);
    const Arm arm = {.shoulder = {22, -34}, .elbow = {-34, -20}, .wrist = {-24 + 0.4 * sway, 22}};
    draw_sleeve(c, human.top, arm);
    draw_hand_and_cuff(c, human.skin, human.top, arm, 1,
                       {.angle = -0.12 + 0.02 * sway, .finger_spread = 0.45, .finger_curl = 0.35});
    duvet_piece(c, {4, -64, 48, 112});
}

static void twitching_duvet(Ctx& c, double t) {
    {
        const auto kept = c.scoped_save();
        c.translate(0, 6);
        c.rotate(0.12 * std::sin(36 * t));
        const auto bulge = [](Ctx& c) {
            c.ellipse(0, 0, 40, 26, 0, PI, TAU);
            c.closePath();
        };
        cel(c, bulge, DUVET_BLUE, -26, 0, 1.8);
        for (const double side : {-1.0, 1.0}) {
            line(c, PALETTE.plum, 2.6, {{46 * side, -12}, {56 * side, -18}});
            line(c, PALETTE.plum, 2.6, {{46 * side, -2}, {58 * side, -2}});
        }
    }
    const auto kept = c.scoped_save();
    c.translate(0, 30);
    duvet_edge(c, 96);
}

static void snoring_human(Ctx& c, const HumanLook& look, double t) {
    const double progress = std::fmod(t, SNORE_INTERVAL) / SNORE_INTERVAL;  // how much of the snore is over, 0 to 1
    draw_human_face(c, look, {-6, 2}, 27, true);
    fill_oval(c, "#7A3A4A", {-6, 21}, 4, 1 + 5 * (1 - progress));  // the mouth
    c.globalAlpha *= 1 - progress;
    c.font = Font(17 + 10 * progress, 700);
    c.fillStyle = PALETTE.plum;
    c.fillText("z", 24 + 18 * progress, -20 - 26 * progress);
}

static void lesson_picture(Ctx& c, const ToesRun& run, Lesson lesson, double t) {
    const HumanColours human(run.options.human_look);
    const FootPose wiggling = {.bend = std::sin(7.5 * t), .wiggle_phase = 11 * t};
    switch (lesson) {
        case Lesson::toes: return bare_foot(c, human, wiggling);
        case Lesson::two: return two_feet(c, human, wiggling);
        case Lesson::sock: return foot_in_sock(c);
        case Lesson::arm: return hanging_arm(c, human, t);
        case Lesson::twitch: return twitching_duvet(c, t);
        case Lesson::snore: return snoring_human(c, run.options.human_look, t);
    }
}

// ---- signs beside the pictures ----

static void tick(Ctx& c, Vec2 at) {
    c.strokeStyle = PALETTE.mint_deep;
    c.lineWidth = 8;
    c.beginPath();
    polyline_path(c, {at + Vec2{-14, 0}, at + Vec2{-3, 12}, at + Vec2{16, -14}});
    c.stroke();
}

static void cross_mark(Ctx& c, Vec2 at) {
    line(c, PALETTE.rose_deep, 8, {at - Vec2{13, 13}, at + Vec2{13, 13}});
    line(c, PALETTE.rose_deep, 8, {at + Vec2{-13, 13}, at + Vec2{13, -13}});
}

// Draws a note and three dots. At each snore, the next dot lights up.
static void snore_rhythm(Ctx& c, Vec2 at, double t) {
    c.fillStyle = PALETTE.plum;
    c.textAlign = Align::center;
    c.font = "700 34px Fredoka, sans-serif";
    c.fillText("♪", at.x, at.y + 10);
    const int current_dot = int(t / SNORE_INTERVAL) % 3;
    for (int i = 0; i < 3; i++) {
        const float alpha = i == current_dot ? 1 : 0.25f;
        fill_disc(c, PALETTE.plum.with_alpha(alpha), {30.0 * (i - 1), 68}, 7);
    }
}

// Returns the point at which the paw pats the picture of a lesson.
static Vec2 pat_point(Lesson lesson) {
    if (lesson == Lesson::arm) return {-82, 42};
    if (lesson == Lesson::two) return {-24, 34};
    return {-48, 40};
}

// Draws a paw. If `pats`, it pats the picture again and again. Otherwise, it keeps still beside the picture.
static void paw(Ctx& c, const ToesRun& run, Lesson lesson, bool pats, double t) {
    constexpr Vec2 AT_REST = {26, 52};
    constexpr double PAT_INTERVAL = 1.4;  // seconds
    double reach = 0;                     // 0 at rest, 1 on the picture
    if (pats) {
        const double progress = std::fmod(t, PAT_INTERVAL) / PAT_INTERVAL;
        reach = smoothstep((progress - 0.2) / 0.15) - smoothstep((progress - 0.6) / 0.25);
    }
    draw_paw(c, AT_REST + (pat_point(lesson) - AT_REST) * reach, 26, run.options.fip_look);
}

// ---- pages ----

static void lesson_page(Ctx& c, const ToesRun& run, Lesson lesson, double t) {
    constexpr Vec2 SIGN_AT = {96, -8};
    {
        const auto kept = c.scoped_save();
        c.translate(-56, -10);
        c.scale(1.25);
        lesson_picture(c, run, lesson, t);
    }
    if (lesson == Lesson::snore) return snore_rhythm(c, SIGN_AT, t);

    const bool should_pat = lesson != Lesson::sock && lesson != Lesson::twitch;
    if (should_pat) tick(c, SIGN_AT);
    else cross_mark(c, SIGN_AT);
    paw(c, run, lesson, should_pat, t);
}

void draw_lessons(Ctx& c, const ToesRun& run) {
    const auto draw_page = [&](Ctx& c, int page, double t) { lesson_page(c, run, run.level.lessons[size_t(page)], t); };
    draw_intro_page(c, run, {.box = {50, 210, 300, 240}, .veil = "rgba(42,36,72,.5)", .paint = draw_page});
}

}  // namespace tuft::toes
