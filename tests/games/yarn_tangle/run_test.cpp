// Tests the rules of Daru Zadede: dragging knots, sounds, hints, the end of a level, and what it earns.
#include <gtest/gtest.h>

#include "games/yarn_tangle/rules.h"
#include "support/played.h"

namespace tuft::yarn_tangle {
namespace {

using enum Run::TouchPhase;

// A level of the game, with a finger that plays it.
struct Level : Played<YarnRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo}) {}

    // Returns the place of a knot in the solution, in stage units.
    Vec2 solved_position(int knot) const { return share_to_stage(knot_area(), puzzle.solution[size_t(knot)]); }
    // Drags a knot to a point of the stage, within a single frame.
    void drag_knot(int knot, Vec2 to) {
        touch(down, {1, knot_positions[size_t(knot)]});
        touch(move, {1, to});
        touch(up, {1, to});
    }
    void tap(Vec2 at) {
        touch(down, {1, at});
        touch(up, {1, at});
    }
    // Solves the puzzle except for one knot, and returns this knot. Without it, nothing would be tangled. Returns
    // NO_KNOT if there is no such knot.
    int solve_except_one_knot() {
        for (int knot = 0; knot < int(knots.size()); knot++) place_knot(knot, puzzle.solution[size_t(knot)]);
        for (int knot = 0; knot < int(knots.size()); knot++) {
            if (place_knot(knot, puzzle.start[size_t(knot)]) > 0) return knot;
            place_knot(knot, puzzle.solution[size_t(knot)]);
        }
        return NO_KNOT;
    }
};

TEST(DaruZadede, AKnotThatIsPutDownOnAnotherSlipsOff) {
    struct Case {
        Vec2 put_down_at, slips_to;  // relative to the other knot
    };
    const Case cases[] = {{{20, 0}, {35, 0}},
                          {{0, -10}, {0, -35}},
                          {{34.1, 0}, {34.1, 0}},
                          {{0, 0}, {std::cos(2.4) * 35, std::sin(2.4) * 35}}};
    for (const Case& c : cases) {
        Level level(0);
        // Move all knots out of the way, and then knot 0 to a free place.
        for (int i = 0; i < 5; i++) level.place_knot(i, {0.1 + 0.2 * i, 1});
        level.place_knot(0, {0.5, 0.4});
        level.drag_knot(1, level.knot_positions[0] + c.put_down_at);
        const Vec2 offset = level.knot_positions[1] - level.knot_positions[0];
        EXPECT_LT(distance(offset, c.slips_to), 1e-6) << c.put_down_at.x << ", " << c.put_down_at.y;
        EXPECT_EQ(level.moves, 1);
    }
}

TEST(DaruZadede, OtherFingersDontTakeAKnotAway) {
    constexpr int THUMB = 7;
    constexpr Vec2 EDGE = {5, 400};
    Level level(1);
    level.touch(down, {THUMB, EDGE});
    level.drag_knot(0, {200, 300});
    EXPECT_EQ(level.moves, 1) << "a thumb that holds the phone doesn't prevent a drag";

    level.touch(down, {1, level.knot_positions[0]});
    level.touch(down, {2, level.knot_positions[1]});
    const Vec2 other_knot = level.knot_positions[1];
    level.touch(move, {2, {250, 350}});
    level.touch(move, {1, {150, 300}});
    EXPECT_EQ(level.knot_positions[0], (Vec2{150, 300}));
    EXPECT_EQ(level.knot_positions[1], other_knot);
    level.touch(up, {1, {150, 300}});

    level.touch(down, {1, level.knot_positions[0]});
    level.frames(120);  // the finger rests on the knot for a while
    level.touch(down, {THUMB, EDGE});
    level.touch(up, {THUMB, EDGE});
    level.touch(move, {1, {200, 350}});
    EXPECT_EQ(level.knot_positions[0], (Vec2{200, 350})) << "a thumb that brushes the screen takes no knot away";
}

TEST(DaruZadede, CrossingsAreUpToDateAfterAResize) {
    Level level(2);
    level.resize(400, 840);
    ASSERT_FALSE(level.tangles.crossings.empty());
    for (const Tangles::Crossing& crossing : level.tangles.crossings) {
        for (const int i : crossing.strands) {
            const auto [a, b] = level.puzzle.strands[size_t(i)];
            const Vec2 from = level.knot_positions[size_t(a)], to = level.knot_positions[size_t(b)];
            EXPECT_LT(distance_to_segment(crossing.at, from, to), 1e-6);
        }
    }
}

// ---- the end of a level

