/*
 * Draws plants, furniture and framed pictures for a room on a canvas context. Nothing is kept
 * between calls, so a drawing depends on the arguments and the context's state. Shapes are painted
 * from back to front, and later ones hide the joints of earlier ones, so the order of the calls
 * matters. A motif is turned into a painter function, which the general framed_picture runs inside
 * its clip. The painters rely on this, because they draw past their rectangle and leave the fill
 * colour and opacity changed.
 */
#include "art/decor.h"

namespace tuft {

static constexpr Colour SHELF_WOOD = "#E2A57E", DARK_WOOD = "#C98A6A";

// ---- plants ----

static void long_leaves(Ctx& c, double scale) {
    // `x` and `length` are in units before `scale` is applied. `angle` is in radians, and a
    // negative one tilts the leaf to the left.
    struct Leaf {
        double x, angle, length;
    };
    static constexpr Leaf LEAVES[] = {{-5, -0.22, 22}, {4, 0.2, 26}, {-1.5, -0.06, 32}, {2, 0.1, 20}};
    for (const Leaf& leaf : LEAVES) {
        const double half_width = 2.6 * scale, bulge = 3.6 * scale, length = leaf.length * scale;
        const auto path = [&](Ctx& c) {
            c.moveTo(-half_width, 0);
            c.quadraticCurveTo(-bulge, -0.6 * length, 0, -length);
            c.quadraticCurveTo(bulge, -0.6 * length, half_width, 0);
            c.closePath();
        };
        // Saved once per leaf, so that the shift and rotation of one leaf don't add to those of
        // the next.
        const auto kept = c.scoped_save();
        // The leaves start 12 units above the pot's lower edge. The pot is drawn after them and
        // covers their cut-off lower ends.
        c.translate(leaf.x * scale, -12 * scale);
        c.rotate(leaf.angle);
        // The path runs from y = -length up at the tip to 0 at the root. The line width is
        // deliberately not multiplied by `scale`; see house_plant.
        cel(c, path, "#A9DBBF", -length, 0, 1.2);
    }
}

static void spread_leaves(Ctx& c, double scale) {
    for (int i = 0; i < 5; i++) {
        const bool is_long = i % 2;
        // The five angles are -0.9, -0.45, 0, 0.45 and 0.9, so the fan is symmetrical. The second
        // and fourth leaf are the long ones.
        const double angle = -0.9 + 0.45 * i, length = is_long ? 18 : 14;
        leaf(c, {0, -12 * scale}, angle, length * scale, 8 * scale, is_long ? PALETTE.mint : "#9BD3B4");
    }
}

void house_plant(Ctx& c, Vec2 base, const HousePlant& plant) {
    // If the context alone made a plant larger, the plant's lines would be too thick. So `scale` makes the shapes
    // larger, and the context only adds the rest of the plant's size.
    const double scale = std::pow(std::max(1.0, plant.size), 0.75);
    const auto kept = c.scoped_save();
    c.translate(base.x, base.y);
    // Size 2 gives a `scale` of about 1.68 and a context factor of about 1.19. Their product is 2,
    // so the pot is 32 units wide, but a line of 1.2 grows only to about 1.43. Below size 1,
    // `scale` stays 1 and the context shrinks shapes and lines alike.
    c.scale(plant.size / scale);
    if (plant.has_long_leaves) long_leaves(c, scale);
    else spread_leaves(c, scale);
    pot(c, {0, 0}, 16 * scale, 13 * scale, plant.pot);
}

void trailing_plant(Ctx& c, Vec2 from, double length, double bend) {
    constexpr int LEAVES = 6;
    // The control point moves three times as far sideways as the end, so the stem bulges and then
    // swings back. With a bend of π/2 it is 5.25 units to the right halfway down, but only 3 at
    // its tip.
    const Vec2 control = from + Vec2{9 * std::sin(bend), length / 2}, end = from + Vec2{3 * std::sin(bend), length};
    const auto kept = c.scoped_save();
    c.strokeStyle = "#7CBF9C";
    c.lineWidth = 1.6;
    c.beginPath();
    c.moveTo(from.x, from.y);
    c.quadraticCurveTo(control.x, control.y, end.x, end.y);
    c.stroke();
    for (int i = 0; i < LEAVES; i++) {
        // The values run from about 0.12 to 0.95, so no leaf sits right at the pot. Even leaves
        // get side -1 and odd ones 1.
        const double t = (i + 0.7) / LEAVES, side = i % 2 ? 1 : -1;  // t: position on the stem, 0 to 1
        // This is the formula of the quadratic curve stroked above, with the same three points, so
        // the leaves stay on the stem for every bend and length.
        const Vec2 on_stem = from * ((1 - t) * (1 - t)) + control * (2 * t * (1 - t)) + end * (t * t);
        leaf(c, on_stem, side * 1.9, 8, 4, "#A9DBBF");
    }
}

// ---- furniture ----

void standing_books(Ctx& c, Vec2 base, std::initializer_list<Colour> colours, const StandingBooks& books) {
    // Both patterns repeat after five books. 26 is the largest height, and `scale` divides by it,
    // so the second of every five books is exactly `books.height` high.
    static constexpr double HEIGHTS[] = {22, 26, 19, 24, 21}, WIDTHS[] = {7, 8, 6, 9, 7};
    constexpr double LEAN_ANGLE = 0.28;
    const double scale = books.height / 26, line_width = std::max(0.9, 1.2 * scale);
    double x = base.x;
    for (size_t i = 0; i < colours.size(); i++) {
        const Colour colour = colours.begin()[i];
        const double w = books.width * scale * WIDTHS[i % 5], h = scale * HEIGHTS[i % 5];
        // The first book can't lean, because there is no book before it to lean on.
        const bool leans = books.last_leans && i > 0 && i + 1 == colours.size();
        if (leans) {
            // The leaning book touches the upper corner of the previous one.
            const double previous_height = scale * HEIGHTS[(i - 1) % 5];
            const auto kept = c.scoped_save();
            // The foot is moved right by as much as the tilted edge comes back at the previous
            // book's height. After a book of 22 units that is 22 · tan 0.28 ≈ 6.3, less the gap of
            // 1 that lies between books at scale 1.
            c.translate(x - 1 + previous_height * std::tan(LEAN_ANGLE), base.y);
            c.rotate(-LEAN_ANGLE);
            cel_box(c, {0, -h, w, h}, 1.5 * scale, colour, line_width);
            // Only the last book leans, so nothing is left to draw. It gets no label, since the
            // label below is placed for an upright book.
            return;
        }
        const Rect label = {x + 1.2 * scale, base.y - h + 4 * scale, w - 2.4 * scale, 2.2 * scale};
        cel_box(c, {x, base.y - h, w, h}, 1.5 * scale, colour, line_width);
        fill_box(c, "rgba(255,250,240,.6)", label, 0);
        x += w + scale;
    }
}

void wall_shelf(Ctx& c, double x1, double x2, double y) {
    const Rect board = {x1, y, x2 - x1, 8};
    soft_shadow(c, (x1 + x2) / 2, y + 12, (x2 - x1) / 2, 4, 0.12);
    for (const double x : {x1 + 12, x2 - 12})  // the brackets
        cel_polygon(c, {{x - 3, y + 7}, {x + 3, y + 7}, {x, y + 19}}, DARK_WOOD, 1.2);
    // Drawn after the brackets, whose upper edges at y + 7 disappear behind the board, which
    // reaches down to y + 8.
    cel_box(c, board, 4, SHELF_WOOD, 1.5);
    fill_box(c, "rgba(255,246,236,.55)", {x1 + 5, y + 1.4, x2 - x1 - 10, 1.8}, 0.9);
}

void chest_of_drawers(Ctx& c, const Rect& box, int drawers, Colour wood) {
    const Colour front = mix(wood, PALETTE.cream, 0.35);
    // The 32 units are 16 above the first drawer and 16 below the last slot. For a height of 100
    // and 3 drawers, the spacing is 68 / 3 ≈ 22.7 and each drawer is about 18.7 high. The box must
    // be higher than 32 + 4 · drawers, or the drawers have no height left.
    const double centre_x = box.centre().x, drawer_spacing = (box.h - 32) / drawers;
    soft_shadow(c, centre_x + 3, box.bottom() + 1, 0.6 * box.w, 7, 0.2);
    for (const double leg_x : {box.x + 8, box.right() - 18})
        cel_box(c, {leg_x, box.bottom() - 17, 10, 17}, 3, DARK_WOOD, 1.4);
    // The body ends 15 units above the box's lower edge and the legs are 17 high, so it hides
    // their upper 2 units.
    cel_box(c, {box.x, box.y + 8, box.w, box.h - 23}, 9, wood, 1.8);
    for (int i = 0; i < drawers; i++) {
        const Rect drawer = {box.x + 8, box.y + 16 + drawer_spacing * i, box.w - 16, drawer_spacing - 4};
        cel_box(c, drawer, 7, front, 1.4);
        for (const double side : {-1.0, 1.0})  // the knobs
            cel_disc(c, {centre_x + 0.22 * box.w * side, drawer.centre().y}, 3.8, PALETTE.butter, 1.3);
    }
    cel_box(c, {box.x - 7, box.y, box.w + 14, 12}, 6, front, 1.7);  // the top
}

// ---- pictures ----

static void fill_rect(Ctx& c, Colour colour, const Rect& r) {
    c.fillStyle = colour;
    c.fillRect(r.x, r.y, r.w, r.h);
}

static void paint_hills(Ctx& c, const Rect& r) {
    fill_rect(c, "#DDF0F7", r);
    c.fillStyle = PALETTE.butter;
    fill_disc(c, {r.x + 0.7 * r.w, r.y + 0.3 * r.h}, 0.13 * r.w);
    c.fillStyle = "#A9DBBF";
    // The hills are ovals centred on or just below the lower edge. The clip in framed_picture cuts
    // off their lower halves.
    fill_oval(c, {r.x + 0.25 * r.w, r.bottom()}, 0.5 * r.w, 0.5 * r.h);
    c.fillStyle = PALETTE.mint_deep;
    fill_oval(c, {r.x + 0.8 * r.w, r.bottom() + 2}, 0.5 * r.w, 0.38 * r.h);
}

// Paints the head of a Fip as a dark silhouette.
static void paint_fip(Ctx& c, const Rect& r) {
    fill_rect(c, "#F9D5D3", r);
    const Vec2 at = {r.centre().x, r.y + 0.6 * r.h};
    const double k = 0.3 * std::min(r.w, r.h);  // half the width of the head
    c.fillStyle = "#7A4A7E";
    // This isn't undone here. The save around the painter in framed_picture restores the opacity.
    c.globalAlpha *= 0.75;
    c.beginPath();
    c.moveTo(at.x - 0.95 * k, at.y - 0.2 * k);
    c.lineTo(at.x - 0.85 * k, at.y - 1.35 * k);
    c.lineTo(at.x - 0.25 * k, at.y - 0.8 * k);
    c.lineTo(at.x + 0.25 * k, at.y - 0.8 * k);
    c.lineTo(at.x + 0.85 * k, at.y - 1.35 * k);
    c.lineTo(at.x + 0.95 * k, at.y - 0.2 * k);
    // A single curve draws both cheeks and the chin, from the right side back to the starting
    // point on the left.
    c.bezierCurveTo(at.x + 1.2 * k, at.y + 1.1 * k, at.x - 1.2 * k, at.y + 1.1 * k, at.x - 0.95 * k, at.y - 0.2 * k);
    c.fill();
}

static void paint_fish(Ctx& c, const Rect& r) {
    fill_rect(c, PALETTE.lilac, r);
    // The body is moved left to make room for the tail. In a picture 40 units wide, the fish
    // reaches from 13.2 units left of the centre to 14.9 right of it.
    const Vec2 at = r.centre() - Vec2{0.06 * r.w, 0};
    const double k = 0.27 * r.w;  // half the length of the body
    // the tail
    c.fillStyle = "#F2A65A";
    c.beginPath();
    // The tail begins inside the body, which is painted over it in the same colour, so no gap
    // shows.
    c.moveTo(at.x + 0.7 * k, at.y);
    c.lineTo(at.x + 1.6 * k, at.y - 0.6 * k);
    c.lineTo(at.x + 1.6 * k, at.y + 0.6 * k);
    c.closePath();
    c.fill();
    fill_oval(c, at, k, 0.62 * k);
    c.fillStyle = "rgba(255,250,240,.5)";
    fill_oval(c, at + Vec2{0.1 * k, 0.25 * k}, 0.5 * k, 0.18 * k);
    c.fillStyle = INK;
    fill_disc(c, at - Vec2{0.5 * k, 0.1 * k}, 0.1 * k);
    // bubbles
    ring(c, "rgba(255,255,255,.8)", 0.08 * k, at - Vec2{k, 0.72 * k}, 0.16 * k);
    ring(c, "rgba(255,255,255,.8)", 0.08 * k, at - Vec2{1.3 * k, 1.04 * k}, 0.11 * k);
}

static void paint_heart(Ctx& c, const Rect& r) {
    fill_rect(c, PALETTE.mint, r);
    c.fillStyle = "#F2A7B8";
    heart(c, r.centre().x, r.y + 0.2 * r.h, 0.27 * r.w);
}

void framed_picture(Ctx& c, const Rect& frame, PictureMotif motif, const PictureFrame& look) {
    // There is no default case, so a compiler can warn when a new motif has no painter here.
    switch (motif) {
        case PictureMotif::hills: return framed_picture(c, frame, paint_hills, look);
        case PictureMotif::fip: return framed_picture(c, frame, paint_fip, look);
        case PictureMotif::fish: return framed_picture(c, frame, paint_fish, look);
        case PictureMotif::heart: return framed_picture(c, frame, paint_heart, look);
    }
}

void framed_picture(Ctx& c, const Rect& frame, FunctionRef<void(Ctx&, const Rect&)> paint, const PictureFrame& look) {
    const Vec2 shadow = {frame.centre().x + 0.4 * look.width, frame.bottom() + 0.4 * look.width};
    soft_shadow(c, shadow.x, shadow.y, 0.52 * frame.w, 0.8 * look.width, 0.14);
    cel_box(c, frame, look.width, look.wood, 1.6);

    // A frame of 60 by 50 with wood 5 wide leaves 50 by 40 for the picture. The frame must be
    // wider and higher than twice the wood.
    const Rect inside = frame.expanded(-look.width);
    const auto kept = c.scoped_save();
    {
        // The inner scope ends the clip before the edge is stroked. Otherwise the outer half of
        // that line would be cut off.
        const auto clipped = c.scoped_save();
        rounded_rect_path(c, inside.x, inside.y, inside.w, inside.h, 2);
        c.clip();
        paint(c, inside);
    }
    c.strokeStyle = outline_colour("#E8CDB8", 0.35);
    c.lineWidth = 1;
    rounded_rect_path(c, inside.x, inside.y, inside.w, inside.h, 2);
    c.stroke();
}

}  // namespace tuft
