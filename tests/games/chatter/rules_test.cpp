#include "games/chatter/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::chatter {
namespace {

// A level in play, with a finger that taps birds.
struct Level : Played<ChatterRun> {
    explicit Level(int level, bool demo = false, uint32_t seed = 7)
        : Played({.level_index = level, .demo = demo, .seed = seed}) {}

    void tap(Vec2 at) {
        touch(TouchPhase::down, {1, at});
        touch(TouchPhase::up, {1, at});
    }
    void tap_singer() { tap(singer()->middle()); }
    // Waits until a bird of this kind begins a talk. Returns false if none does.
    bool wait_for_talk(Visitor kind) {
        return until([&] { return talk && singer()->kind == kind; });
    }
    // Waits until a bird listens for the answer. Returns false if none does.
    bool wait_for_listener() {
        return until([&] { return talk && singer()->state == Bird::listens; });
    }
    // Waits until `seconds_before` seconds before the first beat of the answer.
    void wait_for_first_beat(double seconds_before) {
        until([&] { return play_t >= talk->beats[0].time - seconds_before; });
    }
};

TEST(Radodud, PerchesAndVisitorsMatchTheTables) {
    const auto near = [](Vec2 p, double x, double y) {
        EXPECT_NEAR(p.x, x, 5e-4);
        EXPECT_NEAR(p.y, y, 5e-4);
    };
    near(HOOK, 223.0036, 161.2328);
    near(PERCHES[7].at, 137.091, 179.176);
    near(PERCHES[8].at, 315.726, 152.822);
    EXPECT_DOUBLE_EQ(branch_top(380), 155);
    EXPECT_EQ(visitors(LEVELS[0]), (std::vector<Visitor>{robin, sparrow, bluetit}));
    EXPECT_EQ(visitors(LEVELS[5]), (std::vector<Visitor>{magpie, wren, goldfinch, longtail, blackbird, bluetit, pigeon,
                                                         robin, squirrel}));
}

TEST(Radodud, StarsNeedFriendsAndTheThirdAlsoAStreak) {
    struct Case {
        int friends, best, shooed, stars, biscuits;
    };
    for (const Case& c : {Case{0, 0, 0, 0, 4},
                          {3, 9, 0, 1, 15},
                          {4, 9, 0, 2, 22},
                          {5, 5, 0, 2, 24},
                          {5, 6, 0, 3, 29},
                          {0, 0, 2, 0, 6}}) {
        EXPECT_EQ(stars_for(LEVELS[0], c.friends, c.best), c.stars);
        EXPECT_EQ(biscuits_for(c.friends, c.shooed, c.stars), c.biscuits);
    }
}

TEST(Radodud, TheAnswerHasTheRhythmOfTheCall) {
    struct Case {
        int level;
        Visitor kind;
        std::vector<double> notes;
        double call_ends;
        std::vector<double> beats;
        double ends;
    };
    for (const Case& c :
         {Case{0, robin, {0.25, 0.825}, 1.025, {2.075, 2.65}, 3.03},
          {5, magpie, {0.25, 0.718, 1.186}, 1.386, {2.136, 2.604, 3.072, 3.54}, 3.86}}) {
        Level p(c.level);
        ASSERT_TRUE(p.wait_for_talk(c.kind));
        const double began = p.singer()->state_began;
        for (size_t i = 0; i < c.notes.size(); i++) EXPECT_NEAR(p.talk->note_times[i] - began, c.notes[i], 1e-9);
        ASSERT_EQ(p.talk->beats.size(), c.beats.size());
        for (size_t i = 0; i < c.beats.size(); i++) EXPECT_NEAR(p.talk->beats[i].time - began, c.beats[i], 1e-9);
        EXPECT_EQ(p.talk->beats.back().tease, c.kind == magpie);
        EXPECT_NEAR(p.talk->call_ends - began, c.call_ends, 1e-9);
        EXPECT_NEAR(p.talk->ends - began, c.ends, 1e-9);
    }
}

TEST(Radodud, ATapIsJudgedByItsTiming) {
    struct Case {
        double early;  // seconds before the first beat; in this level, up to 0.2 count as in time
        Talk::Beat::Answer answer;
        int eager;
    };
    for (const Case& c :
         {Case{0, Talk::Beat::hit, 0},
          {0.19, Talk::Beat::hit, 0},
          {-0.18, Talk::Beat::hit, 0},
          {0.525, Talk::Beat::missed, 0},
          {0.84, Talk::Beat::open, 1}}) {
        Level p(0);
        ASSERT_TRUE(p.wait_for_listener());
        p.wait_for_first_beat(c.early);
        p.tap_singer();
        EXPECT_EQ(p.talk->beats[0].answer, c.answer) << c.early;
        EXPECT_EQ(p.eagerness, c.eager) << c.early;
        EXPECT_EQ(p.heard["chatter"], c.eager ? 0 : 1) << "the Fip answers at once";
    }
}

TEST(Radodud, ThreeMistimedTapsScareAllBirdsAndTheFourthThumpCostsTheSingerPatience) {
    Level p(0);
    for (int thump = 1; thump <= 4; thump++) {
        ASSERT_TRUE(p.until([&] { return p.talk && p.talk->notes_sung == 0; }));
        const int talker = p.singer()->id, patience = p.singer()->patience;
        for (int i = 0; i < 3; i++) {
            EXPECT_EQ(p.thumps, thump - 1);
            p.tap_singer();
            p.frames(12);
        }
        EXPECT_EQ(p.thumps, thump);
        EXPECT_FALSE(p.talk);
        ASSERT_TRUE(p.until([&] { return p.find_bird(talker)->state == Bird::away; }, 3));
        EXPECT_FALSE(std::any_of(p.birds.begin(), p.birds.end(), [](const Bird& bird) { return bird.can_be_tapped(); }));
        ASSERT_TRUE(p.until([&] { return p.find_bird(talker)->state == Bird::waits; }, 8)) << "the bird comes back";
        EXPECT_EQ(p.find_bird(talker)->patience, patience - (thump == 4));
    }

    Level slow(0);
    ASSERT_TRUE(slow.until([&] { return !slow.birds.empty() && slow.birds[0].can_be_tapped(); }));
    for (int i = 0; i < 6; i++) {
        if (slow.birds[0].state != Bird::listens) slow.tap(slow.birds[0].middle());
        slow.frames(200);
    }
    EXPECT_EQ(slow.thumps, 0) << "mistimed taps that are far apart don't add up";
}

TEST(Radodud, RandomTapsEndTheLevelWithinTwoMinutes) {
    for (uint32_t seed = 1; seed <= 12; seed++) {
        Level p(0, false, seed);
        Mulberry32 chance(seed);
        const auto tap_at_random = [&] {
            std::vector<Vec2> places = {{400 * chance(), 120 + 380 * chance()}};
            for (const Bird& bird : p.birds) places.push_back(bird.middle());
            p.tap(places[size_t(chance() * double(places.size()))]);
            p.frames(8 + int(40 * chance()));
        };
        while (p.phase == Run::Phase::play && p.play_t < 121) tap_at_random();
        EXPECT_LT(p.play_t, 120) << seed;
    }
}

TEST(Radodud, AnsweringATeaseSpoilsTheTalk) {
    for (const bool fooled : {false, true}) {
        Level p(5);
        ASSERT_TRUE(p.wait_for_talk(magpie));
        const int id = p.singer()->id;
        for (size_t i = 0; i < (fooled ? 4 : 3); i++) {
            p.until([&] { return p.play_t >= p.talk->beats[i].time; });
            p.tap_singer();
        }
        ASSERT_TRUE(p.until([&] { return !p.talk; }, 2));
        EXPECT_EQ(p.find_bird(id)->good_talks, fooled ? 0 : 1);
        EXPECT_EQ(p.find_bird(id)->patience, fooled ? 1 : 2);
    }
}

TEST(Radodud, ASquirrelOccupiesTheFeederUntilThreeTapsShooIt) {
    for (const int taps : {2, 3}) {
        Level p(1);
        ASSERT_TRUE(p.until([&] { return p.squirrel && p.squirrel->state == Squirrel::eats; }, 60));
        for (int i = 0; i < taps; i++) p.tap(p.squirrel->middle());
        EXPECT_EQ(p.shooed, taps == 3);
        for (const Bird& bird : p.birds) EXPECT_TRUE(!bird.perch || bird.perch->ground != feeder);
        ASSERT_TRUE(p.until([&] { return !p.squirrel; }, taps == 3 ? 4 : 16));
        p.frames(60);
        EXPECT_EQ(p.stickers.places.back().count, taps == 3);
    }
}

TEST(Radodud, TheBuiltInPlayerWinsEveryLevelWithThreeStars) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        for (const uint32_t seed : {1u, 7u, 2026u}) {
            Level p(level, true, seed);
            ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 400)) << "level " << level;
            EXPECT_EQ(p.results[0].stars, 3) << "level " << level << ", seed " << seed;
            EXPECT_EQ(p.misses + p.thumps, 0) << "level " << level << ", seed " << seed;
        }
    }
}

TEST(Radodud, WithoutAnswersTheLevelEndsWithoutStars) {
    Level p(3);
    ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 400));
    EXPECT_EQ(p.results[0].stars, 0);
    EXPECT_EQ(p.results[0].biscuits, 4);
    EXPECT_EQ(p.left_as_friend.size(), p.level.visits.size());
}

}  // namespace
}  // namespace tuft::chatter
