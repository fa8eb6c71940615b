#include "rules/minigame/effects.h"

namespace tuft {

void Effects::ripple(Vec2 at) { ripples.push_back({at}); }

Particle& Effects::add(Particle particle) {
    if (particle.full <= 0) particle.full = particle.life;
    return particles.emplace_back(particle);
}

void Effects::say(Vec2 at, std::string text, Colour colour, bool big) {
    int young = 0;
    for (const FloatingWord& word : words)
        young += word.t < 0.55 && std::abs(word.at.x - at.x) < queueing.near.x && std::abs(word.at.y - at.y) < queueing.near.y;
    at.y -= queueing.up * young;
    if (young) at.x += young % 2 ? queueing.aside : -queueing.aside;
    words.push_back({at, std::move(text), colour, big, -queueing.wait * young});
}

Particle& Effects::snore(Vec2 at, Vec2 v, double size, double wait) {
    return add({.kind = Speck::sign, .at = at, .v = v, .size = size, .colour = "#F3EAFB", .life = 2.4, .grow = 5, .sway = 14, .wait = wait, .text = "z"});
}

void Effects::step(double dt) {
    for (Particle& p : particles) {
        if (p.wait > 0) {
            p.wait -= dt;
            continue;
        }
        p.v.y = std::min(p.fall_most, p.v.y + p.gravity * dt);
        p.v.x *= std::max(0.0, 1 - p.drag * dt);
        p.at += p.v * dt;
        if (p.sway != 0) p.at.x += p.sway * std::sin(5 * (p.full - p.life)) * dt;
        if (p.at.y > floor) p.at.y = floor, p.v = {0.6 * p.v.x, -0.3 * p.v.y};
        p.turn += p.spin * dt;
        p.size += p.grow * dt;
        p.life -= dt;
    }
    std::erase_if(particles, [](const Particle& p) { return !(p.life > 0); });
    if (!words_stand)
        for (FloatingWord& word : words) word.t += dt;
    std::erase_if(words, [](const FloatingWord& word) { return word.t >= WORD_SECONDS; });
    for (Ripple& ripple : ripples) ripple.t += dt;
    std::erase_if(ripples, [](const Ripple& ripple) { return ripple.t >= RIPPLE_SECONDS; });
}

}  // namespace tuft
