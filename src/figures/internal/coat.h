// The Fip's coat: the colours of all body parts, and the shapes and markings that several drawings of the Fip share.
#pragma once
#include "art/shapes.h"
#include "figures/rig/soft_part.h"
#include "rules/looks.h"

namespace tuft {

struct Coat {
    explicit Coat(const FipLook& look);

    Pattern pattern;
    Colour base, mark, second_mark;  // the fur, and the markings of the pattern
    Colour outline;
    Colour leg, paw, ear, tail;
    Colour face_mark;                // never equal to `base`, so that marks of the face show on any coat
    Colour cream;                    // the colour of a light chest
    Colour eye_line, mouth_line;     // for lines in the face: light on dark fur
    bool light_chest;                // whether chest, belly and muzzle are lighter than `base`
    bool socks;                      // whether the paws have the colour of the markings
    bool fluffy;
    double build_width;              // factor for the width of the body
    double belly_sag;                // how much lower the belly hangs than that of a classic build, in units
};

// Builds the path of a leg that hangs down from (0, 0). The middle of its paw is `length` below.
void leg_path(Ctx& c, double length, double width);

// Returns how far a plume (a bushy tail) extends to the left and to the right of its middle line. t goes from 0 at the
// root to 1 at the tip. `root_width` is the width that a tail of the other kinds would have at its root.
Vec2 plume_half_widths(double t, double root_width);
// Draws the bands of a tabby's plume. They are curved, and end before the loose hair at its edges.
void plume_bands(Ctx& c, const Sides& plume, Colour colour);
// Draws a tail with its markings along a curve, which begins at the root.
void draw_tail_along(Ctx& c, const Coat& coat, const Curve& along, Tail tail, double root_width, double tip_width);

// Draws a paw that hangs over an edge at y 0.
void hanging_paw(Ctx& c, const Coat& coat, double x);

// These two draw the markings of a body that is seen from the side and stands or sits on y 0. width_scale moves the
// markings apart, but doesn't change their size. The caller clips them to the body.
void standing_marks(Ctx& c, const Coat& coat, double width_scale);
void seated_marks(Ctx& c, const Coat& coat, double width_scale);
// Draws the markings of a body seen from the front, whose middle is at x 0.
void front_marks(Ctx& c, const Coat& coat, double half_width, double top, double bottom, bool with_chest = true);
// Draws an oval mark that fades into the surrounding fur.
void fading_mark(Ctx& c, Colour colour, Vec2 at, double rx, double ry);

// Builds the outline of a body part. A fluffy coat adds small tufts along the smooth outline.
void fur_path(Ctx& c, const Coat& coat, DrawFunctionRef smooth_path);
// Draws the locks on the chest of a fluffy Fip.
void front_ruff(Ctx& c, const Coat& coat, double x, double y, double scale = 1);
// Draws the white chest of the tuxedo pattern. Draw it after the forelegs, whose upper ends it covers.
void tuxedo_shirt(Ctx& c, const Coat& coat, Vec2 at);

}  // namespace tuft
