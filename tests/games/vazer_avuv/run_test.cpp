// Tests of the mini-game vazer_avuv, in which the Fip catches mice: pounces, what the mice do, and the stars and
// biscuits.
//
// The Fip crouches and wiggles while a finger is down, and pounces when the finger lifts. Each wiggle has a short
// perfect moment. A pounce that begins then is perfect.
#include <gtest/gtest.h>

#include <set>

#include "games/vazer_avuv/rules.h"
#include "support/played.h"

namespace tuft::vazer_avuv {
namespace {

// Indices into LEVELS.
constexpr int FIRST_SQUEAK = 0, SKIRTING_SCURRY = 1, WIND_UP = 2, BISCUIT_BANDIT = 3, DOZY_DOG = 4, MIDNIGHT_FEAST = 5;
constexpr int LEVEL_COUNT = int(std::size(LEVELS));

// A mouse at NEARBY is within reach of a Fip at FIP_PLACE.
constexpr Vec2 FIP_PLACE = {150, 560}, NEARBY = {250, 560};

struct HuntSetup {
    // The default suits tests that need a known number of mice at known places.
    bool has_other_mice = false;  // whether mice come out of the holes by themselves; otherwise only the test adds mice
};

// A level during play.
struct Hunt : Played<HuntRun> {
    explicit Hunt(int level, HuntSetup setup = {})
        : Played({.level_index = level, .seed = 5}), has_other_mice_(setup.has_other_mice) {}

    // Lets the game play its step first and then removes the mice that it brought out by itself,
    // so they are gone before the test looks at the mice again.
    void update_play(double dt) override {
        Played::update_play(dt);
        if (!has_other_mice_) std::erase_if(mice, [&](const Mouse& mouse) { return !own_ids_.contains(mouse.id); });
    }
    // Adds a mouse that doesn't move, and returns its id.
    int put_mouse(Vec2 at, MouseKind kind = MouseKind::plain) {
        // The id has to be noted before the next step of play, or update_play() would remove this
        // mouse too. The new mouse is expected at the end of the list.
        own_ids_.insert(spawn(kind).id);
        Mouse& mouse = mice.back();
        mouse.at = at;
        mouse.state = Mouse::rests;
        // Far longer than these tests wait, so the mouse stays put unless something scares it.
        mouse.rest_seconds = 99;
        return mouse.id;
    }
    // The mouse must still exist, because the result of the search is dereferenced unchecked. Look
    // a mouse up again by its id after frames have passed, since a reference may not survive
    // changes to the list.
    Mouse& mouse(int id) { return *std::ranges::find(mice, id, &Mouse::id); }
    void put_fip(Vec2 at, int dir = 1) {
        fip.at = at;
        fip.turn = {.dir = dir};
    }

    void press_at(Vec2 at) { touch(TouchPhase::down, {.finger = 1, .at = at}); }
    // The position is left at zero because the Fip goes to the point that was pressed, not to
    // where the finger lifts.
    void let_go() { touch(TouchPhase::up, {.finger = 1, .at = {}}); }
    // Crouches with a finger at this point until the power is full. Returns whether that happened.
    bool crouch_until_full_power(Vec2 finger) {
        press_at(finger);
        return until([&] { return fip.power >= 1; });
    }
    // Pounce with full power, and wait for the landing. pounce_at() avoids the perfect moment, so that the pounce isn't
    // perfect.
    void pounce_perfectly_at(Vec2 at) { pounce(at, true); }
    void pounce_at(Vec2 at) { pounce(at, false); }

private:
    // Plays one whole pounce: press, wait for full power and the wanted timing, lift, and wait
    // until the flight is over. A wait that times out isn't reported here, so the calling test has
    // to check the outcome.
    void pounce(Vec2 at, bool in_perfect_moment) {
        // After an earlier pounce, the Fip is busy for a while, for example 0.6 seconds after a
        // catch. A press must wait until it sits again.
        until([&] { return fip.state == Fip::sits; }, 5);
        press_at(at);
        // The comparison serves both callers: with true it waits for a perfect moment, with false
        // for any other moment.
        const auto is_time_to_pounce = [&] {
            return fip.state == Fip::crouches && fip.power >= 1 && is_perfect_moment() == in_perfect_moment;
        };
        until(is_time_to_pounce, 5);
        let_go();
        until([&] { return !fip.flight; }, 5);
    }

