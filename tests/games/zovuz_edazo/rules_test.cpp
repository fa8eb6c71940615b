// Tests of the mini-game zovuz_edazo, in which the Fip pushes things off shelves: how the Fip and the things move, what
// the human notices, the hints, and the end of a level.
#include "games/zovuz_edazo/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::zovuz_edazo {
namespace {

using Outcome = ShelfRun::Outcome;

// Indices into LEVELS.
constexpr int MORNING_MISCHIEF = 0, BOOK_CLUB = 1, DOMINO_SHELF = 2, BOX_FORT = 3, NANS_BEST_VASE = 4;

// Tests read the y of a shelf through this index and also compare it with the Fip's `platform`, so
// both use the same numbering.
constexpr int LOWEST_SHELF = 0;  // index into Level::platforms

// A level in play, and shortcuts to set up a situation.
struct Lounge : Played<ShelfRun> {
    // The default seed is fixed, so a test that names no seed starts from the same one in each
    // run. The demo flag hands the level to the built-in player.
    explicit Lounge(int level = MORNING_MISCHIEF, bool demo = false, uint32_t seed = 5)
        : Played({.level_index = level, .demo = demo, .seed = seed}) {}

    void press_jump() { press_and_release("ArrowUp"); }
    void press_down() { press_and_release("ArrowDown"); }  // drops the Fip through its shelf
    // Presses the paw button. The Fip pushes the thing beside it or, next to the human, kneads the human's lap.
    void press_paw() { press_and_release(" "); }
    // The key stays down, so the Fip goes on walking in all frames that follow. Use it where the
    // walk may last until the end of the test.
    void hold_right() { key("ArrowRight", /* down */ true); }

