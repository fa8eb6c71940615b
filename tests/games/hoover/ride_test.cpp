// The mode "rodeo": steering, mishaps, the rival and the score.
#include <gtest/gtest.h>

#include "games/hoover/ride/rules.h"
#include "support/played.h"

namespace tuft::hoover {
namespace {

struct PlayedRide : Played<RideRun> {
    explicit PlayedRide(int level, bool demo = false) : Played({.level_index = level, .demo = demo}) {}

    void finger_down(Vec2 at, int finger = 1) { touch(TouchPhase::down, {finger, at}); }
    void finger_up(int finger = 1) { touch(TouchPhase::up, {finger, {}}); }
    // Plays until the robot is in a state. Returns whether that happened in time.
    bool reaches(Robot::State state, double seconds) {
        return until([&] { return ride.robot.state == state; }, seconds);
    }
    bool starts() { return reaches(Robot::driving, 2); }
};

TEST(Ride, ALevelAlwaysEndsTheSameWay) {
    struct Expected {
        int caught, mishaps;
        double seconds;              // these three: without a player
        double max_seconds_steered;  // for the built-in player
    };
    static constexpr Expected EXPECTED[] = {
        {2, 0, 37.1, 20}, {4, 0, 39.1, 20}, {2, 0, 41.1, 20}, {3, 4, 43.1, 22}, {3, 3, 47.1, 26}, {3, 3, 49.1, 26},
    };
    for (size_t i = 0; i < std::size(EXPECTED); i++) {
        const RideResult alone = simulate_ride(RIDE_LEVELS[i], {.has_player = false});
        const RideResult steered = simulate_ride(RIDE_LEVELS[i]);
        EXPECT_EQ(alone.score.kept, EXPECTED[i].caught) << i;
        EXPECT_EQ(alone.mishaps, EXPECTED[i].mishaps) << i;
        EXPECT_EQ(alone.seconds, EXPECTED[i].seconds) << i;
        EXPECT_EQ(steered.score.stars, 3) << i;
        EXPECT_LT(steered.seconds, EXPECTED[i].max_seconds_steered) << i;
        EXPECT_TRUE(alone.is_finished && steered.is_finished);
        EXPECT_EQ(steered, simulate_ride(RIDE_LEVELS[i]));
    }
}

TEST(Ride, ToysLieAtTheSamePlacesEachTime) {
    static constexpr std::pair<ToyKind, Vec2> TOYS[] = {
        {ToyKind::feather, {313.574, 180.126}},
        {ToyKind::mouse, {63.870, 293.393}},
        {ToyKind::mouse, {191.622, 545.989}},
        {ToyKind::treat, {168.109, 174.284}},
    };
    const Ride ride(RIDE_LEVELS[0]);
    ASSERT_EQ(ride.toys.size(), std::size(TOYS));
    for (size_t i = 0; i < std::size(TOYS); i++) {
        EXPECT_EQ(ride.toys[i].kind, TOYS[i].first);
        EXPECT_LT(distance(ride.toys[i].at, TOYS[i].second), 0.001);
    }
}

TEST(Ride, TheRobotRecoversFromEachIncident) {
    struct Case {
        Ride::Incident incident;
        Robot::State state;
        int mishaps;
        double seconds;  // until the robot drives again, or waits for the Fip
        bool falls;      // whether the Fip falls off
        const char* sound;
    };
    for (const Case& c : {Case{Ride::Incident::spin, Robot::spinning, 0, 1.3, false, "spin"},
                          {Ride::Incident::jam, Robot::jammed, 1, 1.9, false, "jam"},
                          {Ride::Incident::dock, Robot::docked, 1, 3.3, false, "dock"},
                          {Ride::Incident::stairs, Robot::at_stairs, 1, 1.6, true, "cliff"},
                          {Ride::Incident::stuck, Robot::stuck, 1, 3.0, true, "fall"}}) {
        PlayedRide p(4);  // every incident is possible in this level
        ASSERT_TRUE(p.starts());
        p.ride.cause(c.incident);
        ASSERT_TRUE(p.reaches(c.state, 0.1)) << c.sound;
        EXPECT_EQ(p.heard[c.sound], 1);
        EXPECT_EQ(p.ride.mishaps, c.mishaps);
        EXPECT_EQ(p.ride.fip.is_aboard, !c.falls);
        const double began_at = p.play_t;
        const auto has_recovered = [&] {
            return p.ride.robot.state == Robot::driving || p.ride.robot.state == Robot::waiting;
        };
        ASSERT_TRUE(p.until(has_recovered, 5)) << c.sound;
        EXPECT_NEAR(p.play_t - began_at, c.seconds, 0.06) << c.sound;
        ASSERT_TRUE(p.until([&] { return p.ride.fip.is_aboard; }, 5)) << c.sound;
        EXPECT_EQ(p.heard["hopon"], c.falls);
    }
}

TEST(Ride, ClosedStairsAndANormalSofaAreSolid) {
    PlayedRide p(0);
    ASSERT_TRUE(p.starts());
    for (const Ride::Incident incident : {Ride::Incident::stairs, Ride::Incident::stuck}) {
        p.ride.cause(incident);
        p.frames(2);
        EXPECT_EQ(p.ride.robot.state, Robot::bouncing);
        EXPECT_TRUE(p.ride.fip.is_aboard);
    }
    EXPECT_EQ(p.ride.mishaps, 0);
    EXPECT_EQ(p.ride.collisions, 2);
}

TEST(Ride, TurnsToTheFingerAtALimitedSpeed) {
    PlayedRide p(0);
    ASSERT_TRUE(p.starts());
    p.finger_down({350, 560});
    p.frames(1);
    const double before = p.ride.robot.heading;
    p.frames(6);
    EXPECT_NEAR(p.ride.robot.heading - before, 6 * p.ride.level.turn_speed / 60, 1e-9) << "clockwise, to the right";
    p.finger_down({50, 560}, 2);
    p.finger_up(1);
    p.frames(30);
    EXPECT_TRUE(p.ride.steering->is_held) << "the finger that it follows is still down";
    EXPECT_EQ(p.ride.steering->to.x, 50);
    p.finger_up(2);
    EXPECT_FALSE(p.ride.steering->is_held);
    EXPECT_NEAR(p.ride.steering->ends_at - p.ride.t, 0.25, 1e-9);
    p.finger_down({50, 100});
    EXPECT_NEAR(p.ride.steering->to.y, 4 / FORESHORTENING, 1e-9) << "a touch on the wall means the floor below it";
    p.frames(3);
    p.finger_up();
    EXPECT_NEAR(p.ride.steering->ends_at - p.ride.t, 0.6, 1e-9) << "a tap has an effect for a while";
    p.finger_down({50, 500});
    p.pause();
    p.resume();
    EXPECT_FALSE(p.ride.steering->is_held);
}

TEST(Ride, FollowsAnArrowKeyWhileItIsHeld) {
    PlayedRide p(0);
    ASSERT_TRUE(p.starts());
    p.ride.robot.at = {60, 330};
    p.key("ArrowRight", true);
    ASSERT_TRUE(p.until([&] { return p.ride.robot.at.x > 230; }, 4)) << "beyond the first place to which it steered";
    EXPECT_NEAR(shorter_turn(p.ride.robot.heading, 0), 0, 0.05);
    p.key("ArrowRight", false);
    EXPECT_FALSE(p.ride.steering->is_held);
}

TEST(Ride, EndsWhenTheBatteryIsEmpty) {
    PlayedRide p(0);
    p.ride.battery = 0.5;
    ASSERT_TRUE(p.until([&] { return p.ride.is_over; }, 3));
    EXPECT_EQ(p.heard["dead"], 1);
    p.finger_down({200, 600});
    EXPECT_FALSE(p.ride.steering) << "nobody can steer any more";
    EXPECT_TRUE(p.decided_ending());
    ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 12));
    EXPECT_EQ(p.results[0].stars, 0);
}

