// How the Fip gets from key to key, and what it and the human type.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "base/palette.h"
#include "games/rizeziva_viz/rules.h"
#include "rules/motion.h"

namespace tuft::rizeziva_viz {

static constexpr double LONGEST_WALK = 125;
static constexpr double MORE_TO_DO = 0.72;   // it hurries while more taps wait
static constexpr double FOOTSTEP = 34;
static constexpr double STROKE = 0.32;       // seconds between the human's

void KeyboardRun::sound_of(std::string_view kind, Key key) const { play_sound(std::string(kind) + KEYS[size_t(key)]); }

// ---- the Fip

void KeyboardRun::move_fip(double dt) {
    fip.squash.step(dt, 0, 320, 13);
    fip.turn.step(dt);
    fip.happy_left = std::max(0.0, fip.happy_left - dt);
    if (hops_from) return;
    fip.gaze = lit ? std::clamp((desk.key(*lit).centre().x - fip.at.x) / 120 * fip.turn.dir, -1.0, 1.0) : 0;
    if (!fip.step && !fip.errands.empty()) {
        const Errand next = fip.errands.front();
        fip.errands.pop_front();
        set_off(next);
    }
    if (!fip.step) return;
    Step& step = *fip.step;
    step.t += dt;
    if (step.t <= 0) return;
    const Vec2 before = std::exchange(fip.at, step.from + (step.to - step.from) * step.progress());
    const double way = distance(before, fip.at);
    if (!step.hop && (fip.pace += way) > FOOTSTEP) {
        fip.pace = 0;
        fip.squash.value = std::max(fip.squash.value, 0.09);
        play_sound("step");
    }
    if (step.progress() < 1) return;
    const Errand done = step.errand;
    fip.step.reset();
    arrive(done);
}

void KeyboardRun::set_off(const Errand& errand) {
    const Vec2 to = errand.key ? desk.feet_on(*errand.key) : desk.home();
    const double way = distance(fip.at, to);
    const bool stays = way < 4, hop = stays || !errand.key || way > LONGEST_WALK;
    double seconds = stays ? 0.2 : hop ? std::clamp(0.3 + way / 1400, 0.32, 0.5) : std::clamp(way / 330, 0.17, 0.42);
    if (!stays && !fip.errands.empty()) seconds *= MORE_TO_DO;
    if (std::abs(to.x - fip.at.x) > 6) fip.turn.face(to.x > fip.at.x ? 1 : -1);
    fip.step = Step{.errand = errand,
                    .from = fip.at,
                    .to = to,
                    .seconds = seconds,
                    .t = -0.6 * FIP_TURN_SECONDS * (1 - fip.turn.progress),
                    .hop = hop,
                    .height = stays ? 14 : 22 + 0.08 * way};
    if (!hop) return;
    fip.squash.value = 0.25;
    play_sound("hop");
}

// The key sinks, sounds and lights up in the moment in which the paws are on it.
void KeyboardRun::arrive(const Errand& errand) {
    fip.squash = {.value = 0.42};
    play_sound("land");
    if (!errand.key) return;
    const Key key = *errand.key;
    KeyShow& show = keys[size_t(key)];
    show.press = 1;
    if (!errand.right) {
        show.wrong = show.shake = 1;
        sound_of("oops_", key);
        document.type("?", Writer::fip);
        return oops();
    }
    show.right = 1;
    sound_of("key_", key);
    type(key);
    const Vec2 over = desk.key(key).centre() - Vec2{0, 62};  // above the Fip's ears
    effects.add({.kind = ParticleKind::text,
                 .at = over + Vec2{visual_random_between(-8, 8), 0},
                 .velocity = {visual_random_between(-14, 14), -46},
                 .size = 22,
                 .colour = PALETTE.plum_light,
                 .life = 1,
                 .text = "♪"});
    if (errand.last) row_done();
}

// One to three letters by chance.
void KeyboardRun::type(Key key) {
    if (key == SPACE) return document.type("   ", Writer::fip);
    type(std::string(size_t(1 + int(3 * random())), char(KEYS[size_t(key)] - 'A' + 'a')), Writer::fip);
}

// Before letters that would finish a rude word the paw, or the hand, slips onto the space bar: "a ss". The two often write one word together.
void KeyboardRun::type(const std::string& letters, Writer by) {
    const std::string end = document.text().substr(document.text().size() - 3) + letters;
    if (std::ranges::any_of(RUDE, [&](std::string_view word) { return end.find(word) != end.npos; })) document.type(" ", by);
    document.type(letters, by);
}

// ---- the human

void KeyboardRun::move_human(double dt) {
    const auto share = [dt](double speed) { return 1 - deterministic::exp(-speed * dt); };
    human.t += dt;
    if (human.seconds_left > 0 && (human.seconds_left -= dt) <= 0 && phase != Phase::end) human.bliss = false;
    human.gaze += (std::clamp((fip.at.x - 344) / 160, -1.0, 1.0) - human.gaze) * share(4);
    const double lean = phase != Phase::end ? busy.empty() ? 0 : 0.45 : !hops_from ? 0 : end_t < HANDS_OUT ? 1 : 0.4;
    human.lean += (lean - human.lean) * share(9);
    for (size_t i = 0; i < 2; i++) {
        const Vec2 to = i < busy.size() ? desk.key(busy[i]).centre() + Vec2{i ? 4.0 : -4.0, -4} : desk.resting_hand(i);
        human.hands[i] += (to - human.hands[i]) * share(14);
    }
}

void KeyboardRun::human_types(double dt) {
    if (busy.empty() || state == State::show || state == State::home) return;
    if ((human.since += dt) <= STROKE) return;
    human.since = 0;
    human.hand = (human.hand + 1) % busy.size();
    keys[size_t(busy[human.hand])].press = 0.8;
    play_sound("clack");
    const std::string_view phrase = HUMAN_TYPES[human.phrase % std::size(HUMAN_TYPES)];
    type({phrase[human.letter]}, Writer::human);
    if (++human.letter < phrase.size()) return;
    human.letter = 0;
    human.phrase++;
}

}  // namespace tuft::rizeziva_viz
