#include "art/toys.h"

namespace tuft {

void toy_mouse(Ctx& c, Vec2 at, double size, int dir) {
    const auto kept = c.scope();
    c.translate(at.x, at.y);
    c.scale(size * dir, size);
    line(c, STYLE_D.lilacDeep, 2, {{-9, -3}, {-18, 1}, {-20, -11}, {-26, -6}});
    const auto body = [](Ctx& c) {
        c.moveTo(14, -2);
        c.bezierCurveTo(8, -15, -10, -15, -11, -2);
        c.quadraticCurveTo(0, 2, 14, -2);
        c.closePath();
    };
    cel(c, body, STYLE_D.lilac, -12, 0, 1.4);
    cel_disc(c, {2, -11}, 3.6, STYLE_D.rose, 1.2);
    fill_disc(c, INK, {8.5, -5.5}, 1.2);
    fill_disc(c, STYLE_D.roseDeep, {13.8, -2.6}, 1.4);
}

void fish_treat(Ctx& c, Vec2 at, double size, Colour colour) {
    const auto kept = c.scope();
    c.translate(at.x, at.y);
    c.scale(size);
    cel(c, [](Ctx& c) {
        c.moveTo(-10, 0);
        c.bezierCurveTo(-6, -7, 3, -7, 6, -1);
        c.lineTo(11, -5);
        c.quadraticCurveTo(9, 0, 10, 4);
        c.lineTo(6, 1);
        c.bezierCurveTo(3, 6, -6, 6, -10, 0);
        c.closePath();
    }, colour, -7, 6, 1.3 / size);
    fill_disc(c, INK, {-6, -1}, 1);
}

}  // namespace tuft
