// Everything on the pane: drops with and without faces, hints for beginners, and marks where something has happened.
#include <algorithm>

#include "games/vezazavo_vedu/picture.h"

namespace tuft::vezazavo_vedu {

static constexpr Colour PINK = "#F2A7B8", CREAM = "#FFF6EC";

static Colour faded_white(double alpha) { return Colour("#fff").with_alpha(float(alpha)); }

// ---- one drop

// Adds the outline of a drop to the path. Its tip points up, because the drop runs down.
static void drop_path(Ctx& c, double r, const DropLook& look) {
    if (look.is_round) {
        c.arc(0, 0, r, 0, TAU);
        return c.closePath();
    }
    // With no stretch the tip is 1.05 radii above the centre, and with the greatest stretch that
    // look_of() sets, 0.9, it is 1.95 radii above. The lower half stays a half circle, so a fast
    // drop gets longer only at its top.
    const double tip = r * (1.05 + look.stretch);
    c.moveTo(0, -tip);
    c.bezierCurveTo(0.5 * r, -0.62 * tip, r, -0.42 * r, r, 0);
    c.arc(0, 0, r, 0, PI);
    c.bezierCurveTo(-r, -0.42 * r, -0.5 * r, -0.62 * tip, 0, -tip);
    c.closePath();
}

static void ears(Ctx& c, double r, double stretch) {
    const double size = 0.72 * r;
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.translate(0.62 * side * r, -0.6 * r - 0.25 * stretch * r);
        c.rotate(0.4 * side);
        // `scale` makes an ear narrower and lower but leaves its base at 0.3 * size, so that the
        // pink inside stands on the same base line as the ear.
        const auto ear_path = [&](double scale) {
            c.beginPath();
            c.moveTo(-0.56 * scale * size, 0.3 * size);
            c.quadraticCurveTo(-0.4 * scale * size, -0.5 * scale * size, 0, -0.85 * scale * size);
            c.quadraticCurveTo(0.4 * scale * size, -0.5 * scale * size, 0.56 * scale * size, 0.3 * size);
            c.closePath();
        };
        ear_path(1);
        c.fillStyle = "rgba(214,238,250,.97)";
        c.fill();
        c.strokeStyle = mix(PALETTE.sky_deep, INK, 0.45);
        c.lineWidth = 1.2;
        c.stroke();
        ear_path(0.55);  // the pink inside
        c.fillStyle = "rgba(244,179,176,.9)";
        c.fill();
    }
}

struct WaterColours {
    Colour shadow;
    Colour centre, middle, edge;  // a gradient from the drop's centre to its edge
    Colour reflection;            // the lawn behind the window, as it appears in the drop
    Colour outline;
};
static WaterColours blue_water() {
    return {.shadow = "rgba(60,90,130,.13)",
            .centre = "rgba(252,255,255,.96)",
            .middle = "rgba(208,236,250,.86)",
            .edge = "rgba(120,186,226,.92)",
            .reflection = "rgba(140,203,160,.32)",
            .outline = mix(PALETTE.sky_deep, INK, 0.42).with_alpha(0.85f)};
}
static WaterColours lilac_water() {
    return {.shadow = "rgba(90,60,120,.14)",
            .centre = "rgba(255,250,255,.95)",
            .middle = "rgba(230,214,240,.88)",
            .edge = "rgba(170,140,205,.92)",
            .reflection = "rgba(150,116,196,.3)",
            .outline = mix(PALETTE.lilac_deep, INK, 0.45).with_alpha(0.85f)};
}

static void shadow_on_pane(Ctx& c, double r, const DropLook& look, Colour colour) {
    const auto kept = c.scoped_save();
    c.translate(0.22 * r, 0.3 * r);
    c.beginPath();
    drop_path(c, 1.02 * r, look);
    c.fillStyle = colour;
    c.fill();
}

