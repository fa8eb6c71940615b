// What comes again in the den's things: how they answer to the Fip, marks on their parts, paths, beds, and what hangs on the wall.
// Leaves, feathers, flowers, pots and birds are in art/props.h; what is woven, wound or stuffed in art/materials.h.
#pragma once
#include "art/materials.h"
#include "art/props.h"
#include "base/function_ref.h"
#include "den/art/thing.h"

namespace tuft::den {

// ---- how a thing answers

double dent(const DrawState& state);                               // how far a bed is pressed in, 0 to 1
double rocking_angle(const DrawState& state, double sways = 0.3);  // radians by which a batted toy leans on its foot
void tremble(Ctx& c, const DrawState& state, double foot);         // shakes the drawing while a paw excites the thing
double repeating_phase(double t, double a_second);                 // 0 to 1, again and again, as drops fall
BirdPose visiting_bird_pose(double t, bool flies);                 // what a bird does that has come to eat

// Where it stands on the floor: so far in front of its box's middle.
inline double floor_y(const Box& box, double below = 6) { return below - box.d / 2; }

// ---- marks; for the pattern of a part, which cuts them to its shape

// Where something soft gives in: a dark bowl that deepens with the dent and isn't there at 0.
void dent_shade(Ctx& c, Vec2 at, double rx, double ry, double dent);

// ---- paths, for cel and shaded_part

// Returns a function that adds the oval to the path.
DrawFunction oval_path(const Oval& oval);
// Of water: round about `at`, its tip 2 r above.
void drop_path(Ctx& c, Vec2 at, double r);

// ---- faces: many things of the den have one

// Eyes shut in content, so far to the left and right of `at`, with cheeks and a small smile below.
void sleeping_face(Ctx& c, Vec2 at, double apart);
void smile(Ctx& c, Vec2 at, double half_width = 2);

// ---- parts

// A bed with a rim all round. Whoever sleeps in it lies between the cushion and the front.
struct RoundBed {
    Oval rim;                    // the opening
    double depth = 14;           // from there down to the floor
    Colour colour, cushion;
    DrawFunction on_front = {};  // weave, holes, seams
    DrawFunction on_cushion = {};
    DrawFunction inside = {};    // lies on the cushion, behind the sleeper
};
void round_bed(Ctx& c, const DrawState& state, const RoundBed& bed);

// A pet's bowl on its foot; `food` paints what is in it, around the middle of its opening, whose half size is BOWL.
void bowl(Ctx& c, Vec2 foot, Colour colour, DrawFunctionRef food, DrawFunctionRef mark = {});
inline constexpr Vec2 BOWL = {15.4, 4.2};

// ---- on the wall

// Paints in a frame that hangs from `at` and swings.
template <class Paint>
void swinging(Ctx& c, Vec2 at, double angle, Paint&& paint) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.rotate(angle);
    paint();
}

// How a string hangs between two points: `line` draws it, `at` tells where flags and lamps go.
Curve hanging_curve(Vec2 from, Vec2 to, double sag);
void cord(Ctx& c, const Curve& along, Colour colour, double width = 1.3);
// A little lamp that hangs there, and its light: `on` 0 to 1.
void bulb(Ctx& c, Vec2 at, Colour glass);
void bulb_light(Ctx& c, Vec2 at, double on);
// A picture on its cord: `picture` paints inside the frame, whose opening has (0, 0) at the middle of its lower edge.
void framed_picture(Ctx& c, const Rect& frame, Colour wood, FunctionRef<void(Ctx&, const Rect& opening)> picture);
void nail(Ctx& c, Vec2 at);
// A hook on its plate, for what hangs below y + 16.
void hook(Ctx& c, double y);

}  // namespace tuft::den
