/*
 * Draws the music box beside the bed in one of two states. While the tune plays, the lid is up and
 * a moon turns above it; when the run is hushed or asleep, the lid is down and the moon is gone.
 * The case is cached once for each state, while the handle and the turn of the moon are worked out
 * on each call from one shared angle.
 */
#include "art/sky.h"
#include "games/bedtime_biscuits/picture.h"

namespace tuft::bedtime_biscuits {

static constexpr Colour LILAC = "#C99BC0", GOLD = "#D9A441";

// Around the middle of its foot. While it is silent its lid is nearly shut.
static void paint_case(Ctx& c, bool open) {
    // The lid's lower edge stays at -24 in both states, just behind the front, and only its top
    // moves: -58 when open, -38 when shut.
    const double lid = open ? 30 : 10;
    soft_shadow(c, 2, 4, 36, 6, 0.25);
    cel_box(c, {-24, -28 - lid, 48, lid + 4}, 6, "#D7B3D2", 1.6);
    if (open) {  // a mirror
        fill_box(c, "rgba(255,246,236,.55)", {-17, -53, 34, 22}, 5);
        fill_oval(c, "rgba(191,227,245,.7)", {0, -43}, 9, 6);
    }
    cel_box(c, {-26, -26, 52, 28}, 6, LILAC, 1.7, [](Ctx& c) {
        c.fillStyle = "rgba(255,246,236,.55)";
        for (const double x : {-14.0, 0.0, 14.0}) star(c, x, -11, 3.6);
    });
    cel_box(c, {-26, -30, 52, 7}, 3, "#B387B0", 1.4);
}

// A crescent on its stem that turns as the tune plays.
static void paint_moon(Ctx& c, double turned) {
    line(c, GOLD, 2.4, {{0, -33}, {0, -29}});
    const auto kept = c.scoped_save();
    c.translate(0, -41);
    const double wide = std::cos(turned);
    // Squeezing the width by the cosine looks like a turn. The minimum of 0.15 keeps the moon
    // visible edge-on, and copysign keeps it mirrored on the far half: -0.05 becomes -0.15.
    c.scale(std::copysign(std::max(0.15, std::abs(wide)), wide), 1);
    draw_cached(c, hash_of("music box moon"), [&] {
        cel(c, [](Ctx& c) { crescent_path(c, {}, 8); }, "#FFF0B4", -8, 8, 1.3);
    });
}

void paint_music_box(Ctx& c, const LullabyRun& run) {
    const bool plays = !run.hushed() && !run.sleeps();
    const double turned = plays ? 2.2 * run.t : 0;
    const auto kept = c.scoped_save();
    c.translate(BOX.x, BOX.y);
    draw_cached(c, hash_of("music box", plays), [&] { paint_case(c, plays); });
    if (plays) paint_moon(c, turned);
    line(c, GOLD, 2.6, {{26, -12}, {32, -12}});
    ring(c, GOLD, 2.6, {35.5, -12}, 3, 5, 0.8 * std::sin(turned));
    if (!run.hushed()) return;
    draw_speech_bubble(c, {0, -44}, "…", {.size = 0.9});
}

}  // namespace tuft::bedtime_biscuits
