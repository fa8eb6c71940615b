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

// The text of an icon's file, read once; empty where there is none.
const std::string& file_of(std::string_view name) {
    static std::map<std::string, std::string, std::less<>> known;
    const auto found = known.find(name);
    if (found != known.end()) return found->second;
    return known[std::string(name)] = read_file(asset_path("icons/" + std::string(name) + ".svg")).value_or("");
}

// The same with what stands for its $words.
std::string drawing(std::string_view name, std::initializer_list<std::pair<std::string_view, std::string>> words) {
    std::string svg = file_of(name);
    for (const auto& [word, means] : words)
        for (size_t at = 0; (at = svg.find(word, at)) != std::string::npos; at += means.size()) svg.replace(at, word.size(), means);
    return svg;
}

constexpr kit::BoxStyle WISH_STYLE = {.corners = kit::ROUND, .fill = "white", .rings = {{{2, PALETTE.wall}}}};
constexpr kit::BoxStyle GRANTED_STYLE = {.corners = kit::ROUND, .fill = "#E2F5EC", .rings = {{{2, PALETTE.mint_deep}}}};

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

// ---- badges share one file

// A rosette with a number. Its text has its baseline at y, in a drawing 48 high.
struct Badge48 {
    std::string_view id, text, disc, tails, line;
    double y = 26.5, size = 14;
    Colour colour = PALETTE.plum_deep;
    bool heart = false;
};
constexpr Badge48 heart_badge(std::string_view id, std::string_view text) {
    return {id, text, "#F4B3B0", "#E58A8C", "#905B62", 26, text.size() > 1 ? 11. : 14., PALETTE.rose_deep, true};
}
constexpr Badge48 happy(std::string_view id, std::string_view text) { return {id, text, "#BFE5D3", "#8CCBB0", "#687872"}; }
constexpr Badge48 days(std::string_view id, std::string_view text) { return {id, text, "#FFD97A", "#F2B544", "#966E42", 26.5, text.size() > 2 ? 11. : 14.}; }
constexpr Badge48 BADGES[] = {
    heart_badge("heart_1", "1"), heart_badge("heart_6", "6"), heart_badge("heart_12", "12"),
    happy("happy_1", "1"), happy("happy_7", "7"), happy("happy_30", "30"),
    days("days_3", "3"), days("days_7", "7"), days("days_14", "14"), days("days_30", "30"), days("days_50", "50"), days("days_100", "100"),
    days("days_200", "200"), days("days_365", "365"),
    {"g_ten", "10", "#BFE3F5", "#7CC2E8", "#60748C"},
};

const Badge48* badge_of(std::string_view id) {
    const auto found = std::ranges::find(BADGES, id, &Badge48::id);
    return found == std::end(BADGES) ? nullptr : found;
}

std::string sticker_svg(std::string_view id) {
    if (const Badge48* badge = badge_of(id))
        return drawing("sticker/badge", {{"$disc", std::string(badge->disc)}, {"$tails", std::string(badge->tails)}, {"$line", std::string(badge->line)},
                                         {"$heart", badge->heart ? "1" : "0"}});
    return drawing("sticker/" + std::string(id), {});
}

}  // namespace

std::string heart_svg(double full) {
    full = std::clamp(full, 0.0, 1.0);
    return drawing("den/heart", {{"$full", number_text(full)}, {"$outline", full > 0 ? "#B9505A" : "#D8B9AE"}, {"$gleam", full == 1 ? "0.75" : "0"}});
}

Icon heart_icon(double full, double px) { return kit::svg_texture(heart_svg(full), px, px); }

void add_hearts(Control& row, const Save& save, double px) {
    const daily::BondInfo bond = daily::bond_info(save);
    for (int i = 0; i < bond.max_hearts; i++) {
        auto& one = row.add<PictureBox>(heart_icon(bond.hearts + bond.next_heart_fill - i, px));
        one.touch_filter = TouchFilter::ignore;
        one.set_min_size(px, px);
        one.set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    }
}

std::unique_ptr<Control> wish_icon(std::string_view icon, bool done, double size, double px) {
    auto made = std::make_unique<Control>();
    made->touch_filter = TouchFilter::ignore;
    made->set_min_size(size, size);
    made->set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    kit::apply_style(*made, done ? GRANTED_STYLE : WISH_STYLE);
    std::string name = "wish/" + std::string(icon);
    if (file_of(name).empty()) name = "wish/star";
    made->add(kit::icon(name, px)).set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    if (done) made->add<PaintBox>([](Ctx& c, Vec2 size) { draw_tick(c, size - Vec2{3.5, 4.5}); });
    return made;
}

