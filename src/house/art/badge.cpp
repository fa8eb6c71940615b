#include "house/art/badge.h"

#include "art/shading.h"
#include "art/shapes.h"
#include "house/art/icons.h"

namespace tuft::house {

void paint_badge(Ctx& c, const Badge& badge) {
    constexpr double R = Badge::RADIUS;
    const auto kept = c.scoped_save();
    fill_oval(c, shadow_colour(0.18), {0, R + 5}, 0.7 * R, 3);
    c.fillStyle = badge.open ? PALETTE.plum : Colour("#CDB8D6");
    c.beginPath();
    polyline_path(c, {{-5, R - 2}, {0, R + 5}, {5, R - 2}});
    c.fill();
    if (badge.open) {  // light that covers: one that adds would part the signs into many draw calls
        auto light = c.createRadialGradient(0, 0, 0.8 * R, 0, 0, 1.9 * R);
        light.addColorStop(0, "rgba(255,217,122,.6)");
        light.addColorStop(1, "rgba(255,217,122,0)");
        c.fillStyle = light;
        fill_disc(c, {0, 0}, 1.9 * R);
    }
    fill_disc(c, PALETTE.cream, {0, 0}, R + 1.3);
    if (badge.open) {
        cel_disc(c, {0, 0}, R - 1, PALETTE.plum, 1.2);
        c.fillStyle = "#FFD97A";
        star(c, 0, 0.5, 9);
        c.strokeStyle = "#E0A33A";
        c.lineWidth = 1.2;
        c.lineJoin = Join::round;
        c.stroke();
        c.fillStyle = "#FFF1C4";
        star(c, -1.5, -1, 3.5);
    } else paint_icon(c, badge.hint_icon, {0, 0}, 2 * R - 1);
    if (badge.name.empty()) return;
    const Rect& plate = badge.plate;
    fill_box(c, shadow_colour(0.14), {plate.x, plate.y + 1.5, plate.w, plate.h}, plate.h / 2);
    fill_box(c, "rgba(255,246,236,.96)", plate, plate.h / 2);
    c.font = Badge::FONT;
    c.textAlign = Align::center;
    c.fillStyle = PALETTE.plum;
    c.fillText(badge.name, plate.centre().x, plate.y + 11.3);
}

void paint_leader_line(Ctx& c, Vec2 sign, Vec2 home) {
    constexpr double FOOT = Badge::RADIUS + 5;
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.setLineDash({3, 2.5});
    line(c, PALETTE.plum.with_alpha(0.55f), 1.6, {sign + Vec2{0, FOOT}, home + Vec2{0, FOOT}});
    fill_disc(c, PALETTE.cream, home + Vec2{0, FOOT}, 3.3);
    fill_disc(c, PALETTE.plum, home + Vec2{0, FOOT}, 2.4);
}

}  // namespace tuft::house
