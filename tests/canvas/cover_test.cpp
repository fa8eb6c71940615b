// A test that draws many shapes, and compares their pixels with a formula for each shape.
#include <cmath>
#include <functional>

#include "platform/rendered.h"
#include "support.h"

namespace tuft {
namespace {

// ---- shapes as formulas ----

using Covers = std::function<bool(Vec2)>;  // returns whether a shape covers a point, in units

Covers rectangle(double x, double y, double w, double h) {
    return [=](Vec2 p) { return Rect{x, y, w, h}.contains(p); };
}
Covers round_rectangle(double x, double y, double w, double h, double corner_radius) {
    const Vec2 centre{x + w / 2, y + h / 2};
    return [=](Vec2 p) {
        // The inner rectangle has its corners at the centres of the round corners.
        const double inner_w = w - 2 * corner_radius, inner_h = h - 2 * corner_radius;
        const double beyond_inner_x = std::max(std::abs(p.x - centre.x) - inner_w / 2, 0.0);
        const double beyond_inner_y = std::max(std::abs(p.y - centre.y) - inner_h / 2, 0.0);
        return Vec2{beyond_inner_x, beyond_inner_y}.length() < corner_radius;
    };
}
// With the radius at half of the size, the inner rectangle shrinks to the centre, and only the
// distance from there counts.
Covers disc(double x, double y, double r) { return round_rectangle(x - r, y - r, 2 * r, 2 * r, r); }
Covers polygon(Polygon points) {
    return [points = std::move(points)](Vec2 p) { return polygon_contains(points, p); };
}
// Returns the formula of a line with round joins and caps.
Covers line(Polygon points, double width) {
    return [points = std::move(points), width](Vec2 p) {
        for (size_t i = 1; i < points.size(); i++) {
            const Vec2 start = points[i - 1], along = points[i] - start;
            // Finds the nearest point of the segment as a fraction of its length. For a segment
            // from (0, 0) to (10, 0) and p = (13, 4), the fraction 1.3 is limited to 1, so the
            // distance is measured from the end and is 5. This limit is what makes the ends and
            // joins round. Two successive points must differ, or this divides 0 by 0.
            const double nearest = std::clamp(dot(p - start, along) / dot(along, along), 0.0, 1.0);
            if (distance(p, start + along * nearest) < width / 2) return true;
        }
        return false;
    };
}
Covers common_part(Covers a, Covers b) {
    return [=](Vec2 p) { return a(p) && b(p); };
}
Covers difference(Covers a, Covers b) {
    return [=](Vec2 p) { return a(p) && !b(p); };
}
// This is the even-odd rule for two shapes: where both cover a point, there is a hole.
Covers only_one_of(Covers a, Covers b) {
    return [=](Vec2 p) { return a(p) != b(p); };
}
Covers nothing() {
    return [](Vec2) { return false; };
}

// ---- drawing ----

void trace(Ctx& c, const Polygon& points) {
    // Drops the path so far, so other shapes that belong to the same path have to be added after
    // trace().
    c.beginPath();
    for (const Vec2 p : points) c.lineTo(p.x, p.y);
    c.closePath();
}

// Returns a function that paints a crescent: the part of a shape that is left when a copy of the shape, moved by
// `offset`, is cut out of it.
std::function<void(Ctx&)> crescent(std::function<void(Ctx&)> trace_shape, Vec2 offset) {
    return [=](Ctx& c) {
        trace_shape(c);
        // clip() keeps the path, so path_polygons() can still return the shape below.
        c.clip();
        std::vector<Polygon> moved_copy = c.path_polygons();
        // The polygons are in pixels while the offset is in units, so the offset has to be scaled.
        // Only the first polygon is moved, so the shape has to consist of a single outline.
        for (Vec2& p : moved_copy[0]) p += offset * c.pixels_per_unit;
        c.fill_clip_minus(moved_copy, "#000000");
    };
}

// All cases share one offscreen window, which is opened before the first test and closed after the
// last one.
class CoverTest : public testing::Test {
protected:
    // At the largest scale, 2.667, the checked area takes up 626 × 293 pixels.
    static constexpr int W = 640, H = 300;
    static void SetUpTestSuite() { ASSERT_TRUE(open_window({.w = W, .h = H, .offscreen = true})); }
    static void TearDownTestSuite() { close_window(); }

