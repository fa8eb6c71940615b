// The side of the house, with the lit window from which the human calls the Fip.
#include <algorithm>

#include "art/light.h"
#include "art/props.h"
#include "games/standoff/picture.h"

namespace tuft::standoff {

static constexpr double EAVES_Y = 172;
static constexpr Colour WALL = "#F3D6C2", ROOF = "#C98C78";

// ---- windows ----

// Draws a lit window without glazing bars and curtains. `glass` is the area inside the frame.
static void lit_window(Ctx& c, const Rect& glass) {
    additive_glow(c, glass.centre() + Vec2{0, 10}, 84, 112, "#FFD282", 0.2);
    cel_box(c, glass.expanded(6), 7, PALETTE.cream, 1.8);
    c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#FFE7A8"}, {1, "#FFC983"}});
    fill_box(c, glass, 4);
    // A lamp in the room.
    const Vec2 lamp = {glass.x + 28, glass.y + 30};
    fill_disc(c, "rgba(230,150,120,.25)", lamp, 14);
    line(c, "rgba(230,150,120,.25)", 2, {{lamp.x, glass.y}, {lamp.x, glass.y + 18}});
}

static void glazing_bars(Ctx& c, const Rect& glass) {
    const Vec2 centre = glass.centre();
    line(c, PALETTE.cream, 4, {{centre.x, glass.y}, {centre.x, glass.bottom()}});
    line(c, PALETTE.cream, 4, {{glass.x, centre.y}, {glass.right(), centre.y}});
}

static void curtains(Ctx& c, const Rect& glass) {
    for (const double side : {1.0, -1.0}) {  // points from the edge of the window to its middle
        const bool is_left = side > 0;
        const double edge = is_left ? glass.x : glass.right();
        const auto cloth = [&](Ctx& c) {
            c.moveTo(edge, glass.y);
            c.lineTo(edge + 17 * side, glass.y);
            c.quadraticCurveTo(edge + 15 * side, glass.y + 0.4 * glass.h, edge + 5 * side, glass.y + 0.6 * glass.h);
            c.quadraticCurveTo(edge + 12 * side, glass.y + 0.8 * glass.h, edge + 11 * side, glass.bottom());
            c.lineTo(edge, glass.bottom());
            c.closePath();
        };
        cel(c, cloth, PALETTE.rose, glass.y, glass.bottom(), 1.4);
        const double tie_x = edge + (is_left ? -1 : -8);
        cel_box(c, {tie_x, glass.y + 0.58 * glass.h, 9, 5}, 2.5, PALETTE.butter, 1.1);
    }
}

static void window_sill(Ctx& c, const Rect& glass) {
    cel_box(c, {glass.x - 11, glass.bottom() + 3, glass.w + 22, 9}, 3, "#F2D9BE", 1.6);
}

// ---- the house ----

// Draws the back door. `x` is its middle.
static void back_door(Ctx& c, double x) {
    const double top = FENCE_FOOT - 232;
    additive_glow(c, {x, top + 20}, 110, 130, "#FFD282", 0.16);
    cel_box(c, {x - 44, top, 88, 232}, 8, PALETTE.cream, 1.8);
    cel_box(c, {x - 36, top + 8, 72, 222}, 6, PALETTE.mint_deep, 1.8);
    // The window in the door.
    cel_box(c, {x - 22, top + 24, 44, 60}, 6, "#FFE0A0", 1.6);
    line(c, PALETTE.cream, 3.4, {{x, top + 26}, {x, top + 82}});
    cel_disc(c, {x + 26, top + 126}, 4, PALETTE.butter, 1.3);
    // The flap for the Fip.
    cel_box(c, {x - 19, top + 168, 38, 46}, 8, "#79B59B", 1.6);
    paw_print(c, {x, top + 190}, 8, PALETTE.cream.with_alpha(0.8f));
    cel_box(c, {x - 56, FENCE_FOOT - 11, 112, 14}, 4, "#E8CDB8", 1.6);  // the step
}

// Draws the drainpipe at the corner of the house, from the eaves to the ground.
static void drainpipe(Ctx& c) {
    constexpr double X = HOUSE_RIGHT + 2;
    c.beginPath();
    c.moveTo(X + 12, EAVES_Y + 4);
    c.bezierCurveTo(X + 12, EAVES_Y + 18, X, EAVES_Y + 12, X, EAVES_Y + 28);
    c.lineTo(X, FENCE_FOOT);
    stroke_outlined(c, "#C9B9D6", 6, 1.4);
    for (const double y : {EAVES_Y + 44, FENCE_TOP - 56}) cel_box(c, {X - 5.5, y, 11, 5}, 2, PALETTE.lilac, 1.2);
}

// Draws the wall and the roof. The roof rises to the left.
static void wall_and_roof(Ctx& c, const Rect& view) {
    constexpr double SLOPE = 0.62;
    const double left = view.x - 6, top = EAVES_Y - SLOPE * (HOUSE_RIGHT - left);
    const auto boards = [&](Ctx& c) {
        for (double y = FENCE_FOOT - 18; y > top; y -= 17) {
            line(c, "rgba(214,160,140,.4)", 1.4, {{left, y}, {HOUSE_RIGHT, y}});
            line(c, "rgba(255,250,240,.5)", 1.2, {{left, y + 1.6}, {HOUSE_RIGHT, y + 1.6}});
        }
        fill_box(c, "#DDB7A8", {left, FENCE_FOOT - 16, HOUSE_RIGHT - left, 16}, 0);
    };
    const Vec2 eaves = {HOUSE_RIGHT, EAVES_Y};
    cel_polygon(c, {{left, top}, eaves, {HOUSE_RIGHT, FENCE_FOOT}, {left, FENCE_FOOT}}, WALL, 1.8, boards);
    drainpipe(c);
    cel_polygon(c, {{left, top - 22}, eaves + Vec2{20, -9}, eaves + Vec2{17, 9}, {left, top + 2}}, ROOF, 1.8);
}

void draw_house(Ctx& c, const Rect& view) {
    wall_and_roof(c, view);
    const bool is_wide = view.x < -60;
    if (is_wide) {
        constexpr Rect SECOND_WINDOW = {-236, 258, 66, 104};
        back_door(c, -78);
        lit_window(c, SECOND_WINDOW);
        glazing_bars(c, SECOND_WINDOW);
        curtains(c, SECOND_WINDOW);
        window_sill(c, SECOND_WINDOW);
    }
    lit_window(c, WINDOW);
    window_sill(c, WINDOW);
}

// ---- the human in the window ----

// Returns how far the human has come up in the window, 0 to 1.
static double human_height(const StareRun& run) {
    if (!run.distraction || run.distraction->kind != DistractionKind::human) return 0;
    const double stages_passed = run.distraction->stages_passed();
    const bool is_leaving = stages_passed >= 2;
    return smoothstep(is_leaving ? 1 - 2 * (stages_passed - 2) : stages_passed);
}

HumanFigureOptions human_options(const StareRun& run) {
    const Vec2 feet = {WINDOW.centre().x, WINDOW.bottom() + 36 + 100 * (1 - human_height(run))};
    return {.look = run.options.human_look,
            .x = feet.x,
            .y = feet.y,
            .scale = 0.92,
            .pose = HumanPose::bust,
            .mood = HumanMood::bliss,
            .gaze = 0.6,
            .shows_hearts = false};
}

// Draws a speech bubble with a bowl of food, and with a note, because the human sings.
static void dinner_bubble(Ctx& c, const StareRun& run, double alpha) {
    const auto state = c.scoped_save();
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

void draw_window(Ctx& c, const StareRun& run, HumanFigure& human) {
    const double height = human_height(run);
    const bool is_open = height > 0;
    if (is_open) {
        const auto state = c.scoped_save();
        c.scissor(WINDOW);
        human.draw(c);
    }
    c.draw_cached(hash_of("stare window", is_open), [&] {
        if (!is_open) glazing_bars(c, WINDOW);
        curtains(c, WINDOW);
    });
    if (height > 0.6 && run.is_tempted()) dinner_bubble(c, run, 3 * (height - 0.6));
}

}  // namespace tuft::standoff
