// Pictures of text, for comparing it before and after a change. The sheet shows all typefaces, weights and sizes,
// special characters, alignments, outlines and rotated text.
#include "canvas/ctx.h"
#include "sheet.h"

namespace tuft {
namespace {

constexpr Colour TEXT_COLOUR = "#4A2E2B", LABEL_COLOUR = "#8A6F66", GUIDE_COLOUR = "#E08A7B";

// Each of the following functions draws one part of the sheet. (x, y) is the left end of its first line, unless a
// comment says otherwise.

void draw_label(Ctx& c, const char* text, double x, double y) {
    const auto kept = c.scoped_save();
    c.font = "600 9px Nunito";
    c.fillStyle = LABEL_COLOUR;
    c.fillText(text, x, y);
}

void draw_weights(Ctx& c, Typeface face, std::initializer_list<int> weights, double x, double y) {
    for (const int weight : weights) {
        c.font = Font(19, weight, face);
        c.fillText("Wake the Fip, feed 3 Fips & play", x + 30, y);
        draw_label(c, std::to_string(weight).c_str(), x, y);
        y += 24;
    }
}

// `y` is the upper edge of the first line.
void draw_sizes(Ctx& c, Typeface face, double x, double y) {
    for (const double size : {9, 10, 11, 12, 13, 14, 16, 18, 22, 28, 38, 50}) {
        y += size * 1.22;
        c.font = Font(size, 600, face);
        c.fillText("Snack! 07:45 ★ 12", x, y);
    }
}

// `y` is the upper edge of the first line.
void draw_special_characters(Ctx& c, double x, double y) {
    for (const Typeface face : {Typeface::fredoka, Typeface::nunito, Typeface::mono}) {
        y += 28;
        c.font = Font(20, 600, face);
        c.fillText("★ ♪ ♫ → ✓ ⇄ · … “Fip” – — × € Čłőžñß", x, y);
    }
}

// Draws text in different alignments. A cross shows the point to which each text is aligned. (x, y) is the first cross.
void draw_alignments(Ctx& c, double x, double y) {
    constexpr std::pair<Align, Baseline> ALIGNMENTS[] = {
        {Align::left, Baseline::alphabetic},
        {Align::center, Baseline::middle},
        {Align::right, Baseline::top},
        {Align::center, Baseline::bottom},
    };
    c.font = "700 17px Fredoka";
    for (const auto& [align, baseline] : ALIGNMENTS) {
        c.strokeStyle = GUIDE_COLOUR;
        c.lineWidth = 1;
        c.beginPath();
        c.moveTo(x - 55, y);
        c.lineTo(x + 55, y);
        c.moveTo(x, y - 18);
        c.lineTo(x, y + 18);
        c.stroke();
        c.textAlign = align;
        c.textBaseline = baseline;
        c.fillText("Purring", x, y);
        x += 116;
    }
    c.textAlign = Align::left;
    c.textBaseline = Baseline::alphabetic;
}

// Draws words, each in a rectangle of the size that measureText returns.
void draw_measured_words(Ctx& c, double x, double y) {
    for (const char* word : {"Tavern", "AVATAR", "jumpy", "1111", "…", "Sofa nap"}) {
        c.font = "600 21px Nunito";
        const TextSize size = c.measureText(word);
        c.strokeStyle = GUIDE_COLOUR;
        c.lineWidth = 1;
        c.strokeRect(x, y - size.ascent, size.width, size.ascent + size.descent);
        c.fillText(word, x, y);
        x += size.width + 10;
    }
}

void draw_outlined_words(Ctx& c, double x, double y) {
    for (const double width : {2, 5, 9}) {
        c.font = "700 38px Fredoka";
        c.lineWidth = width;
        c.strokeStyle = TEXT_COLOUR;
        c.strokeText("Meow!", x, y);
        c.fillStyle = "#FFD36B";
        c.fillText("Meow!", x, y);
        c.fillStyle = TEXT_COLOUR;
        x += 150;
    }
}

// Draws rotated text in a half circle around (x, y), and slanted text to the right of that.
void draw_transformed_text(Ctx& c, double x, double y) {
    constexpr int RAYS = 9;
    for (int i = 0; i < RAYS; i++) {
        const auto kept = c.scoped_save();
        c.translate(x, y);
        c.rotate(-PI / 2 + i * PI / (RAYS - 1));  // from straight up to straight down
        c.font = "600 15px Fredoka";
        c.fillText("round we go", 24, 5);
    }
    const auto kept = c.scoped_save();
    c.transform({1, 0, -0.35, 1, x + 150, y});
    c.font = "700 30px Nunito";
    c.fillText("Leaning", 0, 0);
    c.globalAlpha = .4;
    c.fillText("faint", 0, 34);
}

// Draws characters that must not look alike, such as 0 and O.
void draw_codes(Ctx& c, double x, double y) {
    for (const int weight : {400, 700}) {
        c.font = Font(16, weight, Typeface::mono);
        c.fillText("fip-7QK2-M0XE  0O1lI", x, y);
        y += 25;
    }
}

void draw_light_text_on_dark(Ctx& c) {
    c.fillStyle = TEXT_COLOUR;
    c.fillRect(0, 880, 960, 130);
    c.fillStyle = "#FFF6EA";
    c.font = "500 13px Nunito";
    c.fillText("Light on dark: the human comes home at six, and the Fip waits by the door with its favourite sock.",
               20, 910);
    c.font = "600 26px Fredoka";
    c.fillText("Good night, little one", 20, 950);
    c.font = "700 11px Fredoka";
    c.fillText("LEVEL 12   BEST 3 STARS   → NEXT", 20, 980);
}

const Sheet TEXT{"text", 960, 1010, [](Ctx& c) {
    constexpr double LEFT = 20, MIDDLE = 490;
    c.fillStyle = TEXT_COLOUR;
    draw_weights(c, Typeface::fredoka, {300, 400, 500, 600, 700}, LEFT, 36);
    draw_weights(c, Typeface::nunito, {300, 400, 600, 700, 800, 900}, MIDDLE, 36);
    draw_sizes(c, Typeface::fredoka, LEFT, 160);
    draw_sizes(c, Typeface::nunito, MIDDLE, 190);
    draw_special_characters(c, LEFT, 490);
    draw_alignments(c, 547, 545);
    draw_measured_words(c, LEFT, 625);
    draw_outlined_words(c, LEFT, 700);
    draw_transformed_text(c, 530, 740);
    draw_codes(c, LEFT, 750);
    draw_light_text_on_dark(c);
}};

}  // namespace
}  // namespace tuft
