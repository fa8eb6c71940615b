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
    Colour face_mark;                // markings of the face; never equal to `base`, so that they are always visible
    Colour cream;                    // a chest that is lighter than `base`
    Colour eye_line, mouth_line;     // lines of closed eyes and of the mouth: light on dark fur, dark on any other
    bool has_light_chest;            // whether chest, belly and muzzle are lighter than `base`
    bool has_socks;                  // whether the paws have the colour of the markings
    bool is_fluffy;                  // whether the fur is long and has tufts
    double build_width;              // factor for the width of the body
    double belly_sag;                // how much lower the belly hangs than that of a classic build, in units
};

// Builds the path of a leg that hangs down from (0, 0). The centre of its paw is at (0, length).
void leg_path(Ctx& c, double length, double width);

// Returns how far a plume (a bushy tail) extends to the left and to the right of its middle line. t is the position on
// the tail, from 0 at its root to 1 at its tip. `root_width` is the width at the root of a tail that isn't bushy.
Vec2 plume_half_widths(double t, double root_width);
// Draws the bands of colour across the plume of a tabby Fip. The bands are curved, and end before the loose hair at the
// plume's edges.
void plume_bands(Ctx& c, const Sides& plume, Colour colour);
// Draws a tail with its markings. The curve `along` is the tail's middle line, from the root to the tip.
void draw_tail_along(Ctx& c, const Coat& coat, const Curve& along, Tail tail, double root_width, double tip_width);

// Draws a paw that hangs over an edge at y 0. `x` is the middle of the paw.
void hanging_paw(Ctx& c, const Coat& coat, double x);

// Draw the markings of a standing and of a seated body, seen from the side. The ground is at y 0. width_scale is the
// factor for the width of the body: it moves the markings apart, but doesn't change their size. The caller clips the
// markings to the body.
void standing_marks(Ctx& c, const Coat& coat, double width_scale);
void seated_marks(Ctx& c, const Coat& coat, double width_scale);
// Draws the markings of a body that is seen from the front. The middle of the body is at x 0. If `with_chest` is false,
// the light chest is left out. The caller clips the markings to the body.
void front_marks(Ctx& c, const Coat& coat, double half_width, double top, double bottom, bool with_chest = true);
// Draws an oval mark that fades into the surrounding fur.
void fading_mark(Ctx& c, Colour colour, Vec2 at, double rx, double ry);

// Builds the path of a body part. `smooth_path` builds its smooth outline. If the coat is fluffy, small tufts of fur
// are added along that outline.
void fur_path(Ctx& c, const Coat& coat, DrawFunctionRef smooth_path);
// Draws the locks of hair on the chest of a fluffy Fip.
void front_ruff(Ctx& c, const Coat& coat, double x, double y, double scale = 1);
// Draws the white chest of the tuxedo pattern. Call this after drawing the forelegs, because the chest covers their
// upper ends.
void tuxedo_shirt(Ctx& c, const Coat& coat, Vec2 at);

}  // namespace tuft
