// The human: its washing, its looks round the room, and what it finds.
#include <algorithm>
#include <utility>

#include "games/basket_case/rules.h"

namespace tuft::basket_case {

static constexpr double PACE = 120, SEARCHING_PACE = 95, SWEEP = 320;  // units a second
static constexpr double AT_REST = 0.75;                                // seconds for which its gaze stays
static constexpr double COOLS = 0.8;                                   // suspicion a second
static constexpr double UNLOADS = 2.4, GATHERS = 1.2, DROPS = 0.6, RUMMAGES = 1.3, ASKS = 1.5, BEEPS = 1.2;

void BasketRun::say(std::string_view words, double seconds) {
    human.says = words;
    human.says_for = seconds;
}

// ---- what it means to do

// First it looks round. Then the dryer calls, or it searches a spot, or it brings washing there, or it just goes somewhere else.
void BasketRun::plan() {
    const double chance = random();
    const bool sudden = random() < level.doubles_back;
    counts.doubles += sudden;
    human.next.push_back({.task = Task::hum, .seconds = sudden ? 0.35 : level.warning_seconds, .sudden = sudden});
    human.next.push_back({.task = Task::look, .seconds = random_between(level.looks)});
    plan_chores(chance);
}

void BasketRun::plan_search(size_t spot) {
    human.next.push_back({.task = Task::ask, .seconds = ASKS, .spot = spot});
    human.next.push_back({.task = Task::walk, .spot = spot, .to = spots[spot].behind()});
    human.next.push_back({.task = Task::rummage, .seconds = RUMMAGES, .spot = spot});
}

void BasketRun::plan_chores(double chance) {
    const auto walk = [](Vec2 to) { return Chore{.task = Task::walk, .to = to}; };
    const auto go_to = [&](double x) { human.next.push_back(walk({x, LINE})); };
    const auto spot_or = [&](double fips) { return random() < fips ? fip.spot : any_spot(); };

    if (!dryer_.empty() && dryer_.front() <= play_t + 2) {
        dryer_.pop_front();
        human.next.push_back({.task = Task::beep, .seconds = 0.9});
        go_to(DRYER);
        human.next.push_back({.task = Task::unload, .seconds = UNLOADS});
        human.next.push_back(walk(spots[home].behind()));
        human.next.push_back({.task = Task::drop, .seconds = DROPS, .spot = home, .warmth = 1});
        go_to(MIDDLE);
    } else if (spots.size() > 1 && chance < level.checks) {
        plan_search(spot_or(0.6));
        static constexpr double STATIONS[] = {WASHER, AIRER, MIDDLE};
        go_to(STATIONS[std::min(2, int(random() * 3))]);
    } else if (drops_left_ > 0 && chance < level.checks + 0.35) {
        drops_left_--;
        const size_t spot = spot_or(0.55);
        go_to(AIRER);
        human.next.push_back({.task = Task::gather, .seconds = GATHERS});
        human.next.push_back(walk(spots[spot].behind()));
        human.next.push_back({.task = Task::drop, .seconds = DROPS, .spot = spot, .warmth = 0.4});
        go_to(WASHER);
    } else {
        static constexpr double STATIONS[] = {WASHER, AIRER, MIDDLE, DRYER};
        go_to(STATIONS[std::min(3, int(random() * 4))]);
    }
    human.next.push_back(fold());
}

void BasketRun::next_chore() {
    if (human.next.empty()) plan();
    human.now = human.next.front();
    human.next.pop_front();
    human.t = 0;
    human.reached = false;
    switch (human.now.task) {
        case Task::look: return begin_look();
        case Task::ask:
            counts.checks++;
            say("?", ASKS);
            return play_sound("hmm");
        case Task::beep:
            counts.dryers++;
            beeps = BEEPS;
            dryer_runs = false;
            return play_sound("beep");
        case Task::hum: {
            static constexpr std::string_view HUMS[] = {"hum392", "hum440", "hum494", "hum440"};
            if (!human.now.sudden) play_sound(HUMS[std::min(3, int(visual_random() * 4))]);
            return;
        }
        case Task::unload:
        case Task::gather: human.warm_load = human.is(Task::unload); return;
        default: return;
    }
}

void BasketRun::begin_look() {
    human.targets.clear();
    if (human.now.first) human.targets.push_back(*human.now.first);
    for (int more = 2 + int(random() * 2); more > 0; more--) human.targets.push_back(random() < 0.5 ? spots[any_spot()].x : 40 + 320 * random());
    human.rested = 0;
    play_sound("hmm");
}

// ---- what it does

void BasketRun::move_human(double dt) {
    const double before = std::exchange(human.t, human.t + dt);
    const auto passes = [&](double a_second) { return std::floor(human.t * a_second) != std::floor(before * a_second); };
    switch (human.now.task) {
        case Task::walk:
            if (walk_to(human.now.to, (human.now.spot ? SEARCHING_PACE : PACE) * dt, dt)) next_chore();
            return;
        case Task::look: sweep(dt); break;
        case Task::hum:
            if (!human.now.sudden && passes(2.2))
                effects.add({.kind = ParticleKind::text, .at = human.above() + Vec2{-40, 24},
                             .velocity = {visual_random_between(-10, 4), -28}, .size = 17, .colour = PALETTE.plum,
                             .life = 1, .sway = 12, .text = "♪"});
            break;
        case Task::fold:
            if (passes(0.9)) play_sound("fold");
            break;
        case Task::unload:
        case Task::gather: human.carries = human.progress(); break;
        case Task::rummage:
            if (!human.reached && human.t >= 0.45 * RUMMAGES) rummage();
            break;
        case Task::drop:
            if (!human.reached && human.t >= 0.5 * DROPS) drop_washing();
            break;
        default: break;
    }
    if (human.t < human.now.seconds) return;
    if (human.is(Task::aha) && strikes >= level.lives) return end_level(true);
    if (human.is(Task::unload)) dryer_runs = true;
    next_chore();
}

// Answers whether it is there.
bool BasketRun::walk_to(Vec2 to, double step, double dt) {
    const Vec2 way = to - human.at;
    const double left = way.length();
    if (std::abs(way.x) > 2) human.dir = way.x > 0 ? 1 : -1;
    human.walk_phase += dt;
    human.at = left <= step ? to : human.at + way * (step / left);
    return left <= step;
}

void BasketRun::sweep(double dt) {
    human.rested += dt;
    const double to = human.targets.front(), way = to - human.gaze_x;
    if (std::abs(way) > SWEEP * dt) {
        human.gaze_x += way > 0 ? SWEEP * dt : -SWEEP * dt;
        return;
    }
    human.gaze_x = to;
    if (human.rested <= AT_REST || human.targets.size() < 2) return;
    human.targets.pop_front();
    human.rested = 0;
}

void BasketRun::rummage() {
    const size_t spot = *human.now.spot;
    human.reached = true;
    counts.rummages++;
    play_sound("rummage");
    emit_lint(spots[spot], 4);
    if (fip.spot != spot || fip.dash) return say("Hmm…", 1);
    fip.hat = Fip::jumper;
    fip.hat_t = 2.2;
    find(true);
}

void BasketRun::drop_washing() {
    Spot& spot = spots[*human.now.spot];
    human.reached = true;
    human.carries = 0;
    counts.drops++;
    spot.piled = std::min(3, spot.piled + 1);
    spot.warmth = std::min(1.0, spot.warmth + human.now.warmth);
    emit_lint(spot, 7);
    play_sound("fwump");
    if (&spot != &fip_spot() || fip.dash) return;
    fip.buried = 1.1;
    fip.hat = Fip::sock_on_head;
    fip.hat_t = 3.2;
    fip.pops_up = 0;
    effects.add_word(above_head(spot), "fwump!", PALETTE.plum);
}

// ---- what it notices

std::optional<double> BasketRun::watched_x() const {
    if (human.is(Task::look)) return human.gaze_x;
    if (human.is(Task::aha)) return fip_x();
    if (human.searches()) return spots[*human.now.spot].x;
    return {};
}

void BasketRun::sense(double dt) {
    const auto at = watched_x();
    const bool looks_there = human.searches() ? human.now.spot == fip.spot && !fip.dash : at && std::abs(fip_x() - *at) < level.gaze_half_width;
    if (at && looks_there && visible() > 0 && !human.is(Task::aha)) suspicion += level.suspects * visible() * dt * (human.is(Task::ask) ? 0.5 : 1);
    else suspicion = std::max(0.0, suspicion - COOLS * dt);
    if (suspicion >= 1) find(false);
}

void BasketRun::find(bool searched) {
    static constexpr std::string_view WORDS[] = {"There you are!", "I see you!", "Aha!"};
    strikes++;
    const bool last = strikes >= level.lives;
    suspicion = 0;
    counts.searched.push_back(searched);
    play_sound("spotted");

    fip.startled = fip.pops_up = Fip::POP;
    fip.buried = last ? 0 : 1.5;
    fip.nod = 0;
    fip.drowsy = std::min(fip.drowsy, 0.3);

    human.next.clear();
    if (human.at.y > LINE + 4) human.next.push_back({.task = Task::walk, .to = {std::clamp(human.at.x, 40.0, 360.0), LINE}});
    human.next.push_back(fold());
    human.now = {.task = Task::aha, .seconds = last ? 1.2 : 1.9};
    human.t = human.carries = 0;
    say(last ? "Found you!" : WORDS[strikes % 3], 1.6);
    for (int i = 0; i < 4; i++) emit_heart(human.above() + Vec2{visual_random_between(34, 52) * (i % 2 ? 1 : -1), 30});  // beside what it says
}

// It breaks off what it does and looks there; what it had begun comes again afterwards.
void BasketRun::squeak() {
    const Spot& spot = fip_spot();
    counts.squeaks++;
    play_sound("squeak");
    effects.add_word(above_head(spot), "squeak!", PALETTE.plum);

    const bool comes_again = human.is(Task::walk) || human.is(Task::unload) || human.is(Task::gather);
    const bool hears = comes_again || human.is(Task::fold) || human.is(Task::hum);
    if (!hears || finale || (human.is(Task::walk) && (human.now.spot || human.carries > 0))) return;
    if (comes_again) human.next.push_front(human.now);
    else human.next.clear();
    human.next.push_front({.task = Task::look, .seconds = random_between(level.looks), .first = spot.x});
    human.next.push_front({.task = Task::hum, .seconds = 0.3, .sudden = true});
    next_chore();
    say("Hm?", 1);
}

// ---- for an outside driver

void BasketRun::have_human(std::vector<Chore> chores) {
    if (!playing()) return;
    human.next.assign(chores.begin(), chores.end());
    next_chore();
}

void BasketRun::search(size_t spot) {
    if (!playing()) return;
    human.next.clear();
    plan_search(spot);
    human.next.push_back({.task = Task::walk, .to = {MIDDLE, LINE}});
    human.next.push_back({.task = Task::fold, .seconds = 3});
    next_chore();
}

void BasketRun::bring_washing(size_t spot) {
    if (!playing()) return;
    human.at = spots[spot].behind();
    human.carries = 1;
    human.warm_load = false;
    have_human({{.task = Task::drop, .seconds = DROPS, .spot = spot, .warmth = 0.4}, {.task = Task::walk, .to = {MIDDLE, LINE}}, {.task = Task::fold, .seconds = 3}});
}

void BasketRun::empty_dryer() {
    if (!playing()) return;
    dryer_.push_front(play_t);
    human.next.clear();
    plan_chores(1);
    next_chore();
}

}  // namespace tuft::basket_case
