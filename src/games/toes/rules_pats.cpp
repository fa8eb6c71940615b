// The rules for taps and pats, and the Fip's hops.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "games/toes/rules.h"

namespace tuft::toes {

static constexpr double TAP_REACH = 64;          // largest distance from a tap to its target
static constexpr double DISPLAY_HEIGHT = 74;     // taps on the display are ignored
static constexpr double SAME_PAT_SECONDS = 0.5;  // another tap on a target this soon after its pat is ignored
static constexpr double WIN_DELAY = 0.45;        // seconds from the last pat to the end, so that the player sees it

// ---- the Fip's hop ----
static constexpr double HOP_SECONDS = 0.2, HOP_HEIGHT = 34;
static constexpr double SWAT_SECONDS = 0.52;  // seconds from the beginning of a hop until the Fip lowers its paw
static constexpr double CROUCH = -0.35;  // value of Fip::hop_progress when the Fip begins to crouch

void ToesRun::press(const StageTouch& touch) {
    const Vec2 at = touch.at;
    if (at.y - fit.hud_top < DISPLAY_HEIGHT) return;

    if (Target* target = target_near(at)) {
        const Lane& lane = LANES[target->lane];
        hop_to(lane);
        if (target->kind != Target::twitch && target->is_in_reach()) pat(*target);
        else miss(lane.at);
        return;
    }
    if (belongs_to_last_pat(at)) return;
    const bool is_on_bed = at.x > 20 && at.x < 380 && at.y > 150 && at.y < 560;
    if (!is_on_bed) return;
    hop_to({.at = at});
    miss(at);
}

// Returns the nearest target that hasn't been patted, or nullptr if there is none within reach of the tap.
Target* ToesRun::target_near(Vec2 at) {
    Target* nearest = nullptr;
    double nearest_distance = TAP_REACH;
    for (Target& target : targets) {
        const double from_tap = distance(at, target.tap_point());
        if (target.was_patted() || from_tap >= nearest_distance) continue;
        nearest = &target;
        nearest_distance = from_tap;
    }
    return nearest;
}

// Returns whether a tap is on a target that was patted a moment ago. Players often tap twice.
bool ToesRun::belongs_to_last_pat(Vec2 at) const {
    return std::any_of(targets.begin(), targets.end(), [&](const Target& target) {
        return target.was_patted() && night_t - target.patted_at < SAME_PAT_SECONDS &&
               distance(at, target.tap_point()) < TAP_REACH;
    });
}

// ---- pats ----

void ToesRun::pat(Target& target) {
    const Vec2 at = LANES[target.lane].at;
    target.patted_at = night_t;
    if (target.kind == Target::sock) pat_sock(at);
    else pat_skin(at, target.out_t() <= level.perfect_seconds);
}

void ToesRun::pat_sock(Vec2 at) {
    sock_pats++;
    streak = 0;
    shake = 5;
    effects.add_word(at - Vec2{0, 40}, "!", "#E0565B", true);
    play_sound("sock");
    disturb_sleeper(level.wakefulness_per_sock);
}

// Counts a pat on toes or a hand.
void ToesRun::pat_skin(Vec2 at, bool is_perfect) {
    pats++;
    biscuits_earned += is_perfect ? 2 : 1;
    streak = is_perfect ? streak + 1 : 0;
    best_streak = std::max(best_streak, streak);
    play_sound(is_perfect ? "pat_perfect" : "pat");
    emit_pat(at, is_perfect);
    disturb_sleeper(level.wakefulness_per_pat);

    // If this pat has woken the sleeper, the level has ended already and is lost.
    if (phase != Phase::play || pats < level.goal) return;
    after(WIN_DELAY, [this] {
        if (phase == Phase::play) end_level(Outcome::won);
    });
}

// Shows a paw, hearts that fly off upward, and the biscuits won. After a perfect pat, every other heart is a star.
void ToesRun::emit_pat(Vec2 at, bool is_perfect) {
    constexpr double START_DISTANCE = 34;  // keeps the hearts clear of the paw and the toes
    paw_prints.push_back({.at = at});
    const int count = is_perfect ? 7 : 4;
    for (int i = 0; i < count; i++) {
        const bool is_star = is_perfect && i % 2;
        const double angle = PI * (i + visual_random_between(0.2, 0.8)) / count;
        const Vec2 direction = {-deterministic::cos(angle), -deterministic::sin(angle)};
        effects.add({.kind = is_star ? ParticleKind::star : ParticleKind::heart,
                     .at = at + direction * START_DISTANCE,
                     .velocity = direction * visual_random_between(70, 130) - Vec2{0, 40},
                     .size = visual_random_between(5, 8),
                     .colour = is_star ? PALETTE.butter : PALETTE.rose_deep,
                     .life = 0.77,
                     .fade_seconds = 0.5,
                     .gravity = 260});
    }
    const Vec2 word_at = at - Vec2{0, 46};
    if (is_perfect) effects.add_word(word_at, "+2", "#C98A1A", true);
    else effects.add_word(word_at, "+1", "#7A4A7E");
}

void ToesRun::miss(Vec2 at) {
    misses++;
    streak = 0;
    shake = 3;
    play_sound("thud");
    paw_prints.push_back({.at = at, .is_miss = true});
    for (int i = 0; i < 6; i++) {
        effects.add({.kind = ParticleKind::dust,
                     .at = at + Vec2{visual_random_between(-10, 10), 0},
                     .velocity = {visual_random_between(-90, 90), visual_random_between(-60, -10)},
                     .size = visual_random_between(5, 9),
                     .life = 0.54,
                     .gravity = 260});
    }
    disturb_sleeper(level.wakefulness_per_miss);
}

// ---- hops ----

// Makes the Fip hop to the floor below a place on the bed, and reach up.
void ToesRun::hop_to(const Lane& place) {
    const bool is_already_there = std::abs(place.at.x - fip.at.x) < 6;
    const bool turns_right = is_already_there ? place.at.x < 200 : place.at.x >= fip.at.x;
    fip.turn.face(turns_right ? 1 : -1);

    fip.hop_from = fip.at;
    fip.hop_to = {std::clamp(place.at.x - 18 * place.arm_side, 40.0, 360.0),
                  FIP_HOME.y - (place.is_for_arm() ? 6 : 0)};
    fip.hop_progress = CROUCH;
    fip.swat_seconds_left = SWAT_SECONDS;
    play_sound("swat");
}

void ToesRun::update_fip(double dt) {
    fip.blink.step(dt, visual_random, 2, 4, 0.15);
    fip.turn.step(dt);
    fip.swat_seconds_left = std::max(0.0, fip.swat_seconds_left - dt);
    fip.since_landing += dt;
    if (fip.hop_progress >= 1) return;

    fip.hop_progress = std::min(1.0, fip.hop_progress + dt / HOP_SECONDS);
    const double flight = std::max(0.0, fip.hop_progress), progress = ease_out_cubic(flight);
    const double height = HOP_HEIGHT * std::sin(flight * PI);
    fip.at = fip.hop_from + (fip.hop_to - fip.hop_from) * progress - Vec2{0, height};
    if (fip.hop_progress < 1) return;

    fip.at = fip.hop_to;
    fip.since_landing = 0;
    emit_dust(fip.at, 5);
}

}  // namespace tuft::toes
