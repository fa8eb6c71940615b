// The parts that pages with levels share: the list of levels, the frame around a running game, and the contents of the
// dialogs "Paused" and "Results".
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "kit/buttons.h"
#include "kit/modal.h"
#include "rules/save.h"

namespace tuft {

inline constexpr double BUTTON_GAP = 12;        // between two buttons in a row
inline constexpr double UNLIMITED_WIDTH = 1e9;  // a max_width for kit::app_margin

// ---- the list of levels

// Adds a game's picture with an empty grid for its level buttons below it. Returns the grid. The picture takes the
// height that the grid leaves over.
Grid& add_level_grid(Control& host, std::string_view game);

struct LevelButton {
    int level = 0;                   // from 0; the button's id is "lv0" for the first one
    std::string_view name = {};
    std::string_view subtitle = {};  // small text below the name
    int stars = 0;                   // the player's best result
    bool is_open = true;             // otherwise the button is pale and can't be pressed
};
std::unique_ptr<Button> level_button(const LevelButton& level, kit::PressHandler on_press,
                                     const kit::ButtonKind& kind = kit::SOFT);

// ---- a running level

// Adds a frame that fills the rest of a page's column. Returns the stage inside it, to which the game is added. The
// stage shows the colour `background` until the game has painted.
Control& add_framed_stage(Control& column, Colour background);

// The contents of the dialog over a paused level. Its buttons have the ids "mResume", "mRetry", "mLeave" and "mDen".
struct PauseDialog {
    std::string level;  // "Level 2: Kitchen sink"
    kit::PressHandler on_resume, on_restart, on_leave_level, on_leave_page;
};
kit::Rows pause_rows(PauseDialog dialog);

// ---- the result of a level

// A message in the results dialog, such as "New in the den shop: …".
struct ResultNews {
    std::string text;
    std::string_view id = {};  // of the label that shows the text
};
// The contents of the dialog after a level. The page adds its own buttons below them.
struct ResultsDialog {
    std::string title;
    int stars = 0;
    bool is_silent = false;  // the stars appear without a sound, because the game has already played one for the end
    std::string message;
    double biscuits = 0;
    std::vector<ResultNews> news = {};
};
kit::Rows results_rows(const ResultsDialog& dialog);

// Adds what the player can get for the den now: the things in the shop that the stars of this level have unlocked, and
// all unlocked rooms that the den doesn't have yet. `stars_before` are the stars of all games before the level, and
// `game_stars_before` those of the game `game`.
void add_unlocked_news(std::vector<ResultNews>& news, const Save& save, double stars_before,
                       std::string_view game = {}, double game_stars_before = 0);

// Returns the names of all entries with commas between them. `name_of` returns the name of one entry.
template <class List, class NameOf>
std::string join_names(const List& list, NameOf&& name_of) {
    std::string joined;
    for (const auto& entry : list) {
        if (!joined.empty()) joined += ", ";
        joined += name_of(entry);
    }
    return joined;
}

}  // namespace tuft
