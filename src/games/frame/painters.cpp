/*
 * Draws the shared shapes, cards, icons and effects of the mini-games from a few building blocks.
 * The cel shapes differ in their path and all end in cel, which has it shaded between a top and a
 * bottom. Functions that change the style first take a scope, which puts the state back at their
 * end; the plain fills use the caller's fillStyle. A path outlives its fill, and several functions
 * count on that to stroke the outline of what they have just filled.
 */
#include "games/frame/painters.h"

#include <algorithm>

#include "base/numbers.h"

namespace tuft {

// ---- parts

void cel(Ctx& c, const Drawing& path, Colour fill, double y0, double y1, double line) {
    const auto kept = c.scope();
    // shaded_part takes no line width, so it is handed over through the context.
    c.lineWidth = line;
    shaded_part(c, path, fill, y0, y1);
}

void cel_box(Ctx& c, const Rect& box, double r, Colour fill, double line) {
    cel(c, [&](Ctx& c) { rr(c, box.x, box.y, box.w, box.h, r); }, fill, box.y, box.bottom(), line);
}

void cel_disc(Ctx& c, Vec2 at, double r, Colour fill, double line) { cel_oval(c, at, r, r, fill, line); }

// The shading runs from ry above the middle to ry below it, whatever `turned` is.
void cel_oval(Ctx& c, Vec2 at, double rx, double ry, Colour fill, double line, double turned) {
    cel(c, [&](Ctx& c) { c.ellipse(at.x, at.y, rx, ry, turned, 0, TAU); }, fill, at.y - ry, at.y + ry, line);
}

// The highest and lowest corners give the range of the shading: heights 5, 20 and 12 shade from 5
// to 20. There must be at least one corner, as both results are dereferenced.
void cel_shape(Ctx& c, std::initializer_list<Vec2> corners, Colour fill, double line) {
    const auto [top, bottom] = std::minmax_element(corners.begin(), corners.end(), [](Vec2 a, Vec2 b) { return a.y < b.y; });
    const auto path = [&](Ctx& c) {
        // The first corner is known by its address, so a later corner at the same place still gets
        // its line.
        for (const Vec2& corner : corners) &corner == corners.begin() ? c.moveTo(corner.x, corner.y) : c.lineTo(corner.x, corner.y);
        c.closePath();
    };
    cel(c, path, fill, top->y, bottom->y, line);
}

void cel_stroke(Ctx& c, Colour colour, double width, double line) {
    const auto kept = c.scope();
    c.strokeStyle = outline(colour);
    c.lineWidth = width + 2 * line;
    c.stroke();
    c.strokeStyle = colour;
    c.lineWidth = width;
    c.stroke();
}

// ---- light and shade

void glow(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double alpha, double middle) {
    const auto kept = c.scope();
    c.globalCompositeOperation = Composite::lighter;
    c.translate(at.x, at.y);
    // Squeezes the round gradient and its disc into an oval: rx 40 and ry 20 scale the height by
    // 0.5. rx must not be 0.
    c.scale(1, ry / rx);
    CanvasGradient light = c.createRadialGradient(0, 0, 0, 0, 0, rx);
    light.addColorStop(0, colour.with_alpha(float(alpha)));
    // With alpha 0.4 and middle 0.55 the light is 0.22 here. It falls to 0 at the rim, so the disc
    // shows no edge.
    light.addColorStop(0.45, colour.with_alpha(float(alpha * middle)));
    light.addColorStop(1, colour.with_alpha(0));
    c.fillStyle = light;
    fill_disc(c, {0, 0}, rx);
}

static CanvasGradient run_over(Vec2 from, Vec2 to, std::initializer_list<ColourStop> stops) {
    CanvasGradient colours;
    colours.p0 = from, colours.p1 = to;
    for (const ColourStop& stop : stops) colours.addColorStop(stop.at, stop.colour);
    return colours;
}

CanvasGradient downward(double y0, double y1, std::initializer_list<ColourStop> stops) { return run_over({0, y0}, {0, y1}, stops); }

CanvasGradient rightward(double x0, double x1, std::initializer_list<ColourStop> stops) { return run_over({x0, 0}, {x1, 0}, stops); }

void vignette(Ctx& c, const Rect& view, double alpha) {
    const auto kept = c.scope();
    const Vec2 middle = view.centre();
    // Half the diagonal, so the circle reaches the corners. A view of 300 by 400 gives 250: clear
    // within 112.5, and darkest at 255, just past the corners.
    const double r = std::hypot(view.w, view.h) / 2;
    CanvasGradient dark = c.createRadialGradient(middle.x, middle.y * 0.95, r * 0.45, middle.x, middle.y, r * 1.02);
    dark.addColorStop(0, shadow(0));
    dark.addColorStop(1, shadow(alpha));
    c.fillStyle = dark;
    c.fillRect(view.x, view.y, view.w, view.h);
}

void veil(Ctx& c, const Rect& view, Colour colour) {
    const auto kept = c.scope();
    c.fillStyle = colour;
    // Reaches 2 past each side, so that no strip stays open along the rim.
    c.fillRect(view.x - 2, view.y - 2, view.w + 4, view.h + 4);
}

// ---- plain shapes

void fill_disc(Ctx& c, Vec2 at, double r) {
    // The circle stays behind as the current path; disc strokes it after its last fill.
    c.beginPath();
    c.arc(at.x, at.y, r, 0, TAU);
    c.fill();
}

void fill_oval(Ctx& c, Vec2 at, double rx, double ry, double turned) {
    c.beginPath();
    c.ellipse(at.x, at.y, rx, ry, turned, 0, TAU);
    c.fill();
}

void fill_box(Ctx& c, const Rect& box, double r) {
    rr(c, box.x, box.y, box.w, box.h, r);
    c.fill();
}

// ---- things on cards

void card(Ctx& c, const Rect& box, double r, double shadow_alpha, Colour fill) {
    const auto kept = c.scope();
    c.fillStyle = shadow(shadow_alpha);
    fill_box(c, {box.x, box.y + 3, box.w, box.h}, r);
    c.fillStyle = fill;
    fill_box(c, box, r);
    c.fillStyle = "rgba(255,255,255,.7)";
    // A strip of light under the top edge, kept clear of the round corners: a box 100 wide with r
    // 10 gets one 88 wide, starting 6 in.
    fill_box(c, {box.x + 0.6 * r, box.y + 2, box.w - 1.2 * r, 3}, 1.5);
    c.strokeStyle = outline(STYLE_D.wallDeep);
    c.lineWidth = 1.4;
    // The box is traced again because the strip has replaced the path.
    rr(c, box.x, box.y, box.w, box.h, r);
    c.stroke();
}

void disc(Ctx& c, Vec2 at, double r, Colour fill) {
    const auto kept = c.scope();
    c.fillStyle = shadow(0.16);
    fill_disc(c, at + Vec2{0, 3}, r);
    c.fillStyle = fill;
    fill_disc(c, at, r);
    // A cream disc takes the outline of the wall colour, as cards do; others take one from their
    // own fill.
    c.strokeStyle = outline(fill == STYLE_D.cream ? STYLE_D.wallDeep : fill);
    c.lineWidth = 1.4;
    c.stroke();
}

void biscuit(Ctx& c, Vec2 at, double r) {
    cel_disc(c, at, r, "#F2C27A", 1.3);
    const auto kept = c.scope();
    c.fillStyle = "#C98A4E";
    // The chips are placed in parts of r: for r 10 the first is 3.5 left and 3 up, with radius
    // 1.6.
    for (const Vec2 chip : {Vec2{-0.35, -0.3}, Vec2{0.3, -0.2}, Vec2{0, 0.35}}) fill_disc(c, at + chip * r, 0.16 * r);
}

void biscuits_won(Ctx& c, Vec2 at, double count, double size) {
    const auto kept = c.scope();
    // The 26 here and the 6 below do not grow with size. At size 24 the biscuit's radius is about
    // 13, which leaves about 7 before the text.
    biscuit(c, at - Vec2{26, 0}, size * 0.54);
    c.fillStyle = INK;
    c.font = Font(size, 700);
    c.fillText("+" + number_text(mround(count)), at.x - 6, at.y + size * 0.375);
}

void star_pip(Ctx& c, Vec2 at, double r, bool lit) {
    const auto kept = c.scope();
    c.fillStyle = lit ? STYLE_D.butter : INK.with_alpha(0.16f);
    star(c, at.x, at.y, r);
    // The place for a star is just a faint fill; a star that was won also gets its outline, on the
    // path that star leaves.
    if (!lit) return;
    c.strokeStyle = outline(STYLE_D.butterDeep);
    c.lineWidth = r > 12 ? 1.8 : 1.2;
    c.stroke();
}

void star_row(Ctx& c, Vec2 middle, double apart, double r, std::initializer_list<bool> lit) {
    // Three stars 30 apart begin 30 left of the middle. The size becomes a double before the 1 is
    // taken off, so an empty list cannot wrap around.
    double x = middle.x - apart * (double(lit.size()) - 1) / 2;
    for (const bool one : lit) star_pip(c, {std::exchange(x, x + apart), middle.y}, r, one);
}

void arrow(Ctx& c, Vec2 from, Vec2 to, Colour colour) {
    const auto kept = c.scope();
    const double way = std::atan2(to.y - from.y, to.x - from.x);
    c.strokeStyle = colour;
    c.beginPath();
    c.moveTo(from.x, from.y);
    c.lineTo(to.x, to.y);
    // Both barbs are 9 long, whatever the arrow's length, and lean half a radian from the way
    // back. An arrow to the right has them about 7.9 back and 4.3 to the side.
    for (const double side : {-0.5, 0.5}) {
        c.moveTo(to.x, to.y);
        c.lineTo(to.x - 9 * std::cos(way + side), to.y - 9 * std::sin(way + side));
    }
    c.stroke();
}

void finger(Ctx& c, Vec2 at, double size) {
    const auto kept = c.scope();
    c.translate(at.x, at.y);
    // The hand is drawn in its own units, so its outline grows with size too.
    c.scale(size);
    c.beginPath();
    c.moveTo(-6, -16);
    c.quadraticCurveTo(-6, -24, 0, -24);
    c.quadraticCurveTo(6, -24, 6, -16);
    c.lineTo(6, 0);
    c.lineTo(12, 2);
    c.quadraticCurveTo(18, 6, 16, 16);
    c.lineTo(12, 28);
    c.lineTo(-10, 28);
    c.lineTo(-16, 10);
    c.quadraticCurveTo(-18, 4, -12, 4);
    c.lineTo(-6, 8);
    c.closePath();
    c.fillStyle = STYLE_D.cream;
    c.fill();
    c.strokeStyle = INK;
    c.lineWidth = 2.2;
    c.stroke();
}

void tapping_finger(Ctx& c, Vec2 at, double t, double size) {
    const auto kept = c.scope();
    // The part of the current beat that has passed, from 0 up to 1: t = 1 gives 0.6.
    const double p = 1.6 * t - std::floor(1.6 * t);
    c.strokeStyle = STYLE_D.plum.with_alpha(float(1 - p));
    c.lineWidth = 3 * size;
    c.beginPath();
    // The ring grows from 6 to 24 times size while it fades out, around a point just below the
    // fingertip. The hand is pressed down for the first quarter of the beat.
    c.arc(at.x, at.y - 18 * size, (6 + 18 * p) * size, 0, TAU);
    c.stroke();
    finger(c, at + Vec2{0, p < 0.25 ? 3 * size : 0}, size);
}

// ---- effects

void draw_particle(Ctx& c, const Particle& p) {
    const auto kept = c.scope();
    const double fade = p.fade();
    // Multiplied and not set, so that a fade of the caller still counts.
    c.globalAlpha *= fade;
    c.fillStyle = c.strokeStyle = p.colour;
    switch (p.kind) {
        case Speck::drop: fill_disc(c, p.at, p.size); break;
        // Dust spreads as it fades: its own size at fade 1, and 1.6 times that at 0.
        case Speck::dust: fill_disc(c, p.at, p.size * (1.6 - 0.6 * fade)); break;
        case Speck::ring:
            c.lineWidth = 2;
            c.beginPath();
            c.ellipse(p.at.x, p.at.y, 1.6 * p.size, 0.45 * p.size, 0, 0, TAU);
            c.stroke();
            break;
        case Speck::heart: heart(c, p.at.x, p.at.y, p.size); break;
        case Speck::star:
        case Speck::bit:
            // The origin moves to the particle first, so that it turns around its own middle.
            c.translate(p.at.x, p.at.y);
            c.rotate(p.turn);
            if (p.kind == Speck::star) star(c, 0, 0, p.size);
            else fill_oval(c, {0, 0}, p.size, 0.4 * p.size);
            break;
    }
}

void draw_effects(Ctx& c, const Effects& effects) {
    const auto kept = c.scope();
    c.lineWidth = 2;
    // Ripples lie lowest, particles above them and words on top.
    for (const Ripple& ripple : effects.ripples) {
        c.strokeStyle = STYLE_D.plum.with_alpha(float(0.35 * (1 - ripple.t / Effects::RIPPLE_SECONDS)));
        c.beginPath();
        c.arc(ripple.at.x, ripple.at.y, 8 + 40 * ripple.t, 0, TAU);
        c.stroke();
    }
    for (const Particle& particle : effects.particles) draw_particle(c, particle);

    c.textAlign = Align::center;
    c.lineJoin = Join::round;
    for (const FloatingWord& word : effects.words) {
        // A time below 0 means that the word's turn has not come yet.
        if (word.t < 0) continue;
        // Rises 40 a second and grows from 0.7 of its size to all of it in the first sixth of a
        // second.
        const double y = word.at.y - 40 * word.t, size = (word.big ? effects.big_word_size : effects.word_size) * (0.7 + 0.3 * ease_out_cubic(word.t * 6));
        // Full until a third of a second before the end, then fades to 0.
        c.globalAlpha = std::clamp((Effects::WORD_SECONDS - word.t) * 3, 0.0, 1.0);
        c.font = Font(size, 700);
        c.strokeStyle = STYLE_D.cream;
        c.lineWidth = 4;
        // The rim comes before the fill, which then covers the half of it that runs into the
        // letters.
        c.strokeText(word.text, word.at.x, y);
        c.fillStyle = word.colour;
        c.fillText(word.text, word.at.x, y);
    }
}

// Turns the facing into progress from -dir to dir: facing 0.5 with dir -1 gives 0.25, a quarter of
// the way from 1 to -1.
Turn turn_shown(const FipTurn& turn) { return turn_tween(-turn.dir, turn.dir, std::clamp((1 + turn.facing() * turn.dir) / 2, 0.0, 1.0)); }

}  // namespace tuft
