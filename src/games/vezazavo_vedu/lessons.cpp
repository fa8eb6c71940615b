// The pages of the opening: a piece of the pane, and on it what can happen there.
#include "games/common/cards.h"
#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static constexpr double LOOP = 3.6;  // a page plays over and over
static constexpr Rect GLASS = {0, 0, 240, 210};
static constexpr double LARGE = 18, MIDDLING = 15.5, SMALL = 12;

// What a finger does on a page, and where its tip is.
struct Hand {
    Vec2 tip;
    FingerPress press;
};
using Shown = std::optional<Hand>;

static void own_drop(Ctx& c, Vec2 at, double r, double t, double stretch = 0) {
    paint_drop(c, at, r, {.face = DropLook::mine, .ears = true, .stretch = stretch, .ring = 1, .t = t});
}
static void rival(Ctx& c, Vec2 at, double r) { paint_drop(c, at, r, {.face = DropLook::rival}); }

static Shown pick_page(Ctx& c, double t) {
    rival(c, {50, 40}, LARGE);
    rival(c, {190, 40}, LARGE);
    t > 1.1 ? own_drop(c, {120, 44}, LARGE, t) : rival(c, {120, 44}, LARGE);
    if (t > 2) return {};
    return Hand{Vec2{200, 190} + Vec2{-80, -134} * smoothstep(t / 0.9), {t - 1.05}};
}

static Shown tap_page(Ctx& c, double t) {
    const double k = smoothstep((t - 1) / 1.6);
    for (const double x : {70.0, 170.0}) rival(c, {x, 30 + 40 * k}, MIDDLING);
    own_drop(c, {120, 30 + 150 * k}, LARGE, t, k > 0 && k < 1 ? 0.5 : 0);
    if (t > 2.6) return {};
    return Hand{{120, 48 + 150 * k}, {std::fmod(t, 0.6) - 0.3}};
}

static Shown swipe_page(Ctx& c, double t) {
    const double k = smoothstep(t - 0.6);
    if (t < 1.5) {
        rival(c, {160, 104}, SMALL);
        own_drop(c, {76 + 66 * k, 46 + 38 * k}, SMALL, t, 0.3);
    } else {
        own_drop(c, {156, 104 + 40 * smoothstep((t - 1.6) / 1.4)}, LARGE, t, t < 3 ? 0.4 : 0);
        if (t < 2.4) {
            c.fillStyle = "#F2A7B8";
            heart(c, 176, 80 - 20 * (t - 1.5), 6);
        }
    }
    return Hand{{70 + 100 * smoothstep((t - 0.4) / 0.6), 150}, {t - 0.4, 0.6, true}};
}

static Shown wind_page(Ctx& c, double t) {
    const double push = smoothstep((t - 0.4) / 1.8);
    paint_wind(c, GLASS, t, std::sin(PI * std::clamp((t - 0.4) / 1.8, 0.0, 1.0)));
    rival(c, {70 + 60 * push, 50 + 30 * t}, MIDDLING);
    rival(c, {185 + 36 * push, 40 + 30 * t}, 13);
    own_drop(c, {130 + 48 * push, 70 + 30 * t}, LARGE, t);
    return {};
}

static Shown bar_page(Ctx& c, double t) {
    constexpr double LANDS = 70 / 60.0, LEAVES = LANDS + 90 / 80.0;
    cel_box(c, {-8, 110, 178, 10}, 3, FRAME_WOOD, 1.3);
    const Vec2 at = {100 + 80 * std::clamp(t - LANDS, 0.0, LEAVES - LANDS), 22 + 60 * std::min(t, LANDS) + 105 * std::max(0.0, t - LEAVES)};
    own_drop(c, at, LARGE, t);
    if (t > LEAVES) return {};
    return Hand{at + Vec2{44, 16}, {t - 1.2}};
}

static Shown gobble_page(Ctx& c, double t) {
    const bool inside = t > 0.9 && t < 2.1;
    paint_drop(c, {120, 96}, 38, {.face = DropLook::gobbler, .mouth = double(inside)});
    if (!inside) {
        own_drop(c, {120, t < 1 ? 18 + 48 * t : 150 + 30 * (t - 2.1)}, MIDDLING, t);
        return {};
    }
    paint_drop(c, {120, 98}, 14, {.face = DropLook::startled, .ears = true, .round = true});
    c.fillStyle = PALETTE.plum;
    c.font = "700 15px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("gulp", 186, 56);
    return {};
}

static Shown thunder_page(Ctx& c, double t) {
    if ((t > 0.6 && t < 0.8) || (t > 0.9 && t < 1)) fill_box(c, "rgba(255,252,236,.8)", GLASS, 0);
    const double runs = std::max(0.0, t - 1.3), shake = runs > 0 && t < 2.2 ? 3 * std::sin(60 * t) : 0;
    rival(c, {60 + shake, 50 + 40 * runs}, MIDDLING);
    rival(c, {180 + shake, 60 + 64 * runs}, MIDDLING);
    own_drop(c, {120 + shake, 40 + 52 * runs}, MIDDLING, t);
    c.beginPath();
    for (const Vec2 p : {Vec2{0, -14}, {-8, 2}, {-1, 2}, {-6, 16}, {8, -4}, {1, -4}, {5, -14}}) c.lineTo(216 + p.x, 30 + p.y);
    c.closePath();
    c.fillStyle = PALETTE.butter;
    c.fill();
    c.strokeStyle = outline_colour(PALETTE.butter_deep);
    c.lineWidth = 1.4;
    c.stroke();
    return {};
}

static Shown paint_film(Ctx& c, Lesson lesson, double t) {
    switch (lesson) {
        case Lesson::pick: return pick_page(c, t);
        case Lesson::tap: return tap_page(c, t);
        case Lesson::swipe: return swipe_page(c, t);
        case Lesson::wind: return wind_page(c, t);
        case Lesson::bar: return bar_page(c, t);
        case Lesson::gobble: return gobble_page(c, t);
        default: return thunder_page(c, t);
    }
}

void paint_lessons(Ctx& c, const RaindropRun& run) {
    draw_intro_page(c, run, {.box = {50, 230, 300, 300}, .paint = [&](Ctx& c, int page, double since) {
        const double t = std::fmod(since, LOOP);
        c.translate(-GLASS.w / 2, -120);
        c.fillStyle = vertical_gradient(0, GLASS.h, {{0, "#C4D2E2"}, {1, "#B4CFBD"}});
        fill_box(c, GLASS, 10);
        Shown hand;
        {
            const auto kept = c.scoped_save();
            c.scissor(GLASS);
            hand = paint_film(c, run.level.lessons[size_t(page)], t);
        }
        if (hand) draw_finger_press(c, hand->tip + Vec2{4, 24}, hand->press);
        if (t < 2.9) return;
        c.strokeStyle = PALETTE.mint_deep;
        c.lineWidth = 7;
        c.beginPath();
        polyline_path(c, {{218, 228}, {228, 240}, {246, 216}});
        c.stroke();
    }});
}

}  // namespace tuft::vezazavo_vedu
