// The text on the monitor, and the steam of the mug.
#include <algorithm>

#include "base/hash.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

// Draws the monitor's contents and the steam over the mug. draw_screen() works out how many
// letters and lines fit, paints the window and the end of the document through a cache, and then
// adds the blinking cursor. draw_remark_on_screen() puts a card over the same area, so it has to
// run after draw_screen(). Both take their area from screen_box(), which keeps them aligned.
static constexpr double TITLE_BAR_HEIGHT = 18, MARGIN = 8;

static Rect screen_box(const Desk& desk) {
    const Rect monitor = desk.monitor();
    return {monitor.x + 10, monitor.y + 12, monitor.w - 20, monitor.h - 22};
}

// ---- the document ----

// Draws the empty window of the word processor, with its title bar.
static void empty_window(Ctx& c, const Rect& screen) {
    // The saved state gives draw_screen() its mono font and alignment back. Without it, the text
    // lines would come out in the centred title font.
    const auto state = c.scoped_save();
    c.fillStyle = vertical_gradient(screen.y, screen.bottom(), {{0, "#FFFFFF"}, {1, "#F3ECF8"}});
    fill_box(c, screen, 7);
    c.fillStyle = PALETTE.lilac;
    rounded_rect_path(c, screen.x, screen.y, screen.w, TITLE_BAR_HEIGHT, {7, 7, 0, 0});
    c.fill();
    const double bar_y = screen.y + TITLE_BAR_HEIGHT / 2;
    static constexpr Colour BUTTONS[] = {PALETTE.rose_deep, PALETTE.butter_deep, PALETTE.mint_deep};
    for (int i = 0; i < 3; i++) fill_disc(c, BUTTONS[i], {screen.x + 11 + 10.0 * i, bar_y}, 3);
    c.font = "600 10px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillStyle = PALETTE.plum;
    c.fillText("report.doc", screen.centre().x, bar_y + 0.5);
    // The outline comes last, so that the title bar doesn't cover its upper part.
    c.strokeStyle = outline_colour(PALETTE.lilac);
    c.lineWidth = 1.3;
    rounded_rect_path(c, screen.x, screen.y, screen.w, screen.h, 7);
    c.stroke();
}

// Draws a line of the document from `at` to the right, in the colours of its writers.
static void text_line(Ctx& c, const Document& document, const Document::Line& line, Vec2 at, double letter_width) {
    static const Colour FIP_COLOUR = mix(PALETTE.rose_deep, "#C23A5E", 0.45), HUMAN_COLOUR = "#5E4A58";
    const std::string_view text = document.text();
    // Each round draws one run of letters by the same writer. The inner loop moves `end` on by at
    // least one, so the outer loop ends. With three letters by the Fip and two by the human, the
    // second run starts three letter widths to the right. This needs a font in which all letters
    // are equally wide.
    for (size_t i = line.first; i < line.end;) {
        const Writer writer = document.writer(i);
        size_t end = i;
        while (end < line.end && document.writer(end) == writer) end++;
        c.fillStyle = writer == Writer::fip ? FIP_COLOUR : HUMAN_COLOUR;
        c.fillText(text.substr(i, end - i), at.x, at.y);
        at.x += letter_width * double(end - i);
        i = end;
    }
}

