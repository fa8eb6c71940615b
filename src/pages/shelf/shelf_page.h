// Zovuz Edazo's own page: the list of its levels, and one of them with the buttons that steer the Fip.
//
//     router().go("shelf", {{"from", "house"}});
#pragma once
#include "games/zovuz_edazo/game.h"
#include "kit/modal.h"
#include "kit/text.h"
#include "pages/level_panels.h"
#include "ui/page.h"
#include "ui/root_view.h"

namespace tuft {

class ShelfPage : public Page {
public:
    // Reads the router's parameters: level (starts it at once), demo.
    ShelfPage();

    void on_added() override;
    void on_removed() override;
    void update(double dt) override;
    bool key(const KeyEvent& event) override;
    void on_app_event(AppEvent event) override;

private:
    // ---- the two screens, of which one shows
    void build_levels();
    void build_game();
    void build_counts(Control& column);
    void build_stage(Control& column);
    void build_steering(Control& column);
    void show_levels();
    // The counts above the stage, and the button that ends a level early.
    void show_counts();

    // ---- one level at a time
    zovuz_edazo::ShelfRun* run() const;  // none on the list of levels
    void start_level(int level);
    void pause_game(double guard_seconds = RootView::OPENING_GUARD_SECONDS);  // see kit::PRESS_GUARD_SECONDS
    void resume();
    // The level is over: what it has earned is written at once, and told a moment later.
    void finish();
    void show_results(int level, const Earnings& earned, std::string_view advice);
    void drop_run();
    void leave_back();
    std::string level_line() const;
    int stars_of(int level) const;

    // The buttons below the stage, and the keys that they hold down.
    struct Steering {
        const char *name, *tip, *key;  // its icon is called by its name, too
        bool large;
    };
    static constexpr Steering STEERING[] = {{"left", "Walk left", "ArrowLeft", false}, {"right", "Walk right", "ArrowRight", false},
                                            {"drop", "Hop down", "ArrowDown", false},  {"jump", "Jump", "ArrowUp", false},
                                            {"swat", "Swat", " ", true}};
    // Holds one of the game's keys down, or lets it go.
    void hold(std::string_view key, bool down);
    void add_operations();

    WeakRef<Game> game_;
    bool manual_ = false;            // levels move in steps only, and go on without the focus
    std::vector<std::string> keys_;  // pressed while the level is paused, and not let go since
    bool leaving_ = false;

    Control *levels_screen_ = nullptr, *game_screen_ = nullptr;
    Grid* level_grid_ = nullptr;
    Control *stage_ = nullptr, *done_ = nullptr;
    kit::BiscuitCount* biscuits_ = nullptr;
    Label *goal_ = nullptr, *time_ = nullptr;
    std::array<PictureBox*, zovuz_edazo::STRIKES> paws_ = {};
    int strikes_shown_ = 0;
    kit::Modal* panel_ = nullptr;
};

}  // namespace tuft
