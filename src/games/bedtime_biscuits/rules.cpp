// The song, the human who listens to it, and the end of the level.
#include "games/bedtime_biscuits/rules.h"

#include <algorithm>
#include <iterator>

#include "base/numbers.h"

namespace tuft::bedtime_biscuits {

// The whole song adds this much to `cosy`, even if the Fip never kneads.
static constexpr double COSY_BY_SONG = 40;
// If all kneads are perfect, the human falls asleep after about this share of the song.
static constexpr double ASLEEP_AFTER_SHARE = 0.7;

static double cosy_per_hit(const Song& song) {
    return (100 - ASLEEP_AFTER_SHARE * COSY_BY_SONG) / (ASLEEP_AFTER_SHARE * double(song.cues.size()));
}

LullabyRun::LullabyRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      song(level),
      cosy_per_hit_(cosy_per_hit(song)) {
    begin_intro(1);
}

void LullabyRun::update_always(double dt) {
    fip.blink.step(dt, visual_random, 2.5, 4.5, 0.14);
    if (phase == Phase::play && bot_delay) let_bot_knead(play_t + dt);
}

void LullabyRun::update_play(double dt) {
    fip.since_tap += dt;
    fip.happy_seconds_left -= dt;
    begin_beats();
    update_cues(dt);
    const double song_progress = std::min(1.0, play_t / song.end);
    cosy = std::min(100.0, COSY_BY_SONG * song_progress + cosy_per_hit_ * weighted_hits());
    update_human(dt);
    if (cosy >= 100 || play_t >= song.end) fall_asleep();
}

// ---- the song ----

// Begins all beats that are due. After a long frame, that can be more than one.
void LullabyRun::begin_beats() {
    while (next_beat_ < song.beats.size() && song.beats[next_beat_].at <= play_t) {
        const Beat& beat = song.beats[next_beat_];
        next_beat_++;
        if (beat.kind == BeatKind::roll_over && beat.index_in_bar == 0) {
            human.roll_over();
            play_sound("roll");
        }
        if (!beat.is_silent) play_notes(beat);
    }
}

// Plays the notes of a beat. A melody note also rises from the music box as a particle.
void LullabyRun::play_notes(const Beat& beat) {
    if (beat.melody_note) {
        play_sound("note" + number_text(beat.melody_note));
        const bool is_odd = beat.melody_note % 2;  // odd and even notes look different, for variety
        effects.add({.kind = ParticleKind::text,
                     .at = MUSIC_BOX_PLACE + Vec2{visual_random_between(-8, 8), -44},
                     .velocity = {visual_random_between(-12, 12), -50},
                     .size = 25,
                     .colour = is_odd ? Colour("#F3EAFB") : Colour("#FFE9A8"),
                     .life = 2.4,
                     .sway = 24,
                     .text = is_odd ? "♫" : "♪"});
    }
    if (beat.bass_note) play_sound("bass" + number_text(beat.bass_note));
}

// Marks cues as missed once it is too late to knead for them.
void LullabyRun::update_cues(double dt) {
    for (Cue& cue : song.cues) {
        if (cue.outcome != Cue::open) {
            cue.since_outcome += dt;
        } else if (cue.at + level.good_window < play_t) {
            cue.outcome = Cue::missed;
            misses++;
        }
    }
}

// ---- the human ----

void Human::roll_over() {
    since_roll_over = 0;
    target_roll = target_roll > 0 ? -0.2 : 0.2;
}

double Human::heave_height() const {
    return since_roll_over < ROLL_OVER_SECONDS ? std::sin(PI * since_roll_over / ROLL_OVER_SECONDS) : 0;
}

void LullabyRun::update_human(double dt) {
    human.drowsiness = lerp(human.drowsiness, 0.12 + 0.62 * cosy / 100, 2 * dt);
    human.pleasure = std::max(0.0, human.pleasure - 2 * dt);
    const double pause_factor = 1 + cosy / 60;  // the cosier the human is, the longer the pauses between blinks
    human.blink.step(dt, visual_random, 1.6 * pause_factor, 3.2 * pause_factor, 0.18);
    human.yawn_seconds_left = std::max(0.0, human.yawn_seconds_left - dt);
    yawn_when_cosy();
    human.since_roll_over += dt;
    human.roll = lerp(human.roll, human.target_roll, 3 * dt);
}

void LullabyRun::yawn_when_cosy() {
    constexpr double COSY_FOR_YAWNS[] = {30, 62, 86};  // values of `cosy` at which the human yawns, once each
    const bool has_yawns_left = human.yawn_count < int(std::size(COSY_FOR_YAWNS));
    if (!has_yawns_left || cosy < COSY_FOR_YAWNS[human.yawn_count]) return;
    human.yawn_count++;
    human.yawn_seconds_left = Human::YAWN_SECONDS;
    play_sound("yawn");
}

// ---- the end ----

double LullabyRun::accuracy() const {
    constexpr double FUMBLE_WEIGHT = 0.5;  // a fumble lowers the accuracy as much as half a missed cue
    const int decided_cues = perfect + good + misses;
    return decided_cues ? weighted_hits() / (decided_cues + FUMBLE_WEIGHT * fumbles) : 0;
}

void LullabyRun::fall_asleep() {
    constexpr int BISCUITS_PER_STAR = 5;
    if (phase == Phase::end) return;
    const double final_accuracy = accuracy();
    const bool earns_second_star = final_accuracy >= level.accuracy_for_two_stars;
    const bool earns_third_star = final_accuracy >= level.accuracy_for_three_stars;
    const int stars = 1 + earns_second_star + earns_third_star;

    cosy_before_end = cosy;
    cosy = 100;
    // Keep the eyes as far closed as they are now, although the pleasure ends.
    human.drowsiness = human.lids_closed();
    human.pleasure = 0;
    play_sound("lullaby_end");
    after(2.1, [this] { play_ending_sound("win"); });
    finish({.won = true, .stars = stars, .biscuits = int(biscuits_earned()) + BISCUITS_PER_STAR * stars});
}

void LullabyRun::win_now() {
    skip_intro();
    fall_asleep();
}

double LullabyRun::darkness() const {
    constexpr double LAMP_OUT_AT = 1.3, FADE_SECONDS = 0.7;
    return is_bedtime() ? smoothstep((since_end - LAMP_OUT_AT) / FADE_SECONDS) : 0;
}

double LullabyRun::purr_volume() const {
    if (phase == Phase::play) return 0.35;
    const bool purrs_in_sleep = is_bedtime() && !has_reported() && since_end >= 1.5;
    return purrs_in_sleep ? 0.6 : 0;
}

void LullabyRun::update_ending(double dt) {
    constexpr double FIRST_SNORE_AFTER = 2.2;  // seconds
    if (!is_bedtime()) return;
    fip.since_tap += dt;
    human.drowsiness = std::min(1.0, human.drowsiness + 1.2 * dt);
    human.yawn_seconds_left = std::max(0.0, human.yawn_seconds_left - dt);
    human.since_roll_over += dt;
    human.roll = lerp(human.roll, human.target_roll / 2, 2 * dt);
    until_snore_ -= dt;
    if (since_end > FIRST_SNORE_AFTER && until_snore_ <= 0) snore();
}

// Makes the human snore. A "z" rises from the Fip, too.
void LullabyRun::snore() {
    until_snore_ = 2.6;
    play_sound("snore");
    effects.add_snore({236, 190}, {23, -35}, 16, 0);
    effects.add_snore({256, 176}, {27, -37}, 11, 0.3);
    effects.add_snore(SLEEPING_PLACE + Vec2{26, -70}, {12, -19}, 10, 0.8);
}

}  // namespace tuft::bedtime_biscuits