Icon sticker_icon(std::string_view id, double px) {
    const std::string svg = sticker_svg(id);
    return svg.empty() ? Icon() : kit::svg_texture(svg, px, px);
}

namespace {

void draw_shape(Ctx& c, std::string_view id, const Rect& box, const SceneContext& context) {
    const Icon icon = sticker_icon(id, box.w);
    if (!icon) {
        draw_sticker(c, id, box, context);
        return;
    }
    icon.draw(c, box);
    if (const Badge48* badge = badge_of(id)) {
        const double k = box.w / 48;
        c.font = Font(badge->size * k, 700);
        c.fillStyle = badge->colour;
        c.textAlign = Align::center;
        c.fillText(badge->text, box.x + 24 * k, box.y + badge->y * k);
    }
}

constexpr double RIM = 3, ROOM = RIM + 3;  // of white paper around the picture; with the shadow

// Painted into a square of this size.
TexturePtr rendered(double size, double px, DrawFunctionRef paint) {
    Ctx c;
    c.begin(px);
    paint(c);
    c.end();
    const int pixels = int(std::ceil(size * px));
    return render_texture(c.commands(), pixels, pixels);
}

// Pasted on white paper and cut out along its edge.
TexturePtr cut_out(std::string_view id, double size, double px, const SceneContext& context) {
    const TexturePtr picture = rendered(size, px, [&](Ctx& c) { draw_shape(c, id, Rect{0, 0, size, size}.expanded(-ROOM), context); });
    if (!picture) return {};
    // What is faint in it is the shadow on a floor, where there is none now.
    const TexturePtr shape = rendered(size, px, [&](Ctx& c) {
        const double full = picture->width() / px;
        const Picture itself = c.record([&](Ctx& c) { c.drawImage(picture, 0, 0, full, full); });
        c.drawImage(c.record([&](Ctx& c) {
            c.drawImage(picture, 0, 0, full, full);
            c.globalCompositeOperation = Composite::destination_in;
            for (int i = 0; i < 3; i++) c.drawImage(itself);
        }));
    });
    if (!shape) return {};
    return rendered(size, px, [&](Ctx& c) {
        const auto around = [](double r, int n, FunctionRef<void(double, double)> put) {
            for (int i = 0; i < n; i++) put(r * std::cos(TAU * i / n), r * std::sin(TAU * i / n));
        };
        const double full = shape->width() / px;
        const Picture wide = c.record([&](Ctx& c) { around(RIM, 24, [&](double x, double y) { c.drawImage(shape, x, y, full, full); }); });
        const Picture paper = c.record([&](Ctx& c) {
            c.fillStyle = "white";
            c.fillRect(0, 0, full, full);
            c.globalCompositeOperation = Composite::destination_in;
            c.drawImage(wide);
        });
        const auto shade = [&](double x, double y) {
            const auto kept = c.scoped_save();
            c.translate(x, y + 1.4);
            c.draw_tinted(paper, shadow_colour(0.045));
        };
        around(0.7, 6, shade);
        around(1.5, 10, shade);
        c.drawImage(paper);
        c.drawImage(shape, 0, 0, full, full);
    });
}

}  // namespace

std::unique_ptr<Control> sticker_shape(std::string_view id, double size, const SceneContext& context) {
    const auto paint = [id = std::string(id), context](Ctx& c, const Rect& box) { draw_shape(c, id, box, context); };
    return art_box(paint, {size, size});
}

std::unique_ptr<Control> sticker_picture(std::string_view id, double size, const SceneContext& context) {
    static std::map<std::tuple<std::string, uint64_t, double>, TexturePtr> cut;
    static std::pair<int, double> cut_for;  // the GPU while it stays open, and the window's scale while that stays as it is
    const auto texture = [id = std::string(id), size, context](double px) {
        const std::pair now{gpu_generation(), px};
        if (std::exchange(cut_for, now) != now) cut.clear();
        const auto jumper = context.save.human.top_colour.index();  // one sticker shows the human's old jumper
        TexturePtr& made = cut[{id, hash_of(fip_look_key(context.save.fip_look()), jumper), size}];
        if (!made) made = cut_out(id, size, px, context);
        return made;
    };
    auto made = art_box([=](Ctx& c, const Rect& box) { Icon(size, size, texture).draw(c, box); }, {size, size});
    made->paint_when_idle();
    return made;
}

}  // namespace tuft::den
