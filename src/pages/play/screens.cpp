// The play page's screens: the list of levels, the running game, and an error message.
#include <cstdio>

#include "kit/kit.h"
#include "pages/play/play_page.h"
#include "rules/game_info.h"
#include "store/store.h"

namespace tuft {

// ---- Building the screens

void PlayPage::build() {
    // The background goes in first, so that the screens added after it lie on top.
    add(kit::page_background());
    build_levels_screen();
    build_game_screen();
    build_error_screen();
    // Going to the levels screen closes this dialog, so the pointer must be set before the first
    // call of show_screen().
    dialog_ = &kit::get_or_add_modal(*this);
    // None of the three screens belongs to `loading`, so this call hides them all until another
    // one is chosen.
    show_screen(Screen::loading);
}

// The levels screen and the error screen each call this for a row of their own, because a column
// takes ownership of the row it is given.
std::unique_ptr<Row> PlayPage::leave_buttons() {
    return kit::row_of_two(kit::button("Back to house", kit::SOFT, [this] { leave("house", {{"back", 1.0}}); }),
                           kit::button("Back to den", kit::SOFT, [this] { leave("den", {}); }), BUTTON_GAP);
}

void PlayPage::build_levels_screen() {
    levels_screen_ = &kit::app_margin(*this, 8, 10);
    auto& column = levels_screen_->add<Column>(12);

    auto back = kit::with_id(kit::button(kit::short_back_label(), kit::BACK, [this] { leave_back(); }), "backBtn");
    kit::set_icon(*back, "home", 18);
    auto biscuits = kit::biscuit_count(0.0);
    // Keep the pointer before the next statement moves the counter into the top bar.
    // fill_level_grid() sets the number through it.
    levels_biscuits_ = biscuits.get();
    game_name_ = column.add(kit::top_bar(std::move(back), "Game", std::move(biscuits))).find<Label>("title");

    blurb_ = &column.add(kit::body_text("", 15, INK, 600));
    blurb_->set_align(Align::center);
    blurb_->set_wrap(Wrap::words);
    blurb_->set_alpha(0.8);

    auto& scroll = column.add<ScrollArea>(ScrollArea::Axis::off, ScrollArea::Axis::on);
    scroll.set_expand(true, true);
    // The grid gets the game's id here and not again, so game_id_ must be set before build() runs.
    level_grid_ = &add_level_grid(scroll, game_id_);

    column.add(leave_buttons());
}

void PlayPage::build_game_screen() {
    game_screen_ = &kit::app_margin(*this, 8, 10, UNLIMITED_WIDTH);
    auto& column = game_screen_->add<Column>(8);

    auto& bar = column.add<Row>(10);
    auto& pause = bar.add(kit::icon_button("pause", [this] { pause_game(); }));
    pause.id = "pauseBtn";
    pause.driver_text = "II";
    level_title_ = &bar.add(kit::label("", 19, PALETTE.plum));
    level_title_->set_expand(true);
    level_title_->set_ellipsis(true);
    game_biscuits_ = &bar.add(kit::biscuit_count(0.0));

    stage_ = &add_framed_stage(column, "#E9DDE6");
}

void PlayPage::build_error_screen() {
    error_screen_ = &kit::app_margin(*this, 8, 10);
    auto& column = error_screen_->add<Column>(14, LayoutAlign::centre);
    column.add(kit::heading("Still being made", 26));
    error_text_ = &column.add(kit::paragraph("This game isn't ready yet. Try again soon!", 17));
    column.add(leave_buttons());
}

// ---- Showing a screen

void PlayPage::show_screen(Screen screen) {
    // The order matters: stop_level() may still save a result, and fill_level_grid() then reads
    // the stars and biscuits that include it.
    if (screen == Screen::levels) {
        stop_level();
        dialog_->close();
        fill_level_grid();
    }
    screen_ = screen;
    if (log_screens) print_screen();
    levels_screen_->set_visible(screen == Screen::levels);
    game_screen_->set_visible(screen == Screen::game);
    error_screen_->set_visible(screen == Screen::error);
}

// An empty message leaves the label as it is; at first that is the text from build_error_screen().
void PlayPage::show_error(std::string_view message) {
    if (!message.empty()) error_text_->set_text(message);
    show_screen(Screen::error);
}

void PlayPage::fill_level_grid() {
    // Needs entry_ to be set. The info is copied, so that the title and the mode can change it
    // without touching the shared one. The entry's title replaces the name before in_mode() sees
    // it.
    const GameInfo* const known_info = find_game_info(game_id_);
    GameInfo info = known_info ? *known_info : GameInfo();
    if (!entry_->title.empty()) info.name = entry_->title;
    info = in_mode(info, mode_);
    game_name_->set_text(info.name);
    blurb_->set_text(info.blurb);
    levels_biscuits_->set(store()->get_save().biscuits);

    level_grid_->clear();
    const std::vector<int> best = best_stars();
    const auto stars_of = [&best](int level) { return level < int(best.size()) ? best[size_t(level)] : 0; };
    for (int level = 0; level < level_count(); level++) {
        const std::string name = level_name(level);
        // A level opens once the one before it has a star. With best stars {2, 0} and four levels,
        // levels 0 and 1 are open; 2 and 3 stay closed, because levels 1 and 2 have no stars.
        const bool is_open = level == 0 || stars_of(level - 1) > 0;
        level_grid_->add(level_button({.level = level, .name = name, .stars = stars_of(level), .is_open = is_open},
                                      [this, level] { start_level(level); }));
    }
}

// ---- For programs that drive the game and the log

const char* PlayPage::screen_name(Screen screen) {
    switch (screen) {
        case Screen::loading: return "loading";
        case Screen::levels: return "levels";
        case Screen::game: return "game";
        case Screen::error: return "oops";
    }
    return "";
}

void PlayPage::print_screen() const {
    std::string games;  // the ids of all mini-games that are played on this page, in the form "drip", "flutter"
    // The table ends with a null pointer, which stops the loop.
    for (const GameEntry* const* entry = GAME_ENTRIES; *entry; entry++) {
        if ((*entry)->page != "play") continue;
        if (!games.empty()) games += ", ";
        games += "\"" + std::string((*entry)->id) + "\"";
    }
    std::printf("play host: %s %s level %d (games: [%s])\n",
                screen_name(screen_), game_id_.c_str(), level_, games.c_str());
    // Output to a pipe is buffered, so without this a program that reads the log could wait a long
    // time for the line.
    std::fflush(stdout);
}

}  // namespace tuft
