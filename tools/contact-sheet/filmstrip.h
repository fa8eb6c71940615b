// A mini-game at several moments, side by side. The game runs by its own rules in between.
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
    double from = 0, every = 1;  // seconds
    int count = 10, columns = 5;
    double w = 540, h = 960;     // the view's shape
    Rect part = {};              // what of the view is shown; all of it where nothing is given
    double shown = 300;          // the width of one picture on the sheet
    std::function<void(Game&, double t)> act = {};  // called 60 times a second: what the player does
};

// For `act`: whether this is the step nearest to a moment.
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

    const double gap = 8, high = film.shown * part.h / part.w;
    double t = 0;
    for (int i = 0; i < film.count; i++) {
        for (; t < film.from + i * film.every; t += 1.0 / 60) {
            if (film.act) film.act(game, t);
            game.rules().advance_frame(1.0 / 60);
        }
        game.redraw();
        root_view.step(0);
        const TexturePtr picture = render_texture(game.ctx().commands(), w, h);
        const Rect place = {gap + i % film.columns * (film.shown + gap), gap + i / film.columns * (high + gap), film.shown, high};
        c.drawImage(picture, {part.x * pixels, part.y * pixels, part.w * pixels, part.h * pixels}, place);
    }
}

// A human with this hair style, and with other looks than the next one.
inline HumanLook human_with(int hair_style) {
    HumanLook human;
    human.hair_style = hair_style;
    human.hair_colour = hair_style % 6;
    human.skin = (hair_style + 1) % 5;
    human.facial_hair = hair_style % 3;
    return human;
}

// A sheet for each level, "drip-1" and so on: the built-in player at it, with a picture every so many seconds.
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
    std::deque<Sheet> sheets_;  // they must stay where they are
};

}  // namespace tuft
