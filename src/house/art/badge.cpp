#include "house/art/badge.h"

#include "art/light.h"
#include "art/parts.h"

namespace tuft::house {

void paint_badge(Ctx& c, Vec2 at, double k, const Badge& badge) {
    const auto kept = c.scope();
    c.translate(at.x, at.y);
    c.scale(k);
    constexpr double R = 15;
    fill_oval(c, shadow(0.18), {0, R + 5}, 0.7 * R, 3);
    const Colour colour = badge.open ? STYLE_D.plum : Colour("#CDB8D6");
    c.fillStyle = colour;
    c.beginPath();
    polyline(c, {{-5, R - 2}, {0, R + 5}, {5, R - 2}});
    c.fill();
    if (badge.open) glow(c, {0, 0}, 1.9 * R, 1.9 * R, STYLE_D.butter, 0.45);
    cel_disc(c, {0, 0}, R, colour, 1.4);
    c.strokeStyle = STYLE_D.cream;
    c.lineWidth = 2.5;
    c.beginPath();
    c.arc(0, 0, R, 0, TAU);
    c.stroke();
    c.fillStyle = badge.open ? STYLE_D.butter : STYLE_D.cream.with_alpha(0.8f);
    star(c, 0, 0.5, 9);
    if (badge.name.empty()) return;
    c.font = "700 11px Fredoka";
    const double w = c.measureText(badge.name).width + 12;
    fill_box(c, shadow(0.14), {-w / 2, -R - 16, w, 15}, 7.5);
    fill_box(c, "rgba(255,246,236,.96)", {-w / 2, -R - 17.5, w, 15}, 7.5);
    c.textAlign = Align::center;
    c.fillStyle = STYLE_D.plum;
    c.fillText(badge.name, 0, -R - 6.2);
}

}  // namespace tuft::house
