#include "den/panels/pictures.h"

#include "base/numbers.h"
#include "den/panels/style.h"
#include "platform/files.h"

namespace tuft::den {

namespace {

// The text of an icon's file with what stands for its $words.
std::string drawing(std::string_view name, std::initializer_list<std::pair<std::string_view, std::string>> words) {
    std::string svg = read_file(asset_path("icons/" + std::string(name) + ".svg")).value_or("");
    for (const auto& [word, means] : words)
        for (size_t at = 0; (at = svg.find(word, at)) != std::string::npos; at += means.size()) svg.replace(at, word.size(), means);
    return svg;
}

constexpr kit::Face WISH_FACE = {.corners = kit::ROUND, .fill = "white", .rings = {{{2, STYLE_D.wall}}}};
constexpr kit::Face GRANTED_FACE = {.corners = kit::ROUND, .fill = "#E2F5EC", .rings = {{{2, STYLE_D.mintDeep}}}};

void draw_tick(Ctx& c, Vec2 at) {
    c.fillStyle = "white";
    c.beginPath();
    c.arc(at.x, at.y, 9.5, 0, 2 * PI);
    c.fill();
    c.fillStyle = STYLE_D.done;
    c.beginPath();
    c.arc(at.x, at.y, 7.5, 0, 2 * PI);
    c.fill();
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

std::string heart_svg(double full) {
    full = std::clamp(full, 0.0, 1.0);
    return drawing("den/heart", {{"$full", number_text(full)}, {"$outline", full > 0 ? "#B9505A" : "#D8B9AE"}, {"$gleam", full == 1 ? "0.75" : "0"}});
}

Icon heart(double full, double px) { return kit::svg_texture(heart_svg(full), px, px); }

std::unique_ptr<Control> wish_icon(std::string_view icon, bool done, double size, double px) {
    auto made = std::make_unique<Control>();
    made->pointer = Pointer::ignore;
    made->set_min_size(size, size);
    made->set_fit(Fit::centre, Fit::centre);
    kit::skin(*made, done ? GRANTED_FACE : WISH_FACE);
    made->add(kit::icon("wish/" + std::string(icon), px)).set_fit(Fit::centre, Fit::centre);
    if (done) made->add<Drawn>([](Ctx& c, Vec2 size) { draw_tick(c, size - Vec2{3.5, 4.5}); });
    return made;
}

}  // namespace tuft::den
