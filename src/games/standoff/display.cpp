// What lies over the garden: the hearts so far, how tense it is, what to do, and the cards.
#include <algorithm>

#include "art/light.h"
#include "art/props.h"
#include "base/numbers.h"
#include "figures/fip.h"
#include "games/frame/cards.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

// ---- signs

// A word with a rim, so that it can be read on anything.
static void label(Ctx& c, Vec2 at, std::string_view word, Colour colour = STYLE_D.plum, double size = 17, Align align = Align::center) {
    const auto kept = c.scope();
    c.font = Font(size, 700);
    c.textAlign = align;
    c.strokeStyle = STYLE_D.cream;
    c.lineWidth = 5;
    c.strokeText(word, at.x, at.y);
    c.fillStyle = colour;
    c.fillText(word, at.x, at.y);
}

// A heart that fills from its tip.
static void heart_pip(Ctx& c, Vec2 at, double r, double full) {
    const auto kept = c.scope();
    c.fillStyle = STYLE_D.roseDeep.with_alpha(0.2f);
    heart(c, at.x, at.y, r);
    if (full > 0) {
        const auto cut = c.scope();
        c.cut_to({at.x - 2 * r, at.y - 0.2 * r + 1.4 * r * (1 - full), 4 * r, 4 * r});
        c.fillStyle = STYLE_D.roseDeep;
        heart(c, at.x, at.y, r);
        fill_oval(c, "rgba(255,255,255,.55)", at + Vec2{-0.45, -0.1} * r, 0.24 * r, 0.15 * r, -0.6);
    }
    c.fillStyle = STYLE_D.roseDeep.with_alpha(0);
    heart(c, at.x, at.y, r);
    c.strokeStyle = outline(STYLE_D.rose);
    c.lineWidth = 1.3;
    c.stroke();
}

// ---- the display

static void paint_hearts(Ctx& c, const StareRun& run) {
    const double w = run.level.need * 27 + 94, x = 200 - w / 2 + (run.options.hosted ? 0 : 18);
    card(c, {x, 2, w, 44}, 22);
    for (int i = 0; i < run.level.need; i++) heart_pip(c, {x + 26 + 27 * i, 18.5}, 10, std::clamp(run.friendship - i, 0.0, 1.0));
    star_row(c, {x + w - 42, 24}, 20, 8, {true, run.mean_grade() >= FINE, run.walks == 0});
}

static void paint_name(Ctx& c, const StareRun& run) {
    const auto kept = c.scope();
    c.font = "700 13px Fredoka, sans-serif";
    c.textAlign = Align::center;
    const double w = c.measureText(run.who.name).width + 26;
    cel_box(c, {POST - w / 2, FENCE + 26, w, 23}, 6, STYLE_D.cream, 1.4);
    for (const double side : {-1.0, 1.0}) fill_disc(c, "#B98A68", {POST + side * (w / 2 - 7), FENCE + 37.5}, 1.7);
    c.fillStyle = STYLE_D.plum;
    c.fillText(run.who.name, POST, FENCE + 42);
}

// How tense it is: from a leaf to a star of nerves, with a face that shows it.
static void paint_calm(Ctx& c, const StareRun& run) {
    constexpr double X = 86, W = 228;
    const double y = run.fit.view.bottom() - 27, at = X + W * std::clamp(run.tension, 0.0, 1.0);
    const bool tense = run.tension > TOO_TENSE;
    const auto kept = c.scope();
    c.translate(0, y);
    c.cached(hash_of("stare calm"), [&] {
        card(c, {X - 39, -11, W + 78, 24}, 12);
        leaf(c, {X - 28, 7}, 0.7, 18, 10, STYLE_D.mintDeep);
        c.fillStyle = STYLE_D.roseDeep;
        star(c, X + W + 23, 1, 8.6, 9);  // it bristles: nobody takes it for one to be won
        c.strokeStyle = outline(STYLE_D.roseDeep);
        c.lineWidth = 1.3;
        c.stroke();
        fill_box(c, "rgba(140,203,176,.45)", {X, -5, 0.6 * W, 12}, 6);
        fill_box(c, "rgba(242,181,68,.4)", {X + 0.6 * W, -5, 0.24 * W, 12}, 0);
        fill_box(c, "rgba(229,138,140,.5)", {X + TOO_TENSE * W, -5, (1 - TOO_TENSE) * W, 12}, 6);
    });
    if (!run.staring()) c.globalAlpha *= 0.6;
    fill_box(c, tense ? STYLE_D.roseDeep : run.tension > 0.6 ? STYLE_D.butterDeep : STYLE_D.mintDeep, {X, -5, std::max(12.0, at - X), 12}, 6);
    c.translate(at + (tense && run.holding() ? 1.2 * std::sin(40 * run.t) : 0), 0);
    c.cached(hash_of("stare face", tense), [&] {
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
        cel(c, head, STYLE_D.cream, -19, 11, 1.7);
        c.strokeStyle = INK;
        c.lineWidth = 1.8;
        for (const double side : {-1.0, 1.0}) {
            c.beginPath();
            if (tense) c.arc(5 * side, -2, 2.6, 0, TAU);
            else c.arc(5 * side, -3, 2.6, 0.2, PI - 0.2);
            c.stroke();
        }
        fill_oval(c, STYLE_D.roseDeep, {0, 3}, 2, 1.5);
    });
}

// ---- what to do

