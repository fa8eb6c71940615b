// Pictures of the house as its page shows it, for comparing it before and after a change: the human through the day and
// at each activity, the Fip at each place to nap, and snow in the garden. The last sheet shows the house's icons, and
// the tiles of all games.
#include "art/game_tiles.h"
#include "house/art/icons.h"
#include "house/page/scene.h"
#include "platform/clock.h"
#include "rules/game_info.h"
#include "rules/world/clock.h"
#include "sheet.h"
#include "view.h"

namespace tuft::house {

static constexpr double START = 1707134400000;  // time when the saves were made, in Unix milliseconds
static constexpr double PICTURE_SIZE = 300;     // width and height of one picture, with the gaps around it

// Returns the rectangle for a picture on the sheet.
static Rect picture_box(int column, int row, double width = PICTURE_SIZE) {
    return {width * column + 3, PICTURE_SIZE * row + 3, width - 6, PICTURE_SIZE - 6};
}

// Writes a text into the top left corner of a picture.
static void picture_caption(Ctx& c, const Rect& box, std::string_view text) {
    caption(c, text, box.x + 8, box.y + 14, 12);
}

// Draws the part of the house around the point `middle`, as the page shows it.
static void show_house(Ctx& c, const Rect& box, HouseWorld& world, Vec2 middle, double zoom = 1.9) {
    show_view(c, box, [&](Control& page, RootView& root_view) {
        HouseScene& scene = page.add<HouseScene>(world);
        scene.fill_parent();
        root_view.step(0);  // lays out the scene, so that the camera knows its size
        scene.camera.zoom_to(zoom, {});
        scene.camera.centre_on(middle);
        scene.camera.note_touch();
        // Each frame paints only a part of the house, so run enough frames for all of it.
        constexpr int FRAMES_TO_PAINT_HOUSE = 60;
        for (int frame = 0; frame < FRAMES_TO_PAINT_HOUSE; frame++) root_view.step(1.0 / 60);
    });
}

static Vec2 middle_of_human(const HouseWorld& world) { return world.human.shown_feet() - Vec2{0, 20}; }

// Animates the house for some seconds, while its clock stands still at `now`.
static void run_for(HouseWorld& world, double seconds, double now) {
    const int frames = int(std::round(seconds * 60));
    for (int frame = 0; frame < frames; frame++) world.step(1 / 60.0, now);
}

// ---- the human through a Saturday and the following Monday, every hour and a half

static void draw_human_at_minute(Ctx& c, const Rect& box, Save& save, int64_t minute) {
    const double now = real_time_at(minute, save);
    freeze_clock(now);
    HouseWorld world(save, Mulberry32{1}, now);
    world.level = world.human.level;
    run_for(world, 0.5, now);
    show_house(c, box, world, middle_of_human(world), 1.2);
    picture_caption(c, box, game_time_at_minute(minute).label() + ": " + std::string(world.human.state.label()));
}

static const Sheet DAYS{"house-days", 8 * PICTURE_SIZE, 4 * PICTURE_SIZE, [](Ctx& c) {
    constexpr int COLUMNS = 8, ROWS_PER_DAY = 2;
    constexpr int64_t SATURDAY = 0, MONDAY = 2;  // the game begins on a Saturday
    constexpr int FIRST_MINUTE = 20, MINUTES_BETWEEN_PICTURES = 90;
    Save save = new_save(START, 7);
    int first_row = 0;
    for (const int64_t day : {SATURDAY, MONDAY}) {
        for (int i = 0; i < COLUMNS * ROWS_PER_DAY; i++) {
            const int64_t minute = day * DAY_MINUTES + FIRST_MINUTE + i * MINUTES_BETWEEN_PICTURES;
            draw_human_at_minute(c, picture_box(i % COLUMNS, first_row + i / COLUMNS), save, minute);
        }
        first_row += ROWS_PER_DAY;
    }
}};

// ---- the human at each activity

// Returns a save whose house has a bathroom. Not every house has one.
static Save save_with_bathroom() {
    uint32_t seed = 7;
    while (!HouseMap(seed).plan.room("bathroom")) seed++;
    return new_save(START, seed);
}

// Returns the first minute for which the human plans an activity, or the end of day 200 if that is earlier. Minutes are
// counted from the midnight before the game begins. To save time, this only examines every fifth minute.
static int64_t first_minute_of(Activity activity, const Save& save) {
    constexpr int64_t LAST_MINUTE = 200 * DAY_MINUTES;
    int64_t minute = 0;
    while (planned_human_at_minute(minute, save).activity != activity && minute < LAST_MINUTE) minute += 5;
    return minute;
}

static const Sheet HUMAN{"house-human", 7 * PICTURE_SIZE, 4 * PICTURE_SIZE, [](Ctx& c) {
    constexpr int PLANNED_ACTIVITIES = int(Activity::called);  // `called` is the last one, and is never planned
    Save save = save_with_bathroom();
    for (int i = 0; i < PLANNED_ACTIVITIES; i++) {
        const Activity activity = Activity(i);
        const int64_t minute = first_minute_of(activity, save) + 5;
        const double now = real_time_at(minute, save);
        freeze_clock(now);
        HouseWorld world(save, Mulberry32{1}, now);
        world.level = world.human.level;
        world.step(0.4, now);
        const Rect box = picture_box(i % 7, i / 7);
        show_house(c, box, world, middle_of_human(world));
        const std::string label(activity_info(activity).label);
        picture_caption(c, box, label + ", " + game_time_at_minute(minute).label());
    }
}};

// ---- the Fip asleep at each place

// Returns the first full hour from noon on at which the sun shines into the windows, in real time.
static double find_sunny_hour(const Save& save) {
    int64_t minute = 12 * 60;
    while (!NapPlace::is_sunny(sky_at(real_time_at(minute, save), save))) minute += 60;
    return real_time_at(minute, save);
}

static const Sheet NAPS{"house-naps", 5 * PICTURE_SIZE, 2 * PICTURE_SIZE, [](Ctx& c) {
    constexpr double SECONDS_TO_FALL_ASLEEP = 20;
    Save save = new_save(START, 7);
    const double now = find_sunny_hour(save);  // in front of windows, the Fip only naps in the sun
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
        run_for(world, SECONDS_TO_FALL_ASLEEP, now);
        const Rect box = picture_box(int(i) % 5, int(i) / 5);
        show_house(c, box, world, world.fip.shown_feet.at - Vec2{0, 14});
        picture_caption(c, box, spot.id);
    }
}};

