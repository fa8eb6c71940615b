// The den's rooms: every wallpaper with a floor, and whole dens by the hour and the weather.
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

// Two furnished rooms.
Save furnished() {
    Save save = new_save(1.8e12, 7);
    save.inventory.owned["window"].given = 3;
    add_room(save.den, save.inventory, "playroom");
    return save;
}

// The sky at a minute of the day. Weather 0 is sunny, 1 cloudy, 2 rain, 3 snow.
SkyState sky_of(int minute, int weather) {
    const Save save = new_save(1.8e12, 7);
    SkyState sky;
    for (int day = 0; day < 60; day++) {  // the first day that has it at that hour
        sky = sky_at(save.clock.epoch + ((day * 1440.0 + minute - 540) / 1440) * save.clock.day_ms, save);
        const Weather& w = sky.weather;
        if (weather == 0 ? w.cloud < 0.4 : weather == 1 ? w.cloud > 0.6 && !w.rain && !w.snow : weather == 2 ? w.rain : w.snow) break;
    }
    return sky;
}

// A room of its own for each wallpaper, the floors in turn.
void rooms(Ctx& c) {
    for (int i = 0; i < 10; i++) {
        Save save = new_save(1.8e12, 7);
        DenRoom& room = save.den.rooms[0];
        room.wall.set(i);
        room.floor.set(i % 7);
        room.h = 4;
        const DenLayout layout = den_layout(save.den);
        const SceneContext context{.save = save, .sky = {.top = "#78B8EA", .bottom = "#CFE9F7", .sun_progress = 0.4, .weather = {.sunny = true}}};
        const auto kept = c.scoped_save();
        c.translate(i % 4 * 416.0, std::floor(i / 4) * 410);
        draw_room(c, context, layout, 0);
        draw_placed_thing(c, room.items[0], 0, {.context = context, .t = 3});
        draw_house_sign(c, context, layout, 0);
    }
}

constexpr double DEN_W = 2 * 384 + 48 + 2 * MARGIN_X, DEN_H = FLOOR_Y + 8 * CELL_DEPTH + MARGIN_BOTTOM;

// Both rooms, as a page shows them.
void whole_den(Ctx& c, const Save& save, const SkyState& sky, double t) {
    const DenLayout layout = den_layout(save.den);
    const SceneContext context{.save = save, .sky = sky, .time = {1.8e12, 0}};
    const auto kept = c.scoped_save();
    c.scissor({0, 0, DEN_W, DEN_H});
    draw_backdrop(c, {DEN_W, DEN_H}, {}, 1, sky);
    const auto things = [&](Thing::Layer layer) {
        for (int r = 0; const DenRoom& room : save.den.rooms) {
            for (const DenItem& item : room.items)
                if (item.id->layer == layer) draw_placed_thing(c, item, layout.room_columns[size_t(r)], {.context = context, .t = t});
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

// Six hours of a day in columns, the weathers in rows.
void light(Ctx& c) {
    const Save save = furnished();
    constexpr int MINUTES[] = {370, 480, 720, 1050, 1130, 1380};
    constexpr double K = 0.5;
    for (int column = 0; column < 6; column++)
        for (int row = 0; row < 4; row++) {
            const auto kept = c.scoped_save();
            c.translate(column * DEN_W * K, row * DEN_H * K);
            c.scale(K);
            whole_den(c, save, sky_of(MINUTES[column], row), 2);
        }
}

// Hands, toys, bubbles and the marks of decorating, with a Fip where they belong to one.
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
    const auto fip = [&](int dir, double t, bool happy) { draw_fip(c, {.scale = DEN_FIP_SCALE, .pose = FipPose::sit, .dir = dir, .t = t, .happy = happy}); };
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
    cell([&](int dir, double) { decorate("bed_basket", [&](const DenItem& item) { draw_placement_mark(c, item, 0, dir > 0); }); });
    cell([&](int dir, double) { decorate(dir > 0 ? ThingId("cat_tree") : ThingId("bowl_food"), [&](const DenItem& item) { draw_no_room_sign(c, item, 0); }); });
    cell([&](int dir, double) { decorate(dir > 0 ? ThingId("cat_tree") : ThingId("cushion"), [&](const DenItem& item) { draw_selection_mark(c, item, 0, 0); draw_unreachable_sign(c, item, 0); }); });
}

const Sheet MARKS{"den-marks", 6 * 180, 3 * 210 + 20, marks};
const Sheet LIGHT{"den-light", 6 * DEN_W / 2, 4 * DEN_H / 2, light};
const Sheet EVENING{"den-night", DEN_W, DEN_H, [](Ctx& c) { whole_den(c, furnished(), sky_of(1380, 0), 2); }};
const Sheet DEN{"den-whole", DEN_W, DEN_H, [](Ctx& c) { whole_den(c, furnished(), sky_of(600, 0), 2); }};
const Sheet ROOMS{"den-rooms", 4 * 416, 3 * 410, rooms, "#FBEDE1"};

}  // namespace

}  // namespace tuft
