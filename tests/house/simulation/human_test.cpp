#include "house/simulation/visit.h"
#include "rules/motion.h"

namespace tuft::house {
namespace {

using enum HumanSpot::Pose;

// Returns a human with this activity, in its usual room unless another one is given.
HumanState doing(Activity activity, std::string room = "") {
    HumanState state;
    state.activity = activity;
    state.room = room.empty() ? std::string(activity_info(activity).room) : room;
    return state;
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
    for (const Case& c : cases) {
        const HumanSpot spot = human_spot_for(c.state, map);
        const std::string what = std::string(activity_info(c.state.activity).id) + " in " + c.state.room;
        EXPECT_EQ(spot.pose, c.pose) << what;
        EXPECT_EQ(spot.piece ? spot.piece->id : "", c.piece ? c.piece : "") << what;
        EXPECT_TRUE(map.is_walkable(spot.access_cell.cell, spot.access_cell.level, Walker::human)) << what;
    }
}

TEST(HouseHuman, WalksFromEachActivityToTheNext) {
    for (uint32_t seed = 0; seed < 60; seed++) {
        const HouseMap map(seed * 7919);
        HouseHuman human;
        human.set_activity(map, doing(Activity::asleep), false);
        for (int i = 0; i < int(Activity::called); i++) {
            const HumanState next = doing(Activity(i * 7 % int(Activity::called)));
            const HouseCell before = human.spot.access_cell;
            human.set_activity(map, next, true);
            EXPECT_TRUE(human.is_moving() || human.spot.access_cell == before)
                << "seed " << seed << ": jumps to " << activity_info(next.activity).id;
            Vec2 last = human.shown_feet();
            for (int frame = 0; human.is_moving(); frame++) {
                ASSERT_LT(frame, 60 * 15);
                human.step(1 / 60.0);
                EXPECT_LT(distance(human.shown_feet(), last), 17);
                last = human.shown_feet();
            }
            EXPECT_EQ(human.cell(), human.spot.access_cell.cell);
        }
    }
}

TEST(HouseHuman, WalksAroundTheFipAndTheFipAroundThem) {
    for (uint32_t seed = 0; seed < 60; seed++) {
        const HouseMap map(seed * 7919);
        const auto path_from_kitchen_to_lounge = [&](std::optional<HouseCell> fip) {
            HouseHuman human;
            human.set_activity(map, doing(Activity::cooking), false);
            human.set_activity(map, doing(Activity::film), true, fip);
            return human.path;
        };
        const std::vector<HouseCell> usual_path = path_from_kitchen_to_lounge({});
        const auto room = [&](size_t i) { return map.room_at(usual_path[i].cell, 0); };
        // The Fip sits on the path, but not at a door, where there is no other way.
        size_t i = usual_path.size() / 2;
        while (room(i - 1) != room(i + 1)) i++;
        const HouseCell fip = usual_path[i];
        EXPECT_EQ(std::ranges::count(path_from_kitchen_to_lounge(fip), fip), 0) << "seed " << seed;
    }

    Visit visit(10 * 60 + 30);  // the human hoovers the middle of the rug
    const Cell human = visit.world.human.cell();
    ASSERT_EQ(visit.world.human.spot.pose, hoover);
    visit.world.place_fip(human + Cell{-1, 0}, 0);
    const Cell beyond = human + Cell{1, 0};
    ASSERT_TRUE(visit.world.walk_to({&beyond, 1}, {}));
    EXPECT_EQ(std::ranges::count(visit.world.fip.path, human), 0);
}

TEST(HouseHuman, HurriesOnLongPathsAndTakesTheStairs) {
    EXPECT_NEAR(human_speed(20), 4.44, 0.01);
    EXPECT_EQ(human_speed(5), 2.6);

    Visit visit(10 * 60 + 44);  // the human hoovers until 10:45, and then takes the hoover to the basement
    EXPECT_EQ(visit.world.human.spot.pose, hoover);
    EXPECT_FALSE(visit.world.human.is_moving());
    visit.run_until([&] { return visit.world.human.stair_trip.has_value(); });
    double t = 0;
    while (visit.world.human.stair_trip) {
        EXPECT_EQ(visit.world.human.level, t < 0.64 ? 0 : -1) << t;
        visit.frame();
        t += Visit::FRAME;
    }
    EXPECT_NEAR(t, HUMAN_STAIRS_SECONDS, 0.03);
    visit.run_until([&] { return !visit.world.human.is_moving(); });
    EXPECT_EQ(visit.world.human.spot.room->id, "basement");
}

TEST(HouseHuman, IsElsewhereAtOnceAfterALongPause) {
    for (const int minutes : {9, 11}) {
        Visit visit(19 * 60 + 29);
        ASSERT_EQ(visit.world.human.state.activity, Activity::cooking);
        visit.jump_to(19 * 60 + 29 + minutes);
        visit.frame();
        EXPECT_EQ(visit.world.human.state.activity, Activity::film);
        EXPECT_EQ(visit.world.human.is_moving(), minutes == 9) << "after a pause of " << minutes << " game minutes";
    }
}

// The drawing has to know at every moment whether the human is in the sofa or the bed, or on top of it.
TEST(HouseHuman, IsOnTopOfAPieceWhileGettingInOrOut) {
    Visit visit(22 * 60 + 59);  // at the end of a film
    const HouseHuman& human = visit.world.human;
    const Piece* sofa = human.occupied_piece();
    ASSERT_TRUE(sofa);
    visit.run_until([&] { return human.is_moving(); });
    EXPECT_EQ(human.climbed_piece(), sofa);
    visit.run_until([&] { return human.climbed_piece() != sofa; }, 1);
    visit.run_until([&] { return !human.is_moving(); });
    const Piece* bed = human.climbed_piece();
    EXPECT_TRUE(bed && bed->kind == "bed");
    EXPECT_FALSE(human.occupied_piece() || human.is_asleep()) << "still on top of the blanket";
    visit.run_until([&] { return human.is_asleep(); }, 1);
    EXPECT_EQ(human.occupied_piece(), bed);
}

TEST(HouseHuman, FadesAtTheFrontDoor) {
    Visit visit(2 * DAY_MINUTES + 7 * 60);  // Monday, before work
    const HouseHuman& human = visit.world.human;
    EXPECT_EQ(human.opacity(), 1);
    visit.run_until([&] { return !human.is_in_house(); }, 600);
    EXPECT_GT(human.opacity(), 0.8);
    visit.run_for(0.3);
    EXPECT_EQ(human.opacity(), 0);
    visit.run_until([&] { return human.is_in_house(); }, 3600);
    EXPECT_LT(human.opacity(), 0.2);
    visit.run_for(0.3);
    EXPECT_EQ(human.opacity(), 1);
}

TEST(HouseHuman, ComesWhenTheFipMeows) {
    Visit visit(12 * 60 + 40);  // lunch
    visit.run_until_resting();
    ASSERT_EQ(visit.world.human.spot.room->id, "kitchen");
    visit.world.call_human("lounge");
    EXPECT_TRUE(visit.world.human.is_moving()) << "they set off at once";
    visit.run_until([&] { return visit.world.human.is_in_armchair(); });
    visit.jump_to(12 * 60 + 40 + 39);
    visit.frame();
    EXPECT_TRUE(visit.world.human.is_in_armchair()) << "they stay for forty minutes";
    visit.jump_to(12 * 60 + 40 + 41);
    visit.frame();
    EXPECT_FALSE(visit.world.human.is_in_armchair());
}

}  // namespace
}  // namespace tuft::house