// ---- the garden in snow: a column for each hour, and more snow in each row

static void draw_garden(Ctx& c, const Rect& box, int hour, const Weather& weather) {
    Save save = new_save(START, 7);
    const double now = real_time_at(hour * 60, save);
    freeze_clock(now);
    HouseWorld world(save, Mulberry32{1}, now);
    world.sky.weather = weather;
    const Room& garden = *world.map.plan.room("garden");
    const Vec2 middle = Vec2{garden.x + 0.5 * garden.w, garden.y + 0.5 * garden.h} * CELL_SIZE;
    show_house(c, box, world, middle, 1.2);
    picture_caption(c, box, std::to_string(hour) + ":00, " + number_text(weather.snow_cover));
}

static const Sheet SNOW{"house-snow", 4 * 2 * PICTURE_SIZE, 5 * PICTURE_SIZE, [](Ctx& c) {
    constexpr int HOURS[] = {6, 12, 19, 23};
    constexpr double SNOW_COVERS[] = {0.15, 0.35, 0.6, 0.85, 1.0};
    for (int row = 0; row < 5; row++)
        for (int column = 0; column < 4; column++) {
            const bool is_snowing = row % 2 == 1;
            draw_garden(c, picture_box(column, row, 2 * PICTURE_SIZE), HOURS[column],
                        {.snow = is_snowing, .cloud = 1, .snow_cover = SNOW_COVERS[row]});
        }
}};

// ---- the house's icons, each in two sizes, and the tiles of all games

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
