// A tap: the Fip hops there and pats what it finds.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "games/toes/rules.h"

namespace tuft::toes {

static constexpr double REACH = 64;        // from a tap to what it is meant for
static constexpr double DISPLAY_H = 74;    // taps on the display are none
static constexpr double SAME_PAT = 0.5;    // a second tap so soon after a pat still belongs to it
static constexpr double AROUND = 34;       // a hit, which its hearts and stars leave in sight
static constexpr double CROUCH = -0.35, HOP_SECONDS = 0.2, HOP_HIGH = 34;

void ToesRun::press(const StageTouch& touch) {
    const Vec2 at = touch.at;
    if (at.y - fit.hud_top < DISPLAY_H) return;

    Target* nearest = nullptr;
    double least = REACH;
    for (Target& target : targets)
        if (const double away = distance(at, target.spot()); !target.was_patted() && away < least) nearest = &target, least = away;
    if (nearest) {
        const Lane& lane = LANES[nearest->lane];
        hop_to(lane.at, lane.arm);
        if (nearest->kind == Target::twitch || !nearest->in_reach()) thump(lane.at);
        else pat(*nearest);
        return;
    }
    for (const Target& target : targets)
        if (target.was_patted() && night - target.patted < SAME_PAT && distance(at, target.spot()) < REACH) return;
    if (at.x <= 20 || at.x >= 380 || at.y <= 150 || at.y >= 560) return;
    hop_to(at, 0);
    thump(at);
}

void ToesRun::pat(Target& target) {
    const Vec2 at = LANES[target.lane].at;
    target.patted = night;
    if (target.kind == Target::sock) {
        socks++;
        streak = 0;
        shake = 5;
        effects.add_word(at - Vec2{0, 40}, "!", "#E0565B", true);
        play_sound("sock");
        return add_stir(level.sock_stir);
    }
    const bool perfect = target.out_for() <= level.perfect_window;
    pats++;
    biscuits_earned += perfect ? 2 : 1;
    streak = perfect ? streak + 1 : 0;
    best_streak = std::max(best_streak, streak);
    play_sound(perfect ? "pat_perfect" : "pat");
    prints.push_back({at});
    const int count = perfect ? 7 : 4;
    for (int i = 0; i < count; i++) {
        const bool star = perfect && i % 2;
        const double angle = PI * (i + visual_random_between(0.2, 0.8)) / count;
        const Vec2 out = {-deterministic::cos(angle), -deterministic::sin(angle)};  // upward, away from paw and toes
        effects.add({.kind = star ? ParticleKind::star : ParticleKind::heart,
                     .at = at + out * AROUND,
                     .velocity = out * visual_random_between(70, 130) - Vec2{0, 40},
                     .size = visual_random_between(5, 8),
                     .colour = star ? PALETTE.butter : PALETTE.rose_deep,
                     .life = 0.77,
                     .full_life = 0.5,
                     .gravity = 260});
    }
    effects.add_word(at - Vec2{0, 46}, perfect ? "+2" : "+1", perfect ? Colour("#C98A1A") : Colour("#7A4A7E"), perfect);
    add_stir(level.pat_stir);
    if (phase == Phase::play && pats >= level.goal)
        after(0.45, [this] {
            if (phase == Phase::play) end_level(Outcome::won);
        });
}

void ToesRun::thump(Vec2 at) {
    misses++;
    streak = 0;
    shake = 3;
    play_sound("thud");
    prints.push_back({at, true});
    for (int i = 0; i < 6; i++)
        effects.add({.kind = ParticleKind::dust,
                     .at = at + Vec2{visual_random_between(-10, 10), 0},
                     .velocity = {visual_random_between(-90, 90), visual_random_between(-60, -10)},
                     .size = visual_random_between(5, 9),
                     .life = 0.54,
                     .gravity = 260});
    add_stir(level.miss_stir);
}

// ---- the Fip

void ToesRun::hop_to(Vec2 at, int arm) {
    if (std::abs(at.x - fip.at.x) < 6) fip.turn.face(at.x < 200 ? 1 : -1);
    else fip.turn.face(at.x >= fip.at.x ? 1 : -1);
    fip.from = fip.at;
    fip.to = {std::clamp(at.x - 18 * arm, 40.0, 360.0), HOME.y - (arm ? 6 : 0)};
    fip.hop = CROUCH;
    fip.swat = 0.52;
    play_sound("swat");
}

void ToesRun::move_fip(double dt) {
    fip.blink.step(dt, visual_random, 2, 4, 0.15);
    fip.turn.step(dt);
    fip.swat = std::max(0.0, fip.swat - dt);
    fip.landed += dt;
    if (fip.hop >= 1) return;
    fip.hop = std::min(1.0, fip.hop + dt / HOP_SECONDS);
    const double k = std::max(0.0, fip.hop), way = ease_out_cubic(k);
    fip.at = fip.from + (fip.to - fip.from) * way - Vec2{0, HOP_HIGH * std::sin(k * PI)};
    if (fip.hop < 1) return;
    fip.at = fip.to;
    fip.landed = 0;
    emit_dust(fip.at, 5);
}

}  // namespace tuft::toes
