#include "games/zovuz_edazo/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::zovuz_edazo {
namespace {

using Outcome = ShelfRun::Outcome;

// A level in play, and shortcuts to set up a situation.
struct Lounge : Played<ShelfRun> {
    explicit Lounge(int level = 0, bool demo = false, uint32_t seed = 5)
        : Played({.level_index = level, .demo = demo, .seed = seed}) {}

    using ShelfRun::press;
    void press(const char* name) {
        key(name, true);
        key(name, false);
    }
    void put_fip(double x, double y = GROUND_Y, int platform = ON_FLOOR) {
        fip.at = {x, y};
        fip.platform = platform;
    }
    // Puts the Fip to the left of a thing, where its paw can reach the thing.
    void put_fip_beside(size_t thing) { put_fip(things[thing].at.x - 22, things[thing].at.y, things[thing].platform); }
    void set_human(Human::State state, double seconds = 100) {
        human.state = state;
        human.state_left = seconds;
    }
    // Makes a thing fall to the floor, past all shelves.
    void drop(size_t thing) {
        things[thing].state = Thing::falling;
        things[thing].at.x = 350;
    }
};

// ---- moving ----

TEST(Shelf, AJumpIsAsHighAsTheShelvesNeed) {
    Lounge lounge;
    lounge.set_human(Human::busy);
    lounge.press("ArrowUp");
    double highest_y = GROUND_Y;
    lounge.until([&] {
        highest_y = std::min(highest_y, lounge.fip.at.y);
        return lounge.fip.on_ground;
    });
    EXPECT_NEAR(GROUND_Y - highest_y, 140.2, 0.3);
}

TEST(Shelf, APushedThingSlidesOrRolls) {
    for (const auto& [item, distance] : {std::pair{Item::mug, 111.0}, {Item::yarn, 278.0}}) {
        Lounge lounge;
        lounge.set_human(Human::busy);
        lounge.put_fip(40);
        Thing& thing = lounge.things[0];
        thing = {.item = item, .colour = {}, .at = {60, GROUND_Y}, .platform = ON_FLOOR};
        lounge.press(" ");
        lounge.until([&] { return thing.state == Thing::resting; });
        EXPECT_NEAR(thing.at.x - 60, distance, 1);
    }
}

TEST(Shelf, LevelsHaveMoreThingsThanTheirGoalNeeds) {
    struct Case {
        size_t things;
        int goal;
    };
    const Case CASES[] = {{3, 3}, {5, 4}, {6, 5}, {6, 5}, {7, 6}, {10, 8}};
    for (int level = 0; level < 6; level++) {
        EXPECT_EQ(LEVELS[level].items.size(), CASES[level].things);
        EXPECT_EQ(LEVELS[level].goal, CASES[level].goal);
    }
}

TEST(Shelf, PlatformsHoldTheFipFromAboveAndForgiveTheirEdges) {
    struct Case {
        double x;
        bool holds;
    };
    for (const Case& it : {Case{27, true}, {253.5, true}, {255, false}, {25, false}}) {
        Lounge lounge;
        lounge.set_human(Human::busy);
        lounge.put_fip(it.x, 470, 0);
        lounge.frames(2);
        EXPECT_EQ(lounge.fip.on_ground, it.holds) << "stands at " << it.x;

        lounge.put_fip(it.x, GROUND_Y);
        lounge.fip.on_ground = true;
        lounge.press("ArrowUp");
        lounge.until([&] { return lounge.fip.on_ground; });
        EXPECT_EQ(lounge.fip.platform, it.holds ? 0 : ON_FLOOR) << "jumps at " << it.x;
    }
}

TEST(Shelf, DroppingPassesOneShelfButNotTheNext) {
    Lounge lounge(2);
    lounge.put_fip(200, 350, 1);
    lounge.press("ArrowDown");
    lounge.until([&] { return lounge.fip.on_ground; });
    EXPECT_EQ(lounge.fip.platform, 0);
}

TEST(Shelf, APushRunsThroughARowOfThings) {
    Lounge lounge(2);
    lounge.set_human(Human::busy);
    lounge.things[1].at.x = 172;  // side by side, behind the first mug
    lounge.things[2].at.x = 196;
    lounge.put_fip_beside(0);
    lounge.press(" ");
    lounge.frames(60);
    for (size_t i = 0; i < 3; i++) EXPECT_GT(lounge.things[i].at.x, LEVELS[2].items[i].x - 40) << i;
    EXPECT_GT(lounge.things[2].at.x, 230);
    EXPECT_GE(lounge.heard["thud"], 2);
}

// ---- the lap ----

TEST(Shelf, TheFipHopsOntoTheLapAndDownAgain) {
    for (const double x : {290.0, 384.0}) {
        Lounge lounge;
        lounge.put_fip(x);
        lounge.press(" ");
        bool was_on_lap = false;
        double longest_step = 0;  // in one frame
        Vec2 previous = lounge.fip.at;
        lounge.until([&] {
            const Fip& fip = lounge.fip;
            was_on_lap |= fip.on_ground && fip.at == LAP;
            longest_step = std::max(longest_step, distance(previous, fip.at));
            previous = fip.at;
            return fip.knead_left <= 0;
        });
        EXPECT_TRUE(was_on_lap && lounge.fip.on_floor()) << x;
        EXPECT_LT(longest_step, 12) << x;
        EXPECT_NEAR(lounge.play_t, 1.2, 0.03);
    }
}

TEST(Shelf, TheLapNeedsARestAfterKneading) {
    Lounge lounge;
    lounge.put_fip(300);
    lounge.press(" ");
    EXPECT_EQ(lounge.human.state, Human::blissful);
    lounge.until([&] { return lounge.human.until_lap_ready <= 0; });
    EXPECT_NEAR(lounge.play_t, 26.4, 0.05);
}

// ---- the human ----

TEST(Shelf, TheHumanNoticesMovementWhileItWatches) {
    struct Case {
        const char* what;
        Human::State state;
        double x;
        bool walks;
        double suspicion;  // after a quarter of a second; it begins at 20
    };
    for (const Case& it : {Case{"walks", Human::watching, 60, true, 47.5},
                           {"sits", Human::watching, 60, false, 13.75},
                           {"walks in the box", Human::watching, 160, true, 13.75},
                           {"walks while the human looks up", Human::looking_up, 60, true, 10},
                           {"sits unseen", Human::busy, 60, false, 10}}) {
        Lounge lounge(3);
        lounge.set_human(it.state);
        lounge.put_fip(it.x);
        lounge.suspicion = 20;
        if (it.walks) lounge.key("ArrowRight", true);
        lounge.frames(15);
        EXPECT_NEAR(lounge.suspicion, it.suspicion, 0.01) << it.what;
    }
}

TEST(Shelf, ACaughtFipSkulksBackToItsStart) {
    Lounge lounge;
    lounge.set_human(Human::watching);
    lounge.put_fip(200);
    lounge.suspicion = 50;
    lounge.press(" ");
    EXPECT_EQ(lounge.suspicion, 95);
    lounge.frames(20);
    lounge.press(" ");
    EXPECT_EQ(lounge.strikes, 1);
    EXPECT_TRUE(lounge.fip.is_skulking);
    lounge.press("ArrowUp");
    EXPECT_TRUE(lounge.fip.on_ground) << "it should ignore the player";
    lounge.until([&] { return !lounge.fip.ignores_player(); }, 3);
    EXPECT_NEAR(lounge.fip.at.x, LEVELS[0].start.x, 4);
}

TEST(Shelf, TheHumanHearsWhatFalls) {
    struct Case {
        const char* what;
        Human::State before, after;
        bool is_precious, has_heard_fall;
        int strikes;
    };
    for (const Case& it : {Case{"busy", Human::busy, Human::busy, false, true, 0},
                           {"busy, the vase", Human::busy, Human::busy, true, true, 0},
                           {"watching", Human::watching, Human::scolding, false, false, 1},
                           {"blissful", Human::blissful, Human::blissful, true, false, 0},
                           {"waving the wand", Human::waving_wand, Human::looking_up, false, true, 0},
                           {"looking up", Human::looking_up, Human::looking_up, false, false, 0},
                           {"looking up, the vase", Human::looking_up, Human::watching, true, false, 0}}) {
        Lounge lounge(4);
        lounge.put_fip(70);  // in the box, which doesn't help against noise
        lounge.set_human(it.before);
        const size_t mug = 0, vase = 3;
        lounge.drop(it.is_precious ? vase : mug);
        lounge.until([&] { return lounge.knocked == 1; }, 3);
        EXPECT_EQ(lounge.human.state, it.after) << it.what;
        EXPECT_EQ(lounge.human.has_heard_fall, it.has_heard_fall) << it.what;
        EXPECT_EQ(lounge.strikes, it.strikes) << it.what;

        double max_state_left = 100;
        if (it.before == Human::busy) max_state_left = it.is_precious ? 0.25 : 1.1;
        EXPECT_LE(lounge.human.state_left, max_state_left) << it.what;
    }
}

// ---- the feather wand ----

TEST(Shelf, TheWandTemptsTheFipUnlessItHides) {
    for (const bool hides : {true, false}) {
        Lounge lounge(3);
        lounge.set_human(Human::waving_wand, 4.5);
        lounge.put_fip(hides ? 200 : 262);
        lounge.temptation = 20;
        lounge.until([&] { return lounge.fip.play_left > 0; }, 1.6);
        EXPECT_EQ(lounge.fip.play_left > 0, !hides);
        if (hides) continue;
        lounge.press("ArrowUp");
        EXPECT_TRUE(lounge.fip.on_ground) << "it should ignore the player";
        lounge.until([&] { return !lounge.fip.ignores_player(); }, 4);
        EXPECT_EQ(lounge.human.state, Human::busy);
        EXPECT_EQ(lounge.strikes, 0);
    }
}

TEST(Shelf, TheFipListensAgainAsSoonAsTheWandIsPutAway) {
    Lounge lounge(3);
    lounge.set_human(Human::waving_wand, 4.5);
    lounge.put_fip(262);
    lounge.temptation = 99;
    lounge.until([&] { return lounge.fip.play_left > 0; }, 1);
    lounge.drop(0);
    lounge.until([&] { return lounge.knocked == 1; }, 2);
    EXPECT_EQ(lounge.human.state, Human::looking_up);
    lounge.press("ArrowUp");
    EXPECT_FALSE(lounge.fip.on_ground);
}

// ---- hints ----

TEST(Shelf, HintsSayWhatIsNeededNow) {
    Lounge lounge;
    lounge.set_human(Human::busy);
    EXPECT_EQ(HINTS[lounge.current_hint()], "Use the up arrow to jump onto a shelf.");
    lounge.put_fip_beside(0);
    EXPECT_EQ(HINTS[lounge.current_hint()], "Walk next to the mug and press the paw to swat it off!");
    lounge.set_human(Human::looking_up);
    EXPECT_EQ(HINTS[lounge.current_hint()], "When they look up, stop moving and sit still!");
    lounge.set_human(Human::busy);
    lounge.press(" ");
    lounge.press("ArrowUp");
    EXPECT_EQ(HINTS[lounge.current_hint()], "Knock things off while your human is busy.");
    lounge.play_t = 46;
    EXPECT_EQ(lounge.current_hint(), NO_HINT);
    EXPECT_EQ(Lounge(1).current_hint(), NO_HINT);
}

// ---- the end ----

TEST(Shelf, PaysWhatWasEarned) {
    struct Case {
        const char* what;
        int strikes;
        bool drops_all;
        Outcome why;
        Ending ending;
    };
    for (const Case& it :
         {Case{"all things, never caught", 0, true, Outcome::won, {.won = true, .stars = 3, .biscuits = 14 + 15}},
          {"caught twice, one thing left", 2, false, Outcome::won, {.won = true, .stars = 1, .biscuits = 12 + 5}},
          {"out of time with enough", 0, false, Outcome::out_of_time, {.won = true, .stars = 2, .biscuits = 12 + 10}},
          {"caught with enough", 3, false, Outcome::caught, {.won = false, .stars = 0, .biscuits = 6}}}) {
        Lounge lounge(1);
        lounge.set_human(Human::blissful);
        for (size_t i = 0; i < lounge.things.size(); i++) {
            if (it.drops_all || i != 3) lounge.drop(i);
        }
        lounge.strikes = it.strikes;
        const int dropped = it.drops_all ? 5 : 4;
        lounge.until([&] { return lounge.knocked == dropped; }, 3);
        lounge.end_level(it.why);
        lounge.end_level(Outcome::won);  // has no effect any more
        EXPECT_TRUE(lounge.ending == it.ending)
            << it.what << ": " << lounge.ending->stars << " stars, " << lounge.ending->biscuits << " biscuits";
        EXPECT_EQ(lounge.results.size(), 1u) << it.what;
    }
}

TEST(Shelf, TheThirdStrikeEndsTheLevelUnlessTheTimeRunsOutFirst) {
    for (const double seconds_left : {10.0, 0.5}) {
        Lounge lounge;
        lounge.play_t = LEVELS[0].time_limit - seconds_left;
        lounge.strikes = 2;
        lounge.set_human(Human::watching);
        lounge.drop(0);
        lounge.until([&] { return lounge.strikes == 3; }, 0.4);
        lounge.until([&] { return lounge.ending.has_value(); }, 2);
        EXPECT_EQ(lounge.outcome, seconds_left > 1 ? Outcome::caught : Outcome::out_of_time);
    }
}

TEST(Shelf, TheBuiltInPlayerClearsEveryLevel) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        int won = 0, kneads = 0;
        for (uint32_t seed = 1; seed <= 10; seed++) {
            Lounge lounge(level, true, seed);
            EXPECT_TRUE(lounge.until([&] { return lounge.ending.has_value(); }, 90));
            won += lounge.outcome == Outcome::won;
            kneads += lounge.heard["purr"];
        }
        EXPECT_GE(won, 8) << level;
        EXPECT_GE(kneads, 5) << level;
    }
}

}  // namespace
}  // namespace tuft::zovuz_edazo
