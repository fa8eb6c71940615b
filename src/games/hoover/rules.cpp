#include "games/hoover/rules.h"

#include "base/fixed_math.h"

namespace tuft::hoover {

double apart(Vec2 a, Vec2 b) { return fixed::hypot(a.x - b.x, a.y - b.y); }

Score score_for(int level, int kept, int of, int need, bool full, bool clean) {
    const int stars = kept < need ? 0 : 1 + full + clean;
    return {kept, of, stars, stars > 0 ? 4 + level + 5 * stars : std::min(6, kept)};
}

void HooverRun::always(double dt) {
    turn.step(dt);
    blink.step(dt, looks, 2.2, 4.5, 0.15);
    squash *= std::max(0.0, 1 - 7 * dt);
    happy = std::max(0.0, happy - dt);
    flick = std::max(0.0, flick - dt);
    ear_rests -= dt;
    if (ear_rests < 0) {
        ear_rests = jitter(1.5, 4);
        flick = 0.35;
    }
    room_ = std::min(1.0, room_ + 1.4 * dt);
}

Hum HooverRun::hum() const {
    const bool heard = !host_paused() && !at_rest() && !reported() && (phase == Phase::play || phase == Phase::end);
    const Hum now = machine();
    return {heard ? now.volume * room_ : 0, now.pitch};
}

Ending HooverRun::worth() const {
    const Score now = score();
    return {.won = now.stars > 0, .stars = now.stars, .biscuits = now.biscuits};
}

void HooverRun::closing(double) {
    if (ending->quit) return;
    if (comes(0.4)) sound_ending(ending->stars > 0 ? "win" : "nope");
    for (int i = 0; i < ending->stars; i++)
        if (comes(STAR_POP * (i + 1))) sound("star");
}

void HooverRun::tap(Vec2 at) {
    touch(Finger::down, {0, at});
    touch(Finger::up, {0, at});
}

void HooverRun::bot(double dt) {
    constexpr Vec2 MIDDLE = {200, 350};
    if (phase == Phase::intro && intro_t > 2 * FRAME.press_after) return tap(MIDDLE);
    if (phase == Phase::end && end_t > 3.5) return tap(MIDDLE);
    think_rests_ -= dt;
    if (phase != Phase::play || think_rests_ > 0) return;
    think_rests_ = 0.1;
    think();
}

void HooverRun::burst(Vec2 at, int count) {
    for (int i = 0; i < count; i++) {
        const double aside = jitter(-70, 70);
        effects.add({.at = at, .v = {aside, -jitter(30, 90)}, .size = jitter(1.6, 2.8), .colour = "#FFD97A", .life = 0.6, .gravity = 220});
    }
}

void HooverRun::waft(Vec2 at, int count) {
    for (int i = 0; i < count; i++) {
        const Vec2 from = at + Vec2{jitter(-8, 8), jitter(-4, 4)}, v = {jitter(-40, 40), jitter(-30, -6)};
        effects.add({.kind = Speck::dust, .at = from, .v = v, .size = jitter(4, 8), .colour = "rgba(255,246,236,.9)", .life = 0.65, .gravity = -10});
    }
}

void HooverRun::pat(Vec2 feet) {
    happy = 1.1;
    squash = 0.3;
    sound("brrrt");
    for (int i = 0; i < 3; i++) {
        const Vec2 at = feet + Vec2{jitter(-12, 12), -40}, v = {jitter(-30, 30), jitter(-90, -50)};
        effects.add({.kind = Speck::heart, .at = at, .v = v, .size = jitter(5, 7), .colour = STYLE_D.roseDeep, .life = 0.85, .gravity = 60});
    }
}

}  // namespace tuft::hoover
