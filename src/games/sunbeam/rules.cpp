// A level of the mini-game "sunbeam": moves on the board, the spreading light, and the Fip, which waits for the sun and
// naps in it.
#include "games/sunbeam/rules.h"

#include <algorithm>

namespace tuft::sunbeam {

static constexpr double LIGHT_SPEED = 30;      // speed at which the light spreads, in cells a second
static constexpr double SOLVED_PAUSE = 0.35;   // minimum time from the solving move to the closing scene, in seconds
static constexpr double FIRST_SNORE = 5.2;     // time of the first "z", in seconds of the closing scene
static constexpr double SNORE_INTERVAL = 1.4;  // seconds from one "z" to the next
static constexpr double TURN_INTERVAL = 0.6;   // minimum time between two turns of the waiting Fip, in seconds

// Columns: kind, colour, offset, spread, sideways speed, rising speed, size, life, gravity.
static const Burst TURN_SPARKS   = {ParticleKind::star,  "#FFF4C4",               {0, -30}, {14, 10}, 30, {20, 60},  {3, 5},     0.67, 40};
static const Burst PUSH_DUST     = {ParticleKind::dust,  "rgba(255,250,240,.85)", {0, 10},  {18, 0},  40, {8, 30},   {3, 5},     0.42, 0};
static const Burst STROKE_HEARTS = {ParticleKind::heart, PALETTE.rose_deep,       {0, -40}, {12, 0},  30, {50, 90},  {4, 5.6},   0.83, 60};
static const Burst SOLVED_HEARTS = {ParticleKind::heart, PALETTE.rose_deep,       {0, -56}, {20, 0},  60, {50, 120}, {4, 6.4},   1,    90};
static const Burst SOLVED_STARS  = {ParticleKind::star,  "#FFD97A",               {0, -56}, {20, 0},  60, {50, 120}, {5, 8},     1,    90};
static const Burst NAP_HEARTS    = {ParticleKind::heart, PALETTE.rose_deep,       {0, -30}, {20, 0},  20, {30, 60},  {3.2, 4.8}, 0.83, 20};

// Returns the index of the first cushion. If there is none, returns the index of the last target.
static size_t find_cushion(const Board& board) {
    size_t target = 0;
    while (target + 1 < board.targets.size() && board.targets[target].is_seedling) target++;
    return target;
}

SunbeamRun::SunbeamRun(const GameOptions& given)
    : PuzzleRun(SETTINGS, given, int(std::size(LEVELS)), BOARD_LAYOUT),
      level(LEVELS[options.level_index]),
      board(parse_board(level.plan)),
      fip_target(find_cushion(board)),
      shows_tap_hint(options.level_index == 0) {
    for (const Thing& thing : board.things) {
        const double angle = pane_angle(thing);
        motions.push_back({.at = to_vec(thing.at), .target_angle = angle, .angle = angle});
    }
    seedling_growth.resize(board.targets.size());
    fip.until_idle_action = random_between(5, 8);
    update_light();

    const int pages = int(level.lessons.size());
    plan_pages(pages, 1.8);
    plan_wait(1);
    plan_moves(level.solution);
    begin_intro(pages);
}

std::string_view SunbeamRun::phase_name() const {
    if (phase != Phase::end) return Run::phase_name();
    if (has_reported()) return "done";
    return since_end < BANNER_AFTER ? "nap" : "end";
}

double SunbeamRun::purr_volume() const {
    const bool is_napping = phase == Phase::end && !ending->quit && since_end > 2 && !has_reported();
    return is_napping ? 0.4 : 0;
}

// ---- moves

bool SunbeamRun::do_move(const BoardMove& move) {
    if (!accepts_moves()) return false;
    const Thing& thing = board.things[size_t(move.id)];
    ThingMotion& motion = motions[size_t(move.id)];
    const PastMove past = {.id = move.id, .before = thing, .target_angle = motion.target_angle};
    if (!apply_move(board, move)) return false;
    history_.push_back(past);

    if (move.push) {
        motion.sway = -0.25 * cell_step(*move.push).x;
        play_sound("push");
        emit_burst(PUSH_DUST, centre_on_stage(thing.at), 4);
    } else {
        motion.target_angle += PI / 2;
        play_sound("turn");
        emit_burst(TURN_SPARKS, centre_on_stage(thing.at), 3);
    }
    shows_tap_hint = false;
    update_light();
    if (light.all_lit) solved_at = t;
    return true;
}

void SunbeamRun::take_back(int count) {
    for (int i = 0; i < count; i++) {
        const PastMove& last = history_.back();
        board.things[size_t(last.id)] = last.before;
        motions[size_t(last.id)].target_angle = last.target_angle;
        history_.pop_back();
    }
    update_light();
}

void SunbeamRun::solve_now() {
    if (!accepts_moves()) return;
    const auto moves = solve(board);
    if (!moves) return;
    for (const BoardMove& move : *moves) do_move(move);
}

// ---- the light

// Returns the distance from the sun up to which the light hasn't changed, in cells.
static double unchanged_length(const std::vector<LightSegment>& before, const std::vector<LightSegment>& now) {
    double length = 0;
    for (size_t i = 0; i < std::min(now.size(), before.size()); i++) {
        const bool is_same = now[i].from == before[i].from && now[i].to == before[i].to &&
                             now[i].strength == before[i].strength;
        // This segment may begin nearer to the sun than the last one ended, because a prism splits the light.
        if (!is_same) return std::min(length, now[i].from_distance);
        length = now[i].to_distance;
    }
    return length;
}

// Traces the light after the board has changed. The part that is still the same stays visible, and the light spreads
// again from there.
void SunbeamRun::update_light() {
    const std::vector<LightSegment> before = light.segments;
    trace_light(board, light);
    light_reach = std::min(light_reach, unchanged_length(before, light.segments));
}

// ---- animation in every phase

void SunbeamRun::update_always(double dt) {
    PuzzleRun::update_always(dt);
    update_motions(dt);
    // The small margin makes sure that has_light_spread() becomes true in spite of rounding.
    light_reach = std::min(light.length() + 0.01, light_reach + LIGHT_SPEED * dt);
    update_fip(dt);
    if (phase == Phase::play || phase == Phase::end) update_seedlings(dt);
}

void SunbeamRun::update_motions(double dt) {
    for (size_t id = 0; id < motions.size(); id++) {
        ThingMotion& motion = motions[id];
        motion.at += (to_vec(board.things[id].at) - motion.at) * std::min(1.0, 16 * dt);
        motion.angle += (motion.target_angle - motion.angle) * std::min(1.0, 14 * dt);
        motion.blocked_move.step(dt);
        motion.sway *= std::max(0.0, 1 - 4 * dt);
    }
}

void SunbeamRun::update_fip(double dt) {
    fip.blink.step(dt, visual_random, 2.2, 4.5, 0.15);
    fip.turn.step(dt);
    fip.since_turn += dt;
    fip.squash *= std::max(0.0, 1 - 7 * dt);
    fip.happy_seconds_left = std::max(0.0, fip.happy_seconds_left - dt);
}

// Makes seedlings grow in full light, and shrink without it.
void SunbeamRun::update_seedlings(double dt) {
    for (size_t i = 0; i < board.targets.size(); i++) {
        if (!board.targets[i].is_seedling) continue;
        const bool is_sunny = light.is_lit(i) && has_light_spread();
        const double growth_speed = is_sunny ? 1.5 : -2;
        const double before = seedling_growth[i];
        seedling_growth[i] = std::clamp(before + growth_speed * dt, 0.0, 1.0);
        if (before < 0.5 && seedling_growth[i] >= 0.5) play_sound("bloom");
    }
}

// ---- the Fip waits for the sun

void SunbeamRun::update_play(double dt) {
    watch_light();
    update_idle_action(dt);
    if (solved_at && has_light_spread() && t - *solved_at > SOLVED_PAUSE) begin_nap();
}

// Turns the Fip towards the nearest end of a light segment, or to the left if there is no light.
void SunbeamRun::watch_light() {
    double nearest_distance = 1e9;
    double nearest_x = -1e9;  // x of that end, measured from the Fip
    for (const LightSegment& segment : light.segments) {
        const Vec2 from_fip = BOARD_LAYOUT.to_stage(segment.to) - fip_cushion();
        if (from_fip.length() >= nearest_distance) continue;
        nearest_distance = from_fip.length();
        nearest_x = from_fip.x;
    }
    const int side = nearest_x < -4 ? -1 : 1;
    if (side == fip.turn.dir || fip.since_turn <= TURN_INTERVAL) return;
    fip.turn.face(side);
    fip.since_turn = 0;
}

// Makes the Fip groom itself or yawn from time to time.
void SunbeamRun::update_idle_action(double dt) {
    using IdleAction = Fip::IdleAction;
    fip.idle_action_t += dt;
    if (fip.idle_action == IdleAction::none) {
        fip.until_idle_action -= dt;
        if (fip.until_idle_action > 0) return;
        fip.idle_action = random() < 0.5 ? IdleAction::groom : IdleAction::yawn;
        fip.idle_action_t = 0;
        if (fip.idle_action == IdleAction::yawn) play_sound("yawn");
        return;
    }
    const double action_seconds = fip.idle_action == IdleAction::groom ? Fip::GROOM_SECONDS : Fip::YAWN_SECONDS;
    if (fip.idle_action_t <= action_seconds) return;
    fip.idle_action = IdleAction::none;
    fip.until_idle_action = random_between(6, 10);
}

void SunbeamRun::stroke_fip() {
    fip.happy_seconds_left = 1.1;
    fip.squash = 0.35;
    play_sound("brrrt");
    emit_burst(STROKE_HEARTS, fip_cushion(), 3);
}

// ---- the closing scene

void SunbeamRun::begin_nap() {
    release_all();
    fip.idle_action = Fip::IdleAction::none;
    fip.turn.face(-1);  // the Fip lies down to the left
    play_sound("chime");
    for (const Target& target : board.targets) {
        emit_burst(SOLVED_HEARTS, centre_on_stage(target.at), 4);
        emit_burst(SOLVED_STARS, centre_on_stage(target.at), 4);
    }
    finish(*decided_ending());
}

std::optional<Ending> SunbeamRun::decided_ending() const {
    if (ending || !solved_at) return ending;
    return Ending{.won = true, .stars = stars_now(), .biscuits = biscuits_for(options.level_index, stars_now())};
}

void SunbeamRun::update_ending(double dt) {
    if (ending->quit) return;
    if (reaches_moment(0.8)) play_sound("yawn");
    if (since_end > 2 && since_end < BANNER_AFTER && random() < 3 * dt) emit_burst(NAP_HEARTS, fip_cushion(), 1);
    if (reaches_moment(BANNER_AFTER + 0.4)) play_ending_sound("win");
    update_snores(dt);
}

// Adds a "z" above the sleeping Fip at regular intervals.
void SunbeamRun::update_snores(double dt) {
    const auto snores_until = [](double seconds) { return std::floor((seconds - FIRST_SNORE) / SNORE_INTERVAL); };
    if (since_end < FIRST_SNORE || snores_until(since_end) <= snores_until(since_end - dt)) return;
    effects.add({
        .kind = ParticleKind::text,
        .at = fip_cushion() + Vec2{18, -26},
        .velocity = {9, -17},
        .size = 12,
        .colour = "#8E6BB0",
        .life = 3,
        .growth = 3.3,
        .sway = 10,
        .text = "z",
    });
}

}  // namespace tuft::sunbeam