    void put_fip_on_floor(double x) { put_fip({x, GROUND_Y}, ON_FLOOR); }
    // Sets the place and the platform but leaves `on_ground` as it was. The two arguments have to
    // match: pass a y that lies on the given platform. A test that moves a falling Fip and then
    // wants it to jump has to set `on_ground` itself.
    void put_fip(Vec2 at, int platform) {
        fip.at = at;
        fip.platform = platform;
    }
    // Puts the Fip to the left of a thing, where its paw can reach the thing.
    void put_fip_beside(size_t thing) {
        // The Fip takes over the height and the platform of the thing and stands 22 units to its
        // left, so a push sends the thing to the right.
        const Vec2 left_of_thing = things[thing].at - Vec2{22, 0};
        put_fip(left_of_thing, things[thing].platform);
    }
    // The default of 100 seconds is far longer than these tests play after setting a state, so the
    // human doesn't leave the state by itself. Pass a shorter time where the end of the state
    // matters, as with the wand.
    void set_human(Human::State state, double seconds = 100) {
        human.state = state;
        human.state_seconds_left = seconds;
    }
    // Makes a thing fall to the floor, past all shelves.
    void knock_off(size_t thing) {
        // The thing keeps its y, so it starts to fall from the height at which it stood. It takes
        // some frames to reach the floor, and until then `knocked` doesn't count it; follow this
        // with wait_until_knocked or a similar wait.
        things[thing].state = Thing::falling;
        things[thing].at.x = 350;
    }
    void wait_until_fip_lands() {
        until([&] { return fip.on_ground; });
    }
    // Plays until this many things have reached the floor, or for at most `max_seconds`.
    void wait_until_knocked(int things, double max_seconds) {
        // The parameter hides the member `things` here, so the counter is compared with a number.
        // The count has to match exactly. The result of the wait is dropped: if time runs out, the
        // test goes on, and its own expectations have to show that.
        until([&] { return knocked == things; }, max_seconds);
    }

private:
    void press_and_release(const char* name) {
        // No frame passes between the two events. The game acts on the press itself, so tests can
        // check some effects right after a press, such as the Fip leaving the ground.
        key(name, true);
        key(name, false);
    }
};

// ---- moving ----

TEST(Shelf, AJumpIsAsHighAsTheShelvesNeed) {
    Lounge lounge;
    lounge.set_human(Human::busy);
    lounge.press_jump();
    // The y axis points down, so the smallest y is the highest point of the jump. Starting at
    // GROUND_Y yields a height of 0 if the Fip never leaves the floor.
    double highest_y = GROUND_Y;
    // The condition also records the height, because it is evaluated again and again during the
    // jump. The peak may lie between two of these samples, which is one reason for the tolerance
    // below.
    const auto has_landed = [&] {
        highest_y = std::min(highest_y, lounge.fip.at.y);
        return lounge.fip.on_ground;
    };
    lounge.until(has_landed);
    const double jump_height = GROUND_Y - highest_y;
    EXPECT_NEAR(jump_height, 140.2, 0.3);
}

// The lowest shelf reaches from x = 30 to x = 250.
TEST(Shelf, AShelfAlsoHoldsAFipSlightlyBeyondItsEnds) {
    struct Case {
        double x;    // where the Fip stands or jumps
        bool holds;  // whether the shelf holds the Fip
    };
    // The cases enclose the margin at both ends. On the left, 3 units beyond the end still hold
    // and 5 don't; on the right, 3.5 hold and 5 don't. A margin between 3.5 and 5 units passes.
    const Case cases[] = {
        {.x = 27, .holds = true},
        {.x = 253.5, .holds = true},
        {.x = 255, .holds = false},
        {.x = 25, .holds = false},
    };
    for (const Case& c : cases) {
        Lounge lounge;
        lounge.set_human(Human::busy);
        const double shelf_y = lounge.level.platforms[LOWEST_SHELF].y;
        // First half: the Fip is placed on the shelf, and two frames are enough for the game to
        // let go of a Fip that has no hold.
        lounge.put_fip({c.x, shelf_y}, LOWEST_SHELF);
        lounge.frames(2);
        EXPECT_EQ(lounge.fip.on_ground, c.holds) << "a Fip that stands at " << c.x;

        lounge.put_fip_on_floor(c.x);
        // Where the shelf didn't hold the Fip, it is still marked as falling from the first half,
        // and put_fip_on_floor doesn't change that. It has to stand on the ground to jump.
        lounge.fip.on_ground = true;
        lounge.press_jump();
        lounge.wait_until_fip_lands();
        // The Fip passes the shelf from below and lands on it on the way down. No arrow key to the
        // side is pressed, so it comes down at the same x.
        EXPECT_EQ(lounge.fip.platform, c.holds ? LOWEST_SHELF : ON_FLOOR) << "a Fip that jumps at " << c.x;
    }
}

// The upper shelf has the lowest one beneath it at x = 200. A drop that ignored shelves for too
// long would end on the floor instead.
TEST(Shelf, TheFipDropsThroughItsShelfButNotThroughTheNext) {
    constexpr int UPPER_SHELF = 1;
    Lounge lounge(DOMINO_SHELF);
    const double upper_shelf_y = lounge.level.platforms[UPPER_SHELF].y;
    lounge.put_fip({200, upper_shelf_y}, UPPER_SHELF);
    lounge.press_down();
    lounge.wait_until_fip_lands();
    EXPECT_EQ(lounge.fip.platform, LOWEST_SHELF);
}

// ---- pushing things ----

TEST(Shelf, APushedThingSlidesOrRolls) {
    struct Case {
        Item item;
        double distance;  // how far the thing moves
    };
    const Case cases[] = {
        {.item = Item::mug, .distance = 111},
        {.item = Item::yarn, .distance = 278},
    };
    for (const Case& c : cases) {
        constexpr double FIP_X = 40, THING_X = 60;
        Lounge lounge;
        lounge.set_human(Human::busy);
        lounge.put_fip_on_floor(FIP_X);
        // A reference, so that the checks below see the thing move. The assignment replaces the
        // whole thing, including its platform; on the floor it can't drop off an edge, and the
        // distance depends on the slide alone.
        Thing& thing = lounge.things[0];
        thing = {.item = c.item, .colour = {}, .at = {THING_X, GROUND_Y}, .platform = ON_FLOOR};
        lounge.press_paw();
        lounge.until([&] { return thing.state == Thing::resting; });
        // The mug should come to rest near x = 60 + 111 = 171, the yarn near 60 + 278 = 338.
        EXPECT_NEAR(thing.at.x - THING_X, c.distance, 1);
    }
}

TEST(Shelf, APushRunsThroughARowOfThings) {
    constexpr double ROW[] = {150, 172, 196};  // places of three things that stand side by side
    constexpr size_t FIRST = 0, LAST = 2;
    Lounge lounge(DOMINO_SHELF);
    lounge.set_human(Human::busy);
    // Changes only x; the things keep the shelf and height that the level gives them. The gaps of
    // 22 and 24 units are small enough for one thing to run into the next.
    for (size_t thing = FIRST; thing <= LAST; thing++) lounge.things[thing].at.x = ROW[thing];
    lounge.put_fip_beside(FIRST);
    lounge.press_paw();
    lounge.frames(60);
    for (size_t thing = FIRST; thing <= LAST; thing++) {
        EXPECT_GT(lounge.things[thing].at.x, ROW[thing]) << "the push has to move thing " << thing;
    }
    // The last thing has nothing in the row to stop it, so it has to get beyond x = 196 + 34 =
    // 230.
    EXPECT_GT(lounge.things[LAST].at.x, ROW[LAST] + 34) << "the last thing has to slide on";
    // A push through three things takes two hits: the first thing on the second, and the second on
    // the third.
    EXPECT_GE(lounge.heard["thud"], 2);
}

TEST(Shelf, LevelsHaveAtLeastAsManyThingsAsTheirGoalNeeds) {
    struct Case {
        size_t things;
        int goal;
    };
    // The rows follow the order of LEVELS, and the loop below uses one index for both, so a new
    // level needs its row here. Things and goal aren't compared with each other; the table itself
    // has to keep the goal no greater than the number of things.
    const Case cases[] = {  // one for each level
        {.things = 3, .goal = 3},
        {.things = 5, .goal = 4},
        {.things = 6, .goal = 5},
        {.things = 6, .goal = 5},
        {.things = 7, .goal = 6},
        {.things = 10, .goal = 8},
    };
    for (size_t level = 0; level < std::size(LEVELS); level++) {
        EXPECT_EQ(LEVELS[level].items.size(), cases[level].things);
        EXPECT_EQ(LEVELS[level].goal, cases[level].goal);
    }
}

// ---- the lap ----

TEST(Shelf, TheFipHopsOntoTheHumansLapAndDownAgain) {
    constexpr double LEFT_OF_LAP = 290, RIGHT_OF_LAP = 384;
    for (const double x : {LEFT_OF_LAP, RIGHT_OF_LAP}) {
        Lounge lounge;
        lounge.put_fip_on_floor(x);
        lounge.press_paw();
        bool was_on_lap = false;
        double longest_step = 0;  // longest distance that the Fip moves in one frame
        Vec2 previous = lounge.fip.at;
        // Runs throughout the hop and gathers what can't be seen afterwards: whether the Fip was
        // exactly on the lap, and its longest step. `previous` has to be updated after the step is
        // measured, or each step would be 0.
        const auto has_kneaded = [&] {
            const Fip& fip = lounge.fip;
            was_on_lap = was_on_lap || (fip.on_ground && fip.at == LAP);
            longest_step = std::max(longest_step, distance(previous, fip.at));
            previous = fip.at;
            return fip.knead_seconds_left <= 0;
        };
        lounge.until(has_kneaded);
        EXPECT_TRUE(was_on_lap) << x;
        EXPECT_TRUE(lounge.fip.on_floor()) << x;
        constexpr double MAX_STEP = 12;
        EXPECT_LT(longest_step, MAX_STEP) << "the Fip must not jump from place to place";
        // The clock starts with the level and the paw is pressed before any frame, so this is the
        // length of the whole visit, hops included. The tolerance is just under two frames.
        EXPECT_NEAR(lounge.play_t, 1.2, 0.03);
    }
}

// The kneading begins with the press, so the human is blissful before a frame has passed. The
// measured time counts from that press and thus includes the kneading; measure it again after
// changing any of these durations.
TEST(Shelf, TheHumansLapNeedsARestAfterKneading) {
    Lounge lounge;
    constexpr double BESIDE_HUMAN = 300;
    lounge.put_fip_on_floor(BESIDE_HUMAN);
    lounge.press_paw();
    EXPECT_EQ(lounge.human.state, Human::blissful);
    lounge.until([&] { return lounge.human.until_lap_ready <= 0; });
    constexpr double READY_AFTER = 26.4;  // in seconds; measured
    EXPECT_NEAR(lounge.play_t, READY_AFTER, 0.05);
}

// ---- the human ----

TEST(Shelf, TheHumanNoticesMovementWhileItWatches) {
    constexpr double FREE_FLOOR = 60, IN_BOX = 160, SUSPICION_BEFORE = 20;
    struct Case {
        const char* name;
        Human::State human;
        double fip_x;
        bool walks;
        double suspicion;  // the human's suspicion after a quarter of a second
    };
    // The values give the rates per second. In a quarter of a second, walking in view adds 27.5,
    // or 110 per second. While the human watches a Fip that sits or is in the box, suspicion falls
    // by 6.25, or 25 per second; while the human is busy or looks up, it falls by 10, or 40 per
    // second. Starting from 20 keeps the results above zero.
    const Case cases[] = {
        {.name = "the Fip walks", .human = Human::watching, .fip_x = FREE_FLOOR, .walks = true, .suspicion = 47.5},
        {.name = "the Fip sits", .human = Human::watching, .fip_x = FREE_FLOOR, .walks = false, .suspicion = 13.75},
        {.name = "the Fip walks in the box", .human = Human::watching,
         .fip_x = IN_BOX, .walks = true, .suspicion = 13.75},
        {.name = "the Fip walks while the human looks up", .human = Human::looking_up,
         .fip_x = FREE_FLOOR, .walks = true, .suspicion = 10},
        {.name = "the Fip sits while the human is busy", .human = Human::busy,
         .fip_x = FREE_FLOOR, .walks = false, .suspicion = 10},
    };
    for (const Case& c : cases) {
        Lounge lounge(BOX_FORT);
        lounge.set_human(c.human);
        lounge.put_fip_on_floor(c.fip_x);
        lounge.suspicion = SUSPICION_BEFORE;
        if (c.walks) lounge.hold_right();
        lounge.frames(15);
        EXPECT_NEAR(lounge.suspicion, c.suspicion, 0.01) << c.name;
    }
}

// One press of the paw in view adds 45 at once, from 50 to 95, which isn't yet a strike. The
// second press, a third of a second later, is.
TEST(Shelf, ACaughtFipSkulksBackToItsStart) {
    Lounge lounge;
    lounge.set_human(Human::watching);
    lounge.put_fip_on_floor(200);
    lounge.suspicion = 50;
    lounge.press_paw();
    EXPECT_EQ(lounge.suspicion, 95) << "the human has to notice the paw";
    lounge.frames(20);
    lounge.press_paw();
    EXPECT_EQ(lounge.strikes, 1);
    EXPECT_TRUE(lounge.fip.is_skulking);

    lounge.press_jump();
    EXPECT_TRUE(lounge.fip.on_ground) << "a caught Fip ignores the player";
    // The Fip ignores the player until it is back, so the end of this phase is the moment to
    // compare its place with the start.
    lounge.until([&] { return !lounge.fip.ignores_player(); }, 3);
    EXPECT_NEAR(lounge.fip.at.x, lounge.level.start.x, 4);
}

TEST(Shelf, TheHumanReactsToTheNoiseOfAFall) {
    constexpr size_t MUG = 0, VASE = 3;  // indices into ShelfRun::things
    struct Case {
        const char* name;  // what the human does, and what falls
        Human::State before, after;
        size_t thing;
        bool has_heard_fall = false;  // whether the human will watch after looking up
        int strikes = 0;
        double max_state_left = 100;  // at most this many seconds are left of the human's state; 100 before the fall
    };
    // A busy human stays busy but has less time left: at most 1.1 seconds after a mug and 0.25
    // after the vase, instead of nearly 100. A watching human gives a strike at once, and a
    // blissful one doesn't react. During a look up, a mug changes nothing, while the vase makes
    // the human watch immediately.
    const Case cases[] = {
        {.name = "busy, a mug", .before = Human::busy, .after = Human::busy,
         .thing = MUG, .has_heard_fall = true, .max_state_left = 1.1},
        {.name = "busy, the vase", .before = Human::busy, .after = Human::busy,
         .thing = VASE, .has_heard_fall = true, .max_state_left = 0.25},
        {.name = "watching, a mug", .before = Human::watching, .after = Human::scolding, .thing = MUG, .strikes = 1},
        {.name = "blissful, the vase", .before = Human::blissful, .after = Human::blissful, .thing = VASE},
        {.name = "waving the wand, a mug", .before = Human::waving_wand,
         .after = Human::looking_up, .thing = MUG, .has_heard_fall = true},
        {.name = "looking up, a mug", .before = Human::looking_up, .after = Human::looking_up, .thing = MUG},
        {.name = "looking up, the vase", .before = Human::looking_up, .after = Human::watching, .thing = VASE},
    };
    for (const Case& c : cases) {
        constexpr double IN_BOX = 70;  // hiding makes no difference, because the human hears the fall
        Lounge lounge(NANS_BEST_VASE);
        lounge.put_fip_on_floor(IN_BOX);
        lounge.set_human(c.before);
        lounge.knock_off(c.thing);
        lounge.wait_until_knocked(1, 3);
        EXPECT_EQ(lounge.human.state, c.after) << c.name;
        EXPECT_EQ(lounge.human.has_heard_fall, c.has_heard_fall) << c.name;
        EXPECT_EQ(lounge.strikes, c.strikes) << c.name;
        EXPECT_LE(lounge.human.state_seconds_left, c.max_state_left) << c.name;
    }
}

// ---- the feather wand ----

constexpr double NEAR_WAND = 262, WAND_SECONDS = 4.5;

// Play ends without a strike and leaves the human busy, so giving in to the wand costs the player
// time and control, but nothing else that is checked here.
TEST(Shelf, TheWandTemptsTheFipToPlay) {
    Lounge lounge(BOX_FORT);
    lounge.set_human(Human::waving_wand, WAND_SECONDS);
    lounge.put_fip_on_floor(NEAR_WAND);
    lounge.temptation = 20;
    EXPECT_TRUE(lounge.until([&] { return lounge.fip.play_seconds_left > 0; }, 1.6));

    lounge.press_jump();
    EXPECT_TRUE(lounge.fip.on_ground) << "a playing Fip ignores the player";
    lounge.until([&] { return !lounge.fip.ignores_player(); }, 4);
    EXPECT_EQ(lounge.human.state, Human::busy);
    EXPECT_EQ(lounge.strikes, 0);
}

// The counterpart of the test above, with the same temptation and the same 1.6 seconds. Only the
// place differs, so keep these numbers equal in both tests; otherwise a failure to play could be
// due to the shorter time.
TEST(Shelf, TheWandDoesNotTemptAFipInTheBox) {
    constexpr double IN_BOX = 200;
    Lounge lounge(BOX_FORT);
    lounge.set_human(Human::waving_wand, WAND_SECONDS);
    lounge.put_fip_on_floor(IN_BOX);
    lounge.temptation = 20;
    EXPECT_FALSE(lounge.until([&] { return lounge.fip.play_seconds_left > 0; }, 1.6));
}

// The noise has to end the waving, not the wand's own time. Even if both waits last as long as
// they may, 1 + 2 = 3 seconds, 1.5 of the 4.5 seconds remain. The high temptation makes the play
// start early enough for this.
TEST(Shelf, TheFipObeysAgainAsSoonAsTheHumanPutsTheWandAway) {
    Lounge lounge(BOX_FORT);
    lounge.set_human(Human::waving_wand, WAND_SECONDS);
    lounge.put_fip_on_floor(NEAR_WAND);
    lounge.temptation = 99;
    lounge.until([&] { return lounge.fip.play_seconds_left > 0; }, 1);

    // The human puts the wand away because of a noise.
    lounge.knock_off(0);
    lounge.wait_until_knocked(1, 2);
    EXPECT_EQ(lounge.human.state, Human::looking_up);
    lounge.press_jump();
    EXPECT_FALSE(lounge.fip.on_ground) << "the Fip has to jump";
}

// ---- hints ----

TEST(Shelf, HintsSayWhatIsNeededNow) {
    Lounge lounge(MORNING_MISCHIEF);
    // Looks up the hint anew at each call. It needs a current hint, because the result serves as
    // an index; where none is expected, the test compares current_hint with NO_HINT instead. No
    // frame is played in this test, so the hints have to follow the state directly.
    const auto hint = [&] { return HINTS[lounge.current_hint()]; };
    lounge.set_human(Human::busy);
    EXPECT_EQ(hint(), "Use the up arrow to jump onto a shelf.");
    lounge.put_fip_beside(0);
    EXPECT_EQ(hint(), "Walk next to the mug and press the paw to swat it off!");
    lounge.set_human(Human::looking_up);
    EXPECT_EQ(hint(), "When they look up, stop moving and sit still!");

    // Do what the first two hints say.
    lounge.set_human(Human::busy);
    // The Fip still stands beside the mug, so the paw has something to swat. With both deeds done,
    // their hints no longer appear, even though the Fip is in the same situation as before.
    lounge.press_paw();
    lounge.press_jump();
    EXPECT_EQ(hint(), "Knock things off while your human is busy.");

    constexpr double JUST_AFTER_HINTS_END = 46;
    lounge.play_t = JUST_AFTER_HINTS_END;
    EXPECT_EQ(lounge.current_hint(), NO_HINT) << "hints have to stop after a while";
    EXPECT_EQ(Lounge(BOOK_CLUB).current_hint(), NO_HINT) << "only the first level has hints";
}

// ---- the end ----

TEST(Shelf, StarsAndBiscuitsDependOnFallenThingsAndStrikes) {
    struct Case {
        const char* name;
        int strikes = 0;
        bool all_things_fall = false;  // otherwise, the ball of yarn stays on its shelf
        Outcome outcome;
        Ending ending;
    };
    // This level has 5 things and a goal of 4. Each star is worth 5 biscuits, and the fifth thing
    // 2 more: 14 + 3 * 5 = 29 for all things, 12 + 2 * 5 = 22 without the yarn. Running out of
    // time with the goal reached still wins, but being caught doesn't, and then 6 biscuits remain.
    const Case cases[] = {
        {.name = "all things, never caught", .all_things_fall = true, .outcome = Outcome::won,
         .ending = {.won = true, .stars = 3, .biscuits = 14 + 15}},
        {.name = "caught twice, one thing left", .strikes = 2, .outcome = Outcome::won,
         .ending = {.won = true, .stars = 1, .biscuits = 12 + 5}},
        {.name = "out of time with enough", .outcome = Outcome::out_of_time,
         .ending = {.won = true, .stars = 2, .biscuits = 12 + 10}},
        {.name = "caught with enough", .strikes = 3, .outcome = Outcome::caught,
         .ending = {.won = false, .stars = 0, .biscuits = 6}},
    };
    for (const Case& c : cases) {
        constexpr size_t YARN = 3;  // index into ShelfRun::things
        Lounge lounge(BOOK_CLUB);
        // A blissful human doesn't react to falls, so the strikes stay as the case sets them. With
        // a watching human, the falls would add strikes of their own.
        lounge.set_human(Human::blissful);
        lounge.strikes = c.strikes;
        int falling_things = 0;
        for (size_t thing = 0; thing < lounge.things.size(); thing++) {
            if (thing == YARN && !c.all_things_fall) continue;
            lounge.knock_off(thing);
            falling_things++;
        }
        lounge.wait_until_knocked(falling_things, 3);
        lounge.end_level(c.outcome);
        lounge.end_level(Outcome::won);  // must have no effect after the end
        EXPECT_TRUE(lounge.ending == c.ending)
            << c.name << ": " << lounge.ending->stars << " stars, " << lounge.ending->biscuits << " biscuits";
        // One result in spite of two calls shows that the level isn't paid twice.
        EXPECT_EQ(lounge.results.size(), 1u) << c.name;
    }
}

TEST(Shelf, TheThirdStrikeEndsTheLevelUnlessTheTimeRunsOutFirst) {
    struct Case {
        double seconds_left;
        Outcome outcome;
    };
    const Case cases[] = {
        {.seconds_left = 10, .outcome = Outcome::caught},
        {.seconds_left = 0.5, .outcome = Outcome::out_of_time},
    };
    // The third strike doesn't end the level at once; the ending follows a little later, and the
    // clock runs on meanwhile. With 0.5 seconds left, the strike comes within 0.4 seconds, and
    // then time runs out before the ending for being caught. With 10 seconds left, that ending
    // comes first.
    for (const Case& c : cases) {
        Lounge lounge;
        lounge.play_t = lounge.level.time_limit - c.seconds_left;
        lounge.strikes = 2;
        lounge.set_human(Human::watching);
        lounge.knock_off(0);  // the human hears the fall and catches the Fip
        lounge.until([&] { return lounge.strikes == 3; }, 0.4);
        lounge.until([&] { return lounge.ending.has_value(); }, 2);
        EXPECT_EQ(lounge.outcome, c.outcome);
    }
}

// The seeds 1 to 10 are fixed, so the runs differ from each other but not from one execution of
// the test to the next. The built-in player may fail to win two of the ten runs of a level, yet
// each run has to end within 90 seconds.
TEST(Shelf, TheBuiltInPlayerClearsEveryLevel) {
    constexpr uint32_t RUNS = 10;  // number of runs for each level
    constexpr int MIN_WON = 8, MIN_KNEADS = 5;
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        int won = 0, kneads = 0;
        for (uint32_t seed = 1; seed <= RUNS; seed++) {
            Lounge lounge(level, /* demo */ true, seed);
            EXPECT_TRUE(lounge.until([&] { return lounge.ending.has_value(); }, 90));
            if (lounge.outcome == Outcome::won) won++;
            // Counts purrs over all runs of the level, so five means one for every two runs on
            // average; a single run may have none.
            kneads += lounge.heard["purr"];
        }
        EXPECT_GE(won, MIN_WON) << level;
        EXPECT_GE(kneads, MIN_KNEADS) << level;
    }
}

}  // namespace
}  // namespace tuft::zovuz_edazo
