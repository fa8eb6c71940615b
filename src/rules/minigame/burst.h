// Bursts of particles that fly up together. A game keeps its bursts as the rows of a table.
#pragma once
#include "base/random.h"
#include "base/range.h"
#include "rules/minigame/effects.h"

namespace tuft {

struct Burst {
    ParticleKind kind;
    Colour colour;
    Vec2 offset;        // from the point that is given to emit()
    Vec2 spread;        // the particles start at random places, at most this far from there
    double side_speed;  // highest speed to either side, in units a second
    Range rise_speed;   // upward, in units a second
    Range size;
    double life;        // seconds
    double gravity;     // units a second squared

    void emit(Effects& effects, Vec2 at, int count, const Random& random) const;
};

}  // namespace tuft
