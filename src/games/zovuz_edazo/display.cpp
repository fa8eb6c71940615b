// The display: what the human does, and hints and messages for the player.
#include <cmath>

#include "games/zovuz_edazo/picture.h"

namespace tuft::zovuz_edazo {

// Returns a label that ends with a number of seconds, such as "Busy · lap in 5s".
static std::string with_seconds(std::string_view text, double seconds) {
    return std::string(text) + std::to_string(int(std::ceil(seconds))) + "s";
}

// ---- the card that shows what the human does ----

struct StateLabel {
    std::string_view text;
    Colour eye;
};
static constexpr StateLabel STATE_LABELS[] = {  // in the order of Human::State
    {"Busy on phone", "#8CCBB0"}, {"Hmm…?", "#F2B544"},        {"Watching! Freeze!", "#E58A8C"},
    {"Hey!", "#E58A8C"},          {"Chilled out ", "#7A4A7E"}, {"Wand out! Resist!", "#F2B544"},
};

static void eye(Ctx& c, Vec2 at, Colour colour, bool is_open) {
    c.fillStyle = colour;
    c.strokeStyle = outline_colour(colour);
    c.lineWidth = 1.3;
    c.beginPath();
    c.ellipse(at.x, at.y, 12, is_open ? 8 : 3, 0, 0, TAU);
    c.fill();
    c.stroke();
    if (!is_open) return;
    fill_disc(c, INK, at, 4);
    fill_disc(c, PALETTE.cream, at + Vec2{-1.4, -1.6}, 1.4);
}

static std::string state_text(const Human& human) {
    const std::string_view text = STATE_LABELS[human.state].text;
    if (human.state == Human::busy && human.until_lap_ready > 0) {
        return with_seconds("Busy · lap in ", human.until_lap_ready);
    }
    if (human.state == Human::blissful) return with_seconds(text, human.state_seconds_left);
    return std::string(text);
}

// The bar on the card that shows what the human does. What the bar measures depends on the human's state.
struct StateBar {
    double fill;  // how much of the bar is filled, 0 to 1
    Colour colour;
};
// Returns the bar for the human's current state. It shows how much the feather wand tempts the Fip, how long the human
// will still be blissful, or how suspicious the human is.
static StateBar state_bar(const ShelfRun& run) {
    const Human& human = run.human;
    if (human.state == Human::waving_wand) return {.fill = run.temptation / 100, .colour = "#F2B544"};
    if (human.state == Human::blissful)
        return {.fill = human.state_seconds_left / human.bliss_length, .colour = "#9A6A9E"};
    return {.fill = run.suspicion / 100, .colour = "#E58A8C"};
}

static void human_card(Ctx& c, const ShelfRun& run) {
    const Human& human = run.human;
    const auto kept = c.scoped_save();
    c.translate(12, run.fit.hud_top);
    if (human.state == Human::watching) {  // the card pulses around its centre
        c.translate(85, 24);
        c.scale(1 + 0.03 * std::sin(12 * run.t));
        c.translate(-85, -24);
    }
    draw_card(c, {0, 0, 170, 48}, 14);
    eye(c, {23, 19}, STATE_LABELS[human.state].eye, human.state != Human::busy);
    c.font = "700 14px Nunito, sans-serif";
    c.fillStyle = INK;
    c.fillText(state_text(human), 42, 24);

    const StateBar bar = state_bar(run);
    fill_box(c, "#EBDDEE", {10, 34, 150, 7}, 3.5);
    if (bar.fill > 0.02) fill_box(c, bar.colour, {10, 34, 150 * std::min(1.0, bar.fill), 7}, 3.5);
}

// ---- hints and messages ----

// Draws text with line breaks, centred on the stage. `y` is the baseline of the first line.
static void centred_lines(Ctx& c, std::string_view text, double y, double line_height) {
    c.textAlign = Align::center;
    while (!text.empty()) {
        const size_t line_end = std::min(text.find('\n'), text.size());
        c.fillText(text.substr(0, line_end), 200, y);
        const size_t next_line = std::min(line_end + 1, text.size());
        text.remove_prefix(next_line);
        y += line_height;
    }
}
static double line_count(std::string_view text) { return 1.0 + double(std::ranges::count(text, '\n')); }

// Draws the current hint at the lower edge of the view.
static void hint_text(Ctx& c, const ShelfRun& run) {
    constexpr double LINE_HEIGHT = 17;
    const int index = run.current_hint();
    if (index == NO_HINT) return;
    const std::string_view text = HINTS[index];
    const double h = 18 + LINE_HEIGHT * line_count(text);
    const double y = run.fit.view.bottom() - 12 - h;
    const auto kept = c.scoped_save();
    fill_box(c, shadow_colour(0.25), {16, y + 3, 368, h}, 14);
    fill_box(c, PALETTE.plum.with_alpha(0.94f), {16, y, 368, h}, 14);
    c.font = "700 13px Nunito, sans-serif";
    c.fillStyle = PALETTE.cream;
    centred_lines(c, text, y + 21.5, LINE_HEIGHT);
}

// Draws the banner below the human's card. It fades out during its last second.
static void banner(Ctx& c, const ShelfRun& run) {
    constexpr double LINE_HEIGHT = 18;
    if (!run.banner) return;
    const std::string_view text = run.banner->text;
    const double h = 16 + LINE_HEIGHT * line_count(text);
    const double y = run.fit.hud_top + 58;
    const auto kept = c.scoped_save();
    c.globalAlpha = std::clamp(Banner::SECONDS - run.banner->t, 0.0, 1.0);
    draw_card(c, {30, y, 340, h}, 14, 0.2, PALETTE.butter);
    c.font = "700 14px Nunito, sans-serif";
    c.fillStyle = INK;
    centred_lines(c, text, y + 21.5, LINE_HEIGHT);
}

void draw_display(Ctx& c, const ShelfRun& run) {
    if (run.ending) return;
    human_card(c, run);
    hint_text(c, run);
    banner(c, run);
}

// ---- signs beside the figures ----

void draw_suspicion(Ctx& c, const ShelfRun& run) {
    const double suspicion = run.suspicion / 100;
    if (run.human.state != Human::watching || suspicion < 0.04) return;
    const Vec2 above_fip = run.fip.at - Vec2{0, 62};
    const double size = 0.7 + 0.4 * suspicion;
    draw_speech_bubble(c, above_fip, "!", {.colour = PALETTE.rose_deep, .size = size, .fill = suspicion});
}

void draw_lap_sign(Ctx& c, const ShelfRun& run) {
    const Human& human = run.human;
    const bool is_ready = run.can_knead();
    const bool is_waiting = run.is_beside_human() && human.until_lap_ready > 0 && human.state != Human::blissful;
    if (run.ending || (!is_ready && !is_waiting)) return;
    const std::string text = is_ready ? "Paw: make biscuits" : with_seconds("Lap ready in ", human.until_lap_ready);
    const double w = is_ready ? 124 : 116;
    const double centre_x = LAP.x - 36 - w / 2;  // keeps the sign to the left of the human's face
    const double y = run.fip.at.y - 86;
    const auto kept = c.scoped_save();
    fill_box(c, is_ready ? PALETTE.plum : PALETTE.cream.with_alpha(0.94f), {centre_x - w / 2, y, w, 22}, 11);
    c.font = "700 12px Nunito, sans-serif";
    c.textAlign = Align::center;
    c.fillStyle = is_ready ? Colour("#FFF9F3") : INK;
    c.fillText(text, centre_x, y + 15.2);
}

}  // namespace tuft::zovuz_edazo
