// Sheets that show a mini-game at several moments, like a film. Between the pictures, the game runs as usual. Either
// the built-in player plays it (`.demo = true`), or the function Film::play does.
//
//     // The built-in player plays the first level of "drip". There is a picture for each second, in 2 rows of 8.
//     static const Sheet DRIPS = film_sheet(
//         {.name = "drips", .game = GAME_drip, .columns = 8, .rows = 2, .picture_width = 240, .row_height = 435},
//         {.options = {.demo = true}, .interval = 1});
#pragma once
#include <array>
#include <functional>
#include <string>

#include "canvas/ctx.h"
#include "games/common/game.h"
#include "platform/renderer.h"
#include "sheet.h"
#include "ui/root_view.h"

namespace tuft {

// ---- films ----

// A game that is played in the same way each time, and the moments at which pictures of it are drawn. Times are in
// seconds since the game was started, and include the cards that explain the game before play begins.
struct Film {
    GameOptions options = {};     // without a seed here, the seed is 7
    double first_picture_at = 0;
    double interval = 1;          // seconds from one picture to the next
    Vec2 view_size = {540, 960};  // size of the whole game in view units; by default, that of a usual phone
    Rect part = {};               // the part of the view that the pictures show; if empty, they show all of it
    // If set, plays the game. Called before each frame, 60 times a second, with the time since the game was started.
    std::function<void(Game&, double t)> play = {};
};

// How the pictures of a film are arranged on a sheet: row by row, from left to right.
struct PictureGrid {
    int columns, rows;
    double picture_width;  // in units of the sheet; the height results from the proportions of Film::part
};

inline constexpr double PICTURE_GAP = 8;  // space around each picture, in units of the sheet

// Draws all pictures of a film. The grid's top left corner is at (0, 0).
inline void draw_film(Ctx& c, const GameEntry& entry, const Film& film, const PictureGrid& grid) {
    constexpr double FRAME_SECONDS = 1.0 / 60;
    const Rect part = film.part.empty() ? Rect{0, 0, film.view_size.x, film.view_size.y} : film.part;
    const double picture_height = grid.picture_width * part.h / part.w;

    // The view gets just as many pixels as the pictures need.
    const double pixels_per_unit = grid.picture_width * c.pixels_per_unit / part.w;
    const int pixels_wide = int(film.view_size.x * pixels_per_unit);
    const int pixels_high = int(film.view_size.y * pixels_per_unit);
    const Rect part_in_pixels = {part.x * pixels_per_unit, part.y * pixels_per_unit, part.w * pixels_per_unit,
                                 part.h * pixels_per_unit};

    GameOptions options = film.options;
    if (!options.seed) options.seed = 7;
    RootView root_view;
    root_view.fit(pixels_wide, pixels_high);
    auto page = std::make_unique<Control>();
    Game& game = page->add(entry.start(options));
    root_view.show_page(std::move(page));
    root_view.step(0);

    double t = 0;
    for (int i = 0; i < grid.columns * grid.rows; i++) {
        const double picture_at = film.first_picture_at + i * film.interval;
        for (; t < picture_at; t += FRAME_SECONDS) {
            if (film.play) film.play(game, t);
            game.rules().advance_frame(FRAME_SECONDS);
        }
        game.redraw();
        root_view.step(0);
        const TexturePtr view = render_texture(game.ctx().commands(), pixels_wide, pixels_high);
        const int column = i % grid.columns, row = i / grid.columns;
        const double x = PICTURE_GAP + column * (grid.picture_width + PICTURE_GAP);
        const double y = PICTURE_GAP + row * (picture_height + PICTURE_GAP);
        c.drawImage(view, part_in_pixels, {x, y, grid.picture_width, picture_height});
    }
}

// ---- sheets of films ----

// A sheet with one or several films of a game.
struct FilmSheet {
    std::string name;
    const GameEntry& game;
    int columns, rows;         // number of pictures side by side, and below each other
    double picture_width;      // in units of the sheet
    double row_height;         // height of a picture and the gap below it, rounded, in units of the sheet
    int columns_per_film = 0;  // 0: each film is as wide as the sheet
    int rows_per_film = 0;     // 0: each film is as high as the sheet
};

// Returns a sheet with several films. `film_at` returns a film by its index. Films are counted from 0, row by row.
inline Sheet film_sheet(const FilmSheet& sheet, const std::function<Film(int index)>& film_at) {
    const double column_width = sheet.picture_width + PICTURE_GAP;
    const PictureGrid grid = {.columns = sheet.columns_per_film > 0 ? sheet.columns_per_film : sheet.columns,
                              .rows = sheet.rows_per_film > 0 ? sheet.rows_per_film : sheet.rows,
                              .picture_width = sheet.picture_width};
    const auto paint = [=](Ctx& c) {
        int index = 0;
        for (int row = 0; row < sheet.rows; row += grid.rows)
            for (int column = 0; column < sheet.columns; column += grid.columns) {
                const auto kept = c.scoped_save();
                c.translate(column * column_width, row * sheet.row_height);
                draw_film(c, sheet.game, film_at(index), grid);
                index++;
            }
    };
    const double width = sheet.columns * column_width + PICTURE_GAP;
    const double height = sheet.rows * sheet.row_height + PICTURE_GAP;
    return Sheet(sheet.name, width, height, paint);
}

// Returns a sheet with a single film.
inline Sheet film_sheet(const FilmSheet& sheet, const Film& film) {
    return film_sheet(sheet, [film](int) { return film; });
}

// Options for level_sheets().
struct LevelSheets {
    std::string name;       // "drip" makes the sheets "drip-1" to "drip-6"
    const GameEntry& game;
    double interval;        // seconds between two pictures
    int rows;               // number of rows; each has eight pictures
    std::string mode = {};  // for games with several modes
};

// Returns a sheet for each of a game's first six levels, as the built-in player plays it.
inline std::array<Sheet, 6> level_sheets(const LevelSheets& sheets) {
    const auto level_sheet = [&](int level) {
        const FilmSheet sheet = {.name = sheets.name + "-" + std::to_string(level + 1),
                                 .game = sheets.game,
                                 .columns = 8,
                                 .rows = sheets.rows,
                                 .picture_width = 240,
                                 .row_height = 435};
        const GameOptions options = {.level_index = level, .hosted = true, .mode = sheets.mode, .demo = true};
        return film_sheet(sheet, {.options = options, .first_picture_at = 0.6, .interval = sheets.interval});
    };
    return {level_sheet(0), level_sheet(1), level_sheet(2), level_sheet(3), level_sheet(4), level_sheet(5)};
}

// ---- for Film::play ----

// Returns the rules of a game as the class R that this game uses for them, such as DripRun.
template <class R>
R& run_of(Game& game) {
    return static_cast<R&>(game.rules());
}

// Returns whether the frame at the time `t` is the one nearest to a moment. Both are in seconds.
//
//     if (at_moment(t, 0.5)) tap(run, {200, 300});  // taps once, after half a second
inline bool at_moment(double t, double moment) { return std::abs(t - moment) < 1.0 / 120; }

// Put a finger on the game's stage, move it and lift it. Points are in stage units.
inline void press(Run& run, Vec2 at) { run.touch(Run::TouchPhase::down, {.finger = 1, .at = at}); }
inline void drag(Run& run, Vec2 at) { run.touch(Run::TouchPhase::move, {.finger = 1, .at = at}); }
inline void release(Run& run, Vec2 at) { run.touch(Run::TouchPhase::up, {.finger = 1, .at = at}); }
inline void tap(Run& run, Vec2 at) {
    press(run, at);
    release(run, at);
}

// Returns a human for a sheet that shows each hair style. Its other features differ from one style to the next.
inline HumanLook human_with(int hair_style) {
    HumanLook human;
    human.hair_style = hair_style;
    human.hair_colour = hair_style % 6;
    human.skin = (hair_style + 1) % 5;
    human.facial_hair = hair_style % 3;
    return human;
}

}  // namespace tuft
