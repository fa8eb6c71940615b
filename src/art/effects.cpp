#include "art/effects.h"

#include <algorithm>

#include "art/shapes.h"
#include "base/palette.h"

namespace tuft {

static constexpr double OUTLINE_WIDTH = 1.5;  // width of the outline around hearts and stars, in units

// ---- particles ----

// Draws text that appears quickly and then fades slowly.
static void draw_text(Ctx& c, const Particle& p) {
    constexpr double APPEARING_SHARE = 0.15;  // share of the text's lifetime during which it fades in
    const bool is_light = luminance(p.colour) > 0.8;
    const auto kept = c.scoped_save();
    c.globalAlpha *= std::min(p.visibility(), (1 - p.visibility()) / APPEARING_SHARE);
    c.font = Font(p.size, 700);
    c.textAlign = Align::center;
    c.lineJoin = Join::round;
    c.lineWidth = 2.6;
    c.strokeStyle = is_light ? Colour("#9A79B8") : PALETTE.cream;
    c.strokeText(p.text, p.at.x, p.at.y);
    c.fillStyle = p.colour;
    c.fillText(p.text, p.at.x, p.at.y);
}

// Draws a heart with a light outline, so that it can also be seen on a pink floor.
static void draw_heart(Ctx& c, const Particle& p) {
    c.fillStyle = PALETTE.cream;
    heart(c, p.at.x, p.at.y - 0.45 * OUTLINE_WIDTH, p.size + OUTLINE_WIDTH);
    c.fillStyle = p.colour;
    heart(c, p.at.x, p.at.y, p.size);
}

static void draw_star(Ctx& c, const Particle& p) {
    c.translate(p.at.x, p.at.y);
    c.rotate(p.angle);
    c.scale(0.5 + 0.5 * p.visibility());
    c.lineJoin = Join::round;
    c.lineWidth = std::min(OUTLINE_WIDTH, 0.2 * p.size);
    c.strokeStyle = outline_colour(p.colour);
    star(c, 0, 0, p.size);
    // Draw the outline after the fill. Otherwise its inner half would be visible through a half-transparent star.
    c.stroke();
}

static void draw_scrap(Ctx& c, const Particle& p) {
    c.translate(p.at.x, p.at.y);
    c.rotate(p.angle);
    fill_oval(c, {0, 0}, p.size, 0.4 * p.size);
}

static void draw_particle(Ctx& c, const Particle& p) {
    if (p.delay > 0) return;
    if (p.kind == ParticleKind::text) return draw_text(c, p);
    const auto kept = c.scoped_save();
    c.globalAlpha *= p.visibility();
    c.fillStyle = p.colour;
    switch (p.kind) {
        case ParticleKind::drop: return fill_disc(c, p.at, p.size);
        case ParticleKind::dust: return fill_disc(c, p.at, p.size * (1.6 - 0.6 * p.visibility()));
        case ParticleKind::ring: return ring(c, p.colour, 2, p.at, 1.6 * p.size, 0.45 * p.size);
        case ParticleKind::heart: return draw_heart(c, p);
        case ParticleKind::star: return draw_star(c, p);
        case ParticleKind::scrap: return draw_scrap(c, p);
        case ParticleKind::text: return;
    }
}

// ---- ripples and words ----

static void draw_ripple(Ctx& c, const Ripple& ripple) {
    const double progress = ripple.t / Effects::RIPPLE_SECONDS;
    const Colour colour = ripple.colour.with_scaled_alpha(float(1 - progress));
    ring(c, colour, ripple.width, ripple.at, lerp(8, ripple.max_radius, progress));
}

static void draw_word(Ctx& c, const FloatingWord& word, const Effects& effects) {
    const bool is_waiting = word.t < 0;
    if (is_waiting) return;
    const double full_size = word.big ? effects.big_word_size : effects.word_size;
    const double growth = 0.7 + 0.3 * ease_out_cubic(word.t * 6);
    c.globalAlpha = std::clamp((Effects::WORD_SECONDS - word.t) * 3, 0.0, 1.0);
    c.font = Font(full_size * growth, 700);

    // Keep the whole word visible. Its full width is used from the start, so that it doesn't move while it grows.
    const Rect& area = effects.visible_area;
    const double half_width = (c.measureText(word.text).width / growth + 8) / 2;
    const double min_x = area.x + half_width, max_x = area.right() - half_width;
    const double x = std::max(min_x, std::min(max_x, word.at.x)), y = word.at.y - 40 * word.t;
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 4;
    c.strokeText(word.text, x, y);
    c.fillStyle = word.colour;
    c.fillText(word.text, x, y);
}

void draw_effects(Ctx& c, const Effects& effects) {
    const auto kept = c.scoped_save();
    for (const Ripple& ripple : effects.ripples) draw_ripple(c, ripple);
    for (const Particle& particle : effects.particles) draw_particle(c, particle);
    c.textAlign = Align::center;
    c.lineJoin = Join::round;
    for (const FloatingWord& word : effects.words) draw_word(c, word, effects);
}

}  // namespace tuft
