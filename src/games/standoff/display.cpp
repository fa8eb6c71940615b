// What lies over the garden: the hearts so far, how tense it is, what to do, and the cards.
#include <algorithm>

#include "art/light.h"
#include "art/props.h"
#include "base/numbers.h"
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

// ---- signs

// A word with a rim, so that it can be read on anything.
static void label(Ctx& c, Vec2 at, std::string_view word, Colour colour = PALETTE.plum, double size = 17, Align align = Align::center) {
    const auto kept = c.scoped_save();
    c.font = Font(size, 700);
    c.textAlign = align;
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 5;
    c.strokeText(word, at.x, at.y);
    c.fillStyle = colour;
    c.fillText(word, at.x, at.y);
}

// A heart that fills from its tip.
static void heart_pip(Ctx& c, Vec2 at, double r, double full) {
    const auto kept = c.scoped_save();
    c.fillStyle = PALETTE.rose_deep.with_alpha(0.2f);
    heart(c, at.x, at.y, r);
    if (full > 0) {
        const auto cut = c.scoped_save();
        c.scissor({at.x - 2 * r, at.y - 0.2 * r + 1.4 * r * (1 - full), 4 * r, 4 * r});
        c.fillStyle = PALETTE.rose_deep;
        heart(c, at.x, at.y, r);
        fill_oval(c, "rgba(255,255,255,.55)", at + Vec2{-0.45, -0.1} * r, 0.24 * r, 0.15 * r, -0.6);
    }
    c.fillStyle = PALETTE.rose_deep.with_alpha(0);
    heart(c, at.x, at.y, r);
    c.strokeStyle = outline_colour(PALETTE.rose);
    c.lineWidth = 1.3;
    c.stroke();
}

// ---- the display

static void paint_hearts(Ctx& c, const StareRun& run) {
    const double w = run.level.goal * 27 + 94, x = 200 - w / 2 + (run.options.hosted ? 0 : 18);
    draw_card(c, {x, 2, w, 44}, 22);
    for (int i = 0; i < run.level.goal; i++) heart_pip(c, {x + 26 + 27 * i, 18.5}, 10, std::clamp(run.friendship - i, 0.0, 1.0));
    draw_star_row(c, {x + w - 42, 24}, 20, 8, {true, run.mean_grade() >= FINE, run.walks == 0});
}

static void paint_name(Ctx& c, const StareRun& run) {
    const auto kept = c.scoped_save();
    c.font = "700 13px Fredoka, sans-serif";
    c.textAlign = Align::center;
    const double w = c.measureText(run.who.name).width + 26;
    cel_box(c, {POST - w / 2, FENCE + 26, w, 23}, 6, PALETTE.cream, 1.4);
    for (const double side : {-1.0, 1.0}) fill_disc(c, "#B98A68", {POST + side * (w / 2 - 7), FENCE + 37.5}, 1.7);
    c.fillStyle = PALETTE.plum;
    c.fillText(run.who.name, POST, FENCE + 42);
}

