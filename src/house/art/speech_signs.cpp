#include "house/art/speech_signs.h"

#include <sstream>

#include "art/props.h"
#include "art/shapes.h"
#include "figures/human.h"
#include "house/art/icons.h"

namespace tuft::house {

namespace {

constexpr double C = CELL_SIZE, LINE = 15;   // a line of text is so high
constexpr double WIDEST = 150;
constexpr Colour CALL = "#D9617A";
constexpr Font FONT = "700 12px Fredoka";

// What follows is drawn in screen units around this point of the house.
void go_to(Ctx& c, Vec2 at, double unit_size) {
    c.translate(at.x, at.y);
    c.scale(unit_size);
}

std::vector<std::string> lines_of(Ctx& c, const std::string& text) {
    std::vector<std::string> lines;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        if (!lines.empty() && c.measureText(lines.back() + " " + word).width <= WIDEST) lines.back() += " " + word;
        else lines.push_back(word);
    }
    return lines;
}

// Words in a bubble whose tail ends at (0, 0). It stays between the sides of the view, as far as its tail reaches.
void say(Ctx& c, const std::string& text, Colour colour, double left, double right) {
    c.font = FONT;
    const std::vector<std::string> lines = lines_of(c, text);
    double wide = 0;
    for (const std::string& line : lines) wide = std::max(wide, c.measureText(line).width);
    const double high = LINE * double(lines.size()) + 9, top = -10 - high, half = wide / 2 + 10, reach = std::max(0.0, half - 18);
    const double x = std::clamp(std::min(std::max(0.0, left + half + 4), right - half - 4), -reach, reach);
    draw_empty_speech_bubble(c, {x - half, top, 2 * half, high}, {0, 0});
    c.textAlign = Align::center;
    c.fillStyle = colour;
    for (size_t i = 0; i < lines.size(); i++) c.fillText(lines[i], x, top + 15.5 + LINE * double(i));
}

std::string_view outing(Activity activity) {
    switch (activity) {
        case Activity::work: return "out_work";
        case Activity::shopping: return "out_shopping";
        case Activity::cafe: return "out_cafe";
        case Activity::friends: return "out_friends";
        default: return "out_walk";
    }
}

}  // namespace

void draw_whereabouts(Ctx& c, const HouseWorld& world, double unit_size) {
    const HouseHuman& human = world.human;
    const HousePlan& plan = world.map.plan;
    const auto kept = c.scoped_save();
    const double bob = 2 * std::sin(2 * world.t);
    if (!human.is_in_house()) {
        if (world.level != 0) return;
        go_to(c, {(plan.front_door.x + 1.45) * C, (plan.front_door.y + 1) * C}, unit_size);
        c.translate(0, bob);
        {
            const auto upside_down = c.scoped_save();
            c.scale(1, -1);
            draw_empty_speech_bubble(c, {-18, -46, 36, 34}, {-13, -3});
        }
        return paint_icon(c, outing(human.state.activity), {0, 29}, 27);
    }
    if (human.level == world.level) return;
    const Cell stairs = world.map.stairs();
    const double side = stairs.x == plan.room("hall")->x ? 1 : -1, down = human.level < world.level ? 1 : -1;
    go_to(c, {(stairs.x + 0.5 + 1.05 * side) * C, (stairs.y + 0.55) * C}, unit_size);
    c.translate(0, bob);
    draw_empty_speech_bubble(c, {-21, -14, 42, 28}, {-28 * side, 16});
    draw_human_face(c, world.save.human, {-7, 1}, 8, human.is_asleep());
    c.lineWidth = 2.4;
    c.lineCap = Cap::round;
    arrow(c, {11, -6 * down}, {11, 6 * down}, PALETTE.plum);
}

void draw_speech(Ctx& c, const HouseWorld& world, double unit_size, const Rect& seen) {
    const HouseFip& fip = world.fip;
    const HouseHuman& human = world.human;
    const auto says = [&](const std::string& text, Colour colour, double x) { say(c, text, colour, (seen.x - x) / unit_size, (seen.right() - x) / unit_size); };
    if (fip.calling_left > 0 || fip.puzzled_left > 0) {
        const auto kept = c.scoped_save();
        go_to(c, fip.shown_feet.at + Vec2{12.0 * fip.dir, -40 - fip.lift()}, unit_size);
        const bool calls = fip.calling_left > 0;
        const Colour colour = calls ? CALL : PALETTE.plum;
        const double opacity = std::min(1.0, 5 * std::max(fip.calling_left, fip.puzzled_left));
        c.draw_group(opacity, [&] { says(calls ? "Meow!" : "?", colour, fip.shown_feet.at.x); });
    }
    if (human.speech && human.is_in_house() && human.level == world.level) {
        const auto kept = c.scoped_save();
        go_to(c, human.shown_feet() - Vec2{0, 54 + 0.4 * extra_hair_height(world.save.human)}, unit_size);
        const double opacity = std::min(1.0, human.speech->secs_left / 0.4);
        c.draw_group(opacity, [&] { says(human.speech->text, PALETTE.plum, human.shown_feet().x); });
    }
}

}  // namespace tuft::house
