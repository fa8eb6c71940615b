// Screens for games that explain themselves without text: short animations in the opening, stars and hearts at the end,
// and parts of the display.
#pragma once
#include <functional>
#include <string_view>

#include "art/shading.h"
#include "canvas/ctx.h"
#include "rules/minigame/run.h"

namespace tuft {

// The opening: a card with a row of tiles, which pop up one after another. Each tile shows a film, which is a short
// animation that explains a part of the game. Run::intro_icons is the number of films.
struct IntroFilms {
    double top = 200;             // y of the card's upper edge
    double h = 130;               // height of the card without its title
    Vec2 tile = {96, 104};        // width and height of a tile
    double tile_spacing = 104;    // distance between the centres of two tiles
    Colour veil = "rgba(74,52,64,.22)";  // covers the stage behind the card
    std::string_view title = {};  // if it isn't empty, the card also shows a dot for every two levels of the game
    std::function<void(Ctx&, int i)> draw_film = {};  // draws film `i` around (0, 0)
};
void draw_intro_films(Ctx& c, const Run& run, const IntroFilms& look);

// The end: three stars that pop up one after another, or a large heart if the level was lost, and the biscuits won.
struct WordlessEndCard {
    Vec2 centre = {200, 285};
    Colour veil = "rgba(74,52,64,.32)";        // covers the stage behind the card
    std::function<void(Ctx&)> draw_lost = {};  // replaces the heart; draws around the card's centre
};
void draw_wordless_end_card(Ctx& c, const Run& run, const WordlessEndCard& look = {});

// ---- parts of the display ----

// Draws the number of seconds that are left, in a ring that gets shorter. The ring is full when `full_seconds` are
// left, and red during the last fifth of them.
void draw_countdown(Ctx& c, Vec2 at, double seconds_left, double full_seconds);
// Draws a pulsing button with a tick, for games in which the player can choose to end the level. `t` is in seconds.
void draw_done_button(Ctx& c, Vec2 at, double t);

}  // namespace tuft
