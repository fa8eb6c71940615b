// All small pictures of den/art/icons.h, for comparing them before and after a change: icons of all things, stickers,
// samples of wallpapers and floors, and the window box with its plants.
#include "den/art/icons.h"
#include "den/art/things/plants.h"
#include "example_save.h"
#include "rules/daily/album_tables.h"
#include "rules/den/catalogue.h"
#include "sheet.h"

namespace tuft {

namespace {

using namespace den;

// ---- saves and skies

struct Plant {
    int kind = 0;  // index into daily::PLANTS
    int age = 0;   // in days
};

// Returns a save with three plants in the window box.
Save save_with_plants(const std::array<Plant, 3>& plants) {
    Save save = example_save_with_fip();
    for (size_t i = 0; i < plants.size(); i++) {
        GardenPot pot;
        pot.seed.set(plants[i].kind);
        pot.planted = {daily::day_of(SAVE_TIME).day - plants[i].age};
        save.garden.pots[i] = pot;
    }
    return save;
}

const SkyState SUNNY{.top = "#78B8EA", .bottom = "#CFE9F7", .sun_progress = 0.4, .weather = {.sunny = true}};
const SkyState RAINY{.top = "#9DB3C8", .bottom = "#D5E0EA", .light = 0.7, .sun_progress = 0.5,
                     .weather = {.rain = true, .cloud = 0.9}};
const SkyState SNOWY{.top = "#B5C4DC", .bottom = "#E6EDF5", .light = 0.8, .sun_progress = 0.5,
                     .weather = {.snow = true, .cloud = 0.8, .snow_cover = 0.9}};
const SkyState NIGHT{.time_of_day = TimeOfDay::night, .top = "#2A3566", .bottom = "#5A5F96", .light = 0, .stars = true};

// ---- small pictures, each on a white card with its name below

struct CardLayout {
    double card_width, card_height;
    int columns, rows;

    static constexpr double GAP = 10, NAME_HEIGHT = 10;
    constexpr double column_width() const { return card_width + GAP; }
    constexpr double row_height() const { return card_height + NAME_HEIGHT + GAP; }
    constexpr double sheet_width() const { return GAP + columns * column_width(); }
    constexpr double sheet_height() const { return GAP + rows * row_height(); }
};

// Draws cards row by row.
class Cards {
public:
    Cards(Ctx& ctx, const CardLayout& layout) : c(ctx), layout_(layout) {}

