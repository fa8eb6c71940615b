// How a thing of the den is painted. Each has one painter, in the file of its family under den/art/things:
//
//     void bed_basket(Ctx& c, const Box& box, const Show& show) {
//         … the back of the basket
//         show.sit(c);                       // whoever lies in it lies here, between its rims
//         … its front
//     }
//
// A painter's picture follows from its arguments alone: no chance, no clock of its own. So it can be recorded and placed again.
// It leaves transform and clip as they were; styles it may change.
#pragma once
#include <functional>
#include <span>

#include "art/light.h"
#include "art/parts.h"
#include "canvas/ctx.h"
#include "rules/daily/day.h"
#include "rules/den/catalogue.h"
#include "rules/den/moving.h"
#include "rules/den/place.h"
#include "rules/save.h"
#include "rules/world/weather.h"

namespace tuft::den {

// What a thing is painted into. On the floor (0, 0) is the middle of its front edge: it stands on −d … 0 and rises above that.
// On the wall (0, 0) is the middle of its upper edge, and it hangs down to d.
struct Box {
    double w = CW, d = CD;
};

// What pictures of the den know of the world around it.
struct World {
    const Save& save;          // whose portrait hangs there, how many days it has been, what grows in the window box
    SkyState sky = {};
    daily::Time time = {};
};

// How a thing shows just now.
struct Show {
    const World& world;
    double t = 0;              // seconds: all that moves by itself is a formula of it
    bool in_use = false;       // by the Fip
    ThingSpring spring = {};
    std::function<void(Ctx&)> sitter = {};       // draws who sits on it, with the seat at (0, 0)
    Vec2 seat = {};                              // where that is, from rules/den/shape.h
    std::span<const WindowBird> birds = {};      // at this window
    bool watered = false;      // the window box
    double plants = 1;         // how large its plants are

    // Draws who sits on it, if anybody does. Once in a painter, after what lies behind the sitter and before what lies in front.
    void sit(Ctx& c) const {
        if (!sitter) return;
        auto kept = c.scope();
        c.translate(seat.x, seat.y);
        sitter(c);
    }
};

using Painter = void (*)(Ctx& c, const Box& box, const Show& show);

}  // namespace tuft::den