// How tense it is: from a leaf to a star of nerves, with a face that shows it.
static void paint_calm(Ctx& c, const StareRun& run) {
    constexpr double X = 86, W = 228;
    const double y = run.fit.view.bottom() - 27, at = X + W * std::clamp(run.tension, 0.0, 1.0);
    const bool tense = run.tension > TOO_TENSE;
    const auto kept = c.scoped_save();
    c.translate(0, y);
    c.draw_cached(hash_of("stare calm"), [&] {
        draw_card(c, {X - 39, -11, W + 78, 24}, 12);
        leaf(c, {X - 28, 7}, 0.7, 18, 10, PALETTE.mint_deep);
        c.fillStyle = PALETTE.rose_deep;
        star(c, X + W + 23, 1, 8.6, 9);  // it bristles: nobody takes it for one to be won
        c.strokeStyle = outline_colour(PALETTE.rose_deep);
        c.lineWidth = 1.3;
        c.stroke();
        fill_box(c, "rgba(140,203,176,.45)", {X, -5, 0.6 * W, 12}, 6);
        fill_box(c, "rgba(242,181,68,.4)", {X + 0.6 * W, -5, 0.24 * W, 12}, 0);
        fill_box(c, "rgba(229,138,140,.5)", {X + TOO_TENSE * W, -5, (1 - TOO_TENSE) * W, 12}, 6);
    });
    if (!run.staring()) c.globalAlpha *= 0.6;
    fill_box(c, tense ? PALETTE.rose_deep : run.tension > 0.6 ? PALETTE.butter_deep : PALETTE.mint_deep, {X, -5, std::max(12.0, at - X), 12}, 6);
    c.translate(at + (tense && run.holding() ? 1.2 * std::sin(40 * run.t) : 0), 0);
    c.draw_cached(hash_of("stare face", tense), [&] {
        const auto head = [](Ctx& c) {
            c.moveTo(-12, -6);
            c.lineTo(-11, -19);
            c.lineTo(-4, -12);
            c.lineTo(4, -12);
            c.lineTo(11, -19);
            c.lineTo(12, -6);
            c.bezierCurveTo(16, 15, -16, 15, -12, -6);
            c.closePath();
        };
        cel(c, head, PALETTE.cream, -19, 11, 1.7);
        c.strokeStyle = INK;
        c.lineWidth = 1.8;
        for (const double side : {-1.0, 1.0}) {
            c.beginPath();
            if (tense) c.arc(5 * side, -2, 2.6, 0, TAU);
            else c.arc(5 * side, -3, 2.6, 0.2, PI - 0.2);
            c.stroke();
        }
        fill_oval(c, PALETTE.rose_deep, {0, 3}, 2, 1.5);
    });
}

// ---- what to do

static void paint_prompts(Ctx& c, const StareRun& run) {
    const Vec2 here = {292, 630}, head = run.neighbour_head();
    // Words for a finger that is down stand clear of it, left of the neighbour's whiskers; a loaf's reach farther.
    const double whiskers = run.who.rests == FipPose::loaf ? 80 : 55;
    const auto say = [&](std::string_view words, Colour colour) { label(c, head + Vec2{-whiskers, 38}, words, colour, 17, Align::right); };
    if (run.state == StareRun::State::rest) {
        if (run.lift_first) return say("Lift, then hold", PALETTE.plum);
        draw_finger_hold(c, here + Vec2{4, 5}, run.t);
        return label(c, {here.x, 700}, run.friendship > 0 ? "Hold to stare again" : "Hold to stare");
    }
    if (!run.level.tutorial || !run.staring()) return;
    if (run.gaze.kind == Gaze::blinks) {
        draw_finger(c, head - Vec2{84, 0}, 0.95, smoothstep(std::fmod(2 * run.t, 1)));
        return label(c, head + Vec2{-84, 54}, "Let go!", "#D4666C", 20);
    }
    if (!run.holding()) return;
    if (run.lured()) say("Keep holding…", "#3F8268");
    else if (run.tension > 0.62 && run.gaze.kind == Gaze::stares) say("Lift for a breath", "#B9701F");
}

void paint_display(Ctx& c, const StareRun& run) {
    draw_quit_button(c, run);
    {
        const auto kept = c.scoped_save();
        c.translate(0, run.fit.hud_top);
        c.draw_cached(hash_of("stare hearts", run.friendship, run.mean_grade() >= FINE, run.walks > 0), [&] { paint_hearts(c, run); });
    }
    c.draw_group(run.phase == Run::Phase::intro ? 1 : play_opacity(run),
                 [&] { c.draw_cached(hash_of("stare name", run.who.name), [&] { paint_name(c, run); }); });
    c.draw_group(play_opacity(run), [&] { paint_calm(c, run); });
    if (run.phase == Run::Phase::play) paint_prompts(c, run);
}

// ---- the opening's little films

