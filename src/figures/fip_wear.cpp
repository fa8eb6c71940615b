// Draws the Fip's collars and accessories, in the units of its head (see fip_head.h).
#include "art/shading.h"
#include "figures/internal/fip_head.h"

namespace tuft {

namespace {

// Fills the current path, and outlines it in a darker shade of the same colour.
void fill_and_outline(Ctx& c, Colour colour) {
    c.fillStyle = colour;
    c.strokeStyle = outline_colour(colour);
    c.fill();
    // The line width is the one that draw_wear() has set.
    c.stroke();
}

void outlined_polygon(Ctx& c, Colour colour, std::initializer_list<Vec2> corners) {
    c.beginPath();
    // In an empty path, the first lineTo() only sets the starting point, so no moveTo() is needed.
    for (const Vec2 corner : corners) c.lineTo(corner.x, corner.y);
    c.closePath();
    fill_and_outline(c, colour);
}

void outlined_disc(Ctx& c, Colour colour, double x, double y, double r) {
    c.beginPath();
    c.arc(x, y, r, 0, TAU);
    fill_and_outline(c, colour);
}

void bandana(Ctx& c, Colour colour) {
    outlined_polygon(c, colour, {{-10, 10}, {11, 10}, {1, 21}});
    for (const Vec2 dot : {Vec2{-3, 13}, {4, 13}, {1, 17}}) fill_disc(c, "#ffffff", dot, 1);
}

void collar(Ctx& c, Colour colour) {
    // a band that sags around the chin
    c.beginPath();
    c.moveTo(-10.6, 8.4);
    c.quadraticCurveTo(1, 16, 12.2, 7.8);
    c.quadraticCurveTo(14, 10.2, 11.8, 11.8);
    c.quadraticCurveTo(1, 20, -10.4, 12.4);
    c.quadraticCurveTo(-12.6, 10.6, -10.6, 8.4);
    c.closePath();
    fill_and_outline(c, colour);

    // a golden bell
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
    // The accessories move and turn the context without restoring it. draw_wear() does that, and
    // it draws the collar or bandana first, while the context is still in the head's own position.
    c.translate(-8, -12);
    c.rotate(-0.3);
    outlined_polygon(c, colour, {{0, 0}, {-7, -4}, {-7, 4}});
    outlined_polygon(c, colour, {{0, 0}, {7, -4}, {7, 4}});
    // The knot comes last, to cover the point where the two loops meet.
    outlined_disc(c, colour, 0, 0, 2.2);
}

void flower(Ctx& c) {
    c.strokeStyle = outline_colour(PALETTE.rose);
    c.fillStyle = "#ffffff";
    // Five petals stand 72 degrees apart on a circle of radius 3.3; the disc drawn afterwards
    // covers their inner edges.
    for (int i = 0; i < 5; i++) {
        c.beginPath();
        c.arc(9 + 3.3 * std::cos(i * TAU / 5), -12 + 3.3 * std::sin(i * TAU / 5), 2.6, 0, TAU);
        c.fill();
        c.stroke();
    }
    fill_disc(c, "#E9B44C", {9, -12}, 2.2);
}

void glasses(Ctx& c, Colour wire, const FipHead& head) {
    constexpr double R = 5.7;  // radius of a lens; larger than an eye, so that its lids are visible inside the lens
    constexpr double WIRE_WIDTH = 1.2, MIDDLE = 3.4, HALF_DISTANCE = 5.2;
    // The lenses move apart as the face turns to the front: their centres are at -1.8 and 8.6 when
    // `front` is 0, and at -2.4 and 9.2 when it is 1.
    const double far = MIDDLE - HALF_DISTANCE - 0.6 * head.front, near = MIDDLE + HALF_DISTANCE + 0.6 * head.front;
    // Moves the glasses along with the features of the face.
    c.translate(head.feature_shift(), 0);
    for (const double x : {far, near}) ring(c, wire, WIRE_WIDTH, {x, -0.8}, R);
    line(c, wire, WIRE_WIDTH, {{far + R, -1.6}, {near - R, -1.6}});  // the bridge
    // the sidepieces, of which only the far one is visible in the three-quarter view
    if (head.front > 0.5) {
        line(c, wire, WIRE_WIDTH, {{far - R, -2}, {far - R - 1.9, -3}});
        line(c, wire, WIRE_WIDTH, {{near + R, -2}, {near + R + 1.9, -3}});
    } else {
        line(c, wire, WIRE_WIDTH, {{far - R, -2}, {-12 - 0.6 * head.front, -4}});
    }
}

void party_hat(Ctx& c) {
    // Puts the origin at the middle of the brim, so that the hat leans about its base and not
    // about the head's centre.
    c.translate(-1, -11);
    c.rotate(-0.25);
    outlined_polygon(c, "#5FB3D9", {{-6, 0}, {6, 0}, {0, -17}});
    outlined_disc(c, "#E9B44C", 0, -17, 2.6);
    fill_disc(c, "#F2A7B8", {-1, -6}, 1.4);
    fill_disc(c, "#F2A7B8", {2, -10}, 1.2);
}

void crown(Ctx& c) {
    c.translate(-1, -11);
    c.rotate(-0.15);
    outlined_polygon(c, "#E9B44C", {{-8, 0}, {-8, -8}, {-4, -4}, {0, -10}, {4, -4}, {8, -8}, {8, 0}});
    fill_disc(c, "#E0565B", {0, -3}, 1.6);
}

}  // namespace

// Expects the context in the units of the head. The scoped save undoes the changes that the single
// pieces make.
void draw_wear(Ctx& c, const FipLook& look, const FipHead& head) {
    const auto kept = c.scoped_save();
    c.lineWidth = 1.4;
    std::optional<Colour> collar_colour;
    // NO_COLLAR has to be ruled out before the value is used as an index into COLLARS.
    if (look.collar != NO_COLLAR) collar_colour = COLLARS[look.collar];
    // A bandana takes the place of the collar but keeps its colour; without a collar it has a red
    // of its own. Other accessories are worn together with the collar.
    if (look.accessory == Accessory::bandana) bandana(c, collar_colour.value_or(Colour("#E0565B")));
    else if (collar_colour) collar(c, *collar_colour);

    switch (look.accessory) {
        // The bow matches the collar if there is one.
        case Accessory::bow: bow(c, collar_colour.value_or(Colour("#F2A7B8"))); break;
        case Accessory::flower: flower(c); break;
        case Accessory::glasses: {
            // The wire has to stand out against the fur, so it is cream on a dark coat and INK on
            // a light one.
            const bool has_dark_fur = is_dark(COAT_COLOURS[look.base_colour].colour);
            glasses(c, has_dark_fur ? PALETTE.cream : INK, head);
            break;
        }
        case Accessory::party_hat: party_hat(c); break;
        case Accessory::crown: crown(c); break;
        case Accessory::none:
        // The bandana was already drawn above, in place of the collar.
        case Accessory::bandana: break;
    }
}

}  // namespace tuft
