// The human: their chores, their looks round the room, and how they find the Fip.
#include <algorithm>

#include "games/basket_case/rules.h"

namespace tuft::basket_case {

static constexpr double WALKING_SPEED = 120, SEARCHING_SPEED = 95;  // in units a second
static constexpr double GAZE_SPEED = 320;                           // in units a second
static constexpr double MIN_GAZE_TARGET_SECONDS = 0.75;             // the human looks at each point at least this long,
                                                                    // including the time it takes to turn there
static constexpr double SUSPICION_FADE = 0.8;                       // suspicion lost per second

// How long the chores take, in seconds.
static constexpr double UNLOAD_SECONDS = 2.4, GATHER_SECONDS = 1.2, DROP_SECONDS = 0.6;
static constexpr double ANNOUNCE_SECONDS = 1.5, RUMMAGE_SECONDS = 1.3;
static constexpr double SUDDEN_WARNING_SECONDS = 0.35;  // instead of Level::warning_seconds

void BasketRun::say(std::string_view words, double seconds) {
    human.speech = words;
    human.speech_seconds_left = seconds;
}

// ---- planning ----

void BasketRun::plan_look_and_chores() {
    const double random_choice = random();
    const bool is_sudden = random() < level.sudden_look_chance;
    if (is_sudden) counts.sudden_looks++;
    const double warning_seconds = is_sudden ? SUDDEN_WARNING_SECONDS : level.warning_seconds;
    human.next_chores.push_back({.task = Task::hum, .seconds = warning_seconds, .is_sudden = is_sudden});
    human.next_chores.push_back({.task = Task::look, .seconds = random_between(level.look_seconds)});
    plan_chores(random_choice);
}

// Plans what the human does until they look round again. If the dryer has finished, they fetch its load. Otherwise,
// `random_choice`, a random number from 0 to 1, decides between a search, dropping washing, and a mere walk.
void BasketRun::plan_chores(double random_choice) {
    constexpr double DROP_CHANCE = 0.35;
    constexpr double SECONDS_UNTIL_CHORES = 2;  // approximate time that the look round before these chores takes
    const bool is_load_ready = !dryer_times_.empty() && dryer_times_.front() <= play_t + SECONDS_UNTIL_CHORES;
    if (is_load_ready) {
        plan_dryer_load();
    } else if (hideouts.size() > 1 && random_choice < level.search_chance) {
        static constexpr double STATIONS[] = {WASHER_X, AIRER_X, MIDDLE_X};
        constexpr double FIP_CHANCE = 0.6;
        plan_search(choose_hideout(FIP_CHANCE));
        plan_walk({STATIONS[std::min(2, int(random() * 3))], WORK_Y});
    } else if (drops_left_ > 0 && random_choice < level.search_chance + DROP_CHANCE) {
        plan_washing_drop();
    } else {
        static constexpr double STATIONS[] = {WASHER_X, AIRER_X, MIDDLE_X, DRYER_X};
        plan_walk({STATIONS[std::min(3, int(random() * 4))], WORK_Y});
    }
    human.next_chores.push_back(random_fold());
}

// Returns the Fip's hideout with a probability of `fip_chance`, and otherwise a random hideout, which may also be the
// Fip's.
size_t BasketRun::choose_hideout(double fip_chance) { return random() < fip_chance ? fip.hideout : random_hideout(); }

// Plans to bring the warm washing from the dryer to the Fip's own basket.
void BasketRun::plan_dryer_load() {
    dryer_times_.pop_front();
    human.next_chores.push_back({.task = Task::beep, .seconds = 0.9});
    plan_walk({DRYER_X, WORK_Y});
    human.next_chores.push_back({.task = Task::unload, .seconds = UNLOAD_SECONDS});
    plan_walk(hideouts[home_hideout].place_behind());
    human.next_chores.push_back({.task = Task::drop, .seconds = DROP_SECONDS, .hideout = home_hideout, .warmth = 1});
    plan_walk({MIDDLE_X, WORK_Y});
}

// Plans to bring washing from the airer to a hideout, which is often the Fip's.
void BasketRun::plan_washing_drop() {
    constexpr double FIP_CHANCE = 0.55;
    drops_left_--;
    const size_t hideout = choose_hideout(FIP_CHANCE);
    plan_walk({AIRER_X, WORK_Y});
    human.next_chores.push_back({.task = Task::gather, .seconds = GATHER_SECONDS});
    plan_walk(hideouts[hideout].place_behind());
    human.next_chores.push_back({.task = Task::drop, .seconds = DROP_SECONDS, .hideout = hideout, .warmth = 0.4});
    plan_walk({WASHER_X, WORK_Y});
}

void BasketRun::plan_search(size_t hideout) {
    human.next_chores.push_back({.task = Task::announce_search, .seconds = ANNOUNCE_SECONDS, .hideout = hideout});
    human.next_chores.push_back({.task = Task::walk, .hideout = hideout, .to = hideouts[hideout].place_behind()});
    human.next_chores.push_back({.task = Task::rummage, .seconds = RUMMAGE_SECONDS, .hideout = hideout});
}

// ---- chores ----

void BasketRun::begin_next_chore() {
    if (human.next_chores.empty()) plan_look_and_chores();
    human.chore = human.next_chores.front();
    human.next_chores.pop_front();
    human.t = 0;
    human.has_reached_hideout = false;
    switch (human.chore.task) {
        case Task::look:
            begin_look();
            break;
        case Task::announce_search:
            counts.announced_searches++;
            say("?", ANNOUNCE_SECONDS);
            play_sound("hmm");
            break;
        case Task::beep:
            counts.dryer_loads++;
            beep_seconds_left = 1.2;
            is_dryer_running = false;
            play_sound("beep");
            break;
        case Task::hum: {
            static constexpr std::string_view HUMS[] = {"hum392", "hum440", "hum494", "hum440"};
            if (!human.chore.is_sudden) play_sound(HUMS[std::min(3, int(visual_random() * 4))]);
            break;
        }
        case Task::unload:
            human.has_warm_load = true;
            break;
        case Task::gather:
            human.has_warm_load = false;
            break;
        default: break;
    }
}

// Chooses two or three random points to look at, after Chore::first_gaze_x if that is set. On average, half of them are
// at hideouts.
void BasketRun::begin_look() {
    human.gaze_targets.clear();
    if (human.chore.first_gaze_x) human.gaze_targets.push_back(*human.chore.first_gaze_x);
    const int random_targets = 2 + int(random() * 2);
    for (int i = 0; i < random_targets; i++) {
        const bool is_at_hideout = random() < 0.5;
        human.gaze_targets.push_back(is_at_hideout ? hideouts[random_hideout()].x : 40 + 320 * random());
    }
    human.since_gaze_target = 0;
    play_sound("hmm");
}

void BasketRun::update_human(double dt) {
    const double previous_t = human.t;
    human.t += dt;
    if (human.is(Task::walk)) {
        const double speed = human.is_searching() ? SEARCHING_SPEED : WALKING_SPEED;
        if (walk_to(human.chore.to, speed * dt, dt)) begin_next_chore();
        return;
    }

    update_chore(dt, previous_t);
    if (human.t < human.chore.seconds) return;
    if (human.is(Task::found_fip) && times_found >= level.lives) return end_level(true);
    if (human.is(Task::unload)) is_dryer_running = true;
    begin_next_chore();
}

// Advances a chore that isn't a walk. `previous_t` is the value of `human.t` before this step.
void BasketRun::update_chore(double dt, double previous_t) {
    // Returns whether something that happens `rate` times a second happens in this step.
    const auto happens_now = [&](double rate) { return std::floor(human.t * rate) != std::floor(previous_t * rate); };
    switch (human.chore.task) {
        case Task::look:
            move_gaze(dt);
            break;
        case Task::hum:
            if (!human.chore.is_sudden && happens_now(2.2)) {
                effects.add({
                    .kind = ParticleKind::text,
                    .at = human.above_head() + Vec2{-40, 24},
                    .velocity = {visual_random_between(-10, 4), -28},
                    .size = 17,
                    .colour = PALETTE.plum,
                    .life = 1,
                    .sway = 12,
                    .text = "♪",
                });
            }
            break;
        case Task::fold:
            if (happens_now(0.9)) play_sound("fold");
            break;
        case Task::unload:
        case Task::gather:
            human.load = human.progress();
            break;
        case Task::rummage:
            if (!human.has_reached_hideout && human.t >= 0.45 * RUMMAGE_SECONDS) rummage();
            break;
        case Task::drop:
            if (!human.has_reached_hideout && human.t >= 0.5 * DROP_SECONDS) drop_washing();
            break;
        default: break;
    }
}

// Moves the human by at most `step` units toward a place. Returns whether they have arrived.
bool BasketRun::walk_to(Vec2 to, double step, double dt) {
    const Vec2 way = to - human.at;
    const double distance_left = way.length();
    const bool has_arrived = distance_left <= step;
    if (std::abs(way.x) > 2) human.dir = way.x > 0 ? 1 : -1;
    human.walk_phase += dt;
    human.at = has_arrived ? to : human.at + way * (step / distance_left);
    return has_arrived;
}

// Turns the gaze to the current target, and then to the next one. It stays at the last target.
void BasketRun::move_gaze(double dt) {
    human.since_gaze_target += dt;
    const double target = human.gaze_targets.front();
    const double way = target - human.gaze_x;
    if (std::abs(way) > GAZE_SPEED * dt) {
        human.gaze_x += way > 0 ? GAZE_SPEED * dt : -GAZE_SPEED * dt;
        return;
    }
    human.gaze_x = target;
    if (human.since_gaze_target <= MIN_GAZE_TARGET_SECONDS || human.gaze_targets.size() < 2) return;
    human.gaze_targets.pop_front();
    human.since_gaze_target = 0;
}

// Makes the human reach into the hideout, and find the Fip if it is still there.
void BasketRun::rummage() {
    const size_t hideout = *human.chore.hideout;
    human.has_reached_hideout = true;
    counts.searches++;
    play_sound("rummage");
    emit_lint(hideouts[hideout], 4);
    if (fip.hideout != hideout || fip.dash) return say("Hmm…", 1);
    fip.hat = Fip::jumper;
    fip.hat_seconds_left = 2.2;
    find_fip(true);
}

// Drops the washing on the hideout. This warms the hideout, and hides the Fip for a moment if it is there.
void BasketRun::drop_washing() {
    Hideout& hideout = hideouts[*human.chore.hideout];
    human.has_reached_hideout = true;
    human.load = 0;
    counts.drops++;
    hideout.armfuls = std::min(3, hideout.armfuls + 1);
    hideout.warmth = std::min(1.0, hideout.warmth + human.chore.warmth);
    emit_lint(hideout, 7);
    play_sound("fwump");

    const bool is_fip_here = &hideout == &fip_hideout() && !fip.dash;
    if (!is_fip_here) return;
    fip.buried_seconds_left = 1.1;
    fip.hat = Fip::sock_on_head;
    fip.hat_seconds_left = 3.2;
    fip.popped_up_seconds_left = 0;
    effects.add_word(word_place(hideout), "fwump!", PALETTE.plum);
}

// ---- finding the Fip ----

std::optional<double> BasketRun::watched_x() const {
    if (human.is(Task::look)) return human.gaze_x;
    if (human.is(Task::found_fip)) return fip_x();
    if (human.is_searching()) return hideouts[*human.chore.hideout].x;
    return {};
}

// Returns whether the human is looking at the Fip's position. The Fip may still be hidden there.
bool BasketRun::is_fip_in_view() const {
    if (human.is(Task::look)) return std::abs(fip_x() - human.gaze_x) < level.gaze_half_width;
    return human.is_searching() && human.chore.hideout == fip.hideout && !fip.dash;
}

void BasketRun::update_suspicion(double dt) {
    const bool sees_fip = is_fip_in_view() && visibility() > 0;
    if (sees_fip) {
        const double attention = human.is(Task::announce_search) ? 0.5 : 1;
        suspicion += level.suspicion_speed * visibility() * dt * attention;
    } else {
        suspicion = std::max(0.0, suspicion - SUSPICION_FADE * dt);
    }
    if (suspicion >= 1) find_fip(false);
}

// Startles the Fip and makes the human celebrate, because the human has found the Fip. `by_search` is true if the human
// searched the hideout, and false if the human saw the Fip.
void BasketRun::find_fip(bool by_search) {
    static constexpr std::string_view WORDS[] = {"There you are!", "I see you!", "Aha!"};
    times_found++;
    const bool is_last_time = times_found >= level.lives;
    suspicion = 0;
    counts.found_by_search.push_back(by_search);
    play_sound("spotted");

    fip.startled_seconds_left = fip.popped_up_seconds_left = Fip::STARTLE_SECONDS;
    fip.buried_seconds_left = is_last_time ? 0 : 1.5;  // after popping up, it ducks by itself for a moment
    fip.nap_seconds_left = 0;
    fip.drowsiness = std::min(fip.drowsiness, 0.3);

    human.next_chores.clear();
    const bool is_at_hideout = human.at.y > WORK_Y + 4;
    if (is_at_hideout) plan_walk({std::clamp(human.at.x, 40.0, 360.0), WORK_Y});
    human.next_chores.push_back(random_fold());
    human.chore = {.task = Task::found_fip, .seconds = is_last_time ? 1.2 : 1.9};
    human.t = human.load = 0;
    say(is_last_time ? "Found you!" : WORDS[times_found % 3], 1.6);
    for (int i = 0; i < 4; i++) {  // hearts on both sides of the speech bubble
        const int side = i % 2 ? 1 : -1;
        emit_heart(human.above_head() + Vec2{visual_random_between(34, 52) * side, 30});
    }
}

void BasketRun::squeak() {
    const Hideout& hideout = fip_hideout();
    counts.squeaks++;
    play_sound("squeak");
    effects.add_word(word_place(hideout), "squeak!", PALETTE.plum);

    // The human doesn't respond while they carry washing, search or look round.
    const bool is_on_duty = human.is(Task::walk) && (human.chore.hideout || human.load > 0);
    const bool will_resume = human.is(Task::walk) || human.is(Task::unload) || human.is(Task::gather);
    const bool can_break_off = will_resume || human.is(Task::fold) || human.is(Task::hum);
    if (!can_break_off || is_on_duty || finale) return;

    // Afterwards, the human resumes a walk or collecting washing. After folding or humming, they make a new plan.
    if (will_resume) human.next_chores.push_front(human.chore);
    else human.next_chores.clear();
    const double look_seconds = random_between(level.look_seconds);
    human.next_chores.push_front({.task = Task::look, .seconds = look_seconds, .first_gaze_x = hideout.x});
    human.next_chores.push_front({.task = Task::hum, .seconds = 0.3, .is_sudden = true});
    begin_next_chore();
    say("Hm?", 1);
}

// ---- for a program that drives the game ----

void BasketRun::set_chores(std::vector<Chore> chores) {
    if (!is_undecided()) return;
    human.next_chores.assign(chores.begin(), chores.end());
    begin_next_chore();
}

void BasketRun::search(size_t hideout) {
    if (!is_undecided()) return;
    human.next_chores.clear();
    plan_search(hideout);
    plan_walk({MIDDLE_X, WORK_Y});
    human.next_chores.push_back({.task = Task::fold, .seconds = 3});
    begin_next_chore();
}

void BasketRun::bring_washing(size_t hideout) {
    if (!is_undecided()) return;
    human.at = hideouts[hideout].place_behind();
    human.load = 1;
    human.has_warm_load = false;
    set_chores({
        {.task = Task::drop, .seconds = DROP_SECONDS, .hideout = hideout, .warmth = 0.4},
        {.task = Task::walk, .to = {MIDDLE_X, WORK_Y}},
        {.task = Task::fold, .seconds = 3},
    });
}

void BasketRun::empty_dryer() {
    if (!is_undecided()) return;
    dryer_times_.push_front(play_t);
    human.next_chores.clear();
    plan_chores(1);
    begin_next_chore();
}

}  // namespace tuft::basket_case
