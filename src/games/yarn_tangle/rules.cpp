// A level of the mini-game "yarn_tangle": the layout of the stage, the tangles, and the end of the level.
#include "games/yarn_tangle/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"
#include "base/numbers.h"

namespace tuft::yarn_tangle {

YarnRun::YarnRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      puzzle(make_puzzle(level)),
      fewest_tangles(puzzle.start_crossings) {
    for (const Vec2 share : puzzle.start) knots.push_back({share});
    strand_motions.resize(puzzle.strands.size());
    knot_positions.resize(knots.size());
    lay_out_stage();
    last_tangle_count_ = tangles.total();
    begin_intro(int(level.lessons.size()));
}

// Places the blanket, and the knots on it. On a tall screen, the blanket is lower. Below it, there is room for the Fip.
void YarnRun::lay_out_stage() {
    const Rect& view = fit.view;
    const double top = view.y + 96 + std::clamp((view.h - settings.stage.h) * 0.42, 0.0, 140.0);
    board = {14, top, 372, view.bottom() - 150 - top};
    for (size_t i = 0; i < knots.size(); i++) knot_positions[i] = share_to_stage(knot_area(), knots[i].share);

    // Find the tangles at once: they are also drawn before play begins and in a pause, when update_play() isn't called.
    find_tangles(knot_positions, puzzle.strands, SNAG_DISTANCE, tangles);
    tangles_outdated_ = true;
}

// ---- animation

void YarnRun::update_always(double dt) {
    fip.blink.step(dt, visual_random);
    fip.squash.step(dt, 0, 320, 13);
    fip.turn.step(dt);
    fip.happy_seconds_left = std::max(0.0, fip.happy_seconds_left - dt);
    since_bat += dt;

    const double lift_share = 1 - deterministic::exp(-14 * dt);
    for (int i = 0; i < int(knots.size()); i++) {
        Knot& knot = knots[size_t(i)];
        const int target_lift = i == held_knot() ? 1 : 0;
        knot.lift += (target_lift - knot.lift) * lift_share;
        knot.wobble = std::max(0.0, knot.wobble - 2.2 * dt);
    }
}

void YarnRun::update_play(double dt) {
    if (hint) update_hint(dt);
    update_tangles();
    if (end_if_untangled()) return;
    update_strands(dt);

    constexpr double TUTORIAL_AFTER = 0.6;  // seconds of play until a hand demonstrates the first move
    const bool is_waiting_for_first_move = moves == 0 && !drag_ && !hint && play_t > TUTORIAL_AFTER;
    if (options.level_index == 0 && is_waiting_for_first_move && !tutorial_move) tutorial_move = find_best_move();
    update_fip(dt);
}

// Moves each strand toward being taut or sagging. Strands become taut faster than they sag.
void YarnRun::update_strands(double dt) {
    const double tighten_share = 1 - deterministic::exp(-10 * dt);
    const double slacken_share = 1 - deterministic::exp(-4 * dt);
    for (StrandMotion& strand : strand_motions) {
        if (is_pulled_taut(strand)) {
            strand.tension += (1 - strand.tension) * tighten_share;
        } else {
            strand.tension -= strand.tension * slacken_share;
        }
        strand.swing = std::max(0.0, strand.swing - 0.9 * dt);
    }
}

// ---- tangles

// Finds the tangles again if a knot has moved, and responds to new and undone ones.
void YarnRun::update_tangles() {
    if (!tangles_outdated_) return;
    tangles_outdated_ = false;
    const std::vector<Tangles::Crossing> previous_crossings = tangles.crossings;
    find_tangles(knot_positions, puzzle.strands, SNAG_DISTANCE, tangles);
    update_tangled_strands();

    const int previous_count = last_tangle_count_;
    const int count = tangles.total();
    last_tangle_count_ = count;
    if (count > previous_count) {
        untangle_streak_ = 0;
        if (drag_ && !tangles.snags.empty()) play_sound("snag");
    } else if (count < previous_count) {
        celebrate_undone_tangles(count, previous_crossings);
    }
}

// Notes which strands are tangled now. Those that have just come free begin to swing.
void YarnRun::update_tangled_strands() {
    const std::vector<StrandMotion> before = strand_motions;
    for (StrandMotion& strand : strand_motions) strand.is_tangled = false;
    for (const Tangles::Crossing& crossing : tangles.crossings) {
        for (const int strand : crossing.strands) strand_motions[size_t(strand)].is_tangled = true;
    }
    for (const Tangles::Snag& snag : tangles.snags) strand_motions[size_t(snag.strand)].is_tangled = true;

    for (size_t i = 0; i < strand_motions.size(); i++) {
        const bool has_come_free = before[i].is_tangled && !strand_motions[i].is_tangled;
        if (!has_come_free) continue;
        strand_motions[i].swing = 1;
        strand_motions[i].freed_at = t;
    }
}

// Shows a ripple at each crossing that is gone, plays a note, and makes the Fip happy.
void YarnRun::celebrate_undone_tangles(int tangles_now, const std::vector<Tangles::Crossing>& previous_crossings) {
    for (const Tangles::Crossing& previous : previous_crossings) {
        const auto is_same = [&](const Tangles::Crossing& crossing) { return crossing.strands == previous.strands; };
        if (std::none_of(tangles.crossings.begin(), tangles.crossings.end(), is_same)) effects.add_ripple(previous.at);
    }

    untangle_streak_++;
    const int variation = (puzzle.start_crossings - tangles_now) % 3;
    const int highest_note = int(std::size(UNTANGLE_SOUNDS)) - 1;
    play_sound(UNTANGLE_SOUNDS[std::clamp(untangle_streak_ + variation, 0, highest_note)]);

    fip.happy_seconds_left = std::max(fip.happy_seconds_left, 0.5);
    fewest_tangles = std::min(fewest_tangles, tangles_now);
}

KnotMove YarnRun::find_best_move() const {
    constexpr double MARGIN = 4;  // so that the knot certainly doesn't slip away from another one
    return best_move(puzzle, knot_positions, knot_area(), SNAG_DISTANCE, MIN_KNOT_DISTANCE + MARGIN);
}

int YarnRun::place_knot(int knot, Vec2 share) {
    move_knot(knot, share);
    update_tangles();
    return tangles.total();
}

// ---- the end

bool YarnRun::is_tidy() const {
    constexpr double ROUNDING = 1e-6;  // `play_t` is a sum of many frames, so it isn't exact
    return moves <= level.par_moves || play_t <= level.par_seconds + ROUNDING;
}

std::optional<Ending> YarnRun::decided_ending() const {
    const bool is_undecided = drag_ || hint || tangles.total() > 0;
    if (ending || phase != Phase::play || is_undecided) return ending;
    const int stars = 1 + (hints_used == 0) + is_tidy();
    return Ending{.won = true, .stars = stars, .biscuits = 6 + 2 * level.knots + 5 * stars};
}

// Ends the level if nothing is tangled any more. Returns whether the level has ended. This is called in every frame,
// not only when the finger lifts, because a pause can also take the finger away.
bool YarnRun::end_if_untangled() {
    const std::optional<Ending> decided = decided_ending();
    if (!decided) return false;
    tutorial_move.reset();
    finish(*decided);
    fip.happy_seconds_left = 1;
    play_sound("roll");
    for (const Vec2 at : knot_positions) emit_sparks(at);
    return true;
}

void YarnRun::win_now() {
    skip_intro();
    if (phase != Phase::play) return;
    drag_.reset();
    hint.reset();
    for (int i = 0; i < int(knots.size()); i++) move_knot(i, puzzle.solution[size_t(i)]);
    update_tangles();
    end_if_untangled();
}

// Returns up to one biscuit per knot, in proportion to the share of the tangles that the player had undone at best.
int YarnRun::quit_biscuits() const {
    const double undone_share =
        std::clamp(1 - fewest_tangles / std::max(1.0, double(puzzle.start_crossings)), 0.0, 1.0);
    return to_int(round_half_up(2 * level.knots * undone_share)) / 2;
}

}  // namespace tuft::yarn_tangle
