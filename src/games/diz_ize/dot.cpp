// The dots of light, the pointer, and the things that the human throws.
#include "art/props.h"
#include "art/toys.h"
#include "base/hash.h"
#include "games/diz_ize/picture.h"

namespace tuft::diz_ize {

static constexpr Colour RED = "#F2505E", PINK = "#F78AB0";

// ---- the dots ----

// Returns DotLook::flatness for a dot at this point. The dot is round on a wall, and an oval on the floor.
static double flatness_at(Vec2 point) {
    const Zone zone = target_at(point).zone;
    return is_vertical(zone) || zone == Zone::sofa_back ? 1 : 0.62;
}

void draw_dot(Ctx& c, Vec2 at, const DotLook& look) {
    const double flatness = look.flatness, size = look.size;
    const Colour colour = look.is_twin ? PINK : RED;
    const auto state = c.scoped_save();
    c.globalAlpha *= look.alpha;
    light_spot(c, at, 24 * size, 24 * size * flatness, colour, 0.6);
    // A dark rim, because some players can't distinguish the colours of the dot and the rug.
    fill_oval(c, mix(colour, INK, 0.45), at, 9 * size, 9 * size * flatness);
    fill_oval(c, colour, at, 7.4 * size, 7.4 * size * flatness);
    fill_oval(c, "rgba(255,190,200,.8)", at, 4.6 * size, 4.6 * size * flatness);
    fill_oval(c, "#FFF6F6", at - Vec2{1, flatness} * size, 2.6 * size, 2.6 * size * flatness);
}

static void dot_trail(Ctx& c, const Dot& dot) {
    for (const Dot::TrailPoint& point : dot.trail) {
        const double left = 1 - point.t / Dot::TrailPoint::SECONDS;
        const Colour colour = RED.with_alpha(float(0.4 * left));
        fill_oval(c, colour, point.at, 6 * left, 6 * left * flatness_at(point.at));
    }
}

static void twin_dot(Ctx& c, const Twin& twin) {
    const double seconds_from_ends = std::min(twin.t, Twin::MAX_SECONDS - twin.t);
    const double alpha = std::clamp(3 * seconds_from_ends, 0.0, 1.0);  // fades in and out
    draw_dot(c, twin.at, {.alpha = alpha, .size = 1.15, .flatness = flatness_at(twin.at), .is_twin = true});
}

void draw_dots(Ctx& c, const DotRun& run, DotLayer layer) {
    const bool below_table = layer == DotLayer::below_table;
    const Dot& dot = run.dot;
    const Vec2 at = dot.shown_at();
    if (!below_table && dot.is_lit) dot_trail(c, dot);
    const bool is_dot_below_table = is_under_table({.x = at.x, .floor_y = at.y});
    if (dot.is_lit && is_dot_below_table == below_table) {
        const double size = 1 + 0.06 * std::sin(9 * run.t) + 0.25 * run.beat_glow;
        draw_dot(c, at, {.alpha = dot.brightness, .size = size, .flatness = flatness_at(at)});
    }
    if (!below_table && run.twin) twin_dot(c, *run.twin);
}

// ---- the pointer ----

void draw_pointer(Ctx& c, const DotRun& run) {
    const bool is_on = run.dot.is_lit;
    const Vec2 points_at = is_on ? run.dot.at : Vec2{250, 524};
    const Vec2 direction = points_at - HAND;
    const auto state = c.scoped_save();
    {
        const auto pointer_state = c.scoped_save();
        c.translate(HAND.x, HAND.y - 2);
        c.rotate(std::atan2(direction.y, direction.x));
        c.scale(1.3);
        c.draw_cached_any_angle(hash_of("diz pointer", is_on), [&] {
            cel_box(c, {-6, -3.2, 24, 6.4}, 3, PALETTE.lilac_deep, 1.2);
            cel_box(c, {16, -3, 5, 6}, 1.5, "#E8E2EE", 1);
            if (is_on) light_spot(c, {22, 0}, 8, 8, RED, 0.7);
            fill_disc(c, is_on ? Colour("#FF6A78") : Colour("#C9A0A8"), {21.5, 0}, 1.8);
        });
    }
    const auto skin = run.options.human_look.skin;
    c.draw_cached(hash_of("diz hand", int(skin)), [&] { cel_oval(c, HAND, 6.4, 5.8, SKINS[skin], 1.6); });
}

// ---- thrown things ----

// Returns the position of something that flies from the human's hand to `to`. `progress` is from 0 to 1, and `height`
// is the height of the arc.
static Vec2 point_on_throw(Vec2 to, double progress, double height) {
    return THROWN_FROM + (to - THROWN_FROM) * progress - Vec2{0, height * std::sin(PI * progress)};
}

// Draws the treat in the air or on the floor. It gets smaller while the Fip eats it.
static void treat_on_stage(Ctx& c, const DotRun& run) {
    const Treat& treat = *run.treat;
    const bool is_eating = run.fip.action && run.fip.action->kind == Action::eat;
    const double left = is_eating ? 1 - run.fip.action->progress() : 1;
    const double flight = std::min(1.0, treat.t / Treat::FLIGHT_SECONDS);
    if (flight >= 1) soft_shadow(c, treat.lands_at.x, treat.lands_at.y + 2, 12 * left, 3, 0.25);
    const Vec2 at = point_on_throw(treat.lands_at - Vec2{0, 4}, flight, 110);
    if (left > 0.05) fish_treat(c, at, 1.4 * (0.4 + 0.6 * left));
}

// Draws a speech bubble in which the human offers the treat.
static void treat_bubble(Ctx& c, const Treat& treat) {
    constexpr double SECONDS = 2.2;
    const double alpha = std::clamp(std::min(4 * treat.t, 3 * (SECONDS - treat.t)), 0.0, 1.0);
    if (alpha <= 0) return;
    const auto state = c.scoped_save();
    c.globalAlpha *= alpha;
    draw_empty_speech_bubble(c, {258, 336, 54, 34}, {318, 384});
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 273, 347, 7);
    fish_treat(c, {294, 353}, 0.95);
}

static void thrown_toy(Ctx& c, const Toy& toy) {
    const double flight = std::clamp((toy.t - Toy::THROWN_AT) / (Toy::LANDS_AT - Toy::THROWN_AT), 0.0, 1.0);
    if (flight >= 1) soft_shadow(c, toy.lands_at.x, toy.lands_at.y + 1, 18, 4, 0.25);
    toy_mouse(c, point_on_throw(toy.lands_at, flight, 140), 1.3);
}

void draw_thrown_things(Ctx& c, const DotRun& run) {
    if (run.treat) {
        if (!run.treat->since_eaten) treat_on_stage(c, run);
        treat_bubble(c, *run.treat);
    }
    if (run.toy && run.toy->was_thrown && !run.toy->since_caught) thrown_toy(c, *run.toy);
}

}  // namespace tuft::diz_ize
