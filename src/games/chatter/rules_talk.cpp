// The talks: a bird calls, and the player answers in the same rhythm.
#include <algorithm>

#include "games/chatter/rules.h"

namespace tuft::chatter {

using Beat = Talk::Beat;

Bird& ChatterRun::talking_bird() { return birds[size_t(singer() - birds.data())]; }

// ---- the call

void ChatterRun::update_talk_pause(double dt) {
    until_talk_ -= dt;
    if (until_talk_ > 0) return;
    if (Bird* const bird = next_singer()) begin_talk(*bird);
}

// Returns the waiting bird with the most successful talks. Among equals, it is the one that has waited longest. Returns
// null if no bird is ready.
Bird* ChatterRun::next_singer() {
    constexpr double MIN_WAIT = 0.3;
    Bird* next = nullptr;
    for (Bird& bird : birds) {
        if (bird.state != Bird::waits || play_t - bird.state_began < MIN_WAIT) continue;
        const bool has_waited_longer =
            next && bird.good_talks == next->good_talks && bird.state_began < next->state_began;
        if (!next || bird.good_talks > next->good_talks || has_waited_longer) next = &bird;
    }
    return next;
}

// Sets the times of all notes and beats. The answer has the rhythm of the call.
void ChatterRun::begin_talk(Bird& bird) {
    constexpr double SECONDS_BEFORE_CALL = 0.25;
    const BirdKind& kind = bird.traits();
    Talk new_talk{.number = ++talks_, .bird_id = bird.id, .note_times = {}, .call_ends = 0, .beats = {}, .ends = 0};
    for (const double beat : kind.call)
        new_talk.note_times.push_back(play_t + SECONDS_BEFORE_CALL + beat * level.beat_seconds);
    new_talk.call_ends = new_talk.note_times.back() + 0.2;

    const double answer_begins = new_talk.call_ends + level.answer_delay;
    for (const double beat : kind.call) new_talk.beats.push_back({.time = answer_begins + beat * level.beat_seconds});
    if (kind.beats_until_tease > 0) {
        const double tease_time = answer_begins + kind.beats_until_tease * level.beat_seconds;
        new_talk.beats.push_back({.time = tease_time, .is_tease = true});
    }
    new_talk.ends = new_talk.beats.back().time + level.answer_window + 0.18;

    talk = std::move(new_talk);
    bird.set_state(Bird::calls, play_t);
}

void ChatterRun::update_talk() {
    Bird& bird = talking_bird();
    sing_due_notes(bird);
    if (bird.state == Bird::calls && play_t >= talk->call_ends) bird.set_state(Bird::listens, play_t);
    for (Beat& beat : talk->beats) update_beat(beat, bird);
    if (play_t >= talk->ends) end_talk();
}

void ChatterRun::sing_due_notes(Bird& bird) {
    const BirdKind& kind = bird.traits();
    while (talk->notes_sung < talk->note_times.size() && play_t >= talk->note_times[talk->notes_sung]) {
        bird.sing_seconds_left = 0.16;
        play_sound(std::string("note_").append(kind.id));
        emit_note(bird, bird.kind == bluetit ? kind.head : kind.breast);
        rings.push_back({Ring::note, bird.middle(), bird.ring_radius(), kind.breast});
        talk->notes_sung++;
    }
}

// Plays the sound of a tease when it is due. Once the time for an answer is over, marks the beat as missed, or as
// passed if it is a tease.
void ChatterRun::update_beat(Beat& beat, Bird& bird) {
    if (beat.answer != Beat::open) return;
    if (beat.is_tease && !beat.has_tease_sounded && play_t >= beat.time - 0.05) {
        beat.has_tease_sounded = true;
        bird.sing_seconds_left = 0.2;
        play_sound("tease");
    }
    if (play_t <= beat.time + level.answer_window) return;
    if (beat.is_tease) beat.answer = Beat::passed;
    else miss_beat(beat);
}

// Ends the talk. It was successful if the player answered every beat in time and ignored any tease.
void ChatterRun::end_talk() {
    Bird& bird = talking_bird();
    const auto is_right = [](const Beat& beat) { return beat.answer == (beat.is_tease ? Beat::passed : Beat::hit); };
    const bool is_successful = std::all_of(talk->beats.begin(), talk->beats.end(), is_right);
    talk.reset();
    until_talk_ = level.talk_pause;

    if (is_successful) {
        emit_small_heart(bird.above_head());
        bird.good_talks++;
        if (bird.good_talks >= bird.traits().talks_needed) return befriend(bird);
    } else {
        bird.patience--;
        if (bird.patience <= 0) return leave_for_good(bird);
    }
    bird.set_state(Bird::waits, play_t);
}

// ---- the answer

void ChatterRun::tap_bird(Bird& bird) {
    if (&bird != singer() || bird.state != Bird::listens) return count_mistimed_tap(bird, false);

    Beat* nearest = nullptr;      // the open beat that is nearest in time
    Beat* next_to_hit = nullptr;  // the first open beat that isn't a tease
    for (Beat& beat : talk->beats) {
        if (beat.answer != Beat::open) continue;
        if (!nearest || std::abs(beat.time - play_t) < std::abs(nearest->time - play_t)) nearest = &beat;
        if (!next_to_hit && !beat.is_tease) next_to_hit = &beat;
    }

    if (nearest && std::abs(nearest->time - play_t) <= level.answer_window) {
        if (!nearest->is_tease) return hit_beat(*nearest, bird);
        nearest->answer = Beat::fooled;
        return count_mistimed_tap(bird, true);
    }

    // A tap that is only a little too early counts as a failed answer to the next beat, not as a mistimed tap.
    constexpr double NEAR_TEASE = 0.3, LITTLE_EARLY = 0.7;  // as shares of the level's `answer_delay`
    const bool is_near_tease =
        nearest && nearest->is_tease && std::abs(nearest->time - play_t) <= NEAR_TEASE * level.answer_delay;
    const bool is_little_early =
        next_to_hit && next_to_hit->time > play_t && next_to_hit->time - play_t <= LITTLE_EARLY * level.answer_delay;
    if (is_little_early && !is_near_tease) {
        miss_beat(*next_to_hit);
        chatter_at(bird.at.x);
        return;
    }
    count_mistimed_tap(bird, false);
}

void ChatterRun::hit_beat(Beat& beat, const Bird& bird) {
    static constexpr const char* SOUNDS[] = {"hit0", "hit1", "hit2", "hit3", "hit4", "hit5"};
    beat.answer = Beat::hit;
    hits++;
    streak++;
    best_streak = std::max(best_streak, streak);
    chatter_at(bird.at.x);
    play_sound(SOUNDS[streak % 6]);
    emit_sparks(bird.middle());
    rings.push_back({Ring::answer, bird.middle(), bird.ring_radius(), PALETTE.mint_deep});
}

void ChatterRun::miss_beat(Beat& beat) {
    beat.answer = Beat::missed;
    streak = 0;
    misses++;
    play_sound("miss");
}

}  // namespace tuft::chatter
