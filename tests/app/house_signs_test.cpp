// Signs over the plan: they make room for one another and for what is written there. And the words on a game's card.
#include "house/page/signs.h"

#include <gtest/gtest.h>

#include "house/art/badge.h"
#include "house/art/labels.h"
#include "house/page/card.h"
#include "rules/save.h"

namespace tuft::house {
namespace {

TEST(Signs, FromAfarTheyHideNoRoomsName) {
    constexpr double NOON = 1707134400000, PHONE = 504;
    for (uint32_t seed = 0; seed < 300; seed++) {
        SCOPED_TRACE(seed);
        Save save = new_save(NOON, seed);
        HouseWorld life(save, Mulberry32{1}, NOON);
        const double w = life.map.plan.width * HOUSE_CELL, h = life.map.plan.height * HOUSE_CELL;
        Camera camera;
        camera.fit({.view = {PHONE, 800}, .world = {0, 0, w, h}, .scale = PHONE / w});
        Signs signs(life, camera);
        const double k = 1 / camera.scale();
        for (const Hotspot& spot : life.map.plan.hotspots) {
            if (spot.level != 0 || !life.map.open(*life.map.plan.room(spot.room))) continue;
            const Vec2 at = signs.at(spot);
            for (const Room& room : life.map.plan.rooms) {
                if (room.level != 0 || !life.map.open(room)) continue;
                const Rect hidden = shared_part(name_box(life.map, room, k), {at.x - Badge::R * k, at.y - Badge::R * k, 2 * Badge::R * k, 2 * Badge::R * k});
                EXPECT_LT(hidden.w * hidden.h, 20 * k * k) << spot.id << " on " << room.id;
            }
        }
    }
}

TEST(Signs, TheArmchairsStandsBesideItInTheRoom) {
    constexpr double NOON = 1707134400000;
    for (uint32_t seed = 0; seed < 100; seed++) {
        Save save = new_save(NOON, seed);
        HouseWorld life(save, Mulberry32{1}, NOON);
        Camera camera;
        camera.fit({.view = {500, 800}, .world = {0, 0, 1000, 1600}});
        Signs signs(life, camera);
        const Hotspot& spot = *life.map.spot("devuvar_adevad");
        EXPECT_GT(std::abs(signs.at(spot).x / HOUSE_CELL - (spot.at.x + 0.5)), 0.5) << "seed " << seed;
    }
}

// Without a bathroom, who bathes stands in the bedroom meanwhile.
TEST(GameCards, SayInWhichRoomTheHumanIs) {
    constexpr double NOON = 1707134400000;
    Save save = new_save(NOON, 7);
    HouseWorld life(save, Mulberry32{1}, NOON);
    ASSERT_EQ(life.map.plan.room("bathroom"), nullptr);
    HumanState bathes;
    bathes.activity = Activity::bath;
    bathes.room = "bathroom";
    life.human.belongs(life.map, bathes, false);
    GameCard card({});
    card.show(*life.map.spot("devuvar_adevad"), {.via = GateState::Via::meow, .can_meow = true}, life);
    EXPECT_EQ(card.find("cBlurb")->shown_text(), "Your human is in the bedroom. Meow and they'll come and sit down.");
}

}  // namespace
}  // namespace tuft::house
