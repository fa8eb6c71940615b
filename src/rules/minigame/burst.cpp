#include "rules/minigame/burst.h"

namespace tuft {

void Burst::fly(Effects& effects, Vec2 at, int count, const Random& chance) const {
    const auto between = [&](double a, double b) { return a + chance() * (b - a); };
    while (count-- > 0)
        effects.add({.kind = kind,
                     .at = at + from + Vec2{between(-spread.x, spread.x), between(-spread.y, spread.y)},
                     .v = {between(-aside, aside), -between(up.least, up.most)},
                     .size = between(size.least, size.most),
                     .colour = colour,
                     .life = life,
                     .gravity = gravity});
}

}  // namespace tuft
