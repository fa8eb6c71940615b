// Draws the Fip's head for draw_fip, FipFigure and draw_liquid_fip. The head can be drawn in a three-quarter view,
// which faces right, in a full front view, and in any view between the two.
//
// The head has its own units: the caller scales the context by FIP_HEAD first. In these units, the skull extends from x
// −14 to 15 and from y −13 to 12, and the ears up to y −20. A fluffy coat makes each cheek about 2 units wider.
#pragma once
#include "figures/fip.h"
#include "figures/internal/coat.h"

namespace tuft {

inline constexpr double FIP_HEAD = 1.14;

// Everything that changes the picture of a head, apart from the look.
struct FipHead {
    double front = 0;                // how far the head faces the viewer: 0 three-quarter view, 1 full front view
    double gaze = 0;                 // −1 to 1; moves all features of the face sideways
    FipEars ears = FipEars::upright;
    FipEyes eyes = FipEyes::open;
    double pupils = 0;               // −1 (narrow) to 1 (wide)
    double ear_flick = 0;            // radians by which the far ear is turned back, if `ears` is FipEars::twitch
    double mouth = 0;                // how far the mouth is open, 0 to 1
    bool tongue = false;
    bool happy = false, blink = false;
    bool drowsy = false;             // whether the eyes are half closed, unless `eyes` says something else
    // Whether to exchange the colours of the two eyes. Set this for a mirrored head whose eyes differ in colour, so
    // that each eye keeps its own colour.
    bool swaps_eye_colours = false;

    // Returns a key for cached drawings of this head.
    uint64_t key() const;
    bool eyes_are_open() const { return !happy && !blink && eyes != FipEyes::closed; }
    // Returns how far eyes, nose and mouth are moved to the right, in the head's units.
    double feature_shift() const { return 2.4 * gaze - 3 * front; }
};

struct FipEye {
    Vec2 at;
    double rx, ry;
};
// Returns the positions and sizes of both eyes. The eye farther from the viewer comes first.
std::array<FipEye, 2> eyes_of(const FipHead& head);

// Draws the markings of the head. Markings of the face are moved to the right by `shift` units. The caller clips all
// markings to the skull.
void head_marks(Ctx& c, const Coat& coat, FaceMark face, double shift);
void draw_head(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head);
// Draw the two halves of the work of draw_head: first the ears, then the skull with the face. FipFigure calls them
// separately, because it turns the ears around the points (±7, −8).
void draw_ears(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head);
void draw_skull(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head);
// Draws the collar and the accessory. draw_skull calls it.
void draw_wear(Ctx& c, const FipLook& look, const FipHead& head);

}  // namespace tuft
