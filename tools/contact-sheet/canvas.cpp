// Pictures of what the drawing context Ctx can draw, for comparing them before and after a change. Each cell of the
// sheet shows one operation, or a few.
#include <cmath>

#include "canvas/ctx.h"
#include "platform/draw_list.h"
#include "platform/image.h"
#include "sheet.h"

namespace tuft {
namespace {

// Draws a table of small test pictures as one sheet. The table pairs a name with a function that
// paints in its own 120 × 100 units. The sheet's function, at the end, walks the table in order,
// moves the origin to the next cell, sets dark colours, lets the cell paint and then writes the
// name. What a cell changes in the context, such as clip, transform or blending, lasts until the
// restore that follows, so cells set only what differs from that start.
constexpr double CELL_SIZE = 120;  // width and height of a cell, in units
// `paint` is a plain function pointer, so the lambdas in the table can't capture anything. Nothing
// clips a cell here: a drawing that goes below y = 100 runs into the name, whose baseline is at
// 113.
struct Cell {
    const char* name;     // written below the drawing
    void (*paint)(Ctx&);  // draws within 120 × 100 units
};

// ---- shapes that several cells use

// Begins a path with two overlapping circles, one clockwise and one anticlockwise.
void trace_overlapping_circles(Ctx& c) {
    c.beginPath();
    c.arc(46, 50, 30, 0, TAU);
    c.closePath();
    // (104, 50) is the point where the second circle starts, so no line joins the two circles.
    c.moveTo(104, 50);
    // Where the circles overlap, from x = 44 to 76, the windings +1 and -1 add up to 0, so the
    // nonzero rule leaves a hole there. Evenodd counts two crossings and leaves one too.
    c.arc(74, 50, 30, 0, TAU, true);
}

// Only sets the path, so that callers can fill, stroke or clip it or read its polygons. The
// control points at y = -5 and 110 lie outside the cell, but the curve itself stays between about
// 10 and 95.
void trace_blob(Ctx& c) {
    c.beginPath();
    c.moveTo(20, 50);
    c.bezierCurveTo(20, 5, 60, 30, 70, 15);
    c.bezierCurveTo(90, -5, 115, 40, 95, 60);
    c.quadraticCurveTo(80, 75, 100, 90);
    c.bezierCurveTo(60, 110, 50, 60, 40, 85);
    c.closePath();
}

// Takes width, joins, caps and colour from the caller. The corner at (45, 20) has an angle of 45°,
// so with a width of 9 a mitred tip reaches 4.5 / sin(22.5°) ≈ 11.8 units beyond it, to y ≈ 8,
// still inside the cell.
void stroke_zigzag(Ctx& c) {
    c.beginPath();
    c.moveTo(15, 80);
    c.lineTo(45, 20);
    c.lineTo(65, 80);
    c.lineTo(105, 45);
    c.stroke();
}

// Records a picture in the coordinates of the whole sheet, not in those of the current cell.
Picture record_at_origin(Ctx& c, const std::function<void(Ctx&)>& paint) {
    const auto kept = c.scoped_save();
    // Drops the cell's offset while recording. Otherwise it would count twice: once in the
    // recording and again when the cell draws the picture. `kept` brings the transform back on
    // return.
    c.setTransform();
    return c.record(paint);
}

// ---- the cells, row by row

const Cell CELLS[] = {
    {"fill", [](Ctx& c) { c.fillStyle = "#E8909C"; trace_blob(c); c.fill(); }},
    {"nonzero", [](Ctx& c) { c.fillStyle = "#7A9E9F"; trace_overlapping_circles(c); c.fill(); }},
    {"evenodd", [](Ctx& c) { c.fillStyle = "#7A9E9F"; trace_overlapping_circles(c); c.fill(FillRule::evenodd); }},
    {"half alpha", [](Ctx& c) { c.fillStyle = "#7A9E9F80"; trace_overlapping_circles(c); c.fill(); }},
    {"bow tie", [](Ctx& c) {
         c.fillStyle = "#C98BBB";
         c.beginPath();
         // The first lineTo() on an empty path only sets its start. The two diagonals cross at
         // (60, 52.5), which gives two triangles with opposite windings, and fill() closes the
         // left side.
         for (Vec2 p : {Vec2{15, 20}, Vec2{105, 85}, Vec2{105, 20}, Vec2{15, 85}}) c.lineTo(p.x, p.y);
         c.fill();
     }},
    {"boxes", [](Ctx& c) {
         c.fillStyle = "#D99A2B";
         c.fillRect(10, 10, 40, 30);
         c.beginPath();
         c.roundRect(60, 10, 50, 30, 10);
         // Radii clockwise from the top left corner. The largest sum on one side is 10 + 20 = 30,
         // which fits into the width of 50, so no radius has to shrink.
         const double radii[] = {0, 5, 10, 20};
         c.roundRect(10, 50, 50, 40, radii);
         c.ellipse(88, 70, 25, 12, 0.5, 0, TAU);
         c.fill();
     }},
    {"caps", [](Ctx& c) {
         c.lineWidth = 12;
         for (Cap cap : {Cap::butt, Cap::round, Cap::square}) {
             c.lineCap = cap;
             c.beginPath();
             // The numeric value of the cap picks the line's height: 0, 1 and 2 give y = 20, 48
             // and 76. A value of 3 would put the line at 104, among the names.
             c.moveTo(25, 20 + 28 * int(cap));
             c.lineTo(95, 20 + 28 * int(cap));
             c.stroke();
         }
     }},
    {"miter", [](Ctx& c) { c.lineWidth = 9; stroke_zigzag(c); }},
    {"round", [](Ctx& c) {
         c.lineWidth = 9;
         c.lineJoin = Join::round;
         c.lineCap = Cap::round;
         // Half transparent, so that a spot painted twice, at a join for example, would show up
         // darker.
         c.strokeStyle = "#4A344080";
         stroke_zigzag(c);
     }},
    {"widths", [](Ctx& c) {
         double y = 8;
         for (double w : {0.1, 0.25, 0.5, 0.75, 1.0, 1.5, 2.0, 3.0, 5.0, 8.0}) {
             c.lineWidth = w;
             c.beginPath();
             c.moveTo(10, y);
             c.bezierCurveTo(40, y - 12, 80, y + 16, 110, y + 2);
             c.stroke();
             // Wider lines get more room. The steps grow from 7.05 to 9.5, which puts the last
             // line, 8 wide, at y ≈ 78.
             y += 7 + w / 2;
         }
     }},
    {"dashes", [](Ctx& c) {
         c.lineWidth = 4;
         // One period is 16 long and the rectangle's outline 240, so exactly 15 periods fit and
         // the pattern closes without a seam.
         c.setLineDash({10, 6});
         c.strokeRect(15, 12, 90, 30);
         c.lineCap = Cap::round;
         // Dashes of length 0 show only through their round caps, as dots 4 wide. The circle is
         // about 125.7 long, so the 16th dot sits at 120 and the last gap is shorter than the
         // others.
         c.setLineDash({0, 8});
         c.beginPath();
         c.arc(60, 72, 20, 0, TAU);
         c.stroke();
     }},
    {"clips", [](Ctx& c) {
         c.beginPath();
         c.arc(60, 50, 40, 0, TAU);
         c.clip();
         c.fillStyle = "#BFE3F5";
         c.fillRect(0, 0, 120, 100);
         c.beginPath();
         c.rect(40, 0, 80, 60);
         // Clips intersect: from here on, only the part of the circle with x ≥ 40 and y ≤ 60 can
         // change. The light blue painted before stays visible in the rest of the circle.
         c.clip();
         c.fillStyle = "#4F7A9E";
         trace_blob(c);
         c.fill();
         c.lineWidth = 6;
         c.strokeStyle = "#F6E7A8";
         stroke_zigzag(c);
     }},
    {"clip minus", [](Ctx& c) {
         trace_blob(c);
         c.fillStyle = "#E3D3EE";
         c.fill();
         // fill() has kept the path, so the blob itself becomes the clip and the shade can't spill
         // over its edge.
         c.clip();
         // Shades the blob's lower right edge, by filling what a copy of the blob doesn't cover.
         std::vector<Polygon> moved_blob = c.path_polygons();
         // The polygons are in pixels, not in units, so the shift of 8 units must be converted: at
         // 2 pixels per unit it is 16. Moving the copy up and to the left uncovers the lower right
         // edge.
         const double pixels = 8 * c.pixels_per_unit;
         for (Polygon& polygon : moved_blob)
             for (Vec2& p : polygon) p -= Vec2{pixels, pixels};
         c.fill_clip_minus(moved_blob, Colour("#6E3E3A50"));
     }},
    {"linear", [](Ctx& c) {
         auto g = c.createLinearGradient(30, 0, 90, 0);
         g.addColorStop(0, "#F4B3B0");
         g.addColorStop(0.5, "#FFF6EC");
         // A second stop at the same offset makes a hard edge, here at x = 60, halfway between 30
         // and 90.
         g.addColorStop(0.5, "#7A9E9F");
         g.addColorStop(1, "#4A3440");
         c.fillStyle = g;
         c.fillRect(10, 10, 100, 80);
     }},
    {"radial", [](Ctx& c) {
         // The inner circle is off centre but lies wholly inside the outer one: the centres are
         // about 14 apart, and 14 + 5 < 35. The rectangle's corners lie beyond the outer circle
         // and get the last colour.
         auto g = c.createRadialGradient(50, 40, 5, 60, 50, 35);
         g.addColorStop(0, "#FFFFFF");
         g.addColorStop(0.5, "#F6E7A8");
         g.addColorStop(1, "#D99A2B");
         c.fillStyle = g;
         c.fillRect(5, 5, 110, 90);
     }},
    {"soft radial", [](Ctx& c) {
         auto g = c.createRadialGradient(60, 50, 0, 60, 50, 45);
         g.addColorStop(0, "#6E3E3AC0");
         // The same colour with alpha 0, so only the opacity changes. The radius of 45 ends before
         // the rectangle's nearest edge, 50 away, so that edge can't be seen.
         g.addColorStop(1, "#6E3E3A00");
         c.fillStyle = g;
         c.fillRect(0, 0, 120, 100);
         c.lineWidth = 8;
         auto l = c.createLinearGradient(0, 0, 120, 0);
         l.addColorStop(0, "#E8909C");
         l.addColorStop(1, "#7A9E9F");
         c.strokeStyle = l;
         stroke_zigzag(c);
     }},
    {"lighter, multiply", [](Ctx& c) {
         c.fillStyle = "#7A5A6A";
         // Covers only the upper half, so both circles, centred on its lower edge, show their
         // blending on the dark colour and on the sheet's background.
         c.fillRect(0, 0, 120, 50);
         c.globalCompositeOperation = Composite::lighter;
         c.fillStyle = "#D99A2B80";
         c.beginPath();
         c.arc(40, 50, 30, 0, TAU);
         c.fill();
         c.globalCompositeOperation = Composite::multiply;
         c.beginPath();
         c.arc(85, 50, 30, 0, TAU);
         c.fill();
     }},
    {"blur", [](Ctx& c) {
         c.blur = 3;
         c.fillStyle = "#7A9E9F";
         c.fillRect(25, 25, 40, 40);
         c.fillStyle = "#E8909C";
         c.fillRect(50, 40, 40, 40);
     }},
    {"text", [](Ctx& c) {
         c.font = "700 14px Fredoka";
         double y = 20;
         for (Align align : {Align::left, Align::center, Align::right}) {
             c.textAlign = align;
             c.fillText("Tuftwick", 60, y);
             y += 18;
         }
         // The loop ends with right alignment, which would put the words below to the left of
         // their x.
         c.textAlign = Align::left;
         c.font = "600 14px Nunito";
         double x = 3;
         c.fillStyle = "#C2507080";
         // A thin line at the y that the four words share, to show how each baseline places its
         // text against it.
         c.fillRect(0, 78, 120, 0.5);
         c.fillStyle = "#4A3440";
         for (Baseline base : {Baseline::alphabetic, Baseline::top, Baseline::middle, Baseline::bottom}) {
             c.textBaseline = base;
             c.fillText("Fip", x, 78);
             x += 30;
         }
     }},
    {"turned text", [](Ctx& c) {
         c.font = "700 26px Fredoka";
         c.translate(60, 50);
         c.rotate(-0.3);
         c.textAlign = Align::center;
         c.textBaseline = Baseline::middle;
         c.lineWidth = 4;
         c.strokeStyle = "#FFFFFF";
         // The outline goes first: the fill then covers its inner half and leaves about 2 units of
         // white around the letters.
         c.strokeText("Purr!", 0, 0);
         c.fillStyle = "#C25070";
         c.fillText("Purr!", 0, 0);
     }},
    {"pictures", [](Ctx& c) {
         const Picture picture = record_at_origin(c, [](Ctx& r) {
             r.fillStyle = "#E8909C";
             r.fillRect(0, 0, 30, 30);
             r.fillStyle = "#7A9E9F";
             r.beginPath();
             r.arc(30, 30, 15, 0, TAU);
             r.fill();
         });
         c.drawImage(picture, 5, 5);
         // The square and the circle in the picture overlap, so this copy also shows how alpha
         // acts on a picture made of several shapes.
         c.globalAlpha = 0.5;
         c.drawImage(picture, 65, 5);
         c.translate(60, 50);
         c.scale(0.7, 0.7);
         c.rotate(0.4);
         c.globalAlpha = 1;
         c.drawImage(picture);
     }},
    {"mask, erase", [](Ctx& c) {
         const Picture mask = record_at_origin(c, [](Ctx& r) { r.beginPath(); r.arc(50, 45, 35, 0, TAU); r.fill(); });
         const Picture picture = record_at_origin(c, [&](Ctx& r) {
             r.fillStyle = "#4F7A9E";
             r.fillRect(0, 0, 110, 90);
             // Keeps the blue only where the mask is opaque, within 35 units of (50, 45). The
             // mask's colour doesn't matter.
             r.globalCompositeOperation = Composite::destination_in;
             r.drawImage(mask);
             r.globalCompositeOperation = Composite::destination_out;
             r.beginPath();
             r.arc(60, 40, 12, 0, TAU);
             r.fill();
             // Back to normal painting, or the next rectangle would erase as well. As it comes
             // after the mask, it may reach beyond the mask's circle.
             r.globalCompositeOperation = Composite::source_over;
             r.fillStyle = "#D99A2B";
             r.fillRect(75, 65, 20, 20);
         });
         c.drawImage(picture, 5, 5);
     }},
    {"thin shapes", [](Ctx& c) {
         for (int i = 0; i < 9; i++) {
             c.beginPath();
             c.moveTo(10 + i * 12, 90);
             // The base is `i` units wide, from 0 to 8, so the first triangle has no area at all.
             c.lineTo(10 + i * 12 + i, 90);
             c.lineTo(14 + i * 12, 10);
             c.fill();
         }
     }},
    {"many", [](Ctx& c) {
         for (int i = 0; i < 40; i++) {
             c.fillStyle = i % 2 ? Colour("#4A3440") : Colour("#F4B3B0");
             c.beginPath();
             // The last radius is 45 - 39 * 1.1 = 2.1. With more than 41 circles it would become
             // negative.
             c.arc(60, 50, 45 - i * 1.1, 0, TAU);
             c.fill();
         }
     }},
    {"glows", [](Ctx& c) {
         c.fillStyle = "#4A3440";
         c.fillRect(5, 5, 110, 90);
         auto g = c.createRadialGradient(0, 0, 0, 0, 0, 1);
         g.addColorStop(0, "#FFE7A0");
         g.addColorStop(0.45, "#FFE7A08C");
         g.addColorStop(1, "#FFE7A000");
         c.globalCompositeOperation = Composite::lighter;
         // The gradient is defined on a circle of radius 1, so place and size come from the
         // rectangle. The two overlap from x = 55 to 70, where their light adds up.
         c.drawImage(g, {10, 20, 60, 60});
         c.drawImage(g, {55, 40, 60, 30});
     }},
    {"textures", [](Ctx& c) {
         // Returns a texture that shows a chessboard with 4 × 4 squares.
         const auto make_chessboard = [](int pixels_per_square) {
             Image image(4 * pixels_per_square, 4 * pixels_per_square);
             for (int y = 0; y < image.h; y++)
                 for (int x = 0; x < image.w; x++) {
                     // Squares whose column and row add up to an odd number are pink: with 10
                     // pixels per square, pixel (25, 10) is in column 2, row 1, so it is pink.
                     const bool is_pink = (x / pixels_per_square + y / pixels_per_square) % 2 == 1;
                     const uint32_t colour = pack_premultiplied(is_pink ? Colour("#E8909C") : Colour("#F6E7A8"));
                     // Splits the packed colour into its four bytes, the lowest one first. The
                     // multiplication binds more tightly than the shift.
                     for (int k = 0; k < 4; k++) image.at(x, y)[k] = uint8_t(colour >> 8 * k);
                 }
             return make_texture(image);
         };
         const TexturePtr texture = make_chessboard(1);
         c.drawImage(texture, 8, 8, 40, 40);                // enlarged, so blurred
         c.drawImage(make_chessboard(10), 65, 8, 40, 40);   // one texel per pixel, so sharp

         // The small chessboard once more, distorted and clipped to a circle.
         c.beginPath();
         c.arc(40, 75, 20, 0, TAU);
         c.clip();
         std::vector<Vec2> corners{{10, 50}, {70, 55}, {65, 98}, {15, 95}};
         // fill_textured() takes corners in pixels, unlike the path above, so they are transformed
         // here. They surround the whole circle, which leaves only the clip's edge visible.
         for (Vec2& p : corners) p = c.device_transform() * p;
         // Listed in the same order as `corners`, because the two are matched by index.
         const Vec2 uvs[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
         c.fill_textured(texture, corners, uvs);
     }},
    {"segments", [](Ctx& c) {
         // Draws rays. Every second one begins nearer to the middle.
         constexpr int RAYS = 24;
         const Vec2 middle{60, 50};
         std::vector<Vec2> ends;  // the inner and the outer end of each ray
         for (int i = 0; i < RAYS; i++) {
             const Vec2 direction{std::cos(TAU * i / RAYS), std::sin(TAU * i / RAYS)};
             const double inner_radius = i % 2 == 0 ? 22 : 15;
             ends.push_back(middle + direction * inner_radius);
             ends.push_back(middle + direction * 40);
         }
         // Takes the points in pairs, so an inner end must be directly followed by its outer end.
         // The first ray goes from (82, 50) to (100, 50).
         c.stroke_segments(ends, "#7A9E9F", 3);
     }},
    {"corners in a clip", [](Ctx& c) {
         c.beginPath();
         // As large as the drawing area, so it cuts nothing off the zigzag, not even its mitred
         // tips or square caps.
         c.rect(0, 0, 120, 100);
         c.clip();
         c.lineWidth = 9;
         c.lineCap = Cap::square;
         stroke_zigzag(c);
     }},
    {"faded, tinted", [](Ctx& c) {
         const Picture picture = record_at_origin(c, [](Ctx& r) {
             r.fillStyle = "#FFFFFF";
             trace_blob(r);
             r.fill();
             r.lineWidth = 5;
             r.lineJoin = Join::round;
             r.stroke();
         });
         c.scale(0.6);
         c.draw_tinted(picture, "#E8909C");
         // Counts in units already scaled by 0.6, so the second copy moves by 42 and 36 units of
         // the cell.
         c.translate(70, 60);
         c.draw_tinted(picture, "#7A9E9F80");
     }},
    {"outlined", [](Ctx& c) {
         auto g = c.createRadialGradient(50, 35, 5, 60, 50, 50);
         g.addColorStop(0, "#FFF6EC");
         g.addColorStop(1, "#E8909C");
         c.fillStyle = g;
         trace_blob(c);
         c.fill();
         c.lineWidth = 1.6;
         c.lineJoin = Join::round;
         // Strokes the path that fill() has left in place, in the dark colour set by the sheet.
         c.stroke();
     }},
};

constexpr int COLUMNS = 6, ROWS = 5;
// The table fills all 30 places, so one more cell stops the build until ROWS grows. Without this
// check it would land below the sheet's lower edge.
static_assert(std::size(CELLS) <= COLUMNS * ROWS, "the sheet needs another row");

const Sheet CANVAS{"canvas", COLUMNS * CELL_SIZE, ROWS * CELL_SIZE, [](Ctx& c) {
    const Colour dark = "#4A3440";
    for (int i = 0; const Cell& cell : CELLS) {
        // Cell 13, for example, goes to column 1, row 2, so its origin is at (120, 240).
        const int column = i % COLUMNS, row = i / COLUMNS;
        i++;
        c.save();
        c.translate(column * CELL_SIZE, row * CELL_SIZE);
        // This inner save keeps the cell's clip, font and blending away from the name, while the
        // outer one undoes the move to the cell.
        c.save();
        c.fillStyle = c.strokeStyle = dark;
        cell.paint(c);
        c.restore();
        // Set again, since the restore has also taken back the dark fill.
        c.fillStyle = dark;
        c.font = "500 10px Nunito";
        c.fillText(cell.name, 6, 113);
        c.restore();
    }
}, "#FFF6EC"};

}  // namespace
}  // namespace tuft
