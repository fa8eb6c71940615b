// Water on the pane: drops with faces, beads, and the short signs of what they do.
#include <algorithm>

#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static constexpr Colour PINK = "#F2A7B8", CREAM = "#FFF6EC";

// ---- one drop

// The tip points up, since it runs down.
static void shape(Ctx& c, double r, const DropLook& look) {
    if (look.round) {
        c.arc(0, 0, r, 0, TAU);
        return c.closePath();
    }
    const double tail = r * (1.05 + look.stretch);
    c.moveTo(0, -tail);
    c.bezierCurveTo(0.5 * r, -0.62 * tail, r, -0.42 * r, r, 0);
    c.arc(0, 0, r, 0, PI);
    c.bezierCurveTo(-r, -0.42 * r, -0.5 * r, -0.62 * tail, 0, -tail);
    c.closePath();
}

static void paint_ears(Ctx& c, double r, double stretch) {
    const double e = 0.72 * r;
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.translate(0.62 * side * r, -0.6 * r - 0.25 * stretch * r);
        c.rotate(0.4 * side);
        const auto ear = [&](double k) {
            c.beginPath();
            c.moveTo(-0.56 * k * e, 0.3 * e);
            c.quadraticCurveTo(-0.4 * k * e, -0.5 * k * e, 0, -0.85 * k * e);
            c.quadraticCurveTo(0.4 * k * e, -0.5 * k * e, 0.56 * k * e, 0.3 * e);
            c.closePath();
        };
        ear(1);
        c.fillStyle = "rgba(214,238,250,.97)";
        c.fill();
        c.strokeStyle = mix(PALETTE.sky_deep, INK, 0.45);
        c.lineWidth = 1.2;
        c.stroke();
        ear(0.55);
        c.fillStyle = "rgba(244,179,176,.9)";
        c.fill();
    }
}

// The garden shines through it upside down: light below, green above.
static void paint_water(Ctx& c, double r, const DropLook& look) {
    const bool lilac = look.face == DropLook::gobbler;
    {
        const auto kept = c.scoped_save();
        c.translate(0.22 * r, 0.3 * r);
        c.beginPath();
        shape(c, 1.02 * r, look);
        c.fillStyle = lilac ? Colour("rgba(90,60,120,.14)") : Colour("rgba(60,90,130,.13)");
        c.fill();
    }
    if (look.ears) paint_ears(c, r, look.stretch);
    CanvasGradient body = c.createRadialGradient(-0.15 * r, 0.45 * r, 0.1 * r, 0, 0.1 * r, 1.35 * r);
    body.addColorStop(0, lilac ? Colour("rgba(255,250,255,.95)") : Colour("rgba(252,255,255,.96)"));
    body.addColorStop(0.5, lilac ? Colour("rgba(230,214,240,.88)") : Colour("rgba(208,236,250,.86)"));
    body.addColorStop(1, lilac ? Colour("rgba(170,140,205,.92)") : Colour("rgba(120,186,226,.92)"));
    c.beginPath();
    shape(c, r, look);
    c.fillStyle = body;
    c.fill();
    if (r > 4) {
        const auto kept = c.scoped_save();
        c.clip();
        c.fillStyle = lilac ? Colour("rgba(150,116,196,.3)") : Colour("rgba(140,203,160,.32)");
        fill_oval(c, {0, -0.55 * r}, 1.1 * r, 0.5 * r);
    }
    c.beginPath();
    shape(c, r, look);
    c.strokeStyle = (lilac ? mix(PALETTE.lilac_deep, INK, 0.45) : mix(PALETTE.sky_deep, INK, 0.42)).with_alpha(0.85f);
    c.lineWidth = r > 4 ? 1.3 : 1;
    c.stroke();
    c.fillStyle = "rgba(255,255,255,.95)";
    fill_oval(c, {-0.38 * r, -0.3 * r}, 0.3 * r, 0.19 * r, -0.7);
    fill_disc(c, {0.45 * r, 0.48 * r}, std::max(0.7, 0.1 * r));
}