    struct WrongPixels { int count = 0; Vec2 first; };
    // Compares an image of a black shape on white with the shape's formula. Skips the pixels at the shape's edge, which
    // are grey because of antialiasing.
    WrongPixels find_wrong_pixels(const Image& image, const Covers& covers, double scale) {
        constexpr Vec2 CHECKED_AREA{235, 110};  // units; at the largest scale, this area just fits into the window
        const int w = int(CHECKED_AREA.x * scale), h = int(CHECKED_AREA.y * scale);
        // Holds 0 or 1 for each pixel, row by row, so that the values of neighbours can be added
        // up. The formula is evaluated at the centre of the pixel, which is why 0.5 is added
        // before dividing by the scale.
        std::vector<uint8_t> is_inside(size_t(w * h));
        for (int y = 0; y < h; y++)
            for (int x = 0; x < w; x++) is_inside[size_t(y * w + x)] = covers({(x + 0.5) / scale, (y + 0.5) / scale});

        constexpr int BLACK = 0, WHITE = 255, TOLERANCE = 20;
        WrongPixels wrong;
        // Leaves out the outermost pixels, because they don't have neighbours on all sides.
        for (int y = 1; y < h - 1; y++)
            for (int x = 1; x < w - 1; x++) {
                int inside_count = 0;  // pixels inside the shape, of the 3 × 3 pixels around (x, y)
                for (int near_y = y - 1; near_y <= y + 1; near_y++)
                    for (int near_x = x - 1; near_x <= x + 1; near_x++)
                        inside_count += is_inside[size_t(near_y * w + near_x)];
                const bool is_well_inside = inside_count == 9, is_well_outside = inside_count == 0;
                const bool is_at_edge = !is_well_inside && !is_well_outside;
                // Because of this, a part of a shape that is less than three pixels wide has no
                // pixels that must be black. Only the white around it is checked there.
                if (is_at_edge) continue;
                const int expected = is_well_inside ? BLACK : WHITE;
                // The shapes are black on white, so one colour channel is enough.
                if (std::abs(image.at(x, y)[0] - expected) < TOLERANCE) continue;
                // This position is in pixels, not in units. It is only meaningful if the count is
                // above 0.
                if (wrong.count == 0) wrong.first = {double(x), double(y)};
                wrong.count++;
            }
        return wrong;
    }

    Ctx c;
};

// Returns the point at t, from 0 to 1, on a cubic Bézier curve.
Vec2 point_on_curve(const Vec2 (&control)[4], double t) {
    const double u = 1 - t;
    // The weights of the four control points add up to 1. At t = 0.5 they are 1/8, 3/8, 3/8 and
    // 1/8.
    const Vec2 start_part = control[0] * (u * u * u) + control[1] * (3 * u * u * t);
    const Vec2 end_part = control[2] * (3 * u * t * t) + control[3] * (t * t * t);
    return start_part + end_part;
}

const Polygon STAR = {{50, 5}, {61, 38}, {96, 38}, {68, 58}, {79, 91}, {50, 71}, {21, 91}, {32, 58}, {4, 38}, {39, 38}};
// Copies STAR while the program starts, so it has to be defined after STAR in the same file.
const Polygon LOWER_STAR = [] {
    Polygon lower = STAR;
    for (Vec2& p : lower) p.y += 10;
    return lower;
}();

// The body of a rubber duck: its upper side curves inwards, and its lower side outwards.
const Polygon DUCK = [] {
    constexpr Vec2 CURVES[][4] = {
        {{-20, -20}, {-16, -16}, {-10, -17}, {-5, -18}},
        {{-5, -18}, {3, -20}, {10, -20}, {15, -15}},
        {{15, -15}, {20, -8}, {16, 0}, {5, 0}},
        {{-6, 0}, {-17, 0}, {-22, -9}, {-20, -20}},
    };
    // Enlarges the duck about 1.63 times, which is √(1.62² + 0.2²), and turns it by about 7
    // degrees.
    const Transform enlarge_and_turn{1.62, 0.2, -0.2, 1.62, 50, 60};
    Polygon points;
    // Leaves out the end of each curve, t = 1, because the next curve usually begins there. Only
    // the third curve ends elsewhere, so a straight line leads from its last point to (-6, 0). The
    // case draws these same points, so the polygon needn't match the curves exactly.
    for (const auto& curve : CURVES)
        for (int i = 0; i < 6; i++) points.push_back(enlarge_and_turn * point_on_curve(curve, i / 6.0));
    return points;
}();

const Polygon KITE = {{39, 90}, {27, 18}, {27, 60}, {105, 75}, {27, 96}};
const Polygon RIBBON = {{21, 51}, {66, 78}, {51, 93}, {27, 63}};
const Polygon SELF_CROSSING = {{5, 75}, {75, 35}, {90, 35}, {15, 55}, {25, 30}, {30, 45}};

// Twenty progress bars in the shape of pills, in four rows. The first is filled by a twentieth, and the last one
// completely.
struct PillGrid {
    static constexpr int ROWS = 4, COLUMNS = 5;
    static constexpr double PILL_WIDTH = 41.7, PILL_HEIGHT = 20;

