// The Fip's human, drawn live: seated in the purple armchair and seen from the front.
//
//     draw_seated_human(c, {.look = save.human, .x = 270, .y = 800, .t = clock, .mood = HumanMood::bliss});
//
// Games cut parts of the figure out, or aim at its hands, by these places around the ground point, which stay what they are:
// the head around (0, −106); the torso from y −91 to −26, x −28 to 28; the hands at (±24, −46); the chair's back up to y −94.
#pragma once
#include <cstdint>
#include <optional>

#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

enum class HumanMood : uint8_t {
    relaxed,     // a calm face that looks about
    busy,        // bent over the phone, "scrolling…"
    scolding,    // "Hey!"
    bliss,       // laughing with closed eyes, hearts rising
    wide_eyed,   // wide eyes, "!"
    suspicious,  // one brow raised, "?"
    coaxing,     // a smile and "Psst!"; the wand itself is held whenever `wand` is given
};

struct HumanOptions {
    HumanLook look = {};                                 // who it is
    double x = 0, y = 0;                                 // the floor point under the middle of the chair
    double t = 0;                                        // its clock in seconds
    HumanMood mood = HumanMood::relaxed;
    double gaze = 0;                                     // where it looks, −1 (left) to 1; nowhere while busy
    std::optional<Vec2> wand_string_end = {};            // holds the feather wand, whose string ends here; in the units of x and y
    bool bubble_on_right = false;                        // what it says hangs over its other shoulder: for games whose Fip gets in the way
    bool draws_left_arm = true, draws_right_arm = true;  // as we see them; a game may have the human do something with one, and paint it itself
};

// How far a bun or curls rise above other hair, in the figure's own units: words and hearts keep out of them.
double extra_hair_height(const HumanLook& look);

// Draws the human and its chair. State and transform of the context stay as they were; its path doesn't.
void draw_seated_human(Ctx& c, const HumanOptions& o);

// Its head alone, on a pillow or as a small sign. r: half the face's width.
void draw_human_face(Ctx& c, const HumanLook& look, Vec2 middle, double r, bool asleep = false, HumanMood mood = HumanMood::relaxed);

}  // namespace tuft
