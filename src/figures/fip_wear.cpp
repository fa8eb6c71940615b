// Collars, bandanas and what the Fip wears on its head.
#include "art/shading.h"
#include "figures/internal/fip_head.h"

namespace tuft {

namespace {

// Fills the path and draws the line that belongs to the colour around it.
void inked(Ctx& c, Colour colour) {
    c.fillStyle = colour;
    c.strokeStyle = outline_colour(colour);
    c.fill();
    c.stroke();
}

void inked_shape(Ctx& c, Colour colour, std::initializer_list<Vec2> corners) {
    c.beginPath();
    for (const Vec2 p : corners) c.lineTo(p.x, p.y);
    c.closePath();
    inked(c, colour);
}

void inked_ball(Ctx& c, Colour colour, double x, double y, double r) {
    c.beginPath();
    c.arc(x, y, r, 0, TAU);
    inked(c, colour);
}

void bandana(Ctx& c, Colour colour) {
    inked_shape(c, colour, {{-10, 10}, {11, 10}, {1, 21}});
    for (const Vec2 p : {Vec2{-3, 13}, {4, 13}, {1, 17}}) fill_disc(c, "#ffffff", {p.x, p.y}, 1);
}

void collar(Ctx& c, Colour colour) {
    c.beginPath();  // it sags around the chin
    c.moveTo(-10.6, 8.4);
    c.quadraticCurveTo(1, 16, 12.2, 7.8);
    c.quadraticCurveTo(14, 10.2, 11.8, 11.8);
    c.quadraticCurveTo(1, 20, -10.4, 12.4);
    c.quadraticCurveTo(-12.6, 10.6, -10.6, 8.4);
    c.closePath();
    inked(c, colour);
    CanvasGradient gold = c.createRadialGradient(0, 17, 0.3, 0.6, 18, 3);
    gold.addColorStop(0, "#FFF1C2");
    gold.addColorStop(1, "#D99A2B");
    c.beginPath();
    c.arc(0.6, 18, 2.7, 0, TAU);
    c.fillStyle = gold;
    c.strokeStyle = outline_colour("#D99A2B");
    c.fill();
    c.stroke();
}

void bow(Ctx& c, Colour colour) {
    c.translate(-8, -12);
    c.rotate(-0.3);
    inked_shape(c, colour, {{0, 0}, {-7, -4}, {-7, 4}});
    inked_shape(c, colour, {{0, 0}, {7, -4}, {7, 4}});
    inked_ball(c, colour, 0, 0, 2.2);
}

void flower(Ctx& c) {
    c.strokeStyle = outline_colour(PALETTE.rose);
    c.fillStyle = "#ffffff";
    for (int i = 0; i < 5; i++) {
        c.beginPath();
        c.arc(9 + 3.3 * std::cos(i * TAU / 5), -12 + 3.3 * std::sin(i * TAU / 5), 2.6, 0, TAU);
        c.fill();
        c.stroke();
    }
    fill_disc(c, "#E9B44C", {9, -12}, 2.2);
}

void glasses(Ctx& c, Colour wire, const FipHead& h) {
    constexpr double R = 5.7, WIDE = 1.2, APART = 5.2;  // wider than the eyes: their lids are seen inside
    const double far = 3.4 - APART - 0.6 * h.front, near = 3.4 + APART + 0.6 * h.front;
    c.translate(h.feature_shift(), 0);
    for (const double x : {far, near}) ring(c, wire, WIDE, {x, -0.8}, R);
    line(c, wire, WIDE, {{far + R, -1.6}, {near - R, -1.6}});
    if (h.front > 0.5) {
        line(c, wire, WIDE, {{far - R, -2}, {far - R - 1.9, -3}});
        line(c, wire, WIDE, {{near + R, -2}, {near + R + 1.9, -3}});
    } else {
        line(c, wire, WIDE, {{far - R, -2}, {-12 - 0.6 * h.front, -4}});
    }
}

void party_hat(Ctx& c) {
    c.translate(-1, -11);
    c.rotate(-0.25);
    inked_shape(c, "#5FB3D9", {{-6, 0}, {6, 0}, {0, -17}});
    inked_ball(c, "#E9B44C", 0, -17, 2.6);
    fill_disc(c, "#F2A7B8", {-1, -6}, 1.4);
    fill_disc(c, "#F2A7B8", {2, -10}, 1.2);
}

void crown(Ctx& c) {
    c.translate(-1, -11);
    c.rotate(-0.15);
    inked_shape(c, "#E9B44C", {{-8, 0}, {-8, -8}, {-4, -4}, {0, -10}, {4, -4}, {8, -8}, {8, 0}});
    fill_disc(c, "#E0565B", {0, -3}, 1.6);
}

}  // namespace

void draw_wear(Ctx& c, const FipLook& look, const FipHead& h) {
    auto kept = c.scoped_save();
    c.lineWidth = 1.4;
    const bool has_collar = look.collar != NO_COLLAR;
    const Colour colour = has_collar ? COLLARS[look.collar] : Colour("#F2A7B8");
    if (look.accessory == Accessory::bandana) bandana(c, has_collar ? colour : Colour("#E0565B"));
    else if (has_collar) collar(c, colour);

    switch (look.accessory) {
        case Accessory::bow: bow(c, colour); break;
        case Accessory::flower: flower(c); break;
        case Accessory::glasses: {
            const bool dark_fur = is_dark(COAT_COLOURS[look.base_colour].colour);
            glasses(c, dark_fur ? PALETTE.cream : INK, h);
            break;
        }
        case Accessory::party_hat: party_hat(c); break;
        case Accessory::crown: crown(c); break;
        case Accessory::none:
        case Accessory::bandana: break;
    }
}

}  // namespace tuft
