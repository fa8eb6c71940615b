// How the things of the den are painted. Each thing has a painter, in the file of its family in den/art/things:
//
//     void bed_basket(Ctx& c, const Box& box, const DrawState& state) {
//         … the back of the basket
//         state.draw_sitter(c);              // the Fip, if it lies in the basket
//         … the front of the basket
//     }
//
// and a row in its family's header, here den/art/things/beds.h:
//
//     void bed_basket(Ctx& c, const Box& box, const DrawState& state);
//     inline constexpr ThingArt BEDS[] = {{"bed_basket", bed_basket}, …};
//
// Parts that many things have in common are in den/art/shapes.h and art/props.h.
//
// The same arguments always give the same picture: a painter uses neither random numbers nor a clock. So most things
// are painted once, and then drawn from the cache. An ANIMATED thing is painted again in every frame. It draws the
// parts that don't change their shape with state.draw_cached_part:
//
//     void drip_duck(Ctx& c, const Box& box, const DrawState& state) {
//         soft_shadow(c, …);
//         c.rotate(rocking_angle(state) + 0.07 * std::sin(2.2 * state.t));
//         state.draw_cached_part(c, "duck", [](Ctx& c) { … });
//     }
//
// A painter has to restore the transform and the clip. It may change colours and line styles.
#pragma once
#include <functional>
#include <span>
#include <string_view>

#include "art/light.h"
#include "art/shading.h"
#include "base/hash.h"
#include "canvas/ctx.h"
#include "rules/daily/day.h"
#include "rules/den/measures.h"
#include "rules/den/thing.h"
#include "rules/den/thing_motion.h"
#include "rules/save.h"
#include "rules/world/weather.h"

namespace tuft::den {

// The area that a thing is painted into, in units.
// - On the floor, (0, 0) is the middle of the front edge. The thing stands on the cells from y = −d to 0, and can be
//   higher than them.
// - On the wall, (0, 0) is the middle of the upper edge. The thing hangs down to y = d.
struct Box {
    double w = CELL_WIDTH, d = CELL_DEPTH;
};

// Options for tests and measurements. Each one is switched on by the environment variable whose name is beside it.
struct DenRenderOptions {
    bool plain = false;           // DEN_WEB_LOOK: rooms, some things and the Fip are drawn in a simpler way
    bool repaint_things = false;  // DEN_PAINTED_ITEMS: things are painted in every frame, without the cache
    bool repaint_light = false;   // DEN_LIVE_LIGHT: the light is painted in every frame, without the cache

    static const DenRenderOptions& chosen();
};

// The surroundings that pictures of the den depend on.
struct SceneContext {
    const Save& save;          // for the looks of the Fip and its human, the days, and the plants in the window box
    SkyState sky = {};
    daily::Time time = {};
    DenRenderOptions options = DenRenderOptions::chosen();
    double side_margin = 0;    // units that are added to each side of a room, so that photos don't show its side walls
};

// The current state of the thing that is painted.
struct DrawState {
    const SceneContext& context;
    double t = 0;              // time in seconds, for parts that move by themselves
    bool in_use = false;       // whether the Fip is using the thing
    ThingMotion motion = {};

    // Draws the sitter: the Fip, if it sits or lies on the thing. Its seat is at (0, 0). Empty if the Fip isn't on the
    // thing.
    std::function<void(Ctx&)> sitter = {};
    Vec2 seat = {};            // the place where the Fip sits or lies, as returned by seat_offset()

    std::span<const WindowBird> birds = {};  // for a window: the birds at it
    bool watered = false;      // for the window box: whether drops of water fall on it
    bool on_sill = false;      // for the window box: whether it stands on a windowsill and needs no brackets
    bool is_icon = false;      // whether the thing is shown alone; a lamp then casts no light around it
    uint64_t cache_key = 0;    // identifies the cached parts of this thing

    // Draws a part of an ANIMATED thing from the cache. If the part isn't in the cache yet, `paint` draws it first. The
    // transform of `c` can move, turn and mirror the part. If the part doesn't always look the same, pass a hash of
    // everything that its look depends on, such as a colour, as `look`. The name only has to be unique within the
    // painter.
    void draw_cached_part(Ctx& c, std::string_view name, DrawFunctionRef paint, uint64_t look = 0) const {
        draw_cached(c, hash_of(cache_key, name, look), [&] { paint(c); });
    }

    // Draws the Fip, if it is on the thing. The painter of a thing with a seat calls this exactly once: after the parts
    // behind the Fip, before those in front of it, and outside of its own transforms and scopes.
    void draw_sitter(Ctx& c) const;
    // If this is set, draw_sitter calls it instead of `sitter`. Only used while the parts behind and in front of the
    // Fip are painted for the cache.
    std::function<void(Ctx&)> sitter_override = {};
};

using Painter = void (*)(Ctx& c, const Box& box, const DrawState& state);

// Flags for everything that a thing's picture depends on, in addition to its box and the Fip on it. They can be
// combined.
enum Dependencies : uint8_t {
    STILL = 0,     // the picture depends on nothing else
    // The picture depends on the time or on the thing's motion. This flag isn't needed for the squash, tilt, offset and
    // dent in ThingMotion, which work for every thing.
    ANIMATED = 1,
    LIT = 2,       // the picture depends on how dark it is outside
    PERSONAL = 4,  // the picture depends on the save: on the Fip, its human, or the number of days together
};

// A thing with its painter: {"moon_lamp", moon_lamp, ANIMATED | LIT}
struct ThingArt {
    ThingId id;
    Painter paint;
    int depends_on = STILL;
};

}  // namespace tuft::den
