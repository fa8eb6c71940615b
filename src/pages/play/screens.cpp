// The play page's three screens: the list of levels, the stage, and an excuse.
#include <cstdio>

#include "kit/kit.h"
#include "pages/play/play_page.h"
#include "rules/game_info.h"
#include "store/store.h"

namespace tuft {

std::unique_ptr<Row> PlayPage::ways_back() {
    return kit::row_of_two(kit::button("Back to house", kit::SOFT, [this] { leave("house", {{"back", 1.0}}); }),
                     kit::button("Back to den", kit::SOFT, [this] { leave("den", {}); }), PAIR_GAP);
}

void PlayPage::build() {
    add(kit::page_background());
    build_levels(*this);
    build_game(*this);
    build_oops(*this);
    panel_ = &kit::get_or_add_modal(*this);
    show_screen(Screen::loading);
}

void PlayPage::build_levels(Control& screens) {
    levels_screen_ = &kit::app_margin(screens, 8, 10);
    auto& column = levels_screen_->add<Column>(12);

    auto back = kit::with_id(kit::button(kit::short_back_label(), kit::BACK, [this] { leave_back(); }), "backBtn");
    kit::set_icon(*back, "home", 18);
    auto count = kit::biscuit_count(0.0);
    list_biscuits_ = count.get();
    title_ = column.add(kit::top_bar(std::move(back), "Game", std::move(count))).find<Label>("title");

    blurb_ = &column.add(kit::body_text("", 15, INK, 600));
    blurb_->set_align(Align::center);
    blurb_->set_wrap(Wrap::words);
    blurb_->set_alpha(0.8);

    auto& scroll = column.add<ScrollArea>(ScrollArea::Axis::off, ScrollArea::Axis::on);
    scroll.set_expand(true, true);
    level_grid_ = &level_list(scroll, game_id_);

    column.add(ways_back());
}

void PlayPage::build_game(Control& screens) {
    game_screen_ = &kit::app_margin(screens, 8, 10, ALL_THERE_IS);
    auto& column = game_screen_->add<Column>(8);

    auto& bar = column.add<Row>(10);
    auto& pause = bar.add(kit::icon_button("pause", [this] { pause_game(); }));
    pause.id = "pauseBtn";
    pause.driver_text = "II";
    level_line_ = &bar.add(kit::label("", 19, PALETTE.plum));
    level_line_->set_expand(true);
    level_line_->set_ellipsis(true);
    game_biscuits_ = &bar.add(kit::biscuit_count(0.0));

    stage_ = &framed_stage(column, "#E9DDE6");
}

void PlayPage::build_oops(Control& screens) {
    oops_screen_ = &kit::app_margin(screens, 8, 10);
    auto& column = oops_screen_->add<Column>(14, LayoutAlign::centre);
    column.add(kit::heading("Still being made", 26));
    oops_text_ = &column.add(kit::paragraph("This game isn't ready yet. Try again soon!", 17));
    column.add(ways_back());
}

void PlayPage::show_screen(Screen screen) {
    if (screen == Screen::levels) {
        stop_run();
        panel_->close();
        list_levels();
    }
    screen_ = screen;
    if (log_screens) log_screen();
    levels_screen_->set_visible(screen == Screen::levels);
    game_screen_->set_visible(screen == Screen::game);
    oops_screen_->set_visible(screen == Screen::oops);
}

void PlayPage::log_screen() const {
    std::string games;
    for (const GameEntry* const* row = GAME_ENTRIES; *row; row++)
        if ((*row)->page == "play") games += (games.empty() ? "\"" : ", \"") + std::string((*row)->id) + "\"";
    std::printf("play host: %s %s level %d (games: [%s])\n", screen_name(screen_), game_id_.c_str(), level_, games.c_str());
    std::fflush(stdout);
}

void PlayPage::oops(std::string_view message) {
    if (!message.empty()) oops_text_->set_text(message);
    show_screen(Screen::oops);
}

void PlayPage::list_levels() {
    const GameInfo* known = find_game_info(game_id_);
    GameInfo info = known ? *known : GameInfo();
    if (!entry_->title.empty()) info.name = entry_->title;
    info = in_mode(info, mode_);
    title_->set_text(info.name);
    blurb_->set_text(info.blurb);
    list_biscuits_->set(store()->get_save().biscuits);

    level_grid_->clear();
    const std::vector<int> stars = best();
    auto stars_of = [&](int level) { return level >= 0 && level < int(stars.size()) ? stars[level] : 0; };
    for (int level = 0; level < level_count(); level++) {
        const std::string name = level_name(level);
        level_grid_->add(level_button({.level = level, .name = name, .stars = stars_of(level), .open = level == 0 || stars_of(level - 1) > 0},
                                      [this, level] { start_level(level); }));
    }
}

}  // namespace tuft
