#include "house/art/props.h"

#include "house/art/internal/props.h"

namespace tuft::house {
namespace props {

// In the order of Prop.
static constexpr PropPainter PAINTERS[] = {
    bookcase, shoe_rack, storage_boxes, toy_box, beanbag, filing_boxes, veg_crate, toolbox, pot_trio,
    plant_tall, floor_lamp, coat_stand, mop_bucket, guitar,
    side_table, towel_rail, umbrella_stand, wellies, book_stack, plant_small, laundry_basket, bin,
    stool, hamper, bin_paper, bottles, watering_can, paint_tins};
static_assert(std::size(PAINTERS) == size_t(Prop::count), "each prop has its painter");

// ---- parts

void vessel(Ctx& c, const Vessel& v) {
    constexpr double FLAT = 0.2;
    const Oval mouth{{0, -v.h}, v.top / 2, FLAT * v.top}, floor{{0, -FLAT * v.foot}, v.foot / 2, FLAT * v.foot};
    soft_shadow(c, 1.5, -1, 0.5 * v.foot + 5, 4, 0.22);
    cel_oval(c, mouth.at, mouth.rx, mouth.ry, mix(v.colour, INK, 0.35), 1.2);
    if (v.inside) v.inside(c);
    cel(c, [&](Ctx& c) { cylinder_side_path(c, mouth, floor); }, v.colour, -v.h, 0, 1.3, v.front);
    const auto kept = c.scoped_save();
    c.strokeStyle = mix(v.colour, PALETTE.cream, 0.55);
    c.lineWidth = 1.5;
    c.beginPath();
    c.ellipse(0, -v.h + 0.6, mouth.rx - 0.8, mouth.ry - 0.3, 0, 0.12 * PI, 0.88 * PI);
    c.stroke();
}

void carton(Ctx& c, const Rect& front, double deep, Colour colour, DrawFunctionRef marks) {
    cel_box(c, {front.x, front.y - deep, front.w, deep + 4}, 2.5, mix(colour, PALETTE.cream, 0.35), 1.3);
    cel_box(c, front, 2, colour, 1.3, marks);
}

void chip(Ctx& c, const Rect& box, double r, Colour colour, double line) {
    fill_box(c, outline_colour(colour), box.expanded(line / 2), r + line / 2);
    fill_box(c, colour, box.expanded(-line / 2), std::max(0.0, r - line / 2));
}

void dot(Ctx& c, Vec2 at, double r, Colour colour, double line) {
    fill_disc(c, outline_colour(colour), at, r + line / 2);
    fill_disc(c, colour, at, r - line / 2);
}

void rod(Ctx& c, Vec2 from, Vec2 to, double width, Colour colour) {
    c.beginPath();
    polyline_path(c, {from, to});
    stroke_outlined(c, colour, width, 0.9);
    line(c, "rgba(255,255,255,.45)", 0.35 * width, {from - Vec2{0.25 * width, 0}, to - Vec2{0.25 * width, 0}});
}

void mug(Ctx& c, Vec2 foot, Colour colour, double size) {
    const double w = 7 * size, h = 7 * size;
    c.beginPath();
    c.arc(foot.x + w / 2, foot.y - 0.52 * h, 0.27 * h, -0.5 * PI, 0.5 * PI);
    stroke_outlined(c, colour, 1.1 * size, 0.8);
    cel_box(c, {foot.x - w / 2, foot.y - h, w, h}, 2 * size, colour, 1.1);
    fill_oval(c, "#A8714C", {foot.x, foot.y - h + 1.3 * size}, 0.36 * w, 0.9 * size);
}

}  // namespace props

void paint_prop(Ctx& c, const PlacedProp& prop) {
    // In front of the north wall there is less room than beside the others.
    const auto kept = c.scoped_save();
    c.translate(prop.foot.x, prop.foot.y);
    c.scale(prop.wall == Side::N || prop.is_in_top_row ? 1 : is_tall(prop.kind) ? 1.1 : 1.3);
    props::PAINTERS[size_t(prop.kind)](c, {prop.variant, prop.wall == Side::W ? -1 : prop.wall == Side::E ? 1 : 0});
}

}  // namespace tuft::house
