#include "games/bedtime_biscuits/rules.h"

#include <algorithm>
#include <utility>

#include "base/numbers.h"

namespace tuft::bedtime_biscuits {

static constexpr double BY_ITSELF = 40;  // so cosy the song alone makes the human
static constexpr double ENOUGH = 0.7;    // this share of all kneads does the rest

void Human::roll_over() {
    rolls = 0;
    roll_to = roll_to > 0 ? -0.2 : 0.2;
}

double Human::heave() const { return rolls < ROLL ? std::sin(PI * rolls / ROLL) : 0; }

LullabyRun::LullabyRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]), song(level),
      worth_((100 - ENOUGH * BY_ITSELF) / (ENOUGH * double(song.cues.size()))) {
    begin_intro(1);
}

void LullabyRun::update_always(double dt) {
    fip.blink.step(dt, visual_random, 2.5, 4.5, 0.14);
    if (phase == Phase::play && bot_delay) knead_cues(play_t + dt);
}

void LullabyRun::update_play(double dt) {
    fip.pressed += dt;
    fip.happy_left -= dt;
    while (next_beat_ < song.beats.size() && song.beats[next_beat_].at <= play_t) play_beat(song.beats[next_beat_++]);
    for (Cue& cue : song.cues) {
        if (cue.judged != Cue::open) {
            cue.since += dt;
        } else if (cue.at + level.good_window < play_t) {
            cue.judged = Cue::missed;
            misses++;
        }
    }
    cosy = std::min(100.0, BY_ITSELF * std::min(1.0, play_t / song.end) + worth_ * well_kneaded());
    lull(dt);
    if (cosy >= 100 || play_t >= song.end) fall_asleep();
}

void LullabyRun::play_beat(const Beat& beat) {
    if (beat.mark == Mark::shift && beat.number == 0) {
        human.roll_over();
        play_sound("roll");
    }
    if (beat.hush) return;
    if (beat.melody) {
        play_sound("note" + number_text(beat.melody));
        const bool high = beat.melody % 2;
        effects.add({.kind = ParticleKind::text,
                     .at = BOX + Vec2{visual_random_between(-8, 8), -44},
                     .velocity = {visual_random_between(-12, 12), -50},
                     .size = 25,
                     .colour = high ? Colour("#F3EAFB") : Colour("#FFE9A8"),
                     .life = 2.4,
                     .sway = 24,
                     .text = high ? "♫" : "♪"});
    }
    if (beat.bass) play_sound("bass" + number_text(beat.bass));
}

// ---- the human

void LullabyRun::lull(double dt) {
    constexpr double YAWNS_AT[] = {30, 62, 86};
    human.lid = lerp(human.lid, 0.12 + 0.62 * cosy / 100, 2 * dt);
    human.pleased = std::max(0.0, human.pleased - 2 * dt);
    const double rarer = 1 + cosy / 60;
    human.blink.step(dt, visual_random, 1.6 * rarer, 3.2 * rarer, 0.18);
    human.yawn = std::max(0.0, human.yawn - dt);
    if (human.yawns < int(std::size(YAWNS_AT)) && cosy >= YAWNS_AT[human.yawns]) {
        human.yawns++;
        human.yawn = Human::YAWN;
        play_sound("yawn");
    }
    human.rolls += dt;
    human.roll = lerp(human.roll, human.roll_to, 3 * dt);
}

// ---- the end

double LullabyRun::accuracy() const {
    const int judged = perfect + good + misses;
    return judged ? well_kneaded() / (judged + 0.5 * fumbles) : 0;
}

void LullabyRun::fall_asleep() {
    if (phase == Phase::end) return;
    const double how_well = accuracy();
    const int stars = 1 + (how_well >= level.accuracy_for_two_stars) + (how_well >= level.accuracy_for_three_stars);
    cosy_by_then = std::exchange(cosy, 100);
    human.lid = human.shut();
    human.pleased = 0;
    play_sound("lullaby_end");
    after(2.1, [this] { play_ending_sound("win"); });
    finish({.won = true, .stars = stars, .biscuits = int(biscuits_earned()) + 5 * stars});
}

void LullabyRun::win_now() {
    skip_intro();
    fall_asleep();
}

double LullabyRun::dark() const { return sleeps() ? smoothstep((end_t - 1.3) / 0.7) : 0; }

double LullabyRun::purr_volume() const {
    if (phase == Phase::play) return 0.35;
    return sleeps() && !has_reported() && end_t >= 1.5 ? 0.6 : 0;
}

void LullabyRun::update_ending(double dt) {
    if (!sleeps()) return;
    fip.pressed += dt;
    human.lid = std::min(1.0, human.lid + 1.2 * dt);
    human.yawn = std::max(0.0, human.yawn - dt);
    human.rolls += dt;
    human.roll = lerp(human.roll, human.roll_to / 2, 2 * dt);
    until_snore_ -= dt;
    if (end_t > 2.2 && until_snore_ <= 0) snore();
}

void LullabyRun::snore() {
    until_snore_ = 2.6;
    play_sound("snore");
    effects.add_snore({236, 190}, {23, -35}, 16, 0);
    effects.add_snore({256, 176}, {27, -37}, 11, 0.3);
    effects.add_snore(CURLS + Vec2{26, -70}, {12, -19}, 10, 0.8);
}

}  // namespace tuft::bedtime_biscuits
