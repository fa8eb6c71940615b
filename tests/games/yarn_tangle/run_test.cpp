// Tests levels of the mini-game yarn_tangle, in which the player untangles yarn: dragging knots, sounds, hints, the end
// of a level, and what it earns.
#include <gtest/gtest.h>

#include "games/yarn_tangle/rules.h"
#include "support/played.h"

namespace tuft::yarn_tangle {
namespace {

// Indices into LEVELS.
constexpr int LOOSE_ENDS = 0, PURL_ONE = 1, COSY_CARDIGAN = 2, GRAND_TANGLE = 5;

// A level of the game, with a finger that plays it.
struct Level : Played<YarnRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo}) {}

    // Returns the place of a knot in the solution, in stage units.
    Vec2 solved_position(int knot) const { return share_to_stage(knot_area(), puzzle.solution[size_t(knot)]); }

    void finger_down(Vec2 at, int finger = 1) { touch(TouchPhase::down, {.finger = finger, .at = at}); }
    void finger_moves(Vec2 to, int finger = 1) { touch(TouchPhase::move, {.finger = finger, .at = to}); }
    void finger_up(Vec2 at, int finger = 1) { touch(TouchPhase::up, {.finger = finger, .at = at}); }
    void tap(Vec2 at, int finger = 1) {
        finger_down(at, finger);
        finger_up(at, finger);
    }
    // Drags a knot to a point of the stage, within a single frame.
    void drag_knot(int knot, Vec2 to) {
        finger_down(knot_positions[size_t(knot)]);
        finger_moves(to);
        finger_up(to);
    }

    // Puts all knots but one in their places, so that moving this last knot there solves the puzzle. Returns the last
    // knot, or NO_KNOT if that isn't possible.
    int solve_except_one_knot() {
        for (int knot = 0; knot < int(knots.size()); knot++) place_knot(knot, puzzle.solution[size_t(knot)]);
        for (int knot = 0; knot < int(knots.size()); knot++) {
            const int tangles_with_knot_at_start = place_knot(knot, puzzle.start[size_t(knot)]);
            if (tangles_with_knot_at_start > 0) return knot;
            place_knot(knot, puzzle.solution[size_t(knot)]);
        }
        return NO_KNOT;
    }
};

// ---- dragging

TEST(YarnTangle, AKnotThatIsPutDownOnAnotherSlipsOff) {
    constexpr double SLIPS_TO_DISTANCE = 35;
    constexpr double SLIP_ANGLE = 2.4;  // in radians; for a knot that is put down exactly on the other one
    struct Case {
        const char* name;            // the place where the knot is put down
        Vec2 put_down_at, slips_to;  // positions relative to the other knot
    };
    const Case cases[] = {
        {.name = "to the right", .put_down_at = {20, 0}, .slips_to = {SLIPS_TO_DISTANCE, 0}},
        {.name = "above", .put_down_at = {0, -10}, .slips_to = {0, -SLIPS_TO_DISTANCE}},
        {.name = "far enough away to stay", .put_down_at = {34.1, 0}, .slips_to = {34.1, 0}},
        {.name = "exactly on the other knot", .put_down_at = {0, 0},
         .slips_to = Vec2{std::cos(SLIP_ANGLE), std::sin(SLIP_ANGLE)} * SLIPS_TO_DISTANCE},
    };
    for (const Case& c : cases) {
        constexpr int OTHER_KNOT = 0, DRAGGED_KNOT = 1;
        Level level(LOOSE_ENDS);
        const auto put_all_knots_at_lower_edge = [&] {
            for (int knot = 0; knot < level.level.knots; knot++) level.place_knot(knot, {0.1 + 0.2 * knot, 1});
        };
        put_all_knots_at_lower_edge();
        const Vec2 far_from_all_knots{0.5, 0.4};
        level.place_knot(OTHER_KNOT, far_from_all_knots);

        const Vec2 other_at = level.knot_positions[OTHER_KNOT];
        level.drag_knot(DRAGGED_KNOT, other_at + c.put_down_at);
        const Vec2 offset = level.knot_positions[DRAGGED_KNOT] - other_at;
        EXPECT_LT(distance(offset, c.slips_to), 1e-6) << c.name;
        EXPECT_EQ(level.moves, 1);
    }
}

constexpr int FINGER = 1, OTHER_FINGER = 2, THUMB = 7;
constexpr Vec2 SCREEN_EDGE = {5, 400};

TEST(YarnTangle, AThumbThatHoldsThePhoneDoesntPreventADrag) {
    Level level(PURL_ONE);
    level.finger_down(SCREEN_EDGE, THUMB);
    level.drag_knot(0, {200, 300});
    EXPECT_EQ(level.moves, 1);
}

