// What lies over the lounge: the display, the opening's little films, the first level's tutorial. Apart from the level's
// name it has no words.
#include "art/toys.h"
#include "base/hash.h"
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/common/wordless_screens.h"
#include "games/diz_ize/picture.h"

namespace tuft::diz_ize {

// ---- the display

// A place for a catch, lit once it is made.
static void paint_pip(Ctx& c, Vec2 at, double r, bool lit) {
    if (lit) {
        light_spot(c, at, 1.7 * r, 1.7 * r, "#FF5064", 0.35);
        cel_disc(c, at, r, "#F2505E", 1.2);
        return fill_disc(c, "#FFE3E6", at - Vec2{0.22, 0.22} * r, 0.36 * r);
    }
    fill_disc(c, PALETTE.rose_deep.with_alpha(0.18f), at, r);
    ring(c, PALETTE.rose_deep.with_alpha(0.5f), 1.3, at, r);
}

static constexpr double APART = 28;  // of the stars

// Below the second star how much is caught of what it takes, below the third how many in a row.
static void paint_wants(Ctx& c, const DotRun& run, double y) {
    constexpr double W = 22, H = 4;
    const double full = W * std::min(1.0, double(run.caught) / run.level.catches_for_star);
    fill_box(c, INK.with_alpha(0.18f), {200 - W / 2, y - H / 2, W, H}, H / 2);
    if (run.caught > 0) fill_box(c, PALETTE.butter_deep, {200 - W / 2, y - H / 2, std::max(H, full), H}, H / 2);
    c.fillStyle = run.best_streak >= run.level.streak_goal ? Colour("#C98A4E") : PALETTE.plum;
    c.font = "700 11px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("×" + std::to_string(run.level.streak_goal), 200 + APART, y + 4);
}

static void paint_goal(Ctx& c, const DotRun& run) {
    const int goal = run.level.goal;
    const double y = run.fit.hud_top, gap = goal > 7 ? 20 : 24, w = std::max(gap * goal + 30, 120.0);
    draw_card(c, {200 - w / 2, y + 8, w, 68}, 16);
    for (int i = 0; i < goal; i++) paint_pip(c, {200 + gap * (i - (goal - 1) / 2.0), y + 27}, goal > 7 ? 6.5 : 7.5, i < run.caught);
    const bool enough_catches = run.caught >= run.level.catches_for_star;
    const bool long_streak = run.best_streak >= run.level.streak_goal;
    draw_goal_stars(c, run, {200, y + 51}, APART, 8, {run.reached_goal(), enough_catches, long_streak});
    paint_wants(c, run, y + 67);
    draw_surplus(c, run.caught, goal, {200 + w / 2 + 6, y + 32});
}

// How many in a row: it swells three times a second.
static void paint_row(Ctx& c, const DotRun& run) {
    const auto kept = c.scoped_save();
    c.translate(200, run.fit.hud_top + 95);
    c.scale(1 + 0.4 * std::max(0.0, 0.3 - std::fmod(3 * run.t, 1)));
    fill_box(c, shadow_colour(0.15), {-30, -11, 60, 24}, 12);
    c.fillStyle = PALETTE.rose;
    fill_box(c, {-30, -13, 60, 24}, 12);
    c.strokeStyle = outline_colour(PALETTE.rose);
    c.lineWidth = 1.3;
    c.stroke();
    c.draw_cached(hash_of("diz row pip"), [&] { paint_pip(c, {-14, -1}, 5, true); });
    c.fillStyle = PALETTE.plum;
    c.font = "700 15px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText("×" + std::to_string(run.streak), 7, -0.5);
}

void paint_display(Ctx& c, const DotRun& run) {
    const auto kept = c.scoped_save();
    const double hud_top = run.fit.hud_top;
    draw_quit_button(c, run);
    const bool long_streak = run.best_streak >= run.level.streak_goal;
    const uint64_t shows =
        hash_of("diz goal", run.options.level_index, run.caught, long_streak, run.lost(), hud_top);
    c.draw_cached(shows, [&] { paint_goal(c, run); });
    if (run.streak >= 2 && run.hunting()) paint_row(c, run);
    const Vec2 clock = {370, hud_top + 30};
    draw_countdown(c, clock, run.time_left, run.level.time_limit);
    if (run.treat) {  // it stands still
        fill_disc(c, PALETTE.cream, clock, 11);
        c.fillStyle = PALETTE.rose_deep;
        heart(c, clock.x, clock.y - 5, 7);
    }
    if (run.reached_goal() && run.hunting()) draw_done_button(c, run.done_button(), run.t);
}

// The player's own finger would cover the hand: then it taps beside the dot.
void paint_tutorial(Ctx& c, const DotRun& run) {
    const double aside = run.lead.is_steering ? (run.dot.at.x < 90 ? 64 : -64) : 0;
    if (run.tutorial && run.hunting() && run.dot.lit) draw_finger_taps(c, run.dot.at + Vec2{aside, 22}, run.t, 0.8);
}

// ---- the opening

static void small_fip(Ctx& c, const DotRun& run, Vec2 at, double size, FipOptions look) {
    look.look = run.options.fip_look;
    look.x = at.x;
    look.y = at.y;
    look.scale = size;
    look.t = run.t;
    draw_fip(c, look);
}

// Waits, and leaps in an arc; q is a moment of it, from 0 to 1.
static void leaping_fip(Ctx& c, const DotRun& run, Vec2 from, Vec2 to, double size, double high, double q) {
    const double p = std::clamp((q - 0.4) / 0.3, 0.0, 1.0);
    if (p <= 0 || p >= 1) return small_fip(c, run, p <= 0 ? from : to, size, {.pose = FipPose::crouch, .eyes = FipEyes::focus, .wiggle = p <= 0 ? 1.0 : 0.0});
    small_fip(c, run, from + (to - from) * smoothstep(p) - Vec2{0, high * std::sin(PI * p)}, size,
              {.pose = FipPose::pounce, .pose_progress = p, .eyes = FipEyes::wide, .shadow = false});
}

static void paint_lesson(Ctx& c, const DotRun& run, Lesson lesson) {
    const double t = run.t, q = std::fmod(0.6 * t, 1);
    switch (lesson) {
        case Lesson::tap:
            paint_dot(c, {28, 12}, {.flat = 0.62});
            leaping_fip(c, run, {-9, 20}, {14, 16}, 0.5, 18, q);
            return draw_finger_press(c, {30, 26}, {(q - 0.25) / 0.6}, 0.6);
        case Lesson::drag: {
            const double x = -12 + 34 * (0.5 - 0.5 * std::cos(TAU * q)), dir = q < 0.5 ? 1 : -1;
            small_fip(c, run, {x - 18 * dir, 18}, 0.5,
                      {.pose = FipPose::walk, .dir = int(dir), .walk_phase = 2 * t, .eyes = FipEyes::wide,
                       .tail = FipTail::up});
            c.lineWidth = 2.5;
            arrow(c, {-30, -38}, {30, -38}, PALETTE.mint_deep);
            return draw_finger(c, {x + 10 * dir, 32}, 0.6);
        }
        case Lesson::under:
            for (const double x : {-36.0, 29.0}) cel_box(c, {x, 4, 7, 34}, 2.5, "#C98A6A", 1.3);
            small_fip(c, run, {-12, 40}, 0.42, {.pose = FipPose::crouch, .eyes = FipEyes::focus, .wiggle = 1});
            paint_dot(c, {20 + 5 * std::sin(3 * t), 34}, {.size = 0.8, .flat = 0.62});
            return cel_box(c, {-42, -8, 84, 15}, 5, "#E2A57E", 1.5);
        case Lesson::streak: {
            for (int i = 0; i < 3; i++) paint_pip(c, {24.0 * (i - 1), -14}, 7, std::fmod(1.4 * t, 3) > i);
            c.fillStyle = PALETTE.plum;
            c.font = "700 24px Fredoka, sans-serif";
            c.textAlign = Align::center;
            return c.fillText("×3", 0, 28);
        }
        case Lesson::wall: {
            const double p = 0.5 + 0.5 * std::sin(3 * t);
            fill_box(c, "#F0D2C3", {-42, -44, 84, 74}, 8);
            fill_box(c, "#E7B497", {-42, 26, 84, 18}, 6);
            paint_dot(c, {10, -30}, {.size = 0.8});
            return small_fip(c, run, {-2, 38 - 12 * p}, 0.48,
                             {.pose = FipPose::rear, .eyes = FipEyes::wide, .swipe_progress = p, .shadow = false});
        }
        case Lesson::sofa:
            cel_box(c, {-10, -18, 52, 40}, 8, "#C4E1F3", 1.4);
            cel_box(c, {-10, 6, 52, 30}, 8, "#A9D4EE", 1.4);
            paint_dot(c, {28, -21}, {.size = 0.8});
            return leaping_fip(c, run, {-14, 44}, {10, -16}, 0.4, 16, q);
        case Lesson::split: {
            const double apart = 28 * smoothstep(std::fmod(t, 2));
            cel_disc(c, {0, -20}, 17, "#F2C27A", 1.5);
            fill_disc(c, "#DCEEF8", {0, -20}, 12);
            line(c, "#FFFFFF", 2.5, {{-5, -17}, {4, -26}});
            paint_dot(c, {-apart, 24}, {.size = 0.9});
            return paint_dot(c, {apart, 24}, {.size = 0.9, .twin = true});
        }
        case Lesson::hop: {
            constexpr Vec2 PLACES[] = {{-28, 22}, {0, 0}, {28, 22}};
            const size_t now = size_t(2 * t) % 3;
            for (size_t i = 0; i < 3; i++)
                if (i == now) paint_dot(c, PLACES[i], {.size = 0.9 + 0.25 * (1 - std::fmod(2 * t, 1))});
                else fill_disc(c, PALETTE.rose_deep.with_alpha(0.25f), PLACES[i], 5);
            c.fillStyle = PALETTE.plum;
            c.font = "700 22px Fredoka, sans-serif";
            c.textAlign = Align::center;
            c.fillText("♪", -26, -18 + 3 * std::sin(4 * t));
            return c.fillText("♫", 26, -22 - 3 * std::sin(4 * t));
        }
    }
}

void paint_cards(Ctx& c, const DotRun& run) {
    const auto draw_film = [&](Ctx& c, int i) { paint_lesson(c, run, run.level.lessons[size_t(i)]); };
    draw_intro_films(c, run, {.title = run.level.name, .draw_film = draw_film});
    draw_wordless_end_card(c, run);
    const double t = end_card_t(run);
    if (t <= 0) return;
    const auto kept = c.scoped_save();
    apply_card_pop_in(c, run, {200, 285}, t);
    c.translate(76, 45);
    c.rotate(-0.2);
    toy_mouse(c, {0, 0}, 1.1);
}

}  // namespace tuft::diz_ize
