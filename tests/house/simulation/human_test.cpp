// Tests of the human in the house: their activities, their walks, and how they respond to the Fip.
#include "house/simulation/visit.h"
#include "rules/motion.h"

namespace tuft::house {
namespace {

using enum HumanSpot::Pose;

// Returns the state of a human with this activity. If no room is given, they are in the activity's usual room.
HumanState doing(Activity activity, std::string room = "") {
    HumanState state;
    state.activity = activity;
    state.room = room.empty() ? std::string(activity_info(activity).room) : room;
    return state;
}

// Returns a human in the middle of an activity.
HouseHuman human_doing(Activity activity, const HouseMap& map) {
    HouseHuman human;
    constexpr bool walks = false;
    human.set_activity(map, doing(activity), walks);
    return human;
}
// Makes the human walk to the place of their next activity. If `fip` is set, they walk around that cell.
void send_to(HouseHuman& human, Activity next, const HouseMap& map, std::optional<HouseCell> fip = {}) {
    constexpr bool walks = true;
    human.set_activity(map, doing(next), walks, fip);
}

HouseMap map_of_house(uint32_t number) {
    constexpr uint32_t SEED_STEP = 7919;  // spreads the seeds over a wide range
    return HouseMap(number * SEED_STEP);
}

TEST(HouseHuman, HasAPlaceForEachActivity) {
    const HouseMap map(0);
    struct Case {
        HumanState state;
        HumanSpot::Pose pose;
        const char* piece;
    };
    const Case cases[] = {
        {doing(Activity::asleep), bed, "bedroom.bed"},
        {doing(Activity::bedtime), stand, "bedroom.wardrobe"},
        {doing(Activity::breakfast), stand, "kitchen.sink"},
        {doing(Activity::cooking), stand, "kitchen.counter"},
        {doing(Activity::laundry), stand, "laundry.washer"},
        {doing(Activity::study), desk, "study.chair"},
        {doing(Activity::hoover), hoover, "lounge.rug"},
        {doing(Activity::putaway), stand, "basement.boxes"},
        {doing(Activity::armchair), armchair, "lounge.armchair"},
        {doing(Activity::reading), sofa, "lounge.sofa"},
        {doing(Activity::nap), sofa_lie, "lounge.sofa"},
        {doing(Activity::garden), stand, "garden.flowers"},
        {doing(Activity::called, "lounge"), armchair, "lounge.armchair"},
        {doing(Activity::called, "study"), desk, "study.chair"},
        {doing(Activity::called, "kitchen"), stand, "kitchen.sink"},
        {doing(Activity::work), out, nullptr},
    };
    for (const Case& expected : cases) {
        const HumanState& state = expected.state;
        SCOPED_TRACE(std::string(activity_info(state.activity).id) + " in " + state.room);
        const HumanSpot spot = human_spot_for(state, map);
        EXPECT_EQ(spot.pose, expected.pose);
        EXPECT_EQ(spot.piece ? spot.piece->id : "", expected.piece ? expected.piece : "");
        EXPECT_TRUE(map.is_walkable(spot.access_cell.cell, spot.access_cell.level, Walker::human));
    }
}

TEST(HouseHuman, WalksFromEachActivityToTheNext) {
    constexpr double MAX_STEP = 17;         // units in one frame; a human who jumps would move farther
    constexpr int MAX_WALK_FRAMES = 15 * 60;  // 15 seconds
    constexpr int ACTIVITY_COUNT = int(Activity::called);  // all activities except for `called`, which comes last
    for (uint32_t house = 0; house < 60; house++) {
        const HouseMap map = map_of_house(house);
        HouseHuman human = human_doing(Activity::asleep, map);
        for (int i = 0; i < ACTIVITY_COUNT; i++) {
            const auto next = Activity(i * 7 % ACTIVITY_COUNT);  // all activities, in a mixed order
            const HouseCell previous_cell = human.spot.access_cell;
            send_to(human, next, map);
            EXPECT_TRUE(human.is_moving() || human.spot.access_cell == previous_cell)
                << "house " << house << ": the human jumps to " << activity_info(next).id;

            Vec2 previous_feet = human.shown_feet();
            for (int frame = 0; human.is_moving(); frame++) {
                ASSERT_LT(frame, MAX_WALK_FRAMES);
                human.step(1 / 60.0);
                EXPECT_LT(distance(human.shown_feet(), previous_feet), MAX_STEP);
                previous_feet = human.shown_feet();
            }
            EXPECT_EQ(human.cell(), human.spot.access_cell.cell);
        }
    }
}

TEST(HouseHuman, WalksAroundTheFip) {
    for (uint32_t house = 0; house < 60; house++) {
        const HouseMap map = map_of_house(house);
        const auto path_from_kitchen_to_lounge = [&](std::optional<HouseCell> fip) {
            HouseHuman human = human_doing(Activity::cooking, map);
            send_to(human, Activity::film, map, fip);
            return human.path;
        };
        const std::vector<HouseCell> usual_path = path_from_kitchen_to_lounge({});
        // The Fip sits in the middle of the path, but not at a door, because the human couldn't walk around it there.
        const auto is_at_door = [&](size_t i) {
            return map.room_at(usual_path[i - 1].cell, 0) != map.room_at(usual_path[i + 1].cell, 0);
        };
        size_t fip_index = usual_path.size() / 2;
        while (is_at_door(fip_index)) fip_index++;
        const HouseCell fip = usual_path[fip_index];
        EXPECT_EQ(std::ranges::count(path_from_kitchen_to_lounge(fip), fip), 0) << "house " << house;
    }
}

TEST(HouseHuman, IsAnObstacleForTheFip) {
    const int64_t hoovering = clock_time(10, 30);
    Visit visit(hoovering);
    ASSERT_EQ(visit.world.human.spot.pose, hoover) << "the human isn't in the middle of the rug";
    const Cell human = visit.world.human.cell();
    const Cell left_of_human = human + Cell{-1, 0}, right_of_human = human + Cell{1, 0};
    visit.world.place_fip(left_of_human, 0);
    ASSERT_TRUE(visit.world.walk_to({&right_of_human, 1}, {}));
    EXPECT_EQ(std::ranges::count(visit.world.fip.path, human), 0) << "the Fip walks through the human";
}

TEST(HouseHuman, HurriesOnLongPaths) {
    constexpr double SHORT_PATH = 5, LONG_PATH = 20;             // cells
    constexpr double USUAL_SPEED = 2.6, MAX_WALK_SECONDS = 4.5;  // speed in cells a second
    EXPECT_EQ(human_speed(SHORT_PATH), USUAL_SPEED);
    EXPECT_NEAR(human_speed(LONG_PATH), LONG_PATH / MAX_WALK_SECONDS, 0.01);
}

TEST(HouseHuman, ChangesFloorsHalfwayDownTheStairs) {
    const int64_t before_taking_hoover_to_basement = clock_time(10, 44);
    Visit visit(before_taking_hoover_to_basement);
    const HouseHuman& human = visit.world.human;
    EXPECT_EQ(human.spot.pose, hoover);
    EXPECT_FALSE(human.is_moving());
    visit.run_until([&] { return human.stair_trip.has_value(); });
    constexpr double SECONDS_TO_HALFWAY = 0.64;
    double seconds_on_stairs = 0;
    while (human.stair_trip) {
        const bool is_in_upper_half = seconds_on_stairs < SECONDS_TO_HALFWAY;
        EXPECT_EQ(human.level, is_in_upper_half ? 0 : -1) << seconds_on_stairs;
        visit.frame();
        seconds_on_stairs += Visit::FRAME;
    }
    EXPECT_NEAR(seconds_on_stairs, HUMAN_STAIRS_SECONDS, 0.03);
    visit.run_until([&] { return !human.is_moving(); });
    EXPECT_EQ(human.spot.room->id, "basement");
}

// If the game was paused for up to ten game minutes, the player sees the human walk to their next activity. After a
// longer pause, the human is already there.
TEST(HouseHuman, IsElsewhereAtOnceAfterALongPause) {
    const int64_t shortly_before_film = clock_time(19, 29);
    const struct {
        int pause_minutes;
        bool expect_walk;
    } CASES[] = {{.pause_minutes = 9, .expect_walk = true}, {.pause_minutes = 11, .expect_walk = false}};
    for (const auto& [pause_minutes, expect_walk] : CASES) {
        Visit visit(shortly_before_film);
        ASSERT_EQ(visit.world.human.state.activity, Activity::cooking);
        visit.set_clock(shortly_before_film + pause_minutes);
        visit.frame();
        EXPECT_EQ(visit.world.human.state.activity, Activity::film);
        EXPECT_EQ(visit.world.human.is_moving(), expect_walk) << "after a pause of " << pause_minutes << " minutes";
    }
}

// While the human gets up from the sofa or into the bed, the front of the furniture must not hide them.
TEST(HouseHuman, IsOnTopOfAPieceWhileGettingInOrOut) {
    const int64_t shortly_before_bedtime = clock_time(22, 59);  // the human is on the sofa
    Visit visit(shortly_before_bedtime);
    const HouseHuman& human = visit.world.human;
    const Piece* sofa = human.occupied_piece();
    ASSERT_TRUE(sofa);
    visit.run_until([&] { return human.is_moving(); });
    EXPECT_EQ(human.climbed_piece(), sofa);
    visit.run_until([&] { return human.climbed_piece() != sofa; }, 1);

    visit.run_until([&] { return !human.is_moving(); });
    const Piece* bed = human.climbed_piece();
    EXPECT_TRUE(bed && bed->kind == "bed");
    EXPECT_FALSE(human.occupied_piece() || human.is_asleep()) << "the human has to be on top of the blanket at first";
    visit.run_until([&] { return human.is_asleep(); }, 1);
    EXPECT_EQ(human.occupied_piece(), bed);
}

TEST(HouseHuman, FadesAtTheFrontDoor) {
    constexpr double ENOUGH_TO_FADE = 0.3;  // seconds
    const int64_t monday = 2 * DAY_MINUTES, before_work = monday + clock_time(7);
    Visit visit(before_work);
    const HouseHuman& human = visit.world.human;
    EXPECT_EQ(human.opacity(), 1);
    const auto has_left_for_work = [&] { return !human.is_in_house(); };
    visit.run_until(has_left_for_work, 600);
    EXPECT_GT(human.opacity(), 0.8) << "the human disappears at once";
    visit.run_for(ENOUGH_TO_FADE);
    EXPECT_EQ(human.opacity(), 0);

    const auto has_come_home = [&] { return human.is_in_house(); };
    visit.run_until(has_come_home, 3600);
    EXPECT_LT(human.opacity(), 0.2) << "the human appears at once";
    visit.run_for(ENOUGH_TO_FADE);
    EXPECT_EQ(human.opacity(), 1);
}

TEST(HouseHuman, ComesForFortyMinutesWhenTheFipMeows) {
    const int64_t lunch = clock_time(12, 40);
    Visit visit(lunch);
    const HouseHuman& human = visit.world.human;
    visit.run_until_resting();
    ASSERT_EQ(human.spot.room->id, "kitchen");
    visit.world.call_human("lounge");
    EXPECT_TRUE(human.is_moving()) << "the human has to set off at once";
    visit.run_until([&] { return human.is_in_armchair(); });
    constexpr int STAY_MINUTES = 40;
    visit.set_clock(lunch + STAY_MINUTES - 1);
    visit.frame();
    EXPECT_TRUE(human.is_in_armchair());
    visit.set_clock(lunch + STAY_MINUTES + 1);
    visit.frame();
    EXPECT_FALSE(human.is_in_armchair());
}

}  // namespace
}  // namespace tuft::house