// Draws a drop without its face. The gobbler is lilac, and all other drops are blue.
static void drop_body(Ctx& c, double r, const DropLook& look) {
    const WaterColours colours = look.face == DropLook::gobbler ? lilac_water() : blue_water();
    shadow_on_pane(c, r, look, colours.shadow);
    // The ears come before the body, which then covers their lower ends.
    if (look.has_ears) ears(c, r, look.stretch);

    CanvasGradient body = c.createRadialGradient(-0.15 * r, 0.45 * r, 0.1 * r, 0, 0.1 * r, 1.35 * r);
    body.addColorStop(0, colours.centre);
    body.addColorStop(0.5, colours.middle);
    body.addColorStop(1, colours.edge);
    c.beginPath();
    drop_path(c, r, look);
    c.fillStyle = body;
    c.fill();
    if (r > 4) {
        // A drop of water shows the garden upside down, so the lawn is at the top.
        const auto kept = c.scoped_save();
        // The path from the fill above is still current here. The clip ends with this block, as it
        // would otherwise cut off the outer half of the outline.
        c.clip();
        c.fillStyle = colours.reflection;
        fill_oval(c, {0, -0.55 * r}, 1.1 * r, 0.5 * r);
    }
    c.beginPath();
    drop_path(c, r, look);
    c.strokeStyle = colours.outline;
    c.lineWidth = r > 4 ? 1.3 : 1;
    c.stroke();

    // two highlights
    c.fillStyle = "rgba(255,255,255,.95)";
    fill_oval(c, {-0.38 * r, -0.3 * r}, 0.3 * r, 0.19 * r, -0.7);
    fill_disc(c, {0.45 * r, 0.48 * r}, std::max(0.7, 0.1 * r));
}

// Draws the gobbler's face: closed eyes, and a mouth that opens.
static void gobbler_face(Ctx& c, double r, double mouth_open) {
    const double eye_x = 0.3 * r, eye_y = 0.12 * r, eye_radius = std::max(1.1, 0.13 * r);
    c.lineWidth = 1.6;
    for (const double side : {-1.0, 1.0}) {
        c.beginPath();
        c.arc(side * eye_x, eye_y, 1.3 * eye_radius, 0.2 * PI, 0.8 * PI);
        c.stroke();
    }
    c.fillStyle = PALETTE.rose_deep;
    // A mouth_open of 1 makes the mouth 1.5 times as wide and 2.3 times as high as one of 0, so it
    // gets rounder as it opens.
    fill_oval(c, {0, eye_y + 0.34 * r}, 0.12 * r * (1 + 0.5 * mouth_open), 0.07 * r * (1 + 1.3 * mouth_open));
}

static void face(Ctx& c, double r, const DropLook& look) {
    c.strokeStyle = c.fillStyle = INK;
    c.lineCap = Cap::round;
    if (look.face == DropLook::gobbler) return gobbler_face(c, r, look.mouth_open);

    const double eye_x = 0.3 * r, eye_y = 0.12 * r, eye_radius = std::max(1.1, 0.13 * r);
    const double eye_height = look.face == DropLook::startled ? 1.25 : 1.12;  // relative to its width
    for (const double side : {-1.0, 1.0}) {
        fill_oval(c, {side * eye_x, eye_y}, eye_radius, eye_height * eye_radius);
        fill_disc(c, "#fff", {side * eye_x - 0.35 * eye_radius, eye_y - 0.4 * eye_radius}, 0.42 * eye_radius);
    }
    c.lineWidth = 1.1;
    c.beginPath();
    if (look.face != DropLook::own) {
        c.arc(0, eye_y + 0.16 * r, 0.13 * r, 0.15 * PI, 0.85 * PI);
        return c.stroke();
    }
    // The player's drop has a mouth like the Fip's, and pink cheeks.
    c.moveTo(-0.24 * r, eye_y + 0.264 * r);
    c.quadraticCurveTo(-0.12 * r, eye_y + 0.444 * r, 0, eye_y + 0.3 * r);
    c.quadraticCurveTo(0.12 * r, eye_y + 0.444 * r, 0.24 * r, eye_y + 0.264 * r);
    c.stroke();
    for (const double side : {-1.0, 1.0}) {
        fill_oval(c, "rgba(229,138,140,.45)", {0.55 * side * r, eye_y + 0.3 * r}, 0.15 * r, 0.09 * r);
    }
}

