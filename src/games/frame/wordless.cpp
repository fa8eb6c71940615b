/*
 * Draws cards that tell mainly in pictures what a game asks and how it ended, and two discs, one
 * with a clock and one with a tick. The opening row and the ending card take their progress from
 * the run and draw nothing until it is above zero. Both lay a veil over the view first, then the
 * card, then its pictures, which pop up one after another.
 */
#include "games/frame/wordless.h"

#include <algorithm>

#include "base/numbers.h"
#include "games/frame/cards.h"
#include "games/frame/signs.h"

namespace tuft {

static void cue_heading(Ctx& c, const Run& run, std::string_view title, Vec2 at) {
    const auto kept = c.scope();
    c.fillStyle = STYLE_D.plum;
    c.font = "700 20px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText(title, at.x, at.y);
    // Two levels share a dot: 5 levels give 3 dots, and level 2, counted from 0, shows the first
    // two in full colour.
    const int pairs = (run.levels + 1) / 2;
    for (int i = 0; i < pairs; i++)
        fill_disc(c, STYLE_D.roseDeep.with_alpha(i <= run.options.level / 2 ? 1 : 0.25f), at + Vec2{12 * (i - (pairs - 1) / 2.0), 14}, 3.5);
}

void cue_row(Ctx& c, const Run& run, const CueRow& look) {
    const double there = opening_there(run);
    if (there <= 0 || run.intro_icons == 0) return;
    const auto kept = c.scope();
    c.globalAlpha = std::min(there, 4 * run.intro_t);
    veil(c, run.fit.view, look.veil);
    const double middle = run.settings.stage.w / 2, head = look.title.empty() ? 0 : 48;
    const double w = std::max(look.apart * run.intro_icons + 20, head > 0 ? 220.0 : 0.0);
    card(c, {middle - w / 2, look.top, w, look.h + head}, 22);
    if (head > 0) cue_heading(c, run, look.title, {middle, look.top + 31});
    for (int i = 0; i < run.intro_icons; i++) {
        // Icon i starts at 0.35 * i seconds and takes a third of a second, so each has fully
        // popped up just before the next begins.
        const double pop = smoothstep(3 * (run.intro_t - 0.35 * i));
        if (pop <= 0) continue;
        const auto place = c.scope();
        c.translate(middle + (i - (run.intro_icons - 1) / 2.0) * look.apart, look.top + head + look.h / 2);
        c.scale(pop);
        const Rect tile = {-look.tile.x / 2, -look.tile.y / 2, look.tile.x, look.tile.y};
        c.fillStyle = "#FBEBDD";
        fill_box(c, tile, 16);
        {
            // What the cue changes on the canvas ends with this scope, so the star pip after it is
            // unaffected.
            const auto drawing = c.scope();
            c.strokeStyle = INK;
            c.lineWidth = 2.2;
            if (look.cue) look.cue(c, i);
        }
        if (head <= 0) star_pip(c, {tile.x + 6, tile.y + 6}, 7, true);
    }
}

void sign_card(Ctx& c, const Run& run, const SignCard& look) {
    const double t = end_card_t(run);
    if (t <= 0) return;
    const Ending& end = *run.ending;
    const auto kept = c.scope();
    {
        // The veil's fade must end with this scope, or it would carry over to the card.
        const auto behind = c.scope();
        c.globalAlpha = std::min(1.0, 3 * t) * (1 - run.covered);
        veil(c, run.fit.view, look.veil);
    }
    bring_up(c, run, look.centre, t);
    card(c, {-130, -75, 260, 150}, 24);
    if (end.biscuits <= 0) c.translate(0, 26);  // what is there takes their room
    if (end.won) {
        // Each star grows from 9.6 to 24 in a quarter of a second, 0.2 s after the one before; the
        // third is full at 0.8 s.
        for (int i = 0; i < 3; i++) star_pip(c, {(i - 1) * 62.0, -21}, 24 * (0.4 + 0.6 * smoothstep(4 * (t - 0.15 - 0.2 * i))), i < end.stars);
    } else if (look.lost) {
        look.lost(c);
    } else {
        lost_heart(c, {0, -30}, 34, run.t);
    }
    if (end.biscuits > 0) biscuits_won(c, {0, 38}, end.biscuits, 26);
}

void clock_disc(Ctx& c, Vec2 at, double seconds, double of) {
    const auto kept = c.scope();
    const double left = std::clamp(seconds / of, 0.0, 1.0);
    disc(c, at, 20);
    ring(c, shadow(0.1), 5, at, 14);
    // With 5 of 30 seconds left the share is 0.17, so the ring is already rose.
    ring_share(c, left < 0.2 ? STYLE_D.roseDeep : STYLE_D.mintDeep, 5, at, 14, left);
    c.fillStyle = INK;
    c.font = "700 12px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    // Rounding up keeps a 1 on the clock until the time has run out.
    c.fillText(number_text(std::ceil(seconds)), at.x, at.y + 0.5);
}

void done_disc(Ctx& c, Vec2 at, double t) {
    const auto kept = c.scope();
    c.translate(at.x, at.y);
    c.scale(1 + 0.06 * std::sin(6 * t));
    disc(c, {0, 0}, 18, STYLE_D.butter);
    c.strokeStyle = INK;
    c.lineWidth = 3.2;
    c.beginPath();
    c.moveTo(-7, 0);
    c.lineTo(-2, 6);
    c.lineTo(8, -6);
    c.stroke();
}

}  // namespace tuft
