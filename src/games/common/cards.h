// Draws the cards and buttons that all mini-games show on top of their scene: the opening, which introduces a level
// before play begins; parts of the display during play; the card at the end; and the quit button. All functions read
// the run, which is the level while it is played, and don't change it.
//
// The page that shows a game can be its host: see GameOptions::hosted. A host has buttons for pausing and leaving, and
// an end card of its own. A game without a host draws the quit button itself.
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
    // Draws one mark in a row that has a mark for each level of the game. The marks of later levels are faded. If this
    // function is empty, the marks are biscuits.
    std::function<void(Ctx&, Vec2 at)> draw_level_mark = {};
    double level_marks_y = -72, level_mark_spacing = 18;
};
// Draws the card during the opening. The card grows as it appears, and fades out at the end.
void draw_intro_card(Ctx& c, const Run& run, const IntroCard& look);

// The opening as several pages, for games with RunSettings::Opening::pages. Each page is a card with a drawing. At the
// foot of the card, there is a dot for each page.
struct IntroPage {
    Rect box = {44, 210, 312, 300};                             // area of the card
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
// If the player has caught more than the goal, draws the difference to the right of `at`, such as "+2".
void draw_surplus(Ctx& c, int caught, int goal, Vec2 at);

// ---- the end ----

// The card that closes a level: a title, up to three stars that appear one after another, and the biscuits won. It
// appears RunSettings::end_card_after seconds after the level ended.
struct EndCard {
    std::string_view title = {};
    Vec2 centre = {200, 250};
    // Draws a row of pictures that says what each star was for, around (0, 0). The row is between the stars and the
    // biscuits.
    std::function<void(Ctx&)> draw_star_reasons = {};
};
void draw_end_card(Ctx& c, const Run& run, const EndCard& look);

// Returns the seconds since the end card appeared, for games that draw a card of their own. Returns 0 or less if there
// is no end card now. A game with a host has no end card after the player has quit, nor once the host's own card has
// replaced it. If the player quits a game without a host, the card appears with all its animations finished.
double end_card_t(const Run& run);
// Moves the origin to the centre of an end card, and sets the scale and opacity with which the card pops up. Like a
// dialog, the card first grows a little too large, and then shrinks to its full size. `t` is end_card_t().
void apply_card_pop_in(Ctx& c, const Run& run, Vec2 centre, double t);

// Draws a beating heart for a lost level, in the place where a won level has three stars. There is only one heart,
// because three would look like full marks.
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
    double delay = 0;  // extra seconds before the banner appears, so that the player first sees how the scene ends
};
void draw_end_banner(Ctx& c, const Run& run, const EndBanner& look);

// ---- leaving a game without a host ----

// Draws the quit or pause button that RunSettings::quit_mode asks for. Draws nothing if the game has a host.
void draw_quit_button(Ctx& c, const Run& run);
// Dims the stage while the quit button waits for a second press, or draws the pause overlay. Game calls this after
// draw().
void draw_quit_overlay(Ctx& c, const Run& run);

}  // namespace tuft
