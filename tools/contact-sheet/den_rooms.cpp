// Contact sheets of the den's rooms: all wallpapers and floors, whole dens at different hours and in different weather,
// and the marks that the page draws.
#include "art/props.h"
#include "art/sky.h"
#include "den/art/item.h"
#include "den/art/light.h"
#include "den/art/marks.h"
#include "den/art/room.h"
#include "figures/fip.h"
#include "rules/den/catalogue.h"
#include "rules/den/rooms.h"
#include "rules/motion.h"
#include "sheet.h"

namespace tuft {

namespace {

using namespace den;

// Returns a save with two furnished rooms.
Save two_rooms() {
    Save save = new_save(1.8e12, 7);
    save.inventory.owned["window"].given = 3;
    add_room(save.den, save.inventory, "playroom");
    return save;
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

// Returns the sky at a minute of the day, on the first day with this weather.
SkyState sky_of(int minute, Conditions conditions) {
    const Save save = new_save(1.8e12, 7);
    SkyState sky;
    for (int day = 0; day < 60; day++) {
        sky = sky_at(save.clock.epoch + ((day * 1440.0 + minute - 540) / 1440) * save.clock.day_ms, save);
        if (matches(sky.weather, conditions)) break;
    }
    return sky;
}

// Draws a room for each wallpaper. The floors take turns.
void rooms(Ctx& c) {
    for (int i = 0; i < 10; i++) {
        Save save = new_save(1.8e12, 7);
        DenRoom& room = save.den.rooms[0];
        room.wall.set(i);
        room.floor.set(i % 7);
        room.h = 4;
        const DenLayout layout = den_layout(save.den);
        const SkyState sky{.top = "#78B8EA", .bottom = "#CFE9F7", .sun_progress = 0.4, .weather = {.sunny = true}};
        const SceneContext context{.save = save, .sky = sky};
        const auto kept = c.scoped_save();
        c.translate(i % 4 * 416.0, std::floor(i / 4) * 410);
        draw_room(c, context, layout, 0);
        draw_placed_thing(c, room.items[0], 0, {.context = context, .t = 3});
        draw_house_sign(c, context, layout, 0);
    }
}

constexpr double DEN_W = 2 * 384 + 48 + 2 * MARGIN_X, DEN_H = FLOOR_Y + 8 * CELL_DEPTH + MARGIN_BOTTOM;

// Draws two rooms with all layers, in the order in which the den's page draws them.
void whole_den(Ctx& c, const Save& save, const SkyState& sky, double t) {
    const DenLayout layout = den_layout(save.den);
    const SceneContext context{.save = save, .sky = sky, .time = {1.8e12, 0}};
    const auto kept = c.scoped_save();
    c.scissor({0, 0, DEN_W, DEN_H});
    draw_backdrop(c, {DEN_W, DEN_H}, {}, 1, sky);
    const auto things = [&](Thing::Layer layer) {
        for (int r = 0; const DenRoom& room : save.den.rooms) {
            for (const DenItem& item : room.items)
                if (item.id->layer == layer)
                    draw_placed_thing(c, item, layout.room_columns[size_t(r)], {.context = context, .t = t});
            r++;
        }
    };
    for (int r = 0; r < 2; r++) draw_room(c, context, layout, r);
    for (int r = 0; r < 2; r++) draw_passage(c, context, layout, r);
    things(Thing::Layer::wall);
    for (int r = 0; r < 2; r++) draw_house_sign(c, context, layout, r);
    for (int r = 0; r < 2; r++) draw_sunbeams(c, context, layout, r);
    things(Thing::Layer::floor);
    things(Thing::Layer::object);
    draw_den_light(c, context, layout);
    draw_vignette(c, {DEN_W, DEN_H}, sky);
}

// Draws the den at six times of the day, with a row for each kind of weather.
void light(Ctx& c) {
    const Save save = two_rooms();
    constexpr int MINUTES[] = {370, 480, 720, 1050, 1130, 1380};
    constexpr double SCALE = 0.5;
    for (int column = 0; column < 6; column++)
        for (int row = 0; row < 4; row++) {
            const auto kept = c.scoped_save();
            c.translate(column * DEN_W * SCALE, row * DEN_H * SCALE);
            c.scale(SCALE);
            whole_den(c, save, sky_of(MINUTES[column], Conditions(row)), 2);
        }
}

// Draws everything in den/art/marks.h, twice each: for a Fip that faces right and one that faces left.
void marks(Ctx& c) {
    int at = 0;
    const auto cell = [&](const std::function<void(int dir, double t)>& draw) {
        for (const int dir : {1, -1}) {
            const auto kept = c.scoped_save();
            c.translate(90 + at % 6 * 180.0, 200 + std::floor(at / 6) * 210);
            draw(dir, dir > 0 ? 0.3 : 0.95);
            at++;
        }
    };
    const auto fip = [&](int dir, double t, bool happy) {
        draw_fip(c, {.scale = DEN_FIP_SCALE, .pose = FipPose::sit, .dir = dir, .t = t, .happy = happy});
    };
    cell([&](int dir, double t) { draw_wand(c, {}, t, dir); fip(dir, t, false); });
    cell([&](int dir, double t) { fip(dir, t, true); draw_hand(c, {}, {}, t, dir); });
    cell([&](int dir, double t) { fip(dir, t, false); draw_question_bubble(c, {}, dir, dir > 0 ? 1 : 0.5); });
    cell([&](int dir, double) { draw_play_bubble(c, {}, 1, dir > 0 ? 1 : 0.6); });
    cell([&](int dir, double t) { tap_mark(c, {}, dir < 0, t, 1.4); });
    const auto decorate = [&](ThingId id, const std::function<void(const DenItem&)>& mark) {
        const DenItem item{.id = id, .x = 1, .y = 1};
        const auto kept = c.scoped_save();
        c.translate(-cell_corner(2, 0).x, -cell_corner(0, 2).y);
        draw_cell_grid(c, 0, 4, 3);
        mark(item);
        const Save save = new_save(1.8e12, 7);
        const SceneContext context{.save = save};
        draw_placed_thing(c, item, 0, {.context = context});
    };
    cell([&](int dir, double) {
        decorate("bed_basket", [&](const DenItem& item) { draw_placement_mark(c, item, 0, dir > 0); });
    });
    cell([&](int dir, double) {
        const ThingId thing = dir > 0 ? ThingId("cat_tree") : ThingId("bowl_food");
        decorate(thing, [&](const DenItem& item) { draw_no_room_sign(c, item, 0); });
    });
    cell([&](int dir, double) {
        decorate(dir > 0 ? ThingId("cat_tree") : ThingId("cushion"), [&](const DenItem& item) {
            draw_selection_mark(c, item, 0, 0);
            draw_unreachable_sign(c, item, 0);
        });
    });
}

const Sheet MARKS{"den-marks", 6 * 180, 3 * 210 + 20, marks};
const Sheet LIGHT{"den-light", 6 * DEN_W / 2, 4 * DEN_H / 2, light};
const Sheet EVENING{"den-night", DEN_W, DEN_H, [](Ctx& c) { whole_den(c, two_rooms(), sky_of(1380, Conditions::sunny), 2); }};
const Sheet DEN{"den-whole", DEN_W, DEN_H, [](Ctx& c) { whole_den(c, two_rooms(), sky_of(600, Conditions::sunny), 2); }};
const Sheet ROOMS{"den-rooms", 4 * 416, 3 * 410, rooms, "#FBEDE1"};

}  // namespace

}  // namespace tuft
