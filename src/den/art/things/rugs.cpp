#include "den/art/things/rugs.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// Returns the rectangle that a rug covers: its box without a margin. The front margin is 2 units wider, because the
// rug's thickness is drawn there.
static Rect rug_rect(const Box& box, double margin = 5) {
    return {-box.w / 2 + margin, -box.d + margin, box.w - 2 * margin, box.d - 2 * margin - 2};
}

// Returns whether the longer side of a rug runs from the back of the room to the front.
static bool is_upright(const Rect& rug) { return rug.w < rug.h; }

// Returns a function that adds a rounded rectangle to the path.
static DrawFunction rounded_rect(const Rect& r, double radius) {
    return [=](Ctx& c) { c.roundRect(r.x, r.y, r.w, r.h, radius); };
}

// Draws a rug: first its thickness, as a darker copy 3 units lower, then its upper side with the pattern. `outline`
// adds the rug's shape to the path, and `bounds` encloses that shape.
static void draw_rug(Ctx& c, DrawFunctionRef outline, Colour fill, const Rect& bounds, DrawFunctionRef pattern) {
    {
        const auto kept = c.scoped_save();
        c.translate(0, 3);
        c.beginPath();
        outline(c);
        c.fillStyle = mix(fill, INK, 0.28);
        c.fill();
        c.lineWidth = 1.5;
        c.strokeStyle = outline_colour(fill);
        c.stroke();
    }
    cel(c, outline, fill, bounds.y, bounds.bottom(), 1.5, pattern);
}

// ---- little rug: oval, with a lace edge; in plain rooms a rectangle with hearts

// Draws the fringe at both ends of the rug, or only at the front end if the rug is upright.
static void hearts_rug_fringe(Ctx& c, const Rect& rug) {
    const Colour thread = mix(ROSE, INK, 0.35);
    const bool upright = is_upright(rug);
    const double end_length = upright ? rug.w : rug.h;
    for (double along = 8; along < end_length - 6; along += 6) {
        if (upright) {
            const double x = rug.x + along;
            line(c, thread, 2, {{x, rug.bottom()}, {x + 1, rug.bottom() + 5}});
        } else {
            const double y = rug.y + along;
            for (const double side : {-1.0, 1.0})
                line(c, thread, 2, {{side * rug.w / 2, y}, {side * (rug.w / 2 + 5), y + 1}});
        }
    }
}

static void hearts_rug(Ctx& c, const Box& box) {
    const Rect rug = rug_rect(box);
    hearts_rug_fringe(c, rug);
    draw_rug(c, rounded_rect(rug, 14), ROSE, rug, [&](Ctx& c) {
        stitches(c, rounded_rect(rug.expanded(-6), 9), CREAM, 2, 5);
        const int columns = std::max(1, int(std::lround(rug.w / 48))), rows = std::max(1, int(std::lround(rug.h / 40)));
        c.fillStyle = GOLD;
        for (int row = 0; row < rows; row++)
            for (int column = 0; column < columns; column++)
                heart(c, rug.x + rug.w * (column + 0.5) / columns, rug.y + rug.h * (row + 0.5) / rows - 5, 5);
    });
}

// Adds an oval with a border of arcs to the path. The arcs are equally long, whatever the oval's size and shape.
static void add_lace_oval(Ctx& c, const Oval& oval) {
    constexpr double ARC_LENGTH = 12.5, BULGE = 6, ANGLE_STEP = 0.01;
    // Returns the point on the oval's edge at an angle, moved outward by `outward` units.
    const auto edge_point = [&](double angle, double outward) {
        const Vec2 direction{std::cos(angle), std::sin(angle)};
        const Vec2 normal{direction.x / oval.rx, direction.y / oval.ry};
        const Vec2 on_edge = oval.at + Vec2{oval.rx * direction.x, oval.ry * direction.y};
        return on_edge + normal * (outward / normal.length());
    };

    // An ellipse's length has no simple formula, so it is added up in small steps: lengths[i] is the length of the edge
    // from angle 0 to i * ANGLE_STEP.
    std::vector<double> lengths{0};
    for (double angle = ANGLE_STEP; angle < TAU + ANGLE_STEP / 2; angle += ANGLE_STEP) {
        const Vec2 step = edge_point(angle, 0) - edge_point(angle - ANGLE_STEP, 0);
        lengths.push_back(lengths.back() + step.length());
    }
    // Returns the angle at which a given share of the edge's length is reached.
    const auto angle_at = [&](double share) {
        const auto found = std::ranges::lower_bound(lengths, share * lengths.back());
        return ANGLE_STEP * double(found - lengths.begin());
    };

    const int arcs = std::max(8, int(std::lround(lengths.back() / ARC_LENGTH)));
    const Vec2 start = edge_point(0, -1);
    c.moveTo(start.x, start.y);
    for (int i = 1; i <= arcs; i++) {
        const Vec2 bulge = edge_point(angle_at((i - 0.5) / arcs), BULGE);
        const Vec2 end = i == arcs ? start : edge_point(angle_at(double(i) / arcs), -1);
        c.quadraticCurveTo(bulge.x, bulge.y, end.x, end.y);
    }
    c.closePath();
}

