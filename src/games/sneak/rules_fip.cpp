// The Fip: where the player sends it, how it gets there, and what it does on the way.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "games/sneak/rules.h"

namespace tuft::sneak {

static constexpr int SPOON_FLIES = 4;  // cells at most
static constexpr double OVER_TREAT = 90;  // so far above the counter a tap still means the treat

// ---- the player

std::optional<Cell> SneakRun::cell_at(Vec2 at) const {
    Cell cell = {to_int(std::floor(at.x / CELL_SIZE)), to_int(std::floor((at.y - BOARD_Y) / CELL_SIZE))};
    if (kitchen.treat && cell.x == kitchen.treat->x && cell.y <= 0 && at.y > BOARD_Y - OVER_TREAT) cell.y = 0;
    if (cell.y < 0) return {};
    return Cell{std::clamp(cell.x, 0, COLS - 1), std::min(cell.y, ROWS - 1)};
}

void SneakRun::release(const StageTouch& touch, bool cancelled) {
    const auto pressed = std::exchange(finger_, {});
    if (cancelled || !pressed || pressed->finger != touch.finger || phase != Phase::play || quit_confirm_left > 0) return;
    if (const auto cell = cell_at(pressed->at)) send_to(*cell);
}

void SneakRun::send_to(Cell cell) { aim_at({cell, cell == lying_spoon()}); }

void SneakRun::aim_at(const Fip::Aim& aim) {
    if (spotted || fip.state == Fip::bats || phase != Phase::play || !in_grid(aim.cell)) return;
    if (aim == Fip::Aim{fip.cell(), false}) return fip.aim.reset();
    fip.aim = aim;
    moved = true;
    steps_ = 0;
}

bool SneakRun::press_key(std::string_view name, bool repeat) {
    static constexpr std::string_view ARROWS[] = {"ArrowRight", "ArrowLeft", "ArrowDown", "ArrowUp"};  // as GRID_DIRS
    const auto arrow = std::find(std::begin(ARROWS), std::end(ARROWS), name);
    if (phase == Phase::end || (name != " " && arrow == std::end(ARROWS))) return false;
    if (repeat) return true;
    if (phase == Phase::intro) begin_play();
    else if (name != " ") send_to((fip.step ? fip.step->to : fip.at) + GRID_DIRS[size_t(arrow - ARROWS)]);
    else if (spoon && !spoon->taken) aim_at({spoon->at, true});  // one that still slides is waited for
    return true;
}

// ---- its way

std::optional<Cell> SneakRun::lying_spoon() const { return spoon && !spoon->taken && !spoon->slide ? std::optional(spoon->at) : std::nullopt; }

std::vector<Cell> SneakRun::path_to(Cell cell) const {
    if (!in_grid(cell)) return {};
    const Cell start = fip.step ? fip.step->to : fip.at;
    const Routes routes = fip_routes(kitchen, start, {human.cell(), lying_spoon()}, cell);
    if (!routes.reach(cell)) {
        double least = Routes::NEVER;
        const Cell wanted = cell;
        for (int i = 0; i < CELLS; i++) {
            const Cell there = cell_of(i);
            if (!routes.reach(there)) continue;
            const double off = 10 * deterministic::hypot(there.x - wanted.x, there.y - wanted.y) + 0.01 * routes.cost[size_t(i)];
            if (off < least) least = off, cell = there;
        }
    }
    std::vector<Cell> way;
    for (; cell != start; cell = cell_of(routes.from[size_t(number(cell))])) way.push_back(cell);
    std::reverse(way.begin(), way.end());
    return way;
}

Fip::Place Fip::place(const Kitchen& kitchen) const {
    if (flight) {
        const double u = smoothstep(flight->progress);
        const Vec2 door = feet_on(kitchen.door);
        return {flight->from + (door - flight->from) * u, flight->height * (1 - u), 90 * std::sin(PI * u)};
    }
    if (!step) return {feet, height, 0};
    const double to = height_of(kitchen.at(step->to)), u = step->progress;
    return {feet + (feet_on(step->to) - feet) * u, lerp(height, to, u), step->hop ? std::sin(PI * u) * (16 + 0.4 * std::abs(to - height)) : 0};
}

void SneakRun::set_state(Fip::State state) {
    fip.state = state;
    fip.state_t = 0;
}

void SneakRun::stand_on(Cell cell) {
    fip.at = cell;
    fip.feet = feet_on(cell);
    fip.height = height_of(kitchen.at(cell));
    fip.step.reset();
}

void SneakRun::begin_step(Cell to) {
    const auto high = [&](Cell cell) { return height_of(kitchen.at(cell)) > 0; };
    const bool hop = high(fip.at) || high(to);
    if (to.x != fip.at.x) fip.turn.face(to.x > fip.at.x ? 1 : -1);
    fip.step = Fip::Step{to, hop};
    set_state(hop ? Fip::hops : Fip::walks);
    if (hop) {
        fip.squash.value = 0.35;
        play_sound("hop");
    } else if (steps_++ % 2 == 0) {  // every second paw is heard, and the first after a tap
        static constexpr std::string_view PADS[] = {"pad0", "pad1", "pad2"};
        play_sound(PADS[std::min(2, int(random() * 3))]);
    }
}

void SneakRun::move_fip(double dt) {
    fip.state_t += dt;
    if (fip.flight) return fly(dt);
    if (spotted) return;
    if (fip.state == Fip::bats) {
        if (fip.state_t <= Fip::BAT) return;
        set_state(Fip::idle);
    }
    fip.gaze = std::clamp((human.feet().x - fip.feet.x) / 150 * fip.turn.dir, -1.0, 1.0);
    if (fip.step) {
        Fip::Step& step = *fip.step;
        step.progress += step.hop ? dt / Fip::HOP : dt * Fip::SPEED;
        if (!step.hop) fip.walk_phase += dt * Fip::SPEED;  // the paws keep up with the floor
        if (step.progress < 1) return;
        arrive();
        if (phase != Phase::play || !fip.aim) return;
    }
    if (!fip.aim) return;
    if (fip.aim->bat) return go_for_spoon();
    const auto way = path_to(fip.aim->cell);
    if (way.empty()) fip.aim.reset();
    else begin_step(way.front());
}

void SneakRun::arrive() {
    const bool hopped = fip.step->hop;
    stand_on(fip.step->to);
    if (hopped) {
        fip.squash.value = 0.5;
        play_sound("land");
        emit_dust(fip.feet - Vec2{0, fip.height}, 3);
    }
    if (kitchen.at(fip.at) == Spot::packet) {
        crinkles++;
        make_noise(fip.at, true);
    }
    if (fip.at == kitchen.bonus && !bonus_eaten) eat_bonus();
    if (fip.at == kitchen.treat) return win();
    if (fip.aim == Fip::Aim{fip.at, false}) fip.aim.reset();
    set_state(Fip::idle);
}

void SneakRun::eat_bonus() {
    bonus_eaten = true;
    play_sound("bonus");
    effects.add_word(fip.feet - Vec2{0, 44}, "yum!", "#E58A8C");
    for (int i = 0; i < 4; i++) emit_heart(fip.feet - Vec2{0, 30});
}

void SneakRun::fly(double dt) {
    if ((fip.flight->progress += dt / Fip::FLIGHT) < 1) return;
    fip.flight.reset();
    stand_on(kitchen.door);
    fip.squash.value = 0.6;
    set_state(Fip::idle);
    play_sound("land");
    play_sound("flap");
    emit_dust(fip.feet, 4);
}

// ---- the spoon

// It can't be walked on: the Fip goes to the nearest cell beside it and bats it from there.
void SneakRun::go_for_spoon() {
    if (!spoon || spoon->taken) return fip.aim.reset();
    if (spoon->slide) return;
    const auto beside = [&](Cell way) { return spoon->at + way; };
    if (kitchen.at(fip.at) != Spot::chair)
        for (const Cell way : GRID_DIRS)
            if (beside(way) == fip.at) return bat({-way.x, -way.y});

    const Routes routes = fip_routes(kitchen, fip.at, {human.cell(), spoon->at}, {});
    std::optional<Cell> best;
    double least = Routes::NEVER;
    for (const Cell way : GRID_DIRS) {
        const Cell cell = beside(way);
        if (!kitchen.fip_walks(cell) || kitchen.at(cell) == Spot::chair || routes.cost[size_t(number(cell))] >= least) continue;
        least = routes.cost[size_t(number(cell))];
        best = cell;
    }
    const auto way = best ? path_to(*best) : std::vector<Cell>();
    if (way.empty()) fip.aim.reset();
    else begin_step(way.front());
}

void SneakRun::bat(Cell towards) {
    fip.aim.reset();
    if (towards.x) fip.turn.face(towards.x);
    set_state(Fip::bats);
    play_sound("swat");
    bats++;
    const Cell from = spoon->at;
    int cells = 0;
    for (; cells < SPOON_FLIES && kitchen.human_walks(spoon->at + towards); cells++) spoon->at = spoon->at + towards;
    spoon->slide = Spoon::Slide{from, 0, Spoon::LAND + Spoon::PER_CELL * cells};
}

void SneakRun::slide_spoon(double dt) {
    if (!spoon || !spoon->slide) return;
    spoon->spin += 20 * dt;
    if ((spoon->slide->progress += dt / spoon->slide->seconds) < 1) return;
    spoon->slide.reset();
    spoon_landed();
}

void SneakRun::spoon_landed() {
    play_sound("clatter");
    shake = 3;
    noise = {spoon->at, 0};
    effects.add_word(middle_of(spoon->at) - Vec2{0, 26}, "clatter!", "#7A4A7E");
    if (!level.fetches || spotted || phase != Phase::play) return make_noise(spoon->at, false);

    std::optional<Cell> stand;
    double least = 1e9;
    for (const Cell way : {Cell{0, 0}, GRID_DIRS[0], GRID_DIRS[1], GRID_DIRS[2], GRID_DIRS[3]}) {
        const Cell cell = spoon->at + way;
        const double off = distance({double(cell.x), double(cell.y)}, human.at);
        if (kitchen.human_walks(cell) && off < least) least = off, stand = cell;
    }
    if (!stand) return;
    distract(Distraction::fetch, spoon->at);
    human.mind->stand = *stand;
    play_sound("hmm");
}

// ---- the end

void SneakRun::win() {
    const Marks won = marks();
    finger_.reset();
    fip.aim.reset();
    set_state(Fip::eats);
    distract(Distraction::win, *kitchen.treat + Cell{0, 1});
    play_ending_sound("win");
    finish({.won = true, .stars = won.stars(), .biscuits = 8 + 5 * won.stars() + (won.bonus ? 4 : 0)});
}

void SneakRun::put_fip(Cell cell) {
    if (!in_grid(cell) || phase == Phase::end) return;
    fip.flight.reset();
    fip.aim.reset();
    stand_on(cell);
    set_state(Fip::idle);
    suspicion = 0;
    grace = 1;
}

void SneakRun::win_now() {
    skip_intro();
    if (phase != Phase::play || !kitchen.treat) return;
    fip.flight.reset();
    stand_on(*kitchen.treat);
    fip.squash.value = 0.5;
    win();
}

}  // namespace tuft::sneak
