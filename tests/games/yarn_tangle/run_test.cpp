// A level as it is played: knots in the player's hand, what is heard, hints, the end and what it pays.
#include <gtest/gtest.h>

#include "games/yarn_tangle/rules.h"
#include "support/played.h"

namespace tuft::yarn_tangle {
namespace {

using enum Run::TouchPhase;

struct Level : Played<YarnRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo}) {}

    Vec2 home(int knot) const { return share_to_stage(knot_area(), puzzle.solution[size_t(knot)]); }
    void carry(int knot, Vec2 to) {
        touch(down, {1, knot_positions[size_t(knot)]});
        touch(move, {1, to});
        touch(up, {1, to});
    }
    void tap(Vec2 at) {
        touch(down, {1, at});
        touch(up, {1, at});
    }
    // Puts all knots but one to where they lie when all is free, and answers which one holds the yarn tangled.
    int nearly_done() {
        for (int i = 0; i < int(knots.size()); i++) place_knot(i, puzzle.solution[size_t(i)]);
        for (int last = 0; last < int(knots.size()); last++) {
            if (place_knot(last, puzzle.start[size_t(last)]) > 0) return last;
            place_knot(last, puzzle.solution[size_t(last)]);
        }
        return -1;
    }
};

TEST(DaruZadede, AKnotPutDownOnAnotherSlipsOff) {
    struct Case {
        Vec2 off, rests;
    };
    for (const Case& c : {Case{{20, 0}, {35, 0}}, {{0, -10}, {0, -35}}, {{34.1, 0}, {34.1, 0}}, {{0, 0}, {std::cos(2.4) * 35, std::sin(2.4) * 35}}}) {
        Level p(0);
        for (int i = 0; i < 5; i++) p.place_knot(i, {0.1 + 0.2 * i, 1});
        p.place_knot(0, {0.5, 0.4});
        p.carry(1, p.knot_positions[0] + c.off);
        EXPECT_LT(distance(p.knot_positions[1] - p.knot_positions[0], c.rests), 1e-6) << c.off.x << ", " << c.off.y;
        EXPECT_EQ(p.moves, 1);
    }
}

TEST(DaruZadede, AKnotStaysWithItsFingerAndAThumbThatRestsHoldsNone) {
    Level p(1);
    p.touch(down, {7, {5, 400}});
    p.carry(0, {200, 300});
    EXPECT_EQ(p.moves, 1);
    p.touch(down, {1, p.knot_positions[0]});
    p.touch(down, {2, p.knot_positions[1]});
    const Vec2 other = p.knot_positions[1];
    p.touch(move, {2, {250, 350}});
    p.touch(move, {1, {150, 300}});
    EXPECT_EQ(p.knot_positions[0], (Vec2{150, 300}));
    EXPECT_EQ(p.knot_positions[1], other);
    p.touch(up, {1, {150, 300}});

    p.touch(down, {1, p.knot_positions[0]});
    p.frames(120);  // it thinks
    p.touch(down, {7, {5, 400}});
    p.touch(up, {7, {5, 400}});
    p.touch(move, {1, {200, 350}});
    EXPECT_EQ(p.knot_positions[0], (Vec2{200, 350})) << "a brush of the thumb takes no knot away";
}

TEST(DaruZadede, TanglesLieOnTheirStrandsAtOnceOnAnyScreen) {
    Level p(2);
    p.resize(400, 840);
    ASSERT_FALSE(p.tangles.crossings.empty());
    for (const Tangles::Crossing& one : p.tangles.crossings)
        for (const int i : one.strands) {
            const Strand& strand = p.puzzle.strands[size_t(i)];
            EXPECT_LT(distance_to_segment(one.at, p.knot_positions[size_t(strand.a)], p.knot_positions[size_t(strand.b)]), 1e-6);
        }
}

