// Tests of the mini-game hoover in its mode "rodeo", in which the Fip rides on a robot hoover: steering, mishaps, the
// rival and the score.
#include <gtest/gtest.h>

#include "games/hoover/ride/rules.h"
#include "support/played.h"

namespace tuft::hoover {
namespace {

// Indices into RIDE_LEVELS.
constexpr int FIRST_RIDE = 0, DUST_STORM = 4, ROBOT_RIVAL = 5;

// Plays a ride with fingers and keys. Input goes through the run, by `touch` and `key`, while the
// tests read and change the simulation directly in `ride`. Most tests first call `starts`, because
// the robot doesn't drive at once.
struct PlayedRide : Played<RideRun> {
    explicit PlayedRide(int level, bool demo = false) : Played({.level_index = level, .demo = demo}) {}

    void finger_down(Vec2 at, int finger = 1) { touch(TouchPhase::down, {.finger = finger, .at = at}); }
    // The finger is identified by its number alone; the place of a release is left at zero.
    void finger_up(int finger = 1) { touch(TouchPhase::up, {.finger = finger, .at = {}}); }
    // Plays until the robot is in a state. Returns whether that happened in time.
    bool reaches(Robot::State state, double seconds) {
        return until([&] { return ride.robot.state == state; }, seconds);
    }
    // Plays until the robot has started. Returns whether that happened in time.
    bool starts() { return reaches(Robot::driving, 2); }
};

TEST(Ride, ALevelAlwaysEndsTheSameWay) {
    struct Expected {
        // The results of a ride without a player. Measured once, and kept so that rides don't change by accident.
        int caught, mishaps;
        double seconds;

        double max_seconds_steered;  // longest allowed ride with the built-in player
    };
    static constexpr Expected EXPECTED[] = {
        {.caught = 2, .mishaps = 0, .seconds = 37.1, .max_seconds_steered = 20},
        {.caught = 4, .mishaps = 0, .seconds = 39.1, .max_seconds_steered = 20},
        {.caught = 2, .mishaps = 0, .seconds = 41.1, .max_seconds_steered = 20},
        {.caught = 3, .mishaps = 4, .seconds = 43.1, .max_seconds_steered = 22},
        {.caught = 3, .mishaps = 3, .seconds = 47.1, .max_seconds_steered = 26},
        {.caught = 3, .mishaps = 3, .seconds = 49.1, .max_seconds_steered = 26},
    };
    // The loop follows the table, so a new level is tested only once it has a row. There must not
    // be more rows than levels, or RIDE_LEVELS would be read beyond its end.
    for (size_t i = 0; i < std::size(EXPECTED); i++) {
        const RideLevel& level = RIDE_LEVELS[i];
        const RideResult without_player = simulate_ride(level, {.has_player = false});
        EXPECT_EQ(without_player.score.kept, EXPECTED[i].caught) << level.name;
        EXPECT_EQ(without_player.mishaps, EXPECTED[i].mishaps) << level.name;
        // Compared without a tolerance, so even a small shift of the end is noticed.
        EXPECT_EQ(without_player.seconds, EXPECTED[i].seconds) << level.name;
        EXPECT_TRUE(without_player.is_finished);

        // Without options, the built-in player steers. It has to finish much sooner than the ride
        // without a player, for example in less than 20 instead of 37.1 seconds.
        const RideResult steered = simulate_ride(level);
        EXPECT_EQ(steered.score.stars, 3) << level.name;
        EXPECT_LT(steered.seconds, EXPECTED[i].max_seconds_steered) << level.name;
        EXPECT_TRUE(steered.is_finished);
        EXPECT_EQ(steered, simulate_ride(level)) << "a second ride differs";
    }
}

TEST(Ride, ToysLieAtTheSamePlacesEachTime) {
    struct ExpectedToy {
        ToyKind kind;
        Vec2 at;
    };
    static constexpr ExpectedToy EXPECTED[] = {  // measured
        {.kind = ToyKind::feather, .at = {313.574, 180.126}},
        {.kind = ToyKind::mouse, .at = {63.870, 293.393}},
        {.kind = ToyKind::mouse, .at = {191.622, 545.989}},
        {.kind = ToyKind::treat, .at = {168.109, 174.284}},
    };
    const Ride ride(RIDE_LEVELS[FIRST_RIDE]);
    // The loop below uses the same index for both lists, so it may run only if they are equally
    // long.
    ASSERT_EQ(ride.toys.size(), std::size(EXPECTED));
    for (size_t i = 0; i < std::size(EXPECTED); i++) {
        EXPECT_EQ(ride.toys[i].kind, EXPECTED[i].kind);
        // Rounding to three decimals moves a place by at most 0.0005 in each direction, about
        // 0.0007 in all, which is within the limit.
        EXPECT_LT(distance(ride.toys[i].at, EXPECTED[i].at), 0.001);
    }
}

TEST(Ride, TheRobotRecoversFromEachIncident) {
    struct Case {
        Ride::Incident incident;
        Robot::State state;
        int mishaps;
        double seconds;  // seconds until the robot drives again, or waits for the Fip
        bool fip_falls;
        const char* sound;
    };
    // A spin is the one incident here that isn't a mishap. At the stairs and under the sofa the
    // Fip falls off, so the robot has to wait for it before it drives on.
    const Case cases[] = {
        {.incident = Ride::Incident::spin, .state = Robot::spinning, .mishaps = 0,
         .seconds = 1.3, .fip_falls = false, .sound = "spin"},
        {.incident = Ride::Incident::jam, .state = Robot::jammed, .mishaps = 1,
         .seconds = 1.9, .fip_falls = false, .sound = "jam"},
        {.incident = Ride::Incident::dock, .state = Robot::docked, .mishaps = 1,
         .seconds = 3.3, .fip_falls = false, .sound = "dock"},
        {.incident = Ride::Incident::stairs, .state = Robot::at_stairs, .mishaps = 1,
         .seconds = 1.6, .fip_falls = true, .sound = "cliff"},
        {.incident = Ride::Incident::stuck, .state = Robot::stuck, .mishaps = 1,
         .seconds = 3.0, .fip_falls = true, .sound = "fall"},
    };
    for (const Case& c : cases) {
        // A new run for each case, so that sounds and mishaps are counted from zero.
        PlayedRide p(DUST_STORM);  // every incident is possible in this level
        ASSERT_TRUE(p.starts());
        p.ride.cause(c.incident);
        ASSERT_TRUE(p.reaches(c.state, 0.1)) << c.sound;
        EXPECT_EQ(p.heard[c.sound], 1);
        EXPECT_EQ(p.ride.mishaps, c.mishaps);
        EXPECT_EQ(p.ride.fip.is_aboard, !c.fip_falls);

        // The clock starts only once the state has been noticed, up to a few frames after the
        // cause. That is why the tolerance below is 0.06 seconds.
        const double began_at = p.play_t;
        // After a fall the robot ends up waiting, otherwise driving. Either state ends the
        // incident itself; the time until the Fip is back isn't included.
        const auto has_recovered = [&] {
            return p.ride.robot.state == Robot::driving || p.ride.robot.state == Robot::waiting;
        };
        ASSERT_TRUE(p.until(has_recovered, 5)) << c.sound;
        EXPECT_NEAR(p.play_t - began_at, c.seconds, 0.06) << c.sound;

        // If the Fip never fell, this is true at once, and the sound of hopping on must not be
        // heard.
        ASSERT_TRUE(p.until([&] { return p.ride.fip.is_aboard; }, 5)) << c.sound;
        EXPECT_EQ(p.heard["hopon"], c.fip_falls ? 1 : 0);
    }
}

TEST(Ride, TheRobotBouncesOffClosedStairsAndANormalSofa) {
    PlayedRide p(FIRST_RIDE);
    ASSERT_TRUE(p.starts());
    // The second incident is caused while the robot is still bouncing from the first. It counts as
    // a collision all the same, hence two collisions below, but no mishap.
    for (const Ride::Incident incident : {Ride::Incident::stairs, Ride::Incident::stuck}) {
        p.ride.cause(incident);
        p.frames(2);
        EXPECT_EQ(p.ride.robot.state, Robot::bouncing);
        EXPECT_TRUE(p.ride.fip.is_aboard);
    }
    EXPECT_EQ(p.ride.mishaps, 0);
    EXPECT_EQ(p.ride.collisions, 2);
}

constexpr Vec2 FLOOR_ON_LEFT = {50, 560}, FLOOR_ON_RIGHT = {350, 560};

TEST(Ride, TheRobotTurnsToTheFingerAtALimitedSpeed) {
    PlayedRide p(FIRST_RIDE);
    ASSERT_TRUE(p.starts());
    p.finger_down(FLOOR_ON_RIGHT);
    // Let the steering take effect first, so that the measured frames are all spent turning.
    p.frames(1);
    const double heading_before = p.ride.robot.heading;
    constexpr int FRAMES = 6;
    p.frames(FRAMES);
    // Six frames are a tenth of a second, so the robot turns by a tenth of its speed per second.
    // This holds only while it isn't yet facing the finger, so FRAMES has to stay small.
    const double clockwise_turn = FRAMES * p.ride.level.turn_speed / 60;
    EXPECT_NEAR(p.ride.robot.heading - heading_before, clockwise_turn, 1e-9);
}

TEST(Ride, TheRobotFollowsTheNewestFingerAndForAMomentLonger) {
    constexpr int FIRST = 1, SECOND = 2;  // numbers of the fingers
    PlayedRide p(FIRST_RIDE);
    ASSERT_TRUE(p.starts());
    p.finger_down(FLOOR_ON_RIGHT, FIRST);
    p.frames(7);
    p.finger_down(FLOOR_ON_LEFT, SECOND);
    // Lifting the older finger must not end the steering, which now belongs to the second one.
    p.finger_up(FIRST);
    p.frames(30);
    EXPECT_TRUE(p.ride.steering->is_held) << "the second finger is still down";
    EXPECT_EQ(p.ride.steering->to.x, FLOOR_ON_LEFT.x);
    p.finger_up(SECOND);
    EXPECT_FALSE(p.ride.steering->is_held);
    // The second finger was down for 30 frames, which is a hold and not a tap. After a hold, the
    // robot steers for only another quarter of a second.
    EXPECT_NEAR(p.ride.steering->ends_at - p.ride.t, 0.25, 1e-9);
}

TEST(Ride, ATapOnTheWallSteersToTheFloorBelowIt) {
    constexpr Vec2 WALL = {50, 100};
    PlayedRide p(FIRST_RIDE);
    ASSERT_TRUE(p.starts());
    p.finger_down(WALL);
    // The target is kept in coordinates of the floor, so the height on the stage, 4 units below
    // the foot of the wall, has to be converted before they are compared.
    const double just_before_wall = stage_to_floor_y(WALL_FOOT_Y + 4);
    EXPECT_NEAR(p.ride.steering->to.y, just_before_wall, 1e-9);
    // Three frames are a twentieth of a second, short enough for a tap. The 0.6 seconds count from
    // the release.
    p.frames(3);
    p.finger_up();
    EXPECT_NEAR(p.ride.steering->ends_at - p.ride.t, 0.6, 1e-9) << "a tap has to steer for 0.6 seconds";
}

TEST(Ride, APauseReleasesTheFinger) {
    PlayedRide p(FIRST_RIDE);
    ASSERT_TRUE(p.starts());
    p.finger_down(FLOOR_ON_LEFT);
    // The test never lifts the finger, so it's the pause that has to release it. Otherwise the
    // robot would go on following a finger that may have gone meanwhile.
    p.pause();
    p.resume();
    EXPECT_FALSE(p.ride.steering->is_held);
}

TEST(Ride, TheRobotFollowsAnArrowKeyWhileItIsHeld) {
    constexpr double HEADING_RIGHT = 0;
    PlayedRide p(FIRST_RIDE);
    ASSERT_TRUE(p.starts());
    // Near the left edge, so that the robot has 170 units to drive before it passes the x that is
    // checked below.
    p.ride.robot.at = {60, 330};
    p.key("ArrowRight", true);
    const double beyond_first_target_x = 230;  // a key that is held keeps moving the target ahead of the robot
    ASSERT_TRUE(p.until([&] { return p.ride.robot.at.x > beyond_first_target_x; }, 4));
    // The shorter turn is compared, because headings that differ by a full turn point the same
    // way.
    EXPECT_NEAR(shorter_turn(p.ride.robot.heading, HEADING_RIGHT), 0, 0.05);
    p.key("ArrowRight", false);
    EXPECT_FALSE(p.ride.steering->is_held);
}

TEST(Ride, EndsWhenTheBatteryIsEmpty) {
    PlayedRide p(FIRST_RIDE);
    p.ride.battery = 0.5;
    // The test doesn't wait for the start, so these three seconds include it.
    ASSERT_TRUE(p.until([&] { return p.ride.is_over; }, 3));
    EXPECT_EQ(p.heard["dead"], 1);
    p.finger_down(FLOOR_ON_LEFT);
    EXPECT_FALSE(p.ride.steering) << "the player can't steer any more";
    // The ending is decided as soon as the ride is over, though the result is reported only later.
    EXPECT_TRUE(p.decided_ending());
    ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 12));
    EXPECT_EQ(p.results[0].stars, 0);
}

