/*
 * Draws a placed prop by moving the origin to its foot, scaling the canvas, and handing over to
 * the painter that a table holds for its kind. The painters therefore work in units of their own,
 * with the floor at y = 0 and heights negative. The shared shapes, such as vessels, cartons, rods
 * and mugs, use the same units and are built from back to front. The canvas state is restored
 * after each prop, so a painter may move, turn or mirror the canvas without undoing it.
 */
#include "house/art/props.h"

#include "house/art/internal/props.h"

namespace tuft::house {
namespace props {

// One painter for each value of Prop, in the same order.
static constexpr PropPainter PAINTERS[] = {
    bookcase,   shoe_rack,  storage_boxes,  toy_box,    beanbag,    filing_boxes, veg_crate,      toolbox, pot_trio,
    plant_tall, floor_lamp, coat_stand,     mop_bucket, guitar,
    side_table, towel_rail, umbrella_stand, wellies,    book_stack, plant_small,  laundry_basket, bin,
    stool,      hamper,     bin_paper,      bottles,    watering_can, paint_tins};
// This catches a missing or surplus painter, but not two that are swapped, because the value of
// the enum alone is the index.
static_assert(std::size(PAINTERS) == size_t(Prop::count), "every Prop needs a painter in PAINTERS");

void vessel(Ctx& c, const Vessel& vessel) {
    const auto& [top_width, foot_width, height, colour, pattern, contents] = vessel;
    constexpr double FLATNESS = 0.2;  // vertical radius of the ovals, relative to their width
    const Oval mouth{{0, -height}, top_width / 2, FLATNESS * top_width};
    // The centre is raised by the vertical radius, so the front edge of the foot touches y = 0: a
    // width of 10 gives a centre at −2 and a radius of 2.
    const Oval foot{{0, -FLATNESS * foot_width}, foot_width / 2, FLATNESS * foot_width};
    soft_shadow(c, 1.5, -1, 0.5 * foot_width + 5, 4, 0.22);
    cel_oval(c, mouth.at, mouth.rx, mouth.ry, mix(colour, INK, 0.35), 1.2);
    // The contents come after the dark mouth and before the side, which then covers what hangs
    // below the front of the rim.
    if (contents) contents(c);
    cel(c, [&](Ctx& c) { cylinder_side_path(c, mouth, foot); }, colour, -height, 0, 1.3, pattern);

    // light along the front of the rim
    const auto kept = c.scoped_save();
    c.strokeStyle = mix(colour, PALETTE.cream, 0.55);
    c.lineWidth = 1.5;
    c.beginPath();
    c.ellipse(0, -height + 0.6, mouth.rx - 0.8, mouth.ry - 0.3, 0, 0.12 * PI, 0.88 * PI);
    c.stroke();
}

void carton(Ctx& c, const Rect& front, double top_depth, Colour colour, DrawFunctionRef pattern) {
    const Rect top{front.x, front.y - top_depth, front.w, top_depth + 4};  // 4 units are hidden by the front
    cel_box(c, top, 2.5, mix(colour, PALETTE.cream, 0.35), 1.3);
    cel_box(c, front, 2, colour, 1.3, pattern);
}

void outlined_box(Ctx& c, const Rect& box, double r, Colour colour, double line) {
    fill_box(c, outline_colour(colour), box.expanded(line / 2), r + line / 2);
    fill_box(c, colour, box.expanded(-line / 2), std::max(0.0, r - line / 2));
}

void outlined_disc(Ctx& c, Vec2 at, double r, Colour colour, double line) {
    fill_disc(c, outline_colour(colour), at, r + line / 2);
    fill_disc(c, colour, at, r - line / 2);
}

void rod(Ctx& c, Vec2 from, Vec2 to, double width, Colour colour) {
    c.beginPath();
    polyline_path(c, {from, to});
    stroke_outlined(c, colour, width, 0.9);
    // The highlight moves left whatever the direction of the rod. It lies beside the middle of an
    // upright rod, but on the middle line of a level one.
    const Vec2 to_highlight{0.25 * width, 0};
    line(c, "rgba(255,255,255,.45)", 0.35 * width, {from - to_highlight, to - to_highlight});
}

void mug(Ctx& c, Vec2 foot, Colour colour, double size) {
    const double w = 7 * size, h = 7 * size;
    // the handle
    c.beginPath();
    c.arc(foot.x + w / 2, foot.y - 0.52 * h, 0.27 * h, -0.5 * PI, 0.5 * PI);
    stroke_outlined(c, colour, 1.1 * size, 0.8);
    cel_box(c, {foot.x - w / 2, foot.y - h, w, h}, 2 * size, colour, 1.1);
    const Vec2 cocoa{foot.x, foot.y - h + 1.3 * size};
    fill_oval(c, "#A8714C", cocoa, 0.36 * w, 0.9 * size);
}

}  // namespace props

// Returns the scale of a prop. Props at the north wall are smaller than those at the side walls, because they have less
// room.
static double scale_of(const PlacedProp& prop) {
    if (prop.wall == Side::N || prop.is_in_top_row) return 1;
    return is_tall(prop.kind) ? 1.1 : 1.3;
}

static int wall_side_of(const PlacedProp& prop) {
    if (prop.wall == Side::W) return -1;
    return prop.wall == Side::E ? 1 : 0;
}

void paint_prop(Ctx& c, const PlacedProp& prop) {
    const auto kept = c.scoped_save();
    c.translate(prop.foot.x, prop.foot.y);
    // Scaling after the move keeps the foot where it is; the prop grows from that point.
    c.scale(scale_of(prop));
    props::PAINTERS[size_t(prop.kind)](c, {.variant = prop.variant, .wall_side = wall_side_of(prop)});
}

}  // namespace tuft::house
