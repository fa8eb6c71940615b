// The washer and the dryer: their cabinets, which stay as they are, and what turns inside.
#include "art/light.h"
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

static constexpr double TOP = 302, DOOR = TOP + 76, GLASS = 25;
static constexpr double MIDDLES[] = {68, 174};  // of washer and dryer

static void draw_cabinet(Ctx& c, double middle, Colour colour, bool dries) {
    const double x = middle - 50, high = WALL_FOOT_Y - TOP;
    soft_shadow(c, middle, WALL_FOOT_Y + 3, 57, 6, 0.22);
    cel_box(c, {x, TOP, 100, high}, 12, colour, 1.8);
    cel_box(c, {x + 6, TOP + 6, 88, 20}, 7, mix(colour, "#FFFFFF", 0.45), 1.3);
    if (dries) {
        fill_box(c, "#3E5560", {x + 11, TOP + 9.5, 38, 13}, 4);
    } else {
        cel_disc(c, {x + 80, TOP + 16}, 6.8, PALETTE.cream, 1.3);
        line(c, PALETTE.rose_deep, 1.8, {{x + 80, TOP + 16}, {x + 83, TOP + 12}});
        for (const auto& [at, button] : {std::pair{15, PALETTE.rose_deep}, {27, PALETTE.butter_deep}, {39, PALETTE.sky_deep}})
            fill_disc(c, button, {x + at, TOP + 16}, 3.4);
    }
    cel_disc(c, {middle, DOOR}, 35, "#EFEDF4", 1.6);
    fill_disc(c, dries ? Colour("#F6E3CB") : Colour("#CFEAF5"), {middle, DOOR}, GLASS + 1);
    cel_box(c, {middle + 29, DOOR - 8, 9, 17}, 3.5, "#D9D3E4", 1.3);
    if (dries)
        for (int i = 0; i < 5; i++) line(c, "rgba(201,138,30,.4)", 1.4, {{x + 19 + 14.0 * i, WALL_FOOT_Y - 14}, {x + 25 + 14.0 * i, WALL_FOOT_Y - 14}});
    fill_box(c, shadow_colour(0.12), {x + 10, WALL_FOOT_Y - 7, 80, 4}, 2);
}

void draw_machines(Ctx& c) {
    draw_cabinet(c, MIDDLES[0], PALETTE.mint, false);
    draw_cabinet(c, MIDDLES[1], "#FFE3A8", true);
}

static void draw_glass(Ctx& c, double middle) {
    ring(c, outline_colour("#DAD6E6"), 1.5, {middle, DOOR}, GLASS + 1);
    fill_oval(c, "rgba(255,255,255,.45)", {middle - 9, DOOR - 12}, 9, 4.6, -0.6);
}

static void draw_washing_drum(Ctx& c, double t) {
    const double x = MIDDLES[0], level = 0.25 + 0.1 * std::sin(1.4 * t), tilt = 0.16 * std::sin(3 * t);
    c.fillStyle = "rgba(110,186,228,.55)";
    c.beginPath();
    c.arc(x, DOOR, GLASS, level + tilt, PI - level + tilt);
    c.closePath();
    c.fill();
    static constexpr Colour WASHING[] = {PALETTE.rose, PALETTE.butter, PALETTE.mint_deep};
    for (int i = 0; i < 3; i++) {
        const double angle = 2.1 * i + 1.6 * t;
        fill_oval(c, WASHING[i], {x + 12 * std::cos(angle), DOOR + 3 + 10 * std::sin(angle)}, 8, 4.6, angle);
    }
    for (int i = 0; i < 4; i++) {
        const double up = std::fmod(0.6 * t + i / 4.0, 1);
        fill_disc(c, Colour("#FFFFFF").with_alpha(float(0.8 * (1 - up))), {x - 11 + 7.0 * i, DOOR + 14 - 26 * up}, i % 2 ? 2.6 : 1.7);
    }
}

static void draw_drying_drum(Ctx& c, const BasketRun& run) {
    const double x = MIDDLES[1];
    if (!run.is_dryer_running) return fill_disc(c, shadow_colour(0.1), {x, DOOR}, GLASS);
    c.draw_cached(hash_of("dryer glow"), [&] { additive_glow(c, {x, DOOR}, 32, 32, "#FFC878", 0.4); });
    static constexpr Colour WASHING[] = {PALETTE.sky, PALETTE.rose, PALETTE.lilac, PALETTE.mint};
    for (int i = 0; i < 4; i++) {
        const double angle = 1.57 * i + 3.4 * run.t;
        const Vec2 at = {x + 13 * std::cos(angle), DOOR + 13 * std::sin(angle)};
        fill_oval(c, outline_colour(WASHING[i], 0.3), at, 9.4, 6.2, 1.3 * angle);
        fill_oval(c, WASHING[i], at, 8.2, 5, 1.3 * angle);
    }
}

void draw_drums(Ctx& c, const BasketRun& run) {
    const auto kept = c.scoped_save();
    draw_washing_drum(c, run.t);
    draw_glass(c, MIDDLES[0]);
    draw_drying_drum(c, run);
    draw_glass(c, MIDDLES[1]);

    const bool calls = run.beep_left > 0, blinks = calls && int(6 * run.beep_left) % 2 == 0;
    const Vec2 lamp = {206, TOP + 16};
    if (blinks) light_spot(c, lamp, 16, 16, "#FF8C8C", 0.8);
    fill_disc(c, blinks ? Colour("#FF7F7F") : run.is_dryer_running ? Colour("#7FCFA2") : Colour("#B8C4C8"), lamp, 3.8);
    c.textAlign = Align::center;
    c.font = "700 9px Fredoka, sans-serif";
    c.fillStyle = run.is_dryer_running ? Colour("#BDF5D2") : Colour("#FFD9A0");
    c.fillText(run.is_dryer_running ? "WARM" : "DONE", 154, TOP + 19.3);
    if (calls) draw_speech_bubble(c, {176, TOP - 3 - 2 * std::abs(std::sin(10 * run.beep_left))}, "beep!", {.colour = PALETTE.rose_deep, .size = 0.85});
}

}  // namespace tuft::basket_case
