#include "games/sunbeam/rules.h"

#include <algorithm>
#include <utility>

namespace tuft::sunbeam {

static constexpr double GROWTH = 30;            // cells that the light grows in a second
static constexpr double SLEEP_FROM = 5.2, SLEEP_MARKS_APART = 1.4;

static const Burst TURNED   = {ParticleKind::star,  "#FFF4C4",                {0, -30}, {14, 10}, 30, {20, 60},  {3, 5},     0.67, 40};
static const Burst PUSHED   = {ParticleKind::dust,  "rgba(255,250,240,.85)",  {0, 10},  {18, 0},  40, {8, 30},   {3, 5},     0.42, 0};
static const Burst STROKED  = {ParticleKind::heart, PALETTE.rose_deep,         {0, -40}, {12, 0},  30, {50, 90},  {4, 5.6},   0.83, 60};
static const Burst WARMED   = {ParticleKind::heart, PALETTE.rose_deep,         {0, -56}, {20, 0},  60, {50, 120}, {4, 6.4},   1,    90};
static const Burst SPARKLED = {ParticleKind::star,  "#FFD97A",                {0, -56}, {20, 0},  60, {50, 120}, {5, 8},     1,    90};
static const Burst DREAMT   = {ParticleKind::heart, PALETTE.rose_deep,         {0, -30}, {20, 0},  20, {30, 60},  {3.2, 4.8}, 0.83, 20};

SunbeamRun::SunbeamRun(const GameOptions& given)
    : PuzzleRun(SETTINGS, given, int(std::size(LEVELS)), BOARD_LAYOUT),
      level(LEVELS[options.level_index]),
      board(parse_level(level.puzzle)),
      tutorial(options.level_index == 0) {
    for (const BeamObject& thing : board.objs) {
        const double angle = thing.o ? PI / 4 : -PI / 4;
        moving.push_back({.at = to_vec(thing.at), .ang = angle, .va = angle});
    }
    while (nap + 1 < board.targets.size() && board.targets[nap].seed) nap++;
    grown.resize(board.targets.size());
    fip.until_idle = random_between(5, 8);
    retrace();
    plan_pages(int(level.lessons.size()), 1.8);
    plan_wait(1);
    plan_moves(level.solution);
    begin_intro(int(level.lessons.size()));
}

std::string_view SunbeamRun::phase_name() const {
    if (phase != Phase::end) return Run::phase_name();
    return has_reported() ? "done" : end_t < NAP ? "nap" : "end";
}

// ---- the light

void SunbeamRun::retrace() {
    const std::vector<BeamSegment> before = light.segs;
    trace(board, light);
    // It shrinks to where its way has changed and grows anew from there.
    double keep = 0;
    for (size_t i = 0; i < std::min(light.segs.size(), before.size()); i++) {
        const BeamSegment &now = light.segs[i], &then = before[i];
        if (now.from != then.from || now.to != then.to || now.s != then.s) {
            keep = std::min(keep, now.d0);
            break;
        }
        keep = now.d1;
    }
    prog = std::min(prog, keep);
}

// ---- time

void SunbeamRun::update_always(double dt) {
    PuzzleRun::update_always(dt);
    for (size_t i = 0; i < moving.size(); i++) {
        Moving& m = moving[i];
        m.at += (to_vec(board.objs[i].at) - m.at) * std::min(1.0, 16 * dt);
        m.va += (m.ang - m.va) * std::min(1.0, 14 * dt);
        m.blocked_move.step(dt);
        m.sway *= std::max(0.0, 1 - 4 * dt);
    }
    prog = std::min(light.length() + 0.01, prog + GROWTH * dt);

    fip.blink.step(dt, visual_random, 2.2, 4.5, 0.15);
    fip.turn.step(dt);
    fip.turned += dt;
    fip.squash *= std::max(0.0, 1 - 7 * dt);
    fip.happy_left = std::max(0.0, fip.happy_left - dt);
    if (phase == Phase::play || phase == Phase::end) grow_seeds(dt);
}

void SunbeamRun::grow_seeds(double dt) {
    for (size_t i = 0; i < board.targets.size(); i++) {
        if (!board.targets[i].seed) continue;
        const bool sunny = light.is_lit(i) && fully_grown();
        const double before = std::exchange(grown[i], std::clamp(grown[i] + (sunny ? 1.5 : -2) * dt, 0.0, 1.0));
        if (before < 0.5 && grown[i] >= 0.5) play_sound("bloom");
    }
}

void SunbeamRun::update_play(double dt) {
    look_around(dt);
    if (solved_at && fully_grown() && t - *solved_at > 0.35) begin_nap();
}

// The Fip faces where the light ends nearest to it, and passes the time.
void SunbeamRun::look_around(double dt) {
    double nearest = 1e9, beside = -1e9;
    for (const BeamSegment& seg : light.segs) {
        const Vec2 to = BOARD_LAYOUT.to_stage(seg.to) - nap_px();
        if (to.length() < nearest) nearest = to.length(), beside = to.x;
    }
    const int face = beside < -4 ? -1 : 1;
    if (face != fip.turn.dir && fip.turned > 0.6) {
        fip.turn.face(face);
        fip.turned = 0;
    }

    using Idle = Fip::Idle;
    fip.idle_t += dt;
    if (fip.idle == Idle::none && (fip.until_idle -= dt) <= 0) {
        fip.idle = random() < 0.5 ? Idle::groom : Idle::yawn;
        fip.idle_t = 0;
        if (fip.idle == Idle::yawn) play_sound("yawn");
    } else if (fip.idle != Idle::none && fip.idle_t > (fip.idle == Idle::groom ? Fip::GROOM_SECONDS : Fip::YAWN_SECONDS)) {
        fip.idle = Idle::none;
        fip.until_idle = random_between(6, 10);
    }
}

void SunbeamRun::stroke() {
    fip.happy_left = 1.1;
    fip.squash = 0.35;
    play_sound("brrrt");
    emit_burst(STROKED, nap_px(), 3);
}

void SunbeamRun::begin_nap() {
    release_all();
    fip.idle = Fip::Idle::none;
    fip.turn.face(-1);  // as it naps
    play_sound("chime");
    for (const BeamTarget& target : board.targets) {
        emit_burst(WARMED, cell_px(target.at), 4);
        emit_burst(SPARKLED, cell_px(target.at), 4);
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
    if (end_t > 2 && end_t < NAP && random() < 3 * dt) emit_burst(DREAMT, nap_px(), 1);
    if (reaches_moment(NAP + 0.4)) play_ending_sound("win");
    const auto marks = [](double at) { return std::floor((at - SLEEP_FROM) / SLEEP_MARKS_APART); };
    if (end_t >= SLEEP_FROM && marks(end_t) > marks(end_t - dt))
        effects.add({.kind = ParticleKind::text,
                     .at = nap_px() + Vec2{18, -26},
                     .velocity = {9, -17},
                     .size = 12,
                     .colour = "#8E6BB0",
                     .life = 3,
                     .growth = 3.3,
                     .sway = 10,
                     .text = "z"});
}

// ---- moves

bool SunbeamRun::do_move(const BoardMove& move) {
    if (phase != Phase::play || solved_at) return false;
    const BeamObject& thing = board.objs[size_t(move.id)];
    Moving& m = moving[size_t(move.id)];
    const Done done = {move.id, thing, m.ang};
    if (!apply_move(board, move)) return false;
    history_.push_back(done);
    if (move.push) {
        m.sway = -0.25 * cell_step(*move.push).x;
        play_sound("push");
        emit_burst(PUSHED, cell_px(thing.at), 4);
    } else {
        m.ang += PI / 2;
        play_sound("turn");
        emit_burst(TURNED, cell_px(thing.at), 3);
    }
    tutorial = false;
    retrace();
    if (light.done) solved_at = t;
    return true;
}

void SunbeamRun::take_back(int count) {
    for (int i = 0; i < count; i++) {
        const Done& last = history_.back();
        board.objs[size_t(last.id)] = last.before;
        moving[size_t(last.id)].ang = last.ang;
        history_.pop_back();
    }
    retrace();
}

void SunbeamRun::solve_now() {
    if (phase != Phase::play || solved_at) return;
    if (const auto moves = solve(board))
        for (const BoardMove& move : *moves) do_move(move);
}

}  // namespace tuft::sunbeam
