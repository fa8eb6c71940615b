// Divovo Dorar: the robot's ways and mishaps, the player's wishes, and what a ride pays.
#include <gtest/gtest.h>

#include "games/hoover/ride/rules.h"
#include "support/played.h"

namespace tuft::hoover {
namespace {

struct Ridden : Played<RideRun> {
    explicit Ridden(int level, bool demo = false) : Played({.level_index = level, .demo = demo}) {}

    void down(Vec2 at, int id = 1) { touch(TouchPhase::down, {id, at}); }
    void up(int id = 1) { touch(TouchPhase::up, {id, {}}); }
    bool sets_off() {
        return until([&] { return ride.robot.state == Robot::drives; }, 2);
    }
    bool gets(Robot::State state, double seconds = 5) {
        return until([&] { return ride.robot.state == state; }, seconds);
    }
};

TEST(Ride, GoesTheSameWayEachTime) {
    struct Row {
        int kept, hiccups;
        double seconds, quickest;  // where nobody steers; where the built-in player does, it may take so long
    };
    static constexpr Row ROWS[] = {{2, 0, 37.1, 20}, {4, 0, 39.1, 20}, {2, 0, 41.1, 20}, {3, 4, 43.1, 22}, {3, 3, 47.1, 26}, {3, 3, 49.1, 26}};
    for (size_t i = 0; i < std::size(ROWS); i++) {
        const RideRecord alone = simulate(RIDE_LEVELS[i], {.player = false}), steered = simulate(RIDE_LEVELS[i]);
        EXPECT_EQ(alone.score.kept, ROWS[i].kept) << i;
        EXPECT_EQ(alone.hiccups, ROWS[i].hiccups) << i;
        EXPECT_EQ(alone.seconds, ROWS[i].seconds) << i;
        EXPECT_EQ(steered.score.stars, 3) << i;
        EXPECT_LT(steered.seconds, ROWS[i].quickest) << i;
        EXPECT_TRUE(alone.done && steered.done);
        EXPECT_EQ(steered, simulate(RIDE_LEVELS[i]));
    }
    static constexpr std::pair<Toy, Vec2> TOYS[] = {
        {Toy::feather, {313.574, 180.126}}, {Toy::mouse, {63.870, 293.393}}, {Toy::mouse, {191.622, 545.989}}, {Toy::treat, {168.109, 174.284}}};
    const Ride first(RIDE_LEVELS[0]);
    ASSERT_EQ(first.toys.size(), std::size(TOYS));
    for (size_t i = 0; i < std::size(TOYS); i++) {
        EXPECT_EQ(first.toys[i].kind, TOYS[i].first);
        EXPECT_LT(distance(first.toys[i].at, TOYS[i].second), 0.001);
    }
}

TEST(Ride, HasItsMishaps) {
    struct Case {
        Ride::Mishap what;
        Robot::State state;
        int hiccups;
        double seconds;  // until it drives again
        bool falls;
        const char* sound;
    };
    for (const Case& c : {Case{Ride::Mishap::spin, Robot::spins, 0, 1.3, false, "spin"},
                          {Ride::Mishap::jam, Robot::jams, 1, 1.9, false, "jam"},
                          {Ride::Mishap::dock, Robot::docks, 1, 3.3, false, "dock"},
                          {Ride::Mishap::edge, Robot::at_edge, 1, 1.6, true, "cliff"},
                          {Ride::Mishap::stuck, Robot::stuck, 1, 3.0, true, "fall"}}) {
        Ridden p(4);  // it has all of them
        ASSERT_TRUE(p.sets_off());
        p.ride.bring_on(c.what);
        ASSERT_TRUE(p.gets(c.state, 0.1)) << c.sound;
        EXPECT_EQ(p.heard[c.sound], 1);
        EXPECT_EQ(p.ride.hiccups, c.hiccups);
        EXPECT_EQ(p.ride.fip.aboard, !c.falls);
        const double began = p.play_t;
        ASSERT_TRUE(p.until([&] { return p.ride.robot.state == Robot::drives || p.ride.robot.state == Robot::waits; }, 5)) << c.sound;
        EXPECT_NEAR(p.play_t - began, c.seconds, 0.06) << c.sound;
        ASSERT_TRUE(p.until([&] { return p.ride.fip.aboard; }, 5)) << c.sound;
        EXPECT_EQ(p.heard["hopon"], c.falls);
    }
}

TEST(Ride, HasDifferentWallsOnEachLevel) {
    // The gate before the stairs and the sofa's seat are solid where the level doesn't open them.
    Ridden p(0);
    ASSERT_TRUE(p.sets_off());
    for (const Ride::Mishap what : {Ride::Mishap::edge, Ride::Mishap::stuck}) {
        p.ride.bring_on(what);
        p.frames(2);
        EXPECT_EQ(p.ride.robot.state, Robot::bounces);
        EXPECT_TRUE(p.ride.fip.aboard);
    }
    EXPECT_EQ(p.ride.hiccups, 0);
    EXPECT_EQ(p.ride.bumps, 2);
}

TEST(Ride, TurnsToTheFingerAndNoFasterThanItCan) {
    Ridden p(0);
    ASSERT_TRUE(p.sets_off());
    p.down({350, 560});
    p.frames(1);
    const double before = p.ride.robot.heading;
    p.frames(6);
    EXPECT_NEAR(p.ride.robot.heading - before, 6 * p.ride.level.turn / 60, 1e-9) << "clockwise, to the right";
    p.down({50, 560}, 2);
    p.up(1);
    p.frames(30);
    EXPECT_TRUE(p.ride.wish->held) << "the finger that it follows is still down";
    EXPECT_EQ(p.ride.wish->to.x, 50);
    p.up(2);
    EXPECT_FALSE(p.ride.wish->held);
    EXPECT_NEAR(p.ride.wish->until - p.ride.t, 0.25, 1e-9);
    p.down({50, 100});
    EXPECT_NEAR(p.ride.wish->to.y, 4 / DEPTH, 1e-9) << "on the wall it means the floor below it";
    p.frames(3);
    p.up();
    EXPECT_NEAR(p.ride.wish->until - p.ride.t, 0.6, 1e-9) << "a tap is a nudge";
    p.down({50, 500});
    p.pause();
    p.resume();
    EXPECT_FALSE(p.ride.wish->held);
}

TEST(Ride, GoesOnAlongAnArrowThatIsHeld) {
    Ridden p(0);
    ASSERT_TRUE(p.sets_off());
    p.ride.robot.at = {60, 330};
    p.key("ArrowRight", true);
    ASSERT_TRUE(p.until([&] { return p.ride.robot.at.x > 230; }, 4)) << "farther than one look ahead";
    EXPECT_NEAR(turn_between(p.ride.robot.heading, 0), 0, 0.05);
    p.key("ArrowRight", false);
    EXPECT_FALSE(p.ride.wish->held);
}

TEST(Ride, EndsWithTheBatteryOrTheLastToy) {
    Ridden empty(0);
    empty.ride.battery = 0.5;
    ASSERT_TRUE(empty.until([&] { return empty.ride.over; }, 3));
    EXPECT_EQ(empty.heard["dead"], 1);
    empty.down({200, 600});
    EXPECT_FALSE(empty.ride.wish) << "nobody steers any more";
    EXPECT_TRUE(empty.decided_ending());
    ASSERT_TRUE(empty.until([&] { return !empty.results.empty(); }, 12));
    EXPECT_EQ(empty.results[0].stars, 0);

    Ridden p(5);
    ASSERT_TRUE(p.sets_off());
    p.ride.rival->at = {200, 60};
    for (Ride::Item& toy : p.ride.toys) toy.at = p.ride.rival->at;
    ASSERT_TRUE(p.until([&] { return p.ride.over; }, 4));
    EXPECT_EQ(p.ride.lost, 7) << "the rival has them";
    EXPECT_EQ(p.heard["happy"] + p.heard["dead"], 1);
    for (const auto& [caught, hiccups, stars] : {std::tuple{0, 0, 0}, {3, 0, 0}, {4, 0, 2}, {5, 0, 2}, {6, 0, 3}, {6, 1, 2}}) {
        p.ride.caught = caught, p.ride.hiccups = hiccups;
        EXPECT_EQ(p.ride.score(5).stars, stars) << caught;
    }
}

TEST(Ride, IsWonByTheBuiltInPlayer) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Ridden p(level, true);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 70)) << level;
        EXPECT_EQ(p.results[0].stars, 3) << level;
        EXPECT_EQ(p.results[0].biscuits, 19 + level);
    }
}

}  // namespace
}  // namespace tuft::hoover
