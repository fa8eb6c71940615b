#include "art/effects.h"

#include <algorithm>

#include "art/shapes.h"
#include "base/palette.h"

namespace tuft {

static constexpr double RIM = 1.5;  // around hearts and stars

// It appears quickly, and fades as it drifts.
static void draw_text(Ctx& c, const Particle& p) {
    const auto kept = c.scoped_save();
    c.globalAlpha *= std::min(p.fade(), (1 - p.fade()) / 0.15);
    c.font = Font(p.size, 700);
    c.textAlign = Align::center;
    c.lineJoin = Join::round;
    c.lineWidth = 2.6;
    c.strokeStyle = luminance(p.colour) > 0.8 ? Colour("#9A79B8") : PALETTE.cream;
    c.strokeText(p.text, p.at.x, p.at.y);
    c.fillStyle = p.colour;
    c.fillText(p.text, p.at.x, p.at.y);
}

static void draw_particle(Ctx& c, const Particle& p) {
    if (p.delay > 0) return;
    if (p.kind == ParticleKind::text) return draw_text(c, p);
    const auto kept = c.scoped_save();
    const double fade = p.fade();
    c.globalAlpha *= fade;
    c.fillStyle = p.colour;
    switch (p.kind) {
        case ParticleKind::drop: fill_disc(c, p.at, p.size); break;
        case ParticleKind::dust: fill_disc(c, p.at, p.size * (1.6 - 0.6 * fade)); break;
        case ParticleKind::ring: ring(c, p.colour, 2, p.at, 1.6 * p.size, 0.45 * p.size); break;
        case ParticleKind::heart:  // seen on rosy floors, too
            c.fillStyle = PALETTE.cream;
            heart(c, p.at.x, p.at.y - 0.45 * RIM, p.size + RIM);
            c.fillStyle = p.colour;
            heart(c, p.at.x, p.at.y, p.size);
            break;
        case ParticleKind::star:
        case ParticleKind::scrap:
            c.translate(p.at.x, p.at.y);
            c.rotate(p.angle);
            if (p.kind == ParticleKind::scrap) {
                fill_oval(c, {0, 0}, p.size, 0.4 * p.size);
                break;
            }
            c.scale(0.5 + 0.5 * fade);
            c.lineJoin = Join::round;
            c.lineWidth = std::min(RIM, 0.2 * p.size);
            c.strokeStyle = outline_colour(p.colour);
            star(c, 0, 0, p.size);
            c.stroke();  // around it: below it, it would darken a star that fades
            break;
        case ParticleKind::text: break;
    }
}

// The middle of a word of this width, so that all of it can be read.
static double held_in(const Rect& area, double x, double width) { return std::max(area.x + width / 2, std::min(area.right() - width / 2, x)); }

void draw_effects(Ctx& c, const Effects& effects) {
    const auto kept = c.scoped_save();
    for (const Ripple& ripple : effects.ripples) {
        const double spread = ripple.t / Effects::RIPPLE_SECONDS;
        const Colour colour = ripple.colour.with_scaled_alpha(float(1 - spread));
        ring(c, colour, ripple.width, ripple.at, lerp(8, ripple.max_radius, spread));
    }
    for (const Particle& particle : effects.particles) draw_particle(c, particle);

    c.textAlign = Align::center;
    c.lineJoin = Join::round;
    for (const FloatingWord& word : effects.words) {
        if (word.t < 0) continue;
        const double full = word.big ? effects.big_word_size : effects.word_size, grown = 0.7 + 0.3 * ease_out_cubic(word.t * 6);
        c.globalAlpha = std::clamp((Effects::WORD_SECONDS - word.t) * 3, 0.0, 1.0);
        c.font = Font(full * grown, 700);
        const double x = held_in(effects.visible_area, word.at.x, c.measureText(word.text).width / grown + 8), y = word.at.y - 40 * word.t;
        c.strokeStyle = PALETTE.cream;
        c.lineWidth = 4;
        c.strokeText(word.text, x, y);
        c.fillStyle = word.colour;
        c.fillText(word.text, x, y);
    }
}

}  // namespace tuft
