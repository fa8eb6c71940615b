// The Fip's coat: its colours as each part of it wears them, and the shapes and markings that every drawing of the Fip has alike.
#pragma once
#include "art/shapes.h"
#include "figures/rig/soft_part.h"
#include "rules/looks.h"

namespace tuft {

struct Coat {
    explicit Coat(const FipLook& look);

    Pattern pattern;
    Colour base, mark, second_mark;
    Colour outline;               // the outline of the coat
    Colour leg, paw, ear, tail;
    Colour face_mark;             // markings of the face: seen on any coat
    Colour cream;                 // a light chest and belly
    Colour eye_line, mouth_line;  // the face's lines, seen on whatever fur lies below them
    bool light_chest;             // has that chest, belly and muzzle: the pattern puts nothing in their place
    bool socks;                   // paws in the colour of the markings
    bool fluffy;
    double build_width;           // how broad the build is
    double belly_sag;             // how far the belly hangs
};

// A leg with its paw: it hangs from (0, 0), and the middle of the paw is `length` below.
void leg_path(Ctx& c, double length, double width);

// How far a plume reaches to one side and to the other of its middle, t going from 0 at its root to 1 at its tip: thin where it begins, full of soft locks
// farther out. `root`: how wide another tail would be there.
Vec2 plume_half_widths(double t, double root);
// The bands of a striped one: bent, as they go round it, and gone before its edge, where the hair is loose.
void plume_bands(Ctx& c, const Sides& plume, Colour colour);
// A tail with its markings, so wide at its root and at its tip.
void draw_tail_along(Ctx& c, const Coat& coat, const Curve& along, Tail tail, double root, double tip);

// A paw that hangs over an edge at y 0.
void hanging_paw(Ctx& c, const Coat& coat, double x);

// Markings of a body seen from the side, standing on y 0 or seated; x goes by `stretch`, sizes don't. Painted inside the body's shape.
void standing_marks(Ctx& c, const Coat& coat, double stretch);
void seated_marks(Ctx& c, const Coat& coat, double stretch);
// Markings of a body seen from the front: half_width to both sides of x 0, from top to bottom.
void front_marks(Ctx& c, const Coat& coat, double half_width, double top, double bottom, bool chest = true);
// A darker place that fades into the coat around it, as points do.
void fading_mark(Ctx& c, Colour colour, Vec2 at, double rx, double ry);
// The outline of its body: what `smooth` builds, with tufts along it where the coat is fluffy.
void fur_path(Ctx& c, const Coat& coat, DrawFunctionRef smooth);
// The soft locks of a fluffy chest.
void front_ruff(Ctx& c, const Coat& coat, double x, double y, double k = 1);
// The white shirt of a tuxedo. It lies over the tops of the forelegs.
void tuxedo_shirt(Ctx& c, const Coat& coat, Vec2 at);

}  // namespace tuft
