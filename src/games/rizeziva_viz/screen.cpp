// The monitor's screen: whatever is typed stands there at once.
#include <algorithm>

#include "base/hash.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

static constexpr double BAR = 18, MARGIN = 8;

static Rect pane(const Desk& desk) {
    const Rect box = desk.monitor();
    return {box.x + 10, box.y + 12, box.w - 20, box.h - 22};
}

static void paint_bar(Ctx& c, const Rect& screen) {
    c.fillStyle = vertical_gradient(screen.y, screen.bottom(), {{0, "#FFFFFF"}, {1, "#F3ECF8"}});
    fill_box(c, screen, 7);
    c.fillStyle = PALETTE.lilac;
    rounded_rect_path(c, screen.x, screen.y, screen.w, BAR, {7, 7, 0, 0});
    c.fill();
    static constexpr Colour DOTS[] = {PALETTE.rose_deep, PALETTE.butter_deep, PALETTE.mint_deep};
    for (int i = 0; i < 3; i++) fill_disc(c, DOTS[i], {screen.x + 11 + 10.0 * i, screen.y + BAR / 2}, 3);
    c.font = "600 10px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillStyle = PALETTE.plum;
    c.fillText("report.doc", screen.centre().x, screen.y + BAR / 2 + 0.5);
    c.strokeStyle = outline_colour(PALETTE.lilac);
    c.lineWidth = 1.3;
    rounded_rect_path(c, screen.x, screen.y, screen.w, screen.h, 7);
    c.stroke();
}

// One line, in pieces of the same writer; answers where it ends.
static double paint_line(Ctx& c, const Document& document, const Document::Line& line, Vec2 at, double letter) {
    const std::string_view text = document.text();
    for (size_t i = line.first; i < line.end;) {
        size_t end = i;
        while (end < line.end && document.writer(end) == document.writer(i)) end++;
        c.fillStyle = document.writer(i) == Writer::fip ? mix(PALETTE.rose_deep, "#C23A5E", 0.45) : Colour("#5E4A58");
        c.fillText(text.substr(i, end - i), at.x, at.y);
        at.x += letter * double(end - i);
        i = end;
    }
    return at.x;
}

void paint_screen(Ctx& c, const KeyboardRun& run) {
    const Rect screen = pane(run.desk);
    const double size = screen.h > 150 ? 15 : 13, high = size + 4;
    const auto kept = c.scoped_save();
    c.font = Font(size, 600, Typeface::mono);
    const double letter = c.measureText("m").width;
    const size_t most = size_t(std::max(2.0, std::floor((screen.h - 28) / high)));
    const std::vector<Document::Line> lines = run.document.lines(size_t(std::max(8.0, std::floor((screen.w - 2 * MARGIN) / letter))));
    const size_t first = lines.size() - std::min(lines.size(), most);

    const auto place = [&](size_t i) { return Vec2{screen.x + MARGIN, screen.y + size + 22 + double(i - first) * high}; };
    c.draw_cached(hash_of("report", run.document.text(), screen.w, screen.h), [&] {
        const auto state = c.scoped_save();
        {
            const auto bar = c.scoped_save();
            paint_bar(c, screen);
        }
        line(c, "rgba(255,255,255,.5)", 9, {{screen.right() - 62, screen.bottom() - 6}, {screen.right() - 8, screen.y + 46}});
        for (size_t i = first; i < lines.size(); i++) paint_line(c, run.document, lines[i], place(i), letter);
    }, 2);
    if (std::sin(6 * run.t) <= 0) return;
    const Vec2 end = place(lines.size() - 1) + Vec2{letter * double(lines.back().end - lines.back().first), 0};
    fill_box(c, PALETTE.plum, {end.x + 1, end.y - size + 3, 2, size}, 1);
}

// Grows with a little overshoot.
void paint_remark_on_screen(Ctx& c, const KeyboardRun& run) {
    if (!run.remark) return;
    const Remark& remark = *run.remark;
    const Rect screen = pane(run.desk);
    const double in = std::clamp(5 * remark.t, 0.0, 1.0);
    const auto kept = c.scoped_save();
    c.globalAlpha = std::clamp(std::min(6 * remark.t, 4 * (remark.seconds - remark.t)), 0.0, 1.0);
    c.translate(screen.centre().x, screen.centre().y + BAR / 2);
    c.scale(0.7 + 0.3 * smoothstep(in) + 0.12 * std::sin(in * PI));
    c.font = "700 26px Fredoka, sans-serif";
    const double w = std::max(84.0, c.measureText(remark.text).width + 36);
    draw_card(c, {-w / 2, -25, w, 50}, 14);
    fill_box(c, PALETTE.lilac, {-w / 2 + 5, -21, w - 10, 5}, 2.5);
    c.fillStyle = PALETTE.rose_deep;
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(remark.text, 0, 2);
}

void paint_steam(Ctx& c, const Desk& desk, double t) {
    const Vec2 mug = mug_on(desk) - Vec2{0, 32};
    for (int i = 0; i < 2; i++) {
        const double p = std::fmod(0.45 * t + 0.5 * i, 1), y = mug.y - 26 * p, x = mug.x - 4 + 8 * i;
        line(c, Colour(1, 1, 1, float(0.44 * std::sin(p * PI))), 2.2, {{x, y}, {x + 5, y - 5}, {x - 5, y - 10}, {x, y - 16}});
    }
}

}  // namespace tuft::rizeziva_viz
