#include "pages/play/play_page.h"

#include <algorithm>

#include "base/numbers.h"
#include "base/text.h"
#include "kit/kit.h"
#include "platform/clock.h"
#include "rules/care.h"
#include "store/store.h"

namespace tuft {

static bool is_id(std::string_view text) {
    return !text.empty() && std::all_of(text.begin(), text.end(), [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_'; });
}

PlayPage::PlayPage() {
    const PageParams& params = router().params;
    game_id_ = lower_case(params.text("game"));
    mode_ = params.text("mode");
    if (!is_id(mode_)) mode_.clear();
    add_operations();
    build();
}

// The level list needs to know how wide the view is, and a level needs a stage: both come with the tree.
void PlayPage::on_added() {
    if (screen_ != Screen::loading) return;
    if (!is_id(game_id_)) return oops("No game picked. Head back and choose one in the house.");
    entry_ = find_game(game_id_);
    if (!entry_ || entry_->page != "play") return oops("");
    const double level = router().params.number("level", NAN);
    if (std::isnan(level)) show_screen(Screen::levels);
    else start_level(to_int(level));
}

void PlayPage::on_removed() { stop_run(); }

int PlayPage::level_count() const { return (entry_ ? *entry_ : GameEntry()).level_count; }

std::string PlayPage::level_name(int level) const {
    std::string name;
    if (entry_ && entry_->level_name) name = entry_->level_name(level, mode_);
    return name.empty() ? "Level " + std::to_string(level + 1) : name;
}

std::string PlayPage::level_line() const { return "Level " + std::to_string(level_ + 1) + ": " + level_name(level_); }

std::vector<int> PlayPage::best() const {
    const GameProgress* progress = store()->get_save().games.find(game_id_);
    return progress ? progress->best : std::vector<int>();
}

// ---- One level at a time

void PlayPage::start_level(int level) {
    if (leaving_) return;
    stop_run();
    panel_->close();
    level_ = std::clamp(level, 0, level_count() - 1);
    show_screen(Screen::game);

    Save& save = store()->get_save();
    level_line_->set_text(level_line());
    game_biscuits_->set(save.biscuits);
    stage_->clear();
    update_needs(save, wall_ms());
    store()->mark_changed();

    GameOptions options;
    options.level_index = level_;
    options.hosted = true;
    options.mode = mode_;
    options.demo = router().params.is_set("demo");
    options.on_done = while_alive(*this, [this](const GameResult& result) {
        if (!run_) return;
        if (!earned_) record(result);
        show_results();
    });
    Game* game = start_game(game_id_, *stage_, save, std::move(options));
    if (!game) return oops("This game had a hiccup. Try again soon!");
    run_ = game;
    earned_.reset();
    set_updating(true);
}

void PlayPage::update(double) { settle(); }

void PlayPage::settle() {
    if (!run_ || earned_) return;
    if (const auto result = run_->finished_result()) record(*result);
}

void PlayPage::stop_run() {
    settle();
    drop_run();
}

void PlayPage::drop_run() {
    set_updating(false);
    if (const WeakRef<Game> run = std::exchange(run_, {})) run->stop();
}

bool PlayPage::paused() const { return run_ && run_->rules().host_paused(); }

void PlayPage::pause_game(double guard_seconds) {
    if (!run_ || paused() || leaving_ || panel_->is_open()) return;
    settle();
    if (earned_) return show_results();
    run_->pause();

    panel_->open(pause_rows({.level = level_line(),
                             .resume = [this] { resume(); },
                             .restart = [this] { start_level(level_); },
                             .leave = [this] { show_screen(Screen::levels); },
                             .back = [this] { leave_back(); }}), "pause", guard_seconds);
}

void PlayPage::resume() {
    if (!paused()) return;
    panel_->close();
    run_->resume();
}

std::string PlayPage::title_of(const SavedResult& saved) {
    static constexpr std::string_view WON[] = {"Nice one!", "Great pouncing!", "Purr-fect!"};
    if (saved.stars > 0) return std::string(WON[std::min(saved.stars, 3) - 1]);
    return saved.quit ? "See you soon" : "Nearly!";
}

std::string PlayPage::message_of(const SavedResult& saved) {
    if (saved.stars > 0) return saved.new_best && saved.previous_best > 0 ? "A new best for this level!" : "Your Fip is very pleased with itself.";
    if (saved.biscuits == 1) return "You kept the biscuit you earned.";
    if (saved.biscuits) return "You kept the " + number_text(saved.biscuits) + " biscuits you earned.";
    return "Have another go whenever you like.";
}

void PlayPage::record(const GameResult& result) {
    Save& save = store()->get_save();
    const double all_before = stars_total(save), game_before = game_stars(save, game_id_);
    const SavedResult saved = save_game_result(save, game_id_, level_, result);
    if (saved.stars > 0) raise_need(save, Need::play, 15);
    store()->mark_changed();
    last_result_ = saved;

    earned_ = {.title = title_of(saved), .stars = saved.stars, .message = message_of(saved), .biscuits = double(saved.biscuits)};
    if (!saved.items.empty()) earned_->news.push_back({"You found: " + names_of(saved.items, [](ThingId id) { return id->name; }) + " (it's in your den)"});
    add_news(earned_->news, save, all_before, game_id_, game_before);
}

void PlayPage::show_results() {
    const int level = level_;
    const bool won = earned_->stars > 0;
    earned_->heard = run_->rules().ending_sound_played();
    drop_run();
    game_biscuits_->set(store()->get_save().biscuits);
    if (!earned_->heard) kit::play_sound(won ? "win" : "purr");

    kit::Rows rows = earnings_rows(*earned_);
    if (won && level + 1 < level_count()) rows.push_back(kit::button("Next level", kit::BIG, [this, level] { start_level(level + 1); }));
    rows.push_back(kit::row_of_two(kit::button("Retry", kit::SOFT, [this, level] { start_level(level); }),
                             kit::button("Levels", kit::SOFT, [this] { show_screen(Screen::levels); }), PAIR_GAP));
    rows.push_back(ways_back());
    panel_->open(std::move(rows), "results", kit::PRESS_GUARD_SECONDS);
}

// The run ends only once the router has taken the request: while it fades it takes none, and the level goes on.
void PlayPage::leave(std::string_view page, PageParams params) {
    if (leaving_ || !kit::go_to_page(page, std::move(params))) return;
    leaving_ = true;
    stop_run();
}

void PlayPage::leave_back() {
    const auto [page, params] = router().back_target();
    leave(page, params);
}

// ---- What reaches the page

bool PlayPage::key(const KeyEvent& event) {
    if (event.key != "Escape" || !event.down || event.repeat || screen_ != Screen::game) return false;
    if (paused()) resume();
    else pause_game();
    return true;
}

void PlayPage::on_app_event(AppEvent event) {
    if (event == AppEvent::unfocused || event == AppEvent::suspended) pause_game(kit::PRESS_GUARD_SECONDS);
}

const char* PlayPage::screen_name(Screen screen) {
    static constexpr const char* NAMES[] = {"loading", "levels", "game", "oops"};
    return NAMES[int(screen)];
}

Json PlayPage::state() const {
    Json last = nullptr;
    if (last_result_) {
        Json items = Json::array();
        for (const ThingId id : last_result_->items) items.push_back(id.text());
        last = {{"stars", last_result_->stars},       {"biscuits", last_result_->biscuits}, {"items", items},
                {"prevBest", last_result_->previous_best}, {"best", last_result_->best},         {"newBest", last_result_->new_best},
                {"plays", last_result_->plays},       {"quit", last_result_->quit}};
    }
    return {{"screen", screen_name(screen_)}, {"level", level_}, {"paused", paused()},  {"running", bool(run_)},     {"id", game_id_},
            {"levels", level_count()},         {"best", best()},  {"lastResult", last}, {"modal", panel_->kind}};
}

void PlayPage::add_operations() {
    operations.add("state", [this] { return state(); });
    operations.add("start_level", [this](const Arguments& a) {
        if (entry_) start_level(a.integer(0));
        return state();
    });
    operations.add("pause_game", [this] { pause_game(); return state(); });
    operations.add("resume", [this] { resume(); return state(); });
}

}  // namespace tuft
