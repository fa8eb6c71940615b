/*
 * Paints small round pictures by looking up a name in a table and running the painter stored
 * there. paint_icon() moves and scales the context, fills the disc and then calls the painter,
 * which works in fixed coordinates and needs to know nothing of the icon's place or size. Where
 * shapes overlap, the later one covers the earlier, so the order of calls inside a painter
 * matters. The context's state is restored when paint_icon() returns, so painters may leave their
 * colours and line widths behind.
 */
#include "house/art/icons.h"

#include "art/shading.h"
#include "art/sky.h"

namespace tuft::house {
namespace {

// All icons are painted around (0, 0), on a disc with a radius of about 11.

constexpr double LINE = 1.2;  // width of the outlines
constexpr Colour SUN = "#FFD05E", RAY = "#E9935A", PAPER = "#FFF6EC", LILAC = "#CDB3E3", STEAM = "#9A93A8";

void ink_line(Ctx& c, std::initializer_list<Vec2> points, double width = 1.5, Colour colour = INK) {
    line(c, colour, width, points);
}

struct Rays {
    double inner_radius, outer_radius;
    double first_angle, last_angle;  // radians, clockwise from the right
    int count;                       // at least 2
};
void sun_rays(Ctx& c, Vec2 middle, const Rays& rays) {
    for (int i = 0; i < rays.count; i++) {
        // The first and the last ray lie exactly on the two end angles, so there is one gap fewer
        // than rays. With three rays from 225° to 315°, they point to 225°, 270° and 315°. A
        // single ray would divide zero by zero.
        const double angle = lerp(rays.first_angle, rays.last_angle, i / (rays.count - 1.0));
        const Vec2 direction{std::cos(angle), std::sin(angle)};
        ink_line(c, {middle + direction * rays.inner_radius, middle + direction * rays.outer_radius}, 1.7, RAY);
    }
}

// Paints the upper half of the sun above the horizon.
void half_sun(Ctx& c, Colour colour) {
    const auto half_disc = [](Ctx& c) {
        // y grows downwards, so the arc from PI to TAU runs over the top. Closing the path adds
        // the flat base at y = 3.
        c.arc(0, 3, 5, PI, TAU);
        c.closePath();
    };
    cel(c, half_disc, colour, -2, 3, LINE);
    // The horizon is painted last, so it covers the base of the sun and sticks out by 3 on both
    // sides.
    ink_line(c, {{-8, 3}, {8, 3}});
}

// ---- Icons that show what a closed game waits for, and what the human is doing at home

void moon(Ctx& c) {
    cel(c, [](Ctx& c) { crescent_path(c, {-0.5, 0}, 6.6); }, "#F7E6A0", -6.5, 6.5, LINE);
    c.fillStyle = "#F7E6A0";
    star(c, 5.2, -3.2, 2.3);
}
void sunrise(Ctx& c) {
    half_sun(c, SUN);
    // The rays share the centre of the half disc, (0, 3). They start at 7 and the disc ends at 5,
    // which leaves a gap.
    const Rays above_horizon{
        .inner_radius = 7, .outer_radius = 9.3, .first_angle = PI * 1.25, .last_angle = PI * 1.75, .count = 3};
    sun_rays(c, {0, 3}, above_horizon);
}
void sun(Ctx& c) {
    // The last ray stops an eighth before the full turn, because a ray at TAU would lie on top of
    // the first one. The eight rays are thus 45° apart.
    const Rays all_around{
        .inner_radius = 6, .outer_radius = 8.6, .first_angle = 0, .last_angle = TAU * 7 / 8, .count = 8};
    sun_rays(c, {0, 0}, all_around);
    cel_disc(c, {0, 0}, 4.4, SUN, LINE);
}
void dusk(Ctx& c) {
    half_sun(c, "#FFA25E");
    ink_line(c, {{-5, 6}, {5, 6}}, 1.4, "#FFE1C4");
    ink_line(c, {{-3, -5.5}, {0, -7}, {3, -5.5}}, 1.3, "#FFE1C4");
}
void armchair(Ctx& c) {
    cel_box(c, {-5, -6, 10, 10}, 3.5, LILAC, LINE);
    cel_box(c, {-4, 0, 8, 4}, 1.5, "#E3D3EE", LINE);
    // The arms come last and cover the ends of the seat: the left one spans −7.2 to −3.8, and the
    // seat starts at −4.
    for (const double x : {-7.2, 3.8}) cel_box(c, {x, -1.5, 3.4, 7}, 1.6, LILAC, LINE);
}
void rain(Ctx& c) {
    const auto cloud_path = [](Ctx& c) {
        c.moveTo(-5, 1.5);
        c.arc(-4.5, -1.3, 2.9, PI * 0.5, PI * 1.4);
        c.arc(0, -3.2, 4, PI * 1.15, PI * 1.85);
        // The end angle is smaller than the start angle, so the arc continues clockwise past a
        // full turn and bulges to the right.
        c.arc(4.4, -1.2, 2.8, PI * 1.5, PI * 0.5);
        c.closePath();
    };
    cel(c, cloud_path, PAPER, -7, 2, LINE);
    for (const double x : {-3.5, 0.5, 4.5}) ink_line(c, {{x, 4}, {x - 1.1, 7}}, 1.7, "#5FB3D9");
}
void home(Ctx& c) {  // a house
    cel_box(c, {-5, -2, 10, 8}, 1, PAPER, LINE);
    cel_polygon(c, {{-7.5, -1.5}, {0, -7.5}, {7.5, -1.5}}, "#F2A6A2", LINE);
    cel_box(c, {-1.7, 1, 3.4, 5}, 1, LILAC, 1);
}
void kitchen(Ctx& c) {  // a steaming pan
    // The handle is painted before the pan, whose side at x = 6 covers the handle's rounded inner
    // end.
    ink_line(c, {{6, 0}, {9, -1}}, 1.9);
    cel_box(c, {-6, -1.5, 12, 7.5}, 2.5, "#C3C6D2", LINE);
    cel_box(c, {-6.8, -2.8, 13.6, 2.6}, 1.2, "#DADCE6", LINE);
    for (const double x : {-2.0, 2.0}) {
        ink_line(c, {{x, -4.4}, {x + 1.4, -5.8}, {x - 0.4, -7}, {x + 0.6, -8.2}}, 1.1, STEAM);
    }
}
void hoover(Ctx& c) {
    ink_line(c, {{5, -8}, {-1, 2}}, 1.7);
    cel_oval(c, {0.2, 0}, 2.9, 4.6, "#E58A8C", LINE, 0.55);
    cel_box(c, {-7.5, 3.2, 9, 3.6}, 1.6, "#E58A8C", LINE);
}
void study(Ctx& c) {  // a laptop
    cel_box(c, {-5.6, -5.6, 11.2, 8}, 1.6, "#7CC2E8", LINE);
    cel_polygon(c, {{-6, 2.6}, {6, 2.6}, {8, 5.6}, {-8, 5.6}}, "#C3C6D2", LINE);
}
void walk(Ctx& c) {  // somebody walking
    const Colour plum = PALETTE.plum;
    fill_disc(c, plum, {0.6, -6}, 2.2);
    ink_line(c, {{0.4, -2.6}, {-0.4, 1.8}}, 3, plum);
    ink_line(c, {{-0.4, 1.8}, {2.4, 4}, {2.4, 7.4}}, 2, plum);
    ink_line(c, {{-0.6, 1.8}, {-1.6, 4.8}, {-4.2, 7.2}}, 2, plum);
    ink_line(c, {{0.8, -2.8}, {2.2, 0}, {4.4, 0.4}}, 1.6, plum);
    ink_line(c, {{0, -2.8}, {-3, -1.6}, {-3.4, 1}}, 1.6, plum);
}

// ---- Icons for the places where the human has gone

void out_work(Ctx& c) {  // a briefcase
    cel_box(c, {-2.6, -5.6, 5.2, 4}, 1.4, "#8A5B40", LINE);
    cel_box(c, {-7, -3.4, 14, 9}, 2, "#B97E58", LINE);
    ink_line(c, {{-7, 0.6}, {7, 0.6}}, 1.1);
    cel_box(c, {-1.3, -0.6, 2.6, 2.6}, 0.8, SUN, 0.9);
}
void out_shopping(Ctx& c) {  // a shopping bag
    // The ends of the handle reach down to y = −3, just below the bag's upper edge at −3.4, so the
    // bag has to be painted afterwards to hide them.
    ink_line(c, {{-2.8, -3}, {-2.6, -8}, {2.6, -8}, {2.8, -3}}, 1.4);
    cel_polygon(c, {{-5.2, -3.4}, {5.2, -3.4}, {6.2, 6.4}, {-6.2, 6.4}}, PALETTE.mint, LINE);
    fill_disc(c, PALETTE.rose_deep, {0, 1.6}, 1.8);
}
void out_walk(Ctx& c) {  // a tree
    // The trunk starts at y = 1 and the crown reaches down to 3.4, so the crown hides the top of
    // the trunk.
    cel_box(c, {-1.3, 1, 2.6, 6.4}, 1, "#B97E58", LINE);
    cel_disc(c, {0, -2}, 5.4, PALETTE.mint, LINE);
}
void out_cafe(Ctx& c) {  // a steaming cup
    c.strokeStyle = INK;
    c.lineWidth = 1.5;
    c.beginPath();
    // Only the right side of the circle is stroked. The cup follows and covers the rounded tips.
    c.arc(5, 1.4, 2.4, -1.4, 1.4);
    c.stroke();
    cel_box(c, {-5.6, -2, 10.4, 8}, 3, "#F4B3B0", LINE);
    for (const double x : {-2.4, 1.4}) {
        ink_line(c, {{x, -3.8}, {x + 1.4, -5}, {x - 0.4, -6.4}, {x + 0.6, -7.6}}, 1.1, STEAM);
    }
}
void out_friends(Ctx& c) {  // a heart
    c.fillStyle = "#E58A8C";
    heart(c, 0, -3.6, 6.6);
    c.strokeStyle = outline_colour("#E58A8C");
    c.lineWidth = LINE;
    // No new path is begun after heart(), so this strokes the path that heart() has left in the
    // context.
    c.stroke();
}

struct Icon {
    std::string_view name;
    Colour disc;
    void (*paint)(Ctx& c);
};
// The sun must stay first, because paint_icon() falls back to the first entry. The order of the
// others doesn't matter, but their names must be unique, as the search stops at the first match.
constexpr Icon ICONS[] = {
    {"sun", "#CFE9F7", sun},
    {"moon", "#2A2F5E", moon},
    {"sunrise", "#FCE3C4", sunrise},
    {"dusk", "#E0789A", dusk},
    {"armchair", "#EBDDEE", armchair},
    {"rain", "#D6ECF0", rain},
    {"home", "#F8DCCB", home},
    {"kitchen", "#FFF1D6", kitchen},
    {"hoover", "#EBDDEE", hoover},
    {"study", "#F3E1C7", study},
    {"walk", "#EBDDEE", walk},
    {"out_work", PAPER, out_work},
    {"out_shopping", PAPER, out_shopping},
    {"out_walk", PAPER, out_walk},
    {"out_cafe", PAPER, out_cafe},
    {"out_friends", PAPER, out_friends}};

}  // namespace

void paint_icon(Ctx& c, std::string_view name, Vec2 middle, double size) {
    const auto found = std::ranges::find(ICONS, name, &Icon::name);
    const Icon& icon = found == std::end(ICONS) ? ICONS[0] : *found;
    const auto kept = c.scoped_save();
    c.translate(middle.x, middle.y);
    c.scale(size / 24);  // the disc and its outline are almost 24 wide
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    // The larger disc shows as a ring 0.8 wide around the smaller one. At size 48 the scale is 2,
    // so the ring's outer edge is 46.4 wide.
    fill_disc(c, outline_colour(icon.disc), {0, 0}, 11.6);
    fill_disc(c, icon.disc, {0, 0}, 10.8);
    icon.paint(c);
}

}  // namespace tuft::house
