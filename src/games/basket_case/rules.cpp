#include "games/basket_case/rules.h"

#include <algorithm>
#include <utility>

namespace tuft::basket_case {

// ---- the level

// Where the spots stand, by how many there are.
static std::vector<Spot> spots_of(const Level& level, double size) {
    static constexpr double PLACES[3][3] = {{200}, {112, 288}, {70, 200, 330}};
    std::vector<Spot> spots;
    for (const SpotKind kind : level.spots) {
        const auto& [half, deep, floor] = SPOT_SHAPES[size_t(kind)];
        spots.push_back({.kind = kind, .x = PLACES[level.spots.size() - 1][spots.size()], .rim = floor - deep * size, .floor = floor, .half = half * size,
                         .warmth = kind == SpotKind::basket ? 0.7 : 0.25});
    }
    return spots;
}

BasketRun::BasketRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      dryer_(level.dryer.begin(), level.dryer.end()),
      drops_left_(level.drops) {
    spot_size = level.spots.size() == 3 ? 0.8 : 1;
    spots = spots_of(level, spot_size);
    home = size_t(std::find(level.spots.begin(), level.spots.end(), SpotKind::basket) - level.spots.begin());
    fip.spot = home;
    plan_socks();
    begin_intro(int(level.lessons.size()));
}

void BasketRun::plan_socks() {
    const double span = level.time_limit - level.sock_stays - 2;
    for (int i = 0; i < level.socks; i++) {
        const double at = 2.5 + span * (i + 0.5) / level.socks + (random() - 0.5) * 1.2;
        const size_t spot = any_spot();
        planned_.push_back({at, spot, random() < 0.5 ? -1 : 1});
    }
    std::stable_sort(planned_.begin(), planned_.end(), [](const PlannedSock& a, const PlannedSock& b) { return a.at < b.at; });
}

int BasketRun::biscuits_earned() const {
    const int for_hiding = std::min(4, int(cosy / 6));
    return std::min(level.biscuit_cap, 3 + 2 * caught + for_hiding);
}

// ---- time

void BasketRun::update_always(double dt) {
    fip.blink.step(dt, visual_random);
    fip.turn.step(dt);
    for (double* left : {&fip.happy_left, &fip.startled, &fip.hat_t, &fip.buried, &fip.pops_up, &beeps, &human.says_for}) *left = std::max(0.0, *left - dt);
    if (fip.hat_t <= 0) fip.hat = Fip::none;
    const bool reaches_in = human.is(Task::rummage) && human.progress() < 0.75;
    human.bows = std::clamp(human.bows + (reaches_in ? 2.8 : -2.8) * dt, 0.0, 1.0);
    for (Spot& spot : spots) spot.warmth = std::max(0.2, spot.warmth - 0.012 * dt);
    if (dryer_runs && (until_drone_ -= dt) <= 0) {
        until_drone_ = 1.1;
        play_sound("drone");
    }
}

void BasketRun::on_play_begin() { say("Where's that Fip?", 1.8); }

void BasketRun::update_play(double dt) {
    if (finale) return play_finale(dt);
    move_fip(dt);
    move_human(dt);
    if (finale) return;
    sense(dt);
    move_socks(dt);
    if (play_t >= level.time_limit && !human.is(Task::aha)) end_level(false);
}

double BasketRun::purr_volume() const {
    constexpr double VOLUME = 0.35, SETTLES = 0.8;
    if (finale) return finale->popped() && !(ending && ending->quit) ? VOLUME : 0;
    return phase == Phase::play && fip.ducked_for > SETTLES && fip_spot().cosy() ? VOLUME : 0;
}

// ---- the end

std::optional<Ending> BasketRun::decided_ending() const {
    if (ending || !finale) return ending;
    const bool lasted = !finale->found;
    return Ending{.won = lasted, .stars = stars(lasted), .biscuits = lasted ? biscuits_earned() + 3 * stars(lasted) : biscuits_earned() / 2};
}

void BasketRun::end_level(bool found) {
    if (!playing()) return;
    finale = Finale{.found = found, .time_left = time_left()};
    if (fip.dash) fip.spot = fip.dash->to;
    fip.dash.reset();
    fip.snatch.reset();
    fip.wants.reset();
    hiding_.clear();
    fip.held = fip.tail_out = false;
    fip.buried = fip.nod = fip.ducked_for = 0;
    socks.clear();
    suspicion = 0;
    const Spot& spot = fip_spot();
    human.next.clear();
    human.now = {.task = Task::walk, .to = spot.behind() + Vec2{spot.x < 200 ? 40.0 : -40.0, 0}};
    human.t = human.carries = 0;
    say(found ? "Found you!" : "Where's that Fip?", 1.8);
}

void BasketRun::play_finale(double dt) {
    constexpr double PACE = 130, LONGEST_WALK = 3;
    finale->t += dt;
    human.t += dt;
    if (!finale->there) {
        const Vec2 to = human.now.to;
        if (!walk_to(to, PACE * dt, dt) && finale->t <= LONGEST_WALK) return;
        human.at = to;
        human.now = {.task = Task::towel};
        human.t = 0;
        finale->there = 0;
        return;
    }
    const bool popped = finale->popped();
    const double k = *finale->there += dt;
    if (finale->popped() && !popped) {
        play_sound("brrrt");
        say("There you are!", 2.4);
        emit_lint(fip_spot(), 5);
    }
    if (k > 0.9 && visual_random() < 4 * dt) {
        const int away_from_human = human.at.x > fip_spot().x ? -1 : 1;
        const double x = fip_spot().x + visual_random_between(30, 70) * away_from_human;
        emit_heart({x, fip_spot().rim - 60 * spot_size});
    }
    if (k <= Finale::CARD) return;
    play_ending_sound(finale->found ? "soft" : "win");
    finish(*decided_ending());
}

void BasketRun::win_now() {
    skip_intro();
    if (!playing()) return;
    caught = std::max(caught, level.sock_goal);
    strikes = 0;
    end_level(false);
}

void BasketRun::fail_now() {
    skip_intro();
    if (!playing()) return;
    strikes = level.lives;
    end_level(true);
}

// ---- the built-in player ducks as soon as the human hums, flees from a spot that will be searched, and steals socks in between

void BasketRun::update_bot(double dt) {
    constexpr int FINGER = 9;
    until_bot_acts_ -= dt;
    if (!playing() || bot_habits == BotHabits::idle) return;
    const auto let_go = [&] {
        if (std::exchange(bot_holds_, false)) touch(TouchPhase::up, {FINGER, {}});
    };
    const auto hold_at = [&](Vec2 at) {
        if (!std::exchange(bot_holds_, true)) touch(TouchPhase::down, {FINGER, at});
    };
    const auto hold = [&] { hold_at({200, 250}); };
    const bool busy = fip.dash || fip.snatch, ready = until_bot_acts_ <= 0;

    if (human.searches() && !human.is(Task::rummage) && human.now.spot == fip.spot && !fip.dash && ready) {
        let_go();
        swipe(fip.spot > 0 ? -1 : 1);
        until_bot_acts_ = 0.3;
        return;
    }
    if (fip.tail_out && ready) {
        let_go();
        hold_at(tail_tip(fip_spot()));
        until_bot_acts_ = 0.2;
        return;
    }
    if (fip.nod > 0) {
        let_go();
        return hold();
    }
    if (bot_habits == BotHabits::hold) {
        if (!fip.dash) hold();
        return;
    }
    const double fold_left = human.is(Task::fold) ? human.now.seconds - human.t : 9;
    if (human.watches() || human.is(Task::hum) || human.is(Task::beep) || fold_left < 0.5) {
        if (!busy) hold();
        return;
    }
    if (busy) return;
    const auto here = std::find_if(socks.begin(), socks.end(), [&](const Sock& sock) { return sock.spot == fip.spot; });
    const auto sock = here != socks.end() ? here : socks.begin();
    const bool carries = human.is(Task::walk) && human.carries > 0;
    if (sock != socks.end() && fold_left >= 1.1 && ready && (here != socks.end() || !carries)) {
        let_go();
        const Vec2 at = sock->at;
        touch(TouchPhase::down, {FINGER, at});
        touch(TouchPhase::up, {FINGER, at});
        until_bot_acts_ = 0.5;
    } else if (fip.drowsy > 0.5 || !socks.empty()) {
        let_go();
    } else {
        hold();
    }
}

void BasketRun::swipe(int way) {
    constexpr int FINGER = 9;
    const Vec2 from = {fip_spot().x, 660};
    touch(TouchPhase::down, {FINGER, from});
    touch(TouchPhase::move, {FINGER, from + Vec2{60.0 * way, 0}});
    touch(TouchPhase::up, {FINGER, from});
}

}  // namespace tuft::basket_case
