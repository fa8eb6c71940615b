#include "games/yarn_tangle/rules.h"

#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "base/numbers.h"

namespace tuft::yarn_tangle {

YarnRun::YarnRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]), puzzle(make_puzzle(level)), fewest(puzzle.crossings) {
    for (const Vec2 at : puzzle.start) knots.push_back({at});
    hangs.resize(puzzle.strands.size());
    places.resize(knots.size());
    lay_out();
    heard_ = tangles.total();
    begin_intro(int(level.lessons.size()));
}

// The blanket lies lower on a tall screen, and leaves room below for the Fip.
void YarnRun::lay_out() {
    const Rect& view = fit.view;
    const double top = view.y + 96 + std::clamp((view.h - settings.stage.h) * 0.42, 0.0, 140.0);
    board = {14, top, 372, view.bottom() - 150 - top};
    for (size_t i = 0; i < knots.size(); i++) places[i] = in_area(area(), knots[i].at);
    find_tangles(places, puzzle.strands, SNAG, tangles);  // they are shown before play begins, and in a pause
    moved_ = true;
}

void YarnRun::resized() { lay_out(); }

// ---- time

void YarnRun::update_always(double dt) {
    fip.blink.step(dt, visual_random);
    fip.squash.step(dt, 0, 320, 13);
    fip.turn.step(dt);
    fip.happy_left = std::max(0.0, fip.happy_left - dt);
    batted += dt;
    const double ease = 1 - deterministic::exp(-14 * dt);
    for (int i = 0; i < int(knots.size()); i++) {
        Knot& knot = knots[size_t(i)];
        knot.height += ((i == held()) - knot.height) * ease;
        knot.wobble = std::max(0.0, knot.wobble - 2.2 * dt);
    }
}

void YarnRun::update_play(double dt) {
    if (hint) fly(dt);
    update_tangles();
    if (end_if_free()) return;
    swing(dt);
    if (options.level_index == 0 && moves == 0 && !drag_ && !hint && !tutorial && play_t > 0.6) tutorial = find_move();
    sit(dt);
}

// A strand is quickly pulled taut, and takes its time to sag.
void YarnRun::swing(double dt) {
    const double pull = 1 - deterministic::exp(-10 * dt), slacken = 1 - deterministic::exp(-4 * dt);
    for (Hang& hang : hangs) {
        if (pulled(hang)) hang.taut += (1 - hang.taut) * pull;
        else hang.taut -= hang.taut * slacken;
        hang.swing = std::max(0.0, hang.swing - 0.9 * dt);
    }
}

// ---- tangles

// Whatever has come free since the last look swings, and is heard: each time in a row a little higher.
void YarnRun::update_tangles() {
    if (!std::exchange(moved_, false)) return;
    const std::vector<Tangles::Crossing> crossed = tangles.crossings;
    find_tangles(places, puzzle.strands, SNAG, tangles);

    const std::vector<Hang> before = hangs;
    for (Hang& hang : hangs) hang.tangled = false;
    for (const Tangles::Crossing& one : tangles.crossings)
        for (const int strand : one.strands) hangs[size_t(strand)].tangled = true;
    for (const Tangles::Snag& one : tangles.snags) hangs[size_t(one.strand)].tangled = true;
    for (size_t i = 0; i < hangs.size(); i++)
        if (before[i].tangled && !hangs[i].tangled) hangs[i].swing = 1, hangs[i].since = t;

    const int total = tangles.total(), heard = std::exchange(heard_, total);
    if (total > heard) {
        run_of_notes_ = 0;
        if (drag_ && !tangles.snags.empty()) play_sound("snag");
    } else if (total < heard) {
        for (const Tangles::Crossing& old : crossed)
            if (std::none_of(tangles.crossings.begin(), tangles.crossings.end(), [&](const Tangles::Crossing& one) { return one.strands == old.strands; }))
                effects.add_ripple(old.at);
        run_of_notes_++;
        const int note = std::clamp(run_of_notes_ + (puzzle.crossings - total) % 3, 0, int(std::size(FREE_NOTES)) - 1);
        play_sound(FREE_NOTES[note]);
        fip.happy_left = std::max(fip.happy_left, 0.5);
        fewest = std::min(fewest, total);
    }
}

KnotMove YarnRun::find_move() const { return best_move(puzzle, places, area(), SNAG, APART + 4); }

int YarnRun::place(int knot, Vec2 share) {
    move_knot(knot, share);
    update_tangles();
    return tangles.total();
}

// ---- the end

bool YarnRun::tidy() const {
    constexpr double ROUNDING = 1e-6;  // of all the frames added up
    return moves <= level.par_moves || play_t <= level.par_seconds + ROUNDING;
}

std::optional<Ending> YarnRun::decided_ending() const {
    if (ending || phase != Phase::play || drag_ || hint || tangles.total() > 0) return ending;
    const int stars = 1 + (hints == 0) + tidy();
    return Ending{.won = true, .stars = stars, .biscuits = 6 + 2 * level.knots + 5 * stars};
}

// Also when a pause took the finger away that had just undone the last tangle.
bool YarnRun::end_if_free() {
    const std::optional<Ending> won = decided_ending();
    if (!won) return false;
    tutorial.reset();
    finish(*won);
    fip.happy_left = 1;
    play_sound("roll");
    for (const Vec2 at : places) emit_sparks(at);
    return true;
}

void YarnRun::win_now() {
    skip_intro();
    if (phase != Phase::play) return;
    drag_.reset();
    hint.reset();
    for (int i = 0; i < int(knots.size()); i++) move_knot(i, puzzle.solution[size_t(i)]);
    update_tangles();
    end_if_free();
}

int YarnRun::quit_biscuits() const {
    const double freed = std::clamp(1 - fewest / std::max(1.0, double(puzzle.crossings)), 0.0, 1.0);
    return to_int(round_half_up(2 * level.knots * freed)) / 2;
}

}  // namespace tuft::yarn_tangle
