#include "house/simulation/visit.h"
#include "rules/motion.h"

namespace tuft::house {
namespace {

using enum HumanSpot::Pose;

HumanState doing(Activity activity, std::string room = "") {
    HumanState state;
    state.activity = activity;
    state.room = room.empty() ? std::string(activity_info(activity).room) : room;
    return state;
}

TEST(HouseHuman, DoesEachThingInItsPlace) {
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

// Whatever the house and the day: they find a place for all that they do, and a way from one thing to the next.
TEST(HouseHuman, WalksFromEachThingToTheNext) {
    for (uint32_t seed = 0; seed < 60; seed++) {
        const HouseMap map(seed * 7919);
        HouseHuman human;
        human.set_activity(map, doing(Activity::asleep), false);
        for (int i = 0; i < int(Activity::called); i++) {
            const HumanState next = doing(Activity(i * 7 % int(Activity::called)));
            const HouseCell before = human.spot.access_cell;
            human.set_activity(map, next, true);
            EXPECT_TRUE(human.is_moving() || human.spot.access_cell == before) << "seed " << seed << ": jumps to " << activity_info(next.activity).id;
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

// But not in a door, where there is no other way.
TEST(HouseHuman, WalksRoundTheFipAndTheFipRoundThem) {
    for (uint32_t seed = 0; seed < 60; seed++) {
        const HouseMap map(seed * 7919);
        const auto way = [&](std::optional<HouseCell> fip) {
            HouseHuman human;
            human.set_activity(map, doing(Activity::cooking), false);
            human.set_activity(map, doing(Activity::film), true, fip);
            return human.path;
        };
        const std::vector<HouseCell> straight = way({});
        const auto room = [&](size_t i) { return map.room_at(straight[i].cell, 0); };
        size_t i = straight.size() / 2;
        while (room(i - 1) != room(i + 1)) i++;
        EXPECT_EQ(std::ranges::count(way(straight[i]), straight[i]), 0) << "seed " << seed;
    }

    Visit v(10 * 60 + 30);  // the big hoover, in the middle of the rug
    const Cell human = v.world.human.cell();
    ASSERT_EQ(v.world.human.spot.pose, hoover);
    v.world.place_fip(human + Cell{-1, 0}, 0);
    const Cell beyond = human + Cell{1, 0};
    ASSERT_TRUE(v.world.walk_to({&beyond, 1}, {}));
    EXPECT_EQ(std::ranges::count(v.world.fip.path, human), 0);
}

TEST(HouseHuman, HurriesOnLongWaysAndTakesTheStairs) {
    EXPECT_NEAR(human_speed(20), 4.44, 0.01);
    EXPECT_EQ(human_speed(5), 2.6);

    Visit v(10 * 60 + 44);  // the big hoover, until a quarter to eleven; then it is put away
    EXPECT_EQ(v.world.human.spot.pose, hoover);
    EXPECT_FALSE(v.world.human.is_moving());
    v.until([&] { return v.world.human.stair_trip.has_value(); });
    double t = 0;
    while (v.world.human.stair_trip) {
        EXPECT_EQ(v.world.human.level, t < 0.64 ? 0 : -1) << t;
        v.frame();
        t += Visit::FRAME;
    }
    EXPECT_NEAR(t, HUMAN_STAIRS_SECONDS, 0.03);
    v.until([&] { return !v.world.human.is_moving(); });
    EXPECT_EQ(v.world.human.spot.room->id, "basement");
}

TEST(HouseHuman, IsThereAtOnceAfterALongerTime) {
    for (const int later : {9, 11}) {
        Visit v(19 * 60 + 29);
        ASSERT_EQ(v.world.human.state.activity, Activity::cooking);
        v.jump_to(19 * 60 + 29 + later);
        v.frame();
        EXPECT_EQ(v.world.human.state.activity, Activity::film);
        EXPECT_EQ(v.world.human.is_moving(), later == 9) << "whoever looked away doesn't see them go";
    }
}

// Up from the sofa, and into bed: at every moment it is clear what they are behind and what before.
TEST(HouseHuman, GetsUpAndLiesDownInPlainSight) {
    Visit v(22 * 60 + 59);  // a film
    const HouseHuman& human = v.world.human;
    const Piece *sofa = human.occupied_piece(), *bed = nullptr;
    ASSERT_TRUE(sofa);
    v.until([&] { return human.is_moving(); });
    EXPECT_EQ(human.climbed_piece(), sofa);
    v.until([&] { return human.climbed_piece() != sofa; }, 1);
    v.until([&] { return !human.is_moving(); });
    bed = human.climbed_piece();
    EXPECT_TRUE(bed && bed->kind == "bed");
    EXPECT_FALSE(human.occupied_piece() || human.is_asleep()) << "on the blanket";
    v.until([&] { return human.is_asleep(); }, 1);
    EXPECT_EQ(human.occupied_piece(), bed);
}

TEST(HouseHuman, ComesAndGoesThroughTheFrontDoorLittleByLittle) {
    Visit v(2 * DAY_MINUTES + 7 * 60);
    const HouseHuman& human = v.world.human;
    EXPECT_EQ(human.opacity(), 1);
    v.until([&] { return !human.is_in_house(); }, 600);
    EXPECT_GT(human.opacity(), 0.8);
    v.pass(0.3);
    EXPECT_EQ(human.opacity(), 0);
    v.until([&] { return human.is_in_house(); }, 3600);
    EXPECT_LT(human.opacity(), 0.2);
    v.pass(0.3);
    EXPECT_EQ(human.opacity(), 1);
}

TEST(HouseHuman, ComesWhenTheFipMeows) {
    Visit v(12 * 60 + 40);  // lunch
    v.arrive();
    ASSERT_EQ(v.world.human.spot.room->id, "kitchen");
    v.world.call_human("lounge");
    EXPECT_TRUE(v.world.human.is_moving()) << "at once";
    v.until([&] { return v.world.human.is_in_armchair(); });
    v.jump_to(12 * 60 + 40 + 39);
    v.frame();
    EXPECT_TRUE(v.world.human.is_in_armchair()) << "for forty minutes";
    v.jump_to(12 * 60 + 40 + 41);
    v.frame();
    EXPECT_FALSE(v.world.human.is_in_armchair());
}

}  // namespace
}  // namespace tuft::house
