// Shapes that many things of the den share: parts of beds, bowls, faces, and everything that hangs on the wall. How a
// thing moves when the Fip uses it is here, too. Leaves, flowers, pots and birds are in art/props.h, materials such
// as wicker and yarn in art/materials.h.
#pragma once
#include "art/materials.h"
#include "art/props.h"
#include "base/function_ref.h"
#include "den/art/thing.h"

namespace tuft::den {

// ---- movement

// Returns how deep a bed is pressed in, from 0 to 1.
double dent(const DrawState& state);
// Returns the angle in radians by which a toy leans after the Fip has batted it. `sways` is the angle for a sway of 1.
double rocking_angle(const DrawState& state, double sways = 0.3);
// Shakes everything that is drawn after it, while the Fip's paw excites the thing. `foot` is the y that keeps its
// place.
void tremble(Ctx& c, const DrawState& state, double foot);
// Returns a value that goes from 0 to 1 and begins again, `times_per_second` times a second.
double repeating_phase(double t, double times_per_second);
// Returns the pose of a bird that has come to eat. `flies`: whether it is still in the air.
BirdPose visiting_bird_pose(double t, bool flies);

// Returns the y at which a thing stands on the floor, `below` units in front of the middle of its box.
inline double floor_y(const Box& box, double below = 6) { return below - box.d / 2; }

// ---- parts

// Darkens the place where something soft is pressed in. `dent` is from 0 (nothing is drawn) to 1. Use it in the
// pattern of a part, which clips it to the part.
void dent_shade(Ctx& c, Vec2 at, double rx, double ry, double dent);

// Returns a function that adds the oval to the path, for cel and shaded_part.
DrawFunction oval_path(const Oval& oval);
// Adds a drop of water to the path. `at` is the middle of its round part, and its tip is 2 r above that.
void drop_path(Ctx& c, Vec2 at, double r);

// Draws a face with closed eyes, pink cheeks and a small smile. `eye_distance` is from `at` to each eye.
void sleeping_face(Ctx& c, Vec2 at, double eye_distance);
void smile(Ctx& c, Vec2 at, double half_width = 2);

// A round or oval bed with a padded rim. The Fip lies between the cushion and the front of the bed.
struct RoundBed {
    Oval rim;                       // the opening of the bed
    double depth = 14;              // from the rim to the floor
    Colour colour, cushion;
    DrawFunction on_front = {};     // draws a pattern on the front
    DrawFunction on_cushion = {};   // draws a pattern on the cushion
    DrawFunction inside = {};       // draws something that lies on the cushion, behind the Fip
};
void round_bed(Ctx& c, const DrawState& state, const RoundBed& bed);

// Draws a pet's bowl. `food` draws its contents around (0, 0), the middle of the opening, and `mark` a pattern on its
// front.
void bowl(Ctx& c, Vec2 foot, Colour colour, DrawFunctionRef food, DrawFunctionRef mark = {});
inline constexpr Vec2 BOWL = {15.4, 4.2};  // half the width and height of the opening

// ---- on the wall

// Calls `paint` with the transform of something that hangs from (0, 0) and swings by this angle in radians.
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
// Draw a small light bulb that hangs from `at`, and the light of it. `on` is the brightness from 0 to 1.
void bulb(Ctx& c, Vec2 at, Colour glass);
void bulb_light(Ctx& c, Vec2 at, double on);
// Draws a picture with its frame, cord and nail. `picture` draws inside of the frame, with (0, 0) at the middle of the
// lower edge of `opening`.
void framed_picture(Ctx& c, const Rect& frame, Colour wood, FunctionRef<void(Ctx&, const Rect& opening)> picture);
void nail(Ctx& c, Vec2 at);
// Draws a hook whose plate begins at y, in the middle of the box. Things hang from it at y + 16.
void hook(Ctx& c, double y);

}  // namespace tuft::den
