// Screens of the games that explain themselves without a word: little films instead of an introduction, stars and
// hearts instead of counts.
#pragma once
#include <functional>
#include <string_view>

#include "art/shading.h"
#include "canvas/ctx.h"
#include "rules/minigame/run.h"

namespace tuft {

// The opening: a row of tiles, one for each icon of the opening, that pop up one after the other. Each shows a little film around (0, 0).
struct IntroFilms {
    double top = 200, h = 130;
    Vec2 tile = {96, 104};
    double apart = 104;
    Colour veil = "rgba(74,52,64,.22)";
    std::string_view title = {};  // a heading for them, with a dot for every two levels
    std::function<void(Ctx&, int i)> draw_film = {};
};
void draw_intro_films(Ctx& c, const Run& run, const IntroFilms& look);

// The end: stars that pop up, or a large heart where the level wasn't won, and the biscuits.
struct WordlessEndCard {
    Vec2 centre = {200, 285};
    Colour veil = "rgba(74,52,64,.32)";
    std::function<void(Ctx&)> draw_lost = {};  // instead of the heart, around the card's centre
};
void draw_wordless_end_card(Ctx& c, const Run& run, const WordlessEndCard& look = {});

// ---- the display

// The seconds left, and a ring that runs down with them and turns red at last.
void draw_countdown(Ctx& c, Vec2 at, double seconds, double of);
// A tick on a button that beats: the level may end now.
void draw_done_button(Ctx& c, Vec2 at, double t);

}  // namespace tuft