static void paint_face(Ctx& c, double r, const DropLook& look) {
    const double y = 0.12 * r, x = 0.3 * r, eye = std::max(1.1, 0.13 * r);
    c.strokeStyle = c.fillStyle = INK;
    c.lineCap = Cap::round;
    if (look.face == DropLook::gobbler) {
        c.lineWidth = 1.6;
        for (const double side : {-1.0, 1.0}) {
            c.beginPath();
            c.arc(side * x, y, 1.3 * eye, 0.2 * PI, 0.8 * PI);
            c.stroke();
        }
        c.fillStyle = PALETTE.rose_deep;
        return fill_oval(c, {0, y + 0.34 * r}, 0.12 * r * (1 + 0.5 * look.mouth), 0.07 * r * (1 + 1.3 * look.mouth));
    }
    const double high = look.face == DropLook::startled ? 1.25 : 1.12;
    for (const double side : {-1.0, 1.0}) {
        fill_oval(c, {side * x, y}, eye, high * eye);
        fill_disc(c, "#fff", {side * x - 0.35 * eye, y - 0.4 * eye}, 0.42 * eye);
    }
    c.lineWidth = 1.1;
    c.beginPath();
    if (look.face == DropLook::mine) {
        c.moveTo(-0.24 * r, y + 0.264 * r);
        c.quadraticCurveTo(-0.12 * r, y + 0.444 * r, 0, y + 0.3 * r);
        c.quadraticCurveTo(0.12 * r, y + 0.444 * r, 0.24 * r, y + 0.264 * r);
    } else {
        c.arc(0, y + 0.16 * r, 0.13 * r, 0.15 * PI, 0.85 * PI);
    }
    c.stroke();
    if (look.face != DropLook::mine) return;
    for (const double side : {-1.0, 1.0}) fill_oval(c, "rgba(229,138,140,.45)", {0.55 * side * r, y + 0.3 * r}, 0.15 * r, 0.09 * r);
}

void paint_drop(Ctx& c, Vec2 at, double r, const DropLook& look) {
    if (r < 0.3) return;
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(look.squeeze, 1 / look.squeeze);
    c.temporary_scale = {look.squeeze, 1 / look.squeeze};
    if (look.ring > 0) {
        light_spot(c, {0, 0}, 2.4 * r, 2.4 * r, "#FFF0B8", 0.95 * look.ring);
        ring(c, PALETTE.butter_deep.with_alpha(float(0.85 * look.ring)), 2, {0, 0.05 * r}, r + 5 + 1.2 * std::sin(4 * look.t));
    }
    // A drawing serves all drops of nearly its size and stretch.
    DropLook drawn = look;
    drawn.stretch = snapped(look.stretch, 0.05);
    drawn.mouth = snapped(look.mouth, 0.1);
    const double step = std::round(std::log(r) / 0.05), size = std::exp(0.05 * step);
    c.scale(r / size);
    c.draw_cached(hash_of("raindrop", step, look.face, look.ears, look.round, drawn.stretch, drawn.mouth), [&] {
        paint_water(c, size, drawn);
        if (drawn.face != DropLook::none && size >= 5.9) paint_face(c, size, drawn);
    });
}

// ---- all drops

static DropLook look_of(const RaindropRun& run, const Drop& d) {
    const Race& race = run.race;
    const bool own = d.id == race.mine;
    DropLook look = {.face = own ? DropLook::mine : d.kind == Drop::racer ? DropLook::rival : DropLook::none, .ears = own, .ring = double(own), .t = run.t};
    if (d.arrived >= 0) {  // it lies on the sill
        look.squeeze = 1.25;
        return look;
    }
    look.stretch = std::clamp(d.velocity.length() / 140, 0.0, 0.9) * (d.stuck > 0 ? 0.2 : 1);
    if (race.phase <= Race::ready) look.squeeze = 1 + 0.03 * std::sin(4 * run.t + 1.7 * d.id);
    else if (own && d.stuck > 0) look.squeeze = 1 + 0.03 * std::sin(14 * run.t);
    else if (race.shake > 0) look.squeeze = 1 + 0.08 * race.shake * std::sin(40 * run.t + d.id);
    // What it has swallowed sloshes about in it.
    const double since = race.t - d.fed;
    if (d.fed >= 0 && since < 0.8) look.squeeze += 0.7 * (1 - d.fed_from / d.radius) * std::exp(-5 * since) * std::cos(20 * since);
    return look;
}

static double radius_of(const RaindropRun& run, const Drop& d) {
    const Race& race = run.race;
    if (d.arrived >= 0) return 1.05 * d.radius;
    if (race.phase > Race::ready) {
        const double since = race.t - d.fed;
        return d.fed < 0 ? d.radius : lerp(d.fed_from, d.radius, smoothstep(since / 0.2));
    }
    return d.radius * ease_out_cubic(1.3 * race.t - 0.12 * d.id) * (1 + 0.03 * std::sin(3 * run.t + d.id));
}