void rug_small(Ctx& c, const Box& box, const DrawState& state) {
    if (state.context.options.plain) return hearts_rug(c, box);
    const Rect rug = rug_rect(box);
    const Vec2 middle = rug.centre();
    // Returns an oval `inset` units inside the rug's edge.
    const auto inner_oval = [&](double inset) {
        return oval_path({middle, rug.w / 2 - inset, rug.h / 2 - 0.8 * inset});
    };
    draw_rug(c, [&](Ctx& c) { add_lace_oval(c, {middle, rug.w / 2, rug.h / 2}); }, LILAC, rug, [&](Ctx& c) {
        fill_oval(c, mix(LILAC, CREAM, 0.6), middle, rug.w / 2 - 15, rug.h / 2 - 12);
        stitches(c, inner_oval(8), "#FFFFFF", 2.2, 6);
        stitches(c, inner_oval(19), VIOLET, 1.4, 3);
        paw_print(c, middle + Vec2{0, 2}, 0.21 * std::min(rug.w, rug.h), mix(LILAC, VIOLET, 0.55));
    });
}

// ---- big rug: rings around a star

void rug_big(Ctx& c, const Box& box, const DrawState&) {
    constexpr Colour WOOL = "#FFE9C6", HONEY = "#F7CF92";
    const Rect rug = rug_rect(box, 7);
    const Vec2 middle = rug.centre();
    const double rx = rug.w / 2, ry = rug.h / 2;
    const auto fill_ring = [&](Ctx& c, double size, Colour colour) {
        fill_oval(c, colour, middle, size * rx, size * ry);
    };
    draw_rug(c, [&](Ctx& c) { scalloped_path(c, {middle, rx, ry}, 26, 0.055); }, WOOL, rug, [&](Ctx& c) {
        fill_ring(c, 0.87, HONEY);
        fill_ring(c, 0.78, WOOL);
        fill_ring(c, 0.6, ROSE);
        fill_ring(c, 0.52, WOOL);
        fill_ring(c, 0.36, HONEY);
        for (int i = 0; i < 16; i++) {  // tufts on the outer ring of wool
            const double angle = (i + 0.5) * TAU / 16;
            const Vec2 tuft = middle + Vec2{0.69 * rx * std::cos(angle), 0.69 * ry * std::sin(angle)};
            fill_oval(c, mix(HONEY, CREAM, 0.3), tuft, 4, 2.6, angle);
        }
        c.fillStyle = CREAM;
        star(c, 0, middle.y + 1, 0.22 * std::min(rx, ry) + 4);
    });
}

// ---- kneading blanket

// Adds a rectangle with bumps along its sides to the path. The bumps are about 10 units wide on a blanket of any size.
static void add_bumpy_rect(Ctx& c, const Rect& r) {
    constexpr double BULGE = 4;
    const int columns = std::max(3, int(std::lround(r.w / 10))), rows = std::max(2, int(std::lround(r.h / 10)));
    const double w = r.w / columns, h = r.h / rows;
    const double top = r.y - BULGE, right = r.right() + BULGE, bottom = r.bottom() + BULGE, left = r.x - BULGE;
    c.moveTo(r.x, r.y);
    for (int i = 0; i < columns; i++) c.quadraticCurveTo(r.x + w * (i + 0.5), top, r.x + w * (i + 1), r.y);
    for (int i = 0; i < rows; i++) c.quadraticCurveTo(right, r.y + h * (i + 0.5), r.right(), r.y + h * (i + 1));
    for (int i = columns; i > 0; i--) c.quadraticCurveTo(r.x + w * (i - 0.5), bottom, r.x + w * (i - 1), r.bottom());
    for (int i = rows; i > 0; i--) c.quadraticCurveTo(left, r.y + h * (i - 0.5), r.x, r.y + h * (i - 1));
    c.closePath();
}

