#include "rules/minigame/burst.h"

namespace tuft {

void Burst::emit(Effects& effects, Vec2 at, int count, const Random& chance) const {
    const auto between = [&](double a, double b) { return a + chance() * (b - a); };
    while (count-- > 0)
        effects.add({.kind = kind,
                     .at = at + offset + Vec2{between(-spread.x, spread.x), between(-spread.y, spread.y)},
                     .velocity = {between(-side_speed, side_speed), -between(rise_speed.min, rise_speed.max)},
                     .size = between(size.min, size.max),
                     .colour = colour,
                     .life = life,
                     .gravity = gravity});
}

}  // namespace tuft
