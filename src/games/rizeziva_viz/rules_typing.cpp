// How the Fip moves from key to key, and what it and the human type.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/palette.h"
#include "games/rizeziva_viz/rules.h"
#include "rules/motion.h"

namespace tuft::rizeziva_viz {

static constexpr double MAX_WALK = 125;          // longest distance that the Fip walks, in units; it hops farther ones
static constexpr double HURRY_FACTOR = 0.72;     // shortens the time of a move while more errands wait
static constexpr double FOOTSTEP_LENGTH = 34;    // units that the Fip walks between two audible footsteps
static constexpr double STROKE_INTERVAL = 0.32;  // seconds between the human's keystrokes

void KeyboardRun::play_key_sound(std::string_view kind, Key key) const {
    play_sound(std::string(kind) + KEYS[size_t(key)]);
}

// ---- the Fip's moves ----

void KeyboardRun::update_fip(double dt) {
    fip.squash.step(dt, 0, 320, 13);
    fip.turn.step(dt);
    fip.happy_seconds_left = std::max(0.0, fip.happy_seconds_left - dt);
    if (last_hop_from) return;  // last_hop() moves the Fip now
    fip.gaze = 0;
    if (lit_key) {
        const double key_x = desk.key(*lit_key).centre().x;
        fip.gaze = std::clamp((key_x - fip.at.x) / 120 * fip.turn.dir, -1.0, 1.0);
    }
    if (!fip.move && !fip.errands.empty()) {
        const Errand next = fip.errands.front();
        fip.errands.pop_front();
        begin_move(next);
    }
    if (fip.move) advance_move(dt);
}

// Return how many seconds the Fip takes to hop or to walk over a distance.
static double hop_seconds(double way) { return std::clamp(0.3 + way / 1400, 0.32, 0.5); }
static double walk_seconds(double way) { return std::clamp(way / 330, 0.17, 0.42); }

void KeyboardRun::begin_move(const Errand& errand) {
    const Vec2 to = errand.key ? desk.feet_on(*errand.key) : desk.home();
    const double way = distance(fip.at, to);
    const bool hops_in_place = way < 4;
    const bool hops = hops_in_place || !errand.key || way > MAX_WALK;
    double seconds = hops ? hop_seconds(way) : walk_seconds(way);
    if (hops_in_place) seconds = 0.2;
    else if (!fip.errands.empty()) seconds *= HURRY_FACTOR;
    if (std::abs(to.x - fip.at.x) > 6) fip.turn.face(to.x > fip.at.x ? 1 : -1);
    const double turn_left = 1 - fip.turn.progress;
    fip.move = Move{.errand = errand,
                    .from = fip.at,
                    .to = to,
                    .seconds = seconds,
                    .t = -0.6 * FIP_TURN_SECONDS * turn_left,
                    .hops = hops,
                    .height = hops_in_place ? 14 : 22 + 0.08 * way};
    if (!hops) return;
    fip.squash.value = 0.25;
    play_sound("hop");
}

void KeyboardRun::advance_move(double dt) {
    Move& move = *fip.move;
    move.t += dt;
    if (move.t <= 0) return;
    const Vec2 before = fip.at;
    fip.at = move.from + (move.to - move.from) * move.progress();
    if (!move.hops) fip.walked_since_footstep += distance(before, fip.at);
    if (!move.hops && fip.walked_since_footstep > FOOTSTEP_LENGTH) {
        fip.walked_since_footstep = 0;
        fip.squash.value = std::max(fip.squash.value, 0.09);
        play_sound("step");
    }
    if (move.progress() < 1) return;
    const Errand errand = move.errand;  // a copy, because the next line deletes the move
    fip.move.reset();
    finish_errand(errand);
}

// ---- what the Fip types ----

void KeyboardRun::finish_errand(const Errand& errand) {
    fip.squash = {.value = 0.42};
    play_sound("land");
    if (!errand.key) return;
    keys[size_t(*errand.key)].press = 1;
    if (!errand.is_right) return type_wrong_key(*errand.key);
    type_right_key(*errand.key);
    if (errand.completes_sequence) complete_sequence();
}

void KeyboardRun::type_wrong_key(Key key) {
    KeyEffects& shown = keys[size_t(key)];
    shown.wrong = 1;
    shown.shake = 1;
    play_key_sound("oops_", key);
    document.type("?", Writer::fip);
    react_to_mistake();
}

// Types the key's letter one to three times. The space bar types three spaces.
void KeyboardRun::type_right_key(Key key) {
    keys[size_t(key)].right = 1;
    play_key_sound("key_", key);
    if (key == SPACE) {
        document.type("   ", Writer::fip);
    } else {
        const size_t count = size_t(1 + int(3 * random()));
        const char letter = char(KEYS[size_t(key)] - 'A' + 'a');
        type_letters(std::string(count, letter), Writer::fip);
    }
    emit_note(key);
}

// Makes a musical note rise from above the Fip's ears.
void KeyboardRun::emit_note(Key key) {
    const Vec2 above_ears = desk.key(key).centre() - Vec2{0, 62};
    effects.add({.kind = ParticleKind::text,
                 .at = above_ears + Vec2{visual_random_between(-8, 8), 0},
                 .velocity = {visual_random_between(-14, 14), -46},
                 .size = 22,
                 .colour = PALETTE.plum_light,
                 .life = 1,
                 .text = "♪"});
}

// Types letters into the document. If they would complete a rude word, a space is typed before them: "a ss". The word
// may have been begun by the other writer.
void KeyboardRun::type_letters(const std::string& letters, Writer by) {
    // Rude words have at most four letters, so three of the earlier ones are enough.
    const std::string last_letters = document.text().substr(document.text().size() - 3) + letters;
    const auto is_completed = [&](std::string_view word) { return last_letters.find(word) != std::string::npos; };
    if (std::ranges::any_of(RUDE_WORDS, is_completed)) document.type(" ", by);
    document.type(letters, by);
}

// ---- the human ----

void KeyboardRun::please_human(double seconds) {
    human.is_blissful = true;
    human.bliss_seconds_left = seconds;
}

// Returns how far the human wants to lean over the desk now, from 0 to 1.
double KeyboardRun::wanted_human_lean() const {
    constexpr double UPRIGHT = 0, TYPING = 0.45, CATCHING_FIP = 1, STROKING_FIP = 0.4;
    if (phase != Phase::end) return human_keys.empty() ? UPRIGHT : TYPING;
    const bool player_left = !last_hop_from;
    if (player_left) return UPRIGHT;
    return since_end < SECONDS_TO_CATCH_FIP ? CATCHING_FIP : STROKING_FIP;
}

void KeyboardRun::update_human(double dt) {
    // Returns the share of the remaining way by which a value approaches its target in this step.
    const auto share = [dt](double speed) { return 1 - deterministic::exp(-speed * dt); };
    human.t += dt;
    if (human.bliss_seconds_left > 0) {
        human.bliss_seconds_left -= dt;
        if (human.bliss_seconds_left <= 0 && phase != Phase::end) human.is_blissful = false;
    }
    const double wanted_gaze = std::clamp((fip.at.x - 344) / 160, -1.0, 1.0);
    human.gaze += (wanted_gaze - human.gaze) * share(4);
    human.lean += (wanted_human_lean() - human.lean) * share(9);
    for (size_t i = 0; i < 2; i++) {
        Vec2 target = desk.resting_hand(i);
        if (i < human_keys.size()) target = desk.key(human_keys[i]).centre() + Vec2{i ? 4.0 : -4.0, -4};
        human.hands[i] += (target - human.hands[i]) * share(14);
    }
}

// Makes the human type its phrases letter by letter, with its left and right hand alternately. The typing pauses
// while the Fip goes to its waiting place, and while the keys light up that the player has to repeat.
void KeyboardRun::update_human_typing(double dt) {
    if (human_keys.empty() || state == State::show || state == State::home) return;
    Human::Typing& typing = human.typing;
    typing.since_stroke += dt;
    if (typing.since_stroke <= STROKE_INTERVAL) return;
    typing.since_stroke = 0;
    typing.hand = (typing.hand + 1) % human_keys.size();
    keys[size_t(human_keys[typing.hand])].press = 0.8;
    play_sound("clack");
    const std::string_view phrase = HUMAN_PHRASES[typing.phrase % std::size(HUMAN_PHRASES)];
    type_letters(std::string(1, phrase[typing.letter]), Writer::human);
    typing.letter++;
    if (typing.letter < phrase.size()) return;
    typing.letter = 0;
    typing.phrase++;
}

}  // namespace tuft::rizeziva_viz
