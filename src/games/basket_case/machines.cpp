// The washing machine and the dryer.
#include "art/light.h"
#include "games/basket_case/picture.h"

namespace tuft::basket_case {

// Draws the two laundry machines in two layers. draw_machines() paints what stays still, as part
// of draw_room(), and draw_drums() paints over it what depends on the run: its clock, the dryer's
// state and the beep. Neither layer keeps any state of its own. They meet through the constants
// below and a few fixed x values, so moving a machine means changing both.
static constexpr double TOP_Y = 302;          // y of the top of both machines
static constexpr double DOOR_Y = TOP_Y + 76;  // y of the middle of the round doors
static constexpr double GLASS_R = 25;         // radius of the window in a door
static constexpr double WASHER_MIDDLE = 68, DRYER_MIDDLE = 174;

// ---- what never moves ----

static void dryer_panel(Ctx& c, double x) {
    // With the dryer's x of 124, this box spans 135 to 173. Its middle, 154, is where
    // dryer_signals() writes its word.
    fill_box(c, "#3E5560", {x + 11, TOP_Y + 9.5, 38, 13}, 4);  // the display
}

static void washer_panel(Ctx& c, double x) {
    const Vec2 knob = {x + 80, TOP_Y + 16};
    cel_disc(c, knob, 6.8, PALETTE.cream, 1.3);
    line(c, PALETTE.rose_deep, 1.8, {knob, {x + 83, TOP_Y + 12}});
    fill_disc(c, PALETTE.rose_deep, {x + 15, TOP_Y + 16}, 3.4);  // three buttons
    fill_disc(c, PALETTE.butter_deep, {x + 27, TOP_Y + 16}, 3.4);
    fill_disc(c, PALETTE.sky_deep, {x + 39, TOP_Y + 16}, 3.4);
}

// `middle` is the x of the centre line. The washer covers x 18 to 118 and the dryer 124 to 224,
// which leaves a gap of 6.
static void cabinet(Ctx& c, double middle, Colour colour, bool is_dryer) {
    const double x = middle - 50, height = WALL_FOOT_Y - TOP_Y;
    soft_shadow(c, middle, WALL_FOOT_Y + 3, 57, 6, 0.22);
    cel_box(c, {x, TOP_Y, 100, height}, 12, colour, 1.8);
    cel_box(c, {x + 6, TOP_Y + 6, 88, 20}, 7, mix(colour, "#FFFFFF", 0.45), 1.3);
    if (is_dryer) dryer_panel(c, x);
    else washer_panel(c, x);

    // the door and its handle
    cel_disc(c, {middle, DOOR_Y}, 35, "#EFEDF4", 1.6);
    fill_disc(c, is_dryer ? Colour("#F6E3CB") : Colour("#CFEAF5"), {middle, DOOR_Y}, GLASS_R + 1);
    cel_box(c, {middle + 29, DOOR_Y - 8, 9, 17}, 3.5, "#D9D3E4", 1.3);

    if (is_dryer) {  // slots for the warm air
        const double y = WALL_FOOT_Y - 14;
        for (int i = 0; i < 5; i++)
            line(c, "rgba(201,138,30,.4)", 1.4, {{x + 19 + 14.0 * i, y}, {x + 25 + 14.0 * i, y}});
    }
    fill_box(c, shadow_colour(0.12), {x + 10, WALL_FOOT_Y - 7, 80, 4}, 2);
}

void draw_machines(Ctx& c) {
    cabinet(c, WASHER_MIDDLE, PALETTE.mint, false);
    cabinet(c, DRYER_MIDDLE, "#FFE3A8", true);
}

// ---- what moves ----

// Draws the edge of a door's window, and a reflection on the glass.
static void door_glass(Ctx& c, double middle) {
    ring(c, outline_colour("#DAD6E6"), 1.5, {middle, DOOR_Y}, GLASS_R + 1);
    fill_oval(c, "rgba(255,255,255,.45)", {middle - 9, DOOR_Y - 12}, 9, 4.6, -0.6);
}

// Draws water that sloshes to and fro, with washing and bubbles in it.
static void washer_drum(Ctx& c, double t) {
    constexpr double X = WASHER_MIDDLE;
    // The arc runs through the bottom of the window, and closing it draws the straight water
    // surface. At a surface angle of 0.25 that surface lies 25 × sin 0.25, about 6 units, below
    // the middle. Adding `tilt` to both ends turns it without changing the amount of water.
    const double surface_angle = 0.25 + 0.1 * std::sin(1.4 * t), tilt = 0.16 * std::sin(3 * t);
    c.fillStyle = "rgba(110,186,228,.55)";
    c.beginPath();
    c.arc(X, DOOR_Y, GLASS_R, surface_angle + tilt, PI - surface_angle + tilt);
    c.closePath();
    c.fill();

    static constexpr Colour WASHING[] = {PALETTE.rose, PALETTE.butter, PALETTE.mint_deep};
    for (int i = 0; i < 3; i++) {
        const double angle = 2.1 * i + 1.6 * t;
        // Nothing clips the washing. The centre of a piece stays within about 13 units of the
        // middle of the door, and its long radius is 8, so it remains inside the glass of 25.
        fill_oval(c, WASHING[i], {X + 12 * std::cos(angle), DOOR_Y + 3 + 10 * std::sin(angle)}, 8, 4.6, angle);
    }
    for (int i = 0; i < 4; i++) {  // bubbles
        // The quarter steps spread the bubbles over one rise. A bubble has faded to nothing when
        // `rise` wraps from 1 to 0, so its jump back down isn't seen.
        const double rise = std::fmod(0.6 * t + i / 4.0, 1);
        const Colour colour = Colour("#FFFFFF").with_alpha(float(0.8 * (1 - rise)));
        fill_disc(c, colour, {X - 11 + 7.0 * i, DOOR_Y + 14 - 26 * rise}, i % 2 ? 2.6 : 1.7);
    }
}

static void dryer_drum(Ctx& c, const BasketRun& run) {
    constexpr double X = DRYER_MIDDLE;
    if (!run.is_dryer_running) return fill_disc(c, shadow_colour(0.1), {X, DOOR_Y}, GLASS_R);
    c.draw_cached(hash_of("dryer glow"), [&] { additive_glow(c, {X, DOOR_Y}, 32, 32, "#FFC878", 0.4); });
    static constexpr Colour WASHING[] = {PALETTE.sky, PALETTE.rose, PALETTE.lilac, PALETTE.mint};
    for (int i = 0; i < 4; i++) {
        const double angle = 1.57 * i + 3.4 * run.t;
        const Vec2 at = {X + 13 * std::cos(angle), DOOR_Y + 13 * std::sin(angle)};
        fill_oval(c, outline_colour(WASHING[i], 0.3), at, 9.4, 6.2, 1.3 * angle);
        fill_oval(c, WASHING[i], at, 8.2, 5, 1.3 * angle);
    }
}

// Returns green while the dryer runs, grey once it has finished, and a blinking red while it beeps.
static Colour dryer_lamp_colour(const BasketRun& run, bool is_lit_red) {
    if (is_lit_red) return "#FF7F7F";
    return run.is_dryer_running ? Colour("#7FCFA2") : Colour("#B8C4C8");
}

static void dryer_signals(Ctx& c, const BasketRun& run) {
    const bool is_beeping = run.beep_seconds_left > 0;
    // The countdown is cut into sixths of a second, and the even ones are lit: 0.4 s left gives
    // int(2.4) = 2, lit, and 0.5 s gives 3, unlit.
    const bool is_lit_red = is_beeping && int(6 * run.beep_seconds_left) % 2 == 0;
    const Vec2 lamp = {206, TOP_Y + 16};
    if (is_lit_red) light_spot(c, lamp, 16, 16, "#FF8C8C", 0.8);
    fill_disc(c, dryer_lamp_colour(run, is_lit_red), lamp, 3.8);

    c.textAlign = Align::center;
    c.font = "700 9px Fredoka, sans-serif";
    c.fillStyle = run.is_dryer_running ? Colour("#BDF5D2") : Colour("#FFD9A0");
    c.fillText(run.is_dryer_running ? "WARM" : "DONE", 154, TOP_Y + 19.3);

    if (!is_beeping) return;
    const double hop = 2 * std::abs(std::sin(10 * run.beep_seconds_left));
    draw_speech_bubble(c, {176, TOP_Y - 3 - hop}, "beep!", {.colour = PALETTE.rose_deep, .size = 0.85});
}

// Each drum comes before its door_glass(), so that the ring and the reflection lie over the
// washing. The saved state keeps the fill, font and text alignment set here out of later drawing.
void draw_drums(Ctx& c, const BasketRun& run) {
    const auto kept = c.scoped_save();
    washer_drum(c, run.t);
    door_glass(c, WASHER_MIDDLE);
    dryer_drum(c, run);
    door_glass(c, DRYER_MIDDLE);
    dryer_signals(c, run);
}

}  // namespace tuft::basket_case
