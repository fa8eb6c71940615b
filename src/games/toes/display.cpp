// The display above the bed, and the banner at the end.
#include <algorithm>

#include "games/common/cards.h"
#include "games/common/sleep_bar.h"
#include "games/toes/picture.h"

namespace tuft::toes {

static void paint_pats(Ctx& c, const ToesRun& run) {
    const Level& level = run.level;
    const int pats = std::min(run.pats, level.goal);
    const Colour skin = HumanColours(run.options.human_look).skin;
    c.draw_cached(hash_of("toes counter", pats, run.level.goal, run.options.human_look.skin.index()), [&] {
        draw_card(c, {302, 12, 94, 38}, 16);
        {
            const auto foot = c.scoped_save();
            c.translate(318.5, 42);
            c.rotate(PI);
            draw_foot(c, skin, {0, 0}, 0.52, 1);
        }
        c.fillStyle = INK;
        c.font = "700 17px Fredoka, sans-serif";
        c.textAlign = Align::center;
        c.fillText(std::to_string(pats) + "/" + std::to_string(level.goal), 362, 37);
    });
    const bool got = run.best_streak >= level.streak_goal;
    const double apart = 66.0 / std::max(4, level.streak_goal - 1), w = apart * (level.streak_goal - 1) + 20;
    fill_box(c, "rgba(42,36,72,.85)", {349 - w / 2, 51.5, w, 17}, 8.5);  // the fairy lights and the wall's own stars stay behind it
    for (int i = 0; i < level.streak_goal; i++) {
        c.fillStyle = got || i < run.streak ? Colour(PALETTE.butter) : Colour("rgba(255,246,236,.3)");
        star(c, 349 + apart * (i - (level.streak_goal - 1) / 2.0), 60, got ? 6.5 : 5.5);
    }
}

void paint_display(Ctx& c, const ToesRun& run) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    c.translate(run.options.hosted ? -27 : 0, run.fit.hud_top);  // bar and pats stand in the middle where no quit button needs room
    const bool calm = run.phase == Run::Phase::play && run.stir < 0.6 * run.level.line;
    draw_sleep_bar(c, {.human = run.options.human_look,
                       .wakefulness = run.stir,
                       .warning_level = run.level.line,
                       .night_left = run.time_left / run.level.time_limit,
                       .shows_z = calm});
    paint_pats(c, run);
}

void paint_end(Ctx& c, const ToesRun& run) {
    using Outcome = ToesRun::Outcome;
    static constexpr std::string_view WON[] = {"", "Toe-tally!", "Purr-fect!", "Pawsome!"};
    switch (run.outcome) {
        case Outcome::open: break;
        case Outcome::won: return draw_end_banner(c, run, {.title = WON[run.ending->stars], .h = 90, .min_top = 36, .fill = "#FFF1C9"});
        case Outcome::woke: return draw_end_banner(c, run, {.title = "Cuddle time!", .h = 82, .min_top = 36, .fill = PALETTE.rose, .delay = 1.2});
        case Outcome::too_late: return draw_end_banner(c, run, {.title = "Nearly!", .h = 90, .min_top = 36, .fill = PALETTE.lilac});
    }
}

}  // namespace tuft::toes