// Draws in coordinates with the drop's centre as the origin. Squeeze and glow are applied afresh
// in each call, while the body and the face come from a cached drawing.
void draw_drop(Ctx& c, Vec2 at, double r, const DropLook& look) {
    // This also stops radii of zero or less, for which the logarithm below has no finite result. A
    // drop can have such a radius when it has just begun to grow.
    if (r < 0.3) return;
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    // The height changes by the inverse of the width, so the area stays the same. A squeeze of
    // 1.25 gives 1.25 times the width and 0.8 times the height.
    c.scale(look.squeeze, 1 / look.squeeze);
    c.temporary_scale = {look.squeeze, 1 / look.squeeze};
    if (look.glow > 0) {
        const double ring_radius = r + 5 + 1.2 * std::sin(4 * look.t);
        light_spot(c, {0, 0}, 2.4 * r, 2.4 * r, "#FFF0B8", 0.95 * look.glow);
        ring(c, PALETTE.butter_deep.with_alpha(float(0.85 * look.glow)), 2, {0, 0.05 * r}, ring_radius);
    }
    // Size, stretch and mouth are rounded, so that drops that look nearly the same share one cached drawing.
    DropLook rounded = look;
    rounded.stretch = snapped(look.stretch, 0.05);
    rounded.mouth_open = snapped(look.mouth_open, 0.1);
    // Sizes are rounded on a logarithmic scale, so neighbouring cached sizes differ by about 5%
    // whether the drop is small or large. A radius of 12 gives step 50 and a cached radius of
    // about 12.18, and the scale of about 0.985 on the next line brings it back to 12.
    const double size_step = std::round(std::log(r) / 0.05), cached_r = std::exp(0.05 * size_step);
    c.scale(r / cached_r);
    // The key must hold every value that the cached drawing depends on. If drop_body() or face()
    // reads another field of the look, that field must be added here, or drops that differ in it
    // would share one picture. Squeeze, glow and time are left out because they are applied
    // outside the cached drawing.
    const auto key = hash_of("raindrop", size_step, look.face, look.has_ears, look.is_round, rounded.stretch,
                             rounded.mouth_open);
    c.draw_cached(key, [&] {
        drop_body(c, cached_r, rounded);
        // The cached radii next to this limit are about 5.75 and 6.05, so the face appears from a
        // real radius of about 5.9.
        if (rounded.face != DropLook::none && cached_r >= 5.9) face(c, cached_r, rounded);
    });
}

// ---- all drops

// Returns a change of DropLook::squeeze that makes a drop wobble for a moment after it has swallowed another one.
static double meal_wobble(const Race& race, const Drop& drop) {
    const double since_meal = race.t - drop.last_meal_at;
    if (drop.last_meal_at < 0 || since_meal >= 0.8) return 0;
    // A drop that grew from radius 10 to 12.5 has a growth of 0.2, so the wobble starts at 0.14.
    // At 0.8 seconds, where it is cut off, the exponential has reduced it to less than 2% of that,
    // so the end doesn't show.
    const double growth = 1 - drop.radius_before_meal / drop.radius;
    return 0.7 * growth * std::exp(-5 * since_meal) * std::cos(20 * since_meal);
}

// The first condition that holds decides, so the player's resting drop trembles in its own rhythm
// even while race.shake is above 0. The id shifts the phase, so that the drops don't move in step.
static double squeeze_of(const RaindropRun& run, const Drop& drop) {
    const Race& race = run.race;
    if (race.phase <= Race::counting_down) return 1 + 0.03 * std::sin(4 * run.t + 1.7 * drop.id);
    if (drop.id == race.own_id && drop.is_resting()) return 1 + 0.03 * std::sin(14 * run.t);
    if (race.shake > 0) return 1 + 0.08 * race.shake * std::sin(40 * run.t + drop.id);
    return 1;
}

// Returns the look of a racer or a running bead.
static DropLook look_of(const RaindropRun& run, const Drop& drop) {
    DropLook look = {.t = run.t};
    if (drop.id == run.race.own_id) {
        look.face = DropLook::own;
        look.has_ears = true;
        look.glow = 1;
    } else if (drop.kind == Drop::racer) {
        look.face = DropLook::rival;
    }
    if (drop.has_arrived()) {
        look.squeeze = 1.25;  // the drop lies flat on the sill
        return look;
    }
    // A speed of 70 gives a stretch of 0.5, and from 126 on the stretch stays at 0.9. A resting
    // drop keeps only a fifth of it.
    look.stretch = std::clamp(drop.velocity.length() / 140, 0.0, 0.9) * (drop.is_resting() ? 0.2 : 1);
    look.squeeze = squeeze_of(run, drop) + meal_wobble(run.race, drop);
    return look;
}

