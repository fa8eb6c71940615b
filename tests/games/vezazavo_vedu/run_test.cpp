// Tests for RaindropRun: what touches do, and how a level ends.
#include <gtest/gtest.h>

#include "games/vezazavo_vedu/rules.h"
#include "support/played.h"

namespace tuft::vezazavo_vedu {
namespace {

// A level that the test plays, with shortcuts for touches.
struct Level : Played<RaindropRun> {
    using Played::Played;

    void touch(TouchPhase what, Vec2 at, int finger = 1) { RaindropRun::touch(what, {.finger = finger, .at = at}); }
    void tap(Vec2 at) {
        touch(TouchPhase::down, at);
        touch(TouchPhase::up, at);
    }
    // Picks the first racer and waits until the race starts.
    void start() {
        tap(race.drops[0].at);
        ASSERT_TRUE(until([&] { return race.phase == Race::running; }));
    }
    const Drop& own() const { return *race.own_drop(); }
};

TEST(RaindropLevel, TheRaceBeginsAfterTheLastPageOfTheOpening) {
    RaindropRun run({.level_index = 0, .hosted = true});
    const auto press = [&] {
        run.touch(Run::TouchPhase::down, {.finger = 1, .at = {200, 400}});
        run.touch(Run::TouchPhase::up, {.finger = 1, .at = {200, 400}});
    };
    for (int i = 0; i < 20; i++) run.advance_frame(1.0 / 60);
    press();
    EXPECT_EQ(run.intro_page, 0) << "the page was just shown";
    for (int i = 0; i < 200; i++) run.advance_frame(1.0 / 60);
    EXPECT_EQ(run.race.t, 0);
    press();
    EXPECT_EQ(run.intro_page, 1);
    for (int i = 0; i < 30; i++) run.advance_frame(1.0 / 60);
    press();
    EXPECT_EQ(run.phase, Run::Phase::play);
}

TEST(RaindropLevel, AFingerThatMovesToTheSideSwipes) {
    struct Case {
        Vec2 way;             // how far the finger moves
        bool swipes_at_once;  // whether that is a swipe before the finger lifts
        bool has_swiped;      // whether it is a swipe once the finger has lifted
    };
    const Case cases[] = {
        {{30, 0}, true, true},
        {{-30, 20}, true, true},
        {{30, 40}, false, true},
        {{20, 0}, false, false},
    };
    for (const Case& c : cases) {
        Level p({.level_index = 0});
        p.start();
        const Vec2 from = p.own().at + Vec2{0, 20};
        p.touch(Run::TouchPhase::down, from);
        EXPECT_EQ(p.fip.since_pawed, 0) << "the Fip paws as soon as the finger comes down";
        p.touch(Run::TouchPhase::move, from + c.way);
        EXPECT_EQ(p.heard.contains("whoosh"), c.swipes_at_once) << c.way.x << ", " << c.way.y;
        p.touch(Run::TouchPhase::up, from + c.way);
        EXPECT_EQ(p.heard["whoosh"], c.has_swiped);
        EXPECT_EQ(p.heard["tap"], !c.has_swiped) << "a touch is either a tap or a swipe";
    }
}

TEST(RaindropLevel, ACancelledTouchDoesNothing) {
    Level p({.level_index = 0});
    p.touch(Run::TouchPhase::down, p.race.drops[0].at);
    p.touch(Run::TouchPhase::cancel, p.race.drops[0].at);
    EXPECT_EQ(p.race.phase, Race::choosing);
    p.touch(Run::TouchPhase::down, p.race.drops[0].at);
    p.pause();
    p.resume();
    p.touch(Run::TouchPhase::up, p.race.drops[0].at);
    EXPECT_EQ(p.race.phase, Race::choosing);
    p.start();
    p.touch(Run::TouchPhase::down, p.own().at, 1);
    p.touch(Run::TouchPhase::down, p.own().at, 2);
    p.touch(Run::TouchPhase::up, p.own().at, 1);
    EXPECT_EQ(p.race.taps, 0) << "the second finger took over";
    p.touch(Run::TouchPhase::up, p.own().at, 2);
    EXPECT_EQ(p.race.taps, 1);
}

TEST(RaindropLevel, TheFipLikesToBePatted) {
    Level p({.level_index = 0});
    p.tap(SEAT);
    EXPECT_EQ(p.heard["brrrt"], 1);
    EXPECT_EQ(p.race.phase, Race::choosing);
    p.start();
    p.tap(SEAT);
    EXPECT_EQ(p.heard["brrrt"], 3) << "one of the three was for the pick";
    EXPECT_EQ(p.race.taps, 0);
}

TEST(RaindropLevel, QuittingPaysWhatThePlayerHasEarned) {
    enum Moment { before_race, during_race, after_arrival };
    struct Case {
        Moment moment;  // when the player quits
        int stars, biscuits;
    };
    const Case cases[] = {{before_race, 0, 0}, {during_race, 0, 2}, {after_arrival, 3, 19}};
    for (const auto& [moment, stars, biscuits] : cases) {
        Level p({.level_index = 0});
        if (moment != before_race) p.start();
        if (moment == after_arrival) {
            p.win_now();
            p.frames(30);
        }
        p.quit();
        ASSERT_EQ(p.results.size(), 1u);
        EXPECT_EQ(p.results[0].stars, stars) << moment;
        EXPECT_EQ(p.results[0].biscuits, biscuits) << moment;
    }
}

TEST(RaindropLevel, TheEndCardFollowsTheSceneAndIgnoresEarlyTaps) {
    Level p({.level_index = 2});
    p.win_now();
    ASSERT_TRUE(p.until([&] { return p.race.phase == Race::own_arrived; }, 1));
    const double arrived = p.t;
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }, 5));
    EXPECT_NEAR(p.t - arrived, 2.6, 0.05);
    p.frames(80);
    p.tap({200, 400});
    EXPECT_TRUE(p.results.empty()) << "the end card was just shown";
    p.frames(30);
    p.tap({200, 400});
    EXPECT_EQ(p.results.size(), 1u);
    EXPECT_EQ(p.heard["win"], 1);
    EXPECT_EQ(p.heard["star"], 3);
}

TEST(RaindropLevel, TheBuiltInPlayerWinsEveryLevel) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Level p({.level_index = level, .demo = true});
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 90)) << level;
        EXPECT_GE(p.results[0].stars, 2) << level;
    }
}

// The race only depends on the level's own seed. The seed of the run is for effects.
TEST(RaindropLevel, EverySeedGivesTheSameRace) {
    const auto race = [](uint32_t seed) {
        Level p({.level_index = 5, .demo = true, .seed = seed});
        p.until([&] { return p.phase == Run::Phase::end; }, 60);
        return std::tuple(p.race.race_t, p.race.drops.size(), p.own().at.x);
    };
    EXPECT_EQ(race(1), race(2026));
}

}  // namespace
}  // namespace tuft::vezazavo_vedu