    // Draws the next card. `paint` gets its rectangle.
    void add(std::string_view name, const std::function<void(const Rect& card)>& paint) {
        const int column = count_ % layout_.columns, row = count_ / layout_.columns;
        count_++;
        const double x = CardLayout::GAP + column * layout_.column_width();
        const double y = CardLayout::GAP + row * layout_.row_height();
        const Rect card = {x, y, layout_.card_width, layout_.card_height};
        c.fillStyle = "#FFFFFF";
        c.fillRect(card.x, card.y, card.w, card.h);
        paint(card);
        caption(c, name, card.centre().x, card.bottom() + CardLayout::NAME_HEIGHT, 8, Align::center);
    }

private:
    Ctx& c;
    CardLayout layout_;
    int count_ = 0;
};

constexpr CardLayout ICON_CARDS = {.card_width = 96, .card_height = 64, .columns = 12, .rows = 9};
const Sheet ICONS{"den-icons", ICON_CARDS.sheet_width(), ICON_CARDS.sheet_height(), [](Ctx& c) {
    const Save save = save_with_plants({{{.kind = 1, .age = 4}, {.kind = 4, .age = 5}, {.kind = 5, .age = 5}}});
    const SceneContext context{.save = save, .sky = SUNNY, .time = SAVE_TIME};
    Cards cards(c, ICON_CARDS);
    for (const ThingId id : ALL_THINGS)
        cards.add(id.text(), [&](const Rect& card) { draw_thing_icon(c, id, card, context); });
}};

// Returns whether draw_sticker() can draw this sticker. All other stickers are SVG files.
bool is_drawn_by_code(std::string_view sticker, const SceneContext& context) {
    Ctx unused;
    unused.begin(1);
    const bool is_drawn = draw_sticker(unused, sticker, {0, 0, 100, 100}, context);
    unused.end();
    return is_drawn;
}

constexpr CardLayout STICKER_CARDS = {.card_width = 104, .card_height = 104, .columns = 9, .rows = 5};
const Sheet STICKERS{"den-stickers", STICKER_CARDS.sheet_width(), STICKER_CARDS.sheet_height(), [](Ctx& c) {
    const Save save = save_with_plants({{{.kind = 0, .age = 4}, {.kind = 2, .age = 4}, {.kind = 3, .age = 4}}});
    const SceneContext context{.save = save, .sky = SUNNY, .time = SAVE_TIME};
    Cards cards(c, STICKER_CARDS);
    for (const daily::Sticker& sticker : daily::album_stickers()) {
        if (!is_drawn_by_code(sticker.id, context)) continue;
        cards.add(sticker.id, [&](const Rect& card) { draw_sticker(c, sticker.id, card, context); });
    }
    cards.add("avatar", [&](const Rect& card) { draw_avatar(c, card, save.fip_look()); });
    cards.add("diary", [&](const Rect& card) { draw_sleeping_fip(c, card, save.fip_look()); });
}};

constexpr CardLayout SWATCH_CARDS = {.card_width = 96, .card_height = 64, .columns = 9, .rows = 2};
const Sheet SWATCHES{"den-swatches", SWATCH_CARDS.sheet_width(), SWATCH_CARDS.sheet_height(), [](Ctx& c) {
    constexpr int WALLPAPERS = 10, FLOORS = 7;
    Cards cards(c, SWATCH_CARDS);
    for (int i = 0; i < WALLPAPERS; i++)
        cards.add("wall " + std::to_string(i), [&](const Rect& card) { draw_wall_swatch(c, i, card); });
    for (int i = 0; i < FLOORS; i++)
        cards.add("floor " + std::to_string(i), [&](const Rect& card) { draw_floor_swatch(c, i, card); });
}};

// ---- a row for each plant, with all stages of its growth

const Sheet PLANTS_SHEET{"den-plants", 6 * 90, 6 * 100, [](Ctx& c) {
    constexpr double COLUMN_WIDTH = 90, ROW_HEIGHT = 100;
    const Save save = example_save();
    const SceneContext context{.save = save, .sky = SUNNY, .time = SAVE_TIME};
    for (size_t row = 0; row < daily::PLANTS.size(); row++)
        for (int stage = 0; stage <= daily::PLANTS[row].stages; stage++) {
            const auto kept = c.scoped_save();
            c.lineCap = Cap::round;
            c.lineJoin = Join::round;
            c.translate(COLUMN_WIDTH * (stage + 0.5), ROW_HEIGHT * double(row) + 92);
            c.scale(1.3);
            draw_plant(c, {.context = context, .t = 0.4}, daily::PLANTS[row], stage);
        }
}};

// ---- the window box in different weather: grown plants in the upper row, young plants or none in the lower one

const Sheet GARDEN{"den-garden", 4 * 330, 2 * 210, [](Ctx& c) {
    const Save grown = save_with_plants({{{.kind = 1, .age = 4}, {.kind = 4, .age = 5}, {.kind = 5, .age = 5}}});
    const Save young = save_with_plants({{{.kind = 0, .age = 0}, {.kind = 3, .age = 2}, {.kind = 2, .age = 3}}});
    const Save empty = example_save();
    struct WindowBox {
        const Save& save;
        const SkyState& sky;
        bool watered = false;  // whether drops of water fall on the plants
    };
    const WindowBox boxes[] = {
        {grown, SUNNY}, {grown, RAINY, true}, {grown, SNOWY}, {grown, NIGHT},
        {young, SUNNY, true}, {young, RAINY, true}, {young, SNOWY}, {empty, NIGHT},
    };
    for (int i = 0; const WindowBox& box : boxes) {
        const double x = i % 4 * 330, y = i / 4 * 210;
        const SceneContext context{.save = box.save, .sky = box.sky, .time = SAVE_TIME};
        draw_garden(c, {x + 5, y + 5, 320, 200}, context, 2.3, box.watered);
        i++;
    }
}};

}  // namespace

}  // namespace tuft
