// Draws the Fip's human in the purple armchair, seen from the front, for several mini-games.
//
//     draw_seated_human(c, {.look = save.human, .x = 270, .y = 800, .t = clock, .mood = HumanMood::bliss});
//
// Mini-games that cover a part of the human, or aim at a hand, use these positions. They are relative to (x, y):
//     head       centre (0, −106)
//     torso      x −28 to 28, y −91 to −26
//     hands      (−24, −46) and (24, −46)
//     armchair   the back's upper edge is at y −94
#pragma once
#include <cstdint>
#include <optional>

#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

enum class HumanMood : uint8_t {
    relaxed,     // a small smile
    busy,        // bent over the phone, with the caption "scrolling…"
    scolding,    // says "Hey!"
    bliss,       // laughs with closed eyes, and hearts rise
    wide_eyed,   // wide eyes, and "!" in a speech bubble
    suspicious,  // one raised eyebrow, and "?" in a speech bubble
    coaxing,     // smiles and says "Psst!"
};

struct HumanOptions {
    HumanLook look = {};
    double x = 0, y = 0;                        // the point on the floor under the middle of the armchair
    double t = 0;                               // clock in seconds, for everything that moves by itself
    HumanMood mood = HumanMood::relaxed;
    double gaze = 0;                            // direction of the eyes, −1 (left) to 1 (right); not used if busy
    // If set, the human holds the feather wand. This is the lower end of its string, in the units of x and y.
    std::optional<Vec2> wand_string_end = {};
    bool bubble_on_right = false;               // whether the speech bubble is on the right of the head
    // Whether to draw the arms. A mini-game can leave out an arm and draw it itself. Left and right are as the viewer
    // sees them.
    bool draws_left_arm = true, draws_right_arm = true;
};

// Returns how much higher the hair is than flat hair, in units. This is above 0 for a bun and for curls. Speech bubbles
// and hearts are drawn higher by this distance.
double extra_hair_height(const HumanLook& look);

// Draws the human and the armchair. Keeps the context's state and transform, but replaces its current path.
void draw_seated_human(Ctx& c, const HumanOptions& options);

// Draws the head alone, for a pillow or an icon. half_width is half the width of the face.
void draw_human_face(Ctx& c, const HumanLook& look, Vec2 centre, double half_width, bool asleep = false,
                     HumanMood mood = HumanMood::relaxed);

}  // namespace tuft