TEST(Ride, EndsWhenTheRivalTakesTheLastToy) {
    PlayedRide p(ROBOT_RIVAL);
    ASSERT_TRUE(p.starts());
    p.ride.rival->at = {200, 60};
    // All toys lie where the rival is, so it takes them without the robot getting any. The loop
    // needs references, or it would move copies.
    for (Ride::Toy& toy : p.ride.toys) toy.at = p.ride.rival->at;
    ASSERT_TRUE(p.until([&] { return p.ride.is_over; }, 4));
    EXPECT_EQ(p.ride.lost, p.ride.level.toys);
    // Either sound may mark this ending, but exactly one of them must be heard, and only once.
    const int ending_sounds = p.heard["happy"] + p.heard["dead"];
    EXPECT_EQ(ending_sounds, 1);
}

TEST(Ride, StarsDependOnCaughtToysAndMishaps) {
    struct Case {
        int caught;  // number of caught toys, out of seven; the goal is four
        int mishaps, stars;
    };
    // One run serves all cases: the score depends on the two numbers set in each round, and no
    // frame is played in between.
    PlayedRide p(ROBOT_RIVAL);
    // Reaching the goal of four gives two stars. The third needs six toys, so five isn't enough,
    // and a single mishap takes it away again.
    const Case cases[] = {
        {.caught = 0, .mishaps = 0, .stars = 0},
        {.caught = 3, .mishaps = 0, .stars = 0},
        {.caught = 4, .mishaps = 0, .stars = 2},
        {.caught = 5, .mishaps = 0, .stars = 2},
        {.caught = 6, .mishaps = 0, .stars = 3},
        {.caught = 6, .mishaps = 1, .stars = 2},
    };
    for (const Case& c : cases) {
        p.ride.caught = c.caught;
        p.ride.mishaps = c.mishaps;
        EXPECT_EQ(p.ride.score(ROBOT_RIVAL).stars, c.stars) << c.caught << " toys, " << c.mishaps << " mishaps";
    }
}

TEST(Ride, TheBuiltInPlayerWins) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        PlayedRide p(level, /* demo */ true);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 70)) << level;
        EXPECT_EQ(p.results[0].stars, 3) << level;
        // The same sum as in the other mode: 4, plus the index of the level, plus 15 for three
        // stars. The last level, with index 5, gives 24.
        EXPECT_EQ(p.results[0].biscuits, 19 + level);
    }
}

}  // namespace
}  // namespace tuft::hoover
