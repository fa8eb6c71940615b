// The house's side with its lit window, from which the human calls the Fip in.
#include <algorithm>

#include "art/light.h"
#include "art/props.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

static constexpr double EAVES = 172;
static constexpr Colour WALL = "#F3D6C2", ROOF = "#C98C78";

// How far up the human is: 0, not there, to 1.
static double calling(const StareRun& run) {
    if (!run.visit || run.visit->lure != Lure::human) return 0;
    const double progress = run.visit->progress();
    return smoothstep(progress < 2 ? progress : 1 - 2 * (progress - 2));
}

// ---- what doesn't move

// A window with light in it; its curtains and whoever looks out come later.
static void paint_frame(Ctx& c, const Rect& glass) {
    additive_glow(c, glass.centre() + Vec2{0, 10}, 84, 112, "#FFD282", 0.2);
    cel_box(c, glass.expanded(6), 7, PALETTE.cream, 1.8);
    c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#FFE7A8"}, {1, "#FFC983"}});
    fill_box(c, glass, 4);
    fill_disc(c, "rgba(230,150,120,.25)", {glass.x + 28, glass.y + 30}, 14);
    line(c, "rgba(230,150,120,.25)", 2, {{glass.x + 28, glass.y}, {glass.x + 28, glass.y + 18}});
}

static void paint_bars(Ctx& c, const Rect& glass) {
    line(c, PALETTE.cream, 4, {{glass.centre().x, glass.y}, {glass.centre().x, glass.bottom()}});
    line(c, PALETTE.cream, 4, {{glass.x, glass.centre().y}, {glass.right(), glass.centre().y}});
}

static void paint_curtains(Ctx& c, const Rect& glass) {
    for (const double side : {1.0, -1.0}) {
        const double x = side > 0 ? glass.x : glass.right();
        const auto cloth = [&](Ctx& c) {
            c.moveTo(x, glass.y);
            c.lineTo(x + 17 * side, glass.y);
            c.quadraticCurveTo(x + 15 * side, glass.y + 0.4 * glass.h, x + 5 * side, glass.y + 0.6 * glass.h);
            c.quadraticCurveTo(x + 12 * side, glass.y + 0.8 * glass.h, x + 11 * side, glass.bottom());
            c.lineTo(x, glass.bottom());
            c.closePath();
        };
        cel(c, cloth, PALETTE.rose, glass.y, glass.bottom(), 1.4);
        cel_box(c, {x + (side > 0 ? -1 : -8), glass.y + 0.58 * glass.h, 9, 5}, 2.5, PALETTE.butter, 1.1);
    }
}

static void paint_sill(Ctx& c, const Rect& glass) {
    cel_box(c, {glass.x - 11, glass.bottom() + 3, glass.w + 22, 9}, 3, "#F2D9BE", 1.6);
}

// The back door, and one more window: only wide screens show them.
static void paint_door(Ctx& c, double x) {
    const double top = GROUND - 232;
    additive_glow(c, {x, top + 20}, 110, 130, "#FFD282", 0.16);
    cel_box(c, {x - 44, top, 88, 232}, 8, PALETTE.cream, 1.8);
    cel_box(c, {x - 36, top + 8, 72, 222}, 6, PALETTE.mint_deep, 1.8);
    cel_box(c, {x - 22, top + 24, 44, 60}, 6, "#FFE0A0", 1.6);
    line(c, PALETTE.cream, 3.4, {{x, top + 26}, {x, top + 82}});
    cel_disc(c, {x + 26, top + 126}, 4, PALETTE.butter, 1.3);
    cel_box(c, {x - 19, top + 168, 38, 46}, 8, "#79B59B", 1.6);
    paw_print(c, {x, top + 190}, 8, PALETTE.cream.with_alpha(0.8f));
    cel_box(c, {x - 56, GROUND - 11, 112, 14}, 4, "#E8CDB8", 1.6);
}