TEST(Ride, EndsWhenTheRivalTakesTheLastToy) {
    PlayedRide p(5);
    ASSERT_TRUE(p.starts());
    p.ride.rival->at = {200, 60};
    for (Ride::Toy& toy : p.ride.toys) toy.at = p.ride.rival->at;
    ASSERT_TRUE(p.until([&] { return p.ride.is_over; }, 4));
    EXPECT_EQ(p.ride.lost, 7);
    EXPECT_EQ(p.heard["happy"] + p.heard["dead"], 1);
}

TEST(Ride, StarsDependOnCaughtToysAndMishaps) {
    PlayedRide p(5);
    for (const auto& [caught, mishaps, stars] :
         {std::tuple{0, 0, 0}, {3, 0, 0}, {4, 0, 2}, {5, 0, 2}, {6, 0, 3}, {6, 1, 2}}) {
        p.ride.caught = caught;
        p.ride.mishaps = mishaps;
        EXPECT_EQ(p.ride.score(5).stars, stars) << caught;
    }
}

TEST(Ride, TheBuiltInPlayerWins) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        PlayedRide p(level, true);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 70)) << level;
        EXPECT_EQ(p.results[0].stars, 3) << level;
        EXPECT_EQ(p.results[0].biscuits, 19 + level);
    }
}

}  // namespace
}  // namespace tuft::hoover
