#include "den/panels/pictures.h"

#include <map>
#include <tuple>

#include "art/shapes.h"
#include "base/numbers.h"
#include "den/art/icons.h"
#include "den/panels/style.h"
#include "figures/fip.h"
#include "platform/files.h"
#include "platform/renderer.h"
#include "rules/daily/bond.h"

namespace tuft::den {

namespace {

// ---- SVG files

// Returns the contents of an icon's file, or an empty string if there is none. Each file is read only once.
const std::string& read_svg(std::string_view name) {
    static std::map<std::string, std::string, std::less<>> cache;
    const auto cached = cache.find(name);
    if (cached != cache.end()) return cached->second;
    return cache[std::string(name)] = read_file(asset_path("icons/" + std::string(name) + ".svg")).value_or("");
}

// Reads an icon's file and replaces each placeholder by its value.
std::string fill_svg(std::string_view name, std::initializer_list<std::pair<std::string_view, std::string>> values) {
    std::string svg = read_svg(name);
    for (const auto& [placeholder, value] : values) {
        size_t at = svg.find(placeholder);
        while (at != std::string::npos) {
            svg.replace(at, placeholder.size(), value);
            at = svg.find(placeholder, at + value.size());
        }
    }
    return svg;
}

// ---- stickers with a number, which share one file

// A rosette with a number on it. Sizes are for a picture that is 48 units wide and high.
struct NumberSticker {
    std::string_view id, text;
    std::string_view disc, tails, line;  // colours of the rosette
    double baseline = 26.5;              // y of the text's baseline
    double font_size = 14;
    Colour text_colour = PALETTE.plum_deep;
    bool has_heart = false;              // whether there is a white heart behind the number
};
constexpr NumberSticker hearts_sticker(std::string_view id, std::string_view text) {
    return {.id = id, .text = text, .disc = "#F4B3B0", .tails = "#E58A8C", .line = "#905B62", .baseline = 26,
            .font_size = text.size() > 1 ? 11. : 14., .text_colour = PALETTE.rose_deep, .has_heart = true};
}
constexpr NumberSticker happy_days_sticker(std::string_view id, std::string_view text) {
    return {.id = id, .text = text, .disc = "#BFE5D3", .tails = "#8CCBB0", .line = "#687872"};
}
constexpr NumberSticker days_sticker(std::string_view id, std::string_view text) {
    return {.id = id, .text = text, .disc = "#FFD97A", .tails = "#F2B544", .line = "#966E42",
            .font_size = text.size() > 2 ? 11. : 14.};
}
constexpr NumberSticker NUMBER_STICKERS[] = {
    hearts_sticker("heart_1", "1"),     hearts_sticker("heart_6", "6"),     hearts_sticker("heart_12", "12"),
    happy_days_sticker("happy_1", "1"), happy_days_sticker("happy_7", "7"), happy_days_sticker("happy_30", "30"),
    days_sticker("days_3", "3"),        days_sticker("days_7", "7"),        days_sticker("days_14", "14"),
    days_sticker("days_30", "30"),      days_sticker("days_50", "50"),      days_sticker("days_100", "100"),
    days_sticker("days_200", "200"),    days_sticker("days_365", "365"),
    {.id = "g_ten", .text = "10", .disc = "#BFE3F5", .tails = "#7CC2E8", .line = "#60748C"},
};

// Returns nullptr if the sticker has no number.
const NumberSticker* find_number_sticker(std::string_view id) {
    const auto found = std::ranges::find(NUMBER_STICKERS, id, &NumberSticker::id);
    return found == std::end(NUMBER_STICKERS) ? nullptr : found;
}

std::string sticker_svg(std::string_view id) {
    const NumberSticker* number = find_number_sticker(id);
    if (!number) return fill_svg("sticker/" + std::string(id), {});
    return fill_svg("sticker/badge", {{"$disc", std::string(number->disc)},
                                      {"$tails", std::string(number->tails)},
                                      {"$line", std::string(number->line)},
                                      {"$heart", number->has_heart ? "1" : "0"}});
}

}  // namespace

// ---- hearts

std::string heart_svg(double fill) {
    fill = std::clamp(fill, 0.0, 1.0);
    return fill_svg("den/heart", {{"$full", number_text(fill)},
                                  {"$outline", fill > 0 ? "#B9505A" : "#D8B9AE"},
                                  {"$gleam", fill == 1 ? "0.75" : "0"}});
}

Icon heart_icon(double fill, double size) { return kit::svg_texture(heart_svg(fill), size, size); }

void add_hearts(Control& row, const Save& save, double heart_size) {
    const daily::BondInfo bond = daily::bond_info(save);
    for (int i = 0; i < bond.max_hearts; i++) {
        // `fill` is at least 1 for a full heart, and at most 0 for a heart that the player hasn't begun to fill.
        const double fill = bond.hearts + bond.next_heart_fill - i;
        auto& heart = row.add<PictureBox>(heart_icon(fill, heart_size));
        heart.touch_filter = TouchFilter::ignore;
        heart.set_min_size(heart_size, heart_size);
        heart.set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    }
}

// ---- wishes

namespace {

constexpr kit::BoxStyle OPEN_WISH_STYLE = {.corners = kit::ROUND, .fill = "white", .rings = {{{2, PALETTE.wall}}}};
constexpr kit::BoxStyle GRANTED_WISH_STYLE = {
    .corners = kit::ROUND, .fill = "#E2F5EC", .rings = {{{2, PALETTE.mint_deep}}}};

void draw_tick(Ctx& c, Vec2 at) {
    fill_disc(c, "white", at, 9.5);
    fill_disc(c, PALETTE.done, at, 7.5);
    c.beginPath();
    c.moveTo(at.x - 3.5, at.y + 0.3);
    c.lineTo(at.x - 1, at.y + 2.8);
    c.lineTo(at.x + 3.6, at.y - 2.4);
    c.strokeStyle = "white";
    c.lineWidth = 2.2;
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.stroke();
}

}  // namespace

std::unique_ptr<Control> wish_icon(std::string_view icon, bool done, double frame_size, double icon_size) {
    auto frame = std::make_unique<Control>();
    frame->touch_filter = TouchFilter::ignore;
    frame->set_min_size(frame_size, frame_size);
    frame->set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    kit::apply_style(*frame, done ? GRANTED_WISH_STYLE : OPEN_WISH_STYLE);
    std::string name = "wish/" + std::string(icon);
    if (read_svg(name).empty()) name = "wish/star";
    frame->add(kit::icon(name, icon_size)).set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    if (done) frame->add<PaintBox>([](Ctx& c, Vec2 size) { draw_tick(c, size - Vec2{3.5, 4.5}); });
    return frame;
}

// ---- stickers

Icon sticker_icon(std::string_view id, double size) {
    const std::string svg = sticker_svg(id);
    return svg.empty() ? Icon() : kit::svg_texture(svg, size, size);
}

namespace {

// Draws the picture of a sticker without its paper.
void draw_sticker_shape(Ctx& c, std::string_view id, const Rect& box, const SceneContext& context) {
    const Icon icon = sticker_icon(id, box.w);
    if (!icon) {
        draw_sticker(c, id, box, context);
        return;
    }
    icon.draw(c, box);
    const NumberSticker* number = find_number_sticker(id);
    if (!number) return;
    const double scale = box.w / 48;
    c.font = Font(number->font_size * scale, 700);
    c.fillStyle = number->text_colour;
    c.textAlign = Align::center;
    c.fillText(number->text, box.x + 24 * scale, box.y + number->baseline * scale);
}

constexpr double PAPER_WIDTH = 3;            // units of white paper that are visible around the picture
constexpr double PADDING = PAPER_WIDTH + 3;  // units around the picture, for the paper and its shadow

// Returns a square texture that `paint` has drawn. `size` is its width and height in units.
TexturePtr paint_texture(double size, double pixels_per_unit, DrawFunctionRef paint) {
    Ctx c;
    c.begin(pixels_per_unit);
    paint(c);
    c.end();
    const int pixels = int(std::ceil(size * pixels_per_unit));
    return render_texture(c.commands(), pixels, pixels);
}

// Calls `draw` for n evenly spaced points on a circle around (0, 0).
void for_points_on_circle(double radius, int n, FunctionRef<void(double x, double y)> draw) {
    for (int i = 0; i < n; i++) draw(radius * std::cos(TAU * i / n), radius * std::sin(TAU * i / n));
}

// Returns the picture without its faint parts. This removes the shadow that the picture has on the floor. A sticker has
// no floor.
TexturePtr remove_faint_parts(const TexturePtr& picture, double size, double pixels_per_unit) {
    return paint_texture(size, pixels_per_unit, [&](Ctx& c) {
        const double width = picture->width() / pixels_per_unit;
        const Picture mask = c.record([&](Ctx& c) { c.drawImage(picture, 0, 0, width, width); });
        c.drawImage(c.record([&](Ctx& c) {
            c.drawImage(picture, 0, 0, width, width);
            // Raises the opacity to the power of 4. Full opacity stays the same, and low opacity comes close to 0.
            c.globalCompositeOperation = Composite::destination_in;
            for (int i = 0; i < 3; i++) c.drawImage(mask);
        }));
    });
}

// Draws a sticker: the picture on white paper that is cut out along its outline, and the paper's shadow.
void draw_on_paper(Ctx& c, const TexturePtr& shape, double pixels_per_unit) {
    const double width = shape->width() / pixels_per_unit;
    // To get the outline of the paper, the shape is drawn many times, moved a little in all directions.
    const Picture outline = c.record([&](Ctx& c) {
        for_points_on_circle(PAPER_WIDTH, 24, [&](double x, double y) { c.drawImage(shape, x, y, width, width); });
    });
    const Picture paper = c.record([&](Ctx& c) {
        c.fillStyle = "white";
        c.fillRect(0, 0, width, width);
        c.globalCompositeOperation = Composite::destination_in;
        c.drawImage(outline);
    });
    // The shadow gets its soft edge from many pale copies.
    const auto add_shadow = [&](double x, double y) {
        const auto kept = c.scoped_save();
        c.translate(x, y + 1.4);
        c.draw_tinted(paper, shadow_colour(0.045));
    };
    for_points_on_circle(0.7, 6, add_shadow);
    for_points_on_circle(1.5, 10, add_shadow);
    c.drawImage(paper);
    c.drawImage(shape, 0, 0, width, width);
}

// Returns nullptr while no window is open.
TexturePtr sticker_texture(std::string_view id, double size, double pixels_per_unit, const SceneContext& context) {
    const TexturePtr picture = paint_texture(size, pixels_per_unit, [&](Ctx& c) {
        draw_sticker_shape(c, id, Rect{0, 0, size, size}.expanded(-PADDING), context);
    });
    if (!picture) return {};
    const TexturePtr shape = remove_faint_parts(picture, size, pixels_per_unit);
    if (!shape) return {};
    return paint_texture(size, pixels_per_unit, [&](Ctx& c) { draw_on_paper(c, shape, pixels_per_unit); });
}

// Like sticker_texture, but makes each texture only once.
TexturePtr cached_sticker_texture(const std::string& id, double size, double pixels_per_unit,
                                  const SceneContext& context) {
    static std::map<std::tuple<std::string, uint64_t, double>, TexturePtr> cache;  // by id, looks and size
    // The GPU generation and the pixels per unit for which the textures were made. When the GPU's context is lost, so
    // are the textures. When the scale of the window changes, they have the wrong size.
    static std::pair<int, double> cached_for;
    const std::pair now{gpu_generation(), pixels_per_unit};
    if (cached_for != now) cache.clear();
    cached_for = now;

    // Some stickers show the Fip, and one shows the human's old jumper.
    const uint64_t looks = hash_of(fip_look_key(context.save.fip_look()), context.save.human.top_colour.index());
    TexturePtr& texture = cache[{id, looks, size}];
    if (!texture) texture = sticker_texture(id, size, pixels_per_unit, context);
    return texture;
}

}  // namespace

std::unique_ptr<Control> sticker_shape(std::string_view id, double size, const SceneContext& context) {
    const auto paint = [id = std::string(id), context](Ctx& c, const Rect& box) {
        draw_sticker_shape(c, id, box, context);
    };
    return art_box(paint, {size, size});
}

std::unique_ptr<Control> sticker_picture(std::string_view id, double size, const SceneContext& context) {
    const auto texture = [id = std::string(id), size, context](double pixels_per_unit) {
        return cached_sticker_texture(id, size, pixels_per_unit, context);
    };
    auto box = art_box([=](Ctx& c, const Rect& area) { Icon(size, size, texture).draw(c, area); }, {size, size});
    box->delay_first_paint();
    return box;
}

}  // namespace tuft::den
