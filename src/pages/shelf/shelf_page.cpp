#include "pages/shelf/shelf_page.h"

#include <algorithm>

#include "games/registry.h"
#include "kit/kit.h"
#include "platform/clock.h"
#include "rules/care.h"
#include "rules/results.h"
#include "store/store.h"

namespace tuft {

using zovuz_edazo::LEVELS;
using zovuz_edazo::ShelfRun;
using Outcome = ShelfRun::Outcome;

static constexpr int LAST_LEVEL = int(std::size(LEVELS)) - 1;

ShelfPage::ShelfPage() {
    add(kit::page_background());
    build_levels_screen();
    build_game_screen();
    dialog_ = &kit::get_or_add_modal(*this);
    add_operations();
    add_steering_operations();
    show_levels();
}

void ShelfPage::on_added() {
    const double level = router().params.number("level", NAN);
    if (!std::isnan(level)) start_level(to_int(level));
}

void ShelfPage::on_removed() { discard_level(); }

ShelfRun* ShelfPage::running_level() const { return game_ ? &static_cast<ShelfRun&>(game_->rules()) : nullptr; }

int ShelfPage::best_stars(int level) const { return store()->get_save().stars.get(std::to_string(level)); }

std::string ShelfPage::level_title() const {
    const int level = running_level()->options.level_index;
    return "Level " + std::to_string(level + 1) + ": " + std::string(LEVELS[level].name);
}

// ---- One level at a time

void ShelfPage::start_level(int level) {
    if (is_leaving_) return;
    discard_level();
    dialog_->close();
    levels_screen_->set_visible(false);
    game_screen_->set_visible(true);

    Save& save = store()->get_save();
    update_needs(save, wall_clock_ms());
    store()->mark_changed();
    GameOptions options;
    options.level_index = std::clamp(level, 0, LAST_LEVEL);
    options.hosted = true;
    options.demo = router().params.is_set("demo");
    options.on_done = while_alive(*this, [this](const GameResult&) { on_level_ended(); });
    game_ = start_game(GAME_zovuz_edazo, *stage_, save, std::move(options));
    game_->id = "cv";
    running_level()->purr_bonus = purr_bonus(save);
    running_level()->is_paused_by_driver = is_driven_;
    set_updating(true);
    update_display();
}

void ShelfPage::discard_level() {
    if (game_) game_->stop();
    game_ = {};
    keys_held_in_pause_.clear();
    stage_->clear();
    set_updating(false);
}

void ShelfPage::update(double) {
    update_display();
    if (!running_level()) return;
    // Keep the results dialog above the human's head, so that the player sees the human and the Fip.
    constexpr double HEAD_ABOVE_LAP = 120;
    const Vec2 head = game_->to_view() * running_level()->fit.to_control(zovuz_edazo::LAP - Vec2{0, HEAD_ABOVE_LAP});
    dialog_->keep_free_below(dialog_->kind == "results" ? size().y - head.y : 0);
}

void ShelfPage::pause_game(double guard_seconds) {
    if (!running_level() || running_level()->ending || running_level()->host_paused() || is_leaving_) return;
    game_->pause();
    dialog_->open(pause_rows({.level = level_title(),
                              .on_resume = [this] { resume(); },
                              .on_restart = [this] { start_level(running_level()->options.level_index); },
                              .on_leave_level = [this] { show_levels(); },
                              .on_leave_page = [this] { leave_back(); }}), "pause", guard_seconds);
}

void ShelfPage::resume() {
    dialog_->close();
    if (!running_level()) return;
    game_->resume();
    const std::vector<std::string> keys = std::exchange(keys_held_in_pause_, {});
    for (const std::string& key : keys) set_key(key, true);
}

void ShelfPage::leave_back() {
    if (is_leaving_ || !kit::go_back()) return;
    is_leaving_ = true;
    if (game_) game_->stop();
}

// ---- The result of a level

static std::string results_title(const ShelfRun& run) {
    static constexpr std::string_view WON_TITLES[] = {"Purr-fect!", "Chaos achieved", "Menace!"};  // for 1 to 3 stars
    if (run.outcome == Outcome::won) return std::string(WON_TITLES[std::clamp(run.ending->stars, 1, 3) - 1]);
    return run.outcome == Outcome::caught ? "Cuddle time!" : "Out of time";
}

static std::string results_message(const ShelfRun& run) {
    const std::string knocked = std::to_string(run.knocked);
    if (run.outcome == Outcome::won)
        return knocked + " things knocked to the floor. Your human suspects nothing… probably.";
    if (run.outcome == Outcome::caught) return "Your human scooped you up for a cuddle. You kept half your biscuits.";
    return "You knocked " + knocked + "/" + std::to_string(run.level.goal) + ". Nearly!";
}

// Returns advice on how to get the stars that are missing after a won level. Returns an empty string if there is none.
static std::string missing_stars_advice(const ShelfRun& run) {
    std::string advice;
    if (!run.ending->won) return advice;
    if (run.strikes) advice += "Get every star by not being caught. ";
    if (!run.all_things_down()) advice += "Knock off every item for the last star.";
    return advice;
}

// Adds a message about the toy that the stars of the level have unlocked, if there is one.
static void add_toy_news(std::vector<ResultNews>& news, double stars_before, double stars_now) {
    const auto is_new = [=](const kit::Toy& toy) {
        return toy.stars_needed > stars_before && toy.stars_needed <= stars_now;
    };
    const auto toy = std::ranges::find_if(kit::TOYS, is_new);
    if (toy != kit::TOYS.end()) news.push_back({"New toy unlocked: " + std::string(toy->name) + "!"});
}

void ShelfPage::on_level_ended() {
    constexpr double PLAY_NEED_GAIN = 15;  // how much a won level fills the Fip's need to play
    const ShelfRun& level = *running_level();
    const Ending& ending = *level.ending;
    const int index = level.options.level_index;
    Save& save = store()->get_save();
    const double stars_before = stars_total(save);
    save.biscuits += ending.biscuits;
    save.stars[std::to_string(index)] = std::max(best_stars(index), ending.stars);
    if (ending.won) raise_need(save, Need::play, PLAY_NEED_GAIN);
    store()->mark_changed();

    ResultsDialog results{.title = results_title(level),
                          .stars = ending.stars,
                          .is_silent = level.ending_sound_played(),
                          .message = results_message(level),
                          .biscuits = double(ending.biscuits)};
    add_toy_news(results.news, stars_before, stars_total(save));
    add_unlocked_news(results.news, save, stars_before);

    // Use the game's timeline, which ends with the level. So the dialog doesn't open if the player starts another level
    // before.
    const double delay = level.outcome == Outcome::caught ? 0.3 : 0.5;
    game_->timeline().after(delay, [this, index, results, advice = missing_stars_advice(level)] {
        show_results(index, results, advice);
    });
}

void ShelfPage::show_results(int level, const ResultsDialog& results, std::string_view advice) {
    const auto button = [](std::string_view text, const kit::ButtonKind& kind, const char* id,
                           kit::PressHandler on_press) {
        return kit::with_id(kit::button(text, kind, std::move(on_press)), id);
    };
    kit::Rows rows = results_rows(results);
    if (!advice.empty()) rows.push_back(kit::paragraph(advice, 13));
    if (results.stars > 0 && level < LAST_LEVEL)
        rows.push_back(button("Next level", kit::BIG, "mNext", [this, level] { start_level(level + 1); }));
    rows.push_back(kit::row_of_two(button("Retry", kit::SOFT, "mRetry", [this, level] { start_level(level); }),
                                   button("Levels", kit::SOFT, "mHome", [this] { show_levels(); })));
    rows.push_back(button(kit::back_label(), kit::SOFT, "mDen", [this] { leave_back(); }));
    dialog_->open(std::move(rows), "results", kit::PRESS_GUARD_SECONDS);
}

// ---- Events

void ShelfPage::set_key(std::string_view key, bool is_down) {
    if (running_level()) running_level()->key(key, is_down);
}

// Remembers which walking keys are held down during a pause, so that the Fip walks as soon as the game continues. The
// game itself responds to all other keys.
bool ShelfPage::key(const KeyEvent& event) {
    if (!running_level() || !ShelfRun::uses_key(event.key)) return false;
    std::erase(keys_held_in_pause_, event.key);
    const bool is_held_in_pause = event.down && running_level()->host_paused() && ShelfRun::is_walking_key(event.key);
    if (is_held_in_pause) keys_held_in_pause_.push_back(event.key);
    return true;
}

void ShelfPage::on_app_event(AppEvent event) {
    const bool is_leaving_app = event == AppEvent::unfocused || event == AppEvent::suspended;
    if (is_leaving_app && !is_driven_) pause_game(kit::PRESS_GUARD_SECONDS);
}

// ---- For programs that drive the game

Json ShelfPage::state() const {
    Json state = {{"screen", running_level() ? "game" : "levels"}, {"modal", dialog_->kind}};
    if (running_level()) state.update(*game_->operations.call("state", Json::array()));
    return state;
}

static Outcome read_outcome(std::string_view name) {
    if (name == "caught") return Outcome::caught;
    if (name == "time") return Outcome::out_of_time;
    return Outcome::won;
}

void ShelfPage::add_operations() {
    operations.add("state", [this] { return state(); });
    operations.add("start_level", [this](const Arguments& a) {
        start_level(a.integer(0));
        return state();
    });
    // show_screen [name]: "levels" or "game"
    operations.add("show_screen", [this](const Arguments& a) {
        if (a.text(0, "levels") == "levels") show_levels();
        else if (!running_level()) start_level(0);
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
    // finish [outcome]: "win", "time" or "caught"
    operations.add("finish", [this](const Arguments& a) {
        if (running_level()) running_level()->end_level(read_outcome(a.text(0, "win")));
        return state();
    });
}

void ShelfPage::add_steering_operations() {
    // Returns the key for "left", "right", "drop", "jump" or "swat", the first argument of an operation.
    const auto key_of = [](const Arguments& a) {
        for (const ControlButton& control : CONTROL_BUTTONS)
            if (control.name == a.text(0)) return control.key;
        return "";
    };
    // press [name]: presses a button and releases it
    operations.add("press", [this, key_of](const Arguments& a) {
        set_key(key_of(a), true);
        set_key(key_of(a), false);
    });
    // hold [name, on]: presses a button, or releases it
    operations.add("hold", [this, key_of](const Arguments& a) { set_key(key_of(a), a.flag(1)); });
    // manual [on]: if on, levels only move when `step` is called
    operations.add("manual", [this](const Arguments& a) {
        is_driven_ = a.flag(0);
        if (running_level()) running_level()->is_paused_by_driver = is_driven_;
    });
    // step [seconds]: moves the level forward by this time at once
    operations.add("step", [this](const Arguments& a) {
        if (running_level()) running_level()->fast_forward(std::clamp(a.number(0), 0.0, 3600.0));
    });
    // bot [habits]: makes the built-in player choose its next action. The habits describe how it plays.
    operations.add("bot", [this](const Arguments& a) {
        if (!running_level()) return Json();
        return *game_->operations.call("bot", Json::array({ShelfRun::BOT_INTERVAL, a[0]}));
    });
}

}  // namespace tuft
