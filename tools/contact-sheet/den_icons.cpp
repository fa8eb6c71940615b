// Contact sheets of den/art/icons.h: icons of all things, stickers, samples of wallpapers and floors, and the garden.
#include "den/art/icons.h"
#include "den/art/things/plants.h"
#include "rules/daily/album_tables.h"
#include "rules/den/catalogue.h"
#include "sheet.h"

namespace tuft {

namespace {

using namespace den;

// Returns a save with these plants in the window box. `plants` are indexes into daily::PLANTS, and `ages` are in days.
Save save_with_plants(std::array<int, 3> plants, std::array<int, 3> ages) {
    Save save = new_save(1.8e12, 7);
    save.days.count = 42;
    save.fip = FipLook{};
    for (size_t i = 0; i < 3; i++) {
        GardenPot pot;
        pot.seed.set(plants[i]);
        pot.planted = {daily::day_of({1.8e12, 0}).day - ages[i]};
        save.garden.pots[i] = pot;
    }
    return save;
}

const SkyState SUNNY{.top = "#78B8EA", .bottom = "#CFE9F7", .sun_progress = 0.4, .weather = {.sunny = true}};

// Draws white cards of this size in rows, each with a name below it.
struct Cards {
    Ctx& c;
    double w, h;
    int columns;
    int count = 0;  // cards so far

    void show(std::string_view name, const std::function<void(const Rect&)>& paint) {
        const Rect box = {10 + count % columns * (w + 10), 10 + count / columns * (h + 20), w, h};
        count++;
        c.fillStyle = "#FFFFFF";
        c.fillRect(box.x, box.y, box.w, box.h);
        paint(box);
        caption(c, name, box.centre().x, box.bottom() + 10, 8, Align::center);
    }
};

const Sheet ICONS{"den-icons", 12 * 106 + 10, 9 * 84 + 10, [](Ctx& c) {
    const Save save = save_with_plants({1, 4, 5}, {4, 5, 5});
    const SceneContext context{.save = save, .sky = SUNNY, .time = {1.8e12, 0}};
    Cards cards{c, 96, 64, 12};
    for (const ThingId id : ALL_THINGS)
        cards.show(id.text(), [&](const Rect& box) { draw_thing_icon(c, id, box, context); });
}};

const Sheet STICKERS{"den-stickers", 9 * 114 + 10, 5 * 124 + 10, [](Ctx& c) {
    const Save save = save_with_plants({0, 2, 3}, {4, 4, 4});
    const SceneContext context{.save = save, .sky = SUNNY, .time = {1.8e12, 0}};
    Cards cards{c, 104, 104, 9};
    for (const daily::Sticker& sticker : daily::album_stickers()) {
        Ctx unused;
        unused.begin(1);
        const bool is_painted = draw_sticker(unused, sticker.id, {0, 0, 104, 104}, context);
        unused.end();
        if (is_painted) cards.show(sticker.id, [&](const Rect& box) { draw_sticker(c, sticker.id, box, context); });
    }
    cards.show("avatar", [&](const Rect& box) { draw_avatar(c, box, save.fip_look()); });
    cards.show("diary", [&](const Rect& box) { draw_sleeping_fip(c, box, save.fip_look()); });
}};

const Sheet SWATCHES{"den-swatches", 9 * 106 + 10, 2 * 84 + 10, [](Ctx& c) {
    Cards cards{c, 96, 64, 9};
    for (int i = 0; i < 10; i++)
        cards.show("wall " + std::to_string(i), [&](const Rect& box) { draw_wall_swatch(c, i, box); });
    for (int i = 0; i < 7; i++)
        cards.show("floor " + std::to_string(i), [&](const Rect& box) { draw_floor_swatch(c, i, box); });
}};

// Every plant in a row, at all of its stages.
const Sheet PLANTS_SHEET{"den-plants", 6 * 90, 6 * 100, [](Ctx& c) {
    const Save save = new_save(1.8e12, 7);
    const SceneContext context{.save = save, .sky = SUNNY, .time = {1.8e12, 0}};
    for (size_t row = 0; row < daily::PLANTS.size(); row++)
        for (int stage = 0; stage <= daily::PLANTS[row].stages; stage++) {
            const auto kept = c.scoped_save();
            c.lineCap = Cap::round;
            c.lineJoin = Join::round;
            c.translate(45 + 90 * stage, 92 + 100. * double(row));
            c.scale(1.3);
            draw_plant(c, {.context = context, .t = 0.4}, daily::PLANTS[row], stage);
        }
}};

// Three window boxes with different plants, in different weather.
const Sheet GARDEN{"den-garden", 4 * 330, 2 * 210, [](Ctx& c) {
    const Save grown = save_with_plants({1, 4, 5}, {4, 5, 5});
    const Save young = save_with_plants({0, 3, 2}, {0, 2, 3});
    const Save empty = new_save(1.8e12, 7);
    const Save* const saves[] = {&grown, &grown, &grown, &grown, &young, &young, &young, &empty};
    const SkyState skies[] = {
        SUNNY,
        {.top = "#9DB3C8", .bottom = "#D5E0EA", .light = 0.7, .sun_progress = 0.5, .weather = {.rain = true, .cloud = 0.9}},
        {.top = "#B5C4DC", .bottom = "#E6EDF5", .light = 0.8, .sun_progress = 0.5,
         .weather = {.snow = true, .cloud = 0.8, .snow_cover = 0.9}},
        {.time_of_day = TimeOfDay::night, .top = "#2A3566", .bottom = "#5A5F96", .light = 0, .stars = true},
    };
    for (int i = 0; i < 8; i++) {
        const SceneContext context{.save = *saves[i], .sky = skies[i % 4], .time = {1.8e12, 0}};
        draw_garden(c, {i % 4 * 330. + 5, i / 4 * 210. + 5, 320, 200}, context, 2.3, i % 4 == 1 || i == 4);
    }
}};

}  // namespace

}  // namespace tuft
