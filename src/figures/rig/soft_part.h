// Parts of a jointed figure that bend: a trunk, a leg, a tail. Each is told once, straight. In every frame it is bent along its joints, and lit
// from the screen's upper left wherever it points, as shaded_part lights what stands still.
#pragma once
#include <array>
#include <optional>
#include <span>
#include <vector>

#include "art/shading.h"
#include "base/function_ref.h"

namespace tuft {

// Where a joint lies in the straight part, and where it is now. Angles in radians, clockwise.
struct Joint {
    Vec2 rest, at;
    double angle = 0;
    double length_scale = 1, width_scale = 1;  // how much longer and thicker the part is there
};

// Leads the points of a straight part to where they are when it is bent from joint a to joint b.
class Bend {
public:
    Bend(const Joint& a, const Joint& b);
    Vec2 operator()(Vec2 p) const;

private:
    static constexpr int STEPS = 16;
    struct Step {
        Vec2 at, across;
    };
    Vec2 rest_, along_, across_;  // the straight part's axis
    double length_;
    Vec2 before_, after_;         // how it goes on beyond the joints
    std::array<Step, STEPS + 1> steps_;
};

// The edges of a part, from one of its ends to the other: point i of one side lies across from point i of the other.
struct Sides {
    std::vector<Vec2> left, right;  // clockwise: along one, back along the other
    void clear() { left.clear(); right.clear(); }
};

// The edges of a tube around a smooth line through these points, which has so many pieces between two of them. `half(t)` says how far it reaches to one
// side and to the other, t going from 0 to 1 along it. Its ends are round.
void build_tube(std::span<const Vec2> points, int pieces, FunctionRef<Vec2(double t)> half, Sides& sides);

// How bent fur is painted.
struct FurStyle {
    double thickness = 20;                   // of the part: how wide its light and shadow are goes by it
    double shade = 0;                        // how much darker it is, lying on the far side
    double highlight = 1;                    // how clearly its lit edge shows
    std::optional<Colour> line_colour = {};  // in place of the ink that belongs to its colour
    double line_from = 0, line_to = 1;       // which share of its edge has a line and is shaded: not where it grows out of another part
    double visible_from = 0;                 // only what comes after this share of its length
    std::function<void()> paint_marks = {};  // painted on it, inside the outline
};
void paint_fur(Ctx& c, const Sides& sides, Colour colour, const FurStyle& style);

// Records what `paint` draws, as finely as the current transform shows it; for draw_bent its points are in the current units.
Picture record_in_current_units(Ctx& c, DrawFunctionRef paint);

// A part as it is told: straight.
struct SoftPart {
    Sides sides = {};
    Picture marks = {};
    Colour colour;
};
// It is cut into so many slices across the way from a to b.
SoftPart make_soft_part(Ctx& c, Colour colour, DrawFunctionRef path, DrawFunctionRef marks, Vec2 a, Vec2 b, int slices = 20);
// What `marks` paints, cut to the part: to be laid over it.
Picture record_marks(Ctx& c, const Sides& part, DrawFunctionRef marks);
// `over`: turned over, about half of this height.
void draw_marks(Ctx& c, const Picture& marks, const Bend& bend, double alpha = 1, std::optional<double> over = {});
// Where `style` paints no marks, the part's own.
void draw_soft_part(Ctx& c, const SoftPart& part, const Bend& bend, FurStyle style);
// The line around a part that grows out of another one, drawn before that one: so it is seen only where both together end. `larger`: the part's own bend,
// but wider by the line.
void draw_outline_behind(Ctx& c, const SoftPart& part, const Bend& larger);

}  // namespace tuft