static void paint_gobbler(Ctx& c, const RaindropRun& run, const Drop& g) {
    const Race& race = run.race;
    const auto inside = [](const Drop& d) { return d.held > 0 && !d.out; };
    const bool full = std::any_of(race.drops.begin(), race.drops.end(), inside);
    paint_drop(c, g.at, radius_of(run, g), {.face = DropLook::gobbler, .squeeze = 1 + 0.03 * std::sin(2 * run.t),
                                            .mouth = full ? 1 : 0.2 * std::max(0.0, std::sin(1.2 * run.t))});
    for (const Drop& d : race.drops) {
        if (!inside(d)) continue;
        const auto kept = c.scoped_save();
        c.globalAlpha *= 0.8;
        const bool own = d.id == race.mine;
        paint_drop(c, d.at, 0.8 * d.radius, {.face = own ? DropLook::startled : d.small() ? DropLook::none : DropLook::rival, .ears = own, .round = true});
    }
}

void paint_drops(Ctx& c, const RaindropRun& run) {
    const Race& race = run.race;
    for (const Drop& d : race.drops)
        if (!d.out && d.kind == Drop::bead) paint_drop(c, d.at, d.radius * (0.4 + 0.6 * ease_out_cubic(4 * (race.t - d.born))), {.round = true});
    if (const Drop* g = race.gobbler()) paint_gobbler(c, run, *g);
    const auto one = [&](const Drop& d) {
        if (d.out || d.held > 0) return;
        const DropLook look = look_of(run, d);
        const double r = radius_of(run, d), wide = r * look.squeeze;
        paint_drop(c, {std::clamp(d.at.x, PANE.x + wide, PANE.right() - wide), d.at.y}, r, look);
    };
    for (const Drop& d : race.drops)
        if (d.kind != Drop::bead && d.kind != Drop::gobbler && d.id != race.mine) one(d);
    if (race.own()) one(*race.own());
}

// ---- hints

void paint_hints(Ctx& c, const RaindropRun& run) {
    const Race& race = run.race;
    if (run.phase != Run::Phase::play) return;
    const auto kept = c.scoped_save();
    if (race.phase == Race::choose) {
        for (const Drop& d : race.racers()) {
            const double beat = (std::sin(3 * run.t + d.id) + 1) / 2;
            ring(c, CREAM.with_alpha(float(0.35 + 0.4 * beat)), 2.4, d.at, d.radius + 7 + 4 * beat);
        }
        if (run.tutorial == RaindropRun::Tutorial::pick) draw_finger_taps(c, race.largest().at + Vec2{5, 36}, run.t);
    } else if (race.phase == Race::running && run.tutorial == RaindropRun::Tutorial::tap) {
        draw_finger_taps(c, race.own()->at + Vec2{4, 46}, run.t);
    }
}

// ---- signs

static void paint_mark(Ctx& c, const Mark& mark) {
    const double k = mark.progress(), t = mark.t;
    const Vec2 at = mark.at;
    switch (mark.kind) {
        case Mark::ripple: return ring(c, Colour("#fff").with_alpha(float(0.85 * (1 - k))), 2.4, at, 10 + 26 * k);
        case Mark::faint: return ring(c, Colour("#fff").with_alpha(float(0.85 * (1 - k))), 2.4, at, 6 + 10 * k);
        case Mark::splat: return ring(c, Colour("#fff").with_alpha(float(0.5 * (1 - k))), 1.2, at, 4 + 10 * k);
        case Mark::paw: return paw_print(c, at, 10, Colour("#fff").with_alpha(float(0.35 * (1 - k))));
        case Mark::love:
            c.fillStyle = PINK.with_alpha(float(std::clamp(1.1 - t, 0.0, 1.0)));
            return heart(c, at.x + 10, at.y - 18 - 26 * t, 6);
        case Mark::gulp: {
            const auto kept = c.scoped_save();
            c.globalAlpha = std::clamp(1.1 - t, 0.0, 1.0);
            draw_card(c, {at.x + 14, at.y - 58 - 10 * t, 46, 24}, 12);
            c.fillStyle = PALETTE.plum;
            c.font = "700 14px Fredoka, sans-serif";
            c.textAlign = Align::center;
            return c.fillText("gulp", at.x + 37, at.y - 41 - 10 * t);
        }
        case Mark::puddle:
            c.fillStyle = Colour("rgb(190,226,245)").with_alpha(float(0.6 * std::clamp(3 - t, 0.0, 1.0)));
            return fill_oval(c, {at.x, at.y + 6}, 12 + 6 * t, 3);
        case Mark::swipe:
            for (int i = 0; i < 3; i++) {
                const double y = at.y - 8 + 8 * i;
                line(c, CREAM.with_alpha(float(0.8 * (1 - k))), 3, {{at.x - mark.way * (30 + 4 * i), y}, {at.x - mark.way * (12 + 10 * k), y}});
            }
    }
}

void paint_marks(Ctx& c, const RaindropRun& run, Mark::Place place) {
    const auto kept = c.scoped_save();
    for (const Mark& mark : run.marks)
        if (mark.place() == place) paint_mark(c, mark);
}

}  // namespace tuft::vezazavo_vedu
