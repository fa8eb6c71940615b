// The play page hosts one mini-game: its list of levels, one level at a time, and what each has earned.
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
    // Reads the router's parameters: game, mode, level (starts it at once), demo.
    PlayPage();

    static inline bool log_screens = false;  // prints a line for each screen that comes up

    void on_added() override;
    void on_removed() override;
    void update(double dt) override;
    bool key(const KeyEvent& event) override;
    void on_app_event(AppEvent event) override;

private:
    enum class Screen : uint8_t { loading, levels, game, oops };

    // ---- the three screens, of which one shows ----
    void build();
    void build_levels(Control& screens);
    void build_game(Control& screens);
    void build_oops(Control& screens);
    void show_screen(Screen screen);
    static const char* screen_name(Screen screen);
    void log_screen() const;
    void list_levels();
    std::unique_ptr<Row> ways_back();  // two buttons, to the house and to the den
    void oops(std::string_view message);

    // ---- one level at a time ----
    void start_level(int level);
    void pause_game(double guard_seconds = RootView::OPENING_GUARD_SECONDS);  // see kit::PRESS_GUARD_SECONDS
    void resume();
    // Writes down what the level has earned, in the first frame in which nothing can change it any more: whatever happens during the closing
    // scene, it is kept.
    void settle();
    void record(const GameResult& result);
    void show_results();
    static std::string title_of(const SavedResult& saved);
    static std::string message_of(const SavedResult& saved);
    void stop_run();
    void drop_run();  // nothing that it says from now on counts
    bool paused() const;
    void leave(std::string_view page, PageParams params);
    void leave_back();  // to where the player came from

    int level_count() const;
    std::string level_name(int level) const;
    std::string level_line() const;  // "Level 2: Kitchen sink"
    std::vector<int> best() const;
    Json state() const;
    void add_operations();

    std::string game_id_, mode_;
    const GameEntry* entry_ = nullptr;
    Screen screen_ = Screen::loading;
    int level_ = -1;
    bool leaving_ = false;
    std::optional<SavedResult> last_result_;
    std::optional<Earnings> earned_;  // of the level that runs, once it is recorded

    WeakRef<Game> run_;

    Control *levels_screen_ = nullptr, *game_screen_ = nullptr, *oops_screen_ = nullptr;
    Label *title_ = nullptr, *blurb_ = nullptr, *level_line_ = nullptr, *oops_text_ = nullptr;
    kit::BiscuitCount *list_biscuits_ = nullptr, *game_biscuits_ = nullptr;
    Grid* level_grid_ = nullptr;
    Control *stage_ = nullptr;
    kit::Modal* panel_ = nullptr;
};

}  // namespace tuft
