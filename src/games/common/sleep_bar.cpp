#include "games/common/sleep_bar.h"

#include <algorithm>

#include "art/sky.h"
#include "figures/human.h"
#include "games/common/hud_parts.h"

namespace tuft {

static constexpr Rect BAR = {88, 18, 176, 26}, NIGHT = {88, 56, 176, 6};

static void paint_moon(Ctx& c, Vec2 at) {
    light_spot(c, at, 14, 14, "#FFECAA", 0.5);
    c.beginPath();
    crescent_path(c, at, 7);
    c.fillStyle = "#FFF4C4";
    c.fill();
    c.strokeStyle = outline_colour("#FFECAA", 0.4);
    c.lineWidth = 1;
    c.stroke();
}

// A card with a track that is filled so far, 0 to 1.
static void paint_bar(Ctx& c, const Paint& colour, double full) {
    draw_cached(c, hash_of("sleep bar"), [&] {
        draw_card(c, {58, 12, 238, 38}, 18);
        fill_box(c, "#EEE4F0", BAR, 13);
        fill_box(c, shadow_colour(0.08), {BAR.x + 6, BAR.y, BAR.w - 12, 5}, 2.5);
    });
    if (full > 0) {
        const auto cut = c.scoped_save();
        c.scissor({BAR.x, BAR.y, BAR.w * full, BAR.h});
        c.fillStyle = colour;
        fill_box(c, BAR, 13);
        fill_box(c, "rgba(255,255,255,.3)", {BAR.x + 8, BAR.y + 4, BAR.w - 16, 6}, 3);
    }
    draw_cached(c, hash_of("sleep bar's rim"), [&] {
        c.strokeStyle = outline_colour(PALETTE.lilac);
        c.lineWidth = 1.5;
        rounded_rect_path(c, BAR.x, BAR.y, BAR.w, BAR.h, 13);
        c.stroke();
        fill_box(c, "rgba(255,246,236,.3)", NIGHT, 3);
    });
}

static void paint_faces(Ctx& c, const HumanLook& human, bool falls_asleep) {
    const auto cut = c.scoped_save();
    c.scissor({58, 13, 238, 30});  // long hair ends at the chin: the card's corners are round
    draw_human_face(c, human, {73, 31}, 9.5, !falls_asleep);
    draw_human_face(c, human, {280, 31}, 9.5, falls_asleep);
}

static void paint_z(Ctx& c, Vec2 at) {
    c.font = "700 12px Fredoka, sans-serif";
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 3;
    c.strokeText("z", at.x, at.y);
    c.fillStyle = PALETTE.plum;
    c.fillText("z", at.x, at.y);
}

static void paint_night(Ctx& c, double share) {
    const double left = std::clamp(share, 0.0, 1.0);
    if (left > 0) fill_box(c, "rgba(255,236,170,.95)", {NIGHT.x, NIGHT.y, std::max(6.0, NIGHT.w * left), NIGHT.h}, 3);
    paint_moon(c, {NIGHT.x + NIGHT.w * left, NIGHT.centre().y});
}

void draw_sleep_bar(Ctx& c, const SleepBar& look) {
    const auto kept = c.scoped_save();
    const Colour colour = look.wakefulness < 0.6 * look.warning_level ? PALETTE.mint_deep
                          : look.wakefulness < look.warning_level     ? PALETTE.butter_deep
                                                                      : PALETTE.rose_deep;
    paint_bar(c, colour, look.wakefulness / 100);
    const double x = BAR.x + BAR.w * look.warning_level / 100;
    draw_cached(c, hash_of("sleep bar's line", look.warning_level), [&] {
        c.setLineDash({4, 3});
        line(c, PALETTE.plum, 2.5, {{x, BAR.y - 2}, {x, BAR.bottom() + 2}});
        c.setLineDash({});
    });
    paint_faces(c, look.human, false);
    if (look.shows_z) paint_z(c, {84, 24});
    paint_night(c, look.night_left);
}

void draw_cosy_bar(Ctx& c, const CosyBar& look) {
    const auto kept = c.scoped_save();
    const double full = std::clamp(look.cosy / 100, 0.0, 1.0);
    paint_bar(c, horizontal_gradient(BAR.x, BAR.right(), {{0, "#C9B2E0"}, {1, PALETTE.butter}}), full);
    c.fillStyle = "rgba(255,255,255,.7)";
    const double wide = BAR.w * full;
    for (int i = 0; i < 4 && 20 * i < wide; i++) {  // they drift along what is full, and stay apart as it grows
        const double x = wide * std::fmod(0.08 * look.t + 0.27 * i, 1.0);
        if (x > 6 && x < wide - 4) star(c, BAR.x + x, 31 + 5 * std::sin(2 * i + look.t), 2.6);
    }
    paint_faces(c, look.human, true);
    paint_z(c, {289, 19});
    paint_night(c, look.song_left);
}

}  // namespace tuft
