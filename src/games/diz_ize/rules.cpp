#include "games/diz_ize/rules.h"

#include <algorithm>
#include <utility>

namespace tuft::diz_ize {

static constexpr size_t TRAIL_MOST = 12;

DotRun::DotRun(const GameOptions& given)
    : Run(FRAME, given, int(std::size(LEVELS))), level(LEVELS[options.level]), hint(options.level == 0), time_left(level.time) {
    effects.queueing = {.near = {36, 16}, .wait = 0.25, .up = 14};
    effects.word_size = 19;
    start(Trick::circle);
    open_with(int(level.cues.size()));
}

// The room lives in every phase; in the closing scene only the Fip still moves.
void DotRun::always(double dt) {
    human.t += dt;
    if (phase == Phase::end) return move_fip(dt);
    flash = std::max(0.0, flash - dt);
    beat = std::max(0.0, beat - 4 * dt);
    if (lead.finger) lead.t += dt;
    if (lead.finger && lead.t > Lead::TAP) take_lead();
    if ((human.left -= dt) <= 0) human.mood = Mood::play;
    human.look = std::clamp(((dot.lit ? dot.at.x : fip.at.x) - HUMAN.x) / 220, -1.0, 1.0);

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

void DotRun::play_begins() { sound("click"); }

void DotRun::play(double dt) {
    if (toy || treat) return;
    time_left = std::max(0.0, time_left - dt);
    if (!had_treat && play_t >= level.treat && !fip.act) begin_treat();
    else if (time_left <= 0) begin_finale();
}

// ---- the end

int DotRun::stars() const { return reached_goal() ? 1 + (caught >= level.plenty) + (best >= level.combo) : 0; }

// From the finale on nothing can change it: the Fip always gets its toy.
std::optional<Ending> DotRun::sure_ending() const {
    if (ending || !toy) return ending;
    const int kept = std::min(earned + (toy->got ? 0 : TOY_BISCUITS), level.most);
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
    if (!leads(touch)) return;
    lead = {.finger = touch.finger, .from = touch.at, .at = touch.at};
}

void DotRun::drag(const StageTouch& touch) {
    if (!hunting() || !leads(touch)) return;
    if (lead.finger != touch.finger) lead = {.finger = touch.finger, .from = touch.from, .at = touch.at};
    lead.at = touch.at;
    if (distance(lead.from, lead.at) > Lead::STILL) take_lead();
}

void DotRun::lift(const StageTouch& touch, bool taken_away) {
    if (lead.finger != touch.finger) return;
    const Lead was = std::exchange(lead, {});
    if (taken_away || was.leads) return;
    pounce_at(touch.at);
    if (wish) answer(touch.at);
}

// What the player wants now counts, not an earlier tap.
void DotRun::take_lead() {
    if (!lead.leads) answer(lead.at);
    lead.leads = true;
    wish.reset();
}

// The Fip is on its way.
void DotRun::answer(Vec2 point) {
    sound("off");
    effects.ripple(point);
}

// ---- the built-in player: it pounces at the dot whenever the Fip is free

void DotRun::bot(double dt) {
    bot_wait_ -= dt;
    if (habits.idle || (habits.still && distance(dot.v, {}) >= 60)) return;
    if (!hunting() || treat || !dot.free() || fip.busy() || wish || bot_wait_ > 0) return;
    bot_wait_ = habits.react;
    constexpr int FINGER = 9;
    touch(Finger::down, {FINGER, dot.seen()});
    touch(Finger::up, {FINGER, dot.seen()});
}

}  // namespace tuft::diz_ize
