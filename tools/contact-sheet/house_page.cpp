// Sheets of the house as its page shows it: the human during the day and at each activity, the Fip at each place to
// nap, and snow in the garden. Also the small round icons of the house, together with the tiles of all games.
#include "art/game_tiles.h"
#include "house/art/icons.h"
#include "house/page/scene.h"
#include "platform/clock.h"
#include "rules/game_info.h"
#include "rules/world/clock.h"
#include "sheet.h"
#include "view.h"

namespace tuft::house {

static constexpr double START = 1707134400000;  // when the saves were made: a noon in February, in Unix milliseconds
static constexpr double SIDE = 300;             // width and height of one picture

// Returns the box for picture `i` on a sheet with this many columns.
static Rect picture_box(int i, int columns, double width = SIDE) {
    return {width * (i % columns) + 3, SIDE * (i / columns) + 3, width - 6, SIDE - 6};
}

static void picture_caption(Ctx& c, const Rect& box, std::string_view text) {
    caption(c, text, box.x + 8, box.y + 14, 12);
}

// Shows the part of the house around `middle`, as the page draws it.
static void show_house(Ctx& c, const Rect& box, HouseWorld& world, Vec2 middle, double zoom = 1.9) {
    show_view(c, box, [&](Control& page, RootView& root_view) {
        HouseScene& scene = page.add<HouseScene>(world);
        scene.fill_parent();
        root_view.step(0);  // lays out the scene, so that the camera knows its size
        scene.camera.zoom_to(zoom, {});
        scene.camera.centre_on(middle);
        scene.camera.note_touch();
        // Each frame paints only a part of the house.
        for (int frame = 0; frame < 60; frame++) root_view.step(1.0 / 60);
    });
}

static void step_for(HouseWorld& world, int frames, double now) {
    for (int frame = 0; frame < frames; frame++) world.step(1 / 60.0, now);
}

// Follows the human through a Saturday and a Monday, every hour and a half.
static const Sheet DAYS{"house-days", 8 * SIDE, 4 * SIDE, [](Ctx& c) {
    constexpr int PICTURES_A_DAY = 16;
    Save save = new_save(START, 7);
    for (int i = 0; i < 2 * PICTURES_A_DAY; i++) {
        const int64_t day = i / PICTURES_A_DAY * 2;
        const int64_t minute = day * DAY_MINUTES + i % PICTURES_A_DAY * 90 + 20;
        const double now = real_time_at(minute, save);
        freeze_clock(now);
        HouseWorld world(save, Mulberry32{1}, now);
        world.level = world.human.level;
        step_for(world, 30, now);
        const Rect box = picture_box(i, 8);
        show_house(c, box, world, world.human.shown_feet() - Vec2{0, 20}, 1.2);
        picture_caption(c, box, game_time_at_minute(minute).label() + ": " + std::string(world.human.state.label()));
    }
}};

// Returns a save whose house has a bathroom. Not every house has one.
static Save save_with_bathroom() {
    uint32_t seed = 7;
    while (!HouseMap(seed).plan.room("bathroom")) seed++;
    return new_save(START, seed);
}

// Returns the first minute, within 200 days, in which the human is planned to do this.
static int64_t first_minute_of(Activity activity, const Save& save) {
    int64_t minute = 0;
    while (planned_human_at_minute(minute, save).activity != activity && minute < 200 * DAY_MINUTES) minute += 5;
    return minute;
}

static const Sheet HUMAN{"house-human", 7 * SIDE, 4 * SIDE, [](Ctx& c) {
    Save save = save_with_bathroom();
    for (int i = 0; i < int(Activity::called); i++) {
        const Activity activity = Activity(i);
        const int64_t minute = first_minute_of(activity, save) + 5;
        const double now = real_time_at(minute, save);
        freeze_clock(now);
        HouseWorld world(save, Mulberry32{1}, now);
        world.level = world.human.level;
        world.step(0.4, now);
        const Rect box = picture_box(i, 7);
        show_house(c, box, world, world.human.shown_feet() - Vec2{0, 20});
        const std::string label(activity_info(activity).label);
        picture_caption(c, box, label + ", " + game_time_at_minute(minute).label());
    }
}};

// Returns the first full hour from noon on at which the sun shines into the windows.
static int64_t first_sunny_minute(const Save& save) {
    int64_t minute = 12 * 60;
    while (!NapPlace::is_sunny(sky_at(real_time_at(minute, save), save))) minute += 60;
    return minute;
}

static const Sheet NAPS{"house-naps", 5 * SIDE, 2 * SIDE, [](Ctx& c) {
    Save save = new_save(START, 7);
    const double now = real_time_at(first_sunny_minute(save), save);
    freeze_clock(now);
    for (size_t i = 0; i < std::size(daily::NAP_SPOTS); i++) {
        const daily::NapSpot& spot = daily::NAP_SPOTS[i];
        HouseWorld world(save, Mulberry32{1}, now);
        const auto place = std::ranges::find(world.nap_places, &spot, &NapPlace::spot);
        if (place == world.nap_places.end()) continue;  // this house has no such place
        Cell start = place->cell;
        if (place->piece) start = world.map.free_cells_beside(*place->room, *place->piece).front();
        world.place_fip(start, place->room->level);
        world.go_to_nap(*place);
        step_for(world, 1200, now);
        const Rect box = picture_box(int(i), 5);
        show_house(c, box, world, world.fip.shown_feet.at - Vec2{0, 14});
        picture_caption(c, box, spot.id);
    }
}};

// The garden at four hours, and with more snow in each row. Snow is falling in every second row.
static const Sheet SNOW{"house-snow", 4 * 2 * SIDE, 5 * SIDE, [](Ctx& c) {
    constexpr int HOURS[] = {6, 12, 19, 23};
    constexpr double SNOW_COVERS[] = {0.15, 0.35, 0.6, 0.85, 1.0};
    Save save = new_save(START, 7);
    for (int i = 0; i < 20; i++) {
        const int row = i / 4, hour = HOURS[i % 4];
        const double now = real_time_at(hour * 60, save), snow_cover = SNOW_COVERS[row];
        freeze_clock(now);
        HouseWorld world(save, Mulberry32{1}, now);
        world.sky.weather = {.snow = row % 2 == 1, .cloud = 1, .snow_cover = snow_cover};
        const Room& garden = *world.map.plan.room("garden");
        const Vec2 middle = Vec2{garden.x + 0.5 * garden.w, garden.y + 0.5 * garden.h} * CELL_SIZE;
        const Rect box = picture_box(i, 4, 2 * SIDE);
        show_house(c, box, world, middle, 1.2);
        picture_caption(c, box, std::to_string(hour) + ":00, " + number_text(snow_cover));
    }
}};

static const Sheet ICONS{"house-icons", 8 * 110, 5 * 110, [](Ctx& c) {
    constexpr std::string_view NAMES[] = {"moon",     "sunrise", "sun",      "dusk",         "armchair", "rain",
                                          "home",     "kitchen", "hoover",   "study",        "walk",     "out_work",
                                          "out_shopping", "out_walk", "out_cafe", "out_friends"};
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
