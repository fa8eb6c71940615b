// Where the house's signs are, and what the cards of its games say.
#include "house/page/signs.h"

#include <gtest/gtest.h>

#include "house/art/badge.h"
#include "house/art/room_labels.h"
#include "house/page/card.h"
#include "rules/save.h"
#include "rules/world/clock.h"

namespace tuft::house {
namespace {

TEST(Signs, HideNoRoomNamesWhenZoomedOut) {
    constexpr double NOON = 1707134400000, PHONE = 504;
    for (uint32_t seed = 0; seed < 300; seed++) {
        SCOPED_TRACE(seed);
        Save save = new_save(NOON, seed);
        HouseWorld world(save, Mulberry32{1}, NOON);
        const double w = world.map.plan.width * CELL_SIZE, h = world.map.plan.height * CELL_SIZE;
        Camera camera;
        camera.set_limits({.view_size = {PHONE, 800}, .world = {0, 0, w, h}, .scale = PHONE / w});
        Signs signs(world, camera);
        const double k = 1 / camera.scale();
        for (const Hotspot& spot : world.map.plan.hotspots) {
            if (spot.level != 0 || !world.map.is_open(*world.map.plan.room(spot.room))) continue;
            const Vec2 at = signs.position_of(spot);
            for (const Room& room : world.map.plan.rooms) {
                if (room.level != 0 || !world.map.is_open(room)) continue;
                const double r = Badge::RADIUS * k;
                const Rect sign = {at.x - r, at.y - r, 2 * r, 2 * r};
                const Rect hidden = intersection(name_box(world.map, room, k), sign);
                EXPECT_LT(hidden.w * hidden.h, 20 * k * k) << spot.id << " on " << room.id;
            }
        }
    }
}

TEST(Signs, AreBesideTheArmchair) {
    constexpr double NOON = 1707134400000;
    for (uint32_t seed = 0; seed < 100; seed++) {
        Save save = new_save(NOON, seed);
        HouseWorld world(save, Mulberry32{1}, NOON);
        Camera camera;
        camera.set_limits({.view_size = {500, 800}, .world = {0, 0, 1000, 1600}});
        Signs signs(world, camera);
        const Hotspot& spot = *world.map.find_hotspot("devuvar_adevad");
        EXPECT_GT(std::abs(signs.position_of(spot).x / CELL_SIZE - (spot.cell.x + 0.5)), 0.5) << "seed " << seed;
    }
}

// On a weekday evening, the human sits down in the armchair, near a sign.
TEST(Signs, MoveAwayFromTheSittingHuman) {
    for (uint32_t seed = 0; seed < 100; seed++) {
        Save save = new_save(1707134400000, seed);
        double now = real_time_at(2 * DAY_MINUTES + 1169, save);
        HouseWorld world(save, Mulberry32{1}, now);
        Camera camera;
        camera.set_limits({.view_size = {500, 800}, .world = {0, 0, 2000, 2000}, .scale = 1.2});
        Signs signs(world, camera);
        for (int frame = 0; frame < 900; frame++) {
            now += 1000 / 60.0;
            world.step(1 / 60.0, now);
            signs.position_of(world.map.plan.hotspots[0]);  // as when the signs are drawn in each frame
        }
        ASSERT_TRUE(world.human.is_in_armchair());
        const Vec2 eyes = world.human.shown_feet() - Vec2{0, 30};
        for (const Hotspot& spot : world.map.plan.hotspots) {
            if (spot.level != 0 || !world.map.is_open(*world.map.plan.room(spot.room))) continue;
            EXPECT_GT(distance(signs.position_of(spot), eyes), Badge::RADIUS / camera.scale())
                << spot.id << " in house " << seed;
        }
    }
}

// A house without a bathroom: while the human has a bath, they are shown in the bedroom.
TEST(GameCards, SayInWhichRoomTheHumanIs) {
    constexpr double NOON = 1707134400000;
    Save save = new_save(NOON, 7);
    HouseWorld world(save, Mulberry32{1}, NOON);
    ASSERT_EQ(world.map.plan.room("bathroom"), nullptr);
    HumanState bathing;
    bathing.activity = Activity::bath;
    bathing.room = "bathroom";
    world.human.set_activity(world.map, bathing, false);
    GameCard card({});
    card.show(*world.map.find_hotspot("devuvar_adevad"), {.via = GateState::Via::meow, .can_meow = true}, world);
    EXPECT_EQ(card.find("cBlurb")->shown_text(), "Your human is in the bedroom. Meow and they'll come and sit down.");
}

// The message must suit what the player sees. For example, the human may be asleep beside the sign.
TEST(GameCards, SayWhenTheGameOpens) {
    constexpr double NOON = 1707134400000;
    Save save = new_save(NOON, 7);
    HouseWorld world(save, Mulberry32{1}, NOON);
    GameCard card({});
    const struct {
        const char* spot;
        Activity activity;
        std::string_view message;
    } CASES[] = {
        {"basket_case", Activity::work, "When your human is home"},
        {"basket_case", Activity::asleep, "When your human wakes up"},
        {"devuvar_adevad", Activity::work, "When your human sits down"},
        {"devuvar_adevad", Activity::doze, "When your human wakes up"},
        {"hoover_rodeo", Activity::film, "When your human is busy elsewhere"},  // after the film, the human goes to bed
        {"hoover_rodeo", Activity::asleep, "When your human wakes up"},
        {"sunbeam", Activity::asleep, "Open in the daytime"},
    };
    for (const auto& [id, activity, message] : CASES) {
        const Hotspot& spot = *world.map.find_hotspot(id);
        double now = NOON;
        while (planned_human_at(now, save).activity != activity) now += save.clock.day_ms / DAY_MINUTES;
        world.human.set_activity(world.map, planned_human_at(now, save), false);
        card.show(spot, gate_in_room(spot.gate, spot.room, now, save), world);
        EXPECT_EQ(card.find("cSoon")->shown_text(), message) << id << " while " << activity_info(activity).label;
    }
}

}  // namespace
}  // namespace tuft::house
