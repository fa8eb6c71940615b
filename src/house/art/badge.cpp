/*
 * Paints the sign of a mini-game from back to front around (0, 0): the pointer, a glow if the game
 * is open, a cream disc, then the star or the icon, and the name plate on top. The leader line
 * uses the same POINTER_TIP as the pointer, so that it meets the tip exactly.
 */
#include "house/art/badge.h"

#include "art/shading.h"
#include "art/shapes.h"
#include "house/art/icons.h"

namespace tuft::house {
namespace {

constexpr double R = Badge::RADIUS;
constexpr double POINTER_TIP = R + 5;  // distance from the middle of the sign to the tip of the pointer below it

void paint_pointer(Ctx& c, Colour colour) {
    fill_oval(c, shadow_colour(0.18), {0, POINTER_TIP}, 0.7 * R, 3);
    c.fillStyle = colour;
    c.beginPath();
    // The base lies at R - 2, inside the cream disc of radius R + 1.3. The disc is painted later
    // and hides the joint.
    polyline_path(c, {{-5, R - 2}, {0, POINTER_TIP}, {5, R - 2}});
    c.fill();
}

// Paints a glow around the sign. It uses normal blending, because signs with additive blending couldn't share draw
// calls.
void paint_glow(Ctx& c) {
    // The glow fades out at 1.9 * R, which is 28.5. The disc below ends at the same radius, so no
    // hard edge shows.
    auto glow = c.createRadialGradient(0, 0, 0.8 * R, 0, 0, 1.9 * R);
    glow.addColorStop(0, "rgba(255,217,122,.6)");
    glow.addColorStop(1, "rgba(255,217,122,0)");
    c.fillStyle = glow;
    fill_disc(c, {0, 0}, 1.9 * R);
}

void paint_star(Ctx& c) {
    cel_disc(c, {0, 0}, R - 1, PALETTE.plum, 1.2);
    c.fillStyle = "#FFD97A";
    star(c, 0, 0.5, 9);
    c.strokeStyle = "#E0A33A";
    c.lineWidth = 1.2;
    c.lineJoin = Join::round;
    // This outlines the path that star() has left behind, so it must come before the next star.
    c.stroke();
    c.fillStyle = "#FFF1C4";
    star(c, -1.5, -1, 3.5);
}

void paint_name_plate(Ctx& c, const Rect& plate, std::string_view name) {
    const Rect shadow{plate.x, plate.y + 1.5, plate.w, plate.h};
    fill_box(c, shadow_colour(0.14), shadow, plate.h / 2);
    fill_box(c, "rgba(255,246,236,.96)", plate, plate.h / 2);
    c.font = Badge::FONT;
    c.textAlign = Align::center;
    c.fillStyle = PALETTE.plum;
    // The baseline lies 11.3 below the top of the plate, which suits PLATE_HEIGHT and the size of
    // FONT. Change them together.
    c.fillText(name, plate.centre().x, plate.y + 11.3);
}

}  // namespace

void paint_badge(Ctx& c, const Badge& badge) {
    const auto kept = c.scoped_save();
    paint_pointer(c, badge.open ? PALETTE.plum : Colour("#CDB8D6"));
    if (badge.open) paint_glow(c);
    fill_disc(c, PALETTE.cream, {0, 0}, R + 1.3);
    if (badge.open) paint_star(c);
    else paint_icon(c, badge.opening_icon, {0, 0}, 2 * R - 1);
    if (!badge.name.empty()) paint_name_plate(c, badge.plate, badge.name);
}

void paint_leader_line(Ctx& c, Vec2 sign, Vec2 home) {
    const Vec2 start = sign + Vec2{0, POINTER_TIP}, end = home + Vec2{0, POINTER_TIP};
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.setLineDash({3, 2.5});
    line(c, PALETTE.plum.with_alpha(0.55f), 1.6, {start, end});
    fill_disc(c, PALETTE.cream, end, 3.3);
    fill_disc(c, PALETTE.plum, end, 2.4);
}

}  // namespace tuft::house
