// Particles that fly up together when something happens. A game keeps its bursts as the rows of a table.
#pragma once
#include "base/random.h"
#include "base/range.h"
#include "rules/minigame/effects.h"

namespace tuft {

struct Burst {
    ParticleKind kind;
    Colour colour;
    Vec2 offset, spread;  // around the given point
    double side_speed;    // speed to either side
    Range rise_speed;     // and upward
    Range size;
    double life, gravity;

    void emit(Effects& effects, Vec2 at, int count, const Random& chance) const;
};

}  // namespace tuft
