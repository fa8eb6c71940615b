// Draws the small suns that replace stars in this game, and the banner of the closing scene.
#include "games/common/cards.h"
#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

void draw_sun_mark(Ctx& c, Vec2 at, double r, bool is_lit) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.lineWidth = 1.5;
    c.strokeStyle = outline_colour(is_lit ? PALETTE.butter_deep : PALETTE.wall_deep);
    c.fillStyle = is_lit ? PALETTE.butter : "rgba(255,246,236,.9)";
    // rays
    for (int i = 0; i < 8; i++) {
        const auto ray = c.scoped_save();
        c.rotate(i * TAU / 8);
        c.beginPath();
        c.moveTo(r + 1, -3);
        c.lineTo(r + 7, 0);
        c.lineTo(r + 1, 3);
        c.closePath();
        c.fill();
        c.stroke();
    }
    fill_disc(c, {0, 0}, r);
    c.stroke();
    if (!is_lit) return;

    // eyes and a smile
    fill_oval(c, INK, {-3, -1}, 1.3, 1.3);
    fill_oval(c, INK, {3, -1}, 1.3, 1.3);
    c.strokeStyle = INK;
    c.beginPath();
    c.arc(0, 0.5, 3, 0.3, 2.8);
    c.stroke();
}

void draw_ending(Ctx& c, const SunbeamRun& run) {
    // indexed by the number of stars
    static constexpr std::string_view TITLES[] = {"", "Warm paws", "Toasty", "Purr-fect nap"};
    if (!run.ending) return;
    draw_end_banner(c, run, {.title = TITLES[run.ending->stars], .draw_mark = draw_sun_mark, .mark_radius = 11});
}

}  // namespace tuft::sunbeam
