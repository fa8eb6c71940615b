// The Fip at work: using things, and busy with itself.
#pragma once
#include <optional>

#include "den/simulation/world.h"

namespace tuft::den {

// It has arrived at the thing for which it came. `walked_in`: from the cell before.
void begin_use(DenWorld& world, bool walked_in);

struct SelfWish {
    SelfAct self;
    bool directed = false;
    bool again = false;                // it was tapped just before
    std::optional<double> tap_x = {};
    std::string_view variant = {};     // in this way
};
void begin_self(DenWorld& world, const SelfWish& wish);

void play(DenWorld& world, double dt);
// Ends whatever it plays, as it is.
void cut(DenWorld& world);

// The thing on which it sits or lies.
std::optional<ThingRef> sits_on(const DenWorld& world);
// In a bed that has a head end its head lies there, whatever it does: elsewhere its face would be under the covers.
void lie_right(DenWorld& world);
// Where its feet are, in world units, and how high it is above that place.
Vec2 stands_at(const DenWorld& world);
double lifted(const DenWorld& world);

// So flat does a landing make it, with dust all round.
void land(DenWorld& world, double squash);

}  // namespace tuft::den
