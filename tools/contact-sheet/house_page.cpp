// Sheets of the house as the page shows it: the human during all activities, the Fip at all places to nap, snow in the
// garden, and the small icons.
#include "art/game_tiles.h"
#include "house/art/icons.h"
#include "house/page/scene.h"
#include "platform/clock.h"
#include "rules/game_info.h"
#include "rules/world/clock.h"
#include "sheet.h"
#include "view.h"

namespace tuft::house {

static constexpr double NOON = 1707134400000, SIDE = 300;

// Draws a part of the house into `view`. `middle` is the point of the house that is in the middle.
static void show_house(Ctx& c, const Rect& view, HouseWorld& world, Vec2 middle, double zoom = 1.9) {
    show_view(c, view, [&](Control& page, RootView& root_view) {
        HouseScene& scene = page.add<HouseScene>(world);
        scene.fill_parent();
        root_view.step(0);  // lays out the page, which sets the size of the scene
        scene.camera.zoom_to(zoom, {});
        scene.camera.centre_on(middle);
        scene.camera.note_touch();
        // Each frame paints only a part of the house.
        for (int frame = 0; frame < 60; frame++) root_view.step(1.0 / 60);
    });
}

// The human on Saturday and Monday, every hour and a half.
static const Sheet DAYS{"house-days", 8 * SIDE, 4 * SIDE, [](Ctx& c) {
    Save save = new_save(NOON, 7);
    for (int i = 0; i < 32; i++) {
        const int64_t at = i / 16 * 2 * DAY_MINUTES + i % 16 * 90 + 20;
        const double now = real_time_at(at, save);
        freeze_clock(now);
        HouseWorld world(save, Mulberry32{1}, now);
        world.level = world.human.level;
        for (int frame = 0; frame < 30; frame++) world.step(1 / 60.0, now);
        const Rect view{SIDE * (i % 8) + 3, SIDE * (i / 8) + 3, SIDE - 6, SIDE - 6};
        show_house(c, view, world, world.human.shown_feet() - Vec2{0, 20}, 1.2);
        const std::string text = game_time_at_minute(at).label() + ": " + std::string(world.human.state.label());
        caption(c, text, view.x + 8, view.y + 14, 12);
    }
}};

// Returns a save whose house has all rooms.
static Save full_house() {
    uint32_t seed = 7;
    while (!HouseMap(seed).plan.room("bathroom")) seed++;
    return new_save(NOON, seed);
}

static const Sheet HUMAN{"house-human", 7 * SIDE, 4 * SIDE, [](Ctx& c) {
    Save save = full_house();
    for (int i = 0; i < int(Activity::called); i++) {
        int64_t at = 0;
        while (planned_human_at_minute(at, save).activity != Activity(i) && at < 200 * DAY_MINUTES) at += 5;
        const double now = real_time_at(at + 5, save);
        freeze_clock(now);
        HouseWorld world(save, Mulberry32{1}, now);
        world.level = world.human.level;
        world.step(0.4, now);
        const Rect view{SIDE * (i % 7) + 3, SIDE * (i / 7) + 3, SIDE - 6, SIDE - 6};
        show_house(c, view, world, world.human.shown_feet() - Vec2{0, 20});
        const std::string activity(activity_info(Activity(i)).label);
        caption(c, activity + ", " + game_time_at_minute(at + 5).label(), view.x + 8, view.y + 14, 12);
    }
}};

static const Sheet NAPS{"house-naps", 5 * SIDE, 2 * SIDE, [](Ctx& c) {
    Save save = new_save(NOON, 7);
    int64_t at = 12 * 60;
    while (!NapPlace::is_sunny(sky_at(real_time_at(at, save), save))) at += 60;
    const double now = real_time_at(at, save);
    freeze_clock(now);
    for (int i = 0; const daily::NapSpot& spot : daily::NAP_SPOTS) {
        HouseWorld world(save, Mulberry32{1}, now);
        const auto place = std::ranges::find(world.nap_places, &spot, &NapPlace::spot);
        const Rect view{SIDE * (i % 5) + 3, SIDE * (i / 5) + 3, SIDE - 6, SIDE - 6};
        i++;
        if (place == world.nap_places.end()) continue;
        Cell start = place->cell;
        if (place->piece) start = world.map.free_cells_beside(*place->room, *place->piece).front();
        world.place_fip(start, place->room->level);
        world.go_to_nap(*place);
        for (int frame = 0; frame < 1200; frame++) world.step(1 / 60.0, now);
        show_house(c, view, world, world.fip.shown_feet.at - Vec2{0, 14});
        caption(c, spot.id, view.x + 8, view.y + 14, 12);
    }
}};

// The garden at four times of day in each row. From row to row, more snow lies on the ground. In every second row, it
// is snowing.
static const Sheet SNOW{"house-snow", 4 * 2 * SIDE, 5 * SIDE, [](Ctx& c) {
    Save save = new_save(NOON, 7);
    for (int i = 0; i < 20; i++) {
        const int hour = std::array{6, 12, 19, 23}[size_t(i % 4)];
        const double now = real_time_at(hour * 60, save), lying = std::array{0.15, 0.35, 0.6, 0.85, 1.0}[size_t(i / 4)];
        freeze_clock(now);
        HouseWorld world(save, Mulberry32{1}, now);
        world.sky.weather = {.snow = i / 4 % 2 == 1, .cloud = 1, .snow_cover = lying};
        const Room& garden = *world.map.plan.room("garden");
        const Rect view{2 * SIDE * (i % 4) + 3, SIDE * (i / 4) + 3, 2 * SIDE - 6, SIDE - 6};
        show_house(c, view, world, Vec2{garden.x + 0.5 * garden.w, garden.y + 0.5 * garden.h} * CELL_SIZE, 1.2);
        caption(c, std::to_string(hour) + ":00, " + number_text(lying), view.x + 8, view.y + 14, 12);
    }
}};

static const Sheet ICONS{"house-icons", 8 * 110, 5 * 110, [](Ctx& c) {
    constexpr std::string_view NAMES[] = {
        "moon", "sunrise", "sun", "dusk", "armchair", "rain", "home", "kitchen", "hoover", "study", "walk",
        "out_work", "out_shopping", "out_walk", "out_cafe", "out_friends"};
    for (int i = 0; const std::string_view name : NAMES) {
        const Vec2 at{110.0 * (i % 8) + 45, 110.0 * (i / 8) + 45};
        paint_icon(c, name, at, 72);
        paint_icon(c, name, at + Vec2{45, 25}, 24);
        i++;
    }
    for (int i = 0; const std::string_view game : all_game_ids()) {
        const Vec2 at{110.0 * (i % 8) + 6, 110.0 * (i / 8) + 226};
        paint_game_tile(c, game, {at.x, at.y, 80, 80});
        caption(c, game, at.x, at.y + 92);
        i++;
    }
}};

}  // namespace tuft::house
