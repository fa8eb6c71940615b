// Particles that fly up together when something happens. A game keeps its bursts as the rows of a table.
#pragma once
#include "base/random.h"
#include "rules/minigame/effects.h"

namespace tuft {

struct Burst {
    struct Span {
        double least, most;
    };
    Speck kind;
    Colour colour;
    Vec2 from, spread;  // around the given point
    double aside;       // speed to either side
    Span up;            // and upward
    Span size;
    double life, gravity;

    void fly(Effects& effects, Vec2 at, int count, const Random& chance) const;
};

}  // namespace tuft
