// The pages of the opening. Each shows a small piece of the pane with a short animation that repeats.
#include "games/common/cards.h"
#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static constexpr double FILM_SECONDS = 3.6;
static constexpr Rect GLASS = {0, 0, 240, 210};  // the piece of the pane; the animations use its coordinates
static constexpr double LARGE = 18, MEDIUM = 15.5, SMALL = 12;  // radii of the drops

// The hand of the player in an animation.
struct Hand {
    Vec2 fingertip;
    FingerPress press;
};

static void own_drop(Ctx& c, Vec2 at, double r, double t, double stretch = 0) {
    draw_drop(c, at, r, {.face = DropLook::own, .has_ears = true, .stretch = stretch, .glow = 1, .t = t});
}

static void rival(Ctx& c, Vec2 at, double r) { draw_drop(c, at, r, {.face = DropLook::rival}); }

// ---- the animations
// Each function draws the moment `t`, in seconds since the animation began. It returns where the hand is then, or
// nullopt if there is no hand. The caller draws the hand.

// Draws three drops. The hand picks the middle one, which becomes the player's drop.
static std::optional<Hand> pick_film(Ctx& c, double t) {
    rival(c, {50, 40}, LARGE);
    rival(c, {190, 40}, LARGE);
    const bool is_picked = t > 1.1;
    if (is_picked) own_drop(c, {120, 44}, LARGE, t);
    else rival(c, {120, 44}, LARGE);
    if (t > 2) return {};
    const Vec2 fingertip = Vec2{200, 190} + Vec2{-80, -134} * smoothstep(t / 0.9);
    return Hand{fingertip, {t - 1.05}};
}

// Draws the player's drop, which runs ahead of two rivals while the hand taps below it.
static std::optional<Hand> tap_film(Ctx& c, double t) {
    const double progress = smoothstep((t - 1) / 1.6);
    for (const double x : {70.0, 170.0}) rival(c, {x, 30 + 40 * progress}, MEDIUM);
    const bool is_running = progress > 0 && progress < 1;
    own_drop(c, {120, 30 + 150 * progress}, LARGE, t, is_running ? 0.5 : 0);
    if (t > 2.6) return {};
    return Hand{{120, 48 + 150 * progress}, {std::fmod(t, 0.6) - 0.3}};
}

// Draws the player's drop, which is steered into a rival and swallows it.
static std::optional<Hand> swipe_film(Ctx& c, double t) {
    const double progress = smoothstep(t - 0.6);
    if (t < 1.5) {
        rival(c, {160, 104}, SMALL);
        own_drop(c, {76 + 66 * progress, 46 + 38 * progress}, SMALL, t, 0.3);
    } else {
        own_drop(c, {156, 104 + 40 * smoothstep((t - 1.6) / 1.4)}, LARGE, t, t < 3 ? 0.4 : 0);
        if (t < 2.4) {
            c.fillStyle = "#F2A7B8";
            heart(c, 176, 80 - 20 * (t - 1.5), 6);
        }
    }
    const Vec2 fingertip = {70 + 100 * smoothstep((t - 0.4) / 0.6), 150};
    return Hand{fingertip, {.t = t - 0.4, .hold_seconds = 0.6, .moves = true}};
}

// Draws three falling drops, which a gust pushes to the right.
static std::optional<Hand> wind_film(Ctx& c, double t) {
    const double gust_progress = (t - 0.4) / 1.8;
    const double push = smoothstep(gust_progress);
    draw_wind(c, GLASS, t, std::sin(PI * std::clamp(gust_progress, 0.0, 1.0)));
    rival(c, {70 + 60 * push, 50 + 30 * t}, MEDIUM);
    rival(c, {185 + 36 * push, 40 + 30 * t}, 13);
    own_drop(c, {130 + 48 * push, 70 + 30 * t}, LARGE, t);
    return {};
}

// Draws the player's drop, which lands on a glazing bar, runs along it and falls off its end.
static std::optional<Hand> bar_film(Ctx& c, double t) {
    constexpr double lands_at = 70 / 60.0, falls_off_at = lands_at + 90 / 80.0;
    cel_box(c, {-8, 110, 178, 10}, 3, FRAME_WOOD, 1.3);
    const double x = 100 + 80 * std::clamp(t - lands_at, 0.0, falls_off_at - lands_at);
    const double y = 22 + 60 * std::min(t, lands_at) + 105 * std::max(0.0, t - falls_off_at);
    own_drop(c, {x, y}, LARGE, t);
    if (t > falls_off_at) return {};
    return Hand{Vec2{x, y} + Vec2{44, 16}, {t - 1.2}};
}

