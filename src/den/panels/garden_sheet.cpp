// The sheet of the window box. The player plants seeds in its pots, waters them, and takes the flowers out.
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

constexpr Vec2 PAINTED_SIZE{640, 400};
constexpr double CORNER_RADIUS = 24;
constexpr double WATERING_MS = 2200;
constexpr kit::ButtonKind PLANT_BUTTON = {
    .style = BUY_STYLE, .font = {14, 600}, .padding = {4, 4, 4, 7}, .min_size = {0, 44}};
constexpr kit::ButtonKind POT_UP_BUTTON = {
    .style = USE_STYLE, .font = {14, 600}, .padding = {4, 4, 4, 7}, .min_size = {0, 44}};

// The animated picture of the window box. The leaves sway, and the weather outside moves. When the player waters the
// plants, drops of water fall for a moment.
class WindowBoxScene : public Scene {
public:
    explicit WindowBoxScene(const Sheet& sheet) : sheet_(sheet) { touch_filter = TouchFilter::ignore; }

    void paint(Ctx& c) override {
        // The picture leaves out the outermost unit of the control, because the pixels there may only be partly
        // visible.
        constexpr double EDGE = 1;
        constexpr Rect PICTURE{EDGE, EDGE, PAINTED_SIZE.x - 2 * EDGE, PAINTED_SIZE.y - 2 * EDGE};
        const double now = steady_ms();
        const SkyState sky = sky_at(wall_clock_ms(), sheet_.save);
        const SceneContext context{.save = sheet_.save, .sky = sky, .time = daily_time_now()};
        c.scale(size().x / PAINTED_SIZE.x, size().y / PAINTED_SIZE.y);
        draw_garden(c, PICTURE, context, now / 1000, now < sheet_.watered_until);
        // Covering the corners with the colour of the sheet costs less than clipping the picture.
        draw_cached(c, hash_of("corners"), [&] {
            c.fillStyle = sheet_.kind.background;
            c.beginPath();
            c.rect(0, 0, PAINTED_SIZE.x, PAINTED_SIZE.y);
            c.roundRect(PICTURE.x + 1, PICTURE.y + 1, PICTURE.w - 2, PICTURE.h - 2, CORNER_RADIUS);
            c.fill(FillRule::evenodd);
        });
    }

protected:
    double content_height(double width) const override { return width * PAINTED_SIZE.y / PAINTED_SIZE.x; }

private:
    const Sheet& sheet_;
};

// ---- the pots

void plant_selected_seed(Sheet& sheet, int pot) {
    if (!daily::plant(sheet.save, daily_time_now(), pot, sheet.selected_id)) return;
    kit::play_sound("drop");
    sheet.controller.on_save_changed();
    sheet.controller.toast("Planted! It will grow a little every day");
}

// Takes a flower out of its pot in the window box, and gives it to the player as a thing for the den.
void collect_flower(Sheet& sheet, int pot) {
    const auto thing = daily::collect_plant(sheet.save, daily_time_now(), pot);
    if (!thing) return;
    kit::play_sound("buy");
    sheet.controller.on_save_changed();
    sheet.controller.toast(std::string((*thing)->name) + " is in Decorate");
}

Label& add_small_text(Column& column, std::string_view text) {
    return column.add(wrapped(kit::body_text(text, 13, INK.with_alpha(0.7f), 800), Align::center));
}

void add_empty_pot(Sheet& sheet, Column& column, int pot) {
    const daily::Plant* seed = daily::find_plant(sheet.selected_id);
    add_small_text(column, seed ? "Pick a seed below" : "No seeds just now").set_expand(false, true);
    const std::string text = seed ? "Plant " + lower_first(seed->name) : "Plant";
    const auto press = [&sheet, pot] { plant_selected_seed(sheet, pot); };
    Button& button = column.add(kit::button(text, PLANT_BUTTON, press));
    button.id = "plant-" + std::to_string(pot);
    button.set_enabled(seed != nullptr);
}

void add_growing_plant(Column& column, const GardenPot& pot, Date today) {
    std::string stage(daily::stage_word(pot, today));
    if (!stage.empty() && stage[0] >= 'a' && stage[0] <= 'z') stage[0] = char(stage[0] - 'a' + 'A');
    add_small_text(column, stage);
    const int days_left = daily::plant_of(pot).stages - daily::growth_stage(pot, today);
    const std::string days_text =
        days_left == 1 ? "Flowers tomorrow" : "Flowers in " + std::to_string(days_left) + " days";
    column.add(wrapped(kit::label(days_text, 13, PALETTE.done_deep, 600), Align::center)).set_expand(false, true);
}

