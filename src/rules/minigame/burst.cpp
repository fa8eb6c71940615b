/*
 * Scatters particles at random around a point and hands them to Effects, which moves and ages
 * them.
 */
#include "rules/minigame/burst.h"

namespace tuft {

void Burst::emit(Effects& effects, Vec2 at, int count, const Random& random) const {
    const auto random_between = [&](double a, double b) { return a + random() * (b - a); };
    // Each particle draws five random numbers in this order: two for its place, then sideways
    // speed, upward speed and size. Another order would give different bursts from the same
    // numbers.
    for (int i = 0; i < count; i++) {
        const Vec2 shift = {random_between(-spread.x, spread.x), random_between(-spread.y, spread.y)};
        const double sideways = random_between(-side_speed, side_speed);
        const double upward = random_between(rise_speed.min, rise_speed.max);
        effects.add({.kind = kind,
                     .at = at + offset + shift,
                     .velocity = {sideways, -upward},
                     .size = random_between(size.min, size.max),
                     .colour = colour,
                     .life = life,
                     .gravity = gravity});
    }
}

}  // namespace tuft