static void face(Ctx& c, const FipLook& look, FipEyes eyes, FipEars ears = FipEars::by_pose) {
    c.draw_cached(hash_of("stare cue", fip_look_key(look), eyes, ears), [&] {
        fill_disc(c, "#F1E6F4", {0, 0}, 41);
        const auto kept = c.scoped_save();
        c.beginPath();
        c.arc(0, 0, 41, 0, TAU);
        c.clip();
        draw_fip(c, {.look = look, .y = 68, .scale = 1.75, .pose = FipPose::front, .ears = ears, .eyes = eyes, .shadow = false});
    });
}

static void paint_lesson(Ctx& c, const StareRun& run, int i, double t) {
    const Vec2 down = {23, 25};
    const FipLook &own = run.options.fip_look, &other = run.who.look;
    const auto kept = c.scoped_save();
    switch (run.level.lessons[size_t(i)]) {
        case Lesson::hold: {
            face(c, own, FipEyes::focus, FipEars::forward);
            draw_finger_hold(c, down, t, 0.58);
            break;
        }
        case Lesson::blink: {
            const double p = std::fmod(t, 1.7);
            const bool shut = p > 0.9;
            face(c, other, shut ? FipEyes::closed : FipEyes::focus);
            draw_finger_press(c, down, {p - 0.15, 0.85}, 0.58);
            if (!shut) break;
            c.fillStyle = PALETTE.rose_deep;
            heart(c, 0, -37, 8);
            break;
        }
        case Lesson::breathe: {
            const double p = std::fmod(t, 1.5);
            const bool breath = p > 0.9;
            face(c, own, breath ? FipEyes::slow : FipEyes::wide, breath ? FipEars::by_pose : FipEars::flat);
            draw_finger_press(c, down, {p - 0.15, 0.7}, 0.58);
            fill_box(c, PALETTE.cream, {-27, -37, 54, 9}, 4.5);
            fill_box(c, breath ? PALETTE.mint_deep : PALETTE.rose_deep, {-25, -35, breath ? 18.0 : 46.0, 5}, 2.5);
            break;
        }
        case Lesson::fake: {
            const bool seems = std::fmod(0.6 * t, 1) > 0.45;
            face(c, other, seems ? FipEyes::slow : FipEyes::focus, FipEars::flat);
            draw_finger(c, down, 0.58);
            if (seems) label(c, {-24, -18}, "?", PALETTE.plum, 24);
            break;
        }
        case Lesson::ignore: {
            const double a = 3.4 * t;
            face(c, own, FipEyes::focus, FipEars::forward);
            draw_finger(c, down, 0.58);
            paint_moth(c, {26 * std::cos(a), -31 + 6 * std::sin(1.3 * a)}, 0.9, 0.35 + 0.65 * std::abs(std::sin(22 * t)));
            break;
        }
    }
    ring(c, outline_colour(PALETTE.lilac), 1.5, {0, 0}, 41);
}

void paint_cards(Ctx& c, const StareRun& run) {
    static constexpr std::string_view TITLES[] = {"New friend!", "Fence friends!", "Best of friends!"};
    const std::string is = "is " + std::string(run.who.mood);
    const auto icon = [&](Ctx& c, int i, double t) {
        c.scale(0.84);
        paint_lesson(c, run, i, t);
    };
    const bool plain = run.level.lessons.empty();
    const double top = std::max(run.fit.hud_top, 0.0) + 49, h = plain ? 108 : 157;  // ends above the neighbour's ears
    draw_intro_card(c, run,
                    {.centre = {200, top + h / 2},
                     .h = h,
                     .title = run.who.name,
                     .title_y = plain ? 6.0 : -37,
                     .subtitle = is,
                     .draw_icon = icon,
                     .icons_y = 33,
                     .level_marks_y = plain ? -32.0 : -64});
    if (run.phase != Run::Phase::end) return;
    const Ending& end = *run.ending;
    const std::string_view title = end.quit ? "See you soon!" : TITLES[std::clamp(end.stars, 1, 3) - 1];
    draw_end_card(c, run,
                  {.title = title, .centre = {200, end.quit ? 300 : std::min(620.0, run.fit.view.bottom() - 110)}});
}

}  // namespace tuft::standoff
