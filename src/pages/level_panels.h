// Parts of PlayPage and ShelfPage, on which mini-games are played: the list of levels, the frame around a running game,
// and the contents of the dialogs for a pause and for the results.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "kit/buttons.h"
#include "kit/modal.h"
#include "rules/save.h"

namespace tuft {

inline constexpr double BUTTON_GAP = 12;        // between two buttons in a row
inline constexpr double UNLIMITED_WIDTH = 1e9;  // `max_width` of kit::app_margin() for a page as wide as the window

// ---- the list of levels

// Adds a game's picture and, below it, an empty grid for the level buttons. Returns the grid. The picture fills the
// height that the grid doesn't need.
Grid& add_level_grid(Control& host, std::string_view game);

struct LevelButton {
    int level = 0;                   // index of the level, from 0; the button's id is "lv0" for the first level
    std::string_view name = {};
    std::string_view subtitle = {};  // small text below the name
    int stars = 0;                   // the player's best result
    bool is_open = true;             // if false, the button is pale and can't be pressed
};
std::unique_ptr<Button> level_button(const LevelButton& level, kit::PressHandler on_press,
                                     const kit::ButtonKind& kind = kit::SOFT);

// ---- a running level

// Adds a frame that fills the rest of a page's column. Returns the stage inside the frame, to which the game is added.
// The stage has the colour `background` until the game has painted.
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
    std::string_view id = {};  // id of the label that shows the text
};
// The contents of the dialog after a level. The page adds its own buttons below them.
struct ResultsDialog {
    std::string title;
    int stars = 0;
    bool is_silent = false;  // if true, the stars appear without sounds, because the game has already played its own
    std::string message;
    double biscuits = 0;
    std::vector<ResultNews> news = {};
};
kit::Rows results_rows(const ResultsDialog& dialog);

// Adds messages about what the player can get for the den: the things in the shop that the stars of this level have
// unlocked, and all unlocked rooms that the den doesn't have yet. `stars_before` and `game_stars_before` are the
// numbers of stars that the player had before the level: in all games together, and in the game `game`.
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