void knead_blanket(Ctx& c, const Box& box, const DrawState& state) {
    const Rect rug = rug_rect(box, 4);
    const Vec2 middle = rug.centre();
    draw_rug(c, [&](Ctx& c) { add_bumpy_rect(c, rug); }, SKY, rug, [&](Ctx& c) {
        const int stars = std::max(6, int(std::lround((rug.w + rug.h) / 8)));
        c.fillStyle = CREAM;
        constexpr double GOLDEN_ANGLE = 2.39996;
        for (int i = 0; i < stars; i++) {  // arranged in a spiral, which spreads them evenly on a blanket of any size
            const double angle = GOLDEN_ANGLE * i, distance = std::sqrt((i + 0.5) / stars);
            const double x = middle.x + std::cos(angle) * distance * 0.43 * rug.w;
            const double y = middle.y + std::sin(angle) * distance * 0.4 * rug.h;
            star(c, x, y, 2.6 + i % 3);
        }

        // the hollow that the Fip has kneaded, with two paw prints
        const double hollow_rx = 0.22 * std::min(rug.w, 2 * rug.h) + 1, alpha = 0.22 + 0.16 * dent_depth_of(state);
        const Colour hollow = Colour("#5A8CB4").with_alpha(float(alpha));
        fill_oval(c, hollow, {middle.x, middle.y + 0.5}, hollow_rx, 0.58 * hollow_rx);
        paw_print(c, {middle.x - 6.5, middle.y + 1.5}, 4.4, white(0.8), -0.2);
        paw_print(c, {middle.x + 6.5, middle.y - 0.5}, 4.4, white(0.8), 0.2);
    });
}

// ---- racing-stripe rug: two yellow stripes between two chequered lines

void stripe_rug(Ctx& c, const Box& box, const DrawState&) {
    const Rect rug = rug_rect(box);
    const bool upright = is_upright(rug);
    const double half_length = std::max(rug.w, rug.h) / 2, half_width = std::min(rug.w, rug.h) / 2;

    // All coordinates below are relative to the rug's middle, and for a rug that isn't upright. For an upright rug,
    // these two functions rotate a point or a rectangle by 90 degrees.
    const auto turned_point = [&](Vec2 p) { return upright ? Vec2{-p.y, p.x} : p; };
    const auto turned_rect = [&](const Rect& r) { return upright ? Rect{-r.y - r.h, r.x, r.h, r.w} : r; };

    const auto kept = c.scoped_save();
    c.translate(rug.centre().x, rug.centre().y);
    const auto draw_fringe = [&](Colour colour, double line_width) {
        for (double y = -half_width + 3; y < half_width - 1; y += 4)
            for (const double side : {-1.0, 1.0}) {
                const Vec2 root{side * (half_length - 1), y}, tip{side * (half_length + 5), y + 0.8};
                line(c, colour, line_width, {turned_point(root), turned_point(tip)});
            }
    };
    draw_fringe(outline_colour(CREAM), 3.4);
    draw_fringe(CREAM, 1.6);

    const Rect whole = turned_rect({-half_length, -half_width, 2 * half_length, 2 * half_width});
    draw_rug(c, rounded_rect(whole, 6), ROSE, whole, [&](Ctx& c) {
        const auto band = [&](Colour colour, const Rect& r) {
            const Rect turned = turned_rect(r);
            c.fillStyle = colour;
            c.fillRect(turned.x, turned.y, turned.w, turned.h);
        };
        band(BUTTER, {-half_length, -0.42 * half_width, 2 * half_length, 0.3 * half_width});
        band(BUTTER, {-half_length, 0.12 * half_width, 2 * half_length, 0.3 * half_width});
        for (const double side : {-1.0, 1.0}) {  // the start and the finish line
            const double x = side * (half_length - 9);
            band(CREAM, {x - 4, -half_width, 8, 2 * half_width});
            for (int i = 0; i < 10; i++) {
                const double square_x = i % 2 ? x : x - 4;
                band(PLUM, {square_x, -half_width + i * half_width / 5, 4, half_width / 5});
            }
        }
    });
}

// ---- knitted blanket: a striped square on a ribbed border, with a tassel at each corner

