// A sheet with text in all typefaces, weights and sizes, and with special signs, alignments, outlines and rotations.
#include "canvas/ctx.h"
#include "sheet.h"

namespace tuft {
namespace {

constexpr Colour TEXT_COLOUR = "#4A2E2B", LABEL_COLOUR = "#8A6F66", GUIDE_COLOUR = "#E08A7B";

void label(Ctx& c, const char* text, double x, double y) {
    const auto kept = c.scoped_save();
    c.font = "600 9px Nunito";
    c.fillStyle = LABEL_COLOUR;
    c.fillText(text, x, y);
}

void weights(Ctx& c, Typeface face, std::initializer_list<int> weights, double x, double y) {
    for (const int weight : weights) {
        c.font = Font(19, weight, face);
        c.fillText("Wake the Fip, feed 3 Fips & play", x + 30, y);
        label(c, std::to_string(weight).c_str(), x, y);
        y += 24;
    }
}

void sizes(Ctx& c, Typeface face, double x, double y) {
    for (const double size : {9, 10, 11, 12, 13, 14, 16, 18, 22, 28, 38, 50}) {
        y += size * 1.22;
        c.font = Font(size, 600, face);
        c.fillText("Snack! 07:45 ★ 12", x, y);
    }
}

void signs(Ctx& c, double x, double y) {
    for (const Typeface face : {Typeface::fredoka, Typeface::nunito, Typeface::mono}) {
        y += 28;
        c.font = Font(20, 600, face);
        c.fillText("★ ♪ ♫ → ✓ ⇄ · … “Fip” – — × € Čłőžñß", x, y);
    }
}

// Each text is aligned to the point where two lines cross.
void alignments(Ctx& c, double x, double y) {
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

// The rectangle around each word has the size that measureText returns.
void measured_words(Ctx& c, double x, double y) {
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

void outlines(Ctx& c, double x, double y) {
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

void transformed(Ctx& c, double x, double y) {
    for (int i = 0; i < 9; i++) {
        const auto kept = c.scoped_save();
        c.translate(x, y);
        c.rotate(-PI / 2 + i * PI / 8);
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

const Sheet TEXT{"text", 960, 1010, [](Ctx& c) {
    c.fillStyle = TEXT_COLOUR;
    weights(c, Typeface::fredoka, {300, 400, 500, 600, 700}, 20, 36);
    weights(c, Typeface::nunito, {300, 400, 600, 700, 800, 900}, 490, 36);
    sizes(c, Typeface::fredoka, 20, 160);
    sizes(c, Typeface::nunito, 490, 190);
    signs(c, 20, 490);
    alignments(c, 547, 545);
    measured_words(c, 20, 625);
    outlines(c, 20, 700);
    transformed(c, 530, 740);
    c.font = Font(16, 400, Typeface::mono);
    c.fillText("fip-7QK2-M0XE  0O1lI", 20, 750);
    c.font = Font(16, 700, Typeface::mono);
    c.fillText("fip-7QK2-M0XE  0O1lI", 20, 775);

    c.fillStyle = TEXT_COLOUR;
    c.fillRect(0, 880, 960, 130);
    c.fillStyle = "#FFF6EA";
    c.font = "500 13px Nunito";
    c.fillText("Light on dark: the human comes home at six, and the Fip waits by the door with its favourite sock.", 20, 910);
    c.font = "600 26px Fredoka";
    c.fillText("Good night, little one", 20, 950);
    c.font = "700 11px Fredoka";
    c.fillText("LEVEL 12   BEST 3 STARS   → NEXT", 20, 980);
}};

}  // namespace
}  // namespace tuft
