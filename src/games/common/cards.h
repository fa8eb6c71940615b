// What all mini-games show on top of their stage: the card or pages of the opening, parts of the display, the card at
// the end, and the quit button of a game without a host. These functions read the run and don't change it.
#pragma once
#include <array>
#include <functional>
#include <string>
#include <string_view>

#include "base/palette.h"
#include "canvas/ctx.h"
#include "rules/minigame/run.h"

namespace tuft {

// ---- the opening ----

// Returns the opacity of the opening, 0 to 1. It fades out when play begins.
double intro_opacity(const Run& run);
// Returns the opacity of what only belongs to play, such as a number above the Fip. It fades out when the level ends.
double play_opacity(const Run& run);

// The card that opens a level. Its width fits the number of icons. All y values are relative to its centre.
struct IntroCard {
    Vec2 centre = {200, 250};
    double min_width = 250, width_per_icon = 100, extra_width = 40;
    double h = 172;
    std::string_view title = {};
    double title_y = -44;
    std::string_view subtitle = {};
    // Draws icon `i` around (0, 0). `t` is the seconds since the card appeared, for icons that move.
    std::function<void(Ctx&, int i, double t)> draw_icon = {};
    double icons_y = 22;
    // Draws the content of a card without icons.
    std::function<void(Ctx&)> draw_without_icons = {};
    // Draws one of the marks that stand for the game's levels. Those of later levels are faded. If empty: biscuits.
    std::function<void(Ctx&, Vec2 at)> draw_level_mark = {};
    double level_marks_y = -72, level_mark_spacing = 18;
};
// Draws the card while the opening lasts. It grows at first and fades at the end.
void draw_intro_card(Ctx& c, const Run& run, const IntroCard& look);

// The pages of an opening with RunSettings::Opening::pages: a card with the page's drawing, and a dot for each page.
struct IntroPage {
    Rect box = {44, 210, 312, 300};                             // the card
    Colour veil = {90 / 255.f, 50 / 255.f, 96 / 255.f, 0.45f};  // covers the stage behind the card
    // Draws a page around the card's centre. `t` is the seconds since the page appeared.
    std::function<void(Ctx&, int page, double t)> paint = {};
};
void draw_intro_page(Ctx& c, const Run& run, const IntroPage& look);

// ---- the display ----

// Draws a row of dots, one for each level of the game. The current level's is the largest, later ones are pale.
void draw_level_dots(Ctx& c, const Run& run, Vec2 middle, double spacing, double r);
// Draws a star for each of the level's three goals, lit if the goal is met. If the level is lost, none is lit.
void draw_goal_stars(Ctx& c, const Run& run, Vec2 middle, double spacing, double r, const std::array<bool, 3>& met);
// Draws how much was caught beyond the goal, such as "+2", to the right of `at`. Draws nothing before that.
void draw_surplus(Ctx& c, int caught, int goal, Vec2 at);

// ---- the end ----

// The card that closes a level: a title, up to three stars that appear one after another, and the biscuits won. It
// appears RunSettings::end_card_after seconds after the level ended.
struct EndCard {
    std::string_view title = {};
    Vec2 centre = {200, 250};
    // Draws what the stars were for: a row around (0, 0), between the stars and the biscuits.
    std::function<void(Ctx&)> draw_star_reasons = {};
};
void draw_end_card(Ctx& c, const Run& run, const EndCard& look);

// For games with an end card of their own: returns the seconds since it should have appeared, or 0 or less if there is
// no end card now. If the player quits a game without a host, the card appears with all animations finished. If the
// game has a host, it isn't shown after quitting, nor when the host's own card has replaced it.
double end_card_t(const Run& run);
// Moves the origin to the centre of an end card and scales it, so that the card pops up like a dialog: it grows a
// little too large, and then to its full size. Also sets the opacity. `t` is end_card_t().
void apply_card_pop_in(Ctx& c, const Run& run, Vec2 centre, double t);

// Draws one beating heart, in place of three stars, for a level that was lost: three hearts would look like full marks.
void draw_lost_heart(Ctx& c, Vec2 middle, double size, double t);

// A banner at the top of the screen, for games whose scene goes on after the end. Title, stars and biscuits appear as
// on an end card.
struct EndBanner {
    std::string_view title = {};
    double h = 96;
    double min_top = 66;  // smallest y of the banner's upper edge
    Colour fill = PALETTE.wall;
    // Draws something below the title. (0, 0) is the middle of the title's baseline.
    std::function<void(Ctx&)> draw_subtitle = {};
    // Draws one of the three marks for stars. If empty, they are stars.
    std::function<void(Ctx&, Vec2 at, double r, bool won)> draw_mark = {};
    double mark_radius = 13;
    double delay = 0;  // seconds by which the banner appears later, for endings that should be seen first
};
void draw_end_banner(Ctx& c, const Run& run, const EndBanner& look);

// ---- leaving a game without a host ----

// Draws the quit or pause button, whichever RunSettings::quit_mode asks for. Draws nothing if the game has a host.
void draw_quit_button(Ctx& c, const Run& run);
// Dims the stage while the quit button waits for a second press, or draws the pause overlay. Game calls this after
// draw().
void draw_quit_overlay(Ctx& c, const Run& run);

}  // namespace tuft