void knitted_blanket(Ctx& c, const Box& box, const DrawState&) {
    const Rect rug = rug_rect(box, 7), middle = rug.expanded(-4);
    const auto ribs = [&](Ctx& c) {
        for (double x = rug.x; x < rug.right(); x += 3)
            line(c, mix(MINT, INK, 0.16), 1, {{x, rug.y - 3}, {x, rug.bottom() + 3}});
    };
    const auto stripes = [&](Ctx& c) {
        for (int i = 0; i < 3; i++) {
            const double y = middle.y + (0.15 + 0.28 * i) * middle.h;
            fill_box(c, ROSE, {middle.x, y, middle.w, 0.13 * middle.h}, 0);
        }
    };
    const auto knitted_stitches = [&](Ctx& c) {  // each is a small V
        c.strokeStyle = "rgba(180,115,115,.5)";
        c.lineWidth = 1.1;
        c.beginPath();
        for (double y = middle.y + 3; y < middle.bottom(); y += 5)
            for (double x = middle.x + 4; x < middle.right(); x += 6.2)
                polyline_path(c, {{x - 2.4, y - 1.6}, {x, y + 1.2}, {x + 2.4, y - 1.6}});
        c.stroke();
    };
    draw_rug(c, rounded_rect(rug.expanded(3), 8), MINT, rug, ribs);
    cel_box(c, middle, 5, CREAM, 1.5, [&](Ctx& c) {
        stripes(c);
        knitted_stitches(c);
    });

    const auto tassel = [&](Vec2 corner, Colour colour) {
        const auto fluff = [&](Ctx& c) { scalloped_path(c, {corner, 5.4, 5.2}, 9, 0.14); };
        cel(c, fluff, colour, corner.y - 5, corner.y + 5, 1.3);
    };
    tassel({rug.x - 1, rug.y - 1}, ROSE);
    tassel({rug.right() + 1, rug.y - 1}, LILAC);
    tassel({rug.x - 1, rug.bottom() + 2}, BUTTER);
    tassel({rug.right() + 1, rug.bottom() + 2}, SKY);
}

// ---- rug with a sleeping sun, whose rays turn slowly

static void sleeping_sun(Ctx& c, Vec2 middle, double r) {
    constexpr Colour BROWN = "#B5793A";
    fill_disc(c, "#FFF4C2", middle, r);
    stitches(c, oval_path({middle, r - 1.4, r - 1.4}), GOLD, 1.1, 1.8);
    for (const double side : {-1.0, 1.0}) {
        const double eye_x = side * 3, cheek_x = side * 5;
        const Vec2 left = middle + Vec2{eye_x - 1.5, -1}, right = middle + Vec2{eye_x + 1.5, -1};
        line(c, BROWN, 1.1, {left, middle + Vec2{eye_x, 1.2}, right});
        fill_oval(c, "rgba(240,140,110,.5)", middle + Vec2{cheek_x, 2}, 1.4, 0.9);
    }
    line(c, BROWN, 1, {middle + Vec2{-1.4, 2.4}, middle + Vec2{0, 4}, middle + Vec2{1.4, 2.4}});  // the smile
}

void sunbeam_rug(Ctx& c, const Box& box, const DrawState& state) {
    const Rect rug = rug_rect(box);
    const Vec2 middle = rug.centre();
    const double sun_radius = std::min(0.19 * rug.w, 0.27 * rug.h);  // the rays must also fit on an upright rug
    if (!state.is_icon) {
        const double glow = 0.3 + 0.05 * std::sin(0.8 * state.t);
        light_spot(c, middle, 0.6 * rug.w + 4, 0.6 * rug.h + 8, "#FFE28C", glow);
    }
    state.draw_cached_part(c, "rug", [&](Ctx& c) {
        const auto seam = [&](Ctx& c) { stitches(c, rounded_rect(rug.expanded(-4), 8), GOLD, 1.4, 4); };
        draw_rug(c, rounded_rect(rug, 11), BUTTER, rug, seam);
    });
    for (int i = 0; i < 12; i++) {  // alternately long and short rays
        const double angle = i * TAU / 12 + 0.08 * state.t, ray_end = i % 2 ? 1.75 : 1.95;
        const Vec2 direction{std::cos(angle), 0.85 * std::sin(angle)};
        line(c, CREAM, 2.4, {middle + direction * (1.35 * sun_radius), middle + direction * (ray_end * sun_radius)});
    }
    state.draw_cached_part(c, "sun", [&](Ctx& c) { sleeping_sun(c, middle, sun_radius); });
}

// ---- paw-print keycap rug: an oval full of keycaps, with larger ones across its middle that spell a word

// Draws rows of small keycaps above and below the middle, as far as they fit into the oval.
static void small_keycaps(Ctx& c, const Oval& rug) {
    for (int row = -3; row <= 3; row++) {
        if (row == 0) continue;
        for (int column = -4; column <= 4; column++) {
            const double x = column * 11 + (row % 2 ? 5.5 : 0), offset_y = row * 9.6;
            const bool is_inside = std::hypot(x / rug.rx, offset_y / rug.ry) <= 0.88;
            if (!is_inside) continue;
            const double room_for_word = row > 0 ? 3 : 0;
            fill_box(c, mix(LILAC, VIOLET, 0.6), {x - 4.4, rug.at.y + offset_y - 3.2 + room_for_word, 8.8, 7.8}, 2.4);
            fill_box(c, CREAM, {x - 4, rug.at.y + offset_y - 3.8 + room_for_word, 8, 6.4}, 2);
            const bool has_paw_print = std::abs(row) == 2 && column % 2 == 0;
            if (has_paw_print)
                paw_print(c, {x, rug.at.y + offset_y - 0.2 + room_for_word}, 2.1, PALETTE.rose_deep);
        }
    }
}

