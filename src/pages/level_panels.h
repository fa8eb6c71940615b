// What pages with levels have in common: a level in their list, and what their panels say about the one that is played.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "kit/buttons.h"
#include "kit/modal.h"
#include "rules/save.h"

namespace tuft {

inline constexpr double PAIR_GAP = 12;       // between two buttons that share a row
inline constexpr double ALL_THERE_IS = 1e9;  // the width that a level may take

// Adds a game's picture, which takes what room is left, and below it the grid for its levels, which it answers.
Grid& level_list(Control& host, std::string_view game);

// A level in a list. One that isn't open yet is pale and can't be pressed.
struct ListedLevel {
    int level = 0;  // from 0; the button is called "lv0"
    std::string_view name = {};
    std::string_view line = {};  // below the name, in small letters
    int stars = 0;
    bool open = true;
};
std::unique_ptr<Button> level_button(const ListedLevel& shown, kit::PressHandler on_press, const kit::ButtonKind& kind = kit::SOFT);

// Adds a frame that fills what is left of a page's column, and answers the stage in it, on which the game is put. `ground` shows until then.
Control& framed_stage(Control& column, Colour ground);

// The rows of a dialog over a paused level. Its buttons are called mResume, mRetry, mLeave and mDen.
struct PausedLevel {
    std::string level;  // "Level 2: Kitchen sink"
    kit::PressHandler resume, restart, leave, back;
};
kit::Rows pause_rows(PausedLevel paused);

// The rows that tell what a level has earned; the page adds its buttons.
struct Earnings {
    std::string title;
    int stars = 0;
    bool heard = false;  // the game has sounded how it ended: the stars come in silence
    std::string message;
    double biscuits = 0;
    struct News {
        std::string text;
        std::string_view id = {};  // of its row
    };
    std::vector<News> news = {};
};
kit::Rows earnings_rows(const Earnings& earned);

// Names with commas between.
template <class Names, class Name>
std::string names_of(const Names& all, Name&& name) {
    std::string text;
    for (const auto& one : all) (text += text.empty() ? "" : ", ") += name(one);
    return text;
}
// Tells which things the shop sells and which rooms are open since the save had so many stars, and one game so many of them.
void add_news(std::vector<Earnings::News>& news, const Save& save, double stars_before, std::string_view game = {}, double game_before = 0);

}  // namespace tuft
