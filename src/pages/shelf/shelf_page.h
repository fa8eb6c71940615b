// The page of the mini-game "zovuz_edazo": the list of its levels, and a running level with the buttons that steer the
// Fip.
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
    // Uses the page parameters: if there is a `level`, the page starts it at once, without the list of levels. With
    // `demo`, the game plays itself.
    ShelfPage();

    void on_added() override;
    void on_removed() override;
    void update(double dt) override;
    bool key(const KeyEvent& event) override;
    void on_app_event(AppEvent event) override;

private:
    // ---- the two screens, in screens.cpp: either the list of levels or the game is visible
    void build_levels_screen();
    void build_game_screen();
    void build_display(Control& column);
    void build_stage(Control& column);
    void build_controls(Control& column);
    void show_levels();
    // Updates the numbers above the stage, and shows the button "Done" once the goal is reached.
    void update_display();

    // ---- one level at a time
    zovuz_edazo::ShelfRun* running_level() const;  // nullptr while the list of levels is shown
    void start_level(int level);
    // Pauses the level and opens a dialog. The dialog ignores presses for the first `guard_seconds`, so that the player
    // doesn't press one of its buttons by mistake.
    void pause_game(double guard_seconds = RootView::OPENING_GUARD_SECONDS);
    void resume();
    // Saves the result of the level that has just ended, and shows it a moment later.
    void on_level_ended();
    void show_results(int level, const ResultsDialog& results, std::string_view advice);
    void discard_level();  // removes the running level, if there is one
    void leave_back();  // returns to the page that the player came from
    std::string level_title() const;  // "Level 2: Kitchen sink"
    int best_stars(int level) const;

    // ---- steering: the buttons below the stage press the game's keys
    struct ControlButton {
        const char* name;  // the icon's name; the button's id is "cb_" and this name
        const char* tooltip;
        const char* key;   // the key that the button presses
        enum Kind : uint8_t { arrow, action, main_action } kind;
    };
    static constexpr ControlButton CONTROL_BUTTONS[] = {
        {"left", "Walk left", "ArrowLeft", ControlButton::arrow},
        {"right", "Walk right", "ArrowRight", ControlButton::arrow},
        {"drop", "Hop down", "ArrowDown", ControlButton::action},
        {"jump", "Jump", "ArrowUp", ControlButton::action},
        {"swat", "Swat", " ", ControlButton::main_action},
    };
    void set_key(std::string_view key, bool is_down);

    void add_operations();
    void add_steering_operations();
    Json state() const;

    WeakRef<Game> game_;                           // empty while no level is running
    std::vector<std::string> keys_held_in_pause_;  // walking keys that were pressed during a pause and are still down
    // Whether levels only move when a program that drives the game calls the operation `step`. Such levels don't pause
    // when the window loses the focus.
    bool is_driven_ = false;
    bool is_leaving_ = false;

    Control *levels_screen_ = nullptr, *game_screen_ = nullptr;
    Grid* level_grid_ = nullptr;
    Control *stage_ = nullptr, *done_button_ = nullptr;
    kit::BiscuitCount* biscuits_ = nullptr;
    Label *goal_ = nullptr, *time_ = nullptr;
    // Icons of paws. One of them turns grey each time that the human catches the Fip.
    std::array<PictureBox*, zovuz_edazo::MAX_STRIKES> paws_ = {};
    int strikes_shown_ = 0;  // number of grey paws
    kit::Modal* dialog_ = nullptr;
};

}  // namespace tuft
