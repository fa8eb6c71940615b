// What lies over the stage in all mini-games: the card that opens a level, the one that ends it, and the quit button
// where no host has one. All of them read the run and change nothing.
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

struct IntroCard {
    Vec2 centre = {200, 250};
    double min_width = 250, width_per_icon = 100, extra_width = 40;  // the width of the card
    double h = 172;
    std::string_view title = {};
    double title_y = -44;
    std::string_view subtitle = {};  // below the title, in small letters
    // Draws icon i around (0, 0), at a moment of its little film.
    std::function<void(Ctx&, int i, double t)> draw_icon = {};
    double icons_y = 22;
    // Draws what a card without icons shows.
    std::function<void(Ctx&)> draw_without_icons = {};
    // Draws the mark of one level; biscuits where not given. Marks of later levels are faded.
    std::function<void(Ctx&, Vec2 at)> draw_level_mark = {};
    double level_marks_y = -72, level_mark_spacing = 18;
};
// How much is there of what opens the level: it fades into play.
double intro_opacity(const Run& run);
// How much is there of what only play shows, such as a count above the Fip: it fades as the level ends.
double play_opacity(const Run& run);
// The level's opening card, while the intro runs. It grows into place and fades by itself.
void draw_intro_card(Ctx& c, const Run& run, const IntroCard& look);

// For openings with pages: a veil, a card, the page's drawing around the card's middle, and a dot for each page.
struct IntroPage {
    Rect box = {44, 210, 312, 300};
    Colour veil = {90 / 255.f, 50 / 255.f, 96 / 255.f, 0.45f};
    std::function<void(Ctx&, int page, double t)> paint = {};
};
void draw_intro_page(Ctx& c, const Run& run, const IntroPage& look);

// ---- the display ----

// A dot for each of the game's levels, around a point: this one is the largest, those to come are pale.
void draw_level_dots(Ctx& c, const Run& run, Vec2 middle, double apart, double r);
// A star for each of the level's goals, lit while it is met. None stays alight once the level is lost.
void draw_goal_stars(Ctx& c, const Run& run, Vec2 middle, double apart, double r, const std::array<bool, 3>& met);
// "+2", from a point on: what is caught beyond the goal. Nothing before that.
void draw_surplus(Ctx& c, int caught, int goal, Vec2 at);

// ---- the end ----

struct EndCard {
    std::string_view title = {};
    Vec2 centre = {200, 250};
    // Draws what the stars were for: a row around (0, 0), between stars and biscuits.
    std::function<void(Ctx&)> draw_star_reasons = {};
};
// Title, stars that pop up one after another, and biscuits that are counted up; from the moment the game's settings name.
void draw_end_card(Ctx& c, const Run& run, const EndCard& look);
// Seconds since the end card came up; below 0 before. After leaving it shows complete at once. A host has a card of its own: this one goes when
// the host stops the level, and fades as that one comes.
double end_card_t(const Run& run);
// Makes room for an ending's card around its middle, as dialogs come up: it grows a little too far and back, and hides what lies below it at once.
void apply_card_pop_in(Ctx& c, const Run& run, Vec2 centre, double t);

// What a lost level shows in place of three stars: one heart, as three would read as full marks. It beats.
void draw_lost_heart(Ctx& c, Vec2 middle, double size, double t);

struct EndBanner {
    std::string_view title = {};
    double h = 96, min_top = 66;  // its top stays below this height
    Colour fill = PALETTE.wall;
    std::function<void(Ctx&)> draw_subtitle = {};                           // below the title, whose foot is at (0, 0)
    std::function<void(Ctx&, Vec2 at, double r, bool won)> draw_mark = {};  // one of three; stars where not given
    double mark_radius = 13;
    double delay = 0;  // seconds for which it waits, for endings that need a look first
};
// The same for a scene that goes on: a banner comes up over it, and its stars come one after another.
void draw_end_banner(Ctx& c, const Run& run, const EndBanner& look);

// ---- leaving without a host ----

// The quit or pause button, by the game's settings. Draws nothing while hosted.
void draw_quit_button(Ctx& c, const Run& run);
// The dimmer while a quit is armed, or the pause overlay; nothing at other times. Game draws it, over every picture.
void draw_quit_overlay(Ctx& c, const Run& run);

}  // namespace tuft
