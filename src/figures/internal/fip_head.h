// The Fip's head, shared by draw_fip, the animated Fip and the liquid one. It can be drawn anywhere between a
// three-quarter view, which faces right, and a full front view.
//
// Units are the head's own: the skull extends from x −14 to 15 and from y −13 to 12, the ears up to y −20. A fluffy
// coat adds 2 to each cheek. The caller scales them by FIP_HEAD.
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
    double ear_flick = 0;            // FipEars::twitch: radians by which the far ear is turned back
    double mouth = 0;                // how far it is open, 0 to 1
    bool tongue = false;
    bool happy = false, blink = false;
    bool drowsy = false;             // half closes eyes that would be open
    bool swaps_eye_colours = false;  // for a mirrored head, so that the left eye keeps its own colour

    // Returns a key for cached drawings of this head.
    uint64_t key() const;
    bool eyes_are_open() const { return !happy && !blink && eyes != FipEyes::closed; }
    // Returns how far eyes, nose and mouth are moved to the right.
    double feature_shift() const { return 2.4 * gaze - 3 * front; }
};

struct FipEye {
    Vec2 at;
    double rx, ry;
};
// Returns the places of both eyes, the far one first.
std::array<FipEye, 2> eyes_of(const FipHead& head);

// Draws the markings of head and face, with those of the face moved to the right by `shift`. The caller clips them to
// the skull.
void head_marks(Ctx& c, const Coat& coat, FaceMark face, double shift);
void draw_head(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head);
// The two parts of draw_head, in this order. The animated Fip turns the ears around (±7, −8).
void draw_ears(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head);
void draw_skull(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& head);
// Draws the collar and the accessory. draw_skull calls it.
void draw_wear(Ctx& c, const FipLook& look, const FipHead& head);

}  // namespace tuft
