// What flies about when something happens: particles, words, ripples.
#pragma once
#include "canvas/ctx.h"
#include "rules/minigame/effects.h"

namespace tuft {

void draw_effects(Ctx& c, const Effects& effects);

}  // namespace tuft
