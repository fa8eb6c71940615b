// The Fip and the spoon: where the player sends the Fip, how it gets there, and how it bats the spoon.
#include <algorithm>

#include "base/deterministic_math.h"
#include "base/numbers.h"
#include "games/sneak/rules.h"

namespace tuft::sneak {

static constexpr int MAX_SLIDE_CELLS = 4;  // maximum distance that the spoon slides
// A slide of the spoon takes SLIDE_SECONDS, and SLIDE_SECONDS_PER_CELL more for each cell.
static constexpr double SLIDE_SECONDS = 0.18, SLIDE_SECONDS_PER_CELL = 0.1;
static constexpr double TREAT_TOUCH_HEIGHT = 90;  // taps up to this many units above the counter hit the treat

// ---- the player ----

std::optional<Cell> SneakRun::cell_at_point(Vec2 point) const {
    Cell cell = {to_int(std::floor(point.x / CELL_SIZE)), to_int(std::floor((point.y - GRID_TOP) / CELL_SIZE))};
    const bool is_above_treat = kitchen.treat && cell.x == kitchen.treat->x && cell.y <= 0;
    if (is_above_treat && point.y > GRID_TOP - TREAT_TOUCH_HEIGHT) cell.y = 0;
    if (cell.y < 0) return {};
    return Cell{std::clamp(cell.x, 0, COLS - 1), std::min(cell.y, ROWS - 1)};
}

void SneakRun::release(const StageTouch& touch, bool cancelled) {
    const std::optional<StageTouch> pressed = finger_;
    finger_.reset();
    const bool is_tap = !cancelled && pressed && pressed->finger == touch.finger;
    if (!is_tap || phase != Phase::play || quit_confirm_seconds_left > 0) return;
    if (const auto cell = cell_at_point(pressed->at)) send_fip_to(*cell);
}

void SneakRun::send_fip_to(Cell cell) { set_target({.cell = cell, .is_spoon = cell == resting_spoon_cell()}); }

// Sends the Fip to a target. If the target is the cell on which the Fip is, the Fip stops there.
void SneakRun::set_target(const Fip::Target& target) {
    if (caught_t || fip.state == Fip::bats || phase != Phase::play || !in_grid(target.cell)) return;
    if (target == Fip::Target{.cell = fip.cell()}) return fip.target.reset();
    fip.target = target;
    has_sent_fip = true;
    steps_since_sent_ = 0;
}

// An arrow key sends the Fip to the next cell, and the space bar sends it to the spoon.
bool SneakRun::press_key(std::string_view name, bool repeat) {
    // in the order of GRID_DIRS
    static constexpr std::string_view ARROWS[] = {"ArrowRight", "ArrowLeft", "ArrowDown", "ArrowUp"};
    const auto arrow = std::find(std::begin(ARROWS), std::end(ARROWS), name);
    const bool is_arrow = arrow != std::end(ARROWS);
    if (phase == Phase::end || (name != " " && !is_arrow)) return false;
    if (repeat) return true;
    if (phase == Phase::intro) {
        begin_play();
    } else if (is_arrow) {
        send_fip_to(fip.next_standing_cell() + GRID_DIRS[size_t(arrow - ARROWS)]);
    } else if (spoon && !spoon->is_taken) {
        set_target({.cell = spoon->cell, .is_spoon = true});  // if the spoon is still sliding, the Fip waits
    }
    return true;
}

// ---- paths ----

std::optional<Cell> SneakRun::resting_spoon_cell() const {
    const bool rests = spoon && !spoon->is_taken && !spoon->slide;
    return rests ? std::optional(spoon->cell) : std::nullopt;
}

// Returns the reachable cell that is nearest to `wanted`. Among equally near ones, the cheapest path decides.
static Cell nearest_reachable_cell(const FipRoutes& routes, Cell wanted) {
    Cell nearest = wanted;
    double min_score = FipRoutes::UNREACHABLE;
    for (int i = 0; i < CELLS; i++) {
        const Cell cell = cell_of(i);
        if (!routes.can_reach(cell)) continue;
        const double distance = deterministic::hypot(cell.x - wanted.x, cell.y - wanted.y);
        const double score = 10 * distance + 0.01 * routes.cost[size_t(i)];
        if (score >= min_score) continue;
        min_score = score;
        nearest = cell;
    }
    return nearest;
}

std::vector<Cell> SneakRun::find_fip_path(Cell to) const {
    if (!in_grid(to)) return {};
    const Cell start = fip.next_standing_cell();
    const Obstacles obstacles = {.human = human.cell(), .spoon = resting_spoon_cell()};
    const FipRoutes routes = find_fip_routes(kitchen, start, obstacles, to);
    Cell cell = routes.can_reach(to) ? to : nearest_reachable_cell(routes, to);
    std::vector<Cell> path;
    while (cell != start) {
        path.push_back(cell);
        cell = cell_of(routes.previous[size_t(index_of(cell))]);
    }
    std::reverse(path.begin(), path.end());
    return path;
}

// ---- moving ----

Fip::Place Fip::place(const Kitchen& kitchen) const {
    if (flight) {
        const double u = smoothstep(flight->progress);
        const Vec2 door = feet_on(kitchen.door);
        return {.feet = flight->from + (door - flight->from) * u,
                .height = flight->height * (1 - u),
                .air = 90 * std::sin(PI * u)};
    }
    if (!step) return {.feet = feet, .height = height};
    const double u = step->progress;
    const double next_height = standing_height(kitchen.at(step->to));
    const double hop_height = 16 + 0.4 * std::abs(next_height - height);
    return {.feet = feet + (feet_on(step->to) - feet) * u,
            .height = lerp(height, next_height, u),
            .air = step->is_hop ? std::sin(PI * u) * hop_height : 0};
}

void SneakRun::set_state(Fip::State state) {
    fip.state = state;
    fip.seconds_in_state = 0;
}

void SneakRun::stand_on(Cell cell) {
    fip.last_cell = cell;
    fip.feet = feet_on(cell);
    fip.height = standing_height(kitchen.at(cell));
    fip.step.reset();
}

void SneakRun::move_fip(double dt) {
    fip.seconds_in_state += dt;
    if (fip.flight) return update_flight(dt);
    if (caught_t) return;
    if (fip.state == Fip::bats) {
        if (fip.seconds_in_state <= Fip::BAT_SECONDS) return;
        set_state(Fip::idle);
    }
    fip.gaze = std::clamp((human.feet().x - fip.feet.x) / 150 * fip.turn.dir, -1.0, 1.0);
    if (fip.step) {
        Fip::Step& step = *fip.step;
        step.progress += step.is_hop ? dt / Fip::HOP_SECONDS : dt * Fip::WALK_SPEED;
        if (!step.is_hop) fip.walk_phase += dt * Fip::WALK_SPEED;
        if (step.progress < 1) return;
        end_step();
    }
    if (phase == Phase::play && fip.target) begin_next_step();
}

// Begins the next step towards the target. Forgets the target if the Fip can't get any nearer.
void SneakRun::begin_next_step() {
    if (fip.target->is_spoon) return approach_spoon();
    const std::vector<Cell> path = find_fip_path(fip.target->cell);
    if (path.empty()) fip.target.reset();
    else begin_step(path.front());
}

void SneakRun::begin_step(Cell to) {
    const bool is_hop = standing_height(kitchen.at(fip.last_cell)) > 0 || standing_height(kitchen.at(to)) > 0;
    if (to.x != fip.last_cell.x) fip.turn.face(to.x > fip.last_cell.x ? 1 : -1);
    fip.step = Fip::Step{.to = to, .is_hop = is_hop};
    set_state(is_hop ? Fip::hops : Fip::walks);
    if (is_hop) {
        fip.squash.value = 0.35;
        play_sound("hop");
        return;
    }
    const bool is_audible = steps_since_sent_ % 2 == 0;  // every second step makes a sound
    steps_since_sent_++;
    if (!is_audible) return;
    static constexpr std::string_view FOOTSTEPS[] = {"pad0", "pad1", "pad2"};
    play_sound(FOOTSTEPS[std::min(2, int(random() * 3))]);
}

// Puts the Fip on the cell that it has reached, and lets things happen there: a packet of crisps crinkles, the Fip eats
// the bonus treat, or it reaches the treat on the counter and wins the level.
void SneakRun::end_step() {
    const bool has_hopped = fip.step->is_hop;
    stand_on(fip.step->to);
    const Cell cell = fip.last_cell;
    if (has_hopped) {
        fip.squash.value = 0.5;
        play_sound("land");
        emit_dust(fip.feet - Vec2{0, fip.height}, 3);
    }
    if (kitchen.at(cell) == CellKind::packet) {
        crinkles++;
        make_noise(cell, true);
    }
    if (cell == kitchen.bonus && !has_eaten_bonus) eat_bonus();
    if (cell == kitchen.treat) return win();
    if (fip.target == Fip::Target{.cell = cell}) fip.target.reset();
    set_state(Fip::idle);
}

void SneakRun::eat_bonus() {
    has_eaten_bonus = true;
    play_sound("bonus");
    effects.add_word(fip.feet - Vec2{0, 44}, "yum!", "#E58A8C");
    for (int i = 0; i < 4; i++) emit_heart(fip.feet - Vec2{0, 30});
}

// Advances the Fip's flight back to the door.
void SneakRun::update_flight(double dt) {
    fip.flight->progress += dt / Fip::FLIGHT_SECONDS;
    if (fip.flight->progress < 1) return;
    fip.flight.reset();
    stand_on(kitchen.door);
    fip.squash.value = 0.6;
    set_state(Fip::idle);
    play_sound("land");
    play_sound("flap");
    emit_dust(fip.feet, 4);
}

// ---- the spoon ----

// Makes the Fip bat the spoon if it stands beside it on the floor. Otherwise begins the next step towards the spoon.
void SneakRun::approach_spoon() {
    if (!spoon || spoon->is_taken) return fip.target.reset();
    if (spoon->slide) return;
    if (kitchen.at(fip.last_cell) != CellKind::chair) {
        for (const Cell direction : GRID_DIRS)
            if (spoon->cell + direction == fip.last_cell) return bat_spoon({-direction.x, -direction.y});
    }
    const auto cell = find_cell_beside_spoon();
    const std::vector<Cell> path = cell ? find_fip_path(*cell) : std::vector<Cell>();
    if (path.empty()) fip.target.reset();
    else begin_step(path.front());
}

// Returns the cell from which the Fip can bat the spoon soonest, or nullopt if it can't get to any.
std::optional<Cell> SneakRun::find_cell_beside_spoon() const {
    const Obstacles obstacles = {.human = human.cell(), .spoon = spoon->cell};
    const FipRoutes routes = find_fip_routes(kitchen, fip.last_cell, obstacles, {});
    std::optional<Cell> best;
    double min_cost = FipRoutes::UNREACHABLE;
    for (const Cell direction : GRID_DIRS) {
        const Cell cell = spoon->cell + direction;
        if (!kitchen.fip_can_enter(cell) || kitchen.at(cell) == CellKind::chair) continue;
        const double cost = routes.cost[size_t(index_of(cell))];
        if (cost >= min_cost) continue;
        min_cost = cost;
        best = cell;
    }
    return best;
}

// Makes the spoon slide by up to MAX_SLIDE_CELLS, until something is in its way.
void SneakRun::bat_spoon(Cell direction) {
    fip.target.reset();
    if (direction.x) fip.turn.face(direction.x);
    set_state(Fip::bats);
    play_sound("swat");
    bats++;
    const Cell from = spoon->cell;
    int cells = 0;
    while (cells < MAX_SLIDE_CELLS && kitchen.human_can_enter(spoon->cell + direction)) {
        spoon->cell = spoon->cell + direction;
        cells++;
    }
    spoon->slide = Spoon::Slide{.from = from, .seconds = SLIDE_SECONDS + SLIDE_SECONDS_PER_CELL * cells};
}

void SneakRun::slide_spoon(double dt) {
    if (!spoon || !spoon->slide) return;
    spoon->angle += 20 * dt;
    spoon->slide->progress += dt / spoon->slide->seconds;
    if (spoon->slide->progress < 1) return;
    spoon->slide.reset();
    land_spoon();
}

// Makes the spoon clatter at the end of its slide. In some levels, the human then comes to pick up the spoon. In the
// others, the human only looks towards it.
void SneakRun::land_spoon() {
    play_sound("clatter");
    shake = 3;
    last_noise = {.cell = spoon->cell, .t = 0};
    effects.add_word(middle_of(spoon->cell) - Vec2{0, 26}, "clatter!", "#7A4A7E");
    const bool human_comes = level.fetches_spoon && !caught_t && phase == Phase::play;
    if (human_comes) send_human_to_spoon();
    else make_noise(spoon->cell, false);
}

// Sends the human to the spoon's cell or to one beside it, whichever is nearest to the human.
void SneakRun::send_human_to_spoon() {
    std::optional<Cell> nearest;
    double min_distance = 1e9;
    for (const Cell offset : {Cell{0, 0}, GRID_DIRS[0], GRID_DIRS[1], GRID_DIRS[2], GRID_DIRS[3]}) {
        const Cell cell = spoon->cell + offset;
        const double cells_away = distance({double(cell.x), double(cell.y)}, human.at);
        if (!kitchen.human_can_enter(cell) || cells_away >= min_distance) continue;
        min_distance = cells_away;
        nearest = cell;
    }
    if (!nearest) return;
    distract_human(Distraction::fetch_spoon, spoon->cell);
    human.distraction->reach_from = *nearest;
    play_sound("hmm");
}

// ---- the end ----

void SneakRun::win() {
    const StarGoals goals = star_goals();
    finger_.reset();
    fip.target.reset();
    set_state(Fip::eats);
    const Cell below_treat = *kitchen.treat + Cell{0, 1};
    distract_human(Distraction::watch_meal, below_treat);
    play_ending_sound("win");
    const int biscuits = 8 + 5 * goals.stars() + (goals.has_bonus ? 4 : 0);
    finish({.won = true, .stars = goals.stars(), .biscuits = biscuits});
}

void SneakRun::put_fip(Cell cell) {
    if (!in_grid(cell) || phase == Phase::end) return;
    fip.flight.reset();
    fip.target.reset();
    stand_on(cell);
    set_state(Fip::idle);
    suspicion = 0;
    grace_seconds_left = 1;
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