static void paint_prompts(Ctx& c, const StareRun& run) {
    const Vec2 here = {292, 630}, head = run.neighbour_head();
    // Words for a finger that is down stand clear of it, left of the neighbour's whiskers; a loaf's reach farther.
    const double whiskers = run.who.rests == FipPose::loaf ? 80 : 55;
    const auto say = [&](std::string_view words, Colour colour) { label(c, head + Vec2{-whiskers, 38}, words, colour, 17, Align::right); };
    if (run.state == StareRun::State::rest) {
        if (run.lift_first) return say("Lift, then hold", STYLE_D.plum);
        holding_finger(c, here + Vec2{4, 5}, run.t);
        return label(c, {here.x, 700}, run.friendship > 0 ? "Hold to stare again" : "Hold to stare");
    }
    if (!run.level.assist || !run.staring()) return;
    if (run.gaze.kind == Gaze::blinks) {
        finger(c, head - Vec2{84, 0}, 0.95, smoothstep(std::fmod(2 * run.t, 1)));
        return label(c, head + Vec2{-84, 54}, "Let go!", "#D4666C", 20);
    }
    if (!run.holding()) return;
    if (run.lured()) say("Keep holding…", "#3F8268");
    else if (run.tension > 0.62 && run.gaze.kind == Gaze::stares) say("Lift for a breath", "#B9701F");
}

void paint_display(Ctx& c, const StareRun& run) {
    leave_button(c, run);
    {
        const auto kept = c.scope();
        c.translate(0, run.fit.hud);
        c.cached(hash_of("stare hearts", run.friendship, run.mean_grade() >= FINE, run.walks > 0), [&] { paint_hearts(c, run); });
    }
    c.as_one(run.phase == Run::Phase::intro ? 1 : play_there(run), [&] { c.cached(hash_of("stare name", run.who.name), [&] { paint_name(c, run); }); });
    c.as_one(play_there(run), [&] { paint_calm(c, run); });
    if (run.phase == Run::Phase::play) paint_prompts(c, run);
}

// ---- the opening's little films

static void face(Ctx& c, const FipLook& look, FipEyes eyes, FipEars ears = FipEars::by_pose) {
    c.cached(hash_of("stare cue", key_of(look), eyes, ears), [&] {
        fill_disc(c, "#F1E6F4", {0, 0}, 41);
        const auto kept = c.scope();
        c.beginPath();
        c.arc(0, 0, 41, 0, TAU);
        c.clip();
        draw_fip(c, {.m = look, .y = 68, .scale = 1.75, .pose = FipPose::front, .ears = ears, .eyes = eyes, .shadow = false});
    });
}

static void paint_cue(Ctx& c, const StareRun& run, int i, double t) {
    const Vec2 down = {23, 25};
    const FipLook &own = run.options.fip, &other = run.who.look;
    const auto kept = c.scope();
    switch (run.level.cues[size_t(i)]) {
        case Cue::hold: {
            face(c, own, FipEyes::focus, FipEars::forward);
            holding_finger(c, down, t, 0.58);
            break;
        }
        case Cue::blink: {
            const double p = std::fmod(t, 1.7);
            const bool shut = p > 0.9;
            face(c, other, shut ? FipEyes::closed : FipEyes::focus);
            pressing_finger(c, down, {p - 0.15, 0.85}, 0.58);
            if (!shut) break;
            c.fillStyle = STYLE_D.roseDeep;
            heart(c, 0, -37, 8);
            break;
        }
        case Cue::breathe: {
            const double p = std::fmod(t, 1.5);
            const bool breath = p > 0.9;
            face(c, own, breath ? FipEyes::slow : FipEyes::wide, breath ? FipEars::by_pose : FipEars::flat);
            pressing_finger(c, down, {p - 0.15, 0.7}, 0.58);
            fill_box(c, STYLE_D.cream, {-27, -37, 54, 9}, 4.5);
            fill_box(c, breath ? STYLE_D.mintDeep : STYLE_D.roseDeep, {-25, -35, breath ? 18.0 : 46.0, 5}, 2.5);
            break;
        }
        case Cue::fake: {
            const bool seems = std::fmod(0.6 * t, 1) > 0.45;
            face(c, other, seems ? FipEyes::slow : FipEyes::focus, FipEars::flat);
            finger(c, down, 0.58);
            if (seems) label(c, {-24, -18}, "?", STYLE_D.plum, 24);
            break;
        }
        case Cue::ignore: {
            const double a = 3.4 * t;
            face(c, own, FipEyes::focus, FipEars::forward);
            finger(c, down, 0.58);
            paint_moth(c, {26 * std::cos(a), -31 + 6 * std::sin(1.3 * a)}, 0.9, 0.35 + 0.65 * std::abs(std::sin(22 * t)));
            break;
        }
    }
    ring(c, outline(STYLE_D.lilac), 1.5, {0, 0}, 41);
}

void paint_cards(Ctx& c, const StareRun& run) {
    static constexpr std::string_view TITLES[] = {"New friend!", "Fence friends!", "Best of friends!"};
    const std::string is = "is " + std::string(run.who.mood);
    const auto icon = [&](Ctx& c, int i, double t) {
        c.scale(0.84);
        paint_cue(c, run, i, t);
    };
    const bool plain = run.level.cues.empty();
    const double top = std::max(run.fit.hud, 0.0) + 49, h = plain ? 108 : 157;  // ends above the neighbour's ears
    intro_card(c, run, {.centre = {200, top + h / 2}, .h = h, .title = run.who.name, .title_y = plain ? 6.0 : -37, .line = is, .icon = icon, .icons_y = 33,
                        .signs_y = plain ? -32.0 : -64});
    if (run.phase != Run::Phase::end) return;
    const Ending& end = *run.ending;
    const std::string_view title = end.quit ? "See you soon!" : TITLES[std::clamp(end.stars, 1, 3) - 1];
    end_card(c, run, {.title = title, .centre = {200, end.quit ? 300 : std::min(620.0, run.fit.view.bottom() - 110)}});
}

}  // namespace tuft::standoff
