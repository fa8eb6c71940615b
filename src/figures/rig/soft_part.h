// Furry body parts that bend: a trunk, a leg, a neck, a tail.
//
// A SoftPart is made once, as a straight shape. In every frame, a Bend maps its outline and its markings to the current
// joints, and draw_fur shades the result. The light comes from the upper left of the screen, as in shaded_part.
#pragma once
#include <array>
#include <optional>
#include <span>
#include <vector>

#include "art/shading.h"
#include "base/function_ref.h"

namespace tuft {

// ---- bending

// One end of a bent part.
struct Joint {
    Vec2 rest, at;                             // position of the joint in the straight part, and in the bent one
    double angle = 0;                          // how far the part is turned at the joint, in radians, clockwise
    double length_scale = 1, width_scale = 1;  // how much the part is stretched at the joint
};

// Maps the points of a straight part to those of the bent part. The axis of the part becomes a smooth curve from joint
// a to joint b. Beyond the joints, the bent part is straight.
class Bend {
public:
    Bend(const Joint& a, const Joint& b);
    Vec2 operator()(Vec2 point) const;

private:
    static constexpr int PIECES = 16;  // number of straight pieces that the curve is divided into
    struct CurvePoint {
        Vec2 at;
        Vec2 across;  // the vector that one unit of width is mapped to
    };
    // The axis of the straight part: its start, and vectors of length 1 along it and across it.
    Vec2 axis_start_, axis_direction_, axis_normal_;
    double length_;
    // The vectors that one unit of length along the axis is mapped to, before joint a and after joint b.
    Vec2 unit_before_, unit_after_;
    std::array<CurvePoint, PIECES + 1> curve_;
};

// ---- outlines

// The outline of a part, as two lines from its start to its end. Left and right are as seen when looking along the
// part. Both lines have the same number of points, and points with the same index lie opposite each other.
//
//      left    •──•──•──•
//     start    │  │  │  │    end
//      right   •──•──•──•
struct Sides {
    std::vector<Vec2> left, right;
    void clear() {
        left.clear();
        right.clear();
    }
};

// Builds the outline of a tube with round ends, around a smooth curve through `points`. The curve is divided into
// `pieces` straight pieces between two points. half_widths(t) returns the distance from the curve to the left side (as
// x) and to the right side (as y). t goes from 0 at the first point to 1 at the last one.
void build_tube(std::span<const Vec2> points, int pieces, FunctionRef<Vec2(double t)> half_widths, Sides& sides);

// ---- painting

struct FurStyle {
    double thickness = 20;                   // in units; a thicker part has wider bands of light and shade
    double shade = 0;                        // how much darker the part is, 0 to 1, for parts on the far side
    double highlight = 1;                    // opacity of the band of light, 0 to 1
    std::optional<Colour> line_colour = {};  // if empty, it is derived from the colour of the fur
    // The stretch of the outline that is drawn and shaded. The outline begins at the start of the part (0), goes along
    // its left side to its end (about 0.5), and back along its right side (1). Leave out the places where the part
    // grows out of another one.
    double line_from = 0, line_to = 1;
    double visible_from = 0;                 // position on the part, 0 to 1; everything before it is hidden
    std::function<void()> paint_marks = {};  // called after the fur is filled, and before it is outlined
};
void draw_fur(Ctx& c, const Sides& sides, Colour colour, const FurStyle& style);

// Records a drawing in the context's current units. Unlike with Ctx::record, the context's transform isn't part of the
// recording. The transform only decides how finely curves are divided.
Picture record_in_current_units(Ctx& c, DrawFunctionRef paint);

struct SoftPart {
    Sides sides = {};
    Picture marks = {};
    Colour colour;
};
// Makes a part from the straight shape that `path` builds. The part's axis goes from a to b, and its outline has
// `slices` cross sections. `marks` draws its markings, which are clipped to the part.
SoftPart make_soft_part(Ctx& c, Colour colour, DrawFunctionRef path, DrawFunctionRef marks, Vec2 a, Vec2 b,
                        int slices = 20);
// Records markings, clipped to a straight part. Pass the result to draw_marks.
Picture record_marks(Ctx& c, const Sides& part, DrawFunctionRef marks);

// Draws recorded markings, bent like their part. If mirror_height is set, the markings are turned upside down first: a
// point at y moves to mirror_height − y.
void draw_marks(Ctx& c, const Picture& marks, const Bend& bend, double alpha = 1,
                std::optional<double> mirror_height = {});
// Draws a part with its own markings, or with those that style.paint_marks draws.
void draw_soft_part(Ctx& c, const SoftPart& part, const Bend& bend, FurStyle style);
// Fills a part with the colour of its outline. `wider_bend` is a bend that makes the part slightly wider than it will
// be drawn. Draw the body and then the part itself over the result. Only a single outline around both then stays
// visible.
void draw_outline_behind(Ctx& c, const SoftPart& part, const Bend& wider_bend);

}  // namespace tuft
