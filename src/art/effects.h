// Draws the decorations that appear for a moment in a mini-game: particles, ripples and floating words.
#pragma once
#include "canvas/ctx.h"
#include "rules/minigame/effects.h"

namespace tuft {

void draw_effects(Ctx& c, const Effects& effects);

}  // namespace tuft
