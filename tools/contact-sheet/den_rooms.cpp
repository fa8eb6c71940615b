// Pictures of the den's rooms, for comparing them before and after a change: all wallpapers and floors, a whole den at
// different hours and in different weather, and the marks that the den's page draws.
#include "art/props.h"
#include "art/sky.h"
#include "den/art/item.h"
#include "den/art/light.h"
#include "den/art/marks.h"
#include "den/art/room.h"
#include "example_save.h"
#include "figures/fip.h"
#include "rules/den/catalogue.h"
#include "rules/den/rooms.h"
#include "rules/motion.h"
#include "rules/world/clock.h"
#include "sheet.h"

namespace tuft {

namespace {

using namespace den;

// ---- a room for each wallpaper; the floors take turns

const Sheet ROOMS{"den-rooms", 4 * 416, 3 * 410, [](Ctx& c) {
    constexpr int WALLPAPERS = 10, FLOORS = 7, COLUMNS = 4;
    constexpr double COLUMN_WIDTH = 416, ROW_HEIGHT = 410;
    for (int i = 0; i < WALLPAPERS; i++) {
        Save save = example_save();
        DenRoom& room = save.den.rooms[0];
        room.wall.set(i);
        room.floor.set(i % FLOORS);
        room.h = 4;
        const DenLayout layout = den_layout(save.den);
        const SkyState sky{.top = "#78B8EA", .bottom = "#CFE9F7", .sun_progress = 0.4, .weather = {.sunny = true}};
        const SceneContext context{.save = save, .sky = sky};
        const auto kept = c.scoped_save();
        c.translate(i % COLUMNS * COLUMN_WIDTH, i / COLUMNS * ROW_HEIGHT);
        draw_room(c, context, layout, 0);
        draw_placed_thing(c, room.items[0], 0, {.context = context, .t = 3});
        draw_house_sign(c, context, layout, 0);
    }
}, "#FBEDE1"};

// ---- a whole den with two rooms

constexpr int ROOM_COUNT = 2;
constexpr double DEN_W = ROOM_COUNT * 8 * CELL_WIDTH + CELL_WIDTH + 2 * MARGIN_X;
constexpr double DEN_H = FLOOR_Y + 8 * CELL_DEPTH + MARGIN_BOTTOM;

Save save_with_two_rooms() {
    Save save = example_save();
    add_room(save.den, save.inventory, "playroom");
    return save;
}

// Draws all things of the den that belong to one layer, such as the things on the walls.
void draw_things(Ctx& c, Thing::Layer layer, const SceneContext& context, const DenLayout& layout, double t) {
    for (size_t r = 0; const DenRoom& room : context.save.den.rooms) {
        const int room_column = layout.room_columns[r];
        for (const DenItem& item : room.items)
            if (item.id->layer == layer) draw_placed_thing(c, item, room_column, {.context = context, .t = t});
        r++;
    }
}

// Draws the whole den, in the same order as the den's page.
void draw_den(Ctx& c, const Save& save, const SkyState& sky) {
    constexpr double T = 2;  // seconds, for things that move by themselves
    const DenLayout layout = den_layout(save.den);
    const SceneContext context{.save = save, .sky = sky, .time = SAVE_TIME};
    const auto kept = c.scoped_save();
    c.scissor({0, 0, DEN_W, DEN_H});
    draw_backdrop(c, {DEN_W, DEN_H}, {}, 1, sky);
    for (int r = 0; r < ROOM_COUNT; r++) draw_room(c, context, layout, r);
    for (int r = 0; r < ROOM_COUNT; r++) draw_passage(c, context, layout, r);
    draw_things(c, Thing::Layer::wall, context, layout, T);
    for (int r = 0; r < ROOM_COUNT; r++) draw_house_sign(c, context, layout, r);
    for (int r = 0; r < ROOM_COUNT; r++) draw_sunbeams(c, context, layout, r);
    draw_things(c, Thing::Layer::floor, context, layout, T);
    draw_things(c, Thing::Layer::object, context, layout, T);
    draw_den_light(c, context, layout);
    draw_vignette(c, {DEN_W, DEN_H}, sky);
}

enum class Conditions : uint8_t { sunny, cloudy, rain, snow };

bool matches(const Weather& weather, Conditions conditions) {
    switch (conditions) {
        case Conditions::sunny: return weather.cloud < 0.4;
        case Conditions::cloudy: return weather.cloud > 0.6 && !weather.rain && !weather.snow;
        case Conditions::rain: return weather.rain;
        case Conditions::snow: return weather.snow;
    }
    return false;
}

constexpr int minute_of_day(int hour, int minute = 0) { return 60 * hour + minute; }

// Returns the sky at a minute of the day, with this weather. Searches the first 60 days of the game for it, and returns
// the sky of the last one if none has this weather at that minute.
SkyState sky_of(int minute_of_day, Conditions conditions) {
    constexpr int START_MINUTE = 9 * 60;  // a new save begins at 9:00 in the game
    const Save save = example_save();
    SkyState sky;
    for (int day = 0; day < 60; day++) {
        const double days_since_start = (double(day) * DAY_MINUTES + minute_of_day - START_MINUTE) / DAY_MINUTES;
        sky = sky_at(save.clock.epoch + days_since_start * save.clock.day_ms, save);
        if (matches(sky.weather, conditions)) break;
    }
    return sky;
}

const Sheet BY_DAY{"den-whole", DEN_W, DEN_H, [](Ctx& c) {
    draw_den(c, save_with_two_rooms(), sky_of(minute_of_day(10), Conditions::sunny));
}};
const Sheet AT_NIGHT{"den-night", DEN_W, DEN_H, [](Ctx& c) {
    draw_den(c, save_with_two_rooms(), sky_of(minute_of_day(23), Conditions::sunny));
}};
// A column for each time of the day, and a row for each kind of weather.
const Sheet LIGHT{"den-light", 6 * DEN_W / 2, 4 * DEN_H / 2, [](Ctx& c) {
    constexpr int TIMES[] = {minute_of_day(6, 10),  minute_of_day(8),      minute_of_day(12),
                             minute_of_day(17, 30), minute_of_day(18, 50), minute_of_day(23)};
    constexpr double SCALE = 0.5;
    const Save save = save_with_two_rooms();
    for (int column = 0; column < 6; column++)
        for (int row = 0; row < 4; row++) {
            const auto kept = c.scoped_save();
            c.translate(column * DEN_W * SCALE, row * DEN_H * SCALE);
            c.scale(SCALE);
            draw_den(c, save, sky_of(TIMES[column], Conditions(row)));
        }
}};

// ---- everything in den/art/marks.h. Each mark is drawn in two variants

// Draws a thing with marks that the page adds while the player decorates. `draw_marks` gets the thing.
void draw_decorating(Ctx& c, ThingId id, const std::function<void(const DenItem&)>& draw_marks) {
    const DenItem item{.id = id, .x = 1, .y = 1};
    const Save save = example_save();
    const SceneContext context{.save = save};
    const auto kept = c.scoped_save();
    c.translate(-cell_corner(2, 0).x, -cell_corner(0, 2).y);
    draw_cell_grid(c, 0, 4, 3);
    draw_marks(item);
    draw_placed_thing(c, item, 0, {.context = context});
}

void draw_all_marks(Ctx& c) {
    int cells_drawn = 0;
    // Draws both variants of a mark, each in a cell of the sheet.
    const auto add = [&](const std::function<void(bool is_first)>& draw) {
        for (const bool is_first : {true, false}) {
            const auto kept = c.scoped_save();
            c.translate(90 + cells_drawn % 6 * 180, 200 + cells_drawn / 6 * 210);
            draw(is_first);
            cells_drawn++;
        }
    };
    const auto dir_of = [](bool is_first) { return is_first ? 1 : -1; };  // the first Fip faces right
    const auto time_of = [](bool is_first) { return is_first ? 0.3 : 0.95; };
    const auto draw_sitting_fip = [&](bool is_first, bool happy = false) {
        draw_fip(c, {.scale = DEN_FIP_SCALE, .pose = FipPose::sit, .dir = dir_of(is_first), .t = time_of(is_first),
                     .happy = happy});
    };
    const Vec2 feet = {0, 0};

    add([&](bool is_first) {
        draw_wand(c, feet, time_of(is_first), dir_of(is_first));
        draw_sitting_fip(is_first);
    });
    add([&](bool is_first) {
        draw_sitting_fip(is_first, true);
        draw_hand(c, HumanLook{}, feet, time_of(is_first), dir_of(is_first));
    });
    add([&](bool is_first) {
        draw_sitting_fip(is_first);
        const double alpha = is_first ? 1 : 0.5;
        draw_question_bubble(c, feet, dir_of(is_first), alpha);
    });
    add([&](bool is_first) {
        const double scale = is_first ? 1 : 0.6;
        draw_play_bubble(c, {0, 0}, 1, scale);
    });
    add([&](bool is_first) {
        const bool refused = !is_first;
        tap_mark(c, {0, 0}, refused, time_of(is_first), 1.4);
    });
    add([&](bool is_first) {
        const bool fits = is_first;
        draw_decorating(c, "bed_basket", [&](const DenItem& item) { draw_placement_mark(c, item, 0, fits); });
    });
    add([&](bool is_first) {
        const ThingId thing = is_first ? ThingId("cat_tree") : ThingId("bowl_food");
        draw_decorating(c, thing, [&](const DenItem& item) { draw_no_room_sign(c, item, 0); });
    });
    add([&](bool is_first) {
        const ThingId thing = is_first ? ThingId("cat_tree") : ThingId("cushion");
        draw_decorating(c, thing, [&](const DenItem& item) {
            draw_selection_mark(c, item, 0, 0);
            draw_unreachable_sign(c, item, 0);
        });
    });
}
const Sheet MARKS{"den-marks", 6 * 180, 3 * 210 + 20, draw_all_marks};

}  // namespace

}  // namespace tuft
