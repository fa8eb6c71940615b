// Tests levels of the mini-game vezazavo_vedu, in which raindrops race down a window: what touches do, and how a level
// ends.
#include <gtest/gtest.h>

#include "games/vezazavo_vedu/rules.h"
#include "support/played.h"

namespace tuft::vezazavo_vedu {
namespace {

// Indices into LEVELS.
constexpr int FIRST_DROPS = 0, GUSTY = 2, THUNDER_SHOWER = 5;

// Stands in for a place that must not matter: both the opening's pages and the end card react to a
// tap wherever it lands.
constexpr Vec2 ANYWHERE = {200, 400};

// A level that the test plays, with shortcuts for touches.
struct Level : Played<RaindropRun> {
    using Played::Played;
    // Without a level index this plays FIRST_DROPS. Tests that need other options, such as the
    // built-in player or a seed, use the inherited constructors.
    explicit Level(int level_index = FIRST_DROPS) : Played({.level_index = level_index}) {}

    void finger_down(Vec2 at, int finger = 1) { touch(TouchPhase::down, {.finger = finger, .at = at}); }
    void finger_moves(Vec2 to, int finger = 1) { touch(TouchPhase::move, {.finger = finger, .at = to}); }
    void finger_up(Vec2 at, int finger = 1) { touch(TouchPhase::up, {.finger = finger, .at = at}); }
    // Both touches come at the same point with no frame in between, so the finger has no sideways
    // way that could make this a swipe.
    void tap(Vec2 at) {
        finger_down(at);
        finger_up(at);
    }
    // Picks the first drop as the player's own, and waits until the race starts.
    void start_race() {
        // The tap only picks the drop. The countdown still has to run before the phase becomes
        // running. A failed assertion leaves just this function, and the calling test goes on.
        tap(race.drops[0].at);
        ASSERT_TRUE(until([&] { return race.phase == Race::running; }));
    }
    // Needs a picked drop, as the pointer isn't checked. The place is returned by value, so a
    // stored result stays where the drop was at the time of the call.
    Vec2 own_drop_at() const { return race.own_drop()->at; }
};

TEST(RaindropLevel, TheRaceBeginsAfterTheLastPageOfTheOpening) {
    RaindropRun run({.level_index = FIRST_DROPS, .hosted = true});
    const auto frames = [&](int n) {
        while (n-- > 0) run.advance_frame(1.0 / 60);
    };
    // Sends down and up directly to the run, without a frame in between, so the test alone decides
    // how much time passes between taps.
    const auto tap = [&] {
        run.touch(Run::TouchPhase::down, {.finger = 1, .at = ANYWHERE});
        run.touch(Run::TouchPhase::up, {.finger = 1, .at = ANYWHERE});
    };
    frames(20);
    tap();
    EXPECT_EQ(run.intro_page, 0) << "a tap must not turn a page that has only just appeared";
    frames(200);
    // After 220 frames, more than three seconds, the race's clock still stands at 0: the opening
    // holds back the race as well as the touches.
    EXPECT_EQ(run.race.t, 0);
    tap();
    EXPECT_EQ(run.intro_page, 1);
    // Half a second is long enough for the second page to accept a tap, whereas the 20 frames
    // before the first tap were too few.
    frames(30);
    tap();
    EXPECT_EQ(run.phase, Run::Phase::play);
}

// ---- touches ----

TEST(RaindropLevel, AFingerThatMovesToTheSideSwipes) {
    struct Case {
        const char* name;
        Vec2 way;             // how far the finger moves
        bool swipes_at_once;  // whether this movement already counts as a swipe before the finger lifts
        bool has_swiped;      // whether this movement counts as a swipe after the finger has lifted
    };
    // The sideways way has to be more than 20 and at most 30 units to count. With {30, 40} it is
    // far enough but smaller than the way down, so the movement is judged only when the finger
    // lifts.
    const Case cases[] = {
        {.name = "to the right", .way = {30, 0}, .swipes_at_once = true, .has_swiped = true},
        {.name = "to the left and a little down", .way = {-30, 20}, .swipes_at_once = true, .has_swiped = true},
        {.name = "more down than to the right", .way = {30, 40}, .swipes_at_once = false, .has_swiped = true},
        {.name = "not far enough", .way = {20, 0}, .swipes_at_once = false, .has_swiped = false},
    };
    for (const Case& c : cases) {
        Level p;
        p.start_race();
        const Vec2 from = p.own_drop_at() + Vec2{0, 20};
        p.finger_down(from);
        EXPECT_EQ(p.fip.since_pawed, 0) << "the Fip has to paw as soon as the finger comes down";
        p.finger_moves(from + c.way);
        EXPECT_EQ(p.heard.contains("whoosh"), c.swipes_at_once) << c.name;
        p.finger_up(from + c.way);
        // A swipe that already counted during the movement must not count again when the finger
        // lifts, hence exactly one sound.
        EXPECT_EQ(p.heard["whoosh"], c.has_swiped ? 1 : 0) << c.name;
        // The tap in start_race that picked the drop isn't heard as "tap". Otherwise the count
        // would be one higher in each case.
        EXPECT_EQ(p.heard["tap"], c.has_swiped ? 0 : 1) << c.name << ": a touch is either a tap or a swipe";
    }
}

TEST(RaindropLevel, ACancelledTouchPicksNoDrop) {
    Level p;
    const Vec2 drop = p.race.drops[0].at;
    p.finger_down(drop);
    p.touch(Run::TouchPhase::cancel, {.finger = 1, .at = drop});
    // The finger coming down doesn't pick yet. Picking waits for the lift, which is why a
    // cancelled touch can still be without effect.
    EXPECT_EQ(p.race.phase, Race::choosing);

    p.finger_down(drop);
    p.pause();
    p.resume();
    p.finger_up(drop);
    EXPECT_EQ(p.race.phase, Race::choosing) << "the pause has to cancel the touch";
}

TEST(RaindropLevel, ASecondFingerReplacesTheFirst) {
    constexpr int FIRST = 1, SECOND = 2;
    Level p;
    p.start_race();
    p.finger_down(p.own_drop_at(), FIRST);
    p.finger_down(p.own_drop_at(), SECOND);
    p.finger_up(p.own_drop_at(), FIRST);
    // This check between the two lifts is needed: if the first lift counted, the second would
    // follow too soon to count, and the total would still be 1.
    EXPECT_EQ(p.race.taps, 0);
    p.finger_up(p.own_drop_at(), SECOND);
    EXPECT_EQ(p.race.taps, 1);
}

TEST(RaindropLevel, ATapOnTheFipPatsIt) {
    Level p;
    p.tap(SEAT);
    EXPECT_EQ(p.heard["brrrt"], 1);
    EXPECT_EQ(p.race.phase, Race::choosing) << "the tap must not pick a drop";

    p.start_race();
    // The counts in `heard` add up over the whole level, so this 2 is the earlier pat plus the
    // sound for picking.
    EXPECT_EQ(p.heard["brrrt"], 2) << "the Fip is pleased about the picked drop";
    p.tap(SEAT);
    EXPECT_EQ(p.heard["brrrt"], 3);
    EXPECT_EQ(p.race.taps, 0) << "the tap must not help a drop";
}

// ---- the end ----

TEST(RaindropLevel, QuittingPaysWhatThePlayerHasEarned) {
    const struct {
        const char* quits_when;
        bool has_race_begun, has_won;
        int stars, biscuits;
    } CASES[] = {
        {"before the race", false, false, 0, 0},
        {"during the race", true, false, 0, 2},
        {"after the drop has won", true, true, 3, 19},
    };
    for (const auto& c : CASES) {
        SCOPED_TRACE(c.quits_when);
        Level level;
        if (c.has_race_begun) level.start_race();
        if (c.has_won) {
            level.win_now();
            // Half a second is well short of the 2.6 seconds between arrival and end card, so the
            // player quits during the closing scene and still gets the full reward.
            level.frames(30);
        }
        level.quit();
        // Quitting must report exactly one result. The assertion also protects the access to the
        // first element below.
        ASSERT_EQ(level.results.size(), 1u);
        EXPECT_EQ(level.results[0].stars, c.stars);
        EXPECT_EQ(level.results[0].biscuits, c.biscuits);
    }
}

TEST(RaindropLevel, TheEndCardFollowsTheSceneAndIgnoresEarlyTaps) {
    Level p(GUSTY);
    // Works without start_race: the level is still waiting for a pick when it is won.
    p.win_now();
    ASSERT_TRUE(p.until([&] { return p.race.phase == Race::own_arrived; }, 1));
    const double arrived_at = p.t;
    ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }, 5));
    // The tolerance of 0.05 seconds equals three frames.
    EXPECT_NEAR(p.t - arrived_at, 2.6, 0.05);

    // 80 frames are about 1.33 seconds, too early for the card. The 30 frames after the first tap
    // bring the total to about 1.83 seconds, past the limit of 1.6.
    p.frames(80);
    p.tap(ANYWHERE);
    EXPECT_TRUE(p.results.empty()) << "the end card has to be shown for 1.6 seconds first";
    p.frames(30);
    p.tap(ANYWHERE);
    EXPECT_EQ(p.results.size(), 1u);
    EXPECT_EQ(p.heard["win"], 1);
    EXPECT_EQ(p.heard["star"], 3);
}

TEST(RaindropLevel, TheBuiltInPlayerWinsEveryLevel) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Level p({.level_index = level, .demo = true});
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 90)) << level;
        // Two stars are enough, so a close second or third place passes too, for example third
        // place 0.99 seconds behind.
        EXPECT_GE(p.results[0].stars, 2) << level;
    }
}

// The race only depends on the level's own seed. The seed of the run is for effects.
TEST(RaindropLevel, EverySeedGivesTheSameRace) {
    const auto play = [](uint32_t seed) {
        Level p({.level_index = THUNDER_SHOWER, .demo = true, .seed = seed});
        p.until([&] { return p.phase == Run::Phase::end; }, 60);
        return std::tuple(p.race.race_t, p.race.drops.size(), p.own_drop_at().x);
    };
    // The values are compared exactly, without a tolerance, so even a tiny influence of the run's
    // seed on the race would show.
    EXPECT_EQ(play(1), play(2026));
}

}  // namespace
}  // namespace tuft::vezazavo_vedu
