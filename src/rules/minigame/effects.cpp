/*
 * Adds short-lived decorations to three lists and ages them until they end. step() advances each
 * list by the same time, then erases what has run out. Particles count their life down to 0, while
 * words and ripples count up to a fixed age.
 */
#include "rules/minigame/effects.h"

namespace tuft {

static constexpr double NEW_WORD_SECONDS = 0.55;  // time during which a word keeps new words away from its place

void Effects::add_ripple(Vec2 at) { ripples.push_back({at}); }

Particle& Effects::add(Particle particle) {
    // Set while life is still whole, because step_particle() shortens it and visibility() divides
    // by this length.
    if (particle.fade_seconds <= 0) particle.fade_seconds = particle.life;
    return particles.emplace_back(particle);
}

void Effects::add_word(Vec2 at, std::string text, Colour colour, bool big) {
    const Vec2 near = word_spacing.near;
    int new_words_near = 0;
    for (const FloatingWord& word : words) {
        const bool is_near = std::abs(word.at.x - at.x) < near.x && std::abs(word.at.y - at.y) < near.y;
        // Words that still wait have t below 0 and count too. With the default spacing and two new
        // words nearby, the next one goes 20 units higher and starts at t = −0.6.
        if (is_near && word.t < NEW_WORD_SECONDS) new_words_near++;
    }
    at.y -= word_spacing.up * new_words_near;
    if (new_words_near > 0) at.x += new_words_near % 2 ? word_spacing.aside : -word_spacing.aside;
    words.push_back({at, std::move(text), colour, big, -word_spacing.wait * new_words_near});
}

Particle& Effects::add_snore(Vec2 at, Vec2 velocity, double size, double wait) {
    return add({.kind = ParticleKind::text,
                .at = at,
                .velocity = velocity,
                .size = size,
                .colour = "#F3EAFB",
                .life = 2.4,
                .growth = 5,
                .sway = 14,
                .delay = wait,
                .text = "z"});
}

static void step_particle(Particle& p, double dt, double floor) {
    // Life doesn't run down during the delay, so a snore that starts late still lasts its full 2.4
    // seconds.
    if (p.delay > 0) {
        p.delay -= dt;
        return;
    }
    p.velocity.y = std::min(p.max_fall_speed, p.velocity.y + p.gravity * dt);
    p.velocity.x *= std::max(0.0, 1 - p.drag * dt);
    p.at += p.velocity * dt;
    // If the fade lasts the whole life, this difference is the particle's age, so the sway starts
    // from 0.
    if (p.sway != 0) p.at.x += p.sway * std::sin(5 * (p.fade_seconds - p.life)) * dt;
    if (p.at.y > floor) {
        p.at.y = floor;
        p.velocity = {0.6 * p.velocity.x, -0.3 * p.velocity.y};
    }
    p.angle += p.spin * dt;
    p.size += p.growth * dt;
    p.life -= dt;
}

void Effects::step(double dt) {
    for (Particle& particle : particles) step_particle(particle, dt, floor);
    std::erase_if(particles, [](const Particle& particle) { return !(particle.life > 0); });

    if (!words_are_frozen)
        for (FloatingWord& word : words) word.t += dt;
    std::erase_if(words, [](const FloatingWord& word) { return word.t >= WORD_SECONDS; });

    for (Ripple& ripple : ripples) ripple.t += dt;
    std::erase_if(ripples, [](const Ripple& ripple) { return ripple.t >= RIPPLE_SECONDS; });
}

}  // namespace tuft