TEST(YarnTangle, OnlyOneKnotCanBeDraggedAtATime) {
    constexpr Vec2 NEW_PLACE = {150, 300};
    Level level(PURL_ONE);
    const Vec2 second_knot = level.knot_positions[1];
    level.finger_down(level.knot_positions[0], FINGER);
    level.finger_down(second_knot, OTHER_FINGER);
    level.finger_moves({250, 350}, OTHER_FINGER);
    level.finger_moves(NEW_PLACE, FINGER);
    EXPECT_EQ(level.knot_positions[0], NEW_PLACE);
    EXPECT_EQ(level.knot_positions[1], second_knot) << "the second finger must not move a knot";
}

TEST(YarnTangle, AThumbThatBrushesTheScreenDoesntEndADrag) {
    constexpr Vec2 NEW_PLACE = {200, 350};
    Level level(PURL_ONE);
    level.finger_down(level.knot_positions[0], FINGER);
    level.frames(120);  // the finger keeps still for two seconds
    level.tap(SCREEN_EDGE, THUMB);
    level.finger_moves(NEW_PLACE, FINGER);
    EXPECT_EQ(level.knot_positions[0], NEW_PLACE);
}

TEST(YarnTangle, CrossingsAreUpToDateAfterAResize) {
    Level level(COSY_CARDIGAN);
    level.resize(400, 840);
    ASSERT_FALSE(level.tangles.crossings.empty());
    for (const Tangles::Crossing& crossing : level.tangles.crossings) {
        for (const int i : crossing.strands) {
            const Strand& strand = level.puzzle.strands[size_t(i)];
            const Vec2 from = level.knot_positions[size_t(strand.a)], to = level.knot_positions[size_t(strand.b)];
            EXPECT_LT(distance_to_segment(crossing.at, from, to), 1e-6) << "the crossing isn't on its strand";
        }
    }
}

// ---- the end of a level

TEST(YarnTangle, ALevelEndsWhenTheLastKnotIsReleased) {
    struct Case {
        const char* released_by;
        void (*release)(Level& level, Vec2 finger);
        int moves;  // number of moves after the release; only a drag that the player ends counts as a move
    };
    const Case cases[] = {
        {"the player", [](Level& level, Vec2 finger) { level.finger_up(finger); }, 1},
        {"a pause",
         [](Level& level, Vec2) {
             level.pause();
             EXPECT_TRUE(level.decided_ending()) << "a player who leaves during the pause has won";
             level.resume();
         },
         0},
        {"the system",
         [](Level& level, Vec2 finger) { level.touch(Run::TouchPhase::cancel, {.finger = 1, .at = finger}); }, 0},
    };
    for (const Case& c : cases) {
        Level level(PURL_ONE);
        const int last_knot = level.solve_except_one_knot();
        ASSERT_NE(last_knot, NO_KNOT);
        const Vec2 target = level.solved_position(last_knot);
        level.finger_down(level.knot_positions[size_t(last_knot)]);
        level.finger_moves(target);
        level.frames(10);
        EXPECT_EQ(level.tangles.total(), 0);
        EXPECT_FALSE(level.decided_ending()) << "the finger still holds the knot";

        c.release(level, target);
        level.frames(1);
        EXPECT_TRUE(level.won()) << c.released_by;
        EXPECT_EQ(level.moves, c.moves) << c.released_by;
    }
}

TEST(YarnTangle, AHintCanEndALevel) {
    Level level(PURL_ONE);
    ASSERT_NE(level.solve_except_one_knot(), NO_KNOT);
    level.tap(level.hint_button());
    EXPECT_TRUE(level.until([&] { return level.won(); }, 2));
    EXPECT_EQ(level.ending->stars, 2) << "a hint costs a star";
}

// ---- sounds

// Returns the notes that were played, as indexes into UNTANGLE_SOUNDS. The lowest note has the index 0.
std::vector<int> notes_heard(const Level& level) {
    std::vector<int> notes;
    for (int note = 0; note < int(std::size(UNTANGLE_SOUNDS)); note++)
        if (level.heard.contains(UNTANGLE_SOUNDS[note])) notes.push_back(note);
    return notes;
}

TEST(YarnTangle, UndoneTanglesPlayHigherAndHigherNotes) {
    Level level(COSY_CARDIGAN);
    level.frames(90);
    std::vector<int> all_notes;
    for (int knot = 0; knot < level.level.knots; knot++) {
        const int tangles_before = level.tangles.total();
        level.heard.clear();
        level.drag_knot(knot, level.solved_position(knot));
        const std::vector<int> notes = notes_heard(level);
        all_notes.insert(all_notes.end(), notes.begin(), notes.end());

        const bool has_undone_tangles = level.tangles.total() < tangles_before;
        EXPECT_EQ(!notes.empty(), has_undone_tangles) << "knot " << knot;
        const auto has_just_come_free = [](const StrandMotion& strand) { return strand.swing == 1; };
        const bool has_free_strand = std::ranges::any_of(level.strand_motions, has_just_come_free);
        EXPECT_TRUE(notes.empty() || has_free_strand) << "knot " << knot << ": a note needs a strand that comes free";
        level.frames(90);
    }
    EXPECT_TRUE(level.won());
    ASSERT_GE(all_notes.size(), 2u);
    EXPECT_GT(all_notes.back(), all_notes.front());
}

