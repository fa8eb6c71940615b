// The window box from close by: seeds go into its pots, flowers come out of them, and all of it likes some water.
#include "art/shading.h"
#include "base/text.h"
#include "den/art/icons.h"
#include "den/panels/panels.h"
#include "den/panels/pictures.h"
#include "kit/sound_controls.h"
#include "platform/clock.h"
#include "rules/daily/garden.h"
#include "rules/world/weather.h"
#include "store/daily_time.h"

namespace tuft::den {

namespace {

constexpr Vec2 PAINTED{640, 400};
constexpr double CORNERS = 24;
constexpr double WATERING = 2200;  // ms
constexpr kit::ButtonKind PLANT = {.style = BUY_STYLE, .font = {14, 600}, .padding = {4, 4, 4, 7}, .min_size = {0, 44}};
constexpr kit::ButtonKind POT_UP = {.style = USE_STYLE, .font = {14, 600}, .padding = {4, 4, 4, 7}, .min_size = {0, 44}};

// It moves: leaves sway, weather passes by, and drops fall while it is watered.
class Window : public Scene {
public:
    explicit Window(const Sheet& sheet) : sheet_(sheet) { touch_filter = TouchFilter::ignore; }

    void paint(Ctx& c) override {
        constexpr double EDGE = 1;  // nothing of the picture reaches the last pixel, which the sheet covers only in part
        constexpr Rect SEEN{EDGE, EDGE, PAINTED.x - 2 * EDGE, PAINTED.y - 2 * EDGE};
        const double now = steady_ms();
        const SkyState sky = sky_at(wall_ms(), sheet_.save);
        const SceneContext context{.save = sheet_.save, .sky = sky, .time = daily_time_now()};
        c.scale(size().x / PAINTED.x, size().y / PAINTED.y);
        draw_garden(c, SEEN, context, now / 1000, now < sheet_.watered_until);
        draw_cached(c, hash_of("corners"), [&] {
            c.fillStyle = sheet_.kind.background;
            c.beginPath();
            c.rect(0, 0, PAINTED.x, PAINTED.y);
            c.roundRect(SEEN.x + 1, SEEN.y + 1, SEEN.w - 2, SEEN.h - 2, CORNERS);
            c.fill(FillRule::evenodd);
        });
    }

protected:
    double content_height(double width) const override { return width * PAINTED.y / PAINTED.x; }

private:
    const Sheet& sheet_;
};

Label& small(Column& column, std::string_view words) { return column.add(wrapped(kit::body_text(words, 13, INK.with_alpha(0.7f), 800), Align::center)); }

void plant(Sheet& sheet, int pot) {
    if (!daily::plant(sheet.save, daily_time_now(), pot, sheet.selected_id)) return;
    kit::play_sound("drop");
    sheet.controller.on_save_changed();
    sheet.controller.toast("Planted! It will grow a little every day");
}

void pot_up(Sheet& sheet, int pot) {
    const auto thing = daily::collect_plant(sheet.save, daily_time_now(), pot);
    if (!thing) return;
    kit::play_sound("buy");
    sheet.controller.on_save_changed();
    sheet.controller.toast(std::string((*thing)->name) + " is in Decorate");
}

void add_pot(Sheet& sheet, Grid& grid, int i) {
    const std::optional<GardenPot>& pot = sheet.save.garden.pots[size_t(i)];
    Panel& card = grid.add(den::card(card_style(18), {8, 10, 8, 12}));
    card.id = "pot-" + std::to_string(i);
    card.set_expand(true);
    Column& column = card.add<Column>(5);
    column.add(wrapped(kit::label(pot ? daily::plant_of(*pot).name : "Empty pot", 15, INK, 600), Align::center));
    if (!pot) {
        const daily::Plant* seed = daily::find_plant(sheet.selected_id);
        small(column, seed ? "Pick a seed below" : "No seeds just now").set_expand(false, true);
        const std::string text = seed ? "Plant " + lower_first(seed->name) : "Plant";
        Button& made = column.add(kit::button(text, PLANT, [&sheet, i] { plant(sheet, i); }));
        made.id = "plant-" + std::to_string(i);
        made.set_enabled(seed != nullptr);
        return;
    }
    const Date today = daily::day_of(daily_time_now());
    if (!daily::is_in_flower(pot, today)) {
        std::string words(daily::stage_word(*pot, today));
        if (!words.empty() && words[0] >= 'a' && words[0] <= 'z') words[0] -= 32;
        small(column, words);
        const int left = daily::plant_of(*pot).stages - daily::growth_stage(pot, today);
        const std::string when = left == 1 ? "Flowers tomorrow" : "Flowers in " + std::to_string(left) + " days";
        column.add(wrapped(kit::label(when, 13, PALETTE.done_deep, 600), Align::center)).set_expand(false, true);
        return;
    }
    small(column, "In flower!").set_expand(false, true);
    column.add(kit::button("Pot it up", POT_UP, [&sheet, i] { pot_up(sheet, i); })).id = "potup-" + std::to_string(i);
}

Icon seed_icon(const daily::Plant& plant) {
    return kit::svg_texture("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 16 16\"><circle cx=\"8\" cy=\"8\" r=\"7\" fill=\"" + to_hex(plant.flower) +
                                "\" stroke=\"#4A3440\" stroke-opacity=\".35\" stroke-width=\"1.5\"/></svg>", 16, 16);
}

void add_seeds(Sheet& sheet) {
    sheet.body().add(section_heading("Seeds"));
    Flow& flow = sheet.body().add<Flow>(6, 6, LayoutAlign::centre);
    for (const auto& [id, count] : sheet.save.garden.seeds) {
        const daily::Plant* plant = daily::find_plant(id);
        if (!plant || count <= 0) continue;
        Button& made = flow.add(kit::button(std::string(plant->name) + " ×" + std::to_string(count), SEED, [&sheet, id] {
            sheet.selected_id = id;
            sheet.refresh();
        }));
        made.id = "seed-" + id;
        made.set_icon(seed_icon(*plant));
        kit::set_selected(made, id == sheet.selected_id);
    }
}

// The seed that the player has chosen, or else the first one there is; empty without any.
std::string chosen_seed(const Sheet& sheet) {
    const OrderedMap<int>& seeds = sheet.save.garden.seeds;
    if (seeds.get(sheet.selected_id) > 0) return sheet.selected_id;
    for (const auto& [id, count] : seeds)
        if (count > 0 && daily::find_plant(id)) return id;
    return "";
}

void fill_garden(Sheet& sheet) {
    sheet.selected_id = chosen_seed(sheet);
    Column& body = sheet.body();
    body.add<Window>(sheet).id = "gardenCv";
    Grid& pots = body.add<Grid>(3, 8);
    for (int i = 0; i < int(sheet.save.garden.pots.size()); i++) add_pot(sheet, pots, i);
    if (!sheet.selected_id.empty()) add_seeds(sheet);
    Button& water = body.add(kit::button("Water the window box", WATER, [&sheet] {
        sheet.watered_until = steady_ms() + WATERING;
        kit::play_sound("lap");
        sheet.controller.on_daily_event({.type = daily::Event::Type::water});
    }));
    water.id = "waterBtn";
    kit::set_icon(water, "wish/can", 26);
    body.add(sheet_text("Plants grow a stage every day, whether you look or not. They never wilt. Seeds come from shopping days and happy days."));
}

}  // namespace

const SheetKind GARDEN_SHEET = {"garden", "Windowsill garden", fill_garden, true};

}  // namespace tuft::den
