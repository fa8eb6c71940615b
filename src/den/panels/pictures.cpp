#include "den/panels/pictures.h"

#include <map>

#include "art/shapes.h"
#include "base/numbers.h"
#include "den/art/icons.h"
#include "den/panels/style.h"
#include "platform/files.h"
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

constexpr kit::Face WISH_FACE = {.corners = kit::ROUND, .fill = "white", .rings = {{{2, STYLE_D.wall}}}};
constexpr kit::Face GRANTED_FACE = {.corners = kit::ROUND, .fill = "#E2F5EC", .rings = {{{2, STYLE_D.mintDeep}}}};

void draw_tick(Ctx& c, Vec2 at) {
    fill_disc(c, "white", at, 9.5);
    fill_disc(c, STYLE_D.done, at, 7.5);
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
    std::string_view id, text, disc, tails;
    double y = 26.5, size = 14;
    Colour colour = STYLE_D.plumDeep;
    bool heart = false;
};
constexpr Badge48 heart_badge(std::string_view id, std::string_view text) { return {id, text, "#F4B3B0", "#E58A8C", 26, 14, STYLE_D.roseDeep, true}; }
constexpr Badge48 happy(std::string_view id, std::string_view text) { return {id, text, "#BFE5D3", "#8CCBB0"}; }
constexpr Badge48 days(std::string_view id, std::string_view text) { return {id, text, "#FFD97A", "#F2B544", 26.5, text.size() > 2 ? 11. : 14.}; }
constexpr Badge48 BADGES[] = {
    heart_badge("heart_1", "1"), heart_badge("heart_6", "6"), heart_badge("heart_12", "12"),
    happy("happy_1", "1"), happy("happy_7", "7"), happy("happy_30", "30"),
    days("days_3", "3"), days("days_7", "7"), days("days_14", "14"), days("days_30", "30"), days("days_50", "50"), days("days_100", "100"),
    days("days_200", "200"), days("days_365", "365"),
    {"g_ten", "10", "#BFE3F5", "#7CC2E8"},
};

const Badge48* badge_of(std::string_view id) {
    const auto found = std::ranges::find(BADGES, id, &Badge48::id);
    return found == std::end(BADGES) ? nullptr : found;
}

std::string sticker_svg(std::string_view id) {
    if (const Badge48* badge = badge_of(id))
        return drawing("sticker/badge", {{"$disc", std::string(badge->disc)}, {"$tails", std::string(badge->tails)}, {"$heart", badge->heart ? "1" : "0"}});
    return drawing("sticker/" + std::string(id), {});
}

}  // namespace

std::string heart_svg(double full) {
    full = std::clamp(full, 0.0, 1.0);
    return drawing("den/heart", {{"$full", number_text(full)}, {"$outline", full > 0 ? "#B9505A" : "#D8B9AE"}, {"$gleam", full == 1 ? "0.75" : "0"}});
}

Icon heart(double full, double px) { return kit::svg_texture(heart_svg(full), px, px); }

void add_hearts(Control& row, const Save& save, double px) {
    const daily::BondInfo bond = daily::bond_info(save);
    for (int i = 0; i < bond.max; i++) {
        auto& one = row.add<PictureBox>(heart(bond.hearts + bond.frac - i, px));
        one.pointer = Pointer::ignore;
        one.set_min_size(px, px);
        one.set_fit(Fit::centre, Fit::centre);
    }
}

std::unique_ptr<Control> wish_icon(std::string_view icon, bool done, double size, double px) {
    auto made = std::make_unique<Control>();
    made->pointer = Pointer::ignore;
    made->set_min_size(size, size);
    made->set_fit(Fit::centre, Fit::centre);
    kit::skin(*made, done ? GRANTED_FACE : WISH_FACE);
    const std::string name = "wish/" + std::string(icon);
    made->add(kit::icon(file_of(name).empty() ? "wish/star" : name, px)).set_fit(Fit::centre, Fit::centre);
    if (done) made->add<Drawn>([](Ctx& c, Vec2 size) { draw_tick(c, size - Vec2{3.5, 4.5}); });
    return made;
}

Icon sticker_icon(std::string_view id, double px) {
    const std::string svg = sticker_svg(id);
    return svg.empty() ? Icon() : kit::svg_texture(svg, px, px);
}

std::unique_ptr<Control> sticker(std::string_view id, double size, const World& world) {
    const Icon icon = sticker_icon(id, size);
    if (!icon) return art([id = std::string(id), world](Ctx& c, const Rect& box) { draw_sticker(c, id, box, world); }, {104, 104}, {size, size});
    auto made = std::make_unique<PictureBox>(icon);
    made->pointer = Pointer::ignore;
    made->set_min_size(size, size);
    made->set_fit(Fit::centre, Fit::centre);
    if (const Badge48* badge = badge_of(id))
        made->add<Drawn>([badge](Ctx& c, Vec2 box) {
            const double k = box.x / 48;
            c.font = Font(std::floor(badge->size * k), 700);
            c.fillStyle = badge->colour;
            c.textAlign = Align::center;
            c.fillText(badge->text, 24 * k, badge->y * k);
        });
    return made;
}

}  // namespace tuft::den
