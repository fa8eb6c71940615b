// The human: its chores and distractions, what it sees and hears, and how it catches the Fip.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/sneak/rules.h"

namespace tuft::sneak {

// ---- numbers of the game ----

static constexpr double SCAN_SPEED = 1.6;           // frequency of looking from side to side, in radians a second
static constexpr double WALKING_TURN_FACTOR = 1.6;  // how much faster the human turns while it walks

static constexpr double BEND_SECONDS = 1.1;      // how long it takes to pick up the spoon
static constexpr double MAX_FETCH_SECONDS = 12;  // after this time, the human gives up on reaching the spoon
static constexpr double CARRY_SECONDS = 2;       // how long the human carries the spoon before putting it away

static constexpr double HUMMING_SIGHT_FACTOR = 0.72;  // multiplies the sight range while the human hums
static constexpr double CURIOUS_SIGHT_FACTOR = 1.1;   // multiplies the sight range after a noise

// Within NEAR_CELLS of the human, suspicion rises faster by NEAR_SUSPICION_FACTOR.
static constexpr double NEAR_CELLS = 2.5, NEAR_SUSPICION_FACTOR = 1.5;
static constexpr double SUSPICION_DECAY = 0.7;  // decrease per second while the Fip is out of view

static constexpr double FLIGHT_AFTER = 0.85;  // seconds from the catch until the Fip flies back to the door
static constexpr double LAUGH_SECONDS = 2.1;  // seconds from the catch until play goes on
static constexpr double GRACE_SECONDS = 1.2;  // for this time after a catch, the human doesn't notice the Fip

static constexpr double TURN_WARNING_SECONDS = 1;  // how long before a turn the player is warned
static constexpr double MIN_WARNED_TURN = 0.8;     // the player isn't warned of smaller turns, in radians

bool Human::has_back_turned() const {
    const bool faces_fip = distraction && (distraction->kind == Distraction::laugh ||
                                           distraction->kind == Distraction::watch_meal);
    return !faces_fip && looks_at_counter(angle);
}

static double angle_of(Vec2 direction) { return deterministic::atan2(direction.y, direction.x); }
static Vec2 point_of(Cell cell) { return {double(cell.x), double(cell.y)}; }

// ---- moving ----

// The human's intentions for one time step.
struct SneakRun::HumanPlan {
    std::optional<double> angle = {};  // direction in which the human wants to look; empty if that doesn't matter
    std::optional<Cell> goal = {};     // cell to which the human wants to walk; empty if it wants to stay
    bool picks_up_spoon = false;       // whether the human picks up the spoon in this time step
};

// Moves the human, and returns whether it has just picked up the spoon.
bool SneakRun::move_human(Human& who, double dt) const {
    HumanPlan plan;
    if (who.distraction) plan = follow_or_end_distraction(who, dt);
    // In the time step in which a distraction ends, the human may still turn to it. Then its chores begin in the next
    // step.
    const bool turns_to_distraction = plan.angle.has_value();
    const bool has_time_for_chore = !who.distraction && !turns_to_distraction;
    if (has_time_for_chore) plan = do_chore(who, dt);
    who.carry_seconds_left = plan.picks_up_spoon ? CARRY_SECONDS : std::max(0.0, who.carry_seconds_left - dt);

    if (!who.step && plan.goal) {
        const auto next = kitchen.next_human_cell(who.cell(), *plan.goal);
        if (next) who.step = Human::Step{.from = who.cell(), .to = *next};
    }
    const bool walks = who.step.has_value();
    if (walks) plan.angle = walk_human(who, dt);
    if (plan.angle) {
        const double max_turn = level.turn_speed * dt * (walks ? WALKING_TURN_FACTOR : 1);
        const double turn = std::clamp(wrapped_angle(*plan.angle - who.angle), -max_turn, max_turn);
        who.angle = wrapped_angle(who.angle + turn);
    }
    return plan.picks_up_spoon;
}

// Advances the human's distraction, and removes it when it is over. When the human has caught the Fip and laughs,
// update_caught() ends the distraction instead.
SneakRun::HumanPlan SneakRun::follow_or_end_distraction(Human& who, double dt) const {
    Distraction& distraction = *who.distraction;
    distraction.t += dt;
    const double angle = angle_of(point_of(distraction.cell) - who.at);
    const bool only_looks = distraction.kind != Distraction::fetch_spoon;
    HumanPlan plan;
    bool is_over = false;
    if (only_looks) {
        plan.angle = angle;
        is_over = distraction.kind == Distraction::curious && distraction.t >= level.curious_seconds;
    } else if (const bool is_beside_spoon = !who.step && who.cell() == distraction.reach_from; is_beside_spoon) {
        plan.angle = angle;
        distraction.bend_t += dt;
        plan.picks_up_spoon = distraction.bend_t > BEND_SECONDS;
        is_over = plan.picks_up_spoon;
    } else {
        plan.goal = distraction.reach_from;
        is_over = distraction.t > MAX_FETCH_SECONDS;
    }
    if (is_over) who.distraction.reset();
    return plan;
}

// Makes the human walk to the place of the current chore, or do the chore if the human is there already.
SneakRun::HumanPlan SneakRun::do_chore(Human& who, double dt) const {
    const Chore& chore = level.chores[who.chore_index];
    HumanPlan plan = {.goal = chore.cell};
    const bool is_there = !who.step && who.cell() == chore.cell;
    if (!is_there) return plan;
    who.chore_t += dt;
    const double scan = deterministic::sin(SCAN_SPEED * who.chore_t) * chore.scan_degrees * PI / 180;
    plan.angle = chore_angle(who, chore) + scan;
    if (who.chore_t >= chore.seconds) {
        who.chore_index = (who.chore_index + 1) % level.chores.size();
        who.chore_t = 0;
    }
    return plan;
}

// Advances the human's current step, and returns the direction in which it walks.
double SneakRun::walk_human(Human& who, double dt) const {
    const Vec2 from = point_of(who.step->from), to = point_of(who.step->to);
    who.step->progress += dt * level.walk_speed;
    who.walk_phase += dt;
    if (who.step->progress < 1) {
        who.at = from + (to - from) * who.step->progress;
    } else {
        who.at = to;
        who.step.reset();
    }
    return angle_of(to - from);
}

// Returns the direction in which the human faces during a chore. It may look to both sides of that direction.
double SneakRun::chore_angle(const Human& who, const Chore& chore) const {
    return chore.faces == COUNTER ? -PI / 2 : angle_of(point_of(chore.faces) - who.at);
}

bool SneakRun::is_human_about_to_turn() const {
    if (human.step || human.distraction) return false;
    const Chore& chore = level.chores[human.chore_index];
    const Chore& next = level.chores[(human.chore_index + 1) % level.chores.size()];
    if (human.chore_t <= 0 || human.chore_t <= chore.seconds - TURN_WARNING_SECONDS) return false;
    const double turn = wrapped_angle(chore_angle(human, next) - chore_angle(human, chore));
    return next.cell != chore.cell || std::abs(turn) > MIN_WARNED_TURN;
}

// ---- seeing ----

double SneakRun::sight_range_of(const Human& who) const {
    if (who.distraction) {
        const bool is_curious = who.distraction->kind == Distraction::curious;
        return level.sight_range * (is_curious ? CURIOUS_SIGHT_FACTOR : 1);
    }
    const bool hums = !who.step && level.chores[who.chore_index].work == Work::hum;
    return level.sight_range * (hums ? HUMMING_SIGHT_FACTOR : 1);
}

CellSet SneakRun::find_visible_cells(const Human& who, Sight& sight) const {
    const double half_angle = level.half_view_degrees * PI / 180;
    return sight.find_visible_cells(kitchen, who.at, who.angle, sight_range_of(who), half_angle);
}

std::vector<SneakRun::Forecast> SneakRun::forecast(double seconds, double interval) const {
    std::vector<Forecast> forecasts;
    Human future_human = human;
    Sight sight;
    for (double t = 0; t <= seconds + 1e-9; t += interval) {
        forecasts.push_back({find_visible_cells(future_human, sight), future_human.cell()});
        move_human(future_human, interval);
    }
    return forecasts;
}

// ---- catching the Fip ----

void SneakRun::update_suspicion(double dt) {
    grace_seconds_left = std::max(0.0, grace_seconds_left - dt);
    if (caught_t) return update_caught(dt);
    const Cell cell = fip.cell();
    const bool hops = fip.step && fip.step->is_hop;
    const bool touches_human = !is_fip_hidden() && cell == human.cell() && !hops;
    const bool is_visible = visible_cells[size_t(index_of(cell))] || touches_human;
    is_fip_in_view = grace_seconds_left == 0 && !is_fip_hidden() && is_visible;
    if (!is_fip_in_view) {
        suspicion = std::max(0.0, suspicion - SUSPICION_DECAY * dt);
    } else if (touches_human) {
        suspicion = 1;
    } else {
        const bool is_near = distance(point_of(cell), human.at) < NEAR_CELLS;
        suspicion += dt / level.seconds_to_notice * (is_near ? NEAR_SUSPICION_FACTOR : 1);
    }
    if (suspicion >= 1) catch_fip();
}

void SneakRun::catch_fip() {
    suspicion = 1;
    times_caught++;
    caught_t = 0;
    catches.push_back({play_t, fip.cell()});
    distract_human(Distraction::laugh, fip.cell());
    fip.target.reset();
    play_sound("oi");
}

// Advances the scene after a catch: the human laughs, the Fip flies back to the door, and then play goes on.
void SneakRun::update_caught(double dt) {
    const double previous_t = *caught_t;
    *caught_t += dt;
    if (previous_t <= FLIGHT_AFTER && *caught_t > FLIGHT_AFTER) throw_fip_back();
    if (*caught_t <= LAUGH_SECONDS || fip.flight) return;
    caught_t.reset();
    human.distraction.reset();
    suspicion = 0;
    grace_seconds_left = GRACE_SECONDS;
    set_state(Fip::idle);
}

void SneakRun::throw_fip_back() {
    const auto [feet, height, air] = fip.place(kitchen);
    fip.step.reset();
    fip.flight = Fip::Flight{.from = feet, .height = height};
    const double door_x = feet_on(kitchen.door).x;
    if (door_x == feet.x) fip.turn.face(-fip.turn.dir);
    else fip.turn.face(door_x > feet.x ? 1 : -1);
    set_state(Fip::flies);
    play_sound("whoosh");
}

// ---- hearing and humming ----

void SneakRun::distract_human(Distraction::Kind kind, Cell cell) {
    human.distraction = Distraction{.kind = kind, .cell = cell};
}

// Makes the human look to where a noise came from. A packet of crisps also makes its sound here. Does nothing while the
// human fetches the spoon or laughs.
void SneakRun::make_noise(Cell cell, bool is_crinkle) {
    const bool is_occupied = human.distraction && human.distraction->kind != Distraction::curious;
    if (caught_t || phase != Phase::play || is_occupied) return;
    distract_human(Distraction::curious, cell);
    play_sound(is_crinkle ? "crinkle" : "hmm");
    if (is_crinkle) effects.add_word(middle_of(cell) - Vec2{0, 24}, "crinkle!", "#7A4A7E");
    last_noise = {.cell = cell, .t = 0};
}

void SneakRun::crinkle_at(Cell cell) {
    if (in_grid(cell)) make_noise(cell, true);
}

// Plays the tune that the human hums during some chores. While the human stirs a pot, the tune continues silently.
void SneakRun::update_hum(double dt) {
    static constexpr std::string_view TUNE[] = {"note523", "note587", "note659", "note523", "note659",
                                                "note698", "note784", "note698", "note659", "note587"};
    constexpr double NOTE_SECONDS = 0.34;
    const Work work = level.chores[human.chore_index].work;
    const bool has_tune = work == Work::hum || work == Work::stir;
    if (human.step || human.distraction || !has_tune) return;
    until_note_ -= dt;
    if (until_note_ > 0) return;
    until_note_ = NOTE_SECONDS;
    note_index_ = (note_index_ + 1) % std::size(TUNE);
    if (work != Work::hum) return;
    play_sound(TUNE[note_index_]);
    const bool shows_note = note_index_ % 3 == 0;
    if (!shows_note) return;
    effects.add({.kind = ParticleKind::text, .at = human.feet() + Vec2{10, -80},
                 .velocity = {random_between(-8, 14), -34}, .size = 15, .colour = "#7A4A7E",
                 .life = 1.3, .sway = 12, .text = "♪"});
}

}  // namespace tuft::sneak