    bool has_other_mice_;
    std::set<int> own_ids_;  // ids of the mice that the test has added
};

// ---- the pounce ----

TEST(VazerPounce, HasTheLevelsReachAndTakesLongerOverADistance) {
    constexpr double REACH[LEVEL_COUNT] = {200, 195, 190, 190, 190, 190};
    for (int level = 0; level < LEVEL_COUNT; level++) {
        Hunt p(level);
        p.put_fip({60, 590});
        const Vec2 paws = p.fip.paws();
        // 400 is twice the longest reach, so the aimed point has to be cut off at the level's
        // reach. The offset is purely horizontal, which is why comparing x is enough below.
        const Vec2 beyond_reach = paws + Vec2{400, 0};
        ASSERT_TRUE(p.crouch_until_full_power(beyond_reach));
        EXPECT_NEAR(p.aimed_point()->x - paws.x, REACH[level], 1e-9) << level;

        p.let_go();
        const Fip::Flight flight = *p.fip.flight;
        // A pounce takes 0.3 seconds plus the time for the way at 900 units per second. Over 180
        // units, that is 0.3 + 0.2 = 0.5 seconds.
        EXPECT_NEAR(flight.seconds, 0.3 + distance(flight.from, flight.to) / 900, 1e-9);
    }
}

TEST(VazerPounce, IsSweetForAMomentOfEachWiggle) {
    constexpr int WIGGLES = 10;
    // One wiggle takes about 0.393 seconds, so ten take 3.927 seconds.
    constexpr int MILLISECONDS_FOR_ALL_WIGGLES = 3927;
    Hunt p(FIRST_SQUEAK);
    p.crouch_until_full_power({330, 530});
    int perfect_milliseconds = 0;
    for (int i = 0; i < MILLISECONDS_FOR_ALL_WIGGLES; i++) {
        // Steps of a millisecond are needed here: a normal frame of about 17 milliseconds is much
        // coarser than the tolerance of 2 milliseconds.
        p.advance_frame(0.001);
        if (p.is_perfect_moment()) perfect_milliseconds++;
    }
    // About 1280 of the 3927 milliseconds should be perfect, which is 0.128 seconds per wiggle, or
    // roughly a third of it.
    const double perfect_seconds_per_wiggle = perfect_milliseconds / 1000.0 / WIGGLES;
    EXPECT_NEAR(perfect_seconds_per_wiggle, 0.128, 0.002);
    // One tick more or less is allowed, since the count needn't begin at the start of a wiggle.
    EXPECT_NEAR(p.heard["tick"], WIGGLES, 1) << "a tick has to announce each perfect moment";
}

TEST(VazerPounce, OnlyCatchesRealMiceOnTheFloor) {
    // Each target is paired with a starting place about 100 units away, well within the reach of
    // 190 that the Fip has in the levels used here.
    constexpr Vec2 FLOOR = {250, 580}, BESIDE_FLOOR = {150, 580};
    constexpr Vec2 BOX = {316, 440}, BESIDE_BOX = {220, 470};
    constexpr Vec2 DOG = {216, 410}, BESIDE_DOG = {120, 460};
    struct Case {
        const char* name;  // the thing that the pounce hits
        int level;
        Vec2 fip, target;
        std::optional<MouseKind> mouse = {};  // the mouse at the target, if there is one
        // The counts default to 0, so each case names only the counter that the pounce should
        // raise.
        int caught = 0, misses = 0, decoys = 0;
        Fip::State state;                         // the Fip's state after the landing
        std::optional<double> busy_seconds = {};  // time from the landing until the Fip sits again; empty if not tested
    };
    const Case cases[] = {
        {.name = "a mouse", .level = WIND_UP, .fip = BESIDE_FLOOR, .target = FLOOR, .mouse = MouseKind::plain,
         .caught = 1, .state = Fip::catches, .busy_seconds = 0.6},
        {.name = "a wind-up mouse", .level = WIND_UP, .fip = BESIDE_FLOOR, .target = FLOOR, .mouse = MouseKind::decoy,
         .decoys = 1, .state = Fip::misses, .busy_seconds = 0.7},
        {.name = "the floor", .level = WIND_UP, .fip = BESIDE_FLOOR,
         .target = FLOOR, .misses = 1, .state = Fip::misses},
        {.name = "a box", .level = WIND_UP, .fip = BESIDE_BOX, .target = BOX, .misses = 1, .state = Fip::perches},
        {.name = "a mouse in a box", .level = WIND_UP, .fip = BESIDE_BOX, .target = BOX,
         .mouse = MouseKind::plain, .misses = 1, .state = Fip::perches},
        {.name = "the dog", .level = DOZY_DOG, .fip = BESIDE_DOG, .target = DOG, .misses = 1, .state = Fip::misses},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Hunt p(c.level);
        p.put_fip(c.fip);
        if (c.mouse) p.put_mouse(c.target, *c.mouse);
        p.pounce_at(c.target);
        EXPECT_EQ(p.caught, c.caught);
        EXPECT_EQ(p.misses, c.misses);
        // A wind-up mouse raises only this counter: it is neither a catch nor a miss. A real mouse
        // in a box is sheltered, so pouncing at it is a miss.
        EXPECT_EQ(p.decoys_caught, c.decoys);
        EXPECT_EQ(p.fip.state, c.state);
        // Only the pounce that hits the dog may wake it. A miss elsewhere must let it sleep.
        const bool is_dog_awake = p.dog_awake_seconds_left > 0, has_hit_dog = c.target == DOG;
        EXPECT_EQ(is_dog_awake, has_hit_dog);

        // pounce_at() returns as soon as the flight is over, so this is the time of the landing.
        const double landed_at = p.play_t;
        ASSERT_TRUE(p.until([&] { return p.fip.state == Fip::sits; }, 4));
        // Wherever the pounce ended, even on top of a box, the Fip must sit on free floor
        // afterwards.
        EXPECT_EQ(p.fip.height, 0);
        EXPECT_FALSE(p.is_in_shelter(p.fip.at));
        if (c.busy_seconds) {
            EXPECT_NEAR(p.play_t - landed_at, *c.busy_seconds, 0.03);
        }
    }
}

// ---- touches and keys ----

TEST(VazerTouch, AShortTapMakesTheFipCreepAndALongerPressMakesItPounce) {
    struct Case {
        const char* name;
        double seconds;
        Fip::State state;
    };
    // The limit between a tap and a press lies between 0.1 and 0.2 seconds, that is, between 6 and
    // 12 frames.
    const Case cases[] = {
        {.name = "tap", .seconds = 0.1, .state = Fip::creeps},
        {.name = "press", .seconds = 0.2, .state = Fip::flies},
        {.name = "long press", .seconds = 0.9, .state = Fip::flies},
    };
    for (const Case& c : cases) {
        Hunt p(FIRST_SQUEAK);
        p.press_at({300, 560});
        p.frames(int(c.seconds * 60));
        p.let_go();
        EXPECT_EQ(p.fip.state, c.state) << c.name;
    }
}

TEST(VazerTouch, ACancelledPressIsNoPounce) {
    struct Case {
        const char* name;
        // A plain function pointer is enough, because the lambdas below capture nothing and get
        // the game as their argument.
        void (*happens)(Hunt&);
    };
    const Case cases[] = {
        {"the system takes the finger away",
         [](Hunt& p) { p.touch(Run::TouchPhase::cancel, {.finger = 1, .at = {}}); }},
        {"a pause",
         [](Hunt& p) {
             p.pause();
             p.resume();
         }},
        {"a new size of the screen", [](Hunt& p) { p.resize(720, 1600); }},
    };
    for (const Case& c : cases) {
        Hunt p(FIRST_SQUEAK);
        p.press_at({300, 560});
        // 40 frames are two thirds of a second, far longer than a tap, so lifting the finger now
        // would start a pounce.
        p.frames(40);
        ASSERT_EQ(p.fip.state, Fip::crouches);
        c.happens(p);
        p.frames(2);
        EXPECT_EQ(p.fip.state, Fip::sits) << c.name;
        EXPECT_TRUE(p.pounce_log.empty()) << c.name;
        // The finger may still lift after the press was cancelled. This late event must neither
        // start a pounce nor make the Fip creep.
        p.let_go();
        EXPECT_EQ(p.fip.state, Fip::sits) << c.name;
    }
}

TEST(VazerTouch, TheSpaceKeyPouncesAtTheNearestMouse) {
    constexpr Vec2 MOUSE = {320, 530};
    Hunt p(FIRST_SQUEAK);
    p.put_mouse(MOUSE);
    p.key(" ", /* down */ true);
    // A held key sends repeats. They must not disturb the crouch that the first event began.
    p.key(" ", /* down */ true, /* repeat */ true);
    p.frames(60);
    ASSERT_EQ(p.fip.state, Fip::crouches);
    p.key(" ", /* down */ false);
    ASSERT_EQ(p.fip.state, Fip::flies);
    // The paws, not the middle of the body, are aimed at the mouse.
    EXPECT_NEAR(p.fip.flight->paws.x, MOUSE.x, 1e-9);
    p.until([&] { return p.caught == 1; }, 1);
    EXPECT_EQ(p.caught, 1);
}

// ---- where the Fip stands ----

TEST(VazerFip, StartsOutsideBoxesAndTheDog) {
    constexpr double MARGIN = 5;
    for (int level = 0; level < LEVEL_COUNT; level++) {
        const Hunt p(level);
        EXPECT_FALSE(p.is_in_shelter(p.fip.at, MARGIN)) << level;
    }
}

TEST(VazerFip, StandsOnlyOnFreeFloor) {
    struct Case {
        const char* name;  // the place that the player taps
        int level;
        Vec2 tap;
        // The Fip may land on a box with a pounce, but it never creeps onto one: a tap at (300,
        // 480) is moved down to (300, 496). A tap off the screen at (-50, 900) is moved to the
        // nearest allowed corner, (24, 600).
        Vec2 stands_at;  // point on the free floor nearby, to which the Fip creeps instead
    };
    const Case cases[] = {
        {.name = "a box", .level = SKIRTING_SCURRY, .tap = {300, 480}, .stands_at = {300, 496}},
        {.name = "the dog", .level = DOZY_DOG, .tap = {200, 410}, .stands_at = {200, 436}},
        {.name = "the armchair", .level = FIRST_SQUEAK, .tap = {40, 350}, .stands_at = {40, 400}},
        {.name = "a point beyond the edges of the screen", .level = FIRST_SQUEAK,
         .tap = {-50, 900}, .stands_at = {24, 600}},
    };
    for (const Case& c : cases) {
        Hunt p(c.level);
        p.press_at(c.tap);
        // No frame passes between press and lift, so this is the shortest possible tap and makes
        // the Fip creep.
        p.let_go();
        EXPECT_EQ(p.fip.creep_target, c.stands_at) << c.name;
        EXPECT_TRUE(p.until([&] { return p.fip.at == c.stands_at; }, 5)) << c.name;
    }
}

TEST(VazerFip, StaysVisibleWithItsMiceWhenATallScreenBecomesWide) {
    constexpr double FLOOR_END_ON_WIDE_SCREEN = 600;
    Hunt p(FIRST_SQUEAK);
    p.resize(400, 900);
    p.put_fip({200, 700});
    // The reference stays usable because no frame runs in this test, so update_play() removes
    // nothing.
    Mouse& mouse = p.mouse(p.put_mouse({300, 690}));
    mouse.path = {{300, 690}, {300, 710}};
    p.resize(900, 640);
    EXPECT_EQ(p.fip.at.y, FLOOR_END_ON_WIDE_SCREEN);
    EXPECT_EQ(mouse.at.y, FLOOR_END_ON_WIDE_SCREEN);
    // The points still ahead on the path have to move as well, or the mouse would walk out of
    // sight again.
    EXPECT_EQ(mouse.path[1].y, FLOOR_END_ON_WIDE_SCREEN);
}

TEST(VazerFip, StaysVisibleAfterAPounceAtTheEdge) {
    constexpr double MIN_X = 24, MAX_X = 376;
    constexpr int FACES_LEFT = -1, FACES_RIGHT = 1;
    Hunt p(FIRST_SQUEAK);
    // The paws are ahead of the body. Facing left, a Fip whose paws land at x = 368 would have its
    // body further right, near or past the edge, so the landing place has to be limited. The
    // second pounce mirrors this at the left edge.
    p.put_fip({370, 500}, FACES_LEFT);
    p.pounce_at({368, 500});
    EXPECT_GE(p.fip.at.x, MIN_X);
    EXPECT_LE(p.fip.at.x, MAX_X);

    p.put_fip({30, 500}, FACES_RIGHT);
    p.pounce_at({32, 500});
    EXPECT_GE(p.fip.at.x, MIN_X);
    EXPECT_LE(p.fip.at.x, MAX_X);
}

// ---- mice ----

TEST(VazerMice, StayAwayAfterAMiss) {
    constexpr Vec2 FAR_FROM_HOLES = {200, 590};  // a pounce there hits no mouse
    constexpr double MIN_SECONDS = 1.1;
    Hunt p(FIRST_SQUEAK, {.has_other_mice = true});
    p.put_fip({100, 590});
    p.pounce_at(FAR_FROM_HOLES);
    const double missed_at = p.play_t;
    ASSERT_EQ(p.misses, 1);

    std::set<int> earlier_mice;  // ids of the mice that are out already
    // Mice that were already out when the pounce missed don't count. Only the next one to appear
    // shows how long the others stayed away.
    for (const Mouse& mouse : p.mice) earlier_mice.insert(mouse.id);
    const auto is_new = [&](const Mouse& mouse) { return !earlier_mice.contains(mouse.id); };
    p.until([&] { return std::ranges::any_of(p.mice, is_new); }, 20);
    EXPECT_GE(p.play_t - missed_at, MIN_SECONDS - 1e-6);
}

TEST(VazerMice, AreNeverAllDecoys) {
    for (const int level : {WIND_UP, BISCUIT_BANDIT, DOZY_DOG, MIDNIGHT_FEAST}) {
        Hunt p(level, {.has_other_mice = true});
        const auto is_decoy = [](const Mouse& mouse) { return mouse.kind == MouseKind::decoy; };
        int max_decoys = 0;  // largest number of decoys that were out at once
        // Nobody plays here, so the level runs until it ends by itself, and the decoys are counted
        // before each frame.
        while (!p.ending) {
            const int decoys = int(std::ranges::count_if(p.mice, is_decoy));
            max_decoys = std::max(max_decoys, decoys);
            p.frames(1);
        }
        // At least one decoy must have appeared, or the next check would prove nothing. That one
        // requires room for a real mouse even when the most decoys are out.
        EXPECT_GE(max_decoys, 1) << level;
        EXPECT_LT(max_decoys, int(p.level.max_mice)) << level;
    }
}

TEST(VazerMice, FleeIfTheFipCrouchesTooLong) {
    constexpr double MAX_SECONDS = 6;
    for (const int level : {FIRST_SQUEAK, SKIRTING_SCURRY, MIDNIGHT_FEAST}) {
        constexpr Vec2 MOUSE = {300, 530};
        Hunt p(level);
        const int id = p.put_mouse(MOUSE);
        // The finger stays down for the whole wait, so the crouch goes on until the mouse loses
        // patience or the time is up.
        p.press_at(MOUSE);
        const bool has_fled = p.until([&] { return p.mouse(id).is_fleeing; }, MAX_SECONDS);
        const bool should_flee = level != FIRST_SQUEAK;  // in the first level, mice are patient for 99 seconds
        EXPECT_EQ(has_fled, should_flee) << level;
        if (has_fled) {
            EXPECT_NEAR(p.fip.crouch_t, p.level.patience, 0.03) << level;
        }
        EXPECT_EQ(p.heard["squeak"], should_flee ? 1 : 0) << level;
    }
}

TEST(VazerMice, StealBiscuits) {
    Hunt p(BISCUIT_BANDIT, {.has_other_mice = true});
    ASSERT_TRUE(p.until([&] { return p.stolen == 1; }, 30));
    EXPECT_EQ(p.plate_biscuits, PLATE_SIZE - 1);
}

TEST(VazerMice, ReturnStolenBiscuitsWhenCaught) {
    Hunt p(BISCUIT_BANDIT);
    Mouse& thief = p.mouse(p.put_mouse(NEARBY, MouseKind::cheeky));
    thief.has_biscuit = true;
    // The plate lacks the one biscuit that the thief carries, so the catch should make it full
    // again.
    p.plate_biscuits = PLATE_SIZE - 1;
    p.put_fip(FIP_PLACE);
    p.pounce_perfectly_at(NEARBY);
    // A plain mouse caught with a perfect pounce earns 2 + 1 = 3 biscuits. This thief brings 2
    // more.
    EXPECT_EQ(p.biscuits_earned, 5);
    EXPECT_EQ(p.plate_biscuits, PLATE_SIZE);
}

// ---- the end ----

TEST(Vazer, StarsAndBiscuitsDependOnPerfectPouncesAndMisses) {
    struct Case {
        int perfect_pounces, ordinary_pounces;  // together, they catch the seven mice that win the level
        int misses, stars;
    };
    // Winning gives one star, at least four perfect pounces give another, and at most two misses
    // give the third. The cases lie on both sides of these limits.
    const Case cases[] = {
        {.perfect_pounces = 4, .ordinary_pounces = 3, .misses = 2, .stars = 3},
        {.perfect_pounces = 4, .ordinary_pounces = 3, .misses = 3, .stars = 2},
        {.perfect_pounces = 3, .ordinary_pounces = 4, .misses = 2, .stars = 2},
        {.perfect_pounces = 0, .ordinary_pounces = 7, .misses = 3, .stars = 1},
    };
    for (const Case& c : cases) {
        Hunt p(WIND_UP);
        p.misses = c.misses;
        // Both have to be placed anew for each pounce, because the last one moved the Fip and used
        // up the mouse.
        const auto put_fip_near_new_mouse = [&] {
            p.put_fip(FIP_PLACE);
            p.put_mouse(NEARBY);
        };
        for (int i = 0; i < c.perfect_pounces; i++) {
            put_fip_near_new_mouse();
            p.pounce_perfectly_at(NEARBY);
        }
        for (int i = 0; i < c.ordinary_pounces; i++) {
            put_fip_near_new_mouse();
            p.pounce_at(NEARBY);
        }
        // The seventh catch ends the level at once, but the result is only reported 2.6 seconds
        // later.
        ASSERT_TRUE(p.ending);
        EXPECT_TRUE(p.until([&] { return !p.results.empty(); }, 5));
        EXPECT_NEAR(p.since_end, 2.6, 0.02);
        EXPECT_EQ(p.results[0].stars, c.stars);
        // Each mouse earns 2 biscuits and each perfect pounce 1 more. The first case gives 2 * 7 +
        // 4 = 18, and with 5 for each of three stars 33.
        const int biscuits_for_mice = 2 * p.level.goal + c.perfect_pounces;
        EXPECT_EQ(p.results[0].biscuits, biscuits_for_mice + 5 * c.stars);
    }
}

TEST(Vazer, GivesHalfTheBiscuitsIfTheLevelIsLostOrQuit) {
    for (const bool quits : {false, true}) {
        Hunt p(BISCUIT_BANDIT);
        p.biscuits_earned = 9;
        if (quits) p.quit();
        else p.fail_now();
        p.until([&] { return !p.results.empty(); }, 5);
        EXPECT_EQ(p.results[0].stars, 0);
        // Half of 9 is rounded down to 4. The biscuits still on the plate add nothing, since the
        // level isn't won.
        EXPECT_EQ(p.results[0].biscuits, 4);
    }
}

TEST(Vazer, GivesTwoBiscuitsForEachOneLeftOnThePlate) {
    constexpr int EARNED = 16, LEFT_ON_PLATE = 1;
    Hunt p(BISCUIT_BANDIT);
    p.biscuits_earned = EARNED;
    p.plate_biscuits = LEFT_ON_PLATE;
    constexpr int ENOUGH_FOR_A_STAR = 9, TOO_MANY_FOR_A_STAR = 9;
    p.perfects = ENOUGH_FOR_A_STAR;
    p.misses = TOO_MANY_FOR_A_STAR;
    p.win_now();
    p.frames(1);
    constexpr int STARS = 2;  // one for winning, and one for the perfect pounces
    const int biscuits_for_stars = 5 * STARS;
    // 16 earned, 10 for two stars and 2 for the biscuit on the plate make 28.
    EXPECT_EQ(p.ending->biscuits, EARNED + biscuits_for_stars + 2 * LEFT_ON_PLATE);
}

TEST(Vazer, EndsWithTheFipOnTheFloor) {
    // A flight takes at least 0.3 seconds and longer with distance, so after 18 frames the Fip is
    // still in the air. After 54 frames it has landed on the box.
    constexpr double ON_THE_WAY_TO_BOX = 0.3, ON_BOX = 0.9;  // in seconds since the pounce began
    for (const double seconds : {ON_THE_WAY_TO_BOX, ON_BOX}) {
        constexpr Vec2 BOX = {300, 470};
        Hunt p(SKIRTING_SCURRY);
        p.put_fip({220, 480});
        p.crouch_until_full_power(BOX);
        p.let_go();
        p.frames(int(60 * seconds));
        p.fail_now();
        p.until([&] { return !p.results.empty(); }, 5);
        // The level ended in mid-pounce or on the box, yet by the time of the result the Fip must
        // have come down beside it.
        EXPECT_EQ(p.fip.height, 0);
        EXPECT_FALSE(p.fip.flight);
        EXPECT_FALSE(p.is_in_shelter(p.fip.at));
    }
}

TEST(Vazer, TheBuiltInPlayerWinsMostRunsOfEachLevel) {
    constexpr uint32_t RUNS = 10;
    constexpr int MIN_WON = 7;
    for (int level = 0; level < LEVEL_COUNT; level++) {
        int won = 0;
        for (uint32_t seed = 1; seed <= RUNS; seed++) {
            // Uses HuntRun directly, because a Hunt would by default remove the mice that come out
            // of the holes, and the built-in player would have nothing to catch.
            HuntRun run({.level_index = level, .hosted = true, .demo = true, .seed = seed});
            while (!run.has_reported()) run.advance_frame(1.0 / 60);
            if (run.ending->won) won++;
        }
        EXPECT_GE(won, MIN_WON) << "level " << level;
    }
}

}  // namespace
}  // namespace tuft::vazer_avuv
