/*
 * Draws small props as layered shapes from back to front, so that later calls cover the joins of
 * earlier ones. The mouse, the fish and the duck move the origin to `at`, scale around it and
 * restore the canvas on return. The sock instead draws around the caller's origin, and its outline
 * is a separate function that can also be used alone.
 */
#include "art/toys.h"

namespace tuft {

void toy_mouse(Ctx& c, Vec2 at, double size, int dir) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    // Scaling after the translation makes a dir of −1 mirror the mouse about `at`: the nose at x =
    // 13.8 lands 13.8 · size to its left.
    c.scale(size * dir, size);
    line(c, PALETTE.lilac_deep, 2, {{-9, -3}, {-18, 1}, {-20, -11}, {-26, -6}});  // the tail
    const auto body = [](Ctx& c) {
        c.moveTo(14, -2);
        c.bezierCurveTo(8, -15, -10, -15, -11, -2);
        c.quadraticCurveTo(0, 2, 14, -2);
        c.closePath();
    };
    cel(c, body, PALETTE.lilac, -12, 0, 1.4);
    cel_disc(c, {2, -11}, 3.6, PALETTE.rose, 1.2);        // an ear
    fill_disc(c, INK, {8.5, -5.5}, 1.2);                  // an eye
    fill_disc(c, PALETTE.rose_deep, {13.8, -2.6}, 1.4);  // the nose
}

void fish_treat(Ctx& c, Vec2 at, double size, Colour colour) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(size);
    const auto fish = [](Ctx& c) {
        c.moveTo(-10, 0);
        c.bezierCurveTo(-6, -7, 3, -7, 6, -1);
        c.lineTo(11, -5);
        c.quadraticCurveTo(9, 0, 10, 4);
        c.lineTo(6, 1);
        c.bezierCurveTo(3, 6, -6, 6, -10, 0);
        c.closePath();
    };
    // Dividing by `size` cancels the scale above: at size 2, 0.65 comes out as 1.3 again. The size
    // must not be 0.
    cel(c, fish, colour, -7, 6, 1.3 / size);
    fill_disc(c, INK, {-6, -1}, 1);  // an eye
}

void rubber_duck(Ctx& c, Vec2 at, double size) {
    constexpr Colour YELLOW = PALETTE.butter, BEAK = "#F59B5E";
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(size);
    const auto body = [](Ctx& c) {
        c.moveTo(-20, -20);
        c.bezierCurveTo(-16, -16, -10, -17, -5, -18);
        c.bezierCurveTo(3, -20, 10, -20, 15, -15);
        c.bezierCurveTo(20, -8, 16, 0, 5, 0);
        c.lineTo(-6, 0);
        c.bezierCurveTo(-17, 0, -22, -9, -20, -20);
        c.closePath();
    };
    const auto wing = [](Ctx& c) {
        c.moveTo(-13, -14);
        c.bezierCurveTo(-8, -15, 0, -16, 3, -11);
        c.bezierCurveTo(4, -6, -4, -4, -8, -6);
        c.quadraticCurveTo(-12, -8, -13, -14);
        c.closePath();
    };
    const auto beak = [](Ctx& c) {
        c.moveTo(14.5, -29);
        c.quadraticCurveTo(20, -29, 23.5, -26);
        c.quadraticCurveTo(20, -22, 14, -23);
        c.closePath();
    };
    cel(c, body, YELLOW, -22, 0, 1.6 / size);
    cel(c, wing, mix(YELLOW, PALETTE.butter_deep, 0.45), -16, -5, 1.3 / size);
    cel_disc(c, {6, -27}, 10.5, YELLOW, 1.6 / size);  // the head
    // Drawn after the head, whose right edge at x = 16.5 reaches past the beak's base at 14, so no
    // gap shows.
    cel(c, beak, BEAK, -29, -22, 1.3 / size);
    line(c, outline_colour(BEAK), 1, {{15, -25.6}, {18.5, -25}, {22, -26}});
    fill_disc(c, INK, {9.5, -29.5}, 2);  // an eye with a highlight
    fill_disc(c, "#FFFFFF", {8.9, -30.2}, 0.76);
    fill_oval(c, "rgba(229,120,125,.5)", {8.5, -24}, 2.5, 1.5);  // a cheek
}

void sock_path(Ctx& c) {
    c.moveTo(-9, -16);
    c.lineTo(4, -16);
    c.lineTo(4.5, -1);
    c.bezierCurveTo(6, 2, 15, 2, 15, 8.5);
    c.bezierCurveTo(15, 14, 8, 14.5, 0, 14);
    c.bezierCurveTo(-8, 13.5, -9.5, 8, -9, 2);
    c.closePath();
}

void sock(Ctx& c, Colour wool, Colour trim) {
    const auto trimmings = [&](Ctx& c) {
        c.fillStyle = trim;
        c.fillRect(-12, -17, 20, 5.5);    // the cuff
        c.fillRect(-12, -6.5, 20, 4);     // a stripe
        // These discs name no colour, so they depend on the `fillStyle` set above.
        fill_disc(c, {14, 9}, 5.5);       // toe and heel
        fill_disc(c, {-8.5, 11}, 5.5);
    };
    cel(c, sock_path, wool, -16, 14, 1.7, trimmings);
    // Follows the lower edge of the cuff, at −17 + 5.5 = −11.5.
    line(c, outline_colour(trim), 1.2, {{-9, -11.5}, {4, -11.5}});
}

}  // namespace tuft
