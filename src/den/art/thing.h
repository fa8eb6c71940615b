// How a thing of the den is painted. Each has one painter, in the file of its family under den/art/things:
//
//     void bed_basket(Ctx& c, const Box& box, const DrawState& state) {
//         … the back of the basket
//         state.draw_sitter(c);              // whoever lies in it lies here, between its rims
//         … its front
//     }
//
// and a row in its family's header, den/art/things/beds.h:
//
//     void bed_basket(Ctx& c, const Box& box, const DrawState& state);
//     inline constexpr ThingArt BED_PAINTERS[] = {{"bed_basket", bed_basket}, …};
//
// What comes again in them is in den/art/shapes.h and art/props.h.
//
// A painter's picture follows from its arguments alone: no chance, no clock of its own. So it can be recorded and placed again:
// a thing that keeps still is recorded as a whole. One that is ANIMATED is painted in every frame, so that its parts can sway and turn;
// what of it doesn't change by itself, it draws with state.draw_cached_part, from a recording.
//
//     void drip_duck(Ctx& c, const Box& box, const DrawState& state) {
//         soft_shadow(c, …);
//         c.rotate(rocking_angle(state) + 0.07 * std::sin(2.2 * state.t));
//         state.draw_cached_part(c, "duck", [](Ctx& c) { … });
//     }
//
// It leaves transform and clip as they were; styles it may change.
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

// What a thing is painted into. On the floor (0, 0) is the middle of its front edge: it stands on −d … 0 and rises above that.
// On the wall (0, 0) is the middle of its upper edge, and it hangs down to d.
struct Box {
    double w = CELL_WIDTH, d = CELL_DEPTH;
};

// Chosen from outside, by environment variables that hold anything at all.
struct DenRenderOptions {
    bool plain = false;           // DEN_WEB_LOOK: rooms with fewer shapes, a few plainer things, and a Fip without joints
    bool repaint_things = false;  // DEN_PAINTED_ITEMS: things are painted in every frame, not shown from recordings
    bool repaint_light = false;   // DEN_LIVE_LIGHT: so is the light

    static const DenRenderOptions& chosen();
};

// What pictures of the den know of the world around it.
struct SceneContext {
    const Save& save;        // whose portrait hangs there, how many days it has been, what grows in the window box
    SkyState sky = {};
    daily::Time time = {};
    DenRenderOptions options = DenRenderOptions::chosen();
    double side_margin = 0;  // the rooms are shown so much wider at each side: no photo ends at a side wall
};

// How a thing shows just now.
struct DrawState {
    const SceneContext& context;
    double t = 0;              // seconds: all that moves by itself is a formula of it
    bool in_use = false;       // by the Fip
    ThingMotion motion = {};
    std::function<void(Ctx&)> sitter = {};       // draws who sits on it, with the seat at (0, 0)
    Vec2 seat = {};                              // where that is, from rules/den/shape.h
    std::span<const WindowBird> birds = {};      // at this window
    bool watered = false;    // the window box,
    bool on_sill = false;    // which stands on a windowsill, not on its brackets
    bool is_icon = false;    // as an icon: without the light that it throws about the room
    uint64_t cache_key = 0;  // tells the recordings of its parts from those of other things

    // Draws a part of a thing that is ANIMATED from its recording. It may be moved, turned and mirrored; whatever else changes its look
    // belongs into `look`: hash_of(colour). Names are the painter's own.
    void draw_cached_part(Ctx& c, std::string_view name, DrawFunctionRef paint, uint64_t look = 0) const {
        draw_cached(c, hash_of(cache_key, name, look), [&] { paint(c); });
    }

    // Draws who sits on it, if anybody does. Once in a painter, after what lies behind the sitter and before what lies in front;
    // outside of the painter's own scopes and transforms.
    void draw_sitter(Ctx& c) const;
    std::function<void(Ctx&)> sitter_override = {};      // while a thing is recorded: called in place of `sitter`
};

using Painter = void (*)(Ctx& c, const Box& box, const DrawState& state);

// What a thing's picture follows, beside its box and who sits on it.
enum Dependencies : uint8_t {
    STILL = 0,
    ANIMATED = 1,  // time, or its motion: more than the squash, push and lean that every thing gets, and a bed's dent
    LIT = 2,       // how dark it is
    PERSONAL = 4,  // the save: the Fip, its human, the days
};

// A thing and its painter: {"moon_lamp", moon_lamp, ANIMATED | LIT}.
struct ThingArt {
    ThingId id;
    Painter paint;
    int depends_on = STILL;
};

}  // namespace tuft::den
