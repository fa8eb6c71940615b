#include "games/du_r_uruz/rules.h"

#include <algorithm>

namespace tuft::du_r_uruz {

static constexpr Burst DUST   = {ParticleKind::dust,  "rgba(255,250,240,.9)", {0, -4}, {0, 0},  40, {8, 34},  {3, 5}, 0.46, 0};
static constexpr Burst LOVING = {ParticleKind::heart, PALETTE.rose_deep,       {0, 0},  {20, 0}, 20, {40, 70}, {4, 6}, 0.83, 20};

std::vector<Moving> all_still(const Board& board) {
    std::vector<Moving> moving;
    for (const Thing& thing : board.things) moving.push_back({.off = {}, .flap = thing.closed ? 0.0 : 1.0});
    return moving;
}

PourRun::PourRun(const GameOptions& given)
    : PuzzleRun(SETTINGS, given, int(std::size(LEVELS)), BOARD_LAYOUT),
      level(LEVELS[options.level_index]),
      board(parse_level(level.puzzle)),
      moving(all_still(board)),
      pose(level.poses[0]),
      tutorial(options.level_index == 0) {
    plan_bot();
    begin_intro(int(level.lessons.size()));
}

std::string_view PourRun::phase_name() const {
    if (phase == Phase::end && has_reported()) return "done";
    return phase == Phase::play && sitting ? "sit" : Run::phase_name();
}

std::optional<Ending> PourRun::decided_ending() const {
    if (ending || !sitting) return ending;
    const int stars = stars_for(level, move_count(), sitting->seat.over);
    return Ending{.won = true, .stars = stars, .biscuits = biscuits_for(options.level_index, stars)};
}

double PourRun::purr_volume() const { return sitting && sitting->t > 1.3 && !has_reported() ? 0.4 : 0; }

// ---- time

void PourRun::update_always(double dt) {
    PuzzleRun::update_always(dt);
    for (size_t id = 0; id < moving.size(); id++) {
        Moving& m = moving[id];
        m.off = m.off * std::max(0.0, 1 - 16 * dt);
        m.blocked_move.step(dt);
        m.bounce = std::max(0.0, m.bounce - 1.2 * dt);
        if (!board.things[id].closed) m.flap = std::min(1.0, m.flap + dt / Moving::OPENING_SECONDS);
    }
    blink.step(dt, visual_random, 2.2, 4.5, 0.15);
    turned += dt;
    if (carried) carried->t += dt;
    if (back && (back->t += dt) >= FlyingBack::SECONDS) back.reset();
}

void PourRun::update_play(double dt) {
    if (!sitting) return;
    const double before = sitting->t, now = sitting->t += dt;
    const auto comes = [&](double at) { return before < at && now >= at; };
    const Seat& seat = sitting->seat;
    const Vec2 top = BOARD_LAYOUT.to_stage(to_vec(seat.at) + Vec2{seat.form().w / 2.0, 0});
    if (comes(Sitting::HOP)) land();
    if (comes(0.62) && seat.over > 0) {
        play_sound("squish");
        for (int i = 0; i < 3; i++)
            effects.add({.at = top + Vec2{visual_random_between(-0.3, 0.3) * seat.form().w * CELL_SIZE, -6},
                         .velocity = {0, 30},
                         .size = 3.2,
                         .colour = SWEAT,
                         .life = 1.2,
                         .sway = 15,
                         .delay = 0.12 * i});
    }
    if (comes(0.9)) play_sound(good_fit(seat) ? "chime" : "brrrt");
    if (now > 1.1 && now < 2.4 && visual_random() < 4 * dt) emit_burst(LOVING, top + Vec2{0, CELL_SIZE / 2 - 10}, 1);
    if (now >= Sitting::SETTLED) finish(*decided_ending());
}

void PourRun::update_ending(double dt) {
    if (ending->quit) return;
    if (sitting) sitting->t += dt;
    if (reaches_moment(0.4)) play_ending_sound("win");
}

void PourRun::land() {
    play_sound("land");
    moving[size_t(sitting->seat.in)].bounce = 1;
    emit_box_dust(sitting->seat.in, 7);
}

// From below a thing, as wide as it is.
void PourRun::emit_box_dust(int id, int count) {
    const Cell from = first(board.things[size_t(id)].cells), to = last(board.things[size_t(id)].cells);
    Burst wide = DUST;
    wide.spread.x = 0.4 * (to.x + 1 - from.x) * CELL_SIZE;
    emit_burst(wide, BOARD_LAYOUT.to_stage({(from.x + to.x + 1) / 2.0, to.y + 1.0}), count);
}

// ---- moves

bool PourRun::do_move(const BoardMove& move) {
    if (phase != Phase::play || sitting) return false;
    const PackedBoard before = pack_board(board);
    const std::vector<Thing> things = board.things;
    if (!apply_move(board, move)) return false;
    history_.push_back(before);
    tutorial = false;
    if (move.push) {
        for (size_t id = 0; id < things.size(); id++)
            if (board.things[id].cells != things[id].cells) moving[id].off -= unit_vector(*move.push) * CELL_SIZE;
    }
    play_sound(move.push ? "push" : "flaps");
    emit_box_dust(move.id, move.push ? 3 : 6);
    return true;
}

void PourRun::take_back(int count) {
    const size_t moves_left = history_.size() - size_t(count);
    restore_board(board, history_[moves_left]);
    history_.resize(moves_left);
    for (size_t id = 0; id < moving.size(); id++) {
        moving[id].off = {};
        moving[id].flap = board.things[id].closed ? 0 : 1;
    }
}

void PourRun::take_pose(Pose what) {
    pose = what;
    turns = 0;
    turned = 0;
    pressed = what;
    play_sound("pose");
}

void PourRun::turn() {
    turns = (turns + 1) % 4;
    turned = 0;
    pressed.reset();
    if (carried) carry_to(carried->middle + Vec2{0, LIFT});
    play_sound("turn");
    if (visual_random() < 0.35) play_sound("turn_chirp");
}

bool PourRun::sit(Pose what, int how, Cell at, std::optional<Vec2> from) {
    if (phase != Phase::play || sitting) return false;
    const auto seat = fit_at(board, what, how, at);
    if (!seat) return false;
    sitting = Sitting{.seat = *seat, .from = from ? *from : BOARD_LAYOUT.to_stage(seat->middle()) - Vec2{0, 30}};
    carried.reset();
    release_all();
    play_sound("hop");
    return true;
}

void PourRun::solve_now() {
    if (phase != Phase::play || sitting) return;
    const auto way = solve(board, level.poses, level.max_over);
    if (!way) return;
    for (const BoardMove& move : way->moves) do_move(move);
    sit(way->seat.pose, way->seat.turns, way->seat.at);
}

}  // namespace tuft::du_r_uruz
