// A bird calls, and the Fip answers in the same rhythm.
#include <algorithm>

#include "games/chatter/rules.h"

namespace tuft::chatter {

static constexpr double BREATH = 0.25;  // seconds before the first note

using Beat = Talk::Beat;

Bird& ChatterRun::talker() { return birds[size_t(singer() - birds.data())]; }

void ChatterRun::begin_talk(double dt) {
    until_talk_ -= dt;
    if (until_talk_ > 0) return;
    // Who has talked most goes on; else who has waited longest.
    Bird* next = nullptr;
    for (Bird& bird : birds) {
        if (bird.state != Bird::waits || play_t - bird.state_began < 0.3) continue;
        const bool waited_longer = next && bird.talks == next->talks && bird.state_began < next->state_began;
        if (!next || bird.talks > next->talks || waited_longer) next = &bird;
    }
    if (!next) return;

    const BirdKind& kind = next->traits();
    Talk talk{.number = ++talks_, .bird = next->id, .notes = {}, .call_ends = 0, .beats = {}, .ends = 0};
    for (const double beat : kind.call) talk.notes.push_back(play_t + BREATH + beat * level.tempo);
    talk.call_ends = talk.notes.back() + 0.2;
    const double echo = talk.call_ends + level.lead;
    for (const double beat : kind.call) talk.beats.push_back({.at = echo + beat * level.tempo});
    if (kind.tease > 0) talk.beats.push_back({.at = echo + kind.tease * level.tempo, .tease = true});
    talk.ends = talk.beats.back().at + level.answer_window + 0.18;
    this->talk = std::move(talk);
    next->set_state(Bird::calls, play_t);
}

void ChatterRun::go_on_talking() {
    Bird& bird = talker();
    const BirdKind& kind = bird.traits();
    for (; talk->sung < talk->notes.size() && play_t >= talk->notes[talk->sung]; talk->sung++) {
        bird.sings = 0.16;
        play_sound(std::string("note_").append(kind.id));
        note(bird, bird.kind == bluetit ? kind.head : kind.breast);
        rings.push_back({Ring::note, bird.middle(), bird.reach(), kind.breast});
    }
    if (bird.state == Bird::calls && play_t >= talk->call_ends) {
        bird.set_state(Bird::listens, play_t);
    }
    for (Beat& beat : talk->beats) {
        if (beat.answer != Beat::open) continue;
        if (beat.tease && !beat.teased && play_t >= beat.at - 0.05) {
            beat.teased = true;
            bird.sings = 0.2;
            play_sound("tease");
        }
        if (play_t <= beat.at + level.answer_window) continue;
        if (beat.tease) beat.answer = Beat::passed;
        else miss(beat);
    }
    if (play_t >= talk->ends) judge();
}

void ChatterRun::miss(Beat& beat) {
    beat.answer = Beat::missed;
    streak = 0;
    misses++;
    play_sound("miss");
}

void ChatterRun::judge() {
    Bird& bird = talker();
    const bool good =
        std::all_of(talk->beats.begin(), talk->beats.end(), [](const Beat& beat) { return beat.answer == (beat.tease ? Beat::passed : Beat::hit); });
    talk.reset();
    until_talk_ = level.gap;
    if (good) {
        emit_small_heart(bird.above_head());
        if (++bird.talks >= bird.traits().talks_needed) return befriend(bird);
    } else if (--bird.patience <= 0) {
        return leave(bird);
    }
    bird.set_state(Bird::waits, play_t);
}

void ChatterRun::answer(Bird& bird) {
    if (&bird != singer() || bird.state != Bird::listens) return jump_the_gun(bird, false);
    Beat* nearest = nullptr;  // of the open ones
    Beat* next = nullptr;     // the first that wants an answer
    for (Beat& beat : talk->beats) {
        if (beat.answer != Beat::open) continue;
        if (!nearest || std::abs(beat.at - play_t) < std::abs(nearest->at - play_t)) nearest = &beat;
        if (!next && !beat.tease) next = &beat;
    }
    if (nearest && std::abs(nearest->at - play_t) <= level.answer_window) {
        if (nearest->tease) {
            nearest->answer = Beat::fooled;
            return jump_the_gun(bird, true);
        }
        nearest->answer = Beat::hit;
        hits++;
        best_streak = std::max(best_streak, ++streak);
        chatter_at(bird.at.x);
        static constexpr const char* HITS[] = {"hit0", "hit1", "hit2", "hit3", "hit4", "hit5"};
        play_sound(HITS[streak % 6]);
        emit_sparks(bird.middle());
        rings.push_back({Ring::answer, bird.middle(), bird.reach(), PALETTE.mint_deep});
        return;
    }
    // Somewhat too early costs the beat that was meant.
    const bool at_tease = nearest && nearest->tease && std::abs(nearest->at - play_t) <= 0.3 * level.lead;
    if (next && next->at > play_t && next->at - play_t <= 0.7 * level.lead && !at_tease) {
        miss(*next);
        chatter_at(bird.at.x);
        return;
    }
    jump_the_gun(bird, false);
}

}  // namespace tuft::chatter