// Draws a keycap with a letter. `x` is the middle of the keycap.
static void letter_keycap(Ctx& c, std::string_view letter, double x, double top, Colour colour) {
    fill_box(c, mix(LILAC, INK, 0.38), {x - 7.6, top + 1, 15.2, 16}, 4);
    cel_box(c, {x - 7.2, top, 14.4, 13.4}, 3.6, colour, 1.2);
    c.fillStyle = PLUM;
    c.fillText(letter, x, top + 9.8);
}

void keycap_rug(Ctx& c, const Box& box, const DrawState&) {
    const Oval rug = {{0, -box.d / 2}, box.w / 2 - 5, box.d / 2 - 4};
    const Rect bounds = {-rug.rx, rug.at.y - rug.ry, 2 * rug.rx, 2 * rug.ry};
    draw_rug(c, oval_path(rug), LILAC, bounds, [&](Ctx& c) { small_keycaps(c, rug); });

    const double word_top = rug.at.y - 8;
    c.font = "700 9px Fredoka";
    c.textAlign = Align::center;
    letter_keycap(c, "M", -25.5, word_top, CREAM);
    letter_keycap(c, "E", -8.5, word_top, CREAM);
    letter_keycap(c, "O", 8.5, word_top, CREAM);
    letter_keycap(c, "W", 25.5, word_top, ROSE);
}

// ---- red dot rug: a target with the trembling dot of a laser pointer

void diz_ize_rug(Ctx& c, const Box& box, const DrawState& state) {
    const Oval rug = {{0, -box.d / 2}, box.w / 2 - 6, box.d / 2 - 5};
    state.draw_cached_part(c, "rug", [&](Ctx& c) {
        const Rect bounds = {-rug.rx, rug.at.y - rug.ry, 2 * rug.rx, 2 * rug.ry};
        const auto fill_ring = [&](Ctx& c, double size, Colour colour) {
            fill_oval(c, colour, rug.at, size * rug.rx, size * rug.ry);
        };
        draw_rug(c, oval_path(rug), CREAM, bounds, [&](Ctx& c) {
            fill_ring(c, 0.82, ROSE);
            fill_ring(c, 0.62, CREAM);
            fill_ring(c, 0.42, ROSE);
            fill_ring(c, 0.22, CREAM);
        });
    });
    const Vec2 dot = rug.at + Vec2{4 * std::sin(1.7 * state.t), 2 * std::cos(2.3 * state.t)};
    light_spot(c, dot, 13, 10, "#EC6F73", 0.4);
    fill_oval(c, "#E4474D", dot, 4, 3);
    fill_disc(c, white(0.8), dot - Vec2{1, 1}, 1.1);
}

// ---- under-sofa hidey rug, with the Fip's tracks and a row of pompoms along one long side

void rug_hidey(Ctx& c, const Box& box, const DrawState&) {
    const Rect rug = rug_rect(box);
    const bool upright = is_upright(rug);
    const double length = upright ? rug.h : rug.w;
    for (double along = 8 + std::fmod(length, 8) / 2; along < length - 7; along += 8) {
        const Vec2 pompom = upright ? Vec2{rug.x + 0.5, rug.y + along} : Vec2{rug.x + along, rug.y + 0.5};
        cel_disc(c, pompom, 3.8, ROSE, 1);
    }
    draw_rug(c, rounded_rect(rug, 10), MINT, rug, [&](Ctx& c) {
        stitches(c, rounded_rect(rug.expanded(-4), 7), CREAM, 1.5, 4);
        struct Step { double length_share, width_share, angle; };
        for (const Step& step : {Step{0.2, 0.74, -0.1}, {0.4, 0.62, 0.25}, {0.6, 0.76, -0.1}, {0.8, 0.62, 0.25}}) {
            const double x_share = upright ? step.width_share : step.length_share;
            const double y_share = upright ? step.length_share : step.width_share;
            const double walking_direction = upright ? PI : PI / 2;
            paw_print(c, {rug.x + x_share * rug.w, rug.y + y_share * rug.h}, 4, CREAM, step.angle + walking_direction);
        }
    });
}

}  // namespace tuft::den
