// The Fip on its cushion. It watches the birds and chatters back, and thumps on the glass if it gets too eager.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/chatter/rules.h"

namespace tuft::chatter {

bool ChatterRun::is_crouching() const {
    if (ending || fip.thump_seconds_left > 0 || fip.chatter_seconds_left > 0) return false;
    const Bird* const bird = singer();
    return bird ? bird->state != Bird::listens : fip.wiggle_seconds_left > 0;
}

void ChatterRun::update_fip(double dt) {
    constexpr double CROUCH_SECONDS = 0.2;
    fip.turn.step(dt);
    for (double* seconds_left : {&fip.happy_seconds_left, &fip.chatter_seconds_left, &fip.thump_seconds_left,
                                 &fip.wiggle_seconds_left})
        *seconds_left = std::max(0.0, *seconds_left - dt);
    const double crouch_change = (is_crouching() ? dt : -dt) / CROUCH_SECONDS;
    fip.crouch_progress = std::clamp(fip.crouch_progress + crouch_change, 0.0, 1.0);
    if (phase == Phase::end) return;

    const Bird* const bird = watched_bird();
    if (!bird) {
        fip.gaze = 0;
        return;
    }
    const bool can_turn = fip.chatter_seconds_left <= 0 && fip.thump_seconds_left <= 0 && fip.turn.progress >= 1;
    if (can_turn && bird->state != Bird::arrives) face(bird->at.x);
    fip.gaze = 0.8 * std::clamp((bird->at.x - FIP_X) / 140 * fip.turn.dir, -1.0, 1.0);
}

// Returns the bird that the Fip looks at: the singer, or else the nearest one. Returns null if there is none.
const Bird* ChatterRun::watched_bird() const {
    if (const Bird* const bird = singer()) return bird;
    // Returns the sideways distance to a bird. Birds high up count as farther away, so that the Fip prefers low ones.
    const auto distance_to = [](const Bird& bird) { return std::abs(bird.at.x - FIP_X) + (bird.at.y < 350 ? 40 : 0); };
    const Bird* nearest = nullptr;
    for (const Bird& bird : birds) {
        if (!bird.is_in_garden() && bird.state != Bird::charms) continue;
        if (!nearest || distance_to(bird) < distance_to(*nearest)) nearest = &bird;
    }
    return nearest;
}

// Turns the Fip to the left or right, toward x. Does nothing if x is almost the Fip's own.
void ChatterRun::face(double x) {
    constexpr double MIN_DISTANCE = 20;
    if (std::abs(x - FIP_X) >= MIN_DISTANCE) fip.turn.face(x >= FIP_X ? 1 : -1);
}

// Makes the Fip chatter towards x, with a word beside or above its head.
void ChatterRun::chatter_at(double x) {
    static constexpr std::string_view WORDS[] = {"ek!", "ek-ek", "eke!"};
    const bool would_cover_last_word = fip.chatter_seconds_left > 0.15;
    face(x);
    fip.chatter_seconds_left = 0.42;
    play_sound("chatter");
    const std::string_view word = WORDS[size_t(3 * random())];
    if (would_cover_last_word) return;

    const double side = fip.turn.dir;
    const double beside_head = word.size() > 4 ? 84 : 74;
    last_word_was_above_ = !last_word_was_above_;
    const Vec2 from_feet = last_word_was_above_ ? Vec2{50 * side, -128} : Vec2{beside_head * side, -100};
    effects.add({.kind = ParticleKind::text,
                 .at = Vec2{FIP_X, SILL_Y} + from_feet,
                 .velocity = {30 * side, -60},
                 .size = 19,
                 .colour = PALETTE.plum,
                 .life = 0.8,
                 .text = word});
}

void ChatterRun::count_mistimed_tap(Bird& bird, bool fooled) {
    streak = 0;
    eagerness++;
    mistimed_taps++;
    until_calming_ = 1.6;
    bird.flinch = 1;
    play_sound("peep");
    face(bird.at.x);
    fip.wiggle_seconds_left = 0.6;
    if (fooled) {
        effects.add({.kind = ParticleKind::text,
                     .at = bird.at - Vec2{0, 48},
                     .velocity = {0, -30},
                     .size = 19,
                     .colour = PALETTE.plum,
                     .life = 1,
                     .text = "hehe!"});
    } else {
        play_sound("eager");
    }
    constexpr double TOLERANCE = 0.01;  // the eagerness may have begun to fall just before this tap
    if (eagerness >= THUMP_AFTER - TOLERANCE) thump_on_glass(bird);
}

// Frightens all birds in the garden and ends the talk. From the fourth thump on, the bird of the current talk also
// loses one point of patience. If there is no talk, the tapped bird loses it.
void ChatterRun::thump_on_glass(Bird& tapped) {
    constexpr int FORGIVEN_THUMPS = 3;
    thumps++;
    eagerness = 0;
    streak = 0;
    fip.thump_seconds_left = 0.75;
    Bird& disturbed = singer() ? talking_bird() : tapped;
    face(disturbed.at.x);
    if (thumps > FORGIVEN_THUMPS) disturbed.patience--;
    play_sound("thump");
    rings.push_back({Ring::thump, {FIP_X + 44.0 * fip.turn.dir, SILL_Y - 96}, 10, "#fff"});
    talk.reset();
    until_talk_ = level.talk_pause + 0.4;
    for (Bird& bird : birds)
        if (bird.is_in_garden()) frighten(bird);
    play_sound("flutter");
}

// Makes a bird flee and lose two feathers. It comes back later if it has any patience left.
void ChatterRun::frighten(Bird& bird) {
    if (bird.patience <= 0) {
        leave_for_good(bird);
    } else {
        const Vec2 outside = random_point_outside(bird.at.x);
        const double seconds = 0.8 + 0.3 * random();
        begin_flight(bird, outside - Vec2{0, 90}, seconds, Bird::flees);
    }
    for (int i = 0; i < 2; i++)
        effects.add({.kind = ParticleKind::scrap,
                     .at = bird.at + Vec2{visual_random_between(-8, 8), -14},
                     .velocity = {visual_random_between(-20, 20), visual_random_between(-30, -10)},
                     .size = 6,
                     .colour = PALETTE.cream,
                     .life = 1.4,
                     .gravity = 24,
                     .drag = 1.2,
                     .angle = visual_random_between(0, 6),
                     .spin = 3});
}

// ---- particles and stickers

void ChatterRun::emit_small_heart(Vec2 at) {
    const double x = visual_random_between(-10, 10), sideways = visual_random_between(-20, 20);
    effects.add({.kind = ParticleKind::heart,
                 .at = at + Vec2{x, 0},
                 .velocity = {sideways, -60},
                 .size = 6,
                 .colour = PALETTE.rose_deep,
                 .life = 0.9});
}

void ChatterRun::emit_sparks(Vec2 at) {
    for (int i = 0; i < 6; i++) {
        const double angle = TAU * i / 6 + visual_random_between(0, 0.5);
        effects.add({.kind = ParticleKind::star,
                     .at = at,
                     .velocity = Vec2{deterministic::cos(angle), deterministic::sin(angle)} * 110,
                     .size = 5,
                     .colour = PALETTE.butter,
                     .life = 0.6,
                     .gravity = 30,
                     .drag = 3});
    }
}

void ChatterRun::emit_note(const Bird& bird, Colour colour) {
    const double x = visual_random_between(-4, 4), sideways = visual_random_between(-10, 10);
    effects.add({.kind = ParticleKind::text,
                 .at = bird.at + Vec2{16.0 * bird.dir + x, -30 * bird.traits().size},
                 .velocity = {sideways, -42},
                 .size = 22,
                 .colour = mix(colour, INK, 0.5),
                 .life = 0.9,
                 .text = "♪"});
}

void ChatterRun::send_sticker(Visitor kind, Vec2 from) {
    stickers.send(int(std::find(book.begin(), book.end(), kind) - book.begin()), from);
}

}  // namespace tuft::chatter
