// The display above the bed, and the banner at the end.
#include <algorithm>

#include "games/common/cards.h"
#include "games/common/sleep_bar.h"
#include "games/toes/picture.h"

namespace tuft::toes {

// Draws a card with the number of pats, such as "3/8", and a foot beside it.
static void pat_counter(Ctx& c, const ToesRun& run) {
    const int goal = run.level.goal, pats = std::min(run.pats, goal);
    const Colour skin = HumanColours(run.options.human_look).skin;
    c.draw_cached(hash_of("toes counter", pats, goal, run.options.human_look.skin.index()), [&] {
        draw_card(c, {302, 12, 94, 38}, 16);
        {
            const auto kept = c.scoped_save();
            c.translate(318.5, 42);
            c.rotate(PI);  // the toes point up
            draw_foot(c, skin, {0, 0}, 0.52, 1);
        }
        c.fillStyle = INK;
        c.font = "700 17px Fredoka, sans-serif";
        c.textAlign = Align::center;
        c.fillText(std::to_string(pats) + "/" + std::to_string(goal), 362, 37);
    });
}

// Draws a row of small stars, one for each perfect pat that the player needs in a row. A perfect pat lights the next
// star, and any other pat puts all of them out. Once the whole row has been lit, it stays lit.
static void perfect_pats_in_a_row(Ctx& c, const ToesRun& run) {
    const int goal = run.level.streak_goal;
    const bool has_full_streak = run.best_streak >= goal;
    const double spacing = 66.0 / std::max(4, goal - 1), w = spacing * (goal - 1) + 20;
    // A dark strip keeps these stars apart from the fairy lights and the stars on the wall.
    fill_box(c, "rgba(42,36,72,.85)", {349 - w / 2, 51.5, w, 17}, 8.5);
    for (int i = 0; i < goal; i++) {
        const bool is_lit = has_full_streak || i < run.streak;
        c.fillStyle = is_lit ? Colour(PALETTE.butter) : Colour("rgba(255,246,236,.3)");
        star(c, 349 + spacing * (i - (goal - 1) / 2.0), 60, has_full_streak ? 6.5 : 5.5);
    }
}

void draw_display(Ctx& c, const ToesRun& run) {
    const auto kept = c.scoped_save();
    draw_quit_button(c, run);
    // A hosted game has no quit button on the left, so the display moves to the middle.
    c.translate(run.options.hosted ? -27 : 0, run.fit.hud_top);
    const bool is_calm = run.phase == Run::Phase::play && run.wakefulness < 0.6 * run.level.mumble_wakefulness;
    draw_sleep_bar(c, {.human = run.options.human_look,
                       .wakefulness = run.wakefulness,
                       .warning_level = run.level.mumble_wakefulness,
                       .night_left = run.time_left / run.level.time_limit,
                       .shows_z = is_calm});
    pat_counter(c, run);
    perfect_pats_in_a_row(c, run);
}

void draw_ending(Ctx& c, const ToesRun& run) {
    using Outcome = ToesRun::Outcome;
    static constexpr std::string_view TITLES_BY_STARS[] = {"", "Toe-tally!", "Purr-fect!", "Pawsome!"};
    EndBanner banner = {.h = 90, .min_top = 36};
    switch (run.outcome) {
        case Outcome::undecided: return;
        case Outcome::won:
            banner.title = TITLES_BY_STARS[run.ending->stars];
            banner.fill = "#FFF1C9";
            break;
        case Outcome::woke:
            banner.title = "Cuddle time!";
            banner.h = 82;
            banner.fill = PALETTE.rose;
            banner.delay = 1.2;  // the hug comes first
            break;
        case Outcome::too_late:
            banner.title = "Nearly!";
            banner.fill = PALETTE.lilac;
            break;
    }
    draw_end_banner(c, run, banner);
}

}  // namespace tuft::toes