void draw_screen(Ctx& c, const KeyboardRun& run) {
    const Rect screen = screen_box(run.desk);
    const double font_size = screen.h > 150 ? 15 : 13;
    const double line_height = font_size + 4;
    const auto state = c.scoped_save();
    // The font has to be set before measureText(), which measures in the current font.
    c.font = Font(font_size, 600, Typeface::mono);
    const double letter_width = c.measureText("m").width;

    // The end of the document is shown: as many lines as fit.
    const size_t max_lines = size_t(std::max(2.0, std::floor((screen.h - 28) / line_height)));
    // The lower bound also keeps a negative width from being converted to an unsigned number. With
    // a width of 250 and letters 9 wide, 234 / 9 gives 26 letters.
    const size_t line_length = size_t(std::max(8.0, std::floor((screen.w - 2 * MARGIN) / letter_width)));
    const std::vector<Document::Line> lines = run.document.lines(line_length);
    // std::min() prevents an unsigned underflow while the document is short: 3 lines with room for
    // 5 give 0, and 9 lines give 4.
    const size_t first = lines.size() - std::min(lines.size(), max_lines);
    const auto line_start = [&](size_t i) {
        return Vec2{screen.x + MARGIN, screen.y + font_size + 22 + double(i - first) * line_height};
    };

    // The cursor stays out of the cached picture because it blinks while the text stays the same.
    c.draw_cached(hash_of("report", run.document.text(), screen.w, screen.h), [&] {
        const auto text_state = c.scoped_save();
        empty_window(c, screen);
        // a reflection on the glass
        line(c, "rgba(255,255,255,.5)", 9,
             {{screen.right() - 62, screen.bottom() - 6}, {screen.right() - 8, screen.y + 46}});
        for (size_t i = first; i < lines.size(); i++) text_line(c, run.document, lines[i], line_start(i), letter_width);
    }, 2);

    // A blink takes about 1.05 seconds, and the cursor shows for half of it.
    const bool is_cursor_visible = std::sin(6 * run.t) > 0;
    if (!is_cursor_visible) return;
    // There must be at least one line here, as back() and size() - 1 rely on it.
    const double last_line_width = letter_width * double(lines.back().end - lines.back().first);
    const Vec2 end = line_start(lines.size() - 1) + Vec2{last_line_width, 0};
    fill_box(c, PALETTE.plum, {end.x + 1, end.y - font_size + 3, 2, font_size}, 1);
}

// ---- remarks ----

double remark_opacity(const Remark& remark) {
    const double seconds_left = remark.seconds - remark.t;
    // The remark fades in over 1/6 second and out over the last 1/4 second. With 2 seconds in all,
    // the opacity is 0.6 at 0.1 and 0.4 at 1.9. Past the end, the clamp keeps it at 0.
    return std::clamp(std::min(6 * remark.t, 4 * seconds_left), 0.0, 1.0);
}

void draw_remark_on_screen(Ctx& c, const KeyboardRun& run) {
    if (!run.remark) return;
    const Remark& remark = *run.remark;
    const Rect screen = screen_box(run.desk);
    const auto state = c.scoped_save();
    c.globalAlpha = remark_opacity(remark);
    // The origin moves to the middle of the area below the title bar, so that the card grows from
    // its own centre.
    c.translate(screen.centre().x, screen.centre().y + TITLE_BAR_HEIGHT / 2);
    // The box grows a little too large at first.
    const double growth = std::clamp(5 * remark.t, 0.0, 1.0);
    // The scale starts at 0.7, reaches about 1.04 after 0.15 seconds, and settles at exactly 1
    // after 0.2, where the sine is 0 again.
    c.scale(0.7 + 0.3 * smoothstep(growth) + 0.12 * std::sin(growth * PI));
    c.font = "700 26px Fredoka, sans-serif";
    const double w = std::max(84.0, c.measureText(remark.text).width + 36);
    draw_card(c, {-w / 2, -25, w, 50}, 14);
    fill_box(c, PALETTE.lilac, {-w / 2 + 5, -21, w - 10, 5}, 2.5);
    c.fillStyle = PALETTE.rose_deep;
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(remark.text, 0, 2);
}

// ---- the mug ----

void draw_steam(Ctx& c, const Desk& desk, double t) {
    const Vec2 rim = mug_foot(desk) - Vec2{0, 32};
    for (int i = 0; i < 2; i++) {
        // The two wisps are half a cycle apart: at t = 1 they are at 0.45 and 0.95.
        const double rise = std::fmod(0.45 * t + 0.5 * i, 1);  // 0 at the rim, 1 where the steam has vanished
        const double x = rim.x - 4 + 8 * i, y = rim.y - 26 * rise;
        // The opacity is 0 at both ends of the rise, which hides the jump back to the rim.
        const Colour steam(1, 1, 1, float(0.44 * std::sin(rise * PI)));
        line(c, steam, 2.2, {{x, y}, {x + 5, y - 5}, {x - 5, y - 10}, {x, y - 16}});
    }
}

}  // namespace tuft::rizeziva_viz
