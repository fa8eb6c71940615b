/*
 * Runs one level of a mini-game at a time and moves the player between the list of levels, the
 * game and its dialogs. start_level() puts a game on the stage, and update() then asks it in each
 * frame whether its result is certain. A result goes into the save once, and the dialog may follow
 * later. Two members carry this state: game_ is set while a level runs, and results_ is set once
 * its result is saved. show_results() needs both of them.
 */
#include "pages/play/play_page.h"

#include <algorithm>

#include "base/numbers.h"
#include "base/text.h"
#include "kit/kit.h"
#include "platform/clock.h"
#include "rules/care.h"
#include "store/store.h"

namespace tuft {

// Returns whether the text of a page parameter has the form of a game's or mode's id, such as "yarn_tangle".
static bool is_id(std::string_view text) {
    const auto is_allowed = [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_'; };
    return !text.empty() && std::ranges::all_of(text, is_allowed);
}

PlayPage::PlayPage() {
    const PageParams& params = router().params;
    game_id_ = lower_case(params.text("game"));
    mode_ = params.text("mode");
    // The game's id was put in lower case first, but the mode is not: "Yarn_Tangle" works as a
    // game, while a mode "Easy" is dropped and the game starts without one.
    if (!is_id(mode_)) mode_.clear();
    add_operations();
    build();
}

// Shows the first screen. The constructor can't do this, because the page isn't part of the view yet: the list of
// levels needs the width of the view, and a level needs a stage in it.
void PlayPage::on_added() {
    // Later calls do nothing, because the first screen has already been chosen.
    if (screen_ != Screen::loading) return;
    if (!is_id(game_id_)) return show_error("No game picked. Head back and choose one in the house.");
    entry_ = find_game(game_id_);
    if (!entry_ || entry_->page != "play") return show_error("");
    // NAN stands for a missing parameter, since 0 is a valid level: it is the index of the first
    // one.
    const double level = router().params.number("level", NAN);
    if (std::isnan(level)) show_screen(Screen::levels);
    else start_level(to_int(level));
}

void PlayPage::on_removed() { stop_level(); }

int PlayPage::level_count() const { return entry_ ? entry_->level_count : GameEntry().level_count; }

// Falls back to the number if the game has no function for names or returns an empty one: index 2
// becomes "Level 3".
std::string PlayPage::level_name(int level) const {
    std::string name;
    if (entry_ && entry_->level_name) name = entry_->level_name(level, mode_);
    return name.empty() ? "Level " + std::to_string(level + 1) : name;
}

std::string PlayPage::level_title() const { return "Level " + std::to_string(level_ + 1) + ": " + level_name(level_); }

std::vector<int> PlayPage::best_stars() const {
    const GameProgress* progress = store()->get_save().games.find(game_id_);
    return progress ? progress->best : std::vector<int>();
}

// ---- One level at a time

void PlayPage::start_level(int level) {
    if (is_leaving_) return;
    // This must come before level_ changes, because stop_level() may still save a result, and
    // save_result() files it under level_.
    stop_level();
    dialog_->close();
    // With 8 levels, 20 becomes 7 and −1 becomes 0. This needs a level count of at least 1.
    level_ = std::clamp(level, 0, level_count() - 1);
    show_screen(Screen::game);

    Save& save = store()->get_save();
    level_title_->set_text(level_title());
    game_biscuits_->set(save.biscuits);
    stage_->clear();
    update_needs(save, wall_clock_ms());
    store()->mark_changed();

    GameOptions options;
    options.level_index = level_;
    options.hosted = true;
    options.mode = mode_;
    options.demo = router().params.is_set("demo");
    // game_ is empty while start_game() runs and after the level was discarded, so reports at
    // those times are ignored. If update() has already saved the result, results_ is set and only
    // the dialog is left to show.
    options.on_done = while_alive(*this, [this](const GameResult& result) {
        if (!game_) return;
        if (!results_) save_result(result);
        show_results();
    });
    Game* const game = start_game(game_id_, *stage_, save, std::move(options));
    if (!game) return show_error("This game had a hiccup. Try again soon!");
    game_ = game;
    // Until here, results_ may still hold the previous level's result. If it stayed,
    // save_result_when_certain() would take this level as saved already.
    results_.reset();
    set_updating(true);
}

void PlayPage::update(double) { save_result_when_certain(); }

// The order matters: once the level is discarded, game_ is empty and its result can't be asked for
// any more.
void PlayPage::stop_level() {
    save_result_when_certain();
    discard_level();
}

// Ends the level without saving anything. It does no harm if no level is running.
void PlayPage::discard_level() {
    set_updating(false);
    // Clear game_ first. stop() may report a result, and options.on_done ignores it if game_ is empty.
    const WeakRef<Game> game = std::exchange(game_, {});
    if (game) game->stop();
}

bool PlayPage::is_paused() const { return game_ && game_->rules().host_paused(); }

// Does nothing while a dialog is open, so losing the focus doesn't replace the results with the
// pause dialog.
void PlayPage::pause_game(double guard_seconds) {
    if (!game_ || is_paused() || is_leaving_ || dialog_->is_open()) return;
    // The result may have become certain since the last frame, so ask again before deciding
    // between pause and results.
    save_result_when_certain();
    if (results_) return show_results();  // the level is already over, and only its closing scene is still playing
    game_->pause();
    dialog_->open(pause_rows({.level = level_title(),
                              .on_resume = [this] { resume(); },
                              .on_restart = [this] { start_level(level_); },
                              .on_leave_level = [this] { show_screen(Screen::levels); },
                              .on_leave_page = [this] { leave_back(); }}), "pause", guard_seconds);
}

void PlayPage::resume() {
    // This is also false if no level is running, so game_ can be used below.
    if (!is_paused()) return;
    dialog_->close();
    game_->resume();
}

// ---- The result of a level

static std::string results_title(const SavedResult& saved) {
    static constexpr std::string_view TITLES[] = {"Nice one!", "Great pouncing!", "Purr-fect!"};  // for 1 to 3 stars
    if (saved.stars > 0) return std::string(TITLES[std::min(saved.stars, 3) - 1]);
    return saved.quit ? "See you soon" : "Nearly!";
}

static std::string results_message(const SavedResult& saved) {
    if (saved.stars > 0) {
        // The first win of a level doesn't count as beating an old result.
        const bool beats_old_result = saved.new_best && saved.previous_best > 0;
        return beats_old_result ? "A new best for this level!" : "Your Fip is very pleased with itself.";
    }
    if (saved.biscuits == 1) return "You kept the biscuit you earned.";
    if (saved.biscuits) return "You kept the " + number_text(saved.biscuits) + " biscuits you earned.";
    return "Have another go whenever you like.";
}

void PlayPage::save_result_when_certain() {
    // Several paths lead here: each frame, pausing and stopping. The check of results_ makes sure
    // that one level is saved only once.
    if (!game_ || results_) return;
    if (const std::optional<GameResult> result = game_->finished_result()) save_result(*result);
}

void PlayPage::save_result(const GameResult& result) {
    constexpr double PLAY_NEED_GAIN = 15;  // how much a level with at least one star fills the Fip's need to play
    Save& save = store()->get_save();
    // Read both numbers before save_game_result() adds the new stars. Otherwise,
    // add_unlocked_news() would see no difference and miss what this level has unlocked.
    const double stars_before = stars_total(save), game_stars_before = game_stars(save, game_id_);
    const SavedResult saved = save_game_result(save, game_id_, level_, result);
    if (saved.stars > 0) raise_need(save, Need::play, PLAY_NEED_GAIN);
    store()->mark_changed();
    last_result_ = saved;

    results_ = {.title = results_title(saved),
                .stars = saved.stars,
                .message = results_message(saved),
                .biscuits = double(saved.biscuits)};
    if (!saved.items.empty()) {
        const std::string names = join_names(saved.items, [](ThingId id) { return id->name; });
        results_->news.push_back({"You found: " + names + " (it's in your den)"});
    }
    add_unlocked_news(results_->news, save, stars_before, game_id_, game_stars_before);
}

void PlayPage::show_results() {
    const int level = level_;
    const bool is_won = results_->stars > 0;
    // Ask the game before discard_level(), which empties game_.
    results_->is_silent = game_->rules().ending_sound_played();
    // The result is already saved here, so stop_level() isn't needed.
    discard_level();
    game_biscuits_->set(store()->get_save().biscuits);
    if (!results_->is_silent) kit::play_sound(is_won ? "win" : "purr");

    kit::Rows rows = results_rows(*results_);
    // With 5 levels, index 3 still offers the next level, but index 4 is the last and doesn't.
    if (is_won && level + 1 < level_count())
        rows.push_back(kit::button("Next level", kit::BIG, [this, level] { start_level(level + 1); }));
    rows.push_back(kit::row_of_two(kit::button("Retry", kit::SOFT, [this, level] { start_level(level); }),
                                   kit::button("Levels", kit::SOFT, [this] { show_screen(Screen::levels); }),
                                   BUTTON_GAP));
    rows.push_back(leave_buttons());
    dialog_->open(std::move(rows), "results", kit::PRESS_GUARD_SECONDS);
}

// ---- Leaving the page

void PlayPage::leave(std::string_view page, PageParams params) {
    if (is_leaving_) return;
    // The router refuses to open a page while another one is still fading in or out. Then the level continues.
    if (!kit::go_to_page(page, std::move(params))) return;
    // From here on, taps during the fade can't start or pause a level. stop_level() still saves a
    // result that is certain.
    is_leaving_ = true;
    stop_level();
}

void PlayPage::leave_back() {
    const auto [page, params] = router().back_target();
    leave(page, params);
}

// ---- Events

bool PlayPage::key(const KeyEvent& event) {
    // Repeats from a held key are ignored, because they would switch between pausing and resuming.
    // While the results are open, Escape has no effect but still counts as handled.
    const bool is_escape = event.key == "Escape" && event.down && !event.repeat;
    if (!is_escape || screen_ != Screen::game) return false;
    if (is_paused()) resume();
    else pause_game();
    return true;
}

void PlayPage::on_app_event(AppEvent event) {
    // Both events may come one after the other. The second finds the game paused and does nothing.
    // Coming back doesn't resume the level; the player does that.
    if (event == AppEvent::unfocused || event == AppEvent::suspended) pause_game(kit::PRESS_GUARD_SECONDS);
}

// ---- For programs that drive the game

static Json result_json(const SavedResult& result) {
    Json items = Json::array();
    for (const ThingId id : result.items) items.push_back(id.text());
    return {{"stars", result.stars},
            {"biscuits", result.biscuits},
            {"items", items},
            {"prevBest", result.previous_best},
            {"best", result.best},
            {"newBest", result.new_best},
            {"plays", result.plays},
            {"quit", result.quit}};
}

// "lastResult" is null until a level has been saved. It then stays while the next level runs, so
// it may belong to an earlier level than "level".
Json PlayPage::state() const {
    return {{"screen", screen_name(screen_)},
            {"level", level_},
            {"paused", is_paused()},
            {"running", bool(game_)},
            {"id", game_id_},
            {"levels", level_count()},
            {"best", best_stars()},
            {"lastResult", last_result_ ? result_json(*last_result_) : Json()},
            {"modal", dialog_->kind}};
}

// Each operation returns the state after it, so the caller can tell whether a request was ignored,
// such as a pause without a running level.
void PlayPage::add_operations() {
    operations.add("state", [this] { return state(); });
    operations.add("start_level", [this](const Arguments& a) {
        if (entry_) start_level(a.integer(0));
        return state();
    });
    operations.add("pause_game", [this] {
        pause_game();
        return state();
    });
    operations.add("resume", [this] {
        resume();
        return state();
    });
}

}  // namespace tuft
