// Small things that all mini-games draw, in one style. They leave the context's state as it was; its path may change.
// Colours and parts come from figures/toolkit.h.
#pragma once
#include "canvas/ctx.h"
#include "figures/toolkit.h"
#include "rules/minigame/effects.h"
#include "rules/minigame/fip_motion.h"

namespace tuft {

// A shaded part with a line of its own width. y0 and y1 are its top and bottom.
void cel(Ctx& c, const Drawing& path, Colour fill, double y0, double y1, double line = 1.7);
// The same for the shapes that come all the time.
void cel_box(Ctx& c, const Rect& box, double r, Colour fill, double line = 1.7);
void cel_disc(Ctx& c, Vec2 at, double r, Colour fill, double line = 1.7);
void cel_shape(Ctx& c, std::initializer_list<Vec2> corners, Colour fill, double line = 1.7);
void cel_oval(Ctx& c, Vec2 at, double rx, double ry, Colour fill, double line = 1.7, double turned = 0);
// Strokes the current path as a rod, an arm or a tongue: so wide, with a line along both sides.
void cel_stroke(Ctx& c, Colour colour, double width, double line = 1.7);

// Light that adds to what lies below it. `middle`: its strength half way out.
void glow(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double alpha, double middle = 0.55);
// Colours that run into one another, from top to bottom or from left to right.
CanvasGradient downward(double y0, double y1, std::initializer_list<ColourStop> stops);
CanvasGradient rightward(double x0, double x1, std::initializer_list<ColourStop> stops);
// Darkens the corners of what can be seen.
void vignette(Ctx& c, const Rect& view, double alpha = 0.16);
// Covers all that can be seen.
void veil(Ctx& c, const Rect& view, Colour colour);

// Full shapes in the current fillStyle.
void fill_disc(Ctx& c, Vec2 at, double r);
void fill_oval(Ctx& c, Vec2 at, double rx, double ry, double turned = 0);
void fill_box(Ctx& c, const Rect& box, double r);

// A paper card with a shadow: what words, counters and icons stand on.
void card(Ctx& c, const Rect& box, double r, double shadow_alpha = 0.16, Colour fill = STYLE_D.cream);
// A round button.
void disc(Ctx& c, Vec2 at, double r, Colour fill = STYLE_D.cream);
void biscuit(Ctx& c, Vec2 at, double r);
// "+12" beside a biscuit, around a point.
void biscuits_won(Ctx& c, Vec2 at, double count, double size = 24);
// A star that was won, or the place for one.
void star_pip(Ctx& c, Vec2 at, double r, bool lit);
// Several of them, around a middle.
void star_row(Ctx& c, Vec2 middle, double apart, double r, std::initializer_list<bool> lit);
// An arrow with an open head, in the current line width.
void arrow(Ctx& c, Vec2 from, Vec2 to, Colour colour = INK);
// A hand that points up; its fingertip is 24 above `at`. The tapping one presses 1.6 times a second and sends out rings.
void finger(Ctx& c, Vec2 at, double size = 1);
void tapping_finger(Ctx& c, Vec2 at, double t, double size = 1);

// What flies about: particles, words, ripples.
void draw_effects(Ctx& c, const Effects& effects);
void draw_particle(Ctx& c, const Particle& particle);

// What to show of a Fip that turns around: into KatOptions::dir and turn.
Turn turn_shown(const FipTurn& turn);

}  // namespace tuft
