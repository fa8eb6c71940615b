#include "house/art/speech_signs.h"

#include <optional>
#include <sstream>

#include "art/props.h"
#include "art/shapes.h"
#include "figures/human.h"
#include "house/art/icons.h"

namespace tuft::house {

namespace {

constexpr double C = CELL_SIZE;
constexpr Font FONT = "700 12px Fredoka";
constexpr double LINE_HEIGHT = 15, MAX_LINE_WIDTH = 150;  // view units

// Moves the origin to this point of the house, and scales the context to view units.
void begin_view_units_at(Ctx& c, Vec2 at, double unit_size) {
    c.translate(at.x, at.y);
    c.scale(unit_size);
}

// ---- Speech

// Splits the text into lines of at most MAX_LINE_WIDTH, in the current font. A longer word gets its own line.
std::vector<std::string> wrap(Ctx& c, std::string_view text) {
    std::vector<std::string> lines;
    std::istringstream words{std::string(text)};
    for (std::string word; words >> word;) {
        const bool fits = !lines.empty() && c.measureText(lines.back() + " " + word).width <= MAX_LINE_WIDTH;
        if (fits) lines.back() += " " + word;
        else lines.push_back(word);
    }
    return lines;
}

// Draws text in a speech bubble whose tail ends at (0, 0). The bubble moves sideways to stay between `left` and
// `right`, but only as far as its tail can follow. All lengths are in view units.
void draw_text_bubble(Ctx& c, std::string_view text, Colour colour, double left, double right) {
    c.font = FONT;
    const std::vector<std::string> lines = wrap(c, text);
    double text_width = 0;
    for (const std::string& line : lines) text_width = std::max(text_width, c.measureText(line).width);
    const double height = LINE_HEIGHT * double(lines.size()) + 9, top = -10 - height;
    const double half_width = text_width / 2 + 10, max_shift = std::max(0.0, half_width - 18);
    const double min_x = left + half_width + 4, max_x = right - half_width - 4;
    const double wanted_x = std::min(std::max(0.0, min_x), max_x);
    const double x = std::clamp(wanted_x, -max_shift, max_shift);

    draw_empty_speech_bubble(c, {x - half_width, top, 2 * half_width, height}, {0, 0});
    c.textAlign = Align::center;
    c.fillStyle = colour;
    for (size_t i = 0; i < lines.size(); i++) c.fillText(lines[i], x, top + 15.5 + LINE_HEIGHT * double(i));
}

struct Speech {
    std::string_view text;
    Colour colour = PALETTE.plum;
    double opacity = 1;
    Vec2 mouth;         // the end of the bubble's tail, in units of the house
    double feet_x = 0;  // x of the speaker's feet, in units of the house
};
void draw_speech_bubble(Ctx& c, const Speech& speech, double unit_size, const Rect& visible) {
    const auto kept = c.scoped_save();
    begin_view_units_at(c, speech.mouth, unit_size);
    const double left = (visible.x - speech.feet_x) / unit_size, right = (visible.right() - speech.feet_x) / unit_size;
    c.draw_group(speech.opacity, [&] { draw_text_bubble(c, speech.text, speech.colour, left, right); });
}

// Returns nullopt if the Fip is silent.
std::optional<Speech> speech_of_fip(const HouseFip& fip) {
    constexpr Colour CALL = "#D9617A";
    const bool calls = fip.calling_seconds_left > 0, is_puzzled = fip.puzzled_seconds_left > 0;
    if (!calls && !is_puzzled) return {};
    const Vec2 feet = fip.shown_feet.at;
    return Speech{.text = calls ? "Meow!" : "?",
                  .colour = calls ? CALL : PALETTE.plum,
                  .opacity = std::min(1.0, 5 * std::max(fip.calling_seconds_left, fip.puzzled_seconds_left)),
                  .mouth = feet + Vec2{12.0 * fip.dir, -40 - fip.height_above_ground()},
                  .feet_x = feet.x};
}

// Returns nullopt if the human is silent, or isn't on the visible floor.
std::optional<Speech> speech_of_human(const HouseWorld& world) {
    const HouseHuman& human = world.human;
    if (!human.speech || !human.is_in_house() || human.level != world.level) return {};
    const Vec2 feet = human.shown_feet();
    return Speech{.text = human.speech->text,
                  .opacity = std::min(1.0, human.speech->secs_left / 0.4),
                  .mouth = feet - Vec2{0, 54 + 0.4 * extra_hair_height(world.save.human)},
                  .feet_x = feet.x};
}

// ---- Signs that show where the human is

// Returns the name of an icon from house/art/icons.h.
std::string_view outing_icon(Activity activity) {
    switch (activity) {
        case Activity::work: return "out_work";
        case Activity::shopping: return "out_shopping";
        case Activity::cafe: return "out_cafe";
        case Activity::friends: return "out_friends";
        default: return "out_walk";
    }
}

// Draws a bubble below the front door, with an icon for the place where the human has gone.
void draw_outing_sign(Ctx& c, const HouseWorld& world, double unit_size, double bob) {
    const Cell door = world.map.plan.front_door;
    const auto kept = c.scoped_save();
    begin_view_units_at(c, {(door.x + 1.45) * C, (door.y + 1) * C}, unit_size);
    c.translate(0, bob);
    {
        const auto upside_down = c.scoped_save();
        c.scale(1, -1);
        draw_empty_speech_bubble(c, {-18, -46, 36, 34}, {-13, -3});
    }
    paint_icon(c, outing_icon(world.human.state.activity), {0, 29}, 27);
}

// Draws a bubble beside the stairs, with the human's face and an arrow to the other floor.
void draw_other_floor_sign(Ctx& c, const HouseWorld& world, double unit_size, double bob) {
    const HouseHuman& human = world.human;
    const Cell stairs = world.map.stairs();
    const bool are_stairs_at_west_wall = stairs.x == world.map.plan.room("hall")->x;
    const double side = are_stairs_at_west_wall ? 1 : -1;
    const double down = human.level < world.level ? 1 : -1;
    const auto kept = c.scoped_save();
    begin_view_units_at(c, {(stairs.x + 0.5 + 1.05 * side) * C, (stairs.y + 0.55) * C}, unit_size);
    c.translate(0, bob);
    draw_empty_speech_bubble(c, {-21, -14, 42, 28}, {-28 * side, 16});
    draw_human_face(c, world.save.human, {-7, 1}, 8, human.is_asleep());
    c.lineWidth = 2.4;
    c.lineCap = Cap::round;
    arrow(c, {11, -6 * down}, {11, 6 * down}, PALETTE.plum);
}

}  // namespace

void draw_whereabouts(Ctx& c, const HouseWorld& world, double unit_size) {
    const HouseHuman& human = world.human;
    const bool is_ground_floor_visible = world.level == 0;
    const double bob = 2 * std::sin(2 * world.t);
    if (!human.is_in_house()) {
        if (is_ground_floor_visible) draw_outing_sign(c, world, unit_size, bob);
    } else if (human.level != world.level) {
        draw_other_floor_sign(c, world, unit_size, bob);
    }
}

void draw_speech(Ctx& c, const HouseWorld& world, double unit_size, const Rect& visible) {
    if (const auto speech = speech_of_fip(world.fip)) draw_speech_bubble(c, *speech, unit_size, visible);
    if (const auto speech = speech_of_human(world)) draw_speech_bubble(c, *speech, unit_size, visible);
}

}  // namespace tuft::house
