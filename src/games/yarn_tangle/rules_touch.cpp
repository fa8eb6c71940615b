// Handles touches: dragging knots, patting the Fip, and asking for hints. Also contains the built-in player.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/yarn_tangle/rules.h"

namespace tuft::yarn_tangle {

// ---- distances, in stage units

static constexpr double KNOT_REACH = 36;       // a finger picks up a knot within this distance
static constexpr double MIN_MOVE = 6;          // a knot that is put down nearer to its old place doesn't count as moved
static constexpr double RUSTLE_DISTANCE = 70;  // the yarn rustles each time a knot has been dragged this far

// ---- knots

void YarnRun::move_knot(int knot, Vec2 share) {
    knots[size_t(knot)].share = share;
    knot_positions[size_t(knot)] = share_to_stage(knot_area(), share);
    tangles_outdated_ = true;
}

// If a knot was put down too near to other knots, moves it away from them. A move away from one knot can lead too near
// to another knot, so this takes several passes.
void YarnRun::push_off_other_knots(int knot) {
    constexpr int MAX_PASSES = 8;
    constexpr double MARGIN = 1;
    for (int pass = 0; pass < MAX_PASSES; pass++) {
        bool has_moved = false;
        const Vec2 at = knot_positions[size_t(knot)];
        for (int other = 0; other < int(knot_positions.size()); other++) {
            const Vec2 other_at = knot_positions[size_t(other)];
            const Vec2 away = at - other_at;
            const double knot_distance = deterministic::hypot(away.x, away.y);
            if (other == knot || knot_distance >= MIN_KNOT_DISTANCE) continue;

            // If one knot lies exactly on the other, any direction will do.
            const double angle = knot_distance < 0.01 ? knot * 2.4 : deterministic::atan2(away.y, away.x);
            const Vec2 direction = {deterministic::cos(angle), deterministic::sin(angle)};
            move_knot(knot, stage_to_share(knot_area(), other_at + direction * (MIN_KNOT_DISTANCE + MARGIN)));
            has_moved = true;
        }
        if (!has_moved) return;
    }
}

// ---- the finger

void YarnRun::press(const StageTouch& touch) {
    if (phase != Phase::play || hint) return;
    const bool is_on_hint_button = distance(touch.at, hint_button()) < HINT_BUTTON_RADIUS + 6;
    const bool is_on_fip = touch.at.y > board.bottom() && distance(touch.at, {fip.x, ground_y() - 40}) < 44;
    if (is_on_hint_button) {
        show_hint();
    } else if (is_on_fip) {
        pat_fip();
    } else {
        pick_up_nearest_knot(touch.at);
    }
}

void YarnRun::pat_fip() {
    fip.happy_seconds_left = 1.2;
    fip.squash.value = 0.3;
    play_sound("brrrt");
    emit_heart({fip.x, ground_y() - 90});
}

// Picks up the knot that is nearest to the finger, if it is within reach.
void YarnRun::pick_up_nearest_knot(Vec2 finger) {
    const auto is_nearer = [&](Vec2 a, Vec2 b) { return distance(a, finger) < distance(b, finger); };
    const auto nearest = std::min_element(knot_positions.begin(), knot_positions.end(), is_nearer);
    if (distance(*nearest, finger) >= KNOT_REACH) return;
    drag_ = {.knot = int(nearest - knot_positions.begin()), .grip = *nearest - finger, .from = *nearest};
    tutorial_move.reset();
    play_sound("pick");
}

void YarnRun::drag(const StageTouch& touch) {
    if (!drag_) return;
    const Vec2 before = knot_positions[size_t(drag_->knot)];
    move_knot(drag_->knot, stage_to_share(knot_area(), touch.at + drag_->grip));
    drag_->dragged_since_rustle += distance(before, knot_positions[size_t(drag_->knot)]);
    if (drag_->dragged_since_rustle <= RUSTLE_DISTANCE) return;
    drag_->dragged_since_rustle = 0;
    play_sound("fluff");
}

// Puts the knot down. This counts as a move only if the player lifted the finger, and the knot has a new place.
void YarnRun::release(const StageTouch&, bool cancelled) {
    if (!drag_) return;
    // A quick finger can drag a knot and lift within one frame, so respond to the drag before the knot slips elsewhere.
    update_tangles();

    const Drag ended_drag = *drag_;
    drag_.reset();
    const int knot = ended_drag.knot;
    push_off_other_knots(knot);
    if (!cancelled && distance(knot_positions[size_t(knot)], ended_drag.from) > MIN_MOVE) {
        moves++;
        knots[size_t(knot)].wobble = 1;
        play_sound("drop");
    }
    update_tangles();
    if (!cancelled) end_if_untangled();
}

// ---- hints

// Makes the Fip show the best move, which update_hint() then carries out.
void YarnRun::show_hint() {
    hints_used++;
    const KnotMove move = find_best_move();
    hint = {.move = move, .from = knots[size_t(move.knot)].share};
    tutorial_move.reset();
    set_fip_state(Fip::hints);
    play_sound("hint");
}

// Advances the hint. Once the paw prints have led to the knot, it flies to its new place.
void YarnRun::update_hint(double dt) {
    hint->t += dt;
    if (hint->t <= 0) return;
    const int knot = hint->move.knot;
    const double progress = smoothstep(hint->t / Hint::FLIGHT_SECONDS);
    move_knot(knot, hint->from + (hint->move.to - hint->from) * progress);
    knots[size_t(knot)].lift = deterministic::sin(progress * PI);
    if (hint->t < Hint::FLIGHT_SECONDS) return;

    hint.reset();
    knots[size_t(knot)].wobble = 1;
    push_off_other_knots(knot);
    play_sound("drop");
    emit_fluff(knot_positions[size_t(knot)], "#FFD97A");
}

// ---- the built-in player. It drags one knot after another to its place in the solution.

void YarnRun::update_bot(double dt) {
    constexpr double ROUNDING = 1e-9;  // `bot_.t` is a sum of many steps, so it isn't exact
    bot_.t += dt;
    if (bot_.t < BOT_INTERVAL - ROUNDING) return;
    bot_.t -= BOT_INTERVAL;
    bot_acts();
}

void YarnRun::bot_acts() {
    const bool is_playful = bot_habits.is_playful();
    bot_.actions++;
    if (phase == Phase::intro && is_playful && bot_.actions == 3) bot_taps({200, 300});
    if (phase != Phase::play || hint) return;
    if (bot_.is_dragging) return bot_continues_drag();
    if (bot_.is_resting) {
        bot_.is_resting = false;
        return;
    }

    bot_.turns++;
    const bool pats_fip = is_playful && bot_.turns == 1;
    const bool wants_hint = is_playful ? bot_.turns % 4 == 2 : bot_.turns > 30 && bot_.turns % 5 == 0;
    if (pats_fip) {
        bot_taps({fip.x, ground_y() - 40});
    } else if (wants_hint) {
        bot_taps(hint_button());
    } else {
        bot_starts_drag();
    }
}

void YarnRun::bot_starts_drag() {
    const std::optional<int> knot = bot_chooses_knot();
    if (!knot) return;
    bot_.from = knot_positions[size_t(*knot)];
    bot_.to = solved_position(*knot);
    const bool makes_mistake = bot_habits.is_playful() && bot_.turns % 7 == 3;
    if (makes_mistake) {
        bot_.to = {std::clamp(bot_.from.x + 40, 60.0, 340.0), std::max(board.y + 40, bot_.from.y - 30)};
    }
    bot_.is_dragging = true;
    bot_.drag_step = 0;
    bot_touches(TouchPhase::down, bot_.from);
}

void YarnRun::bot_continues_drag() {
    constexpr int STEPS = 3;
    bot_.drag_step++;
    if (bot_.drag_step <= STEPS) {
        const double progress = bot_.drag_step / double(STEPS);
        return bot_touches(TouchPhase::move, bot_.from + (bot_.to - bot_.from) * progress);
    }
    bot_.is_dragging = false;
    bot_.is_resting = bot_habits.is_playful();
    bot_touches(TouchPhase::up, bot_.to);
}

// Returns a knot that isn't at its place in the solution yet, or nullopt if there is none. Prefers a knot whose place
// isn't occupied by another one.
std::optional<int> YarnRun::bot_chooses_knot() const {
    std::vector<int> misplaced;
    for (int knot = 0; knot < int(knot_positions.size()); knot++) {
        const Vec2 target = solved_position(knot);
        const Vec2 way = knot_positions[size_t(knot)] - target;
        if (std::abs(way.x) + std::abs(way.y) <= 3) continue;
        misplaced.push_back(knot);

        bool is_occupied = false;
        for (int other = 0; other < int(knot_positions.size()); other++) {
            is_occupied |= other != knot && distance(knot_positions[size_t(other)], target) < KNOT_REACH;
        }
        if (!is_occupied) return knot;
    }
    if (misplaced.empty()) return {};
    return misplaced[size_t(bot_.turns) % misplaced.size()];
}

void YarnRun::bot_touches(TouchPhase what, Vec2 at) {
    constexpr int FINGER = 9;
    touch(what, {FINGER, at});
}

void YarnRun::bot_taps(Vec2 at) {
    bot_touches(TouchPhase::down, at);
    bot_touches(TouchPhase::up, at);
}

// Returns the place of a knot in the solution, in stage units.
Vec2 YarnRun::solved_position(int knot) const { return share_to_stage(knot_area(), puzzle.solution[size_t(knot)]); }

}  // namespace tuft::yarn_tangle