// Returns the radius with which a drop is drawn. It grows smoothly at the start of the level and after a meal.
static double drawn_radius(const RaindropRun& run, const Drop& drop) {
    const Race& race = run.race;
    if (drop.has_arrived()) return 1.05 * drop.radius;
    if (race.phase <= Race::counting_down) {
        const double pulse = 1 + 0.03 * std::sin(3 * run.t + drop.id);
        // Each id starts to grow about 0.09 seconds (0.12 / 1.3) after the one before it, so the
        // drops appear one after another.
        return drop.radius * ease_out_cubic(1.3 * race.t - 0.12 * drop.id) * pulse;
    }
    if (drop.last_meal_at < 0) return drop.radius;
    // After a meal, drop.radius already has its new value, so the drawing catches up over 0.2
    // seconds instead of jumping.
    return lerp(drop.radius_before_meal, drop.radius, smoothstep((race.t - drop.last_meal_at) / 0.2));
}

static void bead(Ctx& c, const Race& race, const Drop& drop) {
    const double growth = ease_out_cubic(4 * (race.t - drop.added_at));
    draw_drop(c, drop.at, drop.radius * (0.4 + 0.6 * growth), {.is_round = true});
}

// Draws the gobbler with the drops that it holds.
static void gobbler(Ctx& c, const RaindropRun& run, const Drop& gobbler) {
    const Race& race = run.race;
    const auto is_inside = [](const Drop& drop) { return drop.is_held() && !drop.is_gone; };
    const bool is_full = std::ranges::any_of(race.drops, is_inside);
    // The gobbler is drawn first, so that the drops it holds appear on top of it. Its mouth is
    // wide open while it holds a drop, and otherwise opens a little, up to 0.2, during half of
    // each cycle.
    draw_drop(c, gobbler.at, drawn_radius(run, gobbler),
              {.face = DropLook::gobbler,
               .squeeze = 1 + 0.03 * std::sin(2 * run.t),
               .mouth_open = is_full ? 1 : 0.2 * std::max(0.0, std::sin(1.2 * run.t))});

    for (const Drop& drop : race.drops) {
        if (!is_inside(drop)) continue;
        const auto kept = c.scoped_save();
        c.globalAlpha *= 0.8;
        DropLook look = {.is_round = true};
        if (drop.id == race.own_id) {
            look.face = DropLook::startled;
            look.has_ears = true;
        } else if (!drop.is_small()) {
            look.face = DropLook::rival;
        }
        // At 0.8 of its radius, a held drop shows its face only if its full radius is at least
        // about 7.4.
        draw_drop(c, drop.at, 0.8 * drop.radius, look);
    }
}

// Draws a racer or a running bead, unless it is in the gobbler.
static void running_drop(Ctx& c, const RaindropRun& run, const Drop& drop) {
    if (drop.is_gone || drop.is_held()) return;
    const DropLook look = look_of(run, drop);
    const double r = drawn_radius(run, drop), half_width = r * look.squeeze;
    // Keeps the squeezed width inside the pane: the centre of a drop with a radius of 12 and a
    // squeeze of 1.25 stays at least 15 units from the sides. Only the picture moves, and the
    // drop's place in the race is unchanged.
    const double x = std::clamp(drop.at.x, PANE.x + half_width, PANE.right() - half_width);
    draw_drop(c, {x, drop.at.y}, r, look);
}

// Draws from back to front: beads, the gobbler with what it holds, then the running drops.
// running_drop() skips held drops, so that they aren't drawn twice.
void draw_drops(Ctx& c, const RaindropRun& run) {
    const Race& race = run.race;
    for (const Drop& drop : race.drops)
        if (drop.kind == Drop::bead && !drop.is_gone) bead(c, race, drop);
    if (race.gobbler()) gobbler(c, run, *race.gobbler());
    for (const Drop& drop : race.drops) {
        const bool runs = drop.kind == Drop::racer || drop.kind == Drop::running_bead;
        if (runs && drop.id != race.own_id) running_drop(c, run, drop);
    }
    if (race.own_drop()) running_drop(c, run, *race.own_drop());  // the player's drop is in front of all others
}

