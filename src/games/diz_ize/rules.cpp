#include "games/diz_ize/rules.h"

#include <algorithm>
#include <utility>

namespace tuft::diz_ize {

static constexpr size_t TRAIL_MOST = 12;

DotRun::DotRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      tutorial(options.level_index == 0),
      time_left(level.time_limit) {
    effects.word_spacing = {.near = {36, 16}, .wait = 0.25, .up = 14};
    effects.word_size = 19;
    start(Trick::circle);
    begin_intro(int(level.lessons.size()));
}

// The room lives in every phase; in the closing scene only the Fip still moves.
void DotRun::update_always(double dt) {
    human.t += dt;
    if (phase == Phase::end) return move_fip(dt);
    flash = std::max(0.0, flash - dt);
    beat = std::max(0.0, beat - 4 * dt);
    if (lead.finger) lead.t += dt;
    if (lead.finger && lead.t > Lead::TAP) take_lead();
    if ((human.seconds_left -= dt) <= 0) human.mood = Mood::play;
    human.gaze = std::clamp(((dot.lit ? dot.at.x : fip.at.x) - HUMAN.x) / 220, -1.0, 1.0);

    if (dot.dodge > 0 && (dot.dodge -= dt) <= 0 && dot.lit && dot.pinned <= 0) start(Trick::zip);
    move_dot(dt);
    for (Dot::Trace& trace : dot.trail) trace.t += dt;
    std::erase_if(dot.trail, [](const Dot::Trace& trace) { return trace.t >= Dot::Trace::SECONDS; });
    if (dot.trail.size() > TRAIL_MOST) dot.trail.erase(dot.trail.begin());
    dot.shine = dot.lit ? std::min(1.0, dot.shine + 4 * dt) : 0;

    if (treat) feed(dt);
    if (toy) throw_toy(dt);
    if (phase != Phase::end) move_fip(dt);
}

void DotRun::on_play_begin() { play_sound("click"); }

void DotRun::update_play(double dt) {
    if (toy || treat) return;
    time_left = std::max(0.0, time_left - dt);
    if (!had_treat && play_t >= level.treat && !fip.act) begin_treat();
    else if (time_left <= 0) begin_finale();
}

// ---- the end

int DotRun::stars() const {
    if (!reached_goal()) return 0;
    return 1 + (caught >= level.catches_for_star) + (best_streak >= level.streak_goal);
}

// From the finale on nothing can change it: the Fip always gets its toy.
std::optional<Ending> DotRun::decided_ending() const {
    if (ending || !toy) return ending;
    const int kept = std::min(biscuits_earned + (toy->got ? 0 : TOY_BISCUITS), level.biscuit_cap);
    const bool won = reached_goal();
    return Ending{.won = won, .stars = stars(), .biscuits = won ? kept + 3 * stars() : kept / 2};
}

void DotRun::win_now() {
    skip_intro();
    if (!hunting()) return;
    caught = std::max(caught, level.goal);
    begin_finale();
}

// ---- for an outside driver

void DotRun::put_dot(Vec2 at, double seconds) {
    start(Trick::rest);
    dot.lit = true;
    dot.at = dot.aim = at;
    dot.pinned = 0;
    dot.slip.reset();
    dot.move.wiggles = false;
    if (seconds > 0) dot.move.seconds = seconds;
}

void DotRun::put_fip(const Stand& at) {
    fip.at = kept_on(at);
    fip.act.reset();
    wish.reset();
}

// ---- fingers

void DotRun::press(const StageTouch& touch) {
    if (!hunting()) return;
    if (reached_goal() && distance(touch.at, done_button()) < 26) return begin_finale();
    if (!is_leading(touch)) return;
    lead = {.finger = touch.finger, .from = touch.at, .at = touch.at};
}

void DotRun::drag(const StageTouch& touch) {
    if (!hunting() || !is_leading(touch)) return;
    if (lead.finger != touch.finger) lead = {.finger = touch.finger, .from = touch.start, .at = touch.at};
    lead.at = touch.at;
    if (distance(lead.from, lead.at) > Lead::STILL) take_lead();
}

void DotRun::release(const StageTouch& touch, bool cancelled) {
    if (lead.finger != touch.finger) return;
    const Lead was = std::exchange(lead, {});
    if (cancelled || was.is_steering) return;
    pounce_at(touch.at);
    if (wish) answer(touch.at);
}

// What the player wants now counts, not an earlier tap.
void DotRun::take_lead() {
    if (!lead.is_steering) answer(lead.at);
    lead.is_steering = true;
    wish.reset();
}

// The Fip is on its way.
void DotRun::answer(Vec2 point) {
    play_sound("off");
    effects.add_ripple(point);
}

// ---- the built-in player: it pounces at the dot whenever the Fip is free

void DotRun::update_bot(double dt) {
    until_bot_acts_ -= dt;
    if (bot_habits.idle || (bot_habits.still && distance(dot.velocity, {}) >= 60)) return;
    if (!hunting() || treat || !dot.free() || fip.busy() || wish || until_bot_acts_ > 0) return;
    until_bot_acts_ = bot_habits.react;
    constexpr int FINGER = 9;
    touch(TouchPhase::down, {FINGER, dot.seen()});
    touch(TouchPhase::up, {FINGER, dot.seen()});
}

}  // namespace tuft::diz_ize
