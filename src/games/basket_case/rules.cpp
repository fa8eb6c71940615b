// The course of a level: its hideouts and socks, its end, and the built-in player.
#include "games/basket_case/rules.h"

#include <algorithm>

namespace tuft::basket_case {

// ---- the level ----

static std::vector<Hideout> make_hideouts(const Level& level, double scale) {
    // The x of each hideout, in levels with one, two and three hideouts.
    static constexpr double HIDEOUT_XS[3][3] = {{200}, {112, 288}, {70, 200, 330}};
    const size_t count = level.hideouts.size();
    std::vector<Hideout> hideouts;
    for (const HideoutKind kind : level.hideouts) {
        const HideoutShape& shape = HIDEOUT_SHAPES[size_t(kind)];
        hideouts.push_back({
            .kind = kind,
            .x = HIDEOUT_XS[count - 1][hideouts.size()],
            .rim_y = shape.floor_y - shape.height * scale,
            .floor_y = shape.floor_y,
            .half_width = shape.half_width * scale,
            .warmth = kind == HideoutKind::basket ? 0.7 : 0.25,
        });
    }
    return hideouts;
}

BasketRun::BasketRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      dryer_times_(level.dryer_times.begin(), level.dryer_times.end()),
      drops_left_(level.drops) {
    hideout_scale = level.hideouts.size() == 3 ? 0.8 : 1;
    hideouts = make_hideouts(level, hideout_scale);
    const auto basket = std::find(level.hideouts.begin(), level.hideouts.end(), HideoutKind::basket);
    home_hideout = size_t(basket - level.hideouts.begin());
    fip.hideout = home_hideout;
    plan_socks();
    begin_intro(int(level.lessons.size()));
}

// Spreads the socks evenly over the level, each a little earlier or later by chance.
void BasketRun::plan_socks() {
    constexpr double FIRST_AT = 2.5, SHIFT_RANGE = 1.2;
    constexpr double END_MARGIN = 2;  // so that the last sock can lie on the floor for its full time
    const double span = level.time_limit - level.sock_seconds - END_MARGIN;
    for (int i = 0; i < level.socks; i++) {
        const double at = FIRST_AT + span * (i + 0.5) / level.socks + (random() - 0.5) * SHIFT_RANGE;
        const size_t hideout = random_hideout();
        const int side = random() < 0.5 ? -1 : 1;
        planned_socks_.push_back({.at = at, .hideout = hideout, .side = side});
    }
    std::stable_sort(planned_socks_.begin(), planned_socks_.end(),
                     [](const PlannedSock& a, const PlannedSock& b) { return a.at < b.at; });
}

int BasketRun::biscuits_earned() const {
    constexpr int FOR_PLAYING = 3, PER_SOCK = 2, MAX_FOR_HIDING = 4;
    constexpr double COSY_SECONDS_PER_BISCUIT = 6;
    const int for_hiding = std::min(MAX_FOR_HIDING, int(cosy_seconds / COSY_SECONDS_PER_BISCUIT));
    return std::min(level.biscuit_cap, FOR_PLAYING + PER_SOCK * socks_caught + for_hiding);
}

// ---- time ----

void BasketRun::update_always(double dt) {
    constexpr double COOLING = 0.012;    // warmth that a hideout loses per second
    constexpr double BOW_SPEED = 2.8;    // per second
    constexpr double DRONE_SECONDS = 1.1;

    fip.blink.step(dt, visual_random);
    fip.turn.step(dt);
    for (double* seconds_left : {&fip.happy_seconds_left, &fip.startled_seconds_left, &fip.hat_seconds_left,
                                 &fip.buried_seconds_left, &fip.popped_up_seconds_left, &beep_seconds_left,
                                 &human.speech_seconds_left})
        *seconds_left = std::max(0.0, *seconds_left - dt);
    if (fip.hat_seconds_left <= 0) fip.hat = Fip::none;

    const bool is_reaching_in = human.is(Task::rummage) && human.progress() < 0.75;
    human.bow = std::clamp(human.bow + (is_reaching_in ? BOW_SPEED : -BOW_SPEED) * dt, 0.0, 1.0);
    for (Hideout& hideout : hideouts) hideout.warmth = std::max(0.2, hideout.warmth - COOLING * dt);

    if (!is_dryer_running) return;
    until_drone_ -= dt;
    if (until_drone_ > 0) return;
    until_drone_ = DRONE_SECONDS;
    play_sound("drone");
}

void BasketRun::on_play_begin() { say("Where's that Fip?", 1.8); }

void BasketRun::update_play(double dt) {
    if (finale) return play_finale(dt);
    update_fip(dt);
    update_human(dt);
    if (finale) return;  // the human has found the Fip for the last time
    update_suspicion(dt);
    update_socks(dt);
    // If the human has just found the Fip, the level goes on until they have finished celebrating.
    if (play_t >= level.time_limit && !human.is(Task::found_fip)) end_level(false);
}

double BasketRun::purr_volume() const {
    constexpr double VOLUME = 0.35;
    constexpr double SECONDS_UNTIL_PURR = 0.8;
    if (finale) {
        const bool has_quit = ending && ending->quit;
        return finale->has_popped_out() && !has_quit ? VOLUME : 0;
    }
    const bool is_content = fip.ducked_seconds > SECONDS_UNTIL_PURR && fip_hideout().is_cosy();
    return phase == Phase::play && is_content ? VOLUME : 0;
}

// ---- the end ----

std::optional<Ending> BasketRun::decided_ending() const {
    constexpr int BISCUITS_PER_STAR = 3;
    if (ending || !finale) return ending;
    if (finale->was_found) return Ending{.won = false, .stars = 0, .biscuits = biscuits_earned() / 2};
    return Ending{.won = true, .stars = stars(true), .biscuits = biscuits_earned() + BISCUITS_PER_STAR * stars(true)};
}

// Begins the closing scene, in which the human walks to the Fip with a towel. A Fip that is running to another hideout
// is put there at once.
void BasketRun::end_level(bool was_found) {
    if (!is_undecided()) return;
    finale = Finale{.was_found = was_found, .time_left = time_left()};

    if (fip.dash) fip.hideout = fip.dash->to;
    fip.dash.reset();
    fip.snatch.reset();
    fip.wanted_sock.reset();
    hiding_fingers_.clear();
    fip.is_held_down = fip.is_tail_out = false;
    fip.buried_seconds_left = fip.nap_seconds_left = fip.ducked_seconds = 0;
    socks.clear();
    suspicion = 0;

    const Hideout& hideout = fip_hideout();
    const double beside_fip = hideout.x < 200 ? 40 : -40;
    human.next_chores.clear();
    human.chore = {.task = Task::walk, .to = hideout.place_behind() + Vec2{beside_fip, 0}};
    human.t = human.load = 0;
    say(was_found ? "Found you!" : "Where's that Fip?", 1.8);
}

void BasketRun::play_finale(double dt) {
    finale->t += dt;
    human.t += dt;
    if (finale->since_arrival) unwrap_fip(dt);
    else bring_towel(dt);
}

// Makes the human walk to the Fip. If that takes more than MAX_WALK_SECONDS, puts them there at once.
void BasketRun::bring_towel(double dt) {
    constexpr double WALKING_SPEED = 130, MAX_WALK_SECONDS = 3;
    const Vec2 to = human.chore.to;
    const bool has_arrived = walk_to(to, WALKING_SPEED * dt, dt);
    if (!has_arrived && finale->t <= MAX_WALK_SECONDS) return;
    human.at = to;
    human.chore = {.task = Task::towel};
    human.t = 0;
    finale->since_arrival = 0;
}

// Makes the Fip pop out of the towel, then makes hearts rise, and finally ends the level.
void BasketRun::unwrap_fip(double dt) {
    constexpr double HEARTS_AT = 0.9, HEARTS_PER_SECOND = 4;
    const bool was_out = finale->has_popped_out();
    *finale->since_arrival += dt;
    if (finale->has_popped_out() && !was_out) {
        play_sound("brrrt");
        say("There you are!", 2.4);
        emit_lint(fip_hideout(), 5);
    }
    if (*finale->since_arrival > HEARTS_AT && visual_random() < HEARTS_PER_SECOND * dt) {
        const int away_from_human = human.at.x > fip_hideout().x ? -1 : 1;
        const double x = fip_hideout().x + visual_random_between(30, 70) * away_from_human;
        emit_heart({x, fip_hideout().rim_y - 60 * hideout_scale});
    }
    if (*finale->since_arrival <= Finale::END_AT) return;
    play_ending_sound(finale->was_found ? "soft" : "win");
    finish(*decided_ending());
}

void BasketRun::win_now() {
    skip_intro();
    if (!is_undecided()) return;
    socks_caught = std::max(socks_caught, level.sock_goal);
    times_found = 0;
    end_level(false);
}

void BasketRun::fail_now() {
    skip_intro();
    if (!is_undecided()) return;
    times_found = level.lives;
    end_level(true);
}

// ---- the built-in player ----
//
// The built-in player makes the Fip duck as soon as the human hums, and makes it run away from a hideout that the human
// will search. In between, it makes the Fip steal socks.

static constexpr int BOT_FINGER = 9;
static constexpr Vec2 BOT_RESTING_PLACE = {200, 250};  // away from all socks and hideouts

void BasketRun::bot_press(Vec2 at) {
    if (is_bot_pressing_) return;
    is_bot_pressing_ = true;
    touch(TouchPhase::down, {BOT_FINGER, at});
}

void BasketRun::bot_let_go() {
    if (!is_bot_pressing_) return;
    is_bot_pressing_ = false;
    touch(TouchPhase::up, {BOT_FINGER, {}});
}

void BasketRun::update_bot(double dt) {
    until_bot_acts_ -= dt;
    if (!is_undecided() || bot_habits == BotHabits::idle) return;
    if (bot_avoids_danger()) return;
    if (bot_habits == BotHabits::careful) bot_steals_or_hides();
    else if (!fip.dash) bot_press(BOT_RESTING_PLACE);
}

// Runs away from a search, tucks the tail in, or wakes the Fip. Returns false if none of these was necessary.
bool BasketRun::bot_avoids_danger() {
    const bool can_act = until_bot_acts_ <= 0;
    const bool will_be_searched =
        human.is_searching() && !human.is(Task::rummage) && human.chore.hideout == fip.hideout;
    if (will_be_searched && !fip.dash && can_act) {
        bot_let_go();
        swipe(fip.hideout > 0 ? -1 : 1);
        until_bot_acts_ = 0.3;
        return true;
    }
    if (fip.is_tail_out && can_act) {
        bot_let_go();
        bot_press(tail_tip(fip_hideout()));
        until_bot_acts_ = 0.2;
        return true;
    }
    if (fip.nap_seconds_left > 0) {
        bot_let_go();
        bot_press(BOT_RESTING_PLACE);
        return true;
    }
    return false;
}

void BasketRun::bot_steals_or_hides() {
    constexpr double SECONDS_TO_HIDE = 0.5, SECONDS_TO_STEAL = 1.1;
    constexpr double NOT_FOLDING = 9;  // for `fold_left`: long enough for hiding and for stealing
    const bool is_fip_busy = fip.dash || fip.snatch;
    // The human looks round after folding, so this is usually the time until the next look.
    const double fold_left = human.is(Task::fold) ? human.chore.seconds - human.t : NOT_FOLDING;
    const bool is_look_near = human.is(Task::hum) || human.is(Task::beep) || fold_left < SECONDS_TO_HIDE;
    if (human.is_watching() || is_look_near) {
        if (!is_fip_busy) bot_press(BOT_RESTING_PLACE);
        return;
    }
    if (is_fip_busy) return;

    // Prefer a sock in front of the Fip's current hideout. The Fip has to run to any other sock, so leave those alone
    // while the human is bringing washing.
    const auto is_here = [&](const Sock& sock) { return sock.hideout == fip.hideout; };
    const auto sock_here = std::find_if(socks.begin(), socks.end(), is_here);
    const bool has_sock_here = sock_here != socks.end();
    const auto sock = has_sock_here ? sock_here : socks.begin();
    const bool is_washing_coming = human.is(Task::walk) && human.load > 0;
    const bool can_steal = sock != socks.end() && (has_sock_here || !is_washing_coming);
    if (can_steal && fold_left >= SECONDS_TO_STEAL && until_bot_acts_ <= 0) {
        bot_let_go();
        const Vec2 at = sock->at;  // a copy, because the touch may change `socks`
        touch(TouchPhase::down, {BOT_FINGER, at});
        touch(TouchPhase::up, {BOT_FINGER, at});
        until_bot_acts_ = 0.5;
    } else if (fip.drowsiness > 0.5 || !socks.empty()) {
        bot_let_go();
    } else {
        bot_press(BOT_RESTING_PLACE);
    }
}

void BasketRun::swipe(int side) {
    const Vec2 from = {fip_hideout().x, 660};
    touch(TouchPhase::down, {BOT_FINGER, from});
    touch(TouchPhase::move, {BOT_FINGER, from + Vec2{60.0 * side, 0}});
    touch(TouchPhase::up, {BOT_FINGER, from});
}

}  // namespace tuft::basket_case
