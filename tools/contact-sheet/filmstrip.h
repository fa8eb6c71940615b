// Draws pictures of a mini-game at several moments, side by side. In between, the game is played as usual, usually by
// the built-in player.
//
//     static const Sheet LEAP{"sunbeam-1", 1600, 800, [](Ctx& c) {
//         filmstrip(c, GAME_sunbeam, {.options = {.level_index = 0, .demo = true}, .count = 12});
//     }};
#pragma once
#include <deque>
#include <functional>
#include <string>

#include "canvas/ctx.h"
#include "games/common/game.h"
#include "platform/renderer.h"
#include "sheet.h"
#include "ui/root_view.h"

namespace tuft {

struct Film {
    GameOptions options = {};
    double from = 0, every = 1;   // seconds until the first picture, and between the pictures
    int count = 10, columns = 5;  // pictures in total, and in a row
    double w = 540, h = 960;      // size of the view
    Rect part = {};               // the part of the view that is shown; empty: all of it
    double shown = 300;           // width of a picture on the sheet
    std::function<void(Game&, double t)> act = {};  // called 60 times a second, to play the game by hand
};

// For Film::act: whether this call is the one nearest to a moment. Both times are seconds.
inline bool at_moment(double t, double moment) { return std::abs(t - moment) < 1.0 / 120; }

inline void filmstrip(Ctx& c, const GameEntry& entry, const Film& film) {
    GameOptions options = film.options;
    if (!options.seed) options.seed = 7;
    RootView root_view;
    const Rect part = film.part.empty() ? Rect{0, 0, film.w, film.h} : film.part;
    const double pixels = film.shown * c.pixels_per_unit / part.w;
    const int w = int(film.w * pixels), h = int(film.h * pixels);
    root_view.fit(w, h);
    auto page = std::make_unique<Control>();
    Game& game = page->add(entry.start(options));
    root_view.show_page(std::move(page));
    root_view.step(0);

    const double gap = 8, picture_height = film.shown * part.h / part.w;
    double t = 0;
    for (int i = 0; i < film.count; i++) {
        for (; t < film.from + i * film.every; t += 1.0 / 60) {
            if (film.act) film.act(game, t);
            game.rules().advance_frame(1.0 / 60);
        }
        game.redraw();
        root_view.step(0);
        const TexturePtr picture = render_texture(game.ctx().commands(), w, h);
        const int column = i % film.columns, row = i / film.columns;
        const Rect from = {part.x * pixels, part.y * pixels, part.w * pixels, part.h * pixels};
        const Rect to = {gap + column * (film.shown + gap), gap + row * (picture_height + gap), film.shown, picture_height};
        c.drawImage(picture, from, to);
    }
}

// Returns a human with a hair style, whose other features differ from one style to the next.
inline HumanLook human_with(int hair_style) {
    HumanLook human;
    human.hair_style = hair_style;
    human.hair_colour = hair_style % 6;
    human.skin = (hair_style + 1) % 5;
    human.facial_hair = hair_style % 3;
    return human;
}

// Sheets "drip-1" to "drip-6", one for each level. They show the built-in player, with a picture every `every` seconds.
class LevelSheets {
public:
    LevelSheets(const std::string& name, const GameEntry& entry, double every, int rows, const char* mode = "") {
        for (int level = 0; level < 6; level++)
            sheets_.emplace_back(name + "-" + std::to_string(level + 1), 8 * 248 + 8, rows * 435 + 8, [=, &entry](Ctx& c) {
                const GameOptions options = {.level_index = level, .hosted = true, .mode = mode, .demo = true};
                filmstrip(c, entry, {.options = options, .from = 0.6, .every = every, .count = 8 * rows, .columns = 8, .shown = 240});
            });
    }

private:
    std::deque<Sheet> sheets_;  // a deque, because sheets must not move in memory
};

}  // namespace tuft
