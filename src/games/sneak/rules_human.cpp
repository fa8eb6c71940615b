// The human: its chores, what draws it away from them, what it sees, and what happens to a Fip that it sees.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/sneak/rules.h"

namespace tuft::sneak {

static constexpr double SCAN_RATE = 1.6;                  // radians a second
static constexpr double WALKING_TURN = 1.6;               // it turns so much faster on its way
static constexpr double BEND = 1.1, GIVES_UP = 12, SHOWS_SPOON = 2;
static constexpr double HUMS_SEE = 0.72, CURIOUS_SEE = 1.1;  // of its sight range
static constexpr double NEAR = 2.5, NEAR_NOTICE = 1.5;    // within so many cells it notices sooner
static constexpr double FORGETS = 0.7;                    // a second
static constexpr double THROWN_BACK = 0.85, LAUGHS = 2.1, GRACE = 1.2;
static constexpr double SOON = 1, ANOTHER_WAY = 0.8;      // seconds, radians

bool Human::back_to_us() const {
    const bool laughs = mind && (mind->kind == Distraction::laugh || mind->kind == Distraction::win);
    return !laughs && std::sin(angle) < -0.5;
}

static double direction(Vec2 way) { return deterministic::atan2(way.y, way.x); }
static Vec2 point(Cell cell) { return {double(cell.x), double(cell.y)}; }

double SneakRun::facing(const Human& who, const Chore& chore) const { return chore.faces == COUNTER ? -PI / 2 : direction(point(chore.faces) - who.at); }

bool SneakRun::move_human(Human& who, double dt) const {
    std::optional<double> wanted;
    std::optional<Cell> goal;
    bool picks_up = false;
    const bool listens = who.mind && who.mind->kind == Distraction::curious;
    if (who.mind) {
        Distraction& mind = *who.mind;
        bool over = false;
        mind.t += dt;
        if (mind.kind != Distraction::fetch) {
            wanted = direction(point(mind.cell) - who.at);
            over = listens && mind.t >= level.curious;
        } else if (goal = mind.stand; !who.step && who.cell() == mind.stand) {
            wanted = direction(point(mind.cell) - who.at);
            over = picks_up = (mind.bend += dt) > BEND;
        } else {
            over = mind.t > GIVES_UP;
        }
        if (over) who.mind.reset();
    }
    if (!who.mind && !wanted) {
        const Chore& chore = level.chores[who.chore];
        goal = chore.at;
        if (!who.step && who.cell() == chore.at) {
            who.chore_t += dt;
            wanted = facing(who, chore) + deterministic::sin(SCAN_RATE * who.chore_t) * chore.scan * PI / 180;
            if (who.chore_t >= chore.seconds) who.chore = (who.chore + 1) % level.chores.size(), who.chore_t = 0;
        }
    }
    who.carries = picks_up ? SHOWS_SPOON : std::max(0.0, who.carries - dt);

    if (!who.step && goal && !listens)
        if (const auto next = kitchen.human_way(who.cell(), *goal)) who.step = Human::Step{who.cell(), *next};
    const bool walks = who.step.has_value();
    if (walks) {
        const Vec2 from = point(who.step->from), to = point(who.step->to);
        who.step->progress += dt * level.pace;
        who.walk_phase += dt;
        wanted = direction(to - from);
        who.at = who.step->progress < 1 ? from + (to - from) * who.step->progress : to;
        if (who.step->progress >= 1) who.step.reset();
    }
    if (wanted) {
        const double max_turn = level.turn * dt * (walks ? WALKING_TURN : 1);
        who.angle = wrapped(who.angle + std::clamp(wrapped(*wanted - who.angle), -max_turn, max_turn));
    }
    return picks_up;
}

// ---- what it sees

double SneakRun::sight_range_of(const Human& who) const {
    if (who.mind) return level.sight_range * (who.mind->kind == Distraction::curious ? CURIOUS_SEE : 1);
    return level.sight_range * (!who.step && level.chores[who.chore].work == Work::hum ? HUMS_SEE : 1);
}

Seen SneakRun::seen_by(const Human& who, Sight& sight) const {
    return sight.look(kitchen, who.at, who.angle, sight_range_of(who), level.half_angle * PI / 180);
}

std::vector<SneakRun::Ahead> SneakRun::forecast(double seconds, double each) const {
    std::vector<Ahead> ahead;
    Human copy = human;
    Sight sight;
    for (double at = 0; at <= seconds + 1e-9; at += each) {
        ahead.push_back({seen_by(copy, sight), copy.cell()});
        move_human(copy, each);
    }
    return ahead;
}

bool SneakRun::turns_soon() const {
    if (human.step || human.mind) return false;
    const Chore& now = level.chores[human.chore];
    const Chore& next = level.chores[(human.chore + 1) % level.chores.size()];
    if (human.chore_t <= 0 || human.chore_t <= now.seconds - SOON) return false;
    return next.at != now.at || std::abs(wrapped(facing(human, next) - facing(human, now))) > ANOTHER_WAY;
}

// ---- being noticed

void SneakRun::watch(double dt) {
    grace = std::max(0.0, grace - dt);
    if (spotted) return be_spotted(dt);
    const Cell cell = fip.cell();
    const bool bumps = !hidden() && cell == human.cell() && !(fip.step && fip.step->hop);
    in_view = grace == 0 && !hidden() && (seen[size_t(number(cell))] || bumps);
    const bool near = distance(point(cell), human.at) < NEAR;
    if (in_view) suspicion = bumps ? 1 : suspicion + dt / level.seconds_to_notice * (near ? NEAR_NOTICE : 1);
    else suspicion = std::max(0.0, suspicion - FORGETS * dt);
    if (suspicion >= 1) spot();
}

void SneakRun::spot() {
    suspicion = 1;
    times_spotted++;
    spotted = 0;
    log.push_back({play_t, fip.cell()});
    distract(Distraction::laugh, fip.cell());
    fip.aim.reset();
    play_sound("oi");
}

void SneakRun::be_spotted(double dt) {
    const double before = *spotted;
    *spotted += dt;
    if (before <= THROWN_BACK && *spotted > THROWN_BACK) {
        const auto [feet, height, air] = fip.place(kitchen);
        fip.step.reset();
        fip.flight = Fip::Flight{feet, height};
        const double way = feet_on(kitchen.door).x - feet.x;
        fip.turn.face(way == 0 ? -fip.turn.dir : way > 0 ? 1 : -1);
        set_state(Fip::flies);
        play_sound("whoosh");
    }
    if (*spotted <= LAUGHS || fip.flight) return;
    spotted.reset();
    human.mind.reset();
    suspicion = 0;
    grace = GRACE;
    set_state(Fip::idle);
}

// ---- what it hears

void SneakRun::distract(Distraction::Kind kind, Cell cell) { human.mind = Distraction{.kind = kind, .cell = cell}; }

void SneakRun::make_noise(Cell cell, bool crinkle) {
    if (spotted || phase != Phase::play || (human.mind && human.mind->kind != Distraction::curious)) return;
    distract(Distraction::curious, cell);
    play_sound(crinkle ? "crinkle" : "hmm");
    if (crinkle) effects.add_word(middle_of(cell) - Vec2{0, 24}, "crinkle!", "#7A4A7E");
    noise = {cell, 0};
}

void SneakRun::crinkle_at(Cell cell) {
    if (in_grid(cell)) make_noise(cell, true);
}

// It sings to itself at some chores, and over the pot under its breath.
void SneakRun::hum(double dt) {
    static constexpr std::string_view TUNE[] = {"note523", "note587", "note659", "note523", "note659", "note698", "note784", "note698", "note659", "note587"};
    const Work work = level.chores[human.chore].work;
    if (human.step || human.mind || (work != Work::hum && work != Work::stir) || (until_note_ -= dt) > 0) return;
    until_note_ = 0.34;
    note_ = (note_ + 1) % std::size(TUNE);
    if (work != Work::hum) return;
    play_sound(TUNE[note_]);
    if (note_ % 3 != 0) return;
    effects.add({.kind = ParticleKind::text, .at = human.feet() + Vec2{10, -80},
                 .velocity = {random_between(-8, 14), -34}, .size = 15, .colour = "#7A4A7E",
                 .life = 1.3, .sway = 12, .text = "♪"});
}

}  // namespace tuft::sneak