// Draws the gobbler, which swallows the player's drop and later releases it.
static std::optional<Hand> gobble_film(Ctx& c, double t) {
    const bool is_inside = t > 0.9 && t < 2.1;
    draw_drop(c, {120, 96}, 38, {.face = DropLook::gobbler, .mouth_open = double(is_inside)});
    if (!is_inside) {
        const double y = t < 1 ? 18 + 48 * t : 150 + 30 * (t - 2.1);
        own_drop(c, {120, y}, MEDIUM, t);
        return {};
    }
    draw_drop(c, {120, 98}, 14, {.face = DropLook::startled, .has_ears = true, .is_round = true});
    c.fillStyle = PALETTE.plum;
    c.font = "700 15px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("gulp", 186, 56);
    return {};
}

// Draws two flashes of lightning. Then the pane shakes and all drops run.
static std::optional<Hand> thunder_film(Ctx& c, double t) {
    const bool is_flashing = (t > 0.6 && t < 0.8) || (t > 0.9 && t < 1);
    if (is_flashing) fill_box(c, "rgba(255,252,236,.8)", GLASS, 0);
    const double run_t = std::max(0.0, t - 1.3);
    const double shake = run_t > 0 && t < 2.2 ? 3 * std::sin(60 * t) : 0;
    rival(c, {60 + shake, 50 + 40 * run_t}, MEDIUM);
    rival(c, {180 + shake, 60 + 64 * run_t}, MEDIUM);
    own_drop(c, {120 + shake, 40 + 52 * run_t}, MEDIUM, t);

    // a symbol of lightning
    c.beginPath();
    for (const Vec2 p : {Vec2{0, -14}, {-8, 2}, {-1, 2}, {-6, 16}, {8, -4}, {1, -4}, {5, -14}}) {
        c.lineTo(216 + p.x, 30 + p.y);
    }
    c.closePath();
    c.fillStyle = PALETTE.butter;
    c.fill();
    c.strokeStyle = outline_colour(PALETTE.butter_deep);
    c.lineWidth = 1.4;
    c.stroke();
    return {};
}

static std::optional<Hand> film(Ctx& c, Lesson lesson, double t) {
    switch (lesson) {
        case Lesson::pick: return pick_film(c, t);
        case Lesson::tap: return tap_film(c, t);
        case Lesson::swipe: return swipe_film(c, t);
        case Lesson::wind: return wind_film(c, t);
        case Lesson::bar: return bar_film(c, t);
        case Lesson::gobble: return gobble_film(c, t);
        case Lesson::thunder: return thunder_film(c, t);
    }
    return {};
}

// ---- the pages

static void tick(Ctx& c) {
    c.strokeStyle = PALETTE.mint_deep;
    c.lineWidth = 7;
    c.beginPath();
    polyline_path(c, {{218, 228}, {228, 240}, {246, 216}});
    c.stroke();
}

static void page(Ctx& c, Lesson lesson, double t) {
    c.translate(-GLASS.w / 2, -120);
    c.fillStyle = vertical_gradient(0, GLASS.h, {{0, "#C4D2E2"}, {1, "#B4CFBD"}});
    fill_box(c, GLASS, 10);
    std::optional<Hand> hand;
    {
        const auto kept = c.scoped_save();
        c.scissor(GLASS);
        hand = film(c, lesson, t);
    }
    // The hand isn't clipped. draw_finger_press() needs a point 24 units below the fingertip.
    if (hand) draw_finger_press(c, hand->fingertip + Vec2{4, 24}, hand->press);
    if (t >= 2.9) tick(c);
}

void draw_lessons(Ctx& c, const RaindropRun& run) {
    const auto paint_page = [&](Ctx& c, int index, double since_shown) {
        page(c, run.level.lessons[size_t(index)], std::fmod(since_shown, FILM_SECONDS));
    };
    draw_intro_page(c, run, {.box = {50, 230, 300, 300}, .paint = paint_page});
}

}  // namespace tuft::vezazavo_vedu
