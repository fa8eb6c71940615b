// Draws the parts that all mini-games show on top of their stage: the card or pages of the opening, parts of the
// display, the card at the end, and the quit button, which a game without a host needs. These functions read the run
// and don't change it.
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

// Returns the opacity of the opening, 0 to 1. The opening fades out when play begins.
double intro_opacity(const Run& run);
// Returns the opacity of things that are only shown during play, such as a number above the Fip. They fade out when the
// level ends.
double play_opacity(const Run& run);

// The card that opens a level. Its width depends on the number of icons. All y values are measured from its centre.
struct IntroCard {
    Vec2 centre = {200, 250};
    double min_width = 250, width_per_icon = 100, extra_width = 40;
    double h = 172;
    std::string_view title = {};
    double title_y = -44;
    std::string_view subtitle = {};
    // Draws icon `i` around (0, 0). `t` is the number of seconds since the card appeared, for animated icons.
    std::function<void(Ctx&, int i, double t)> draw_icon = {};
    double icons_y = 22;
    // Draws the content of a card without icons.
    std::function<void(Ctx&)> draw_without_icons = {};
    // Draws a mark for one of the game's levels. The marks of later levels are faded. If empty, the marks are biscuits.
    std::function<void(Ctx&, Vec2 at)> draw_level_mark = {};
    double level_marks_y = -72, level_mark_spacing = 18;
};
// Draws the card during the opening. The card grows as it appears, and fades out at the end.
void draw_intro_card(Ctx& c, const Run& run, const IntroCard& look);

// The pages of an opening with RunSettings::Opening::pages: a card with the page's drawing, and a dot for each page.
struct IntroPage {
    Rect box = {44, 210, 312, 300};                             // the card
    Colour veil = {90 / 255.f, 50 / 255.f, 96 / 255.f, 0.45f};  // covers the stage behind the card
    // Draws a page around the centre of the card. `t` is the number of seconds since the page appeared.
    std::function<void(Ctx&, int page, double t)> paint = {};
};
void draw_intro_page(Ctx& c, const Run& run, const IntroPage& look);

// ---- the display ----

// Draws a row of dots, one for each level of the game. The dot of the current level is the largest, and those of later
// levels are pale.
void draw_level_dots(Ctx& c, const Run& run, Vec2 middle, double spacing, double r);
// Draws a star for each of the level's three goals. A star is lit if its goal is met, but none is lit if the level is
// lost.
void draw_goal_stars(Ctx& c, const Run& run, Vec2 middle, double spacing, double r, const std::array<bool, 3>& met);
// Draws by how much `caught` exceeds the goal, such as "+2", to the right of `at`. Draws nothing if it doesn't.
void draw_surplus(Ctx& c, int caught, int goal, Vec2 at);

// ---- the end ----

// The card that closes a level: a title, up to three stars that appear one after another, and the biscuits won. It
// appears RunSettings::end_card_after seconds after the level ended.
struct EndCard {
    std::string_view title = {};
    Vec2 centre = {200, 250};
    // Draws a row that says what the stars were for, around (0, 0). The row is between the stars and the biscuits.
    std::function<void(Ctx&)> draw_star_reasons = {};
};
void draw_end_card(Ctx& c, const Run& run, const EndCard& look);

// Returns the seconds since the end card appeared, for games that draw a card of their own. If there is no end card
// now, returns 0 or less. If the player quits a game without a host, returns a time at which all animations of the card
// are finished. If the game has a host, there is no card after quitting, nor once the host's own card has replaced it.
double end_card_t(const Run& run);
// Moves the origin to the centre of an end card, and sets the scale and opacity with which the card pops up. Like a
// dialog, the card first grows a little too large, and then shrinks to its full size. `t` is end_card_t().
void apply_card_pop_in(Ctx& c, const Run& run, Vec2 centre, double t);

// Draws a beating heart for a lost level, in place of three stars. A single one, because three hearts would look like
// full marks.
void draw_lost_heart(Ctx& c, Vec2 middle, double size, double t);

// A banner at the top of the screen, for games whose scene goes on after the end. The title, the stars and the biscuits
// appear as on an end card.
struct EndBanner {
    std::string_view title = {};
    double h = 96;
    double min_top = 66;  // smallest y of the banner's upper edge
    Colour fill = PALETTE.wall;
    // Draws something below the title. (0, 0) is the middle of the title's baseline.
    std::function<void(Ctx&)> draw_subtitle = {};
    // Draws one of the three marks that show how many stars were won. If empty, the marks are stars.
    std::function<void(Ctx&, Vec2 at, double r, bool won)> draw_mark = {};
    double mark_radius = 13;
    double delay = 0;  // seconds by which the banner appears later, for endings that the player should see first
};
void draw_end_banner(Ctx& c, const Run& run, const EndBanner& look);

// ---- leaving a game without a host ----

// Draws the quit or pause button that RunSettings::quit_mode asks for. Draws nothing if the game has a host.
void draw_quit_button(Ctx& c, const Run& run);
// Dims the stage while the quit button waits for a second press, or draws the pause overlay. Game calls this after
// draw().
void draw_quit_overlay(Ctx& c, const Run& run);

}  // namespace tuft
