// The Fip's head as the live drawing has it. It turns from a three-quarter face (toward +x) to a full front face.
// Head units: the skull reaches from x −14 to 15 and y −13 to 12, fluffy cheeks 2 farther to each side, ears up to y −20.
// Whoever draws it scales by FIP_HEAD.
#pragma once
#include "figures/fip.h"
#include "figures/internal/coat.h"

namespace tuft {

inline constexpr double FIP_HEAD = 1.14;

// All that a head's drawing depends on besides the look.
struct FipHead {
    double front = 0;                // 0: three-quarter face, 1: full front face
    double gaze = 0;                 // features move sideways by it
    FipEars ears = FipEars::upright;
    FipEyes eyes = FipEyes::open;
    double pupils = 0;               // how far they have widened, −1 to 1
    double ear_flick = 0;            // radians the far ear flicks back while it twitches
    double mouth = 0;                // how far it is open, 0 to 1
    bool tongue = false;
    bool happy = false, blink = false;
    bool drowsy = false;             // half-closed lids, unless something has caught its eye
    bool swaps_eye_colours = false;  // the head is mirrored, but eyes of two colours stay left and right

    uint64_t key() const;
    bool eyes_are_open() const { return !happy && !blink && eyes != FipEyes::closed; }
    // How far the features are shifted in the face.
    double feature_shift() const { return 2.4 * gaze - 3 * front; }
};

// Where an eye is painted in such a head: the far one, then the near one.
struct FipEye {
    Vec2 at;
    double rx, ry;
};
std::array<FipEye, 2> eyes_of(const FipHead& h);

// The coat's and the face's markings, inside the skull; the face moved sideways by `shift`.
void head_marks(Ctx& c, const Coat& coat, FaceMark face, double shift);
void draw_head(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& h);
// Its two parts: the ears, which turn around (±7, −8), and over their roots all the rest.
void draw_ears(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& h);
void draw_skull(Ctx& c, const Coat& coat, const FipLook& look, const FipHead& h);
// What it wears on head and neck; part of draw_skull.
void draw_wear(Ctx& c, const FipLook& look, const FipHead& h);

}  // namespace tuft
