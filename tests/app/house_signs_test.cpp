// Each mini-game has a sign in the house, and a card that opens at the sign. Tests where the signs are, and what the
// cards say.
#include "house/page/signs.h"

#include <gtest/gtest.h>

#include "house/art/badge.h"
#include "house/art/room_labels.h"
#include "house/page/card.h"
#include "rules/save.h"
#include "rules/world/clock.h"

namespace tuft::house {
namespace {

constexpr double NOON = 1707134400000;  // on 5 February 2024, in Unix milliseconds

// Returns whether a room is on the ground floor and the Fip may enter it.
bool is_open_on_ground_floor(const HouseWorld& world, const Room& room) {
    return room.level == 0 && world.map.is_open(room);
}

// Returns the signs of all games that the player can see on the ground floor.
std::vector<const Hotspot*> visible_hotspots(const HouseWorld& world) {
    std::vector<const Hotspot*> visible;
    for (const Hotspot& spot : world.map.plan.hotspots)
        if (is_open_on_ground_floor(world, *world.map.plan.room(spot.room))) visible.push_back(&spot);
    return visible;
}

TEST(Signs, HideNoRoomNamesWhenZoomedOut) {
    constexpr Vec2 VIEW_ON_PHONE = {504, 800};
    constexpr double MAX_HIDDEN_AREA = 20;  // square view units
    for (uint32_t seed = 0; seed < 300; seed++) {
        SCOPED_TRACE(seed);
        Save save = new_save(NOON, seed);
        HouseWorld world(save, Mulberry32{1}, NOON);
        const double w = world.map.plan.width * CELL_SIZE, h = world.map.plan.height * CELL_SIZE;
        Camera camera;
        const double scale_for_whole_width = VIEW_ON_PHONE.x / w;
        camera.set_limits({.view_size = VIEW_ON_PHONE, .world = {0, 0, w, h}, .scale = scale_for_whole_width});
        Signs signs(world, camera);
        const double view_unit = 1 / camera.scale();  // in units of the house
        const double radius = Badge::RADIUS * view_unit;
        for (const Hotspot* spot : visible_hotspots(world)) {
            const Vec2 at = signs.position_of(*spot);
            const Rect sign = {at.x - radius, at.y - radius, 2 * radius, 2 * radius};
            for (const Room& room : world.map.plan.rooms) {
                if (!is_open_on_ground_floor(world, room)) continue;
                const Rect hidden = intersection(name_box(world.map, room, view_unit), sign);
                const double hidden_area = hidden.w * hidden.h / (view_unit * view_unit);
                EXPECT_LT(hidden_area, MAX_HIDDEN_AREA) << spot->id << " on " << room.id;
            }
        }
    }
}

TEST(Signs, TheSignOfTheArmchairIsBesideIt) {
    for (uint32_t seed = 0; seed < 100; seed++) {
        Save save = new_save(NOON, seed);
        HouseWorld world(save, Mulberry32{1}, NOON);
        Camera camera;
        camera.set_limits({.view_size = {500, 800}, .world = {0, 0, 1000, 1600}});
        Signs signs(world, camera);
        const Hotspot& armchair = *world.map.find_hotspot("devuvar_adevad");
        const double middle_of_armchair = armchair.cell.x + 0.5, sign = signs.position_of(armchair).x / CELL_SIZE;
        EXPECT_GT(std::abs(sign - middle_of_armchair), 0.5) << "seed " << seed;
    }
}

// On a weekday evening, the human sits down in the armchair, near a sign.
TEST(Signs, MoveAwayFromTheSittingHuman) {
    constexpr int MONDAY = 2 * DAY_MINUTES;  // the game begins on a Saturday
    constexpr int SHORTLY_BEFORE_SITTING_DOWN = 19 * 60 + 29;
    for (uint32_t seed = 0; seed < 100; seed++) {
        Save save = new_save(NOON, seed);
        double now = real_time_at(MONDAY + SHORTLY_BEFORE_SITTING_DOWN, save);
        HouseWorld world(save, Mulberry32{1}, now);
        Camera camera;
        camera.set_limits({.view_size = {500, 800}, .world = {0, 0, 2000, 2000}, .scale = 1.2});
        Signs signs(world, camera);
        constexpr int FRAMES_UNTIL_SEATED = 900;
        for (int frame = 0; frame < FRAMES_UNTIL_SEATED; frame++) {
            now += 1000 / 60.0;
            world.step(1 / 60.0, now);
            signs.position_of(world.map.plan.hotspots[0]);  // The game calls this in each frame, to draw the signs.
        }
        ASSERT_TRUE(world.human.is_in_armchair());
        const Vec2 from_eyes_to_feet{0, 30};
        const Vec2 eyes = world.human.shown_feet() - from_eyes_to_feet;
        const double sign_radius = Badge::RADIUS / camera.scale();
        for (const Hotspot* spot : visible_hotspots(world))
            EXPECT_GT(distance(signs.position_of(*spot), eyes), sign_radius) << spot->id << " in house " << seed;
    }
}

// This house has no bathroom. A human who has a bath is therefore shown in the bedroom.
TEST(GameCards, SayInWhichRoomTheHumanIs) {
    Save save = new_save(NOON, 7);
    HouseWorld world(save, Mulberry32{1}, NOON);
    ASSERT_EQ(world.map.plan.room("bathroom"), nullptr);
    HumanState bathing;
    bathing.activity = Activity::bath;
    bathing.room = "bathroom";
    constexpr bool WALKS = false;  // the human is there at once
    world.human.set_activity(world.map, bathing, WALKS);
    GameCard card({});
    card.show(*world.map.find_hotspot("devuvar_adevad"), {.via = GameAvailability::Via::meow, .can_meow = true}, world);
    EXPECT_EQ(card.find("cBlurb")->shown_text(), "Your human is in the bedroom. Meow and they'll come and sit down.");
}

// The message must suit what the player sees. For example, the human may be asleep beside the sign.
TEST(GameCards, SayWhenTheGameOpens) {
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
        const double game_minute = save.clock.day_ms / DAY_MINUTES;
        double now = NOON;
        while (planned_human_at(now, save).activity != activity) now += game_minute;
        constexpr bool WALKS = false;  // the human is there at once
        world.human.set_activity(world.map, planned_human_at(now, save), WALKS);
        card.show(spot, availability_in_room(spot.opening_rule, spot.room, now, save), world);
        EXPECT_EQ(card.find("cSoon")->shown_text(), message) << id << " while " << activity_info(activity).label;
    }
}

}  // namespace
}  // namespace tuft::house
