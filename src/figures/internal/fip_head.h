// The Fip's head, which draw_fip, FipFigure and draw_liquid_fip share. It can be drawn in a three-quarter view, which
// faces right, in a full front view, and in any view between the two.
//
// The head has its own units, and the caller scales the context by FIP_HEAD. In these units, the skull extends from x
// −14 to 15 and from y −13 to 12, and the ears up to y −20. A fluffy coat makes each cheek about 2 wider.
#pragma once
#include "figures/fip.h"
#include "figures/internal/coat.h"

namespace tuft {

inline constexpr double FIP_HEAD = 1.14;

// Everything that changes the picture of a head, apart from the look.
struct FipHead {
    double front = 0;                // 0: three-quarter view, 1: full front view
    double gaze = 0;                 // −1 to 1; moves all features of the face sideways
    FipEars ears = FipEars::upright;
    FipEyes eyes = FipEyes::open;
    double pupils = 0;               // −1 (narrow) to 1 (wide)
    double ear_flick = 0;            // for FipEars::twitch: radians by which the far ear is turned back
    double mouth = 0;                // how far the mouth is open, 0 to 1
    bool tongue = false;
    bool happy = false, blink = false;
    bool drowsy = false;             // half closes eyes that would be open
    bool swaps_eye_colours = false;  // for a mirrored head, so that the left eye keeps its own colour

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
// Returns the positions and sizes of both eyes, the far one first.
std::array<FipEye, 2> eyes_of(const FipHead& head);

// Draws the markings of head and face. Those of the face are moved to the right by `shift`. The caller clips them to
// the skull.
void head_marks(Ctx& c, const Coat& coat, FaceMark face, double shift);
void draw_head(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head);
// draw_head calls these two, first the ears and then the skull. FipFigure draws them separately, and turns the ears
// around (±7, −8).
void draw_ears(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head);
void draw_skull(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head);
// Draws the collar and the accessory. draw_skull calls it.
void draw_wear(Ctx& c, const FipLook& look, const FipHead& head);

}  // namespace tuft