// ---- hints

void draw_hints(Ctx& c, const RaindropRun& run) {
    const Race& race = run.race;
    if (run.phase != Run::Phase::play) return;
    const auto kept = c.scoped_save();
    if (race.phase == Race::choosing) {
        for (const Drop& racer : race.racers()) {
            const double pulse = (std::sin(3 * run.t + racer.id) + 1) / 2;
            ring(c, CREAM.with_alpha(float(0.35 + 0.4 * pulse)), 2.4, racer.at, racer.radius + 7 + 4 * pulse);
        }
        if (run.tutorial == RaindropRun::Tutorial::pick) {
            draw_finger_taps(c, race.largest_racer().at + Vec2{5, 36}, run.t);
        }
    } else if (race.phase == Race::running && run.tutorial == RaindropRun::Tutorial::tap) {
        draw_finger_taps(c, race.own_drop()->at + Vec2{4, 46}, run.t);
    }
}

// ---- marks

static void gulp_label(Ctx& c, const Mark& mark) {
    const auto kept = c.scoped_save();
    const double rise = 10 * mark.t;
    c.globalAlpha = std::clamp(1.1 - mark.t, 0.0, 1.0);
    draw_card(c, {mark.at.x + 14, mark.at.y - 58 - rise, 46, 24}, 12);
    c.fillStyle = PALETTE.plum;
    c.font = "700 14px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("gulp", mark.at.x + 37, mark.at.y - 41 - rise);
}

// Draws three lines behind the drop that was steered to the side.
static void swipe_lines(Ctx& c, const Mark& mark) {
    const double progress = mark.progress();
    for (int i = 0; i < 3; i++) {
        const double y = mark.at.y - 8 + 8 * i;
        const double from_x = mark.at.x - mark.direction * (30 + 4 * i);
        // The lines lie opposite to the direction of the move. Their far ends stay in place while
        // the near ends go from 12 to 22 units away, so the first line shrinks from 18 to 8 units
        // as it fades.
        const double to_x = mark.at.x - mark.direction * (12 + 10 * progress);
        line(c, CREAM.with_alpha(float(0.8 * (1 - progress))), 3, {{from_x, y}, {to_x, y}});
    }
}

static void draw_mark(Ctx& c, const Mark& mark) {
    const double progress = mark.progress();
    const Vec2 at = mark.at;
    switch (mark.kind) {
        case Mark::ripple: return ring(c, faded_white(0.85 * (1 - progress)), 2.4, at, 10 + 26 * progress);
        case Mark::weak_ripple: return ring(c, faded_white(0.85 * (1 - progress)), 2.4, at, 6 + 10 * progress);
        case Mark::splat: return ring(c, faded_white(0.5 * (1 - progress)), 1.2, at, 4 + 10 * progress);
        case Mark::paw: return paw_print(c, at, 10, faded_white(0.35 * (1 - progress)));
        case Mark::heart:
            c.fillStyle = PINK.with_alpha(float(std::clamp(1.1 - mark.t, 0.0, 1.0)));
            return heart(c, at.x + 10, at.y - 18 - 26 * mark.t, 6);
        case Mark::gulp: return gulp_label(c, mark);
        case Mark::puddle:
            // The puddle keeps its opacity of 0.6 until mark.t is 2, then fades to nothing at 3,
            // when it has grown from 12 to 30 units to each side.
            c.fillStyle = Colour("rgb(190,226,245)").with_alpha(float(0.6 * std::clamp(3 - mark.t, 0.0, 1.0)));
            return fill_oval(c, {at.x, at.y + 6}, 12 + 6 * mark.t, 3);
        case Mark::swipe: return swipe_lines(c, mark);
    }
}

// Draws the marks of one layer in the order in which they are stored, so later ones cover earlier
// ones. The saved state is restored at the end, because draw_mark() leaves its fill colour set.
void draw_marks(Ctx& c, const RaindropRun& run, Mark::Layer layer) {
    const auto kept = c.scoped_save();
    for (const Mark& mark : run.marks)
        if (mark.layer() == layer) draw_mark(c, mark);
}

}  // namespace tuft::vezazavo_vedu
