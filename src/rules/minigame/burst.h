// Bursts of particles that fly up together. Each game lists its bursts in a table.
#pragma once
#include "base/random.h"
#include "base/range.h"
#include "rules/minigame/effects.h"

namespace tuft {

struct Burst {
    ParticleKind kind;
    Colour colour;
    Vec2 offset;        // from the point given to emit() to the middle of the burst
    Vec2 spread;        // largest random distance of a particle from that middle, to each side, and up and down
    double side_speed;  // highest random speed to either side, in units a second
    Range rise_speed;   // upward speed in units a second, random between these limits
    Range size;
    double life;        // seconds until a particle disappears
    double gravity;     // downward, in units a second squared

    void emit(Effects& effects, Vec2 at, int count, const Random& random) const;
};

}  // namespace tuft