    // The pills are 4.3 units apart sideways and 7.3 units apart vertically, so a point is in one
    // pill at most.
    static Vec2 top_left(int row, int column) { return {3 + 46.0 * column, 3 + 27.3 * row}; }
    // The first bar is 41.7 / 20, about 2.1 units wide, which is much less than the corner radius
    // of 10. So only a thin slice of the pill's round end is painted. The last bar has the pill's
    // full width.
    static double bar_width(int row, int column) {
        return PILL_WIDTH * (row * COLUMNS + column + 1) / (ROWS * COLUMNS);
    }
    static void draw(Ctx& c) {
        for (int row = 0; row < ROWS; row++)
            for (int column = 0; column < COLUMNS; column++) {
                // Restores the state at the end of each round. Otherwise the clips would add up,
                // and nothing would be left from the second pill on.
                const auto kept = c.scoped_save();
                const Vec2 at = top_left(row, column);
                c.beginPath();
                c.roundRect(at.x, at.y, PILL_WIDTH, PILL_HEIGHT, PILL_HEIGHT / 2);
                c.clip();
                c.fillRect(at.x, at.y, bar_width(row, column), PILL_HEIGHT);
            }
    }
    static bool covers(Vec2 p) {
        for (int row = 0; row < ROWS; row++)
            for (int column = 0; column < COLUMNS; column++) {
                const Vec2 at = top_left(row, column);
                const bool is_in_bar = p.x > at.x && p.x < at.x + bar_width(row, column);
                if (is_in_bar && round_rectangle(at.x, at.y, PILL_WIDTH, PILL_HEIGHT, PILL_HEIGHT / 2)(p)) return true;
            }
        return false;
    }
};

// A hill that is seen through a window with round corners. The top of the hill is a quadratic curve.
struct Hill {
    Rect window;
    double window_corner_radius;
    double left_y, middle_y, right_y;  // y of the curve's start, control point and end
    bool covers(Vec2 p) const {
        // The curve's control point is halfway between the sides of the window, so x grows evenly
        // with t, and t follows directly from x. In the middle of the first hill, the skyline is
        // at 38 / 4 + 20 / 2 + 63 / 4 = 35.25. Points beside the window give a t outside of 0 to
        // 1, but the round rectangle excludes them.
        const double t = (p.x - window.x) / window.w, u = 1 - t;
        const double skyline = left_y * u * u + 2 * middle_y * u * t + right_y * t * t;
        return p.y > skyline && round_rectangle(window.x, window.y, window.w, window.h, window_corner_radius)(p);
    }
};
const Hill HILLS[] = {
    {.window = {5, 5, 84, 67}, .window_corner_radius = 4, .left_y = 38, .middle_y = 20, .right_y = 63},
    {.window = {115, 14, 84, 63}, .window_corner_radius = 8, .left_y = 65, .middle_y = 67, .right_y = 48},
};

// Nine squares in three rows. Neighbours overlap by 5 units.
constexpr int SQUARE_COUNT = 9;
// Counts row by row: square 5 is in row 1 and column 2, so its corner is at (50, 30).
Rect overlapping_square(int i) {
    const int row = i / 3, column = i % 3;
    return {10.0 + 20 * column, 10.0 + 20 * row, 25, 25};
}

// Each case describes a shape twice: by drawing commands and by a formula that doesn't use the
// canvas. Each is drawn at each scale, because an edge falls on different parts of the pixels at
// each of them.
TEST_F(CoverTest, ShapesCoverTheRightPixelsAtEveryScale) {
    // Replaces the curve of the last case by 1000 short lines, so that polygon() can tell what is
    // inside.
    Polygon long_curve;
    for (int i = 0; i <= 1000; i++)
        long_curve.push_back(point_on_curve({{10, 90}, {230, 10}, {-30, 10}, {190, 90}}, i / 1000.0));
    const struct {
        const char* name;
        std::function<void(Ctx&)> draw;
        Covers covers;
        int max_wrong_pixels = 0;  // measured; mostly for shapes with thin tips, which are hard to draw exactly
    } cases[] = {
        {"a bar at a pill's end", [](Ctx& c) {
             c.roundRect(122, 3, 104, 25, 12.5);
             c.clip();
             // The round end is 12.5 units long, so the bar covers all of it and 13.5 units of the
             // straight part.
             c.fillRect(122, 3, 26, 25);
         }, common_part(round_rectangle(122, 3, 104, 25, 12.5), rectangle(122, 3, 26, 25))},
        {"bars that fill pills", PillGrid::draw, PillGrid::covers},
        {"a hill in a window, with its corners on the frame", [](Ctx& c) {
             for (const Hill& hill : HILLS) {
                 const auto kept = c.scoped_save();
                 c.beginPath();
                 c.roundRect(hill.window.x, hill.window.y, hill.window.w, hill.window.h, hill.window_corner_radius);
                 c.clip();
                 // The window's outline is still in the path after clip(), and would be filled
                 // together with the hill.
                 c.beginPath();
                 c.moveTo(hill.window.x, hill.window.bottom());
                 c.lineTo(hill.window.x, hill.left_y);
                 // The control point has to be at the window's centre in x, because Hill::covers()
                 // relies on it.
                 c.quadraticCurveTo(hill.window.centre().x, hill.middle_y, hill.window.right(), hill.right_y);
                 c.lineTo(hill.window.right(), hill.window.bottom());
                 c.closePath();
                 c.fill();
             }
         }, [](Vec2 p) { return std::ranges::any_of(HILLS, [p](const Hill& hill) { return hill.covers(p); }); }},
        {"an outline that crosses itself, but turns around only once", [](Ctx& c) {
             c.rect(1.75, 33, 46.5, 34);
             c.clip();
             trace(c, SELF_CROSSING);
             c.fill();
         }, common_part(rectangle(1.75, 33, 46.5, 34), polygon(SELF_CROSSING))},
        {"a bow tie under a round clip", [](Ctx& c) {
             c.arc(50, 50, 40, 0, TAU);
             c.clip();
             // The triangles lie left and right of the crossing at (50, 50), so the formula covers
             // points that are further from it in x than in y: (30, 45) is covered, and (45, 30)
             // isn't.
             trace(c, {{0, 0}, {100, 100}, {100, 0}, {0, 100}});
             c.fill();
         }, common_part(disc(50, 50, 40), [](Vec2 p) { return std::abs(p.y - 50) < std::abs(p.x - 50) && p.x > 0 && p.x < 100; })},
        {"a curl that winds twice", [](Ctx& c) {
             c.arc(50, 50, 45, 0, TAU);
             c.clip();
             // The outline goes twice around the area from (30, 30) to (70, 80), in the same
             // direction. The default fill rule keeps such an area filled, while the even-odd rule
             // would make it a hole.
             trace(c, {{0, 0}, {90, 0}, {90, 80}, {30, 80}, {30, 30}, {70, 30}, {70, 100}, {0, 100}});
             c.fill();
         }, common_part(disc(50, 50, 45), [](Vec2 p) { return p.x < 70 || (p.x < 90 && p.y < 80); })},
        {"a clip in a clip that shares its side", [](Ctx& c) {
             c.rect(10, 10, 100, 60);
             c.clip();
             c.beginPath();
             c.roundRect(10, 10, 50, 60, 12);
             c.clip();
             // The rectangle is larger than both clips, so only they limit what is painted. The
             // second clip lies within the first and shares its left side, so the result is the
             // second one alone.
             c.fillRect(0, 0, 200, 100);
         }, round_rectangle(10, 10, 50, 60, 12)},
        {"a clip without area in a clip", [](Ctx& c) {
             c.rect(0, 0, 100, 100);
             c.clip();
             c.beginPath();
             // A clip with a width of 0 lets nothing through. It mustn't be mistaken for no clip,
             // or for the outer clip alone.
             c.rect(10, 10, 0, 50);
             c.clip();
             c.fillRect(0, 0, 100, 100);
             c.strokeRect(5, 5, 50, 50);
         }, nothing()},
        {"a star clipped by a star", [](Ctx& c) {
             trace(c, STAR);
             c.clip();
             // trace() begins a new path, so the star that became the clip isn't filled as well.
             trace(c, LOWER_STAR);
             c.fill();
         }, common_part(polygon(STAR), polygon(LOWER_STAR))},
        {"a bar across a leaf cuts a hole", [](Ctx& c) {
             c.moveTo(10, 50);
             // The control point is halfway between the ends, so x = 10 + 100t, and the upper edge
             // is at y = 50 - 100t(1 - t). At t = 0.5 the leaf reaches from 25 to 75. The bar
             // reaches from 10 to 90, so it is painted where it sticks out, and cuts a hole where
             // it crosses the leaf.
             c.quadraticCurveTo(60, 0, 110, 50);
             c.quadraticCurveTo(60, 100, 10, 50);
             c.closePath();
             c.rect(50, 10, 20, 80);
             c.fill(FillRule::evenodd);
         }, only_one_of([](Vec2 p) {
             const double t = (p.x - 10) / 100;
             return t > 0 && t < 1 && std::abs(p.y - 50) < 100 * t * (1 - t);
         }, rectangle(50, 10, 20, 80))},
        {"a kite with a ribbon", [](Ctx& c) {
             trace(c, KITE);
             // Adds the ribbon to the kite's path as a second outline, so that one fill sees both,
             // and their overlap becomes a hole.
             c.moveTo(RIBBON[0].x, RIBBON[0].y);
             for (const Vec2 p : RIBBON) c.lineTo(p.x, p.y);
             c.fill(FillRule::evenodd);
         }, only_one_of(polygon(KITE), polygon(RIBBON)), 12},  // some pixels are wrong at the thin tips
        {"a hole that touches its outline", [](Ctx& c) {
             c.rect(10, 10, 80, 60);
             // The corners of this diamond lie exactly on the middles of the rectangle's sides, so
             // only four separate triangles are left at the rectangle's corners.
             trace(c, {{10, 40}, {50, 10}, {90, 40}, {50, 70}});
             c.rect(10, 10, 80, 60);
             c.fill(FillRule::evenodd);
         }, difference(rectangle(10, 10, 80, 60), polygon({{10, 40}, {50, 10}, {90, 40}, {50, 70}}))},
        {"squares that overlap at their sides and corners", [](Ctx& c) {
             for (int i = 0; i < SQUARE_COUNT; i++) {
                 const Rect square = overlapping_square(i);
                 c.rect(square.x, square.y, square.w, square.h);
             }
             c.fill(FillRule::evenodd);
         }, [](Vec2 p) {
             int squares_here = 0;
             // At (32, 20) two squares overlap, and at (32, 32) four. Both numbers are even, so
             // neither point is painted.
             for (int i = 0; i < SQUARE_COUNT; i++) squares_here += overlapping_square(i).contains(p);
             return squares_here % 2 == 1;
         }},
        {"a line in a round clip", [](Ctx& c) {
             c.arc(50, 50, 40, 0, TAU);
             c.clip();
             c.lineWidth = 12;
             c.lineJoin = Join::round;
             // trace() closes the outline, so the formula repeats the first point at its end to
             // get the third side.
             trace(c, {{20, 20}, {80, 20}, {50, 90}});
             c.stroke();
         }, common_part(disc(50, 50, 40), line({{20, 20}, {80, 20}, {50, 90}, {20, 20}}, 12))},
        {"light along a duck's back", crescent([](Ctx& c) { trace(c, DUCK); }, {1.4, 1.4}),
         difference(polygon(DUCK), [](Vec2 p) { return polygon_contains(DUCK, p - Vec2{1.4, 1.4}); }),
         10},  // some pixels are wrong at the thin tips
        {"light along a disc", crescent([](Ctx& c) { c.beginPath(); c.arc(50, 50, 40, 0, TAU); }, {6, 6}),
         difference(disc(50, 50, 40), disc(56, 56, 40)), 10},  // some pixels are wrong at the thin tips
        {"shade along a box", crescent([](Ctx& c) { c.beginPath(); c.rect(20, 20, 60, 40); }, {-7, -7}),
         difference(rectangle(20, 20, 60, 40), rectangle(13, 13, 60, 40))},
        {"a box that moves along its side", crescent([](Ctx& c) { c.beginPath(); c.rect(20, 20, 60, 40); }, {9, 0}),
         rectangle(20, 20, 9, 40)},
        {"a box that moves out of itself", crescent([](Ctx& c) { c.beginPath(); c.rect(20, 20, 60, 10); }, {12, 12}),
         rectangle(20, 20, 60, 10)},
        {"light on a wedge with its corners in anticlockwise order", crescent([](Ctx& c) { trace(c, {{20, 20}, {30, 90}, {90, 20}}); }, {8, 8}),
         difference(polygon({{20, 20}, {30, 90}, {90, 20}}), polygon({{28, 28}, {38, 98}, {98, 28}}))},
        {"a bend of 60 degrees with a round join", [](Ctx& c) {
             c.lineWidth = 30;
             c.lineJoin = Join::round;
             // The formula in line() has round ends, so the caps have to be round too.
             c.lineCap = Cap::round;
             c.moveTo(30, 80);
             c.lineTo(60, 28);
             c.lineTo(120, 28);
             c.stroke();
         }, line({{30, 80}, {60, 28}, {120, 28}}, 30)},
        {"a thick half circle", [](Ctx& c) {
             c.lineWidth = 30;
             // The line is 30 units wide around a radius of 20, so it reaches from 5 to 35 units
             // from the centre. Angles from PI to TAU are the upper half, because y points down,
             // and the flat ends lie at y = 60.
             c.arc(60, 60, 20, PI, TAU);
             c.stroke();
         }, difference(common_part(disc(60, 60, 35), rectangle(0, 0, 200, 60)), disc(60, 60, 5)), 4},
        {"a dashed circle that begins in a dash", [](Ctx& c) {
             // A dash is an eighth of the circle, about 31.4 units. A list with a single length
             // uses it for the gaps too, so four dashes and four gaps fit exactly around the
             // circle.
             constexpr double RADIUS = 40, DASH = TAU / 8 * RADIUS;
             c.lineWidth = 10;
             c.setLineDash({DASH});
             // Begins in the middle of a dash, so one half of that dash is drawn at the start of
             // the circle and the other at its end. Together they have to look like one dash.
             c.lineDashOffset = DASH / 2;
             c.arc(55, 55, RADIUS, 0, TAU);
             c.stroke();
         }, common_part(difference(disc(55, 55, 45), disc(55, 55, 35)), [](Vec2 p) {
             constexpr double DASH = TAU / 8, DASH_AND_GAP = 2 * DASH;  // radians
             // atan2() returns negative angles for the upper half, and fmod() would keep their
             // sign, so a full turn is added. At angle 0 the remainder is half a dash, which is in
             // the middle of a dash.
             const double angle = std::atan2(p.y - 55, p.x - 55) + TAU;
             return std::fmod(angle + DASH / 2, DASH_AND_GAP) < DASH;
         }), 12},
        {"a tight bend in a long curve", [](Ctx& c) {
             c.moveTo(10, 90);
             c.bezierCurveTo(230, 10, -30, 10, 190, 90);
             c.closePath();
             c.fill();
         }, polygon(long_curve), 2},
    };
    // Pixels per unit on screens that are 540, 1080, 1170 and 1440 pixels wide.
    constexpr double SCREEN_SCALES[] = {1, 2, 2.167, 2.667};
    for (const auto& test_case : cases)
        for (const double scale : SCREEN_SCALES) {
            // The cases leave their clips and line styles behind, so each drawing relies on
            // begin() to start from a fresh state.
            c.begin(scale);
            test_case.draw(c);
            c.end();
            const DrawList* const lists[] = {&c.commands()};
            // The background has to be white, because find_wrong_pixels() expects that outside of
            // the shape.
            render_frame(lists, "#ffffff");
            const Image image = screenshot();
            const WrongPixels wrong = find_wrong_pixels(image, test_case.covers, scale);
            // The limit holds for each scale separately. A failure doesn't end the test, so one
            // run reports all the cases that are wrong.
            EXPECT_LE(wrong.count, test_case.max_wrong_pixels)
                << test_case.name << " at scale " << scale << ", first at " << wrong.first.x << ", " << wrong.first.y;
            // Pictures with too many wrong pixels are saved in the folder that the environment variable COVER_PICTURES
            // names.
            const char* const folder = std::getenv("COVER_PICTURES");
            if (folder && wrong.count > test_case.max_wrong_pixels) {
                // Shortens the six decimals of to_string(): "2.167000" becomes "2.167".
                const std::string scale_text = std::to_string(scale).substr(0, 5);
                save_png(image, std::string(folder) + "/" + test_case.name + "-" + scale_text + ".png");
            }
        }
}

}  // namespace
}  // namespace tuft