void add_flower(Sheet& sheet, Column& column, int pot) {
    add_small_text(column, "In flower!").set_expand(false, true);
    const auto press = [&sheet, pot] { collect_flower(sheet, pot); };
    column.add(kit::button("Pot it up", POT_UP_BUTTON, press)).id = "potup-" + std::to_string(pot);
}

void add_pot(Sheet& sheet, Grid& grid, int index) {
    const std::optional<GardenPot>& pot = sheet.save.garden.pots[size_t(index)];
    Panel& card = grid.add(den::card(card_style(18), {8, 10, 8, 12}));
    card.id = "pot-" + std::to_string(index);
    card.set_expand(true);
    Column& column = card.add<Column>(5);
    const std::string_view name = pot ? daily::plant_of(*pot).name : "Empty pot";
    column.add(wrapped(kit::label(name, 15, INK, 600), Align::center));

    const Date today = daily::day_of(daily_time_now());
    if (!pot) add_empty_pot(sheet, column, index);
    else if (daily::is_in_flower(pot, today)) add_flower(sheet, column, index);
    else add_growing_plant(column, *pot, today);
}

// ---- the seeds

// Returns a disc in the colour of the plant's flower.
Icon seed_icon(const daily::Plant& plant) {
    const std::string svg =
        "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 16 16\"><circle cx=\"8\" cy=\"8\" r=\"7\" fill=\"" +
        to_hex(plant.flower) + "\" stroke=\"#4A3440\" stroke-opacity=\".35\" stroke-width=\"1.5\"/></svg>";
    return kit::svg_texture(svg, 16, 16);
}

void add_seeds(Sheet& sheet) {
    sheet.body().add(section_heading("Seeds"));
    Flow& flow = sheet.body().add<Flow>(6, 6, LayoutAlign::centre);
    for (const auto& [id, count] : sheet.save.garden.seeds) {
        const daily::Plant* plant = daily::find_plant(id);
        if (!plant || count <= 0) continue;
        const std::string text = std::string(plant->name) + " ×" + std::to_string(count);
        Button& button = flow.add(kit::button(text, SEED, [&sheet, id] {
            sheet.selected_id = id;
            sheet.refresh();
        }));
        button.id = "seed-" + id;
        button.set_icon(seed_icon(*plant));
        kit::set_selected(button, id == sheet.selected_id);
    }
}

// Returns the id of the seed that the player has selected. If that kind is used up, returns the first kind that is
// left, or an empty string if the player has no seeds.
std::string available_seed(const Sheet& sheet) {
    const OrderedMap<int>& seeds = sheet.save.garden.seeds;
    if (seeds.get(sheet.selected_id) > 0) return sheet.selected_id;
    for (const auto& [id, count] : seeds)
        if (count > 0 && daily::find_plant(id)) return id;
    return "";
}

void fill_garden(Sheet& sheet) {
    sheet.selected_id = available_seed(sheet);
    Column& body = sheet.body();
    body.add<WindowBoxScene>(sheet).id = "gardenCv";
    Grid& pots = body.add<Grid>(3, 8);
    for (int i = 0; i < int(sheet.save.garden.pots.size()); i++) add_pot(sheet, pots, i);
    if (!sheet.selected_id.empty()) add_seeds(sheet);

    Button& water_button = body.add(kit::button("Water the window box", WATER, [&sheet] {
        sheet.watered_until = steady_ms() + WATERING_MS;
        kit::play_sound("lap");
        sheet.controller.on_daily_event({.type = daily::Event::Type::water});
    }));
    water_button.id = "waterBtn";
    kit::set_icon(water_button, "wish/can", 26);
    body.add(sheet_text("Plants grow a stage every day, whether you look or not. They never wilt. Seeds come from "
                        "shopping days and happy days."));
}

}  // namespace

const SheetKind GARDEN_SHEET = {
    .id = "garden", .title = "Windowsill garden", .fill = fill_garden, .is_exclusive = true};

}  // namespace tuft::den