TEST(DaruZadede, ALevelEndsWhenTheLastKnotIsReleased) {
    enum ReleasedBy { player, pause, system };
    for (const ReleasedBy released_by : {player, pause, system}) {
        Level level(1);
        const int last_knot = level.solve_except_one_knot();
        ASSERT_GE(last_knot, 0);
        const Vec2 target = level.solved_position(last_knot);
        level.touch(down, {1, level.knot_positions[size_t(last_knot)]});
        level.touch(move, {1, target});
        level.frames(10);
        EXPECT_EQ(level.tangles.total(), 0);
        EXPECT_FALSE(level.decided_ending()) << "the knot is still held";

        switch (released_by) {
            case player: level.touch(up, {1, target}); break;
            case pause:
                level.pause();
                EXPECT_TRUE(level.decided_ending()) << "a player who leaves during the pause has won";
                level.resume();
                break;
            case system: level.touch(cancel, {1, target}); break;
        }
        level.frames(1);
        EXPECT_TRUE(level.won()) << released_by;
        EXPECT_EQ(level.moves, released_by == player ? 1 : 0) << released_by;
    }
}

TEST(DaruZadede, AHintCanEndALevel) {
    Level level(1);
    ASSERT_GE(level.solve_except_one_knot(), 0);
    level.tap(level.hint_button());
    EXPECT_TRUE(level.until([&] { return level.won(); }, 2));
    EXPECT_EQ(level.ending->stars, 2) << "a hint costs a star";
}

TEST(DaruZadede, UndoneTanglesPlayHigherAndHigherNotes) {
    Level level(2);
    level.frames(90);
    std::vector<int> notes;
    for (int knot = 0; knot < 7; knot++) {
        const int tangles_before = level.tangles.total();
        level.heard.clear();
        level.drag_knot(knot, level.solved_position(knot));

        const auto has_just_come_free = [](const StrandMotion& strand) { return strand.swing == 1; };
        const bool has_free_strand =
            std::any_of(level.strand_motions.begin(), level.strand_motions.end(), has_just_come_free);
        bool has_played_note = false;
        for (int note = 0; note < 8; note++) {
            if (!level.heard.contains(UNTANGLE_SOUNDS[note])) continue;
            has_played_note = true;
            notes.push_back(note);
        }
        EXPECT_EQ(has_played_note, level.tangles.total() < tangles_before) << knot;
        EXPECT_TRUE(has_free_strand || !has_played_note) << knot;
        level.frames(90);
    }
    EXPECT_TRUE(level.won());
    ASSERT_GE(notes.size(), 2u);
    EXPECT_GT(notes.back(), notes.front());
}

// ---- stars and biscuits

TEST(DaruZadede, StarsAreForTidinessAndForUsingNoHints) {
    struct Case {
        int level, moves;
        double seconds;
        int hints, stars, biscuits;
    };
    const Case cases[] = {
        // level moves seconds hints  stars biscuits
        {0,      6,    90,     0,     3,    31},
        {0,      7,    60,     0,     3,    31},
        {0,      7,    61,     0,     2,    26},
        {0,      7,    61,     1,     1,    21},
        {0,      7,    59,     1,     2,    26},
        {5,      23,   400,    0,     3,    45},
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
        EXPECT_TRUE(level.results.empty()) << "the closing scene comes first";
        ASSERT_TRUE(level.until([&] { return !level.results.empty(); }, 5));
        EXPECT_EQ(level.fip.state, Fip::hugs);
        EXPECT_EQ(level.results[0].biscuits, c.biscuits);
    }
}

TEST(DaruZadede, QuittingEarnsBiscuitsForUndoneTangles) {
    constexpr int START_CROSSINGS = 23, KNOTS = 12;
    Level level(5);
    EXPECT_EQ(level.quit_biscuits(), 0);
    int fewest_tangles = level.tangles.total();
    for (int knot = 0; knot < 6; knot++) {
        const int tangles = level.place_knot(knot, level.puzzle.solution[size_t(knot)]);
        fewest_tangles = std::min(fewest_tangles, tangles);
    }
    EXPECT_LT(fewest_tangles, START_CROSSINGS);

    const double undone_share = 1 - fewest_tangles / double(START_CROSSINGS);
    const int biscuits = int(std::floor(2 * KNOTS * undone_share + 0.5)) / 2;
    EXPECT_EQ(level.quit_biscuits(), biscuits);
    level.place_knot(0, level.puzzle.start[0]);
    EXPECT_EQ(level.quit_biscuits(), biscuits) << "the smallest number of tangles so far counts";
    level.quit();
    EXPECT_EQ(level.results.at(0).biscuits, biscuits);
    EXPECT_TRUE(level.results.at(0).quit);
}

TEST(DaruZadede, TheBuiltInPlayerWinsEveryLevel) {
    for (const bool is_playful : {false, true}) {
        for (int i = 0; i < int(std::size(LEVELS)); i++) {
            Level level(i, true);
            level.bot_habits.seed = is_playful ? 2026 : 11;
            ASSERT_TRUE(level.until([&] { return !level.results.empty(); }, 240)) << i;
            EXPECT_GE(level.results[0].stars, is_playful ? 1 : 3) << i;
            EXPECT_EQ(level.hints_used > 0, is_playful);
        }
    }
}

}  // namespace
}  // namespace tuft::yarn_tangle
