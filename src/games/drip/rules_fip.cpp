// How the Fip runs along the rim, laps and is stunned, and how a player steers it.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/drip/rules.h"

namespace tuft::drip {

static constexpr double LEFT_END = 82, RIGHT_END = 318;  // of the Fip's targets; it may slide beyond them by OVER
static constexpr double OVER = 6;
static constexpr double STIFFNESS = 170;
static constexpr double KEY_SPEED = 260;
static constexpr double FINGER_GAIN = 1.15;   // the Fip's way for the finger's
static constexpr double STILL = 10;           // a finger that moves less is a tap
static constexpr double LAP = 0.45, LAP_REST = 0.65;
static constexpr double TONGUE_SEES = 34, MOUTH_SEES = 29;  // it laps by itself for drops so near: 8 farther than it catches, as it leans back to lap

Vec2 Fip::place(Vec2 in_fip) const {
    const double s = deterministic::sin(lean.value), c = deterministic::cos(lean.value);
    return {body() + in_fip.x * c - in_fip.y * s, RIM + hop + in_fip.x * s + in_fip.y * c};
}

void DripRun::move_fip(double dt) {
    Fip& m = fip;
    m.blink.step(dt, visual_random);
    if (m.stunned <= 0 || m.stun == Stun::sneeze)
        m.target = std::clamp(m.target + (is_key_down("ArrowRight") - is_key_down("ArrowLeft")) * KEY_SPEED * dt, LEFT_END, RIGHT_END);

    // A spring pulls it to its target, softer on a wet rim, so that it overshoots. A soaked Fip just slides to a halt.
    const bool soaked = m.stunned > 0 && m.stun == Stun::soak;
    const double damping = 2 * std::sqrt(STIFFNESS) * (1 - 0.6 * level.slip);
    const double pull = soaked ? -8 * m.velocity : (m.target - m.x) * STIFFNESS - m.velocity * damping;
    m.velocity = std::clamp(m.velocity + pull * dt, -900.0, 900.0);
    m.x += m.velocity * dt;
    if (m.x < LEFT_END - OVER) m.x = LEFT_END - OVER, m.velocity = 0.3 * std::abs(m.velocity);
    if (m.x > RIGHT_END + OVER) m.x = RIGHT_END + OVER, m.velocity = -0.3 * std::abs(m.velocity);

    // Slow moves and short ones don't turn it around.
    const int way = m.velocity > 0 ? 1 : -1;
    if (std::abs(m.velocity) > 140 && way != m.turn.dir && std::abs(m.target - m.x) > 24) m.turn.face(way);
    m.turn.step(dt);

    if (std::abs(m.velocity) > 220) m.fast = true;
    if (m.fast && std::abs(m.velocity) < 40) skid();

    const bool wet = level.slip > 0;
    double lean = std::clamp(0.00042 * m.velocity, -0.24, 0.24);
    if (m.lap > 0) lean -= 0.1 * m.turn.dir;
    if (m.stunned > 0 && !soaked) lean += 0.14 * deterministic::sin(55 * t) * m.stunned / m.stun_length;
    const double stiffness = wet ? 90 : 160;
    m.lean.step(dt, lean, stiffness, (wet ? 0.7 : 2) * std::sqrt(stiffness));
    m.squash.step(dt, 1, 260, 14);
    m.hop = std::abs(m.velocity) > 60 ? -3 * std::abs(deterministic::sin(18 * t)) : m.hop * 0.8;

    m.happy_left -= dt;
    m.lap_rest -= dt;
    m.lap -= dt;
    if (m.stunned > 0 && (m.stunned -= dt) <= 0 && soaked) {
        play_sound("shake");
        for (int i = 0; i < 3; i++) emit_splash(m.face() + Vec2{0, 40}, 8, 220, 2.6);
    }
}

void DripRun::skid() {
    fip.fast = false;
    fip.squash.value = std::min(fip.squash.value, 0.94);
    const Colour colour = level.slip > 0 ? Colour("rgba(255,255,255,.9)") : Colour("rgba(232,205,184,.85)");
    for (int i = 0, count = level.slip > 0 ? 5 : 3; i < count; i++) {
        const double side = i % 2 ? 1 : -1;
        const Vec2 at = {fip.body() + side * random_between(6, 16), RIM - 2};
        const Vec2 velocity = {side * random_between(30, 70), random_between(-40, -12)};
        effects.add({.kind = ParticleKind::dust,
                     .at = at,
                     .velocity = velocity,
                     .size = random_between(3, 5),
                     .colour = colour,
                     .life = random_between(0.3, 0.45),
                     .full_life = 0.45});
    }
}

// ---- the tongue

bool DripRun::lap() {
    if (level.laps_alone || fip.stunned > 0 || fip.lap_rest > 0) return false;
    fip.lap = LAP;
    fip.lap_rest = LAP_REST;
    fip.squash.value = 1.06;
    own_laps++;
    play_sound("lap");
    return true;
}

// A drop that will hit its ear finds its tongue in: with it out, the Fip would seem to drink.
void DripRun::lap_alone() {
    if (!level.laps_alone || fip.stunned > 0) return;
    const Vec2 tongue = fip.tongue();
    const double nose_x = fip.nose().x;
    for (const Drop& drop : drops) {
        const bool comes = drop.at.y > tongue.y - 170 && drop.at.y < tongue.y;
        if (comes && (std::abs(drop.at.x - tongue.x) <= TONGUE_SEES || std::abs(drop.at.x - nose_x) <= MOUTH_SEES)) fip.lap = std::max(fip.lap, 0.22);
    }
}

void DripRun::stun(Stun kind, double seconds) {
    fip.stun = kind;
    fip.stunned = fip.stun_length = seconds;
    fip.lap = fip.happy_left = 0;
    fip.squash.value = 0.86;
    shake = kind == Stun::soak ? 7 : 4;
}

// ---- the player

void DripRun::press(const StageTouch& touch) {
    const bool lapped = lap();
    if (is_leading(touch)) steering_ = {touch.finger, touch.at.x, fip.target, lapped};
}

void DripRun::drag(const StageTouch& touch) {
    if (!is_leading(touch)) return;
    if (!steering_ || steering_->finger != touch.finger) steering_ = {touch.finger, touch.at.x, fip.target, false};
    const double x = touch.at.x;
    if (!steering_->moved && std::abs(x - steering_->x) > STILL) {
        steering_->moved = true;
        if (steering_->lapped) {  // it was no tap after all
            fip.lap = std::min(fip.lap, 0.08);
            fip.lap_rest = 0;
            own_laps--;
        }
    }
    const double wanted = steering_->target + FINGER_GAIN * (x - steering_->x);
    fip.target = std::clamp(wanted, LEFT_END, RIGHT_END);
    // A finger that went past the end moves the Fip back as soon as it turns.
    if (fip.target != wanted) steering_->x = x, steering_->target = fip.target;
}

// Another finger that is down steers on from where it is.
void DripRun::release(const StageTouch& touch, bool) {
    if (!steering_ || steering_->finger != touch.finger) return;
    steering_.reset();
    if (fingers().empty()) return;
    set_leader(fingers()[0]);
    steering_ = {fingers()[0].finger, fingers()[0].at.x, fip.target, false};
}

bool DripRun::press_key(std::string_view name, bool repeat) {
    if (name == "ArrowLeft" || name == "ArrowRight") return true;
    if (phase == Phase::end || (name != " " && name != "ArrowUp")) return false;
    if (!repeat) {
        skip_intro();
        lap();
    }
    return true;
}

}  // namespace tuft::drip
