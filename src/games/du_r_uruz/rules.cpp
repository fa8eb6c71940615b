// A level of the mini-game "du_r_uruz": moves on the board, the Fip's pose, and how it settles in its seat.
#include "games/du_r_uruz/rules.h"

#include <algorithm>

namespace tuft::du_r_uruz {

// Columns: kind, colour, offset, spread, sideways speed, rising speed, size, life, gravity.
static constexpr Burst BOX_DUST   = {ParticleKind::dust,  "rgba(255,250,240,.9)", {0, -4}, {0, 0},  40, {8, 34},  {3, 5}, 0.46, 0};
// The hearts keep this fixed spread, while BOX_DUST has none, because emit_box_dust sets it from
// the width of the thing.
static constexpr Burst NAP_HEARTS = {ParticleKind::heart, PALETTE.rose_deep,      {0, 0},  {20, 0}, 20, {40, 70}, {4, 6}, 0.83, 20};

// The motions are in the order of board.things, so a thing's id is the index into both. Other
// methods rely on this.
std::vector<ThingMotion> motions_at_rest(const Board& board) {
    std::vector<ThingMotion> motions;
    for (const Thing& thing : board.things) motions.push_back({.offset = {}, .opened = thing.is_closed ? 0.0 : 1.0});
    return motions;
}

// The parameter is called `given` so that `options` means the member of the base class, which is
// set first. `board` must be declared before `motions`, which is built from it. A level without
// lessons begins an intro of 0 pages.
PourRun::PourRun(const GameOptions& given)
    : PuzzleRun(SETTINGS, given, int(std::size(LEVELS)), BOARD_LAYOUT),
      level(LEVELS[options.level_index]),
      board(parse_board(level.plan)),
      motions(motions_at_rest(board)),
      pose(level.poses[0]),
      shows_tap_hint(options.level_index == 0) {
    plan_bot();
    begin_intro(int(level.lessons.size()));
}

std::string_view PourRun::phase_name() const {
    if (phase == Phase::end && has_reported()) return "done";
    if (phase == Phase::play && sitting) return "sit";
    return Run::phase_name();
}

// The result is known as soon as the Fip has a seat, long before the hop and the nap are over. Two
// moves in the first level, whose par is 1, still give 3 stars and 4 + 0 + 15 = 19 biscuits.
std::optional<Ending> PourRun::decided_ending() const {
    if (ending || !sitting) return ending;
    const int stars = stars_for(level, move_count(), sitting->seat.overhang);
    return Ending{.won = true, .stars = stars, .biscuits = biscuits_for(options.level_index, stars)};
}

double PourRun::purr_volume() const {
    const bool is_purring = sitting && sitting->t > 1.3 && !has_reported();
    return is_purring ? 0.4 : 0;
}

Vec2 PourRun::pose_button(size_t i) const {
    // Centres the row on x = 200 for any number of poses. Three buttons stand at 128, 200 and 272;
    // four stand at 92, 164, 236 and 308.
    const double middle_index = (double(level.poses.size()) - 1) / 2;
    return {200 + (double(i) - middle_index) * 72, 598 + button_offset()};
}

// ---- moves on the board

bool PourRun::do_move(const BoardMove& move) {
    if (!accepts_moves()) return false;
    // The position is saved before apply_move changes the board, but it enters the history only if
    // the move succeeds. A refused move thus neither counts nor can be undone.
    const PackedBoard position_before = pack_board(board);
    const std::vector<Thing> things_before = board.things;
    if (!apply_move(board, move)) return false;
    history_.push_back(position_before);
    shows_tap_hint = false;

    if (move.push) {
        // Draw moved things at their old places first, so that they glide to the new ones.
        for (size_t id = 0; id < things_before.size(); id++) {
            // All things are compared, since one push can move more than one. The offset is added
            // to what is left of an earlier glide, so a thing pushed again glides on without a
            // jump.
            const bool has_moved = board.things[id].cells != things_before[id].cells;
            if (has_moved) motions[id].offset -= unit_vector(*move.push) * CELL_SIZE;
        }
    }
    play_sound(move.push ? "push" : "flaps");
    emit_box_dust(move.id, move.push ? 3 : 6);
    return true;
}

void PourRun::take_back(int count) {
    // `count` must be from 1 to move_count(). After 3 moves, taking back 2 restores history_[1],
    // the position before the second move, and leaves one entry.
    const size_t moves_left = history_.size() - size_t(count);
    unpack_board(board, history_[moves_left]);
    history_.resize(moves_left);
    for (size_t id = 0; id < motions.size(); id++) {
        // Things jump straight to their old places and lids to their old state, without a glide.
        motions[id].offset = {};
        motions[id].opened = board.things[id].is_closed ? 0 : 1;
    }
}

void PourRun::solve_now() {
    if (!accepts_moves()) return;
    // The search starts from the present position. Moves made before it stay in the history and
    // count for the stars, as do the moves made here.
    const auto solution = solve(board, level.poses, level.max_overhang);
    if (!solution) return;
    for (const BoardMove& move : solution->moves) do_move(move);
    sit(solution->seat.pose, solution->seat.turns, solution->seat.at);
}

// ---- the Fip's shape and seat

void PourRun::set_pose(Pose new_pose) {
    pose = new_pose;
    turns = 0;
    since_shape_change = 0;
    pressed_pose = new_pose;
    play_sound("pose");
}

void PourRun::turn_fip() {
    turns = (turns + 1) % 4;
    since_shape_change = 0;
    pressed_pose.reset();
    if (carried) {
        // A turned shape covers other cells, so its seat must be found again. The finger is
        // CARRY_HEIGHT below the middle of the Fip, which gives its place without a new touch.
        const Vec2 finger = carried->middle + Vec2{0, CARRY_HEIGHT};
        carry_fip(finger);
    }
    play_sound("turn");
    if (visual_random() < 0.35) play_sound("turn_chirp");
}

bool PourRun::sit(Pose seat_pose, int seat_turns, Cell at, std::optional<Vec2> from) {
    if (!accepts_moves()) return false;
    const auto seat = seat_at(board, seat_pose, seat_turns, at);
    if (!seat) return false;
    const Vec2 above_seat = BOARD_LAYOUT.to_stage(seat->middle()) - Vec2{0, 30};
    // Once this is set, accepts_moves() is false, and the board and the seat stay as they are
    // until the level ends.
    sitting = Sitting{.seat = *seat, .from = from.value_or(above_seat)};
    carried.reset();
    release_all();
    play_sound("hop");
    return true;
}

// ---- time

void PourRun::update_always(double dt) {
    PuzzleRun::update_always(dt);
    update_motions(dt);
    blink.step(dt, visual_random, 2.2, 4.5, 0.15);
    since_shape_change += dt;
    if (carried) carried->t += dt;
    if (flying_back) {
        flying_back->t += dt;
        if (flying_back->t >= FlyingBack::SECONDS) flying_back.reset();
    }
}

void PourRun::update_motions(double dt) {
    for (size_t id = 0; id < motions.size(); id++) {
        ThingMotion& motion = motions[id];
        // The offset shrinks by a share of itself: at 60 frames a second, 56 units become about 41
        // after one frame. The lower limit of 0 matters for steps above 1/16 second, which would
        // otherwise throw the thing past its place.
        motion.offset = motion.offset * std::max(0.0, 1 - 16 * dt);
        motion.blocked_move.step(dt);
        motion.bounce = std::max(0.0, motion.bounce - 1.2 * dt);
        // A closed box keeps `opened` at 0. Once a move opens it, the next steps raise the value
        // to 1 within a third of a second.
        if (board.things[id].is_closed) continue;
        motion.opened = std::min(1.0, motion.opened + dt / ThingMotion::OPENING_SECONDS);
    }
}

// Returns the middle of the upper edge of a seated Fip, in stage units.
static Vec2 seat_top(const Seat& seat) {
    return BOARD_LAYOUT.to_stage(to_vec(seat.at) + Vec2{seat.shape().w / 2.0, 0});
}

// Advances the Fip's hop to its seat. The level ends once the Fip has settled there.
void PourRun::update_play(double dt) {
    if (!sitting) return;
    const double before = sitting->t;
    sitting->t += dt;
    const double now = sitting->t;
    // True in just one step for each moment, even if a long step jumps over it, so that each sound
    // plays once.
    const auto reaches = [&](double moment) { return before < moment && now >= moment; };
    constexpr double SQUISHES_AT = 0.62, CHIMES_AT = 0.9, HEARTS_FROM = 1.1, HEARTS_UNTIL = 2.4;

    const Seat& seat = sitting->seat;
    if (reaches(Sitting::HOP_SECONDS)) land();
    if (reaches(SQUISHES_AT) && seat.overhang > 0) {
        play_sound("squish");
        emit_sweat();
    }
    // An overhang that the level allows is still a good fit: in "Sits Anyway", a Fip with one cell
    // outside sweats and squishes, but gets the chime.
    if (reaches(CHIMES_AT)) play_sound(is_good_fit(seat) ? "chime" : "brrrt");
    // The chance grows with the length of the step, so about 4 hearts a second appear at any frame
    // rate.
    if (now > HEARTS_FROM && now < HEARTS_UNTIL && visual_random() < 4 * dt) {
        emit_burst(NAP_HEARTS, seat_top(seat) + Vec2{0, CELL_SIZE / 2 - 10}, 1);
    }
    if (now >= Sitting::SETTLED_AFTER) finish(*decided_ending());
}

void PourRun::update_ending(double dt) {
    if (ending->quit) return;
    // The time runs on after the level has ended, so the seated Fip stays animated and
    // purr_volume() can go on until the result is reported.
    if (sitting) sitting->t += dt;
    if (reaches_moment(0.4)) play_ending_sound("win");
}

void PourRun::land() {
    const int holder = sitting->seat.holder;
    play_sound("land");
    motions[size_t(holder)].bounce = 1;
    emit_box_dust(holder, 7);
}

void PourRun::emit_sweat() {
    const Seat& seat = sitting->seat;
    for (int i = 0; i < 3; i++) {
        const double x = visual_random_between(-0.3, 0.3) * seat.shape().w * CELL_SIZE;
        effects.add({
            .at = seat_top(seat) + Vec2{x, -6},
            .velocity = {0, 30},
            .size = 3.2,
            .colour = SWEAT,
            .life = 1.2,
            .sway = 15,
            .delay = 0.12 * i,
        });
    }
}

// Adds dust along the lower edge of a thing.
void PourRun::emit_box_dust(int id, int count) {
    const CellSet cells = board.things[size_t(id)].cells;
    const Cell first = first_cell(cells), last = last_cell(cells);
    // The 1 is added because a cell's position is its upper left corner. For cells {2, 2} to {3,
    // 3}, the point is (3, 4) on the board, or (200, 430) on the stage.
    const Vec2 bottom_middle = {(first.x + last.x + 1) / 2.0, last.y + 1.0};
    Burst dust = BOX_DUST;
    dust.spread.x = 0.4 * (last.x + 1 - first.x) * CELL_SIZE;
    emit_burst(dust, BOARD_LAYOUT.to_stage(bottom_middle), count);
}

}  // namespace tuft::du_r_uruz
