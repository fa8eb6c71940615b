#include "games/bedtime_biscuits/rules.h"

#include <algorithm>
#include <utility>

#include "base/numbers.h"

namespace tuft::bedtime_biscuits {

static constexpr double BY_ITSELF = 40;  // so cosy the song alone makes the human
static constexpr double ENOUGH = 0.7;    // this share of all kneads does the rest

void Drowsy::roll_over() {
    rolls = 0;
    roll_to = roll_to > 0 ? -0.2 : 0.2;
}

double Drowsy::heave() const { return rolls < ROLL ? std::sin(PI * rolls / ROLL) : 0; }

LullabyRun::LullabyRun(const GameOptions& given)
    : Run(FRAME, given, int(std::size(LEVELS))), level(LEVELS[options.level]), song(level),
      worth_((100 - ENOUGH * BY_ITSELF) / (ENOUGH * double(song.cues.size()))) {
    open_with(1);
}

void LullabyRun::always(double dt) {
    fip.blink.step(dt, looks, 2.5, 4.5, 0.14);
    if (phase == Phase::play && autoplay) knead_cues(play_t + dt);
}

void LullabyRun::play(double dt) {
    fip.pressed += dt;
    fip.happy -= dt;
    while (next_beat_ < song.beats.size() && song.beats[next_beat_].at <= play_t) play_beat(song.beats[next_beat_++]);
    for (Cue& cue : song.cues) {
        if (cue.judged != Cue::open) {
            cue.since += dt;
        } else if (cue.at + level.good < play_t) {
            cue.judged = Cue::missed;
            missed++;
        }
    }
    cosy = std::min(100.0, BY_ITSELF * std::min(1.0, play_t / song.end) + worth_ * well_kneaded());
    lull(dt);
    if (cosy >= 100 || play_t >= song.end) fall_asleep();
}

void LullabyRun::play_beat(const Beat& beat) {
    if (beat.mark == Mark::shift && beat.number == 0) {
        human.roll_over();
        sound("roll");
    }
    if (beat.hush) return;
    if (beat.melody) {
        sound("note" + number_text(beat.melody));
        const bool high = beat.melody % 2;
        effects.add({.kind = Speck::sign, .at = BOX + Vec2{jitter(-8, 8), -44}, .v = {jitter(-12, 12), -50}, .size = 25,
                     .colour = high ? Colour("#F3EAFB") : Colour("#FFE9A8"), .life = 2.4, .sway = 24, .text = high ? "♫" : "♪"});
    }
    if (beat.bass) sound("bass" + number_text(beat.bass));
}

// ---- the human

void LullabyRun::lull(double dt) {
    constexpr double YAWNS_AT[] = {30, 62, 86};
    human.lid = lerp(human.lid, 0.12 + 0.62 * cosy / 100, 2 * dt);
    human.pleased = std::max(0.0, human.pleased - 2 * dt);
    const double rarer = 1 + cosy / 60;
    human.blink.step(dt, looks, 1.6 * rarer, 3.2 * rarer, 0.18);
    human.yawn = std::max(0.0, human.yawn - dt);
    if (human.yawns < int(std::size(YAWNS_AT)) && cosy >= YAWNS_AT[human.yawns]) {
        human.yawns++;
        human.yawn = Drowsy::YAWN;
        sound("yawn");
    }
    human.rolls += dt;
    human.roll = lerp(human.roll, human.roll_to, 3 * dt);
}

// ---- the end

double LullabyRun::accuracy() const {
    const int judged = perfect + good + missed;
    return judged ? well_kneaded() / (judged + 0.5 * fumbles) : 0;
}

void LullabyRun::fall_asleep() {
    if (phase == Phase::end) return;
    const double how_well = accuracy();
    const int stars = 1 + (how_well >= level.star2) + (how_well >= level.star3);
    cosy_by_then = std::exchange(cosy, 100);
    human.lid = human.shut();
    human.pleased = 0;
    sound("lullaby_end");
    after(2.1, [this] { sound_ending("win"); });
    finish({.won = true, .stars = stars, .biscuits = int(earned()) + 5 * stars});
}

void LullabyRun::win_now() {
    skip_intro();
    fall_asleep();
}

double LullabyRun::dark() const { return sleeps() ? smoothstep((end_t - 1.3) / 0.7) : 0; }

double LullabyRun::purr() const {
    if (phase == Phase::play) return 0.35;
    return sleeps() && !reported() && end_t >= 1.5 ? 0.6 : 0;
}

void LullabyRun::closing(double dt) {
    if (!sleeps()) return;
    fip.pressed += dt;
    human.lid = std::min(1.0, human.lid + 1.2 * dt);
    human.yawn = std::max(0.0, human.yawn - dt);
    human.rolls += dt;
    human.roll = lerp(human.roll, human.roll_to / 2, 2 * dt);
    next_snore_ -= dt;
    if (end_t > 2.2 && next_snore_ <= 0) snore();
}

void LullabyRun::snore() {
    next_snore_ = 2.6;
    sound("snore");
    effects.snore({236, 190}, {23, -35}, 16, 0);
    effects.snore({256, 176}, {27, -37}, 11, 0.3);
    effects.snore(CURLS + Vec2{26, -70}, {12, -19}, 10, 0.8);
}

}  // namespace tuft::bedtime_biscuits
