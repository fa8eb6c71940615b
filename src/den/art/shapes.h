// Shapes that many things of the den have in common, such as beds, bowls, faces, and hooks on the wall. There are also
// functions for the movement of things that the Fip uses. Leaves, flowers, pots and birds are in art/props.h, and
// materials such as wicker and yarn are in art/materials.h.
#pragma once
#include "art/materials.h"
#include "art/props.h"
#include "base/function_ref.h"
#include "den/art/thing.h"

namespace tuft::den {

// ---- movement

// Returns how deep the dent in a bed is, from 0 to 1. The dent is deeper while the Fip lies on the bed.
double dent_depth_of(const DrawState& state);
// Returns the angle in radians by which a toy leans after the Fip has batted it. `angle_per_sway` is the angle for a
// value of 1 in ThingMotion::sway.
double rocking_angle(const DrawState& state, double angle_per_sway = 0.3);
// Makes everything that is drawn after this call tremble while state.motion.excitement is above 0. The thing turns a
// little around its foot, whose y coordinate is `foot`.
void tremble(Ctx& c, const DrawState& state, double foot);
// Returns a value that goes from 0 to 1 and begins again, `times_per_second` times a second.
double repeating_phase(double t, double times_per_second);
// Returns the pose of a bird that visits the den to eat. A bird that `flies` flaps its wings. A bird that has landed
// pecks now and then.
BirdPose visiting_bird_pose(double t, bool flies);

// Returns the y coordinate of a thing's foot. The foot is `below` units in front of the middle of the thing's box.
inline double floor_y(const Box& box, double below = 6) { return below - box.d / 2; }

// ---- parts

// Draws the shadow of a dent in something soft. `dent` is from 0 (nothing is drawn) to 1. Call this in the pattern of a
// shaded_part, so that the shadow is clipped to that part.
void dent_shade(Ctx& c, Vec2 at, double rx, double ry, double dent);

// Returns a function that adds the oval to the path, for cel and shaded_part.
DrawFunction oval_path(const Oval& oval);
// Adds a drop of water to the path. `at` is the middle of its round part, which has the radius `r`. The tip of the drop
// is 2 r above that.
void drop_path(Ctx& c, Vec2 at, double r);

// Draws a face with closed eyes, pink cheeks and a small smile. `eye_distance` is from `at` to each eye.
void sleeping_face(Ctx& c, Vec2 at, double eye_distance);
void smiling_mouth(Ctx& c, Vec2 at, double half_width = 2);

// A round or oval bed with a padded rim. The Fip lies between the cushion and the front of the bed.
struct RoundBed {
    Oval rim;                       // the opening of the bed
    double depth = 14;              // units from the rim down to the floor
    Colour colour, cushion;
    DrawFunction on_front = {};     // draws a pattern on the front
    DrawFunction on_cushion = {};   // draws a pattern on the cushion
    DrawFunction inside = {};       // draws something that lies on the cushion, behind the Fip
};
void round_bed(Ctx& c, const DrawState& state, const RoundBed& bed);

// Draws a pet's bowl that stands at `foot`. `food` draws the contents, with (0, 0) at the middle of the opening. `mark`
// draws a pattern on the front.
void bowl(Ctx& c, Vec2 foot, Colour colour, DrawFunctionRef food, DrawFunctionRef mark = {});
inline constexpr Vec2 BOWL = {15.4, 4.2};  // half the width and half the height of the bowl's opening, in units

// ---- on the wall

// Calls `paint` to draw something that hangs from `at` and swings. For `paint`, `at` is the origin, and everything is
// turned by `angle` in radians.
template <class Paint>
void swinging(Ctx& c, Vec2 at, double angle, Paint&& paint) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    paint();
}

// Returns the curve of a cord that hangs between two points. `sag` is how far its middle is below the line between
// them.
Curve hanging_curve(Vec2 from, Vec2 to, double sag);
void cord(Ctx& c, const Curve& along, Colour colour, double width = 1.3);
// These two draw a small light bulb that hangs from `at`, and the light around it. `brightness` is from 0 to 1.
void bulb(Ctx& c, Vec2 at, Colour glass);
void bulb_light(Ctx& c, Vec2 at, double brightness);
// Draws a picture with its frame, cord and nail. `picture` draws inside of the frame, with (0, 0) at the middle of the
// lower edge of `opening`.
void framed_picture(Ctx& c, const Rect& frame, Colour wood, FunctionRef<void(Ctx&, const Rect& opening)> picture);
void wall_nail(Ctx& c, Vec2 at);
// Draws a hook at x = 0. `y` is the upper edge of its plate. Things hang from it at y + 16.
void wall_hook(Ctx& c, double y);

}  // namespace tuft::den
