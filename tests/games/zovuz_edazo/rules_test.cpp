// Zovuz Edazo's rules: how far things fly, what the human notices, and what a level pays.
#include "games/zovuz_edazo/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::zovuz_edazo {
namespace {

struct Lounge : Played<ShelfRun> {
    explicit Lounge(int level = 0, bool demo = false, uint32_t seed = 5) : Played({.level_index = level, .demo = demo, .seed = seed}) {}

    using ShelfRun::press;
    void press(const char* name) { key(name, true); key(name, false); }
    void put(double x, double y = GROUND_Y, int board = ON_FLOOR) { fip.at = {x, y}, fip.board = board; }
    void put_before(size_t thing) { put(things[thing].at.x - 22, things[thing].at.y, things[thing].board); }
    void be(Human::State state, double seconds = 100) { human.state = state, human.seconds_left = seconds; }
    // The thing is on its way down.
    void drop(size_t thing) { things[thing].state = Thing::falls, things[thing].at.x = 350; }
    void drop_all() {
        for (size_t i = 0; i < things.size(); i++) drop(i);
    }
};

TEST(Shelf, JumpsSlidesAndTimesAreWhatTheLevelsAreBuiltFor) {
    Lounge p;
    double highest = GROUND_Y;
    p.be(Human::busy);
    p.press("ArrowUp");
    p.until([&] { return highest = std::min(highest, p.fip.at.y), p.fip.on_ground; });
    EXPECT_NEAR(GROUND_Y - highest, 140.2, 0.3);

    for (const auto& [item, way] : {std::pair{Item::mug, 111.0}, {Item::yarn, 278.0}}) {
        Lounge q;
        q.be(Human::busy);
        q.put(40);
        q.things[0] = {.item = item, .colour = {}, .at = {60, GROUND_Y}, .board = ON_FLOOR};
        q.press(" ");
        q.until([&] { return q.things[0].state == Thing::rests; });
        EXPECT_NEAR(q.things[0].at.x - 60, way, 1);
    }

    const int goals[][2] = {{3, 3}, {5, 4}, {6, 5}, {6, 5}, {7, 6}, {10, 8}};
    for (int i = 0; i < 6; i++) {
        EXPECT_EQ(LEVELS[i].items.size(), size_t(goals[i][0]));
        EXPECT_EQ(LEVELS[i].goal, goals[i][1]);
    }

    Lounge lap;
    lap.put(300);
    lap.press(" ");
    EXPECT_EQ(lap.human.state, Human::bliss);
    lap.until([&] { return lap.human.lap <= 0; });
    EXPECT_NEAR(lap.play_t, 26.4, 0.05);
}

TEST(Shelf, TheFipHopsOntoTheLapAndDownAgain) {
    for (const double x : {290.0, 384.0}) {
        Lounge p;
        p.put(x);
        p.press(" ");
        bool kneaded = false;
        double farthest = 0;
        Vec2 before = p.fip.at;
        p.until([&] {
            kneaded |= p.fip.on_ground && p.fip.at == LAP;
            farthest = std::max(farthest, distance(std::exchange(before, p.fip.at), p.fip.at));
            return p.fip.kneads <= 0;
        });
        EXPECT_TRUE(kneaded && p.fip.on_floor()) << x;
        EXPECT_LT(farthest, 12) << x << ": in a frame";
        EXPECT_NEAR(p.play_t, 1.2, 0.03);
    }
}

TEST(Shelf, APushRunsThroughARowOfThings) {
    Lounge p(2);
    p.be(Human::busy);
    p.things[1].at.x = 172, p.things[2].at.x = 196;  // side by side behind the first mug
    p.put_before(0);
    p.press(" ");
    p.frames(60);
    for (size_t i = 0; i < 3; i++) EXPECT_GT(p.things[i].at.x, LEVELS[2].items[i].x - 40) << i;
    EXPECT_GT(p.things[2].at.x, 230);
    EXPECT_GE(p.heard["thud"], 2);
}

TEST(Shelf, ShelvesHoldWhoComesFromAboveAndForgiveTheirEdges) {
    struct Case {
        double x;
        bool holds;
    };
    for (const Case& c : {Case{27, true}, {253.5, true}, {255, false}, {25, false}}) {
        Lounge p;
        p.be(Human::busy);
        p.put(c.x, 470, 0);
        p.frames(2);
        EXPECT_EQ(p.fip.on_ground, c.holds) << "walks " << c.x;
        p.put(c.x, GROUND_Y);
        p.fip.on_ground = true;
        p.press("ArrowUp");
        p.until([&] { return p.fip.on_ground; });
        EXPECT_EQ(p.fip.board, c.holds ? 0 : ON_FLOOR) << "jumps " << c.x;
    }
    Lounge p(2);  // dropping passes one shelf, not the next
    p.put(200, 350, 1);
    p.press("ArrowDown");
    p.until([&] { return p.fip.on_ground; });
    EXPECT_EQ(p.fip.board, 0);
}

TEST(Shelf, TheHumanNoticesWhatMovesWhileItWatches) {
    struct Case {
        const char* what;
        Human::State state;
        double x;
        bool walks;
        double suspicion;  // it begins with 20; a quarter of a second later
    };
    for (const Case& c : {Case{"walks", Human::watch, 60, true, 47.5}, {"sits", Human::watch, 60, false, 13.75},
                          {"walks in the box", Human::watch, 160, true, 13.75},
                          {"walks while the human looks up", Human::warn, 60, true, 10}, {"sits unseen", Human::busy, 60, false, 10}}) {
        Lounge p(3);
        p.be(c.state);
        p.put(c.x);
        p.suspicion = 20;
        if (c.walks) p.key("ArrowRight", true);
        p.frames(15);
        EXPECT_NEAR(p.suspicion, c.suspicion, 0.01) << c.what;
    }
    Lounge p;
    p.be(Human::watch);
    p.put(200);
    p.suspicion = 50;
    p.press(" ");
    EXPECT_EQ(p.suspicion, 95);
    p.frames(20);
    p.press(" ");
    EXPECT_EQ(p.strikes, 1);
    EXPECT_TRUE(p.fip.skulks);
    p.press("ArrowUp");
    EXPECT_TRUE(p.fip.on_ground) << "it doesn't listen";
    p.until([&] { return !p.fip.busy(); }, 3);
    EXPECT_NEAR(p.fip.at.x, LEVELS[0].start.x, 4);
}

TEST(Shelf, TheHumanHearsWhatFalls) {
    struct Case {
        const char* what;
        Human::State before, after;
        bool precious, heard;
        int strikes;
    };
    for (const Case& c : {Case{"busy", Human::busy, Human::busy, false, true, 0}, {"busy, the vase", Human::busy, Human::busy, true, true, 0},
                          {"watching", Human::watch, Human::scold, false, false, 1}, {"in bliss", Human::bliss, Human::bliss, true, false, 0},
                          {"at the wand", Human::wand, Human::warn, false, true, 0}, {"looking up", Human::warn, Human::warn, false, false, 0},
                          {"looking up, the vase", Human::warn, Human::watch, true, false, 0}}) {
        Lounge p(4);
        p.put(70);  // in the box, which helps nobody now
        p.be(c.before);
        const size_t thing = c.precious ? 3 : 0;
        p.drop(thing);
        p.until([&] { return p.knocked == 1; }, 3);
        EXPECT_EQ(p.human.state, c.after) << c.what;
        EXPECT_EQ(p.human.heard, c.heard) << c.what;
        EXPECT_EQ(p.strikes, c.strikes) << c.what;
        EXPECT_LE(p.human.seconds_left, c.before != Human::busy ? 100 : c.precious ? 0.25 : 1.1) << c.what;
    }
}

TEST(Shelf, TheWandDrawsTheFipAwayUnlessItHides) {
    for (const bool hides : {true, false}) {
        Lounge p(3);
        p.be(Human::wand, 4.5);
        p.put(hides ? 200 : 262);
        p.tempted = 20;
        p.until([&] { return p.fip.plays > 0; }, 1.6);
        EXPECT_EQ(p.fip.plays > 0, !hides);
        if (hides) continue;
        p.press("ArrowUp");
        EXPECT_TRUE(p.fip.on_ground) << "it doesn't listen";
        p.until([&] { return !p.fip.busy(); }, 4);
        EXPECT_EQ(p.human.state, Human::busy);
        EXPECT_EQ(p.strikes, 0);
    }
}

TEST(Shelf, TheFipListensAgainAsSoonAsTheWandIsPutAway) {
    Lounge p(3);
    p.be(Human::wand, 4.5);
    p.put(262);
    p.tempted = 99;
    p.until([&] { return p.fip.plays > 0; }, 1);
    p.drop(0);
    p.until([&] { return p.knocked == 1; }, 2);
    EXPECT_EQ(p.human.state, Human::warn);
    p.press("ArrowUp");
    EXPECT_FALSE(p.fip.on_ground);
}

TEST(Shelf, TeachesWhatIsNeededNow) {
    Lounge p;
    p.be(Human::busy);
    EXPECT_EQ(HINTS[p.lesson()], "Use the up arrow to jump onto a shelf.");
    p.put_before(0);
    EXPECT_EQ(HINTS[p.lesson()], "Walk next to the mug and press the paw to swat it off!");
    p.be(Human::warn);
    EXPECT_EQ(HINTS[p.lesson()], "When they look up, stop moving and sit still!");
    p.be(Human::busy);
    p.press(" ");
    p.press("ArrowUp");
    EXPECT_EQ(HINTS[p.lesson()], "Knock things off while your human is busy.");
    p.play_t = 46;
    EXPECT_EQ(p.lesson(), -1);
    EXPECT_EQ(Lounge(1).lesson(), -1);
}

TEST(Shelf, PaysWhatWasEarned) {
    struct Case {
        const char* what;
        int strikes;
        bool all;
        ShelfRun::Outcome why;
        Ending ending;
    };
    for (const Case& c : {Case{"all of it, unseen", 0, true, ShelfRun::Outcome::won, {.won = true, .stars = 3, .biscuits = 14 + 15}},
                          {"caught twice, one left", 2, false, ShelfRun::Outcome::won, {.won = true, .stars = 1, .biscuits = 12 + 5}},
                          {"out of time with enough", 0, false, ShelfRun::Outcome::time, {.won = true, .stars = 2, .biscuits = 12 + 10}},
                          {"caught with enough", 3, false, ShelfRun::Outcome::caught, {.won = false, .stars = 0, .biscuits = 6}}}) {
        Lounge p(1);
        p.be(Human::bliss);
        for (size_t i = 0; i < p.things.size(); i++)
            if (c.all || i != 3) p.drop(i);
        p.strikes = c.strikes;
        p.until([&] { return p.knocked == 5 - !c.all; }, 3);
        p.end_level(c.why);
        p.end_level(ShelfRun::Outcome::won);
        EXPECT_TRUE(p.ending == c.ending) << c.what << ": " << p.ending->stars << " stars, " << p.ending->biscuits << " biscuits";
        EXPECT_EQ(p.results.size(), 1u) << c.what;
    }
}

TEST(Shelf, TheThirdStrikeEndsTheLevelUnlessSomethingElseDoes) {
    for (const double left : {10.0, 0.5}) {
        Lounge p;
        p.play_t = LEVELS[0].time_limit - left;
        p.strikes = 2;
        p.be(Human::watch);
        p.drop(0);
        p.until([&] { return p.strikes == 3; }, 0.4);
        p.until([&] { return p.ending.has_value(); }, 2);
        EXPECT_EQ(p.outcome, left > 1 ? ShelfRun::Outcome::caught : ShelfRun::Outcome::time);
    }
}

TEST(Shelf, TheBuiltInPlayerClearsEveryLevel) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        int won = 0, kneads = 0;
        for (uint32_t seed = 1; seed <= 10; seed++) {
            Lounge p(level, true, seed);
            EXPECT_TRUE(p.until([&] { return p.ending.has_value(); }, 90));
            won += p.outcome == ShelfRun::Outcome::won;
            kneads += p.heard["purr"];
        }
        EXPECT_GE(won, 8) << level;
        EXPECT_GE(kneads, 5) << level;
    }
}

}  // namespace
}  // namespace tuft::zovuz_edazo