TEST(DaruZadede, ALevelEndsWhenNothingIsHeldAndNothingIsTangled) {
    for (const char* by : {"letting go", "a pause", "the system", "a hint"}) {
        Level p(1);
        const int last = p.nearly_done();
        ASSERT_GE(last, 0);
        if (by == std::string_view("a hint")) {
            p.tap(p.hint_button());
            EXPECT_TRUE(p.until([&] { return p.won(); }, 2)) << by;
            EXPECT_EQ(p.ending->stars, 2) << "it has a price";
            continue;
        }
        p.touch(down, {1, p.knot_positions[size_t(last)]});
        p.touch(move, {1, p.home(last)});
        p.frames(10);
        EXPECT_EQ(p.tangles.total(), 0);
        EXPECT_FALSE(p.decided_ending()) << "it is still held";
        if (by == std::string_view("letting go")) {
            p.touch(up, {1, p.home(last)});
        } else if (by == std::string_view("a pause")) {
            p.pause();
            EXPECT_TRUE(p.decided_ending()) << "whoever leaves now is paid";
            p.resume();
        } else {
            p.touch(cancel, {1, p.home(last)});
        }
        p.frames(1);
        EXPECT_TRUE(p.won()) << by;
        EXPECT_EQ(p.moves, by[0] == 'l' ? 1 : 0) << by;
    }
}

TEST(DaruZadede, WhatComesFreeIsHeardAndSwings) {
    Level p(2);
    p.frames(90);
    std::vector<int> notes;
    for (int knot = 0; knot < 7; knot++) {
        const int before = p.tangles.total();
        p.heard.clear();
        p.carry(knot, p.home(knot));  // within one frame
        const bool swings = std::any_of(p.strand_motions.begin(), p.strand_motions.end(), [&](const StrandMotion& hang) { return hang.swing == 1; });
        int heard = 0;
        for (int note = 0; note < 8; note++)
            if (p.heard.contains(UNTANGLE_SOUNDS[note])) {
                heard++;
                notes.push_back(note);
            }
        EXPECT_EQ(heard > 0, p.tangles.total() < before) << knot;
        EXPECT_TRUE(swings || !heard) << knot;
        p.frames(90);
    }
    EXPECT_TRUE(p.won());
    ASSERT_GE(notes.size(), 2u);
    EXPECT_GT(notes.back(), notes.front());
}

TEST(DaruZadede, StarsAreForTidinessAndForDoingItAlone) {
    struct Case {
        int level, moves;
        double seconds;
        int hints, stars, biscuits;
    };
    for (const Case& c : {Case{0, 6, 90, 0, 3, 31}, {0, 7, 60, 0, 3, 31}, {0, 7, 61, 0, 2, 26}, {0, 7, 61, 1, 1, 21}, {0, 7, 59, 1, 2, 26},
                          {5, 23, 400, 0, 3, 45}}) {
        Level p(c.level);
        p.moves = c.moves;
        p.hints_used = c.hints;
        p.frames(int(c.seconds * 60));
        p.win_now();
        ASSERT_TRUE(p.won());
        EXPECT_EQ(p.ending->stars, c.stars) << c.moves << " moves, " << c.seconds << " s, " << c.hints << " hints";
        EXPECT_EQ(p.ending->biscuits, c.biscuits);
        EXPECT_TRUE(p.results.empty());
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 5));
        EXPECT_EQ(p.fip.state, Fip::hugs);
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
    }
}

TEST(DaruZadede, LeavingPaysHalfOfWhatHasComeFree) {
    Level p(5);
    EXPECT_EQ(p.quit_biscuits(), 0);
    int fewest = p.tangles.total();
    for (int i = 0; i < 6; i++) fewest = std::min(fewest, p.place_knot(i, p.puzzle.solution[size_t(i)]));
    EXPECT_LT(fewest, 23);
    const int half = int(std::floor(24 * (1 - fewest / 23.0) + 0.5)) / 2;
    EXPECT_EQ(p.quit_biscuits(), half);
    p.place_knot(0, p.puzzle.start[0]);
    EXPECT_EQ(p.quit_biscuits(), half) << "the best counts";
    p.quit();
    EXPECT_EQ(p.results.at(0).biscuits, half);
    EXPECT_TRUE(p.results.at(0).quit);
}

TEST(DaruZadede, TheBuiltInPlayerUntanglesEveryLevel) {
    for (const bool playful : {false, true})
        for (int level = 0; level < int(std::size(LEVELS)); level++) {
            Level p(level, true);
            p.bot_habits.seed = playful ? 2026 : 11;
            ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 240)) << level;
            EXPECT_GE(p.results[0].stars, playful ? 1 : 3) << level;
            EXPECT_EQ(p.hints_used > 0, playful);
        }
}

}  // namespace
}  // namespace tuft::yarn_tangle
