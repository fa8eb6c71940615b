// The play page shows a mini-game: first the list of its levels, then one level at a time with its result.
//
//     router().go("play", {{"game", "drip"}, {"from", "house"}});
#pragma once
#include <string>
#include <vector>

#include "games/registry.h"
#include "kit/modal.h"
#include "kit/text.h"
#include "pages/level_panels.h"
#include "rules/results.h"
#include "ui/page.h"
#include "ui/root_view.h"
#include "ui/router.h"

namespace tuft {

class PlayPage : public Page {
public:
    // Uses the page parameters: `game` and `mode` choose the game. If there is a `level`, the page starts it at once,
    // without the list of levels. With `demo`, the game plays itself.
    PlayPage();

    static inline bool log_screens = false;  // whether to print the name of each screen that is shown

    void on_added() override;
    void on_removed() override;
    void update(double dt) override;
    bool key(const KeyEvent& event) override;
    void on_app_event(AppEvent event) override;

private:
    enum class Screen : uint8_t { loading, levels, game, error };

    // ---- the screens, in screens.cpp; only one of them is visible
    void build();
    void build_levels_screen();
    void build_game_screen();
    void build_error_screen();
    void show_screen(Screen screen);
    // Shows the error screen. If `message` is empty, the screen keeps its usual message.
    void show_error(std::string_view message);
    void fill_level_grid();
    std::unique_ptr<Row> leave_buttons();  // makes the buttons "Back to house" and "Back to den"
    static const char* screen_name(Screen screen);
    void print_screen() const;

    // ---- one level at a time
    void start_level(int level);
    // Pauses the level and opens a dialog. The dialog ignores presses for the first `guard_seconds`, so that the player
    // doesn't press one of its buttons by mistake.
    void pause_game(double guard_seconds = RootView::OPENING_GUARD_SECONDS);
    void resume();
    bool is_paused() const;
    // Stops the running level, if there is one. If it has already been won or lost, its result is saved first.
    void stop_level();
    void discard_level();  // stops the running level without saving its result

    // Saves the result of the running level if the level has been won or lost. The game itself only reports the result
    // after its closing scene, and the player may leave the page before that.
    void save_result_when_certain();
    void save_result(const GameResult& result);
    void show_results();

    // ---- leaving the page
    void leave(std::string_view page, PageParams params);
    void leave_back();  // returns to the page that the player came from

    int level_count() const;
    std::string level_name(int level) const;
    // Returns the title of the current level: "Level 2: Kitchen sink".
    std::string level_title() const;
    // Returns the player's best number of stars in each level. The list may be shorter than the list of levels: the
    // remaining levels have no stars yet.
    std::vector<int> best_stars() const;
    Json state() const;
    void add_operations();

    std::string game_id_, mode_;
    const GameEntry* entry_ = nullptr;  // nullptr if there is no game with this id
    Screen screen_ = Screen::loading;
    bool is_leaving_ = false;

    int level_ = -1;                          // index of the running or last level, from 0; −1 if there was none yet
    WeakRef<Game> game_;                      // empty while no level is running
    std::optional<ResultsDialog> results_;    // the result of the running level; empty until it has been saved
    std::optional<SavedResult> last_result_;  // for programs that drive the game

    Control *levels_screen_ = nullptr, *game_screen_ = nullptr, *error_screen_ = nullptr;
    Label *game_name_ = nullptr, *blurb_ = nullptr, *level_title_ = nullptr, *error_text_ = nullptr;
    kit::BiscuitCount *levels_biscuits_ = nullptr, *game_biscuits_ = nullptr;
    Grid* level_grid_ = nullptr;
    Control* stage_ = nullptr;
    kit::Modal* dialog_ = nullptr;
};

}  // namespace tuft
