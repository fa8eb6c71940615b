// The music box on the floor. It is open while it plays, and nearly closed while it is silent.
#include "art/sky.h"
#include "games/bedtime_biscuits/picture.h"

namespace tuft::bedtime_biscuits {

static constexpr Colour LILAC = "#C99BC0", GOLD = "#D9A441";

// Draws the box with its lid. (0, 0) is the middle of its foot.
static void box_with_lid(Ctx& c, bool is_open) {
    const double lid_height = is_open ? 30 : 10;
    soft_shadow(c, 2, 4, 36, 6, 0.25);
    cel_box(c, {-24, -28 - lid_height, 48, lid_height + 4}, 6, "#D7B3D2", 1.6);
    if (is_open) {  // a mirror in the lid
        fill_box(c, "rgba(255,246,236,.55)", {-17, -53, 34, 22}, 5);
        fill_oval(c, "rgba(191,227,245,.7)", {0, -43}, 9, 6);
    }
    cel_box(c, {-26, -26, 52, 28}, 6, LILAC, 1.7, [](Ctx& c) {
        c.fillStyle = "rgba(255,246,236,.55)";
        for (const double x : {-14.0, 0.0, 14.0}) star(c, x, -11, 3.6);
    });
    cel_box(c, {-26, -30, 52, 7}, 3, "#B387B0", 1.4);
}

// Draws a crescent moon on a stem, which turns around the stem by `angle` in radians.
static void turning_moon(Ctx& c, double angle) {
    constexpr double MIN_WIDTH = 0.15;  // so that the moon doesn't vanish when it is seen edge-on
    line(c, GOLD, 2.4, {{0, -33}, {0, -29}});
    const auto kept = c.scoped_save();
    c.translate(0, -41);
    const double width = std::cos(angle);  // below 0, the moon is seen from behind
    c.scale(std::copysign(std::max(MIN_WIDTH, std::abs(width)), width), 1);
    draw_cached(c, hash_of("music box moon"), [&] {
        cel(c, [](Ctx& c) { crescent_path(c, {}, 8); }, "#FFF0B4", -8, 8, 1.3);
    });
}

// Draws the crank on the right side of the box. `angle` is in radians.
static void music_box_crank(Ctx& c, double angle) {
    line(c, GOLD, 2.6, {{26, -12}, {32, -12}});
    ring(c, GOLD, 2.6, {35.5, -12}, 3, 5, 0.8 * std::sin(angle));
}

void draw_music_box(Ctx& c, const LullabyRun& run) {
    const bool is_playing = !run.is_music_silent() && !run.is_bedtime();
    const double angle = is_playing ? 2.2 * run.t : 0;
    const auto kept = c.scoped_save();
    c.translate(MUSIC_BOX_PLACE.x, MUSIC_BOX_PLACE.y);
    draw_cached(c, hash_of("music box", is_playing), [&] { box_with_lid(c, is_playing); });
    if (is_playing) turning_moon(c, angle);
    music_box_crank(c, angle);
    if (run.is_music_silent()) draw_speech_bubble(c, {0, -44}, "…", {.size = 0.9});
}

}  // namespace tuft::bedtime_biscuits
