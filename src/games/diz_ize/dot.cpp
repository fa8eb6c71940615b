#include "art/props.h"
#include "art/toys.h"
#include "base/hash.h"
#include "games/diz_ize/picture.h"

namespace tuft::diz_ize {

static constexpr Colour RED = "#F2505E", PINK = "#F78AB0";

// Flat on the floor, round on a wall.
static double flatness(Vec2 at) {
    const Zone zone = spot_at(at).zone;
    return upright(zone) || zone == Zone::back ? 1 : 0.62;
}

void paint_dot(Ctx& c, Vec2 at, const DotLook& look) {
    const double flat = look.flat, s = look.size;
    const Colour colour = look.twin ? PINK : RED;
    const auto kept = c.scoped_save();
    c.globalAlpha *= look.alpha;
    light_spot(c, at, 24 * s, 24 * s * flat, colour, 0.6);
    fill_oval(c, mix(colour, INK, 0.45), at, 9 * s, 9 * s * flat);  // who can't tell red from the rug sees the rim
    fill_oval(c, colour, at, 7.4 * s, 7.4 * s * flat);
    fill_oval(c, "rgba(255,190,200,.8)", at, 4.6 * s, 4.6 * s * flat);
    fill_oval(c, "#FFF6F6", at - Vec2{1, flat} * s, 2.6 * s, 2.6 * s * flat);
}

void paint_dots(Ctx& c, const DotRun& run, bool below_table) {
    const Dot& dot = run.dot;
    const Vec2 at = dot.seen();
    if (!below_table && dot.lit)
        for (const Dot::Trace& trace : dot.trail) {
            const double left = 1 - trace.t / Dot::Trace::SECONDS;
            fill_oval(c, RED.with_alpha(float(0.4 * left)), trace.at, 6 * left, 6 * left * flatness(trace.at));
        }
    if (dot.lit && under_table({at.x, at.y}) == below_table)
        paint_dot(c, at, {.alpha = dot.shine, .size = 1 + 0.06 * std::sin(9 * run.t) + 0.25 * run.beat, .flat = flatness(at)});
    if (!below_table && run.twin) {
        const double alpha = std::clamp(3 * std::min(run.twin->t, Twin::LASTS - run.twin->t), 0.0, 1.0);
        paint_dot(c, run.twin->at, {.alpha = alpha, .size = 1.15, .flat = flatness(run.twin->at), .twin = true});
    }
}

void paint_pointer(Ctx& c, const DotRun& run) {
    const bool on = run.dot.lit;
    const Vec2 to = (on ? run.dot.at : Vec2{250, 524}) - HAND;
    const auto kept = c.scoped_save();
    {
        const auto held = c.scoped_save();
        c.translate(HAND.x, HAND.y - 2);
        c.rotate(std::atan2(to.y, to.x));
        c.scale(1.3);
        c.draw_cached_any_angle(hash_of("diz pointer", on), [&] {
            cel_box(c, {-6, -3.2, 24, 6.4}, 3, PALETTE.lilac_deep, 1.2);
            cel_box(c, {16, -3, 5, 6}, 1.5, "#E8E2EE", 1);
            if (on) light_spot(c, {22, 0}, 8, 8, RED, 0.7);
            fill_disc(c, on ? Colour("#FF6A78") : Colour("#C9A0A8"), {21.5, 0}, 1.8);
        });
    }
    c.draw_cached(hash_of("diz hand", int(run.options.human_look.skin)), [&] { cel_oval(c, HAND, 6.4, 5.8, SKINS[run.options.human_look.skin], 1.6); });
}

// ---- what is thrown

static Vec2 on_arc(Vec2 to, double p, double high) { return THROWN_FROM + (to - THROWN_FROM) * p - Vec2{0, high * std::sin(PI * p)}; }

void paint_thrown(Ctx& c, const DotRun& run) {
    if (const auto& treat = run.treat) {
        if (!treat->eaten) {
            const double p = std::min(1.0, treat->t / Treat::FLIGHT), left = run.fip.act && run.fip.act->kind == Act::eat ? 1 - run.fip.act->progress() : 1;
            if (p >= 1) soft_shadow(c, treat->to.x, treat->to.y + 2, 12 * left, 3, 0.25);
            if (left > 0.05) fish_treat(c, on_arc(treat->to - Vec2{0, 4}, p, 110), 1.4 * (0.4 + 0.6 * left));
        }
        const double fade = std::clamp(std::min(4 * treat->t, 3 * (2.2 - treat->t)), 0.0, 1.0);
        if (fade > 0) {
            const auto kept = c.scoped_save();
            c.globalAlpha *= fade;
            draw_empty_speech_bubble(c, {258, 336, 54, 34}, {318, 384});
            c.fillStyle = PALETTE.rose_deep;
            heart(c, 273, 347, 7);
            fish_treat(c, {294, 353}, 0.95);
        }
    }
    if (!run.toy || run.toy->got || !run.toy->thrown) return;
    const Toy& toy = *run.toy;
    const double p = std::clamp((toy.t - Toy::THROWN) / (Toy::LANDS - Toy::THROWN), 0.0, 1.0);
    if (p >= 1) soft_shadow(c, toy.to.x, toy.to.y + 1, 18, 4, 0.25);
    toy_mouse(c, on_arc(toy.to, p, 140), 1.3);
}

}  // namespace tuft::diz_ize
