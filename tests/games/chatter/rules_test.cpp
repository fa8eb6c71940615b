// Tests of the bird game's rules. A bird sings a call, and the player answers by tapping the bird in the same rhythm.
// Together, this is called a talk.
#include "games/chatter/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::chatter {
namespace {

// Indices of the levels that the tests use.
constexpr int FIRST_LEVEL = 0, SQUIRREL_LEVEL = 1, MAGPIE_LEVEL = 5;

// A level that is being played, by taps on birds.
struct Level : Played<ChatterRun> {
    explicit Level(GameOptions options) : Played(std::move(options)) {}
    explicit Level(int level_index) : Played({.level_index = level_index}) {}

    void tap(Vec2 at) {
        touch(TouchPhase::down, {1, at});
        touch(TouchPhase::up, {1, at});
    }
    void tap_singer() { tap(singer()->middle()); }
    // Plays until a bird of this kind begins a talk. Returns false if that doesn't happen within a minute.
    bool wait_for_talk_with(Visitor kind) {
        return until([&] { return talk && singer()->kind == kind; });
    }
    // Plays until a bird has sung its call and waits for the answer. Returns false if that doesn't happen within a
    // minute.
    bool wait_for_listener() {
        return until([&] { return talk && singer()->state == Bird::listens; });
    }
    // Plays until shortly before a beat, which is a moment at which the player should tap. If `seconds_before` is
    // negative, plays until after the beat.
    void wait_for_beat(size_t index, double seconds_before = 0) {
        until([&] { return play_t >= talk->beats[index].time - seconds_before; });
    }
    bool play_until_result() {
        return until([&] { return !results.empty(); }, 400);
    }
};

TEST(Chatter, TheFeederAndThePerchesAreOnTheBranch) {
    const auto expect_near = [](Vec2 point, Vec2 expected) {
        EXPECT_NEAR(point.x, expected.x, 5e-4);
        EXPECT_NEAR(point.y, expected.y, 5e-4);
    };
    const Vec2 feeder_hook = HOOK, inner_perch = PERCHES[7].at, outer_perch = PERCHES[8].at;
    const Vec2 near_end_of_branch = {380, 155};
    expect_near(feeder_hook, {223.0036, 161.2328});
    expect_near(inner_perch, {137.091, 179.176});
    expect_near(outer_perch, {315.726, 152.822});
    EXPECT_DOUBLE_EQ(branch_top(near_end_of_branch.x), near_end_of_branch.y);
}

TEST(Chatter, TheStickerBookListsEachVisitorOnceAndTheSquirrelLast) {
    EXPECT_EQ(visitors(LEVELS[FIRST_LEVEL]), (std::vector<Visitor>{robin, sparrow, bluetit}));
    EXPECT_EQ(visitors(LEVELS[MAGPIE_LEVEL]), (std::vector<Visitor>{magpie, wren, goldfinch, longtail, blackbird,
                                                                    bluetit, pigeon, robin, squirrel}));
}

TEST(Chatter, StarsNeedFriendsAndTheThirdAlsoNeedsAStreak) {
    struct Case {
        int friends;      // number of birds that have become friends
        int best_streak;  // highest number of correct answers in a row
        int shooed;       // number of squirrels that the player has driven away
        int stars, biscuits;
    };
    for (const Case& c : {
             Case{.friends = 0, .best_streak = 0, .shooed = 0, .stars = 0, .biscuits = 4},
             Case{.friends = 3, .best_streak = 9, .shooed = 0, .stars = 1, .biscuits = 15},
             Case{.friends = 4, .best_streak = 9, .shooed = 0, .stars = 2, .biscuits = 22},
             Case{.friends = 5, .best_streak = 5, .shooed = 0, .stars = 2, .biscuits = 24},
             Case{.friends = 5, .best_streak = 6, .shooed = 0, .stars = 3, .biscuits = 29},
             Case{.friends = 0, .best_streak = 0, .shooed = 2, .stars = 0, .biscuits = 6},
         }) {
        EXPECT_EQ(stars_for(LEVELS[FIRST_LEVEL], c.friends, c.best_streak), c.stars);
        EXPECT_EQ(biscuits_for(c.friends, c.shooed, c.stars), c.biscuits);
    }
}

TEST(Chatter, TheAnswerHasTheRhythmOfTheCall) {
    struct Case {
        int level;
        Visitor kind;
        // These times are in seconds after the talk began.
        std::vector<double> notes;  // when the bird sings
        double call_ends;
        std::vector<double> beats;  // when the player should tap
        double ends;
    };
    const Case robin_talk = {
        .level = FIRST_LEVEL, .kind = robin,
        .notes = {0.25, 0.825}, .call_ends = 1.025, .beats = {2.075, 2.65}, .ends = 3.03,
    };
    // A magpie teases the player with a false beat at the end, at which the player must not tap.
    const Case magpie_talk = {
        .level = MAGPIE_LEVEL, .kind = magpie,
        .notes = {0.25, 0.718, 1.186}, .call_ends = 1.386, .beats = {2.136, 2.604, 3.072, 3.54}, .ends = 3.86,
    };
    for (const Case& c : {robin_talk, magpie_talk}) {
        Level run(c.level);
        ASSERT_TRUE(run.wait_for_talk_with(c.kind));
        const double began = run.singer()->state_began;
        for (size_t i = 0; i < c.notes.size(); i++) EXPECT_NEAR(run.talk->note_times[i] - began, c.notes[i], 1e-9);
        ASSERT_EQ(run.talk->beats.size(), c.beats.size());
        for (size_t i = 0; i < c.beats.size(); i++) EXPECT_NEAR(run.talk->beats[i].time - began, c.beats[i], 1e-9);
        EXPECT_EQ(run.talk->beats.back().is_tease, c.kind == magpie);
        EXPECT_NEAR(run.talk->call_ends - began, c.call_ends, 1e-9);
        EXPECT_NEAR(run.talk->ends - began, c.ends, 1e-9);
    }
}

TEST(Chatter, AnAnswerIsJudgedByItsTiming) {
    struct Case {
        const char* name;
        double seconds_early;  // seconds from the tap to the first beat; below 0 if the tap is late
        Talk::Beat::Answer answer;
        bool is_mistimed;      // whether the tap is so early that it only makes the Fip eager
    };
    for (const Case& c : {
             Case{"on the beat",        0,     Talk::Beat::hit,    false},
             Case{"just early",         0.19,  Talk::Beat::hit,    false},
             Case{"just late",          -0.18, Talk::Beat::hit,    false},
             Case{"a little too early", 0.525, Talk::Beat::missed, false},
             Case{"far too early",      0.84,  Talk::Beat::open,   true},
         }) {
        Level run(FIRST_LEVEL);
        ASSERT_TRUE(run.wait_for_listener());
        run.wait_for_beat(0, c.seconds_early);
        run.tap_singer();
        EXPECT_EQ(run.talk->beats[0].answer, c.answer) << c.name;
        EXPECT_EQ(run.eagerness, c.is_mistimed ? 1 : 0) << c.name;
        EXPECT_EQ(run.heard["chatter"], c.is_mistimed ? 0 : 1) << c.name;
    }
}

// Mistimed taps make the Fip so eager that it thumps on the glass, which frightens the birds.
TEST(Chatter, ThreeMistimedTapsScareAllBirdsAway) {
    constexpr int FORGIVEN_THUMPS = 3;  // later thumps cost the singing bird some of its patience
    Level run(FIRST_LEVEL);
    for (int thump = 1; thump <= FORGIVEN_THUMPS + 1; thump++) {
        const auto call_begins = [&] { return run.talk && run.talk->notes_sung == 0; };
        ASSERT_TRUE(run.until(call_begins));
        const int singer = run.singer()->id;
        const int patience = run.singer()->patience;
        for (int i = 0; i < 3; i++) {
            EXPECT_EQ(run.thumps, thump - 1);
            run.tap_singer();  // mistimed, because the bird is still singing
            run.frames(12);
        }
        EXPECT_EQ(run.thumps, thump) << "the Fip must thump on the glass";
        EXPECT_FALSE(run.talk);

        ASSERT_TRUE(run.until([&] { return run.find_bird(singer)->state == Bird::away; }, 3));
        const auto can_be_tapped = [](const Bird& bird) { return bird.can_be_tapped(); };
        EXPECT_FALSE(std::any_of(run.birds.begin(), run.birds.end(), can_be_tapped));
        const auto has_come_back = [&] { return run.find_bird(singer)->state == Bird::waits; };
        ASSERT_TRUE(run.until(has_come_back, 8));
        const int patience_lost = thump > FORGIVEN_THUMPS ? 1 : 0;
        EXPECT_EQ(run.find_bird(singer)->patience, patience - patience_lost);
    }
}

TEST(Chatter, MistimedTapsThatAreFarApartDontAddUp) {
    Level run(FIRST_LEVEL);
    ASSERT_TRUE(run.until([&] { return !run.birds.empty() && run.birds[0].can_be_tapped(); }));
    constexpr int FRAMES_BETWEEN_TAPS = 200;
    for (int i = 0; i < 6; i++) {
        const bool would_be_mistimed = run.birds[0].state != Bird::listens;
        if (would_be_mistimed) run.tap(run.birds[0].middle());
        run.frames(FRAMES_BETWEEN_TAPS);
    }
    EXPECT_EQ(run.thumps, 0);
}

TEST(Chatter, ALevelWithRandomTapsEndsWithinTwoMinutes) {
    for (uint32_t seed = 1; seed <= 12; seed++) {
        Level run({.level_index = FIRST_LEVEL, .seed = seed});
        Mulberry32 chance(seed);
        const auto tap_a_bird_or_anywhere = [&] {
            const Vec2 anywhere = {400 * chance(), 120 + 380 * chance()};
            std::vector<Vec2> places = {anywhere};
            for (const Bird& bird : run.birds) places.push_back(bird.middle());
            run.tap(places[size_t(chance() * double(places.size()))]);
            const int pause = 8 + int(40 * chance());
            run.frames(pause);
        };
        constexpr double TWO_MINUTES = 120;
        while (run.phase == Run::Phase::play && run.play_t <= TWO_MINUTES) tap_a_bird_or_anywhere();
        EXPECT_LT(run.play_t, TWO_MINUTES) << "seed " << seed;
    }
}

// After the beats that the player should answer, a magpie adds a tease: a false beat, which the player should ignore.
TEST(Chatter, AnsweringATeaseSpoilsTheTalk) {
    constexpr size_t REAL_BEATS = 3, TEASE = 3;  // the tease's index follows those of the real beats
    for (const bool answers_tease : {false, true}) {
        Level run(MAGPIE_LEVEL);
        ASSERT_TRUE(run.wait_for_talk_with(magpie));
        const int magpie_id = run.singer()->id;
        for (size_t beat = 0; beat < REAL_BEATS; beat++) {
            run.wait_for_beat(beat);
            run.tap_singer();
        }
        if (answers_tease) {
            run.wait_for_beat(TEASE);
            run.tap_singer();
        }
        ASSERT_TRUE(run.until([&] { return !run.talk; }, 2));
        EXPECT_EQ(run.find_bird(magpie_id)->good_talks, answers_tease ? 0 : 1);
        EXPECT_EQ(run.find_bird(magpie_id)->patience, answers_tease ? 1 : 2);
    }
}

TEST(Chatter, ThreeTapsDriveASquirrelFromTheFeeder) {
    for (const int taps : {2, 3}) {
        const bool is_driven_away = taps == 3;
        Level run(SQUIRREL_LEVEL);
        ASSERT_TRUE(run.until([&] { return run.squirrel && run.squirrel->state == Squirrel::eats; }, 60));
        for (int i = 0; i < taps; i++) run.tap(run.squirrel->middle());
        EXPECT_EQ(run.squirrels_shooed, is_driven_away ? 1 : 0);
        for (const Bird& bird : run.birds)
            EXPECT_TRUE(!bird.perch || bird.perch->kind != feeder) << "no bird may be on the feeder with a squirrel";

        const double max_seconds = is_driven_away ? 4 : 16;  // a squirrel that isn't driven away finishes its meal
        ASSERT_TRUE(run.until([&] { return !run.squirrel; }, max_seconds));
        run.frames(60);  // gives the squirrel's sticker time to reach the sticker book
        const int squirrel_stickers = run.stickers.places.back().count;
        EXPECT_EQ(squirrel_stickers, is_driven_away ? 1 : 0);
    }
}

TEST(Chatter, TheBuiltInPlayerWinsEveryLevelWithThreeStars) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        for (const uint32_t seed : {1u, 7u, 2026u}) {
            Level run({.level_index = level, .demo = true, .seed = seed});
            ASSERT_TRUE(run.play_until_result()) << "level " << level;
            EXPECT_EQ(run.results[0].stars, 3) << "level " << level << ", seed " << seed;
            EXPECT_EQ(run.misses + run.thumps, 0) << "level " << level << ", seed " << seed;
        }
    }
}

TEST(Chatter, ALevelWithoutAnswersEndsWithoutStars) {
    constexpr int ANY_LEVEL = 3;
    Level run(ANY_LEVEL);
    ASSERT_TRUE(run.play_until_result());
    EXPECT_EQ(run.results[0].stars, 0);
    EXPECT_EQ(run.results[0].biscuits, 4);
    EXPECT_EQ(run.became_friend.size(), run.level.visits.size()) << "every bird must have left";
}

}  // namespace
}  // namespace tuft::chatter