// Down the house's corner, from the end of the eaves.
static void paint_drainpipe(Ctx& c) {
    constexpr double X = HOUSE + 2;
    c.beginPath();
    c.moveTo(X + 12, EAVES + 4);
    c.bezierCurveTo(X + 12, EAVES + 18, X, EAVES + 12, X, EAVES + 28);
    c.lineTo(X, GROUND);
    stroke_outlined(c, "#C9B9D6", 6, 1.4);
    for (const double y : {EAVES + 44, FENCE - 56}) cel_box(c, {X - 5.5, y, 11, 5}, 2, PALETTE.lilac, 1.2);
}

void paint_house(Ctx& c, const Rect& view) {
    const double left = view.x - 6, rise = 0.62, top = EAVES - rise * (HOUSE - left);
    cel_polygon(c, {{left, top}, {HOUSE, EAVES}, {HOUSE, GROUND}, {left, GROUND}}, WALL, 1.8, [&](Ctx& c) {
        for (double y = GROUND - 18; y > top; y -= 17) {
            line(c, "rgba(214,160,140,.4)", 1.4, {{left, y}, {HOUSE, y}});
            line(c, "rgba(255,250,240,.5)", 1.2, {{left, y + 1.6}, {HOUSE, y + 1.6}});
        }
        fill_box(c, "#DDB7A8", {left, GROUND - 16, HOUSE - left, 16}, 0);
    });
    paint_drainpipe(c);
    // the roof's edge
    cel_polygon(c, {{left, top - 22}, {HOUSE + 20, EAVES - 9}, {HOUSE + 17, EAVES + 9}, {left, top + 2}}, ROOF, 1.8);
    if (view.x < -60) {
        paint_door(c, -78);
        const Rect other = {-236, 258, 66, 104};
        paint_frame(c, other);
        paint_bars(c, other);
        paint_curtains(c, other);
        paint_sill(c, other);
    }
    paint_frame(c, WINDOW);
    paint_sill(c, WINDOW);
}

// ---- the window

HumanFigureOptions human_shown(const StareRun& run) {
    constexpr double SIZE = 0.92;
    const Vec2 feet = {WINDOW.centre().x, WINDOW.bottom() + 36 + 100 * (1 - calling(run))};
    return {.look = run.options.human_look,
            .x = feet.x,
            .y = feet.y,
            .scale = SIZE,
            .pose = HumanPose::bust,
            .mood = HumanMood::bliss,
            .gaze = 0.6,
            .shows_hearts = false};
}

static void paint_dinner(Ctx& c, const StareRun& run, double alpha) {
    const auto kept = c.scoped_save();
    c.globalAlpha *= std::clamp(alpha, 0.0, 1.0);
    const Vec2 at = {WINDOW.right() + 36, WINDOW.y + 2};
    draw_empty_speech_bubble(c, {at.x - 22, at.y - 17, 44, 34}, {WINDOW.right() - 4, at.y + 10});
    fill_oval(c, "#C98A5E", at + Vec2{-2, -1}, 9, 4);
    fill_oval(c, "#E9B072", at + Vec2{-3, -2}, 6, 2.4);
    const auto bowl = [&](Ctx& c) {
        c.moveTo(at.x - 14, at.y - 1);
        c.lineTo(at.x + 10, at.y - 1);
        c.quadraticCurveTo(at.x + 9, at.y + 10, at.x + 3, at.y + 10);
        c.lineTo(at.x - 7, at.y + 10);
        c.quadraticCurveTo(at.x - 13, at.y + 10, at.x - 14, at.y - 1);
        c.closePath();
    };
    cel(c, bowl, PALETTE.sky, at.y - 1, at.y + 10, 1.4);
    c.fillStyle = PALETTE.plum;
    c.font = "700 14px Fredoka, sans-serif";
    c.fillText("♪", at.x + 10, at.y - 3 + 1.5 * std::sin(5 * run.t));
}

void paint_window(Ctx& c, const StareRun& run, HumanFigure& human) {
    const double up = calling(run);
    if (up > 0) {
        const auto kept = c.scoped_save();
        c.scissor(WINDOW);
        human.draw(c);
    }
    c.draw_cached(hash_of("stare window", up > 0), [&] {
        if (up == 0) paint_bars(c, WINDOW);  // whoever calls has opened it
        paint_curtains(c, WINDOW);
    });
    if (up > 0.6 && run.lured()) paint_dinner(c, run, 3 * (up - 0.6));
}

}  // namespace tuft::standoff