// ---- stars and biscuits

TEST(YarnTangle, StarsAreForTidinessAndForUsingNoHints) {
    struct Case {
        int level, moves;
        double seconds;
        int hints, stars, biscuits;
    };
    const Case cases[] = {
        {.level = LOOSE_ENDS, .moves = 6, .seconds = 90, .hints = 0, .stars = 3, .biscuits = 31},
        {.level = LOOSE_ENDS, .moves = 7, .seconds = 60, .hints = 0, .stars = 3, .biscuits = 31},
        {.level = LOOSE_ENDS, .moves = 7, .seconds = 61, .hints = 0, .stars = 2, .biscuits = 26},
        {.level = LOOSE_ENDS, .moves = 7, .seconds = 61, .hints = 1, .stars = 1, .biscuits = 21},
        {.level = LOOSE_ENDS, .moves = 7, .seconds = 59, .hints = 1, .stars = 2, .biscuits = 26},
        {.level = GRAND_TANGLE, .moves = 23, .seconds = 400, .hints = 0, .stars = 3, .biscuits = 45},
    };
    for (const Case& c : cases) {
        Level level(c.level);
        level.moves = c.moves;
        level.hints_used = c.hints;
        level.frames(int(c.seconds * 60));
        level.win_now();
        ASSERT_TRUE(level.won());
        EXPECT_EQ(level.ending->stars, c.stars)
            << c.moves << " moves, " << c.seconds << " seconds, " << c.hints << " hints";
        EXPECT_EQ(level.ending->biscuits, c.biscuits);
        EXPECT_TRUE(level.results.empty()) << "the closing scene comes before the result";
        ASSERT_TRUE(level.until([&] { return !level.results.empty(); }, 5));
        EXPECT_EQ(level.fip.state, Fip::hugs);
        EXPECT_EQ(level.results[0].biscuits, c.biscuits);
    }
}

TEST(YarnTangle, QuittingEarnsBiscuitsForUndoneTangles) {
    constexpr int START_CROSSINGS = 23, KNOTS = 12;  // numbers of crossings and knots in this level
    Level level(GRAND_TANGLE);
    EXPECT_EQ(level.quit_biscuits(), 0);

    // Move half of the knots to their places in the solution.
    int fewest_tangles = level.tangles.total();
    for (int knot = 0; knot < KNOTS / 2; knot++) {
        const int tangles = level.place_knot(knot, level.puzzle.solution[size_t(knot)]);
        fewest_tangles = std::min(fewest_tangles, tangles);
    }
    EXPECT_LT(fewest_tangles, START_CROSSINGS);

    // Quitting pays one biscuit for each knot if all tangles were undone, and less if some are left. Half biscuits are
    // rounded first, and then only whole ones are paid.
    const double undone_share = 1 - fewest_tangles / double(START_CROSSINGS);
    const int half_biscuits = int(std::floor(2 * KNOTS * undone_share + 0.5));
    const int biscuits = half_biscuits / 2;
    EXPECT_EQ(level.quit_biscuits(), biscuits);
    level.place_knot(0, level.puzzle.start[0]);
    EXPECT_EQ(level.quit_biscuits(), biscuits) << "a new tangle must not cost biscuits";
    level.quit();
    EXPECT_EQ(level.results.at(0).biscuits, biscuits);
    EXPECT_TRUE(level.results.at(0).quit);
}

TEST(YarnTangle, TheBuiltInPlayerWinsEveryLevel) {
    constexpr int CAREFUL_SEED = 11, PLAYFUL_SEED = 2026;  // a playful player asks for hints and makes mistakes
    for (const bool is_playful : {false, true}) {
        for (int i = 0; i < int(std::size(LEVELS)); i++) {
            Level level(i, /* demo */ true);
            level.bot_habits.seed = is_playful ? PLAYFUL_SEED : CAREFUL_SEED;
            ASSERT_TRUE(level.until([&] { return !level.results.empty(); }, 240)) << i;
            EXPECT_GE(level.results[0].stars, is_playful ? 1 : 3) << i;
            EXPECT_EQ(level.hints_used > 0, is_playful) << i;
        }
    }
}

}  // namespace
}  // namespace tuft::yarn_tangle
