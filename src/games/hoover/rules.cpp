/*
 * Turns a level's outcome into stars and biscuits, and moves along the parts of a run that both
 * modes share. A mode supplies its score and tells when it is decided; the ending is then built
 * from that score, and its stars choose the closing sounds. Small timers for the Fip, the hum and
 * the built-in player count in seconds and are stepped by dt. The effects draw their random
 * numbers from the visual source, so they don't disturb play.
 */
#include "games/hoover/rules.h"

#include "base/deterministic_math.h"

namespace tuft::hoover {

double exact_distance(Vec2 a, Vec2 b) { return deterministic::hypot(a.x - b.x, a.y - b.y); }

// ---- the score ----

Score score_for(const Outcome& outcome) {
    const bool is_won = outcome.kept >= outcome.goal;
    // The stars stay 0 here, which is how ending_for_score() recognises a lost level.
    if (!is_won) return {.kept = outcome.kept, .total = outcome.total, .biscuits = std::min(6, outcome.kept)};
    const int stars = 1 + outcome.has_nearly_all + outcome.is_flawless;
    // The first level (index 0) with one star gives 4 + 0 + 5 = 9, more than the 6 that a lost
    // level can give. Index 2 with three stars gives 4 + 2 + 15 = 21.
    const int biscuits = 4 + outcome.level_index + 5 * stars;
    return {.kept = outcome.kept, .total = outcome.total, .stars = stars, .biscuits = biscuits};
}

Ending HooverRun::ending_for_score() const {
    const Score now = score();
    return {.won = now.stars > 0, .stars = now.stars, .biscuits = now.biscuits};
}

std::optional<Ending> HooverRun::decided_ending() const {
    // An ending that is already set takes precedence, so a quit isn't replaced by the score.
    if (!ending && is_decided()) return ending_for_score();
    return ending;
}

// ---- time ----

void HooverRun::update_always(double dt) {
    turn.step(dt);
    blink.step(dt, visual_random, 2.2, 4.5, 0.15);
    // A step of 1/60 second keeps about 88% of the squash. The lower limit matters once dt exceeds
    // 1/7, where the factor would turn negative and flip the shape.
    squash *= std::max(0.0, 1 - 7 * dt);
    happy_seconds_left = std::max(0.0, happy_seconds_left - dt);
    ear_twitch_seconds_left = std::max(0.0, ear_twitch_seconds_left - dt);
    until_ear_twitch -= dt;
    if (until_ear_twitch < 0) {
        until_ear_twitch = visual_random_between(1.5, 4);
        ear_twitch_seconds_left = 0.35;
    }
    // From the 0.35 set by duck_hum(), the way back to 1 takes 0.65 / 1.4, or about 0.46 seconds.
    hum_share_ = std::min(1.0, hum_share_ + 1.4 * dt);
}

void HooverRun::update_ending(double) {
    // Reads `ending` unchecked, so it has to be set before this runs.
    if (ending->quit) return;
    if (reaches_moment(0.4)) play_ending_sound(ending->stars > 0 ? "win" : "nope");
    for (int i = 0; i < ending->stars; i++)
        if (reaches_moment(SECONDS_BETWEEN_STARS * (i + 1))) play_sound("star");
}

Hum HooverRun::hum() const {
    const bool is_running = !host_paused() && !has_stopped_for_good() && !has_reported();
    const bool is_audible = is_running && (phase == Phase::play || phase == Phase::end);
    const Hum now = machine_hum();
    return {is_audible ? now.volume * hum_share_ : 0, now.pitch};
}

// ---- the built-in player ----

void HooverRun::tap(Vec2 at) {
    touch(TouchPhase::down, {0, at});
    touch(TouchPhase::up, {0, at});
}

void HooverRun::update_bot(double dt) {
    constexpr Vec2 MIDDLE = {200, 350};
    if (phase == Phase::intro && intro_t > 2 * SETTINGS.intro_press_after) return tap(MIDDLE);
    if (phase == Phase::end && since_end > 3.5) return tap(MIDDLE);
    until_bot_acts_ -= dt;
    if (phase != Phase::play || until_bot_acts_ > 0) return;
    // The countdown also runs before play, so the first move comes in the first step of play.
    until_bot_acts_ = 0.1;
    play_as_bot();
}

// ---- the Fip and its effects ----

void HooverRun::stroke_fip(Vec2 feet) {
    happy_seconds_left = 1.1;
    squash = 0.3;
    play_sound("brrrt");
    for (int i = 0; i < 3; i++) {
        const Vec2 at = feet + Vec2{visual_random_between(-12, 12), -40};
        const Vec2 velocity = {visual_random_between(-30, 30), visual_random_between(-90, -50)};
        const double size = visual_random_between(5, 7);
        effects.add({.kind = ParticleKind::heart, .at = at, .velocity = velocity, .size = size,
                     .colour = PALETTE.rose_deep, .life = 0.85, .gravity = 60});
    }
}

void HooverRun::emit_sparks(Vec2 at, int count) {
    for (int i = 0; i < count; i++) {
        const Vec2 velocity = {visual_random_between(-70, 70), -visual_random_between(30, 90)};
        const double size = visual_random_between(1.6, 2.8);
        effects.add({.at = at, .velocity = velocity, .size = size, .colour = "#FFD97A", .life = 0.6, .gravity = 220});
    }
}

void HooverRun::emit_soft_dust(Vec2 at, int count) {
    for (int i = 0; i < count; i++) {
        const Vec2 from = at + Vec2{visual_random_between(-8, 8), visual_random_between(-4, 4)};
        const Vec2 velocity = {visual_random_between(-40, 40), visual_random_between(-30, -6)};
        const double size = visual_random_between(4, 8);
        effects.add({.kind = ParticleKind::dust, .at = from, .velocity = velocity, .size = size,
                     .colour = "rgba(255,246,236,.9)", .life = 0.65, .gravity = -10});
    }
}

}  // namespace tuft::hoover
