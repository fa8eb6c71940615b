#include "games/common/sleep_bar.h"

#include <algorithm>

#include "art/sky.h"
#include "figures/human.h"
#include "games/common/hud_parts.h"

namespace tuft {

static constexpr Rect BAR = {88, 18, 176, 26};
static constexpr Rect MOON_PATH = {88, 56, 176, 6};

static void draw_moon(Ctx& c, Vec2 at) {
    light_spot(c, at, 14, 14, "#FFECAA", 0.5);
    c.beginPath();
    crescent_path(c, at, 7);
    c.fillStyle = "#FFF4C4";
    c.fill();
    c.strokeStyle = outline_colour("#FFECAA", 0.4);
    c.lineWidth = 1;
    c.stroke();
}

// Draws the card and its bar. `share` is how much of the bar is filled, from the left, 0 to 1.
static void draw_bar(Ctx& c, const Paint& fill, double share) {
    draw_cached(c, hash_of("sleep bar"), [&] {
        draw_card(c, {58, 12, 238, 38}, 18);
        fill_box(c, "#EEE4F0", BAR, 13);
        fill_box(c, shadow_colour(0.08), {BAR.x + 6, BAR.y, BAR.w - 12, 5}, 2.5);
    });
    if (share > 0) {
        const auto kept = c.scoped_save();
        c.scissor({BAR.x, BAR.y, BAR.w * share, BAR.h});
        c.fillStyle = fill;
        fill_box(c, BAR, 13);
        fill_box(c, "rgba(255,255,255,.3)", {BAR.x + 8, BAR.y + 4, BAR.w - 16, 6}, 3);
    }
    draw_cached(c, hash_of("sleep bar's rim"), [&] {
        c.strokeStyle = outline_colour(PALETTE.lilac);
        c.lineWidth = 1.5;
        rounded_rect_path(c, BAR.x, BAR.y, BAR.w, BAR.h, 13);
        c.stroke();
        fill_box(c, "rgba(255,246,236,.3)", MOON_PATH, 3);
    });
}

// Draws the human's face at both ends of the bar, one awake and one asleep.
static void draw_faces(Ctx& c, const HumanLook& human, bool left_is_awake) {
    const auto kept = c.scoped_save();
    c.scissor({58, 13, 238, 30});  // cuts off long hair, which would cover the card's round corners
    draw_human_face(c, human, {73, 31}, 9.5, !left_is_awake);
    draw_human_face(c, human, {280, 31}, 9.5, left_is_awake);
}

static void draw_z(Ctx& c, Vec2 at) {
    c.font = "700 12px Fredoka, sans-serif";
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 3;
    c.strokeText("z", at.x, at.y);
    c.fillStyle = PALETTE.plum;
    c.fillText("z", at.x, at.y);
}

// Draws the moon and the path behind it. The moon moves from the right end to the left as `time_left` goes from 1 to 0.
static void draw_moon_path(Ctx& c, double time_left) {
    const double share = std::clamp(time_left, 0.0, 1.0), w = MOON_PATH.w * share;
    if (share > 0) fill_box(c, "rgba(255,236,170,.95)", {MOON_PATH.x, MOON_PATH.y, std::max(6.0, w), MOON_PATH.h}, 3);
    draw_moon(c, {MOON_PATH.x + w, MOON_PATH.centre().y});
}

static Colour wakefulness_colour(const SleepBar& look) {
    if (look.wakefulness < 0.6 * look.warning_level) return PALETTE.mint_deep;
    if (look.wakefulness < look.warning_level) return PALETTE.butter_deep;
    return PALETTE.rose_deep;
}

void draw_sleep_bar(Ctx& c, const SleepBar& look) {
    const auto kept = c.scoped_save();
    draw_bar(c, wakefulness_colour(look), look.wakefulness / 100);
    const double warning_x = BAR.x + BAR.w * look.warning_level / 100;
    draw_cached(c, hash_of("sleep bar's line", look.warning_level), [&] {
        c.setLineDash({4, 3});
        line(c, PALETTE.plum, 2.5, {{warning_x, BAR.y - 2}, {warning_x, BAR.bottom() + 2}});
        c.setLineDash({});
    });
    draw_faces(c, look.human, false);
    if (look.shows_z) draw_z(c, {84, 24});
    draw_moon_path(c, look.night_left);
}

// Draws stars that drift to the right through the filled part of the bar, which is `w` units wide. The wider it is, the
// more stars there are.
static void draw_drifting_stars(Ctx& c, double w, double t) {
    for (int i = 0; i < 4 && 20 * i < w; i++) {
        const double x = w * std::fmod(0.08 * t + 0.27 * i, 1.0);
        const bool is_inside = x > 6 && x < w - 4;
        if (is_inside) star(c, BAR.x + x, 31 + 5 * std::sin(2 * i + t), 2.6);
    }
}

void draw_cosy_bar(Ctx& c, const CosyBar& look) {
    const auto kept = c.scoped_save();
    const double share = std::clamp(look.cosy / 100, 0.0, 1.0);
    draw_bar(c, horizontal_gradient(BAR.x, BAR.right(), {{0, "#C9B2E0"}, {1, PALETTE.butter}}), share);
    c.fillStyle = "rgba(255,255,255,.7)";
    draw_drifting_stars(c, BAR.w * share, look.t);
    draw_faces(c, look.human, true);
    draw_z(c, {289, 19});
    draw_moon_path(c, look.song_left);
}

}  // namespace tuft
